/*
 * Plays the simulated players of a clan: it builds their own clans from a JSON script and lets
 * them answer what others do. The On... methods only push timed plans into clan.plans. CatchUp
 * later takes those that have fallen due, earliest first, and carries them out through Do, which
 * may plan more. The company itself keeps just the script; the state of a clan lives in the
 * ServedClan passed in, where the counter clan.turn picks mates, names and lines in place of
 * chance.
 */
#include "services/clans/ClanCompany.h"

#include "engine/app/App.h"
#include "engine/records/Records.h"
#include "engine/storage/Files.h"
#include "services/shared/SharedFile.h"

namespace {

using Deed = ServedClan::Plan::Deed;
using Mate = ServedClan::Member;

constexpr int avatarCount = 8;

// The id comes from the place in the script, index 0 being "company-1", so reordering the script's
// clans gives a stored clan's id to another seed.
std::string SeedId(int index) { return "company-" + std::to_string(index + 1); }

// They take turns. None when no simulated player fits.
template <class Condition>
Mate* NextMate(ServedClan& clan, Condition fits) {
  List<Mate*> mates;
  for (Mate& member : clan.members) {
    if (member.isSimulated && member.IsIn() && fits(member)) mates.push_back(&member);
  }
  // The turn moves on only when somebody fits: turn 7 with three mates picks the second and leaves
  // turn at 8. The pointer leads into clan.members and goes stale when a member is added or
  // removed.
  return mates.empty() ? nullptr : mates[static_cast<size_t>(clan.turn++) % mates.size()];
}

Mate* NextMate(ServedClan& clan) {
  return NextMate(clan, [](const Mate&) { return true; });
}

const std::string& NextLine(const List<std::string>& lines, ServedClan& clan) {
  // The list must not be empty, as its size is the divisor.
  return lines[static_cast<size_t>(clan.turn++) % lines.size()];
}

// Of a long absence only the end is made up for.
void PlanAgain(ServedClan& clan, const ServedClan::Plan& done, float everyHours, DateTime now) {
  // Without this, zero hours would make the next plan due at once, again and again, and the loop
  // in CatchUp would not end.
  if (everyHours <= 0) return;
  // Every 6 hours, with the last deed 100 hours ago: the next is set 6 hours ago instead of 94,
  // then one now, then one in 6 hours.
  clan.plans.push_back({std::max(done.when.AddHours(everyHours), now.AddHours(-everyHours)), done.deed});
}

}  // namespace

void ClanCompany::Seed::Describe(Members<Seed>& members) {
  members("name", &Seed::name);
  members("description", &Seed::description);
  members("icon", &Seed::icon);
  members("minLevel", &Seed::minLevel);
  members("members", &Seed::members);
  members("helpsEach", &Seed::helpsEach);
  members("isClosed", &Seed::isClosed);
}

void ClanCompany::Script::Describe(Members<Script>& members) {
  members("acceptsAfterMinutes", &Script::acceptsAfterMinutes);
  members("greetsAfterMinutes", &Script::greetsAfterMinutes);
  members("asksEveryHours", &Script::asksEveryHours);
  members("chatsEveryHours", &Script::chatsEveryHours);
  members("givesAfterMinutes", &Script::givesAfterMinutes);
  members("knocksAfterMinutes", &Script::knocksAfterMinutes);
  members("names", &Script::names);
  members("greetings", &Script::greetings);
  members("lines", &Script::lines);
  members("clans", &Script::clans);
}

ClanCompany::ClanCompany()
    : script(Records::FromText<Script>(Files::Read(App::Options().contentFolder + "/web/clans.json"))) {}

List<ServedClan> ClanCompany::Clans(DateTime now) const {
  List<ServedClan> clans;
  for (int i = 0; i < script.clans.Count(); i++) clans.push_back(Grow(i, now));
  return clans;
}

std::optional<ServedClan> ClanCompany::Clan(const std::string& id, DateTime now) const {
  for (int i = 0; i < script.clans.Count(); i++) {
    if (SeedId(i) == id) return Grow(i, now);
  }
  return std::nullopt;
}

// Always with the same members. Somebody has just asked for lives, so that a newcomer can help at once.
ServedClan ClanCompany::Grow(int index, DateTime now) const {
  const Seed& seed = script.clans[static_cast<size_t>(index)];
  ServedClan clan;
  clan.id = SeedId(index);
  clan.name = seed.name;
  clan.description = seed.description;
  clan.icon = seed.icon;
  clan.minLevel = seed.minLevel;
  clan.isClosed = seed.isClosed;
  // Clans start 11 numbers apart, so their first mates differ in name and level.
  clan.turn = index * 11;
  // NewMate reads the clan's id, minLevel and turn, so these are set before.
  clan.Found(NewMate(clan), now.AddDays(-3));
  while (clan.Size() < seed.members) clan.members.push_back(NewMate(clan));
  if (clan.Size() > 1) clan.members[1].role = ServedClan::Role::CoLeader;
  for (Mate& mate : clan.members) {
    mate.joined = now.AddDays(-3);
    // The factor runs from 1/5 to 9/5: with helpsEach 10, level 35 gives 10 * 9 / 5 = 18 and level
    // 36 gives 2.
    mate.helps = seed.helpsEach * (mate.level % 9 + 1) / 5;
    clan.helps += mate.helps;
  }
  // Both lie in the past, so the first CatchUp does them and the clan has a chat to show.
  clan.plans = {{now.AddHours(-2 * script.chatsEveryHours), Deed::Chat}, {now.AddSeconds(-1), Deed::Ask}};
  return clan;
}

