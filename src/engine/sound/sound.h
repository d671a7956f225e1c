// Sounds as content, and the mixer's groups. What plays them in the world or on a screen is an AudioSource.
#pragma once
#include <array>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/event.h"
#include "engine/base/reference.h"
#include "engine/sound/recipe.h"

namespace engine {

// A recipe (recipe.h) or a recording: content/sounds/open_chest.json, .ogg or .wav is "open_chest".
class SoundClip final : public Asset {
 public:
  static Ref<SoundClip> Load(std::string_view address);

  const std::string& Name() const { return name_; }
  float Length() const { return length_; }  // seconds

  // Left and right in turn. Recipes are rendered on a worker, from the first call on; none until it is done. Music, which
  // takes ten megabytes a minute, is rendered anew each time and belongs to whoever plays it. Short ones take turns at being
  // a little higher or lower: a blow that lands a thousand times an hour is never quite the same.
  struct Samples;
  std::shared_ptr<const Samples> TakeSamples();
  void ForgetSamples();  // what a recipe can make anew; who plays them keeps them

 private:
  bool IsMusic() const { return !recipe_.melodies.empty() && length_ > 20; }
  std::string name_;
  Recipe recipe_;
  float length_ = 0;
  std::array<std::shared_ptr<Samples>, 3> samples_;  // all but music and short sounds have one
  size_t turn_ = 0;
};

enum class AudioGroup { BGMusic, SoundFx };
DESCRIBE_ENUM(AudioGroup, BGMusic, SoundFx)

// The volume of each group, as a parameter of the group's name in decibels. It lasts until it is set anew.
class AudioMixer final : public Asset {
 public:
  static Ref<AudioMixer> Load(std::string_view address = "main");  // there is one

  bool SetFloat(std::string_view parameter, float decibels);  // false when there is no such group
  float GetFloat(std::string_view parameter) const;
  float GainOf(AudioGroup group) const;  // 1 at 0 decibels

 private:
  std::array<float, 2> decibels_{};
};

// The device's loudspeaker. Without it, and where there is none, everything plays silently and takes as long.
class Loudspeaker {
 public:
  static void Open();
  static void Close();
  static void SetPaused(bool paused);  // all that plays waits, and goes on where it was

  // Told of each sound that begins, by name.
  static Event<const std::string&>& Began();
};

}  // namespace engine
