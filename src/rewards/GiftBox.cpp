#include "rewards/GiftBox.h"

#include "core/QivLog.h"
#include "engine/animation/SkeletonView.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"

COMPONENT(GiftBox, Component) {
  members("giftBoxSpine", &GiftBox::giftBoxSpine);
  members("rewardObj", &GiftBox::rewardObj);
  members("rewardImage", &GiftBox::rewardImage);
}

void GiftBox::AutoGiftBox(float delay, const Ref<Sprite>& reward, const Action<>& whenOpen) {
  rewardObj->SetActive(false);
  rewardImage->gameObject->SetActive(static_cast<bool>(reward));
  if (reward) rewardImage->sprite = reward;
  callback = whenOpen;
  gameObject->SetActive(true);
  StartTask(Open(delay));
}

Task<> GiftBox::Open(float delay) {
  PlayAnim(OPEN_ANIMATION, false);
  co_await Seconds(delay);
  Tween::Call(1, {this, &GiftBox::AutoGiftBoxContinue}, gameObject);
}

void GiftBox::R() {
  giftBoxSpine->Initialize(true);
  giftBoxSpine->Advance(0);
}

void GiftBox::PlayAnim(const std::string& name, bool loop) {
  if (!giftBoxSpine->HasState()) return QivLog::Error("spineAnimationState is null");
  giftBoxSpine->Completed.AddOnce({this, &GiftBox::OnAnimationCompleted});
  giftBoxSpine->Play(name, loop);
}

void GiftBox::OnAnimationCompleted(const std::string& name) {
  if (name == OPEN_ANIMATION) rewardObj->SetActive(true);
}
