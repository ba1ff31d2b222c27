/*
 * Locks or opens the map's quest button each time it is enabled, and on a click opens the quest
 * popup if the quest is still there.
 */
#include "monetization/videos/VideoQuestButton.h"

#include "analytics/QivGoogleAnalytics.h"
#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/videos/RewardedVideoGiftButton.h"
#include "monetization/videos/VideoButtonPriority.h"
#include "monetization/videos/VideoQuestUI.h"
#include "rewards/quests/QivQuestManager.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

COMPONENT(VideoQuestButton, CancelAutoPlayButton) { FIELDS(Parent, unlockMaterial, lockMaterial); }

void VideoQuestButton::OnEnabled() {
  CancelAutoPlayButton::OnEnabled();
  // Read only here, so a level reached while the button is enabled shows at the next enabling.
  // With an unlock level of 10, a highest level of 9 locks and 10 opens.
  isLocked = !AppConfig::TEST && UnlockManager::MaxLevelUnlocked() < UnlockManager::LOCAL_GIFT_UNLOCK_LEVEL();
  for (const auto& image : gameObject->GetAllBelow<Image>()) image->material = isLocked ? lockMaterial : unlockMaterial;
  button->SetEnabled(!isLocked);
}

bool VideoQuestButton::IsVideoAvailable() {
  return RewardedVideoGiftButton::IsForThisPlayer() && AdvManager::Instance()->HasRewardedVideo();
}

void VideoQuestButton::OnClick() {
  QivQuestManager::Instance()->Refresh();  // the map may have shown since yesterday
  // Must follow the refresh, which can change the answer. Without a quest the map chooses again,
  // and no click is reported.
  if (!::VideoQuestUI::IsQuestAvailable()) return Actions::CheckVideoButtonPriority->Raise();
  CancelAutoPlayButton::OnClick();
  QivGoogleAnalytics::Instance()->SendEventHit("Button", "MapButtonClicked", "MapVideoQuestButton");
  OpenPopup(VideoQuestUI, PopUpAssetLoader::GetPopUp(VIDEO_QUEST_PATH), Parent)->Show();
}
