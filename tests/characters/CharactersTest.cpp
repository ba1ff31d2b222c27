/*
 * Plays levels and checks how the figures around the board answer: landings counted and passed on
 * to listeners, the heroine's and enemies' animations, where freed birds and fruits end up, and
 * which theme choices survive a restart. A test typically sets a few level fields or frees
 * bubbles, lets the game run, then reads positions, counts and animation names. The figures are
 * reached through singletons, so a level has to be entered before the helpers can be used.
 * Listener and Watched gather events as text, which lets one comparison cover both their order and
 * their number.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "board/bubbles/BubbleIds.h"
#include "characters/GameplayAnimReporter.h"
#include "characters/birds/BabyBirdController.h"
#include "characters/cast/CharacterItem.h"
#include "characters/cast/DragonItem.h"
#include "characters/cast/FriendItem.h"
#include "characters/cast/LevelCharacterManager.h"
#include "characters/creatures/FruitsItem.h"
#include "characters/themes/BubbleThemeManager.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "engine/animation/SkeletonView.h"
#include "engine/base/Log.h"
#include "engine/storage/Preferences.h"
#include "map/MapFlow.h"
#include "play/GameSceneController.h"

namespace {

// Writes each call into one string, so a missing, doubled or misplaced call shows in a single
// comparison. A landing reported as final becomes "last " instead of "landed ".
class Listener : public Object, public IGameplayAnim {
 public:
  void Throw() override { heard += "throw "; }
  void BirdLanded(bool final) override { heard += final ? "last " : "landed "; }
  std::string heard;
};

// The names of a figure's animations as they come.
class Watched {
 public:
  // The text starts with the animation already playing, because Started tells just of those that
  // begin later. The handler holds a pointer to this object, so a Watched must not be copied or
  // moved once it is built.
  explicit Watched(const Ref<SkeletonView>& figure) : figure(figure), seen(figure->Current()) {
    figure->Started.Add([this](const std::string& animation) { seen += ", " + animation; });
  }
  Ref<SkeletonView> figure;
  std::string seen;
};

LevelCharacterManager& Characters() { return *LevelCharacterManager::Instance(); }
// Looked up afresh at each call, so conditions that poll it see the present state. The basket's
// first child is what holds the landed things.
GameObject* InBasket() { return GameSceneController::Instance()->basket->Child(0); }

// Everything that is to be freed leaves its bubble at once.
void FreeAll(GameplayController& level) {
  for (const auto& bubble : level.BubbleBoard()->_bubbleList) {
    // A burger is recognised by its ID, so it is freed even where its special is not GOAL_ITEM.
    const bool isGoal = bubble->special == BubbleSpecialIds::GOAL_ITEM || bubble->ID == BubbleIds::BURGER;
    if (!isGoal) continue;
    level.IncreaseSquirrel();
    level.AddBubbleToKillList(bubble);
  }
}

}  // namespace

// With a goal of 3, the third landing is the final one and the fourth is an ordinary landing
// again.
TEST(GameplayAnimReporterTest, LandingsAreCountedUpToTheGoalAndBeyond) {
  const PlayedLevel game(1);
  GameplayController& level = game.Controller();
  GameplayAnimReporter& reporter = *GameplayAnimReporter::Instance();
  Listener listener;
  reporter.Add(&listener);
  // Added twice on purpose: four landings must still give four words, so a listener is heard once
  // however often it is added.
  reporter.Add(&listener);
  level.requiredSquirrel = 3;
  for (int i = 0; i < 4; i++) {
    // Looked at before the landing of the same round, so at i = 3 three birds are down and the
    // goal is met.
    EXPECT_EQ(level.allBirdRescued, i >= 3);
    reporter.BirdLanded();
  }
  EXPECT_EQ(listener.heard, "landed landed last landed ");
  EXPECT_TRUE(level.allBirdRescued);

  reporter.GameLoaded();
  // GameLoaded has emptied the list of listeners as well as the count, so this throw must leave
  // the text as it was.
  reporter.Throw();
  EXPECT_EQ(reporter.birdLanded, 0);
  EXPECT_EQ(listener.heard, "landed landed last landed ");
}

// The limit lies between 7 and 6 remaining shots. The later checks keep the 6, so that a single
// flag decides each of them.
TEST(GameplayAnimReporterTest, FewShotsMakeEverybodyTense) {
  const PlayedLevel game(1);
  GameplayController& level = game.Controller();
  level.remainBubbleShoot = 7;
  EXPECT_FALSE(GameplayAnimReporter::IsTension());
  level.remainBubbleShoot = 6;
  EXPECT_TRUE(GameplayAnimReporter::IsTension());
  MapFlow::UsingLevelUp = true;
  EXPECT_FALSE(GameplayAnimReporter::IsTension());
  // Put back before the next check, which would otherwise pass because of this flag and not
  // because of the coming win. It is also shared by the whole program and would reach later tests.
  MapFlow::UsingLevelUp = false;
  level.isGameAboutToWin = true;
  EXPECT_FALSE(GameplayAnimReporter::IsTension());
}

// A won first attack must not leave the heroine stuck in her winning pose when level 90 goes on
// with its second.
TEST(LevelCharactersTest, TheHeroineAimsAgainInABossesSecondAttack) {
  PlayedLevel game(90);
  PlayedLevel::ReachGoal();
  Characters().selectedCharacter->Win();
  // Both conditions are needed: the second attack may have begun before shooting is possible
  // again.
  game.RunUntil([&] { return MapFlow::IsSecondWitchAttack && game.CanShoot(); }, 60);
  Characters().selectedCharacter->Aim();
  EXPECT_TRUE(Characters().selectedCharacter->skeleton->Current().find("Aim") != std::string::npos);
}

TEST(LevelCharactersTest, FreedBirdsLandInTheBasketAndAreCarriedHome) {
  PlayedLevel game(1);
  GameplayController& level = game.Controller();
  const Ref<CharacterItem> heroine = Characters().selectedCharacter;
  // Watched before anything is freed, so that an early "Rescued" isn't missed.
  Watched heroineSeen(heroine->skeleton);
  level.requiredSquirrel = 3;  // so that play goes on
  Log::Clear();
  FreeAll(level);
  // The birds become children of the basket before they have landed. Waiting for that lets the
  // next line find a bird's skeleton while it is still flying down.
  game.RunUntil([] { return InBasket()->ChildCount() == 2; }, 2);
  Watched bird(InBasket()->GetBelow<SkeletonView>());
  game.RunUntil([] { return GameplayAnimReporter::Instance()->birdLanded == 2; }, 8);
  game.Run(3);
  EXPECT_TRUE(heroineSeen.seen.find("Rescued") != std::string::npos) << heroineSeen.seen;
  EXPECT_TRUE(bird.seen.find("Fly Down, Fly Down Landing, Thank You") != std::string::npos) << bird.seen;
  for (const GameObject* landed : InBasket()->Children()) {
    // The target borrows the bird's own z, so depth drops out and the distance is measured in x
    // and y alone.
    EXPECT_LT(Distance(landed->Position(), {InBasket()->Position().x, InBasket()->Position().y, landed->Position().z}),
              0.5f);
  }

  // The pick-up hands the birds over: the basket ends empty and inactive, and the same two birds
  // are then found below the heroine, who walks off to the right with them.
  heroine->BasketPick();
  game.RunUntil([] { return !GameSceneController::Instance()->basket->IsActive(); }, 6);
  EXPECT_EQ(InBasket()->ChildCount(), 0);
  EXPECT_EQ(heroine->gameObject->GetAllBelow<BabyBirdController>().Count(), 2);
  game.Run(3);
  EXPECT_GT(heroine->gameObject->Position().x, 3);
  for (const Log::Line& line : Log::Lines()) {
    EXPECT_NE(line.kind, LogKind::Exception) << line.text;
  }
}

// No level is loaded for the cases. Level number, attack and chosen theme are set by hand and
// PickDragon is called directly. Level 14 has no enemy; level 75 gives Minion_Second for Random
// but Boss if that was chosen; level 90 turns from MiniBoss to Boss in the second attack.
TEST(LevelCharactersTest, EachDragonLevelHasItsEnemy) {
  const PlayedLevel game(1);
  // Far enough to cover the highest level in the table, 240.
  LevelPlayerPrefs::SetMaxUnlockedLevel(500);
  const struct {
    int level;
    EnemyTheme chosen;
    bool secondAttack;
    EnemyTheme expected;
    const char* skin;
  } cases[] = {
      {14, EnemyTheme::Boss, false, EnemyTheme::None, ""},
      {15, EnemyTheme::Boss, false, EnemyTheme::Minion_First, ""},
      {30, EnemyTheme::Boss, false, EnemyTheme::Minion_Second, ""},
      {45, EnemyTheme::Random, false, EnemyTheme::MiniBoss, ""},
      {60, EnemyTheme::Random, false, EnemyTheme::Giant, "Giant1"},
      {75, EnemyTheme::Random, false, EnemyTheme::Minion_Second, ""},
      {75, EnemyTheme::Boss, false, EnemyTheme::Boss, ""},
      {90, EnemyTheme::Random, false, EnemyTheme::MiniBoss, ""},
      {90, EnemyTheme::Random, true, EnemyTheme::Boss, ""},
      {105, EnemyTheme::Random, false, EnemyTheme::Minion_First, ""},
      {120, EnemyTheme::Boss, false, EnemyTheme::Boss, "Giant2"},
      {240, EnemyTheme::Random, false, EnemyTheme::Giant, "Giant4"},
  };
  for (const auto& c : cases) {
    GlobalData::Level = c.level;
    MapFlow::IsSecondWitchAttack = c.secondAttack;
    BubbleThemeManager::Instance()->SetTheme(c.chosen);
    Characters().PickDragon();
    const Ref<DragonItem> enemy = Characters().selectedDragon;
    // Must stop the test on a mismatch, since the enemy is dereferenced below. The level is
    // printed because the loop gives no other hint of the failing case.
    ASSERT_EQ(static_cast<bool>(enemy), c.expected != EnemyTheme::None) << c.level;
    if (!enemy) continue;
    EXPECT_EQ(enemy->me, c.expected) << c.level;
    EXPECT_EQ(enemy->skeleton->Skin(), c.skin) << c.level;
  }
}

// Two birds are required, so the first merely hurts the enemy, who returns to idling, and the
// second defeats him.
TEST(LevelCharactersTest, AttackersBringTheEnemyDown) {
  PlayedLevel game(15);
  GameplayController& level = game.Controller();
  level.gameMode = GameMode::Rescue;
  level.requiredSquirrel = 2;
  game.Run(3);
  const Ref<DragonItem> enemy = Characters().selectedDragon;
  // The enemy needs time to arrive. Watching starts after that, so his entrance doesn't get into
  // the text.
  EXPECT_LT(Distance(enemy->gameObject->LocalPosition(), enemy->endPosition), 0.01f);
  Watched seen(enemy->skeleton);

  // Spawned directly, without a bubble, so the test decides exactly when each attack comes.
  LevelCharacterManager::SpawnBabyBirdAt({0, 2, 0}, RescueBirdTheme::FlyAway_Bird_Red);
  game.Run(6);
  EXPECT_TRUE(seen.seen.find("Hit, Bubble Hit, Idle") != std::string::npos) << seen.seen;
  EXPECT_FALSE(level.isBossDeathAnimationStart);
  LevelCharacterManager::SpawnBabyBirdAt({0, 2, 0}, RescueBirdTheme::FlyAway_Bird_Red);
  game.Run(6);
  // The text still holds the first hit, so the end of it is what tells the defeat.
  EXPECT_TRUE(seen.seen.ends_with("Lose")) << seen.seen;
  EXPECT_TRUE(level.isBossDeathAnimationStart);
  EXPECT_TRUE(enemy->IsDead());
  game.Run(6);
  EXPECT_LT(enemy->gameObject->LocalPosition().y, -2);
  EXPECT_TRUE(Characters().gameObject->GetAllBelow<BabyBirdController>().empty());
}

// Too heavy to leave, he is seen reeling.
TEST(LevelCharactersTest, ABeatenGiantStaysWhereHeIs) {
  PlayedLevel game(60);
  const Ref<DragonItem> giant = Characters().selectedDragon;
  FreeAll(game.Controller());
  game.RunUntil([&] { return giant->IsDead(); });
  game.Run(3);
  // The same measure that shows an enemy's arrival in level 15 is taken here after the defeat,
  // where that other enemy has dropped below -2.
  EXPECT_LT(Distance(giant->gameObject->LocalPosition(), giant->endPosition), 0.01f);
}

// Fruits, jams and cupcakes, burgers, and rotten fruits at the enemy.
TEST(LevelCharactersTest, CollectedThingsLeaveTheirBubblesAndStayWhereTheyBelong) {
  for (const int number : {5, 6, 7, 13, 15}) {
    PlayedLevel game(number);
    GameplayController& level = game.Controller();
    game.Run(3);
    int count = 0;
    // Counted before the bubbles go, while each fruit still hangs on its bubble's showing part.
    for (const auto& bubble : level.BubbleBoard()->_bubbleList) count += bubble->ShowingPart->Get<FruitsItem>() ? 1 : 0;
    // With a count of 0 the wait below would end at once and the test would prove nothing.
    ASSERT_GT(count, 0) << number;
    Log::Clear();
    FreeAll(level);
    game.RunUntil([&] { return GameplayAnimReporter::Instance()->birdLanded >= count; }, 12);
    // Levels 7 and 13 fill the friend's tray, 5 and 6 the basket. In level 15 the fruits are used
    // up on the enemy, so none may remain in the basket, which stays hidden.
    const bool isFriend = number == 7 || number == 13;
    GameObject* place = isFriend ? Characters().selectedFriend->bakerTray.Get() : InBasket();
    const int expected = number == 15 ? 0 : count;
    EXPECT_EQ(place->IsActiveInTree(), expected > 0) << number;
    // Hidden fruits are counted too, since a plain search could overlook leftovers in an inactive
    // basket.
    EXPECT_EQ(place->GetAllBelow<FruitsItem>(Search::InactiveToo).Count(), expected) << number;
    EXPECT_TRUE(level.allBirdRescued) << number;
    for (const Log::Line& line : Log::Lines()) EXPECT_NE(line.kind, LogKind::Exception) << number << line.text;
  }
}

TEST(LevelCharactersTest, TheBakerComesFromBelowAndBringsHisTray) {
  Driver game;
  std::vector<float> heights;
  // Set before the level is entered, so that the baker's very first visible step is recorded.
  // Until the scene has its manager and he is active, the steps are skipped.
  game.afterEachStep = [&] {
    const Ref<FriendItem> baker = LevelCharacterManager::HasInstance() ? Characters().selectedFriend : nullptr;
    if (!baker || !baker->gameObject->IsActiveInTree()) return;
    heights.push_back(baker->skeleton->BonePosition("root").y);
    // Checked at each step: the tray has to keep 0.4 above his root bone during the whole rise,
    // not just at the end.
    EXPECT_NEAR(baker->bakerTray->Position().y - heights.back(), 0.4f, 0.01f) << heights.size();
  };
  PlayedLevel::Enter(game, 7);
  game.Run(4);
  ASSERT_FALSE(heights.empty());
  EXPECT_LT(heights.front(), heights.back() - 4);
}

// Aiming and a combo, asked for while the bell animation plays, must not replace it; afterwards
// she idles by herself.
TEST(LevelCharactersTest, TheBellIsNotInterrupted) {
  PlayedLevel game(1);
  const Ref<CharacterItem> heroine = Characters().selectedCharacter;
  heroine->SetPowerupAnim(1);
  heroine->Aim();
  heroine->Special(SpecialState::Combo);
  EXPECT_EQ(heroine->skeleton->Current(), "Powerup Bell");
  game.Run(2);
  EXPECT_TRUE(heroine->skeleton->Current().starts_with("Idle")) << heroine->skeleton->Current();
}

TEST(BubbleThemeManagerTest, ChoicesAndPerksAreKept) {
  PlayedLevel game(1);
  auto themes = BubbleThemeManager::Instance();
  EXPECT_EQ(themes->charTheme, CharacterTheme::PlrCharacter_1);
  EXPECT_EQ(themes->dragTheme, EnemyTheme::Random);
  EXPECT_EQ(Preferences::GetText("CharacterSkinGrindStatus"), R"({"0":0})");
  // Under the starting choice, finished levels leave the progress at 0. After the change of skin
  // below, 22 of them bring it to 20, where it stops.
  for (int i = 0; i < 3; i++) themes->OnNewLevelCompleted();
  EXPECT_EQ(themes->GetGrindProgress(), 0);

  themes->SetCharacterSkin(CharacterTheme::PlrCharacter_2, CharacterSkin::Skin06);
  themes->SetTheme(EnemyTheme::Boss);
  for (int i = 0; i < 22; i++) themes->OnNewLevelCompleted();
  EXPECT_EQ(themes->GetGrindProgress(), 20);
  game.Restart();
  game.RunUntil([] { return BubbleThemeManager::HasInstance(); });
  // The restart builds a new manager, so the old pointer must be replaced. What the new one shows
  // can come from storage alone.
  themes = BubbleThemeManager::Instance();
  EXPECT_EQ(themes->charTheme, CharacterTheme::PlrCharacter_2);
  EXPECT_EQ(themes->dragTheme, EnemyTheme::Boss);
  EXPECT_EQ(themes->characterSkinIndex, CharacterSkin::Skin06);
  EXPECT_EQ(themes->GetGrindProgress(), 20);
}
