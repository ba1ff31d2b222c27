/*
 * Fills the race's popups and the rows they share: the rivals before the start, the standings on
 * the way, the result with its prize, and a small one with the level to reach. They read the race
 * from MultiplayerRaceManager and change it at two points. Closing the begin popup sets the race
 * going; collecting the prize or closing the end popup finishes it, after which there is no record
 * left to read. The begin and end popups guard their closing with isClosing, so repeated taps act
 * once.
 */
#include "competition/race/RacePopups.h"

#include "clans/ui/PlayerText.h"
#include "competition/race/MultiplayerRaceManager.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/storage/QivSetting.h"
#include "devtools/QivTesterTool.h"
#include "economy/ItemManager.h"
#include "engine/ui/Image.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/world/MapSpriteLoader.h"
#include "passes/season/TundrelPassManager.h"
#include "rewards/GiftManager.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"

namespace {

constexpr auto& racePrizes = MultiplayerRaceManager::PRIZES;
// Follows the length of PRIZES, so a prize added there also moves the line between winning and
// losing.
constexpr int winningPlaces = racePrizes.size();

}  // namespace

COMPONENT(MR_LeaderboardRowUI, Component) {
  FIELDS(playerName, HueBG, DisplayImage, iconFrame, leaderboard, scoreText, BGImage, countryFlag, myRankFrame);
}

// The index counts rows from 0 and only chooses the background: the last of five, index 4, has
// pictures of its own. Fields tested for null may be left unset, which lets different popups use
// the same row.
void MR_LeaderboardRowUI::SetDataForLeaderboard(const MultiplayerRace::BasePlayer& player, const std::string& level,
                                                int index) {
  const bool isMe = player.playerType == MultiplayerRace::PlayerType::Myself;
  const auto& frames = MapSpriteLoader::Instance()->playerIconFrames;
  std::string name = player.playerName;
  if (QivTesterTool::IsDebugOnForTester()) name += "(" + std::string(EnumName(player.playerType)) + ")";
  playerName->Show(name);
  if (scoreText) scoreText->Set(level);
  if (myRankFrame) myRankFrame->SetActive(isMe);
  const auto avatar = SpriteLoader::Instance()->GetAvtarFromId(player.avtaarId);
  // The player's picture comes through leaderboard, which must therefore be set wherever his row
  // can appear. The begin popup lists rivals only and does not need it.
  DisplayImage->sprite = isMe ? leaderboard->GetPlayerSprite() : avatar.Sprite;
  // Alpha is set to 1, whatever the avatar's own colour holds.
  HueBG->color = {avatar.Color.r, avatar.Color.g, avatar.Color.b, 1};
  iconFrame->sprite = frames.NormalFrame;
  if (countryFlag) countryFlag->sprite = QivExtensions::GetFlag(player.Country);
  // Rows without a background picture also keep the text colours they already have.
  if (!BGImage) return;

  const bool isLast = index == MultiplayerRace::MultiplayerRaceConstants::TotalPlayers - 1;
  const Ref<Sprite> mine = isLast ? frames.MySelfLast : frames.MySelf;
  const Ref<Sprite> theirs = isLast ? frames.OpponentPlayerLast : frames.OpponentPlayer;
  BGImage->sprite = isMe ? mine : theirs;
  const Color ink = isMe ? Color{130 / 255.f, 59 / 255.f, 31 / 255.f, 1} : Color{0, 81 / 255.f, 162 / 255.f, 1};
  playerName->SetColor(ink);
  if (scoreText) scoreText->SetColor(ink);
}

COMPONENT(SetRaceUI, Component) { FIELDS(Golden, Silver, Bronze, NoRank); }

// Places 4 and 5 take NoRank, and so does 0, which the leaderboard passes when it did not find the
// player. Where no sprite is set, the image is switched off.
void SetRaceUI::Set(int place) {
  const Ref<Image> image = gameObject->Get<Image>();
  image->sprite = place == 1 ? Golden : place == 2 ? Silver : place == 3 ? Bronze : NoRank;
  image->SetEnabled(static_cast<bool>(image->sprite));
}

COMPONENT(MR_BeginPopUp, Component) {
  FIELDS(raceEndLevel, playerRows);
  OPERATIONS(Close);
}

void MR_BeginPopUp::Show() {
  isClosing = false;
  gameObject->Get<PlaneTweener>()->Show();
  const auto race = MultiplayerRaceManager::Instance();
  raceEndLevel->Set(std::to_string(race->GetRaceEndLevel()));
  const auto rivals = race->GetBotPlayers();
  // The rows set the count, so there must be at least as many rivals as rows. The score is a plain
  // 0 because the race has not begun.
  for (int i = 0; i < playerRows.Count(); i++) playerRows[i]->SetDataForLeaderboard(*rivals[i], "0", i);
}

void MR_BeginPopUp::Close() {
  if (std::exchange(isClosing, true)) return;
  // The race counts from this moment and not from the popup's opening, or from later still if the
  // time is not known yet.
  MultiplayerRaceManager::Instance()->SetBoolForNewRacePopUp();
  gameObject->Get<PlaneTweener>()->Close([] { ShowAdPopup::IsPopUpOpen = false; });
}

COMPONENT(MR_EndPopUp, Component) {
  FIELDS(raceLosePanel, raceWinPanel, playerPositionTxt, resultTxt, playerPositionLostTxt, prizeTxt, normalAvtaar,
         medal);
  OPERATIONS(OnCollectBtnClick, OnTryAgainBtnClick);
}

