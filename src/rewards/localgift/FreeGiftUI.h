#pragma once

#include "engine/world/Component.h"
#include "rewards/OwedGifts.h"

class GiftBox;
class LocalGiftUI;
class PlaneTweener;
class QivButtonInteractable;
class QivText;

// Three boxes, of which the player opens one. Afterwards the others show what they held, and a video earns a second
// choice.
class FreeGiftUI : public Component {
 public:
  static void Describe(Members<FreeGiftUI>& members);

  Ref<LocalGiftUI> localGiftUI;
  Ref<PlaneTweener> tween;
  List<Ref<GiftBox>> giftBoxes;
  Ref<QivButtonInteractable> closeButton;
  Ref<QivText> headerText;
  Ref<GameObject> tundrelPassObj;  // advertises the season pass
  Ref<GameObject> doubleUp;        // the offer of the video
  int doubleUpCount = 0;           // the offer is made until it was taken once

  void Show(float time);
  void Close(float time);
  void Leave();
  bool Collecting() const { return isCollecting; }
  // The gift is the player's at once, and flies when its box is open.
  void OnSelectReward(int index);
  void GiveReward(Vector3 position);
  void PurchaseTundrelPass();

 private:
  void OnEnabled() override { isCollecting = false; }
  void OnDisabled() override { StopTasks(); }
  void OnPassPurchased();
  void CleanState();
  void SetBoxesInteractable(bool interactable);
  Task<> SpawnBoxes();
  void MyGiftAwarded();
  Task<> IClose();
  bool CanDoubleUp() const;

  bool isCollecting = false;
  bool isSecondChoice = false;  // a video has doubled this gift
  OwedGifts::Prize prize;
};
