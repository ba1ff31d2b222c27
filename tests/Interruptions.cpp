#include "Interruptions.h"

#include <optional>
#include <stdexcept>

#include "config/LevelPlayerPrefs.h"
#include "engine/base/Log.h"
#include "engine/culture/DeviceClock.h"
#include "engine/input/Keys.h"
#include "engine/storage/Files.h"
#include "engine/world/Time.h"
#include "map/arrival/ShowAdPopup.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/PurchaseOffer.h"
#include "rewards/GiftUI.h"
#include "rewards/OwedGifts.h"

namespace {

// What a game leaves behind that ends now.
class Remains {
 public:
  Remains(std::string moment, const std::string& folder, DateTime date) : moment(std::move(moment)), date(date) {
    data->Keep(folder);
  }

  std::string moment;
  DateTime date;
  std::unique_ptr<TestFolder> data = std::make_unique<TestFolder>();
};

struct Standing {
  Player::Holdings holds;
  std::string record;
  int videos = 0;  // that were watched
  bool operator==(const Standing&) const = default;
};

std::string Gain(const Standing& from, const Standing& to) {
  Player::Holdings change = to.holds;
  for (const auto& [name, count] : from.holds) change[name] -= count;
  std::string text;
  for (const auto& [name, count] : change) {
    if (count != 0) text += (text.empty() ? "" : ", ") + name + (count > 0 ? " +" : " ") + std::to_string(count);
  }
  return text;
}

// A video counts from the step in which the network reports its reward, which must store what that has earned.
constexpr const char* watchedVideos = "Interruptions.WatchedVideos";

void CountVideos() {
  AdvManager::OnRewardedVideoAdSeen->Add(
      [] { Preferences::SetInt(watchedVideos, Preferences::GetInt(watchedVideos) + 1); });
}

struct BrokenOff {};

class Trial {
 public:
  explicit Trial(const Flow& flow) : flow(flow) {}

  std::string Run() {
    const std::vector<Remains> kills = PlayToTheEnd();
    before = ComeBack(kills.front());
    after = ComeBack(kills.back());
    if (before == after) faults += "the flow leaves nothing behind\n";
    if (!flow.gain.empty() && Gain(before, after) != flow.gain)
      faults += "the flow gives " + Gain(before, after) + "\n";
    for (size_t i = 1; i + 1 < kills.size(); i++) Judge(kills[i]);
    if (flow.killsOnly) return faults;
    Judge(QuitAfter(MiddleOfLongestPhase()));
    Judge(PressBackAllTheTime());
    Judge(TapEverythingTwice());
    return faults;
  }

 private:
  void Open(Player& game) {
    game.WaitForTitle();
    game.MoveDate(TimeSpan::FromHours(50));
    LevelPlayerPrefs::SetMaxUnlockedLevel(flow.level);
    CountVideos();
    if (flow.prepare) flow.prepare(game);
    game.GoToMap();
    if (flow.open) flow.open(game);
    game.Step();
    began = DeviceClock::UtcNow();
  }

  Standing Now() const {
    return {Player::Holds(began), flow.record ? flow.record() : "", Preferences::GetInt(watchedVideos)};
  }

  static Remains Killed(const std::string& moment) {
    return {moment, Files::PersistentFolder(), DeviceClock::UtcNow()};
  }

  static Remains Quitted(Player& game, const std::string& moment) {
    const std::string folder = Files::PersistentFolder();
    const DateTime date = DeviceClock::UtcNow();
    game.Quit();
    return {moment, folder, date};
  }

  static std::string Seconds(int steps) { return std::to_string(steps * Time::step) + " s"; }

  // A kill leaves what is stored, so one play serves for all kills. A phase ends when anything that counts has changed.
  std::vector<Remains> PlayToTheEnd() {
    Player game;
    Open(game);
    const auto phase = [this] {
      return std::tuple(Now(), Preferences::GetText(GiftUI::PP_KEY_PENDING_GIFTS), OpenOffers::Count());
    };
    std::vector<Remains> kills;
    kills.push_back(Killed("before it"));
    auto last = phase();
    game.afterEachStep = [&] {
      steps++;
      if (const auto now = phase(); std::exchange(last, now) == now) return;
      changes.push_back(steps);
      kills.push_back(Killed("killed after " + Seconds(steps)));
    };
    flow.play(game);
    game.Step();
    game.afterEachStep = {};
    if (kills.size() > 1) kills.pop_back();  // the last phase is the end
    kills.push_back(Killed("after it"));
    for (const Log::Line& line : Log::Lines()) {
      if (line.text.find(OwedGifts::LATE) != std::string::npos) faults += line.text + "\n";
    }
    return kills;
  }

