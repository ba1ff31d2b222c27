#pragma once

#include "engine/assets/DataAsset.h"

// How the game shows itself to the maker's backend. It comes with the content, so that a build for players can bring
// its own. Nothing in the game changes it yet.
class QivasAPISetting : public DataAsset {
 public:
  static void Describe(Members<QivasAPISetting>& members);
  // Blank when the content brings none.
  static Ref<QivasAPISetting> Instance();

  const std::string& getGameId() const { return gameId; }
  const std::string& getPassword() const { return password; }
  const std::string& getClient() const { return client; }
  const std::string& getPackage() const { return packageName; }
  bool isLogging() const { return isLoggingEnabled; }
  void SetGameId(const std::string& id) { gameId = id; }
  void setPassword(const std::string& text) { password = text; }
  void enableLogging(bool enable) { isLoggingEnabled = enable; }
  // Forgets who the game is; the package stays.
  void resetSettings() { gameId = password = client = ""; }

  std::string backendUrl;  // with a slash at the end; without one the device's own backend service is asked
  std::string gameId;
  std::string password;  // travels only inside the enciphered token
  std::string client;
  std::string packageName;
  bool isLoggingEnabled = false;
  bool testAPI = false;
  // The pair that game and backend share, in Base64: 32 and 16 bytes.
  std::string cipherKey;
  std::string cipherVector;
};
