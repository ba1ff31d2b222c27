/*
 * Runs the dialog that stands on the map before a level. Enabling it draws one of the forms and
 * sets up the boosts and extras; Show fills in the queued level's texts and goal and then opens
 * the panel. The Play button and a watched video both end in PlayGame, which covers the dialog,
 * sets the level and spends a life, and the copied life icon changes the scene when it arrives.
 * Without a life the life shop opens instead and the cover is lifted again. The dialog is reused,
 * so each opening has to overwrite what the last one left.
 */
#include "play/menus/PreLevelPopUp.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "core/QivLibSetting.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "economy/boosts/BoostButton.h"
#include "economy/boosts/BoostDialogUI.h"
#include "economy/displays/LifeTimer.h"
#include "engine/animation/Animator.h"
#include "engine/base/Random.h"
#include "engine/records/EnumNames.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "events/crownrush/CrownPrizes.h"
#include "events/crownrush/CrownRushView.h"
#include "events/keyrush/LiveEventManager.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/world/MapSpriteLoader.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/videos/FreePreLevelBoostButton.h"
#include "monetization/videos/VideoOffer.h"
#include "play/lessons/TutorialOverlay.h"
#include "popups/PopupCanvas.h"
#include "rewards/GiftReward.h"
#include "rewards/MoveMeManipulated.h"
#include "text/TextStrings.h"
#include "ui/panels/FrostOverlay.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(PreLevelPopUp, Component) {
  FIELDS(levelTxt, highscoreTxt, highestStars, goal, goalTitle, popupCG, tween, lifeInfo, preLevelBoostsBtn,
         playPopupButtonVariations, playButtonText, playButtonLayover, toPlayClick, lifeSpawnerIcon,
         lifeSpawnerIconParent, extrasRow, plusBubble, plusBubblesText, plusTenBubble, doubleScoreIcon, CrownIcon,
         CrownRushIndicator, CrownDisable, CrownSprites, crownPrizes);
  OPERATIONS(PlayGame, RewardedBoost, ClosePlayDialog);
}

namespace {

using GameModeBanner = MapSpriteLoader::GameModeBanner;

// The banner is a pointer to a member, so GoalOf can choose one without having the sprite loader
// at hand; ShowGoal applies it to the loader's own set of banners.
struct Goal {
  Ref<Sprite> GameModeBanner::*banner;
  Localization::rowIds text;
};

// The first match wins: dragon levels go before the level type, and the type before the game mode.
// A FeedTheHamster level therefore shows the hamster whatever its mode is, and a mode without a
// case falls back to collecting fruits.
Goal GoalOf(int level) {
  if (GlobalData::IsDragonDoubleBossLevel(level)) return {&GameModeBanner::BossLevel, Localization::ID_FACE_THE_BOSS};
  if (GlobalData::IsDragonMiniBossLevel(level)) return {&GameModeBanner::MiniBossLevel, Localization::ID_FACE_THE_BOSS};
  if (GlobalData::IsDragonLevel(level)) return {&GameModeBanner::MinionLevel, Localization::ID_FACE_THE_BOSS};
  switch (GlobalData::GetLevelType(level)) {
    case LevelType::LeadTheBird:
      return {&GameModeBanner::LeadTheBird, Localization::ID_LEAD_THE_BIRD};
    case LevelType::FeedTheHamster:
      return {&GameModeBanner::FeedHamster, Localization::ID_FEED_THE_HAMSTER};
    case LevelType::BigBird:
      return {&GameModeBanner::RescueHamster, Localization::ID_RESCUE_HAMSTER};
    default:
      break;
  }
  switch (GlobalData::GetLevelGameMode(level)) {
    case GameMode::Rescue:
      return {&GameModeBanner::RescueFrooties, Localization::ID_PRE_RESCUE_COLLECT};
    case GameMode::Jams:
      return {&GameModeBanner::CollectJam, Localization::ID_COLLECT_JAM_JAR};
    case GameMode::FeedTheBaker:
      return {&GameModeBanner::FeedBaker, Localization::ID_FEED_THE_BAKER};
    case GameMode::Frooty:
      return {&GameModeBanner::FlyRescue, Localization::ID_RESCUE_FROOTIES};
    case GameMode::ResuablePet:
      return {&GameModeBanner::RescuePet, Localization::ID_PRE_RESCUE_COLLECT};
    case GameMode::ChariotMode:
      return {&GameModeBanner::Chariot, Localization::ID_DECORATE_CHARIOT};
    default:
      return {&GameModeBanner::CollectFruits, Localization::ID_PRE_FRUITS_COLLECT};
  }
}

// A remaining time of exactly zero still counts as running; only a negative one means that the
// boost is not.
bool IsLasting(BoostType timed) {
  return BoostManager::Instance()->GetTimeRemainingForInfiniteBoost(timed) >= TimeSpan();
}

bool IsSlowDevice() { return QivLibSetting::IsAmazonUndergroundRuntime(); }

}  // namespace

