#pragma once

#include "core/QivSingleton.h"
#include "core/storage/StoredValue.h"
#include "rewards/AdminGift.h"
#include "rewards/GiftReward.h"

// Hands out, once each, the gifts that the operators have set aside for this player, and the one for a player who
// seems about to leave.
class AdminGiftChecker : public QivSingleton<AdminGiftChecker> {
 public:
  static constexpr const char* PP_GIFT_ID_USED = "AdminGiftChecker.AdminGiftUsed";
  static constexpr const char* PP_KEY = "AdminGiftChecker.GiftSilenced";
  static constexpr const char* EVENT_GIVE_CHURN_GIFT = "AdminGiftChecker.EVENT_GIVE_CHURN_GIFT";
  static constexpr float EVENT_GIVE_CHURN_GIFT_HOURS = 168;
  static constexpr StoredValue<bool> PP_FIREBASE_CHURN_GIVEN{"AdminGiftChecker.PP_FIREBASE_CHURN_GIVEN", false};

  static inline Static<Event<>> Checked;

  bool MyGiftAvailable = false;
  Shared<AdminGift> pushGift;  // the last one that was pushed; it is not offered

  void Init() override;
  void Check();
  static bool IsItMine(const AdminGift& gift);
  bool IsValidGift(const AdminGift& gift) const;
  static bool IsFirebaseChurnGiftAvailable();

  // True when a dialog shows.
  bool AwardGiftIfAny();
  void AwardAdminGift(const AdminGift& gift);
  void AwardFirebaseGift();
  void ReceivedPushAdminGift(const std::string& json);

 private:
  Shared<AdminGift> FindMine() const;
  void OnAdminGiftAnswered(const AdminGift& gift, bool isTaken);
  void TakeChurnGift(const AdminGift& gift);
  static void AddGiftRewards(const AdminGift& gift, ReasonLabel reason);
  static void ResetChurnGiftEvent();
  void SaveList() const;
  void ReadList();

  List<std::string> giftUsed;
};
