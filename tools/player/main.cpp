/*
 * Turns the command line into wishes, plays the game accordingly, and tells by the exit code
 * whether all went well. main installs a hook that prepares the platform, the services and the
 * random seed, then starts either the two phones or a Journey. The journey rests on one loop,
 * PlayUntil: act, look for errors and progress, and at times kill the game. Days and weeks are
 * built from calls to it with different goals. Because the game's clock starts anew with the
 * process, whatever restarts it must first add the time to earlier and reset the marks taken on
 * that clock.
 */
#include <algorithm>
#include <filesystem>
#include <iostream>
#include <map>
#include <optional>
#include <random>
#include <set>

#include "Features.h"
#include "FullDisk.h"
#include "Player.h"
#include "SlowServices.h"
#include "Spectator.h"
#include "Tour.h"
#include "TwoPhones.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "core/storage/QivSetting.h"
#include "engine/app/App.h"
#include "engine/app/Platform.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Strings.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Cover.h"
#include "engine/world/Time.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/QivLoading.h"
#include "map/world/MapWorld.h"
#include "map/world/MapWorldManager.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "play/gameplay/LevelResult.h"
#include "services/store/LocalStore.h"
#include "text/Localization.h"
#include "text/TextCheck.h"

namespace {

// Shown for --help and also when the options can't be read, so a new entry in Read needs its lines
// here too.
constexpr const char* help =
    "Plays the game by its screens, without a window.\n"
    "  --levels NUMBER    until so many are won; 1 unless told otherwise\n"
    "  --from LEVEL       as somebody who has come so far\n"
    "  --days NUMBER      after the Monday on which all else begins; wagers run on weekends\n"
    "  --weeks NUMBER     lives through so many weeks from December on, and a long absence, and must meet every "
    "feature\n"
    "  --wild SEED        taps anywhere in between, kills the game at times, fills the disk, and plays so many minutes "
    "instead\n"
    "  --slow SEED        does the same on a phone whose services answer late, fail, or never answer\n"
    "  --phones SEED      lives through a month with a phone and a tablet whose services are as slow, and must find on "
    "both what was paid\n"
    "  --tour FOLDER      also taps every button on the way, loses once, and takes a picture of all that is new\n"
    "  --aim drag         turns the aim with the finger\n"
    "  --language German  of the player's device\n"
    "  --phone amazon     the phone and its store: also iphone\n"
    "  --texts all        names what it sees that doesn't fit in some language, or with --language what is English "
    "there\n"
    "  --size 720x1280    of the screen\n"
    "  --data FOLDER      what the player's device keeps\n"
    "  --draw always      draws in every step as a window does, and tells what the pictures have cost\n"
    "  --shared FOLDER    the servers' own: players who name the same one meet there\n"
    "  --pictures FOLDER  takes a picture every second\n";

// A negative wild means playing to win, so 0 is a valid seed. The optional ones tell "not asked
// for" from seed 0 in the same way.
struct Wishes {
  Driver::Setup setup;
  int levels = 1;
  int from = 1;
  int days = 0;
  int weeks = 0;
  int wild = -1;
  std::optional<unsigned> slow, phones;
  bool dragsToAim = false;
  bool drawsAlways = false;
  bool triesTexts = false;
  std::string pictures, tour, language = "English", phone = "google";
};

std::string OneOf(std::initializer_list<std::string_view> known, const std::string& word) {
  // This is a logic_error, which main answers with the help.
  if (std::ranges::count(known, word) == 0) throw std::invalid_argument("what " + word + " is");
  return word;
}

Wishes Read(int count, char** words) {
  Wishes wishes;
  // The setters write to the local wishes by reference, so the map must not outlive this call.
  const std::map<std::string, std::function<void(const std::string&)>> options{
      {"--levels", [&](const std::string& value) { wishes.levels = std::stoi(value); }},
      {"--from", [&](const std::string& value) { wishes.from = std::stoi(value); }},
      {"--days", [&](const std::string& value) { wishes.days = std::stoi(value); }},
      {"--weeks", [&](const std::string& value) { wishes.weeks = std::stoi(value); }},
      {"--aim",
       [&](const std::string& value) {
         wishes.dragsToAim = OneOf({"drag", "tap"}, value) == "drag";
       }},
      {"--draw",
       [&](const std::string& value) {
         wishes.drawsAlways = OneOf({"always", "changes"}, value) == "always";
       }},
      {"--texts",
       [&](const std::string& value) {
         wishes.triesTexts = OneOf({"all", "none"}, value) == "all";
       }},
      {"--wild", [&](const std::string& value) { wishes.wild = std::stoi(value); }},
      {"--slow", [&](const std::string& value) { wishes.slow = wishes.wild = std::stoi(value); }},
      {"--size",
       [&](const std::string& value) {
         wishes.setup.width = std::stoi(value);
         // For "720x1280" stoi stops at the x and gives 720, and the text after the x gives 1280.
         // Without an x, find gives npos, adding 1 wraps to 0, and the one number serves for both
         // sides.
         wishes.setup.height = std::stoi(value.substr(value.find('x') + 1));
       }},
      {"--data", [&](const std::string& value) { wishes.setup.data = value; }},
      {"--shared", [&](const std::string& value) { wishes.setup.shared = value; }},
      {"--language", [&](const std::string& value) { wishes.language = value; }},
      {"--phone",
       [&](const std::string& value) {
         wishes.phone = OneOf({"google", "amazon", "iphone"}, value);
       }},
      {"--phones", [&](const std::string& value) { wishes.phones = std::stoi(value); }},
      {"--tour", [&](const std::string& value) { wishes.tour = value; }},
      {"--pictures", [&](const std::string& value) { wishes.pictures = value; }}};
  // Words come in pairs of name and value, so a name in last place has no value.
  for (int i = 1; i < count; i += 2) {
    if (i + 1 == count) throw std::invalid_argument("a value is missing");
    // An unknown name makes at throw out_of_range, and stoi throws the like for what isn't a
    // number. Both are logic_errors as well and end in the help.
    options.at(words[i])(words[i + 1]);
  }
  return wishes;
}

void ChoosePhone(const std::string& name) {
  // The profile is changed in place, through a reference. "google" only clears the Amazon flag and
  // otherwise keeps the profile as it stands.
  PlatformProfile& phone = Platform::Profile();
  phone.amazonStore = name == "amazon";
  if (name != "iphone") return;
  phone.kind = PlatformKind::Ios;
  phone.operatingSystem = "iPhone OS 16.4.1";
}

// The texts know the languages, so the game has to be running.
void CheckLanguage(const std::string& name) {
  const auto names = Localization::Instance()->GetRow(Localization::HEADER_VANTIX_CODE);
  for (int column = 0; column < LocalizationRow::Length(); column++) {
    if (SameIgnoringCase(names->GetStringDataByIndex(column), name)) return;
  }
  // Unlike a wrong option, this is thrown when the game already runs, so main prints just the
  // message and returns 1 instead of 2.
  throw std::invalid_argument("The game doesn't speak " + name);
}

// Before the preferences exist, the player counts as standing at level 1.
int HighestLevel() { return LevelPlayerPrefs::HasInstance() ? LevelPlayerPrefs::GetMaxUnlockedLevel() : 1; }

// One play from start to verdict. It keeps a reference to the wishes and a bare pointer to the
// services, so both must outlive it, and it must stay where it was built, since the hook set in
// the constructor holds its address.
class Journey {
 public:
  Journey(const Wishes& wanted, SlowServices* phone)
      : wishes(wanted),
        phone(phone),
        game(wanted.setup),
        tour(game, wanted.tour),
        chance(static_cast<uint32_t>(wanted.wild)) {
    // The hook keeps its own step count between calls, which is why it is mutable. The features
    // are searched at every sixth step, and only when weeks are played.
    game.afterEachStep = [this, phone, steps = 0]() mutable {
      if (phone) phone->Look();
      // A popup may open and be closed within one move of the player.
      if (wishes.weeks > 0 && ++steps % 6 == 0) LookForFeatures();
    };
  }

