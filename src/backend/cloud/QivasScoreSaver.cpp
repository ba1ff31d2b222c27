#include "backend/cloud/QivasScoreSaver.h"

#include "backend/Qivas.h"
#include "backend/QivasAPI.h"
#include "backend/cloud/CloudProfile.h"
#include "backend/cloud/QivasScoreManager.h"
#include "backend/cloud/QivasUserDataManager.h"
#include "backend/cloud/ScoreRecords.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/net/QivReachability.h"
#include "core/storage/QivSetting.h"

namespace {

QivasScore LocalScore(int level) {
  return {level, LevelPlayerPrefs::GetScore(level), LevelPlayerPrefs::GetFirstPinStatus(level) ? 1 : 0};
}

}  // namespace

void QivasScoreSaver::OnCreated() {
  const auto changed = [self = Ref(this)](const auto&) {
    if (self) self->ProfileChanged();
  };
  QivSetting::OnAvtaarNameUpdate->Add(changed);
  QivSetting::OnFlagUpdate->Add(changed);
  QivSetting::OnAvtaarIconIdUpdate->Add(changed);
}

void QivasScoreSaver::ProfileChanged() {
  isProfileWaiting = isUploading;
  if (!isUploading && CloudProfile::ToUpload()) UploadNow();
}

void QivasScoreSaver::UploadNow() {
  cor.Stop();
  if (!Qivas::IsAuthConnected() || isUploading) {
    QivLog::Warn("UploadScore is already upload or not connected: Uploading:" + BoolText(isUploading) +
                 " Auth: " + BoolText(Qivas::IsAuthConnected()));
  } else if (!Qivas::Instance()->ScoreManager->HasScoreLoadedOnce()) {
    QivLog::Warn("Scores are never downloaded, not uploaded score. HasScoreLoadedOnce: False");
  } else {
    cor = StartTask(Upload());
  }
}

Task<> QivasScoreSaver::Upload() {
  const auto qivas = Qivas::Instance();
  scoreapi::SaveScoreRequest request;
  request.UserId = Qivas::FireAuthId();
  request.Scores.emplace();
  const int highest = UnlockManager::MaxLevelUnlocked();
  int newestWin = 0;
  for (int level = highest; level > std::max(highest - MAX_SCORES_TO_UPLOAD, 0); level--) {
    if (level % QivasScoreManager::LEVELS_A_STEP == 0) co_await NextFrame();
    const int score = LevelPlayerPrefs::GetScore(level);
    if (score > 0) newestWin = std::max(newestWin, level);
    if (qivas->ScoreManager->GetMyScore(level, 0) < score) request.Scores->push_back(LocalScore(level));
  }
  request.UserData = qivas->UserDataManager->GetUserDataToUpload();
  // The backend takes user data only beside a score, so a new profile or crown travels with one that it knows.
  const bool hasNews = request.UserData && (request.UserData->PlayerData || qivas->UserDataManager->HasNewCrown());
  if (hasNews && request.Scores->empty() && newestWin > 0) request.Scores->push_back(LocalScore(newestWin));
  request.CleanUp();

  if (!request.HasDataToSave()) {
    QivLog::Warn("UploadScore has no scores to save. Ignoring the request");
  } else if (QivReachability::Instance()->IsOffline()) {
    QivLog::Warn("User is offline, not fetching the score");
  } else {
    isUploading = true;
    StartTask(QivasAPI::CallGlobalLambdaProxy(
        QivasAPI::SAVE_SCORE_API, QivExtensions::ToJson(request),
        [this, request](bool success, const std::string& text) { Answered(request, success, text); }));
  }
}

void QivasScoreSaver::Answered(const scoreapi::SaveScoreRequest& request, bool success, const std::string& text) {
  isUploading = false;
  success ? ScoresSavedToCloud(request, text) : QivLog::Error("ScoreSaver failed to upload score.");
  if (isProfileWaiting) ProfileChanged();
}

void QivasScoreSaver::ScoresSavedToCloud(const scoreapi::SaveScoreRequest& request, const std::string& answer) {
  const auto response = scoreapi::SaveScoreResponse::FromJson(answer);
  if (!response) return;
  QivLog::Info("ScoresSavedToCloud from Qivas " + QivExtensions::ToJsonIdent(*response));
  if (!response->IsSuccess() || request.UserId != Qivas::FireAuthId()) return;
  Qivas::Instance()->ScoreManager->ScoreListLoaded(response->Scores);
  if (response->UserData && request.UserData && request.UserData->PlayerData) {
    CloudProfile::Uploaded(*request.UserData->PlayerData, response->UserData->PlayerData);
  }
}