float PreLevelPopUp::DelayMulti() { return IsSlowDevice() ? 1.8f : 1; }

// ChooseForm has to come first, since both ShowFreeBoost and the report at the end read
// activeUIType.
void PreLevelPopUp::OnEnabled() {
  ChooseForm();
  ShowFreeBoost();
  for (const auto& button : preLevelBoostsBtn) {
    if (BoostManager::Instance()->IsFreeBoost(button->myBoost)) button->MarkBoostActive();
  }
  ShowExtras();
  QivFirebaseAnalytics::SetPreLevelFreeBoostViewHit(EnumName(activeUIType));
}

void PreLevelPopUp::ChooseForm() {
  using enum PlayPopupUIType;
  LiveEventManager::Instance()->CheckForEvent();
  // A key rush limits the draw to the first two forms. 8 is the number of values in
  // PlayPopupUIType, so another form needs a higher count here and one more entry in
  // playPopupButtonVariations.
  const int forms = LiveEventManager::Instance()->IsKeyRushLive() ? 2 : 8;
  activeUIType = static_cast<PlayPopupUIType>(Random::Range(0, forms));
  // Only variation1 and variation2 let the friends' leaderboard appear beside the dialog;
  // PopupCanvas::ShowFBPopup returns early while this flag is false.
  PopupCanvas::Instance()->isShowFBLeaderboard = activeUIType < variation3;
  const bool saysPlay = activeUIType == variation3 || activeUIType == variation4 || activeUIType == variation7;
  playButtonText->Set(TextStrings::Get(saysPlay ? Localization::ID_PLAY : Localization::ID_GO));
}

void PreLevelPopUp::ShowFreeBoost() {
  // All buttons go off first, because the form drawn at the last opening may have been another
  // one.
  for (const auto& button : playPopupButtonVariations) button->gameObject->SetActive(false);
  const auto& button = playPopupButtonVariations[static_cast<size_t>(activeUIType)];
  button->gameObject->SetActive(true);
  button->Show({this, &PreLevelPopUp::OnFreeBoostWon});
}

void PreLevelPopUp::OnFreeBoostWon(BoostType boost) {
  BoostManager::Instance()->CheckForValidBoost(false);
  for (const auto& button : preLevelBoostsBtn) {
    if (button->myBoost == boost) button->MarkBoostActive();
  }
}

void PreLevelPopUp::RewardedBoost() {
  if (!VideoOffer::CanStart()) return;
  SetDisabledVideo();
  // The claim captures nothing of the dialog, so the boost can be paid out even if the dialog has
  // gone. The prize it returns is empty because the boost goes straight to BoostManager.
  const auto claim = []() -> OwedGifts::Prize {
    BoostManager::Instance()->AddFreeAwardedBoost(RandomBoost());
    return {};
  };
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement("PlayPopUpBoost"), claim,
                                            {this, &PreLevelPopUp::OnOwnVideoWatched});
}

// Takes away the video button of the current form once its video has been asked for; ShowFreeBoost
// activates a button again at the next enabling.
void PreLevelPopUp::SetDisabledVideo() {
  const auto& button = playPopupButtonVariations[static_cast<size_t>(activeUIType)];
  button->SetInteractable(false);
  button->gameObject->SetActive(false);
}

