/*
 * Plays a figure's animations, raises their events and draws the pieces in its slots. Step hands
 * the time that has passed to Advance, which moves the animation on and lets waiting ones begin.
 * The pose isn't worked out there: a change clears `posed`, and Pose computes it when bones or
 * slots are next asked for. ForEachPiece joins pose, changes and skin for Bounds and Draw alike.
 * Handlers run in the middle of Advance and may play something else, which the counter `plays`
 * gives away.
 */
#include "engine/animation/SkeletonView.h"

#include "engine/animation/Extent.h"
#include "engine/base/Log.h"
#include "engine/world/Time.h"
#include "engine/world/World.h"

using engine::SkeletonPose;

namespace {

// Summed steps can miss an end by rounding; what is this close to it counts as reached.
constexpr double tolerance = 1e-6;
constexpr float unitsPerPixel = 0.01f;

Static<engine::HookList> views;

}  // namespace

COMPONENT(SkeletonView, Renderer) { FIELDS(data, startSkin, startAnimation, timeScale, scaleX); }

void SkeletonView::OnEnabled() { views->Add(this); }
void SkeletonView::OnDisabled() { views->Remove(this); }
void SkeletonView::RunStep() { views->Run("Step", &SkeletonView::Step); }

void SkeletonView::Initialize(bool overwrite) {
  if (figure && !overwrite) return;
  figure = data;
  skin.clear();
  changes.clear();
  now = {};
  waiting.clear();
  posed = false;
  if (!figure) return;
  // Both calls come back to Initialize(false) through HasState; as the figure is set by now, it
  // returns at once.
  if (!startSkin.empty()) SetSkin(startSkin);
  if (!startAnimation.empty()) Play(startAnimation, true);
}

bool SkeletonView::HasState() {
  Initialize(false);
  return static_cast<bool>(figure);
}

// --- playing

bool SkeletonView::Prepare(const std::string& animation, bool loop, Playing& playing) {
  const auto* found = HasState() ? figure->animations.Find(animation) : nullptr;
  if (!found) {
    Log::Warning(gameObject->Path() + " has no " + (figure ? "animation \"" + animation + "\"" : "skeleton"));
    return false;
  }
  playing.name = animation;
  playing.animation = found;
  playing.loop = loop;
  return true;
}

void SkeletonView::Play(const std::string& animation, bool loop) {
  Playing next;
  if (!Prepare(animation, loop, next)) return;
  waiting.clear();
  Begin(std::move(next));
}

void SkeletonView::Queue(const std::string& animation, bool loop, float delay) {
  Playing next;
  if (!Prepare(animation, loop, next)) return;
  // Only the first in the line counts down, so delays add up: of two queued with 1 and 2 seconds,
  // the second begins after 3 at the earliest. A loop of 2 seconds that is followed with a delay
  // of 3 from its start plays to the end of its second pass, at 4.
  next.wait = delay;
  waiting.push_back(std::move(next));
  if (!now.animation || now.ended) BeginWaiting();
}

void SkeletonView::Begin(Playing next) {
  now = std::move(next);
  begun = Time::Steps();
  plays++;
  posed = false;
  // A copy, since a handler that plays something else overwrites `now` while the name may still be
  // read.
  Started.Raise(std::string(now.name));
}

bool SkeletonView::BeginWaiting() {
  if (waiting.empty() || waiting.front().wait > tolerance) return false;
  Playing next = std::move(waiting.front());
  waiting.pop_front();
  Begin(std::move(next));
  return true;
}

void SkeletonView::ClearTrack() {
  // Worked out while `now` still has its animation; later the figure would fall back to the data's
  // own pose.
  if (figure) Pose();
  now = {};
  waiting.clear();
  // Tells an Advance that is raising events to stop.
  plays++;
}

void SkeletonView::Step() {
  // An animation begun in this very step stays at its start until the next one, whether it was
  // played before or after this view's turn.
  if (begun < Time::Steps()) Advance(Time::Delta());
}

