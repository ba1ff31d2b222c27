#pragma once

#include "core/QivSingleton.h"

// Tells when the screen changes between upright and lying.
class DeviceOrientationMonitor : public QivSingleton<DeviceOrientationMonitor> {
 public:
  enum class Orientation { NONE, LANDSCAPE, PORTRAIT };

  Event<> OrientationChanged;
  Orientation orientation = Orientation::NONE;  // none until its first frame

  void SetOrientation(Orientation value);

 private:
  void OnFrame() override;
};

// Shows its object in one orientation only.
class OrientationVisibility : public Component {
 public:
  static void Describe(Members<OrientationVisibility>& members);

  DeviceOrientationMonitor::Orientation visibleOrientation = DeviceOrientationMonitor::Orientation::NONE;

  void Refresh();

 private:
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;
};
