#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"

// A sound as samples, ready to be mixed. What already plays goes on when its clip is destroyed.
class AudioClip : public Asset {
 public:
  struct Samples {
    int rate = 44100;             // frames a second
    int channels = 1;             // 1 or 2
    std::vector<int16_t> values;  // all channels of a frame side by side
    std::string packed = {};      // in place of the values; see PackedSound.h
    size_t packedFrames = 0;

    size_t Frames() const { return packed.empty() ? values.size() / static_cast<size_t>(channels) : packedFrames; }
    double Seconds() const { return static_cast<double>(Frames()) / rate; }
    // Fills the values of one block of a packed sound.
    void Unpack(size_t block, std::vector<int16_t>& to) const;
  };

  explicit AudioClip(Samples samples) : samples(std::make_shared<const Samples>(std::move(samples))) {}
  // Reads a WAV file or packed music; throws when the bytes are neither.
  static AudioClip* Decode(std::string bytes);

  // In seconds, at pitch 1.
  float Length() const { return static_cast<float>(samples->Seconds()); }
  const std::shared_ptr<const Samples>& Content() const { return samples; }

 private:
  std::shared_ptr<const Samples> samples;
};
