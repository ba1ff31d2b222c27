/*
 * Runs the map's free gift button and makes up the gifts behind it. The flag isGiftReady ties the
 * two together: QivUpdate raises it when PlayGiftManager reports the gift available, ButtonClicked
 * uses it to choose between the boxes and the waiting dialog, and Take lowers it and restarts the
 * timer. AwardGift draws a set of gifts and opens FreeGiftUI, which comes back to TakeSelectedGift
 * with the player's choice.
 */
#include "rewards/localgift/LocalGiftUI.h"

#include "analytics/LocalAnalytics.h"
#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "engine/ui/Button.h"
#include "engine/world/Tween.h"
#include "passes/season/TundrelPassManager.h"
#include "rewards/GiftManager.h"
#include "rewards/GiftUI.h"
#include "rewards/OwedGifts.h"
#include "rewards/PlayGiftManager.h"
#include "rewards/ReasonLabel.h"
#include "rewards/localgift/FreeGiftUI.h"
#include "rewards/localgift/QivFreeGiftDialogUI.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

COMPONENT(LocalGiftUI, QivUpdater) {
  FIELDS(timerText, timerRootObject, parentObject, freeGiftUI, button, unlockMaterial, lockMaterial, DescriptionTxt);
  OPERATIONS(ButtonClicked);
}

namespace {

Ref<PlayGiftManager> Timer() { return PlayGiftManager::Instance(); }

}  // namespace

// ---- The button ----

bool LocalGiftUI::IsLocked() {
  // Reaching the level is enough: with an unlock level of 10, a player at 9 is locked out and one
  // at 10 isn't.
  return !AppConfig::TEST && UnlockManager::MaxLevelUnlocked() < UnlockManager::LOCAL_GIFT_UNLOCK_LEVEL();
}

void LocalGiftUI::OnEnabled() {
  SetUpdateConfig(1, true);
  QivUpdater::OnEnabled();
  TextStrings::LanguageChanged->AddOnce(this, &LocalGiftUI::Refresh);
  Refresh();
}

void LocalGiftUI::OnDisabled() {
  QivUpdater::OnDisabled();
  TextStrings::LanguageChanged->Remove(this, &LocalGiftUI::Refresh);
}

void LocalGiftUI::Refresh() {
  const bool isLocked = IsLocked();
  // Hidden images are included, so that they have the right material when they are shown later.
  for (const auto& image : gameObject->GetAllBelow<Image>(Search::InactiveToo)) {
    image->material = isLocked ? lockMaterial : unlockMaterial;
  }
  button->SetEnabled(!isLocked);
  timerRootObject->SetActive(!isLocked);
  if (isLocked) {
    timerText->Set("");
    const int level = UnlockManager::LOCAL_GIFT_UNLOCK_LEVEL();
    return DescriptionTxt->Set(Format(TextStrings::Get(Localization::ID_CARD_UNLOCK_LEVEL), level));
  }
  DescriptionTxt->Set(TextStrings::Get(Localization::ID_FREE_GIFT_TITLE));
  // Lowered so that QivUpdate doesn't return at once; it then writes the text again, in the new
  // language if that has changed.
  isGiftReady = false;
  QivUpdate();
  // A skippable wait leaves the button enabled, since a click then opens the dialog.
  if (NeedToLockButton()) GiftUnAvailable();
}

void LocalGiftUI::QivUpdate() {
  // Once the gift is ready, nothing is left to count until Take lowers the flag.
  if (isGiftReady || IsLocked()) return;
  if (Timer()->IsAvailable()) {
    MarkGiftAsReady();
    if (freeGiftDialog) freeGiftDialog->OnGiftReady();
    return;
  }
  const std::string left = QivExtensions::ToQivString(Timer()->GetTimeRemaining());
  timerText->Set(left);
  if (!freeGiftDialog) return;
  freeGiftDialog->descriptionTxt->Set(Format(TextStrings::Get(Localization::ID_FREE_GIFT_DESCRIPTION_1), left));
}

void LocalGiftUI::MarkGiftAsReady() {
  isGiftReady = true;
  // Undoes what GiftUnAvailable may have set during the wait.
  gameObject->Get<Image>()->material = unlockMaterial;
  button->SetEnabled(true);
  timerText->Set(TextStrings::Get(Localization::ID_READY));
}

// A wait that was skipped is followed by a whole one.
bool LocalGiftUI::NeedToLockButton() { return !Timer()->IsAvailable() && !Timer()->IsWaitSkippable(); }

void LocalGiftUI::GiftUnAvailable() {
  gameObject->Get<Image>()->material = lockMaterial;
  button->SetEnabled(false);
}

