#pragma once

#include "core/QivSingleton.h"

// The look of the level buttons in a world.
enum class LevelButtonTheme { Red_Button, Pink_Button, Cyan_Button, Green_Button, Purple_Button, Blue_Button };

// The views of the levels' backgrounds. They take turns from world to world, and the buttons on the map follow them.
class ViewManager : public QivSingletonSafe<ViewManager> {
 public:
  static void Describe(Members<ViewManager>& members);

  struct GameViewLoop {
    static void Describe(Members<GameViewLoop>& members);
    std::string name;
    LevelButtonTheme levelButton = LevelButtonTheme::Red_Button;
    std::string bgSprite_Top, bgSprite_Bottom, bgMusic;
  };

  List<GameViewLoop> gameViewsLoop;

  // Nothing in the game calls this yet.
  int Get_GameViewIndex(int level) const;
};
