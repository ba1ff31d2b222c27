#pragma once

#include <limits>
#include <optional>

#include "core/QivSingleton.h"

// Something that the shared update loop calls.
class IUpdate {
 public:
  virtual ~IUpdate() = default;
  virtual void QivUpdate() = 0;
  // Whose end also ends the updates, even when its hooks forget to call those of the base.
  virtual Component* Owner() { return dynamic_cast<Component*>(this); }
};

// One seat in the shared update loop.
struct QivUpdateItem {
  bool isActive = false;
  IUpdate* toUpdate = nullptr;
  float delay = 0;
  bool ignoreTimeScale = true;
  float lastUpdateTime = -std::numeric_limits<float>::max();
  Ref<Component> owner;

  void Initialize(IUpdate* updater, float delaySeconds, bool realTime);
};

// Slow periodic work of the whole game ticks here, each updater at its own interval.
class QivUpdateManager : public QivSingleton<QivUpdateManager> {
 public:
  static constexpr int MAX_SIZE = 1000;

  // An empty id when there is no update manager; registering never makes one.
  static std::optional<int> Register(IUpdate* updater, float delay, bool ignoreTimeScale);
  static std::optional<int> DeRegister(std::optional<int> id);

  int RegisterMe(IUpdate* updater, float delay, bool ignoreTimeScale);
  void DeRegister(int index) { arr[static_cast<size_t>(index)].isActive = false; }
  // Seat 0 is the last resort: when all others are taken, each newcomer takes it from the one before.
  int GetEmptySeat();
  static float GetTime(bool ignoreTimeScale);

 private:
  void OnFrame() override;

  List<QivUpdateItem> arr = List<QivUpdateItem>(MAX_SIZE);
};

// A component that ticks through the shared loop while it is enabled, every half second of real time unless told
// otherwise.
class QivUpdater : public QivSingletonBase {
 public:
  // Holds from the next time the component is enabled.
  void SetUpdateConfig(float delay, bool ignoreTimeScale);
  float GetDeltaTime() const { return updateDelay; }

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  virtual void QivUpdate() {}

 private:
  struct Seat final : IUpdate {
    explicit Seat(QivUpdater& owner) : owner(owner) {}
    void QivUpdate() override;
    Component* Owner() override { return &owner; }
    QivUpdater& owner;
  };

  Seat seat{*this};
  std::optional<int> updaterId;
  float updateDelay = 0.5f;
  bool updateIgnoreTimeScale = true;
};

// An app-lifetime manager that ticks.
template <class T>
class QivSingletonUpdater : public qiv::CreatedSingleton<T, QivUpdater> {};

// Subscribes once and unsubscribes once, however often it is asked. Nothing in the game calls EnsureAdd yet.
class QivEventsBehaviour : public Component {
 public:
  void EnsureAdd() { AddEventsInternal(); }

 protected:
  void AddEventsInternal();
  void RemoveEventsInternal();
  virtual void AddEvents() {}
  virtual void RemoveEvents() {}

  void OnStarted() override { AddEventsInternal(); }
  void OnDestroyed() override { RemoveEventsInternal(); }
  void OnQuitting() override { RemoveEventsInternal(); }

 private:
  bool eventsAdded = false;
};

// A host for tasks of code that has no component of its own. Nothing in the game starts one here yet.
class QivCoroutineManager : public QivSingleton<QivCoroutineManager> {
 public:
  static TaskHandle StartCo(Task<> task);
  static bool StopCo(TaskHandle task);
  void AppIsQuiting() override;
};
