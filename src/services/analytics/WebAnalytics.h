#pragma once

#include <string>

#include "engine/records/Json.h"

// One report to the web-analytics endpoint: what it is, and its fields in the order in which they were set.
struct WebHit {
  enum Kind : int { Event, ScreenView, Transaction, Item, Exception };

  Kind kind = Event;
  Json::Members fields = {};

  void Set(std::string field, Json value) { fields.emplace_back(std::move(field), std::move(value)); }
};

// Where the player came from.
struct WebCampaign {
  std::string source = {};
  std::string name = {};
  std::string content = {};
};

// Posts hits to the web-analytics endpoint. It adds who sends them, and the present screen where a hit names none.
class WebAnalytics {
 public:
  virtual ~WebAnalytics() = default;
  virtual void Send(const WebHit& hit) = 0;
  // Hits may wait for a good moment; now they go.
  virtual void SendBatch() = 0;

  virtual std::string ClientId() const = 0;  // of this installation
  virtual void SetUserId(const std::string& id) = 0;
  virtual bool IsScreenName(const std::string& name) const = 0;
  virtual void SetScreenName(const std::string& name) = 0;
  virtual std::string ScreenName() const = 0;
  virtual WebCampaign Campaign() const = 0;  // empty when the game was found without one
};
