#pragma once

#include "engine/world/Component.h"

class QivText;
class TweenMe;

// Asks whether to buy something for coins. Nothing in the game opens it yet.
class BuyDialogUsingGems : public Component {
 public:
  static void Describe(Members<BuyDialogUsingGems>& members);

  Action<bool> Result;  // true when it was paid, false when the dialog was closed
  Ref<QivText> banner, heading, description, cost;
  int costValue = 0;
  Ref<TweenMe> panel;

  void Show(const std::string& bannerText, const std::string& headingText, const std::string& descriptionText,
            int price);
  // The dialog stays open.
  void Purchased();
  void Closed();
};
