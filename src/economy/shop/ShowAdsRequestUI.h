#pragma once

#include "engine/world/Component.h"

class PlaneTweener;

// Asks the player to watch an ad, or to buy instead.
class ShowAdsRequestUI : public Component {
 public:
  static void Describe(Members<ShowAdsRequestUI>& members);

  enum class Origin { None, WelcomePopup, AdLevel };
  enum class Target { None, WelcomePopup, Shop };

  Target TargetPurchaseLocation = Target::None;  // where the button to buy leads
  Event<const std::string&> Closed;              // Constants::ShowAdReq says what the player chose

  void SetPurchaseLocation(Origin origin);
  void SubscribeClosed(const Action<const std::string&>& handler) { Closed.Add(handler); }
  void Show();
  void ShowAds();
  void Purchase();
  void Close();
};
