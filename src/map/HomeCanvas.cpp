/*
 * Runs the title screen: it starts the music and the services, walks the heroine in and sends the
 * player on. Play takes a fresh player with nothing but level 1 through MapGameSceneTransitioner
 * straight into the level, and others through QivLoading to the map. What the next screen needs is
 * left in the static fields of MapFlow and GlobalData, so these are set before the load is
 * requested. The heroine's entrance is a task of its own, with dress and moves chosen by season.
 */
#include "map/HomeCanvas.h"

#include "analytics/LocalAnalytics.h"
#include "analytics/QivFireAnalyticsManager.h"
#include "analytics/QivFirebaseAnalytics.h"
#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/helpers/QivRandom.h"
#include "core/loading/QivSceneManager.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "economy/shop/SeasonalPackManager.h"
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonView.h"
#include "engine/base/Random.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Tween.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/QivLoading.h"
#include "map/buildings/BuildingManager.h"
#include "map/levels/BranchPairSetup.h"
#include "monetization/ads/AdvManager.h"
#include "popups/PopupCanvas.h"
#include "popups/UpdateUI.h"
#include "ui/audio/BaseManager.h"
#include "ui/audio/BgMusicManager.h"
#include "ui/panels/TweenMe.h"
#include "ui/texts/QivText.h"

using Levels = Constants::Levels;

COMPONENT(HomeCanvas, Component) {
  FIELDS(loginMenu, titleSceneAnimator, duvessaSkeleton, years, duvessaTargetPosition, crownSlot,
         silverCrownAttachement, bronzeCrownAttachement, GoldCrownAttachement);
  OPERATIONS(Play, FbLogin, ShowFbConnectInfo, ShowUpdateUI, StartAnimation, DuvessaAnimation);
}

// Who comes back doesn't sit through the long entrance again.
void HomeCanvas::OnEnabled() {
  if (QivSceneManager::PreSceneIndex == Levels::MAP) Log::Message("Reloaing menu scene from map scene");
  // Scenes from MAP upwards all count as coming back, levels included; a lower index leaves the
  // entrance at its usual pace.
  if (QivSceneManager::PreSceneIndex >= Levels::MAP) titleSceneAnimator->SetTrigger("fast");
}

void HomeCanvas::OnStarted() {
  if (const auto music = BgMusicManager::Instance()) music->PlayMenuClip();
  StartTask(StartServices());
}

// Spread over frames, so that the advertising doesn't start in the same frame as the title. It is
// static and uses only singletons, and without an analytics manager it simply ends.
Task<> HomeCanvas::StartServices() {
  co_await NextFrame();
  AdvManager::Instance()->InitAdmob();
  co_await NextFrame();
  if (!QivFireAnalyticsManager::HasInstance()) co_return;
  const auto analytics = QivFireAnalyticsManager::Instance();
  analytics->SendUniqueGoal("MENU_LOADED");
  if (LocalAnalytics::Instance()->IsNewFreshUser(100)) {
    analytics->OnceFirebaseReady(&QivFirebaseAnalytics::LogFirstTimeMainMenuHit);
  }
}

// Who has ended the game between a world's last win and its portal finds himself there again as long as a building
// waits for him. Who has played on, and perhaps lost, isn't led back.
static void StayForBuildings() {
  // If a world had 20 levels, a newest level of 41 would give before = 40 / 20 = 2 and 40 % 20 =
  // 0: the first level of a world, with two worlds behind it. The map would then be sent to level
  // 40, the last of the world before. In the first world before is 0, and there is nothing to go
  // back to.
  const int newest = UnlockManager::MaxLevelUnlocked(), before = (newest - 1) / UnlockManager::WORLD_SIZE;
  const bool isFirstOfWorld = (newest - 1) % UnlockManager::WORLD_SIZE == 0;
  const bool hasGoneOn = LevelUpMonitor::Instance()->GetPlayCount(newest) > 0;
  if (before == 0 || !isFirstOfWorld || hasGoneOn || !BuildingManager::IsSomeBuildingPendingIn(before)) return;
  MapFlow::NextPortalClicked = true;
  MapFlow::LevelToUnlock = newest - 1;
}

void HomeCanvas::Play() {
  // Rejected before anything has changed, so the player can simply press again once the data is
  // there.
  if (!GlobalData::DataLoaded) return QivLog::Error("Level Data is not loaded, rejecting Play");
  BaseManager::PlayClip(&BaseManager::SFXUI::button, 0.5f);
  BranchPairSetup::ResetAllValue();
  // The menu takes no second press while the next scene is loading.
  loginMenu->interactable = false;
  if (UnlockManager::MaxLevelUnlocked() == 1 && LocalAnalytics::Instance()->IsNewFreshUser(300)) {
    MapFlow::LastVisit = 1;
    GlobalData::Level = 1;
    Log::Message(">>>>ForceLoadGameScene");
    // This loads the map's scene too, but has the level entered before the curtain opens.
    if (const auto modes = MapGameSceneTransitioner::Instance()) modes->ForceLoadGameScene();
  } else {
    MapFlow::GoToNewestLevel();
    // Has to follow GoToNewestLevel, which lowers NextPortalClicked and would undo the choice made
    // here.
    StayForBuildings();
    GlobalData::PreviousLevelNewStarCopy = -1;  // won in another world, perhaps
    QivLoading::Instance()->LoadScene(Levels::MAP);
  }
  QivFirebaseAnalytics::SendButtonHit("Play", "MenuSceneButton");
}