  // Whether nothing failed on the way.
  bool Play() {
    CheckLanguage(wishes.language);
    // This is a Monday, so the weeks counted from here begin as calendar weeks do.
    if (wishes.weeks > 0) game.SetDate({2026, 11, 30, 9, 0, 0});
    game.MoveDate(TimeSpan::FromDays(wishes.days));
    game.SkipTo(wishes.from);
    QivSetting::Instance()->userSetting->tapToShoot = !wishes.dragsToAim;
    if (wishes.wild >= 0) game.Step();  // which stores how far he has come, before a kill can take it
    const bool wentOn = wishes.weeks > 0 ? LiveThroughWeeks() : PlayUntil([this] { return IsOver(); });
    // Errors seen on the way don't stop the play, so that one run can show several; they only
    // spoil the result.
    return wentOn && !hasFailed;
  }

 private:
  // False when the game doesn't go on.
  bool PlayUntil(const std::function<bool()>& isDone) {
    // A new goal gets its full minute of patience, whatever happened before it.
    lastChoice = Time::Real();
    while (!isDone()) {
      // A wild player's game is killed in one of 500 turns on average; one that asks to quit is
      // started again in any mode.
      if (App::WantsToQuit() || (wishes.wild >= 0 && chance() % 500 == 0)) StartAgain();
      if (wishes.wild >= 0 && chance() % 200 == 0) {
        // An existing FullDisk means the disk is full, so this toggles it. The cast gives both
        // branches the type void, which the conditional needs.
        fullDisk ? fullDisk.reset() : static_cast<void>(fullDisk.emplace());
      }
      if (IsStuck()) {
        std::cout << Now() << "the game doesn't go on: " << game.Situation() << "\n";
        return false;
      }
      Act();
      Look();
      // Five losses since the level opened, or since the last help, are enough.
      if (game.Losses() >= lossesBefore + 5) GiveLevelUp();
    }
    return true;
  }

