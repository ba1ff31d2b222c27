#pragma once

#include "engine/world/Component.h"

class AvtaarView;
class FlagChangeView;
class Image;
class InputField;
class PlaneTweener;
class QivText;
class Sprite;

// Where the player writes their name. Confirming stores it together with the chosen flag.
class NameChangeView : public Component {
 public:
  static void Describe(Members<NameChangeView>& members);

  static constexpr int LONGEST_NAME = 8;

  Ref<GameObject> ErrorContent;
  Ref<QivText> ErrorText;
  Ref<::InputField> InputField;
  Ref<Image> currentProfile;
  List<std::string> BlockedWords, StrictBlockedWords;  // as the whole name, and anywhere in it
  Ref<GameObject> AvtaarContent, FlagContent;
  Ref<FlagChangeView> flagChangeView;
  Ref<Image> avtaarIcon, flagIcon;  // the tabs
  Ref<Sprite> normalSprite, pressedSprite;
  Ref<PlaneTweener> PopupContent;
  Ref<AvtaarView> cacheView;

  // The error text tells why not.
  bool IsValidName(const std::string& name);
  // Opens the editor that stands by itself; the one in the avatar popup is prepared by Initialize.
  void Show();
  void Initialize();
  void OnConfirmClick();
  void OnRefreshNameClick();
  void HidePopUP();
  void OnClickAvtaarTab() { ShowTab(false); }
  void OnClickFlagTab() { ShowTab(true); }
  void OnAvtaarClick(const Ref<AvtaarView>& cell);

 private:
  void OnStarted() override;
  void ShowStoredProfile();
  void ShowTab(bool flags);
};
