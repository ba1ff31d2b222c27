/*
 * Plays shots on boards written as text and compares what is left. Build turns letters into
 * bubbles and makes the launcher ready, Settle puts a shot straight into a cell, while scene.Shoot
 * sends one from the launcher through the air, and Read turns the board back into text. Time
 * passes only as frames are stepped, so tests choose the moment at which they look: right after a
 * pop, while fruits still wait, or once all has fallen. Later tests hold prediction and landing
 * together and replay whole games.
 */
#include <gtest/gtest.h>

#include "LevelScene.h"
#include "board/bubbles/BubbleIds.h"
#include "config/GlobalData.h"
#include "engine/base/Random.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/world/Scenes.h"

namespace {

// A board as text: a line is a row from the ceiling down, a digit a colour. The ceiling is shifted to the right.
using Rows = std::vector<std::string>;

// One table serves both ways, IdOf and Read. 504 and 308 are whole identifiers and never equal a
// bubble's ID, so ice is read by its flag and a coin comes back as its colour, 3.
const std::map<char, int> kinds{{'i', BubbleIds::IRON},
                                {'s', BubbleIds::STONE},
                                {'f', 504},
                                {'$', 308},
                                {'t', BubbleIds::THUNDER},
                                {'b', BubbleIds::BOMB},
                                {'m', BubbleIds::MAGIC},
                                {'v', BubbleIds::THUNDER_VERTICAL},
                                {'p', BubbleIds::MUSHROOM},
                                {'B', BubbleIds::BIG_BIRD_BUBBLE_PARENT},
                                {'c', BubbleIds::BIG_BIRD_BUBBLE_CHILD}};

int IdOf(char letter) { return letter >= '1' && letter <= '9' ? letter - '0' : kinds.at(letter); }

class TurnTest : public testing::Test {
 protected:
  BubbleBoard& Build(const Rows& rows, int shots = 0) {
    GlobalData::Level = 16;
    BubbleBoard& board = scene.Empty();
    board.gameObject->SetPosition({-2.125f, scene.controller->topLimit(), 0});
    scene.pool->gameObject->SetPosition(board.gameObject->Position());
    for (size_t row = 0; row < rows.size(); row++) {
      for (size_t x = 0; x < rows[row].size(); x++) {
        if (rows[row][x] == ' ') continue;
        board.CreateBubbleAt(static_cast<int>(x), -static_cast<int>(row), IdOf(rows[row][x]));
      }
    }
    scene.Play(shots);
    LevelScene::Run(0.1);
    return board;
  }

  // A shot that has flown straight up into a cell.
  Ref<Bubble> Settle(BubbleBoard& board, int x, int y, int id) {
    const auto shot = scene.pool->GetBubbleFromPool();
    shot->SetBubbleColor(id, false, true);
    // Without a parent the position set next is one in the world.
    shot->gameObject->SetParent(nullptr);
    shot->gameObject->SetPosition(board.GetBubbleWorldPosition(x, y));
    // Points up, as the side from which a shot came decides where it settles.
    shot->velocity = {0, 0.27f};
    board.AddFlyingBubble(shot);
    return shot;
  }

  static Rows Read(const BubbleBoard& board) {
    Rows rows;
    for (const auto& bubble : board._bubbleList) {
      const auto row = static_cast<size_t>(-bubble->positionY), x = static_cast<size_t>(bubble->positionX);
      if (rows.size() <= row) rows.resize(row + 1);
      // Rows grow only to their last bubble, so expected texts have no blanks at the end.
      if (rows[row].size() <= x) rows[row].resize(x + 1, ' ');
      char letter = static_cast<char>('0' + bubble->ID);
      for (const auto& [kind, id] : kinds) {
        if (bubble->isFreezed ? kind == 'f' : id == bubble->ID) letter = kind;
      }
      rows[row][x] = letter;
    }
    return rows;
  }

