#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "core/QivLog.h"
#include "core/helpers/QivStringLib.h"
#include "engine/base/ProcessState.h"
#include "engine/base/TypeName.h"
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
template <class T>
struct Registration {
  std::recursive_mutex lock;
  std::atomic<bool> applicationIsQuitting = false;

  Ref<T> Get() const {
    const Ref<T>* registered = current.load(std::memory_order_acquire);
    return registered ? *registered : Ref<T>();
  }
  void Set(Ref<T> instance) {
    if (Get() == instance) return;
    // Old registrations stay until the end, because another thread may be reading one.
    current.store(all.emplace_back(std::make_unique<Ref<T>>(instance)).get(), std::memory_order_release);
  }

 private:
  std::atomic<const Ref<T>*> current = nullptr;
  std::vector<std::unique_ptr<Ref<T>>> all;
};

// What QivSingleton and QivSingletonUpdater share: made on first use, living for the whole run.
template <class T, class Base>
class CreatedSingleton : public Base {
 public:
  static Ref<T> Instance() {
    if (const Ref<T> registered = registration->Get()) return registered;
    if (registration->applicationIsQuitting) {
      QivLog::Error(TypeName() +
                    " [Qiv.Singleton] is already destroyed. Returning null. Please check HasInstance first " +
                    "before accessing instance in destructor.");
      return nullptr;
    }
    const std::lock_guard lock(registration->lock);
    if (!registration->Get()) registration->Set(Scenes::FindFirst<T>());
    if (const Ref<T> found = registration->Get()) return found;
    if (registration->applicationIsQuitting) return nullptr;
    GameObject* object = GameObject::Create(TypeName() + " [Qiv.Singleton]");
    registration->Set(object->Add<T>());
    QivLog::Dbg(TypeName() + " [Qiv.Singleton] instance created.");
    object->SurviveSceneLoads();
    return registration->Get();
  }

  static bool HasInstance() {
    if (registration->applicationIsQuitting) {
      QivLog::Dbg(TypeName() + " [Qiv.Singleton] is already destroyed. Returning false in hasinstance.");
      return false;
    }
    return static_cast<bool>(registration->Get());
  }

  bool IsMe() const { return registration->Get().Get() == this; }

  // Once, when the manager is made; its own Instance already answers.
  virtual void Init() {}
  virtual void AppIsQuiting() {}
  // On pause and quit, while saving is allowed.
  virtual void Save() {}
  virtual void RefreshPause() {}

 protected:
  void OnCreated() override {
    T* self = static_cast<T*>(this);
    if (const Ref<T> other = registration->Get(); other && other != Ref<T>(self)) {
      QivLog::Dbg(TypeName() + " [Qiv.Singleton] Destroying double instance: " + this->gameObject->Name());
      this->gameObject->Destroy();
    } else {
      registration->Set(self);
      if (this->gameObject->Parent()) {
        QivLog::Warn(" I am singleton with parent: " + QivStringLib::GetPath(this->gameObject, true));
      }
      this->gameObject->SurviveSceneLoads();
    }
    Init();
  }

  void OnPaused(bool paused) override {
    if (paused && !QivSingletonBase::CanSave) return;
    if (paused) {
      Save();
    } else {
      RefreshPause();
    }
  }

  void OnQuitting() override {
    QivLog::Dbg(TypeName() + " [Qiv.Singleton] instance is OnApplicationQuit.");
    if (registration->applicationIsQuitting) return;
    AppIsQuiting();
    registration->applicationIsQuitting = true;
    if (QivSingletonBase::CanSave) Save();
  }