void MR_EndPopUp::Show() {
  constexpr std::array places{Localization::ID_FIRST, Localization::ID_SECOND, Localization::ID_THIRD,
                              Localization::ID_FOURTH, Localization::ID_FIFTH};
  gameObject->Get<PlaneTweener>()->Show();
  isClosing = false;
  // Read from the race's record, so the popup must be shown before the race is completed. Place 2
  // opens the win panel with racePrizes[1], 300; place 4 opens the other panel and sets no prize.
  // The five texts in places cover the whole range, including the 5 for a player who is not found.
  const int positionInRace = MultiplayerRaceManager::Instance()->GetMyPositionInRace();
  const bool hasWon = positionInRace <= winningPlaces;
  raceWinPanel->SetActive(hasWon);
  raceLosePanel->SetActive(!hasWon);
  playerPositionTxt->gameObject->SetActive(hasWon);
  resultTxt->Set(
      TextStrings::Get(hasWon ? Localization::ID_RACE_COMPLETE_INFO_1 : Localization::ID_RACE_COMPLETE_INFO));
  (hasWon ? playerPositionTxt : playerPositionLostTxt)->Set(TextStrings::Get(places.at(positionInRace - 1)) + "!");
  if (hasWon) prizeTxt->Set(std::to_string(racePrizes.at(positionInRace - 1)));
  medal->Set(positionInRace);
  for (const auto& picture : normalAvtaar) picture->sprite = SpriteLoader::Instance()->UpdateCharacterIcon();
}

void MR_EndPopUp::OnCollectBtnClick() {
  // ClaimPrize ends the race as it hands out the prize. A second tap finds no race, gets an empty
  // prize and gives nothing.
  const auto prize = OwedGifts::Book([] { return MultiplayerRaceManager::Instance()->ClaimPrize(); });
  if (!prize.empty()) GiftManager::Instance()->GiveGift(prize[0], {}, {this, &MR_EndPopUp::Close});
}

void MR_EndPopUp::Close() {
  if (std::exchange(isClosing, true)) return;
  // Does nothing after a claimed prize, since the race is gone by then; a lost race is counted and
  // dropped here.
  MultiplayerRaceManager::Instance()->OnRaceComplete();
  gameObject->Get<PlaneTweener>()->CloseDestroy([] { ShowAdPopup::IsPopUpOpen = false; });
}

COMPONENT(MR_Leaderboard, Component) {
  FIELDS(playerName, goldenPlayerName, rankText, reachLvlTxt, DisplayImage, iconFrame, flag, playerRows, setRaceUIs,
         tweener, noInternetUI);
}

// Without the trusted time nobody knows where the rivals are.
void MR_Leaderboard::Show() {
  tweener->Show();
  ShowProfile();
  const auto race = MultiplayerRaceManager::Instance();
  const bool knowsTime = ItemManager::Instance()->IsUnbiasedTimeReady();
  const auto standings = race->GetLeaderboard();
  // Stays 0 if none of the rows shows the player.
  int place = 0;
  // standings[i] follows the rows, so there may not be more rows than runners.
  for (int i = 0; i < playerRows.Count(); i++) {
    const bool isMe = standings[i]->playerType == MultiplayerRace::PlayerType::Myself;
    if (isMe) place = i + 1;
    // The player's own level does not depend on the clock and is shown in either case; rivals get
    // dots until the time is known.
    const std::string level = isMe || knowsTime ? std::to_string(standings[i]->currentLevel) : "...";
    playerRows[i]->SetDataForLeaderboard(*standings[i], level, i);
  }
  rankText->Set(std::to_string(place));
  reachLvlTxt->Set(TextStrings::GetFmt(Localization::ID_REACH_LEVEL, race->GetRaceEndLevel()));
  noInternetUI->SetActive(!knowsTime);
  for (const auto& medal : setRaceUIs) medal->Set(place);
}

// One of the two name texts is active at a time, and only that one is written.
void MR_Leaderboard::ShowProfile() {
  auto& setting = *QivSetting::Instance()->userSetting;
  const bool hasPass = TundrelPassManager::HasPerks();
  const auto& frames = MapSpriteLoader::Instance()->playerIconFrames;
  playerName->gameObject->SetActive(!hasPass);
  goldenPlayerName->gameObject->SetActive(hasPass);
  (hasPass ? goldenPlayerName : playerName)->Show(setting.GetAvtaarName());
  if (flag) flag->sprite = QivExtensions::GetFlag(setting.GetAvtaarCountry());
  DisplayImage->sprite = GetPlayerSprite();
  iconFrame->sprite = hasPass ? frames.GoldenFrame : frames.NormalFrame;
}

// The tournament is where the player chooses an avatar.
Ref<Sprite> MR_Leaderboard::GetPlayerSprite() const {
  if (QivasTournamentManager::GetIsTourneyUnlocked()) return GetTourneyProfileIcon();
  return SpriteLoader::Instance()->UpdateCharacterIcon();
}

Ref<Sprite> MR_Leaderboard::GetTourneyProfileIcon() {
  return SpriteLoader::Instance()->GetAvtarFromId(QivSetting::Instance()->userSetting->AvtaarId).Sprite;
}

COMPONENT(MR_PlayPopUp, Component) {
  FIELDS(endLvl);
  OPERATIONS(Show, Hide);
}

void MR_PlayPopUp::Show() {
  const auto race = MultiplayerRaceManager::Instance();
  gameObject->SetActive(race->IsRaceStarted());
  // GetRaceEndLevel reads the record without a test, so it may be asked only when there is a race.
  if (race->IsRaceStarted()) endLvl->Set(std::to_string(race->GetRaceEndLevel()));
}

void MR_PlayPopUp::Hide() { gameObject->SetActive(false); }
