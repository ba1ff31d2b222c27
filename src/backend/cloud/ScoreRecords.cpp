/*
 * Builds the load and save requests and names the JSON keys of both and of their answers. A new
 * request already carries the game's id; the caller fills in the rest and calls CleanUp, which
 * turns empty values into missing ones before the request is written as text.
 */
#include "backend/cloud/ScoreRecords.h"

#include "backend/Qivas.h"

namespace scoreapi {

LoadScoreRequest::LoadScoreRequest() : GameId(Qivas::GameId()) {}

void LoadScoreRequest::CleanUp() {
  // An unset optional also compares as less than 1, and its reset changes nothing. A level of 0
  // becomes unset.
  if (MaxLevel < 1) MaxLevel.reset();
}

void LoadScoreRequest::Describe(Members<LoadScoreRequest>& members) {
  members("GameId", &LoadScoreRequest::GameId);
  members("UserId", &LoadScoreRequest::UserId);
  members("OldUserId", &LoadScoreRequest::OldUserId);
  members("GetUserData", &LoadScoreRequest::GetUserData);
  members("MaxLevel", &LoadScoreRequest::MaxLevel);
}

void LoadScoreResponse::Describe(Members<LoadScoreResponse>& members) {
  members.Inherit<APIResponse>();
  members("Scores", &LoadScoreResponse::Scores);
  // Written with a small letter here but with a capital in the save answer; JSON keys differ by
  // case, so each stays as it is.
  members("userData", &LoadScoreResponse::userData);
  members("oldUserData", &LoadScoreResponse::oldUserData);
  members("nextMaxLevel", &LoadScoreResponse::nextMaxLevel);
}

SaveScoreRequest::SaveScoreRequest() : GameId(Qivas::GameId()) {}

void SaveScoreRequest::CleanUp() {
  // An empty list becomes none, so that the request doesn't carry a list without scores.
  if (!HasDataToSave()) Scores.reset();
}

void SaveScoreRequest::Describe(Members<SaveScoreRequest>& members) {
  members("GameId", &SaveScoreRequest::GameId);
  members("UserId", &SaveScoreRequest::UserId);
  members("Scores", &SaveScoreRequest::Scores);
  members("UserData", &SaveScoreRequest::UserData);
}

void SaveScoreResponse::Describe(Members<SaveScoreResponse>& members) {
  members.Inherit<APIResponse>();
  members("Scores", &SaveScoreResponse::Scores);
  members("UserData", &SaveScoreResponse::UserData);
}

}  // namespace scoreapi
