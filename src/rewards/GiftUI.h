#pragma once

#include <optional>

#include "core/QivSingleton.h"
#include "rewards/GiftReward.h"

class AudioClip;
class MoveMe;
class TopBar;
class TweenMe;

// Shows what is given: each gift flies from where it was won to the counter of its kind and is booked when it arrives.
// Until then it is pending in OwedGifts, so that the map can give it again when a flight was cut short. GiveTourneyGift
// and GiveGiftsInSequence serve GiftManager, where nothing calls them yet.
class GiftUI : public QivSingletonScene<GiftUI> {
 public:
  static void Describe(Members<GiftUI>& members);
  using Gift = Shared<GiftReward>;
  using Place = std::optional<Vector3>;  // in the world

  static constexpr float TRAVEL_TIME = 0.54f;
  static constexpr float GIFT_GRID_DELTA = 250;
  static constexpr float BURST_SIZE = 150;           // four stand side by side
  static constexpr float BURST_READING_TIME = 0.7f;  // at their places, before they leave
  static constexpr Vector3 GIFT_X_DELTA{1.25f, 0, 0}, GIFT_Y_DELTA{0, 1.25f, 0};
  static constexpr const char* PP_KEY_PENDING_GIFTS = "GiftUI.PendingGifts";
  static constexpr const char* FIRST_GIFT_GIVEN_KEY = "GiftUI.FIRST_GIFT_GIVEN_KEY";

  // What flies, by kind.
  Ref<MoveMe> gemMover, lifeMover, infiniteLifeGift, bombMover, colorfulMover, arrowMover, fireballMover, snakeMover,
      TP_SplashMover, TP_ThunderBubbleMover, TP_DoubleScoreMover, plusThreeBubbles, plustenBubbles, ticketMover,
      freezeMover, superbombMover, parachuteMover, sheildMover, doubleKeysMover, snowball;
  // Where it flies. Screens with a gem counter of their own put that in while they are open.
  Ref<GameObject> gemDestination, lifeDestination, bombDestination, colorfulDestination, arrowDestination,
      fireballDestination, snakeDestination, splashDestination, thunderDestination, doublescoreDestination,
      plusThreeBubblesDestination, ticketDestination, freezeDestination, superbombDestination, parachuteDestination,
      sheildDestination, doubleKeysDestination, snowballDestination;
  Ref<GameObject> highLightDest;  // the middle, where gifts of a sequence stop and those of a burst gather
  Ref<TweenMe> giftBoostUI, giftDavaduzavBoostUI, plusThreeBubbblesUI;
  Ref<TopBar> giftTopBar;
  Ref<GameObject> layover;  // keeps touches off while gifts fly

  Event<bool> OnGiftingAction;    // a grant starts or ends
  bool DisableTopUIShow = false;  // for screens that show the counters themselves

  void GiveGift(Gift gift, Place initialPos = {}, Action<> onAwarded = {}, bool unscaledTime = true,
                bool giftSound = true, Ref<AudioClip> rewardSound = {}, bool isTundrelPassGift = false,
                bool isPremium = false);
  // One of a tournament's set: the bars stay up, and onAwarded waits, until the last one has arrived.
  void GiveTourneyGift(Gift gift, bool isLastTourneyReward, Place initialPos = {}, Action<> onAwarded = {});
  // Side by side, three in a row.
  void GiveGifts(List<Gift> gifts, Action<> onRewarded = {}, float yPos = 0, bool isPremium = false);
  void GiveGiftsInSequence(List<Gift> gifts, Place initialPos, bool highLight, std::optional<float> delayInSeq,
                           Action<> onAwarded);
  void GiveGiftInBurst(List<Gift> gifts, Place initialPos, Action<> OnAwarded, Place secPos = {});
  // Gives what is owed; false when there is nothing, or while other gifts fly.
  bool AwardPendingGifts();
  // Returns the records that are to be given.
  static List<Gift> AddGiftToPending(const List<Gift>& gifts);
  bool IsAnythingFlying() const;
  bool IsNotAwardingGift() const { return !isAwardingGift; }
  // Until the first gems for that reason set off.
  static bool IsFirstGift(ReasonLabel reason);

  // The template for a kind and its target; both none, and an error in the log, when it has none.
  Ref<MoveMe> ToSpawn(const GiftReward& gift, Ref<GameObject>& target) const;
  // A copy of the template, ready to be shown.
  Ref<MoveMe> GetGiftMover(const Ref<MoveMe>& toSpawn, float travelTime, Place initialPos, Ref<GameObject> target);
  // Where so many gifts gather, in units of the screen around its middle.
  static List<Vector3> GetHighLightPosition(int count);

  void ShowTopBar();
  void HideTopBar();

 private:
  struct Flight;
  struct Item;
  struct Sequence;

  void OnCreated() override;
  void OnEnabled() override;

  List<Gift> BeginGrant(const List<Gift>& gifts);
  void EndGrant();
  void Fly(Flight flight);
  void Book(const Gift& gift);
  void GiveNext(const std::shared_ptr<Sequence>& sequence);
  void Burst(const List<Item>& items, int groups, const Action<>& arrived);

  void Raise(int groups, const Gift& gift);
  void ShowBottom(const Ref<TweenMe>& bar);
  // Closes the bars again after a while.
  void Awarded(int groups, bool realTime, float hideDelay);

  bool isAwardingGift = false;
  Ref<TweenMe> bottomUI;  // the bar of boosts in use
  int closeTweenID = 0;   // the bar is about to close
};
