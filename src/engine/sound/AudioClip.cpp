/*
 * Makes clips from two kinds of files. WAV bytes are decoded at once into 16-bit samples of one or
 * two channels at the file's own rate. Packed music gives its clip from the head alone while a
 * background task fills in the rest, so the length is known before there is anything to hear.
 */
#include "engine/sound/AudioClip.h"

#include <SDL.h>

#include <cstring>
#include <stdexcept>

#include "engine/base/Threads.h"

static const AssetRegistration<AudioClip> clips({".wav"},
                                                [](const AssetFile& file) { return AudioClip::Decode(file.Bytes()); });

// A level doesn't wait for its music, which rises from silence anyway.
static const AssetRegistration<AudioClip> tunes({".music"}, [](const AssetFile& file) {
  AssetFile head = file;
  head.size = 100;
  const auto music = std::make_shared<Music>(head.Bytes());
  // The task shares the music, so the clip may go before it is filled.
  Threads::InBackground([file, music] { music->Fill(file.Bytes()); });
  return new AudioClip(music);
});

AudioClip* AudioClip::Decode(const std::string& bytes) {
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
  // SDL converts in place, so the room has to hold the largest stage: 1000 bytes of 8-bit mono
  // need at least 2000.
  std::vector<Uint8> room(static_cast<size_t>(length) * static_cast<size_t>(convert.len_mult));
  std::copy_n(loaded, length, room.begin());
  convert.buf = room.data();
  // When nothing needs converting, len_cvt stays as set here and the frames still come out right.
  convert.len = convert.len_cvt = static_cast<int>(length);
  if (convert.needed) SDL_ConvertAudio(&convert);

  Samples samples{spec.freq, channels, {}};
  const size_t frames = static_cast<size_t>(convert.len_cvt) / sizeof(int16_t) / channels;
  samples.values.resize(frames * channels);
  std::memcpy(samples.values.data(), room.data(), samples.values.size() * sizeof(int16_t));
  return new AudioClip(std::move(samples));
}
