// How buildings rise, and what they pay.
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "core/loading/QivAssetBundleManager.h"
#include "economy/piggy/GoldPiggyBankButton.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "economy/piggy/PiggyBankCoinEffectUI.h"
#include "engine/assets/Resources.h"
#include "engine/picture/Camera.h"
#include "engine/world/Tween.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/buildings/BuildManagerHelper.h"
#include "map/buildings/BuildingManager.h"
#include "map/buildings/BuildingScreens.h"
#include "map/world/LevelSelectController.h"
#include "rewards/GiftManager.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"
#include "text/TextStrings.h"
#include "ui/audio/BaseManager.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

namespace {

// A task can wait for it; it is over once its action was called.
class Arrival {
 public:
  // The action shares the flag and doesn't point to the Arrival, so it may be called even after
  // the Arrival has gone.
  Action<> Report() const {
    return [isOver = isOver] { *isOver = true; };
  }
  bool IsDone() const { return *isOver; }

 private:
  Shared<bool> isOver = MakeShared<bool>(false);
};

// Into the piggy bank while there is one.
Shared<GiftReward> DrawGems(int buildings) {
  const bool isForBank = GoldPiggyBankManager::IsUnlocked();
  int sum = 0;
  // Drawn anew for each building. Without the bank the sum is fixed: three buildings give 450.
  for (int i = 0; i < buildings; i++) sum += isForBank ? 20 * Random::Range(5, 10) : 150;
  return MakeShared<GiftReward>(isForBank ? GiftType::PIGGY_GEMS : GiftType::GEMS, sum,
                                ReasonLabel::AnySingleBuildingComplete);
}

void Praise() {
  // The praise is spoken in English, so players with another language hear none.
  if (!TextStrings::Instance()->IsEnglish()) return;
  const auto sounds = BaseManager::Instance();
  sounds->CreatePlayAudioObject(QivRandom::pickRandom(sounds->sfxBuildTheMap.voiceOverForGoodWork));
}

Task<> FillPiggyBank(Shared<GiftReward> gems) {
  const auto bank = GoldPiggyBankManager::Instance();
  const auto effect = PiggyBankCoinEffectUI::Instance();
  bank->SetCoinsToBeAdded(gems->quantity, false);
  // The effect decides when the gems are awarded, through this callback. The task only waits until
  // the effect is over.
  effect->ShowCoinEffect(bank->IsPiggyBankFull(), [gems] { GiftManager::Instance()->AwardGiftImmediately(gems); });
  co_await Until([effect] { return !effect->IsEffectInProgress; });
}

}  // namespace

void BuildingManager::BuildingCompletionProcess(int level, bool needGift) {
  // Here level is the index of a building, from 0, not a level of the map. Pending is empty until
  // the world is set up, so an early call does nothing.
  if (IsBuilding() || !Pending().Contains(level)) return;
  Order order;
  order.buildings = {level};
  order.isSingle = true;
  Begin(order, needGift);
}

void BuildingManager::BuildAtOnceWithCallBack(const Action<>& onComplete) {
  QivLog::Info("Build at once called : True");
  // While another order runs, onComplete is not called. With nothing pending it is called at once,
  // and no reward is drawn.
  if (IsBuilding()) return;
  if (Pending().empty()) return onComplete();
  Order order;
  order.buildings = Pending();
  order.onComplete = onComplete;
  Begin(order, true);
}

// All is built and owed from this step on. What follows only shows it.
void BuildingManager::Begin(Order order, bool needGift) {
  // Has to come before the boosts are drawn: IsAllBuildingCompleted reads these records, so the
  // order that builds the last building counts it too.
  for (const int building : order.buildings) MarkBuildingAsConstucted(building);
  if (needGift) {
    order.gems = DrawGems(order.buildings.Count());
    if (IsAllBuildingCompleted()) order.boosts = DrawBoosts();
    OwedGifts::Add({order.gems});
    OwedGifts::Add(order.boosts);
  }
  // A star flight still under way would go on changing labels and signs and call Setup in the
  // middle of the show. Setting the copy to -1 keeps ShowNewStars from starting another.
  starAnimRoutine.Stop();
  GlobalData::PreviousLevelNewStarCopy = -1;
  MapFlow::NeedShowPlayDialog = false;
  construction = StartTask(Construct(order));
}

// Worlds with an odd number give two different ones.
List<Shared<GiftReward>> BuildingManager::DrawBoosts() const {
  List<GiftType> pool = {GiftType::BOMB, GiftType::COLORFUL};
  if (UnlockManager::Instance()->IsUnlocked(BoostType::Fireball)) pool.push_back(GiftType::FIREBALL);
  if (UnlockManager::Instance()->IsUnlocked(BoostType::Snake)) pool.push_back(GiftType::SNAKE);
  QivExtensions::Shuffle(pool);
  // The pool has at least two types, so this only cuts it. As it was shuffled first, chance
  // decides which remain: world 3 gives two, world 4 gives one.
  pool.resize(worldID % 2 == 1 ? 2 : 1);
  List<Shared<GiftReward>> boosts;
  for (const GiftType type : pool)
    boosts.push_back(MakeShared<GiftReward>(type, 1, ReasonLabel::AllMapBuildingsComplete));
  return boosts;
}

