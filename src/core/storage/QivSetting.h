#pragma once

#include "core/QivSingleton.h"

// The player's settings. Everyone reads and changes the record's members directly; they are stored on pause and quit.
class QivSetting : public QivSingleton<QivSetting> {
 public:
  struct UserSetting {
    bool animationOn = true;
    bool musicOn = true;
    bool soundOn = true;
    bool notificationOn = true;
    bool lifeNotificationOn = true;
    bool spinNotificationOn = true;
    bool bonusLevelNotificationOn = true;
    bool animalOn = true;
    bool recordingOn = false;
    // Whether a popup comes before the rewarded videos of the map, the boosts and the lantern.
    bool rewardedPreRoll = true;
    bool rewardedPreRoll_preLevelBoost = true;
    bool rewardedPreRoll_davaduzavBoost = true;
    bool rewardedPreRoll_ingameBooost = true;
    bool rewardedPreRoll_lantern = true;
    bool rewardedVideo = true;
    int colorBlindMode = 0;  // index of the colour filter; 0 is normal vision
    bool tapToShoot = true;  // else the aim turns with the finger
    int AvtaarId;
    int AnimatedAvtaarId = 100;
    std::string AvtaarName;
    std::string AvtaarCountry;  // three letters

    UserSetting();
    static void Describe(Members<UserSetting>& members);

    // A random one until the player has chosen theirs.
    std::string GetAvtaarName();
    void SetAvtaarName(const std::string& name);
    // That of the device until the player has chosen one.
    std::string GetAvtaarCountry();
    void SetAvtaarCountry(const std::string& country);
    std::string ToString() const;
  };

  static inline Static<Event<const std::string&>> OnAvtaarNameUpdate;
  static inline Static<Event<const std::string&>> OnFlagUpdate;
  static inline Static<Event<int>> OnAvtaarIconIdUpdate;

  Shared<UserSetting> userSetting;

  static bool HasUserSetting();

  void Init() override;
  void Save() override;
  void ReadSetting();
  void SaveSetting() const;

 private:
  static constexpr const char* PP_KEY = "QivSetting";
};
