#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/animation/Skeleton.h"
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
  const std::string& Current();
  bool HasAnimation(const std::string& animation) const { return data && data->HasAnimation(animation); }
  float Duration(const std::string& animation) const { return data ? data->Duration(animation) : 0; }
  // Nothing plays any more; the pose stays.
  void ClearTrack();
  // Moves the animation on, as each step does by itself.
  void Advance(float seconds);

  // Each gets the name. An animation is completed at its end and, in a loop, at the end of each pass, never when
  // another replaces it. Handlers may play the next one.
  Event<const std::string&> Started, Completed;
  // An event that the data names has come: its name.
  Event<const std::string&> Happened;

  void SetSkin(const std::string& skin);
  const std::string& Skin();

  // What is put into slots stays, whatever plays, until the slots are set back.
  bool HasSlot(const std::string& slot) const { return data && data->slots.Contains(slot); }
  void SetPiece(const std::string& slot, const std::string& piece);  // an empty name clears the slot
  void SetSlotAlpha(const std::string& slot, float alpha);
  void SetSlotsToSetup();
  // Slots and bones as the data has them, until an animation moves them again.
  void SetToSetup();

  bool HasBone(const std::string& bone) const { return data && data->bones.Contains(bone); }
  // To the world; the object's own place for a bone that isn't there.
  Affine BonePlace(const std::string& bone);
  Vector3 BonePosition(const std::string& bone) { return BonePlace(bone).origin; }
  Vector3 SlotPosition(const std::string& slot);  // of the slot's bone

  // What would be drawn with one material is drawn with the other.
  void ReplaceMaterial(Ref<Material> material, Ref<Material> by);

  Rect Bounds() const override;
  void Draw(Painter& painter) override;

 private:
  struct Bone {
    float a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;  // two axes and an origin
  };
  struct Entry {
    const SkeletonData::Animation* animation = nullptr;
    std::string name;
    bool loop = false;
    double time = 0;
    bool ended = false;
    double wait = 0;  // of one in the queue
  };
  struct SlotState {
    std::optional<std::string> piece;
    std::optional<float> alpha;
  };

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
};
