/*
 * Holds the steps that selling a bank and giving one away have in common, from the button texts to
 * the break itself. A paid break only starts the purchase here, while the free one gives its gems
 * at once and puts a new bank in place. Whether a bank may be sold is left to
 * GoldPiggyBankManager.
 */
#include "economy/piggy/BreakPiggy.h"

#include "config/AppConfig.h"
#include "economy/piggy/GoldPiggyBankButton.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "economy/piggy/PiggyAnimation.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/world/LevelSelectController.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

void ShowPiggyPopup(Ref<GameObject>& popup, const char* name, const Ref<GameObject>& parent) {
  OpenPopup(popup, PopUpAssetLoader::GetPiggyBankPopUp(name), parent);
}

// Other languages have another order.
std::string FreeBreakText() {
  const std::string free = TextStrings::Get(Localization::ID_FREE);
  return TextStrings::Instance()->IsEnglish() ? TextStrings::Get(Localization::ID_BREAK) + " " + free : free;
}

std::string BreakText(const std::string& productId) {
  // Without a connection to the store there is no price to put into the text.
  if (!BillingManager::IsBillingConnected()) return TextStrings::Get(Localization::ID_BUY);
  return TextStrings::GetFmt(Localization::ID_PIGGY_BREAK, BillingManager::GetPrice(productId));
}

Ref<PiggyAnimation> ActivatePiggyAnimation() {
  constexpr const char* PIGGY_BREAK_UI = "PiggyBreak[Off]";
  const Ref<GameObject> parent = ShowAdPopup::Instance()->RootUIParent;
  // A popup left from an earlier break is looked up by its name, as no handle to it is kept
  // between calls.
  Ref<GameObject> animation = parent->Find(PIGGY_BREAK_UI);
  ShowPiggyPopup(animation, PIGGY_BREAK_UI, parent);
  return animation->Get<PiggyAnimation>();
}

void BuyBreak(const std::string& productId, const std::string& source) {
  // A bank that is closed or too empty ends it here, before the store is asked for anything.
  if (!GoldPiggyBankManager::Instance()->CanBreakPiggy()) return;
  if (BuyDialog::ShowEnableBilling(false)) return;
  BillingManager::Instance()->Purchase(productId, source);
}

void BreakFreePiggy() {
  // The animation has to be there first, because its coin position is the place handed over with
  // the gift.
  const Vector3 place = ActivatePiggyAnimation()->coinPos->Position();
  const auto gift =
      MakeShared<GiftReward>(GiftType::GEMS, AppConfig::GoldPiggyBankTutorial, ReasonLabel::GoldPiggyBankTutorial);
  GiftManager::Instance()->GiveGift(gift, place,
                                    [] { GoldPiggyBankManager::OnPiggyBankPurchasedRewardGiven->Raise(); });
  const auto bank = GoldPiggyBankManager::Instance();
  bank->SetFullHighlight(true);
  bank->OnPiggyPurchaseSuccess();
  // Away from the map there may be no controller, and then no scrolling to allow.
  if (const auto map = LevelSelectController::Instance()) map->EnableMapScrolling(true);
}

void ShowPiggyHelp() { ShowAdPopup::Instance()->goldPiggyBankButton->ShowPiggyBankInfoUI(); }
