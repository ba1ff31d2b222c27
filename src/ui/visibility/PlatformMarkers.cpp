/*
 * Registers marker components, of which two destroy their object as soon as it is created and the
 * others add no behaviour.
 */
#include "ui/visibility/PlatformMarkers.h"

#include "core/QivLog.h"
#include "engine/world/GameObject.h"

COMPONENT(AndroidOnly, Component) {}

COMPONENT(NonIosOnly, Component) {}

COMPONENT(IosOnly, Component) {}

void IosOnly::OnCreated() {
  QivLog::Dbg("Destroying: " + gameObject->Name());
  gameObject->Destroy();
}

COMPONENT(NonAndroidOnly, Component) {}

void NonAndroidOnly::OnCreated() { gameObject->Destroy(); }

COMPONENT(IOSNativeUtility, Component) {}
