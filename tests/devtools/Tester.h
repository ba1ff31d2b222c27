/*
 * Plays the game as somebody whom the backend may call a tester, and works its developer tools the
 * way a finger would. HearFromServer queues the server's answers and waits for one to be taken in;
 * BecomeTester builds on it and then switches tester mode on. After that Press goes through the
 * console, while TapDrawn finds keys that have no object name of their own to go by.
 */
#pragma once

#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "backend/QivasAPIUserDeviceManager.h"
#include "config/GlobalData.h"
#include "devtools/QivTesterTool.h"
#include "engine/ui/InputField.h"
#include "map/MapGameSceneTransitioner.h"
#include "play/gameplay/GameplayController.h"
#include "services/Services.h"
#include "services/backend/LocalBackend.h"

// Somebody whom the backend may mark as a tester.
class Tester : public PlayedMap {
 public:
  using PlayedMap::PlayedMap;

  void HearFromServer(bool isTester) {
    WaitForTitle();
    const std::string config = std::string(R"({"IsTester": )") + (isTester ? "true" : "false") + "}";
    // It is asked again whenever the date has moved on.
    for (int answer = 0; answer < 10; answer++) {
      // The answer nests one object in another. For a tester the whole body reads {"Status": 0,
      // "GameConfig": {"IsTester": true}}.
      Service<Backend>::As<LocalBackend>()->server.AnswerNext(
          "/UserDeviceSyncAPI/", {.body = R"({"Status": 0, "GameConfig": )" + config + "}"});
    }
    // Returning before a config has been fetched would let BecomeTester toggle while the flag is
    // still unknown.
    RunUntil([] { return static_cast<bool>(QivasAPIUserDeviceManager::Instance()->lastFetchConfig); });
  }

  void BecomeTester() {
    HearFromServer(true);
    QivTesterTool::Instance()->TogglePlayerAsTester();
    Step();
  }

  // A key that code draws, by its words.
  void TapDrawn(const std::string& label) {
    for (const auto& text : Scenes::FindAll<AnyText>()) {
      // The parent has to be called Box, so an ordinary text with the same words is passed over.
      // The tap goes to that box, not to the text.
      if (text->text == label && text->graphic.gameObject->Parent()->Name() == "Box")
        return Tap(*text->graphic.gameObject->Parent());
    }
    throw std::runtime_error(label + " doesn't show");
  }

  void EnterLevel(int level) {
    GlobalData::Level = level;
    MapGameSceneTransitioner::Instance()->GoToGameFromMapScene();
    WaitForCurtain();
    RunUntil([] { return GameplayController::Instance()->IsGameTouchable(); });
    Run(1);
  }

  // Opens the console and the section, and leaves both closed.
  void Press(const std::string& section, const std::string& key, const std::string& typed = {}) {
    Tap("OpenConsole");
    Tap(section);
    Step(3);
    if (!typed.empty()) {
      // A key's input is either named after it, as "LevelField" for "Level", or is a plain "Field"
      // beside it under the same parent.
      const Ref<GameObject> field = Find(key + "Field") ? Find(key + "Field") : Find(key)->Parent()->Find("Field");
      field->Get<InputField>()->SetText(typed);
    }
    Tap(key);
    // Some keys take the console away themselves, and then there is neither a section nor a
    // console left to close.
    if (!CanTap("CloseConsole")) return;
    Tap(section);
    Tap("CloseConsole");
  }
};
