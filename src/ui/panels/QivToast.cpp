#include "ui/panels/QivToast.h"

#include "core/Constants.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Tween.h"
#include "monetization/ads/AdvManager.h"
#include "ui/texts/QivText.h"

namespace {

constexpr float heightAboveEdge = 60, heightAboveBanner = 200;

}  // namespace

COMPONENT(QivToast, QivSingletonBase) {
  members("textUI", &QivToast::textUI);
  members("canvasGroup", &QivToast::canvasGroup);
}

void QivToast::OnEnabled() {
  canvasGroup->gameObject->SetActive(false);
  updaterId = QivUpdateManager::Register(this, 0.25f, true);
  Scenes::Loaded->AddOnce(this, &QivToast::OnSceneLoaded);
}

void QivToast::OnDisabled() {
  updaterId = QivUpdateManager::DeRegister(updaterId);
  Scenes::Loaded->Remove(this, &QivToast::OnSceneLoaded);
  Clear();
  Tween::Cancel(gameObject);
}

void QivToast::ShowQiv(const std::string& text, float time) {
  ShowQiv(std::make_shared<ToastMessage>(ToastMessage{text, time}));
}

void QivToast::ShowQiv(const Shared<ToastMessage>& toastMessage) {
  if (!toastMessage || toastMessage->message.empty()) return;
  const bool isWaiting = std::find(pendingToast.begin(), pendingToast.end(), toastMessage) != pendingToast.end();
  if (!isWaiting) pendingToast.push_back(toastMessage);
}

void QivToast::QivUpdate() {
  if (isToasting || pendingToast.empty()) return;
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
  const bool hasBanner = Constants::Levels::IsGame() && AdvManager::Instance()->CanShowBannerAd();
  // It hangs below the middle of a level, between board and cannon, and elsewhere below the counters.
  const Vector2 hook{0.5f, Constants::Levels::IsGame() ? 0.5f : 1};
  strip->SetAnchors(hook, hook);
  strip->SetAnchoredPosition({strip->AnchoredPosition().x, hasBanner ? heightAboveBanner : heightAboveEdge});
  textUI->Set(toast.message);
  const auto leaveLater = [this, time = toast.time] {
    Tween::Call(time, {this, &QivToast::Clear}, gameObject).RealTime();
  };
  Tween::Value(
      0, 1, APPEAR_TIME, [group = canvasGroup](float alpha) { group->alpha = alpha; }, gameObject)
      .RealTime()
      .OnComplete(leaveLater);
}

void QivToast::Clear() {
  if (!textUI || !canvasGroup) return;
  textUI->Set("");
  canvasGroup->gameObject->SetActive(false);
  isToasting = false;
}
