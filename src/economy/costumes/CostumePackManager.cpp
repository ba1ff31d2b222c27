/*
 * Keeps the owned costumes and perk times in C_Data and P_Data, loads them in Init and stores both
 * after a change. GiveReward takes the worn costume's perk through the timer checks to
 * GivePerkGift, which pays it and starts the next wait. A sold pack enters at AwardPack, where
 * GetCostumeIndex picks a costume by the number owned, and the result goes to the open pack screen
 * or straight to the player. The royalty costume shares the owned flags but has a stored mark, so
 * that it can be taken back. Init must come first, because other methods index lists that Complete
 * has sized.
 */
#include "economy/costumes/CostumePackManager.h"

#include "backend/Qivas.h"
#include "characters/themes/BubbleThemeManager.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "core/storage/QivJsonConvert.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/QivTesterTool.h"
#include "economy/BoostManager.h"
#include "economy/costumes/CostumeCard.h"
#include "economy/costumes/CostumePackUI.h"
#include "economy/costumes/CostumeSelectionUI.h"
#include "engine/input/Keys.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/GiftManager.h"
#include "rewards/QivGiftExtensions.h"
#include "rewards/ReasonLabel.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"

namespace {

constexpr const char* costumesKey = "CostumePackManager.CostumePackModel";
constexpr const char* perksKey = "CostumePackManager.PerkData";
constexpr const char* videoTimer = "CostumeAdCooldownKey";
constexpr StoredValue<int> costumeAdCooldownIndex{"CostumeAdCooldownIndexKey", 0};
constexpr int allCostumes = CostumeConstants::TotalCostumePurchaseCount;

// One row links a gift to its boost, and the table is searched both ways: by gift in BoostGiftOf
// and by boost in GetRandomPowerUp. A row for a timed gift also names the plain boost whose
// unlocking it depends on. Keep each boost in a single row, since a search stops at the first
// match.
constexpr struct BoostGift {
  GiftType gift;
  BoostType boost;
  BoostType normal = BoostType::None;  // of a timed one
} boostGifts[] = {
    {GiftType::BOMB, BoostType::Bomb},
    {GiftType::COLORFUL, BoostType::Magic},
    {GiftType::ARROW, BoostType::Arrow},
    {GiftType::FIREBALL, BoostType::Fireball},
    {GiftType::SNAKE, BoostType::Snake},
    {GiftType::SPLASH, BoostType::Splash},
    {GiftType::THUNDER_BUBBLE, BoostType::ThunderBubble},
    {GiftType::INFINITE_SPLASH, BoostType::Infinite_Splash, BoostType::Splash},
    {GiftType::INFINITE_THUNDER_BOOST, BoostType::Infinite_ThunderBubble, BoostType::ThunderBubble},
    {GiftType::INFINITE_ARROW, BoostType::Infinite_Arrow, BoostType::Arrow},
    {GiftType::INFINITE_DOUBLE_SCORE, BoostType::Infinite_DoubleScore, BoostType::DoubleScore},
    {GiftType::INFINITE_PLUS_THREE_BUBBLES, BoostType::Infinite_Plus_Three_Bubbles, BoostType::ThreeBubbles},
    {GiftType::INFINITE_PLUS_FIVE_BUBBLES, BoostType::Infinite_Plus_Five_Bubbles, BoostType::PlusBalls},
};

// A gift without a row, such as GEMS, comes back with BoostType::None in both boost fields.
// IsGiftBooster relies on that to tell boosts from other gifts.
BoostGift BoostGiftOf(GiftType gift) {
  const auto* found = std::ranges::find(boostGifts, gift, &BoostGift::gift);
  return found == std::end(boostGifts) ? BoostGift{gift, BoostType::None} : *found;
}

template <class T>
Ref<T> MakeProfilePopup(const std::string& name) {
  return MakePopup(PopUpAssetLoader::GetProfileUIPopup(name), ShowAdPopup::Instance()->ProfilePopUpParent)->Get<T>();
}

// Made once for each map, and in front of the others whenever it opens.
template <class T>
Ref<T> KeptPopup(Ref<T>& popup, const std::string& name) {
  if (!popup) popup = MakeProfilePopup<T>(name);
  popup->gameObject->SetLastSibling();
  return popup;
}

}  // namespace

