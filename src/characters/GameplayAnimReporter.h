#pragma once

#include "characters/IGameplayAnim.h"
#include "core/QivSingleton.h"

// Tells every character of the level what happens in it, and counts the creatures and things that reach their goal.
class GameplayAnimReporter : public QivSingletonScene<GameplayAnimReporter> {
 public:
  static void Describe(Members<GameplayAnimReporter>& members);

  int birdLanded = 0;

  // A new level: nobody is there yet.
  void GameLoaded();
  void Add(Ref<IGameplayAnim> toAdd);
  void Remove(const Ref<IGameplayAnim>& toRemove) { animReportList.Remove(toRemove); }

  // Shots run short.
  static bool IsTension();

  void GameStarting();
  void Throw() { Tell(&IGameplayAnim::Throw); }
  void BirdLanded();
  void Normal() { Tell(&IGameplayAnim::Normal); }
  void Lose() { Tell(&IGameplayAnim::Lose); }
  void GameOver() { Tell(&IGameplayAnim::GameOver); }
  void Continue() { Tell(&IGameplayAnim::Continue); }
  void Win() { Tell(&IGameplayAnim::Win); }
  void WinOver() { Tell(&IGameplayAnim::WinOver); }
  void Aim() { Tell(&IGameplayAnim::Aim); }
  void SpecialAnim(SpecialState specialState) { Tell(&IGameplayAnim::Special, specialState); }

 private:
  template <class... Parameters, class... Args>
  void Tell(void (IGameplayAnim::*moment)(Parameters...), Args... args) {
    for (const auto& character : List<Ref<IGameplayAnim>>(animReportList)) {
      if (character) ((*character).*moment)(args...);
    }
  }

  List<Ref<IGameplayAnim>> animReportList;
};
