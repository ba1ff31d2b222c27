/*
 * Checks what surrounds the board in a level: backgrounds, music, animals and weather. Most of it
 * is read from the loaded scene by the names of its objects, after a theme, a setting or some time
 * has changed it. The music is measured rather than compared by name: clips are mixed at the
 * volume the game plays them with, and their loudness is computed from the samples.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "characters/creatures/AnimalWalk.h"
#include "characters/themes/LevelThemeManager.h"
#include "characters/themes/Scenery.h"
#include "config/GlobalData.h"
#include "core/loading/QivAssetBundleManager.h"
#include "core/storage/QivSetting.h"
#include "engine/picture/Camera.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/sound/Mixer.h"
#include "map/world/ViewManager.h"
#include "ui/audio/BgMusicManager.h"
#include "ui/lookups/ResourceLoader.h"

namespace {

// The upper background of a level.
std::string BackgroundOf(int level) {
  // Each call plays a game of its own, which ends when the name is returned.
  PlayedLevel game(level);
  return game.Get<SpriteRenderer>("Background/Top")->sprite->name;
}

// How loud ears find the whole of a clip, in decibels: they hardly hear what is deep.
double Loudness(const AudioClip& clip, float volume) {
  // Mixes the whole clip as the game would, takes the deep part out of each side, weighs what is
  // higher more, and returns the mean square in decibels. A mean square of 0.01 gives -20.
  engine::Voice voice;
  voice.samples = clip.Content();
  voice.volume = voice.reached = volume;
  // Two samples for each moment, left and right in turn, hence the loops that go in steps of two.
  std::vector<float> heard(static_cast<size_t>(clip.Length() * engine::Mixer::rate) * 2);
  voice.MixInto(heard);
  double sum = 0;
  for (size_t side = 0; side < 2; side++) {
    // Both filters start anew for each side, so the left does not leak into the right.
    double deep = 0, muffled = 0;
    for (size_t i = side; i < heard.size(); i += 2) {
      deep += 0.03 * (heard[i] - deep);       // below 200 Hz
      muffled += 0.2 * (heard[i] - muffled);  // below 1600 Hz
      // A constant signal is followed by both filters and so fades to nothing here, while quick
      // changes pass and count up to 1.6 times.
      const double ear = heard[i] - deep + 0.6 * (heard[i] - muffled);
      sum += ear * ear;
    }
  }
  return 10 * std::log10(sum / static_cast<double>(heard.size()));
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
  // One past the number of views wraps around to index 1, the second view.
  themes->Activate(views.Count() + 1);
  EXPECT_EQ(background->sprite->name, "IngameBG_TOP_2");
  themes->Activate(-1);
  EXPECT_EQ(background->sprite->name, "IngameBG_TOP_1");
  // Without a picture of its own, view 1 must fall back to the first. View 2 is activated in
  // between, so the check does not just find what the call with -1 left behind.
  views[1].bgSprite_Top.clear();
  themes->Activate(2);
  themes->Activate(1);
  EXPECT_EQ(background->sprite->name, "IngameBG_TOP_1");
}

TEST(SceneryTest, TheSkyReachesAboveTheHighestBoards) {
  constexpr int high = 450;
  Driver game({.width = 540, .height = 1260});
  PlayedLevel::Enter(game, high);
  // The height of a picture's edge in the world: side 0 is the lower edge and 1 the upper.
  const auto edge = [&](const char* part, float side) {
    const auto picture = game.Get<SpriteRenderer>(part);
    return picture->gameObject->Position().y + picture->Bounds().y + side * picture->Bounds().height;
  };
  // The orthographic size is half the height seen, so this is the upper edge of the screen.
  const float seen = Camera::Main()->gameObject->Position().y + Camera::Main()->orthographicSize;
  // On this tall screen the usual sky ends too low, so the part above must join it without a gap
  // and reach beyond the screen.
  EXPECT_GT(seen, edge("Background/Top", 1));
  EXPECT_LT(seen, edge("Background/Above", 1));
  EXPECT_NEAR(edge("Background/Top", 1), edge("Background/Above", 0), 0.001f);
}

TEST(SceneryTest, MusicIsLongAndThatOfAllRegionsEquallyLoud) {
  PlayedLevel game(1);
  const auto themes = game.Get<LevelThemeManager>("Background");
  const auto music = BgMusicManager::Instance();
  std::map<std::string, double> loudness;
  for (const auto& view : ViewManager::Instance()->gameViewsLoop) {
    // Several views may share a tune, which is measured once.
    if (loudness.contains(view.bgMusic)) continue;
    const Ref<AudioClip> tune = QivAssetBundleManager::Instance()->GetGameMusic(view.bgMusic);
    ASSERT_TRUE(tune) << view.name;
    EXPECT_GT(tune->Length(), 60) << view.name;
    themes->PlayIngameMusic(tune);
    game.Run(3);
    // The tune may be in either of the two players, and its volume has to come from the one that
    // holds it.
    const auto& player = music->s1->Clip() == tune ? music->s1 : music->s2;
    loudness[view.bgMusic] = Loudness(*tune, player->Volume());
  }
  // The tune of the first region is the measure; the others may differ by one decibel.
  for (const auto& [tune, decibels] : loudness) EXPECT_NEAR(decibels, loudness["InGame_1"], 1) << tune;
  for (const auto& tune : {music->menuMusic, music->mapMusic, ResourceLoader::Instance()->GetAudio("Xmas", true)}) {
    EXPECT_GT(tune->Length(), 60) << tune->name;
  }
}

TEST(SceneryTest, AnAnimalCrossesTheMeadowUntilTheLevelEnds) {
  PlayedLevel game(1);
  const auto mover = game.Find("Animals/Mover");
  game.RunUntil([&] { return mover->IsActive(); }, 13);
  const float from = mover->Position().x;
  game.RunUntil([&] { return !mover->IsActive(); }, 40);
  // The signs differ when it has gone from one side of the middle to the other: from -3 to 3 gives
  // -9.
  EXPECT_LT(mover->Position().x * from, 0);
  game.Get<AnimalWalk>("Background/Animals")->GameOver();
  // Longer than both limits above together, 13 and 40, so another animal would have had time to
  // come.
  game.Run(70);
  EXPECT_FALSE(mover->IsActive());
}

TEST(SceneryTest, PlayersCanDoWithoutAnimals) {
  PlayedLevel game(1);
  // Set before Begin, which is what reads it and turns the animals off.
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
  // No entry has this name, so both effects go dark.
  weather.ShowEffect(NONE);
  EXPECT_EQ(shown(), std::pair(false, false));
}
