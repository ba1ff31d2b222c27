/*
 * Fills the popup from LiveEventManager and passes the player's two inputs back to it. RefreshUI
 * runs when the popup is enabled and again after Toggle and Rate, so texts and buttons are redrawn
 * from the manager's state. Toggle flips the static participation flag, and Rate stores that a
 * rating was given.
 */
#include "events/keyrush/LiveEventPopUpUI.h"

#include "engine/ui/Image.h"
#include "events/keyrush/LiveEventManager.h"
#include "text/TextStrings.h"
#include "ui/texts/QivText.h"

COMPONENT(LiveEventPopUpUI, Component) {
  FIELDS(Check, Banners, Banner, EventTitle, EventDescription, RateEventUI);
  OPERATIONS(Toggle, Rate);
}

namespace {

struct Words {
  Localization::rowIds title, description;
};

// None and kinds without a case here get the general pair, so a new LiveEvent still shows words.
Words WordsFor(LiveEvent kind) {
  switch (kind) {
    case LiveEvent::KeyRush:
      return {Localization::ID_EVENT_TITLE_KEYRUSH, Localization::ID_EVENT_KEYRUSH_DES};
    case LiveEvent::CrownRush:
      return {Localization::ID_CROWNRUSH_NAME, Localization::ID_CROWN_RUSH_INFO};
    default:
      return {Localization::ID_EVENT_CURRENT_EVENT, Localization::ID_COMING_SOON};
  }
}

}  // namespace

void LiveEventPopUpUI::RefreshUI() {
  const auto events = LiveEventManager::Instance();
  const LiveEvent kind = events->GetCurrentLiveEvent();
  Check->SetActive(LiveEventManager::IsParticipatingEvents);
  SetEventImage(kind);
  EventTitle->Set(TextStrings::Get(WordsFor(kind).title));
  EventDescription->Set(TextStrings::Get(WordsFor(kind).description));
  RateEventUI->SetActive(kind != LiveEvent::None && !events->IsCurrentEventRated());
}

// Without an event the last picture stays.
void LiveEventPopUpUI::SetEventImage(LiveEvent kind) {
  if (kind != LiveEvent::None) Banner->sprite = Banners[static_cast<size_t>(kind)];
}

void LiveEventPopUpUI::Toggle() {
  LiveEventManager::IsParticipatingEvents = !LiveEventManager::IsParticipatingEvents;
  // The flag is flipped first, so the scheduling already meets the new choice.
  LiveEventManager::Instance()->ScheduleNotifications();
  RefreshUI();
}

// Only whether the player has rated is kept.
void LiveEventPopUpUI::Rate(int) {
  LiveEventManager::Instance()->SetCurrentEventRating(true);
  RefreshUI();
}
