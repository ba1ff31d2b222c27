#pragma once

#include "engine/base/Easing.h"
#include "engine/world/Component.h"

class SkeletonData;
class SkeletonView;

// A chariot with six decorated parts. Some are covered until a bee uncovers them.
class Chariot : public Component {
 public:
  static void Describe(Members<Chariot>& members);

  static constexpr int partCount = 6;

  Ref<SkeletonView> chariotSkeleton;
  Ref<SkeletonView> charioteer;
  Ref<GameObject> chariotBee;
  List<std::string> slotNames;  // of the covers, in the order in which they go
  List<Vector3> positions;      // of the same parts, known once the chariot stands
  Ref<GameObject> endPoint;
  int partsToReveal = 4;

  void Initilize(Ref<GameObject> end, int parts);
  void ActivatePart(int index, Vector3 beeSpawnPosition);
  void TakeOutChariot();
  void PlayLossAnimation();
  void PlayWinAnimation();
  void PlayContinueAnimation();
  void PlayRevealAnimation();
  // What the chariot looks like.
  Ref<SkeletonData> GetDataAsset() const;
  static void Uncover(SkeletonView& chariot, const std::string& slot);
  static const List<std::string>& AllSlots();

 private:
  void OnCompleted(const std::string& animation);
  void DriveIn();
  void Park();
  void ShowFreeParts();
};

// Flies from its bubble to a part of the chariot.
class ChariotBee : public Component {
 public:
  static void Describe(Members<ChariotBee>& members);

  Curve flyCurve;
  Action<Vector3> onReveal;

  void StartBeeFlying(const std::string& slot, Vector3 target, const Ref<SkeletonView>& chariot);
};
