#pragma once

#include <deque>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/SkeletonPose.h"
#include "engine/base/Event.h"
#include "engine/picture/Graphic.h"

// A figure of bones that plays one animation at a time, in the world and on canvases alike. Its colour's alpha fades
// the whole figure. What it is told shows at once: there is no separate step that applies an animation or a skin.
class SkeletonView : public Renderer {
 public:
  static void Describe(Members<SkeletonView>& members);

  Ref<SkeletonData> data;      // after an exchange Initialize makes the new figure
  std::string startSkin;       // what the figure begins with; empty for none
  std::string startAnimation;  // played again and again
  float timeScale = 1;         // 0 holds the pose
  float scaleX = 1;            // -1 mirrors the figure

  // Makes the figure from its data. One that is there stays as it is unless it is to be overwritten, which leaves
  // nothing but the handlers of the events. Whatever is asked of a view without a figure first makes it.
  void Initialize(bool overwrite);
  // False when there is no data: then nothing plays.
  bool HasState();

  // Replaces what plays or waits. An unknown name is logged and changes nothing.
  void Play(const std::string& animation, bool loop);
  // Follows what plays now: a loop ends its present pass first, and `delay` seconds pass at least.
  void Queue(const std::string& animation, bool loop, float delay = 0);
  // The animation that was played last, also when it has ended; empty when there was none.
  const std::string& Current() const { return now.name; }
  bool HasAnimation(const std::string& animation) const { return data && data->HasAnimation(animation); }
  float Duration(const std::string& animation) const { return data ? data->Duration(animation) : 0; }
  // Nothing plays or waits any more; the pose stays.
  void ClearTrack();
  // Moves the animation on, as each step does by itself.
  void Advance(float seconds);

  // Each gets the name. An animation is completed at its end and, in a loop, at the end of each pass, never when
  // another replaces it. Handlers may play the next one.
  Event<const std::string&> Started, Completed;
  // Something that the data names for a moment of the animation.
  Event<const std::string&> Happened;

  void SetSkin(const std::string& name);  // an unknown name is logged and changes nothing
  const std::string& Skin() const { return skin; }

  // What is put into slots stays, whatever plays, until the figure is set back to its data.
  bool HasSlot(const std::string& slot) const { return data && data->slots.Contains(slot); }
  void SetPiece(const std::string& slot, const std::string& piece);  // an empty name clears the slot
  void SetSlotAlpha(const std::string& slot, float alpha);
  // Slots and bones as the data has them, until an animation moves them again.
  void SetToSetup();

  bool HasBone(const std::string& bone) const { return data && data->bones.Contains(bone); }
  // To the world; the object's own place for a bone that isn't there.
  Affine BonePlace(const std::string& bone);
  Vector3 BonePosition(const std::string& bone) { return BonePlace(bone).origin; }
  Vector3 SlotPosition(const std::string& slot);  // of the slot's bone

  // What would be drawn with one material is drawn with the other.
  void ReplaceMaterial(Ref<Material> from, Ref<Material> by);

  Rect Bounds() const override;
  void Draw(Painter& painter) override;

  // All views that are running, by the time that has passed.
  static void RunStep();

 private:
  struct Playing {
    std::string name;
    const SkeletonData::Animation* animation = nullptr;
    bool loop = false;
    bool ended = false;
    double time = 0;
    double wait = 0;  // until it may begin
  };
  struct Change {
    std::optional<std::string> piece;
    std::optional<float> alpha;
  };

  void OnCreated() override { Initialize(false); }
  void OnEnabled() override;
  void OnDisabled() override;
  void Step();
  bool Prepare(const std::string& animation, bool loop, Playing& playing);
  void Begin(Playing next);
  bool BeginWaiting();
  bool RaiseEvents(double from, double to);
  bool GoesOn(uint64_t play) const;
  Change* ChangeOf(const std::string& slot);
  const engine::SkeletonPose& Pose() const;
  Affine OwnSpace() const;
  template <class F>
  void ForEachPiece(F call) const;

  Ref<SkeletonData> figure;  // what the rest belongs to
  std::string skin;
  std::map<std::string, Change> changes;
  Playing now;
  std::deque<Playing> waiting;
  int64_t begun = 0;   // the step in which the animation began
  uint64_t plays = 0;  // rises with each animation begun
  mutable engine::SkeletonPose pose;
  mutable bool posed = false;
  std::vector<std::pair<Ref<Material>, Ref<Material>>> replaced;
};

// Keeps its object at a bone of a figure.
class BoneFollower : public Component {
 public:
  static void Describe(Members<BoneFollower>& members);

  Ref<SkeletonView> skeleton;
  std::string bone;
  bool turns = true;  // with the bone

 private:
  void OnLateFrame() override;
};
