/*
 * Turns the text of a binding into a call. Read resolves object, operation and fixed argument
 * once, so Run only has to call; CopyFrom gives a copy its own argument.
 */
#include "engine/world/WidgetEvent.h"

#include "engine/base/Log.h"
#include "engine/base/TypeName.h"
#include "engine/world/GameObject.h"

namespace engine {

// Operations of objects themselves, such as SetActive, can be bound too.
static const TypeInfo& objects = TypeOf<GameObject>();

void BoundCall::Read(const Json& from, ReadScope& scope, const std::type_info* eventArgument) {
  text = from.AsText();
  const size_t open = text.find('(');
  const std::string name = text.substr(0, open);
  // The last dot before the bracket separates the operation, so the path may contain dots itself.
  const size_t dot = name.rfind('.');
  if (dot == std::string::npos) throw ReadError("\"" + text + "\" names no operation (Component.Operation)");
  Object* named = scope.Find(
      name.substr(0, dot), [](Object*) { return true; }, typeid(Object));
  // Sets target and operation as it searches, so both belong to the match when it succeeds.
  const auto find = [&](Object* on) {
    target = on;
    operation = TypeInfo::Find(typeid(*on))->FindOperation(name.substr(dot + 1));
    return operation != nullptr;
  };
  const auto* object = dynamic_cast<GameObject*>(named);
  // The named object is tried first, then its components in order; the first with the operation
  // wins.
  if (!find(named) && !(object && std::ranges::any_of(object->Components(), find))) {
    throw ReadError("there is no operation " + name.substr(dot + 1) + " in \"" + text + "\"");
  }
  argument.reset();
  if (open != std::string::npos && text.back() == ')') {
    if (!operation->argument) throw ReadError("\"" + text + "\" takes no argument");
    argument = operation->argument->Make();
    operation->argument->Read(argument.get(), Json::Parse(text.substr(open + 1, text.size() - open - 2)), scope);
  } else if (operation->argument && (!eventArgument || *eventArgument != operation->argument->Type())) {
    // The types have to be identical: an event's int does not serve a float parameter.
    throw ReadError("\"" + text + "\" needs an argument");
  }
}

void BoundCall::CopyFrom(const BoundCall& other) {
  *this = other;
  Codec<Ref<Object>>::Copy(target, other.target);
  if (!other.argument) return;
  // The assignment above shares the argument's pointer, so a fresh one is made here to keep the
  // copies independent.
  argument = operation->argument->Make();
  operation->argument->Copy(argument.get(), other.argument.get());
}

void BoundCall::Run(const void* eventArgument) const {
  // Does nothing once the target is gone. The cast gives the address of the whole object, matching
  // the lookup by its dynamic type in Read.
  if (target) operation->call(dynamic_cast<void*>(target.Get()), argument ? argument.get() : eventArgument);
}

}  // namespace engine
