/*
 * Shows gifts flying to their counters and has them booked as they land. A grant starts with
 * BeginGrant, which records the gifts as owed, puts the layover up and tells the listeners; the
 * flights must use the records it returns. A flight picks its item by kind, raises the bars it
 * needs, and on arrival books the gift, closes the bars after a delay and calls back. EndGrant
 * takes the layover down again; a sequence does this once, after its last landing. Gifts that are
 * still owed can be given again with AwardPendingGifts.
 */
#include "rewards/GiftUI.h"

#include "core/Constants.h"
#include "core/storage/QivJsonConvert.h"
#include "core/storage/QivPlayerPrefs.h"
#include "engine/records/EnumNames.h"
#include "engine/sound/AudioClip.h"
#include "engine/world/Tween.h"
#include "map/hud/TopBar.h"
#include "monetization/ads/AdvLocationManager.h"
#include "rewards/GiftKinds.h"
#include "rewards/GiftManager.h"
#include "rewards/MoveMe.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"
#include "ui/audio/BaseManager.h"
#include "ui/panels/TweenMe.h"

struct GiftUI::Flight {
  Gift gift;
  Place from;
  Action<> onAwarded;
  bool realTime = false;
  bool sound = true;
  Ref<AudioClip> clip = {};
  bool isPassGift = false;
  bool isPremium = false;
  bool inSequence = false;    // with a stop in the middle of the screen
  bool hasFollowers = false;  // of its set
};

struct GiftUI::Item {
  Gift gift;
  std::string label;
  Ref<MoveMe> mover;
  Vector3 meeting;  // where a burst gathers
};

// Held by shared pointer in the callbacks of its flights and timers, which keep it alive until the
// last of them is gone.
struct GiftUI::Sequence {
  Sequence(List<Gift> gifts, Place from, std::optional<float> gap, Action<> onAwarded)
      : gifts(std::move(gifts)), from(from), gap(gap), onAwarded(std::move(onAwarded)) {}

  List<Gift> gifts;
  Place from;
  std::optional<float> gap;  // none waits until the one before has arrived
  Action<> onAwarded;
  int started = 0, arrived = 0;
};

namespace {

// To be called when each of so many gifts is booked.
Action<> AfterAll(int gifts, const Action<>& then) {
  // Copies of the returned action share one counter: of three gifts the third call runs then. For
  // 0 it would never run, so callers deal with empty lists first.
  return [missing = std::make_shared<int>(gifts), then] {
    if (--*missing == 0) then();
  };
}

// Played when the item appears.
void GiveSound(const Ref<MoveMe>& item, const Ref<AudioClip>& clip) {
  const auto source = item->gameObject->Get<AudioSource>();
  if (source) source->clip = clip ? clip : BaseManager::Instance()->sfxReward.giftSound;
}

// Some gifts may be followed by an ad. After the free gift its panel asks for one when it closes.
void ShowAdAfter(ReasonLabel reason) {
  const Dictionary<ReasonLabel, AdLocation> locations{{ReasonLabel::QuestGift, AdLocation::QUEST_COMPLETE},
                                                      {ReasonLabel::SpinWheelGift, AdLocation::SPIN_WHEEL}};
  if (const AdLocation* location = locations.Find(reason)) AdvLocationManager::Instance()->ShowAd(*location, 1);
}

}  // namespace

void GiftUI::OnCreated() {
  QivSingletonScene::OnCreated();
  layover->SetActive(false);
}

void GiftUI::OnEnabled() {
  if (!gameObject->IsDoomed()) RefreshInstance();  // a second one goes again
}

bool GiftUI::IsFirstGift(ReasonLabel reason) {
  return !QivPlayerPrefs::GetBool(FIRST_GIFT_GIVEN_KEY + EnumName(reason), false);
}

// ---- Grants ----

void GiftUI::GiveGift(Gift gift, Place initialPos, Action<> onAwarded, bool unscaledTime, bool giftSound,
                      Ref<AudioClip> rewardSound, bool isTundrelPassGift, bool isPremium) {
  QivLog::Info("Awarding: " + gift->ToText());
  // From here on only the pending record counts; flying the caller's own would leave the owed one
  // unbooked.
  gift = BeginGrant({gift}).front();
  Fly({gift, initialPos, onAwarded, unscaledTime, giftSound, rewardSound, isTundrelPassGift, isPremium});
}

