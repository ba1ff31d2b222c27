/*
 * Opens the popup for the colour modes and slides its panels sideways to change between them. Both
 * ways of choosing, the slide and a toggle, end in ChooseMode, which stores the mode in the user
 * settings and has ColorBlindController apply it. The stored mode is also the index into the
 * toggles and the table of names, so the parts need no other record of the choice.
 */
#include "settings/ColorBlindUI.h"

#include "analytics/QivGoogleAnalytics.h"
#include "core/storage/QivSetting.h"
#include "engine/world/Tween.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "popups/PopupCanvas.h"
#include "settings/ColorBlindController.h"
#include "settings/SettingToggle.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"
#include "ui/toggles/CustomToggle.h"

COMPONENT(ColorBlindUI, Component) { FIELDS(resourceName); }

void ColorBlindUI::Show() {
  if (const auto& settings = PopupCanvas::Instance()->settingUI) settings->Close();
  Check();
}

void ColorBlindUI::Check() {
  // A doomed popup may still be referenced here, so it is replaced by a fresh one.
  if (!content || content->gameObject->IsDoomed()) {
    content = OpenPopup<ColorBlindUIContent>(PopUpAssetLoader::GetPopUp2(resourceName), gameObject);
  }
  content->Show();
}

COMPONENT(ColorBlindUIContent, Component) {
  FIELDS(hidePosLeft, showPos, hidePosRight, moveDuration, tweenMe, toggles);
  OPERATIONS(ChangeEffect, OnToggleUpdate, Close);
}

namespace {

struct ColorMode {
  Localization::rowIds name;
  // The colours that are hard to tell apart without it.
  Localization::rowIds first = {}, second = {};
};

constexpr auto RED = Localization::ID_RED, GREEN = Localization::ID_GREEN;
constexpr auto BLUE = Localization::ID_BLUE, YELLOW = Localization::ID_YELLOW;
// The index is the stored mode, so the order must match that of the toggles and of the
// controller's textures.
constexpr ColorMode modes[] = {
    {Localization::ID_NORMAL},
    {Localization::ID_ACHROMATOMALY},
    {Localization::ID_ACHROMATOPSIA},
    {Localization::ID_DEUTERANOMALY, RED, GREEN},
    {Localization::ID_DEUTERANOPIA, RED, GREEN},
    {Localization::ID_PROTANOMALY, RED, GREEN},
    {Localization::ID_PROTANOPIA, RED, GREEN},
    {Localization::ID_TRITANOMALY, BLUE, YELLOW},
    {Localization::ID_TRITANOPIA, BLUE, YELLOW},
};

// A reference into the user settings, so assigning to it changes the setting. The settings must
// exist.
int& Mode() { return QivSetting::Instance()->userSetting->colorBlindMode; }

const ColorMode& CurrentMode() {
  const int mode = Mode();
  return modes[mode > 0 && mode < static_cast<int>(std::size(modes)) ? mode : 0];
}

}  // namespace

std::string ColorBlindUIContent::ColorBlindName() { return TextStrings::Get(CurrentMode().name); }

std::string ColorBlindUIContent::ExtraInfo() {
  const ColorMode& mode = CurrentMode();
  // Modes without a pair leave both at the default, so they compare equal.
  if (mode.first == mode.second) return {};
  return TextStrings::Get(mode.first) + "-" + TextStrings::Get(mode.second);
}

void ColorBlindUIContent::Show() {
  for (int mode = 0; mode < toggles.Count(); mode++) {
    toggles[static_cast<size_t>(mode)]->gameObject->SetAnchoredPosition(mode == Mode() ? showPos : hidePosRight);
  }
  prevColorBlindMode = ColorBlindName();
  tweenMe->Show();
}

void ColorBlindUIContent::ChangeEffect(int direction) {
  // A second slide would move the same panels, so calls during the first are dropped.
  if (Tween::IsRunning(step)) return;
  const int current = Mode();
  int next = current + direction;
  // Wraps round at both ends: with 9 toggles, -1 becomes 8 and 9 becomes 0.
  if (next < 0) next = toggles.Count() - 1;
  next %= toggles.Count();
  const bool isForward = direction >= 0;
  Slide(current, showPos, isForward ? hidePosRight : hidePosLeft, {});
  // The mode changes only when its panel has arrived. Both slides last equally long, so watching
  // this one is enough.
  step = Slide(next, isForward ? hidePosLeft : hidePosRight, showPos, [this, next] { ChooseMode(next); });
}

int ColorBlindUIContent::Slide(int mode, Vector2 from, Vector2 to, const Action<>& onComplete) {
  const Ref<GameObject> panel = toggles[static_cast<size_t>(mode)]->gameObject;
  panel->SetAnchoredPosition(from);
  const auto move = [panel, from, to](float share) { panel->SetAnchoredPosition(from + (to - from) * share); };
  return Tween::Value(0, 1, moveDuration, move, gameObject).RealTime().OnComplete(onComplete);
}

void ColorBlindUIContent::OnToggleUpdate() {
  const auto chosen = std::ranges::find_if(toggles, [](const auto& toggle) { return toggle->toggleState; });
  // The first toggle that is on wins; with none on, the mode stays as it is.
  if (chosen != toggles.end()) ChooseMode(static_cast<int>(chosen - toggles.begin()));
}

void ColorBlindUIContent::ChooseMode(int mode) {
  for (int i = 0; i < toggles.Count(); i++) toggles[static_cast<size_t>(i)]->SetToggle(i == mode, false);
  // Stored before the controller is told, because that reads the mode from the settings.
  Mode() = mode;
  if (ColorBlindController::HasInstance()) ColorBlindController::Instance()->OnColorblindModeChange();
}

void ColorBlindUIContent::Close() {
  if (GameSceneController::HasInstance() && GameplayController::Instance()->gamePaused) {
    GameSceneController::Instance()->PauseGame(false);
  }
  QivGoogleAnalytics::Instance()->SendEventHit("ColorBlind", prevColorBlindMode, ColorBlindName());
  tweenMe->CloseDestroy();
}
