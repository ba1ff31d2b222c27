#pragma once

#include "core/QivSingleton.h"
#include "core/helpers/QivPivot.h"
#include "monetization/offers/PackType.h"

class AnsweringDialog;
class Sprite;

// Offers one product of the store, wherever in the game that is. It also knows what products are called and look like.
class BuyDialog : public QivSingleton<BuyDialog> {
 public:
  struct Offer {
    std::string title = {}, message = {};  // empty is the product's own
    bool stopTime = false;                 // the game stands still while the dialog is open
    std::string source = {};               // the place in the game, for reports
    QivPivot pivot = QivPivot::None;
    Action<Ref<AnsweringDialog>> onLoaded = {};  // once it is filled in
  };
  // The dialog, or none while nothing can be bought.
  Ref<AnsweringDialog> BuyItem(const std::string& itemSku, const Offer& offer);
  // When the store can't be reached the player is told so, and this is true.
  static bool ShowEnableBilling(bool stopTime);

  static std::string GetItemTitle(const std::string& sku);
  static std::string GetItemDescription(const std::string& sku);
  static Ref<Sprite> GetItemIcon(const std::string& sku);
  static PackType GetTheme(const std::string& sku);
  // Gems beyond the usual ones for that price.
  static int GetBonusCoin(const std::string& sku);

  // What this player is likely to buy.
  static std::string GetProbableProductSku();
  static std::string GetProbableGoldSku();

  // Nothing in the game calls this yet.
  static std::string GetProbableLevelUpSku();
};
