#pragma once

#include "core/QivSingleton.h"

class Chariot;
class SkeletonView;

// The chariot of levels whose bubbles hold bees. Each bee that is freed uncovers one of its parts.
class ChariotController : public QivSingletonScene<ChariotController> {
 public:
  static void Describe(Members<ChariotController>& members);

  Ref<GameObject> endPoint;                         // where it stands during the level
  Ref<GameObject> chariotDestinationPointAfterWon;  // and where it comes from and leaves to
  Ref<GameObject> completeEffect;
  Ref<GameObject> revealEffect;
  static const List<std::string> chariotNames;
  Ref<Chariot> activeChariot;
  int partsToReveal = 0;
  int revealCount = 0;      // bees that have arrived
  int currentRevealed = 0;  // and those that were sent

  void InitilizeChariot(int availableParts);
  void LoadChariot(const std::string& name);
  void ActivatePart(Vector3 beeSpawnPosition);
  void ShowRevealEffect(Vector3 position);
  void Loss();
  void Continue();
  void TakeOutChariot();
  // The picture shows the whole decoration of the level's chariot.
  void SetChartiotForContinuePopup(const Ref<SkeletonView>& picture) const;
  void Reset();

 private:
  void ShowCompleteEffect();
};
