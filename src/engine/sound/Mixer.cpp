#include "engine/sound/Mixer.h"

#include <SDL.h>
#include <dlfcn.h>

#include <cmath>

#include "engine/app/App.h"
#include "engine/base/Threads.h"
#include "engine/sound/PackedMusic.h"
#include "engine/world/GameObject.h"
#include "engine/world/Time.h"

namespace engine {
namespace {

constexpr double silenceBeforeClosing = 5;
// The device begins later than the game's clock and may still finish what the game counts as over.
constexpr double deviceDelay = 0.5;

Static<Mixer> mixer;

}  // namespace

void Voice::FollowSource() {
  if (!source || !source->IsEnabled() || !source->gameObject->IsActiveInTree()) {
    stopped = true;
    return;
  }
  const float listener = source->ignoresListenerVolume ? 1 : AudioListener::Volume();
  volume = std::clamp(source->volume * share * listener, 0.0f, 1.0f);
  pitch = std::max(source->pitch, 0.0f);
  loop = source->loop && !oneShot;
}

void Voice::Advance(double by) {
  if (IsOver()) {
    overFor += by;
    return;
  }
  FollowSource();
  seconds += by * pitch;
  if (loop) seconds = std::fmod(seconds, std::max(samples->Seconds(), 1e-3));
}

std::array<float, 2> Voice::Frame(size_t index) {
  const std::vector<int16_t>* values = &samples->values;
  if (samples->music) {
    if (!samples->music->IsThere()) return {};
    const size_t block = index / packed::blockFrames;
    Part& part = unpacked[block % 2];
    if (part.block != block) samples->music->Unpack(part.block = block, part.values);
    values = &part.values;
    index %= packed::blockFrames;
  }
  const auto channels = static_cast<size_t>(samples->channels);
  return {static_cast<float>((*values)[index * channels]),
          static_cast<float>((*values)[index * channels + channels - 1])};
}

void Voice::MixInto(std::span<float> stereo) {
  const float target = stopped ? 0 : volume;
  const float change = (target - reached) / (static_cast<float>(stereo.size()) / 2);
  const auto frames = static_cast<double>(samples->Frames());
  const double advance = static_cast<double>(pitch) * samples->rate / Mixer::rate;
  for (size_t i = 0; i + 1 < stereo.size(); i += 2) {
    if (frame >= frames) {
      if (!loop || frames == 0) return;
      frame = std::fmod(frame, frames);
    }
    const auto here = static_cast<size_t>(frame);
    const size_t next = here + 1 < samples->Frames() ? here + 1 : loop ? 0 : here;
    const auto between = static_cast<float>(frame - static_cast<double>(here));
    reached += change;
    const std::array<float, 2> a = Frame(here), b = Frame(next);
    for (size_t side = 0; side < 2; side++) {
      stereo[i + side] += (a[side] + (b[side] - a[side]) * between) * reached / 32768;
    }
    frame += advance;
  }
  reached = target;
}

Mixer& Mixer::Get() { return *mixer; }

Mixer::~Mixer() {
  paused = true;
  if (device) CloseDevice();
}

void Mixer::Add(std::shared_ptr<Voice> voice) {
  const std::lock_guard lock(guard);
  voice->FollowSource();
  if (IsOneTooMany(*voice)) voice->volume = 0;
  voice->reached = voice->volume;
  voices.push_back(std::move(voice));
}

// A whole board may burst in one step. A clip that runs a hundred times side by side is a bang, so three are heard.
bool Mixer::IsOneTooMany(const Voice& voice) const {
  int together = 0;
  for (const auto& other : voices) {
    if (other.get() == &voice || together == 3) break;
    together += other->samples == voice.samples && other->seconds == voice.seconds && other->overFor == voice.overFor &&
                !other->stopped;
  }
  return together == 3;
}

void Mixer::Step(double seconds) {
  if (voices.empty() && !deviceWanted) return;
  if (std::exchange(resumed, false)) seconds = Time::step;  // sounds stood still while the clock went on
  bool audible = false;
  {
    const std::lock_guard lock(guard);
    std::erase_if(voices, [&](const std::shared_ptr<Voice>& voice) {
      voice->Advance(seconds);
      return voice->overFor > deviceDelay;
    });
    for (const auto& voice : voices) {
      if (IsOneTooMany(*voice)) voice->volume = 0;
      audible |= voice->volume > 0 && !voice->IsOver();
    }
  }
  silentFor = audible ? 0 : silentFor + seconds;
  WantDevice(silentFor < silenceBeforeClosing);
}

void Mixer::Pause(bool on) {
  paused = on;
  resumed = !on;
  if (on) WantDevice(false);
}

void Mixer::Mix(std::span<float> stereo) {
  std::ranges::fill(stereo, 0.0f);
  const bool fallsSilent = paused;
  float level = limit;
  if (fallsSilent && level == 0) return;
  {
    const std::lock_guard lock(guard);
    for (const auto& voice : voices) voice->MixInto(stereo);
  }
  // Many sounds at once get quieter together instead of crackling, and a pause fades out and in instead of clicking.
  float peak = 1;
  for (const float value : stereo) peak = std::max(peak, std::abs(value));
  const float next = fallsSilent ? 0 : 1 / peak;
  const float change = (next - level) / static_cast<float>(stereo.size());
  for (float& value : stereo) value = std::clamp(value * (level += change), -1.0f, 1.0f);
  limit = next;
}

void Mixer::WantDevice(bool wanted) {
  if (deviceWanted == wanted || !App::Options().window) return;
  deviceWanted = wanted;
  Threads::InBackground([] { Get().FitDevice(); });
}

static void IgnoreAlsaError(const char*, int, const char*, int, const char*, ...) {}

// On a machine without a sound card ALSA would fill the terminal; the log tells of a missing device.
static void SilenceAlsa() {
  using SetHandler = int(decltype(&IgnoreAlsaError));
  const auto setHandler = reinterpret_cast<SetHandler*>(dlsym(RTLD_DEFAULT, "snd_lib_error_set_handler"));
  if (setHandler) setHandler(IgnoreAlsaError);
}

void Mixer::CloseDevice() {
  // What a pause or the end breaks off fades out first. A device that hangs isn't waited for.
  for (int tries = 0; tries < 20 && paused && limit > 0; tries++) SDL_Delay(5);
  SDL_CloseAudioDevice(std::exchange(device, 0));
}

// Opening and closing can take longer than a step, so neither happens on the main thread. A device that is missing is
// looked for again after each silence and each pause.
void Mixer::FitDevice() {
  const std::lock_guard lock(deviceGuard);
  if (deviceWanted == (device != 0)) return;
  if (!deviceWanted) return CloseDevice();
  SDL_AudioSpec spec{};
  spec.freq = rate;
  spec.format = AUDIO_F32SYS;
  spec.channels = 2;
  spec.samples = 512;
  spec.userdata = this;
  spec.callback = [](void* self, Uint8* bytes, int length) {
    static_cast<Mixer*>(self)->Mix({reinterpret_cast<float*>(bytes), static_cast<size_t>(length) / sizeof(float)});
  };
  SilenceAlsa();
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) device = SDL_OpenAudioDevice(nullptr, 0, &spec, nullptr, 0);
  const bool wasMissing = std::exchange(deviceMissing, device == 0);
  if (!deviceMissing) return SDL_PauseAudioDevice(device, 0);
  if (!wasMissing) Log::Message(std::string("No sound device: ") + SDL_GetError());
}

}  // namespace engine
