/*
 * Gives the tests of passes and offers their common steps: tapping, waiting for gifts or an
 * arrival, and reading what is shown or reported. The waits follow the game's state and then add a
 * moment for it to settle.
 */
#pragma once

#include <gtest/gtest.h>

#include "Interruptions.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/ItemManager.h"
#include "map/arrival/ShowAdPopup.h"
#include "monetization/store/BillingManager.h"
#include "rewards/GiftUI.h"
#include "rewards/OwedGifts.h"
#include "services/Services.h"
#include "services/analytics/LocalEventCollector.h"
#include "services/store/LocalStore.h"
#include "ui/texts/QivText.h"

// What the tests of passes and offers do again and again.

inline LocalStore& TheStore() { return *Service<Store>::As<LocalStore>(); }

// An object that does not exist counts as not shown, so a test need not tell the two apart.
inline bool Shows(const Driver& game, const std::string& path) {
  const auto object = game.Find(path);
  return object && object->IsActiveInTree();
}

inline std::string TextOf(const Driver& game, const std::string& path) { return game.Get<QivText>(path)->Get(); }

inline void TapAndWait(Player& game, const std::string& path) {
  game.TapWhenShown(path);
  game.Run(0.7);
}

inline void WaitForGifts(Player& game) {
  // The gifts may not be owed yet right after a tap, and the empty list would end the wait at
  // once.
  game.Run(0.3);
  game.RunUntil([] { return OwedGifts::All().empty(); });
  game.Run(1);
}

inline void WaitForArrival(Player& game) {
  // Needs a reachable store, or it waits in vain.
  game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed && BillingManager::IsBillingConnected(); });
  game.Run(0.7);
}

// Another arrival on the map, after a level that was played before.
inline void ArriveAgain(Player& game) {
  game.ComeBackFrom(3);
  WaitForArrival(game);
}

inline int Reported(const std::string& words) {
  const auto calls = Service<EventCollector>::As<LocalEventCollector>()->Calls("LogEvent");
  return static_cast<int>(std::ranges::count_if(
      calls, [&](const ServiceCall& call) { return call.ToText().find(words) != std::string::npos; }));
}
