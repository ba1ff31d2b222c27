#pragma once

#include "backend/cloud/QivasUserData.h"
#include "social/account/RecordOwner.h"

// Hands the user data that comes from the cloud to those whom it concerns, and knows whether there is news to send.
// Nothing in the game calls LoadedCrossDataFromCloud yet.
class QivasUserDataManager : public Component {
 public:
  static constexpr const char* PP_KEY_LAST_SAVED_DATA = "QivasUserDataManager.LastSavedData";
  static constexpr const char* PP_KEY_CROSS_DATA = "QivasUserDataManager.CrossData";

  // As it was loaded last.
  Shared<QivasUserData> lastSavedData;
  List<Shared<QivasUserData>> lastCrossData;  // of the maker's other games

  void Initialize();
  // None when nothing has changed.
  Shared<QivasUserData> GetUserDataToUpload() const;
  // Whether a crown was taken that the last load did not tell of.
  bool HasNewCrown() const;
  void LoadedMyDataFromCloud(const Shared<QivasUserData>& myData, const Shared<QivasUserData>& oldData);
  void LoadedCrossDataFromCloud(const List<Shared<QivasUserData>>& data);
  // The most of each count, from the first installation to the last purchase.
  static Shared<LocalAnalytics::Data> GetLatest(const Shared<LocalAnalytics::Data>& first,
                                                const Shared<LocalAnalytics::Data>& second);

 private:
  void OnCreated() override;
  static void OwnerChanged(const RecordOwner::Change& change);
};