void GiftUI::GiveTourneyGift(Gift gift, bool isLastTourneyReward, Place initialPos, Action<> onAwarded) {
  if (!isLastTourneyReward)
    return Fly({.gift = BeginGrant({gift}).front(), .from = initialPos, .onAwarded = {}, .hasFollowers = true});
  // Earlier gifts of the set left their bars open, so all of these are closed here, not just those
  // of the last gift.
  const auto endSet = [this, onAwarded] {
    Awarded(Counters | Boosts | ExtraShots, false, 1.6f);
    onAwarded();
  };
  Fly({BeginGrant({gift}).front(), initialPos, endSet});
}

void GiftUI::GiveGifts(List<Gift> gifts, Action<> onRewarded, float yPos, bool isPremium) {
  if (gifts.empty()) return onRewarded();
  const Vector3 base = yPos == 0 ? gameObject->Position() : Vector3(0, yPos, 0);
  const float columns[] = {0, 1, -1};
  const Action<> arrived = AfterAll(gifts.Count(), onRewarded);
  for (int i = 0; i < gifts.Count(); i++) {
    // Three to a row, middle column first: the fifth gift (i = 4) is in column 1 of row 1.
    const Vector3 from = base + GIFT_X_DELTA * columns[i % 3] + GIFT_Y_DELTA * static_cast<float>(i / 3);
    GiveGift(gifts[i], from, arrived, true, i == 0, nullptr, false, isPremium);
  }
}

void GiftUI::GiveGiftsInSequence(List<Gift> gifts, Place initialPos, bool, std::optional<float> delayInSeq,
                                 Action<> onAwarded) {
  if (gifts.empty()) return onAwarded();
  gifts = BeginGrant(gifts);
  GiveNext(std::make_shared<Sequence>(gifts, initialPos, delayInSeq, onAwarded));
}

void GiftUI::GiveNext(const std::shared_ptr<Sequence>& sequence) {
  // The count moves on before the flight, since Fly calls back at once for a gift it can't show,
  // and that may start the next one.
  const Gift gift = sequence->gifts[static_cast<size_t>(sequence->started++)];
  const bool isLast = sequence->started == sequence->gifts.Count();
  const auto next = [this, sequence] { GiveNext(sequence); };
  if (sequence->gap && !isLast) Tween::Call(*sequence->gap, next, gameObject);
  const auto arrived = [this, sequence, isLast, next] {
    // With a gap flights can overlap, so the end is told by the count and not by which gift was
    // sent last. Fly leaves EndGrant to this place.
    if (++sequence->arrived == sequence->gifts.Count()) {
      EndGrant();
      sequence->onAwarded();
    } else if (!sequence->gap && !isLast) {
      next();
    }
  };
  Fly({.gift = gift, .from = sequence->from, .onAwarded = arrived, .inSequence = true});
}

void GiftUI::GiveGiftInBurst(List<Gift> gifts, Place initialPos, Action<> OnAwarded, Place secPos) {
  if (gifts.empty()) return OnAwarded();
  gifts = BeginGrant(gifts);
  List<Item> items;
  const List<Vector3> places = GetHighLightPosition(gifts.Count());
  for (int i = 0; i < gifts.Count(); i++) {
    // Fitted only for the display. The original goes on to booking, where it is fitted again.
    const Gift shown = GiftManager::Fitting(gifts[i]);
    Ref<GameObject> target;
    if (const Ref<MoveMe> toSpawn = ToSpawn(*shown, target)) {
      const Vector3 meeting = highLightDest->WorldPoint(places[i] + secPos.value_or(Vector3()));
      items.push_back(
          {gifts[i], shown->GetRewardText(), GetGiftMover(toSpawn, TRAVEL_TIME, initialPos, target), meeting});
    } else {
      Book(gifts[i]);
    }
  }
  // Only the items that fly are counted, as the others are booked already; counting all gifts
  // would keep OnAwarded from running.
  if (!items.empty()) return Burst(items, GroupsOf(gifts), AfterAll(items.Count(), OnAwarded));
  EndGrant();
  OnAwarded();
}

