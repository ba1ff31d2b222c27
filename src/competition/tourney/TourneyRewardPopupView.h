#pragma once

#include "competition/tourney/TourneyRecords.h"
#include "engine/world/Component.h"
#include "rewards/GiftReward.h"

class Image;
class PlaneTweener;
class QivText;
class Sprite;

namespace oldtourney {
struct PrizePattern;
}

// One chest. Nothing in the game calls GiveChestRewrads, SetupReward or OnScaleUpEnd yet.
class TourneyRewardView : public Component {
 public:
  static void Describe(Members<TourneyRewardView>& members);

  Ref<Image> chest;
  Ref<Sprite> closedSprite, openSprite;
  Event<Ref<TourneyRewardView>> Clicked;
  List<Shared<GiftReward>> Reward;
  bool Collected = false;

  void Fill(List<Shared<GiftReward>> gifts);
  void OnClick();
  void OnClick(const Action<>& onRewardRecieved);
  void ShowOpen();
  void GiveChestRewrads(const Action<>& callback) { PlayChestOpenAnimation(callback); }
  void OnScaleUpEnd() { PlayChestOpenAnimation({}); }
  static void SetupReward(const Ref<Object>& animation);

 private:
  void PlayChestOpenAnimation(const Action<>& callback);
};

// The final ranks, with a chest for each that has won a prize. The player opens them one by one or collects all.
class TourneyRewardPopupView : public Component {
 public:
  static void Describe(Members<TourneyRewardPopupView>& members);

  Ref<PlaneTweener> Popupcontent;
  Ref<TourneyRewardView> LeagueRewardView, GlobalRewardView;
  Ref<QivText> TotalStars, LeagueRank, GlobalRank;
  Ref<GameObject> collectButton;
  Ref<GameObject> TintBg;  // may be missing

  void Show();
  void GiveRewards() { _CollectAll(); }
  void OnClose() { _CollectAll(); }
  void _CollectAll();
  void Hide();
  void AddChest(const oldtourney::PrizePattern& prize, const Ref<TourneyRewardView>& chest, ReasonLabel reason);

 private:
  void OnDisabled() override;
  void Initialize();
  void PopulateChests();
  void AddChest(const tourneyapi::Prize& prize, const Ref<TourneyRewardView>& chest, ReasonLabel reason);
  void OnRewardClick(Ref<TourneyRewardView> chest);

  List<Ref<TourneyRewardView>> RewardViewList;  // those that are still closed
  bool isOpen = false;
};
