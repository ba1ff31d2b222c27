#pragma once

#include "economy/BoostType.h"
#include "engine/world/Component.h"
#include "rewards/OwedGifts.h"

class BoostButton;
class CanvasGroup;
class ClipPlayer;
class CrownPrizes;
class FreePreLevelBoostButton;
class Image;
class MoveMeManipulated;
class PlaneTweener;
class QivText;
class Sprite;
class TweenMe;

// The dialog before a level: what is to be done there and what the player has reached in it, boosts to take along, and
// Play, which costs a life. It stays on the map and is only hidden.
class PreLevelPopUp : public Component {
 public:
  static void Describe(Members<PreLevelPopUp>& members);

  // Players see one of several forms, and it is reported which one wins.
  enum class PlayPopupUIType {
    variation1,
    variation2,
    variation3,
    variation4,
    variation5,
    variation6,
    variation7,
    variation8
  };

  Ref<QivText> levelTxt, highscoreTxt;
  List<Ref<GameObject>> highestStars;
  Ref<Image> goal;
  Ref<QivText> goalTitle;
  Ref<CanvasGroup> popupCG;
  Ref<PlaneTweener> tween;
  Ref<TweenMe> lifeInfo;
  List<Ref<BoostButton>> preLevelBoostsBtn;
  Ref<QivText> playButtonText;
  Ref<GameObject> playButtonLayover;  // keeps everything from being tapped
  Ref<ClipPlayer> toPlayClick;
  Ref<MoveMeManipulated> lifeSpawnerIcon;  // the life that leaves for the level
  Ref<GameObject> lifeSpawnerIconParent;

  List<Ref<FreePreLevelBoostButton>> playPopupButtonVariations;  // one for each form
  PlayPopupUIType activeUIType = PlayPopupUIType::variation1;

  // What the level gets besides the chosen boosts.
  Ref<GameObject> extrasRow;  // the panel is shorter by it while it is empty
  Ref<GameObject> plusBubble, plusTenBubble, doubleScoreIcon;
  Ref<QivText> plusBubblesText;

  // The crown of levels won in a row, and the boosts that it brings.
  Ref<Image> CrownIcon, CrownRushIndicator;
  Ref<GameObject> CrownDisable;
  List<Ref<Sprite>> CrownSprites;
  Ref<CrownPrizes> crownPrizes;

  void Show();
  void Initialize();
  void PlayGame();
  void PlayPopupLayover(bool isRequired);
  void ClosePlayDialog();
  void Clean();
  // A boost to take along for a video, after which the level begins.
  void RewardedBoost();
  void SetDisabledVideo();
  static BoostType RandomBoost();
  // The map takes longer where devices are slow.
  static float DelayMulti();
  // Counts from 0; -1 is no crown.
  void SetCrown(int crownId);
  // Points to the button of a boost that is new in this level.
  bool CheckForTutorial();

 private:
  void OnEnabled() override;

  void ChooseForm();
  void ShowFreeBoost();
  void OnFreeBoostWon(BoostType boost);
  void OnOwnVideoWatched(const OwedGifts::Prize&);
  void ShowExtras();
  void ShowExtrasRow(bool show);
  void ShowGoal();
  Task<> TeachWhenInFront();
  Task<> PlayGameCorountine();
  void SendLife();
};
