/*
 * Draws the tournament screen from what QivasTournamentManager holds, without sending requests of
 * its own. The manager's events drive it: a refreshed board redraws the rows of the selected tab
 * and the player's own badge, and a prize is handed on to TourneyPage. UpdateLeaderboard restarts
 * a task that fills the rows over several frames and keeps their views for later boards. The
 * countdown and the panel switch at the end are components of their own, which read the same
 * manager.
 */
#include "competition/tourney/TournamentPopup.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "clans/ui/PlayerText.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "competition/tourney/TourneyPage.h"
#include "core/helpers/QivExtensions.h"
#include "core/net/QivReachability.h"
#include "core/storage/QivSetting.h"
#include "engine/assets/Resources.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "events/timed/Countdown.h"
#include "social/profile/FlagChangeView.h"
#include "social/profile/PlayerInfo.h"
#include "text/TextStrings.h"
#include "ui/audio/BaseManager.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"

COMPONENT(TourneyItemView, Component) { FIELDS(Name, Star, Rank, Country, DisplayImage, Medal, BGImage); }

// Has to come before SetCountry and SetName, which read IsMe to choose between the phone's
// settings and the board's data.
void TourneyItemView::SetData(bool isMe, bool isScoreUploadPending) {
  IsMe = isMe;
  IsScoreUploadPending = isScoreUploadPending;
}

// Medal and number exclude each other. Both setters switch both objects, because a reused row may
// have shown the other kind for an earlier board.
void TourneyItemView::SetMedal(const Ref<Sprite>& medal) {
  Medal->sprite = medal;
  Medal->gameObject->SetActive(true);
  Rank->gameObject->SetActive(false);
}

void TourneyItemView::SetRank(int rank) {
  RankVal = rank;
  Rank->Set(std::to_string(rank));
  Rank->gameObject->SetActive(true);
  Medal->gameObject->SetActive(false);
}

// A negative score is shown as 0.
void TourneyItemView::SetAttributes(int score) {
  ScoreVal = std::max(score, 0);
  Star->Set(std::to_string(ScoreVal));
}

// The player's own flag comes from the settings, so a change shows here even while the board still
// carries the former country.
void TourneyItemView::SetCountry(const std::string& country) {
  Country->sprite = QivExtensions::GetFlag(IsMe ? QivSetting::Instance()->userSetting->GetAvtaarCountry() : country);
}

void TourneyItemView::SetName(const std::string& name) {
  NameVal = IsMe ? QivSetting::Instance()->userSetting->GetAvtaarName() : name;
  Name->Show(NameVal);
}

void TourneyItemView::SetProfileIcon(const Ref<Sprite>& picture) { DisplayImage->sprite = picture; }

COMPONENT(TournamentPopup, Component) {
  FIELDS(lbScrollRect, TourneyPopupContent, ResponseErrorInfoPopup, RegisterForTourneyPopup, CurrentRank, errorText,
         leaderboardRowRef, GoldBadge, SilverBadge, BronzeBadge, GoldMedal, SilverMedal, BronzeMedal, normalSprite,
         pressedSprite, playerInfo, PlayerAvtaarImage, leagueIcon, globalIcon);
  OPERATIONS(OnLeagueButtonClick, OnGlobalButtonClick, OnInfoClick, OnPlayBtnClicked, ChangeFlag);
}

void TournamentPopup::OnEnabled() {
  QivasTournamentManager::OnPrizeAvailable->AddOnce(this, &TournamentPopup::OnPrizeAvailable);
  QivasTournamentManager::OnLeaderboardRefresh->AddOnce(this, &TournamentPopup::SetLeaderBoard);
}

void TournamentPopup::OnDisabled() {
  QivasTournamentManager::OnPrizeAvailable->Remove(this, &TournamentPopup::OnPrizeAvailable);
  QivasTournamentManager::OnLeaderboardRefresh->Remove(this, &TournamentPopup::SetLeaderBoard);
}

void TournamentPopup::OnPrizeAvailable() {
  QivLog::WarnGreen(" ------ OnPrizeAvailable event from QivasTournamentManager ------");
  TourneyPage::ShowPrizeIfMapIsFree();
}

void TournamentPopup::Show() {
  TourneyPopupContent->SetActive(true);
  // Comes before the rows are filled, as the player's own row takes its picture from the
  // PlayerProfileId that is set up in there.
  SetProfile();
  if (!QivReachability::Instance()->IsReachable()) return ShowNetworkError();
  ResponseErrorInfoPopup->SetActive(false);
  OnLeagueButtonClick();
}

void TournamentPopup::Hide() { TourneyPopupContent->SetActive(false); }

// Which text is shown depends on a new look at the connection: Show comes here only when offline,
// while a call with a connection asks the player to try again.
void TournamentPopup::ShowNetworkError() {
  const bool isOnline = QivReachability::Instance()->IsReachable();
  ResponseErrorInfoPopup->SetActive(true);
  errorText->Set(TextStrings::Get(isOnline ? Localization::ID_TRY_AGAIN : Localization::ID_NO_INTERNET));
  OnLeagueButtonClick();
}