  bool LiveThroughWeeks() {
    constexpr int daysAway = 100, daysAfterwards = 3;
    // With 4 weeks, lastDay is 28, the long absence follows it, and days 29 to 31 are played
    // afterwards.
    const int lastDay = 7 * wishes.weeks, keenDays = wishes.from < UnlockManager::TOURNEY_UNLOCK_LEVEL() ? 14 : 7;
    for (int day = 1; day <= lastDay + daysAfterwards; day++) {
      std::cout << Now() << "it is " << DateTime::UtcNow().ToText("yyyy-MM-dd") << "\n";
      // The tournament's first whole week is keen enough for a prize. An offer greets who has come back after long, but
      // only some minutes later.
      const bool isKeen = day <= keenDays || day > lastDay;
      // The day of return asks for 10 levels, keen days for 5, and the rest for 2.
      if (!PlayOneDay(day == lastDay + 1 ? 10 : isKeen ? 5 : 2)) return false;
      if (day % 4 == 0 && PlaysToWin() && !ReplayOldLevel()) return false;
      Leave(day, day == lastDay ? daysAway : 1);
    }
    if (!PlaysToWin()) return true;  // who taps anywhere may miss anything
    for (const auto& [screen, name] : features.unmet) std::cout << "never met: " << name << "\n";
    return features.unmet.empty() && HoldPass();
  }