Task<> BuildingManager::Construct(Order order) {
  ActivateFocusObject(true);
  // One after another: the camera goes to the next building only when the one before has had its
  // time to rise.
  for (const int building : order.buildings) co_await Reveal(building);
  ActivateFocusObject(false);
  // Without a reward the order ends here, and OnRewardDistributionComplete is not raised.
  if (!order.gems) co_return;
  if (order.isSingle) co_await Seconds(0.5);
  co_await Reward(order);
}

Task<> BuildingManager::Reveal(int building) {
  constexpr double partGap = 0.25;
  // Setup reads this flag, so it has to be set first for the signs of this building to go. Those
  // whose turn is still to come keep theirs.
  buildingComponants[building]->builingCompleted = true;
  Setup();
  co_await Seconds(0.5);
  MoveCameraTo(*buildingComponants[building]->bestPositionFotCamera);
  const Ref<GameObject> parts = buildingComponants[building]->otherComponantsToEnable;
  for (GameObject* part : parts->Children()) {
    // Without the helper there is no hammer, and the parts just appear, a quarter of a second
    // apart.
    if (BuildManagerHelper::HasInstance()) {
      BuildManagerHelper::Instance()->ThrowAt(part);
    } else {
      part->SetActive(true);
    }
    co_await Seconds(partGap);
  }
  // The loop has already waited a quarter of a second for each part. This brings the whole to one
  // second less than the count of parts: for five, 1.25 + 2.75 = 4 seconds.
  co_await Seconds(parts->ChildCount() - 1 - partGap * parts->ChildCount());
}

void BuildingManager::MoveCameraTo(const GameObject& place) {
  const auto map = LevelSelectController::Instance();
  // Clamped before the move starts, so that the camera glides straight to where it can stay. At a
  // speed of 1.5 this takes a third of a second.
  const float to = map->GetClampedPosition(place.Position().y);
  const auto move = [map](float height) {
    map->MoveCam(height);
    map->UpdateCamPosition(height);
  };
  Tween::Value(map->GetMapCamera()->gameObject->Position().y, to, 0.5f / speed, move, gameObject);
}

Task<> BuildingManager::Reward(Order order) {
  // The type was fixed when the gems were drawn. Asking the bank again here could give another
  // answer than the one the gems were drawn for.
  const bool isForBank = order.gems->type == GiftType::PIGGY_GEMS;
  if (isForBank) {
    co_await FillPiggyBank(order.gems);
  } else {
    const Arrival gems;
    GiftManager::Instance()->GiveGift(order.gems, {}, gems.Report());
    co_await gems;
    if (order.isSingle) Praise();
  }
  if (!order.boosts.empty()) {
    OpenPopup(chest, QivAssetBundleManager::Instance()->Get<GameObject>("RewardScreen", "buildings"),
              ShowAdPopup::Instance()->UIParent);
    // HasOpened is also true for a chest that was closed early, so the order can't hang here.
    co_await Until([this] { return chest->HasOpened(); });
    const Arrival boosts;
    const Vector3 aboveChest(0, 60, 0);
    GiftManager::Instance()->GiveGiftsInBurst(order.boosts, chest->gameObject->Position(), boosts.Report(), aboveChest);
    co_await boosts;
    Praise();
    co_await Seconds(0.5);
  }
  order.onComplete();
  // BuildTaskButton listens to this to refresh its count.
  OnRewardDistributionComplete->Raise();
  const auto bankButton = ShowAdPopup::Instance()->goldPiggyBankButton;
  if (bankButton && GoldPiggyBankManager::Instance()->TutorialAvailable()) bankButton->ShowPiggyTutorial();
}

void BuildingManager::ActivateFocusObject(bool isFocused) {
  // Goes on only when the state changes. So OnDisabled can call this at any time: it frees the map
  // if a show was cut short and otherwise does nothing.
  if (std::exchange(isMapBlocked, isFocused) == isFocused) return;
  if (ShowAdPopup::HasInstance()) ShowAdPopup::Instance()->rayCastBlocker->SetActive(isFocused);
  if (!LevelSelectController::HasInstance()) return;
  LevelSelectController::Instance()->EnableMapScrolling(!isFocused);
  LevelSelectController::Instance()->DisableMapTouch(isFocused);
}

// Goes on to the overload for an object, which puts the shine at the building's star label. The
// overload for a point shows confetti instead.
void BuildingManager::ShowEffect(int building) { ShowEffect(buildingComponants[building]->stars->gameObject); }

void BuildingManager::ShowEffect(const Ref<GameObject>& place) {
  GameObject::Copy(*Resources::Get<GameObject>("Building_Shine_PFX"), place->Position(), {});
}

void BuildingManager::ShowEffect(Vector3 point) {
  GameObject::Copy(*Resources::Get<GameObject>("PFX_BuildConfetti"), point, {});
}
