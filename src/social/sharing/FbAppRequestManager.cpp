/*
 * Builds and sends the game's Facebook shares, feed posts and invitations, and remembers when
 * friends were last invited. Each request goes to the SocialNetwork service, and its answer is
 * boiled down to one success flag for the caller. ToFbArray chooses whom to invite, InviteAll
 * sends to them, and a complete invitation starts the gap that LastInvitedHoursGap measures.
 * Initialize loads the stored date that this gap depends on.
 */
#include "social/sharing/FbAppRequestManager.h"

#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/storage/QivObscuredPrefs.h"
#include "services/Services.h"
#include "services/links/ShareSheet.h"
#include "social/Communicator.h"
#include "social/network/SPFacebook.h"
#include "text/TextStrings.h"

void FbAppRequestManager::Initialize() {
  initialInvite = true;
  // With no stored date the earliest one is used, so a player who has never invited passes the
  // test of the gap.
  lastInvited = QivObscuredPrefs::GetDate(FbLastInvitedKey, DateTime::Min());
}

bool FbAppRequestManager::LastInvitedHoursGap(int hours) const {
  // The hours are fractional and the limit is inclusive: for 48, a gap of 47.9 fails and 48.0
  // passes.
  return (DateTime::Now() - lastInvited).TotalHours() >= hours;
}

std::string FbAppRequestManager::GetPicUri() {
  const std::string path = Communicator::GetMyPromoPicPath();
  // Only a path with a scheme counts as an address. A plain file path yields an empty string, so
  // the post goes out without a picture address.
  return path.find("://") == std::string::npos ? "" : path;
}

void FbAppRequestManager::ShareMe(const Action<bool>& callback) {
  const std::string title = Communicator::GetSharingTextWithoutLink();
  if (const auto sheet = Service<ShareSheet>::Get()) sheet->CopyToClipboard(title);
  Service<SocialNetwork>::Get()->ShareLink(
      {.link = Communicator::WEBSITE_URI,
       .title = title,
       .text = TextStrings::Get(Localization::ID_LOVE) + " " + Communicator::GAME_NAME,
       .picture = GetPicUri()},
      [self = Ref(this), callback](const SocialNetwork::Sent& sent) {
        // If this manager is gone, the callback isn't called at all, whereas Poke reports false in
        // that case.
        if (self) callback(sent.error.empty() && !sent.isCancelled);
      });
}

void FbAppRequestManager::Poke(const std::string& friendId, const std::string& message, const Action<bool>& result) {
  Service<SocialNetwork>::Get()->PostToFeed(
      friendId,
      {.link = Communicator::WEBSITE_URI,
       .title = Communicator::GAME_NAME,
       .text = message.empty() ? Communicator::GetSharingText() : message,
       .picture = GetPicUri()},
      [self = Ref(this), result](const SocialNetwork::Sent& sent) {
        // A post counts only if it also came back with an id; ShareMe doesn't ask for one.
        result(self && sent.error.empty() && !sent.isCancelled && !sent.id.empty());
      });
}

List<std::string> FbAppRequestManager::ToFbArray(bool includeFriends) {
  if (!UnlockManager::HasInstance() || !SPFacebook::HasInstance()) return {};
  if (!AppConfig::TEST && UnlockManager::MaxLevelUnlocked() < UnlockManager::FB_INVITE_LEVEL) return {};
  List<std::string> invitable;
  for (const auto& [id, user] : SPFacebook::Instance()->QivInvitableFriends) invitable.push_back(id);
  // The first list keeps the order of the source and each later one is shuffled, so the cut below
  // falls on different people. Every call that gets this far uses up the first turn, even one that
  // only wants the count.
  if (!std::exchange(initialInvite, false)) QivExtensions::Shuffle(invitable);

  List<std::string> ids = includeFriends ? SPFacebook::Instance()->friendsIds() : List<std::string>();
  ids.insert(ids.end(), invitable.begin(), invitable.end());
  // Friends stand in front, so the cut drops invitable people first. If the friends alone reach
  // MAX_FRIENDS, none of the others remain.
  if (ids.Count() > MAX_FRIENDS) ids.resize(MAX_FRIENDS);
  return ids;
}

void FbAppRequestManager::InviteAll(const Action<bool>& invitedCb) {
  const List<std::string> toFriends = ToFbArray(false);
  SendInvite(toFriends, [self = Ref(this), count = toFriends.Count(), invitedCb](const SocialNetwork::Sent& sent) {
    if (!self) return;
    // Success is all or nothing: with 25 asked and 24 recipients the result is false and the date
    // stays as it was. An empty list can't succeed either.
    const bool isComplete = count > 0 && sent.recipients.Count() == count && !sent.id.empty();
    // The field and the stored date change together, so the gap holds at once and after a restart.
    if (isComplete) QivObscuredPrefs::SetDate(FbLastInvitedKey, self->lastInvited = DateTime::Now());
    invitedCb(isComplete);
  });
}

void FbAppRequestManager::SendInvite(const List<std::string>& ids, const Action<const SocialNetwork::Sent&>& callback) {
  const std::string text = TextStrings::Get(Localization::ID_FB_INVITE_DIALOG_DESC);
  Service<SocialNetwork>::Get()->AppRequest(ids, TextStrings::Get(Localization::ID_FB_INVITE_DIALOG), text, text,
                                            [callback](const SocialNetwork::Sent& sent) { callback(sent); });
}
