/*
 * Reads and writes animation clips as data and checks a whole clip set once it is read. Keys are
 * stored in one of two forms, chosen by their first value: a track that runs from key to key, or a
 * list of values that switch at their times. OnRead then fills in a missing start and missing
 * lengths and refuses names without a clip, so that Animator can look up states by name without
 * checking again.
 */
#include "engine/animation/Clip.h"

#include <algorithm>

void Clip::Describe(Members<Clip>& members) {
  members("length", &Clip::length);
  members("loop", &Clip::loop);
  members("keys", &Clip::keys);
  members("events", &Clip::events);
}

DATA_ASSET(ClipSet) {
  members("start", &ClipSet::start);
  members("clips", &ClipSet::clips);
  members("exits", &ClipSet::exits);
}

void ClipSet::State::Describe(Members<State>& members) {
  members.Inherit<Clip>();
  members("speed", &State::speed);
  members("exits", &State::exits);
}

void ClipSet::Exit::Describe(Members<Exit>& members) {
  members("to", &Exit::to);
  members("on", &Exit::on);
  members("when", &Exit::when);
  members("atEnd", &Exit::atEnd);
}

static bool RunsFromKeyToKey(const Json& value) {
  // A text beginning with '#' is a colour and can be blended; other texts, such as "@shine1",
  // can't.
  return value.IsNumber() || value.IsBool() || (value.IsText() && value.AsText().starts_with('#'));
}

void Codec<Clip::Keys>::Read(Clip::Keys& keys, const Json& from, ReadScope& scope) {
  keys = {};
  if (from.Items().empty()) throw ReadError("there must be at least one key");
  const Json::Array& first = from.Items().front().Items();
  // The first key decides for all: [[0, 0, 0], [1, 0, 40]] goes to the track, [[0, "@shine1"],
  // [0.1, "@shine2"]] to the values. A first key that is too short is left to the track's reader
  // as well.
  if (first.size() < 2 || RunsFromKeyToKey(first[1])) return Codec<Track>::Read(keys.track, from, scope);
  size_t index = 0;
  for (const Json& key : from.Items()) {
    engine::ReadInside(index++, [&] {
      if (key.Items().size() != 2) throw ReadError("a time and a value were expected");
      const float time = static_cast<float>(key.Items()[0].AsDouble());
      // Length gives the time of the key read just before, so a key that goes back in time is
      // refused.
      if (time < keys.Length()) throw ReadError("keys must rise in time");
      keys.values.emplace_back(time, key.Items()[1]);
    });
  }
}

void Codec<Clip::Keys>::Write(const Clip::Keys& keys, Json& to, const WriteRules& rules) {
  // Reading fills one form and leaves the other empty, so empty values mean that the track holds
  // the keys.
  if (keys.values.empty()) return Codec<Track>::Write(keys.track, to, rules);
  Json::Array all;
  for (const auto& [time, value] : keys.values) all.push_back(Json::Array{time, value});
  to = std::move(all);
}

void Codec<Clip::Event>::Read(Clip::Event& event, const Json& from, ReadScope&) {
  const Json::Array& parts = from.Items();
  if (parts.size() != 2 && parts.size() != 3) throw ReadError("[time, operation, argument] was expected");
  event.time = static_cast<float>(parts[0].AsDouble());
  event.operation = parts[1].AsText();
  event.argument = parts.size() == 3 ? parts[2] : Json();
}

void Codec<Clip::Event>::Write(const Clip::Event& event, Json& to, const WriteRules&) {
  Json::Array parts{event.time, event.operation};
  // A null argument is left out, and reading two parts gives null again.
  if (!event.argument.IsNull()) parts.push_back(event.argument);
  to = std::move(parts);
}

void ClipSet::OnRead() {
  const auto check = [&](const std::string& state) {
    if (!clips.Contains(state)) throw ReadError("there is no clip \"" + state + "\"");
  };
  if (clips.IsEmpty()) throw ReadError("there are no clips");
  if (start.empty()) start = clips.begin()->first;
  check(start);
  for (const Exit& exit : exits) check(exit.to);
  for (auto& [name, clip] : clips) {
    // Puts the clip's name into the error, as in "clips.Idle".
    engine::ReadInside("clips." + name, [&] {
      for (const Exit& exit : clip.exits) check(exit.to);
    });
    // A given length stays. Otherwise the latest event or key decides: with the last key at 0.4
    // and an event at 1, the clip lasts 1, so that the event is still reached.
    if (clip.length > 0) continue;
    for (const Clip::Event& event : clip.events) clip.length = std::max(clip.length, event.time);
    for (const auto& [path, properties] : clip.keys) {
      for (const auto& [property, keys] : properties) clip.length = std::max(clip.length, keys.Length());
    }
  }
}
