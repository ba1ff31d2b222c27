#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "core/QivLog.h"
#include "engine/base/ProcessState.h"
#include "engine/world/Component.h"
#include "engine/world/GameObject.h"
#include "engine/world/Scenes.h"

// The base of all managers.
class QivSingletonBase : public Component {
 public:
  // Off once the player's data was wiped, so that no later pause or quit writes it back.
  static inline Static<std::atomic<bool>, true> CanSave;
};

namespace qiv {

// The name of a manager's type in objects and messages; the core library's own types carry its prefix.
std::string ManagerName(const std::type_info& type);

// The one registered manager of a type. Any thread may read it; only the main thread registers.
class Registration {
 public:
  Registration();
  ~Registration();

  Ref<Component> Get() const {
    const Ref<Component>* registered = current.load(std::memory_order_acquire);
    return registered ? *registered : Ref<Component>();
  }
  void Set(Ref<Component> instance);

  std::recursive_mutex lock;
  std::atomic<bool> applicationIsQuitting = false;

 private:
  std::atomic<const Ref<Component>*> current = nullptr;
  std::vector<std::unique_ptr<Ref<Component>>> all;
};

// What managers of all types have in common, compiled once.
class Manager {
 public:
  virtual ~Manager() = default;
  // On pause and quit, while saving is allowed.
  virtual void Save() {}
  virtual void RefreshPause() {}

 protected:
  void Pause(bool paused);
};

// One that lives for the whole run, across scene loads.
class LastingManager : public Manager {
 public:
  // Once, when the manager is made; its own Instance already answers.
  virtual void Init() {}
  virtual void AppIsQuiting() {}

 protected:
  struct Kind {
    const std::type_info& type;
    Ref<Component> (*find)();
    Ref<Component> (*add)(GameObject& object);  // none for a manager that is never made on demand
  };
  static Ref<Component> FindOrMake(Registration& registration, const Kind& kind);
  static bool IsRegistered(Registration& registration, const Kind& kind);
  void Register(Registration& registration, const Kind& kind, Component& self);
  void Quit(Registration& registration, const Kind& kind);
};

template <class T, class Base, bool isMadeOnDemand>
class LastingSingleton : public Base, public LastingManager {
 public:
  static Ref<T> Instance() {
    const Ref<Component> registered = registration->Get();
    return (registered ? registered : FindOrMake(registration, MyKind())).template As<T>();
  }
  static bool HasInstance() { return IsRegistered(registration, MyKind()); }

 protected:
  void OnCreated() override { Register(registration, MyKind(), *this); }
  void OnPaused(bool paused) override { Pause(paused); }
  void OnQuitting() override { Quit(registration, MyKind()); }

  static Kind MyKind() {
    Kind kind{typeid(T), [] { return Ref<Component>(Scenes::FindFirst<T>()); }, nullptr};
    if constexpr (isMadeOnDemand) kind.add = [](GameObject& object) { return Ref<Component>(object.Add<T>()); };
    return kind;
  }
  static inline Static<Registration> registration;
};

// What QivSingleton and QivSingletonUpdater share.
template <class T, class Base>
class CreatedSingleton : public LastingSingleton<T, Base, true> {
 public:
  bool IsMe() const { return this->registration->Get().Get() == this; }
};

}  // namespace qiv

// A manager that is made on first use and lives for the whole run, across scene loads.
template <class T>
class QivSingleton : public qiv::CreatedSingleton<T, QivSingletonBase> {
 public:
  bool IsPaused = false;

 protected:
  void OnPaused(bool paused) override {
    IsPaused = paused;
    qiv::CreatedSingleton<T, QivSingletonBase>::OnPaused(paused);
  }
};

// A manager that is placed in the first scene and never made on demand.
template <class T>
class QivSingletonSafe : public qiv::LastingSingleton<T, QivSingletonBase, false> {};

// A manager that is placed in a scene and lives with it.
template <class T>
class QivSingletonScene : public QivSingletonBase, public qiv::Manager {
 public:
  static Ref<T> Instance() {
    const Ref<Component> registered = registration->Get();
    return (registered ? registered : Find()).template As<T>();
  }
  static bool HasInstance() { return static_cast<bool>(registration->Get()); }

  // Takes the role back when the component is enabled again.
  void RefreshInstance() {
    registration->Set(this);
    onDestroyed = false;
  }

  void Save() override { QivLog::Info(TypeName() + " [QivSingletonScene] instance is Save."); }

 protected:
  // Derived classes that override one of these two call it first.
  void OnCreated() override {
    const Ref<Component> other = registration->Get();
    if (other && other.Get() != this && other->gameObject->IsActiveInTree()) {
      gameObject->Destroy();
    } else {
      RefreshInstance();
    }
  }
  void OnDestroyed() override { SaveOnce(); }

  void OnPaused(bool paused) override { Pause(paused); }
  void OnQuitting() override { SaveOnce(); }

 private:
  static std::string TypeName() { return qiv::ManagerName(typeid(T)); }

  static Ref<Component> Find() {
    const std::lock_guard lock(registration->lock);
    registration->Set(Scenes::FindFirst<T>());
    if (!registration->Get()) {
      QivLog::Error("[QivSingletonScene] Please initialized the instance of " + TypeName() +
                    " by dragging prefab in first scene. Child class must call base Awake");
    }
    return registration->Get();
  }

  void SaveOnce() {
    if (std::exchange(onDestroyed, true)) return;
    if (CanSave) Save();
  }

  static inline Static<qiv::Registration> registration;
  bool onDestroyed = false;
};
