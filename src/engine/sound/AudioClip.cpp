#include "engine/sound/AudioClip.h"

#include <SDL.h>

#include <cstring>
#include <stdexcept>

#include "engine/sound/PackedSound.h"

namespace packed = engine::packed;

static const AssetRegistration<AudioClip> clips({".wav", ".music"},
                                                [](const AssetFile& file) { return AudioClip::Decode(file.Bytes()); });

static AudioClip* KeepPacked(std::string bytes) {
  std::array<uint32_t, 3> head{};
  if (bytes.size() >= packed::headSize) std::memcpy(head.data(), bytes.data() + packed::markSize, sizeof(head));
  const auto [rate, channels, frames] = head;
  const size_t blocks = (frames + packed::blockFrames - 1) / packed::blockFrames;
  if (rate == 0 || channels < 1 || channels > 2 ||
      bytes.size() != packed::headSize + blocks * channels * packed::blockSize) {
    throw std::runtime_error("broken music");
  }
  return new AudioClip({static_cast<int>(rate), static_cast<int>(channels), {}, std::move(bytes), frames});
}

void AudioClip::Samples::Unpack(size_t block, std::vector<int16_t>& to) const {
  const auto sides = static_cast<size_t>(channels);
  to.resize(packed::blockFrames * sides);
  const char* next = packed.data() + packed::headSize + block * sides * packed::blockSize;
  const auto byte = [&next] { return static_cast<uint8_t>(*next++); };
  const auto sample = [&byte] {
    const int low = byte();
    return static_cast<int16_t>(low | byte() << 8);
  };
  for (size_t side = 0; side < sides; side++) {
    packed::History history;
    history.last = sample();
    history.older = sample();
    for (size_t i = side; i < to.size();) {
      const int head = byte();
      const auto& way = packed::ways[static_cast<size_t>(head >> 4) % packed::ways.size()];
      for (size_t pair = 0; pair < packed::groupFrames / 2; pair++) {
        const int both = byte();
        for (const int steps : {both >> 4, both & 15}) {
          to[i] = static_cast<int16_t>(history.Next(way, steps - 8, head & 15));
          i += sides;
        }
      }
    }
  }
}

AudioClip* AudioClip::Decode(std::string bytes) {
  if (bytes.starts_with(packed::mark)) return KeepPacked(std::move(bytes));
  SDL_AudioSpec spec;
  Uint8* loaded = nullptr;
  Uint32 length = 0;
  if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1, &spec, &loaded, &length)) {
    throw std::runtime_error(std::string("not a sound: ") + SDL_GetError());
  }
  const std::unique_ptr<Uint8, decltype(&SDL_FreeWAV)> held(loaded, &SDL_FreeWAV);
  const Uint8 channels = spec.channels > 1 ? 2 : 1;
  SDL_AudioCVT convert;
  if (SDL_BuildAudioCVT(&convert, spec.format, spec.channels, spec.freq, AUDIO_S16SYS, channels, spec.freq) < 0) {
    throw std::runtime_error(std::string("a sound of an unknown kind: ") + SDL_GetError());
  }
  std::vector<Uint8> room(static_cast<size_t>(length) * static_cast<size_t>(convert.len_mult));
  std::copy_n(loaded, length, room.begin());
  convert.buf = room.data();
  convert.len = convert.len_cvt = static_cast<int>(length);
  if (convert.needed) SDL_ConvertAudio(&convert);

  Samples samples{spec.freq, channels, {}};
  const size_t frames = static_cast<size_t>(convert.len_cvt) / sizeof(int16_t) / channels;
  samples.values.resize(frames * channels);
  std::memcpy(samples.values.data(), room.data(), samples.values.size() * sizeof(int16_t));
  return new AudioClip(std::move(samples));
}
