/*
 * Decides what a tap on a boost button leads to, and runs the dialog that sells packs when the tap
 * can't be served from the stock. BoostButtonPressed stores the boost and the button, tries to use
 * the boost before or within the level, and goes on to Show if that reports false. Show fills
 * texts, prices and rows from myBoost, so that field must be set first. A chosen pack comes back
 * through BuyBoostPressed, which tries to use the boost at once and then closes the dialog. Board
 * touches are off from Show until the closing has finished.
 */
#include "economy/boosts/BoostDialogUI.h"

#include "config/AppConfig.h"
#include "core/Constants.h"
#include "core/helpers/Extensions.h"
#include "economy/BoostManager.h"
#include "economy/boosts/BuyBoostItemUI.h"
#include "engine/ui/Image.h"
#include "monetization/offers/ComboPacks.h"
#include "play/gameplay/GameplayController.h"
#include "play/hud/LanternHandler.h"
#include "play/hud/PowerUIUpdater.h"
#include "play/lessons/TutorialOverlay.h"
#include "popups/PopupCanvas.h"
#include "rewards/GiftReward.h"
#include "ui/audio/QivAudioSource.h"
#include "ui/buttons/QivEscapeButton.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/panels/QivToast.h"
#include "ui/texts/QivText.h"

void BoostDialogUI::BoostSprite::Describe(Members<BoostSprite>& members) { members("sprites", &BoostSprite::sprites); }

COMPONENT(BoostDialogUI, Component) {
  FIELDS(content, titleText, descriptionText, icon, coins, qivEscapeButton, myAudio, videoLanternObj, boostImg,
         lanternFill, RaycastBlocker, inGameBoosterPack, boosterSprites, boostPower_Arrow, boostPower_DoubleScore,
         boostPower_ThreeBubble, boostPower_Splash, boostPower_PlusBalls, boostPower_ThunderBubble, boostPower_BigBomb,
         boostPower_Bomb, boostPower_Freeze, boostPower_Parachute, boostPower_SuperBomb, boostPower_Sheild,
         boostPower_DoubleCollectiable);
  OPERATIONS(ClosePressed);
}

namespace {

// The result is an index into boosterSprites, so that list needs at least eight entries, 0 to 7. A
// boost that isn't listed here shares entry 0.
size_t GetBoostSprite(BoostType boost) {
  static const Dictionary<BoostType, size_t> places = {
      {BoostType::Magic, 1},     {BoostType::Arrow, 2}, {BoostType::Splash, 3},       {BoostType::Fireball, 4},
      {BoostType::PlusBalls, 5}, {BoostType::Snake, 6}, {BoostType::ThunderBubble, 7}};
  return places.Get(boost, 0);
}

void SetBoardTouches(bool on) {
  if (GameplayController::HasInstance()) GameplayController::Instance()->SetIsGameTouchActive(on);
}

}  // namespace

void BoostDialogUI::OnCreated() {
  QivSingletonSafe::OnCreated();
  Prepare();
}

void BoostDialogUI::Prepare() {
  // The exchange returns the old value, so the body runs once, whether OnCreated or a button press
  // comes first. A second run would hide a dialog that is already open.
  if (std::exchange(isPrepared, true)) return;
  buyBoostItems = gameObject->GetAllBelow<BuyBoostItemUI>(Search::InactiveToo);
  content->gameObject->SetActive(false);
  coins->gameObject->SetActive(false);
}

void BoostDialogUI::BoostButtonPressed(BoostType boost, Ref<GameObject> pressed) {
  Prepare();
  myBoost = boost;
  spawnPos = pressed;
  // A boost that IsDavaduzavBoost accepts may also be used inside a level, so the check below must
  // not stop it.
  const bool isForBefore = Extensions::IsPreLevelBoost(boost) && !Extensions::IsDavaduzavBoost(boost);
  if (IsGameActive() && isForBefore) return QivLog::Error("Game is active and buying pre level boost");
  if (!IsGameActive() && Extensions::IsGameplayBoost(boost)) {
    return QivLog::Error("Game is not active and buying game level boost");
  }
  // True means that the tap has been dealt with, even if only by a toast; false goes on to the
  // dialog.
  if (Extensions::IsPreLevelBoost(boost) && UseBeforeLevel(boost)) return;
  if (Extensions::IsGameplayBoost(boost) && UseInLevel(boost)) return;
  Show(Extensions::IsUnlocked(boost, true));
}

// False when there is nothing to use, so that the dialog offers some.
bool BoostDialogUI::UseBeforeLevel(BoostType boost) {
  const bool isStoryBoost = Extensions::IsDavaduzavBoost(boost);
  // On the map this kind is toggled from the stock like the others. Away from the map it is
  // awarded at once if this is a level, without a stock check or a toast; anywhere else the result
  // is false.
  if (isStoryBoost && !Constants::Levels::IsMap()) {
    if (Constants::Levels::IsGame()) AwardBoost(boost, false);
    return Constants::Levels::IsGame();
  }
  if (BoostManager::Instance()->GetBoostCount(boost) <= 0) return false;
  QivLog::Info((isStoryBoost ? "Toggle davaduzav level boost :" : "Toggle pre level boost :") + EnumName(boost));
  BoostManager::Instance()->TogglePreLevelBoost(boost);
  return true;
}

bool BoostDialogUI::UseInLevel(BoostType boost) {
  // A boost that would be wasted is answered with the reason, and returning true keeps the dialog
  // from offering more of it.
  if (!CanAwardBoost(boost)) {
    if (QivToast::HasInstance()) QivToast::Instance()->Show(GetBlockingReason(boost), 2.5f);
    return true;
  }
  return LoadOwn(boost);
}

