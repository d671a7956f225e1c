// What the player feels: small buzzes by name. None while the settings say so, or on a device that can't.
//
//   VibrationService::LightImpact();
//   VibrationService::HapticAdvance(HapticType::SoftImpact, HapticStyle::Continuous, 1);
//
// Nothing in the game calls HapticAdvance yet.
#pragma once
#include "core/prelude.h"
#include "engine/base/describe.h"

namespace game {

enum class HapticType {
  Selection = 0,
  Success = 1,
  Warning = 2,
  Failure = 3,
  LightImpact = 4,
  MediumImpact = 5,
  HeavyImpact = 6,
  RigidImpact = 7,
  SoftImpact = 8,
  None = 9,
  VerySoftImpact = 10
};
DESCRIBE_ENUM(HapticType, Selection, Success, Warning, Failure, LightImpact, MediumImpact, HeavyImpact, RigidImpact,
              SoftImpact, None, VerySoftImpact)

enum class HapticStyle { Single = 0, Continuous = 1, HeadAndTail = 2 };

class VibrationService {
 public:
  static bool IsEnabled();  // the player's switch

  static void Haptic(HapticType type);
  static void Selection() { Haptic(HapticType::Selection); }
  static void Success() { Haptic(HapticType::Success); }
  static void Warning() { Haptic(HapticType::Warning); }
  static void Failure() { Haptic(HapticType::Failure); }
  static void LightImpact() { Haptic(HapticType::LightImpact); }
  static void MediumImpact() { Haptic(HapticType::MediumImpact); }
  static void HeavyImpact() { Haptic(HapticType::HeavyImpact); }
  static void RigidImpact() { Haptic(HapticType::RigidImpact); }
  static void SoftImpact() { Haptic(HapticType::SoftImpact); }
  static void None() { Haptic(HapticType::None); }
  static void VerySoftImpact() { Haptic(HapticType::VerySoftImpact); }

  // Again and again for so many seconds of game time, or at their beginning and end. Ends the one before.
  static void HapticAdvance(HapticType type, HapticStyle style, float duration);
  static void CancelHaptic();
};

}  // namespace game