void TournamentPopup::ShowRegisterForTourneyPopup(bool show) { RegisterForTourneyPopup->SetActive(show); }

// Runs on every OnLeaderboardRefresh, which the manager also raises without a new answer, for
// instance when the award popup closes. The selected tab stays as it is.
void TournamentPopup::SetLeaderBoard() {
  ResponseErrorInfoPopup->SetActive(false);
  UpdateLeaderboard();
  SetProfile();
}

void TournamentPopup::UpdateLeaderboard() {
  const auto manager = QivasTournamentManager::Instance();
  const bool isLeague = selectedTab == TourneyType::League;
  ShowRegisterForTourneyPopup(isLeague && !manager->IsLeagueLbValid());
  const tourneyapi::TourneyLeaderboard* board = isLeague ? manager->leagueLb.get() : manager->globalLb.get();
  // A fill that is still adding rows must end first, or two of them would write to the same views
  // and mix the old board with the new.
  StopTasks();
  // The task gets its own copy of the list, since the manager may replace or drop the board
  // between two frames. No board counts as an empty one, which hides all rows.
  if (gameObject->IsActiveInTree()) StartTask(AddPlayerRowsToScroll(board ? board->Table : decltype(board->Table)()));
}

// The badge follows the league rank and falls back to the world rank if the league has rows but no
// place for the player. League rank 0 and world rank 2 give the silver badge, while CurrentRank,
// which knows only the league, shows "-".
void TournamentPopup::SetProfile() {
  const auto manager = QivasTournamentManager::Instance();
  const int leagueRank = manager->GetOngoingTourneyLeagueRank();
  int rank = 0;
  if (manager->IsLeagueLbValid()) rank = leagueRank == 0 && manager->globalLb ? manager->globalLb->Rank : leagueRank;
  playerInfo->SetTourneyRankAndIcon(rank, rank == 1   ? GoldBadge
                                          : rank == 2 ? SilverBadge
                                          : rank == 3 ? BronzeBadge
                                                      : nullptr);
  // The avatar is copied from the settings only while the flag is false. After that the manager's
  // PlayerProfileId counts, and a redraw doesn't overwrite it.
  if (!std::exchange(manager->IsProfileIdUpdated, true)) {
    manager->PlayerProfileId = QivSetting::Instance()->userSetting->AvtaarId;
  }
  PlayerAvtaarImage->sprite = SpriteLoader::Instance()->GetAvtarFromId(manager->PlayerProfileId).Sprite;
  CurrentRank->Set(leagueRank == 0 ? "-" : std::to_string(leagueRank));
}

void TournamentPopup::SelectTab(TourneyType tab) {
  lbScrollRect->SetVerticalPosition(1);
  // Must be set before UpdateLeaderboard, which picks the board by it.
  selectedTab = tab;
  UpdateLeaderboard();
  SetButtonClickImage(tab);
  const char* name = tab == TourneyType::League ? "TourneyLeague" : "TourneyGlobal";
  QivGoogleAnalytics::Instance()->SendEventHit("TourneyButton", name);
  QivFirebaseAnalytics::SendButtonHit(name, "MapButton");
  if (BaseManager::HasInstance())
    BaseManager::Instance()->PlayOneShot(BaseManager::Instance()->ingameEffect.swap, 0.9f);
}

void TournamentPopup::SetButtonClickImage(TourneyType tab) {
  const bool isGlobal = tab == TourneyType::Global;
  leagueIcon->sprite = isGlobal ? normalSprite : pressedSprite;
  globalIcon->sprite = isGlobal ? pressedSprite : normalSprite;
  // The scale persists, so both icons are set each time: -1 mirrors them for the world tab, 1
  // turns them back for the league.
  for (const auto& icon : {leagueIcon, globalIcon}) icon->gameObject->SetLocalScale({isGlobal ? -1.f : 1.f, 1, 1});
}

// Rows are kept for the next board; new ones are made one a step.
Task<> TournamentPopup::AddPlayerRowsToScroll(List<Shared<tourneyapi::TourneyLeaderboardItem>> table) {
  const int shown = std::min(table.Count(), MOST_ROWS);
  // With eight views and a table of five, views 5 to 7 are hidden here and stay ready for a longer
  // board.
  for (int i = shown; i < leaderboardView.Count(); i++) leaderboardView[i]->gameObject->SetActive(false);
  for (int i = 0; i < shown; i++) {
    // The views grow by one at a time along with i, so i never passes their count. A fill that was
    // stopped early leaves its views, and the next one goes on from there.
    const bool isNew = i == leaderboardView.Count();
    if (isNew) {
      GameObject& pattern = *leaderboardRowRef->gameObject;
      leaderboardView.push_back(GameObject::Copy(pattern, pattern.Parent())->Get<TourneyItemView>());
    }
    SetLeaderboardItem(*table[i], *leaderboardView[i], i);
    // Waits only after the new row is filled, so a stop at this point leaves no bare copy of the
    // pattern on screen.
    if (isNew) co_await NextFrame();
  }
}

