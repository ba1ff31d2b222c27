/*
 * Applies the placement words of a description to an object. ReadPlacement first settles whether
 * the object is a rectangle, since that decides what "position" sets, and then takes the words in
 * its own fixed order, whatever their order in the file. The readers turn Json into numbers or
 * anchors and throw ReadError on a wrong form. SetAnchors and SetMargin look at each axis by
 * itself: it is stretched when its two anchors differ.
 */
#include "engine/assets/Placement.h"

#include <algorithm>
#include <sstream>

#include "engine/records/Codec.h"
#include "engine/ui/Canvas.h"

namespace engine {
namespace {

constexpr std::string_view plainWords[] = {"position", "rotation", "scale"};
constexpr std::string_view rectWords[] = {"anchor", "pivot", "size", "width", "height", "margin"};

std::vector<float> ReadNumberList(const Json& from, size_t least, size_t most) {
  std::vector<float> numbers;
  if (from.IsArray()) {
    for (const Json& item : from.Items()) numbers.push_back(static_cast<float>(item.AsDouble()));
  }
  // Anything but a list leaves the numbers empty and fails here too, as each caller asks for at
  // least two.
  if (numbers.size() >= least && numbers.size() <= most) return numbers;
  throw ReadError("a list of " + std::to_string(least) + (most > least ? " to " + std::to_string(most) : "") +
                  " numbers was expected");
}

// Two numbers leave z as it is.
Vector3 ReadVector(const Json& from, float z) {
  const auto numbers = ReadNumberList(from, 2, 3);
  return {numbers[0], numbers[1], numbers.size() > 2 ? numbers[2] : z};
}

struct Anchors {
  Vector2 min{0.5f, 0.5f}, max{0.5f, 0.5f};
};

Anchors ReadWords(const std::string& text) {
  Anchors anchors;
  bool stretch = false, horizontal = false, vertical = false;
  std::istringstream words(text);
  for (std::string word; words >> word;) {
    if (word == "left" || word == "right") {
      anchors.min.x = anchors.max.x = word == "left" ? 0 : 1;
      horizontal = true;
    } else if (word == "top" || word == "bottom") {
      anchors.min.y = anchors.max.y = word == "bottom" ? 0 : 1;
      vertical = true;
    } else if (word == "stretch") {
      stretch = true;
    } else if (word != "center") {
      throw ReadError("\"" + word + "\" is none of left, right, top, bottom, center and stretch");
    }
  }
  // Waits for the end of the words, so "stretch top" and "top stretch" both give min (0, 1) and
  // max (1, 1). A side that was named keeps its place; "stretch" alone fills both axes.
  if (stretch && !horizontal) anchors.min.x = 0, anchors.max.x = 1;
  if (stretch && !vertical) anchors.min.y = 0, anchors.max.y = 1;
  return anchors;
}

Anchors ReadAnchors(const Json& from) {
  if (from.IsText()) return ReadWords(from.AsText());
  const auto numbers = ReadNumberList(from, 2, 4);
  if (numbers.size() == 3) throw ReadError("two or four numbers were expected");
  // With two numbers the last two are also the first two, so [0.5, 1] gives equal corners and
  // stretches nothing.
  return {{numbers[0], numbers[1]}, {numbers[numbers.size() - 2], numbers[numbers.size() - 1]}};
}

// A side that begins to stretch fills its anchors until the file says otherwise.
void SetAnchors(GameObject& object, const Anchors& to) {
  // Position and size are read before the anchors change and written back after, so an axis that
  // doesn't begin to stretch keeps its numbers.
  const Vector2 min = object.AnchorMin(), max = object.AnchorMax();
  Vector2 position = object.AnchoredPosition(), size = object.SizeDelta();
  if (min.x == max.x && to.min.x != to.max.x) position.x = size.x = 0;
  if (min.y == max.y && to.min.y != to.max.y) position.y = size.y = 0;
  object.SetAnchors(to.min, to.max);
  object.SetAnchoredPosition(position);
  object.SetSizeDelta(size);
}

void SetMargin(GameObject& object, const Json& from) {
  float sides[4];
  if (from.IsNumber()) {
    std::fill_n(sides, 4, static_cast<float>(from.AsDouble()));
  } else {
    std::ranges::copy(ReadNumberList(from, 4, 4), sides);
  }
  const auto [left, bottom, right, top] = sides;
  Vector2 min = object.OffsetMin(), max = object.OffsetMax();
  // Right and top count inwards, hence the minus: [10, 20, 30, 40] on a fully stretched object
  // gives offsets (10, 20) and (-30, -40). An axis that isn't stretched keeps its offsets and
  // ignores its numbers.
  if (object.AnchorMin().x != object.AnchorMax().x) min.x = left, max.x = -right;
  if (object.AnchorMin().y != object.AnchorMax().y) min.y = bottom, max.y = -top;
  object.SetOffsetMin(min);
  object.SetOffsetMax(max);
}

bool IsRectangle(const GameObject& object, const Json& description) {
  if (object.IsRect() || (object.Parent() && object.Parent()->IsRect()) || object.Get<Canvas>()) return true;
  return std::ranges::any_of(rectWords, [&](std::string_view word) { return description.Find(word); });
}

}  // namespace

bool IsPlacementWord(std::string_view word) {
  return std::ranges::find(plainWords, word) != std::end(plainWords) ||
         std::ranges::find(rectWords, word) != std::end(rectWords);
}

void ReadPlacement(GameObject& object, const Json& description) {
  const auto read = [&](std::string_view word, auto apply) {
    // An absent word changes nothing, which lets a description alter just a part of an earlier
    // placement.
    if (const Json* value = description.Find(word)) ReadInside(word, [&] { apply(*value); });
  };
  const auto number = [](const Json& from) { return static_cast<float>(from.AsDouble()); };
  if (IsRectangle(object, description)) {
    if (!object.IsRect()) {
      object.MakeRect();
      // A new rectangle starts at its anchors, unless "position" or "margin" moves it below.
      object.SetAnchoredPosition({});
    }
    // Anchors come first because "margin" depends on which axes they stretch.
    read("anchor", [&](const Json& from) { SetAnchors(object, ReadAnchors(from)); });
    // A pivot is one point, so the lower corner is taken: "top" gives (0.5, 1).
    read("pivot", [&](const Json& from) { object.SetPivot(ReadAnchors(from).min); });
    read("size", [&](const Json& from) {
      const auto size = ReadNumberList(from, 2, 2);
      object.SetSizeDelta({size[0], size[1]});
    });
    // Follows "size" and so wins over it: size [50, 20] with width 100 ends as 100 by 20.
    read("width", [&](const Json& from) { object.SetSizeDelta({number(from), object.SizeDelta().y}); });
    read("height", [&](const Json& from) { object.SetSizeDelta({object.SizeDelta().x, number(from)}); });
    read("position",
         [&](const Json& from) { object.SetAnchoredPosition3D(ReadVector(from, object.LocalPosition().z)); });
    // Last, so that on a stretched axis it replaces what size and position have set.
    read("margin", [&](const Json& from) { SetMargin(object, from); });
  } else {
    read("position", [&](const Json& from) { object.SetLocalPosition(ReadVector(from, object.LocalPosition().z)); });
  }
  read("rotation", [&](const Json& from) {
    // A single number turns around z alone, and a list of two leaves z at 0.
    object.SetLocalEuler(from.IsNumber() ? Vector3{0, 0, number(from)} : ReadVector(from, 0));
  });
  read("scale", [&](const Json& from) {
    // A single number scales all three axes, while [2, 3] gives (2, 3, 1).
    object.SetLocalScale(from.IsNumber() ? Vector3{number(from), number(from), number(from)} : ReadVector(from, 1));
  });
}

}  // namespace engine
