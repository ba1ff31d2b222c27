#pragma once

#include "engine/base/Lists.h"
#include "engine/culture/DateTime.h"
#include "engine/records/Members.h"

// A clan as the local backend keeps it. Who may do what is checked by the paths; this is what then happens.
struct ServedClan {
  enum class Role { Leader, CoLeader, Elder, Member, Pending };

  struct Member {
    std::string id;
    Role role = Role::Member;
    Json profile = Json::EmptyObject();
    int level = 0;
    int helps = 0;
    DateTime joined = {};
    DateTime askedAt = {};  // for lives
    bool isSimulated = false;

    bool IsIn() const { return role != Role::Pending; }
    bool Leads() const { return role <= Role::CoLeader; }
    static void Describe(Members<Member>& members);
  };

  struct Message {
    Json sent;  // as the game gets it
    DateTime changed, expires;

    static void Describe(Members<Message>& members);
  };

  // What a simulated player will do once its time has come and somebody asks about the clan.
  struct Plan {
    enum class Deed { Accept, Greet, Give, Ask, Chat, Knock };
    DateTime when;
    Deed deed = Deed::Chat;
    std::string about = {};  // a player or a message

    static void Describe(Members<Plan>& members);
  };

  static constexpr int capacity = 50;

  std::string id, name, description;
  int icon = 1, minLevel = 0;
  bool isClosed = false;
  int helps = 0;
  List<Member> members;    // with those who wait, the oldest first
  List<Message> messages;  // the oldest first
  DateTime lastChange;     // of the chat
  List<Plan> plans;
  int turn = 0;  // counts the choices of the simulated players, so that they vary
  // Who was the last to go, and when. He can come back for two days, as its leader; then the clan is deleted.
  std::string lastMember;
  DateTime emptySince;

  Member* Find(const std::string& playerId);
  int Size() const;
  bool IsFull() const { return Size() >= capacity; }
  bool IsDeleted(DateTime now) const;

  void Found(Member founder, DateTime now);
  // Into a closed clan as somebody who waits, and into an empty one as its leader.
  void Enter(Member newcomer, DateTime now);
  void Accept(Member& newcomer, const Member& approver, DateTime now);
  void ChangeRole(Member& member, Role role, const Member& approver, DateTime now);
  // The mightiest of the others follows a leader who goes, a simulated player only where there is no real one.
  void Remove(Member member, Member approver, DateTime now);

  Message& Say(const Member& author, const std::string& text, DateTime now);
  Message& AskForLives(const Member& author, int count, DateTime now);
  // None when there is no such request, or no longer.
  Message* FindRequest(const std::string& messageId);
  static bool CanGive(const Member& donor, const Message& request);
  void Give(Member& donor, Message& request, DateTime now);
  void ForgetOldMessages(DateTime now);

  Json Info() const;
  Json PlayerRecord(const Member& member) const;
  Json PlayerRecords() const;
  // The newest first.
  Json MessagesChangedAfter(DateTime moment) const;

  static void Describe(Members<ServedClan>& members);

 private:
  Message& Post(const char* type, const std::string& authorId, Json payload, DateTime now, double hoursToLive);
  void Announce(const char* type, const Member& member, const Member* approver, Json payload, DateTime now);
  DateTime Stamp(DateTime now);
};
