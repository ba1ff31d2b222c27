/*
 * Passes requests on to the social network and turns its callbacks into stored state and events.
 * Init must complete before IsReady turns true. After a login LoadPermissions and LoadUserData
 * have to be called, since the login callback only raises its event and stores nothing. Answers
 * about the player are checked against the network's current token, so the stored user counts only
 * while the token belongs to them.
 */
#include "social/network/SPFacebook.h"

#include "core/net/DownloadImage.h"
#include "services/Services.h"

namespace {

Shared<SocialNetwork> Network() { return Service<SocialNetwork>::Get(); }

}  // namespace

Shared<FbUser> SPFacebook::LoggedInUser() { return HasInstance() ? Instance()->userInfo() : nullptr; }

Shared<FbUser> SPFacebook::userInfo() const {
  const auto token = Network()->Token();
  // Logging out doesn't clear s_CurrentUser; comparing the ids is what hides it once the token is
  // gone or belongs to another account.
  return token && s_CurrentUser && s_CurrentUser->Id == token->userId ? s_CurrentUser : nullptr;
}

std::string SPFacebook::UserId() const {
  const auto user = userInfo();
  return user ? user->Id : "";
}

bool SPFacebook::IsLoggedIn() const { return Network()->Token().has_value(); }

List<std::string> SPFacebook::IdsOf(const Users& users) {
  List<std::string> ids;
  for (const auto& [id, user] : users) ids.push_back(id);
  return ids;
}

List<Shared<FbUser>> SPFacebook::QivInvitableFriendsList() const {
  List<Shared<FbUser>> users;
  for (const auto& [id, user] : QivInvitableFriends) users.push_back(user);
  return users;
}

void SPFacebook::Init() {
  QivSingleton::Init();
  Network()->Init(Action<>(this, &SPFacebook::OnInitComplete), &OnHideVantix);
}

void SPFacebook::OnInitComplete() {
  // Set before the event, so that a listener who asks IsReady already gets true.
  _IsInited = true;
  OnInitCompleteAction->Raise();
  Log::Message("FB.Init completed: Is user logged in? " + BoolText(IsLoggedIn()));
}

void SPFacebook::Login() {
  OnLoginStarted->Raise();
  Network()->LogIn({"user_friends", "email"}, &LoginCallback);
}

// Whoever hears of it finds the player logged out.
void SPFacebook::Logout() {
  Network()->LogOut();
  OnLogOut->Raise();
}

void SPFacebook::EnableAdvertiserTracking(bool enable) { Network()->SetAdvertiserTracking(enable); }

void SPFacebook::LoadPermissions() {
  const auto token = Network()->Token();
  // A copy taken at this moment: HasFriendsPermission and CanPost read the old list until this
  // runs again after a change of token.
  permissions = token ? token->permissions : List<std::string>();
}

void SPFacebook::LoadUserData() {
  if (!IsLoggedIn()) {
    Log::Warning("Auth user before loadin data, fail event generated");
    // Listeners must expect null here, besides results that have failed.
    return OnUserDataRequestCompleteAction->Raise(nullptr);
  }
  GetLoggedInUserInfo({this, &SPFacebook::UserDataCallBack});
}

// Hands the result to the caller alone; the user is kept only when UserDataCallBack is the
// callback, as in LoadUserData.
void SPFacebook::GetLoggedInUserInfo(const Action<const Shared<FbUserResult>&>& callback) {
  Network()->Graph("/me?fields=id,name,first_name,last_name,email,gender,birthday,age_range,picture", HttpMethod::GET,
                   [callback](const SocialNetwork::Reply& reply) { callback(MakeShared<FbUserResult>(reply)); });
}

void SPFacebook::UserDataCallBack(const Shared<FbUserResult>& result) {
  if (result->IsFailed()) {
    Log::Warning(result->Error);
  } else {
    // Stored before the event goes out, so listeners can already read userInfo. A failed result
    // leaves the earlier user in place.
    s_CurrentUser = result->User;
  }
  OnUserDataRequestCompleteAction->Raise(result);
}

void SPFacebook::GetFriends(int limit, const Action<const FbFriendsResult&>& callback,
                            const std::optional<Cursor>& cursor) {
  std::string query = "/me?fields=friends.limit(" + std::to_string(limit) +
                      ").fields(first_name,id,last_name,name,link,locale,picture)";
  if (cursor) query += (cursor->kind == Cursor::After ? ".After(" : ".Before(") + cursor->value + ")";
  Network()->Graph(query, HttpMethod::GET,
                   [callback](const SocialNetwork::Reply& reply) { callback(FbFriendsResult(reply)); });
}

void SPFacebook::ParseFriendList(const List<Shared<FbUser>>& users, Users& table) {
  // Keyed by id and only ever added to: a friend who is absent from this answer stays in the
  // table.
  for (const Shared<FbUser>& user : users) table.Set(user->Id, user);
}

void SPFacebook::OnFriendsDataRequestCallback(const FbFriendsResult& result) {
  if (result.IsSucceeded()) ParseFriendList(result.Users, friends);
  OnFriendsDataRequestCompleteAction->Raise(result);
}

std::string SPFacebook::GetProfilePicUrl(const FbUser& user) const {
  // UserId is empty while no user is known, so without the first check a user with an empty id
  // would pass for the player.
  const bool isKnown = (!user.Id.empty() && user.Id == UserId()) || friends.Contains(user.Id);
  // The id is appended directly, so GraphUrl must end with a slash. A friend with id 42 gets
  // "42/picture?width=128&height=128" behind it; a stranger keeps the address that came with their
  // record.
  return isKnown ? Network()->GraphUrl() + user.Id + "/picture?width=128&height=128" : user.PictureUrl;
}

void SPFacebook::LoadFbUserPhoto(const FbUser& user, const Action<Ref<Texture>>& downloaded) const {
  DownloadImage::Instance()->Download(GetProfilePicUrl(user), downloaded, true);
}