  LevelScene scene;
};

TEST_F(TurnTest, AShotPopsItsClusterAndDropsWhatHangsOnIt) {
  struct Case {
    const char* name;
    Rows before;
    int x, y;
    char shot;
    Rows after;
  };
  // The bomb's shot is at (4, -4): its first ring in the row above is columns 4 and 5, the second
  // adds 3 and 6 there and 3 to 5 in row -2, so seven bubbles go. In the mushroom's case every 2
  // goes, even the two at the right edge, which don't touch the shot's cluster.
  const Case cases[] = {
      {"two of a colour stay", {"1  3"}, 1, 0, '1', {"11 3"}},
      {"three pop", {"11 3"}, 2, 0, '1', {"   3"}},
      {"what hung on them drops", {"11 3", " 24", " 5"}, 2, 0, '1', {"   3"}},
      {"what hangs on others, too, stays", {"11 3", "  24"}, 2, 0, '1', {"   3", "  24"}},
      {"ice parts a cluster", {"5f5"}, 3, 0, '5', {"5f55"}},
      {"a stone holds without the ceiling", {"11  3", " s2"}, 2, 0, '1', {"    3", " s2"}},
      {"iron at the ceiling holds nothing", {"i  11", "2"}, 5, 0, '1', {}},
      {"magic joins the first pair beside it", {"4 22"}, 1, 0, 'm', {"4"}},
      {"magic takes the colour of the last single one", {"4 2"}, 1, 0, 'm', {"422"}},
      {"magic pops a pair although a coin takes it along", {"$ 22 4"}, 1, 0, 'm', {"     4"}},
      {"a bomb takes two rings",
       {"1234567123", "1234567123", "1234567123", "1234567123"},
       4,
       -4,
       'b',
       {"1234567123", "1234567123", "123   7123", "123    123"}},
      {"a bomb leaves the whole of a big bird", {"11B1", "1cc1"}, 1, -2, 'b', {"  B1", " cc"}},
      {"thunder takes its row", {"1234", "12t4", "  5"}, 1, -2, '1', {"1234"}},
      {"thunder upwards takes its column", {"3214", "12v4"}, 2, -2, '1', {"32 4", "12 4", "  1"}},
      {"a mushroom takes the colour of the shot", {"1212", "1p12"}, 1, -2, '2', {"1 1", "1 1"}},
  };
  for (const Case& c : cases) {
    BubbleBoard& board = Build(c.before);
    Settle(board, c.x, c.y, IdOf(c.shot));
    // Enough for popped and loose bubbles to leave the list; their fall takes longer.
    LevelScene::Run(0.1);
    EXPECT_EQ(Read(board), c.after) << c.name;
  }
}

TEST_F(TurnTest, BoostsEatAndBurnTheirWay) {
  const Rows full{"1234123412", "3412341234", "1234123412", "3412341234"};
  BubbleBoard& board = Build(full, 5);
  scene.Shoot(90, BubbleIds::FIREBALL);
  LevelScene::Run(1);
  const Rows burnt = Read(board);
  // The board stands at x = -2.125, so column 5 of an unshifted row, at 5 * 0.425, lies at x = 0,
  // in the way of a shot straight up.
  EXPECT_EQ(burnt[1][5], ' ');
  EXPECT_EQ(burnt[3][5], ' ');
  EXPECT_EQ(burnt[3].substr(0, 4), "3412");

  BubbleBoard& next = Build(full, 5);
  scene.Shoot(90, BubbleIds::SNAKE);
  LevelScene::Run(1);
  EXPECT_LE(next._bubbleList.Count(), 40 - BubbleBoard::SNAKE_LENGTH);
}

TEST_F(TurnTest, AShotRightAfterAFlameSettles) {
  Build(Rows(8, "1234567123"), 5);
  scene.Shoot(35, BubbleIds::FIREBALL);
  LevelScene::Run(0.4);
  // Taken before Shoot sends it off, since the launcher's next bubble then takes its place.
  const auto shot = scene.controller->_loadedBubble;
  scene.Shoot(90, 7);
  LevelScene::Run(0.6);
  // Rows 0 to -7 are full, so the first free row is -8.
  EXPECT_EQ(shot->positionY, -8);
}

// Else the board would slide over them.
TEST_F(TurnTest, FruitsThatWaitForTheirFallGlideWithTheBoardAndAreFaint) {
  BubbleBoard& board = Build(Rows(12, "1234567123"), 5);
  LevelScene::Run(2);
  List<Ref<Bubble>> loose;
  for (const auto& bubble : board._bubbleList) {
    if (bubble->positionY < -8) loose.push_back(bubble);
  }
  const GameObject &held = *board._bubbleList[0]->gameObject, &waiting = *loose[0]->gameObject;
  const float top = held.Position().y, distance = top - waiting.Position().y;
  const auto alpha = [&] { return waiting.GetBelow<SpriteRenderer>()->color.a; };
  board.Drop(loose, 2);
  board.needUpdateMoving = true;
  // Just short of the two seconds that Drop was given, so the fruits still wait.
  LevelScene::Run(1.9);
  // Without the three loose rows nine are left, so the board comes down by 3 * 0.385 = 1.155.
  EXPECT_LT(held.Position().y, top - 1);
  EXPECT_NEAR(held.Position().y - waiting.Position().y, distance, 0.01f);
  EXPECT_LT(alpha(), 0.5f);
  LevelScene::Run(0.5);
  EXPECT_EQ(alpha(), 1);
}

TEST_F(TurnTest, ABurstBubbleOfIceIsGoneForGood) {
  BubbleBoard& board = Build({"f"});
  Settle(board, 1, 0, BubbleIds::BOMB);
  LevelScene::Run(3);
  EXPECT_TRUE(board._bubbleList.empty());
  EXPECT_TRUE(scene.controller->gameEnded);
}

TEST_F(TurnTest, CombosCountUntilAMiss) {
  BubbleBoard& board = Build({"11 22 33 4"});
  const auto comboAfter = [&](int x, int color) {
    Settle(board, x, 0, color);
    LevelScene::Run(0.1);
    return scene.controller->comboCount;
  };
  EXPECT_EQ(comboAfter(2, 1), 1);
  EXPECT_EQ(comboAfter(5, 2), 2);
  // The shot finds just one other 4 beside it, and two don't pop.
  EXPECT_EQ(comboAfter(8, 4), 0);
}

TEST_F(TurnTest, AShotSettlesOnTheSideFromWhichItCame) {
  // Far enough to the side it passes the edge; in the middle it stops below.
  BubbleBoard& board = Build({"    5", "    5"}, 9);
  const auto cellOf = [&](float angle) {
    const size_t before = board._bubbleList.size();
    scene.Shoot(angle, 1);
    // The list grows by one when the shot settles; 100 frames bound the wait.
    for (int i = 0; i < 100 && board._bubbleList.size() == before; i++) App::Step();
    const auto shot = board._bubbleList.back();
    return BubbleBoard::Cell{shot->positionX, shot->positionY};
  };
  EXPECT_EQ(cellOf(94), (BubbleBoard::Cell{4, -2}));
  EXPECT_EQ(cellOf(75), (BubbleBoard::Cell{8, 0}));
  for (const auto& bubble : board._bubbleList) {
    EXPECT_EQ(bubble->gameObject->LocalPosition(), board.GetBubbleLocalPosition(bubble->positionX, bubble->positionY));
  }
}

// Quick players don't wait until it rests.
TEST_F(TurnTest, AShotAtAGlidingBoardSettlesWhereTheAimLed) {
  BubbleBoard& board = Build({"1234512345", "1234512345"}, 20);
  for (const float angle : {40.0f, 55.0f, 70.0f, 85.0f, 100.0f, 115.0f, 130.0f}) {
    LevelScene::Run(1.5);
    // Lifted by 1, the board has to glide back, and the shot is in the air meanwhile.
    board.PlaceAt(board.gameObject->Position() + Vector3(0, 1, 0));
    board.needUpdateMoving = true;
    scene.Shoot(angle, 6);
    const Ref<Bubble> shot = scene.controller->_flyingBubbles.back();
    const ShotWay way = board.WayOfShot(shot->gameObject->Position(), shot->velocity);
    // Turned into a cell at once, while board and prediction belong to the same moment; later the
    // same place in the world would be another cell.
    const BubbleBoard::Cell aimedAt = board.CellAt(board.gameObject->LocalPoint(way.landing.value()));
    while (shot->isMoving) App::Step();
    EXPECT_TRUE(board.needUpdateMoving);
    EXPECT_EQ((BubbleBoard::Cell{shot->positionX, shot->positionY}), aimedAt) << angle;
  }
}

TEST_F(TurnTest, AShotIsSeenWhereThePredictionShowedIt) {
  BubbleBoard& board = Build({"1234567123", "1234567123"});
  const Vector3 velocity{0.2f, 0.18f, 0};
  const Vector3 place = board.GetBubbleWorldPosition(4, -1) + Vector3(0.05f, -0.1f, 0);
  const Vector3 predicted = board.GetBubbleMeetPosition(place, velocity);
  const auto shot = Settle(board, 0, -5, 1);
  // Settle only served to get a shot; AddFlyingBubble is to put it on the list anew.
  board._bubbleList.Remove(shot);
  shot->velocity = Vector2(velocity);
  shot->gameObject->SetPosition(place);
  board.AddFlyingBubble(shot);
  EXPECT_EQ(shot->gameObject->Position(), predicted);
  EXPECT_EQ(shot->positionY, -2);

  // Without a way back it settles below.
  EXPECT_LT(board.GetBubbleMeetPosition(place, {}).y, board.GetBubbleWorldPosition(4, -1).y);
}

// A round board hangs askew, and there a shot with the longer line may come near a fruit without a place beside it.
TEST_F(TurnTest, NoShotSettlesWithoutANeighbour) {
  BubbleBoard& board = Build({"", "", "   5"}, 5);
  board.isCircularLevel = true;
  for (GameObject* part : {board.gameObject, scene.pool->gameObject}) {
    part->SetRotation(Quaternion::AngleAxis(40, Vector3::Forward()));
  }
  board.UpdateBoardedBubbles();
  const auto shot = scene.pool->GetBubbleFromPool();
  shot->SetBubbleColor(1, false, true);
  shot->gameObject->SetParent(nullptr);
  shot->isHelped = true;
  // Makes this the only flying shot; UpdateFlyingBubble takes it off the list when it settles.
  const auto isCaughtAt = [&](Vector3 offset) {
    shot->gameObject->SetPosition(board._bubbleList[0]->gameObject->Position() + offset);
    scene.controller->_flyingBubbles = {shot};
    board.UpdateFlyingBubble();
    return scene.controller->_flyingBubbles.empty();
  };
  // On the turned board this place is nearest to cell (2, -3), whose upper neighbours are columns
  // 1 and 2 of row -2. The fruit is in column 3, so the shot flies on. The next place is nearest
  // to (3, -3), which touches it.
  EXPECT_FALSE(isCaughtAt({-0.24f, -0.455f, 0}));
  EXPECT_TRUE(isCaughtAt({0, -0.4f, 0}));
  EXPECT_EQ(shot->linkedBubbles.Count(), 1);
}

TEST_F(TurnTest, ASurroundedBubbleIsNeverMet) {
  BubbleBoard& board = Build({"111", "1111", "111"});
  // All six cells around (1, -1) are taken, while (1, -2) is open from below.
  EXPECT_FALSE(board.MeetAnyBubble(board.GetBubbleWorldPosition(1, -1)));
  EXPECT_TRUE(board.MeetAnyBubble(board.GetBubbleWorldPosition(1, -2)));
}

TEST_F(TurnTest, AnEmptyBoardIsWonOnceAllHasFallen) {
  BubbleBoard& board = Build({"11", " 2"}, 5);
  Settle(board, 2, 0, 1);
  LevelScene::Run(0.9);
  EXPECT_TRUE(board._bubbleList.empty());
  // The list is empty as soon as the 2 comes loose, but the game waits for the fall.
  EXPECT_FALSE(scene.controller->gameEnded);
  LevelScene::Run(0.5);
  EXPECT_TRUE(scene.controller->gameEnded);
}

TEST_F(TurnTest, TheSameShotsEndInTheSameBoard) {
  const auto play = [&] {
    Random::Seed(11);
    BubbleBoard& board = scene.Load(8);
    scene.Play(20);
    for (int i = 0; i < 12; i++) {
      // The angles jump about between 40 and 136 degrees: 40, 77, 114, 51 and so on.
      scene.Shoot(40 + static_cast<float>(i * 37 % 100), 1 + i % 6);
      LevelScene::Run(1.5);
    }
    // The loaded colour shows that the random draws went alike, too, not just the shots.
    return std::pair(Read(board), scene.controller->_loadedBubble->ID);
  };
  const auto first = play();
  EXPECT_EQ(play(), first);
}

// Levels are filled, shot at and left in the middle of large bursts.
TEST_F(TurnTest, NothingIsLostInAThousandRestarts) {
  const Rows mixed{"1111111111", "2222222222", "3434343434", "1111111111"}, plain(5, "1111111111");
  for (int round = 0; round < 1000; round++) {
    BubbleBoard& board = Build(round % 2 == 0 ? mixed : plain);
    Settle(board, round % 10, round % 2 == 0 ? -4 : -5, round % 3 == 0 ? BubbleIds::BOMB : 1);
    if (round % 7 == 0) board.DropEveryThing();
    // From 0 to 0.4 seconds, so boards are left at different stages of a burst, at 0 before a
    // single frame.
    LevelScene::Run(round % 9 * 0.05);
  }
  BubbleBoard& last = Build({"1212121212", "3434343434"}, 2);
  LevelScene::Run(4);
  EXPECT_EQ(Read(last), (Rows{"1212121212", "3434343434"}));
  std::set<Bubble*> shown;
  for (const auto& bubble : last._bubbleList) {
    EXPECT_TRUE(bubble->ShowingPart && bubble->ShowingPart->IsActiveInTree());
    // A bubble listed twice would make this set smaller than 20.
    shown.insert(bubble.Get());
  }
  EXPECT_EQ(shown.size(), 20u);
  // The others are in the launcher or wait for their next life.
  EXPECT_EQ(Scenes::FindAll<Bubble>(Search::InactiveToo).Count(), 20 + 2 + scene.pool->IdleCount());
}

}  // namespace
