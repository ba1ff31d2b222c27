/*
 * Sends the levels that the device has done better than the cloud map knows, in batches, with the
 * user data beside them. UploadNow starts Upload, which collects over several frames and hands
 * over the request; Answered merges the reply into the managers and may start the next batch.
 * SendNews runs a loop of its own that calls UploadNow until no news is left. Both paths share
 * isUploading, which is set when a request leaves and cleared as soon as its answer comes.
 */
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
  // The settings' events hold this handler by themselves, so it checks that the saver still
  // exists.
  const auto changed = [self = Ref(this)](const auto&) {
    if (self) self->SendNews();
  };
  QivSetting::OnAvtaarNameUpdate->Add(changed);
  QivSetting::OnFlagUpdate->Add(changed);
  QivSetting::OnAvtaarIconIdUpdate->Add(changed);
  Qivas::OnDataLoaded->AddOnce(this, &QivasScoreSaver::SendNews);
}

void QivasScoreSaver::SendNews() {
  // A new change starts the wait anew, so several within one frame end in a single upload.
  news.Stop();
  news = StartTask(UploadNews());
}

Task<> QivasScoreSaver::UploadNews() {
  constexpr double nextTry = 60;
  co_await NextFrame();  // what one step changes goes together
  while (true) {
    co_await Until([this] { return !isUploading; });
    // Checked again after each minute: a successful upload has updated the last saved record by
    // then and ends the loop, a failed one leaves the news and leads to another try.
    if (!Qivas::IsAuthConnected() || !Qivas::Instance()->UserDataManager->HasNews()) co_return;
    UploadNow();
    co_await RealSeconds(nextTry);
  }
}

void QivasScoreSaver::UploadNow() {
  // Upload waits only while it collects levels, so this drops at most a request that hasn't left
  // yet; the new one reads the scores afresh.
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
  // A local 1200 against a known 900 is sent, an equal score isn't. A level that the cloud doesn't
  // know counts as 0, so one without a score stays out.
  for (int level = highest; level > 0 && request.Scores->Count() < MAX_SCORES_TO_UPLOAD; level--) {
    if (level % QivasScoreManager::LEVELS_A_STEP == 0) co_await NextFrame();
    const int score = LevelPlayerPrefs::GetScore(level);
    if (score > 0) newestWin = std::max(newestWin, level);
    if (qivas->ScoreManager->GetMyScore(level, 0) < score) request.Scores->push_back(LocalScore(level));
  }
  request.UserData = qivas->UserDataManager->GetUserDataToUpload();
  // The backend takes user data only beside a score, so news travels with one that it knows.
  const bool hasNews = request.UserData && qivas->UserDataManager->HasNews();
  // The list is empty only if the loop went through all levels, so newestWin is then the highest
  // level won. Without any win there is nothing to carry the news, and the request isn't sent.
  if (hasNews && request.Scores->empty() && newestWin > 0) request.Scores->push_back(LocalScore(newestWin));
  request.CleanUp();

  if (!request.HasDataToSave()) {
    QivLog::Warn("UploadScore has no scores to save. Ignoring the request");
  } else if (QivReachability::Instance()->IsOffline()) {
    QivLog::Warn("User is offline, not fetching the score");
  } else {
    // Set before the call starts, as from here on cor no longer stands for the work and only this
    // flag keeps a second request out.
    isUploading = true;
    StartTask(QivasAPI::CallGlobalLambdaProxy(
        QivasAPI::SAVE_SCORE_API, QivExtensions::ToJson(request),
        [this, request](bool success, const std::string& text) { Answered(request, success, text); }));
  }
}

void QivasScoreSaver::Answered(const scoreapi::SaveScoreRequest& request, bool success, const std::string& text) {
  // Has to come first, or UploadNow at the end would refuse the next batch.
  isUploading = false;
  if (!success) return QivLog::Error("ScoreSaver failed to upload score.");
  ScoresSavedToCloud(request, text);
  // Who has come far before the first login has more than one request holds. What the cloud didn't take waits.
  const QivasScore& last = request.Scores->back();
  // Upload sends no empty list, so there is a last score, the lowest level of the batch. If the
  // merged answer doesn't confirm it, sending again at once could go round without end. With 2500
  // unsent levels the batches are 2500 to 1501, 1500 to 501 and 500 to 1.
  const bool isTaken = Qivas::Instance()->ScoreManager->GetMyScore(last.LevelId, 0) >= last.ScoreValue;
  if (isTaken && request.Scores->Count() == MAX_SCORES_TO_UPLOAD) UploadNow();
}

void QivasScoreSaver::ScoresSavedToCloud(const scoreapi::SaveScoreRequest& request, const std::string& answer) {
  const auto response = scoreapi::SaveScoreResponse::FromJson(answer);
  if (!response) return;
  QivLog::Info("ScoresSavedToCloud from Qivas " + QivExtensions::ToJsonIdent(*response));
  // The player may have changed accounts while the request was on its way; the answer then belongs
  // to the former one.
  if (!response->IsSuccess() || request.UserId != Qivas::FireAuthId()) return;
  Qivas::Instance()->ScoreManager->ScoreListLoaded(response->Scores);
  if (!request.UserData) return;
  // Both profiles are taken out before PlayerData is cleared below, since the record can be the
  // very object that was sent.
  const auto sentProfile = request.UserData->PlayerData;
  const auto profile = response->UserData ? response->UserData->PlayerData : nullptr;
  if (sentProfile) CloudProfile::Uploaded(*sentProfile, profile);
  // An answer without user data still means success, so what was sent becomes the last known
  // record.
  const auto record = response->UserData ? response->UserData : request.UserData;
  record->PlayerData = nullptr;
  Qivas::Instance()->UserDataManager->TakeRecord(record);
}
