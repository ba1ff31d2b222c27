#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/sound/Music.h"

// A sound as samples, ready to be mixed. What already plays goes on when its clip is destroyed.
class AudioClip : public Asset {
 public:
  struct Samples {
    int rate = 44100;                   // frames a second
    int channels = 1;                   // 1 or 2
    std::vector<int16_t> values;        // all channels of a frame side by side
    std::shared_ptr<Music> music = {};  // in place of the values

    size_t Frames() const { return music ? music->frames : values.size() / static_cast<size_t>(channels); }
    double Seconds() const { return static_cast<double>(Frames()) / rate; }
  };

  explicit AudioClip(Samples samples) : samples(std::make_shared<const Samples>(std::move(samples))) {}
  explicit AudioClip(const std::shared_ptr<Music>& music) : AudioClip({music->rate, music->channels, {}, music}) {}
  // Reads a WAV file; throws when the bytes are none.
  static AudioClip* Decode(const std::string& bytes);

  // In seconds, at pitch 1.
  float Length() const { return static_cast<float>(samples->Seconds()); }
  const std::shared_ptr<const Samples>& Content() const { return samples; }

 private:
  std::shared_ptr<const Samples> samples;
};