  // It goes on over a renewal, and ends when the player has cancelled it.
  bool HoldPass() {
    game.RunUntil(&Player::IsReady);
    // The condition also acts: asking it may close the play dialog and lets three seconds pass on
    // the map.
    const auto isPassAtHand = [this] {
      if (!IsBackOnMap()) return false;
      game.Run(3);  // with the date comes what has ended meanwhile
      return game.CanTap("Left/Royalty");
    };
    if (!PlayUntil(isPassAtHand)) return false;
    game.Tap("Left/Royalty");
    game.TapWhenShown("RoyaltyPassBuyPopup/Panel/Buy");
    game.Run(5);
    // The first round leaves the subscription alone, the second cancels it. Both then stay away
    // for 35 days, longer than any month.
    for (const bool isCancelled : {false, true}) {
      if (isCancelled) Service<Store>::As<LocalStore>()->CancelSubscriptions();
      Leave(1, 35);
      if (!PlayOneDay(6)) return false;  // each arrival on the map tells one thing
      // The pass must be there in the first round and gone in the second, so the two flags differ
      // when all is well.
      if (RoyaltyPassManager::Instance()->HasData() != isCancelled) continue;
      std::cout << Now() << "the royalty pass " << (isCancelled ? "goes on unpaid" : "has ended though it is paid")
                << "\n";
      return false;
    }
    return true;
  }

  // The dialog for the next level may cover the map. BackOut is tried only then, and its result
  // decides.
  bool IsBackOnMap() { return game.IsMapFree() || (game.CanTap("Play Dialog/Popup/Panel/Play") && game.BackOut()); }

  // Some levels, then a look behind some of the map's buttons.
  bool PlayOneDay(int levels) {
    game.RunUntil(&Player::IsReady);
    const int goal = HighestLevel() + levels;
    // The order matters: IsBackOnMap may close a dialog, so it is asked only once the levels are
    // won.
    if (!PlayUntil([&] { return HighestLevel() >= goal && IsBackOnMap(); })) return false;
    // Some doors come only when others have been opened: the roulette takes the place of the videos.
    std::set<std::string> opened;
    while (true) {
      const std::vector<std::string> doors = game.DoorsOfMap();
      // Inserting both tests and marks a door. The search stops at the first one that was new, so
      // the others stay unmarked for later turns, and the list is read afresh each time.
      const auto next = std::ranges::find_if(doors, [&](const auto& door) { return opened.insert(door).second; });
      if (next == doors.end()) return true;
      game.Tap(*next);
      game.Run(2);
      Look();
      game.JoinClan();
      game.WatchQuestVideos();
      Look();
      if (!PlayUntil([this] { return game.BackOut(); })) return false;
    }
  }

  // In the world before, where the map must find him again. The next day he goes on from there.
  bool ReplayOldLevel() {
    const auto isMapFree = [this] { return game.BackOut(); };
    const auto isOnMap = [] {
      // This only asks, while isMapFree backs out of what lies over the map. After the replay the
      // world is thus read as the game itself left it.
      return MapGameSceneTransitioner::Instance()->IsMapModeOn() && QivLoading::Instance()->IsSnowFlakeHidden();
    };
    const auto world = [] { return MapWorldManager::Instance()->CurrentWorld()->WorldId; };
    const int own = world();
    while (world() == own) {  // who goes on after a greeting may walk into his own again
      game.TapOnMap("Portal/Back");
      game.WaitForCurtain();
      if (!PlayUntil(isMapFree)) return false;
    }
    const int old = world();
    game.TapOnMap("Levels/2");
    // The level must first be seen running; otherwise the map from which it was tapped would pass
    // for the return.
    if (!PlayUntil(&Player::IsLevelRunning) || !PlayUntil(isOnMap)) return false;
    std::cout << Now() << "level " << GlobalData::Level << " was played again"
              << "\n";
    if (world() == old) return true;
    std::cout << Now() << "that has led from world " << old << " to " << world() << "\n";
    return false;
  }

