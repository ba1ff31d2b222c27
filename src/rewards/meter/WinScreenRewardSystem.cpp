/*
 * Fills the win screen's row of earnings when it is enabled and sometimes opens a multiplier meter
 * with it. OnEnabled decides on the meter first, then stores the piggy and bonanza counts and
 * hides the entries that earned nothing. When the meter is done it calls OnRewardGiven, which
 * rewrites those two labels from the stored counts. WinMenuRewardsSection hides the row as a whole
 * if no entry is left.
 */
#include "rewards/meter/WinScreenRewardSystem.h"

#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "devtools/EnhancedDebugTool.h"
#include "devtools/QivTesterTool.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/ui/Button.h"
#include "engine/world/Tween.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/harvest/FlowerHarvestManager.h"
#include "events/wager/WagerEventManager.h"
#include "events/workshop/SantaWorkshopManager.h"
#include "monetization/ads/AdvManager.h"
#include "play/gameplay/GameplayController.h"
#include "rewards/meter/WinScreenMeters.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

namespace {

// A count of zero hides the entry, and OnEnabled later looks at which entries are active to choose
// the height of the panel.
void ShowEarned(const Ref<GameObject>& entry, const Ref<QivText>& text, int count) {
  entry->SetActive(count > 0);
  text->Set(std::to_string(count));
}

}  // namespace

COMPONENT(WinScreenRewardSystem, Component) {
  FIELDS(parent, popUPBase, PiggyCoinsObj, _piggyEarnsCoins, flowerHarvestObj, flowerHarvestCount, CoinBonanzaObj,
         _coinBonanzaEarnsCoins, winCoins, winCoinsCount, snowBalls, snowBallsCount, WatchVideo, Promo, wagerHeadingObj,
         levelTxt, nextBtn, meterRewardCount, bareHeight);
}

void WinScreenRewardSystem::OnEnabled() {
  AdvManager::Instance()->DestroyBannerAd();
  wagerHeadingObj->SetActive(WagerEventManager::IsWagerLevel);
  if (WagerEventManager::IsWagerLevel) levelTxt->Set(TextStrings::Get(Localization::ID_WAGER));
  // The meter reads the counts from the managers itself, so it can open before they are stored
  // below.
  if (CanEnableRewardMultiplierMeter()) ShowRewardMultiplierMeter();
  WatchVideo->SetActive(true);
  Promo->SetActive(true);

  const auto bank = GoldPiggyBankManager::Instance();
  // Stored as well as shown, because OnRewardGiven multiplies the plain counts later.
  _piggyEarnCoins = IsPiggyRewardAvailable() ? bank->GetCoinsAdded() : 0;
  _coinBonanzaEarnCoins = CoinBonanzaManager::Instance()->coinCollectedInLastLevel;
  ShowEarned(PiggyCoinsObj, _piggyEarnsCoins, _piggyEarnCoins);
  // One of the two pictures is on at a time, chosen by whether the vault is active.
  PiggyCoinsObj->Children()[0]->SetActive(!bank->IsVaultActive());
  PiggyCoinsObj->Children()[1]->SetActive(bank->IsVaultActive());
  ShowEarned(CoinBonanzaObj, _coinBonanzaEarnsCoins, _coinBonanzaEarnCoins);
  const auto harvest = FlowerHarvestManager::Instance();
  ShowEarned(flowerHarvestObj, flowerHarvestCount, harvest->IsEventLive() ? harvest->WaterEarnedInLastMatch : 0);
  ShowEarned(winCoins, winCoinsCount,
             GameplayController::HasInstance() ? GameplayController::Instance()->CoinEarnedinLastMatch : 0);
  ShowEarned(snowBalls, snowBallsCount, SantaWorkshopManager::Instance()->SnowBallCollectedInLastMatch);
  const List<Ref<GameObject>> entries{PiggyCoinsObj, CoinBonanzaObj, flowerHarvestObj, winCoins, snowBalls};
  // Every entry must have been switched by now, or the panel would shrink with earnings still in
  // it.
  if (std::ranges::none_of(entries, [](const auto& entry) { return entry->IsActive(); })) {
    popUPBase->SetSize({popUPBase->Width(), bareHeight});
  }
}

