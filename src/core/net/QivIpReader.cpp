/*
 * Keeps track of the player's country as a web service reports it. Init restores the stored
 * answer, so listeners hear of a known country before any request. Fetches then start from Init
 * and RefreshPause, and StartFetching lets through one at a time and only when the event is due.
 */
#include "core/net/QivIpReader.h"

#include "core/storage/QivJsonConvert.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/net/WebRequest.h"
#include "services/Services.h"
#include "services/web/WebServers.h"

void QivIpReader::Response::Describe(Members<Response>& members) {
  members("country_name", &Response::country_name);
  members("country_code", &Response::country_code);
  members("region_name", &Response::region_name);
}

void QivIpReader::Init() {
  QivSingleton::Init();
  result = QivJsonConvert::DeserializeObscuredPrefs<Shared<Response>>(PP_RESULT_KEY);
  if (result && result->IsSuccess()) OnCountryUpdate->Raise();
  // Subscribed so that a fetch is tried again once the clock has caught up.
  QivUnbiasedTime::TimeCaughtUp->AddOnce(this, &QivIpReader::RefreshPause);
  StartFetching(10);
}

void QivIpReader::RefreshPause() {
  QivSingleton::RefreshPause();
  StartFetching(5);
}

void QivIpReader::StartFetching(float delay) {
  if (cor.IsRunning() || !QivEventManager::Instance()->IsReady(EVENT_FETCH_IP, true)) return;
  cor = StartTask(Fetch(delay));
}

Task<> QivIpReader::Fetch(float delay) {
  co_await Seconds(delay);
  const std::string url = Service<WebServers>::Get()->LocationSite() + URL;
  const WebRequest request({.url = url, .timeOut = CLIENT_TIMEOUT});
  co_await request;
  if (request.Result() == WebResult::HttpError) QivLog::Error(url + " Failed: " + request.Error());
  // A failed request keeps the former answer and leaves the schedule untouched.
  if (!request.IsSuccess() || request.Body().empty()) co_return;
  result = QivJsonConvert::Deserialize<Shared<Response>>(request.Body());
  QivJsonConvert::SerializeObscuredPrefs(PP_RESULT_KEY, result);
  const bool isKnown = result && result->IsSuccess();
  // A known country is asked for again after 360 hours, which is 15 days; an answer without one
  // after a single hour.
  QivEventManager::Instance()->ResetRegisterEventHours(EVENT_FETCH_IP, isKnown ? 360 : 1);
  if (isKnown) OnCountryUpdate->Raise();
}
