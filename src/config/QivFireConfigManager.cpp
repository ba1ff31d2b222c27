/*
 * Takes remote settings through a chain of steps: hand over the built-in values, fetch, activate,
 * take over, tell the listeners. Each step starts the next from its callback, which first moves to
 * the main thread, where the manager's state is used. A timer under EVENT_FETCH_CONFIG_KEY decides
 * when RefreshPause may start the chain again from the fetch.
 */
#include "config/QivFireConfigManager.h"

#include "config/QivFireConfig.h"
#include "core/QivFire.h"
#include "core/QivMainThreadDispatcher.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/base/Threads.h"
#include "services/Services.h"

void QivFireConfigManager::Initialize() {
  // Stands before the check for a service, so the refresh is tried once the time has caught up
  // even if none was found here.
  QivUnbiasedTime::TimeCaughtUp->AddOnce(this, &QivFireConfigManager::RefreshPause);
  const auto service = Service<RemoteConfig>::Get();
  if (!service) return;
  // The outcome is ignored: the first fetch starts even when handing over the built-in values
  // failed.
  service->SetDefaults(QivFireConfig::defaultConfigValues(), [self = Ref(this)](const RemoteConfig::Outcome&) {
    Threads::OnMain([self] {
      Log::Message("@@@@@@@@@@@@@@@@@ RemoteConfig configured and ready!");
      QivFireConfig::PreCacheAllValues();
      self->FetchDataAsync();
    });
  });
}

void QivFireConfigManager::FetchDataAsync() {
  Log::Message("@@@@@@@@@@@@@@@@@ Firebase Remote Config Fetching data...");
  // Set before the fetch has ended, so a fetch that fails, is canceled or never answers leaves a
  // wait of one hour. Only Activated lengthens it to six.
  QivEventManager::Instance()->ResetRegisterEventHours(EVENT_FETCH_CONFIG_KEY, EVENT_FETCH_CONFIG_FAIL_HOURS);
  fetchTask.reset();
  const auto service = Service<RemoteConfig>::Get();
  if (!service) return;
  service->Fetch([self = Ref(this)](const RemoteConfig::Outcome& outcome) {
    QivMainThreadDispatcher::Instance()->Enqueue([self, outcome] {
      self->fetchTask = outcome;
      self->QivFireConfigFetched();
    });
  });
}

void QivFireConfigManager::QivFireConfigFetched() {
  if (!fetchTask) return;
  switch (fetchTask->end) {
    case RemoteConfig::End::Canceled:
      Log::Warning("(\"@@@@@@@@@@@@@@@@@ Firebase Fetch canceled.");
      break;
    case RemoteConfig::End::Failed:
      Log::Warning("(\"@@@@@@@@@@@@@@@@@ Firebase Fetch encountered an error.");
      break;
    case RemoteConfig::End::Completed:
      Log::Warning("(\"@@@@@@@@@@@@@@@@@ Firebase  Fetch completed successfully!");
      break;
  }
  // Runs after all three endings: whether to activate depends on the status that the service
  // reports, not on how the task ended.
  ActOn(Service<RemoteConfig>::Get()->LastFetch());
  Log::Warning(" @@@@ QivFireConfig  = " + QivFireConfig::ToConfigString());
}

void QivFireConfigManager::ActOn(const RemoteConfig::FetchInfo& fetch) {
  using Failure = RemoteConfig::FetchFailure;
  if (fetch.status == RemoteConfig::FetchStatus::Success) {
    Service<RemoteConfig>::Get()->Activate([self = Ref(this)](const RemoteConfig::Outcome& outcome) {
      Threads::OnMain([self, outcome] { self->Activated(outcome); });
    });
  } else if (fetch.status == RemoteConfig::FetchStatus::Pending) {
    Log::Message("(\"@@@@@@@@@@@@@@@@@ Firebase Latest Fetch call still pending.");
  } else if (fetch.failure == Failure::Throttled) {
    Log::Error("(\"@@@@@@@@@@@@@@@@@ Firebase Fetch throttled until " + fetch.throttledUntil.ToText());
  } else if (fetch.failure == Failure::Error) {
    Log::Warning("(\"@@@@@@@@@@@@@@@@@ Firebase Fetch failed for unknown reason");
  }
}

void QivFireConfigManager::Activated(const RemoteConfig::Outcome& outcome) {
  if (outcome.end == RemoteConfig::End::Canceled) {
    Log::Warning("@@@@@@@@@@@@@@@@@ Firebase Activate canceled.");
    return;
  }
  if (outcome.end == RemoteConfig::End::Failed) {
    Log::Warning("@@@@@@@@@@@@@@@@@ Firebase Activate encountered an error: " + outcome.error);
    return;
  }
  // Reached only after a successful activation; the returns above keep the one-hour wait, the old
  // values and the listeners' silence.
  QivEventManager::Instance()->ResetRegisterEventHours(EVENT_FETCH_CONFIG_KEY, EVENT_FETCH_CONFIG_HOURS);
  QivFireConfig::PreCacheAllValues();
  ConfigUpdated->Raise();
}

void QivFireConfigManager::RefreshPause() {
  // The order matters: until the game is initialized, the event manager isn't even asked.
  if (QivFire::isInitialized->load() && QivEventManager::Instance()->IsReady(EVENT_FETCH_CONFIG_KEY, true)) {
    FetchDataAsync();
  }
}
