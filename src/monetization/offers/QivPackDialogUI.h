#pragma once

#include "core/helpers/QivPivot.h"
#include "core/storage/StoredValue.h"
#include "monetization/offers/PackType.h"
#include "ui/dialogs/AnsweringDialog.h"

class CountdownTimer;
class PackSaleFooter;
class PackThemeItem;
class PackThemeUIController;
class QivButtonInteractable;
class QivDialogButton;
class QivText;
class RichText;
struct Currency;

// An offer pack with all that is in it. The first time its close cross comes only after a look at the offer.
class QivPackDialogUI : public AnsweringDialog {
 public:
  static void Describe(Members<QivPackDialogUI>& members);

  Ref<RichText> counterText;  // in place of the cross
  Ref<GameObject> crossBtnImg;
  Ref<QivButtonInteractable> closeBtn;
  Ref<CountdownTimer> cancelButtonTimer;
  int Counter = 3;  // seconds
  Ref<QivText> titleTxt;
  Ref<RichText> incHeartCount, bombCount, rainbowCount, infiniteLifeHours;
  Ref<RichText> oldPriceText;  // crossed out
  Ref<QivDialogButton> buyButton;
  List<Ref<PackThemeItem>> themedItems;
  List<Ref<PackThemeUIController>> themeUIController;
  Ref<PackSaleFooter> saleFooter;

  static constexpr StoredValue<bool> IsShowAdsRequestShownAfterWelcomePack{"QivPackDialogUI.ShownAfterWelcome", false};

  void InitializeBoost(PackType theme, const Currency& packReward, const std::string& buyText, QivPivot pivot);
  void SetTheme(PackType newTheme);
  static std::string GetTitle(PackType theme);
  PackType CurrentPackTheme{};  // the one that shows
  void EnableCrossButton(bool IsActive);
  void ClosePressed();

 private:
  void AskForAds() const;
  void ShowContent(const Currency& packReward);
  void ShowOldPrice(const std::string& price);
};
