/*
 * Turns a tap into a stored setting. The state is read when the button is enabled; a tap flips it,
 * draws it, writes it back and has LocalNotifications initialise again.
 */
#include "economy/displays/NotificationToggles.h"

#include "analytics/notifications/LocalNotifications.h"
#include "engine/ui/Image.h"

COMPONENT(LifeNotificationToggleButton, NotificationToggleButton) {}
COMPONENT(SpinWheelNotificationToggleButton, NotificationToggleButton) {}

void NotificationToggleButton::Describe(Members<NotificationToggleButton>& members) {
  members.Inherit<QivButtonInteractable>();
  FIELDS(on, off, img);
}

void NotificationToggleButton::OnCreated() {
  QivButtonInteractable::OnCreated();
  if (!img) img = gameObject->Get<Image>();
}

void NotificationToggleButton::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  // Without user settings the switch counts as on. The pointer to member picks the flag that this
  // button stands for.
  isOn = !QivSetting::HasUserSetting() || (*QivSetting::Instance()->userSetting).*setting;
  ShowState();
}

void NotificationToggleButton::OnClick() {
  QivButtonInteractable::OnClick();
  isOn = !isOn;
  ShowState();
  // Without settings a tap changes only the picture, and the next OnEnabled turns it back to on.
  if (!QivSetting::HasUserSetting()) return;
  (*QivSetting::Instance()->userSetting).*setting = isOn;
  if (LocalNotifications::HasInstance()) LocalNotifications::Instance()->ForceInit();
}

void NotificationToggleButton::ShowState() {
  if (img) img->sprite = isOn ? on : off;
}
