#pragma once

#include <string>

#include "engine/animation/Track.h"
#include "engine/assets/DataAsset.h"

// Changes over time of an object and what is below it, by path ("." is the object itself):
//   {"length": 1, "loop": true,
//    "keys": {".": {"scale": [[0, 1], [0.5, 1.1], [1, 1]]},
//             "Lid": {"position": [[0, 0, 0], [1, 0, 40]], "turn": [[0, 0], [1, 90]], "alpha": [[0, 1], [1, 0]]},
//             "Lid/Shine": {"active": [[0, false], [0.4, true]], "Image.sprite": [[0, "@shine1"], [0.1, "@shine2"]]}},
//    "events": [[1, "OnAnimationCompleted", 1]]}
// "position" (the anchored one of rectangles), "turn", "scale" and "active" are the object's, "alpha" is its graphic's;
// anything else is a field of one of its components, which may be named. Events call that operation of the components
// on the object itself.
class Clip {
 public:
  static void Describe(Members<Clip>& members);

  // Numbers and colours run from key to key, other values change at their time.
  struct Keys {
    Track track;
    std::vector<std::pair<float, Json>> values;
    float Length() const { return values.empty() ? track.Length() : values.back().first; }
  };
  struct Event {
    float time = 0;
    std::string operation;
    Json argument;
  };

  float length = 0;  // the last key's time when nothing is said
  bool loop = false;
  Dictionary<std::string, Dictionary<std::string, Keys>> keys;
  List<Event> events;
};

template <>
struct Codec<Clip::Keys> {
  static void Write(const Clip::Keys& keys, Json& to, const WriteRules& rules);
  static void Read(Clip::Keys& keys, const Json& from, ReadScope& scope);
};

template <>
struct Codec<Clip::Event> {
  static void Write(const Clip::Event& event, Json& to, const WriteRules& rules);
  static void Read(Clip::Event& event, const Json& from, ReadScope& scope);
};

// The clips that an Animator or a ClipPlayer plays by name. For an Animator each is a state with its exits:
//   {"type": "ClipSet", "start": "Idle",
//    "clips": {"Idle": {"loop": true, "exits": [{"to": "Happy", "on": "Happy"}]}, "Happy": {"exits": [{"to":
//    "Idle"}]}}, "exits": [{"to": "Die", "on": "Die"}]}
class ClipSet : public DataAsset {
 public:
  static void Describe(Members<ClipSet>& members);

  // Taken once the trigger `on` was set and all values in `when` are as given; one that names neither, or says `atEnd`,
  // waits for the end of the clip.
  struct Exit {
    static void Describe(Members<Exit>& members);
    std::string to;
    std::string on;
    Dictionary<std::string, Json> when;  // {"Show": true, "Tutorial_Index": 2}
    bool atEnd = false;
  };

  struct State : Clip {
    static void Describe(Members<State>& members);
    float speed = 1;
    List<Exit> exits;
  };

  std::string start;  // the first clip when nothing is said
  Dictionary<std::string, State> clips;
  List<Exit> exits;  // from every state; only a trigger leads from a state to itself

  void OnRead() override;
};