// They wait for the last one and then leave together.
void GiftUI::Burst(const List<Item>& items, int groups, const Action<>& arrived) {
  GiveSound(items.front().mover, nullptr);
  const Action<> leave = [this, groups, items] {
    Raise(groups, items.back().gift);
    for (const Item& item : items) item.mover->MoveItemToDestination(false);
  };
  for (const Item& item : items) {
    item.mover->maxSize = BURST_SIZE;
    item.mover->delay = BURST_READING_TIME;
    // Just the last item starts the departure for the whole group, which works because they all
    // get the same delay and duration.
    const Action<> then = item.mover == items.back().mover ? leave : nullptr;
    const auto gather = [item, then] {
      item.mover->MoveItemToSecondaryPoint(item.meeting, 0.8f, false, then, Easing::OutCubic);
    };
    const auto land = [this, gift = item.gift, groups, arrived] {
      Book(gift);
      Awarded(groups, false, 1.6f);
      ShowAdAfter(gift->reason);
      EndGrant();
      arrived();
    };
    item.mover->SetupItem(item.label, land, false, gather);
  }
}

List<Vector3> GiftUI::GetHighLightPosition(int count) {
  // Five gifts make rows of 3 and 2, six of 3 and 3, while seven make 4 and 3.
  const int width = std::min(count, count == 5 || count == 6 ? 3 : 4);
  const int rows = width == 0 ? 0 : (count + width - 1) / width;
  List<Vector3> places;
  for (int row = 0; row < rows; row++) {
    const int inRow = std::min(width, count - row * width);
    for (int i = 0; i < inRow; i++) {
      // Centres a row that isn't full: two items in it get x -0.5 and 0.5 before scaling.
      const float x = static_cast<float>(i) - static_cast<float>(inRow - 1) / 2;
      const float y = static_cast<float>(row) - static_cast<float>(rows - 1) / 2;
      places.push_back(Vector3(x, y, 0) * GIFT_GRID_DELTA);
    }
  }
  return places;
}

List<GiftUI::Gift> GiftUI::BeginGrant(const List<Gift>& gifts) {
  // The gifts are put on record before anything moves, so one whose flight is cut short is still
  // owed.
  const List<Gift> pending = AddGiftToPending(gifts);
  isAwardingGift = true;
  OnGiftingAction.Raise(true);
  layover->SetActive(true);
  return pending;
}

void GiftUI::EndGrant() {
  layover->SetActive(false);
  // Cleared before the listeners are told, so that they already find the flag down. Grants aren't
  // counted: one call clears it for all of them.
  isAwardingGift = false;
  OnGiftingAction.Raise(false);
}

// ---- Flights ----

Ref<MoveMe> GiftUI::ToSpawn(const GiftReward& gift, Ref<GameObject>& target) const {
  const GiftKind* kind = FindGiftKind(gift.type);
  const Ref<MoveMe> mover = kind && kind->mover ? this->*kind->mover : nullptr;
  target = kind && kind->target ? this->*kind->target : nullptr;
  if (mover && target) return mover;
  // Coins for the piggy bank that a build has left owed have no flight.
  if (gift.type != GiftType::PIGGY_GEMS) QivLog::Error("Invalid gift: " + gift.ToText());
  return nullptr;
}

Ref<MoveMe> GiftUI::GetGiftMover(const Ref<MoveMe>& toSpawn, float travelTime, Place initialPos,
                                 Ref<GameObject> target) {
  // The copy hangs below this object, which is how GetBelow<MoveMe> can tell whether something
  // still flies.
  GameObject* item = GameObject::Copy(*toSpawn->gameObject, gameObject);
  if (initialPos) {
    item->SetPosition({initialPos->x, initialPos->y, 0});
  } else {
    item->SetLocalPosition({});
  }
  const Ref<MoveMe> mover = item->Get<MoveMe>();
  mover->destination = target;
  mover->travelTime = travelTime;
  return mover;
}

void GiftUI::Fly(Flight flight) {
  const Gift gift = GiftManager::Fitting(flight.gift);  // as the player will have it
  if (gift->type == GiftType::GEMS && IsFirstGift(gift->reason)) {
    QivPlayerPrefs::SetBool(FIRST_GIFT_GIVEN_KEY + EnumName(gift->reason), true);
  }
  Ref<GameObject> target;
  const Ref<MoveMe> toSpawn = ToSpawn(*gift, target);
  if (!toSpawn) {  // what cannot be shown is booked at once
    Book(flight.gift);
    // In a sequence GiveNext ends the grant; elsewhere it is left to the items that are still
    // flying.
    if (!flight.inSequence && !gameObject->GetBelow<MoveMe>()) EndGrant();
    return flight.onAwarded();
  }

  const int groups = GroupsOf(gift->type);
  if (!flight.inSequence) Raise(groups, gift);
  const Ref<MoveMe> item = GetGiftMover(toSpawn, TRAVEL_TIME, flight.from, target);
  item->isPremium = flight.isPremium;
  if (flight.sound) GiveSound(item, flight.clip);

  const std::string label = flight.isPassGift ? gift->GetRewardText(true) : gift->GetRewardText();
  const Action<> arrive = [this, flight, groups] {
    Book(flight.gift);
    // The bars, the layover and the callback are left to the last gift of the set.
    if (flight.hasFollowers) return;
    Awarded(groups, flight.realTime, flight.inSequence ? 0.75f : 1.5f);
    ShowAdAfter(flight.gift->reason);
    if (!flight.inSequence) EndGrant();
    flight.onAwarded();
  };
  if (flight.inSequence) {
    const auto raise = [this, groups, gift] { Raise(groups, gift); };
    item->Show(label, highLightDest->Position(), 0.7f, raise, arrive, flight.realTime);
  } else {
    item->Show(label, arrive, flight.realTime);
  }
}

