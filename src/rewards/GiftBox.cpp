/*
 * Plays a gift box in two ways. As one of the free gift's boxes it is reset, given a reward and
 * opened by a tap, which tells FreeGiftUI the choice and gives the reward a little later; the
 * others can then show what they held. By itself, AutoGiftBox opens it and AutoGiftBoxContinue
 * follows after a delay. Both ways go through PlayAnim, whose handlers show and hide the reward.
 */
#include "rewards/GiftBox.h"

#include "core/QivLog.h"
#include "engine/animation/SkeletonView.h"
#include "engine/ui/Button.h"
#include "engine/world/Tween.h"
#include "rewards/GiftManager.h"
#include "rewards/localgift/FreeGiftUI.h"
#include "ui/texts/QivText.h"

COMPONENT(GiftBox, Component) {
  FIELDS(freeGiftUI, giftBoxSpine, rewardObj, rewardImage, rewardQuantityText, button);
  OPERATIONS(OnCollectReward, AnimEvent_GiveSelectedReward, AnimEvent_ShowUncollectedReward);
  members.Operation("AnimEvent_Reveal_VideoFinished", &GiftBox::AutoGiftBoxContinue);
}

// ---- One of the free gift's boxes ----

void GiftBox::Reset() {
  giftBoxSpine->Initialize(true);
  giftBoxSpine->Play(IDLE_ANIMATION, true);
  gameObject->SetLocalEuler({});
  collected = false;
  // No reward is chosen until SetReward gives an index.
  myRewardIndex = -1;
  rewardObj->SetActive(false);
  rewardQuantityText->Set("");
}

void GiftBox::SetReward(int index, const GiftReward& gift) {
  myRewardIndex = index;
  rewardQuantityText->Set(gift.GetRewardText());
  rewardImage->sprite = GiftManager::Instance()->GetGiftIcon(gift.type);
  rewardObj->SetActive(false);
}

void GiftBox::SetInteractable(bool value) { button->interactable = value; }

void GiftBox::OnCollectReward() {
  // Taps are ignored while a collection is under way, so a second box cannot be chosen meanwhile.
  if (freeGiftUI->Collecting()) return;
  PlayAnim(OPEN_ANIMATION, false);
  // Timed from the tap and not from the end of the animation, so a new length of the animation
  // calls for a look at this number.
  CallLater(this, &GiftBox::AnimEvent_GiveSelectedReward, 0.8f);
  freeGiftUI->OnSelectReward(myRewardIndex);
}

void GiftBox::AnimEvent_GiveSelectedReward() {
  collected = true;
  freeGiftUI->GiveReward(gameObject->Position());
}

void GiftBox::AnimEvent_ShowUncollectedReward() { rewardObj->SetActive(true); }

void GiftBox::ShowUncollectedReward() {
  // The flag is set only 0.8 seconds after the tap, so this must be called later than that to
  // leave out the chosen box.
  if (!collected) PlayAnim(OPEN_1_ANIMATION, false);
}

// ---- A box that opens by itself ----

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
  // This second comes on top of the delay: with a delay of 2 the box goes on about 3 seconds after
  // it began to open.
  Tween::Call(1, {this, &GiftBox::AutoGiftBoxContinue}, gameObject);
}

void GiftBox::R() {
  giftBoxSpine->Initialize(true);
  giftBoxSpine->Advance(0);
}

// ---- The figure ----

void GiftBox::PlayAnim(const std::string& name, bool loop) {
  if (!giftBoxSpine->HasState()) return QivLog::Error("spineAnimationState is null");
  // PlayAnim runs for each animation, and AddOnce keeps the handlers from piling up. They are
  // added before Play so that the start is not missed.
  giftBoxSpine->Started.AddOnce({this, &GiftBox::OnAnimationStarted});
  giftBoxSpine->Completed.AddOnce({this, &GiftBox::OnAnimationCompleted});
  giftBoxSpine->Play(name, loop);
}

// The two openings treat the reward in opposite ways: OPEN_1_ANIMATION shows it 0.4 seconds after
// the start and hides it at the end, while OPEN_ANIMATION shows it at the end and leaves it there.
void GiftBox::OnAnimationStarted(const std::string& name) {
  if (name == OPEN_1_ANIMATION) Tween::Call(0.4f, {this, &GiftBox::AnimEvent_ShowUncollectedReward}, gameObject);
}

void GiftBox::OnAnimationCompleted(const std::string& name) {
  if (name == OPEN_ANIMATION) rewardObj->SetActive(true);
  if (name == OPEN_1_ANIMATION) rewardObj->SetActive(false);
}