void LocalGiftUI::ButtonClicked() {
  QivGoogleAnalytics::Client()->SendEventHit("Button", "MapButtonClicked", "MapLocalGift");
  QivFirebaseAnalytics::SendButtonHit("LocalGift", "MapButton");
  if (isGiftReady) return AwardGift(0.3f);
  ShowFreeGiftPopup();
}

void LocalGiftUI::ShowFreeGiftPopup() {
  MakePopup(freeGiftDialog, PopUpAssetLoader::GetPopUp2(FREEGIFTDIALOG_UI), parentObject);
  // The dialog gets its way back to this button before Initialize runs.
  freeGiftDialog->localGiftUI = Ref<LocalGiftUI>(this);
  freeGiftDialog->Initialize();
  // Fills in the time left at once, without waiting for the next update.
  QivUpdate();
}

// ---- The gifts ----

void LocalGiftUI::AwardGift(float time) {
  const auto open = [this, time] {
    // Tested when the delay is over, not at the click: if two clicks are waiting, the second must
    // not replace the gifts while the boxes show.
    if (freeGiftUI->tween->IsShow()) return;
    SetRewards();
    freeGiftUI->Show(time);
  };
  Tween::Call(0.1f, open, gameObject);
}

List<LocalGiftUI::Gift> LocalGiftUI::GetLocalGifts(int n) {
  List<Gift> gifts;
  const auto isThere = [&](const Gift& gift) {
    return std::ranges::any_of(gifts, [&](const Gift& other) { return other->IsSameValue(*gift); });
  };
  for (int i = 0; i < n; i++) {
    Gift gift = NewLocalGift();
    // A gift equal to an earlier one is drawn again up to four times, then accepted as it is. The
    // limit ends the loop even when there are fewer different gifts than places.
    for (int tries = 0; tries < 4 && isThere(gift); tries++) gift = NewLocalGift();
    gifts.push_back(gift);
  }
  QivExtensions::Shuffle(gifts);
  return gifts;
}

LocalGiftUI::Gift LocalGiftUI::NewLocalGift() {
  // Only the type is taken from the random gift; the quantity is worked out here.
  const GiftType type = GiftManager::Instance()->GetRandomGift(1, false, false, true, true, true)->type;
  // Perks double every kind: a single booster becomes 2.
  const int count = GetMyQuantity(type) * (TundrelPassManager::HasPerks() ? 2 : 1);
  return MakeShared<GiftReward>(type, count, ReasonLabel::LocalGift);
}

// The very first gift is richer, and so are those of players who have bought something.
int LocalGiftUI::GetMyQuantity(GiftType type) {
  const auto gems = [](const auto& table) { return QivRandom::pickRandom(table) * AppConfig::coinMultipyer; };
  switch (type) {
    case GiftType::GEMS:
      // Tested first, so the first gift uses its own table even for a player who has already
      // bought something.
      if (GiftUI::IsFirstGift(ReasonLabel::LocalGift)) return gems(AppConfig::FirstGoldGift::GoldGiftLocal);
      if (LocalAnalytics::Instance()->hasPurchased()) return gems(AppConfig::GoldGiftLocal);
      return gems(AppConfig::GoldGiftLocal_FreeUser);
    case GiftType::INFINITE_LIFE:
      return QivRandom::pickRandom(AppConfig::InfiniteLifeGiftLocal);
    case GiftType::PLUS_THREE_BUBBLES:
      return AppConfig::PLUS_THREE_BUBBLES;
    default:
      return 1;
  }
}

OwedGifts::Prize LocalGiftUI::TakeSelectedGift(int index) {
  // A set with fewer than three gifts is replaced before the choice is looked up.
  if (rewards.Count() < 3) SetRewards();
  // One gift from a set is enough: if any is already owed, a further choice yields nothing.
  if (std::ranges::any_of(rewards, [](const Gift& gift) { return gift->isOwed; })) return {};
  const bool isThere = index >= 0 && index < rewards.Count();
  // An index outside the list, such as -1 or 3 of three gifts, takes the first one.
  return Take(rewards[isThere ? static_cast<size_t>(index) : 0]);
}

void LocalGiftUI::GiveRandomGift(Vector3 position) {
  // Gives one gift without the boxes. It goes through Take as well, so it also uses up the current
  // wait.
  for (const Gift& gift : OwedGifts::Book([this] { return Take(NewLocalGift()); })) {
    GiftManager::Instance()->GiveGift(gift, position);
  }
}

// The next wait begins.
OwedGifts::Prize LocalGiftUI::Take(const Gift& gift) {
  isGiftReady = false;
  // The timer is reset before NeedToLockButton asks it, so the button is locked according to the
  // new wait.
  Timer()->Reset();
  if (NeedToLockButton()) GiftUnAvailable();
  return {gift};
}
