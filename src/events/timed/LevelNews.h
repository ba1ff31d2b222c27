#pragma once

// What a level tells the events, passes and offers. Those who listen stand in the table of LevelNews.cpp.
struct LevelNews {
  enum Moment {
    SetUp,      // any level is about to begin, also again
    Cleared,    // the goal of any level is reached, also in a wager or the love tale
    Kept,       // nobody can lose the newest level any more; told again until its points are counted
    NewestWon,  // the result of the player's newest level is stored; the next one is not yet unlocked
    Won,        // right after that, and for levels that were won before; not in a wager or the love tale
    Lost,       // for good, without going on; not in a wager or the love tale
  };

  Moment moment = SetUp;
  int level = 0;
  // Of a won level.
  int stars = 0;
  int newStars = 0;         // more than it had before
  bool isFirstTry = false;  // the newest level, at its first play

  void Tell() const;
};
