// The channels of the device's loudspeaker, for what plays sounds.
#pragma once
#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/sound/sound.h"

namespace engine {

struct SoundClip::Samples {
  std::vector<int16_t> values;
  std::atomic<bool> ready = false;
};

// One sound on its way out. Harmless when it has ended, or had to make room for a louder one.
class Channel {
 public:
  // `mayYield`: a short sound that nobody misses among many.
  static Channel Start(std::shared_ptr<const SoundClip::Samples> samples, bool loops, bool mayYield, float gain);
  static bool CanStart();  // false without a loudspeaker

  bool HasStarted() const { return ticket_ != 0; }
  void Set(float gain, float pan) const;  // pan: -1 left, 1 right
  void SetPaused(bool paused) const;
  void Stop() const;

 private:
  uint32_t ticket_ = 0;
};

// Throws when it can't be read.
std::vector<int16_t> ReadRecording(const std::string& bytes);

}  // namespace engine
