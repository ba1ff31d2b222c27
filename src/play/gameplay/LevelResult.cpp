/*
 * Keeps the result of a won level and books it into the player's progress. Keep stores a snapshot
 * as soon as the win is certain, and Book pays the rewards, stores score and pin and unlocks the
 * next level. BookKept does the same from the snapshot when the level is left early. Book deletes
 * the snapshot first, so that a win is not paid again through BookKept.
 */
#include "play/gameplay/LevelResult.h"

#include "characters/themes/BubbleThemeManager.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "core/storage/QivJsonConvert.h"
#include "core/storage/QivPlayerPrefs.h"
#include "economy/ItemManager.h"
#include "economy/costumes/CostumePackManager.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "events/timed/LevelNews.h"
#include "map/MapFlow.h"
#include "rewards/ReasonLabel.h"
#include "rewards/quests/QivQuestManager.h"

namespace {

// There is one place for all levels, so a later Keep replaces the earlier result.
constexpr const char* keptResult = "LevelResult.Kept";
constexpr const char* playedLevel = "PlayedLevel";

void Forget() { Preferences::Delete(keptResult); }

}  // namespace

void LevelResult::Describe(Members<LevelResult>& members) {
  members("Level", &LevelResult::Level);
  members("Score", &LevelResult::Score);
  members("Stars", &LevelResult::Stars);
  members("IsFirstTry", &LevelResult::IsFirstTry);
  members("Keys", &LevelResult::Keys);
  members("Coins", &LevelResult::Coins);
}

void LevelResult::Keep() const { QivJsonConvert::SerializeObscuredPrefs(keptResult, MakeShared<LevelResult>(*this)); }

bool LevelResult::IsKept() { return Preferences::Has(keptResult); }

void LevelResult::BookKept() {
  if (!IsKept()) return;
  const auto kept = QivJsonConvert::DeserializeObscuredPrefs<Shared<LevelResult>>(keptResult);
  // An unreadable result is dropped, or it would be met again at every call.
  if (!kept || kept->Level < 1) return Forget();
  // Book doesn't use Keys and Coins itself, so both managers get their counts back before it runs.
  LiveEventManager::Instance()->KeysCollectedInCurrentLevel = kept->Keys;
  CoinBonanzaManager::Instance()->coinCollectedInLastLevel = kept->Coins;
  kept->Book();
}

// Only the newest level brings gems and can still bring its gold pin.
bool LevelResult::Book() const {
  Forget();
  // Must be settled before SetUnlock below opens the next level.
  const bool isNewest = Level == UnlockManager::MaxLevelUnlocked();
  const auto wallet = ItemManager::Instance();
  if (isNewest) wallet->AddGems(FIRST_WIN_GEMS, ReasonLabel::GameWin);
  wallet->AddLife(1, false, false);
  LevelUpMonitor::EndHelp();

  QivPlayerPrefs::SetInt(playedLevel, Level);
  // Going from 1 star to 3 brings 2 new ones; 2 after an earlier 3 brings none and leaves the
  // previous values alone.
  const int newStars = std::max(Stars - LevelPlayerPrefs::GetStar(Level), 0);
  if (newStars > 0) GlobalData::PreviousLevelNewStar = GlobalData::PreviousLevelNewStarCopy = newStars;
  const auto bank = GoldPiggyBankManager::Instance();
  if (isNewest) {
    BubbleThemeManager::Instance()->OnNewLevelCompleted();
    // The amount has to be set before AddCoinsBaseOnStar, also for a kept result that comes here
    // without the coin effect.
    bank->SetCoinsToBeAdded(Stars, true);
    if (GoldPiggyBankManager::IsUnlocked()) bank->AddCoinsBaseOnStar();
  }
  QivQuestManager::Instance()->LevelWon(Stars);
  bank->OnLevelEnd();
  CostumePackManager::Instance()->ResetCooldown();
  LevelPlayerPrefs::SetScore(Level, Score);
  LevelPlayerPrefs::SetFirstPinStatus(Level, IsFirstTry);
  if (isNewest) LevelNews{LevelNews::NewestWon, Level, Stars, newStars, IsFirstTry}.Tell();
  LevelNews{LevelNews::Won, Level, Stars, newStars, IsFirstTry}.Tell();

  const int next = Level + 1;
  // After the last level this is true, and NewUnlockedLevel stays at MAXLEVEL.
  MapFlow::NeedShowLevelsComplete = next > MapFlow::MAXLEVEL;
  // The result tells the caller whether a new level was opened; if not, the map's flags for one
  // stay untouched.
  if (!LevelPlayerPrefs::SetUnlock(next)) return false;
  MapFlow::NewUnlockedLevel = std::min(next, MapFlow::MAXLEVEL);
  MapFlow::NeedUpdateMoveSquirrelIcon = true;
  MapFlow::NewLevelRewardRecieved = false;
  return true;
}
