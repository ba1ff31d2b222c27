/*
 * Keeps the state of one clan and carries out changes to it: who is in it, who leads, what stands
 * in the chat. Changes of membership and role go through Announce to Post, so that the chat tells
 * of them, and Stamp gives every message a time of change that no other has. That time serves as a
 * bookmark for readers, as part of the message id and as the key when old messages are dropped.
 * Rights and limits are not checked by the changing methods; callers do that first, for lives with
 * CanGive.
 */
#include "services/clans/ServedClan.h"

#include <map>
#include <ranges>
#include <set>

#include "services/shared/SharedFile.h"

namespace {

constexpr double messageHours = 14 * 24;
// Devices remember for two days what they have claimed, so a request must be gone by then.
constexpr double requestHours = 47;
constexpr size_t mostMessages = 150;  // so many the game shows
constexpr int livesPerDonor = 1;
constexpr double hoursToComeBack = 48;

}  // namespace

void ServedClan::Member::Describe(Members<Member>& members) {
  members("id", &Member::id);
  members("role", &Member::role);
  members("profile", &Member::profile);
  members("level", &Member::level);
  members("helps", &Member::helps);
  members("joined", &Member::joined);
  members("askedAt", &Member::askedAt);
  members("isSimulated", &Member::isSimulated);
}

void ServedClan::Message::Describe(Members<Message>& members) {
  members("sent", &Message::sent);
  members("changed", &Message::changed);
  members("expires", &Message::expires);
}

void ServedClan::Plan::Describe(Members<Plan>& members) {
  members("when", &Plan::when);
  members("deed", &Plan::deed);
  members("about", &Plan::about);
}

// The names are the keys of the stored record, so renaming one loses that value in clans already
// kept.
void ServedClan::Describe(Members<ServedClan>& members) {
  members("id", &ServedClan::id);
  members("name", &ServedClan::name);
  members("description", &ServedClan::description);
  members("icon", &ServedClan::icon);
  members("minLevel", &ServedClan::minLevel);
  members("isClosed", &ServedClan::isClosed);
  members("helps", &ServedClan::helps);
  members("members", &ServedClan::members);
  members("messages", &ServedClan::messages);
  members("lastChange", &ServedClan::lastChange);
  members("plans", &ServedClan::plans);
  members("turn", &ServedClan::turn);
  members("lastMember", &ServedClan::lastMember);
  members("emptySince", &ServedClan::emptySince);
}

// --- members

ServedClan::Member* ServedClan::Find(const std::string& playerId) {
  const auto found = std::ranges::find(members, playerId, &Member::id);
  return found == members.end() ? nullptr : &*found;
}

int ServedClan::Size() const { return static_cast<int>(std::ranges::count_if(members, &Member::IsIn)); }

// A clan left empty on Monday at noon counts as deleted from Wednesday at noon.
bool ServedClan::IsDeleted(DateTime now) const { return Size() == 0 && emptySince.AddHours(hoursToComeBack) <= now; }

void ServedClan::Found(Member founder, DateTime now) {
  founder.role = Role::Leader;
  founder.joined = now;
  members.push_back(std::move(founder));
  // Called for its message. The role is set already, so the message names Leader as both the old
  // and the new one.
  ChangeRole(members.back(), Role::Leader, members.back(), now);
}

void ServedClan::Enter(Member newcomer, DateTime now) {
  // The first to enter an empty clan leads it even if it is closed, since nobody is there to let
  // him in.
  newcomer.role = Size() == 0 ? Role::Leader : isClosed ? Role::Pending : Role::Member;
  newcomer.joined = now;
  members.push_back(newcomer);
  Announce("MemberJoin", newcomer, nullptr, Json::Members{{"Role", EnumName(newcomer.role)}}, now);
}

void ServedClan::Accept(Member& newcomer, const Member& approver, DateTime now) {
  newcomer.role = Role::Member;
  // The time spent waiting doesn't count as membership.
  newcomer.joined = now;
  Announce("MemberJoin", newcomer, &approver, Json::Members{{"Role", EnumName(newcomer.role)}}, now);
}

void ServedClan::ChangeRole(Member& member, Role role, const Member& approver, DateTime now) {
  // Must be built before the role is overwritten, or the old one would be lost.
  const Json change = Json::Members{{"OldRole", EnumName(member.role)}, {"NewRole", EnumName(role)}};
  member.role = role;
  Announce("RoleChange", member, &approver, change, now);
}