void CostumePackManager::Init() {
  C_Data = QivJsonConvert::DeserializePlayerPrefs<CostumePackData>(costumesKey);
  P_Data = QivJsonConvert::DeserializePlayerPrefs<PerkData>(perksKey);
  // Both lists are sized before anything can index them, also when nothing was stored or the
  // stored lists have another length.
  C_Data.Complete();
  P_Data.Complete();
  if (!Preferences::Has(costumesKey) || !Preferences::Has(perksKey)) SaveLocal();
}

void CostumePackManager::SaveLocal() const {
  QivJsonConvert::SerializeObscuredPrefs(costumesKey, C_Data);
  QivJsonConvert::SerializeObscuredPrefs(perksKey, P_Data);
}

// A shortcut for testers.
void CostumePackManager::OnFrame() {
  if (Keys::WasPressed(Key::H) && QivTesterTool::IsTester() && Constants::Levels::IsMap()) GiveRoyaltyPassGift();
}

// --- what is owned

bool CostumePackManager::IsUnlocked() {
  return UnlockManager::MaxLevelUnlocked() >= UnlockManager::COSTUME_UNLOCK_LEVEL();
}

// Counts flags, so the royalty costume and those from the cloud count like bought ones. They
// therefore also move the player along the sequence in GetCostumeIndex.
int CostumePackManager::GetPurchaseCount() const {
  return static_cast<int>(std::ranges::count(C_Data.C_Duvessa, true) + std::ranges::count(C_Data.C_Prince, true));
}

// Sets the flag, stores it and then reports the change to Qivas, in that order, so the record is
// complete by the time it is reported. Adding a costume that is already owned changes no flag.
void CostumePackManager::AddCostumeData(int skin, CharacterTheme character) {
  C_Data.SetRewardedCostume({skin, character});
  SaveLocal();
  Qivas::RecordChanged();
}

void CostumePackManager::LockDuvessaCostume(int skin) {
  C_Data.C_Duvessa[skin] = false;
  SaveLocal();
}

void CostumePackManager::UnlockAllCostume() {
  for (int index = 0; index < allCostumes; index++) C_Data.SetRewardedCostume(Costume::FromIndex(index));
  SaveLocal();
}

// The cloud's perk times count only on a device that has paid no perk yet.
void CostumePackManager::DataRetrievedFromServer(const CostumePackServerObject& record) {
  // A record that lacks any of the four lists is ignored as a whole, so owned flags and perk times
  // are not taken from half a record.
  if (!record.C_Duvessa || !record.C_Prince || !record.Perk_Duvessa || !record.Perk_Prince) return;
  CostumePackData cloud;
  cloud.C_Duvessa = *record.C_Duvessa;
  cloud.C_Prince = *record.C_Prince;
  cloud.Complete();
  const auto isReset = [](DateTime time) { return time.Second() == 0; };
  // Decided once, before P_Data is replaced, because the loop below needs the same answer after
  // the cloud's times have moved in.
  const bool takesPerks =
      std::ranges::all_of(P_Data.Perk_Duvessa, isReset) && std::ranges::all_of(P_Data.Perk_Prince, isReset);
  if (takesPerks) P_Data = {*record.Perk_Duvessa, *record.Perk_Prince};
  // The cloud's lists may have another length, and Claimed indexes them in the loop below.
  P_Data.Complete();
  for (int index = 0; index < allCostumes; index++) {
    const Costume costume = Costume::FromIndex(index);
    if (cloud.Owns(costume)) C_Data.SetRewardedCostume(costume);
    const int hours = CostumeConstants::GetCoolDownTime(costume.skin, costume.character);
    // The cloud record has the time of the last payment but not the end of the wait, so that is
    // worked out again. With a wait of 24 hours, a perk paid on Monday at 10:00 is due on Tuesday
    // at 10:00. A perk not yet paid starts from DateTime::Min() and so is due at once.
    if (takesPerks) C_Data.NextReward(costume) = P_Data.Claimed(costume).AddHours(hours);
  }
  SaveLocal();
}

// --- perks

void CostumePackManager::SetC_State(PerkState state) {
  m_CurrentState = state;
  OnCurrentStateChanged->Raise();
}

// One RewardTimer serves all costumes, so a timed perk goes on running when the player changes
// into another one. After StopTimer the end is DateTime::Min(), which gives a negative rest.
TimeSpan CostumePackManager::GetTimeRemainingForInfiniteBoost() const {
  return C_Data.RewardTimer - QivUnbiasedTime::UtcNow();
}

TimeSpan CostumePackManager::GetCoolDownTimeForCostume(int skin, CharacterTheme character) {
  return C_Data.NextReward({skin, character}) - QivUnbiasedTime::UtcNow();
}

