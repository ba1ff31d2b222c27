/*
 * Queues short messages and shows them one at a time on a single strip. ShowQiv only adds to the
 * queue; the registered update takes the next message when none is shown, and Appear chooses a
 * place, fades the strip in and plans its end. While a message is up, the same update checks
 * whether the strip should move. Clear ends a message and resets isToasting, without which the
 * queue would stand still.
 */
#include "ui/panels/QivToast.h"

#include "core/Constants.h"
#include "core/helpers/QivExtensions.h"
#include "engine/base/Utf16.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Tween.h"
#include "monetization/ads/AdvManager.h"
#include "ui/placement/ScreenClutter.h"
#include "ui/texts/QivText.h"

namespace {

constexpr float heightAboveEdge = 60, heightAboveBanner = 200;

struct ToastPlace {
  float anchor, height;
  bool operator==(const ToastPlace&) const = default;
};

// The best first.
std::vector<ToastPlace> ToastPlaces() {
  constexpr ToastPlace belowBoard{0.5f, -110}, overCannon{0.5f, -250};
  constexpr ToastPlace belowCounters{1, -170}, upperEdge{1, -46}, aboveFooter{0, 330};
  if (!Constants::Levels::IsGame()) return {{0, heightAboveEdge}, belowCounters, aboveFooter, upperEdge};
  // A banner takes the bottom edge in a level, so the first place moves up from 60 to 200.
  const bool hasBanner = AdvManager::Instance()->CanShowBannerAd();
  return {{0, hasBanner ? heightAboveBanner : heightAboveEdge}, belowBoard, overCannon, belowCounters, upperEdge};
}

void PutToast(GameObject& strip, ToastPlace place) {
  strip.SetAnchors({0.5f, place.anchor}, {0.5f, place.anchor});
  strip.SetAnchoredPosition({0, place.height});
}

// Reads back the two values that PutToast sets, so that a current place can be compared with a
// listed one.
ToastPlace PlaceOf(const GameObject& strip) { return {strip.AnchorMin().y, strip.AnchoredPosition().y}; }

// It only leaves its place for a much better one, so that it can be read while things move behind it.
ToastPlace BestPlace(GameObject& strip) {
  // The surroundings are recorded once, but Hidden measures the strip where it stands at each
  // call. That is why every candidate is tried by really moving the strip there.
  const ScreenClutter clutter(strip);
  const ToastPlace here = PlaceOf(strip);
  ToastPlace best = here;
  float least = clutter.Hidden();
  for (const ToastPlace place : ToastPlaces()) {
    PutToast(strip, place);
    // Each winner has to halve the previous one. From 1000, a place with 600 is refused and one
    // with 400 is taken; the next must then be below 200. A strip that hides nothing stays, since
    // nothing is less than 0.
    if (const float hidden = clutter.Hidden(); hidden < least / 2) {
      best = place;
      least = hidden;
    }
  }
  // The trials end where they began, because MakeWay has to fade the strip out before it may jump.
  PutToast(strip, here);
  return best;
}

Tween& Fade(const QivToast& toast, float from, float to, float seconds) {
  const auto show = [group = toast.canvasGroup](float alpha) { group->alpha = alpha; };
  return Tween::Value(from, to, seconds, show, toast.gameObject).RealTime();
}

}  // namespace

COMPONENT(QivToast, QivSingletonBase) { FIELDS(textUI, canvasGroup); }

void QivToast::OnEnabled() {
  canvasGroup->gameObject->SetActive(false);
  updaterId = QivUpdateManager::Register(this, 0.25f, true);
  Scenes::Loaded->AddOnce(this, &QivToast::OnSceneLoaded);
}

void QivToast::OnDisabled() {
  updaterId = QivUpdateManager::DeRegister(updaterId);
  Scenes::Loaded->Remove(this, &QivToast::OnSceneLoaded);
  // Ends only the message on the screen; those still waiting stay in the queue.
  Clear();
}

void QivToast::ShowQiv(const std::string& text, float time) {
  ShowQiv(std::make_shared<ToastMessage>(ToastMessage{text, time}));
}

void QivToast::ShowQiv(const Shared<ToastMessage>& toastMessage) {
  if (!toastMessage || toastMessage->message.empty()) return;
  // Compares pointers, not texts. One shared message waits only once, while the overload with a
  // string makes a new object each time, so equal texts can queue up.
  const bool isWaiting = std::find(pendingToast.begin(), pendingToast.end(), toastMessage) != pendingToast.end();
  if (!isWaiting) pendingToast.push_back(toastMessage);
}

void QivToast::QivUpdate() {
  if (isToasting) return MakeWay();
  if (pendingToast.empty()) return;
  isToasting = true;
  const auto next = pendingToast.front();
  pendingToast.pop_front();
  Appear(*next);
}

void QivToast::Appear(const ToastMessage& toast) {
  if (!canvasGroup) QivLog::Error("CanvasGroup is null");
  const Ref<GameObject> strip = canvasGroup->gameObject;
  canvasGroup->alpha = 0;
  strip->SetActive(true);
  // BestPlace judges from where the strip stands, so starting at the first place gives that one
  // the preference.
  PutToast(*strip, ToastPlaces().front());
  PutToast(*strip, BestPlace(*strip));
  // Some messages are English in every language; from the right their lines would come in the wrong order.
  textUI->allowRTL = !std::ranges::all_of(Utf16::Units(toast.message), QivExtensions::IsASCII);
  textUI->Set(toast.message);
  const auto leaveLater = [this, time = toast.time] {
    Tween::Call(time, {this, &QivToast::Clear}, gameObject).RealTime();
  };
  // The reading time begins when the strip is fully visible: by default 0.3 seconds of fading,
  // then 4 of standing.
  Fade(*this, 0, 1, APPEAR_TIME).OnComplete(leaveLater);
}

void QivToast::MakeWay() {
  if (canvasGroup->alpha < 1) return;  // it comes, or is on its way already
  const Ref<GameObject> strip = canvasGroup->gameObject;
  const ToastPlace best = BestPlace(*strip);
  if (best == PlaceOf(*strip)) return;
  // Out and in again take 0.15 seconds each, and the jump happens between them at alpha 0.
  Fade(*this, 1, 0, APPEAR_TIME / 2).OnComplete([this, strip, best] {
    PutToast(*strip, best);
    Fade(*this, 0, 1, APPEAR_TIME / 2);
  });
}

void QivToast::Clear() {
  if (!textUI || !canvasGroup) return;
  // A fade or a planned end left over from this message would otherwise run into the next one.
  Tween::Cancel(gameObject);
  textUI->Set("");
  canvasGroup->gameObject->SetActive(false);
  isToasting = false;
}
