/*
 * Tries the special bubbles on small boards made by hand: what they do when they pop, fall or
 * burn, what moves after a shot, and what boosts put among them. Build lays the rows out, starts
 * play and lets a few frames pass; At and Row then read the board, and Move does one round of
 * moves and waits for it to end. Expected rows are compared by kind, so a wheel appears as 13 and
 * a scroller as 40. Each Build replaces the board of the one before, while the controller stays
 * the same.
 */
#include <gtest/gtest.h>

#include "LevelScene.h"
#include "board/bubbles/BubbleIds.h"
#include "board/specials/SpiderBubble.h"
#include "characters/themes/Themes.h"
#include "config/GlobalData.h"
#include "engine/base/Log.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/world/Scenes.h"

namespace {

using Ids = std::vector<std::vector<int>>;  // rows from the ceiling down, which is shifted to the right

class SpecialsTest : public testing::Test {
 protected:
  // Sets level, type, mode and goal itself, because Empty leaves them as they were. The goal of
  // 100 is far more than the tests free, so no board is won by reaching it.
  BubbleBoard& Build(const Ids& rows) {
    GlobalData::Level = 16;
    scene.controller->levelType = LevelType::Normal;
    scene.controller->gameMode = GameMode::Rescue;
    scene.controller->requiredSquirrel = 100;
    board = &scene.Empty();
    board->gameObject->SetPosition({-2.125f, scene.controller->topLimit(), 0});
    scene.pool->gameObject->SetPosition(board->gameObject->Position());
    for (size_t row = 0; row < rows.size(); row++) {
      for (size_t x = 0; x < rows[row].size(); x++) {
        if (rows[row][x] != 0) board->CreateBubbleAt(static_cast<int>(x), -static_cast<int>(row), rows[row][x]);
      }
    }
    scene.Play(20);
    LevelScene::Run(0.1);
    board->FindColorsInRegion();
    board->spiderCount = board->spiderBubbles.Count();
    return *board;
  }

  // Rows count down from the ceiling as 0, 1, 2, the board's y as 0, -1, -2; a free cell gives an
  // empty Ref.
  Ref<Bubble> At(int x, int row) const { return board->GetBubbleAtGrid(x, -row); }
  // What the moves after a shot do.
  void Move() {
    board->MoveBubbles();
    LevelScene::Run(0.5);
  }
  // The identifiers of a row's kinds.
  std::vector<int> Row(int row) const {
    std::vector<int> kinds;
    for (int x = 0; x < 10; x++) {
      const auto bubble = At(x, row);
      // A scroller's ID is only its colour, 2 for 4002, so it is told by its special.
      kinds.push_back(!bubble ? 0 : bubble->special == BubbleIds::HORIZONTAL_SCROLLER ? 40 : bubble->ID);
    }
    while (!kinds.empty() && kinds.back() == 0) kinds.pop_back();
    return kinds;
  }
  // Every link leads to the bubble in the cell beside it, and back.
  void ExpectSoundLinks() const {
    for (const auto& bubble : board->_bubbleList) {
      EXPECT_EQ(bubble->gameObject->LocalPosition(),
                board->GetBubbleLocalPosition(bubble->positionX, bubble->positionY));
      for (const auto& neighbour : bubble->linkedBubbles) {
        // Neighbours are 0.425 apart in a row and about 0.44 between rows; the next cells are much
        // farther off.
        EXPECT_LT(Distance(bubble->gameObject->Position(), neighbour->gameObject->Position()), 0.45f);
        EXPECT_TRUE(neighbour->linkedBubbles.Contains(bubble));
      }
    }
  }

