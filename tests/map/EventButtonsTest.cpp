/*
 * Exercises the columns of event buttons at the sides of the map. A small button class whose end
 * time the tests can move at will is put on copies of the bundled button object and entered in the
 * map's button handler. The tests then let game time pass, tap, or come back from a level, and
 * read the handler's counts and the objects' parents to see which buttons show and where. The
 * handler is reached through the instance of the running game, so a map must be open before a
 * button is added.
 */
#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "config/LevelPlayerPrefs.h"
#include "config/QivFireConfig.h"
#include "engine/assets/Bundle.h"
#include "events/timed/TimedEventButton.h"
#include "map/hud/MapEventButtonHandler.h"
#include "ui/images/GrayoutExt.h"
#include "ui/texts/QivText.h"

// Runs as long as the clock is before its end time, so a test starts or stops the event by
// assigning that one field. Opening does nothing but count, which shows whether a tap got through.
class TrialEventButton : public TimedEventButton {
 public:
  static void Describe(Members<TrialEventButton>& members);

  DateTime end;
  int firstLevel = 0, opened = 0;

 private:
  bool IsLive() const override { return DateTime::UtcNow() < end; }
  std::optional<TimeSpan> TimeLeft() const override { return end - DateTime::UtcNow(); }
  int FirstLevel() const override { return firstLevel; }
  void Open() override { opened++; }
};

COMPONENT(TrialEventButton, TimedEventButton) {}

namespace {

class EventButtonsTest : public testing::Test {
 protected:
  static MapEventButtonHandler& Handler() { return *MapEventButtonHandler::Instance(); }

  // Of an event that goes on for so many minutes.
  static Ref<TrialEventButton> Add(EventButtonType side, double minutes) {
    const auto column = side == EventButtonType::Left ? Handler().leftRowBtnsParent : Handler().rightRowBtnsParent;
    GameObject* object = GameObject::Copy(*Bundle::Open("map")->Get<GameObject>("EventButton"), column.Get());
    // The object stays inactive while the component is added and filled in, so whatever runs on
    // activation finds the side and the end time set and the button already in the handler's list.
    object->SetActive(false);
    auto* button = object->Add<TrialEventButton>();
    button->eventButtonType = side;
    button->end = DateTime::UtcNow().AddMinutes(minutes);
    Handler().allButtons.push_back(button);
    object->SetActive(true);
    return button;
  }
};

TEST_F(EventButtonsTest, AButtonIsThereExactlyWhileItsEventRuns) {
  PlayedMap game;
  game.OpenMap(12);
  const int left = Handler().LeftBtnCount();  // the royalty pass
  // Zero minutes puts the end at the moment of creation, so the event is over at once and the
  // button is inactive although Add has just activated it.
  const auto button = Add(EventButtonType::Left, 0);
  EXPECT_FALSE(button->gameObject->IsActive());
  button->end = DateTime::UtcNow().AddMinutes(90);
  game.Run(1.5);
  EXPECT_EQ(Handler().LeftBtnCount(), left + 1);
  // After 1.5 of the 90 minutes' seconds the timer stands near 01:29:58; leaving out the last
  // digit allows for a second more or less.
  EXPECT_TRUE(button->timerText->Get().starts_with("01:29:5"));
  game.Tap(*button->gameObject);
  game.Run(1);
  button->end = DateTime::UtcNow();
  // The event ends without any game time passing, so the tap itself has to notice it: the count
  // stays at 1 from the earlier tap and the button goes away.
  game.Tap(*button->gameObject);  // before its next tick
  EXPECT_EQ(button->opened, 1);
  EXPECT_FALSE(button->gameObject->IsActive());
  EXPECT_EQ(Handler().LeftBtnCount(), left);
}

TEST_F(EventButtonsTest, AColumnThatFillsUpMakesRoom) {
  PlayedMap game;
  game.OpenMap(12);
  const int left = Handler().LeftBtnCount();  // the royalty pass
  const auto mover = Add(EventButtonType::Right, 60);
  // Names the button that may change sides. With it the right column holds one added button, and
  // the loop below makes it three.
  Handler().darkTowerBtn = mover->gameObject;
  for (int i = 0; i < 2; i++) Add(EventButtonType::Right, 60);
  EXPECT_TRUE(game.Find("Right/Sale")->IsActive());
  // The fourth added button is the one that makes the sale give way; the fifth still fits without
  // moving anything to the left.
  Add(EventButtonType::Right, 60);
  EXPECT_FALSE(game.Find("Right/Sale")->IsActive());
  Add(EventButtonType::Right, 60);
  EXPECT_EQ(Handler().LeftBtnCount(), left);
  // Six do not fit: the chosen one moves over, which leaves five on the right and one more on the
  // left.
  const auto sixth = Add(EventButtonType::Right, 60);
  game.Run(2);
  EXPECT_EQ(Handler().LeftBtnCount(), left + 1);
  EXPECT_EQ(Handler().RightBtnCount(), 5);
  EXPECT_EQ(mover->gameObject->Parent()->Name(), "Left");
  // With the sixth over, four remain on the right. Once the player is back from a level the moved
  // button has returned, and 4 + 1 gives five again.
  sixth->end = DateTime::UtcNow();
  game.Run(2);
  game.ComeBackFrom(11);
  EXPECT_EQ(Handler().RightBtnCount(), 5);
  EXPECT_EQ(mover->gameObject->Parent()->Name(), "Right");
}

TEST_F(EventButtonsTest, OnlyTheEventThatUnlocksNextShowsGreyedOut) {
  PlayedMap game;
  game.WaitForTitle();
  // Switched on before the map opens, as the buttons are judged there, and switched off again at
  // the end of the test.
  RemoteSetting<bool>("can_show_locked_btn", true);
  game.OpenMap(35);
  game.Run(2);
  EXPECT_TRUE(game.Get<GrayoutExt>("Right/Wager")->IsSet());
  EXPECT_TRUE(game.Find("Right/Wager")->IsActive());
  EXPECT_FALSE(game.Find("Left/Love Tale")->IsActive());
  // Raising the reached level from 35 to 42 while the map is open passes the greyed-out place on
  // from one event to the next.
  LevelPlayerPrefs::SetMaxUnlockedLevel(42);
  game.Run(3);
  EXPECT_FALSE(game.Find("Right/Wager")->IsActive());
  EXPECT_TRUE(game.Find("Right/Bonanza")->IsActive());
  RemoteSetting<bool>("can_show_locked_btn", false);
}

TEST_F(EventButtonsTest, AFingerReachesEveryButtonAndTabOfAFullMap) {
  for (const auto& [width, height] : {std::pair{960, 1280}, {720, 1280}, {720, 1680}}) {
    PlayedMap game({.width = width, .height = height});
    game.OpenMap(12);
    List<Ref<GameObject>> buttons = {game.Find("Guides/Play"), game.Find("Guides/Settings")};
    for (GameObject* tab : game.Find("Bar/Tabs")->Children()) {
      tab->SetActive(true);
      buttons.push_back(tab);
    }
    // Twelve on each side make 24 buttons, and 99 minutes keep their events alive for the whole
    // check. Together with the activated tabs this is the tightest layout for each screen size.
    for (int i = 0; i < 12; i++) {
      for (const auto side : {EventButtonType::Left, EventButtonType::Right})
        buttons.push_back(Add(side, 99)->gameObject);
    }
    game.Run(2);
    for (const auto& button : buttons) EXPECT_TRUE(game.CanTap(*button)) << button->Name() << " at " << height;
  }
}

}  // namespace
