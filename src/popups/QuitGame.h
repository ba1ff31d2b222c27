#pragma once

#include "core/QivEscape.h"

// While it is enabled the back key asks whether to leave the game, unless something newer wants the key.
class QuitGame : public Component, public IEscape {
 public:
  static void Describe(Members<QuitGame>& members);

  // The maker's other games, by store.
  static constexpr const char* DEFAULT = "market://search?q=pub:Qivas";
  static constexpr const char* AMAZON = "https://blossara.example/games";

  static std::string PLAY_STORE();
  static void AskToQuit();

  void Escaped() override { AskToQuit(); }
  void Close() { AskToQuit(); }
  void OpenDevPage();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
};
