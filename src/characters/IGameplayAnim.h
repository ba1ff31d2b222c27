#pragma once

enum class SpecialState { BirdRescued, EnemyHit, Combo, BubbleHit, BubbleMiss };

// How a character of a level feels about what happens in it. Each answers only what matters to it.
class IGameplayAnim {
 public:
  virtual ~IGameplayAnim() = default;

  virtual void GameStarting() {}
  virtual void Throw() {}
  virtual void BirdLanded(bool /*final*/) {}  // final: nothing else has to be freed
  virtual void Normal() {}
  virtual void Lose() {}      // no shots left, before more are offered
  virtual void GameOver() {}  // the offer was declined
  virtual void Continue() {}
  virtual void Win() {}
  virtual void WinOver() {}
  virtual void Aim() {}
  virtual void Special(SpecialState /*specialState*/) {}
};
