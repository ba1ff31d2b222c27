#pragma once

#include "core/QivSingleton.h"

// Sharing gifts with friends is switched off.
class GiftSharingManager : public QivSingleton<GiftSharingManager> {
 public:
  void Initialize() {}
  bool CanAwardGift() const { return false; }

  // Nothing in the game reads this yet.
  static constexpr int GIFT_ENABLE_LEVEL = 50;
};

class GiftSharingIcon : public Component {
 public:
  static void Describe(Members<GiftSharingIcon>& members);

 private:
  void OnEnabled() override;
};
