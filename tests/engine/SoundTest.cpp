/*
 * Checks when audio sources count as playing and what the mixer gives out for them. Two clocks run
 * apart here: App::Step moves the game's count of how long a source plays, while Listen draws
 * samples from the mixer, so a test decides how far either one goes. The sources play a constant
 * tone, except in the test of pitch, and its level after mixing shows directly which volumes were
 * applied. Where a level glides to a new value, one block is drawn and thrown away before the
 * level is read.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "engine/app/App.h"
#include "engine/sound/Mixer.h"
#include "engine/world/GameObject.h"

namespace {

class SoundTest : public testing::Test {
 protected:
  void SetUp() override { App::Start({}); }
  void TearDown() override { App::Quit(); }

  static AudioClip* Clip(int rate, std::vector<int16_t> samples) {
    return new AudioClip({rate, 1, std::move(samples)});
  }
  // Holds 8192 throughout, a quarter of the 16-bit full scale of 32768, so one tone at full volume
  // is heard as 0.25.
  static AudioClip* Tone(double seconds) {
    const auto frames = static_cast<size_t>(std::lround(seconds * engine::Mixer::rate));
    return Clip(engine::Mixer::rate, std::vector<int16_t>(frames, 8192));
  }
  static AudioSource* Source(AudioClip* clip) {
    auto* source = GameObject::Create("source")->Add<AudioSource>();
    source->clip = clip;
    return source;
  }
  static void Steps(int count) {
    for (int i = 0; i < count; i++) App::Step();
  }
  static std::vector<float> Listen() {
    // Left and right take turns, so this is 256 frames, and back() is the last right sample, where
    // a fade begun in this block has had the most time.
    std::vector<float> stereo(512);
    engine::Mixer::Get().Mix(stereo);
    return stereo;
  }
  // The level that would be heard after a moment.
  static float Heard() { return Listen().back(); }
};

TEST_F(SoundTest, PlayingEndsByItselfAfterTheClipsLength) {
  AudioSource* source = Source(Tone(0.5));
  source->Play();
  // Half a second is 30 steps at 60 a second, so the 30th step ends it.
  Steps(29);
  EXPECT_TRUE(source->IsPlaying());
  Steps(1);
  EXPECT_FALSE(source->IsPlaying());

  source->pitch = 2;
  source->Play();
  // At pitch 2 the clip lasts 15 steps but the two-second shot lasts 60, and the source plays
  // until the later end.
  source->PlayOneShot(Tone(2));
  Steps(59);
  EXPECT_TRUE(source->IsPlaying()) << "the longest of both counts";
  Steps(1);
  EXPECT_FALSE(source->IsPlaying());

  source->loop = true;
  source->Play();
  Steps(1000);
  EXPECT_TRUE(source->IsPlaying());
  source->Stop();
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTest, APauseStopsTheSoundAndNotItsEnd) {
  AudioSource* source = Source(Tone(0.5));
  source->Play();
  Steps(10);
  App::Pause();
  EXPECT_EQ(Heard(), 0);
  App::Resume();
  App::Step(20);  // the clock takes the whole pause at once
  EXPECT_TRUE(source->IsPlaying());
  EXPECT_GT(Heard(), 0);
  // The tone's 30 steps are used up as 10 before the pause, 1 for the long step and 19 here.
  Steps(19);
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTest, NeitherAPauseNorItsEndClicks) {
  Source(Tone(5))->Play();
  std::vector<float> heard = Listen();
  const auto listenOn = [&] {
    const std::vector<float> more = Listen();
    heard.insert(heard.end(), more.begin(), more.end());
  };
  App::Pause();
  for (int i = 0; i < 3; i++) listenOn();
  App::Resume();
  App::Step();
  listenOn();
  EXPECT_NEAR(heard.back(), 0.25, 1e-3);
  // A jump from 0.25 to silence would break the limit of 0.01, so the level has to glide over at
  // least 25 frames. The blocks were joined first, so their borders are checked too.
  for (size_t i = 1; i < heard.size(); i++) ASSERT_NEAR(heard[i], heard[i - 1], 0.01) << i;
}

TEST_F(SoundTest, OnlyActiveSourcesSound) {
  AudioSource* source = Source(Tone(5));
  source->Play();
  source->gameObject->SetActive(false);
  EXPECT_FALSE(source->IsPlaying());
  source->Play();
  EXPECT_FALSE(source->IsPlaying());
  source->playOnActivation = true;
  source->gameObject->SetActive(true);
  EXPECT_TRUE(source->IsPlaying());
  source->SetEnabled(false);
  EXPECT_FALSE(source->IsPlaying());
  source->clip = nullptr;
  // playOnActivation is still set, so both ways of starting are tried without a clip, and neither
  // may throw or count as playing.
  source->SetEnabled(true);
  source->PlayOneShot(nullptr);
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTest, VolumesMultiplyAndChangeWhilePlaying) {
  AudioSource* source = Source(Tone(60));
  source->volume = 0.5f;
  source->Play();
  EXPECT_NEAR(Heard(), 0.125, 1e-4);
  AudioListener::SetVolume(0.5f);
  App::Step();
  // This block lets the level glide to the new volume; the next one reads 0.25 * 0.5 * 0.5 =
  // 0.0625.
  Heard();
  EXPECT_NEAR(Heard(), 0.0625, 1e-4);
  source->ignoresListenerVolume = true;
  App::Step();
  Heard();
  EXPECT_NEAR(Heard(), 0.125, 1e-4);
  source->PlayOneShot(Tone(60), 0.5f);
  // The shot's own volume is multiplied with the source's: 0.125 + 0.25 * 0.5 * 0.5 = 0.1875.
  EXPECT_NEAR(Heard(), 0.1875, 1e-4);
  source->Stop();
  Heard();
  EXPECT_EQ(Heard(), 0);
}

TEST_F(SoundTest, ManySoundsAtOnceStayInRange) {
  // A clip of its own for each source keeps the limit for one repeated clip out of play. The 40
  // tones would add up to 10.
  for (int i = 0; i < 40; i++) Source(Tone(1))->Play();
  Heard();
  EXPECT_NEAR(Heard(), 1, 1e-3);
}

TEST_F(SoundTest, OneClipManyTimesInAStepIsNoLouderThanThree) {
  AudioClip* tone = Tone(1);
  std::vector<AudioSource*> sources;
  for (int i = 0; i < 40; i++) {
    sources.push_back(Source(tone));
    sources.back()->loop = true;
    sources.back()->Play();
  }
  EXPECT_NEAR(Heard(), 0.75, 1e-3);
  // Whoever waits for its end, or for its turn, isn't forgotten.
  EXPECT_TRUE(sources.back()->IsPlaying());
  // The source that stays was begun after 39 others, and it must still be heard at its full 0.25.
  for (int i = 0; i < 39; i++) sources[static_cast<size_t>(i)]->Stop();
  App::Step();
  Heard();
  EXPECT_NEAR(Heard(), 0.25, 1e-3);
  for (int i = 0; i < 5; i++) sources.back()->Play();
  Heard();
  EXPECT_NEAR(Heard(), 0.25, 1e-3) << "begun anew, not five times over";
}

TEST_F(SoundTest, OneClipManyTimesInAStepEndsNoLouderOnALateDevice) {
  AudioClip* tone = Tone(0.1);
  for (int begun = 0; begun < 2; begun++) {
    for (int i = 0; i < 40; i++) Source(tone)->PlayOneShot(Ref(tone), 0.5);
    App::Step();
  }
  // The tone lasts 6 steps, but the mixer hasn't been asked for a sample yet, so the 80 shots at
  // 0.125 begin to sound only now. Together they may reach no more than three full tones, 3 *
  // 0.25.
  Steps(10);  // it is over for the game
  Heard();
  EXPECT_NEAR(Heard(), 0.75, 1e-3);
}

// What a slower or faster clip of another rate sounds like: the distance between two waves says it.
TEST_F(SoundTest, RateAndPitchGiveTheRightNote) {
  const int rate = 22050;
  std::vector<int16_t> wave(rate);
  for (int i = 0; i < rate; i++) {
    wave[static_cast<size_t>(i)] = static_cast<int16_t>(8000 * std::sin(2 * std::numbers::pi * 441 * i / rate));
  }
  AudioSource* source = Source(Clip(rate, wave));
  source->pitch = 1.5f;
  source->Play();
  std::vector<float> stereo(engine::Mixer::rate / 5);  // a tenth of a second
  engine::Mixer::Get().Mix(stereo);
  int waves = 0;
  // Counts where the left channel rises through zero. 441 Hz at pitch 1.5 is 661.5 Hz, which gives
  // about 66 waves in a tenth of a second.
  for (size_t i = 2; i < stereo.size(); i += 2) waves += stereo[i - 2] <= 0 && stereo[i] > 0;
  EXPECT_NEAR(waves, 66, 1);
}

TEST_F(SoundTest, FilesAreReadAndBrokenOnesRefused) {
  // Writes the lowest byte first, as WAV files need it.
  const auto number = [](uint32_t value, int bytes) {
    std::string text;
    for (int i = 0; i < bytes; i++) text += static_cast<char>(value >> (8 * i));
    return text;
  };
  const std::string samples = number(0x4000, 2) + number(0xC000, 2);
  const std::string format =
      number(1, 2) + number(2, 2) + number(22050, 4) + number(88200, 4) + number(4, 2) + number(16, 2);
  // The 40 counts what follows it: 4 for "WAVE", 8 + 16 for the format chunk and 8 + 4 for the
  // data chunk.
  const std::string file =
      "RIFF" + number(40, 4) + "WAVEfmt " + number(16, 4) + format + "data" + number(4, 4) + samples;
  const Ref<AudioClip> clip = AudioClip::Decode(file);
  EXPECT_EQ(clip->Content()->rate, 22050);
  EXPECT_EQ(clip->Content()->channels, 2);
  EXPECT_EQ(clip->Content()->values, (std::vector<int16_t>{0x4000, -0x4000}));
  EXPECT_THROW(AudioClip::Decode("no sound"), std::exception);
  // 30 bytes end in the middle of the format chunk.
  EXPECT_THROW(AudioClip::Decode(file.substr(0, 30)), std::exception);
}

}  // namespace
