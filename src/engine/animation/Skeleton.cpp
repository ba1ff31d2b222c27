/*
 * Holds the data of a skeleton and prepares it after reading. OnRead first takes over what another
 * skeleton provides, then turns the names of bones and slots into indices and checks the tracks of
 * the animations. Errors are thrown with the place they occurred in. FindPiece and PictureOf serve
 * later lookups, the latter finding sprites at their first use.
 */
#include "engine/animation/Skeleton.h"

#include <algorithm>

#include "engine/assets/AssetStore.h"
#include "engine/base/Log.h"

using engine::AssetStore;

DATA_ASSET(SkeletonData) {
  members("like", &SkeletonData::like);
  members("folder", &SkeletonData::folder);
  members("bones", &SkeletonData::bones);
  members("slots", &SkeletonData::slots);
  members("skins", &SkeletonData::skins);
  members("animations", &SkeletonData::animations);
}

void SkeletonData::Bone::Describe(Members<Bone>& members) {
  members("parent", &Bone::parent);
  members("at", &Bone::at);
  members("turn", &Bone::turn);
  members("scale", &Bone::scale);
}

void SkeletonData::Slot::Describe(Members<Slot>& members) {
  members("bone", &Slot::bone);
  members("piece", &Slot::piece);
  members("color", &Slot::color);
}

void SkeletonData::Piece::Describe(Members<Piece>& members) {
  members("picture", &Piece::picture);
  members("at", &Piece::at);
  members("turn", &Piece::turn);
  members("scale", &Piece::scale);
  members("color", &Piece::color);
}

void SkeletonData::BoneTracks::Describe(Members<BoneTracks>& members) {
  members("move", &BoneTracks::move);
  members("turn", &BoneTracks::turn);
  members("scale", &BoneTracks::scale);
}

void SkeletonData::SlotTracks::Describe(Members<SlotTracks>& members) {
  members("piece", &SlotTracks::piece);
  members("color", &SlotTracks::color);
  members("alpha", &SlotTracks::alpha);
}

void SkeletonData::Animation::Describe(Members<Animation>& members) {
  members("length", &Animation::length);
  members("bones", &Animation::bones);
  members("slots", &Animation::slots);
  members("events", &Animation::events);
}

float SkeletonData::Duration(const std::string& animation) const {
  const Animation* found = animations.Find(animation);
  // An unknown animation counts as having no length.
  return found ? found->length : 0;
}

const SkeletonData::Piece* SkeletonData::FindPiece(const std::string& skin, const std::string& piece) const {
  // A skin needs to hold just the pieces in which it differs, since the rest come from "default".
  // An unknown skin falls back in the same way.
  for (const std::string& name : {skin, std::string("default")}) {
    const Skin* pieces = skins.Find(name);
    const Piece* found = pieces ? pieces->Find(piece) : nullptr;
    if (found) return found;
  }
  return nullptr;
}

const Sprite* SkeletonData::PictureOf(const Piece& piece) const {
  // The mark is set before the search and stays set, so a missing picture is sought and warned
  // about once, and later calls give null at once.
  if (!std::exchange(piece.sought, true) && !piece.picture.empty()) {
    // The folder "hero" and the picture "arm" give "hero/arm"; without a folder the picture is the
    // whole name.
    const std::string place = folder.empty() ? piece.picture : folder + "/" + piece.picture;
    piece.sprite = dynamic_cast<Sprite*>(AssetStore::Get().FindNamed(place, AssetStore::Type<Sprite>()));
    if (!piece.sprite) Log::Warning("The skeleton " + name + " lacks its picture " + place);
  }
  return piece.sprite.Get();
}

