#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/records/Members.h"
#include "engine/world/Component.h"

namespace engine {

// An operation of a component that a template has bound to an event, as
// "Panel/Toggle:SettingToggle.SetMusicEnable(true)": the object's path, the component's class, the operation and, when
// it gets one, a fixed argument.
struct BoundCall {
  std::string text;
  Ref<Object> target;
  const OperationInfo* operation = nullptr;
  std::shared_ptr<void> argument;

  void Read(const Json& from, ReadScope& scope, const std::type_info* eventArgument);
  void CopyFrom(const BoundCall& other);
  void Run(const void* eventArgument) const;
};

}  // namespace engine

// What happens on a widget: first the operations that the template binds, then the handlers that code has added.
// An operation with a parameter and no fixed argument gets the event's own.
template <class... Args>
class WidgetEvent : public Event<Args...> {
  static_assert(sizeof...(Args) <= 1);

 public:
  void Raise(Args... args) const {
    const void* argument = nullptr;
    ((argument = &args), ...);
    // A call may destroy the widget, or hide it: who listens only while it is shown has heard this tap all the same.
    const auto calls = bound;
    const auto listening = this->Snapshot();
    for (const engine::BoundCall& call : calls) call.Run(argument);
    if (!listening) return;
    for (const auto& handler : *listening) handler(args...);
  }

  std::vector<engine::BoundCall> bound;
};

// One binding as a text, or a list of them.
template <class... Args>
struct Codec<WidgetEvent<Args...>> {
  static void Write(const WidgetEvent<Args...>& event, Json& to, const WriteRules&) {
    Json::Array calls;
    for (const auto& call : event.bound) calls.push_back(call.text);
    to = std::move(calls);
  }
  static void Read(WidgetEvent<Args...>& event, const Json& from, ReadScope& scope) {
    const std::type_info* argument = nullptr;
    ((argument = &typeid(Args)), ...);
    event.bound.clear();
    const auto add = [&](const Json& call) { event.bound.emplace_back().Read(call, scope, argument); };
    if (from.IsArray()) {
      for (const Json& call : from.Items()) add(call);
    } else if (!from.IsNull()) {
      add(from);
    }
  }
  static void Copy(WidgetEvent<Args...>& to, const WidgetEvent<Args...>& from) {
    to.bound.resize(from.bound.size());
    for (size_t i = 0; i < from.bound.size(); i++) to.bound[i].CopyFrom(from.bound[i]);
  }
};
