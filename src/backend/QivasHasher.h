#pragma once

#include "engine/base/Crypto.h"

// The digests with which requests to the cloud are signed. Bytes are held in strings. Nothing in the game uses it yet.
class QivasHasher {
 public:
  static std::string HmacSHA256(std::string_view data, std::string_view key) { return Crypto::HmacSha256(key, data); }
  static std::string HashSHA256(std::string_view data) { return Crypto::Sha256(data); }
  static std::string HmacAmazon(std::string_view data, std::string_view key) {
    return Crypto::Hex(HmacSHA256(data, key));
  }
  static std::string HashAmazon(std::string_view data) { return Crypto::Hex(HashSHA256(data)); }

  static std::string GetSignatureKey(const std::string& key, std::string_view dateStamp, std::string_view regionName,
                                     std::string_view serviceName) {
    std::string signing = "AWS4" + key;
    for (const std::string_view part : {dateStamp, regionName, serviceName, std::string_view("aws4_request")}) {
      signing = HmacSHA256(part, signing);
    }
    return signing;
  }
};
