#pragma once

#include <optional>

#include "core/storage/QivJsonConvert.h"
#include "engine/culture/DateTime.h"

// The bases of all that goes to the backend and comes back. A record lists its base first:
//   struct PingResponse : APIResponse<PingResponse> { int Count = 0; static void Describe(Members<PingResponse>&); };
//   members.Inherit<APIResponse>(); members("Count", &PingResponse::Count);

// A text that counts as absent while it is empty: requests leave it out, and stored records have null there.
struct OptionalText : std::string {
  using std::string::string;
  OptionalText(std::string text) : std::string(std::move(text)) {}
};

template <>
struct Codec<OptionalText> : Codec<std::string> {
  static void Write(const std::string& text, Json& to, const WriteRules&) { to = text.empty() ? Json() : Json(text); }
};

// Made for whoever is signed in at that moment.
struct APIRequest {
  std::string GameId;
  std::string PlayerId;

  APIRequest();
  bool IsValid() const { return !GameId.empty() && !PlayerId.empty(); }
  static void Describe(Members<APIRequest>& members);
};

// Whether the backend did as it was asked.
struct ResponseStatus {
  int Status = 0;
  OptionalText ErrorMessage;

  bool IsSuccess() const { return Status == 0 && ErrorMessage.empty(); }
  static void Describe(Members<ResponseStatus>& members);
};

template <class T>
struct APIResponse : ResponseStatus {
  std::optional<DateTime> ServerTime;

  // None for a text that is empty or broken.
  static Shared<T> FromJson(const std::string& json) { return QivJsonConvert::Deserialize<Shared<T>>(json); }
  static void Describe(Members<APIResponse>& members) {
    members.template Inherit<ResponseStatus>();
    members("ServerTime", &APIResponse::ServerTime);
  }
};

// --- the bases of the older records

struct RequestObject {};

template <class T>
struct RequestResponseObject {
  // False for a broken text, and then the record stays as it was.
  bool FromJson(const std::string& json) { return QivJsonConvert::PopulateObject(json, static_cast<T&>(*this)); }
};

template <class T>
struct ResponseObject : ResponseStatus, RequestResponseObject<T> {};
