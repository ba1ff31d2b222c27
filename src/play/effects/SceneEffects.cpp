/*
 * Holds four independent components for the level scene. One flies to a place and leaves another
 * effect there, one copies the count of remaining bubbles once at its start, one opens and closes
 * the boost panel, and one switches itself off in the wrong type of game.
 */
#include "play/effects/SceneEffects.h"

#include "core/Constants.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "play/gameplay/GameplayController.h"
#include "ui/panels/TweenSize.h"

COMPONENT(MushRoomEffect, Component) { FIELDS(endEffect); }

void MushRoomEffect::SpawnEffect(Vector3 position, float time, const Action<>& onComplete) {
  const auto end = [this, position, onComplete] {
    // The copy gets no parent, so it stays when this object is destroyed.
    GameObject::Copy(*endEffect, position, {});
    gameObject->Destroy();
    onComplete();
  };
  Tween::Move(gameObject, position, time).OnComplete(end);
}

COMPONENT(BubbleCountUpdater, Component) { FIELDS(countText); }

void BubbleCountUpdater::OnStarted() { countText->text = GameplayController::Instance()->txtRemainingBubble->text; }

COMPONENT(VerticalBoostButton, QivButtonInteractable) { FIELDS(myTweener, closeButton, icon, open, close); }

void VerticalBoostButton::OnCreated() {
  QivButtonInteractable::OnCreated();
  myTweener->gameObject->SetActive(false);
}

void VerticalBoostButton::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  Check();
}

bool VerticalBoostButton::IsVisible() const { return myTweener && myTweener->gameObject->IsActiveInTree(); }

void VerticalBoostButton::Check() {
  // Reads the panel's present state, so call it after the panel has been switched on or off.
  GameplayController::Instance()->SetIsGameTouchActive(!IsVisible());
  closeButton->SetActive(IsVisible());
  icon->sprite = IsVisible() ? close : open;
}

void VerticalBoostButton::OnClick() {
  QivButtonInteractable::OnClick();
  if (!IsVisible()) {
    myTweener->gameObject->SetActive(true);
    myTweener->ShowAnimated();
    return Check();
  }
  // The icon changes at once, but the panel counts as visible until Hide has finished. Touches
  // therefore stay off until the callback deactivates it and checks again. The button may be gone
  // by then.
  icon->sprite = open;
  myTweener->Hide(true, [self = Ref<VerticalBoostButton>(this)] {
    if (!self) return;
    self->myTweener->gameObject->SetActive(false);
    self->Check();
  });
}

COMPONENT(GameTypeObject, Component) { FIELDS(gameType); }

void GameTypeObject::OnEnabled() {
  // Outside a game the object stays active, and the gameplay controller isn't asked.
  if (Constants::Levels::IsGame() && gameType != GameplayController::Instance()->GameType()) {
    gameObject->SetActive(false);
  }
}
