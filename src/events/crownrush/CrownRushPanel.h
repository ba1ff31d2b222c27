#pragma once

#include "economy/BoostType.h"
#include "engine/world/Component.h"
#include "text/Localization.h"

class CrownPrizes;
class Image;
class QivText;
class Sprite;
class TweenMe;

// The player's crown above a level: with the boosts that it brings, or with a warning that it may be lost.
class CrownRushPanel : public Component {
 public:
  static void Describe(Members<CrownRushPanel>& members);

  List<Ref<Sprite>> CRCrowns;  // one for each win
  Ref<Image> CrownrushCrown;
  Ref<GameObject> CRWarningMessage, CRHolder;
  Ref<QivText> crownName;
  Ref<CrownPrizes> prizes;

  void Show(bool showWarningMessage);
  void Hide();

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void CheckCrownRushPowerups(BoostType boostType);
  void CheckPowerupAt(int index, Localization::rowIds name);
};
