/*
 * Draws the button of one boost and decides what a tap on it does. RefreshMe redraws lock, count
 * and choice from the managers' current state; it runs on enabling, on BoostChanged and after the
 * button's own changes. A tap passes through OnClick, which sorts out endless, level-up and locked
 * cases before Use. From there it goes to BoostDialogUI or, when the lantern has earned this
 * boost, to UseLantern.
 */
#include "economy/boosts/BoostButton.h"

#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/helpers/Extensions.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivStringLib.h"
#include "economy/BoostManager.h"
#include "economy/boosts/BoostDialogUI.h"
#include "economy/displays/InfiniteBoostButton.h"
#include "engine/ui/Image.h"
#include "map/MapFlow.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "play/gameplay/GameplayController.h"
#include "play/hud/LanternHandler.h"
#include "text/TextStrings.h"
#include "ui/panels/QivToast.h"
#include "ui/texts/QivText.h"

COMPONENT(BoostButton, QivButtonInteractable) {
  FIELDS(myBoost, Icon, IconSelected, IconDefault, counterObj, counterText, selectedObj, greenBG, greenBaseImage,
         brownBaseImage, IsPlayPopup, unlockInfo, infiniteImg, videoLantern, royaltyBG, royaltyCountBG, royaltyLock,
         counterTextRoyalty, autoSetBoostSprite);
}

namespace {

// A missing toast counts as busy, so callers that get false can use QivToast::Instance() without a
// further check.
bool IsToasting() { return !QivToast::HasInstance() || QivToast::Instance()->IsVisible(); }

}  // namespace

void BoostButton::OnCreated() {
  QivButtonInteractable::OnCreated();
  myImg = gameObject->Get<Image>();
}

void BoostButton::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  if (Extensions::IsPreLevelBoost(myBoost)) {
    // On the map a free boost can't be tapped.
    if (BoostManager::Instance()->IsFreeBoost(myBoost) && Constants::Levels::IsMap()) SetInteractable(false);
    const bool isNew = UnlockManager::Instance()->ToUnlockBoost(MapFlow::QueuedLevel, true) == myBoost;
    if (myImg) myImg->catchesTouches = !isNew;  // its lesson taps it
  }
  BoostManager::BoostChanged->AddOnce(this, &BoostButton::RefreshMe);
  LanternHandler::onPowerEarned->AddOnce(this, &BoostButton::OnLanternFilled);
  LanternHandler::onFillAmountChange->AddOnce(this, &BoostButton::OnLanternFillAmountChange);
  // Changes made while the button was disabled were not heard, so it is redrawn here.
  RefreshMe();
}

void BoostButton::OnDisabled() {
  QivButtonInteractable::OnDisabled();
  BoostManager::BoostChanged->Remove(this, &BoostButton::RefreshMe);
  LanternHandler::onPowerEarned->Remove(this, &BoostButton::OnLanternFilled);
  LanternHandler::onFillAmountChange->Remove(this, &BoostButton::OnLanternFillAmountChange);
}

// forcedLockBoost locks this one button, whatever UnlockManager says.
bool BoostButton::IsUnlocked() const { return !forcedLockBoost && UnlockManager::Instance()->IsUnlocked(myBoost); }

// For a while it comes with every level, so none need be chosen or bought.
bool BoostButton::IsEndless() const {
  const auto timed = gameObject->Get<InfiniteBoostButton>();
  return timed && timed->IsLasting();
}

void BoostButton::RefreshMe() {
  if (myBoost == BoostType::None || !BoostManager::HasInstance()) return;
  const bool unlocked = IsUnlocked();
  // Hidden on every redraw; the next change of the lantern's fill decides whether it shows again.
  QivExtensions::SafeSetActive(videoLantern, false);
  ShowLock(unlocked);
  ShowCount(unlocked);
  if (selectedObj) ShowChoice(unlocked);
}

void BoostButton::ShowLock(bool unlocked) {
  // A locked button swaps its image for the first child. The way back is taken only with
  // autoSetBoostSprite; otherwise an unlocked button's image and child are left as they are.
  if (!unlocked || autoSetBoostSprite) {
    if (myImg) myImg->SetEnabled(unlocked);
    gameObject->Child(0)->SetActive(!unlocked);
  }
  QivExtensions::SafeSetActive(infiniteImg, unlocked);
  QivExtensions::SafeSetActive(unlockInfo, !unlocked);
  const bool isRoyal = RoyaltyPassManager::IsRoyal();
  for (const auto& gold : {royaltyBG, royaltyCountBG}) QivExtensions::SafeSetActive(gold, isRoyal);
  QivExtensions::SafeSetActive(royaltyLock, isRoyal && !unlocked);
}

