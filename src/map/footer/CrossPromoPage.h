#pragma once

#include "engine/world/Component.h"

class AppPromoAdButton;
enum class TABS;

// The page of the maker's other games.
class CrossPromoPage : public Component {
 public:
  static void Describe(Members<CrossPromoPage>& members);

  Ref<AppPromoAdButton> appPromoAdButton;

 private:
  void OnEnabled() override;
  void OnDestroyed() override;
  void OnPageChange(TABS tab);
};
