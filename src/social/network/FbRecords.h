/*
 * Plain records for what the graph answers, and the results that carry them. A result is filled
 * once, by its constructor, through the shared Read, so whoever receives one checks its state
 * before using the payload.
 */
#pragma once

#include <optional>

#include "engine/culture/DateTime.h"
#include "services/accounts/SocialNetwork.h"

// A person, as the graph tells of them. What it doesn't tell is empty.
struct FbUser {
  enum class Genders { Male = 1, Female = 2, Custom = 3 };

  std::string Id, Name, FirstName, LastName, ProfileUrl, Email, Location;
  // Custom also stands for a gender that is missing or reads neither "male" nor "female";
  // RawGenderString keeps the text.
  Genders Gender = Genders::Custom;
  std::string RawGenderString;
  std::string AgeRange;  // "21-", "18-20"
  std::optional<DateTime> Birthday;
  std::string PictureUrl;

  FbUser() = default;
  explicit FbUser(const Json& graph);
};

// The end of a question to the graph.
struct FbResult {
  enum class States {
    Success = 0,
    NullResult = 1,
    UserCanceled = 2,
    ApiError = 3,
    EmptyRawResult = 4,
    ParsingFailed = 5
  };

  // NullResult is just the starting value; Read replaces it with one of the others.
  States State = States::NullResult;
  std::string RawResult, Error;

  bool IsSucceeded() const { return State == States::Success; }
  bool IsFailed() const { return !IsSucceeded(); }

 protected:
  void Read(const SocialNetwork::Reply& reply, const std::function<void(const Json&)>& parse);
};

struct FbUserResult : FbResult {
  // Null unless the result succeeded.
  Shared<FbUser> User;
  explicit FbUserResult(const SocialNetwork::Reply& reply);
};

struct FbFriendsResult : FbResult {
  std::string Id, Next, Previous, Before, After;
  // Comes from the reply's summary, not from the length of Users, so the two may differ; 0 when
  // the reply names no count.
  int TotalFriendsCount = 0;
  List<Shared<FbUser>> Users;
  explicit FbFriendsResult(const SocialNetwork::Reply& reply);
};

// --- the player in the maker's other apps

struct FbCrossId {
  std::string GameId = {}, FbId = {};
  static void Describe(Members<FbCrossId>& members);
};

struct FbApp {
  std::string Name, Namespace, Id;
  static void Describe(Members<FbApp>& members);
};

struct FbCrossUser {
  std::string Id;
  Shared<FbApp> App;
  static void Describe(Members<FbCrossUser>& members);
};

struct FbBusinessResponse {
  List<Shared<FbCrossUser>> data;
  static void Describe(Members<FbBusinessResponse>& members);
};
