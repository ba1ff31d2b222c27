/*
 * Checks that the platform's services are available and then starts sign-in, analytics,
 * configuration and push messages in that order. Init starts the check, which waits until the app
 * isn't paused; a good answer queues StartServices on the main thread, a bad one marks the suite
 * unavailable and starts nothing.
 */
#include "analytics/QivFireInitializer.h"

#include "analytics/QivFireAnalyticsManager.h"
#include "analytics/notifications/QivFirePushNotification.h"
#include "config/QivFireConfigManager.h"
#include "core/QivFire.h"
#include "core/QivMainThreadDispatcher.h"
#include "services/Asking.h"
#include "services/Services.h"
#include "services/config/ServiceSuite.h"
#include "social/account/QivFireAuthManager.h"

void QivFireInitializer::Init() {
  QivSingleton::Init();
  StartTask(CheckDependencies());
}

Task<> QivFireInitializer::CheckDependencies() {
  co_await Until([this] { return !IsPaused; });
  QivLog::Warn("Checking what the services need");
  const auto checked = [self = Ref<QivFireInitializer>(this)](ServiceSuite::Status status) {
    // The answer can arrive after this object has gone.
    if (!self) return;
    if (status != ServiceSuite::Status::Available) {
      *QivFire::IsAvailable = false;
      QivLog::Error("Could not resolve all dependencies: " + EnumName(status));
      return;
    }
    QivFire::app = Service<ServiceSuite>::Get()->AppName();
    // Reads the name stored just above, so the order of the two matters.
    QivLog::Warn("Services are available to " + *QivFire::app);
    *QivFire::IsAvailable = true;
    QivMainThreadDispatcher::Instance()->Enqueue(StartServices(self));
  };
  AskUntilAnswered(checked, [](const auto& answer) { Service<ServiceSuite>::Get()->CheckAndFix(answer); });
}

Task<> QivFireInitializer::StartServices(Ref<QivFireInitializer> self) {
  QivLog::Warn("Services start on the main thread: " + BoolText(QivMainThreadDispatcher::IsMainThread()));
  co_await NextFrame();
  // Leaves if the suite is unavailable or was initialized already.
  if (!*QivFire::IsAvailable || *QivFire::isInitialized) co_return;
  co_await Seconds(DELAY);
  *QivFire::isInitialized = true;
  QivLog::Warn("Services are starting");
  QivFireAuthManager::Instance();
  co_await Seconds(DELAY);
  QivFireAnalyticsManager::Instance();
  co_await Seconds(DELAY);
  QivFireConfigManager::Instance()->Initialize();
  co_await Seconds(DELAY);
  QivFirePushNotification::Instance()->Initialize();
  co_await Seconds(DELAY);
  // Raised before the object is destroyed, after five delays, so at least 2.5 seconds after the
  // start.
  self->onQivFireInitialized.Raise();
  self->gameObject->Destroy();
}
