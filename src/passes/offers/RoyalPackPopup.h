/*
 * Declares the popup for a single pack: Setup fills it, and it then lives until the time is up, a
 * purchase starts or Close is called.
 */
#pragma once

#include "engine/world/Component.h"

class Image;
class PlaneTweener;
class QivText;
class Sprite;

// Shows any of the city packs, in its city's pictures and colours.
class RoyalPackPopup : public Component {
 public:
  static void Describe(Members<RoyalPackPopup>& members);

  Ref<PlaneTweener> tweener;
  Ref<QivText> coinsText, infiniteLifeText, bombText, arrowText, rainbowText, fireballText;
  Ref<QivText> timerText, priceText, tagText;
  Ref<GameObject> fireballBooster, timerTextParent;
  Ref<Image> backgroundImage, titleImage, borderShadow, fadeImage, bgImage;
  // Both follow the order of cityThemes, with a picture for each entry.
  List<Ref<Sprite>> themeBG, titleBG;  // by city

  void Setup(const std::string& packID);
  void OnBuyClicked();
  void Close();

 private:
  void OnFrame() override;
  void SetTheme();
  void SetTimerPosition(Vector2 place);
  void SetFadeAndBG(Color color, Color shadow);

  std::string currentPackID;
  // Once true it stays so, and blocks further purchases.
  bool isClosing = false;
};
