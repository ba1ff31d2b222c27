#pragma once

#include "characters/themes/Themes.h"
#include "map/hud/CancelAutoPlayButton.h"

class Image;
class Sprite;
class UnlockUI;

// Shows what the next levels bring, and tells more about it when it is tapped.
class WhatsNextButton : public CancelAutoPlayButton {
 public:
  static void Describe(Members<WhatsNextButton>& members);

  Ref<Image> icon;
  int unlockedLevel = -1;     // where that is
  Ref<GameObject> parentObj;  // floats over the map
  bool isFloatingButton = true;
  Action<> onClickEvent;

  void UpdateWhatsNext();
  // Floats over that level's button while its world is shown.
  void SetWhatsNextPosition();
  void OnClick() override;

 private:
  void OnEnabled() override;
  void LookAhead();
  bool LookAt(int level);
  void Offer(const Ref<Sprite>& shown, const Action<Ref<UnlockUI>>& tell);
  static EnemyTheme BossOf(int level);
};
