/*
 * Keeps a button in step with its event through three looks: hidden, locked or live. ShowBtn works
 * out the look, applies it only if it differs from the stored one, then renews the text. Enabling,
 * ticks, taps and the repeated look while hidden all lead there. The stored look starts empty, so
 * the first call applies one in any case.
 */
#include "events/timed/TimedEventButton.h"

#include "events/timed/Countdown.h"
#include "map/hud/MapEventButtonHandler.h"
#include "text/TextStrings.h"
#include "ui/panels/QivToast.h"
#include "ui/texts/QivText.h"

void TimedEventButton::Describe(Members<TimedEventButton>& members) {
  members.Inherit<MapEventButton>();
  FIELDS(timerText);
}

void TimedEventButton::OnCreated() {
  MapEventButton::OnCreated();
  if (const auto text = gameObject->Find("Time/Text"); text && !timerText) timerText = text->Get<QivText>();
  CallLater(this, &TimedEventButton::LookWhileHidden, 1, 1);
}

// Whoever has switched it on, the event decides.
void TimedEventButton::OnEnabled() {
  MapEventButton::OnEnabled();
  // Something else has switched the object on, so a stored Hidden is no longer true. Kept, it
  // would equal the next Hidden, and the button would stay on screen.
  if (look == Look::Hidden) look.reset();
  ShowBtn();
}

void TimedEventButton::Refresh() {
  MapEventButton::Refresh();
  look.reset();
  ShowBtn();
}

void TimedEventButton::LookWhileHidden() {
  // Only for a button that is off itself while its parent is on show.
  if (!gameObject->IsActive() && gameObject->Parent() && gameObject->Parent()->IsActiveInTree()) ShowBtn();
}

void TimedEventButton::ShowBtn() {
  if (const Look next = LookNow(); next != look) Change(next);
  if (look == Look::Live) {
    if (const auto left = TimeLeft()) Countdown::Show(timerText, *left);
  } else if (look == Look::Locked && timerText) {
    timerText->Set(std::to_string(UnlockLevel));
  }
}

TimedEventButton::Look TimedEventButton::LookNow() {
  if (IsLive()) return Look::Live;
  const auto columns = Columns();
  if (!columns || !canShowBeforeUnlock) return Look::Hidden;
  SetUnlockLevel(FirstLevel());
  columns->CheckBtn(this);
  return columns->IsGreyedOut(this) ? Look::Locked : Look::Hidden;
}

// The handler greys out only what stands in a column already.
void TimedEventButton::Change(Look next) {
  // Stored before the object is switched, because that may run OnEnabled and ShowBtn again; the
  // inner call then finds no difference and stops.
  look = next;
  const auto columns = Columns();
  if (!columns) return gameObject->SetActive(next != Look::Hidden);
  // A locked button takes both calls: the first puts it into its column, the second greys it out.
  // Live takes only the first, Hidden only the second.
  if (next != Look::Hidden) columns->ShowBtn(this, gameObject);
  if (next != Look::Live) columns->HideBtn(this, gameObject);
}

Ref<MapEventButtonHandler> TimedEventButton::Columns() const {
  if (!MapEventButtonHandler::HasInstance()) return nullptr;
  const auto columns = MapEventButtonHandler::Instance();
  // A button outside the handler's tree gets null: it is then simply switched on or off and never
  // looks locked.
  return gameObject->IsBelow(*columns->gameObject) ? columns : nullptr;
}

// An event that has ended since the last tick opens nothing.
void TimedEventButton::OnClick() {
  MapEventButton::OnClick();
  ShowBtn();
  if (look == Look::Live) return Open();
  if (look != Look::Locked) return;
  QivToast::Instance()->Show(TextStrings::Get(Localization::ID_UNLOCK_TEXT) + " " + std::to_string(UnlockLevel), 3);
}