void SkeletonView::Advance(float seconds) {
  if (!HasState()) return;
  const double passed = static_cast<double>(seconds) * timeScale;
  if (!waiting.empty()) waiting.front().wait -= passed;
  if (!now.animation || now.ended) {
    BeginWaiting();
    return;
  }
  const double length = now.animation->length;
  double from = now.time;
  now.time += passed;
  if (passed != 0) posed = false;
  // One turn for each end that is passed. In a loop of 2 seconds, 1.9 and a step of 0.3 make 2.2:
  // the events from 1.9 on are raised, the time becomes 0.2, Completed is raised, and the last
  // line raises the events from 0 up to 0.2.
  while (now.time >= length - tolerance) {
    // The extra second takes in an event right at the end, which the open upper bound would leave
    // out.
    if (!RaiseEvents(from, length + 1)) return;
    from = 0;
    now.ended = !now.loop;
    now.time = now.loop && length > tolerance ? std::max(now.time - length, 0.0) : length;
    posed = false;
    const uint64_t play = plays;
    Completed.Raise(std::string(now.name));
    // The last condition keeps a loop without length from turning here for ever.
    if (!GoesOn(play) || BeginWaiting() || now.ended || length <= tolerance) return;
  }
  RaiseEvents(from, now.time);
}

// Whether the handlers of an event have left everything as it was.
bool SkeletonView::GoesOn(uint64_t play) const { return play == plays && figure && !IsMissing(); }

bool SkeletonView::RaiseEvents(double from, double to) {
  const uint64_t play = plays;
  const auto& events = now.animation->events;
  for (size_t i = 0; i < events.size(); i++) {
    // `from` is included and `to` isn't, so an event where two steps meet is raised by the later
    // one alone.
    if (events[i].time < from || events[i].time >= to) continue;
    Happened.Raise(std::string(events[i].text));
    if (!GoesOn(play)) return false;
  }
  return true;
}

// --- skins and slots

void SkeletonView::SetSkin(const std::string& name) {
  if (!HasState() || !figure->skins.Contains(name)) {
    return Log::Warning(gameObject->Path() + " has no skin \"" + name + "\"");
  }
  skin = name;
}

SkeletonView::Change* SkeletonView::ChangeOf(const std::string& slot) {
  // The entry is made on first use; its empty fields leave the animation's piece and alpha in
  // force.
  if (HasState() && figure->slots.Contains(slot)) return &changes[slot];
  Log::Warning(gameObject->Path() + " has no slot \"" + slot + "\"");
  return nullptr;
}

void SkeletonView::SetPiece(const std::string& slot, const std::string& piece) {
  if (Change* change = ChangeOf(slot)) change->piece = piece;
}

void SkeletonView::SetSlotAlpha(const std::string& slot, float alpha) {
  if (Change* change = ChangeOf(slot)) change->alpha = alpha;
}

void SkeletonView::SetToSetup() {
  changes.clear();
  posed = false;
}

// --- places and looks

const SkeletonPose& SkeletonView::Pose() const {
  if (!std::exchange(posed, true)) pose.Take(*figure, now.animation, static_cast<float>(now.time));
  return pose;
}

// Skeletons count in pixels, as rectangles do; in the world a hundred are a unit.
Affine SkeletonView::OwnSpace() const {
  const bool onCanvas = gameObject->IsRect() || (gameObject->Parent() && gameObject->Parent()->IsRect());
  const float unit = onCanvas ? 1 : unitsPerPixel;
  return SkeletonPose::Place({}, 0, {unit * scaleX, unit});
}

Affine SkeletonView::BonePlace(const std::string& bone) {
  const Affine own = gameObject->ToWorld();
  const int index = HasState() ? figure->bones.IndexOf(bone) : -1;
  // Read from the right: from the bone to the figure's pixels, to the object's own units, to the
  // world.
  return index < 0 ? own : own * OwnSpace() * Pose().bones[index];
}

Vector3 SkeletonView::SlotPosition(const std::string& slot) {
  const auto* found = HasState() ? figure->slots.Find(slot) : nullptr;
  return found ? BonePosition((figure->bones.begin() + found->boneIndex)->first) : gameObject->Position();
}