  int MiddleOfLongestPhase() const {
    std::vector<int> ends = changes;
    ends.push_back(steps);
    int from = 0, length = 0;
    for (size_t i = 1; i < ends.size(); i++) {
      if (ends[i] - ends[i - 1] > length) std::tie(from, length) = std::pair(ends[i - 1], ends[i] - ends[i - 1]);
    }
    return from + length / 2;
  }

  // The game runs on for so many steps, also when the player can't do what the flow says.
  void PlayFor(Player& game, int length, const std::function<void(int step)>& meddle) const {
    game.afterEachStep = [&, step = 0]() mutable {
      if (++step >= length) throw BrokenOff();
      if (meddle) meddle(step);
    };
    try {
      try {
        flow.play(game);
      } catch (const std::runtime_error&) {
      }
      game.Step(length);
    } catch (const BrokenOff&) {
    }
    game.afterEachStep = {};
  }

  Remains QuitAfter(int length) {
    Player game;
    Open(game);
    PlayFor(game, length, {});
    return Quitted(game, "quit after " + Seconds(length));
  }

  // From the first change on, so that it meets the first moment at which it is let through.
  Remains PressBackAllTheTime() {
    Player game;
    Open(game);
    const int first = changes.empty() ? 1 : changes.front();
    PlayFor(game, steps + 60, [first](int step) {
      if (step < first || (step - first) % 4 != 0) return;
      Keys::Press(Key::Back);
      Keys::Release(Key::Back);
    });
    for (int seconds = 0; !game.CanGoOn(); seconds++) {
      game.Run(1);
      if (seconds < 20) continue;
      faults += "after the back key nothing can be tapped: " + game.Situation() + "\n";
      break;
    }
    return Quitted(game, "with the back key");
  }

  // The second tap comes as soon as the same thing takes one, but not later than in two seconds.
  Remains TapEverythingTwice() {
    Player game;
    Open(game);
    constexpr int ofOneTap = 2, patience = 120;
    Ref<GameObject> again;
    int since = 0;
    game.tapped = nullptr;
    PlayFor(game, steps + 60, [&](int) {
      if (game.tapped) again = std::exchange(game.tapped, nullptr), since = 0;
      if (++since <= ofOneTap || since > patience || !again || !game.CanTap(*again)) return;
      game.Touch(*std::exchange(again, nullptr));
    });
    return Quitted(game, "with a nervous finger");
  }

  // The store delivers on the title, the map gives what is owed.
  Standing ComeBack(const Remains& remains) const {
    Player game({.data = remains.data->Path(), .prepare = [&] { DeviceClock::Set(remains.date); }});
    game.WaitForTitle();
    if (OpenOffers::Count() > 0) {
      game.RunUntil(BillingManager::IsBillingConnected);
      game.Run(0.3);
    }
    game.ReturnToMap();
    game.Run(0.3);
    for (int i = 0; i < 60 && !OwedGifts::All().empty(); i++) {
      if (game.CanTap("Panel/Collect")) game.Tap("Panel/Collect");  // the arrival itself may have told of a prize
      game.Run(0.25);
    }
    game.RunUntil([] { return OwedGifts::All().empty(); });
    return Now();
  }

  void Judge(const Remains& remains) {
    const Standing standing = ComeBack(remains);
    if (standing == before || standing == after) return;
    const auto tell = [this](const Standing& one) {
      return "{" + Gain(before, one) + "} \"" + one.record + "\"" + (one.videos > before.videos ? " for a video" : "");
    };
    faults += remains.moment + ": " + tell(standing) + " is neither " + tell(before) + " nor " + tell(after) + "\n";
  }

  const Flow& flow;
  DateTime began;
  int steps = 0;             // of the whole flow
  std::vector<int> changes;  // the steps in which its phases begin
  Standing before, after;
  std::string faults;
};

}  // namespace

std::string Interrupt(const Flow& flow) { return Trial(flow).Run(); }