 private:
  static std::string TypeName() { return ManagerName(typeid(T)); }
  static inline Static<Registration<T>> registration;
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
class QivSingletonSafe : public QivSingletonBase {
 public:
  static Ref<T> Instance() {
    if (const Ref<T> registered = registration->Get()) return registered;
    if (registration->applicationIsQuitting) {
      QivLog::Error(TypeName() +
                    " [Qiv.QivSingletonSafe] is already destroyed. Returning null. Please check HasInstance " +
                    "first before accessing instance in destructor.");
      return nullptr;
    }
    const std::lock_guard lock(registration->lock);
    registration->Set(Scenes::FindFirst<T>());
    if (!registration->Get() && !registration->applicationIsQuitting) {
      QivLog::Error("[QivSingletonSafe] Please initialized the instance of " + TypeName() +
                    " by dragging prefab in first scene. Child class must call base Awake, OnDestroy and " +
                    "onApplicationQuit");
    }
    return registration->Get();
  }

  static bool HasInstance() {
    if (registration->applicationIsQuitting) {
      QivLog::Dbg(TypeName() + " [Qiv.QivSingletonSafe] is already destroyed. Returning false in hasinstance.");
      return false;
    }
    return static_cast<bool>(registration->Get());
  }

  virtual void Init() {}
  virtual void AppIsQuiting() {}
  virtual void Save() {}
  virtual void RefreshPause() {}

 protected:
  void OnCreated() override {
    T* self = static_cast<T*>(this);
    if (const Ref<T> other = registration->Get(); other && other != Ref<T>(self)) {
      QivLog::Warn(TypeName() + " [Qiv.SingletonSafe] Destroying double instance.");
      gameObject->Destroy();
    } else {
      registration->Set(self);
      gameObject->SurviveSceneLoads();
    }
    Init();
  }

  void OnPaused(bool paused) override {
    if (paused && !CanSave) return;
    if (paused) {
      Save();
    } else {
      RefreshPause();
    }
  }

  void OnQuitting() override {
    QivLog::Dbg(TypeName() + " [Qiv.SingletonSafe] instance is OnApplicationQuit.");
    if (registration->applicationIsQuitting) return;
    AppIsQuiting();
    registration->applicationIsQuitting = true;
    if (CanSave) Save();
  }

 private:
  static std::string TypeName() { return qiv::ManagerName(typeid(T)); }
  static inline Static<qiv::Registration<T>> registration;
};

// A manager that is placed in a scene and lives with it.
template <class T>
class QivSingletonScene : public QivSingletonBase {
 public:
  static Ref<T> Instance() {
    if (const Ref<T> registered = registration->Get()) return registered;
    const std::lock_guard lock(registration->lock);
    registration->Set(Scenes::FindFirst<T>());
    if (!registration->Get()) {
      QivLog::Error("[QivSingletonScene] Please initialized the instance of " + TypeName() +
                    " by dragging prefab in first scene. Child class must call base Awake");
    }
    return registration->Get();
  }
  static bool HasInstance() { return static_cast<bool>(registration->Get()); }

  // Takes the role back when the component is enabled again.
  void RefreshInstance() {
    registration->Set(static_cast<T*>(this));
    onDestroyed = false;
  }

  virtual void Save() { QivLog::Info(TypeName() + " [QivSingletonScene] instance is Save."); }
  virtual void RefreshPause() {}

 protected:
  // Derived classes that override one of these two call it first.
  void OnCreated() override {
    const Ref<T> other = registration->Get();
    if (other && other != Ref<T>(static_cast<T*>(this)) && other->gameObject->IsActiveInTree()) {
      gameObject->Destroy();
    } else {
      RefreshInstance();
    }
  }
  void OnDestroyed() override { SaveOnce(); }

  void OnPaused(bool paused) override {
    if (paused && !CanSave) return;
    if (paused) {
      Save();
    } else {
      RefreshPause();
    }
  }
  void OnQuitting() override { SaveOnce(); }

 private:
  static std::string TypeName() { return qiv::ManagerName(typeid(T)); }

  void SaveOnce() {
    if (std::exchange(onDestroyed, true)) return;
    if (CanSave) Save();
  }

  static inline Static<qiv::Registration<T>> registration;
  bool onDestroyed = false;
};
