#include "backend/cloud/QivasScoreSaver.h"

#include "backend/Qivas.h"
#include "backend/QivasAPI.h"
#include "backend/cloud/QivasScoreManager.h"
#include "backend/cloud/QivasUserDataManager.h"
#include "backend/cloud/ScoreRecords.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/net/QivReachability.h"

void QivasScoreSaver::UploadNow() {
  cor.Stop();
  if (!Qivas::IsAuthConnected() || sending.IsRunning()) {
    QivLog::Warn("UploadScore is already upload or not connected: Uploading:" + BoolText(sending.IsRunning()) +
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
  for (int level = highest; level > std::max(highest - MAX_SCORES_TO_UPLOAD, 0); level--) {
    if (level % QivasScoreManager::LEVELS_A_STEP == 0) co_await NextFrame();
    const int score = LevelPlayerPrefs::GetScore(level);
    if (qivas->ScoreManager->GetMyScore(level, 0) >= score) continue;
    request.Scores->emplace_back(level, score, LevelPlayerPrefs::GetFirstPinStatus(level) ? 1 : 0);
  }
  request.UserData = qivas->UserDataManager->GetUserDataToUpload();
  request.CleanUp();

  if (!request.HasDataToSave()) {
    QivLog::Warn("UploadScore has no scores to save. Ignoring the request");
  } else if (QivReachability::Instance()->IsOffline()) {
    QivLog::Warn("User is offline, not fetching the score");
  } else {
    const auto answered = [this, userId = request.UserId](bool success, const std::string& text) {
      success ? ScoresSavedToCloud(userId, text) : QivLog::Error("ScoreSaver failed to upload score.");
    };
    sending =
        StartTask(QivasAPI::CallGlobalLambdaProxy(QivasAPI::SAVE_SCORE_API, QivExtensions::ToJson(request), answered));
  }
}

void QivasScoreSaver::ScoresSavedToCloud(const std::string& userId, const std::string& answer) {
  const auto response = scoreapi::SaveScoreResponse::FromJson(answer);
  if (!response) return;
  QivLog::Info("ScoresSavedToCloud from Qivas " + QivExtensions::ToJsonIdent(*response));
  if (response->IsSuccess() && userId == Qivas::FireAuthId()) {
    Qivas::Instance()->ScoreManager->ScoreListLoaded(response->Scores);
  }
}
