#include "board/ArrowController.h"

#include "board/IBubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "engine/picture/Picture.h"
#include "engine/world/Time.h"
#include "play/gameplay/GameplayController.h"

COMPONENT(ArrowController, Component) {
  members("DotObject", &ArrowController::DotObject);
  members("dotColors", &ArrowController::dotColors);
  members("dotMaterial", &ArrowController::dotMaterial);
  members("startPoint", &ArrowController::startPoint);
  members("arrowPartMover", &ArrowController::arrowPartMover);
  members("extender", &ArrowController::extender);
  members("extenderPartMover", &ArrowController::extenderPartMover);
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
  dotMaterial->SetColor("_Color", dotColors[BubbleIds::IsColor(id) ? static_cast<size_t>(id - 1) : 7]);
}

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

bool ArrowController::MeetsBubble(Vector3 pos) const {
  const Ref<IBubbleBoard> board = level()->_bubbleBoard;
  return board && board->MeetAnyBubble(pos);
}

bool ArrowController::CheckPos(Vector3 pos, bool canStop) {
  const bool isBeyondLeft = pos.x < GameplayController::LeftMargin;
  const bool isBeyondRight = pos.x > GameplayController::RightMargin;
  const bool meets = MeetsBubble(pos);
  if (!meets && !isBeyondLeft && !isBeyondRight) return true;
  if (canStop) stopped = true;
  if (!meets) {
    needExtend = true;
    bounceX = isBeyondLeft ? GameplayController::LeftMargin : GameplayController::RightMargin;
    bounceY = GetYHit(bounceX);
  }
  return false;
}

float ArrowController::GetYHit(float x) const {
  const Vector3 a = ArrowParts[0]->Position(), b = ArrowParts[1]->Position();
  return a.y + (x - a.x) * (b.y - a.y) / (b.x - a.x);
}

void ArrowController::UpdateArrow() {
  stopped = needExtend = false;
  bounceX = bounceY = 0;
  for (int i = 0; i < ArrowParts.Count(); i++) {
    const Ref<GameObject>& dot = ArrowParts[static_cast<size_t>(i)];
    dot->SetActive(!stopped && i < lengthNormal && CheckPos(dot->Position(), true));
  }
  if (needExtend) LayOutExtender();
  extender->SetActive(needExtend);
  ArrowPositionUpdated();
}

void ArrowController::LayOutExtender() {
  extender->SetPosition({bounceX, bounceY, extender->Position().z});
  const Vector3 turn = gameObject->Euler();
  extender->SetEuler({turn.x, turn.y, 180 - turn.z});
  bool met = false;
  for (int i = 0; i < extenderParts.Count(); i++) {
    const Ref<GameObject>& dot = extenderParts[static_cast<size_t>(i)];
    const Vector3 place = dot->Position();
    met = met || (i < lengthExtender && MeetsBubble(place));
    dot->SetActive(!met && i < lengthExtender && place.x >= GameplayController::LeftWall &&
                   place.x <= GameplayController::RightWall);
  }
}

// Finds the last dot that rests clear, and how far the wall lies behind it: by that the dots after the bounce are late.
void ArrowController::ArrowPositionUpdated() {
  turnMeOnReset = nullptr;
  const auto restsAt = [&](int i) { return Vector2(gameObject->WorldPoint(arrowPartsPos[static_cast<size_t>(i)])); };
  for (int i = 1; i < lengthNormal; i++) {
    if (i >= arrowPartsPos.Count()) {
      QivLog::Error("arrowPartsPos Size = " + std::to_string(arrowPartsPos.Count()) + " , i = " + std::to_string(i));
      return;
    }
    const Vector2 failed = restsAt(i);
    if (CheckPos(failed, false)) continue;
    arrowLastIndex = i - 1;
    const Vector2 last = restsAt(i - 1), step = failed - last;
    const float share = Dot(Vector2(bounceX, bounceY) - last, step) / step.SquaredLength();
    extenderInitialOffsetX = AP_DELTA * Clamp01(1 - share);
    return;
  }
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
  while (timePassed >= AP_MOVE_TIME) {
    timePassed -= AP_MOVE_TIME;
    if (const Ref<GameObject> held = std::exchange(turnMeOnReset, nullptr)) held->SetActive(true);
  }
  const float offset = AP_DELTA * Clamp01(timePassed / AP_MOVE_TIME);
  arrowPartMover->SetLocalPosition(AP_DELTA_DIR * offset);
  extenderPartMover->SetLocalPosition(AP_DELTA_DIR * std::fmod(offset + extenderInitialOffsetX, AP_DELTA));
}

void ArrowController::HideDotThatFlowedTooFar() {
  if (arrowLastIndex >= ArrowParts.Count()) return;
  const Ref<GameObject>& last = ArrowParts[static_cast<size_t>(arrowLastIndex)];
  if (CheckPos(last->Position(), false)) return;
  last->SetActive(false);
  turnMeOnReset = last;
}
