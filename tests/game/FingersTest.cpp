/*
 * Checks that hasty fingers get the same result as calm ones on many screens. Each screen has a
 * function that starts a game and one that opens the panel in it. After runs one way of tapping
 * and returns what was gained and which buttons can be reached, and ExpectSame compares two such
 * outcomes. The game is kept between runs as long as the back button leads to where it began, so
 * the runs share its state.
 */
#include <gtest/gtest.h>

#include <set>

#include "PlayedLevel.h"
#include "Player.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "economy/boosts/AddBubbles.h"
#include "economy/boosts/BoostDialogUI.h"
#include "economy/costumes/CostumePackManager.h"
#include "engine/culture/DeviceClock.h"
#include "engine/input/Touches.h"
#include "engine/ui/Button.h"
#include "engine/world/Scenes.h"
#include "popups/PopupCanvas.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"

namespace {

struct Screen {
  const char* name;
  std::shared_ptr<Driver> (*start)();
  void (*open)(Driver& game);
};

void MakeRich() { ItemManager::Instance()->AddGems(50000, ReasonLabel::Testing); }

std::shared_ptr<Driver> Map() {
  auto game = std::make_shared<Player>();
  game->OpenMap(40);
  game->CloseGreetings();
  MakeRich();
  ItemManager::Instance()->SpendLife(3);
  game->Run(1);
  return game;
}

std::shared_ptr<Driver> Level() {
  auto game =
      std::make_shared<PlayedLevel>(33, 7, Driver::Setup{.prepare = [] { LevelPlayerPrefs::SetMaxUnlockedLevel(33); }});
  MakeRich();
  game->Run(1);
  return game;
}

// The start function runs only when a new game is needed, but open runs before every finger. The
// name is also the test's name, so it must be unique and made of letters, digits or underscores.
const Screen screens[] = {
    {"Map", Map, [](Driver&) {}},
    {"PlayDialog", Map, [](Driver& game) { game.Tap("Guides/Play"); }},
    {"CoinShop", Map, [](Driver& game) { game.Tap("Tabs/Shop"); }},
    {"LifeShop", Map, [](Driver& game) { game.Tap("Counters/Lives"); }},
    {"BoostShop", Map, [](Driver&) { BoostDialogUI::Instance()->BoostButtonPressed(BoostType::Splash, nullptr); }},
    {"CostumeShop", Map, [](Driver&) { CostumePackManager::Instance()->ShowCostumeSelectionUI(); }},
    {"MapSettings", Map, [](Driver& game) { game.Tap("Guides/Settings"); }},
    {"LevelSettings", Level, [](Driver& game) { game.PressBack(); }},
    {"LevelBoostShop", Level, [](Driver& game) { game.Tap("Bar/Bomb"); }},
    {"LevelCoinShop", Level, [](Driver&) { PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP); }},
    {"TenShots", Level, [](Driver&) { GameplayController::Instance()->addTenBubbles->OnClick(); }},
    {"Continue", Level,
     [](Driver& game) {
       // The cast holds because this row is started by Level, which makes a PlayedLevel.
       static_cast<PlayedLevel&>(game).ShootLastShots();
       game.RunUntil([&] {
         const Ref<GameObject> buy = game.Find("ContinueUI[Off]/Panel/Buy");
         // The panel may not be there yet while the last shots run, so the reference is tested
         // before its use.
         return buy && buy->IsActiveInTree();
       });
     }},
};

// Every button that a finger reaches, with its place.
std::map<std::string, Vector2> Buttons(Driver& game) {
  std::map<std::string, Vector2> found;
  for (const auto& button : Scenes::FindAll<Button>()) {
    GameObject& object = *button->gameObject;
    const bool isTesters = object.Path().starts_with("Overlay");
    // Places are taken at this moment, so a button in a moving panel is recorded where it is now.
    if (!isTesters && game.CanTap(object)) found.emplace(object.Path(), game.PlaceOf(object));
  }
  return found;
}

struct Outcome {
  Player::Holdings holds;  // more than before
  std::set<std::string> screen;
  bool operator==(const Outcome&) const = default;
};

// Found by the test library by its name, so a failing test shows the screen's name and not the
// bytes of the struct.
void PrintTo(const Screen& screen, std::ostream* out) { *out << screen.name; }

std::ostream& operator<<(std::ostream& out, const Outcome& outcome) {
  for (const auto& [name, count] : outcome.holds) out << name << " " << count << "; ";
  for (const std::string& button : outcome.screen) out << "\n    " << button;
  return out;
}

std::set<std::string> Names(Driver& game) {
  std::set<std::string> names;
  for (const auto& [path, place] : Buttons(game)) names.insert(path);
  return names;
}

using Finger = std::function<void(Driver&)>;

