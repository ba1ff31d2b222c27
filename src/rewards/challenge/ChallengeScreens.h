/*
 * Declares the challenge's popup and its map button, which both take their state from
 * ChallengeEventManager. The popup registers for updates while it is enabled and redraws itself
 * when the time runs out; the button supplies its base class with liveness, time left and what a
 * click opens.
 */
#pragma once

#include "core/QivUpdateManager.h"
#include "events/timed/TimedEventButton.h"
#include "rewards/popups/Popup.h"

class QIVprogressBar;

// The challenge as it is offered, under way, won or lost.
class ChallengePopupUI : public Popup, public IUpdate {
 public:
  static void Describe(Members<ChallengePopupUI>& members);

  Ref<GameObject> acceptSection, onGoingSection, collectSection, endloseSection, closeBtn;
  Ref<QIVprogressBar> progressBar;
  Ref<QivText> progressText, acceptDescriptionText, progressDescriptionText;
  Ref<QivText> timer;  // its parent is the whole display

  void OnAcceptButtonClicked();
  void OnNotNowButtonClicked();
  void OnPlayButtonClicked();
  void OnCollectButtonClicked();
  void OnCloseButtonClick();
  void Close() override;
  void QivUpdate() override;

 private:
  void OnEnabled() override;
  // Storing what DeRegister returns replaces the old id, so the next OnEnabled starts from a fresh
  // registration.
  void OnDisabled() override { updaterId = QivUpdateManager::DeRegister(updaterId); }
  void SetUI();

  // Set by OnEnabled and passed to DeRegister by OnDisabled.
  std::optional<int> updaterId;
};

class ChallengeEventButton : public TimedEventButton {
 public:
  static void Describe(Members<ChallengeEventButton>& members);
  static constexpr const char* CHALLENGE_EVENT = "Challenge Event";

 private:
  void OnCreated() override;
  bool IsLive() const override;
  std::optional<TimeSpan> TimeLeft() const override;
  void Open() override;
};
