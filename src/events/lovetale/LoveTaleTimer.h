#pragma once

#include "core/QivUpdateManager.h"

// Counts the love tale's window down while a map shows, and ends the run when it is over.
class LoveTaleTimer : public QivUpdater {
 public:
  static void Describe(Members<LoveTaleTimer>& members);

  static inline Static<Event<const std::string&>> onTimerUpdate;  // the time that is left
  static inline Static<Event<>> onTimerEnd;

 protected:
  void OnCreated() override { SetUpdateConfig(1, false); }
  void OnDisabled() override;
  void QivUpdate() override;
};
