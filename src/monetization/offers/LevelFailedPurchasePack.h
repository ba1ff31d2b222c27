#pragma once

#include "core/storage/StoredValue.h"
#include "engine/world/Component.h"
#include "monetization/store/PurchaseOffer.h"

class Image;
class QivText;
class Sprite;

// Help for whoever has lost a level: gems and boosts for money, and the level begins anew at once. Players who have
// bought one of the two packs are offered the other.
class LevelFailedPurchasePack : public Component {
 public:
  static void Describe(Members<LevelFailedPurchasePack>& members);

  static constexpr StoredValue<bool> Level_failed_pack_purchased{"LevelFailedPackPurchase", false};
  static constexpr StoredValue<bool> Level_failed_pack_2_purchased{"LevelFailedPack2Purchase", false};

  Ref<GameObject> powerUps, retryHelpButton, restartBtn;
  Ref<GameObject> levelObj;  // the panel
  Ref<QivText> priceText, coinsTxt, colorbombTxt, fireballTxt, freezeTxt, levelTxt;
  Ref<Image> bannerBg;
  Ref<Sprite> pack1Bg, pack2Bg;
  std::string packId;

  static void MarkPurchased(const std::string& productId);

  void RestartWithHelp();
  void OnCloseBtnClick();
  void ClosePopUp(const Action<>& onClosed = {});
  // From the tap until the store has answered, and then until the level begins.
  bool IsPurchaseInProgress() const;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;

  void Init();
  static std::string ChoosePack();
  void SetUI();
  void ShowHelp();
  void ChangeHudPosition(const std::string& sku);
  void ResartAfterPurchase(const std::string& productId);
  Task<> Restart();

  bool isRestarting = false;
  PurchaseOffer offer;  // as it is shown
};
