/*
 * Works out where a figure's bones stand and what its slots show at one time of an animation. Take
 * lays down the data's own values, writes the animation's over them and at last turns places
 * beside a parent into places from the figure's origin. Both lists keep the data's order, so that
 * the indices in tracks and slots fit them.
 */
#include "engine/animation/SkeletonPose.h"

#include <cmath>
#include <numbers>

namespace engine {

Affine SkeletonPose::Place(Vector2 at, float turn, Vector2 scale) {
  const float angle = turn * std::numbers::pi_v<float> / 180;
  const Vector3 right{std::cos(angle), std::sin(angle), 0};
  // A turn of 90 gives (0, 1) as right and (-1, 0) as up.
  return {right * scale.x, Vector3{-right.y, right.x, 0} * scale.y, Vector3::Forward(), at};
}

static Affine Moved(const SkeletonData::Bone& bone, const SkeletonData::BoneTracks& tracks, float time) {
  Vector2 at = bone.at;
  Vector2 scale = bone.scale;
  float values[4];
  if (!tracks.move.IsEmpty()) {
    tracks.move.At(time, values);
    at += {values[0], values[1]};
  }
  if (!tracks.scale.IsEmpty()) {
    tracks.scale.At(time, values);
    // With one number Width() - 1 is 0, so that it scales both axes; with two the second is for y.
    scale = {scale.x * values[0], scale.y * values[tracks.scale.Width() - 1]};
  }
  return SkeletonPose::Place(at, bone.turn + (tracks.turn.IsEmpty() ? 0 : tracks.turn.At(time)), scale);
}

static const std::string* TextAt(const List<TimedText>& keys, float time) {
  const std::string* text = nullptr;
  for (const TimedText& key : keys) {
    if (key.time <= time) text = &key.text;
  }
  return text;
}

void SkeletonPose::Take(const SkeletonData& data, const SkeletonData::Animation* animation, float time) {
  bones.clear();
  for (const auto& [name, bone] : data.bones) bones.push_back(Place(bone.at, bone.turn, bone.scale));
  slots.clear();
  for (const auto& [name, slot] : data.slots) slots.push_back({*slot.piece, slot.color});
  if (animation) {
    for (const auto& [name, tracks] : animation->bones) {
      bones[tracks.index] = Moved((data.bones.begin() + tracks.index)->second, tracks, time);
    }
    for (const auto& [name, tracks] : animation->slots) {
      Slot& slot = slots[tracks.index];
      if (const std::string* piece = TextAt(tracks.piece, time)) slot.piece = *piece;
      if (!tracks.color.IsEmpty()) slot.color = tracks.color.ColorAt(time);
      // Stands after the colour, whose alpha would otherwise overwrite this one.
      if (!tracks.alpha.IsEmpty()) slot.color.a = tracks.alpha.At(time);
    }
  }
  size_t index = 0;
  for (const auto& [name, bone] : data.bones) {
    // A parent stands before its children, so its place is already the finished one here.
    if (bone.parentIndex >= 0) bones[index] = bones[bone.parentIndex] * bones[index];
    index++;
  }
}

}  // namespace engine
