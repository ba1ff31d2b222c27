/*
 * Computes the samples of a recipe and writes them as WAV bytes. Render sizes both channels for
 * the longest note and the room's echo, then PlayAll mixes in the notes that Play makes, and
 * AddRoom adds the echoes. Only after that are loops wrapped, the loudest moment found, other
 * sounds cut and everything scaled, since each of these steps needs the finished sum. PlayAll
 * writes without checking bounds and relies on the size that Render chose.
 */
#include "sound/Synth.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <numbers>
#include <random>

namespace sound {

namespace {

constexpr double silence = 6.9;  // exp(-6.9) is a thousandth, which nobody hears

size_t Frames(double seconds, double rate) { return static_cast<size_t>(std::lround(std::max(seconds, 0.0) * rate)); }

// Takes away what lies above a frequency, gently.
class Lowpass {
 public:
  explicit Lowpass(double samplesASecond) : rate(samplesASecond) {}

  double Filter(double value, double hertz) {
    // The part of the distance to the new value that one sample covers: at 44100 samples a second,
    // 1000 hertz gives about 0.13. It is worked out per call, so the frequency may move.
    const double share = 1 - std::exp(-2 * std::numbers::pi * hertz / rate);
    first += share * (value - first);
    return second += share * (first - second);
  }

