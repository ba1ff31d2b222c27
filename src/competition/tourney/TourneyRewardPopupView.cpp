/*
 * Fills up to two chests from the prizes that the tournament manager holds, and hands out their
 * gifts. A tap on a chest gives that chest's gifts alone, while collecting merges what the closed
 * ones still hold into a single burst. RewardViewList tracks the closed chests; once it is
 * emptied, the manager learns that the prize was awarded. The isOpen flag keeps the popup from
 * opening twice and from reporting its closing twice.
 */
#include "competition/tourney/TourneyRewardPopupView.h"

#include "competition/tourney/OldTourneyRecords.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "competition/tourney/TourneyPage.h"
#include "config/AppConfig.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "map/footer/PaginationTabController.h"
#include "rewards/GiftManager.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

namespace {

// One gift of each kind; it keeps the reason of the first.
void AddRewardsTo(List<Shared<GiftReward>>& merged, const List<Shared<GiftReward>>& gifts) {
  for (const auto& gift : gifts) {
    // The first gift of a kind is shared, not copied, and later quantities are added to that same
    // object: two gifts of 1 become one of 2.
    const auto same = std::ranges::find(merged, gift->type, [](const auto& other) { return other->type; });
    if (same == merged.end()) {
      merged.push_back(gift);
    } else {
      (*same)->quantity += gift->quantity;
    }
  }
}

}  // namespace

COMPONENT(TourneyRewardView, Component) {
  FIELDS(chest, closedSprite, openSprite);
  // OnClick has two forms, so the cast picks the one without arguments.
  members.Operation("OnClick", static_cast<void (TourneyRewardView::*)()>(&TourneyRewardView::OnClick));
}

// Makes a chest usable again after an earlier opening: with Collected cleared, the next tap
// counts.
void TourneyRewardView::Fill(List<Shared<GiftReward>> gifts) {
  Reward = std::move(gifts);
  Collected = false;
  chest->sprite = closedSprite;
  gameObject->SetActive(true);
}

// Changes only the state and the picture. Whoever calls it must take care of the gifts in Reward.
void TourneyRewardView::ShowOpen() {
  Collected = true;
  chest->sprite = openSprite;
}

void TourneyRewardView::OnClick() {
  // This form ignores taps on an opened chest; the one with a callback doesn't check.
  if (!Collected) OnClick({});
}

void TourneyRewardView::OnClick(const Action<>& onRewardRecieved) {
  // Listeners hear of the click while Reward is still full and the chest still counts as closed.
  Clicked.Raise(this);
  PlayChestOpenAnimation(onRewardRecieved);
}

void TourneyRewardView::SetupReward(const Ref<Object>&) { QivLog::Info("Setup Reward"); }

// The gifts leave the chest at once, and are the player's even if they never fly.
void TourneyRewardView::PlayChestOpenAnimation(const Action<>& callback) {
  // This only logs. The chest opens all the same, and the callback is passed on with an empty
  // list.
  if (Reward.empty()) QivLog::Error("Giving Empty Rewards in PlayChestOpenAnimation");
  ShowOpen();
  // Must come before the exchange below, which leaves Reward empty.
  OwedGifts::Add(Reward);
  // The burst owns its gifts and its starting point, so it doesn't depend on what happens to the
  // chest during the delay. Emptying Reward keeps the same gifts from being given again.
  const auto burst = [gifts = std::exchange(Reward, {}), from = chest->gameObject->Position(), callback] {
    GiftManager::Instance()->GiveGiftsInBurst(gifts, from, callback);
  };
  Tween::Call(0.25f, burst, gameObject);
}

COMPONENT(TourneyRewardPopupView, Component) {
  FIELDS(Popupcontent, LeagueRewardView, GlobalRewardView, TotalStars, LeagueRank, GlobalRank, collectButton, TintBg);
  OPERATIONS(GiveRewards, OnClose);
}

void TourneyRewardPopupView::Show() {
  const bool hasPrize = QivasTournamentManager::Instance()->IsRewardPending();
  // The exchange stands last, so isOpen is set only when the popup really opens. A call while it
  // is open ends here.
  if ((!hasPrize && !AppConfig::test_TournetRewardReady) || std::exchange(isOpen, true)) return;
  // With the test switch alone there is nothing to fill in, so the views keep what they showed
  // before.
  if (hasPrize) Initialize();
  TourneyPopupManager::Instance()->ShowRewardsPopUp(this);
  gameObject->SetLastSibling();
  Popupcontent->gameObject->SetActive(true);
  Popupcontent->Show();
}

// Hidden with its page, it no longer holds back the boards.
void TourneyRewardPopupView::OnDisabled() {
  // Hide clears isOpen before it reports the closing, so being disabled afterwards doesn't report
  // it again.
  if (std::exchange(isOpen, false) && QivasTournamentManager::HasInstance()) {
    QivasTournamentManager::Instance()->OnAwardPopUpClosed();
  }
}

