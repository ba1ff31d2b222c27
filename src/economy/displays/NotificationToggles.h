/*
 * Declares a button that flips one boolean in the user settings, chosen by a pointer to member.
 * The base class does all the work and the subclasses differ only in the flag they hand to its
 * constructor.
 */
#pragma once

#include "core/storage/QivSetting.h"
#include "ui/buttons/QivButtonBase.h"

class Image;
class Sprite;

// Switches one kind of notification on and off.
class NotificationToggleButton : public QivButtonInteractable {
 public:
  static void Describe(Members<NotificationToggleButton>& members);

  Ref<Sprite> on, off;
  Ref<Image> img;  // the one on the same object when none is named
  // A working copy: OnEnabled reads it afresh, so a change made elsewhere shows only after the
  // button is enabled again.
  bool isOn = true;

  void OnClick() override;

 protected:
  using Switch = bool QivSetting::UserSetting::*;
  explicit NotificationToggleButton(Switch setting) : setting(setting) { time = 0.3f; }
  void OnCreated() override;
  void OnEnabled() override;

 private:
  void ShowState();

  // Names a member and no object, so it can be set before any user settings exist.
  Switch setting;
};

class LifeNotificationToggleButton : public NotificationToggleButton {
 public:
  static void Describe(Members<LifeNotificationToggleButton>& members);
  LifeNotificationToggleButton() : NotificationToggleButton(&QivSetting::UserSetting::lifeNotificationOn) {}
};

class SpinWheelNotificationToggleButton : public NotificationToggleButton {
 public:
  static void Describe(Members<SpinWheelNotificationToggleButton>& members);
  SpinWheelNotificationToggleButton() : NotificationToggleButton(&QivSetting::UserSetting::spinNotificationOn) {}
};