Mate ClanCompany::NewMate(ServedClan& clan) const {
  const int number = clan.turn++;
  const std::string& name = script.names[static_cast<size_t>(number) * 23 % script.names.size()];
  // As 5 and 8 share no divisor, eight mates in a row get eight different avatars.
  const Json profile = Json::Members{{"Name", name}, {"AvtaarId", number * 5 % avatarCount}};
  // The level never falls below the clan's minimum: number 2 with minLevel 10 gives 10 + 85 % 60 =
  // 35.
  return {.id = clan.id + "-mate-" + std::to_string(number),
          .profile = profile,
          .level = clan.minLevel + (number * 37 + 11) % (40 + 2 * clan.minLevel),
          .isSimulated = true};
}

void ClanCompany::OnFounded(ServedClan& clan, DateTime now) const {
  // A five-byte name with icon 3 starts at 15, so name and icon must be set by now.
  clan.turn = static_cast<int>(clan.name.size()) * clan.icon;
  for (const float minutes : script.knocksAfterMinutes) clan.plans.push_back({now.AddMinutes(minutes), Deed::Knock});
  clan.plans.push_back({now.AddHours(script.asksEveryHours), Deed::Ask});
  clan.plans.push_back({now.AddHours(script.chatsEveryHours), Deed::Chat});
}

void ClanCompany::OnEntered(ServedClan& clan, const Mate& player, DateTime now) const {
  if (player.IsIn()) {
    clan.plans.push_back({now.AddMinutes(script.greetsAfterMinutes), Deed::Greet, player.id});
  } else {
    clan.plans.push_back({now.AddMinutes(script.acceptsAfterMinutes), Deed::Accept, player.id});
  }
}

void ClanCompany::OnAskedForLives(ServedClan& clan, const std::string& requestId, DateTime now) const {
  for (const float minutes : script.givesAfterMinutes) {
    clan.plans.push_back({now.AddMinutes(minutes), Deed::Give, requestId});
  }
}

void ClanCompany::CatchUp(ServedClan& clan, DateTime now) const {
  for (;;) {
    // Searched anew each round, because a deed may plan another that is due as well.
    const auto next = std::ranges::min_element(clan.plans, {}, &ServedClan::Plan::when);
    if (next == clan.plans.end() || next->when > now) break;
    // Taken out before it is done: Do pushes new plans, which may move the list's storage.
    const ServedClan::Plan due = std::move(*next);
    clan.plans.erase(next);
    Do(clan, due, now);
  }
  const auto leader = std::ranges::find(clan.members, ServedClan::Role::Leader, &Mate::role);
  for (Mate& mate : clan.members) {
    // Looked at for each mate, since everyone let in may fill the clan.
    if (clan.isClosed || clan.IsFull() || mate.IsIn()) continue;
    clan.Accept(mate, *leader, now);
    OnEntered(clan, mate, now);
  }
  clan.ForgetOldMessages(now);
}

void ClanCompany::Do(ServedClan& clan, const ServedClan::Plan& plan, DateTime now) const {
  switch (plan.deed) {
    case Deed::Accept: {
      Mate* const newcomer = clan.Find(plan.about);
      const Mate* const leader = NextMate(clan, [](const Mate& mate) { return mate.Leads(); });
      // The plan simply lapses if the newcomer has gone or is in already, or if no simulated mate
      // leads; then the decision is left to a player.
      if (!newcomer || newcomer->IsIn() || !leader || clan.IsFull()) return;
      clan.Accept(*newcomer, *leader, plan.when);
      return OnEntered(clan, *newcomer, plan.when);
    }
    case Deed::Greet:
      if (const Mate* const mate = NextMate(clan); mate && clan.Find(plan.about)) {
        clan.Say(*mate, NextLine(script.greetings, clan), plan.when);
      }
      return;
    case Deed::Give: {
      ServedClan::Message* const request = clan.FindRequest(plan.about);
      // A request that is gone makes everybody unfit, so the null pointer is never followed below.
      const auto canGive = [&](const Mate& mate) { return request && ServedClan::CanGive(mate, *request); };
      if (Mate* const donor = NextMate(clan, canGive)) clan.Give(*donor, *request, plan.when);
      return;
    }
    case Deed::Ask:
      // The last life is left for a player to give.
      if (const Mate* const mate = NextMate(clan)) {
        const std::string requestId = TextOf(clan.AskForLives(*mate, 3, plan.when).sent, "MessageId");
        for (const int hours : {0, 1}) clan.plans.push_back({plan.when.AddHours(hours), Deed::Give, requestId});
      }
      return PlanAgain(clan, plan, script.asksEveryHours, now);
    case Deed::Chat:
      if (const Mate* const mate = NextMate(clan)) clan.Say(*mate, NextLine(script.lines, clan), plan.when);
      return PlanAgain(clan, plan, script.chatsEveryHours, now);
    case Deed::Knock:
      // Nothing plans an Accept here, so in a closed clan the mate waits until a leader lets him
      // in or the clan opens.
      if (!clan.IsFull()) clan.Enter(NewMate(clan), plan.when);
      return;
  }
}
