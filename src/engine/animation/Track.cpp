/*
 * Reads, writes and evaluates keys that change numbers over time, and reads and writes timed
 * texts. Codec<Track>::Read secures what At relies on: times that don't fall, so that it can
 * search by halves, and one width for all keys, so that two neighbours can be mixed number by
 * number.
 */
#include "engine/animation/Track.h"

#include <algorithm>

void Track::At(float time, float* values) const {
  const auto next =
      std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
  const Key& to = next == keys.end() ? keys.back() : *next;
  const Key& from = next == keys.begin() ? to : *std::prev(next);
  // Before the first key and after the last, both ends are the same key and the share is 1.
  // Between [0, 0] and [1, 6], time 0.5 gives a share of 0.5 with InOutSine and so 3.
  const float share = to.time > from.time ? Ease(to.easing, (time - from.time) / (to.time - from.time)) : 1;
  // An easing that swings below 0 is cut there; one that shoots beyond 1 isn't.
  for (int i = 0; i < width; i++) values[i] = from.values[i] + (to.values[i] - from.values[i]) * std::max(share, 0.0f);
}

float Track::At(float time) const {
  float values[4];
  At(time, values);
  return values[0];
}

Color Track::ColorAt(float time) const {
  Color color;
  // Written straight into r, g, b and a; a track of three numbers leaves the alpha at its default.
  if (!keys.empty()) At(time, &color.r);
  return color;
}

static Track::Key ReadKey(const Json& from, int& width) {
  const Json::Array& parts = from.Items();
  if (parts.size() < 2) throw ReadError("a time and at least one number were expected");
  Track::Key key;
  key.time = static_cast<float>(parts[0].AsDouble());
  size_t next = 1;
  width = 0;
  if (parts[1].IsText() && parts[1].AsText().starts_with('#')) {
    const Color color = engine::ReadColor(parts[next++]);
    std::copy_n(&color.r, width = 4, key.values);
  }
  if (parts[1].IsBool()) {
    key.values[width++] = parts[next++].AsBool() ? 1 : 0;
    // A switch has nothing between off and on; an easing named after it still replaces this.
    key.easing = Easing::Hold;
  }
  while (next < parts.size() && parts[next].IsNumber() && width < 4) {
    key.values[width++] = static_cast<float>(parts[next++].AsDouble());
  }
  if (next < parts.size()) {
    const auto easing = EnumFromName<Easing>(parts[next].AsText());
    if (!easing) throw ReadError("\"" + parts[next].AsText() + "\" is no easing");
    key.easing = *easing;
    next++;
  }
  if (width == 0 || next < parts.size()) throw ReadError("[time, up to four numbers or a colour, easing] was expected");
  return key;
}

void Codec<Track>::Read(Track& track, const Json& from, ReadScope&) {
  track.keys.clear();
  track.width = 0;
  size_t index = 0;
  for (const Json& item : from.Items()) {
    engine::ReadInside(index++, [&] {
      int width = 0;
      const Track::Key key = ReadKey(item, width);
      if (track.width != 0 && track.width != width) throw ReadError("all keys of a track have as many numbers");
      // Equal times are allowed and make a jump: of [1, 0] and [1, 5], time 1 takes the 5.
      if (!track.keys.empty() && key.time < track.keys.back().time) throw ReadError("keys must rise in time");
      track.width = width;
      track.keys.push_back(key);
    });
  }
}

void Codec<Track>::Write(const Track& track, Json& to, const WriteRules&) {
  Json::Array keys;
  for (const Track::Key& key : track.keys) {
    Json::Array parts{key.time};
    for (int i = 0; i < track.width; i++) parts.push_back(key.values[i]);
    // Written even when it is the default. A colour comes back as four numbers, which ReadKey
    // takes as well.
    parts.push_back(EnumName(key.easing));
    keys.push_back(std::move(parts));
  }
  to = std::move(keys);
}

void Codec<TimedText>::Read(TimedText& key, const Json& from, ReadScope&) {
  if (from.Items().size() != 2) throw ReadError("a time and a text were expected");
  key.time = static_cast<float>(from.Items()[0].AsDouble());
  key.text = from.Items()[1].AsText();
}

void Codec<TimedText>::Write(const TimedText& key, Json& to, const WriteRules&) {
  to = Json::Array{key.time, key.text};
}
