/*
 * Downloads a text in a task and passes its body on without a byte order mark.
 */
#include "core/net/DownloadText.h"

#include "core/helpers/QivStringLib.h"
#include "engine/net/WebRequest.h"

void DownloadText::Download(const std::string& url, Downloaded onSuccessCb, bool dailyRefresh) {
  // The callback is not called for an empty address.
  if (url.empty()) return;
  StartTask(Fetch(dailyRefresh ? QivStringLib::RandomizeDaily(url) : url, std::move(onSuccessCb)));
}

Task<> DownloadText::Fetch(std::string url, Downloaded onSuccessCb) {
  QivLog::Dbg("Downloading text file  at: " + url);
  const WebRequest request({.url = url});
  co_await request;
  // Failures without an HTTP error, such as a lost connection, end at the next check without a log
  // line.
  if (request.Result() == WebResult::HttpError) {
    QivLog::Error(QivStringLib::RemoveParams(url) + " Failed to download text: " + request.Error());
  }
  if (!request.IsSuccess()) co_return;
  constexpr std::string_view byteOrderMark = "\ufeff";  // spreadsheets write one
  const std::string& text = request.Body();
  // The mark takes three bytes in UTF-8, so the text then starts at byte 3.
  onSuccessCb(text.starts_with(byteOrderMark) ? text.substr(byteOrderMark.size()) : text);
}
