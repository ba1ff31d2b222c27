#include "play/lessons/TutorialOverlay.h"

#include "engine/picture/Camera.h"
#include "engine/picture/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Tween.h"
#include "play/gameplay/GameplayController.h"
#include "ui/buttons/ReadyButtons.h"

COMPONENT(TutorialOverlay, Component) {
  FIELDS(duplicateBtn, duplicateBtnLarge, tutorialPanel, tutorialPanelLarge, fullscreenBtn, fullscreenBtnLarge);
  OPERATIONS(Hide);
}

namespace {

void PausePlay(bool pause) {
  if (GameplayController::HasInstance()) GameplayController::Instance()->gamePaused = pause;
}

bool IsOnScreen(const GameObject& widget) {
  const Camera* camera = Canvas::Of(widget)->ShownBy();
  const Rect screen{0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
  return camera && screen.Contains(Vector2(camera->WorldToScreen(widget.Position())));
}

}  // namespace

void TutorialOverlay::OnStarted() {
  Instance = Ref<TutorialOverlay>(this);
  // One overlay serves all scenes, so Instance stays usable after a load.
  gameObject->SurviveSceneLoads();
}

void TutorialOverlay::Show(Vector3 position, Ref<QivButtonInteractable> button, bool large, bool fullScreenButton,
                           bool autoFire) {
  PausePlay(true);
  ForgetAutoClick();
  for (const auto& panel : {tutorialPanel, tutorialPanelLarge}) panel->SetActive(false);
  // A hiding that is still pending from the last panel would otherwise switch off the one shown
  // now.
  Tween::Cancel(std::exchange(leaving, 0));
  duplicateBtn->dupButton = duplicateBtnLarge->dupButton = nullptr;
  const auto duplicate = large ? duplicateBtnLarge : duplicateBtn;
  lastActiveOverlay = large ? tutorialPanelLarge : tutorialPanel;
  lastActiveOverlay->SetPosition(position);
  lastActiveOverlay->SetActive(true);
  target = button ? button->gameObject : nullptr;
  // The offset is kept so that the panel can follow the button. With the panel at x 5 and the
  // button at x 3, it stays 2 to the right.
  if (target) fromTarget = position - target->Position();

  duplicate->dupButton = button;
  const Action<> hide(this, large ? &TutorialOverlay::HideLargePanel : &TutorialOverlay::HidePanel);
  // Removed before it is added, so repeated calls to Show leave one handler and not several.
  duplicate->RemoveOnClick(hide);
  duplicate->AddOnClick(hide);
  takesAnyTap = fullScreenButton;
  (large ? fullscreenBtnLarge : fullscreenBtn)->SetActive(takesAnyTap);
  if (!autoFire) return;
  autoClick = Tween::Call(AUTO_CLICK_FIRE_DURATION, {duplicate, &DuplicateButton::FireClick}, gameObject);
}

// The button may be on its way in, as the map's are after a fling. While it is out of reach, any tap will do.
void TutorialOverlay::OnLateFrame() {
  // Without a target the panel stays where Show put it.
  if (!target || !lastActiveOverlay->IsActive()) return;
  const Vector3 place = target->Position() + fromTarget;
  if ((place - lastActiveOverlay->Position()).Length() > 0.01f) lastActiveOverlay->SetPosition(place);
  // Checked each frame, so the full-screen button goes away once the panel is in view, unless Show
  // asked for it. A canvas without a camera counts as out of view.
  const bool isLarge = lastActiveOverlay == tutorialPanelLarge;
  (isLarge ? fullscreenBtnLarge : fullscreenBtn)->SetActive(takesAnyTap || !IsOnScreen(*lastActiveOverlay));
}

void TutorialOverlay::ShowContinue(bool large) { (large ? duplicateBtnLarge : duplicateBtn)->FireClick(); }

void TutorialOverlay::Hide() {
  PausePlay(false);
  // A planned click must not fire after the overlay was closed.
  ForgetAutoClick();
  if (lastActiveOverlay) lastActiveOverlay->SetActive(false);
}

void TutorialOverlay::HidePanel() { HideSoon(tutorialPanel); }
void TutorialOverlay::HideLargePanel() { HideSoon(tutorialPanelLarge); }

// What the button has opened darkens the screen from the next picture on, so the panel stays for this one.
void TutorialOverlay::HideSoon(const Ref<GameObject>& panel) {
  ForgetAutoClick();
  // Runs in real time, so the delay does not depend on the game's time scale. The handle is kept
  // for Show to cancel.
  leaving = Tween::Call(0, [panel] { panel->SetActive(false); }, gameObject).RealTime();
}

// A button that was tapped is not tapped again later.
void TutorialOverlay::ForgetAutoClick() { Tween::Cancel(std::exchange(autoClick, 0)); }