void BoostButton::ShowCount(bool unlocked) {
  const int owned = BoostManager::Instance()->GetBoostCount(myBoost);
  // With none owned, or while locked, the counter is hidden, except in the play popup, where it
  // shows even a zero. An endless boost has no counter in either place.
  QivExtensions::SafeSetActive(counterObj, !IsEndless() && ((owned > 0 && unlocked) || IsPlayPopup));
  if (counterTextRoyalty) counterTextRoyalty->Set(QivStringLib::getNumberString(owned, true));
  if (!counterText) return;
  counterText->Set(QivStringLib::getNumberString(owned, true));
  counterText->gameObject->SetActive(unlocked);
}

void BoostButton::ShowChoice(bool unlocked) {
  const bool isChosen =
      unlocked && Extensions::IsPreLevelBoost(myBoost) && BoostManager::Instance()->IsPreLevelBoostActivated(myBoost);
  selectedObj->SetActive(isChosen);
  if (Icon) {
    Icon->sprite = isChosen ? IconSelected : IconDefault;
    Icon->gameObject->SetLocalScale(isChosen ? 1.1f : 1);
  }
  if (greenBG) greenBG->sprite = isChosen ? greenBaseImage : brownBaseImage;
}

void BoostButton::MarkBoostActive() {
  SetInteractable(false);
  RefreshMe();
}

// The order matters: an endless boost ignores the tap silently, and the level-up notice comes
// before the question of the lock.
void BoostButton::OnClick() {
  QivButtonInteractable::OnClick();
  if (IsEndless()) return;
  if (MapFlow::UsingLevelUp) {
    if (!IsToasting()) QivToast::Instance()->ShowQiv(TextStrings::Get(Localization::ID_POWERUP_PREVENT_LEVELUP), 1.5f);
  } else if (IsUnlocked()) {
    Use();
  } else {
    TellLocked();
  }
}

void BoostButton::Use() {
  const bool isForLevel = Extensions::IsGameplayBoost(myBoost);
  // Between two shots there is no bubble for it to take the place of.
  if (isForLevel && !(BoostDialogUI::IsGameActive() && GameplayController::Instance()->CanLoadBoostBubble())) return;
  // An earned lantern is used before the press is passed on to the dialog as an ordinary one.
  if (isForLevel && LanternHandler::HasInstance() && LanternHandler::Instance()->IsPowerUpEarned(myBoost)) {
    return UseLantern();
  }
  BoostDialogUI::Instance()->BoostButtonPressed(myBoost, gameObject);
  if (isForLevel) return;
  // A boost of this kind pressed inside a level locks its own button, and the redraw below shows
  // it. On the map the same line clears the lock.
  forcedLockBoost = Constants::Levels::IsGame() && Extensions::IsDavaduzavBoost(myBoost);
  RefreshMe();
}

void BoostButton::UseLantern() {
  const auto level = GameplayController::Instance();
  // While the game is paused the tap does nothing and the lantern keeps its charge.
  if (level->gamePaused) return;
  const auto dialog = BoostDialogUI::Instance();
  if (!dialog->CanAwardBoost(myBoost)) return dialog->BoostButtonPressed(myBoost, gameObject);  // which says why not
  dialog->SpawingBubble(myBoost);
  // Marked as used only after the bubble has been spawned; both early returns above leave the
  // lantern earned.
  LanternHandler::Instance()->SetPowewrUpUsed(myBoost);
  level->ResetLastRewardedBoost();
}

void BoostButton::OnLanternFilled() { QivExtensions::SafeSetActive(videoLantern, false); }

void BoostButton::OnLanternFillAmountChange() {
  QivExtensions::SafeSetActive(videoLantern, LanternHandler::Instance()->CanFillForVideo(myBoost));
}

// Once is enough.
void BoostButton::TellLocked() {
  // toastShown is set only when the message really appears, so a tap during another toast doesn't
  // use up the single showing.
  if (toastShown || IsToasting() || Extensions::IsDavaduzavBoost(myBoost)) return;
  toastShown = true;
  QivToast::Instance()->ShowQiv(TextStrings::Get(Localization::ID_PLAY_MORE), 1.5f);
}
