/*
 * Loads sounds from a recording or a recipe, hands out their samples and keeps the volume of each
 * group. A clip knows its length once it is loaded, but a recipe's samples come later from a
 * worker, so callers ask TakeSamples again until it gives them. Samples are shared: a clip that
 * lets go of them doesn't take them from whoever still plays them.
 */
#include "engine/sound/sound.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/waiting.h"
#include "engine/content/assets.h"
#include "engine/content/files.h"
#include "engine/sound/loudspeaker.h"

namespace engine {
namespace {

PerRun<AssetTable<SoundClip>> clips;
PerRun<AudioMixer> mixer;
PerRun<Event<const std::string&>> began;

// A recording wins over a recipe of the same address, and .ogg over .wav. Empty when there is no
// recording.
std::string FindRecording(std::string_view address) {
  for (const char* ending : {".ogg", ".wav"})
    if (std::string path = "sounds/" + std::string(address) + ending; ContentFiles::Has(path)) return path;
  return {};
}

}  // namespace

Event<const std::string&>& Loudspeaker::Began() { return *began; }

Ref<SoundClip> SoundClip::Load(std::string_view address) {
  return clips->Get(address, [&](SoundClip& clip) {
    clip.name_ = address;
    const std::string recording = FindRecording(address);
    if (recording.empty()) {
      clip.recipe_ = Recipe::Read(address);
      // Set before TakeSamples, which needs the length to tell music and short sounds from the
      // rest.
      clip.length_ = clip.recipe_.Length();
      if (Channel::CanStart() && !clip.IsMusic()) clip.TakeSamples();  // ready when it is first wanted
      return;
    }
    // In the first place, where TakeSamples looks when the recipe has no tones.
    const auto samples = clip.samples_.front() = std::make_shared<Samples>();
    try {
      samples->values = ReadRecording(ContentFiles::Read(recording));
    } catch (const std::exception& error) {
      throw std::runtime_error(Format("{0}: {1}", recording, error.what()));
    }
    samples->ready = true;
    clip.length_ = static_cast<float>(samples->values.size() / 2) / Recipe::Rate;
  });
}

std::shared_ptr<const SoundClip::Samples> SoundClip::TakeSamples() {
  constexpr float Short = 0.7f;
  constexpr std::array Tunes{1.0f, 1.05f, 0.95f};
  const bool varies = length_ < Short && !recipe_.tones.empty();
  // A sound of 0.3 seconds is tuned by 1, 1.05, 0.95, then 1 again. turn_ moves on only when
  // samples are handed out, so asking during a rendering asks for the same ones.
  const size_t turn = varies ? turn_ % Tunes.size() : 0;
  std::shared_ptr<Samples>& samples = samples_[turn];
  if (!samples) {
    samples = std::make_shared<Samples>();
    Recipe recipe = recipe_;
    recipe.tune *= Tunes[turn];
    PostToWorker([samples, recipe = std::move(recipe)] {
      samples->values = recipe.Render();
      samples->ready = true;
    });
  }
  if (!samples->ready) return nullptr;
  ++turn_;
  // Music leaves the clip here, so the next call starts a new rendering.
  return IsMusic() ? std::exchange(samples, nullptr) : samples;
}

void SoundClip::ForgetSamples() {
  if (recipe_.Length() <= 0) return;
  // Those still being rendered stay, or the next call would render them a second time.
  for (std::shared_ptr<Samples>& samples : samples_)
    if (samples && samples->ready) samples.reset();
}
static const bool forgets =
    (App::LetGoToSaveMemory([] { clips->ForEach([](SoundClip& clip) { clip.ForgetSamples(); }); }), true);

// ---- the mixer ----

static std::optional<size_t> FindGroup(std::string_view name) {
  for (const auto& [known, group] : EnumNames(AudioGroup{}))
    if (known == name) return static_cast<size_t>(group);
  return {};
}

Ref<AudioMixer> AudioMixer::Load(std::string_view) { return Ref<AudioMixer>(*mixer); }

bool AudioMixer::SetFloat(std::string_view parameter, float decibels) {
  const auto group = FindGroup(parameter);
  if (group) decibels_[*group] = decibels;
  return group.has_value();
}
float AudioMixer::GetFloat(std::string_view parameter) const {
  const auto group = FindGroup(parameter);
  return group ? decibels_[*group] : 0;
}
float AudioMixer::GainOf(AudioGroup group) const {
  constexpr float Silence = -80;
  const float decibels = decibels_[static_cast<size_t>(group)];
  // -20 decibels give 0.1; -80 and less are cut to true silence.
  return decibels <= Silence ? 0 : std::pow(10.0f, decibels / 20);
}

}  // namespace engine
