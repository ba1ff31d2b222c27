/*
 * Base for reward popups; its virtual methods let a subclass add steps to showing or closing.
 */
#pragma once

#include "engine/world/Component.h"

class PlaneTweener;

// A popup around a reward.
class Popup : public Component {
 public:
  static void Describe(Members<Popup>& members);

  Ref<PlaneTweener> tweener;

  virtual void Show();
  virtual void CloseDestroy();
  virtual void Close();
};
