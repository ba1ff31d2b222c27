#pragma once

#include "engine/world/Component.h"

class Image;
class LocalGiftUI;
class PlaneTweener;
class QivText;

// Offers to skip the wait for the map's free gift by watching a video, once for each gift.
class QivFreeGiftDialogUI : public Component {
 public:
  static void Describe(Members<QivFreeGiftDialogUI>& members);

  Ref<QivText> titleTxt, descriptionTxt, orTxt, watchAdTxt;
  Ref<Image> icon;
  Ref<GameObject> skipAdButtonParent, watchVideoTextParent, closeButton, buttonPanel, watchVideoHeader;
  Ref<PlaneTweener> tweener;
  Ref<LocalGiftUI> localGiftUI;  // whose gift it is

  void Initialize();
  void ButtonClicked(const std::string& text);
  void OnClick_SkipAdButton();
  // Makes way for the boxes, whether the wait was skipped or has run out.
  void OnGiftReady();

 private:
  void OnCreated() override;
};