void CostumePackManager::StartTimer(int minutes) {
  C_Data.RewardTimer = QivUnbiasedTime::UtcNow().AddMinutes(minutes);
  SaveLocal();
}

void CostumePackManager::StopTimer() {
  C_Data.RewardTimer = DateTime::Min();
  SaveLocal();
}

// Both records use the same moment, so the claim time plus the cooldown equals the next reward
// time. DataRetrievedFromServer rebuilds the wait by that same sum.
void CostumePackManager::SetCostumeCoolDownTime(int skin, CharacterTheme character) {
  const DateTime now = QivUnbiasedTime::UtcNow();
  P_Data.SetClaimCostumeStatus({skin, character}, now);
  C_Data.NextReward({skin, character}) = now.AddHours(CostumeConstants::GetCoolDownTime(skin, character));
  SaveLocal();
}

void CostumePackManager::ShortenWaits() {
  bool isShorter = false;
  for (int index = 0; index < allCostumes; index++) {
    const Costume costume = Costume::FromIndex(index);
    const int hours = CostumeConstants::GetCoolDownTime(costume.skin, costume.character);
    // Shorten gets the stored time itself by reference. The |= matters: with || the calls would
    // stop after the first wait that was shortened, and later costumes would keep theirs.
    isShorter |= QivEventManager::Shorten(C_Data.NextReward(costume), hours);
  }
  if (isShorter) SaveLocal();
}

// The checks go from the widest to the narrowest: a skin below the rare ones has no perk to pay, a
// running timed perk blocks the perks of all costumes, and a cooldown blocks this costume alone. A
// remaining time of exactly zero still counts as running, so the perk is paid only once the rest
// is negative.
void CostumePackManager::GiveReward(const Ref<GameObject>& rewardPos) {
  const auto [skin, character] = Costume::Worn();
  if (skin < CostumeConstants::StartingIndexForRareCostume) return SetC_State(PerkState::None);
  if (GetTimeRemainingForInfiniteBoost() >= TimeSpan()) return SetC_State(PerkState::Active);
  if (GetCoolDownTimeForCostume(skin, character) >= TimeSpan()) return SetC_State(PerkState::Deactive);
  GivePerkGift(skin, character, rewardPos);
}

// Pays without looking at the timers, which is GiveReward's part. The skin must have a perk,
// because the result of Perk is dereferenced at once.
void CostumePackManager::GivePerkGift(int skin, CharacterTheme character, const Ref<GameObject>& rewardPos) {
  const auto reward = CostumeConstants::Perk(skin);
  if (IsGiftBooster(reward->type) && !UnlockManager::Instance()->IsUnlocked(RequiredBoost(*reward))) {
    // Leaves before any timer starts, so a perk whose boost is locked stays due and can be paid
    // once the boost is unlocked.
    return OnToastMassageInvoked->Raise(*reward);
  }
  GiftManager::Instance()->GiveGift(reward, rewardPos->Position());
  const bool isTimed = QivGiftExtensions::IsInfiniteTypeGift(reward->type);
  // For a timed gift the quantity is a number of minutes: 30 sets RewardTimer to half an hour from
  // now.
  if (isTimed) StartTimer(reward->quantity);
  SetCostumeCoolDownTime(skin, character);
  // Comes last, so a listener that asks for the remaining times finds the new ones.
  SetC_State(isTimed ? PerkState::Active : PerkState::Deactive);
}

bool CostumePackManager::IsGiftBooster(GiftType type) { return BoostGiftOf(type).boost != BoostType::None; }

BoostType CostumePackManager::GetBoostTypeFromGiftType(const GiftReward& reward) {
  return BoostGiftOf(reward.type).boost;
}

BoostType CostumePackManager::TimedRewardToNormal(const GiftReward& reward) { return BoostGiftOf(reward.type).normal; }

// A timed gift is judged by its plain boost, so INFINITE_ARROW needs Arrow. A gift whose normal is
// None, such as BOMB, is judged by its own boost.
BoostType CostumePackManager::RequiredBoost(const GiftReward& reward) {
  const BoostType normal = TimedRewardToNormal(reward);
  return normal == BoostType::None ? GetBoostTypeFromGiftType(reward) : normal;
}

// --- videos