 private:
  double rate, first = 0, second = 0;
};

double SecondsOf(const Note& note) {
  const Instrument& with = note.instrument;
  // Without sustain the note's length has no influence, and the sound simply decays.
  return with.attack + std::max(with.decay, with.sustain > 0 ? note.length + with.release : 0);
}

std::vector<double> Play(const Note& note, uint32_t seed, double rate) {
  const Instrument& with = note.instrument;
  const auto& filter = with.lowpass;
  std::minstd_rand random(seed);
  Lowpass low(rate), high(rate);
  const bool isBent = with.slide[0] != 0 || with.vibrato[0] != 0;
  double phase = 0;
  std::vector<double> played(Frames(SecondsOf(note), rate));
  for (size_t i = 0; i < played.size(); i++) {
    const double time = static_cast<double>(i) / rate;
    const double fading = std::max(time - with.attack, 0.0);
    if (isBent) {
      // The slide shrinks to a twentieth of its semitones by the time given, as exp(-3) is about
      // 0.05.
      const double bent = with.slide[0] * std::exp(-3 * time / with.slide[1]) +
                          with.vibrato[0] * std::sin(2 * std::numbers::pi * with.vibrato[1] * time);
      // Phase counts cycles and is summed up sample by sample, so a changing pitch bends the wave
      // without jumps.
      phase += note.frequency * std::exp2(bent / 12) / rate;
    } else {
      phase += note.frequency / rate;
    }

    double held = with.sustain;
    if (held > 0) held *= std::exp(-silence * std::max(time - note.length, 0.0) / with.release);
    const auto level = [&](double speed) {
      // The share that isn't sustained fades to a thousandth in the decay time. Partials pass the
      // root of their multiple as speed, so the one at 4 times the frequency fades twice as fast.
      return held + (1 - with.sustain) * std::exp(-silence * speed * fading / with.decay);
    };
    double value = with.noise == 0 ? 0 : with.noise * level(1) * (random() / 1073741824.0 - 1);
    for (size_t p = 0; p < with.partials.size(); p += 2) {
      const double times = with.partials[p];
      // Partials above half the rate would fold back as false tones. The limit stays below that,
      // at 17640 hertz for a rate of 44100.
      if (note.frequency * times > rate / 2.5) continue;
      value += with.partials[p + 1] * level(std::sqrt(times)) * std::sin(2 * std::numbers::pi * times * phase);
    }
    value *= std::min(time / with.attack, 1.0);
    if (!filter.empty()) {
      // Moves by equal ratios: from 4000 to 1000 hertz it stands at 2000 halfway through the
      // decay. A single number stays where it is.
      value = low.Filter(value, filter[0] * std::pow(filter.back() / filter[0], std::min(time / with.decay, 1.0)));
    }
    if (with.highpass > 0) value -= high.Filter(value, with.highpass);
    played[i] = value;
  }
  return played;
}

// A note that returns is worked out once, unless there is noise in it, which never sounds the same.
void PlayAll(const std::vector<Note>& notes, Stereo& sound) {
  // Points into the notes, which must stay unchanged while this runs.
  std::vector<std::pair<const Note*, std::vector<double>>> known;
  uint32_t seed = 1;
  for (const Note& note : notes) {
    auto same = std::ranges::find_if(known, [&](const auto& one) {
      // Begin, volume and side are left out because they are applied while mixing. Length counts
      // only when something is sustained.
      return one.first->frequency == note.frequency && one.first->instrument == note.instrument &&
             (one.first->length == note.length || note.instrument.sustain == 0) && note.instrument.noise == 0;
    });
    if (same == known.end()) same = known.insert(same, {&note, Play(note, seed, sound.rate)});
    // Counts reused notes too, so a note's noise depends only on its place in the recipe and comes
    // out the same on every run.
    seed++;
    // Keeps the sum of the squares equal wherever the note sits: the middle gives 1 and 1, the far
    // right 0 and about 1.41.
    const double left = note.volume * std::sqrt(1 - note.side), right = note.volume * std::sqrt(1 + note.side);
    size_t at = Frames(note.begin, sound.rate);
    for (const double value : same->second) {
      sound.left[at] += static_cast<float>(value * left);
      sound.right[at++] += static_cast<float>(value * right);
    }
  }
}

// A room: echoes that come back ever softer and duller, then smeared.
void AddRoom(std::vector<float>& channel, double rate, double share, double seconds, double width) {
  constexpr std::array echoes{0.0297, 0.0371, 0.0411, 0.0437};
  constexpr std::array smears{0.0050, 0.0017};
  std::vector<float> room(channel.size());
  for (const double echo : echoes) {
    const size_t delay = Frames(echo + width, rate);
    // Chosen so that the repeated echoes are down to a thousandth after the given seconds: 0.0297
    // with 1.5 seconds gives about 0.87 a round.
    const double back = std::exp(-silence * echo / seconds);
    std::vector<double> line(delay);
    double dull = 0;
    for (size_t i = 0; i < channel.size(); i++) {
      // The slot still holds what was written one delay ago, so it must be read before it is
      // overwritten.
      double& slot = line[i % delay];
      room[i] += static_cast<float>(slot / echoes.size());
      dull += 0.6 * (slot - dull);
      slot = channel[i] + back * dull;
    }
  }
  for (const double smear : smears) {
    const size_t delay = Frames(smear + width, rate);
    std::vector<float> line(delay);
    for (float& value : room) {
      const size_t i = static_cast<size_t>(&value - room.data());
      float& slot = line[i % delay];
      // Kept because the slot is overwritten next, and the result needs both the old and the new
      // value.
      const float late = slot;
      slot = value + 0.7f * late;
      value = late - 0.7f * slot;
    }
  }
  for (size_t i = 0; i < channel.size(); i++) channel[i] += static_cast<float>(share) * room[i];
}

// What sounds on beyond the end goes to the beginning, so that a loop has no seam.
void Wrap(std::vector<float>& channel, size_t frames) {
  // The remainder lets a tail longer than the loop go round several times: with 100 frames, 250
  // lands on 50.
  for (size_t i = frames; i < channel.size(); i++) channel[i % frames] += channel[i];
  channel.resize(frames);
}

void End(std::vector<float>& channel, size_t frames, double rate) {
  channel.resize(std::min(frames, channel.size()));
  const size_t fade = std::min(Frames(0.01, rate), channel.size());
  // Fades the last hundredth of a second down to exactly zero, so that the cut doesn't click.
  for (size_t i = 0; i < fade; i++) channel[channel.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
}

}  // namespace

Stereo Render(const Recipe& recipe) {
  const double room = recipe.reverb[0] > 0 ? recipe.reverb[1] : 0;
  double end = recipe.length;
  for (const Note& note : recipe.notes) end = std::max(end, note.begin + SecondsOf(note));
  Stereo sound{recipe.rate, {}, {}};
  // Begin and duration are rounded separately, which can take one frame more than rounding their
  // sum: 0.5 and 0.5 become 1 + 1, not 1. Hence the extra frame.
  for (auto* channel : {&sound.left, &sound.right}) channel->resize(Frames(end + room, sound.rate) + 1);
  PlayAll(recipe.notes, sound);
  if (room > 0) {
    AddRoom(sound.left, sound.rate, recipe.reverb[0], room, 0);
    AddRoom(sound.right, sound.rate, recipe.reverb[0], room, 0.0007);
  }

  float peak = 0;
  size_t last = 0;
  if (recipe.loop) {
    for (auto* channel : {&sound.left, &sound.right}) Wrap(*channel, Frames(recipe.length, sound.rate));
  }
  for (auto* channel : {&sound.left, &sound.right}) {
    // One peak for both sides keeps the balance between them.
    for (const float value : *channel) peak = std::max(peak, std::abs(value));
  }
  for (size_t i = 0; i < sound.left.size(); i++) {
    if (std::max(std::abs(sound.left[i]), std::abs(sound.right[i])) > peak / 1000) last = i;
  }
  for (auto* channel : {&sound.left, &sound.right}) {
    // A loop is not faded, since that would leave a dip at its seam.
    if (!recipe.loop) End(*channel, recipe.length > 0 ? Frames(recipe.length, sound.rate) : last + 1, sound.rate);
    // The lower bound keeps silence from being divided by zero.
    for (float& value : *channel) value *= static_cast<float>(recipe.volume) / std::max(peak, 1e-6f);
  }
  return sound;
}

std::string ToWav(const Stereo& sound) {
  const uint32_t channels = sound.left == sound.right ? 1 : 2;
  std::string samples;
  const auto add = [](std::string& to, uint32_t value, int bytes) {
    for (int i = 0; i < bytes; i++) to += static_cast<char>(value >> (8 * i));
  };
  for (size_t i = 0; i < sound.left.size(); i++) {
    add(samples, static_cast<uint32_t>(std::lround(sound.left[i] * 32767)), 2);
    if (channels == 2) add(samples, static_cast<uint32_t>(std::lround(sound.right[i] * 32767)), 2);
  }
  std::string file = "RIFF";
  // The size counts what follows it: 4 bytes of "WAVE", 24 of format and 8 before the samples make
  // 36.
  add(file, static_cast<uint32_t>(samples.size()) + 36, 4);
  file += "WAVEfmt ";
  add(file, 16, 4);
  add(file, 1, 2);  // plain samples
  add(file, channels, 2);
  add(file, static_cast<uint32_t>(sound.rate), 4);
  add(file, static_cast<uint32_t>(sound.rate) * channels * 2, 4);
  add(file, channels * 2, 2);
  add(file, 16, 2);
  file += "data";
  add(file, static_cast<uint32_t>(samples.size()), 4);
  return file + samples;
}

}  // namespace sound
