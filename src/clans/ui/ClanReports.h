#pragma once

#include "analytics/QivFirebaseCrashlytics.h"

// Reports a screen that failed, with which of its parts are missing: "itemRef==null: True, scrollContent==null: False".
inline void ReportMissingParts(const std::string& reporter,
                               std::initializer_list<std::pair<const char*, bool>> isMissing) {
  std::string report;
  for (const auto& [part, missing] : isMissing) {
    report += (report.empty() ? "" : ", ") + std::string(part) + "==null: " + BoolText(missing);
  }
  QivFirebaseCrashlytics::SendErrorReport(reporter, report);
}
