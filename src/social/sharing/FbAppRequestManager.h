#pragma once

#include "core/QivSingleton.h"
#include "engine/culture/DateTime.h"
#include "services/accounts/SocialNetwork.h"

// The game's posts and invitations on Facebook.
class FbAppRequestManager : public QivSingleton<FbAppRequestManager> {
 public:
  static constexpr int MAX_FRIENDS = 50;  // of one invitation
  static constexpr const char* FbLastInvitedKey = "FbAppRequestManager.LastInvited";

  // After each login.
  void Initialize();
  // Whether the last invitation is at least so old.
  bool LastInvitedHoursGap(int hours) const;
  // Empty when there is no usable address.
  static std::string GetPicUri();

  void ShareMe(const Action<bool>& callback = {});
  // Without a message it sends one of the game's own.
  void Poke(const std::string& friendId, const std::string& message, const Action<bool>& result = {});
  // It counts only when the player has left nobody out.
  void InviteAll(const Action<bool>& invitedCb = {});
  // Whom an invitation addresses: nobody before level 23.
  List<std::string> ToFbArray(bool includeFriends);
  void SendInvite(const List<std::string>& ids, const Action<const SocialNetwork::Sent&>& callback = {});
  void SendInvite(const std::string& id, const Action<const SocialNetwork::Sent&>& callback = {}) {
    SendInvite(List<std::string>{id}, callback);
  }

 private:
  DateTime lastInvited = DateTime::Min();  // on the device's clock
  bool initialInvite = true;               // the first list keeps the network's order
};