BoostType PreLevelPopUp::RandomBoost() {
  // Arrow is listed twice, so with an even pick it comes in two of four draws, and the others in
  // one each.
  return QivRandom::pickRandom(BoostType::Arrow, BoostType::Arrow, BoostType::Splash, BoostType::ThunderBubble);
}

void PreLevelPopUp::OnOwnVideoWatched(const OwedGifts::Prize&) { PlayGame(); }

void PreLevelPopUp::ShowExtras() {
  // The timed boosts add up: with PLUS_BUBBLES at 0 and both of them running, the bubble reads
  // "+8"; with only the smaller one it reads "+3".
  const int shots = ItemManager::PLUS_BUBBLES + (IsLasting(BoostType::Infinite_Plus_Five_Bubbles) ? 5 : 0) +
                    (IsLasting(BoostType::Infinite_Plus_Three_Bubbles) ? 3 : 0);
  plusTenBubble->SetActive(ItemManager::PLUS_TEN_BUBBLES > 0);
  plusBubble->SetActive(shots > 0);
  plusBubblesText->Set("+" + std::to_string(shots));
  doubleScoreIcon->SetActive(IsLasting(BoostType::Infinite_DoubleScore));
  // This must follow the lines that switch the icons. It asks for each child's own flag rather
  // than its state in the tree, so a row that is hidden now can still be found to have something
  // to show.
  ShowExtrasRow(std::ranges::any_of(extrasRow->Children(), &GameObject::IsActive));
}

// The panel's lower edge stays where it is, since the crowns and the friends hang below it.
void PreLevelPopUp::ShowExtrasRow(bool show) {
  // The growth is added to the current size, so showing a row that is already shown would make the
  // panel taller each time.
  if (show == extrasRow->IsActive()) return;
  extrasRow->SetActive(show);
  const Vector2 growth(0, show ? extrasRow->SizeDelta().y : -extrasRow->SizeDelta().y);
  GameObject& panel = *extrasRow->Parent();
  panel.SetSizeDelta(panel.SizeDelta() + growth);
  // A panel that grows by 100 about its middle moves each edge by 50; raising it by 50 as well
  // puts the lower edge back.
  panel.SetAnchoredPosition(panel.AnchoredPosition() + growth * 0.5f);
}

void PreLevelPopUp::Show() {
  Initialize();
  tween->Show([this] { StartTask(TeachWhenInFront()); });
}

// A quick player has opened something above the dialog by now, or has begun the level.
Task<> PreLevelPopUp::TeachWhenInFront() {
  co_await Until([this] { return FrostOverlay::FrontHolder().Get() == tween->tweenObject->Parent(); });
  // An active layover means that PlayGame has already begun, and a lesson would only get in its
  // way.
  if (!playButtonLayover->IsActive()) CheckForTutorial();
}

void PreLevelPopUp::Initialize() {
  const int level = MapFlow::QueuedLevel;
  // Level 7 is written as "07", level 12 as "12".
  levelTxt->Set((level < 10 ? "0" : "") + std::to_string(level));
  highscoreTxt->Set(std::to_string(LevelPlayerPrefs::GetScore(level)));
  // With two stars the first two pictures go on and the rest go off, which also clears those of
  // the level shown before.
  for (int i = 0; i < highestStars.Count(); i++) {
    highestStars[static_cast<size_t>(i)]->SetActive(i < MapFlow::QueuedStar);
  }
  lifeInfo->gameObject->SetActive(true);
  ShowGoal();
  gameObject->Get<CrownRushView>()->RefreshUI();
  // ClosePlayDialog switches this off, and PlayGame refuses to start until it is on again.
  popupCG->interactable = true;
  PlayPopupLayover(false);
}

void PreLevelPopUp::ShowGoal() {
  const Goal what = GoalOf(MapFlow::QueuedLevel);
  goal->sprite = MapSpriteLoader::Instance()->gameModeBanner.*what.banner;
  goalTitle->Set(TextStrings::Get(what.text));
}

