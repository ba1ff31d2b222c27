#pragma once

#include "engine/world/WidgetEvent.h"

// Components that switch other objects with themselves.

// Shows some objects and closes others for as long as it is enabled.
class ToggleObjects : public Component {
 public:
  static void Describe(Members<ToggleObjects>& members);

  List<Ref<GameObject>> toEnable, toDisable;

  void Set(bool value);

 private:
  void OnEnabled() override { Set(true); }
  void OnDisabled() override { Set(false); }
};

class ManageObjectState : public Component {
 public:
  static void Describe(Members<ManageObjectState>& members);

  List<Ref<GameObject>> enableObjects, disableObjects;

 private:
  void OnEnabled() override { Set(true); }
  void OnDisabled() override { Set(false); }
  void Set(bool value);
};

// Shows its objects only after a while, at each enabling anew.
class DelayedEnable : public Component {
 public:
  static void Describe(Members<DelayedEnable>& members);

  float delay = 0;
  List<Ref<GameObject>> toEnable;
  bool useUnscaledTime = false;
  bool useTweenTimer = true;

  void Set(bool value);

 private:
  void OnCreated() override { Set(false); }
  void OnEnabled() override;
  void OnDisabled() override;
  Task<> EnableLater();

  int myTween = 0;
};

// Does what its template binds whenever it is enabled.
class CallVantixActions : public Component {
 public:
  static void Describe(Members<CallVantixActions>& members);

  WidgetEvent<> eventList;

 private:
  void OnEnabled() override { eventList.Raise(); }
};

// Takes its object away after a lifetime, which begins anew at each later enabling.
class SelfDestroy : public Component {
 public:
  static void Describe(Members<SelfDestroy>& members);

  enum class KillType { DESTROY, DEACTIVATE };

  float life = 0;
  KillType killType = KillType::DESTROY;

  void Initialize(float lifetime, KillType type);

 private:
  void OnStarted() override;
  void OnEnabled() override;
  void KickOff();
  void DeActivateMe();

  bool isStarted = false;
};