namespace {

// The place of a name in a dictionary's order.
template <class Map>
int PlaceOf(const Map& map, const std::string& name, const char* what) {
  // The index counts in the present order of the dictionary, so it holds only as long as no entry
  // is put in or taken out before it.
  const int place = map.IndexOf(name);
  if (place < 0) throw ReadError("there is no " + std::string(what) + " \"" + name + "\"");
  return place;
}

void CheckWidth(const Track& track, const char* name, std::initializer_list<int> widths) {
  // An empty track means that the animation leaves this property alone, so its width doesn't
  // matter.
  if (track.IsEmpty() || std::find(widths.begin(), widths.end(), track.Width()) != widths.end()) return;
  throw ReadError(std::string("\"") + name + "\" has the wrong count of numbers");
}

// The other's entries come first, with one's own in place of those of the same name.
template <class Map>
void PutBefore(Map& own, Map others) {
  // The other map comes as a copy, so the skeleton it belongs to stays unchanged. With a and b
  // there and b and c here, the result is a, b, c with b from here.
  for (auto& [name, entry] : own) others.Set(name, std::move(entry));
  own = std::move(others);
}

// Takes the last key for the latest, which needs the keys in rising order.
float LastTime(const List<TimedText>& keys) { return keys.empty() ? 0 : keys.back().time; }

}  // namespace

void SkeletonData::TakeOver(const SkeletonData& other) {
  if (folder.empty()) folder = other.folder;
  // Bones taken over stand first, so one's own bones can name them as parents and still meet the
  // order that OnRead demands.
  PutBefore(bones, other.bones);
  PutBefore(slots, other.slots);
  // An animation of the same name is replaced as a whole, while the skins below are merged piece
  // by piece.
  PutBefore(animations, other.animations);
  for (const auto& [name, pieces] : other.skins) {
    if (Skin* own = skins.Find(name)) {
      PutBefore(*own, pieces);
    } else {
      skins.Set(name, pieces);
    }
  }
}

void SkeletonData::OnRead() {
  // This has to come before any index is worked out, because it changes the order of the
  // dictionaries.
  if (like) TakeOver(*like);
  int index = 0;
  for (auto& [name, bone] : bones) {
    engine::ReadInside("bones." + name, [&] {
      if (!bone.parent.empty()) bone.parentIndex = PlaceOf(bones, bone.parent, "bone");
      // The bone at index 2 may have 0 or 1 as its parent, but not itself or a later one. This
      // rules out circles and lets a single pass in order meet each parent before its children.
      if (bone.parentIndex >= index) throw ReadError("the parent \"" + bone.parent + "\" must stand before it");
    });
    index++;
  }
  for (auto& [name, slot] : slots) {
    engine::ReadInside("slots." + name, [&] {
      // A slot that names no bone belongs to the bone of its own name, and one that sets no piece
      // shows the piece of its own name.
      slot.boneIndex = PlaceOf(bones, slot.bone.value_or(name), "bone");
      if (!slot.piece) slot.piece = name;
    });
  }
  for (auto& [name, animation] : animations) {
    engine::ReadInside("animations." + name, [&] { Connect(animation); });
  }
}

// Needs the final bones and slots, since the tracks store indices into them. A track for a name
// that is not there throws.
void SkeletonData::Connect(Animation& animation) {
  float last = LastTime(animation.events);
  for (auto& [name, tracks] : animation.bones) {
    engine::ReadInside(name, [&] {
      tracks.index = PlaceOf(bones, name, "bone");
      CheckWidth(tracks.move, "move", {2});
      CheckWidth(tracks.turn, "turn", {1});
      // A scale may have one number or one for each of two directions; the other tracks have a
      // fixed count.
      CheckWidth(tracks.scale, "scale", {1, 2});
    });
    last = std::max({last, tracks.move.Length(), tracks.turn.Length(), tracks.scale.Length()});
  }
  for (auto& [name, tracks] : animation.slots) {
    engine::ReadInside(name, [&] {
      tracks.index = PlaceOf(slots, name, "slot");
      CheckWidth(tracks.color, "color", {4});
      CheckWidth(tracks.alpha, "alpha", {1});
    });
    last = std::max({last, LastTime(tracks.piece), tracks.color.Length(), tracks.alpha.Length()});
  }
  // A length that is given stays, even if keys lie beyond it. Otherwise the latest key decides: a
  // move up to 1.2, a piece at 1.5 and an event at 0.8 give 1.5.
  if (animation.length <= 0) animation.length = last;
}