  // By turns the game is killed, closed, and left in the background.
  void Leave(int day, int days) {
    // The return falls on the date so many days on, at 9, 12, 15 or 18 o'clock: day 5 gives 5 % 4
    // = 1, hence 9 + 3 = 12.
    const TimeSpan away = DateTime::UtcNow().Date().AddDays(days).AddHours(9 + day % 4 * 3) - DateTime::UtcNow();
    if (day % 3 == 0) StartAgain();
    game.Pause();
    game.MoveDate(away);
    // Only absences of one day can end by resuming. After longer ones the game is started anew.
    if (day % 3 == 2 && days == 1) return game.Resume();
    // The seconds must be added before the restart, as the clock then begins again. The two marks
    // belong to the old clock and would lie in the future of the new one.
    earlier += Time::Real();
    levelBegan = lastChoice = 0;
    game.Restart();
  }

  std::string Now() const { return std::to_string(static_cast<int>(earlier + Time::Real())) + " s: "; }

  // Nobody knows how far wild players come.
  bool PlaysToWin() const { return wishes.wild < 0; }
  bool IsOver() const {
    // With from 1 and levels 1, the play ends when level 2 is open. For wild players the same
    // number means minutes, so 3 gives 180 seconds over all starts.
    return PlaysToWin() ? level >= wishes.from + wishes.levels : earlier + Time::Real() > wishes.levels * 60;
  }

  bool IsStuck() {
    // Even a game that keeps offering moves counts as stuck after 8000 seconds on one level.
    if (PlaysToWin() && Time::Real() > levelBegan + 8000) return true;
    // The mark moves on while a cover is open or the game offers a move, but the question is asked
    // only when the mark is over five seconds old.
    if (Time::Real() > lastChoice + 5 && (Cover::IsOpen() || game.CanGoOn())) lastChoice = Time::Real();
    return Time::Real() > lastChoice + 60;
  }

  void Act() {
    // About a third of a wild player's turns go to random deeds. The others play on, so that he
    // still gets to new screens.
    if (wishes.wild >= 0 && chance() % 3 == 0) return game.ActWildly(chance);
    if (wishes.tour.empty()) return game.GoOn();
    tour.GoOn();
  }

  void GiveLevelUp() {
    std::cout << Now() << "level " << level << " is too hard"
              << "\n";
    // The count starts anew here, or the next turn would give up again at once.
    lossesBefore = game.Losses();
    StartAgain();
    game.SkipTo(level + 1);
  }

  // Nothing may be lost with the process, and nothing given again.
  void StartAgain() {
    // A game still starting up has no belongings to compare yet, so it is left alone.
    if (!Player::IsReady()) return;
    fullDisk.reset();
    // Saved after the disk has its room back and before the kill, so that what is compared below
    // had its chance to be stored.
    Preferences::Save();
    earlier += Time::Real();
    levelBegan = lastChoice = 0;
    const std::string before = Player::Belongings();
    // A kept level result or an open delivery may rightly change the belongings after the start.
    // This must be asked before the kill, and then no difference is reported.
    const bool isGainDue = LevelResult::IsKept() || Service<Store>::As<LocalStore>()->OpenRequests("Deliver") > 0;
    game.KillAndRestart();
    game.RunUntil(&Player::IsReady, 120);
    if (isGainDue || Player::Belongings() == before) return;
    std::cout << Now() << "the game was killed, and\n  " << before << "\nbecame\n  " << Player::Belongings() << "\n";
    hasFailed = true;
  }

