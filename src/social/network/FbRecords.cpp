/*
 * Turns the graph's replies into typed records. Each result constructor hands Read a lambda; Read
 * sorts the reply into a state and runs the lambda on the parsed text only when that state is a
 * success. The lambdas and FbUser pick values out by path through At and TextAt, which answer a
 * missing member with null or empty text.
 */
#include "social/network/FbRecords.h"

namespace {

// What stands at the end of these members; null where one is missing.
Json At(const Json& json, std::initializer_list<const char*> path) {
  const Json* at = &json;
  // Once a step fails, at stays null for the rest of the path, so a text in the middle ends the
  // same way as a missing member.
  for (const char* name : path) at = at && at->IsObject() ? at->Find(name) : nullptr;
  return at ? *at : Json();
}

std::string TextAt(const Json& json, std::initializer_list<const char*> path) {
  const Json value = At(json, path);
  // A whole number becomes its digits; an object, a list or a fraction gives empty text.
  return value.IsText() ? value.AsText() : value.IsWhole() ? value.ToText() : "";
}

// The graph writes MM/DD/YYYY.
std::optional<DateTime> ReadBirthday(const std::string& text) {
  // "03/25/1990" becomes "1990-03-25T00:00:00", while "03/25" has five characters and gives no
  // date.
  if (text.size() != 10) return {};
  return DateTime::FromIsoText(text.substr(6) + "-" + text.substr(0, 2) + "-" + text.substr(3, 2) + "T00:00:00");
}

}  // namespace

FbUser::FbUser(const Json& graph)
    : Id(TextAt(graph, {"id"})),
      Name(TextAt(graph, {"name"})),
      FirstName(TextAt(graph, {"first_name"})),
      LastName(TextAt(graph, {"last_name"})),
      ProfileUrl(TextAt(graph, {"link"})),
      Email(TextAt(graph, {"email"})),
      Location(TextAt(graph, {"location"})),
      RawGenderString(TextAt(graph, {"gender"})),
      Birthday(ReadBirthday(TextAt(graph, {"birthday"}))),
      PictureUrl(TextAt(graph, {"picture", "data", "url"})) {
  if (RawGenderString == "male") Gender = Genders::Male;
  if (RawGenderString == "female") Gender = Genders::Female;
  if (const Json ages = At(graph, {"age_range"}); ages.IsObject()) {
    // A lone min of 21 gives "21-", since the missing max is empty text.
    AgeRange = TextAt(ages, {"min"}) + "-" + TextAt(ages, {"max"});
  }
}

void FbResult::Read(const SocialNetwork::Reply& reply, const std::function<void(const Json&)>& parse) {
  RawResult = reply.text;
  Error = reply.error;
  // The order ranks the causes: a cancelled reply stays UserCanceled even when it carries an
  // error, and an error outranks an empty text.
  State = reply.isCancelled   ? States::UserCanceled
          : !Error.empty()    ? States::ApiError
          : RawResult.empty() ? States::EmptyRawResult
                              : States::Success;
  try {
    // A JsonError thrown by parse itself ends in ParsingFailed just like text that can't be read.
    if (IsSucceeded()) parse(Json::Parse(RawResult));
  } catch (const JsonError& error) {
    State = States::ParsingFailed;
    Error = error.what();
  }
}

FbUserResult::FbUserResult(const SocialNetwork::Reply& reply) {
  Read(reply, [this](const Json& graph) {
    // Without this throw a reply with no id would count as a success; so User stays null.
    if (TextAt(graph, {"id"}).empty()) throw JsonError("there is no user");
    User = MakeShared<FbUser>(graph);
  });
}

FbFriendsResult::FbFriendsResult(const SocialNetwork::Reply& reply) {
  Read(reply, [this](const Json& graph) {
    const Json friends = At(graph, {"friends"}), users = At(friends, {"data"});
    Id = TextAt(graph, {"id"});
    Next = TextAt(friends, {"paging", "next"});
    Previous = TextAt(friends, {"paging", "previous"});
    Before = TextAt(friends, {"paging", "cursors", "before"});
    After = TextAt(friends, {"paging", "cursors", "after"});
    TotalFriendsCount = ParseWhole(TextAt(friends, {"summary", "total_count"})).value_or(0);
    // A reply without a friends list is still a success, with no users.
    if (users.IsNull()) return;
    for (const Json& user : users.Items()) Users.push_back(MakeShared<FbUser>(user));
  });
}

void FbCrossId::Describe(Members<FbCrossId>& members) {
  members("GameId", &FbCrossId::GameId);
  members("FbId", &FbCrossId::FbId);
}

void FbApp::Describe(Members<FbApp>& members) {
  members("Name", &FbApp::Name);
  members("Namespace", &FbApp::Namespace);
  members("Id", &FbApp::Id);
}

void FbCrossUser::Describe(Members<FbCrossUser>& members) {
  members("Id", &FbCrossUser::Id);
  members("App", &FbCrossUser::App);
}

void FbBusinessResponse::Describe(Members<FbBusinessResponse>& members) { members("data", &FbBusinessResponse::data); }
