#include "boot/Managers.h"

#include "analytics/LocalAnalytics.h"
#include "core/GamePerformanceManager.h"
#include "core/QivEscape.h"
#include "core/QivMainThreadDispatcher.h"
#include "core/QivSceneManager.h"
#include "core/QivTween.h"
#include "core/QivUpdateManager.h"
#include "core/StatusBarManager.h"
#include "text/TextStrings.h"

namespace {

template <class T>
std::string Touch() {
  return T::Instance()->gameObject->Name();
}

}  // namespace

const std::vector<ManagerRow>& CoreManagers() {
  static const std::vector<ManagerRow> rows = {
      {0, Touch<QivUpdateManager>},
      {0, Touch<LocalAnalytics>},
      {0, Touch<QivTween>},
      {0, Touch<QivSceneManager>},
      {0, Touch<QivMainThreadDispatcher>},
      {0, Touch<StatusBarManager>},
      // Here the screen's shape is read and the clouds appear.
      {1, Touch<GamePerformanceManager>},
  };
  return rows;
}

const std::vector<ManagerRow>& GameManagers() {
  static const std::vector<ManagerRow> rows = {
      {2, Touch<TextStrings>},
  };
  return rows;
}
