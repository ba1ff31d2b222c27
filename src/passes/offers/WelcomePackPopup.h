#pragma once

#include "core/QivUpdateManager.h"

class Button;
class Image;
class PlaneTweener;
class QivText;
struct WelcomePackDataList;

struct WelcomePackUIObject {
  static void Describe(Members<WelcomePackUIObject>& members);

  Ref<Image> rewardSprite;  // its parent is the whole slot
  Ref<QivText> rewardQuantity;
};

// Sells three packs, each alone or all together.
class WelcomePackPopup : public QivUpdater {
 public:
  static void Describe(Members<WelcomePackPopup>& members);

  Ref<PlaneTweener> myTweener;
  Ref<Button> buttonClose;
  List<WelcomePackUIObject> firstPackObject, secondPackObject, thirdPackObject;
  List<Ref<QivText>> priceText;  // of the packs, then of all together
  Ref<QivText> timerText;

  void Show();
  void OnBuy(int id);
  void OnClose();

 private:
  void OnCreated() override { SetUpdateConfig(1, true); }
  void OnEnabled() override;
  void OnDisabled() override;
  void QivUpdate() override;
  void OnProductAwarded(const std::string& productId);
  void AllowClosing();
  static void Fill(const List<WelcomePackUIObject>& slots, const WelcomePackDataList& pack);

  List<std::string> packIds;
};
