#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/animation/Track.h"
#include "engine/assets/DataAsset.h"
#include "engine/picture/Picture.h"

// What a figure is made of and how it moves, in pixels; the file's names are the members' names:
//   {
//     "type": "SkeletonData",
//     "folder": "characters/otter",
//     "bones": {"root": {}, "head": {"parent": "root", "at": [0, 60], "turn": 5}},
//     "slots": {"head": {}, "eyes": {"bone": "head", "piece": "open"}, "crown": {"bone": "head"}},
//     "skins": {"default": {"head": {"picture": "head"}, "open": {"picture": "eyes", "at": [0, 12]}},
//               "Dress-01": {"head": {"picture": "head_hat"}}},
//     "animations": {"Idle": {"length": 2, "bones": {"head": {"turn": [[0, 0], [1, 6], [2, 0]]}},
//                             "slots": {"eyes": {"piece": [[1.8, "closed"]]}}, "events": [[0.5, "Bell Sound"]]}}
//   }
// Slots are drawn in their order. What a skin lacks comes from the skin "default". A figure that is built and moves
// like another one names it as "like": "@characters/person" and says only what differs.
class SkeletonData : public DataAsset {
 public:
  static void Describe(Members<SkeletonData>& members);

  struct Bone {
    static void Describe(Members<Bone>& members);
    std::string parent;  // stands before its children
    Vector2 at;
    float turn = 0;  // degrees, against the clock
    Vector2 scale{1, 1};
    int parentIndex = -1;
  };
  struct Slot {
    static void Describe(Members<Slot>& members);
    std::optional<std::string> bone, piece;  // of the slot's own name when nothing is said
    Color color;
    int boneIndex = 0;
  };
  struct Piece {
    static void Describe(Members<Piece>& members);
    std::string picture;
    Vector2 at;
    float turn = 0;
    Vector2 scale{1, 1};
    Color color;                 // so that one picture serves many skins
    mutable Ref<Sprite> sprite;  // looked for when it is first drawn
    mutable bool sought = false;
  };
  // Moves and turns are added to the bone's own, scales multiplied with them.
  struct BoneTracks {
    static void Describe(Members<BoneTracks>& members);
    Track move, turn, scale;
    int index = 0;
  };
  struct SlotTracks {
    static void Describe(Members<SlotTracks>& members);
    List<TimedText> piece;  // an empty text shows nothing
    Track color, alpha;
    int index = 0;
  };
  struct Animation {
    static void Describe(Members<Animation>& members);
    float length = 0;  // the last key's time when nothing is said
    Dictionary<std::string, BoneTracks> bones;
    Dictionary<std::string, SlotTracks> slots;
    List<TimedText> events;
  };
  using Skin = Dictionary<std::string, Piece>;

  Ref<SkeletonData> like;
  std::string folder;  // where the pictures lie
  Dictionary<std::string, Bone> bones;
  Dictionary<std::string, Slot> slots;
  Dictionary<std::string, Skin> skins;
  Dictionary<std::string, Animation> animations;

  void OnRead() override;
  bool HasAnimation(const std::string& animation) const { return animations.Contains(animation); }
  float Duration(const std::string& animation) const;                               // 0 when there is none
  const Piece* FindPiece(const std::string& skin, const std::string& piece) const;  // none when no skin has it
  const Sprite* PictureOf(const Piece& piece) const;                                // none when it isn't there

 private:
  void TakeOver(const SkeletonData& other);
  void Connect(Animation& animation);
};
