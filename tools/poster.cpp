// Writes the title, the map and a level side by side into one PNG file.
#include <iostream>

#include "Player.h"
#include "engine/picture/Screen.h"
#include "engine/storage/Files.h"
#include "play/gameplay/GameplayController.h"

// Drives the game from its title to the map and on into a running level and captures the screen at
// each stop, so the order of the calls to take decides which picture stands in which column.
int main(int count, char** words) {
  if (count != 2 || words[1][0] == '-') {
    std::cerr << "poster FILE.png\n";
    return 2;
  }
  constexpr int width = 360, height = 640, gap = 12, level = 44;
  Player game({.width = width, .height = height});
  const Ref<Texture> poster =
      new Texture(3 * width + 2 * gap, height, std::vector<uint8_t>((3 * width + 2 * gap) * height * 4));
  int column = 0;
  // The column counts up with each call, so the pictures begin at x 0, 372 and 744 and the gaps
  // keep their zeros.
  const auto take = [&] {
    game.Run(3);
    poster->SetPixels(column++ * (width + gap), 0, width, height, Screen::Capture()->Pixels());
  };
  game.WaitForTitle();
  take();
  game.SkipTo(level);
  game.Run(5);
  game.OpenMap(level);
  game.CloseGreetings();
  take();
  game.PlayUntil([] { return Player::IsLevelRunning() && GameplayController::Instance()->IsGameTouchable(); }, 120);
  take();
  Files::Write(std::filesystem::absolute(words[1]), poster->EncodePng());
}
