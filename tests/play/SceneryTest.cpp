#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "characters/creatures/AnimalWalk.h"
#include "characters/themes/LevelThemeManager.h"
#include "characters/themes/Scenery.h"
#include "config/GlobalData.h"
#include "core/storage/QivSetting.h"
#include "engine/picture/SpriteRenderer.h"
#include "map/world/ViewManager.h"

namespace {

// The upper background of a level.
std::string BackgroundOf(int level) {
  PlayedLevel game(level);
  return game.Get<SpriteRenderer>("Background/Top")->sprite->name;
}

}  // namespace

TEST(SceneryTest, LevelsLookLikeTheirRegion) {
  EXPECT_EQ(BackgroundOf(14), "IngameBG_TOP_1");
  EXPECT_EQ(BackgroundOf(16), "IngameBG_TOP_2");
}

TEST(SceneryTest, ViewsRepeatAndMissingOnesAreAsTheFirst) {
  PlayedLevel game(1);
  const auto themes = game.Get<LevelThemeManager>("Background");
  const auto background = game.Get<SpriteRenderer>("Background/Top");
  auto& views = ViewManager::Instance()->gameViewsLoop;
  themes->Activate(views.Count() + 1);
  EXPECT_EQ(background->sprite->name, "IngameBG_TOP_2");
  themes->Activate(-1);
  EXPECT_EQ(background->sprite->name, "IngameBG_TOP_1");
  views[1].bgSprite_Top.clear();
  themes->Activate(2);
  themes->Activate(1);
  EXPECT_EQ(background->sprite->name, "IngameBG_TOP_1");
}

TEST(SceneryTest, AnAnimalCrossesTheMeadowUntilTheLevelEnds) {
  PlayedLevel game(1);
  const auto mover = game.Find("Animals/Mover");
  game.RunUntil([&] { return mover->IsActive(); }, 13);
  const float from = mover->Position().x;
  game.RunUntil([&] { return !mover->IsActive(); }, 40);
  EXPECT_LT(mover->Position().x * from, 0);
  game.Get<AnimalWalk>("Background/Animals")->GameOver();
  game.Run(70);
  EXPECT_FALSE(mover->IsActive());
}

TEST(SceneryTest, PlayersCanDoWithoutAnimals) {
  PlayedLevel game(1);
  QivSetting::Instance()->userSetting->animalOn = false;
  game.Get<AnimalWalk>("Background/Animals")->Begin();
  EXPECT_FALSE(game.Find("Background/Animals")->IsActive());
}

TEST(SceneryTest, OneWeatherAtATime) {
  PlayedLevel game(1);
  using enum EnvironmentEffects::EffectName;
  EnvironmentEffects& weather = *GameObject::Create("Weather")->Add<EnvironmentEffects>();
  for (const auto name : {RAIN, SNOW}) weather.effects.push_back({name, GameObject::Create("Effect")});
  const auto shown = [&] { return std::pair{weather.effects[0].obj->IsActive(), weather.effects[1].obj->IsActive()}; };
  weather.ShowEffect(SNOW);
  EXPECT_EQ(shown(), std::pair(false, true));
  weather.ShowEffect(NONE);
  EXPECT_EQ(shown(), std::pair(false, false));
}
