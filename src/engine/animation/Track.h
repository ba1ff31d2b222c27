#pragma once

#include <string>
#include <vector>

#include "engine/base/Easing.h"
#include "engine/records/Codec.h"
#include "engine/records/Members.h"

// Up to four numbers that change over time. In files a list of keys such as [0.5, 30] or [0.5, 1.2, 0.8, "OutBack"]:
// the time, the numbers or a colour, and how the value gets there from the key before ("InOutSine" when nothing is
// said, "Hold" stays until the time has come).
class Track {
 public:
  struct Key {
    float time = 0;
    float values[4] = {};
    Easing easing = Easing::InOutSine;
  };

  bool IsEmpty() const { return keys.empty(); }
  int Width() const { return width; }
  float Length() const { return keys.empty() ? 0 : keys.back().time; }
  // Flat before the first key and after the last; there must be one.
  void At(float time, float* values) const;
  float At(float time) const;
  Color ColorAt(float time) const;  // white without keys

 private:
  friend struct Codec<Track>;
  std::vector<Key> keys;
  int width = 0;
};

template <>
struct Codec<Track> {
  static void Write(const Track& track, Json& to, const WriteRules& rules);
  static void Read(Track& track, const Json& from, ReadScope& scope);
};

// A text that holds from its time on, or an event at that time: [0.5, "closed"].
struct TimedText {
  float time = 0;
  std::string text;
};

template <>
struct Codec<TimedText> {
  static void Write(const TimedText& key, Json& to, const WriteRules& rules);
  static void Read(TimedText& key, const Json& from, ReadScope& scope);
};
