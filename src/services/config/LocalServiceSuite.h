/*
 * Gives the check of the services an answer that can be set; status is atomic because the answer
 * may be read on another thread.
 */
#pragma once

#include <atomic>

#include "services/StandIn.h"
#include "services/config/ServiceSuite.h"

class LocalServiceSuite : public ServiceSuite, public StandIn {
 public:
  LocalServiceSuite() : StandIn("ServiceSuite") { AnswerOnWorker(); }
  void CheckAndFix(std::function<void(Status)> done) override;
  std::string AppName() const override { return "Blossara"; }

  std::atomic<Status> status = Status::Available;  // what the check finds
};
