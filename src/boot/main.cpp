/*
 * Turns the command line into `Wishes`, fits these to the machine and plays the game with them, in
 * a window or unseen. Reading comes first and touches nothing outside, so a mistyped option ends
 * the program before any folder is made. `Play` then starts the app, hands over messages and the
 * first scene, runs until the end and begins anew if the game asked for a restart. Errors travel
 * as exceptions up to `main`, which turns them into exit codes.
 */
#include <sys/stat.h>

#include <climits>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <map>
#include <optional>
#include <string>

#include "config/GlobalData.h"
#include "core/Constants.h"
#include "engine/app/App.h"
#include "engine/app/Window.h"
#include "engine/picture/Screen.h"
#include "engine/world/Scenes.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "services/Services.h"
#include "services/notifications/LocalNotificationCenter.h"
#include "services/notifications/LocalPushMessages.h"

namespace {

// Written by hand beside the options in `Read`, so a new option has to be added in both places.
constexpr const char* help =
    "Plays Blossara.\n"
    "  --headless         without a window, as fast as it goes, with a picture of each second\n"
    "  --seconds NUMBER   ends after so many; 10 where there is no window\n"
    "  --pictures FOLDER  where the pictures go\n"
    "  --size 720x1280    of the picture, in pixels\n"
    "  --data FOLDER      what the player's device keeps; without a window nothing is kept unless one is named\n"
    "  --shared FOLDER    the servers' own: games that name the same one meet there\n"
    "  --level NUMBER     goes from the title straight into this level\n"
    "  --push KEY=TEXT    sends the game a push message, such as \"reward=Inventory: 3 BOMB\"\n"
    "  --tapped NUMBER    starts as by a tap on this notification; the terminal tells the numbers\n"
    "  --log              shows every line of the log, not only the errors\n"
    "  --help             shows this\n";

// Zero seconds, level 0 and an empty `tapped` each mean that the option was not given.
struct Wishes {
  AppOptions app;
  double seconds = 0;
  std::string pictures = "pictures";
  int level = 0;
  PushMessages::Data push;
  std::optional<int> tapped;
  bool showsWholeLog = false;
  bool wantsHelp = false;
};

// An empty `XDG_DATA_HOME` counts as unset. With `HOME` at /home/player the result is
// /home/player/.local/share/blossara; without either variable it lies below the working folder.
std::string UsualDataFolder() {
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::string(data) + "/blossara";
  const char* home = std::getenv("HOME");
  return std::string(home ? home : ".") + "/.local/share/blossara";
}

double ReadNumber(const std::string& text) {
  char* end = nullptr;
  const double number = std::strtod(text.c_str(), &end);
  // `end` must stand at the end of the text, so "5s" is refused. Empty text reads as 0 and fails
  // the range, and the negated test also turns away "nan", which no comparison would accept.
  if (*end || !(number > 0 && number < 1e9)) throw std::invalid_argument("needs a number above 0");
  return number;
}

int ReadWhole(const std::string& text, int highest) {
  // Text that is no number becomes 0, which the range check below refuses with the same message.
  const int number = ParseWhole<int>(text).value_or(0);
  if (number < 1 || number > highest) {
    throw std::invalid_argument("needs a whole number from 1 to " + std::to_string(highest));
  }
  return number;
}

void ReadSize(const std::string& text, AppOptions& app) {
  const size_t cross = text.find('x');
  app.width = ParseWhole<int>(text.substr(0, cross)).value_or(0);
  // Without an x, or with nothing after it as in "720x", the height becomes 0 and fails the check
  // below.
  app.height = cross == std::string::npos ? 0 : ParseWhole<int>(text.substr(cross + 1)).value_or(0);
  if (std::min(app.width, app.height) < 16 || std::max(app.width, app.height) > 8000) {
    throw std::invalid_argument("needs width and height from 16 to 8000, such as 720x1280");
  }
}

std::pair<std::string, std::string> ReadPair(const std::string& text) {
  // Only the first sign splits: "reward=a=b" gives the key "reward" and the text "a=b".
  const size_t sign = text.find('=');
  if (sign == std::string::npos) throw std::invalid_argument("needs KEY=TEXT");
  return {text.substr(0, sign), text.substr(sign + 1)};
}

// Throws what is wrong when a word is not understood.
Wishes Read(int count, char** words) {
  Wishes wishes;
  wishes.app.window = true;
  wishes.app.title = "Blossara";
  // The functions write straight into `wishes` by reference. An option given twice keeps the later
  // value, except `--push`, which adds a message each time.
  const std::map<std::string, std::function<void(const std::string&)>> withValue{
      {"--seconds", [&](const std::string& value) { wishes.seconds = ReadNumber(value); }},
      {"--pictures", [&](const std::string& value) { wishes.pictures = value; }},
      {"--size", [&](const std::string& value) { ReadSize(value, wishes.app); }},
      {"--data", [&](const std::string& value) { wishes.app.dataFolder = value; }},
      {"--shared", [&](const std::string& value) { wishes.app.sharedFolder = value; }},
      {"--level", [&](const std::string& value) { wishes.level = ReadWhole(value, MapFlow::MAXLEVEL); }},
      {"--push", [&](const std::string& value) { wishes.push.push_back(ReadPair(value)); }},
      {"--tapped", [&](const std::string& value) { wishes.tapped = ReadWhole(value, INT_MAX); }}};
  for (int i = 1; i < count; i++) {
    const std::string option = words[i];
    if (option == "--headless") {
      wishes.app.window = false;
    } else if (option == "--log") {
      wishes.showsWholeLog = true;
    } else if (option == "--help" || option == "-h") {
      wishes.wantsHelp = true;
    } else {
      try {
        if (!withValue.contains(option)) throw std::invalid_argument("is no option; --help names them");
        // Steps on to the value, which the loop then does not read as an option. An option that
        // ends the line has none.
        if (++i == count) throw std::invalid_argument("needs a value");
        withValue.at(option)(words[i]);
      } catch (const std::invalid_argument& error) {
        // Puts the option in front of the reason, as in "--push needs KEY=TEXT".
        throw std::invalid_argument(option + " " + error.what());
      }
    }
  }
  return wishes;
}

Task<> EnterLevel(int level) {
  // The menu scene is there before the loader has finished its fade, so the wait also covers the
  // loader's object.
  co_await Until([] { return Constants::Levels::IsMenu() && !Scenes::FindObject("Loader"); });
  GlobalData::Level = level;
  MapGameSceneTransitioner::Instance()->ForceLoadGameScene();
}

void ShowIfError(const Log::Line& line) {
  if (line.kind == LogKind::Error) std::cerr << "error: " << line.text << "\n";
  if (line.kind == LogKind::Exception) std::cerr << "exception: " << line.text << "\n";
}

void MakeFolder(const std::string& folder) {
  // With an error code the call does not throw, so the message can name the folder. A folder that
  // already exists is no error, and an empty name is skipped.
  std::error_code error;
  if (!folder.empty()) std::filesystem::create_directories(folder, error);
  if (error) throw std::runtime_error("The folder " + folder + " cannot be made: " + error.message());
}

// Without a window the clock is a false one, which must not get into the player's own save.
void StartApp(const Wishes& wishes) {
  AppOptions options = wishes.app;
  Log::EchoToConsole(wishes.showsWholeLog);
  // Only when the log is not echoed, or errors would appear twice.
  if (!wishes.showsWholeLog) Log::Written().Add(&ShowIfError);
  if (options.window && options.dataFolder.empty()) options.dataFolder = UsualDataFolder();
  options.handDriven = !options.window;  // nobody waits for the clock
  App::Start(options);
  if (!options.window || App::HasWindow()) return;
  // The app has already started, so it is shut down before the exception leaves.
  App::Quit();
  throw std::runtime_error("The window cannot be opened; --log says why.");
}

void Begin(const Wishes& wishes) {
  // Messages and the tapped notification are in place before the first scene loads, so the game
  // finds them from its start.
  if (!wishes.push.empty()) Service<PushMessages>::As<LocalPushMessages>()->Send(wishes.push);
  Service<NotificationCenter>::As<LocalNotificationCenter>()->openedBy = wishes.tapped;
  Scenes::Load(0);
  if (wishes.level > 0) StartFreeTask(EnterLevel(wishes.level));
}

void PlayUnseen(const Wishes& wishes) {
  // Rounded up to whole seconds of 60 steps: 2.2 gives 3 seconds, 180 steps and three pictures. A
  // wish to quit is noticed only between seconds.
  const int seconds = wishes.seconds > 0 ? static_cast<int>(std::ceil(wishes.seconds)) : 10;
  for (int second = 1; second <= seconds && !App::WantsToQuit(); second++) {
    for (int step = 0; step < 60; step++) App::Step();
    Screen::SavePng(wishes.pictures + "/second-" + std::to_string(second) + ".png");
  }
  std::cout << "Pictures of what would have been seen are in " << wishes.pictures << "\n";
}

// What is wrong with this machine is said before the game starts.
void FitToMachine(Wishes& wishes) {
  wishes.app = App::WithContent(wishes.app);
  if (wishes.app.window && !engine::Window::HasDisplay()) {
    std::cout << "There is no display to open a window on, so the game plays unseen.\n";
    // Changed before the folders are made, so the one for pictures exists too, and kept in
    // `wishes`, so a restart stays unseen as well.
    wishes.app.window = false;
  }
  MakeFolder(wishes.app.dataFolder);
  MakeFolder(wishes.app.sharedFolder);
  if (!wishes.app.window) MakeFolder(wishes.pictures);
}

void Play(const Wishes& wishes) {
  StartApp(wishes);
  Begin(wishes);
  if (!wishes.app.window) {
    PlayUnseen(wishes);
  } else {
    App::Run(wishes.seconds);
  }
  // Asked before `Quit` takes the app down. The new round gets the same wishes, so messages are
  // sent and the level is entered again.
  const bool again = App::WantsToRestart();
  App::Quit();
  if (again) Play(wishes);
}

}  // namespace

int main(int count, char** words) {
  // Has to come before anything is written: a file asked for with 0666 gets 0600, a folder with
  // 0777 gets 0700.
  umask(077);  // what a player saves is for nobody else on this machine
  Wishes wishes;
  try {
    wishes = Read(count, words);
  } catch (const std::invalid_argument& error) {
    std::cerr << error.what() << "\n";
    // 2 stands for a command line that was not understood, 1 for a failure while preparing or
    // playing.
    return 2;
  }
  // Looked at after the whole line is read, so a wrong option next to `--help` is still an error.
  if (wishes.wantsHelp) {
    std::cout << help;
    return 0;
  }
  try {
    FitToMachine(wishes);
    Play(wishes);
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
