/*
 * Lays out a dotted aiming line and keeps it flowing. UpdateArrow asks the board for the way of
 * the shot, shows the dots that fit on its first leg and, when the line reaches the end of that
 * leg and a second one follows, lays the extender along it. Between layouts, each frame pulses the
 * dots, shifts both movers and hides the last dot once it has passed the end. Dots are switched on
 * and off, not destroyed.
 */
#include "board/ArrowController.h"

#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "engine/picture/Picture.h"
#include "engine/world/Time.h"
#include "play/gameplay/GameplayController.h"
#include "play/launcher/Angles.h"

COMPONENT(ArrowController, Component) {
  FIELDS(DotObject, dotColors, dotMaterial, startPoint, arrowPartMover, extender, extenderPartMover);
}

namespace {

bool IsBoost(int id) {
  return id == BubbleIds::MAGIC || id == BubbleIds::BOMB || id == BubbleIds::FIREBALL || id == BubbleIds::SNAKE;
}

}  // namespace

Ref<GameplayController> ArrowController::level() const { return GameplayController::Instance(); }

void ArrowController::OnCreated() { gameObject->SetPosition(startPoint->Position()); }

void ArrowController::OnEnabled() {
  turnMeOnReset = nullptr;
  const Ref<Bubble> loaded = level()->_loadedBubble;
  if (level()->IsUsingAimBooster || (loaded && loaded->ID == BubbleIds::BOMB)) {
    lengthNormal = MAX_ARROW_LENGTH;
    lengthExtender = MAX_EXTENDER_LENGTH;
  } else {
    UseLevelLengths();
  }
  // Has to come before UpdateArrow, which looks up a rest position for the indices below
  // lengthNormal.
  EnsureArrowLength();
  UpdateArrow();
}

// --- dots

void ArrowController::UseLevelLengths() {
  lengthNormal = AppConfig::GetArrowLength(GlobalData::Level);
  lengthExtender = AppConfig::GetArrowExtenderLength(GlobalData::Level);
}

// All that are ever needed, so that none are made while the player aims.
void ArrowController::CreateDots() {
  if (!ArrowLengthInited) InitializeArrowLength();
}

// All dots that the longest arrow needs are made at once.
void ArrowController::InitializeArrowLength() {
  ArrowLengthInited = true;
  lengthNormal = MAX_ARROW_LENGTH;
  lengthExtender = MAX_EXTENDER_LENGTH;
  EnsureArrowLength();
  UseLevelLengths();
  EnsureArrowLength();  // the line of the early levels is longer than the booster's
}

// Only ever adds dots; after a change to a shorter line, UpdateArrow hides the surplus. Dot i of
// the line rests at 0.2 * (i + 1), one step ahead of the origin, while the extender's dots begin
// at 0, on the bounce point itself.
void ArrowController::EnsureArrowLength() {
  while (ArrowParts.Count() < lengthNormal) {
    const Vector3 place = AP_DELTA_VECTOR * static_cast<float>(ArrowParts.Count() + 1);
    AddDot(arrowPartMover, place, ArrowParts, arrowPartsPos);
  }
  while (extenderParts.Count() < lengthExtender) {
    const Vector3 place = AP_DELTA_VECTOR * static_cast<float>(extenderParts.Count());
    AddDot(extenderPartMover, place, extenderParts, extenderPartsPos);
  }
}

void ArrowController::AddDot(const Ref<GameObject>& mover, Vector3 place, List<Ref<GameObject>>& parts,
                             List<Vector3>& places) {
  GameObject* dot = GameObject::Copy(*DotObject, mover.Get());
  dot->SetLocalPosition(place);
  dot->SetLocalScale(AP_MIN_SCALE);
  parts.push_back(dot);
  places.push_back(place);
}

void ArrowController::UpdateDotColor(int id, bool) {
  if (!BubbleIds::IsColor(id) && !IsBoost(id)) {
    QivLog::Error("Unknown id in Update Dots Color for ID " + std::to_string(id));
  }
  // Colour ids count from 1, so id 3 takes entry 2. Boosts share entry 7, which an unknown id also
  // gets after the error is logged.
  dotMaterial->SetColor("_Color", dotColors[BubbleIds::IsColor(id) ? static_cast<size_t>(id - 1) : 7]);
}

// Only recolours the dots to match the loaded bubble, and does nothing when none is loaded; both
// lengths stay as they are.
void ArrowController::IncreaseArrowLength() {
  if (const Ref<Bubble> loaded = level()->_loadedBubble) UpdateDotColor(loaded->ID, true);
}

bool ArrowController::IsExtenderDotsEnable() const {
  return extender->IsActive() && !extenderParts.empty() && extenderParts[0]->IsActive();
}

bool ArrowController::IsArrowDotsEnable() const {
  return gameObject->IsActive() && !ArrowParts.empty() && ArrowParts[0]->IsActive();
}

void ArrowController::SetArrowLength(int normal, int extenderDots) {
  lengthNormal = normal;
  lengthExtender = extenderDots;
  EnsureArrowLength();
  // Keeps a later CreateDots from putting the level's lengths back.
  ArrowLengthInited = true;
}

Ref<GameObject> ArrowController::GetDot(const List<Ref<GameObject>>& dots) const {
  for (const Ref<GameObject>& dot : dots) {
    if (dot->IsActive()) continue;
    dot->SetActive(true);
    return dot;
  }
  return GameObject::Copy(*DotObject);
}

// --- layout

