#pragma once

#include "events/timed/TimedEventButton.h"

enum class TABS;

class TundrelPassMapButton : public TimedEventButton {
 public:
  static void Describe(Members<TundrelPassMapButton>& members);

 private:
  bool IsLive() const override;
  std::optional<TimeSpan> TimeLeft() const override;
  void Open() override;
  void OnCreated() override;
  void OnDestroyed() override;
};

// The season's tab, and the button on its page.
class TundrelPassButton : public QivButtonInteractable {
 public:
  static void Describe(Members<TundrelPassButton>& members);

  // Before the player has come far enough the tab tells when he will have; later it is there while a season is open.
  static bool HasTab();
  void Open();
  void OnClick() override { Open(); }
};

// Whoever leaves the season's page leaves its popups.
class DuvessaPassPage : public Component {
 public:
  static void Describe(Members<DuvessaPassPage>& members);

 private:
  void OnEnabled() override;
  void OnDestroyed() override;
  void OnPageChange(TABS tab);
};

// Says, where the pass is advertised, that it doubles gifts.
class TundrelPassOfferText : public Component {
 public:
  static void Describe(Members<TundrelPassOfferText>& members);

 private:
  void OnEnabled() override;
};
