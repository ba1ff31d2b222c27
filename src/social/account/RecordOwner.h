#pragma once

#include "core/storage/QivJsonConvert.h"

// Whose records lie on this phone. The season, the crowns and the tournament's stars follow an account from phone to
// phone; all else is the phone's.
//
// Signing out takes nothing from the phone. A first login takes everything along, and so does another one that is added
// without signing out. Only when somebody else signs in after a logout do the records wait here for the former player's
// return. A feature listens to Changed for that, and Exchange does the rest:
//
//   RecordOwner::Changed->AddOnce(this, &Feature::OwnerChanged);
//
//   void Feature::OwnerChanged(const RecordOwner::Change& change) {
//     *record = change.Exchange("Feature.RecordOf", *record);
//     record.Save();
//   }
//
// Changed comes with the first answer to a load of the new account's record, just before that is merged in;
// Qivas::OnDataLoaded follows in the same step. Until then the phone still holds the former player's records, so
// nothing of them may go up. QivasUserData waits by itself; for anything else ask AwaitsChange first, and send what has
// waited after Changed.
class RecordOwner {
 public:
  struct Change {
    std::string former, owner;  // ids of accounts
    bool isNewAccount = false;  // the cloud has no record of it

    // Lays the former player's record aside and returns the new one's, as he left it on this phone, or else an empty
    // one. The key is followed by the account's id.
    template <class T>
    T Exchange(const std::string& key, const T& record) const {
      QivJsonConvert::SerializeObscuredPrefs(key + "." + former, record);
      const T own = QivJsonConvert::DeserializeObscuredPrefs<T>(key + "." + owner);
      Preferences::Delete(key + "." + owner);
      return own;
    }
  };

  static inline Static<Event<const Change&>> Changed;

  // Somebody else has signed in after a logout, and his record hasn't come yet: Changed will follow.
  static bool AwaitsChange();
  // Since then nobody has signed in, or his record hasn't come yet.
  static bool HasSignedOut();

  // For those who sign in and out, and for the one who loads.
  static void SignedIn();
  static void SignedOut();
  static void StartedWithoutLogin(const std::string& account);
  static void RecordCame(bool isNewAccount);
};
