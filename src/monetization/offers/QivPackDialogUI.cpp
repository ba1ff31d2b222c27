/*
 * Fills and opens the dialog of an offer pack. InitializeBoost sets the button, amounts, price and
 * theme, then either frees the close cross or locks it until cancelButtonTimer calls back. A
 * random draw on each opening decides whether an old price is compared. Closing may first bring up
 * a request for ads, which depends on the theme that SetTheme has stored, and then answers the
 * dialog like any other button.
 */
#include "monetization/offers/QivPackDialogUI.h"

#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "core/helpers/QivStringLib.h"
#include "economy/shop/SeasonalPackManager.h"
#include "engine/text/Arabic.h"
#include "engine/text/Text.h"
#include "engine/world/Scenes.h"
#include "map/arrival/ShowAdPopup.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/offers/PackSaleFooter.h"
#include "monetization/offers/PackTheme.h"
#include "monetization/store/Currency.h"
#include "text/TextStrings.h"
#include "ui/dialogs/QivDialogButton.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/progress/CountdownTimer.h"
#include "ui/texts/QivText.h"

COMPONENT(QivPackDialogUI, AnsweringDialog) {
  FIELDS(counterText, crossBtnImg, closeBtn, cancelButtonTimer, Counter, titleTxt, incHeartCount, bombCount,
         rainbowCount, infiniteLifeHours, oldPriceText, buyButton, themedItems, themeUIController, saleFooter);
  OPERATIONS(ClosePressed);
}

void QivPackDialogUI::InitializeBoost(PackType theme, const Currency& packReward, const std::string& buyText,
                                      QivPivot pivot) {
  Activate();
  buyButton->Set(buyText, {this, &QivPackDialogUI::ButtonClicked});
  ShowContent(packReward);
  // Hidden first, because only the branch that compares prices may bring it back.
  oldPriceText->gameObject->SetActive(false);
  if (pivot != QivPivot::None) gameObject->SetPivot(QivExtensions::ToVector2(pivot));
  const bool comparesPrices = QivRandom::getRandomWeightageBool(80);
  // When prices are compared, the footer is off at first and StartCounter turns it on from the
  // callback given to Show. Otherwise it is on from the beginning and starts by itself in
  // OnStarted.
  saleFooter->gameObject->SetActive(!comparesPrices);
  if (comparesPrices) {
    ShowOldPrice(buyText);
    tweener->Show([footer = saleFooter] { footer->StartCounter(); });
  } else {
    tweener->Show();
  }
  SetTheme(theme);
  // Must be read before SetPackSeen below. The other way round a new pack would already count as
  // seen, and its cross wouldn't wait.
  const bool isKnown = SeasonalPackManager::IsPackSeen(theme);
  EnableCrossButton(isKnown);
  if (!isKnown) {
    cancelButtonTimer->StartTimer(static_cast<float>(Counter), [this] { EnableCrossButton(true); });
  }
  SeasonalPackManager::SetPackSeen(theme);
}

void QivPackDialogUI::ShowContent(const Currency& packReward) {
  incHeartCount->text = QivStringLib::getNumberString(packReward.Hearts, true);
  bombCount->text = QivStringLib::getNumberString(packReward.Bomb, true);
  rainbowCount->text = QivStringLib::getNumberString(packReward.Colorful, true);
  const int hours = packReward.InfiniteLifeHours;
  // The text and its direction belong together, so both parts go to the label. In English 2 hours
  // read "2hrs".
  const DirectedText time =
      Directed(TextStrings::Instance()->IsEnglish() ? std::to_string(hours) + "hrs"
                                                    : TextStrings::GetFmt(Localization::ID_HRS, hours));
  infiniteLifeHours->text = time.text;
  infiniteLifeHours->rightToLeft = time.rightToLeft;
}

// Twice as much more often than three times as much; none where the price can't be read.
void QivPackDialogUI::ShowOldPrice(const std::string& price) {
  oldPriceText->text = QivStringLib::GetNewPrice(price, QivRandom::pickRandom(2.0f, 2.0f, 3.0f));
  oldPriceText->gameObject->SetActive(oldPriceText->text != price);
}

void QivPackDialogUI::SetTheme(PackType newTheme) {
  CurrentPackTheme = newTheme;
  titleTxt->Set(GetTitle(newTheme));
  for (const auto& item : themedItems) item->SetTheme(newTheme);
  for (const auto& item : themeUIController) item->SetTheme(newTheme);
}

void QivPackDialogUI::ClosePressed() {
  AskForAds();
  // Closing uses the same handler as the buy button, but with an empty argument.
  ButtonClicked({});
}

// Once, when the welcome pack is turned down on the map.
void QivPackDialogUI::AskForAds() const {
  if (CurrentPackTheme != PackType::WELCOME || IsShowAdsRequestShownAfterWelcomePack) return;
  if (!AdvManager::Instance()->CanShowAds()) return;
  const TimeSpan sinceLast = DateTime::UtcNow() - UnlockManager::Instance()->LastAdRequestTime;
  const Ref<ShowAdPopup> map = Scenes::FindFirst<ShowAdPopup>();
  // Exactly 30 minutes since the last request are still too few; 30.5 are enough. Without a
  // ShowAdPopup in the scene there is nothing to show the request.
  if (!map || sinceLast.TotalMinutes() <= 30) return;
  map->ShowAdsRequestPopup(ShowAdsRequestUI::Origin::WelcomePopup);
  // Set only after the popup was asked for, so a close that fails one of the checks above leaves
  // the request for a later time.
  IsShowAdsRequestShownAfterWelcomePack = true;
}

std::string QivPackDialogUI::GetTitle(PackType theme) {
  switch (theme) {
    case PackType::WELCOME:
      return TextStrings::Get(Localization::ID_WELCOME_PACK);
    case PackType::PREMIUM:
      return TextStrings::Get(Localization::ID_PREMIUM_PACK);
    case PackType::INDEPENDENCE:
      return TextStrings::Get(Localization::ID_INDEPENDENCE_PACK);
    case PackType::CHRISTMAS:
      return TextStrings::Get(Localization::ID_CHRISTMAS_PACK);
    default:
      return {};
  }
}

// Keeps three parts in step: either the counter or the cross is on, and the button takes presses
// only along with the cross.
void QivPackDialogUI::EnableCrossButton(bool IsActive) {
  counterText->gameObject->SetActive(!IsActive);
  closeBtn->SetInteractable(IsActive);
  crossBtnImg->SetActive(IsActive);
}
