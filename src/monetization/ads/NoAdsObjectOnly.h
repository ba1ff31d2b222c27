#pragma once

#include "engine/world/Component.h"

// What only players who see ads need. For all others it goes.
class NoAdsObjectOnly : public Component {
 public:
  static void Describe(Members<NoAdsObjectOnly>& members);

  bool disableOnly = false;

  void CheckForNoAds();

 private:
  void OnCreated() override { CheckForNoAds(); }
  void OnEnabled() override { CheckForNoAds(); }
};
