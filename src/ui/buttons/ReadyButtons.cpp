/*
 * Small button behaviours built on the shared button classes. Those that react to a tap let the
 * base class handle it first and then do their own work: ask for a rating, press another button,
 * or show an object made from a resource. The tab button does not react to taps here but is
 * switched from outside through its two operations.
 */
#include "ui/buttons/ReadyButtons.h"

#include "engine/assets/Resources.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "engine/world/Tween.h"
#include "services/Services.h"
#include "services/rating/RatingPrompt.h"

COMPONENT(RateMeButton, QivButtonInteractable) { FIELDS(destroyIfRated, backupObjOnDestroy, showNativePopup); }

void RateMeButton::OnCreated() {
  QivButtonInteractable::OnCreated();
  if (backupObjOnDestroy) backupObjOnDestroy->SetActive(false);
  // With destroyIfRated off the service is not even asked, and the backup stays hidden beside the
  // living button.
  if (!destroyIfRated || !Service<RatingPrompt>::Get()->IsRated()) return;
  gameObject->SetActive(false);
  gameObject->Destroy();
  if (backupObjOnDestroy) backupObjOnDestroy->SetActive(true);
}

void RateMeButton::OnClick() {
  QivButtonInteractable::OnClick();
  const auto prompt = Service<RatingPrompt>::Get();
  // The store page is also the fallback: it opens when the native popup is switched off and when
  // OpenDialog returns false.
  if (!showNativePopup || !prompt->OpenDialog()) prompt->OpenStorePage();
}

COMPONENT(DuplicateButton, QivButtonInteractable) { FIELDS(dupButton, addDelay, timeIndependent, delayTime); }

void DuplicateButton::OnClick() {
  QivButtonInteractable::OnClick();
  if (!addDelay) return Fire();
  Tween::Call(delayTime, {this, &DuplicateButton::Fire}, gameObject).RealTime(timeIndependent);
}

void DuplicateButton::Fire() {
  // Checked here rather than at the tap, so a target that was disabled during the delay is not
  // pressed.
  if (dupButton && dupButton->IsInteractable()) dupButton->FireClick();
}

COMPONENT(ButtonBgChanger, QivButtonBase) {
  FIELDS(m_Image, m_text, btnActiveSprite, btnInactiveSprite, orangeText, greenText);
  OPERATIONS(ShowPressedUI, IsInteractable);
}

void ButtonBgChanger::ShowPressedUI(bool show) {
  FindButton();
  m_Image->sprite = show ? btnActiveSprite : btnInactiveSprite;
  m_text->material = show ? greenText : orangeText;
  // The pressed tab takes no taps. Showing it unpressed makes it interactable again, whatever
  // IsInteractable set before.
  button->interactable = !show;
}

void ButtonBgChanger::IsInteractable(bool interact) { button->interactable = interact; }

COMPONENT(SpawnResourceUI, QivButtonInteractable) { FIELDS(parent, resourcePath); }

void SpawnResourceUI::OnClick() {
  QivButtonInteractable::OnClick();
  // Later taps find the kept copy and only switch it on again, so state inside it survives between
  // showings.
  if (!spawnedObj) spawnedObj = GameObject::Copy(*Resources::Get<GameObject>(resourcePath), parent.Get());
  spawnedObj->SetActive(true);
}

void SpawnResourceUI::OnDestroyed() { Resources::FreeUnused(); }