class FingersTest : public testing::TestWithParam<Screen> {
 protected:
  // What comes of it once the finger has left.
  Outcome After(const Finger& finger) {
    // Started lazily, here or after a reset. The buttons seen now, before the panel opens, are
    // what HasGoneBack looks for later.
    if (!game) {
      game = GetParam().start();
      since = DeviceClock::UtcNow();
      below = Names(*game);
    }
    const auto before = Player::Holds(since);
    GetParam().open(*game);
    finger(*game);
    game->Run(2.5);
    Outcome outcome{Player::Holds(since), Names(*game)};
    // Turns holdings into gains, so runs in the same game can be compared though the player grows
    // richer or poorer: 50000 before and 49900 after count as -100.
    for (const auto& [name, count] : before) outcome.holds[name] -= count;
    // A game that cannot find its way back is dropped, and the next call starts another.
    if (!HasGoneBack()) game.reset();
    return outcome;
  }

  // The first visit may show more than later ones, so a difference counts when two new games show it, too.
  void ExpectSame(const Finger& finger, const Finger& other, const std::string& what) {
    // The cheap comparison in the shared game comes first. Only a difference costs two new games,
    // one for each finger, so that neither sees traces of the other.
    if (After(finger) == After(other)) return;
    game.reset();
    const Outcome result = After(finger);
    game.reset();
    EXPECT_EQ(result, After(other)) << what;
  }

  std::set<std::string> below;

 private:
  // Starting anew for each button would take minutes.
  bool HasGoneBack() {
    // Looks before each press, so a panel that has already closed gets none, and looks once more
    // after the third.
    for (int presses = 0; presses < 3; presses++) {
      if (Names(*game) == below) return true;
      game->PressBack();
      game->Run(1);
    }
    return Names(*game) == below;
  }

  std::shared_ptr<Driver> game;
  DateTime since;
};

TEST_P(FingersTest, ANervousTapAndASlowOneDoTheSame) {
  std::map<std::string, Vector2> buttons;
  After([&](Driver& game) {
    // Lets the panel come to rest first, so these are the places where the buttons stay.
    game.Run(1);
    buttons = Buttons(game);
  });
  // Those of the map have their own turn, and may be tapped while a panel moves.
  const bool isPanel = GetParam().name != std::string("Map");
  // Needs the After call above, which has filled the set of buttons below the panel.
  if (isPanel) std::erase_if(buttons, [this](const auto& button) { return below.contains(button.first); });
  ASSERT_FALSE(buttons.empty());
  const auto close = [](Driver& game) {
    game.Run(1);
    game.PressBack();
  };
  // What stays when the panel has closed did not move with it.
  auto moving = isPanel ? buttons : std::map<std::string, Vector2>();
  if (isPanel) {
    const std::set<std::string> left = After(close).screen;
    // Whatever can still be reached after closing belongs to the screen beneath and is not tapped
    // in motion.
    std::erase_if(moving, [&](const auto& button) { return left.contains(button.first); });
    EXPECT_FALSE(moving.empty());
  }
  // As many as a finger reaches before the panel rests.
  constexpr int atOnce = 6;
  for (auto next = moving.begin(); next != moving.end();) {
    std::vector<Vector2> places;
    // Takes the buttons in groups: 14 of them would make rounds of 6, 6 and 2. The outer loop has
    // no step of its own, as this one moves the iterator.
    for (; next != moving.end() && places.size() < atOnce; ++next) places.push_back(next->second);
    const auto tap = [&](Driver& game) {
      for (const Vector2 place : places) game.Tap(place);
    };
    const auto closeAndTap = [&](Driver& game) {
      close(game);
      tap(game);
    };
    // Compared with a finger that does nothing: taps on an opening panel must have no effect.
    ExpectSame(
        tap, [](Driver&) {}, "tapped while it opens");
    // Both sides close the panel, so only the taps that follow at once can make a difference.
    ExpectSame(closeAndTap, close, "tapped while it closes");
  }

  for (const auto& [path, place] : buttons) {
    // The second tap comes 0.2 seconds after the first, when the first may already have changed
    // the screen. It must still do no more than one long press.
    const auto twice = [at = place](Driver& game) {
      game.Run(1);
      game.Tap(at);
      game.Run(0.2);
      game.Tap(at);
    };
    const auto held = [at = place](Driver& game) {
      game.Run(1);
      Touches::Press(at);
      game.Run(1);
      Touches::Release();
    };
    ExpectSame(twice, held, path + " tapped twice, or held for a second");
  }
}

INSTANTIATE_TEST_SUITE_P(, FingersTest, testing::ValuesIn(screens),
                         [](const auto& screen) { return std::string(screen.param.name); });

}  // namespace
