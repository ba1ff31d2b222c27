/*
 * Gives the account tests a player who can be led through the connect screen, along with ways to
 * look into the backend and to fake progress. The waits build on each other: Use opens the screen
 * with OpenConnect, which first waits for the account, so a test can call Use straight after a
 * start. The static helpers reach services of the running app and need one that has been started.
 */
#pragma once

#include <gtest/gtest.h>

#include "Common.h"
#include "Player.h"
#include "backend/Qivas.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/ItemManager.h"
#include "engine/app/Platform.h"
#include "engine/net/Reachability.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "services/accounts/LocalAuthentication.h"
#include "services/accounts/LocalGameServices.h"
#include "services/accounts/LocalSocialNetwork.h"
#include "services/backend/LocalBackend.h"
#include "services/config/LocalRemoteConfig.h"
#include "services/shared/Mailbox.h"
#include "services/shared/SharedFile.h"
#include "services/web/LocalWebServers.h"
#include "social/account/QivFireAuthManager.h"

// A player who signs in and out on the title.
class Connected : public Player {
 public:
  using Player::Player;
  enum Who { Ada, Ben };

  // The leading colons are needed because this method hides the global type of the same name.
  static LocalServer& Backend() { return Service<::Backend>::As<LocalBackend>()->server; }
  static int Requests(const std::string& path) {
    return static_cast<int>(std::ranges::count(Backend().Requests(), path, &LocalRequest::path));
  }
  static void SetRemotely(const std::string& json) {
    Service<WebServers>::As<LocalWebServers>()->server.Serve(std::string("/data") + LocalRemoteConfig::PATH,
                                                             LocalReply{.body = json});
  }

  // Fits only starts that do get an account. Where one is held back or refused, wait for the title
  // alone.
  void WaitForAccount() {
    WaitForTitle();
    RunUntil(&Qivas::IsConnected);
  }
  void OpenConnect() {
    WaitForAccount();
    TapWhenShown("Menu/Buttons/Connect");
    Run(0.6);
  }
  // "Facebook" or "Google"; until all has come to rest. Who is signed in signs out.
  void Use(const std::string& network, int person = Ada) {
    OpenConnect();
    // Both services get the person, whichever button is tapped. A call without one therefore sets
    // both back to Ada.
    Service<SocialNetwork>::As<LocalSocialNetwork>()->person = person;
    Service<GameServices>::As<LocalGameServices>()->person = person;
    Tap("Screen/Panel/" + network);
    Run(5);
  }
  // The buttons of a panel that a finger reaches.
  std::string Offered(const std::string& panel = "Screen/Panel") const {
    // The order is that of the list, not of the screen, and a space follows each name, as in
    // "Facebook Google ".
    std::string names;
    for (const std::string name : {"Facebook", "Google", "Apple", "Mail", "Delete"}) {
      if (CanTap(panel + "/" + name)) names += name + " ";
    }
    return names;
  }
  // As if these levels had been won.
  static void HasWon(const std::map<int, int>& scores) {
    // Winning a level opens the one after it, so {24, 900} leaves level 25 as the highest. Nothing
    // is sent from here.
    for (const auto& [level, score] : scores) {
      LevelPlayerPrefs::SetScore(level, score);
      LevelPlayerPrefs::SetUnlock(level + 1);
    }
  }
};
