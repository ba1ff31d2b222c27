/*
 * Declares the page that brings up the shop when its tab is reached.
 */
#pragma once

#include "engine/world/Component.h"

enum class TABS;

// The page of the shop.
class StorePage : public Component {
 public:
  static void Describe(Members<StorePage>& members);

 private:
  void OnEnabled() override;
  void OnDestroyed() override;
  void OnPageChange(TABS tab);
};
