/*
 * Plays samples on a fixed set of SDL_mixer channels. Channel::Start draws a new ticket, finds a
 * place for the sound and writes the ticket there; later calls look the ticket up and do nothing
 * once another sound has taken the place. Samples are shared with the device without a copy, so
 * they must outlive their playing. ReadRecording also needs an open mixer, since decoding converts
 * to the mixer's format, and opens one itself if there is none.
 */
#include "engine/sound/loudspeaker.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

#include <algorithm>
#include <array>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/base/time.h"

namespace engine {
namespace {

constexpr int ChannelCount = 32;

struct Playing {
  uint32_t ticket = 0;
  std::shared_ptr<const SoundClip::Samples> samples;  // kept while the device reads them
  Mix_Chunk chunk{};
  float gain = 0;
  bool mayYield = false, isPanned = false, isPaused = false;
  int64_t picture = 0;
};
std::array<Playing, ChannelCount> channels;
uint32_t lastTicket = 0;
bool isOpen = false, isWholePaused = false;

// Without a device the mixer works into the void.
void OpenMixer(bool wantsDevice) {
  if (isOpen) return;
  SDL_SetHint(SDL_HINT_AUDIO_CATEGORY, "ambient");  // iPhones: silent when the phone is, beside the player's own music
  SDL_InitSubSystem(SDL_INIT_AUDIO);
  // The driver is chosen when the audio subsystem starts, so it has to be shut down and started
  // again for the hint to count.
  if (!wantsDevice || SDL_GetNumAudioDevices(0) == 0) {
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
    SDL_InitSubSystem(SDL_INIT_AUDIO);
  }
  constexpr int Stereo = 2, BufferSize = 1024;
  // The same format as the samples have, 16 bits with left and right in turn, so that they can be
  // handed over as they are.
  if (Mix_OpenAudioDevice(Recipe::Rate, AUDIO_S16SYS, Stereo, BufferSize, nullptr, 0) != 0) {
    Log::Info("[Sound] the game stays silent: {0}", Mix_GetError());
    return;
  }
  Mix_Init(MIX_INIT_OGG);
  Mix_AllocateChannels(ChannelCount);
  isOpen = true;
}

// A piece of music takes ten megabytes, and its channel may stay free for long.
void ForgetWhatHasEnded() {
  // A paused channel still counts as playing and keeps its samples.
  for (int i = 0; i < ChannelCount; ++i)
    if (!Mix_Playing(i)) channels[static_cast<size_t>(i)].samples.reset();
}

// A free channel, else that of the oldest sound that may yield and is no louder than the new one.
int FindChannel(float gain) {
  int oldest = -1;
  // Start has already raised lastTicket, so the ticket of any sound still playing is lower. If
  // none may yield, -1 is returned and the new sound isn't heard.
  uint32_t ticket = lastTicket;
  for (int i = 0; i < ChannelCount; ++i) {
    if (!Mix_Playing(i)) return i;
    const Playing& playing = channels[static_cast<size_t>(i)];
    if (playing.mayYield && playing.gain <= gain && playing.ticket < ticket) ticket = playing.ticket, oldest = i;
  }
  return oldest;
}

// Twice at the same moment a sound is only louder.
bool IsHeardAlready(const SoundClip::Samples& samples, float gain) {
  return std::ranges::any_of(channels, [&](const Playing& playing) {
    return playing.samples.get() == &samples && playing.picture == Time::Picture() && playing.gain >= gain;
  });
}

int FindTicket(uint32_t ticket) {
  // Zero is the ticket of unused places too, and would find one of them.
  if (ticket == 0) return -1;
  const auto found = std::ranges::find(channels, ticket, &Playing::ticket);
  return found == channels.end() ? -1 : static_cast<int>(found - channels.begin());
}

void PauseOrGoOn(int number) {
  // Either pause is enough to keep it silent; it goes on only when both are lifted.
  const bool rests = isWholePaused || channels[static_cast<size_t>(number)].isPaused;
  rests ? Mix_Pause(number) : Mix_Resume(number);
}

}  // namespace

void Loudspeaker::Open() { OpenMixer(true); }

void Loudspeaker::Close() {
  if (!isOpen) return;
  // The device must be closed before the samples are let go below, for it reads from them.
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  channels = {};
  isOpen = false;
}

void Loudspeaker::SetPaused(bool paused) {
  isWholePaused = paused;
  for (int i = 0; isOpen && i < ChannelCount; ++i) PauseOrGoOn(i);
}

bool Channel::CanStart() { return isOpen; }

Channel Channel::Start(std::shared_ptr<const SoundClip::Samples> samples, bool loops, bool mayYield, float gain) {
  Channel started;
  // Given even when no place is found, so that HasStarted holds and the caller doesn't try again.
  started.ticket_ = ++lastTicket;
  ForgetWhatHasEnded();
  const int number = IsHeardAlready(*samples, gain) ? -1 : FindChannel(gain);
  if (number < 0) return started;
  // Must come before the samples are replaced: the mixer may still be reading the old ones.
  Mix_HaltChannel(number);
  Playing& playing = channels[static_cast<size_t>(number)];
  playing.ticket = started.ticket_;
  playing.samples = std::move(samples);
  playing.mayYield = mayYield;
  playing.picture = Time::Picture();
  const auto& values = playing.samples->values;
  // The leading 0 tells the mixer that the memory isn't its own to free.
  playing.chunk = {0, reinterpret_cast<Uint8*>(const_cast<int16_t*>(values.data())),
                   static_cast<Uint32>(values.size() * sizeof(int16_t)), MIX_MAX_VOLUME};
  Mix_SetPanning(number, 255, 255);
  playing.isPanned = playing.isPaused = false;
  // Before it plays, or it would begin as loud as the sound that had the channel before.
  started.Set(gain, 0);
  Mix_PlayChannel(number, &playing.chunk, loops ? -1 : 0);
  PauseOrGoOn(number);
  return started;
}

void Channel::Set(float gain, float pan) const {
  const int number = FindTicket(ticket_);
  if (number < 0) return;
  Playing& playing = channels[static_cast<size_t>(number)];
  playing.gain = gain;
  constexpr float Doubled = 2;  // sounds are rendered at half the volume
  // A gain of 1 gives 64 of 128, a gain of 2 the full volume; more is cut.
  Mix_Volume(number, static_cast<int>(std::clamp(gain / Doubled, 0.0f, 1.0f) * MIX_MAX_VOLUME + 0.5f));
  // Once panned, it must also be told of 0, or it would stay at the side.
  if (pan == 0 && !playing.isPanned) return;
  playing.isPanned = true;
  // The nearer side stays full and the other is lowered: a pan of 0.5 gives 127 left and 255
  // right.
  const auto side = [](float share) { return static_cast<Uint8>(std::min(share, 1.0f) * 255); };
  Mix_SetPanning(number, side(1 - pan), side(1 + pan));
}

void Channel::SetPaused(bool paused) const {
  const int number = FindTicket(ticket_);
  if (number < 0) return;
  channels[static_cast<size_t>(number)].isPaused = paused;
  PauseOrGoOn(number);
}

// Cut off in the middle of a swing, it would crack.
void Channel::Stop() const {
  constexpr int FadeMilliseconds = 80;
  const int number = FindTicket(ticket_);
  if (number < 0) return;
  const bool fades = !Mix_Paused(number) && Mix_FadeOutChannel(number, FadeMilliseconds) > 0;  // not what is silent
  if (!fades) Mix_HaltChannel(number);
}

std::vector<int16_t> ReadRecording(const std::string& bytes) {
  OpenMixer(false);
  // The last argument lets the mixer close the stream, also on failure.
  Mix_Chunk* const chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1);
  if (!chunk) throw std::runtime_error(Mix_GetError());
  std::vector<int16_t> values(chunk->alen / sizeof(int16_t));
  std::copy_n(reinterpret_cast<const int16_t*>(chunk->abuf), values.size(), values.begin());
  // At half the volume like rendered sounds, since Channel::Set doubles all of them.
  for (int16_t& value : values) value /= 2;
  Mix_FreeChunk(chunk);
  return values;
}

}  // namespace engine
