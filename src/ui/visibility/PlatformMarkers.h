#pragma once

#include "engine/base/ProcessState.h"
#include "engine/world/Component.h"

// Templates serve all stores. On Android these two leave their objects alone, the next two take them away.
class AndroidOnly : public Component {
 public:
  static void Describe(Members<AndroidOnly>& members);
};

class NonIosOnly : public Component {
 public:
  static void Describe(Members<NonIosOnly>& members);
};

class IosOnly : public Component {
 public:
  static void Describe(Members<IosOnly>& members);

 private:
  void OnCreated() override;
};

class NonAndroidOnly : public Component {
 public:
  static void Describe(Members<NonAndroidOnly>& members);

 private:
  void OnCreated() override;
};

class IOSNativeUtility : public Component {
 public:
  static void Describe(Members<IOSNativeUtility>& members);

  // Nothing in the game reads this yet.
  static inline Static<bool> IsRunningTestFlightBeta;
};
