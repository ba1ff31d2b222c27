// What the island's board holds, and what a pick wins.
#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "core/storage/QivJsonConvert.h"
#include "events/island/CupidGameplayManager.h"
#include "events/island/CupidIslandManager.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"

namespace {

using Kind = CupidIslandGiftType;

struct BoostKind {
  Kind kind;
  BoostType boost;
};
constexpr BoostKind boostKinds[] = {{Kind::BOMB, BoostType::Bomb},
                                    {Kind::MAGIC, BoostType::Magic},
                                    {Kind::FIREBALL, BoostType::Fireball},
                                    {Kind::SNAKE, BoostType::Snake}};

}  // namespace

CupidGameplayManager::Gifts CupidGameplayManager::GetGift(const Reward& reward) const {
  using enum GiftType;
  // The row number is the kind's value, so the rows must keep the enum's order. A row with several
  // types yields one gift for each of them, all with the same quantity; the empty first row yields
  // none.
  const List<GiftType> byKind[] = {{},
                                   {BOMB},
                                   {COLORFUL},
                                   {FIREBALL},
                                   {SNAKE},
                                   {GEMS},
                                   {BOMB, COLORFUL, FIREBALL, SNAKE},
                                   comboGiftTypes,
                                   {ARROW, SPLASH, THUNDER_BUBBLE},
                                   {INFINITE_LIFE}};
  const auto tier = static_cast<size_t>(CupidIslandEventCurrentTier());
  Gifts gifts;
  for (const GiftType type : byKind[static_cast<size_t>(reward.cupidIslandGiftType)]) {
    gifts.push_back(MakeShared<GiftReward>(type, reward.quantity[tier], ReasonLabel::CupidIsland));
  }
  return gifts;
}

float CupidGameplayManager::GetGiftItemScale(GiftType gift) {
  using enum GiftType;
  if (gift == GEMS || gift == INFINITE_LIFE) return 0.9f;
  if (gift == BOMB || gift == COLORFUL || gift == FIREBALL) return 1.4f;
  return gift == SNAKE ? 1.7f : 1.2f;
}

// --- the stored board

void CupidGameplayManager::SetGameDataEventStart() {
  // Slots 0 to 11 hold prizes and later ones are blanks that still carry their listed reward; the
  // shuffle then mixes them. The list needs at least as many entries as the board has tiles.
  constexpr size_t firstBlank = 12;
  gameData = {.pickCount = 3, .tileContainerData = {}};
  for (size_t i = 0; i < boardTiles.size(); i++) {
    gameData.tileContainerData.push_back(
        {.isEmptyTile = i >= firstBlank, .rewardContainer = rewardContainerData->tileRewardContainerList[i]});
  }
  QivExtensions::Shuffle(gameData.tileContainerData);
  SetComboBoosterData();
  Save();
}

void CupidGameplayManager::SetComboBoosterData() {
  using enum GiftType;
  comboGiftTypes.clear();
  while (comboGiftTypes.size() < 2) {
    const GiftType drawn = QivRandom::pickRandom(BOMB, COLORFUL, FIREBALL, SNAKE);
    if (!comboGiftTypes.Contains(drawn)) comboGiftTypes.push_back(drawn);
  }
  QivJsonConvert::SerializeObscuredPrefs(COMBO_KEY, comboGiftTypes);
}

void CupidGameplayManager::Save() {
  // After Drop the board is empty, and an empty one must not be written.
  if (gameData.tileContainerData.empty()) return;
  QivJsonConvert::SerializeObscuredPrefs(CupidIslandManager::BOARD_KEY, gameData);
}

// A board that can't be read, or can't be played, is none.
bool CupidGameplayManager::Load() {
  const auto stored =
      QivJsonConvert::DeserializeObscuredPrefs<Shared<CupidIslandGameData>>(CupidIslandManager::BOARD_KEY);
  // The kind is an index into GetGift's table and the tier one into quantity, so both are bounded
  // here before the board is used.
  const auto isSound = [](const Slot& slot) {
    const Reward& reward = slot.rewardContainer;
    return reward.cupidIslandGiftType > Kind::NONE && reward.cupidIslandGiftType <= Kind::LIFE &&
           reward.quantity.Count() >= CupidIslandManager::MAX_TIER;
  };
  if (!stored || stored->tileContainerData.size() != boardTiles.size()) return false;
  if (!std::ranges::all_of(stored->tileContainerData, isSound)) return false;
  gameData = *stored;
  comboGiftTypes = QivJsonConvert::DeserializeObscuredPrefs<List<GiftType>>(COMBO_KEY);
  if (comboGiftTypes.size() != 2) SetComboBoosterData();
  return true;
}

// All picks of this tier's set are made.
bool CupidGameplayManager::IsSetPlayed() const {
  const auto opened = std::ranges::count(gameData.tileContainerData, true, &Slot::isTileOpened);
  // Earlier sets had three picks each. In tier 2 the set is played at 3 * 2 + 3 = 9 opened slots,
  // in tier 4 at 3 * 4 + 4 = 16.
  return opened >= 3 * CupidIslandEventCurrentTier() + PicksOfSet();
}

