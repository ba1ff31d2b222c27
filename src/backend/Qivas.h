#pragma once

#include "core/QivSingleton.h"
#include "engine/culture/DateTime.h"

class QivasScoreLoader;
class QivasScoreManager;
class QivasScoreSaver;
class QivasSocialMapManager;
class QivasUserDataManager;

// Who the player is to the backend, and whether it can be reached. Once there is a real login, it keeps scores and user
// data in step with the cloud; an anonymous player uploads nothing.
class Qivas : public QivSingleton<Qivas> {
 public:
  static constexpr bool ENABLED = true;

  static inline Static<Event<>> OnConnected;
  static inline Static<Event<>> OnDataLoaded;      // the player's scores have come
  static inline Static<Event<>> OnLevelsUnlocked;  // with them: another device has come further

  std::string IdentityPoolId;
  Ref<QivasScoreManager> ScoreManager;
  Ref<QivasScoreLoader> ScoreLoader;
  Ref<QivasScoreSaver> ScoreSaver;
  Ref<QivasUserDataManager> UserDataManager;
  Ref<QivasSocialMapManager> SocialMapManager;

  static std::string GameId();
  // Of the account that is signed in, anonymous or not; empty while there is none.
  static std::string FireAuthId();
  static std::string UserId() { return FireAuthId(); }
  static bool IsUserAuthorized() { return !FireAuthId().empty(); }
  // Requests wait for this.
  static bool IsInitialized();
  static bool IsConnected();
  // The player has a real login, which another device can have as well.
  static bool IsAuthConnected();

  void Init() override;
  void Save() override;
  void RefreshPause() override;

  // Connects when there is a real login, and then loads.
  void Activate();
  // Also when another user has come.
  void UserLoggedOut();
  // Unless it is the first, at most once in 5 minutes.
  void RefreshData(bool first);
  void SaveScoreNow();
  // For whoever changes what an account keeps: season, costumes, crowns, payments or profile. It goes up at once.
  static void RecordChanged();
  bool IsCognitoUserMigrated(const std::string& cognitoUserId) const;

 private:
  void Initialize(const std::string& identityPool, bool enableLogging);
  Task<> Connect();

  DateTime lastRefresh;  // on the device's clock
};
