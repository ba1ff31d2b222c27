// Components that do nothing. Developers' scenes may name them, and must still load.
#include "core/QivSingleton.h"

// NOLINTBEGIN(bugprone-macro-parentheses): names of classes take none
#define MARKER(Type, Base)                \
  class Type : public Base {              \
   public:                                \
    static void Describe(Members<Type>&); \
  };                                      \
  COMPONENT(Type, Component) {}
// NOLINTEND(bugprone-macro-parentheses)

MARKER(DebugConsoleManager, Component)
MARKER(EditoVerifyBirdCounting, Component)
MARKER(EditoValidateLevelDuplicates, Component)
MARKER(CheckRepeatingLevels, Component)
MARKER(EditorVerifyBigBird, Component)
MARKER(EditorVerifyCircularLevel, Component)
MARKER(EditoErrorCheck, Component)
MARKER(EditoLevelsDifficultyFixer, Component)
MARKER(EditorLoader, Component)
MARKER(SpriteLoaderEditor, Component)
MARKER(TestLinkFriends, Component)
MARKER(TestLogin, QivSingletonSafe<TestLogin>)
MARKER(EditoThemeTester, QivSingletonSafe<EditoThemeTester>)
