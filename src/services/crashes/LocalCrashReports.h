/*
 * Takes crash reports by passing each call on to Record, under the method's own name and with its
 * arguments.
 */
#pragma once

#include "services/StandIn.h"
#include "services/crashes/CrashReports.h"

// Keeps the reports in its list of calls.
class LocalCrashReports : public CrashReports, public StandIn {
 public:
  LocalCrashReports() : StandIn("CrashReports") {}
  void Log(const std::string& line) override { Record("Log", line); }
  void SetCustomKey(const std::string& key, const std::string& value) override { Record("SetCustomKey", key, value); }
  void RecordException(const std::string& message, const std::string& stackTrace) override {
    Record("RecordException", message, stackTrace);
  }
  void SetUserId(const std::string& id) override { Record("SetUserId", id); }
  // Only recorded like the others: after SetCollection(false) the later calls are still kept.
  void SetCollection(bool on) override { Record("SetCollection", on); }
};
