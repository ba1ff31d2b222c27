/*
 * Keeps links between players. SaveLink stores the body as it came under the asker and the friend,
 * so saving again replaces that link, while one in the other direction is a record of its own.
 */
#include "services/backend/BackendPaths.h"

namespace {

// Under "links" lies one record for each player and friend.

Json SaveLink(const BackendCall& call) {
  const std::string other = TextOf(call.body, "FriendId");
  if (TextOf(call.body, "UserId") != call.userId) throw BackendRefusal("This is somebody else's link.");
  if (other.empty() || other == call.userId) throw BackendRefusal("There is no friend.");
  call.file.Put("links", call.userId + "/" + other, call.body);
  return Json::Members{{"linkFriend", call.body}};
}

Json GetLinks(const BackendCall& call) {
  if (TextOf(call.body, "UserId") != call.userId) throw BackendRefusal("These are somebody else's links.");
  Json::Array links;
  for (const auto& [key, link] : call.file.All("links")) {
    // A link saved by 7 for 9 is given to both of them.
    if (TextOf(link, "UserId") == call.userId || TextOf(link, "FriendId") == call.userId) links.push_back(link);
  }
  return Json::Members{{"linkFriends", std::move(links)}};
}

const BackendPaths linkFriendPaths = {{"LinkFriendsAPI/save", SaveLink}, {"LinkFriendsAPI/get", GetLinks}};

}  // namespace
