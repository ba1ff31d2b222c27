/*
 * Turns touches into aims and shots. UpdateTouchInput reads the first touch and passes it on as
 * begun, moved or ended; one that came while the field couldn't take it is remembered in
 * touchWaiting. TapToShoot splits the two modes: either the aim follows the finger and lifting it
 * shoots, or dragging turns the arrow and a quick tap shoots along it. lastTouchedArea ties a
 * touch to the area where it began, while _usingArrow and _displayingArrow tell whether an aim is
 * under way and visible. LeaveField restores what TouchBegan switched off.
 */
#include "board/AimPredictor.h"
#include "board/ArrowController.h"
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "characters/GameplayAnimReporter.h"
#include "core/storage/QivSetting.h"
#include "engine/input/Touches.h"
#include "engine/physics/Collider.h"
#include "engine/picture/Camera.h"
#include "engine/world/Time.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "play/launcher/Angles.h"
#include "play/launcher/Canon.h"

namespace {

bool IsOverWidget(int touchId) {
  // An id that is no longer among the touches counts as not over a widget.
  const auto& touches = Touches::All();
  return std::any_of(touches.begin(), touches.end(),
                     [&](const Touch& touch) { return touch.index == touchId && touch.overWidget; });
}

bool IsOver(const Touch& touch) { return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled; }

}  // namespace

// --- touches

// One finger plays.
void GameplayController::UpdateTouchInput() {
  if (Touches::All().empty()) return;
  const Touch& touch = Touches::All()[0];
  const bool hasCome = touch.phase == TouchPhase::Began;
  // A new or finished touch ends any earlier wait, so a lifted finger can't start aiming later.
  if (hasCome || IsOver(touch)) touchWaiting.reset();
  if (hasCome && !touch.overWidget && !IsGameTouchable()) touchWaiting = static_cast<float>(Time::Game());
  const Vector3 place = Camera::Main()->ScreenToWorld(touch.position);
  // While a touch waits, its moves go no further than this.
  if (touchWaiting) return BeginWaitingTouch(place, touch.index);
  if (!isGameTouchActive) return;
  if (hasCome) TouchBegan(place, touch.index);
  if (touch.phase == TouchPhase::Moved) TouchMoved(place, touch.index);
  // A cancelled touch matches none of these cases; NoticeLostTouch deals with it.
  if (touch.phase == TouchPhase::Ended) TouchEnded(place, touch.index);
}

// Whoever came down while the board moved aims as soon as it rests.
void GameplayController::BeginWaitingTouch(Vector3 touch, int touchId) {
  if (!IsGameTouchable()) return;
  const float since = *std::exchange(touchWaiting, std::nullopt);
  // Checked here because TouchBegan would treat a touch elsewhere as a swap, and a touch that had
  // to wait shouldn't swap.
  if (!IsAimArea(Collider::At(Vector2(touch)))) return;
  TouchBegan(touch, touchId);
  // Replaces the time that TouchBegan has just set. For a finger down at 10.0, accepted at 11.0
  // and lifted at 11.1, FireByDrag then measures 1.1 seconds instead of 0.1.
  touchDownTime = since;
}

bool GameplayController::IsAimArea(const Ref<Collider>& area) const {
  return area && (area == upperTouchArea || area == lowerTouchArea);
}

void GameplayController::TouchBegan(Vector3 touch, int touchId) {
  if (IsOverWidget(touchId) || !IsGameTouchable()) return;
  const Ref<Collider> touched = Collider::At(Vector2(touch));
  if (!IsAimArea(touched)) {
    CheckSwap(touched);
    return;
  }
  lastTouchedArea = touched;
  isTouched = true;
  OnTouchDown();
  if (TapToShoot()) {
    UpdateAim(touch);
    ShowAim();
  } else {
    _usingArrow = true;
    // The arrow doesn't jump to the finger. This direction is the start from which UpdateAim
    // measures the turn, and the angle is kept for a tap that slips.
    targetUp = DirectionTo(touch);
    touchDownPlace = touch;
    touchDownAngle = ArrowAngle();
  }
  gameSceneController->EnableBottomPanelRaycast(false);
  // The swap area stays off while the finger is down, until LeaveField brings it back.
  swapBubbleArea->gameObject->SetActive(false);
  touchDownTime = static_cast<float>(Time::Game());
}

void GameplayController::TouchMoved(Vector3 touch, int touchId) {
  // CancelAim clears _displayingArrow, so a finger that left its area in tap mode can't resume the
  // aim by coming back; it takes a new touch.
  if (IsOverWidget(touchId) || !IsGameTouchable() || !_displayingArrow || !_usingArrow) return;
  if (lastTouchedArea && Collider::At(Vector2(touch)) == lastTouchedArea) {
    UpdateAim(touch);
  } else if (TapToShoot()) {
    CancelAim();
  }
}

