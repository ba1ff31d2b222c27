/*
 * Stamps each request with the ids of the game and the player as it is constructed, and names the
 * fields that requests and answers share.
 */
#include "backend/APIRecords.h"

#include "backend/Qivas.h"

APIRequest::APIRequest() : GameId(Qivas::GameId()), PlayerId(Qivas::FireAuthId()) {}

void APIRequest::Describe(Members<APIRequest>& members) {
  members("GameId", &APIRequest::GameId);
  members("PlayerId", &APIRequest::PlayerId);
}

void ResponseStatus::Describe(Members<ResponseStatus>& members) {
  members("Status", &ResponseStatus::Status);
  members("ErrorMessage", &ResponseStatus::ErrorMessage);
}