void HomeCanvas::FbLogin() {
  BaseManager::PlayClip(&BaseManager::SFXUI::button, 0.5f);
  ShowFbConnectInfo();
  QivFirebaseAnalytics::SendButtonHit("Connect", "MenuSceneButton");
}

void HomeCanvas::ShowFbConnectInfo() { PopupCanvas::Instance()->ShowFBConnectUI(); }

void HomeCanvas::ShowUpdateUI() { UpdateUI::Instance()->Show({}); }
void HomeCanvas::StartAnimation() { titleSceneAnimator->SetTrigger("start"); }

// --- the heroine

namespace {

struct Festival {
  const char *dress, *walk;
  List<const char*> afterwards;  // by chance, the first one every other time
};

// Null outside the festivals. Both are static because WalkIn and its animation handler keep the
// pointer long after this call. Christmas wins if both seasons should apply.
const Festival* Celebrated() {
  static const Festival christmas{"Dress-12",
                                  "Christmas Title Walk",
                                  {"Christmas Title Idle", "Christmas Title Action", "Christmas Title Action2"}};
  static const Festival valentine{"Dress-03", "Win", {"Idle", "Idle Action"}};
  if (SeasonalPackManager::IsChristmas()) return &christmas;
  return SeasonalPackManager::IsValentine() ? &valentine : nullptr;
}

// At Christmas the three moves come with chances of about 50, 30 and 20 percent. Valentine's list
// has only two, so its second entry is also the last and gets the whole other half.
const char* DrawMove(const Festival& festival) {
  const float draw = Random::Value();
  if (draw <= 0.5f) return festival.afterwards[0];
  return draw <= 0.8f ? festival.afterwards[1] : festival.afterwards.back();
}

}  // namespace

void HomeCanvas::DuvessaAnimation() { StartTask(WalkIn()); }

Task<> HomeCanvas::WalkIn() {
  GameObject* figure = duvessaSkeleton->gameObject;
  const Festival* festival = Celebrated();
  duvessaSkeleton->Initialize(true);
  duvessaSkeleton->SetSkin(festival ? festival->dress : "Dress-01");
  // A festival's dress goes without a crown, and the label with the years is then left as it is.
  if (!festival) PutOnCrown();
  duvessaSkeleton->Play(festival ? festival->walk : "Title Walk", true);
  const Vector2 target(duvessaTargetPosition, figure->AnchoredPosition().y);
  Tween::MoveAnchored(figure, target, festival ? 2.9175f : 1.9175f);
  // The comparison is exact, so the tween must end on the very target value. Only x is awaited; y
  // stays where the figure stood.
  co_await Until([figure, target] { return figure->AnchoredPosition().x == target.x; });
  if (!festival) {
    duvessaSkeleton->Play(QivRandom::getRandomWeightageBool(75) ? "Title Idle" : "Title Eat", true);
    co_return;
  }
  duvessaSkeleton->Play(festival->afterwards[0], false);
  // Each move plays once, and its end draws the next, so the chain goes on after this task has
  // finished. The handler holds the view and the festival, not this component.
  duvessaSkeleton->Completed.Add(
      [view = duvessaSkeleton, festival](const std::string&) { view->Play(DrawMove(*festival), false); });
}

// Loyal players see her with a crown, from the day on which they are given it.
void HomeCanvas::PutOnCrown() {
  const CrownType crown = AppConfig::GetCrownType();
  const int played = AppConfig::years;
  years->Set(std::to_string(played));
  years->gameObject->SetActive(played > 0);
  const std::string piece = GetAttachment(crown);
  // Crown types without a piece give an empty string. At 0 years the crown is shown only as long
  // as its reward hasn't been taken.
  if (piece.empty() || (AppConfig::CheckRewardTaken(crown) && played == 0)) return;
  duvessaSkeleton->SetPiece(crownSlot, piece);
}

std::string HomeCanvas::GetAttachment(CrownType crown) const {
  switch (crown) {
    case CrownType::BRONZE:
      return bronzeCrownAttachement;
    case CrownType::SILVER:
      return silverCrownAttachement;
    case CrownType::GOLD:
      return GoldCrownAttachement;
    default:
      return "";
  }
}

// --- menu buttons

COMPONENT(MenuButtonsUI, Component) { FIELDS(menu); }

void MenuButtonsUI::OnCreated() {
  QivSingletonSafe::OnCreated();
  Hide();
}

void MenuButtonsUI::Show() {
  // A panel that is already open isn't opened a second time.
  if (!menu->gameObject->IsActive()) menu->Show();
}

// Closing is left to the panel itself, while Hide switches it off at once, as is done at creation.
void MenuButtonsUI::Close() { menu->CloseDisable(); }
void MenuButtonsUI::Hide() { menu->gameObject->SetActive(false); }

COMPONENT(MenuLevelButton, QivButtonInteractable) {}

void MenuLevelButton::OnClick() {
  QivButtonInteractable::OnClick();
  // QivLoading hasn't closed for this load, so it has nothing to open when the scene arrives.
  QivSceneManager::LoadSceneAsync(Levels::MenuScene());
}
