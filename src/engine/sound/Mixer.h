#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>
#include <span>
#include <vector>

#include "engine/sound/AudioSource.h"

namespace engine {

// One clip on its way from a source to the ear. The game's own clock says when it is over; the device, where there is
// one, goes through the samples at its own pace.
struct Voice {
  Ref<AudioSource> source;
  std::shared_ptr<const AudioClip::Samples> samples;
  float share = 1;  // of the source's volume
  bool oneShot = false;

  std::atomic<bool> stopped = false;
  double seconds = 0;  // of the clip that have gone by
  double overFor = 0;
  float volume = 0;
  float pitch = 1;
  bool loop = false;

  double frame = 0;   // that the device has reached
  float reached = 0;  // volume at the end of the last buffer, so that no change clicks
  struct Part {
    size_t block = SIZE_MAX;
    std::vector<int16_t> values;
  };
  std::array<Part, 2> unpacked;  // of packed music, what plays just now

  bool IsOver() const { return stopped || (!loop && seconds + 1e-9 >= samples->Seconds()); }
  void FollowSource();
  void Advance(double by);
  void MixInto(std::span<float> stereo);
  std::array<float, 2> Frame(size_t index);
};

// All voices together. Silence costs nothing: the device is closed when nothing was to be heard for a while.
class Mixer {
 public:
  static constexpr int rate = 44100;

  static Mixer& Get();
  ~Mixer();

  void Add(std::shared_ptr<Voice> voice);
  // Once a step: voices grow older, and what the game has changed on their sources is heard.
  void Step(double seconds);
  void Pause(bool on);
  // Fills pairs of left and right; called on the device's thread.
  void Mix(std::span<float> stereo);

 private:
  bool IsOneTooMany(const Voice& voice) const;
  void WantDevice(bool wanted);
  void FitDevice();
  void CloseDevice();

  std::mutex guard;  // of the voices
  std::vector<std::shared_ptr<Voice>> voices;
  double silentFor = 0;
  std::atomic<bool> paused = false;
  bool resumed = false;
  std::atomic<float> limit = 1;  // the loudness that the last buffer has ended with

  std::mutex deviceGuard;
  std::atomic<bool> deviceWanted = false;
  bool deviceMissing = false;
  uint32_t device = 0;
};

}  // namespace engine
