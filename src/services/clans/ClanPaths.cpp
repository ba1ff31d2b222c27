/*
 * Answers the game's clan requests. A handler loads a clan as a copy through FindClan, which first
 * lets the simulated members catch up, then checks the request with Demand, changes the copy
 * through ServedClan and writes it back with StoreClan. A refusal throws, so changes made to the
 * copy until then are dropped. Two kinds of record are kept: the clan under its id, and for each
 * player a note of the clan he has entered or waits for. The table at the end leads each path to
 * its handler by way of Now.
 */
#include "engine/base/Utf16.h"
#include "engine/records/Records.h"
#include "services/backend/BackendPaths.h"
#include "services/clans/ClanCompany.h"

// The clan service. The asker is always the one whom the token names, whatever the request says.

namespace {

using ClanRole = ServedClan::Role;
using ClanMember = ServedClan::Member;

constexpr const char* clanKind = "clan";
// Holds a clan id under a player's id. Leaving or being removed doesn't delete it, so it counts
// only if the clan still lists the player.
constexpr const char* clanOfPlayerKind = "clan-of-player";
constexpr size_t mostClansListed = 30;
constexpr int highestLevel = 1'000'000;

// Doesn't return when the condition fails, so the lines after a call may rely on it, for instance
// to follow a pointer.
void Demand(bool holds, const char* refusal) {
  if (!holds) throw BackendRefusal(refusal);
}

// The reference leads into the object given, which must outlive it.
const Json& PartOf(const Json& object, std::string_view name) {
  const Json* part = object.Find(name);
  Demand(part && part->IsObject(), "The request is incomplete");
  return *part;
}

int LevelOf(const Json& object, std::string_view name) {
  // Clamped before the cast, so a huge number can't wrap: -5 becomes 0 and 3,000,000,000 becomes
  // 1,000,000.
  return static_cast<int>(std::clamp<int64_t>(NumberOf(object, name), 0, highestLevel));
}

// --- what is kept

void StoreClan(const BackendCall& call, const ServedClan& clan) {
  // Enums are written by name, so that a new order of their values doesn't change what stored
  // clans mean.
  call.file.Put(clanKind, clan.id, Json::Parse(Records::ToText(clan, {.enumNames = true})));
}

// With all that its simulated members have done meanwhile, and an empty one only for who was its last member. Their own
// clans are stored only once a player has come.
std::optional<ServedClan> FindClan(const BackendCall& call, const std::string& id) {
  const ClanCompany company;
  const Json stored = call.file.Get(clanKind, id);
  // A stored clan goes before the company's own of the same id, which is grown from the script
  // only while there is no record.
  auto clan = stored.IsNull() ? company.Clan(id, call.now) : Records::FromText<ServedClan>(stored.ToText());
  if (!clan) return std::nullopt;
  if (clan->IsDeleted(call.now)) call.file.Delete(clanKind, id);
  // Left before CatchUp, which needs a leader to let in anybody who waits.
  if (clan->Size() == 0) return clan->lastMember == call.userId && !clan->IsDeleted(call.now) ? clan : std::nullopt;
  company.CatchUp(*clan, call.now);
  // Even a mere look at a stored clan writes it back. Otherwise the plans just done would still be
  // in the record and be done again next time.
  if (!stored.IsNull()) StoreClan(call, *clan);
  return clan;
}

// The caller gets a copy, and changes to it last only if he stores it.
ServedClan NamedClan(const BackendCall& call) {
  const auto clan = FindClan(call, TextOf(call.body, "ClanId"));
  Demand(clan.has_value(), "There is no such clan");
  return *clan;
}

// Also the one that he waits for. The note of it is out of date when he was thrown out.
std::optional<ServedClan> FindAskersClan(const BackendCall& call) {
  const Json id = call.file.Get(clanOfPlayerKind, call.userId);
  auto clan = id.IsNull() ? std::nullopt : FindClan(call, id.AsText());
  // Find also sees those who still wait, so a handler that is for members only must check IsIn as
  // well.
  return clan && clan->Find(call.userId) ? clan : std::nullopt;
}

ServedClan AskersClan(const BackendCall& call) {
  const auto clan = FindAskersClan(call);
  Demand(clan.has_value(), "You are in no clan");
  return *clan;
}

// The reference leads into clan.members and holds only until a member is added or removed.
ClanMember& AskerIn(ServedClan& clan, const BackendCall& call) {
  ClanMember* const asker = clan.Find(call.userId);
  Demand(asker && asker->IsIn(), "You are no member of this clan");
  return *asker;
}

ClanMember& NamedMember(ServedClan& clan, const BackendCall& call, const char* key) {
  ClanMember* const member = clan.Find(TextOf(call.body, key));
  Demand(member, "There is no such member");
  return *member;
}

// --- finding clans

// Those of real players come first, then the ones that are easiest to get into.
template <class Condition>
Json ListClans(const BackendCall& call, Condition fits) {
  List<ServedClan> clans;
  for (const auto& [id, stored] : call.file.All(clanKind)) {
    // Loaded again by id rather than read from the record, so that the clan is caught up and
    // deleted ones drop out.
    if (const auto clan = FindClan(call, id)) clans.push_back(*clan);
  }
  for (ServedClan& clan : ClanCompany().Clans(call.now)) {
    // A company clan that a player has come to is stored and already in the list; its freshly
    // grown twin is left out.
    if (std::ranges::count(clans, clan.id, &ServedClan::id) == 0) clans.push_back(std::move(clan));
  }
  std::ranges::stable_sort(clans, {}, [](const ServedClan& clan) {
    // False sorts before true, so a clan with a player and minLevel 20 comes before a wholly
    // simulated one with minLevel 0.
    return std::pair(std::ranges::all_of(clan.members, &ClanMember::isSimulated), clan.minLevel);
  });
  Json::Array listed;
  for (const ServedClan& clan : clans) {
    // The limit counts only clans that fit, and comes after the sorting so that the best ones are
    // kept.
    if (fits(clan) && listed.size() < mostClansListed) listed.push_back(clan.Info());
  }
  return Json::Members{{"ClanList", listed}};
}

Json SuggestClans(const BackendCall& call) {
  return ListClans(call, [&](const ServedClan& clan) {
    // The asker's own clan is listed even when it is full, and also while he waits to be let in.
    return (clan.Size() > 0 && !clan.IsFull()) || std::ranges::count(clan.members, call.userId, &ClanMember::id) > 0;
  });
}

Json SearchClans(const BackendCall& call) {
  const std::string keyword = LowerCase(Trimmed(TextOf(call.body, "Keyword")));
  return ListClans(call, [&](const ServedClan& clan) {
    // An empty keyword is found in every name, so it has to be ruled out by itself.
    return !keyword.empty() && LowerCase(clan.name).find(keyword) != std::string::npos;
  });
}

Json GetClan(const BackendCall& call) { return Json::Members{{"Clan", NamedClan(call).Info()}}; }

Json GetClanPlayers(const BackendCall& call) {
  return Json::Members{{"ClanPlayerList", NamedClan(call).PlayerRecords()}};
}

Json GetMyClanData(const BackendCall& call) {
  Json answer = Json::EmptyObject();
  auto clan = FindAskersClan(call);
  if (!clan) return answer;
  const ClanMember& asker = *clan->Find(call.userId);
  answer["ClanPlayer"] = clan->PlayerRecord(asker);
  if (FlagOf(call.body, "IncludeClanPlayers")) answer["ClanPlayerList"] = clan->PlayerRecords();
  // Who still waits sees the clan and its players, but not the chat. The default date is earlier
  // than the messages, so all of them come.
  if (FlagOf(call.body, "IncludeChats") && asker.IsIn()) answer["ClanChatList"] = clan->MessagesChangedAfter({});
  return answer;
}

// --- founding and editing

void TakeSettings(ServedClan& clan, const Json& settings) {
  if (settings.Find("Name")) clan.name = TextOf(settings, "Name");
  if (settings.Find("Description")) clan.description = TextOf(settings, "Description");
  if (settings.Find("IconId")) clan.icon = LevelOf(settings, "IconId");
  if (settings.Find("MinLevel")) clan.minLevel = LevelOf(settings, "MinLevel");
  if (settings.Find("Type")) {
    clan.isClosed = TextOf(settings, "Type") == "Closed";
    // Any other word has set isClosed to false above and would pass for "Open" without this check.
    Demand(clan.isClosed || TextOf(settings, "Type") == "Open", "A clan is open or closed");
  }
  const int nameLength = Utf16::Length(clan.name);
  Demand(nameLength >= 3 && nameLength <= 15, "A name has 3 to 15 characters");
  Demand(Utf16::Length(clan.description) <= 200, "The description is too long");
  Demand(clan.icon >= 1 && clan.icon <= 12, "There is no such badge");
}

// Who only waits for another clan gives that up.
ClanMember FreeAsker(const BackendCall& call, const Json& player) {
  if (auto clan = FindAskersClan(call)) {
    const ClanMember waiting = *clan->Find(call.userId);
    Demand(!waiting.IsIn(), "You are in a clan already");
    // He is his own approver here. The old clan is a record of its own and must be stored now, as
    // the caller stores only the new one.
    clan->Remove(waiting, waiting, call.now);
    StoreClan(call, *clan);
  }
  return {.id = call.userId, .profile = ProfileIn(player), .level = LevelOf(player, "MaxLevel")};
}

Json StoreAsAskersClan(const BackendCall& call, ServedClan& clan) {
  StoreClan(call, clan);
  call.file.Put(clanOfPlayerKind, call.userId, clan.id);
  return Json::Members{{"ClanPlayer", clan.PlayerRecord(*clan.Find(call.userId))}};
}

Json CreateClan(const BackendCall& call) {
  ServedClan clan;
  clan.id = "clan-" + std::to_string(call.file.NextId(clanKind));
  // Settings are checked before FreeAsker, so a bad name doesn't cost the asker his place in
  // another clan's queue.
  TakeSettings(clan, PartOf(call.body, "ClanInfo"));
  clan.Found(FreeAsker(call, PartOf(call.body, "ClanPlayer")), call.now);
  // Comes after TakeSettings and Found, because the company derives its first turn from the name
  // and the icon.
  ClanCompany().OnFounded(clan, call.now);
  Json answer = StoreAsAskersClan(call, clan);
  answer["Clan"] = clan.Info();
  return answer;
}

Json UpdateClan(const BackendCall& call) {
  ServedClan clan = NamedClan(call);
  Demand(AskerIn(clan, call).Leads(), "Only the leaders may edit the clan");
  TakeSettings(clan, call.body);
  // NamedClan has caught up under the old settings. If the clan has just been opened, this second
  // run lets in those who wait.
  ClanCompany().CatchUp(clan, call.now);
  StoreClan(call, clan);
  return Json::Members{{"Clan", clan.Info()}};
}

// --- coming and going

// Who asks again because he has missed the answer gets it again.
Json JoinClan(const BackendCall& call) {
  ServedClan clan = NamedClan(call);
  if (clan.Find(call.userId)) return StoreAsAskersClan(call, clan);
  const ClanMember newcomer = FreeAsker(call, call.body);
  Demand(newcomer.level >= clan.minLevel, "Your level is too low");
  Demand(!clan.IsFull(), "The clan is full");
  clan.Enter(newcomer, call.now);
  // The entry in the clan carries the role that Enter chose, while newcomer is unchanged. With
  // newcomer, a closed clan would plan a greeting instead of letting him in.
  ClanCompany().OnEntered(clan, clan.members.back(), call.now);
  return StoreAsAskersClan(call, clan);
}

Json RemoveFromClan(const BackendCall& call, ServedClan& clan, const ClanMember& member) {
  // Built before Remove: member may be a reference into clan.members, which must not be used after
  // the erasing.
  Json record = clan.PlayerRecord(member);
  // The membership moves to LastClanData and leaves null in ClanData, which tells the game that he
  // is in no clan.
  record["LastClanData"] = Json(std::exchange(record["ClanData"], nullptr));
  record["LastClanData"]["DateLeft"] = call.now.ToIsoText();
  record["LastClanData"]["LastClan"] = clan.id;
  record["ClanId"] = nullptr;
  clan.Remove(member, *clan.Find(call.userId), call.now);
  StoreClan(call, clan);
  return record;
}

// Who was thrown out and doesn't know it yet can leave all the same.
Json LeaveClan(const BackendCall& call) {
  auto clan = FindAskersClan(call);
  const Json withoutClan = Json::Members{{"PlayerId", call.userId}};
  return Json::Members{{"ClanPlayer", clan ? RemoveFromClan(call, *clan, *clan->Find(call.userId)) : withoutClan}};
}

Json KickClanPlayer(const BackendCall& call) {
  ServedClan clan = AskersClan(call);
  const ClanMember& asker = AskerIn(clan, call);
  const ClanMember& member = NamedMember(clan, call, "PlayerIdToKick");
  // A smaller role value is the higher rank. As it must be strictly smaller, nobody removes
  // himself or an equal.
  Demand(asker.Leads() && asker.role < member.role, "You may not remove this member");
  // "Pending" means that the asker wants to turn a guest away. If the other leader has let him in
  // meanwhile, he isn't thrown out by that.
  Demand(TextOf(call.body, "Role") != "Pending" || !member.IsIn(), "Somebody has let this player in");
  return Json::Members{{"RemovedPlayer", RemoveFromClan(call, clan, member)}};
}

// Both leaders let newcomers in. All other roles are the leader's to give, and there is one co-leader at most.
Json PromoteClanPlayer(const BackendCall& call) {
  ServedClan clan = NamedClan(call);
  const ClanMember& asker = AskerIn(clan, call);
  ClanMember& member = NamedMember(clan, call, "PlayerIdToUpdate");
  const auto role = EnumFromName<ClanRole>(TextOf(call.body, "Role"));
  Demand(role && role != ClanRole::Leader && role != ClanRole::Pending, "This role can't be given");
  Demand(asker.Leads(), "Only the leaders give roles");
  if (!member.IsIn()) {
    Demand(role == ClanRole::Member, "A newcomer begins as a member");
    Demand(!clan.IsFull(), "The clan is full");
    clan.Accept(member, asker, call.now);
  } else if (role != member.role) {
    Demand(asker.role == ClanRole::Leader && &member != &asker, "You may not change this member's role");
    // The old co-leader must first be made a member before another can take the role.
    Demand(role != ClanRole::CoLeader || std::ranges::count(clan.members, *role, &ClanMember::role) == 0,
           "The clan has a co-leader");
    clan.ChangeRole(member, *role, asker, call.now);
  }
  StoreClan(call, clan);
  return Json::Members{{"ClanPlayer", clan.PlayerRecord(member)}};
}

Json UpdateClanPlayer(const BackendCall& call) {
  ServedClan clan = AskersClan(call);
  ClanMember& asker = *clan.Find(call.userId);
  // The level only rises: with 40 kept and 35 sent it stays 40.
  asker.level = std::max(asker.level, LevelOf(call.body, "MaxLevel"));
  if (call.body.Find("PlayerData")) asker.profile = ProfileIn(call.body);
  return StoreAsAskersClan(call, clan);
}

// --- the chat

Json ChatChanges(const BackendCall& call, const ServedClan& clan) {
  // A date that is missing or can't be read becomes the earliest one, and the whole chat is sent.
  const DateTime since = DateTime::FromIsoText(TextOf(call.body, "FromDateUpdated")).value_or(DateTime());
  // The game sends this date back next time. Only later changes are then listed, so the newest
  // message doesn't come twice.
  return Json::Members{{"ChatList", clan.MessagesChangedAfter(since)},
                       {"NextFromDateUpdated", clan.lastChange.ToIsoText()}};
}

Json GetClanChats(const BackendCall& call) {
  ServedClan clan = NamedClan(call);
  // Called only for its refusal: who still waits may not read the chat.
  AskerIn(clan, call);
  return ChatChanges(call, clan);
}

Json WriteToClan(const BackendCall& call, ServedClan& clan, const ClanMember& author) {
  const std::string text = TextOf(PartOf(call.body, "TextData"), "Message");
  Demand(!text.empty() && Utf16::Length(text) <= 500, "A message has 1 to 500 characters");
  return clan.Say(author, text, call.now).sent;
}

// The game keeps the long wait between two requests; this short one stops a second tap.
Json AskClanForLives(const BackendCall& call, ServedClan& clan, ClanMember& author) {
  const int64_t count = NumberOf(PartOf(call.body, "GiftRequestData"), "MaxCount");
  Demand(count >= 1 && count <= 3, "One can ask for 1 to 3 lives");
  Demand(author.askedAt.AddMinutes(1) <= call.now, "You have just asked");
  // The author is a reference into the clan, so this is kept when CreateClanChat stores it.
  author.askedAt = call.now;
  const Json request = clan.AskForLives(author, static_cast<int>(count), call.now).sent;
  ClanCompany().OnAskedForLives(clan, TextOf(request, "MessageId"), call.now);
  return request;
}

// A gift is no message of its own: the request that it has changed tells of it.
Json GiveLife(const BackendCall& call, ServedClan& clan, ClanMember& donor) {
  const Json& gift = PartOf(call.body, "GiftDonationData");
  ServedClan::Message* const request = clan.FindRequest(TextOf(gift, "GiftRequestChatId"));
  // The order matters: CanGive follows the request, which is null when it has expired or never
  // was.
  Demand(request && NumberOf(gift, "Count") == 1 && ServedClan::CanGive(donor, *request), "This gift can't be given");
  clan.Give(donor, *request, call.now);
  // Stored here because CreateClanChat returns this answer directly, before its own StoreClan.
  StoreClan(call, clan);
  const Json given =
      Json::Members{{"ClanId", clan.id}, {"Type", "GiftDonation"}, {"PlayerId", donor.id}, {"GiftDonationData", gift}};
  return Json::Members{{"Chat", given}, {"ChatList", Json::Array{request->sent}}};
}

Json CreateClanChat(const BackendCall& call) {
  ServedClan clan = NamedClan(call);
  ClanMember& author = AskerIn(clan, call);
  const std::string type = TextOf(call.body, "Type");
  if (type == "GiftDonation") return GiveLife(call, clan, author);
  Demand(type == "Text" || type == "GiftRequest", "Players can't post this kind of message");
  const Json posted = type == "Text" ? WriteToClan(call, clan, author) : AskClanForLives(call, clan, author);
  StoreClan(call, clan);
  Json answer = ChatChanges(call, clan);
  answer["Chat"] = posted;
  return answer;
}

// By this machine's own time: a date that a tester has moved would end messages and plans for all who share the clan.
template <BackendPaths::Handler handler>
Json Now(const BackendCall& call) {
  // Only the time is replaced. A handler put into the table without this wrapper would work with
  // the time of the call as it came.
  return handler({call.userId, DateTime::UtcNow(), call.body, call.file});
}

const BackendPaths clanPaths = {
    {"ClansAPI/suggest", Now<SuggestClans>},
    {"ClansAPI/search", Now<SearchClans>},
    {"ClansAPI/create", Now<CreateClan>},
    {"ClansAPI/update", Now<UpdateClan>},
    {"ClansAPI/join", Now<JoinClan>},
    {"ClansAPI/leave", Now<LeaveClan>},
    {"ClansAPI/get", Now<GetClan>},
    {"ClansAPI/getAllClanPlayers", Now<GetClanPlayers>},
    {"ClansAPI/getMyClanData", Now<GetMyClanData>},
    {"ClansAPI/updateClanPlayer", Now<UpdateClanPlayer>},
    {"ClansAPI/promoteClanPlayer", Now<PromoteClanPlayer>},
    {"ClansAPI/kickClanPlayer", Now<KickClanPlayer>},
    {"ClansAPI/getClanChats", Now<GetClanChats>},
    {"ClansAPI/createClanChat", Now<CreateClanChat>},
};

}  // namespace
