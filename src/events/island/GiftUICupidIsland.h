#pragma once

#include "core/QivSingleton.h"
#include "events/island/CupidIslandGameData.h"

class MoveMe;
class QivText;
class TweenMe;

// An entry of the bar below the board: the total of one kind of gift, and what flies to it. Nothing in the game calls
// SetObject yet.
class GiftRewardDataDisplay : public Component {
 public:
  static void Describe(Members<GiftRewardDataDisplay>& members);

  ::GiftType GiftType = ::GiftType::UNKNOWN;
  Ref<MoveMe> mover;
  Ref<QivText> giftCount;
  int count = 0;

  void SetGiftRewardData(const GiftReward& gift);
  void SetActive(bool shown);
  void SetObject();  // the bare count
};

// Lets the gifts of the island's board fly to its bar. They stay owed until the board is left.
class GiftUICupidIsland : public QivSingletonScene<GiftUICupidIsland> {
 public:
  static void Describe(Members<GiftUICupidIsland>& members);
  using Gift = Shared<GiftReward>;
  using Place = std::optional<Vector3>;

  static constexpr float TRAVEL_TIME = 0.734f;
  static constexpr Vector3 GIFT_X_DELTA_JACKPOT{0.75f, 0, 0}, GIFT_X_DELTA_NORMAL{0.25f, 0, 0},
      GIFT_Y_DELTA{0, 1.5f, 0};

  Ref<TweenMe> bottomUI;
  List<Ref<GiftRewardDataDisplay>> giftRewardDataDisplays;
  List<Gift> pendingGifts;  // one of a kind

  void GiveGift(const Gift& gift, Place from, const Action<>& onArrived);
  void GiveGifts(const List<Gift>& gifts, CupidIslandGiftType kind, Place from, const Action<>& onArrived);
  void OnCloseCupidIsland();
  void SetGiftRewardOff();
  void SetGiftRewardAfter(const GiftReward& gift);  // it has reached the bar

 private:
  void GiveGiftCalling(const Gift& gift, Place from, const Action<>& onArrived);
  void Collect(const GiftReward& gift);
  void ShowBar();

  bool isComboGift = false;
};
