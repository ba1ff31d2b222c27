/*
 * Runs the splash boost from the opening of its tray to its close. ActivateSplashBoost counts the
 * colours on the board and opens the panel, which is handed ShowPaints to bring out the bottles.
 * Taps then arrive in PowerEffectEvent, which picks a fruit colour and narrows the choice of
 * bottles, and Set_PainterBucketID takes the bucket and starts the painting. The two selected
 * colour ids carry the state between these steps: 0 means not chosen yet, and a chosen bucket
 * shuts out further picks. Colours count from 1, while bottles and colour counts are indexed from
 * 0.
 */
#include "board/ArrowController.h"
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "core/helpers/QivUILib.h"
#include "engine/animation/Animator.h"
#include "engine/base/Random.h"
#include "engine/picture/Camera.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/world/Tween.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "play/hud/LevelControls.h"
#include "play/hud/PaintPowerupDrop.h"
#include "play/launcher/NewBallHelper.h"
#include "ui/audio/BaseManager.h"
#include "ui/audio/GameAudioManager.h"
#include "ui/panels/PlaneTweener.h"

// The splash boost: the player taps a fruit, then a bucket, and the fruits of that colour take the bucket's paint.

namespace {

constexpr int paints = 6;
constexpr int mostOffered = 3;
constexpr float tapRadius = 0.21f;
constexpr Color night{0, 0, 0, 175 / 255.0f}, dusk{0, 0, 0, 20 / 255.0f};

bool IsPaint(int color) { return color >= 1 && color <= paints; }

// Any index outside the list, such as -1, hides every object in it.
void ShowOnly(const List<Ref<GameObject>>& objects, int shown) {
  for (int i = 0; i < objects.Count(); i++) objects[static_cast<size_t>(i)]->SetActive(i == shown);
}

}  // namespace

void GameplayController::ActivateSplashBoost() {
  ShowSplashDescription = !newBallHelper->ShowSplashTutorial();
  if (IsPreLvlBoostApplied(BoostType::Splash)) return;
  isColorTrayActive = false;
  mp_bubbleColorsCount.fill(0);
  for (const auto& bubble : *_bubbleBoard->getBubbleList()) {
    if (IsPaint(bubble->ID)) mp_bubbleColorsCount[static_cast<size_t>(bubble->ID - 1)]++;
  }
  // With a single colour there is nothing to change, and no bucket could be offered.
  const auto colors =
      std::count_if(mp_bubbleColorsCount.begin(), mp_bubbleColorsCount.end(), [](int n) { return n > 0; });
  // This way out comes before the buttons, the HUD layer and the background are changed, so there
  // is nothing that ClosePaintTray would have to put back.
  if (colors < 2) return PreLvlBoostActivated(BoostType::Splash);
  gameSceneController->EnableBoostButtons(false);
  gameSceneController->SetHudCanvasLayer("UI", 8);
  gameBGTop->color = night;
  // It covers the boosts, which an ad lifts.
  mp_Popup->SetOffsetMin(inGameBottomHUD->gameObject->OffsetMin() + QivUILib::MinUIOffset());
  const Ref<Image> touchArea = mp_Popup->Get<Image>();
  // The panel catches no touches for its first 0.1 seconds. Taps have no effect before ShowPaints
  // runs either, since isColorTrayActive is set there.
  touchArea->catchesTouches = false;
  mp_Popup->Get<PlaneTweener>()->Show({this, &GameplayController::ShowPaints});
  Tween::Call(
      0.1f, [touchArea] { touchArea->catchesTouches = true; }, touchArea->gameObject);
}

// One after the other, those whose colour is on the board.
void GameplayController::ShowPaints() {
  isColorTrayActive = true;
  int shown = 0;
  for (size_t i = 0; i < paints; i++) {
    mp_Bottles[i]->SetActive(mp_bubbleColorsCount[i] > 0);
    if (mp_bubbleColorsCount[i] == 0) continue;
    const auto tween = mp_Bottles[i]->GetBelow<PlaneTweener>();
    // Hidden bottles don't use up a turn: with colours 1, 3 and 6 on the board the delays are 0,
    // 0.3 and 0.6 seconds.
    tween->showDelay = 0.3f * static_cast<float>(shown++);
    tween->Show();
  }
  ShowOnly(mp_BubblePointers, ShowSplashDescription ? 0 : -1);
  ShowOnly(mp_Descriptions, ShowSplashDescription ? 0 : -1);
  if (!ShowSplashDescription) return descriptionBase->SetActive(false);
  descriptionBase->Get<PlaneTweener>()->Show();
}