bool WinScreenRewardSystem::IsPiggyRewardAvailable() {
  const auto bank = GoldPiggyBankManager::Instance();
  // Coins count only for the newest level: after level 12 the highest unlocked must be 13.
  // Replaying level 5 then gives no piggy reward.
  const bool wasNewest = UnlockManager::MaxLevelUnlocked() == GlobalData::Level + 1;
  return wasNewest && GoldPiggyBankManager::IsUnlocked() && !bank->IsPiggyBankFull() && bank->GetCoinsAdded() > 0;
}

bool WinScreenRewardSystem::IsCoinBonanzaRewardAvailable() {
  return CoinBonanzaManager::Instance()->coinCollectedInLastLevel > 0;
}

bool WinScreenRewardSystem::CanEnableRewardMultiplierMeter() {
  // The meter starts one level above the unlock level, since an equal level is still refused.
  if (UnlockManager::MaxLevelUnlocked() <= UnlockManager::REWARD_MULTIPLIER_METER_UNLOCK_LEVEL()) return false;
  const bool isForced = QivTesterTool::IsTester() && EnhancedDebugTool::TestRewardMultiplier;
  // A tester's switch replaces only the random draw. A video must still be ready and there must be
  // coins to multiply.
  return (isForced || QivRandom::getRandomBool()) && AdvManager::Instance()->HasRewardedVideo() &&
         AreRewardsAvailable();
}

int WinScreenRewardSystem::GetMeter() const {
  const int last = Preferences::GetInt(PP_KEY_LAST_METER);
  // With five meters a stored 2 gives 3, and a stored 5 starts again at 1. A value out of range,
  // as after the count was lowered, also gives 1.
  return last >= 0 && last < meterRewardCount ? last + 1 : 1;
}

void WinScreenRewardSystem::SaveShownMeter(int number) { Preferences::SetInt(PP_KEY_LAST_METER, number); }

void WinScreenRewardSystem::ShowRewardMultiplierMeter() {
  // A meter left from an earlier showing goes first, so that two never share the screen.
  if (meter) meter->Destroy();
  // Undoes the move that OnRewardGiven makes at the end.
  popUPBase->SetLocalPosition({0, 0, 0});
  const int number = GetMeter();
  meter = OpenPopup(PopUpAssetLoader::GetRewardMultiplierMeter(number), parent);
  const auto gauge = meter->Get<WinScreenMeterCommon>();
  // The meter locks this button from the claim until it has slid out, so it must have it before
  // the player can tap.
  gauge->NextBtn = nextBtn;
  gauge->ShowOnWinMenu(IsPiggyRewardAvailable(), IsCoinBonanzaRewardAvailable(),
                       {this, &WinScreenRewardSystem::OnRewardGiven});
  // Saved once the meter is shown, so that the next call of GetMeter moves on to the following
  // one.
  SaveShownMeter(number);
}

void WinScreenRewardSystem::OnRewardGiven(float multiplier) {
  const auto times = [multiplier](int coins) {
    // Cuts the fraction as the meter does, so both show the same total: 15 coins at 1.5 become 22.
    // A multiplier of 1 leaves the numbers as they were. Only labels change here; the coins are
    // paid by the meter's claim.
    return std::to_string(static_cast<int>(static_cast<float>(coins) * multiplier));
  };
  _piggyEarnsCoins->Set(times(_piggyEarnCoins));
  _coinBonanzaEarnsCoins->Set(times(_coinBonanzaEarnCoins));
  Tween::MoveLocal(popUPBase.Get(), {0, 100, 0}, WinScreenMeterCommon::slideTime).Ease(Easing::InBack);
}

COMPONENT(WinMenuRewardsSection, Component) { FIELDS(rewardSection, rewards); }

void WinMenuRewardsSection::SetUI() {
  // While the object is inactive no task starts, and the row stays as it is.
  if (gameObject->IsActiveInTree()) StartTask(SetUINextFrame());
}

Task<> WinMenuRewardsSection::SetUINextFrame() {
  // Waits a frame so that entries switched during this one are read in their final state.
  co_await NextFrame();
  rewardSection->SetActive(std::ranges::any_of(rewards, [](const auto& entry) { return entry->IsActive(); }));
}
