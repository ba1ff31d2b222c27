#include <filesystem>
#include <iostream>
#include <map>
#include <random>

#include "Player.h"
#include "config/LevelPlayerPrefs.h"
#include "engine/app/Platform.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/world/Time.h"

namespace {

constexpr const char* help =
    "Plays the game by its screens, without a window.\n"
    "  --levels NUMBER    until so many are won; 1 unless told otherwise\n"
    "  --wild SEED        taps anywhere in between, and plays so many minutes instead\n"
    "  --language German  of the player's device\n"
    "  --size 720x1280    of the screen\n"
    "  --data FOLDER      what the player's device keeps\n"
    "  --pictures FOLDER  takes a picture every second\n";

struct Wishes {
  Driver::Setup setup;
  int levels = 1;
  int wild = -1;
  std::string pictures, language = "English";
};

Wishes Read(int count, char** words) {
  Wishes wishes;
  const std::map<std::string, std::function<void(const std::string&)>> options{
      {"--levels", [&](const std::string& value) { wishes.levels = std::stoi(value); }},
      {"--wild", [&](const std::string& value) { wishes.wild = std::stoi(value); }},
      {"--size",
       [&](const std::string& value) {
         wishes.setup.width = std::stoi(value);
         wishes.setup.height = std::stoi(value.substr(value.find('x') + 1));
       }},
      {"--data", [&](const std::string& value) { wishes.setup.data = value; }},
      {"--language", [&](const std::string& value) { wishes.language = value; }},
      {"--pictures", [&](const std::string& value) { wishes.pictures = value; }}};
  for (int i = 1; i < count; i += 2) {
    if (i + 1 == count) throw std::invalid_argument("a value is missing");
    options.at(words[i])(words[i + 1]);
  }
  return wishes;
}

int HighestLevel() { return LevelPlayerPrefs::HasInstance() ? LevelPlayerPrefs::GetMaxUnlockedLevel() : 1; }

class Journey {
 public:
  explicit Journey(const Wishes& wanted) : wishes(wanted), game(wanted.setup) {}

  // Whether nothing failed on the way.
  bool Play() {
    std::mt19937 chance(static_cast<uint32_t>(wishes.wild));
    const double end = wishes.levels * 60;
    double levelBegan = 0, lastChoice = 0;
    for (int level = 0; wishes.wild >= 0 || level <= wishes.levels;) {
      if (wishes.wild >= 0 && Time::Real() > end) break;
      if (game.CanGoOn()) {
        lastChoice = Time::Real();
      } else if (Time::Real() > lastChoice + 60) {
        std::cout << "Nothing can be tapped any more: " << game.Situation() << "\n";
        return false;
      }
      if (wishes.wild < 0 && Time::Real() > levelBegan + 400) {
        std::cout << "The game doesn't go on: " << game.Situation() << "\n";
        return false;
      }
      if (wishes.wild < 0 || chance() % 3 > 0) {
        game.GoOn();
      } else {
        game.ActWildly(chance);
      }
      Look();
      if (HighestLevel() == level) continue;
      level = HighestLevel();
      levelBegan = Time::Real();
      std::cout << static_cast<int>(Time::Real()) << " s: level " << level << " is open" << std::endl;
    }
    return !hasFailed;
  }

 private:
  void Look() {
    for (const Log::Line& line : Log::Lines()) {
      if (line.kind != LogKind::Exception) continue;
      std::cout << static_cast<int>(Time::Real()) << " s: " << line.text << "\n" << line.stack << std::endl;
      hasFailed = true;
    }
    Log::Clear();
    const int second = static_cast<int>(Time::Real());
    if (wishes.pictures.empty() || std::exchange(lastPicture, second) == second) return;
    game.SavePicture(wishes.pictures + "/second-" + std::to_string(second) + ".png");
  }

  const Wishes& wishes;
  Player game;
  bool hasFailed = false;
  int lastPicture = -1;
};

}  // namespace

int main(int count, char** words) {
  Wishes wishes;
  try {
    wishes = Read(count, words);
  } catch (const std::logic_error&) {
    std::cerr << help;
    return 2;
  }
  // The same wishes always lead to the same journey.
  wishes.setup.prepare = [&] {
    Random::Seed(static_cast<uint32_t>(wishes.wild + 1));
    Platform::Profile().systemLanguage = wishes.language;
  };
  if (!wishes.pictures.empty()) std::filesystem::create_directories(wishes.pictures);
  return Journey(wishes).Play() ? 0 : 1;
}
