#pragma once

#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "backend/QivasAPIUserDeviceManager.h"
#include "devtools/QivTesterTool.h"
#include "engine/ui/InputField.h"
#include "services/Services.h"
#include "services/backend/LocalBackend.h"

// Somebody whom the backend may mark as a tester.
class Tester : public PlayedMap {
 public:
  using PlayedMap::PlayedMap;

  void HearFromServer(bool isTester) {
    WaitForTitle();
    const std::string config = std::string(R"({"IsTester": )") + (isTester ? "true" : "false") + "}";
    Service<Backend>::As<LocalBackend>()->server.AnswerNext("/UserDeviceSyncAPI/",
                                                            {.body = R"({"Status": 0, "GameConfig": )" + config + "}"});
    RunUntil([] { return static_cast<bool>(QivasAPIUserDeviceManager::Instance()->lastFetchConfig); });
  }

  void BecomeTester() {
    HearFromServer(true);
    QivTesterTool::Instance()->TogglePlayerAsTester();
    Step();
  }

  // Opens the console and the section, and leaves both closed.
  void Press(const std::string& section, const std::string& key, const std::string& typed = {}) {
    Tap("OpenConsole");
    Tap(section);
    Step(3);
    if (!typed.empty()) {
      const Ref<GameObject> field = Find(key + "Field") ? Find(key + "Field") : Find(key)->Parent()->Find("Field");
      field->Get<InputField>()->SetText(typed);
    }
    Tap(key);
    if (!CanTap("CloseConsole")) return;
    Tap(section);
    Tap("CloseConsole");
  }
};
