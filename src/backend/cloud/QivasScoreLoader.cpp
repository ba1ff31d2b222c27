/*
 * Fetches the account's scores and record from the cloud and passes them on to the managers that
 * merge them with this device's. The ways in meet in LoadNow, which decides whose data to ask for,
 * and LoadRequest, which sends one request at a time. An answer for the current account is spread
 * by ScoresLoadedFromCloud; a failed one is repeated by LoadAgain until that account's record has
 * come once.
 */
#include "backend/cloud/QivasScoreLoader.h"

#include "backend/Qivas.h"
#include "backend/QivasAPI.h"
#include "backend/QivasLogin.h"
#include "backend/cloud/CloudProfile.h"
#include "backend/cloud/QivasScoreManager.h"
#include "backend/cloud/QivasUserDataManager.h"
#include "backend/cloud/ScoreRecords.h"
#include "config/LevelPlayerPrefs.h"
#include "core/helpers/QivExtensions.h"
#include "core/net/QivReachability.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/world/Time.h"
#include "social/account/RecordOwner.h"

void QivasScoreLoader::Refresh(bool isFirstLoad) {
  // LoadRequest would otherwise turn the new request away while an older one is open.
  isFetching = false;
  LoadNow(isFirstLoad);
}

// Two time sites without an answer make the game offline for minutes, while the store goes on selling. Unless the
// device itself has no network, they are asked again.
Task<> QivasScoreLoader::AskOtherPhones(double patience) {
  const double end = Time::Real() + patience;
  // Compares with the count at the start, so an answer to anyone's request ends the waiting.
  const auto isOver = [this, end, before = answers] {
    return answers != before || !Qivas::IsAuthConnected() ||
           QivReachability::GetVantixStatus() == QivReachability::InternetStatus::Offline || Time::Real() >= end;
  };
  for (double pause = 2; !isOver(); pause *= 2) {  // all who play ask a backend that is in trouble
    if (QivReachability::Instance()->IsOffline()) QivUnbiasedTime::Instance()->PingForPlayer();
    LoadNow(true);
    // A request that LoadRequest turned away leaves isFetching false, and the loop goes straight
    // on to the pause.
    co_await Until([this, isOver] { return !isFetching || isOver(); });
    // Cut to the time that is left: with a patience of 10 seconds and instant failures the pauses
    // are 2, 4 and 4, not 8.
    if (!isOver()) co_await RealSeconds(std::min(pause, end - Time::Real()));
  }
}

void QivasScoreLoader::IdentityChanged() {
  const auto timers = QivEventManager::Instance();
  if (timers->Validate(EVENT_LOAD_MY_DATA)) timers->NowEvent(EVENT_LOAD_MY_DATA);
}

void QivasScoreLoader::LoadNow(bool forceLoad) {
  scoreapi::LoadScoreRequest request;
  // When nothing is forced or due, the request stays without ids and LoadRequest drops it as
  // empty.
  if (forceLoad || QivEventManager::Instance()->IsReady(EVENT_LOAD_MY_DATA, true)) {
    request.UserId = Qivas::UserId();
    const auto login = QivasLogin::Instance();
    if (login->IsAuthLoggedIn() && !Qivas::Instance()->IsCognitoUserMigrated(login->CognitoId())) {
      // Scores may still lie under the old cloud identity. They are asked for along with the
      // account's own until they have been moved.
      request.OldUserId = login->CognitoId();
    }
  }
  LoadRequest(std::move(request));
}

void QivasScoreLoader::LoadRequest(scoreapi::LoadScoreRequest request) {
  if (isFetching) return QivLog::Warn("Fetching score again while previous request is in progress");
  if (!Qivas::IsAuthConnected()) return QivLog::Warn("Fetching score for an anonymouse user, ignoring");
  QivLog::Info("Loading: " + QivExtensions::ToJson(request));
  request.CleanUp();
  if (!request.HasAnythingToLoad()) return QivLog::Info("There is nothing to load, ignoring the request");
  if (QivReachability::Instance()->IsOffline()) return QivLog::Warn("User is offline, not fetching the score");

  isFetching = true;
  const auto answered = [this, request](bool success, const std::string& text) {
    // Cleared before any of the returns below, or a failed or outdated answer would block all
    // later requests.
    isFetching = false;
    const auto response = success ? scoreapi::LoadScoreResponse::FromJson(text) : nullptr;
    // The player has changed accounts since asking, and these scores must not be merged into the
    // new one.
    if (request.UserId != Qivas::UserId()) return;
    if (response && response->IsSuccess()) return ScoresLoadedFromCloud(request, *response);
    if (request.UserId != loadedUser && !nextTry.IsRunning()) nextTry = StartTask(LoadAgain());
  };
  StartTask(QivasAPI::CallGlobalLambdaProxy(QivasAPI::LOAD_SCORE_API, QivExtensions::ToJson(request), answered));
}

// Until the account's record has come once, its player stands at the first level.
Task<> QivasScoreLoader::LoadAgain() {
  co_await RealSeconds(60);
  co_await Until(&Qivas::IsConnected);
  // Emptied before loading, because a failure starts a new LoadAgain only if none seems to be
  // running.
  nextTry = {};
  if (loadedUser != Qivas::UserId()) LoadNow(true);
}

void QivasScoreLoader::ScoresLoadedFromCloud(const scoreapi::LoadScoreRequest& request,
                                             const scoreapi::LoadScoreResponse& response) {
  loadedUser = request.UserId;
  const auto qivas = Qivas::Instance();
  answers++;
  // Taken before the merge. If 12 levels were open and the cloud brings 15, OnLevelsUnlocked is
  // raised below; if it stays at 12, it isn't.
  const int reached = LevelPlayerPrefs::GetMaxUnlockedLevel();
  // Until the cloud has a score of this player, every refresh asks again.
  if (response.Scores && std::ranges::count(*response.Scores, request.UserId, &QivasScore::UserId) > 0) {
    QivEventManager::Instance()->ResetRegisterEventHours(EVENT_LOAD_MY_DATA, LOAD_MY_SCORE_HOURS);
  }
  // The old identity's data stands in only when the account has none of its own.
  const auto data = response.userData ? response.userData : response.oldUserData;
  if (response.Scores) RecordOwner::RecordCame(!data);
  qivas->ScoreManager->ScoreListLoaded(response.Scores);
  // Without scores the profile isn't touched, since none here means that the account has no
  // profile. The exchange takes the profile out of the data before UserDataManager gets the rest.
  if (response.Scores) CloudProfile::Loaded(data ? std::exchange(data->PlayerData, nullptr) : nullptr);
  if (data) qivas->UserDataManager->LoadedMyDataFromCloud(data, response.oldUserData);
  if (!request.OldUserId.empty()) qivas->ScoreManager->MigrateMyOldCloudScore(request.OldUserId);
  // What was won before the login, or without a network, doesn't wait for one more win.
  if (response.Scores) qivas->SaveScoreNow();
  if (LevelPlayerPrefs::GetMaxUnlockedLevel() > reached) Qivas::OnLevelsUnlocked->Raise();
  Qivas::OnDataLoaded->Raise();
}
