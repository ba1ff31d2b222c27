/*
 * Fills the wager's info popup and opens it. Show keeps the caller's callback, puts translated
 * names into translated sentences and picks the wording and icon for the piggy bank or the vault;
 * Close later hands that callback to the tweener.
 */
#include "events/wager/WagerInfoPopup.h"

#include "economy/piggy/GoldPiggyBankManager.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(WagerInfoPopup, Component) {
  FIELDS(tweener, coinsNametext, prizeNametext, piggybankNametext, piggyNormalIcon, piggyVaultIcon);
  OPERATIONS(Close);
}

namespace {

// Both ids are looked up: the name's text goes into the placeholder of the sentence, so each can
// be translated by itself.
std::string Fill(Localization::rowIds sentence, Localization::rowIds name) {
  return TextStrings::GetFmt(sentence, TextStrings::Get(name));
}

}  // namespace

void WagerInfoPopup::Show(const Action<>& onClose) {
  onComplete = onClose;
  // Read once, so that sentence and icon agree: with an active vault the text names ID_PIGGY_VAULT
  // and only piggyVaultIcon is on.
  const bool isVault = GoldPiggyBankManager::Instance()->IsVaultActive();
  coinsNametext->Set(Fill(Localization::ID_WAGER_INFO_1_NEW, Localization::ID_GOLD));
  prizeNametext->Set(Fill(Localization::ID_WAGER_INTRO_DESC2_NEW, Localization::ID_WAGER_PRIZE));
  piggybankNametext->Set(
      Fill(Localization::ID_WAGER_INFO_2_NEW, isVault ? Localization::ID_PIGGY_VAULT : Localization::ID_PIGGY_BANK));
  piggyNormalIcon->SetActive(!isVault);
  piggyVaultIcon->SetActive(isVault);
  tweener->Show();
}

void WagerInfoPopup::Close() { tweener->CloseDestroy(onComplete); }
