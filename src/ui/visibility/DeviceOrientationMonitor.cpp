/*
 * Compares the screen's sides at each frame and raises an event when the outcome changes, upon
 * which listening objects show or hide themselves.
 */
#include "ui/visibility/DeviceOrientationMonitor.h"

#include "engine/picture/Screen.h"

void DeviceOrientationMonitor::OnFrame() {
  SetOrientation(Screen::Height() < Screen::Width() ? Orientation::LANDSCAPE : Orientation::PORTRAIT);
}

void DeviceOrientationMonitor::SetOrientation(Orientation value) {
  // The new value is stored before the event is raised, since Refresh reads it from there.
  if (std::exchange(orientation, value) != value) OrientationChanged.Raise();
}

COMPONENT(OrientationVisibility, Component) { FIELDS(visibleOrientation); }

void OrientationVisibility::OnCreated() {
  // Listens until destroyed, not just while enabled: Refresh may switch off its own object and
  // must still hear the next change.
  DeviceOrientationMonitor::Instance()->OrientationChanged.AddOnce(this, &OrientationVisibility::Refresh);
}

void OrientationVisibility::OnStarted() { Refresh(); }

void OrientationVisibility::OnDestroyed() {
  if (!DeviceOrientationMonitor::HasInstance()) return;
  DeviceOrientationMonitor::Instance()->OrientationChanged.Remove(this, &OrientationVisibility::Refresh);
}

void OrientationVisibility::Refresh() {
  const auto now = DeviceOrientationMonitor::Instance()->orientation;
  gameObject->SetActive(now == DeviceOrientationMonitor::Orientation::NONE || now == visibleOrientation);
}
