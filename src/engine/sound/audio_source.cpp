/*
 * Keeps a list of voices and carries it on once a picture in LateUpdate. Play and PlayOneShot only
 * append a voice; PlayOn then lets it follow its source, works out gain and pan for the listener,
 * and starts or adjusts its loudspeaker channel. Each voice counts its own unscaled seconds, so it
 * ends after the clip's length even when no channel ever started. A source has at most one long
 * voice, because Play silences the former one before it begins another.
 */
#include "engine/sound/audio_source.h"

#include <algorithm>
#include <vector>

#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/sound/loudspeaker.h"

COMPONENT(engine::AudioSource)
COMPONENT(engine::AudioListener)

namespace engine {
namespace {

// A sound that plays. It ends by the game's clock, whether or not there is a loudspeaker.
struct Voice {
  Ref<AudioSource> source;
  Ref<SoundClip> clip;
  float volume = 1, reach = 0;
  AudioGroup group = AudioGroup::SoundFx;
  bool isShort = false, loops = false, paused = false;
  Vector3 place;
  double passed = 0;
  Channel channel;
  // How the channel was started. The source's loop may change while it plays, which alters `loops`
  // but not the channel.
  bool channelLoops = false;
};
struct Voices {
  std::vector<Voice> all;
  // A Channel is only a ticket, so dropping a voice would leave its sound ringing.
  ~Voices() {
    for (const Voice& voice : all) voice.channel.Stop();
  }
};
PerRun<Voices> voices;

// The pointer holds only until the list grows or shrinks.
Voice* FindLong(const AudioSource& source) {
  for (Voice& voice : voices->all)
    if (!voice.isShort && voice.source.GetIdentity() == source.GetIdentity()) return &voice;
  return nullptr;
}

void Follow(Voice& voice) {
  const AudioSource* const source = voice.source.Get();
  if (!source || !source->IsRunning()) return;  // a short sound goes on where it was
  voice.place = source->Position();
  voice.reach = source->reach, voice.group = source->group;
  // A short sound keeps the volume it was given at its start.
  if (!voice.isShort) voice.volume = source->volume, voice.loops = source->loop;
}

void Begin(Voice voice) {
  Follow(voice);
  voices->all.push_back(std::move(voice));
  Loudspeaker::Began()(voices->all.back().clip->Name());
}

template <class Condition>
void Silence(Condition condition) {
  std::erase_if(voices->all, [&](const Voice& voice) {
    if (!condition(voice)) return false;
    voice.channel.Stop();
    return true;
  });
}

// ---- what reaches the ears ----

const AudioListener* FindEars() {
  for (Component* found = FirstOfType(TypeOf<AudioListener>()); found; found = NextOfType(*found))
    if (found->IsRunning()) return static_cast<AudioListener*>(found);
  return nullptr;
}

struct Heard {
  float gain = 1, pan = 0;
};
Heard Hear(const Voice& voice, const AudioListener* ears) {
  Heard heard{voice.volume * AudioMixer::Load()->GainOf(voice.group)};
  if (voice.reach <= 0 || !ears) return heard;
  const Vector3 way = voice.place - ears->Position();
  // Squared below: at half the reach the gain is a quarter, and from the full reach on it is zero.
  const float near = 1 - std::min(way.Length() / voice.reach, 1.0f);
  constexpr float Widest = 0.6f;  // never on one side alone
  heard.gain *= near * near;
  const Vector3 right = ears->turns ? ears->Owner().Right() : Vector3::Right();
  heard.pan = Dot(way.Normalized(), right) * Widest;
  return heard;
}

void Emit(Voice& voice, const AudioListener* ears) {
  constexpr double TooLate = 0.3;
  const Heard heard = Hear(voice, ears);
  // A channel that found no place, or lost it, still counts as started, so a voice is never
  // started twice.
  if (voice.channel.HasStarted()) return voice.channel.Set(heard.gain, heard.pan);
  // A short sound whose samples come too late is dropped; a long one still starts.
  if (!Channel::CanStart() || (voice.isShort && voice.passed > TooLate)) return;
  if (auto samples = voice.clip->TakeSamples()) {
    voice.channel = Channel::Start(std::move(samples), voice.loops, voice.isShort, heard.gain);
    voice.channel.Set(heard.gain, heard.pan);
    voice.channel.SetPaused(voice.paused);
    voice.channelLoops = voice.loops;
  }
}

void PlayOn() {
  auto& all = voices->all;
  if (all.empty()) return;
  const AudioListener* const ears = FindEars();
  for (Voice& voice : all) {
    Follow(voice);
    Emit(voice, ears);
    if (!voice.paused) voice.passed += Time::UnscaledDelta();
  }
  // `passed` isn't wound back at each round: a clip of 2 seconds that has looped for 7 ends in the
  // very picture in which its loop is switched off.
  std::erase_if(all, [](const Voice& voice) {
    if (voice.loops || voice.passed < voice.clip->Length()) return false;
    if (voice.channelLoops)
      voice.channel.Stop();  // others ring by themselves until the end: the loudspeaker is a little behind
    return true;
  });
}
const Loop::Joined playing(Stage::LateUpdate, 100, &PlayOn);

}  // namespace

void AudioSource::OnEnabled() {
  if (playOnEnable) Play();
}
void AudioSource::OnDisabled() {
  Silence([&](const Voice& voice) { return !voice.isShort && voice.source.GetIdentity() == GetIdentity(); });
}

void AudioSource::Play() {
  Voice* const voice = FindLong(*this);
  // Only the same clip goes on where it paused. A changed one starts anew.
  if (voice && voice->paused && voice->clip == clip) return Resume();
  OnDisabled();
  if (clip && IsRunning()) Begin({.source = this, .clip = clip});
}

void AudioSource::Stop() {
  Silence([&](const Voice& voice) { return voice.source.GetIdentity() == GetIdentity(); });
}

static void SetPaused(AudioSource& source, bool paused) {
  // Both are set: a channel that hasn't started ignores this, and Emit later hands it the voice's
  // own flag.
  if (Voice* const voice = FindLong(source)) voice->paused = paused, voice->channel.SetPaused(paused);
}
void AudioSource::Pause() { SetPaused(*this, true); }
void AudioSource::Resume() { SetPaused(*this, false); }

bool AudioSource::IsPlaying() const {
  return std::ranges::any_of(
      voices->all, [&](const Voice& voice) { return !voice.paused && voice.source.GetIdentity() == GetIdentity(); });
}

void AudioSource::PlayOneShot(Ref<SoundClip> sound, float soundVolume) {
  if (sound && IsRunning()) Begin({.source = this, .clip = sound, .volume = soundVolume * volume, .isShort = true});
}

}  // namespace engine
