/*
 * Renders short recipes to samples and checks what can be measured in them: length, pitch,
 * loudness, the seam of a loop, and the message for a mistake. The recipes run through Make, which
 * parses the text and renders the result. One test goes on from there and plays the same sound
 * twice, as a WAV file and as packed music, to compare what a voice mixes from them.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/sound/Mixer.h"
#include "sound/Pack.h"
#include "sound/Synth.h"

namespace {

// A mistake in the recipe leaves here as an exception, whether parsing or rendering finds it; the
// last test relies on that.
sound::Stereo Make(const std::string& recipe) { return sound::Render(sound::Recipe::Parse(recipe)); }

// Counts the steps from zero or below to above zero, which happen once per wave in a plain tone.
// The samples 0, 0.5, -0.5, 0.5 give 2. The loop begins at begin + 1 because it looks back one
// sample, and end must not exceed the size.
int WavesIn(const std::vector<float>& channel, size_t begin, size_t end) {
  int waves = 0;
  for (size_t i = begin + 1; i < end; i++) waves += channel[i - 1] <= 0 && channel[i] > 0;
  return waves;
}

TEST(SoundMakerTest, NotesHaveTheirPitchPlaceAndLoudness) {
  const auto made = Make(
      "tempo 120\n"
      "instrument sine attack 0.001 decay 30\n"
      "play sine A4:4 - A#5 volume 0.2  # a remark\n"
      "length 12\n"
      "volume 0.5\n");
  // At tempo 120 a beat takes half a second, so a length of 12 beats is 6 seconds.
  ASSERT_EQ(made.left.size(), 6 * 44100U);
  // A4 is 440 Hz and is held for 4 beats, or 2 seconds, so it fills the whole first second.
  EXPECT_NEAR(WavesIn(made.left, 0, 44100), 440, 1);
  // The volume on its own line sets the peak of the finished sound: it reaches 0.5 although the
  // notes were played at 0.2.
  EXPECT_NEAR(*std::ranges::max_element(made.left), 0.5, 0.01);
  EXPECT_EQ(made.left, made.right);

  // Without a tempo line the note placed at 1 begins after one second, so the first 44100 samples
  // hold no wave.
  const auto later = Make("instrument sine decay 1\nplay sine A#5 at 1\n");
  EXPECT_EQ(WavesIn(later.left, 0, 44100), 0);
  // A#5 is about 932 Hz, which makes 93 waves in the tenth of a second that 4410 samples last.
  EXPECT_NEAR(WavesIn(later.left, 44100, 44100 + 4410), 93, 1);
}

TEST(SoundMakerTest, LoopsGoOnWithoutASeam) {
  const auto made = Make("length 2\nloop\ninstrument sine decay 3\nplay sine A2 at 1.5\nreverb 0.3 2\n");
  // The note starts at 1.5 and rings past 2, and the reverb rings longer still, but a loop keeps
  // its exact length. What goes over the end has to sound at the beginning.
  ASSERT_EQ(made.left.size(), 2 * 44100U);
  // Two samples are added up, because a single one could happen to lie where the wave crosses
  // zero.
  EXPECT_GT(std::abs(made.left.front()) + std::abs(made.left[100]), 0.01) << "the note still rings";
  float step = 0;
  for (size_t i = 1; i < made.left.size(); i++) step = std::max(step, std::abs(made.left[i] - made.left[i - 1]));
  // The jump from the last sample back to the first may be no larger than the largest step inside
  // the sound; otherwise it would be heard as a click.
  EXPECT_LE(std::abs(made.left.front() - made.left.back()), step);
}

// Over its end and on, so that blocks, sides and the seam of the loop all count.
TEST(SoundMakerTest, PackedMusicSoundsAsItsWavFile) {
  const auto made = Make(
      "length 1.01\nloop\nrate 32000\ninstrument bell partials 1 1 3 0.4 decay 1\n"
      "play bell A3 C5 E6 step 0.3 volume 1 0.5 side 0.5\n");
  const auto play = [](const Ref<AudioClip>& clip) {
    engine::Voice voice;
    voice.samples = clip->Content();
    voice.volume = voice.reached = 1;
    voice.loop = true;
    // Far longer than the clip of 1.01 seconds, so the voice passes the seam of the loop more than
    // once.
    std::vector<float> heard(5 * 44100);
    voice.MixInto(heard);
    return heard;
  };
  const std::string file = sound::Pack(made);
  // The music is first made from the beginning of the file and gets the rest later. A Fill with a
  // file cut short must throw, and must leave the music able to take the whole file afterwards.
  const auto music = std::make_shared<Music>(file.substr(0, 100));
  EXPECT_THROW(music->Fill(file.substr(0, 5000)), std::exception);
  music->Fill(file);
  const auto plain = play(AudioClip::Decode(sound::ToWav(made))), packed = play(new AudioClip(music));
  // Two silent sounds would also be equal, so the plain one must be heard first.
  EXPECT_GT(*std::ranges::max_element(plain), 0.5);
  // Packing changes the samples a little, hence the tolerance. The first sample outside it ends
  // the test, which spares thousands of further messages.
  for (size_t i = 0; i < plain.size(); i++) ASSERT_NEAR(plain[i], packed[i], 0.05) << i;
}

TEST(SoundMakerTest, MistakesNameTheirLine) {
  const std::pair<const char*, const char*> mistakes[] = {
      {"instrument a\nplay b C4", "line 2: \"play\" needs an instrument from a line above"},
      {"instrument a\n\nplay a H4", "line 3: \"H4\" is no note"},
      {"instrument a colour 3", "line 1: \"colour\" is not known here"},
      {"instrument a decay long", "line 1: \"long\" is no number"},
      {"instrument a slide", "line 1: \"slide\" has the wrong number of values"},
      {"instrument a", "nothing is played"},
      {"loop\ninstrument a\nplay a C4", "a loop needs its length"},
  };
  for (const auto& [recipe, message] : mistakes) {
    try {
      Make(recipe);
      // Reached when the recipe was accepted, which would otherwise pass unnoticed.
      ADD_FAILURE() << recipe;
    } catch (const std::runtime_error& error) {
      EXPECT_STREQ(error.what(), message);
    }
  }
}

}  // namespace
