#pragma once

#include "Common.h"
#include "PlayedMap.h"
#include "engine/records/Json.h"
#include "services/web/LocalServer.h"

// The clans' page, played by its screens. Other players act through the backend alone.
class PlayedClans : public PlayedMap {
 public:
  using PlayedMap::PlayedMap;

  // From the title to the map, signed in and with the clan fetched.
  void Arrive(int level = 25);
  void OpenClans();
  // Out to the map and in again, late enough for the chat to be fetched anew.
  void ComeBackAfter(double minutes);
  // Waits for the button, and afterwards for what it has set off.
  void Press(const std::string& path);
  // The row of a list that shows this text, or a button in it.
  void PressInRow(const std::string& text, const std::string& button = {});
  void Fill(const std::string& field, const std::string& text);
  void Write(const std::string& message);
  // These begin at the options, and end in the chat.
  void Found(const std::string& name, bool isClosed = false);
  void Join(const std::string& name);
  // The details of a clan, from the options.
  void LookUp(const std::string& name);

  // How many active texts read just so.
  static int Count(const std::string& text);
  static bool Shows(const std::string& text) { return Count(text) > 0; }
  static Ref<GameObject> Row(const std::string& text);
  std::string TextAt(const std::string& path) const;
  bool IsShown(const std::string& path) const;

  static LocalServer& Server();
  // The bodies of the requests so far, without game and player.
  static List<std::string> Sent(const std::string& operation);
  // What the backend answers somebody else.
  static Json Ask(const std::string& player, const std::string& operation, const std::string& body = "{}");
  static Json JoinAs(const std::string& player, const std::string& clanId, int level = 30);
  static std::string FoundAs(const std::string& player, const std::string& name, const char* type = "Open");
};