// What a finger on the field has put away comes back.
void GameplayController::LeaveField() {
  isTouched = downTouch = false;
  // Stops the delayed aim animation and header change, which a short touch may not have reached
  // yet.
  CancelCalls();
  gameSceneController->EnableBottomPanelRaycast(true);
  gameSceneController->SetTopHeaderAlpha(1);
  swapBubbleArea->gameObject->SetActive(true);
}

// A finger may lift while the level doesn't look, and a call or a change of the app takes it away. Neither shoots.
void GameplayController::NoticeLostTouch() {
  if (!isTouched) return;
  // No touch at all counts as cancelled. This has to run before UpdateTouchInput handles a new
  // touch, or a finger that has just begun would be taken for a lost one.
  const TouchPhase phase = Touches::IsAny() ? Touches::All()[0].phase : TouchPhase::Cancelled;
  if (phase != TouchPhase::Cancelled && phase != TouchPhase::Began) return;  // by then it is another finger
  LeaveField();
  if (TapToShoot()) return CancelAim();
  lastTouchedArea = nullptr;
  GameplayAnimReporter::Instance()->Normal();
}

void GameplayController::TouchEnded(Vector3 touch, int touchId) {
  // Comes before the checks, so the panels return even when no shot follows. It also reactivates
  // the swap area, which the collider lookup for FireByTap may have to find.
  LeaveField();
  // HideAim leaves _usingArrow set, which CanFire still needs.
  if (TapToShoot()) HideAim();

  if (IsOverWidget(touchId) || !CanFire()) {
    if (TapToShoot()) CancelAim();
    lastTouchedArea = nullptr;
    return;
  }
  if (TapToShoot()) {
    FireByTap(touch, Collider::At(Vector2(touch)));
  } else {
    FireByDrag(touch);
  }
  lastTouchedArea = nullptr;
  _usingArrow = false;
  GameplayAnimReporter::Instance()->Normal();
}

bool GameplayController::CanFire() const {
  return IsGameTouchable() && !MeteorRunning && _usingArrow && _loadedBubble && !_loadedBubble->isMoving;
}

// Whoever lets go outside the area where the touch began has changed their mind.
void GameplayController::FireByTap(Vector3 touch, Ref<Collider> touched) {
  const bool isLow = lastTouchedArea && lastTouchedArea == lowerTouchArea;
  // For an aim from the lower area, letting go over the swap area counts too.
  const bool counts = lastTouchedArea && (touched == lastTouchedArea || (isLow && touched == swapBubbleArea));
  const auto now = static_cast<float>(Time::Game());
  if (counts && now - lastShoot > shootGap && !BubbleBoard()->startedmovingbubble) {
    lastShoot = now;
    // Has to precede CancelAim, which clears the lastTouchedArea that AimPointOf relies on.
    ShootBubble(AimPointOf(touch));
  }
  CancelAim();
}

// Dragging only turns the aim; a quick tap shoots along it, as it stood before the finger slipped a little.
void GameplayController::FireByDrag(Vector3 touch) {
  const bool isTap = static_cast<float>(Time::Game()) - touchDownTime < SHOOT_TOUCH_TIME_DIFF;
  // A longer drag ends without a shot and leaves the arrow as it was turned.
  if (!isTap || BubbleBoard()->startedmovingbubble) return;
  constexpr float farthestSlip = 0.16f;
  // True while the finger is still near its start: 0.1 away shoots along touchDownAngle, 0.3 away
  // along the arrow as it stands now.
  const bool hasSlipped = Distance(touch, touchDownPlace) < farthestSlip;
  ShootBubble(hasSlipped ? touchDownAngle : ArrowAngle(), touch);
  HideAim();
}

void GameplayController::OnTouchDown() {
  // Drops the calls of an earlier touch, so that the delays count from this one.
  CancelCalls();
  CallLater(this, &GameplayController::AimAnimation, AIM_ANIMATION_DELAY);
  CallLater(this, &GameplayController::UpdateTopHud, HIDE_TOP_HUD_DELAY);
}

void GameplayController::AimAnimation() { GameplayAnimReporter::Instance()->Aim(); }

// A board that reaches up to the header shows through it.
void GameplayController::UpdateTopHud() {
  if (_bubbleBoard && _bubbleBoard->gameObject->Position().y > topLimit()) gameSceneController->SetTopHeaderAlpha(0.2f);
}

// --- angles

float GameplayController::GetAngle(Vector3 finalTouch) const {
  const float angle = AngleOf(Vector2(finalTouch - LoadedBubblePos()));
  return std::clamp(angle, MIN_ROTATION_ANGLE, MAX_ROTATION_ANGLE);
}

float GameplayController::GetSignedAngle(Vector2 from, Vector2 to) {
  // One root of the product gives the product of both lengths. If either vector is zero, as
  // DirectionTo returns for a touch on the loaded bubble, the angle is 0.
  const float length = std::sqrt(from.SquaredLength() * to.SquaredLength());
  if (length < 1e-15f) return 0;
  // Rounding can push the quotient just past 1, where acos has no result.
  const float cosine = std::clamp((from.x * to.x + from.y * to.y) / length, -1.0f, 1.0f);
  const float angle = std::acos(cosine) * 180 / std::numbers::pi_v<float>;
  // The cross product gives the sign: from (1, 0) to (0, 1) is 90, the other way round -90.
  return from.x * to.y - from.y * to.x >= 0 ? angle : -angle;
}

