/*
 * Keeps one registered component for each type of lasting manager and guides it from creation to
 * quitting. A manager registers itself through Register when it is created; Instance comes to
 * FindOrMake only while nothing is registered. Quit sets a flag for the type, after which no new
 * instance is looked for or made. Saving happens on pause and on quit, and both depend on CanSave.
 */
#include "core/QivSingleton.h"

#include "core/helpers/QivStringLib.h"

namespace qiv {

std::string ManagerName(const std::type_info& type) {
  const std::string name = engine::TypeName(type);
  // A type named QivLog would become Qiv.QivLog, while a name without the prefix stays as it is.
  return name.starts_with("Qiv") ? "Qiv." + name : name;
}

Registration::Registration() = default;
Registration::~Registration() = default;

void Registration::Set(Ref<Component> instance) {
  // Setting the same component again adds no entry, so the list grows only when the registered one
  // changes.
  if (Get() == instance) return;
  // Old registrations stay until the end, because another thread may be reading one.
  current.store(all.emplace_back(std::make_unique<Ref<Component>>(instance)).get(), std::memory_order_release);
}

void Manager::Pause(bool paused) {
  // Only the pause is held back by CanSave; coming back still reaches RefreshPause.
  if (paused && !QivSingletonBase::CanSave) return;
  if (paused) {
    Save();
  } else {
    RefreshPause();
  }
}

Ref<Component> LastingManager::FindOrMake(Registration& registration, const Kind& kind) {
  const std::string name = ManagerName(kind.type);
  if (registration.applicationIsQuitting) {
    QivLog::Error(name + (kind.add ? " [Qiv.Singleton]" : " [Qiv.QivSingletonSafe]") +
                  " is already destroyed. Returning null. Please check HasInstance first before accessing instance " +
                  "in destructor.");
    return nullptr;
  }
  const std::lock_guard lock(registration.lock);
  // Instance reads the registration without the lock, so another thread may have filled it while
  // this one waited. A type made on demand then keeps that instance instead of searching again.
  if (!kind.add || !registration.Get()) registration.Set(kind.find());
  const Ref<Component> found = registration.Get();
  // The flag is read again because quitting may have begun since the first check; the result may
  // then be null, but no object is made.
  if (found || registration.applicationIsQuitting) return found;
  if (!kind.add) {
    QivLog::Error("[QivSingletonSafe] Please initialized the instance of " + name +
                  " by dragging prefab in first scene. Child class must call base Awake, OnDestroy and " +
                  "onApplicationQuit");
    return nullptr;
  }
  GameObject* object = GameObject::Create(name + " [Qiv.Singleton]");
  // Does nothing when Register has already set this same component.
  registration.Set(kind.add(*object));
  QivLog::Dbg(name + " [Qiv.Singleton] instance created.");
  object->SurviveSceneLoads();
  return registration.Get();
}

// Once the type is quitting this is false, even though Instance may still return the registered
// component.
bool LastingManager::IsRegistered(Registration& registration, const Kind& kind) {
  if (!registration.applicationIsQuitting) return static_cast<bool>(registration.Get());
  QivLog::Dbg(ManagerName(kind.type) + (kind.add ? " [Qiv.Singleton]" : " [Qiv.QivSingletonSafe]") +
              " is already destroyed. Returning false in hasinstance.");
  return false;
}

void LastingManager::Register(Registration& registration, const Kind& kind, Component& self) {
  GameObject& object = *self.gameObject;
  if (const Ref<Component> other = registration.Get(); other && other.Get() != &self) {
    if (kind.add) {
      QivLog::Dbg(ManagerName(kind.type) + " [Qiv.Singleton] Destroying double instance: " + object.Name());
    } else {
      QivLog::Warn(ManagerName(kind.type) + " [Qiv.SingletonSafe] Destroying double instance.");
    }
    // The whole game object goes, along with its other components, and the earlier instance keeps
    // its registration.
    object.Destroy();
  } else {
    registration.Set(&self);
    if (kind.add && object.Parent()) {
      QivLog::Warn(" I am singleton with parent: " + QivStringLib::GetPath(self.gameObject, true));
    }
    object.SurviveSceneLoads();
  }
  Init();
}

void LastingManager::Quit(Registration& registration, const Kind& kind) {
  QivLog::Dbg(ManagerName(kind.type) + (kind.add ? " [Qiv.Singleton]" : " [Qiv.SingletonSafe]") +
              " instance is OnApplicationQuit.");
  // A second call stops here, so AppIsQuiting and Save run at most once per type.
  if (registration.applicationIsQuitting) return;
  AppIsQuiting();
  // Set after AppIsQuiting, so that hook can still find or make an instance. During Save,
  // FindOrMake already returns null for this type.
  registration.applicationIsQuitting = true;
  if (QivSingletonBase::CanSave) Save();
}

}  // namespace qiv
