/*
 * Turns a named haptic type into a pattern of buzzes and hands it to the device. Every buzz goes
 * through Haptic, which checks setting, system level and device anew, so a repetition already
 * under way falls silent once the setting is off. The longer styles run as tasks that share one
 * cancel source, hence at most one of them goes on at a time.
 */
#include "ui/vibration_service.h"

#include <map>

#include "engine/base/per_run.h"
#include "engine/base/task.h"
#include "engine/device/device.h"
#include "save/game_setting_data.h"

namespace game {
namespace {

constexpr int32_t FirstSystemWithStrengths = 26;
constexpr float ContinuousInterval = 0.15f, TailLength = 0.1f;  // seconds

using Pattern = std::vector<Device::Buzz>;

const Pattern& PatternOf(HapticType type) {
  static const std::map<HapticType, Pattern> patterns = {
      {HapticType::Selection, {{20, 30}}},
      {HapticType::Success, {{10, 150}, {200, 0}, {10, 200}}},
      {HapticType::Warning, {{10, 150}, {250, 0}, {10, 100}}},
      {HapticType::Failure, {{10, 100}, {100, 0}, {10, 100}, {100, 0}, {10, 150}, {100, 0}, {15, 100}}},
      {HapticType::LightImpact, {{30, 50}}},
      {HapticType::MediumImpact, {{40, 100}}},
      {HapticType::HeavyImpact, {{60, 150}}},
      {HapticType::RigidImpact, {{40, 100}}},
      {HapticType::SoftImpact, {{30, 50}}},
      {HapticType::VerySoftImpact, {{20, 20}}},
  };
  // Static, because the function returns a reference; types without an entry, such as None, get
  // this empty pattern and Haptic then does nothing.
  static const Pattern nothing;
  const auto found = patterns.find(type);
  return found == patterns.end() ? nothing : found->second;
}

PerRun<CancelSource> repeating;

Task<> Repeat(HapticType type, float duration, CancelToken token) {
  // Buzzes first and waits afterwards: a duration of 1 gives seven buzzes, at 0, 0.15 and so on up
  // to 0.9 seconds.
  for (float left = duration; left > 0; left -= ContinuousInterval) {
    VibrationService::Haptic(type);
    co_await Seconds(ContinuousInterval, token);
  }
}

Task<> BeginAndEnd(HapticType type, float duration, CancelToken token) {
  VibrationService::Haptic(type);
  // The second buzz starts TailLength before the end, so with a duration of 1 it comes after 0.9
  // seconds.
  co_await Seconds(duration - TailLength, token);
  VibrationService::Haptic(type);
}

}  // namespace

bool VibrationService::IsEnabled() { return GameSettingData::IsPlayVibration(); }

void VibrationService::Haptic(HapticType type) {
  const Pattern& pattern = PatternOf(type);
  if (!pattern.empty() && IsEnabled() && Device::SystemLevel() >= FirstSystemWithStrengths && Device::CanVibrate())
    Device::Vibrate(pattern);
}

void VibrationService::HapticAdvance(HapticType type, HapticStyle style, float duration) {
  if (!IsEnabled()) return;
  // Comes before the switch so that a Single, which takes no token, also ends a running
  // repetition.
  CancelHaptic();
  switch (style) {
    case HapticStyle::Single: return Haptic(type);
    case HapticStyle::Continuous: return Start(Repeat(type, duration, repeating->Renew()));
    case HapticStyle::HeadAndTail: return Start(BeginAndEnd(type, duration, repeating->Renew()));
  }
}

void VibrationService::CancelHaptic() { repeating->Cancel(); }

}  // namespace game