// Both members are taken by value: callers pass entries of this very list, and erasing would pull
// them away.
void ServedClan::Remove(Member member, Member approver, DateTime now) {
  std::erase_if(members, [&](const Member& one) { return one.id == member.id; });
  Announce("MemberLeft", member, &approver, Json::Members{{"MemberLeftPlayerRole", EnumName(member.role)}}, now);
  if (Size() == 0) {
    members.clear();  // nobody is left to let in who waits
    lastMember = member.id;
    emptySince = now;
  } else if (member.role == Role::Leader) {
    // The smallest rank leads next: members before those who wait, players before simulated ones,
    // then by role. A player who is a plain member thus comes before a simulated co-leader.
    const auto rank = [](const Member& one) { return std::tuple(!one.IsIn(), one.isSimulated, one.role); };
    ChangeRole(*std::ranges::min_element(members, {}, rank), Role::Leader, member, now);
  }
}

// --- the chat

// Later than the last change, whatever the clock of whoever makes this one says: nobody misses a message who asks for
// what has changed since.
DateTime ServedClan::Stamp(DateTime now) {
  // With the last change at 12:00:00.005 and a clock at 12:00:00.003 this gives 12:00:00.006.
  return lastChange = std::max(now, lastChange + TimeSpan::FromMilliseconds(1)).WithKind(DateKind::Utc);
}

ServedClan::Message& ServedClan::Post(const char* type, const std::string& authorId, Json payload, DateTime now,
                                      double hoursToLive) {
  // The expiry counts from the given time, not from the stamp, which can be later when a plan is
  // made up for. The reference returned holds until messages are added or erased.
  Message& message = messages.emplace_back(Json(), Stamp(now), now.AddHours(hoursToLive));
  message.sent["ClanId"] = id;
  message.sent["Type"] = type;
  message.sent["PlayerId"] = authorId;
  message.sent["DateExpiry"] = message.expires.ToIsoText();
  message.sent["MessageId"] = id + "-" + std::to_string(message.changed.Ticks());
  // The key follows from the type: "GiftRequest" puts its payload under "GiftRequestData", which
  // FindRequest and CanGive look for.
  message.sent[type + std::string("Data")] = std::move(payload);
  return message;
}

void ServedClan::Announce(const char* type, const Member& member, const Member* approver, Json payload, DateTime now) {
  // For "MemberJoin" these keys are "MemberJoinPlayerId" and "MemberJoinPlayerData".
  payload[type + std::string("PlayerId")] = member.id;
  payload[type + std::string("PlayerData")] = member.profile;
  if (approver) {
    payload["ApproverPlayerId"] = approver->id;
    payload["ApproverPlayerData"] = approver->profile;
  }
  // The author is the member concerned, not the approver; ForgetOldMessages finds the requests of
  // waiting guests by that.
  Post(type, member.id, std::move(payload), now, messageHours);
}

ServedClan::Message& ServedClan::Say(const Member& author, const std::string& text, DateTime now) {
  return Post("Text", author.id, Json::Members{{"Message", text}}, now, messageHours);
}

ServedClan::Message& ServedClan::AskForLives(const Member& author, int count, DateTime now) {
  // Count and DonorList must be there from the start, as CanGive reads both and Give adds to them.
  const Json request = Json::Members{{"RequestItem", "Life"},
                                     {"MaxCount", count},
                                     {"MaxDonationPerPlayer", livesPerDonor},
                                     {"Count", 0},
                                     {"DonorList", Json::EmptyArray()}};
  return Post("GiftRequest", author.id, request, now, requestHours);
}

ServedClan::Message* ServedClan::FindRequest(const std::string& messageId) {
  const auto found = std::ranges::find_if(messages, [&](const Message& message) {
    return TextOf(message.sent, "MessageId") == messageId && message.sent.Find("GiftRequestData");
  });
  return found == messages.end() ? nullptr : &*found;
}

bool ServedClan::CanGive(const Member& donor, const Message& request) {
  // The request must hold this part, which is so for one that FindRequest has returned.
  const Json& asked = *request.sent.Find("GiftRequestData");
  const auto isHe = [&](const Json& entry) { return TextOf(entry, "PlayerId") == donor.id; };
  // The same test serves twice: the request's PlayerId is its author, who can't give to himself,
  // and each donor entry's is somebody who has given already.
  return donor.IsIn() && !isHe(request.sent) && NumberOf(asked, "Count") < NumberOf(asked, "MaxCount") &&
         std::ranges::none_of(asked.Find("DonorList")->Items(), isHe);
}