void GameplayController::PowerEffectEvent(const PointerEvent& e) {
  if (!isColorTrayActive || mp_SelectedBucketColorID != 0 || !IsPreLvlBoostActive(BoostType::Splash)) return;
  BaseManager::PlayClip(&BaseManager::SFXUI::button, 0.5f);
  const Vector3 place = Camera::Main()->ScreenToWorld({e.position.x, e.position.y, 0});
  const Ref<Bubble> tapped = BubbleInTrayAt({place.x, place.y});
  // Until a bucket is chosen the player may change to another fruit colour. A second tap on the
  // same colour is left out, as it would draw the offered buckets anew.
  if (tapped && TakesPaint(tapped) && tapped->ID != mp_SelectedBubbleColorID) PickColor(tapped);
  if (mp_SelectedBubbleColorID != 0) HighlightColor(mp_SelectedBubbleColorID);
}

// The first bubble of the list can't be picked.
Ref<Bubble> GameplayController::BubbleInTrayAt(Vector2 place) {
  const auto& bubbles = *_bubbleBoard->getBubbleList();
  for (int i = bubbles.Count() - 1; i > 0; i--) {
    const Ref<Bubble>& bubble = bubbles[static_cast<size_t>(i)];
    const Vector3 at = bubble->gameObject->Position();
    // The distance is measured in world units and without depth: a tap that is off by 0.15 and 0.1
    // is 0.18 away and hits, one off by 0.15 both ways is 0.212 away and misses.
    if (Vector2{at.x - place.x, at.y - place.y}.Length() < tapRadius) return bubble;
  }
  return nullptr;
}

// Only the lowest rows do, and tall screens show more.
bool GameplayController::TakesPaint(const Ref<Bubble>& bubble) {
  return IsPaint(bubble->ID) && bubble->positionY <= BubbleBoard()->MinYSplash();
}

// Up to three other colours of the board are offered for it.
void GameplayController::PickColor(const Ref<Bubble>& bubble) {
  mp_SelectedBubble = bubble;
  mp_SelectedBubbleColorID = bubble->ID;
  int offered = 0;
  const int first = Random::Range(0, paints);
  // The walk starts at a random paint and wraps round, so that boards with many colours don't
  // offer the same three each time. Starting at 4 it visits the indices 4, 5, 0, 1, 2, 3, which
  // are the colours 5, 6, 1, 2, 3, 4.
  for (int i = first; i < first + paints; i++) {
    const auto paint = static_cast<size_t>(i % paints);
    const bool isOffered = offered < mostOffered && i % paints + 1 != bubble->ID && mp_bubbleColorsCount[paint] > 0;
    const Ref<GameObject>& bottle = mp_Bottles[paint];
    // The bottle may still be waiting for its turn or be on its way in from ShowPaints. Its tween
    // is stopped and its size set to full, or an offered bottle could stay half shown. The search
    // includes inactive objects because an earlier pick may have hidden the bottle.
    bottle->GetBelow<PlaneTweener>(Search::InactiveToo)->CancelTween();
    bottle->Child(0)->SetLocalScale(1);
    bottle->SetActive(isOffered);
    offered += isOffered;
  }
  if (!ShowSplashDescription) return newBallHelper->ShowLevelHelp_Stage(1);
  // The second pointer set belongs to two offered buckets and the third to three.
  if (offered == 2 || offered == 3) ShowOnly(mp_BubblePointers, offered - 1);
  ShowOnly(mp_Descriptions, 1);
}

// Bubbles of that colour which the paint doesn't reach are dimmed like all others.
void GameplayController::HighlightColor(int color) {
  // This gives some other valid paint, never the colour itself: 2 becomes 3, and 6 wraps round to
  // 1. A fruit out of reach is handed that one, so it doesn't match its own colour.
  const int another = color % paints + 1;
  for (const auto& bubble : *_bubbleBoard->getBubbleList()) {
    bubble->Set_Highlight(bubble->ID == color && !TakesPaint(bubble) ? another : color);
  }
}

