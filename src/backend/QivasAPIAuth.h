#pragma once

#include "engine/net/WebRequest.h"

// Texts under the pair of game and backend. No failure gets out of here: the log tells it, and the default comes back.
class QivasCrypter {
 public:
  static constexpr int ENCRYPTER_ID = 1;
  static std::string Encrypt(const std::string& value, const std::string& defaultValue);
  static std::string Decrypt(const std::string& value, const std::string& defaultValue);
};

// The proof that a request comes from the game: a token of the moment, enciphered, beside the name of its cipher.
class QivasAPIAuth {
 public:
  static constexpr int HANDLER_ID = 1;
  static constexpr const char* ENCRYPTER_ID_KEY = "bubbleid";
  static constexpr const char* TOKEN_KEY = "bubble";

  struct Token {
    int HandlerId = HANDLER_ID;
    std::string GameId;
    std::string SecretKey;
    std::string Client;
    std::string Package;
    std::string NowUtcISO;  // of the trusted clock
    std::string Platform;
    std::string QivAdvId;
    std::string UserId;  // empty while nobody is signed in

    void Initialize();
    static void Describe(Members<Token>& members);
  };

  static void SetAuthToken(WebHeaders& headers);
};
