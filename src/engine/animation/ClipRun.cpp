/*
 * Binds the keys of a clip to an object and those below it and plays them. The constructor turns
 * each path and property that can be bound into a channel, a pair of functions of which one shows
 * a moment and the other remembers the present state. Advance moves the time on, shows the
 * channels and then calls the events that the step passed. TakeOver has to come before a clip's
 * first Advance, because it remembers the values it finds. The channels refer to tracks inside the
 * clip, so the clip must outlive the run.
 */
#include "engine/animation/ClipRun.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/picture/Graphic.h"

namespace engine {
namespace {

constexpr double tolerance = 1e-6;

// What a clip can change of an object itself, as up to four numbers.
struct Property {
  const char* name;
  int fewest, most;                                     // numbers in a key
  int (*get)(const GameObject& object, float* values);  // gives their count, with which `set` puts them back
  void (*set)(GameObject& object, const float* values, int count);
};

// Copies x, y and z in one go, which needs them to lie side by side in that order, and gives the
// count that `get` has to return.
int Put(Vector3 v, float* values) { return std::copy_n(&v.x, 3, values), 3; }

const Property properties[] = {
    {"position", 2, 3,
     [](const GameObject& object, float* v) {
       return Put(object.IsRect() ? object.AnchoredPosition3D() : object.LocalPosition(), v);
     },
     [](GameObject& object, const float* v, int count) {
       // With two numbers z comes from the object's local position, so flat keys leave its depth
       // alone.
       const Vector3 position{v[0], v[1], count == 3 ? v[2] : object.LocalPosition().z};
       if (object.IsRect()) {
         object.SetAnchoredPosition3D(position);
       } else {
         object.SetLocalPosition(position);
       }
     }},
    {"turn", 1, 3,
     [](const GameObject& object, float* v) {
       const Quaternion turn = object.LocalRotation();
       return std::copy_n(&turn.x, 4, v), 4;
     },
     [](GameObject& object, const float* v, int count) {
       // Keys have at most three numbers here, so four can only come from `get`: the remembered
       // rotation goes back as a quaternion without a detour through angles. A single number turns
       // about z.
       if (count == 4) return object.SetLocalRotation({v[0], v[1], v[2], v[3]});
       object.SetLocalEuler(count == 3 ? Vector3{v[0], v[1], v[2]} : Vector3{0, 0, v[0]});
     }},
    {"scale", 1, 3, [](const GameObject& object, float* v) { return Put(object.LocalScale(), v); },
     [](GameObject& object, const float* v, int count) {
       // One number counts for x and y alike and z is 1 unless given: 2 becomes (2, 2, 1), and 2,
       // 3 becomes (2, 3, 1).
       object.SetLocalScale({v[0], v[count > 1 ? 1 : 0], count == 3 ? v[2] : 1});
     }},
    {"active", 1, 1, [](const GameObject& object, float* v) { return *v = object.IsActive(), 1; },
     [](GameObject& object, const float* v, int) { object.SetActive(*v != 0); }},
    {"alpha", 1, 1, [](const GameObject& object, float* v) { return *v = object.Get<Graphic>()->color.a, 1; },
     [](GameObject& object, const float* v, int) { object.Get<Graphic>()->color.a = *v; }},
};

// These names go before the fields of components. A field that one of them hides can still be
// reached as "Class.name", since the dot keeps it from matching here. Null sends Bind on to
// FindField.
const Property* FindProperty(const GameObject& object, const std::string& name) {
  if (name == "alpha" && !object.Get<Graphic>()) return nullptr;  // a group has a field of that name
  const auto found =
      std::find_if(std::begin(properties), std::end(properties), [&](const auto& p) { return p.name == name; });
  return found == std::end(properties) ? nullptr : found;
}

// Fields of these types run from key to key.
struct NumberType {
  const std::type_info& type;
  int count;
  void (*set)(void* field, const float* values);
};

// Takes T for a plain run of floats. Its size in floats has to agree with the count in the table
// below, since ShowNumbers checks the track against that count alone.
template <class T>
void SetFloats(void* field, const float* values) {
  constexpr size_t size = sizeof(T);
  std::copy_n(values, size / sizeof(float), static_cast<float*>(field));
}

const NumberType numberTypes[] = {
    {typeid(float), 1, SetFloats<float>},
    {typeid(Vector2), 2, SetFloats<Vector2>},
    {typeid(Vector3), 3, SetFloats<Vector3>},
    {typeid(Color), 4, SetFloats<Color>},
    {typeid(int), 1, [](void* field, const float* values) { *static_cast<int*>(field) = RoundToInt(*values); }},
    {typeid(bool), 1, [](void* field, const float* values) { *static_cast<bool*>(field) = *values != 0; }},
};

// A component's field, found by its name or by "Class.name".
struct Field {
  Ref<Component> component;
  const MemberInfo* member = nullptr;
  // The cast leads to the start of the whole object, whatever base the pointer has, and that is
  // where `at` counts from. The place is asked for anew at each use, and null means that there is
  // nothing to write to.
  void* Place() const { return component ? member->at(dynamic_cast<void*>(component.Get())) : nullptr; }
};

// The first component with a fitting field wins, in the order of the components. "Door.speed" is
// cut at the dot: the class must be exactly "Door" and the field is "speed". Without a dot any
// class will do.
Field FindField(const GameObject& object, const std::string& name) {
  const size_t dot = name.find('.');
  for (Component* component : object.Components()) {
    const TypeInfo* type = TypeInfo::Find(typeid(*component));
    if (dot != std::string::npos && type->name != name.substr(0, dot)) continue;
    const MemberInfo* member = type->FindMember(name.substr(dot == std::string::npos ? 0 : dot + 1));
    if (member && member->at) return {component, member};
  }
  throw ReadError("there is no such field");
}

// Picks the setter by the field's exact type once, so that showing needs no search. The track is
// kept by reference, and its width must equal the type's count, which also keeps it within the
// four values below.
std::function<void(float)> ShowNumbers(const Field& field, const Track& track) {
  for (const NumberType& number : numberTypes) {
    if (number.type != field.member->type->Type()) continue;
    if (number.count != track.Width()) throw ReadError("the keys have the wrong count of numbers");
    return [field, &number, &track](float time) {
      float values[4];
      track.At(time, values);
      if (void* place = field.Place()) number.set(place, values);
    };
  }
  throw ReadError("the field is no number");
}

// Values that can't be blended are read into the field's own type once, here, so a bad one throws
// while binding and not while playing. Copies of the returned function share them.
std::function<void(float)> ShowValues(const Field& field, const Clip::Keys& keys) {
  const ValueType& type = *field.member->type;
  std::vector<std::pair<float, std::shared_ptr<void>>> values;
  AssetScope scope;
  for (const auto& [time, value] : keys.values) {
    values.emplace_back(time, type.Make());
    type.Read(values.back().second.get(), value, scope);
  }
  return [field, &type, values](float time) {
    // Finds the last key that is not later than the time, which needs the keys in rising order.
    // With keys at 0, 1 and 2, a time of 1.5 finds the one at 2 and steps back to the one at 1.
    // Before the first key the field stays as it is.
    const auto next = std::find_if(values.begin(), values.end(), [&](const auto& key) { return key.first > time; });
    void* place = field.Place();
    if (place && next != values.begin()) type.Copy(place, std::prev(next)->second.get());
  };
}

}  // namespace

ClipRun::ClipRun(const Clip& clip, GameObject& root) : clip(clip), root(&root) {
  for (const auto& [path, changes] : clip.keys) {
    GameObject* object = path == "." ? &root : root.Find(path).Get();
    for (const auto& [property, keys] : changes) {
      try {
        if (!object) throw ReadError("there is no such object");
        // Bind throws before anything is added, so a failure leaves no half-made channel and the
        // remaining properties are still bound.
        channels.push_back(Bind(*object, property, keys));
        // TakeOver compares clips by this name, for example "Arm:turn".
        channels.back().name = path + ":" + property;
        // A clip that switches its own object off means it.
        if (object == &root && property == "active") channels.back().remember = [] { return [] {}; };
      } catch (const std::exception& error) {
        Log::Warning("A clip of " + root.Path() + " leaves out \"" + property + "\" of \"" + path +
                     "\": " + error.what());
      }
    }
  }
}

ClipRun::Channel ClipRun::Bind(GameObject& object, const std::string& name, const Clip::Keys& keys) {
  // Both functions outlast this call, so they hold a Ref and test it before each use.
  const Ref<GameObject> target = &object;
  if (const Property* property = FindProperty(object, name)) {
    const Track& track = keys.track;
    // Besides fitting the property, this keeps the track within the four numbers that the function
    // below has room for.
    if (track.Width() < property->fewest || track.Width() > property->most) {
      throw ReadError("the keys have the wrong count of numbers");
    }
    return {[target, property, &track](float time) {
              float values[4];
              track.At(time, values);
              if (target) property->set(*target, values, track.Width());
            },
            [target, property]() -> std::function<void()> {
              std::array<float, 4> values{};
              const int count = target ? property->get(*target, values.data()) : 0;
              // A count of 0 marks that there was no object to ask, and then putting back does
              // nothing.
              return [target, property, values, count] {
                if (target && count > 0) property->set(*target, values.data(), count);
              };
            }};
  }
  const Field field = FindField(object, name);
  return {keys.values.empty() ? ShowNumbers(field, keys.track) : ShowValues(field, keys),
          [field]() -> std::function<void()> {
            const ValueType& type = *field.member->type;
            const std::shared_ptr<void> value = type.Make();
            if (const void* place = field.Place()) type.Copy(value.get(), place);
            return [field, &type, value] {
              if (void* place = field.Place()) type.Copy(place, value.get());
            };
          }};
}

// The raised count tells a CallEvents that is still running that its step is out of date.
void ClipRun::Begin() {
  time = 0;
  passedEnd = false;
  begins++;
}

void ClipRun::Advance(double seconds) {
  if (HasEnded()) return;
  const double from = time;
  time += seconds;
  // Sums of small steps fall a little short: ten times 0.1 gives slightly less than 1, which must
  // still end a clip of length 1.
  const bool ends = time >= clip.length - tolerance;
  if (ends) {
    passedEnd = true;
    // A loop keeps what goes beyond its end: length 2 and time 4.5 give 0.5. The tolerance is
    // added before fmod so that a time just short of the end becomes about 0 and not nearly a
    // whole round; max removes the tiny negative rest. A length of 0 must not reach fmod.
    time = clip.loop && clip.length > 0 ? std::max(std::fmod(time + tolerance, clip.length) - tolerance, 0.0)
                                        : clip.length;
  }
  const double now = time;
  for (const Channel& channel : channels) channel.show(static_cast<float>(now));
  // The channels come first, so events meet the object as it is at the new time. CallEvents leaves
  // out its upper bound, hence the extra 1, which lets an event exactly at the end be called. In a
  // loop of length 2, a step from 1.8 to 2.3 calls from 1.8 to the end and then from 0 to 0.3.
  if (!CallEvents(from, ends ? clip.length + 1 : now)) return;
  if (ends && clip.loop) CallEvents(0, now);
}

void ClipRun::TakeOver(Before& before) const {
  const auto changes = [&](const std::string& name) {
    return std::any_of(channels.begin(), channels.end(), [&](const Channel& channel) { return channel.name == name; });
  };
  // Putting back comes before remembering, because two clips may name one field differently, as
  // "speed" and "Door.speed"; the second must remember the restored value.
  for (auto one = before.begin(); one != before.end();) {
    if (changes(one->first)) {
      ++one;
    } else {
      one->second();
      one = before.erase(one);
    }
  }
  for (const Channel& channel : channels) {
    // What is already remembered stays, so it is the state before the first clip and not one that
    // a clip has left midway.
    if (!before.contains(channel.name)) before[channel.name] = channel.remember();
  }
}

void ClipRun::PutBack(Before& before) {
  // The map is emptied before the functions run, so a second call finds nothing to put back.
  for (const auto& [name, back] : std::exchange(before, {})) back();
}

static void Call(Component& component, const OperationInfo& operation, const Json& argument) {
  std::shared_ptr<void> value;
  // An operation without an argument gets null. One with an argument but none in the clip gets the
  // value as Make creates it.
  if (operation.argument) {
    value = operation.argument->Make();
    if (!argument.IsNull()) operation.argument->Read(value.get(), argument, ReadScope::None());
  }
  operation.call(dynamic_cast<void*>(&component), value.get());
}

bool ClipRun::CallEvents(double from, double to) {
  const int begin = begins;
  for (const Clip::Event& event : clip.events) {
    // The start counts and the end doesn't, so neighbouring steps share no event: one at 0.5
    // belongs to the step from 0.5 on, not to the one up to it.
    if (event.time < from || event.time >= to) continue;
    bool called = false;
    // An operation may destroy components that are still to come, so each is tested again when its
    // turn comes.
    for (const Ref<Component>& component : root->GetAll<Component>()) {
      const Component* found = component.Get();
      const auto* type = found ? TypeInfo::Find(typeid(*found)) : nullptr;
      const OperationInfo* operation = type ? type->FindOperation(event.operation) : nullptr;
      if (!operation) continue;
      called = true;
      Call(*component, *operation, event.argument);
    }
    if (begin != begins || !root) return false;
    if (!called) Log::Warning("A clip calls " + event.operation + ", which " + root->Path() + " doesn't have");
  }
  return true;
}

}  // namespace engine