void GameplayController::Set_PainterBucketID(int value) {
  if (!mp_SelectedBubble || mp_SelectedBucketColorID != 0) return;
  // The bucket has to be stored before the task starts, which reads it to find the bottle. From
  // here on neither a tap nor a second bucket gets past the checks.
  mp_SelectedBucketColorID = value;
  if (mp_SelectedBubbleColorID < 1) return;
  ShowOnly(mp_BubblePointers, -1);
  if (descriptionBase->IsActive()) descriptionBase->Get<PlaneTweener>()->Close();
  StartTask(PaintBurstEffect());
  HighlightColor(0);
}

Task<> GameplayController::PaintBurstEffect() {
  const Ref<GameObject> bottle = mp_Bottles[static_cast<size_t>(mp_SelectedBucketColorID - 1)];
  const auto animator = bottle->GetBelow<Animator>(Search::InactiveToo);
  animator->SetEnabled(true);
  GameAudioManager::PlayClip(&GameAudioManager::SFXOther::squeeze, 0.6f);
  co_await Seconds(0.25);
  // The targets are chosen after the squeeze has begun, and the launcher is painted once the last
  // drop has been sent off.
  const List<Ref<Bubble>> targets = TakeBubblesToPaint();
  co_await CreateDropForBubbles(bottle->Position(), targets, mp_SelectedBucketColorID);
  animator->SetTrigger("Complete");
  PaintLauncher();
  co_await Seconds(0.5);
  co_await ClosePaintTray();
}

// The lowest rows, from below; so many in all of a level.
List<Ref<Bubble>> GameplayController::TakeBubblesToPaint() {
  List<Ref<Bubble>> taken;
  const auto& bubbles = *_bubbleBoard->getBubbleList();
  // The allowance goes down with each bubble taken and is not refilled here: with 8 left and 10
  // matching fruits, the last two in this order keep their colour.
  for (auto bubble = bubbles.rbegin(); bubble != bubbles.rend() && mp_MaxDropCount > 0; ++bubble) {
    if ((*bubble)->ID != mp_SelectedBubbleColorID || !TakesPaint(*bubble)) continue;
    taken.push_back(*bubble);
    mp_MaxDropCount--;
  }
  return taken;
}

// The list and the position are taken by value, because the task outlives the expression that made
// them. With a delay before each drop, the sending takes as long as the number of targets times
// that delay.
Task<> GameplayController::CreateDropForBubbles(Vector3 spawnPosition, List<Ref<Bubble>> targets, int colorId) {
  for (const auto& target : targets) {
    co_await Seconds(mp_targetEffectDelay);
    // The bubble may have gone during the wait.
    if (!target) continue;
    const Vector3 place{spawnPosition.x, spawnPosition.y, target->gameObject->Position().z};
    const auto drop = GameObject::Copy(*mp_paintDropPrefab, place, {}, gameObject)->Get<PaintPowerupDrop>();
    drop->SetColorID(colorId);
    drop->FlyTo(target);
  }
}

void GameplayController::PaintLauncher() {
  if (_loadedBubble && !HasLoadedBoostBall()) {
    _loadedBubble->SetBubbleColor(mp_SelectedBucketColorID, false, false);
    _shootArrow->UpdateDotColor(mp_SelectedBucketColorID, true);
  }
  if (_waitingBubble && _waitingBubble->ID == mp_SelectedBubbleColorID) {
    _waitingBubble->SetBubbleColor(mp_SelectedBucketColorID, false, false);
  }
}

// Undoes what ActivateSplashBoost set up, in steps: bottles first, the panel 0.75 seconds later,
// and the boost is reported as done a frame after the panel is switched off. The boost buttons
// stay disabled until then, so a new boost can't be started from them while the tray is closing.
Task<> GameplayController::ClosePaintTray() {
  for (const auto& bottle : mp_Bottles) {
    if (bottle->IsActive()) bottle->GetBelow<PlaneTweener>()->CloseDisable();
  }
  for (const auto& bubble : *_bubbleBoard->getBubbleList()) bubble->BringFiguresToFront();
  co_await Seconds(0.75);
  mp_Popup->Get<PlaneTweener>()->CloseDisable();
  co_await Seconds(0.5);
  mp_Popup->SetActive(false);
  co_await NextFrame();
  PreLvlBoostActivated(BoostType::Splash);
  gameSceneController->EnableBoostButtons(true);
  gameSceneController->SetHudCanvasLayer("Default", 25);
  gameBGTop->color = dusk;
  newBallHelper->ShowLevelHelp_Stage(2);
}
