#pragma once

#include <string>
#include <vector>

#include "engine/animation/Skeleton.h"

namespace engine {

// How the bones and slots of a figure stand at one moment, in pixels from its origin.
class SkeletonPose {
 public:
  struct Slot {
    std::string piece;
    Color color;
  };

  // None as animation gives the figure as its data has it.
  void Take(const SkeletonData& data, const SkeletonData::Animation* animation, float time);

  std::vector<Affine> bones;
  std::vector<Slot> slots;

  static Affine Place(Vector2 at, float turn, Vector2 scale);
};

}  // namespace engine
