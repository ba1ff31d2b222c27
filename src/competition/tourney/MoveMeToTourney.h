#pragma once

#include "engine/world/Component.h"

// Back on the map, a trophy for each new star flies from the won level to the tournament's tab.
class MoveMeToTourney : public Component {
 public:
  static void Describe(Members<MoveMeToTourney>& members);

  static inline Static<float, 2.0f> TravelTime;   // as long as the level indicator took last
  static inline Static<bool> Beginanim;           // the indicator has set off
  static inline Static<Event<>> AnimationFinish;  // after each trophy is sent

  Ref<GameObject> Destination, ToSpawn, Vfx;
  float Delay = 0;
  float CloseTime = 0.1f;
  Vector3 Manipulate;  // bends the way

  void Show(const Ref<GameObject>& trophy, Vector3 destination, const Action<>& onReached = {});
  List<Ref<GameObject>> SetTrophy(const Ref<GameObject>& pattern);

 private:
  void OnEnabled() override { StartTask(CheckForUpdate()); }
  void OnDisabled() override;
  Task<> CheckForUpdate();
  Task<> MakeStars();
  void Land(const Ref<GameObject>& trophy);

  List<Ref<GameObject>> trophies;
  Action<> OnReachDestination;
};
