#pragma once

#include <optional>

#include "services/clans/ServedClan.h"

// The simulated players, so that nobody is alone on this machine: they have clans of their own, let newcomers in, join
// new clans, give lives, ask for them and chat. content/web/clans.json says who they are and how quick.
class ClanCompany {
 public:
  ClanCompany();

  // As they are until a player has come to one of them.
  List<ServedClan> Clans(DateTime now) const;
  std::optional<ServedClan> Clan(const std::string& id, DateTime now) const;

  // What a player has done makes them plan their answers.
  void OnFounded(ServedClan& clan, DateTime now) const;
  void OnEntered(ServedClan& clan, const ServedClan::Member& player, DateTime now) const;
  void OnAskedForLives(ServedClan& clan, const std::string& requestId, DateTime now) const;
  // Does all that has fallen due, in its order, and lets everybody into an open clan who still waits.
  void CatchUp(ServedClan& clan, DateTime now) const;

 private:
  struct Seed {
    std::string name, description;
    int icon = 1, minLevel = 0, members = 1, helpsEach = 0;
    bool isClosed = false;

    static void Describe(Members<Seed>& members);
  };
  struct Script {
    float acceptsAfterMinutes = 0, greetsAfterMinutes = 0, asksEveryHours = 0, chatsEveryHours = 0;
    List<float> givesAfterMinutes, knocksAfterMinutes;
    List<std::string> names, greetings, lines;
    List<Seed> clans;

    static void Describe(Members<Script>& members);
  };

  ServedClan Grow(int index, DateTime now) const;
  ServedClan::Member NewMate(ServedClan& clan) const;
  void Do(ServedClan& clan, const ServedClan::Plan& plan, DateTime now) const;

  Script script;
};
