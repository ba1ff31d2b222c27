/*
 * Explores the game by treating buttons as doors and remembering what was first seen behind them.
 * A turn looks around, takes a picture if a path is new, then taps the least used button that may
 * still lead to something, or else scrolls a list, or else plays on. The door tapped last is the
 * link between two turns: TapNext sets it, and the next Look books new buttons behind it and
 * clears it.
 */
#include "Tour.h"

#include <algorithm>

#include "board/bubbles/Bubble.h"
#include "engine/picture/Screen.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/world/Scenes.h"
#include "map/QivLoading.h"
#include "play/gameplay/GameplayController.h"

namespace {

constexpr int mostTaps = 12, mostDrags = 8, patience = 16;

// These lead away from what isn't seen yet, or would change all later pictures.
constexpr std::string_view leftAlone[] = {"Play", "Go", "Close", "Okay", "Next", "Retry", "Later", "Not Now"};
// These are found anywhere in a path, so they shut out whole parts of a screen, while the words
// above must equal the path's last part.
constexpr std::string_view placesLeftAlone[] = {"Content.Levels",    ".Products.",          "Overlay.Widgets",
                                                "LanguageUIContent", "ColorBlindUIContent", "QivExitDialogUI",
                                                "DataDeleteUI",      "Aim-Selection"};

// "Row12" and "Row3" both become "Row", so that tapping one row counts for the whole list.
std::string WithoutNumbers(std::string text) {
  std::erase_if(text, [](char letter) { return letter >= '0' && letter <= '9'; });
  return text;
}

bool IsLeftAlone(const std::string& path) {
  // In a path without a dot, rfind gives npos, and adding 1 wraps to 0, so the whole path is
  // compared.
  return std::ranges::count(leftAlone, path.substr(path.rfind('.') + 1)) ||
         std::ranges::any_of(placesLeftAlone, [&](auto place) { return path.find(place) != std::string::npos; });
}

}  // namespace

void Tour::GoOn() {
  // Behind the curtain nothing is noted or tapped; the turn just lets a second pass.
  if (QivLoading::HasInstance() && !QivLoading::Instance()->IsSnowFlakeHidden()) return game.Run(1);
  const Buttons buttons = Look();
  if (!TapNext(buttons) && !Scroll()) PlayOn(buttons);
}

Tour::Buttons Tour::InReach() const {
  Buttons buttons;
  for (const auto& button : Scenes::FindAll<Button>()) {
    const std::string path = WithoutNumbers(button->gameObject->Path());
    // The first reachable object stands for all that share its path.
    if (!buttons.contains(path) && game.CanTap(*button->gameObject)) buttons[path] = button->gameObject;
  }
  return buttons;
}

Tour::Buttons Tour::Look() {
  std::string news;
  const auto note = [&](const std::string& path) {
    const bool isNew = seen.insert(path).second;
    // The first new path names the picture, even if many are new at once.
    if (isNew && news.empty()) news = path;
    return isNew;
  };
  const auto lookAround = [&] {
    Buttons buttons = InReach();
    for (const auto& [path, button] : buttons) {
      // The path must be noted first, for it counts as seen even when no tap has led to it.
      if (note(path) && !lastDoor.empty()) doors[lastDoor].behind.insert(path);
    }
    for (const auto& words : Scenes::FindAll<RichText>()) note(WithoutNumbers(words->gameObject->Path()));
    return buttons;
  };
  Buttons buttons = lookAround();
  if (!news.empty()) {
    game.Run(0.6);  // until it has grown
    // The second look also finds buttons that came up during the wait. They still belong to the
    // last door, which is cleared only afterwards.
    buttons = lookAround();
    TakePicture(news);
  }
  lastDoor.clear();
  return buttons;
}

void Tour::TakePicture(const std::string& name) {
  // The seventh picture gives 1007, and without its first digit 007, so that the files sort in the
  // order they were taken.
  game.SavePicture(folder + "/" + std::to_string(1000 + ++pictures).substr(1) + " " + name + ".png");
}

bool Tour::IsWorthATap(const std::string& path) const {
  if (IsLeftAlone(path)) return false;
  const auto door = doors.find(path);
  if (door == doors.end()) return true;
  // A tapped door stays worth a tap while an untapped button is known somewhere behind it. The
  // recursion ends because a path is put behind a door only when first seen, and a door was seen
  // before it was tapped, so no chain leads back to itself.
  return door->second.taps < mostTaps &&
         std::ranges::any_of(door->second.behind, [this](const std::string& next) { return IsWorthATap(next); });
}

bool Tour::TapNext(const Buttons& buttons) {
  const Buttons::value_type* next = nullptr;
  // Asking with [] would create a door, and IsWorthATap would then take the button for one already
  // tapped with nothing behind it.
  const auto taps = [this](const std::string& path) { return doors.contains(path) ? doors.at(path).taps : 0; };
  const bool isOpening = Player::IsLevelRunning() && !GameplayController::Instance()->canPause;
  for (const auto& button : buttons) {
    if (isOpening && button.first.find(".HUD.") != std::string::npos) continue;  // it doesn't answer yet
    if (IsWorthATap(button.first) && (!next || taps(button.first) < taps(next->first))) next = &button;
  }
  if (!next) return false;
  lastDoor = next->first;
  doors[lastDoor].taps++;
  game.Tap(*next->second);
  game.Run(1);
  return true;
}

bool Tour::Scroll() {
  for (const auto& list : Scenes::FindAll<ScrollView>()) {
    const std::string path = WithoutNumbers(list->gameObject->Path());
    if (!list->vertical || drags[path] >= mostDrags || !game.CanTap(*list->gameObject)) continue;
    const float before = list->VerticalPosition();
    const Vector2 middle(static_cast<float>(Screen::Width()) / 2, static_cast<float>(Screen::Height()) / 2);
    // On a screen 1280 high the middle is 640, so the finger moves from 448 to 832.
    game.Drag(middle - Vector2(0, middle.y * 0.3f), middle + Vector2(0, middle.y * 0.3f), 0.6);
    game.Run(1);
    drags[path]++;
    // The list may be gone after the drag, or may not have moved. Either way its count jumps to
    // the limit, so it isn't tried again.
    if (!list || std::abs(list->VerticalPosition() - before) < 0.01f) {
      drags[path] = mostDrags;
    } else {
      TakePicture(path);
    }
    return true;
  }
  return false;
}

void Tour::PlayOn(const Buttons& buttons) {
  const bool canShoot = Player::IsLevelRunning() && GameplayController::Instance()->IsGameTouchable();
  // A level is lost by its last shot, so that one must be in the launcher.
  if (canShoot && game.Losses() == 0 && GameplayController::Instance()->_loadedBubble &&
      GameplayController::Instance()->remainBubbleShoot > 0)
    GameplayController::Instance()->remainBubbleShoot = 0;
  // Only unchanged buttons in turns without a shot count as idle. Any change starts again at 0,
  // and back is pressed at 16, 32 and so on.
  idleTurns = !canShoot && !buttons.empty() && buttons == lastButtons ? idleTurns + 1 : 0;
  lastButtons = buttons;
  // The tour comes to screens that nobody meets on the way to the next level.
  if (idleTurns > 0 && idleTurns % patience == 0) game.PressBack();
  game.GoOn();
}
