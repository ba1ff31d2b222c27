#pragma once

#include "ui/buttons/QivButtonBase.h"

class Image;
class QivText;
enum class BoostType;
enum class GiftType;

// Shows how many gifts of the clan the player holds.
class ClanGift : public QivButtonInteractable {
 public:
  static void Describe(Members<ClanGift>& members);

  Ref<QivText> giftCnt;
  Ref<GameObject> plusBubbles;  // once clans are unlocked

  void SetTicketText();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
};

// The clan's badge that offers its help when the shots of a level run short.
class ClanRewardGameSceneManager : public Component {
 public:
  static void Describe(Members<ClanRewardGameSceneManager>& members);

  Ref<Image> myClanImage;

  void onClickClanReward();
  static GiftType GetGiftType(BoostType boost);

  // Nothing in the game reads this yet.
  BoostType defaultBoosterType{};

 private:
  void OnEnabled() override;
};