// Whether a dot may stand there: before the shot turns at a wall or settles.
bool ArrowController::CheckPos(Vector3 pos, bool canStop) {
  // Measures how far the point lies along the first leg, which needs a direction of unit length.
  // With no legs, no point is clear.
  const Vector2 passed = Vector2(pos) - Vector2(gameObject->Position());
  const bool isClear = !way.legs.empty() && Dot(passed, way.legs[0].direction) < way.legs[0].length;
  if (!isClear && canStop) stopped = true;
  return isClear;
}

void ArrowController::UpdateArrow() {
  stopped = false;
  const Ref<IBubbleBoard> board = level()->_bubbleBoard;
  const Vector2 velocity = Vector2(gameObject->Right()) * level()->flyingSpeed;
  // Without a board the way is empty, so CheckPos refuses the first dot and neither part of the
  // line shows.
  way = board ? board->WayOfShot(level()->LoadedBubblePos(), velocity) : ShotWay();
  for (int i = 0; i < ArrowParts.Count(); i++) {
    const Ref<GameObject>& dot = ArrowParts[static_cast<size_t>(i)];
    // Once a dot fails, all later ones stay hidden, so the visible dots form an unbroken run from
    // the first. Pulse relies on this when it breaks off at a hidden dot.
    dot->SetActive(!stopped && i < lengthNormal && CheckPos(dot->Position(), true));
  }
  const bool needExtend = stopped && way.legs.size() > 1;
  if (needExtend) LayOutExtender(way.legs[1]);
  extender->SetActive(needExtend);
  ArrowPositionUpdated();
}

void ArrowController::LayOutExtender(const ShotWay::Leg& leg) {
  extender->SetPosition({leg.from.x, leg.from.y, extender->Position().z});
  extender->SetEuler({0, 0, AngleOf(leg.direction)});
  for (int i = 0; i < extenderParts.Count(); i++) {
    const Ref<GameObject>& dot = extenderParts[static_cast<size_t>(i)];
    const float passed = Dot(Vector2(dot->Position()) - leg.from, leg.direction);
    dot->SetActive(i < lengthExtender && passed < leg.length);
  }
}

// Finds the last dot that rests clear, and how far into the next leg the spacing of the dots goes on.
void ArrowController::ArrowPositionUpdated() {
  // A dot held back under the old layout must not be switched on in the new one.
  turnMeOnReset = nullptr;
  for (int i = 1; i < lengthNormal; i++) {
    if (i >= arrowPartsPos.Count()) {
      QivLog::Error("arrowPartsPos Size = " + std::to_string(arrowPartsPos.Count()) + " , i = " + std::to_string(i));
      return;
    }
    if (CheckPos(gameObject->WorldPoint(arrowPartsPos[static_cast<size_t>(i)]), false)) continue;
    arrowLastIndex = i - 1;
    break;
  }
  // For a first leg of 1.5, the last clear dot rests at 1.4 and the next would be at 1.6, which is
  // 0.1 past the wall; 0.2 - fmod(1.5, 0.2) gives that 0.1.
  if (way.legs.size() > 1) extenderInitialOffsetX = AP_DELTA - std::fmod(way.legs[0].length, AP_DELTA);
}

// --- movement

void ArrowController::OnFrame() {
  Pulse();
  Flow();
  HideDotThatFlowedTooFar();
}

void ArrowController::Pulse() {
  constexpr float growth = AP_MAX_SCALE - AP_MIN_SCALE;
  timePassedSize += Time::Delta();
  float scale = AP_MIN_SCALE;
  // The scale rises for 0.5 s and falls for 0.5 s: at 0.25 s and again at 0.75 s it is 0.1375.
  if (timePassedSize <= AP_SCALE_TIME) {
    scale = AP_MIN_SCALE + growth * (timePassedSize / AP_SCALE_TIME);
  } else if (timePassedSize <= 2 * AP_SCALE_TIME) {
    scale = AP_MAX_SCALE - growth * ((timePassedSize - AP_SCALE_TIME) / AP_SCALE_TIME);
  } else {
    timePassedSize = std::fmod(timePassedSize, 2 * AP_SCALE_TIME);
  }
  for (const auto* parts : {&ArrowParts, &extenderParts}) {
    for (const Ref<GameObject>& dot : *parts) {
      if (!dot->IsActive()) break;
      dot->SetLocalScale(scale);
    }
  }
}

void ArrowController::Flow() {
  timePassed += Time::Delta();
  // A loop, since one long frame may span several periods: 1.6 s leaves 0.1 s. At each wrap the
  // dots jump back one spacing, onto the places of their neighbours, so the flow looks endless.
  while (timePassed >= AP_MOVE_TIME) {
    timePassed -= AP_MOVE_TIME;
    if (const Ref<GameObject> held = std::exchange(turnMeOnReset, nullptr)) held->SetActive(true);
  }
  const float offset = AP_DELTA * Clamp01(timePassed / AP_MOVE_TIME);
  arrowPartMover->SetLocalPosition(AP_DELTA_DIR * offset);
  // Wraps within one spacing, so that a dot starts again at the wall whenever the first part's
  // flow reaches it.
  extenderPartMover->SetLocalPosition(AP_DELTA_DIR * std::fmod(offset + extenderInitialOffsetX, AP_DELTA));
}

void ArrowController::HideDotThatFlowedTooFar() {
  if (arrowLastIndex >= ArrowParts.Count()) return;
  const Ref<GameObject>& last = ArrowParts[static_cast<size_t>(arrowLastIndex)];
  // Needs the position that Flow has just set. With a leg of 1.5, the dot resting at 1.4 gets
  // there at offset 0.1, halfway through the period, and stays hidden until Flow wraps.
  if (CheckPos(last->Position(), false)) return;
  last->SetActive(false);
  turnMeOnReset = last;
}