void TournamentPopup::SetLeaderboardItem(const tourneyapi::TourneyLeaderboardItem& entry, TourneyItemView& row,
                                         int index) const {
  const auto manager = QivasTournamentManager::Instance();
  const bool isMe = entry.IsMine();
  // An entry without a profile gets an empty one: its row then shows the player id as the name,
  // and avatar 0.
  const PlayerData profile = entry.PlayerData ? *entry.PlayerData : PlayerData();
  row.gameObject->SetActive(true);
  row.SetData(isMe, isMe && manager->IsMyScoreOldOnLeaderboard);
  row.SetPlayerId(entry.PlayerId);
  // The index counts from 0: index 2 gets bronze, index 3 the number 4.
  if (index < 3) {
    row.SetMedal(index == 0 ? GoldMedal : index == 1 ? SilverMedal : BronzeMedal);
  } else {
    row.SetRank(index + 1);
  }
  // The pending flag comes from the league board, but it counts on the world board too. If that
  // still says 40 and the phone holds 45, the row shows 45 and keeps its place.
  row.SetAttributes(row.IsScoreUploadPending ? manager->GetStarOfPlayer() : entry.Score);
  row.SetCountry(profile.Country);
  row.SetName(profile.Name.empty() ? row.PlayerID : profile.Name);
  row.SetProfileIcon(
      SpriteLoader::Instance()->GetAvtarFromId(isMe ? manager->PlayerProfileId : profile.AvtaarId.value_or(0)).Sprite);
  // White is set explicitly, as a reused row may have been the player's yellow one.
  row.BGImage->color = isMe ? Color{1, 235 / 255.f, 4 / 255.f, 1} : Color{1, 1, 1, 1};
}

void TournamentPopup::OnInfoClick() {
  TourneyPopupManager::Instance()->ShowHelpPopup(
      [](const Ref<GameObject>& help) { help->Get<PlaneTweener>()->Show(); });
}

void TournamentPopup::OnPlayBtnClicked() { TourneyPage::PlayNewestLevel(); }

void TournamentPopup::ChangeFlag() {
  QivLog::Info("Initiating FlagChangePopUp");
  OpenPopup(flagChangeView, Resources::Get<GameObject>("FlagChangePopUp"), gameObject);
  flagChangeView->tourneyPopup = this;
  flagChangeView->tweener->Show();
  flagChangeView->Intiialize();
}

// Does nothing if no flag window is there.
void TournamentPopup::CloseFlagWindow() {
  if (flagChangeView) flagChangeView->Close();
}

COMPONENT(TourneyTimer, Component) { FIELDS(NormalTimerTimerText, LoadingPanel); }

void TourneyTimer::OnEnabled() {
  QivUpdater::OnEnabled();
  QivasTournamentManager::OnPrizeAvailable->AddOnce(this, &TourneyTimer::OnReward);
  QivasTournamentManager::OnLeaderboardRefresh->AddOnce(this, &TourneyTimer::QivUpdate);
  // Shows the time at once instead of leaving an old text until the next update.
  QivUpdate();
}

void TourneyTimer::OnDisabled() {
  QivUpdater::OnDisabled();
  QivasTournamentManager::OnPrizeAvailable->Remove(this, &TourneyTimer::OnReward);
  QivasTournamentManager::OnLeaderboardRefresh->Remove(this, &TourneyTimer::QivUpdate);
}

void TourneyTimer::OnReward() {
  if (LoadingPanel) LoadingPanel->SetActive(false);
}

void TourneyTimer::QivUpdate() {
  if (!QivasTournamentManager::CanShowTourneyUI()) return;
  const TimeSpan left = QivasTournamentManager::Instance()->GetOnGoingTourneyRemainingTime();
  // Hidden by alpha, not by deactivating: that would run OnDisabled, and the timer would no longer
  // hear of a new tournament. With no tournament the time left is zero, and after its end it is
  // negative, so both hide it.
  gameObject->Get<CanvasGroup>()->alpha = left > TimeSpan() ? 1 : 0;
  Countdown::Show(NormalTimerTimerText, left);
}

COMPONENT(TourneyToggle, Component) { FIELDS(PanelWithTourney, PanelWithOutTourney); }

// The setting is read once, at the start. A later change of it doesn't switch the panels.
void TourneyToggle::OnStarted() {
  PanelWithTourney->SetActive(QivasTournamentManager::IsTourneyEnable());
  PanelWithOutTourney->SetActive(!QivasTournamentManager::IsTourneyEnable());
}