void CostumePackManager::SetAdCoolDown() {
  constexpr float adCooldownValues[] = {2, 5, 10, 15, 20, 25, 30};  // seconds
  constexpr int last = std::size(adCooldownValues) - 1;
  const int step = std::clamp<int>(costumeAdCooldownIndex, 0, last);
  QivEventManager::Instance()->ResetRegisterEventForcedTime(videoTimer, adCooldownValues[step]);
  costumeAdCooldownIndex = std::min(step + 1, last);
}

// Ends the wait that runs and goes back to the first step, so the next SetAdCoolDown waits 2
// seconds again.
void CostumePackManager::ResetCooldown() {
  QivEventManager::Instance()->ResetRegisterEventForcedTime(videoTimer, 0);
  costumeAdCooldownIndex = 0;
}

TimeSpan CostumePackManager::GetAdTimeRemaining() const {
  const auto timers = QivEventManager::Instance();
  return timers->Validate(videoTimer) ? timers->GetTimeRemaining(videoTimer) : TimeSpan();
}

// --- the pack

BoostType CostumePackManager::DrawPackBoost() {
  List<BoostType> boosts = {BoostType::Bomb, BoostType::Magic, BoostType::Fireball, BoostType::Snake};
  return BoostManager::Instance()->GetRandomBoost(boosts);
}

GiftType CostumePackManager::GetRandomPowerUp() {
  const auto* found = std::ranges::find(boostGifts, DrawPackBoost(), &BoostGift::boost);
  // No row has None as its boost, so a draw that yields None ends here and gives BOMB.
  return found == std::end(boostGifts) ? GiftType::BOMB : found->gift;
}

// Draws a new boost on each call. Whoever shows the gifts and then gives them must keep the one
// list, or the two could differ.
List<Shared<GiftReward>> CostumePackManager::GetGifts() {
  return {MakeShared<GiftReward>(GiftType::GEMS, PACK_GEMS, ReasonLabel::CostumePackBuy),
          MakeShared<GiftReward>(GetRandomPowerUp(), PACK_BOOSTS, ReasonLabel::CostumePackBuy)};
}

// Each costume is in it as often as it weighs.
int CostumePackManager::GetRareCostumeIndex() const {
  // Position is meaning here: the first weight belongs to the first common skin and each later one
  // to the next skin, for both characters. With none of them owned the pool has 2 * 43 = 86
  // entries, 12 for a costume of the first skin and 3 for one of the last. Owned costumes add
  // nothing, which raises the share of the rest.
  constexpr int weights[] = {12, 10, 8, 6, 4, 3};
  List<int> pool;
  int skin = CostumeConstants::StartingIndexForCommonCostume;
  for (const int weight : weights) {
    for (const auto character : {CharacterTheme::PlrCharacter_1, CharacterTheme::PlrCharacter_2}) {
      const Costume costume{skin, character};
      if (!C_Data.Owns(costume)) QivExtensions::AddN(pool, costume.Index(), weight);
    }
    skin++;
  }
  return DrawCostume(pool);
}

// The three that come at fixed counts are in it only when no other is left.
int CostumePackManager::GetPremiumCostumeIndex() const {
  List<int> pool, fixed;
  for (int index = 0; index < allCostumes; index++) {
    const Costume costume = Costume::FromIndex(index);
    // GetCostumeIndex gives these three at 4, 12 and 20 owned costumes. Holding them back here
    // keeps them for those packs as long as another premium costume is missing.
    const bool isFixed = index == 10 || index == 13 || index == 14;
    const bool isPremium = costume.skin >= CostumeConstants::StartingIndexForSuperRareCostume;
    if (isPremium && !C_Data.Owns(costume)) (isFixed ? fixed : pool).push_back(index);
  }
  // If both lists are empty, DrawCostume turns to whatever is still missing.
  return DrawCostume(pool.empty() ? fixed : pool);
}

// Some packs hold a certain costume. Whoever has that already gets another one, where the bar is full a premium one.
int CostumePackManager::GetCostumeIndex(int count) const {
  const auto isMissing = [this](int index) { return !C_Data.Owns(Costume::FromIndex(index)); };
  if (count < 4 || count >= allCostumes) return isMissing(0) ? 0 : DrawCostume({});
  if (count == 4 && isMissing(10)) return 10;
  if (count == 12 && isMissing(13)) return 13;
  if (count == 20 && isMissing(14)) return 14;
  return count % 4 == 0 || count >= 26 ? GetPremiumCostumeIndex() : GetRareCostumeIndex();
}

