#pragma once

#include "ui/buttons/QivButtonBase.h"

class TweenMe;

// On the title while the player is signed in to Play Games; it lets down a menu with the two buttons below.
class GooglePlayGamesButton : public QivButtonInteractable {
 public:
  static void Describe(Members<GooglePlayGamesButton>& members);

  Ref<TweenMe> googleGamesMenu;

  void OnClick() override;

 private:
  void OnCreated() override;
  void OnStarted() override;
  void Check();
  void ShowMenu();
  void HideMenu();

  bool isShowing = false;
};

// Not in the Amazon store's build.
class LeaderboardButton : public QivButtonInteractable {
 public:
  static void Describe(Members<LeaderboardButton>& members);
  void OnClick() override;

 private:
  void OnStarted() override;
};

// Only in the Amazon store's build.
class AchievementsButton : public QivButtonBase {
 public:
  static void Describe(Members<AchievementsButton>& members);
  void OnClick() override;

 private:
  void OnEnabled() override;
};
