#pragma once

#include <optional>

#include "core/QivUpdateManager.h"
#include "rewards/OwedGifts.h"

class Button;
class FreeGiftUI;
class Material;
class QivFreeGiftDialogUI;
class QivText;

// The map's free gift: a button that counts down to the next one, and three boxes to choose from when it is there.
// Who doesn't want to wait may skip the time once by watching a video. Nothing in the game calls GiveRandomGift yet.
class LocalGiftUI : public QivUpdater {
 public:
  static void Describe(Members<LocalGiftUI>& members);
  using Gift = Shared<GiftReward>;

  static constexpr const char* FREEGIFTDIALOG_UI = "QivFreeGiftDialog";

  Ref<QivText> timerText;
  Ref<GameObject> timerRootObject;
  Ref<GameObject> parentObject;  // of the dialog
  Ref<FreeGiftUI> freeGiftUI;
  Ref<Button> button;
  Ref<Material> unlockMaterial, lockMaterial;
  Ref<QivText> DescriptionTxt;

  void ButtonClicked();
  // Opens the boxes with three new gifts in them.
  void AwardGift(float time);
  void SetRewards() { rewards = GetLocalGifts(3); }
  const List<Gift>& Rewards() const { return rewards; }
  // One of those three, the first when there is none of that number; nothing when one was taken before.
  OwedGifts::Prize TakeSelectedGift(int index);
  void GiveRandomGift(Vector3 position);
  void MarkGiftAsReady();
  void GiftUnAvailable();

  // As different as a few draws make them.
  static List<Gift> GetLocalGifts(int n);
  static Gift NewLocalGift();
  static int GetMyQuantity(GiftType type);

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void QivUpdate() override;

 private:
  void Refresh();
  void ShowFreeGiftPopup();
  OwedGifts::Prize Take(const Gift& gift);
  static bool IsLocked();
  static bool NeedToLockButton();

  bool isGiftReady = false;
  List<Gift> rewards;
  Ref<QivFreeGiftDialogUI> freeGiftDialog;
};
