/*
 * Flies a drop of paint to a bubble and gives the bubble its colour. SetColorID picks the paint
 * and the side of the swing, FlyTo names the bubble and starts the flight, and OnFrame then moves
 * the drop until it is near enough to splash. The bubble's life number, taken in FlyTo, is
 * compared in each frame of the flight and again before painting, so that a bubble used again
 * meanwhile is left alone.
 */
#include "play/hud/PaintPowerupDrop.h"

#include "board/BubbleBoard.h"
#include "board/MapData.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/base/Random.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/world/Time.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "play/menus/SpecialFruitsUiShow.h"
#include "ui/audio/GameAudioManager.h"

COMPONENT(PaintPowerupDrop, Component) { FIELDS(audioSource, colors, speed, distSpeedFactor, threshold, curveFactor); }

namespace {

// An index into colors, just behind the six paints; ColorID() gives 7 for it.
constexpr int noPaint = 6;

// The goal that a bubble carries is counted under its colour.
void MoveGoal(int from, int to) {
  const auto level = GameplayController::Instance();
  Dictionary<int, int>& goals = level->_bubbleBoard->colorCount;
  goals.Set(to, goals.Get(to) + 1);
  // A colour whose last goal has moved away loses its entry instead of staying at zero.
  if (int* left = goals.Find(from); left && --*left < 1) goals.Remove(from);
  const auto panel = GameSceneController::Instance()->topBgShow;
  panel->SetFruitColor();
  panel->setFruitColorCount(to);
}

}  // namespace

void PaintPowerupDrop::SetColorID(int color) {
  // Colours come in counted from 1 and are kept from 0: 3 is stored as 2, and ColorID() gives 3
  // again.
  colorID = color < 1 ? noPaint : color - 1;
  const Color paint = colors[static_cast<size_t>(colorID)];
  gameObject->Child(0)->Get<SpriteRenderer>()->color = paint;
  for (const auto& splash : gameObject->Child(1)->GetAllBelow<ParticleSystem>(Search::InactiveToo)) {
    splash->startColor = paint;
  }
  offset = Random::Value() + 0.5f;
  if (Random::Range(-10, 10) < 0) offset = -offset;
}

void PaintPowerupDrop::FlyTo(Ref<Bubble> bubble) {
  target = bubble;
  targetLife = bubble->life;
  isAlive = true;
}

// Bubbles are used again after their end.
bool PaintPowerupDrop::IsTargetThere() const { return target && target->life == targetLife; }

// Many drops fly at once, and not each is heard.
void PaintPowerupDrop::PlayAtTimes(const Ref<AudioClip>& clip) {
  if (Random::Value() <= 0.4f) audioSource->PlayOneShot(clip, 0.6f);
}

void PaintPowerupDrop::OnEnabled() {
  if (GameAudioManager::HasInstance()) PlayAtTimes(GameAudioManager::Instance()->sfxOther.paintDrop);
}

void PaintPowerupDrop::OnFrame() {
  if (!isAlive) return;
  // A drop whose bubble is gone vanishes without a splash.
  if (!IsTargetThere()) return gameObject->DestroyNow();
  Fly();
}

// It heads for a point half-way and to the side, which comes nearer with the drop.
void PaintPowerupDrop::Fly() {
  const Vector3 at = gameObject->Position(), bubble = target->gameObject->Position();
  const float dist = (bubble - at).Length();
  const Vector3 dir = (bubble - at).Normalized();
  // With offset and curveFactor 1 and the bubble 4 straight above, the point lies 4 to the right
  // and 2 below the bubble; at distance 1 it is 1 and 0.5.
  const Vector3 targetPos = bubble + Vector3::Right() * (offset * dist * curveFactor) - dir * (dist * 0.5f);
  const float step = dist * distSpeedFactor * speed * Time::Delta();
  // A step that would pass the point ends on it, so a long frame cannot overshoot.
  const Vector3 now = step < (targetPos - at).Length() ? at + (targetPos - at).Normalized() * step : targetPos;
  gameObject->SetPosition(now);
  gameObject->SetUp(((targetPos * 2 + bubble) / 3 - now).Normalized());
  if (dist < threshold) Arrive();
}

void PaintPowerupDrop::Arrive() {
  isAlive = false;
  if (GameAudioManager::HasInstance()) PlayAtTimes(GameAudioManager::Instance()->sfxOther.paintSplash);
  gameObject->SetPosition(target->gameObject->Position());
  gameObject->Child(1)->SetActive(true);
  gameObject->Child(0)->SetActive(false);
  // The drop has to outlive this call, so it is destroyed only after 0.8 seconds.
  CallLater(this, &PaintPowerupDrop::ApplyColor, 0.1f);
  gameObject->Destroy(0.8f);
}

void PaintPowerupDrop::ApplyColor() {
  // The bubble may have ended since the splash began.
  if (!IsTargetThere() || target->ID == BubbleIds::BURGER) return;
  const int painted = MapData::GetReplacedBubbleId(target->originalId, ColorID());
  if (painted == target->originalId) return;
  // Read before the repainting, because MoveGoal needs the old ID as well as the new one.
  const int before = target->ID;
  target->SetBubbleColor(painted, false, false);
  if (target->special == BubbleSpecialIds::GOAL_ITEM) MoveGoal(before, target->ID);
}