// ---- Selling ----

void BoostDialogUI::Show(bool showTutorialOverlay) {
  // Without a specific boost there is nothing to sell, so the call closes the dialog instead of
  // filling it.
  if (!Extensions::IsSpecific(myBoost)) return ClosePressed();
  titleText->Set(Extensions::GetName(myBoost));
  descriptionText->Set(Extensions::GetDescription(myBoost));
  qivEscapeButton->SetEnabled(!showTutorialOverlay);
  if (SpriteLoader::HasInstance()) icon->sprite = SpriteLoader::Instance()->GetBoostIconSprite(myBoost);
  FillRows();
  ShowComboPack(!showTutorialOverlay && Constants::Levels::IsGame());
  // FreePack can be null even when the overlay is wanted; the dialog then opens plainly. Otherwise
  // the pointing waits for the callback of the content, because PointAt reads the place of the
  // pack on the screen.
  if (const auto pack = showTutorialOverlay ? FreePack() : nullptr) {
    if (GameplayController::HasInstance()) GameplayController::Instance()->gamePaused = true;
    RaycastBlocker->SetActive(true);
    content->Show([this, pack] { PointAt(pack); });
  } else {
    content->Show();
  }
  coins->Show();
  SetBoardTouches(false);
  ShowFreeLanternButton();
}

void BoostDialogUI::ShowFreeLanternButton() {
  if (!videoLanternObj) return;
  // The fill amount further down is read from the active power only after a yes to this question.
  const bool isOffered = LanternHandler::HasInstance() && LanternHandler::Instance()->CanFillForVideo(myBoost);
  videoLanternObj->SetActive(isOffered);
  if (!isOffered) return;
  if (SpriteLoader::HasInstance()) boostImg->sprite = SpriteLoader::Instance()->GetBoostButtonSprite(myBoost);
  lanternFill->fillAmount = LanternHandler::Instance()->CurrentActivePower()->FillAmount();
}

void BoostDialogUI::ShowComboPack(bool on) {
  inGameBoosterPack->gameObject->SetActive(on);
  if (!on) return;
  // Must be set before Refresh, which isn't told the boost in any other way here.
  inGameBoosterPack->boostType = myBoost;
  inGameBoosterPack->Refresh();
}

void BoostDialogUI::FillRows() {
  configAdjustFactor = AppConfig::ConfigAdjustFactor();  // the dialog is older than the server's answer
  // Rows and pictures are matched by position, so the chosen list must have at least as many
  // sprites as there are rows.
  const List<Ref<Sprite>>& pictures = boosterSprites[GetBoostSprite(myBoost)].sprites;
  for (size_t i = 0; i < buyBoostItems.size(); i++) buyBoostItems[i]->Set(pictures[i], GetCost(myBoost), myBoost);
}

Ref<BuyBoostItemUI> BoostDialogUI::FreePack() const {
  const int size = GetFreePackSize(myBoost);
  // The pack is found by its count and not by its position, so the rows can change their order.
  // Null if no row has this size.
  const auto pack =
      std::find_if(buyBoostItems.begin(), buyBoostItems.end(), [&](const auto& p) { return p->count == size; });
  return pack == buyBoostItems.end() ? nullptr : *pack;
}

void BoostDialogUI::PointAt(const Ref<BuyBoostItemUI>& pack) {
  RaycastBlocker->SetActive(false);
  if (*TutorialOverlay::Instance) {
    const GameObject& place = *pack->gameObject;
    (*TutorialOverlay::Instance)->Show(place.WorldPoint(place.OwnRect().Center()), pack, true, false, true);
  }
}

// A win may close it while it still grows.
void BoostDialogUI::ClosePressed() {
  // PointAt may not have run yet when the dialog closes early, so the blocker is lifted here as
  // well.
  RaycastBlocker->SetActive(false);
  coins->CloseDisable();
  if (*TutorialOverlay::Instance) (*TutorialOverlay::Instance)->Hide();
  content->Close({this, &BoostDialogUI::OnClosed});
}

void BoostDialogUI::OnClosed() { SetBoardTouches(true); }

int BoostDialogUI::GetCost(BoostType boost) const {
  // The fraction is cut off: a factor of 1.5 on a cost of 35 gives 52.5 and so 52.
  return static_cast<int>(configAdjustFactor * static_cast<float>(BoostManager::Instance()->GetOrigCost(boost)));
}

int BoostDialogUI::GetFreePackSize(BoostType boost) {
  return Extensions::IsGameplayBoost(boost) ? BoostManager::FREE_INGAME_BOOST_COUNT
                                            : BoostManager::FREE_PRELEVEL_BOOST_COUNT;
}

// What was bought is used at once: chosen for the level, or put into the launcher.
void BoostDialogUI::BuyBoostPressed(int count, int price) {
  Prepare();
  const auto boosts = BoostManager::Instance();
  // A failed purchase leaves before ClosePressed, and myBoost stays set for another try.
  if (!boosts->BuyBoost(myBoost, count, price)) return ShowShop();
  if (!Extensions::IsGameplayBoost(myBoost)) {
    // Repeats the tap: now that there is stock, UseBeforeLevel can toggle the boost instead of
    // leading to the dialog again.
    BoostButtonPressed(myBoost, spawnPos);
  } else if (CanAwardBoost(myBoost)) {
    // If the boost can't be loaded now, what was bought stays in the stock for a later tap.
    LoadOwn(myBoost);
  }
  ClosePressed();
}

void BoostDialogUI::ShowShop() const {
  if (Constants::Levels::IsMap()) return PopupCanvas::Instance()->ShowGameShopLayout("Boost");
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP, "Boost." + EnumName(myBoost));
}
