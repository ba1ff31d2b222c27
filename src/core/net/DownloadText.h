#pragma once

#include "core/QivSingleton.h"

// Fetches text files from the web.
class DownloadText : public QivSingleton<DownloadText> {
 public:
  using Downloaded = Action<const std::string&>;

  // The callback hears of a success only. With dailyRefresh no cache on the way answers for longer than a day.
  void Download(const std::string& url, Downloaded onSuccessCb, bool dailyRefresh = false);

 private:
  static Task<> Fetch(std::string url, Downloaded onSuccessCb);
};
