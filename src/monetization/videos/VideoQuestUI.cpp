/*
 * Shows the quest as a row of cards of which one at a time can be tapped, and runs the video
 * behind that card. The cards are drawn from the streak in the quest manager's record: a tap
 * starts a video, its claim raises the streak and names the prize, and GivePrize hands that out
 * and redraws. A redraw also makes the map choose its button again.
 */
#include "monetization/videos/VideoQuestUI.h"

#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "events/timed/Countdown.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/videos/VideoButtonPriority.h"
#include "monetization/videos/VideoOffer.h"
#include "rewards/GiftManager.h"
#include "rewards/quests/QivQuestManager.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

using VideoState = Constants::VideoQuest::State;

COMPONENT(VideoQuestItem, Component) {
  FIELDS(ButtonImage, Button, CoinReward, ButtonTag, LockedMaterial, UnlockedMaterial);
}

void VideoQuestItem::SetItem(int step, int reward, VideoState state, bool locked) {
  Index = step;
  CoinReward->Set("x" + std::to_string(reward));
  ButtonTag->Set(TextStrings::Get(state == VideoState::Locked     ? Localization::ID_GEN_LOCKED
                                  : state == VideoState::Unlocked ? Localization::ID_COLLECT
                                                                  : Localization::ID_GEN_CLAIMED));
  ButtonImage->material = locked ? LockedMaterial : UnlockedMaterial;
  Button->interactable = !locked;
}

void UIElements::Describe(Members<UIElements>& members) {
  members("groups", &UIElements::groups);
  members("info", &UIElements::info);
}

COMPONENT(VideoQuestTimer, Component) {}

COMPONENT(VideoQuestUI, Component) {
  FIELDS(Streak, UIElements, claimedFontMatarial, unlockedFontMatarial, EndsIn, CoinReward, PlaneTweener);
  OPERATIONS(VideoItemClick);
}

bool VideoQuestUI::IsQuestAvailable() {
  return QivQuestManager::HasInstance() && QivQuestManager::Instance()->IsVideoQuestAvailable();
}

void VideoQuestUI::OnCreated() { SetUpdateConfig(1, true); }

void VideoQuestUI::OnEnabled() {
  QivUpdater::OnEnabled();
  RefreshUI();
}

void VideoQuestUI::QivUpdate() {
  // The record is read only while the quest is available; after that the last text stays.
  if (IsQuestAvailable()) Countdown::Show(EndsIn, QivQuestManager::Instance()->VideoQuestData->GetTimeRemaining());
}

void VideoQuestUI::Show() {
  PlaneTweener->Show();
  RefreshUI();
  // Writes the time at once instead of leaving the old text until the next update.
  QivUpdate();
}

void VideoQuestUI::RefreshUI() {
  const auto& quest = QivQuestManager::Instance()->VideoQuestData;
  // Without a record the streak counts as 0: the first card is open and the others wait.
  SetUI(quest ? quest->CurrentStreak : 0);
  Actions::CheckVideoButtonPriority->Raise();
}

// Cards that are still to come get their colours back too: the popup may be that of yesterday's quest.
void VideoQuestUI::SetUI(int current) {
  // With `current` 1, step 0 is claimed, step 1 can be collected and step 2 is locked. When
  // `current` reaches MaxStreak no card is open. Streak and CoinReward need an entry for each
  // step.
  for (int step = 0; step < MaxStreak; step++) {
    const bool isClaimed = step < current;
    const VideoState state = isClaimed         ? VideoState::Claimed
                             : step == current ? VideoState::Unlocked
                                               : VideoState::Locked;
    VideoQuestItem& card = *Streak[step];
    card.SetItem(step, CoinReward[step], state, step != current);
    UpdateUI(step, isClaimed ? card.LockedMaterial : card.UnlockedMaterial,
             isClaimed ? claimedFontMatarial : unlockedFontMatarial);
  }
}

void VideoQuestUI::UpdateUI(int step, const Ref<Material>& material, const Ref<Material>& fontMaterial) {
  // There may be fewer groups than cards; a card without one keeps its look.
  if (step >= UIElements.Count()) return;
  const auto& [images, texts] = UIElements[step];
  for (const Ref<Image>& image : images) image->material = material;
  if (!texts.empty()) texts[0]->material = fontMaterial;
}

void VideoQuestUI::VideoItemClick(int step) {
  const bool isOver = !IsQuestAvailable();  // while the popup was open
  if (isOver || step == MaxStreak - 1) PlaneTweener->Close();
  if (isOver) return Actions::CheckVideoButtonPriority->Raise();
  if (!VideoOffer::CanStart()) return;
  // What was watched is paid also when the quest has run out meanwhile.
  const auto claim = [step] {
    QivLog::Info("video Quest streak ++");
    if (IsQuestAvailable()) QivQuestManager::Instance()->IncrementVideoQuestStreak();
    return GiftManager::Instance()->GetVideoQuestRewards(step);
  };
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement("VideoQuest_level_" + std::to_string(step)), claim,
                                            {this, &VideoQuestUI::GivePrize});
}

void VideoQuestUI::GivePrize(const OwedGifts::Prize& prize) {
  GiftManager::Instance()->GiveGifts(prize);
  // The claim has counted the streak before the prize gets here, so this opens the next card.
  RefreshUI();
}