void ServedClan::Give(Member& donor, Message& request, DateTime now) {
  Json& asked = request.sent["GiftRequestData"];
  asked["Count"] = NumberOf(asked, "Count") + livesPerDonor;
  asked["DonorList"].Items().emplace_back(
      Json::Members{{"PlayerId", donor.id}, {"DateDonated", now.ToIsoText()}, {"Count", livesPerDonor}});
  // The new stamp makes readers get the request again with its new count, while its MessageId
  // stays the same.
  request.changed = Stamp(now);
  donor.helps++;
  helps++;
}

// Beyond the limit the oldest goes. Each thing of its kind that its author has sent since makes a message two hours
// older, so that nobody can drown the others; all who have left count as one. What somebody still waits for doesn't
// age: a mate's last request for lives, with those that were given, and that of a guest to be let in.
void ServedClan::ForgetOldMessages(DateTime now) {
  constexpr double hoursOlder = 2;
  std::erase_if(messages, [&](const Message& message) { return message.expires <= now; });
  if (messages.size() <= mostMessages) return;

  std::map<std::pair<std::string, std::string>, int> sentSince;
  int guestsSince = 0;
  // Counts as it goes, so it must be called once for each message, from the newest to the oldest.
  const auto worth = [&](const Message& message) {
    const std::string type = TextOf(message.sent, "Type");
    const Member* const author = Find(TextOf(message.sent, "PlayerId"));
    const int since = sentSince[{author ? author->id : "", type}]++;
    const bool isLast = author && since == 0;
    if (isLast && type == "GiftRequest") return now;
    if (isLast && type == "MemberJoin" && !author->IsIn()) return now.AddHours(-hoursOlder * guestsSince++);
    // The author's third newest text has two after it, so one from 10:00 is worth as much as one
    // from 06:00.
    return message.changed.AddHours(-hoursOlder * since);
  };
  // Sorted with the least worth first, the older stamp first among equals. As stamps are unique,
  // no message falls out of the set.
  std::set<std::pair<DateTime, DateTime>> stampsByWorth;
  for (auto message = messages.rbegin(); message != messages.rend(); ++message) {
    stampsByWorth.emplace(worth(*message), message->changed);
  }
  std::set<DateTime> forgotten;
  // With 153 messages the three least worth go.
  for (const auto& [value, stamp] : stampsByWorth | std::views::take(messages.size() - mostMessages)) {
    forgotten.insert(stamp);
  }
  std::erase_if(messages, [&](const Message& message) { return forgotten.contains(message.changed); });
}

// --- as the game gets it

Json ServedClan::Info() const {
  int score = 0;
  // Those who wait add nothing to the score.
  for (const Member& member : members) score += member.IsIn() ? member.level : 0;
  return Json::Members{{"Name", name},
                       {"Description", description},
                       {"IconId", icon},
                       {"MinLevel", minLevel},
                       {"Type", isClosed ? "Closed" : "Open"},
                       {"ClanId", id},
                       {"TotalScore", score},
                       {"TotalHelps", helps},
                       {"TotalMembers", Size()}};
}

Json ServedClan::PlayerRecord(const Member& member) const {
  // RemoveFromClan moves this part to LastClanData when the member goes.
  const Json membership = Json::Members{
      {"Role", EnumName(member.role)}, {"DateJoined", member.joined.ToIsoText()}, {"TotalHelps", member.helps}};
  return Json::Members{{"PlayerId", member.id},    {"ClanId", id},
                       {"ClanData", membership},   {"PlayerData", member.profile},
                       {"MaxLevel", member.level}, {"TotalHelps", member.helps}};
}

Json ServedClan::PlayerRecords() const {
  Json::Array records;
  for (const Member& member : members) records.push_back(PlayerRecord(member));
  return records;
}

Json ServedClan::MessagesChangedAfter(DateTime moment) const {
  Json::Array changed;
  // Newest first by when they were posted. A request that a gift has changed keeps its place.
  for (auto message = messages.rbegin(); message != messages.rend(); ++message) {
    if (message->changed > moment) changed.push_back(message->sent);
  }
  return changed;
}
