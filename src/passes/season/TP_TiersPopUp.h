#pragma once

#include "engine/culture/DateTime.h"
#include "engine/world/Component.h"

class Image;
class Material;
class PlaneTweener;
class QivText;
class ScrollView;
class Slider;
class Sprite;
class TP_ChestUI;
class TP_TierRow;

// The tiers of the season, with the pins that the player has towards the next one.
class TP_TiersPopUp : public Component {
 public:
  static void Describe(Members<TP_TiersPopUp>& members);

  static constexpr float ROW_HEIGHT = 230;
  static inline Static<bool> isAsking;  // what was taken on other phones; the rows give nothing meanwhile

  Ref<PlaneTweener> tweener;
  Ref<Material> grayMat;
  List<Ref<Sprite>> indicators;  // of any tier, and of the current one
  Ref<Sprite> chestBoxOpenFree, chestBoxOpenPaid;
  Ref<QivText> headerTxt, seasonTxt, starsCount, eventTimer;
  Ref<Slider> progressBar;
  Ref<ScrollView> scrollRect;
  Ref<GameObject> scrollContainer;
  Ref<GameObject> bottomPanel, passLockIcon, passActiveIndicator;
  Ref<GameObject> rowTemplate, lastRowTemplate;
  Ref<GameObject> currentActiveTierIndicator;  // the line that the player has come to
  Ref<Image> hexaImageCurrentTier;
  Ref<QivText> currentTier;
  Ref<TP_ChestUI> freeTierInfo, paidTierInfo;
  Ref<GameObject> center, referenceRect;

  void Show();
  void Close();
  void ShowInfo();
  void BuyPass();
  void UpdateRect();
  void SetScrollPosition();

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void OnFrame() override;
  void OnDisabled() override { isAsking = false; }
  Task<> AskWhatIsTaken();
  void BuildRows();
  void RefreshUI();
  void RefreshUIOnPassPurchase();
  void RefreshUIOnTierChange(int tier);
  void SetStarsAndProgressBar();
  void SetCurrentActiveTier();
  void UpdateTime();
  void SetPosition();
  void OnClickChestRewardInfo(int tier, bool paid);
  void HideChestInfo();
  Ref<TP_TierRow> Row(int tier) const { return _tierRows[static_cast<size_t>(tier)]; }

  List<Ref<TP_TierRow>> tierRows;   // for the longest month
  List<Ref<TP_TierRow>> _tierRows;  // those of this one
  DateTime seasonEnd;
};