void SkeletonView::ReplaceMaterial(Ref<Material> from, Ref<Material> by) { replaced.emplace_back(from, by); }

// Hands over what is visible, the lowest first, with its place in the component's own space.
template <class F>
void SkeletonView::ForEachPiece(F call) const {
  if (!figure) return;
  const Affine own = OwnSpace();
  const auto& slots = Pose().slots;
  size_t index = 0;
  for (const auto& [name, slot] : figure->slots) {
    const std::string* piece = &slots[index].piece;
    Color tone = slots[index++].color * color;
    if (const auto changed = changes.find(name); changed != changes.end()) {
      if (changed->second.piece) piece = &*changed->second.piece;
      // Replaces the alpha of slot and animation but keeps the fade of the whole figure: 0.5 in a
      // view whose alpha is 0.5 gives 0.25.
      if (changed->second.alpha) tone.a = *changed->second.alpha * color.a;
    }
    const SkeletonData::Piece* shown = piece->empty() || tone.a <= 0 ? nullptr : figure->FindPiece(skin, *piece);
    const Sprite* sprite = shown ? figure->PictureOf(*shown) : nullptr;
    if (!sprite || !sprite->texture) continue;
    call(*sprite, own * pose.bones[slot.boneIndex] * SkeletonPose::Place(shown->at, shown->turn, shown->scale),
         tone * shown->color);
  }
}

static Rect PixelsAroundPivot(const Sprite& sprite) {
  const Rect bounds = sprite.Bounds();
  // Bounds of 0.64 by 0.32 become 64 by 32 pixels, the measure in which pieces and bones are
  // placed.
  return {bounds.x / unitsPerPixel, bounds.y / unitsPerPixel, bounds.width / unitsPerPixel,
          bounds.height / unitsPerPixel};
}

Rect SkeletonView::Bounds() const {
  engine::Extent extent;
  ForEachPiece([&](const Sprite& sprite, const Affine& place, Color) {
    const Rect area = PixelsAroundPivot(sprite);
    // All four corners count, since a turned picture may reach furthest with any of them.
    for (const float x : {area.x, area.Right()}) {
      for (const float y : {area.y, area.Top()}) extent.Add(place.Point({x, y, 0}));
    }
  });
  return extent.Area();
}

void SkeletonView::Draw(Painter& painter) {
  Ref<Material> look = material;
  // Compared with the view's own material and not with the result so far: replacements don't
  // chain, and of several for one material the last counts.
  for (const auto& [from, by] : replaced) {
    if (from == material) look = by;
  }
  // Two triangles that share the diagonal from corner 0 to corner 2.
  static constexpr int corners[] = {0, 1, 2, 2, 3, 0};
  ForEachPiece([&](const Sprite& sprite, const Affine& place, Color tone) {
    const Rect area = PixelsAroundPivot(sprite);
    const Rect part = sprite.TextureArea();
    const Vertex vertices[] = {
        {place.Point({area.x, area.y, 0}), {part.x, part.y}, tone},
        {place.Point({area.x, area.Top(), 0}), {part.x, part.Top()}, tone},
        {place.Point({area.Right(), area.Top(), 0}), {part.Right(), part.Top()}, tone},
        {place.Point({area.Right(), area.y, 0}), {part.Right(), part.y}, tone},
    };
    painter.Triangles(sprite.texture.Get(), look.Get(), vertices, corners);
  });
}

COMPONENT(BoneFollower, Component) { FIELDS(skeleton, bone, turns); }

void BoneFollower::OnLateFrame() {
  // Without the second test a bone that isn't there would bring the object to the figure's own
  // place.
  if (!skeleton || !skeleton->HasBone(bone)) return;
  const Affine place = skeleton->BonePlace(bone);
  gameObject->SetPosition(place.origin);
  if (turns) gameObject->SetRotation(Quaternion::FromTo(Vector3::Up(), place.up));
}