void TourneyRewardPopupView::Initialize() {
  const auto manager = QivasTournamentManager::Instance();
  RewardViewList.clear();
  PopulateChests();
  TotalStars->Set(std::to_string(manager->GetStarOfPlayer()));
  manager->OnAwardPopUpOpen();
}

// Only a rank that wins is named, also when its chest was opened before the game ended.
void TourneyRewardPopupView::PopulateChests() {
  const auto manager = QivasTournamentManager::Instance();
  // Without a global board the rank is 0, the same as for a player who isn't on it.
  const int league = manager->GetOngoingTourneyLeagueRank(), global = manager->globalLb ? manager->globalLb->Rank : 0;
  LeagueRank->Set(manager->rewards.GetLeaguePrize(league) ? std::to_string(league) : "50+");
  GlobalRank->Set(manager->rewards.GetGlobalPrize(global) ? std::to_string(global) : "100+");
  // Both are hidden first; Fill shows again those that get a prize.
  for (const auto& chest : {LeagueRewardView, GlobalRewardView}) chest->gameObject->SetActive(false);
  if (manager->LeaguePrize) AddChest(*manager->LeaguePrize, LeagueRewardView, ReasonLabel::TourneyLeague);
  if (manager->GlobalPrize) AddChest(*manager->GlobalPrize, GlobalRewardView, ReasonLabel::TourneyGlobal);
  collectButton->SetActive(true);
}

void TourneyRewardPopupView::AddChest(const oldtourney::PrizePattern& prize, const Ref<TourneyRewardView>& chest,
                                      ReasonLabel reason) {
  if (TintBg) TintBg->SetActive(true);
  // Copies the older prize record into the newer one, so that one method fills the chests.
  AddChest(tourneyapi::Prize{prize.RankRange, prize.PowerUp, prize.Coin}, chest, reason);
}

void TourneyRewardPopupView::AddChest(const tourneyapi::Prize& prize, const Ref<TourneyRewardView>& chest,
                                      ReasonLabel reason) {
  List<Shared<GiftReward>> gifts;
  for (int i = 0; i < prize.PowerUp; i++) {
    // Gifts are drawn one at a time and merged by kind: three draws with two alike give two
    // entries.
    AddRewardsTo(gifts, {GiftManager::Instance()->GetRandomGift(1, false, false, true, false, false)});
  }
  // Added even when Coin is 0, so the chest's list is never empty. At 20 gems a unit, a Coin of 5
  // gives 100.
  gifts.push_back(MakeShared<GiftReward>(GiftType::GEMS, prize.Coin * AppConfig::coinMultipyer, reason));
  chest->Fill(gifts);
  chest->Clicked.AddOnce(this, &TourneyRewardPopupView::OnRewardClick);
  RewardViewList.push_back(chest);
}

void TourneyRewardPopupView::OnRewardClick(Ref<TourneyRewardView> chest) {
  const auto manager = QivasTournamentManager::Instance();
  RewardViewList.Remove(chest);
  manager->OnChestOpened(chest == LeagueRewardView);
  // The prize counts as awarded only with the last chest. The popup stays open then, and the next
  // _CollectAll just hides it.
  if (!RewardViewList.empty()) return;
  collectButton->SetActive(false);
  manager->OnPrizeAwarded();
}

void TourneyRewardPopupView::_CollectAll() {
  if (RewardViewList.empty()) return Hide();
  List<Shared<GiftReward>> merged;
  // ShowOpen raises no Clicked, so OnRewardClick doesn't run for these chests; OnPrizeAwarded
  // reports them together.
  for (const auto& chest : std::exchange(RewardViewList, {})) {
    AddRewardsTo(merged, std::exchange(chest->Reward, {}));
    chest->ShowOpen();
  }
  GiftManager::Instance()->GiveGiftsInBurst(merged, gameObject->Position(), {this, &TourneyRewardPopupView::Hide});
  QivasTournamentManager::Instance()->OnPrizeAwarded();
}

// A player who has left the tab is not fetched back.
void TourneyRewardPopupView::Hide() {
  TourneyPopupManager::Instance()->DeleteRewardPopUp();
  if (TintBg) TintBg->SetActive(false);
  // If the page was disabled meanwhile, OnDisabled has already told the manager, and the content
  // is just switched off.
  if (!std::exchange(isOpen, false)) return Popupcontent->gameObject->SetActive(false);
  QivasTournamentManager::Instance()->OnAwardPopUpClosed();
  Popupcontent->Close([] {
    if (PaginationTabController::Instance()->IsTourneyOpen()) TourneyPage::Instance()->CheckAndOpenPage();
  });
}
