/*
 * Opens a chest popup and gives out its gifts, one animation after another. Open creates the
 * popup, and Init registers the gifts as pending and plays "open". The end of that animation
 * starts the burst of gifts, and when they are awarded the caller's callback runs and the popup
 * closes.
 */
#include "rewards/popups/GenericChestReward.h"

#include "core/loading/QivAssetBundleManager.h"
#include "engine/animation/SkeletonView.h"
#include "monetization/videos/GiftOverlay.h"
#include "rewards/GiftManager.h"
#include "rewards/GiftUI.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

COMPONENT(GenericChestReward, Popup) {
  FIELDS(rewardPos, treasureBoxSpine, titleText, messageText, maxIdleAnimationCount);
}

void GenericChestReward::Open(const List<Shared<GiftReward>>& gifts, const Action<>& complete, const std::string& title,
                              const std::string& message, bool disableChest) {
  // Below the counters, which rise for what it holds.
  const auto chest = OpenPopup<GenericChestReward>(QivAssetBundleManager::Instance()->GetPopUp("GenericChestReward"),
                                                   GiftOverlay::Instance()->gameObject);
  chest->Init(gifts, complete, title, message, disableChest);
  chest->Show();
}

void GenericChestReward::Init(const List<Shared<GiftReward>>& contents, const Action<>& complete,
                              const std::string& title, const std::string& message, bool disableChest) {
  // Keeps the list that comes back from registering, and GiveContents hands out that one. This
  // must happen before OpenChest.
  gifts = GiftUI::AddGiftToPending(contents);
  onComplete = complete;
  m_disableChest = disableChest;
  counter = 0;
  if (titleText) {
    titleText->Set(title);
    // The title's parent is hidden with it, so an empty title leaves no bare frame.
    titleText->gameObject->Parent()->SetActive(!title.empty());
  }
  if (messageText) messageText->Set(message);
  OpenChest();
}

void GenericChestReward::PlayAnim(const std::string& name, bool loop, float timeScale) {
  if (!treasureBoxSpine->HasState()) return QivLog::Error("spineAnimationState is null");
  // Subscribed anew for each animation and before it starts, so that its end is reported.
  treasureBoxSpine->Completed.AddOnce({this, &GenericChestReward::OnAnimationCompleted});
  treasureBoxSpine->Play(name, loop);
  treasureBoxSpine->timeScale = timeScale;
}

void GenericChestReward::OnAnimationCompleted(const std::string& name) {
  if (name == "open") GiveContents();
  // Only finished "idle" rounds are counted. With the default limit of 1 the first of them opens
  // the chest.
  if (name == "idle" && ++counter >= maxIdleAnimationCount) OpenChest();
}

void GenericChestReward::GiveContents() {
  if (m_disableChest) treasureBoxSpine->gameObject->SetActive(false);
  const Vector3 belowTitle(0, -60, 0);
  GiftManager::Instance()->GiveGiftsInBurst(gifts, rewardPos->Position(), {this, &GenericChestReward::OnAwarded},
                                            belowTitle);
}

void GenericChestReward::OnAwarded() {
  // The caller hears of the award before the popup is closed and destroyed.
  onComplete();
  CloseDestroy();
}
