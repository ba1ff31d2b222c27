#pragma once

#include "core/QivSingleton.h"
#include "economy/BoostType.h"

class Button;
class Canvas;
class CanvasGroup;
class ContinueUI;
class CrownRushPanel;
class FirstPinEffectUI;
class FreeBoostButton;
class HatchlingSpine;
class LayoutGroup;
class LevelThemeManager;
class LoseUI;
class MotherBirdSpine;
class QivText;
class SpecialFruitsUiShow;
class Sprite;
class TweenMe;
class WinMenu;

// The widgets around the board, the menus at the end of a level, and the ways out of it.
class GameSceneController : public QivSingletonScene<GameSceneController> {
 public:
  static void Describe(Members<GameSceneController>& members);

  static constexpr const char* LOVETALE_FAIL_POPUP = "LoveTaleLevelFailed";
  static constexpr const char* LOVETALE_WIN_POPUP = "LoveTaleLevelCleared";

  // Made when they are first needed, and gone with the level's scene.
  Ref<::WinMenu> WinMenu;
  Ref<::LoseUI> LoseUI;
  Ref<::ContinueUI> ContinueUI;
  Ref<GameObject> tensionGameObject;
  Ref<::FirstPinEffectUI> FirstPinEffectUI;

  Ref<GameObject> firstPinPrefab, winMenuPrefab;
  Ref<CanvasGroup> leftSidePanelCG, rightSidePanelCG;
  Ref<Sprite> exitDialogSprite;
  bool canShowSettingPopup = false;
  Ref<GameObject> PopupsParent, NoInternetPopUpParent;
  Ref<LevelThemeManager> levelTheme;
  Ref<Button> settingButton;
  Ref<GameObject> scoreObj, birdCountObj;
  Ref<CanvasGroup> boostCanvasGroup;
  Ref<Canvas> hudCanvas, levelUpButton;
  Ref<CanvasGroup> bottomBG, topHeaderCG;
  Ref<SpecialFruitsUiShow> inGameTutorial;  // tells the goal when a level begins
  Ref<SpecialFruitsUiShow> topBgShow;       // and this one while it is played
  Ref<GameObject> basket;
  Ref<TweenMe> topPanel;
  Ref<GameObject> bottomPanel;
  Ref<LayoutGroup> boosterBar;
  Ref<GameObject> motherBird;
  Ref<MotherBirdSpine> motherBirdSpine;
  Ref<HatchlingSpine> hatchling;
  Ref<GameObject> coinBonanzaGroup, coinDestination;
  Ref<QivText> coinText;
  Ref<::CrownRushPanel> CrownRushPanel;
  Ref<TweenMe> WagerWarningPanel;
  Ref<QivText> infoTxt;  // on it
  Ref<FreeBoostButton> freeBoostButton;
  bool isTopPanelActive = false;

  // Puts back all that a play, won, lost or left, may have changed around the board.
  void Initialize();

  // --- what shows around the board

  void ShowPanel(bool show, const Ref<TweenMe>& panel, bool& isActive);
  void ShowTopPanel(bool show, bool tween);
  void ShowBottomPanel(bool show, bool tween);
  void GameEndHideBottomPanel();
  void ShowLeftRightPanels() { SetSidePanels(true); }
  void HideLeftRightPanels() { SetSidePanels(false); }
  void EnableSidePanels(bool enable);  // and the lower one
  void EnableBottomPanel(bool enable);
  void EnableBoostButtons(bool enable);
  void EnableBottomPanelRaycast(bool enable);
  void SetHudCanvasLayer(const std::string& sortingLayerName, int sortingOrder);
  void ManageHud(bool showBottomPanel, bool showTopPanel, bool showScoreElements);
  void ManageHud(bool showBottomPanel, bool showTopPanel, bool showScore, bool showTask);
  void EnableBirdCounter(bool enable);
  void SetCount(int count);
  Ref<GameObject> GetCoinDestination() const { return coinDestination; }
  void SetTopHeaderAlpha(float alpha);
  // Where a boost's button is. The buttons stay there from then on.
  Vector2 UnlockedBoosterPosition(BoostType boostType);
  static int GetBoostButtonRectTransform(BoostType boostType);
  void ShowFreeBoostButton();
  void HideFreeBoostButton();
  void ShowTensionEffect(bool show);
  void SpawnTensionObject();

  // --- menus

  Ref<GameObject> SpawnUI(const std::string& popupName) { return SpawnUI(popupName, PopupsParent); }
  Ref<GameObject> SpawnUI(const std::string& popupName, const Ref<GameObject>& parent);
  void TrySpawnWinMenu();
  void TrySpawnLoseMenu();
  void TrySpawnContinueMenu();
  void ShowWinMenu(bool show);
  void ShowLoseMenu(bool show);
  void ShowContinueMenu(bool show);
  // What giving up a level of a wager costs; other levels have no such panel.
  void ShowWagerWarningPanel(bool show);
  // The crowns that the player may lose in this level, if there are any.
  static bool IsCrownRushActive();
  void ShowCrownRushPanel(bool show, bool showWarningMessage);
  bool isCrownRushPanelActive() const;
  void ShowFirstPinEffect();
  void HideFirstPinEffect();
  void ShowLovetaleLevelWinPopup() { ShowLovetalePopup(LOVETALE_WIN_POPUP); }
  void ShowLovetaleLevelFailedPopup() { ShowLovetalePopup(LOVETALE_FAIL_POPUP); }

  // --- ways out

  void PauseGame(bool isGamePased);
  void QuitAndGoHome();
  void QuitAndRestartGameUsingLife();
  void ShowQuitDialog(const Action<>& onQuit);
  void ShowRestartDialog(const Action<>& onRestart);
  void RestartGameUsingLife();
  void RestartLevelForBabyWitch();  // at no cost
  void GoToHomeScene();
  void CloseWinMenu() { GoToHomeScene(); }
  void NextLevel();
  // The first levels lead straight on to the next.
  bool IsFastLevel() const;
  void GoToNextLevel();
  void SetNextLevel();
  std::string getRestartString() const;
  void ResetCrownRush();

  // Nothing in the game calls these yet.
  void EnableScoreBoard(bool enable);
  Ref<GameObject> ScoreObj() const { return scoreObj; }
  void WinMenuShowScore(int score);
  void WinMenuShowHighScore(int score);
  void AnimateWinMenuStars(int stars);

 private:
  void ShowLovetalePopup(const char* name);
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  void OnPaused(bool paused) override;
  void ResetGoals();
  void ResetPanels();
  void SetSidePanels(bool show);
  void CleanUp();

  int headerFade = 0;
};