  void Look() {
    for (const Log::Line& line : Log::Lines()) {
      // A service that fails may say so.
      if (line.kind != LogKind::Exception && (phone || line.kind != LogKind::Error)) continue;
      if (fullDisk && line.text.starts_with("The preferences could not be ")) continue;
      // Who taps anywhere buys a second thing before the store has answered.
      if (!PlaysToWin() && line.text.starts_with("BillingManager is still processing")) continue;
      // On an iPhone he also has the store restore what he owns.
      if (!PlaysToWin() && Platform::IsIos() && line.text.starts_with("Item already awarded")) continue;
      std::cout << Now() << line.text << "\n" << line.stack << "\n";
      hasFailed = true;
    }
    // Look runs after every act, so lines left here would be reported again.
    Log::Clear();
    if (const std::string faults = phone ? phone->TakeFaults() : ""; !faults.empty()) {
      std::cout << Now() << faults << game.Situation() << "\n";
      hasFailed = true;
    }
    if (wishes.triesTexts) TryTexts();
    if (std::exchange(level, HighestLevel()) != level) {
      // Time and losses are counted per level, so both begin again with a new one.
      levelBegan = Time::Real();
      lossesBefore = game.Losses();
      std::cout << Now() << "level " << level << " is open"
                << "\n";
    }
    const int second = static_cast<int>(Time::Real());
    // Several looks fall within one second; exchange tells whether this second already has its
    // picture.
    if (wishes.pictures.empty() || std::exchange(lastPicture, second) == second) return;
    game.SavePicture(wishes.pictures + "/second-" + std::to_string(second) + ".png");
  }

  void LookForFeatures() {
    for (const std::string& name : features.Look()) std::cout << Now() << "met " << name << "\n";
  }

  void TryTexts() {
    for (const std::string& fault : texts.Look()) {
      std::cout << Now() << fault << "\n";
      hasFailed = true;
    }
  }

  const Wishes& wishes;
  SlowServices* phone;  // none when all services answer well
  // Declared before the tour, which keeps a reference to it and must be built later and destroyed
  // earlier.
  Player game;
  std::optional<FullDisk> fullDisk;
  Tour tour;
  TextWatch texts;
  Features features;
  std::mt19937 chance;
  bool hasFailed = false;
  // With -1 for the last picture, second 0 gets one too.
  int level = 0, lastPicture = -1, lossesBefore = 0;
  double earlier = 0;  // played before the last start
  // Both are readings of Time::Real, valid only until the next start.
  double levelBegan = 0, lastChoice = 0;
};

}  // namespace

int main(int count, char** words) {
  std::cout << std::unitbuf;  // so that a long play tells at once how it goes
  if (count == 2 && std::string_view(words[1]) == "--help") {
    std::cout << help;
    return 0;
  }
  Wishes wishes;
  try {
    wishes = Read(count, words);
  } catch (const std::logic_error&) {
    std::cerr << help;
    return 2;
  }
  // The same wishes always lead to the same journey, and no start is like the one before.
  auto seed = static_cast<uint32_t>(1000 * (wishes.wild + 1));
  Spectator spectator;
  std::optional<SlowServices> phone;
  if (wishes.slow) phone.emplace(*wishes.slow);
  // The hook refers to main's own variables, even in copies of the setup, so these must live until
  // the play is over. The seed it raises is common to all starts.
  wishes.setup.prepare = [&] {
    ChoosePhone(wishes.phone);
    if (phone) phone->Begin();
    if (wishes.drawsAlways) spectator.Watch();
    Random::Seed(seed++);
    Platform::Profile().systemLanguage = wishes.language;
  };
  try {
    for (const std::string& folder : {wishes.pictures, wishes.tour}) {
      if (!folder.empty()) std::filesystem::create_directories(folder);
    }
    if (wishes.phones) {
      // The two phones take the place of the journey, so wishes such as levels, weeks or a tour
      // have no effect with them.
      const std::string faults = TwoPhones(wishes.setup, *wishes.phones).LiveThroughMonth();
      std::cout << faults;
      return faults.empty() ? 0 : 1;
    }
    const bool wentWell = Journey(wishes, phone ? &*phone : nullptr).Play();
    if (wishes.drawsAlways) std::cout << spectator.Table();
    // 0 means that all went well, 1 that the play failed or threw, and 2 that the options weren't
    // understood.
    return wentWell ? 0 : 1;
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