// --- a pick

CupidGameplayManager::Reward CupidGameplayManager::GetRewardInTile() {
  Drawn drawn = DrawScripted();
  if (!drawn) drawn = GetRewardIndex();
  if (!drawn) return {};
  Slot& slot = gameData.tileContainerData[*drawn];
  slot.isTileOpened = true;
  // The replacement is written into the slot, so a board loaded later pays out the same prize.
  slot.rewardContainer = EnsureUnlockedRewardContainer(slot.rewardContainer);
  const Reward reward = slot.IsBlankNow() ? Reward() : slot.rewardContainer;
  // The same gifts are owed and kept in won, from where HandOut takes them.
  OwedGifts::Add(won[*drawn] = GetGift(reward));
  Save();
  return reward;
}

// The free set gets meaner from board to board, and the first set that a player ever buys shows what there is.
CupidGameplayManager::Drawn CupidGameplayManager::DrawScripted() {
  const int tier = CupidIslandEventCurrentTier(), board = CupidIslandDisplayCounter;
  if (tier == 0) {
    // turnsLeft is already lowered for this pick, so a set of three sees 2, 1, 0. Board 1 draws by
    // weight throughout; board 2 does so on the first pick, takes a blank on the second and tosses
    // a coin on the third; later boards draw by weight only on the first.
    const bool wins = board == 1 || turnsLeft == 2 || (board == 2 && turnsLeft == 0 && QivRandom::getRandomBool());
    return wins ? std::nullopt : FirstUnopened(&Slot::isEmptyTile);
  }
  if (tier > 1 || CupidFirstPurchaseDone) return std::nullopt;
  const bool isJackpot = QivFireConfig::CUPIDISLAND_FIRSTPURCHASE_JACKPOTVENT();
  if (!isJackpot && turnsLeft == 2) return GetRewardAsGiftType(QivRandom::pickRandom(boostKinds).kind);
  if (!isJackpot && turnsLeft == 1) return GetRewardAsGiftType(Kind::COMBO);
  // Set on the last scripted pick: without the jackpot that is the third, with it the first, and
  // the other two are then drawn by weight.
  CupidFirstPurchaseDone = true;
  return GetRewardAsGiftType(isJackpot ? Kind::JACKPOT : Kind::GEMS);
}

CupidGameplayManager::Drawn CupidGameplayManager::FirstUnopened(const std::function<bool(const Slot&)>& fits) const {
  for (size_t i = 0; i < gameData.tileContainerData.size(); i++) {
    // The fit test runs on unopened slots only, in order; GetRewardIndex counts on that, since its
    // test lowers a running rest.
    if (!gameData.tileContainerData[i].isTileOpened && fits(gameData.tileContainerData[i])) return i;
  }
  return std::nullopt;
}

CupidGameplayManager::Drawn CupidGameplayManager::GetRewardAsGiftType(Kind kind) const {
  return FirstUnopened(
      [kind](const Slot& slot) { return !slot.isEmptyTile && slot.rewardContainer.cupidIslandGiftType == kind; });
}

// The first slot counts one more than its weight, the last one less.
CupidGameplayManager::Drawn CupidGameplayManager::GetRewardIndex() const {
  const auto weight = [](const Slot& slot) { return static_cast<int>(slot.rewardContainer.probability); };
  int total = 0;
  for (const Slot& slot : gameData.tileContainerData) {
    if (!slot.isTileOpened && !slot.IsBlankNow()) total += weight(slot);
  }
  int rest = Random::Range(0, total);
  // With weights 5, 3 and 2 the total is 10 and rest starts from 0 to 9: 0 to 5 takes the first
  // slot, 6 to 8 the second, 9 the third. The filter must match the one of the sum. With no prize
  // left nothing fits, and GetRewardInTile returns an empty reward without opening a slot.
  return FirstUnopened([&](const Slot& slot) { return !slot.IsBlankNow() && (rest -= weight(slot)) <= 0; });
}

CupidGameplayManager::Reward CupidGameplayManager::EnsureUnlockedRewardContainer(const Reward& reward) const {
  List<Kind> unlocked;
  bool isLocked = false;
  for (const auto& [kind, boost] : boostKinds) {
    if (UnlockManager::Instance()->IsUnlocked(boost)) {
      unlocked.push_back(kind);
    } else if (kind == reward.cupidIslandGiftType) {
      isLocked = true;
    }
  }
  // Kinds outside boostKinds, such as gems, are never locked, and with no booster unlocked the
  // reward stays as it is.
  if (!isLocked || unlocked.empty()) return reward;
  const Kind kind = QivRandom::pickRandom(unlocked);
  const auto& listed = rewardContainerData->tileRewardContainerList;
  const auto found = std::ranges::find(listed, kind, &Reward::cupidIslandGiftType);
  // Prefers the listed entry with its own quantities; a kind that isn't listed takes over those of
  // the old reward.
  return found != listed.end() ? *found : Reward{kind, reward.quantity, reward.probability};
}