// Where a pool has run dry, any costume that is still missing will do.
int CostumePackManager::DrawCostume(List<int> pool) const {
  if (pool.empty()) {
    for (int index = 0; index < allCostumes; index++) {
      if (!C_Data.Owns(Costume::FromIndex(index))) pool.push_back(index);
    }
  }
  return QivRandom::pickRandom(pool);
}

void CostumePackManager::AwardPack(const List<Shared<GiftReward>>& gifts, int owned) {
  const Costume costume = Costume::FromIndex(GetCostumeIndex(owned));
  // The costume is stored before any screen shows it, so an animation that is cut short does not
  // cost the player the costume.
  AddCostumeData(costume.skin, costume.character);
  // The open screen takes over from here: it gives the gifts itself and raises
  // OnCostumePackFinished after the card has landed. Going on would give the gifts twice.
  if (costumePackUI && costumePackUI->IsRunning()) return costumePackUI->OnPurchaseDone(costume, gifts);
  GiftManager::Instance()->GiveGifts(gifts);
  if (OwnsAll()) OnCostumePackFinished->Raise();
}

// --- the costume of the royalty pass

// It is the player's at once; the screen shows it a moment later.
void CostumePackManager::GiveRoyaltyPassGift() {
  if (BookRoyaltyPassGift()) ShowRoyaltyPassGift();
}

bool CostumePackManager::BookRoyaltyPassGift() {
  // Without the mark set below, ClearRoyaltyPassGift does nothing. A player who already had this
  // costume from elsewhere therefore keeps it when the pass is cleared.
  if (GetDuvessaCostumeData(ROYALTY_SKIN)) return false;
  AddCostumeData(ROYALTY_SKIN, CharacterTheme::PlrCharacter_1);
  IsRoyaltyCostumeCollected = true;
  return true;
}

void CostumePackManager::ShowRoyaltyPassGift() {
  if (!Constants::Levels::IsMap()) return;
  // Must come before the selection, because this call makes the popup if there is none yet.
  ShowCostumeSelectionUI();
  costumeSelectionUI->SelectRoyaltyPassItem();
}

void CostumePackManager::ClearRoyaltyPassGift() {
  if (!IsRoyaltyCostumeCollected) return;
  // Locked while the mark still stands: OfPlayer hides this skin from the cloud only as long as
  // the mark is set.
  LockDuvessaCostume(ROYALTY_SKIN);
  IsRoyaltyCostumeCollected = false;
  if (C_Data.Owns(Costume::Worn())) return;
  Costume owned;  // else the plainest
  // Runs downwards so that the last assignment, and thus the result, is the lowest owned index.
  // With 1 and 16 owned, 16 is set first and then replaced by 1.
  for (int index = allCostumes - 1; index >= 0; index--) {
    if (C_Data.Owns(Costume::FromIndex(index))) owned = Costume::FromIndex(index);
  }
  BubbleThemeManager::Instance()->SetCharacterSkin(owned.character, owned.Skin());
}

// --- screens

void CostumePackManager::ShowInfoPopUp(const Action<>& onClose) {
  KeptPopup(InfoPopUp, "CostumeInfoPopUp")->Show(onClose);
}

void CostumePackManager::ShowStateInfoPopUp() { KeptPopup(StateInfoPopUp, "CostumeStateInfoPopUp")->Show(); }

void CostumePackManager::OpenCostumeStoreProfile(const Action<>& onClose) {
  KeptPopup(costumePackUI, "CostumeUI")->Show(onClose);
}

void CostumePackManager::ShowCostumeSelectionUI() { KeptPopup(costumeSelectionUI, "CostumeSelectionPopUp")->Show(); }

// Opens nothing itself: it closes the costume selection if that is running and otherwise leaves
// the screens alone.
void CostumePackManager::OpenPlayPopUp() {
  if (costumeSelectionUI && costumeSelectionUI->IsRunning()) costumeSelectionUI->Close();
}

// Makes a new popup on each call and keeps no reference to it, unlike the screens that go through
// KeptPopup.
void CostumePackManager::ShowCardAnimation(const List<int>& costumeIndices, const Action<>& onClose) {
  MakeProfilePopup<CostumeCardAnimation>("CharacterCard")->Show(costumeIndices, onClose);
}

void CostumePackManager::ShowTutorialAnimation(const List<int>& costumeIndices, const Action<>& onClose) {
  MakeProfilePopup<CostumeCardAnimation>("CostumeTutorial")->Show(costumeIndices, onClose);
}
