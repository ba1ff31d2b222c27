#pragma once

struct ClanInfo;
struct ClanPlayer;

// Tells the open screens what has changed about the player's clan. Nobody is told twice; who subscribes again is told
// last.
class ClanChangeNotifier {
 public:
  using PlayerHandler = Action<const Shared<ClanPlayer>&>;
  using InfoHandler = Action<const Shared<ClanInfo>&>;

  static void SubscribeToClanJoinEvent(const Action<>& handler) { ClanJoined->AddOnce(handler); }
  static void SubscribeToClanLeaveEvent(const Action<>& handler) { ClanLeft->AddOnce(handler); }
  static void SubscribeToRoleChangeInClanEvent(const PlayerHandler& handler) { RoleChangeInClan->AddOnce(handler); }
  static void SubscribeToKickPlayerInClanEvent(const PlayerHandler& handler) { KickPlayerInClan->AddOnce(handler); }
  static void SubscribeToClanInfoChangeEvent(const InfoHandler& handler) { ClanInfoUpdate->AddOnce(handler); }
  static void SubscribeToMembershipEvent(const Action<>& handler) { MembershipTold->AddOnce(handler); }
  static void SubscribeToRefusalEvent(const Action<>& handler) { Refused->AddOnce(handler); }

  static void UnsubscribeFromClanJoinEvent(const Action<>& handler) { ClanJoined->Remove(handler); }
  static void UnsubscribeFromClanLeaveEvent(const Action<>& handler) { ClanLeft->Remove(handler); }
  static void UnsubscribeFromRoleChangeInClanEvent(const PlayerHandler& handler) { RoleChangeInClan->Remove(handler); }
  static void UnsubscribeFromKickPlayerInClanEvent(const PlayerHandler& handler) { KickPlayerInClan->Remove(handler); }
  static void UnsubscribeFromClanInfoChangeEvent(const InfoHandler& handler) { ClanInfoUpdate->Remove(handler); }
  static void UnsubscribeFromMembershipEvent(const Action<>& handler) { MembershipTold->Remove(handler); }
  static void UnsubscribeFromRefusalEvent(const Action<>& handler) { Refused->Remove(handler); }

  static void OnClanJoined() { ClanJoined->Raise(); }
  static void OnClanLeft() { ClanLeft->Raise(); }
  static void OnRoleChangeInClan(const Shared<ClanPlayer>& member) { RoleChangeInClan->Raise(member); }
  static void OnKickPlayerInClan(const Shared<ClanPlayer>& member) { KickPlayerInClan->Raise(member); }
  static void OnClanInfoUpdate(const Shared<ClanInfo>& clan) { ClanInfoUpdate->Raise(clan); }
  // Which clan the player is in, if any, has been asked anew or forgotten.
  static void OnMembershipTold() { MembershipTold->Raise(); }
  // The backend has refused what the player wanted: others have changed something since he looked.
  static void OnRefused() { Refused->Raise(); }

 private:
  static inline Static<Event<>> ClanJoined, ClanLeft, MembershipTold, Refused;
  static inline Static<Event<const Shared<ClanPlayer>&>> RoleChangeInClan, KickPlayerInClan;
  static inline Static<Event<const Shared<ClanInfo>&>> ClanInfoUpdate;
};
