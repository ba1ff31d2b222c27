/*
 * Plays the social network with the people of People. LogIn keeps the chosen person with a fresh
 * token and the granted permissions, and Token and Query answer from that. The three ways to send
 * something share Ask, which shows a dialog where there is a window. Graph replies and the endings
 * of dialogs can be scripted through queues, which are used up from the front.
 */
#include "services/accounts/LocalSocialNetwork.h"

#include "engine/app/App.h"
#include "engine/net/Reachability.h"
#include "engine/ui/Cover.h"
#include "services/accounts/Authentication.h"

STAND_IN(SocialNetwork, LocalSocialNetwork);

namespace {

Json PublicProfile(const Person& person) {
  Json profile = Json::Members{
      {"id", person.id}, {"name", person.Name()}, {"first_name", person.firstName}, {"last_name", person.lastName}};
  profile["picture"]["data"]["url"] = Person::PictureSite() + person.id + "/picture";
  return profile;
}

Json FriendsOf(const Person& me) {
  Json::Array others;
  for (const Person& other : People::all) {
    if (other.id != me.id) others.push_back(PublicProfile(other));
  }
  Json reply = Json::Members{{"id", me.id}};
  // The count has to be taken before the list is moved away below. With three people it is 2.
  reply["friends"]["summary"]["total_count"] = static_cast<int>(others.size());
  reply["friends"]["data"] = std::move(others);
  return reply;
}

}  // namespace

void LocalSocialNetwork::Kept::Describe(Members<Kept>& members) {
  members("person", &Kept::person);
  members("token", &Kept::token);
  members("permissions", &Kept::permissions);
}

LocalSocialNetwork::LocalSocialNetwork() : StandIn("SocialNetwork") { Recall(kept); }

void LocalSocialNetwork::Init(std::function<void()> done, std::function<void(bool)> shown) {
  Record("Init");
  gameShown = std::move(shown);
  Begin("Init", 0.1, [done, this] {
    isInitialized = true;
    done();
  });
}

std::optional<SocialNetwork::AccessToken> LocalSocialNetwork::Token() {
  // A remembered login stays hidden until Init has been answered.
  if (!isInitialized || kept.person == People::nobody) return {};
  return AccessToken{People::all.at(kept.person).id, kept.token, kept.permissions};
}

void LocalSocialNetwork::LogIn(const List<std::string>& readPermissions, Replied replied) {
  Record("LogIn", readPermissions);
  // The game counts as hidden from here until the answer, which reports it as shown again before
  // replied runs, also after a cancel.
  if (gameShown) gameShown(false);
  People::Choose("Log in with Facebook", person, [=, this](int chosen) {
    Begin("LogIn", 0.2, [=, this] {
      if (gameShown) gameShown(true);
      // A cancel leaves an earlier login as it was.
      if (chosen == People::nobody) return replied({.isCancelled = true});
      kept = {chosen, People::MakeToken(Authentication::FACEBOOK, chosen), readPermissions};
      // Declined permissions go before the login is remembered, so Token lists only what was
      // granted.
      for (const std::string& permission : declined) kept.permissions.Remove(permission);
      Remember(kept);
      replied({});
    });
  });
}

void LocalSocialNetwork::LogOut() {
  Record("LogOut");
  Remember(kept = {});
}

void LocalSocialNetwork::Graph(const std::string& query, HttpMethod method, Replied replied) {
  Record("Graph", query, method);
  Begin("Graph", 0.1, [=, this] {
    // Scripted replies come first, whatever the query, the login or the network. The method is
    // recorded but doesn't change the answer.
    if (nextReplies.empty()) return replied(Query(query));
    const Reply reply = nextReplies.front();
    nextReplies.pop_front();
    replied(reply);
  });
}

SocialNetwork::Reply LocalSocialNetwork::Query(const std::string& query) const {
  if (Reachability::Get() == NetworkKind::None) return {.error = "There is no network."};
  if (kept.person == People::nobody) return {.error = "Nobody is logged in."};
  if (!query.starts_with("/me")) return {.error = "There is no such thing."};
  const Person& me = People::all.at(kept.person);
  // Has to come before the profile, since that answers whatever else begins with "/me", without
  // regard to the fields asked for.
  if (query.starts_with("/me?fields=friends")) return {FriendsOf(me).ToText()};
  Json profile = PublicProfile(me);
  profile["gender"] = me.gender;
  profile["age_range"]["min"] = 21;
  // The address is there only if the login asked for this permission and it wasn't declined.
  if (kept.permissions.Contains("email")) profile["email"] = me.email;
  return {profile.ToText()};
}

void LocalSocialNetwork::ShareLink(const Post& post, Ended ended) {
  Record("ShareLink", post.link, post.title, post.text);
  Ask("ShareLink", post, {}, std::move(ended));
}

void LocalSocialNetwork::PostToFeed(const std::string& friendId, const Post& post, Ended ended) {
  Record("PostToFeed", friendId, post.link, post.text);
  Ask("PostToFeed", post, {friendId}, std::move(ended));
}

void LocalSocialNetwork::AppRequest(const List<std::string>& recipients, const std::string& title,
                                    const std::string& message, const std::string& data, Ended ended) {
  Record("AppRequest", recipients, title, message, data);
  Ask("AppRequest", {"", title, message}, recipients, std::move(ended));
}

void LocalSocialNetwork::Ask(const char* request, const Post& post, const List<std::string>& recipients, Ended ended) {
  // The button is an index into the dialog's buttons: 0 is Send, and anything else counts as a
  // cancel.
  const auto answer = [=, this](int button) {
    Begin(request, 0.2, [=, this] {
      if (button != 0) return ended({.isCancelled = true});
      if (Reachability::Get() == NetworkKind::None) return ended({.error = "There is no network."});
      // A cancel or a missing network returns earlier and so uses up no scripted ending. Without a
      // script the ids count up: sent-1, sent-2.
      if (nextEndings.empty()) return ended({"sent-" + std::to_string(++sentCount), recipients});
      const Sent ending = nextEndings.front();
      nextEndings.pop_front();
      ended(ending);
    });
  };
  // Without a window the answer is always Send.
  if (!App::HasWindow()) return answer(0);
  Cover::Show({post.title, post.text, {"Send", "Cancel"}}, answer);
}
