#include "competition/tourney/TourneyRewardPopupView.h"

#include "competition/tourney/QivasTournamentManager.h"
#include "competition/tourney/TourneyPage.h"
#include "config/AppConfig.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "map/footer/PaginationTabController.h"
#include "rewards/GiftManager.h"
#include "rewards/OwedGifts.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

namespace {

// One gift of each kind; it keeps the reason of the first.
void AddRewardTo(List<Shared<GiftReward>>& merged, const Shared<GiftReward>& gift) {
  const auto same = std::ranges::find(merged, gift->type, [](const auto& other) { return other->type; });
  if (same == merged.end()) return merged.push_back(gift);
  (*same)->quantity += gift->quantity;
}

}  // namespace

COMPONENT(TourneyRewardView, Component) {
  members("chest", &TourneyRewardView::chest);
  members("closedSprite", &TourneyRewardView::closedSprite);
  members("openSprite", &TourneyRewardView::openSprite);
  members.Operation("OnClick", &TourneyRewardView::OnClick);
}

void TourneyRewardView::Fill(List<Shared<GiftReward>> gifts) {
  Reward = std::move(gifts);
  Collected = false;
  chest->sprite = closedSprite;
  gameObject->SetActive(true);
}

void TourneyRewardView::ShowOpen() {
  Collected = true;
  chest->sprite = openSprite;
}

void TourneyRewardView::OnClick() {
  if (Collected) return;
  ShowOpen();
  OwedGifts::Add(Reward);
  Clicked.Raise(this);
  PlayChestOpenAnimation();
}

void TourneyRewardView::PlayChestOpenAnimation() {
  const auto burst = [gifts = Reward, from = chest->gameObject->Position()] {
    GiftManager::Instance()->GiveGiftsInBurst(gifts, from);
  };
  Tween::Call(0.25f, burst, gameObject);
}

COMPONENT(TourneyRewardPopupView, Component) {
  members("Popupcontent", &TourneyRewardPopupView::Popupcontent);
  members("LeagueRewardView", &TourneyRewardPopupView::LeagueRewardView);
  members("GlobalRewardView", &TourneyRewardPopupView::GlobalRewardView);
  members("TotalStars", &TourneyRewardPopupView::TotalStars);
  members("LeagueRank", &TourneyRewardPopupView::LeagueRank);
  members("GlobalRank", &TourneyRewardPopupView::GlobalRank);
  members("collectButton", &TourneyRewardPopupView::collectButton);
  members.Operation("GiveRewards", &TourneyRewardPopupView::GiveRewards);
  members.Operation("OnClose", &TourneyRewardPopupView::OnClose);
}

void TourneyRewardPopupView::Show() {
  const bool hasPrize = QivasTournamentManager::Instance()->IsRewardPending();
  if ((!hasPrize && !AppConfig::test_TournetRewardReady) || std::exchange(isOpen, true)) return;
  if (hasPrize) Initialize();
  TourneyPopupManager::Instance()->ShowRewardsPopUp(this);
  Popupcontent->gameObject->SetActive(true);
  Popupcontent->Show();
}

// Hidden with its page, it no longer holds back the boards.
void TourneyRewardPopupView::OnDisabled() {
  if (std::exchange(isOpen, false) && QivasTournamentManager::HasInstance()) {
    QivasTournamentManager::Instance()->OnAwardPopUpClosed();
  }
}

void TourneyRewardPopupView::Initialize() {
  const auto manager = QivasTournamentManager::Instance();
  RewardViewList.clear();
  for (const auto& chest : {LeagueRewardView, GlobalRewardView}) chest->gameObject->SetActive(false);
  const bool wonLeague = manager->LeaguePrize && manager->leagueLb;
  const bool wonGlobal = manager->GlobalPrize && manager->globalLb;
  LeagueRank->Set(wonLeague ? std::to_string(manager->leagueLb->Rank) : "50+");
  GlobalRank->Set(wonGlobal ? std::to_string(manager->globalLb->Rank) : "100+");
  if (wonLeague) AddChest(*manager->LeaguePrize, LeagueRewardView, ReasonLabel::TourneyLeague);
  if (wonGlobal) AddChest(*manager->GlobalPrize, GlobalRewardView, ReasonLabel::TourneyGlobal);
  collectButton->SetActive(true);
  TotalStars->Set(std::to_string(manager->GetStarOfPlayer()));
  manager->OnAwardPopUpOpen();
}

void TourneyRewardPopupView::AddChest(const tourneyapi::Prize& prize, const Ref<TourneyRewardView>& chest,
                                      ReasonLabel reason) {
  List<Shared<GiftReward>> gifts;
  for (int i = 0; i < prize.PowerUp; i++) {
    AddRewardTo(gifts, GiftManager::Instance()->GetRandomGift(1, false, false, true, false, false));
  }
  gifts.push_back(MakeShared<GiftReward>(GiftType::GEMS, prize.Coin, reason));
  chest->Fill(gifts);
  chest->Clicked.AddOnce(this, &TourneyRewardPopupView::OnRewardClick);
  RewardViewList.push_back(chest);
}

void TourneyRewardPopupView::OnRewardClick(Ref<TourneyRewardView> chest) {
  const auto manager = QivasTournamentManager::Instance();
  RewardViewList.Remove(chest);
  manager->OnChestOpened(chest == LeagueRewardView);
  if (!RewardViewList.empty()) return;
  collectButton->SetActive(false);
  manager->OnPrizeAwarded();
}

void TourneyRewardPopupView::_CollectAll() {
  if (RewardViewList.empty()) return Hide();
  List<Shared<GiftReward>> merged;
  for (const auto& chest : std::exchange(RewardViewList, {})) {
    for (const auto& gift : std::exchange(chest->Reward, {})) AddRewardTo(merged, gift);
    chest->ShowOpen();
  }
  for (const auto& gift : merged) {
    if (gift->type == GiftType::GEMS) gift->quantity *= COLLECT_ALL_FACTOR;
  }
  GiftManager::Instance()->GiveGiftsInBurst(merged, gameObject->Position(), {this, &TourneyRewardPopupView::Hide});
  QivasTournamentManager::Instance()->OnPrizeAwarded();
}

// A player who has left the tab is not fetched back.
void TourneyRewardPopupView::Hide() {
  TourneyPopupManager::Instance()->DeleteRewardPopUp();
  if (!std::exchange(isOpen, false)) return Popupcontent->gameObject->SetActive(false);
  QivasTournamentManager::Instance()->OnAwardPopUpClosed();
  Popupcontent->Close([] {
    if (PaginationTabController::Instance()->IsTourneyOpen()) TourneyPage::Instance()->CheckAndOpenPage();
  });
}
