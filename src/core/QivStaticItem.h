#pragma once

#include "core/QivSingleton.h"

// The moments of the app that a manager hears of when it is a plain object instead of a component.
class IQivStatic {
 public:
  virtual ~IQivStatic() = default;

  // Once, when it is made; its own Instance already answers.
  virtual void Init() {}
  // These come only while a QivStaticManager exists, so whatever must last is saved when it changes.
  virtual void AppIsQuiting() {}
  virtual void Save() {}
  virtual void RefreshPause() {}
  virtual void Start() {}
  virtual void OnEnable() {}
  virtual void OnDestroy() {}
};

// Hands its own hooks on to all plain managers, the oldest first. Nothing in the game makes it yet, so they hear of no
// pause and no quit.
class QivStaticManager : public QivSingleton<QivStaticManager> {
 public:
  static void Register(IQivStatic& item);

  void AppIsQuiting() override { TellAll(&IQivStatic::AppIsQuiting); }
  void Save() override { TellAll(&IQivStatic::Save); }
  void RefreshPause() override { TellAll(&IQivStatic::RefreshPause); }

 private:
  void OnStarted() override { TellAll(&IQivStatic::Start); }
  void OnEnabled() override { TellAll(&IQivStatic::OnEnable); }
  void OnDestroyed() override { TellAll(&IQivStatic::OnDestroy); }
  static void TellAll(void (IQivStatic::*operation)());

  static inline Static<std::vector<IQivStatic*>> arr;
};

// A manager that is a plain object, made on first use and living for the whole run:
//   class Diary : public QivStaticItem<Diary>, public IQivStatic { ... };
template <class T>
class QivStaticItem {
 public:
  static T* Instance() {
    if (!nested->_instance) {
      nested->_instance = std::make_unique<T>();
      QivStaticManager::Register(*nested->_instance);
    }
    return nested->_instance.get();
  }
  static bool HasInstance() { return true; }
  static void Register() { Instance(); }

 private:
  struct Nested {
    std::unique_ptr<T> _instance;
  };

  static inline Static<Nested> nested;
};