  LevelScene scene;
  BubbleBoard* board = nullptr;
};

// --- when they pop or fall

TEST_F(SpecialsTest, EachLifeReportsOnce) {
  Build({{101, 202, 303, 407, 1}});
  int keys = 0;
  // Kept by name for Remove at the end: KeyGained is shared by all bubbles and would go on calling
  // into keys after this test has ended.
  const Action<Vector3> count([&](Vector3) { keys++; });
  Bubble::KeyGained->Add(count);
  board->colorCount.Set(1, 2);
  const int shots = scene.controller->RealRemaingBubble();
  const auto popTwice = [&](int x) {
    At(x, 0)->KillSpecial();
    At(x, 0)->KillSpecial();
  };
  popTwice(0);
  EXPECT_EQ(board->colorCount[1], 1);
  popTwice(1);
  EXPECT_EQ(scene.controller->RealRemaingBubble(), shots + 1);
  popTwice(2);
  // 303 takes a shot, which undoes the one that 202 gave.
  EXPECT_EQ(scene.controller->RealRemaingBubble(), shots);
  popTwice(3);
  EXPECT_EQ(keys, 1);
  Bubble::KeyGained->Remove(count);
}

TEST_F(SpecialsTest, BurgersAndBeesCountByTheirLevel) {
  Build({{7002, 101}});
  scene.controller->levelType = LevelType::FeedTheHamster;
  board->colorCount.Set(2, 3);
  At(0, 0)->KillSpecial();
  At(0, 0)->KillSpecial();
  EXPECT_EQ(board->colorCount[2], 2);

  scene.controller->gameMode = GameMode::ChariotMode;
  const int freed = scene.controller->currentSquirrel;
  At(1, 0)->DropSpecial();
  // Falling and setting the bee free are two ways to the same creature, which counts once.
  At(1, 0)->SpawnBee();
  EXPECT_EQ(scene.controller->currentSquirrel, freed + 1);
  EXPECT_FALSE(At(1, 0)->ShowingPart->IsActive());
}

TEST_F(SpecialsTest, CreaturesHaveTheColourOfTheirBubble) {
  Build({{1, 6, 9}});
  EXPECT_EQ(At(0, 0)->GetTheme(), RescueBirdTheme::FlyAway_Bird_Yellow);
  EXPECT_EQ(At(1, 0)->GetFrootyTheme(), FrootyBirdTheme::FlyAway_Bird_Purple);
  EXPECT_EQ(At(1, 0)->GetRescuablePet(), RescuablePetTheme::PURPLE_KOALA);
  // 9 has no bird of its own: the answer is the pink one and a line in the log.
  Log::Clear();
  EXPECT_EQ(At(2, 0)->GetTheme(), RescueBirdTheme::FlyAway_Bird_Pink);
  EXPECT_EQ(Log::Lines().back().text, "Asking RescueBirdTheme for invalid bubble id: 9");
}

TEST_F(SpecialsTest, ABrokenCageLeavesSplintersThatVanish) {
  Build({{61, 1}});
  board->colorCount.Set(61, 1);
  At(0, 0)->KillSpecial();
  EXPECT_EQ(board->colorCount[61], 0);
  EXPECT_EQ(scene.controller->currentSquirrel, 1);
  const auto splinters = scene.pool->gameObject->Find("hamsterCageBubbleDeath");
  EXPECT_TRUE(splinters || Scenes::FindObject("hamsterCageBubbleDeath"));
  LevelScene::Run(2);
  EXPECT_FALSE(Scenes::FindObject("hamsterCageBubbleDeath"));
}

TEST_F(SpecialsTest, FireConsumesABubbleBeforeItPops) {
  Build({{1, 2, 61}});
  const auto burning = At(0, 0), caged = At(2, 0);
  burning->SetFire(10);
  caged->SetFire(1);
  EXPECT_FALSE(caged->isMarkedOnFire);
  EXPECT_TRUE(burning->isMarkedOnFire);
  EXPECT_FALSE(burning->ShowingPart->IsActive());
  EXPECT_FLOAT_EQ(burning->dieDelay, 2.475f);
  At(1, 0)->SetSnake(3, 0);
  EXPECT_FLOAT_EQ(At(1, 0)->dieDelay, 3 * 0.312f + 1.5f);
  // The power comes after 3 * 0.312 = 0.936 seconds: not yet at 0.9, but there by 1.0.
  LevelScene::Run(0.9);
  EXPECT_FALSE(At(1, 0)->ShowingPower);
  LevelScene::Run(0.1);
  EXPECT_TRUE(At(1, 0)->ShowingPower);
}

TEST_F(SpecialsTest, ABurgerIsToBeSeenAgainWhenItsFlameDies) {
  Build({{7002}});
  scene.controller->levelType = LevelType::FeedTheHamster;
  const auto burger = At(0, 0)->ShowingPart->GetBelow<SpriteRenderer>();
  At(0, 0)->SetFire(0);
  EXPECT_FALSE(burger->gameObject->IsActiveInTree());
  LevelScene::Run(1);
  EXPECT_TRUE(burger->gameObject->IsActiveInTree());
  EXPECT_EQ(burger->color, Color::White());
}

// --- what moves after a shot

TEST_F(SpecialsTest, AWheelTurnsItsNeighboursOnWithTheClock) {
  Build({{7, 7, 7, 7}, {7, 7, 1, 2, 7}, {7, 3, 28, 4, 7}, {7, 7, 5, 6, 7}});
  Move();
  // Clockwise from the upper left the neighbours were 1, 2, 4, 6, 5, 3; each goes one place on, so
  // the 3 from the left now stands at the upper left and the 1 at the upper right.
  EXPECT_EQ(Row(1), (std::vector<int>{7, 7, 3, 1, 7}));
  EXPECT_EQ(Row(2), (std::vector<int>{7, 5, 13, 2, 7}));
  EXPECT_EQ(Row(3), (std::vector<int>{7, 7, 6, 4, 7}));
  ExpectSoundLinks();
  EXPECT_TRUE(scene.controller->IsGameTouchActive());
  // With the first move that makes six, once round for six neighbours.
  for (int i = 0; i < 5; i++) Move();
  EXPECT_EQ(Row(2), (std::vector<int>{7, 3, 13, 4, 7}));
}

TEST_F(SpecialsTest, AWheelWithFreePlacesTurnsTheNeighboursThatItHas) {
  Build({{7, 7, 7, 7}, {7, 7, 1, 2}, {7, 0, 28}});
  Move();
  // Free places turn, too: 1 goes to the upper right, 2 to the right, and the upper left takes the
  // empty place.
  EXPECT_EQ(Row(1), (std::vector<int>{7, 7, 0, 1}));
  EXPECT_EQ(Row(2), (std::vector<int>{7, 0, 13, 2}));
  ExpectSoundLinks();
}

TEST_F(SpecialsTest, WheelsThatShareANeighbourTurnItOneAfterTheOther) {
  Build({{7, 7, 7, 7, 7, 7}, {7, 7, 1, 2, 3, 4, 7}, {7, 5, 28, 6, 28, 1, 7}, {7, 7, 2, 3, 4, 5, 7}});
  const int bubbles = board->_bubbleList.Count();
  for (int i = 0; i < 6; i++) Move();
  // A set drops doubles, so it is smaller than the list if two bubbles ended in one cell.
  std::set<std::pair<int, int>> cells;
  for (const auto& bubble : board->_bubbleList) cells.emplace(bubble->positionX, bubble->positionY);
  EXPECT_EQ(std::ssize(cells), bubbles);
  ExpectSoundLinks();
}

TEST_F(SpecialsTest, AScrollerGoesOnUntilItMustTurnBack) {
  Build({{7, 7, 7, 7, 7}, {1, 4002, 3, 14, 7}});
  Move();
  EXPECT_EQ(Row(1), (std::vector<int>{1, 3, 40, 14, 7}));
  ExpectSoundLinks();
  Move();
  // The thunder bubble 14 blocks the way right, so the scroller turns and goes left in the same
  // move; at the left edge it turns again.
  EXPECT_EQ(Row(1), (std::vector<int>{1, 40, 3, 14, 7}));
  Move();
  EXPECT_EQ(Row(1), (std::vector<int>{40, 1, 3, 14, 7}));
  Move();
  EXPECT_EQ(Row(1), (std::vector<int>{1, 40, 3, 14, 7}));
}

TEST_F(SpecialsTest, EveryShotThatSettlesLetsThemMove) {
  Build({{7, 7, 7, 7, 7, 7, 7, 7, 7, 7}, {1, 4002, 3, 14, 7}});
  LevelScene::Run(0.5);
  scene.Shoot(60, 1);
  LevelScene::Run(1.5);
  // One settled shot makes one move: to column 2 first, then back to 1 because of the thunder
  // bubble.
  EXPECT_EQ(Row(1)[2], 40);
  EXPECT_TRUE(scene.controller->IsGameTouchActive());
  scene.Shoot(60, 2);
  LevelScene::Run(1.5);
  EXPECT_EQ(Row(1)[1], 40);
}

TEST_F(SpecialsTest, ASpiderHopsToAnOrdinaryNeighbourAndHoldsIt) {
  Build({{7, 7, 7}, {14, 5003, 4}});
  const Ref<SpiderBubble> spider = At(1, 1)->spiderBubble;
  // With the ceiling marked as special and a thunder bubble to the left, the 4 is the one ordinary
  // neighbour.
  for (const auto& bubble : board->_bubbleList) bubble->isSpecial = bubble->isSpecial || bubble->ID == 7;
  Move();
  EXPECT_EQ(spider->holdingBubble, At(2, 1));
  EXPECT_TRUE(At(2, 1)->isFreezed);
  EXPECT_FALSE(At(1, 1)->isFreezed);
  EXPECT_EQ(spider->gameObject->Position(), At(2, 1)->gameObject->Position());

  At(2, 1)->KillSpecial();
  LevelScene::Run(0.1);
  EXPECT_FALSE(spider);
}

TEST_F(SpecialsTest, WhatIsGoneNoLongerMoves) {
  Build({{7, 7, 7, 7}, {1, 4002, 3, 7}});
  const auto scroller = At(1, 1);
  // Links first, then the list, then the bubble itself: DisconnectBubble has to reach the
  // neighbours while the bubble still knows them.
  scroller->DisconnectBubble(true);
  board->_bubbleList.Remove(scroller);
  scroller->DestroyBubble();
  Move();
  EXPECT_EQ(board->horizontalscrollerCount, 0);
  EXPECT_EQ(Row(1), (std::vector<int>{1, 0, 3, 7}));
}

// --- meteors and rockets

TEST_F(SpecialsTest, LightningFollowsItsRowOnATurnedBoard) {
  Build({{1, 2, 3}, {4, 5}});
  for (GameObject* part : {board->gameObject, scene.pool->gameObject}) {
    part->SetLocalRotation(Quaternion::AngleAxis(30, Vector3::Forward()));
  }
  board->ActiveThunderEffect(At(0, 1));
  const GameObject& lightning = *board->gameObject->Children().back();
  // In the lightning's own coordinates its line is y = 0; two bubbles on it fix both place and
  // angle.
  for (int x = 0; x < 2; x++) EXPECT_NEAR(lightning.LocalPoint(At(x, 1)->gameObject->Position()).y, 0, 0.001f);
}

TEST_F(SpecialsTest, MeteorsAndRocketsStrikeThreeBubblesOfTheLowestRows) {
  for (const int launcher : {BubbleIds::METEOR_BUBBLE, BubbleIds::ROCKET_BUBBLE}) {
    Build({{5, 5, 1, 1},
           {1, 1, 1, 1},
           {1, 1, 1, 1},
           {1, 1, 1, 1},
           {1, 1, 1, 1},
           {1, 1, 1, 1},
           {1, 1, 1, 1},
           {1, 1, 1, 1},
           {1, 2, 5, launcher, 8}});
    board->UpdateBoardedBubbles();
    board->CheckIfBoost(At(3, 8));
    EXPECT_TRUE(scene.controller->MeteorRunning);
    EXPECT_EQ(Row(0), (std::vector<int>{5, 5, 1, 1}));
    LevelScene::Run(2.2);
    EXPECT_FALSE(scene.controller->MeteorRunning);
    // The launcher goes and three bubbles are struck, so of 1, 2, 5, launcher and 8 only the 1
    // stays.
    EXPECT_EQ(Row(8), (std::vector<int>{1})) << launcher;
  }
}

TEST_F(SpecialsTest, AMeteorWithoutTargetsLetsThePlayerShootOn) {
  Build({{BubbleIds::METEOR_BUBBLE}});
  board->CheckIfBoost(At(0, 0));
  EXPECT_FALSE(scene.controller->MeteorRunning);
}

// --- what boosts and events put on the board

TEST_F(SpecialsTest, BoostsAndEventsChangeBubblesThatAreFree) {
  const Ids rows{{7, 7, 7, 7}, {101, 202, 3}, {307, 14, 17}};
  const auto choose = [this](BoostType boost) {
    return [this, boost](BubbleBoard&) {
      // Resets both marks first, since the controller is kept from case to case.
      scene.controller->preLvlBoosterActivated.Set(boost, false);
      scene.controller->preLvlBoosterApplied.Set(boost, false);
      scene.controller->MarkPreLvlBoostActive(boost, true);
    };
  };
  struct Case {
    const char* name;
    std::function<void(BubbleBoard&)> place;
    int id;
  };
  const Case cases[] = {
      {"thunder", choose(BoostType::ThunderBubble), 14},
      {"bomb", choose(BoostType::Bomb_Board), 20},
      {"big bomb", choose(BoostType::BigBomb_Board), 27},
      {"key", [](BubbleBoard& b) { b.AddEventItemToBoard(7); }, 307},
      {"coin", [](BubbleBoard& b) { b.AddCoinBubblesToBoard(8); }, 308},
  };
  for (const Case& c : cases) {
    Build(rows);
    // Bound to a wheel, the ceiling can't be chosen; the others carry something already, so the 3
    // at (2, 1) is the one free bubble.
    for (int x = 0; x < 4; x++) At(x, 0)->connectedToWheel = true;
    board->UpdateBoardedBubbles();
    c.place(*board);
    EXPECT_EQ(At(2, 1)->originalId, 3) << c.name;
    LevelScene::Run(1.6);
    EXPECT_EQ(At(2, 1)->originalId, c.id) << c.name;
  }
  for (const auto& [boost, applied] : scene.controller->preLvlBoosterApplied) EXPECT_TRUE(applied);
}

TEST_F(SpecialsTest, LightningFindsAnotherBubbleWhenItsOwnIsTaken) {
  Build({{7}, {2, 3}});
  At(1, 1)->connectedToWheel = true;
  board->ActiveThunderBubbleEffectContinue();
  // With the 3 bound to a wheel both effects pick the 2. The bomb gets it, and the thunder, whose
  // bubble is taken, moves to the 3, which is free by then.
  board->ActiveBoardBombLoadingEffectContinue(false);
  At(1, 1)->connectedToWheel = false;
  LevelScene::Run(1);
  EXPECT_EQ(Row(1), (std::vector<int>{BubbleIds::BOMB, BubbleIds::THUNDER}));
}

TEST_F(SpecialsTest, RowsWithAMushroomComeLast) {
  Build({{7}, {2, 3}, {17, 4}});
  // Row -2 has the mushroom, so row -1 is preferred while it has a bubble to offer; asked for row
  // -2 alone, the board still gives the 4.
  EXPECT_EQ(board->GetRandomBubble(-2, -1, true, true, 0, 2, false)->positionY, -1);
  EXPECT_EQ(board->GetRandomBubble(-2, -2, true, true, 0, 2, false), At(1, 2));
  EXPECT_FALSE(board->GetRandomBubble(-5, -4, true, true, 0, 2, false));
}

}  // namespace
