#pragma once

#include <functional>
#include <memory>
#include <mutex>

#include "engine/base/Lists.h"
#include "engine/base/ProcessState.h"
#include "engine/base/Threads.h"

// The present provider of one outside service, seen through the interface that the game knows:
//   Service<Links>::Get()->Open(address);
// The stand-in that is registered for the interface provides it until a test puts something else in its place.
template <class Interface>
class Service {
 public:
  // None when this device lacks the service; the use of none throws. Safe from any thread.
  static Shared<Interface> Get() {
    Present& now = *present;
    const std::lock_guard lock(now.guard);
    if (!now.isChosen) {
      if (make) now.provider = make();
      now.isChosen = true;  // one that fails to come is tried again
    }
    return now.provider;
  }
  static bool IsPresent() { return Get() != nullptr; }

  // The provider as the class that it is, for tests that tell a stand-in what to answer; none when it is another.
  template <class Provider>
  static Shared<Provider> As() {
    return std::dynamic_pointer_cast<Provider>(Get());
  }

  // Until the end of the game; none takes the service away.
  static void Replace(Shared<Interface> provider) {
    Present& now = *present;
    const std::lock_guard lock(now.guard);
    now.isChosen = true;
    now.provider.swap(provider);  // the old one goes after the lock
  }

  static inline Shared<Interface> (*make)() = nullptr;

 private:
  struct Present {
    std::recursive_mutex guard;
    Shared<Interface> provider;
    bool isChosen = false;
  };
  static inline Static<Present> present;
};

// Makes a stand-in the provider of its interface: STAND_IN(Links, LocalLinks) at the top of its .cpp.
#define STAND_IN(Interface, Provider)                 \
  [[maybe_unused]] static const auto make##Provider = \
      Service<Interface>::make = [] { return Shared<Interface>(std::make_shared<Provider>()); }

// For services that answer on any thread: the step runs on the main one.
template <class... Args>
auto OnMain(void (*step)(Args...)) {
  return [step](const std::decay_t<Args>&... args) { Threads::OnMain([=] { step(args...); }); };
}