// True only if the overlay has been put on a button. A boost that is already activated, or that
// has no button here, gives false.
bool PreLevelPopUp::CheckForTutorial() {
  const BoostType boost = UnlockManager::Instance()->ToUnlockBoost(MapFlow::QueuedLevel, true);
  if (boost == BoostType::None || !*TutorialOverlay::Instance) return false;
  for (const auto& button : preLevelBoostsBtn) {
    if (button->myBoost != boost || BoostManager::Instance()->IsPreLevelBoostActivated(boost)) continue;
    (*TutorialOverlay::Instance)->Show(button->gameObject->Position(), button, false, false, false);
    return true;
  }
  return false;
}

// A video may still bring its boost and ask for the level when the player has closed the dialog.
void PreLevelPopUp::PlayGame() {
  if (!gameObject->IsActiveInTree() || !popupCG->interactable) return;
  BoostManager::Instance()->CheckForValidBoost(false);
  // The layover goes up before the coroutine's first wait, so further taps don't reach Play and
  // spend another life.
  PlayPopupLayover(true);
  toPlayClick->Play();
  StartTask(PlayGameCorountine());
}

Task<> PreLevelPopUp::PlayGameCorountine() {
  GlobalData::Level = *MapFlow::QueuedLevel;
  if (LifeTimer::HasLife()) {
    ItemManager::Instance()->SpendLife(1);
    SendLife();
    // Keeps the layover up while the life flies. DelayMulti is added here as seconds: a travel
    // time of 1 gives 4.75 s, or 5.55 s on a slow device. Below it is a factor, making 0.3 s into
    // 0.54 s.
    co_await Seconds(lifeSpawnerIcon->travelTime + 2.75f + DelayMulti());
  } else {
    PopupCanvas::Instance()->Show(PopupCanvas::PopupType::LIFE_SHOP);
  }
  co_await Seconds(0.3f * DelayMulti());
  PlayPopupLayover(false);
}

// The level begins where the life arrives.
void PreLevelPopUp::SendLife() {
  const Vector3 from = lifeSpawnerIcon->gameObject->Position();
  // A copy flies, so the icon itself stays for the next time. Its position is set again because
  // the copy hangs under another parent.
  GameObject* life = GameObject::Copy(*lifeSpawnerIcon->gameObject, lifeSpawnerIconParent.Get());
  life->SetPosition(from);
  PopupCanvas::Instance()->CloseLeaderboard();
  // The dialog may be gone before the life arrives; the Ref is then empty and the scene is not
  // changed.
  life->Get<MoveMeManipulated>()->Show([popup = Ref<PreLevelPopUp>(this)] {
    if (popup) MapGameSceneTransitioner::Instance()->GoToGameFromMapScene();
  });
}

void PreLevelPopUp::PlayPopupLayover(bool isRequired) { playButtonLayover->SetActive(isRequired); }

void PreLevelPopUp::ClosePlayDialog() {
  // The dialog stays active while it closes, so this is what stops a late video or a last tap from
  // starting the level in that time.
  popupCG->interactable = false;
  if (const auto overlay = *TutorialOverlay::Instance) overlay->Hide();
  lifeInfo->CloseDisable();
  tween->CloseDisable();
}

void PreLevelPopUp::Clean() {
  if (lifeSpawnerIcon) lifeSpawnerIcon->gameObject->SetActive(false);
  if (playButtonLayover) playButtonLayover->SetActive(false);
  gameObject->SetActive(false);
}

// Crown 0 shows the first sprite and the prizes of step 1; -1 shows the disabled picture and
// passes step 0 to the prizes.
void PreLevelPopUp::SetCrown(int crownId) {
  const bool hasCrown = crownId != -1;
  CrownRushIndicator->gameObject->SetActive(hasCrown);
  CrownDisable->SetActive(!hasCrown);
  if (hasCrown) CrownIcon->sprite = CrownRushIndicator->sprite = CrownSprites[static_cast<size_t>(crownId)];
  crownPrizes->Show(crownId + 1);
}
