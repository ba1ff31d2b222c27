#pragma once

#include "competition/race/MultiplayerRaceData.h"
#include "engine/world/Component.h"
#include "ui/lookups/SpriteLoader.h"

class Image;
class MR_Leaderboard;
class PlaneTweener;
class PlayerText;
class QivText;

class MR_LeaderboardRowUI : public Component {
 public:
  static void Describe(Members<MR_LeaderboardRowUI>& members);

  Ref<PlayerText> playerName;
  Ref<Image> HueBG, DisplayImage, iconFrame;
  Ref<MR_Leaderboard> leaderboard;  // needed for the player's own row
  // Each of these may be missing.
  Ref<QivText> scoreText;
  Ref<Image> BGImage, countryFlag;
  Ref<GameObject> myRankFrame;

  void SetDataForLeaderboard(const MultiplayerRace::BasePlayer& player, const std::string& level, int index);
};

// The medal of a place, on the image of its own object.
class SetRaceUI : public Component {
 public:
  static void Describe(Members<SetRaceUI>& members);

  Ref<Sprite> Golden, Silver, Bronze, NoRank;

  void Set(int place);
};

// Introduces the rivals. The race runs when it closes.
class MR_BeginPopUp : public Component {
 public:
  static void Describe(Members<MR_BeginPopUp>& members);

  Ref<QivText> raceEndLevel;
  List<Ref<MR_LeaderboardRowUI>> playerRows;

  void Show();
  void Close();

 private:
  bool isClosing = false;
};

class MR_EndPopUp : public Component {
 public:
  static void Describe(Members<MR_EndPopUp>& members);

  Ref<GameObject> raceLosePanel, raceWinPanel;
  Ref<QivText> playerPositionTxt, resultTxt, playerPositionLostTxt, prizeTxt;
  List<Ref<Image>> normalAvtaar;
  Ref<SetRaceUI> medal;

  void Show();
  void OnCollectBtnClick();
  void OnTryAgainBtnClick() { Close(); }
  void Close();

 private:
  bool isClosing = false;
};

// The standings.
class MR_Leaderboard : public Component {
 public:
  static void Describe(Members<MR_Leaderboard>& members);

  Ref<PlayerText> playerName, goldenPlayerName;
  Ref<QivText> rankText, reachLvlTxt;
  Ref<Image> DisplayImage, iconFrame, flag;
  List<Ref<MR_LeaderboardRowUI>> playerRows;
  List<Ref<SetRaceUI>> setRaceUIs;
  Ref<PlaneTweener> tweener;
  Ref<GameObject> noInternetUI;

  void Show();
  Ref<Sprite> GetPlayerSprite() const;
  static Ref<Sprite> GetTourneyProfileIcon();

 private:
  void ShowProfile();
};

// A strip that names the end level while a race runs.
class MR_PlayPopUp : public Component {
 public:
  static void Describe(Members<MR_PlayPopUp>& members);

  Ref<QivText> endLvl;

  void Show();
  void Hide();
};