Vector3 GameplayController::DirectionTo(Vector3 touch) const {
  const Vector3 way = touch - LoadedBubblePos();
  return way.Length() > 0.00001f ? way.Normalized() : Vector3();
}

// Below the launcher the player pulls back, as with a catapult.
Vector3 GameplayController::AimPointOf(Vector3 touch) const {
  // Mirrors x, so a touch at x 2 in the lower area aims at x -2, at the fixed height DOWN_TOUCH_Y.
  return lastTouchedArea && lastTouchedArea == lowerTouchArea ? Vector3{-touch.x, DOWN_TOUCH_Y, touch.z} : touch;
}

float GameplayController::ArrowAngle() const { return _shootArrow->gameObject->LocalEuler().z; }

void GameplayController::SetArrowAngle(float angle) { _shootArrow->gameObject->SetLocalEuler({0, 0, angle}); }

// --- the aim

void GameplayController::AimAt(Vector3 place) {
  SetArrowAngle(GetAngle(place));
  // Set to the same place that UpdateAim gets next, so in drag mode the measured turn is 0 and the
  // angle just set stays.
  targetUp = DirectionTo(place);
  UpdateAim(place);
}

void GameplayController::UpdateAim(Vector3 touchPos) {
  downTouch = lastTouchedArea && lastTouchedArea == lowerTouchArea;
  float angle;
  if (TapToShoot()) {
    angle = GetAngle(AimPointOf(touchPos));
  } else {
    const Vector3 direction = DirectionTo(touchPos);
    const float swept = GetSignedAngle(Vector2(targetUp), Vector2(direction));
    // Stored even when the angle below is clamped, so at a limit the arrow turns back as soon as
    // the finger does.
    targetUp = direction;
    // With the arrow at 80, a finger that sweeps 10 degrees counterclockwise around the bubble
    // turns it to 90, within the limits.
    angle = std::clamp(ArrowAngle() + swept, MIN_ROTATION_ANGLE, MAX_ROTATION_ANGLE);
  }
  SetArrowAngle(angle);
  canon->RotateCanon(angle);
  needUpdateArrowPosition = true;
  PredictLanding();
}

void GameplayController::UpdateAim() {
  // This overload redraws the arrow and its prediction at the present angle.
  _shootArrow->UpdateArrow();
  if (_loadedBubble) _shootArrow->UpdateDotColor(_loadedBubble->ID, true);
  PredictLanding();
}

// For whoever uses the aim booster or is about to shoot a bomb.
void GameplayController::PredictLanding() {
  if (!AimPredictor::HasInstance()) return;
  const bool isWanted = IsAimHelperEnable() || (_loadedBubble && _loadedBubble->ID == BubbleIds::BOMB);
  if (isWanted) {
    AimPredictor::Instance()->UpdatePrediction();
  } else {
    AimPredictor::Instance()->DisableAssist();
  }
}

void GameplayController::ShowAim() {
  // Has to come first, as it clears _usingArrow.
  ResetArrow();
  _usingArrow = _displayingArrow = true;
  _shootArrow->gameObject->SetActive(true);
  UpdateAim();
}

void GameplayController::HideAim() {
  _displayingArrow = false;
  if (AimPredictor::HasInstance()) AimPredictor::Instance()->DisableAssist();
  _shootArrow->gameObject->SetActive(false);
}

void GameplayController::CancelAim() {
  HideAim();
  CancelCalls();
  // Puts the arrow back to 0, which OnAimSettingUpdate takes as not yet aimed.
  _shootArrow->gameObject->SetLocalRotation({});
  canon->ResetCanon(0);
  touchDownTime = 0;
  lastTouchedArea = nullptr;
  gameSceneController->SetTopHeaderAlpha(1);
  GameplayAnimReporter::Instance()->Normal();
}

void GameplayController::ResetArrow() {
  _usingArrow = false;
  _shootArrow->CreateDots();
  _shootArrow->UpdateArrow();
  if (_loadedBubble) _shootArrow->UpdateDotColor(_loadedBubble->ID, true);
}

// Whoever turns the aim always sees it while a bubble is loaded.
void GameplayController::OnAimSettingUpdate() {
  if (!QivSetting::HasInstance()) return;
  if (TapToShoot()) {
    // The aim that drag mode keeps on show has to go when the player switches to tapping.
    if (_usingArrow || _displayingArrow) CancelAim();
    return;
  }
  if (!_loadedBubble || isGameAboutToWin) return;
  if (const float angle = _shootArrow->gameObject->Euler().z; angle != 0) {
    canon->RotateCanon(angle);
  } else {
    // An arrow at 0 has no aim to keep, so it starts at 90.
    SetArrowAngle(90);
  }
  ShowAim();
}
