#pragma once

#include "backend/cloud/QivasUserData.h"
#include "social/account/RecordOwner.h"

// Hands the user data that comes from the cloud to those whom it concerns, and knows whether there is news to send.
// Nothing in the game calls LoadedCrossDataFromCloud yet.
class QivasUserDataManager : public Component {
 public:
  static constexpr const char* PP_KEY_LAST_SAVED_DATA = "QivasUserDataManager.LastSavedData";
  static constexpr const char* PP_KEY_CROSS_DATA = "QivasUserDataManager.CrossData";

  // As the cloud told it last, after a load or an upload.
  Shared<QivasUserData> lastSavedData;
  List<Shared<QivasUserData>> lastCrossData;  // of the maker's other games

  void Initialize();
  // None when nothing has changed.
  Shared<QivasUserData> GetUserDataToUpload() const;
  // Whether the phone has anything that the account's record lacks.
  bool HasNews() const;
  void LoadedMyDataFromCloud(const Shared<QivasUserData>& myData, const Shared<QivasUserData>& oldData);
  // Season, costumes, crowns and payments are merged in; nothing is taken away.
  void TakeRecord(const Shared<QivasUserData>& record);
  void LoadedCrossDataFromCloud(const List<Shared<QivasUserData>>& data);
  // The most of each count, from the first installation to the last purchase.
  static Shared<LocalAnalytics::Data> GetLatest(const Shared<LocalAnalytics::Data>& first,
                                                const Shared<LocalAnalytics::Data>& second);

 private:
  void OnCreated() override;
  static void OwnerChanged(const RecordOwner::Change& change);
};
