/*
 * Wraps the animations of TweenMe with the shared veil and the popup's own decoration. Show
 * activates the object, hides the decoration, reports to FrostOverlay and brings the decoration
 * back when the animation ends. The closing calls build on each other: CloseDestroy uses Close,
 * which uses CloseWithoutDisable, and their callbacks run from the inside out.
 */
#include "ui/panels/PlaneTweener.h"

#include "analytics/QivFirebaseCrashlytics.h"
#include "core/helpers/QivExtensions.h"
#include "engine/ui/Image.h"
#include "ui/panels/FrostOverlay.h"

COMPONENT(PlaneTweener, TweenMe) {
  FIELDS(themeBg, rotatingBg);
  members("reportToFrostOverlay", &PlaneTweener::ReportToFrostOverlay);
  // The casts choose the overloads without arguments.
  members.Operation("Show", static_cast<void (PlaneTweener::*)()>(&PlaneTweener::Show));
  members.Operation("Close", static_cast<void (PlaneTweener::*)()>(&PlaneTweener::Close));
  OPERATIONS(CloseDisable);
  members.Operation("CloseDestroy", static_cast<void (PlaneTweener::*)()>(&PlaneTweener::CloseDestroy));
}

void PlaneTweener::OnEnabled() {  // in place of the base's, which knows no backdrop
  if (showOnEnable) Show();
}

// The backdrop of a popup that is hidden without its animation goes along.
void PlaneTweener::OnDisabled() {
  TweenMe::OnDisabled();
  // After a normal close the popup has been reported already, and the overlay has nothing left to
  // remove.
  ReportClose();
}

void PlaneTweener::Init() {
  TweenMe::Init();
  if (ReportToFrostOverlay && themeBg) SearchForRootCanvas();  // the backdrop takes its place
}

// Only the alpha changes; ToggleBg still switches the image's object.
void PlaneTweener::SearchForRootCanvas() { themeBg->color.a = 0; }

void PlaneTweener::Show(const Action<>& onComplete) {
  try {
    gameObject->SetActive(true);
    ToggleBg(false);
    ReportOpen();
    TweenMe::Show([self = Ref<PlaneTweener>(this), onComplete] {
      // The popup may be gone by the time the animation ends.
      if (!self) return;
      self->ToggleBg(true);
      onComplete();
    });
  } catch (const std::exception&) {
    // The exception stops here: the caller learns nothing of it.
    ReportFailure();
  }
}

void PlaneTweener::Close(const Action<>& onClose) {
  CloseWithoutDisable([object = Ref<GameObject>(gameObject), onClose] {
    // Hidden first, so onClose finds the popup inactive.
    if (object) object->SetActive(false);
    onClose();
  });
}

void PlaneTweener::CloseDestroy(const Action<>& onDone) {
  Close([object = Ref<GameObject>(gameObject), onDone] {
    // Runs while the object still exists, hidden but not yet destroyed.
    onDone();
    if (object) object->Destroy();
  });
}

void PlaneTweener::CloseWithoutDisable() {
  ToggleBg(false);
  TweenMe::Close();
}

void PlaneTweener::CloseWithoutDisable(Action<> onClose) {
  ToggleBg(false);
  // Before the animation, so that the veil fades while the popup moves out.
  ReportClose();
  TweenMe::Close(std::move(onClose));
}

void PlaneTweener::ToggleBg(bool value) {
  for (const Ref<Image>& background : {rotatingBg, themeBg}) {
    if (background) background->gameObject->SetActive(value);
  }
}

void PlaneTweener::ReportFailure() const {
  // Takes a callable, so that the test itself runs inside GetSafeValue.
  const auto isMissing = [](const auto& what) { return QivExtensions::GetSafeValue([&] { return !what(); }); };
  QivFirebaseCrashlytics::SendErrorReport(
      "planetweener.show", "gameObject==null: " + isMissing([&] { return Ref<GameObject>(gameObject); }) +
                               ", tweenObject==null: " + isMissing([&] { return tweenObject; }) +
                               ", FrostOverlay.Instance==null: " + isMissing(&FrostOverlay::Instance));
}

void PlaneTweener::ReportOpen() {
  if (!ReportToFrostOverlay || !tweenObject) return;
  // The overlay knows the popup by its tweenObject, so ReportClose must pass the same one.
  if (const auto overlay = FrostOverlay::Instance()) overlay->ReportOpen(tweenObject);
}

void PlaneTweener::ReportClose() {
  // No test of tweenObject is needed, as the overlay ignores an empty popup.
  if (ReportToFrostOverlay && FrostOverlay::HasInstance()) FrostOverlay::Instance()->ReportClose(tweenObject);
}
