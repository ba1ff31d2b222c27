#pragma once

#include "core/QivSingleton.h"
#include "ui/buttons/QivButtonBase.h"

class Animator;
class CanvasGroup;
class QivText;
class SkeletonView;
class TweenMe;
enum class CrownType;

// The title screen. New players go from it straight into the first level, all others to the map.
class HomeCanvas : public Component {
 public:
  static void Describe(Members<HomeCanvas>& members);

  Ref<CanvasGroup> loginMenu;
  Ref<Animator> titleSceneAnimator;
  Ref<SkeletonView> duvessaSkeleton;  // the heroine
  Ref<QivText> years;                 // for which the player has been with the game
  float duvessaTargetPosition = -260;
  std::string crownSlot;
  std::string silverCrownAttachement, bronzeCrownAttachement, GoldCrownAttachement;

  void Play();
  void FbLogin();
  void ShowFbConnectInfo();
  void ShowUpdateUI();
  void StartAnimation();
  void DuvessaAnimation();
  std::string GetAttachment(CrownType crown) const;

 private:
  void OnEnabled() override;
  void OnStarted() override;
  static Task<> StartServices();
  Task<> WalkIn();
  void PutOnCrown();
};

// Panels of buttons that the title shows when they are wanted. Nothing in the game shows them yet.
class MenuButtonsUI : public QivSingletonSafe<MenuButtonsUI> {
 public:
  static void Describe(Members<MenuButtonsUI>& members);

  Ref<TweenMe> menu;

  void Show();
  void Close();
  void Hide();

 private:
  void OnCreated() override;
};

// Leads back to the title, without the curtain.
class MenuLevelButton : public QivButtonInteractable {
 public:
  static void Describe(Members<MenuLevelButton>& members);
  void OnClick() override;
};
