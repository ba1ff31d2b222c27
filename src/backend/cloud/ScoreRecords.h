#pragma once

#include "backend/cloud/QivasScore.h"
#include "backend/cloud/QivasUserData.h"

// What goes to the backend's score paths and comes back. The tournament has records of the same names.
namespace scoreapi {

using ScoreList = std::optional<List<QivasScore>>;  // none is not the same as no scores

struct LoadScoreRequest {
  OptionalText GameId;
  OptionalText UserId;     // only when a load is due
  OptionalText OldUserId;  // an identity whose scores are still to be taken over
  bool GetUserData = true;
  std::optional<int> MaxLevel;

  LoadScoreRequest();
  void CleanUp();
  bool HasAnythingToLoad() const { return !UserId.empty(); }
  static void Describe(Members<LoadScoreRequest>& members);
};

struct LoadScoreResponse : APIResponse<LoadScoreResponse> {
  ScoreList Scores;
  Shared<QivasUserData> userData, oldUserData;
  int nextMaxLevel = 0;
  static void Describe(Members<LoadScoreResponse>& members);
};

struct SaveScoreRequest {
  OptionalText GameId;
  OptionalText UserId;
  ScoreList Scores;
  Shared<QivasUserData> UserData;

  SaveScoreRequest();
  void CleanUp();
  bool HasDataToSave() const { return Scores && !Scores->empty(); }
  static void Describe(Members<SaveScoreRequest>& members);
};

struct SaveScoreResponse : APIResponse<SaveScoreResponse> {
  ScoreList Scores;
  Shared<QivasUserData> UserData;
  static void Describe(Members<SaveScoreResponse>& members);
};

}  // namespace scoreapi