// Whoever listens to the purse may fail, yet the grant has to end: until then the map takes no touches.
void GiftUI::Book(const Gift& gift) {
  try {
    GiftManager::Instance()->AwardGiftImmediately(gift);
  } catch (const std::exception& error) {
    QivLog::Exception(error);
  }
}

// ---- Pending gifts ----

// Copies stand in for records that are not owed yet, so that their owner can give them another time.
List<GiftUI::Gift> GiftUI::AddGiftToPending(const List<Gift>& gifts) {
  List<Gift> pending, added;
  for (const Gift& gift : gifts) {
    if (!gift->isOwed) added.push_back(MakeShared<GiftReward>(*gift));
    pending.push_back(gift->isOwed ? gift : added.back());
  }
  // Both lists share these records. Of an owed A and a new B, added holds only a copy of B, while
  // pending holds A and that copy in the order given, so A isn't stored twice.
  OwedGifts::Add(added);
  return pending;
}

// The flag alone isn't enough: the gifts of GiveGifts end the grant one by one, so it can be down
// while others are in the air.
bool GiftUI::IsAnythingFlying() const { return isAwardingGift || gameObject->GetBelow<MoveMe>(); }

bool GiftUI::AwardPendingGifts() {
  const List<Gift> pending = OwedGifts::All();
  if (pending.empty() || IsAnythingFlying()) return false;  // what is on its way is pending, too
  QivLog::Warn("User have pending gifts: " + QivJsonConvert::SerializeObject(pending));
  GiveGifts(pending);
  return true;
}

// ---- The bars with the counters ----

void GiftUI::Raise(int groups, const Gift& gift) {
  if (groups & Counters && !DisableTopUIShow) giftTopBar->ShowGift(gift);
  // There is one bar at a time below: with both kinds of boosts in the groups (2 | 4 = 6)
  // giftBoostUI is taken.
  if (groups & (Boosts | BonusBoosts)) ShowBottom(groups & Boosts ? giftBoostUI : giftDavaduzavBoostUI);
  if (groups & ExtraShots && !plusThreeBubbblesUI->IsShow()) plusThreeBubbblesUI->Show();
}

void GiftUI::ShowBottom(const Ref<TweenMe>& bar) {
  // A close still waiting from an earlier landing would take the bar away under the new gift.
  Tween::Cancel(closeTweenID);
  if (bottomUI && bottomUI != bar) bottomUI->CloseDisable();
  bottomUI = bar;
  if (!bar->IsShow()) bar->Show();
}

void GiftUI::Awarded(int groups, bool realTime, float hideDelay) {
  const auto later = [&](Action<> close) -> Tween& {
    return Tween::Call(hideDelay, std::move(close), gameObject).RealTime(realTime);
  };
  if (groups & Counters) later({this, &GiftUI::HideTopBar});
  if (groups & (Boosts | BonusBoosts) && bottomUI) {
    // Each landing starts the wait anew, so the bar goes hideDelay after the last one.
    Tween::Cancel(closeTweenID);
    closeTweenID = later({bottomUI, &TweenMe::CloseDisable});
  }
  if (groups & ExtraShots) later({plusThreeBubbblesUI, &TweenMe::CloseDisable});
}

void GiftUI::ShowTopBar() { giftTopBar->ShowGift(nullptr); }

void GiftUI::HideTopBar() {
  giftTopBar->Reset();
  // In a level it only comes for the gifts.
  const bool isGuest = Constants::Levels::IsGame() || Constants::Levels::IsLoveTale();
  // Any gift still flying keeps the bar in a level; elsewhere it is only reset.
  if (isGuest && !gameObject->GetBelow<MoveMe>()) giftTopBar->Hide();
}
