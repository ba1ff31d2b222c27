#pragma once

#include "competition/tourney/TourneyRecords.h"
#include "core/QivUpdateManager.h"

class FlagChangeView;
class Image;
class PlayerInfo;
class PlayerText;
class QivText;
class ScrollView;
class Sprite;

// One row of a board.
class TourneyItemView : public Component {
 public:
  static void Describe(Members<TourneyItemView>& members);

  Ref<PlayerText> Name;
  Ref<QivText> Star, Rank;
  Ref<Image> Country, DisplayImage, Medal, BGImage;
  int RankVal = 0, ScoreVal = 0;
  std::string NameVal, PlayerID;
  bool IsMe = false, IsScoreUploadPending = false;

  void SetData(bool isMe, bool isScoreUploadPending);
  void SetMedal(const Ref<Sprite>& medal);
  void SetRank(int rank);
  void SetAttributes(int score);
  // The player's own row shows what they have chosen last, whatever the board holds.
  void SetCountry(const std::string& country);
  void SetName(const std::string& name);
  void SetProfileIcon(const Ref<Sprite>& picture);
  void SetPlayerId(const std::string& id) { PlayerID = id; }
};

// The boards of the league and of the world, below the player's card. Nothing in the game calls Hide yet.
class TournamentPopup : public QivSingletonScene<TournamentPopup> {
 public:
  enum class TourneyType { League, Global };
  static void Describe(Members<TournamentPopup>& members);
  static constexpr int MOST_ROWS = 50;

  Ref<ScrollView> lbScrollRect;
  Ref<GameObject> TourneyPopupContent, ResponseErrorInfoPopup, RegisterForTourneyPopup;
  Ref<QivText> CurrentRank, errorText;
  Ref<TourneyItemView> leaderboardRowRef;
  Ref<Sprite> GoldBadge, SilverBadge, BronzeBadge, GoldMedal, SilverMedal, BronzeMedal, normalSprite, pressedSprite;
  Ref<PlayerInfo> playerInfo;
  Ref<Image> PlayerAvtaarImage, leagueIcon, globalIcon;
  List<Ref<TourneyItemView>> leaderboardView;
  TourneyType selectedTab = TourneyType::League;

  void Show();
  void Hide();
  void SetLeaderBoard();
  void UpdateLeaderboard();
  void SetProfile();
  void OnLeagueButtonClick() { SelectTab(TourneyType::League); }
  void OnGlobalButtonClick() { SelectTab(TourneyType::Global); }
  void OnInfoClick();
  void OnPlayBtnClicked();
  void ChangeFlag();
  void CloseFlagWindow();
  // Covers the board, and says whether the device or the backend is to blame.
  void ShowNetworkError();
  void ShowRegisterForTourneyPopup(bool show);

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnPrizeAvailable();
  void SelectTab(TourneyType tab);
  void SetButtonClickImage(TourneyType tab);
  Task<> AddPlayerRowsToScroll(List<Shared<tourneyapi::TourneyLeaderboardItem>> table);
  void SetLeaderboardItem(const tourneyapi::TourneyLeaderboardItem& entry, TourneyItemView& row, int index) const;

  Ref<FlagChangeView> flagChangeView;
};

// Counts down to the end of the week, and is unseen while that is unknown or over.
class TourneyTimer : public QivUpdater {
 public:
  static void Describe(Members<TourneyTimer>& members);

  Ref<QivText> NormalTimerTimerText;
  Ref<GameObject> LoadingPanel;  // may be missing

 private:
  void OnCreated() override { SetUpdateConfig(1, true); }
  void OnEnabled() override;
  void OnDisabled() override;
  void QivUpdate() override;
  void OnReward();
};

// The page as it is with and without tournaments.
class TourneyToggle : public Component {
 public:
  static void Describe(Members<TourneyToggle>& members);

  Ref<GameObject> PanelWithTourney, PanelWithOutTourney;

 private:
  void OnStarted() override;
};
