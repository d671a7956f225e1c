// What shows itself for a moment: it fades in, stays, and fades out again.
#pragma once
#include <functional>
#include <optional>

#include "core/prelude.h"
#include "engine/base/task.h"

namespace game {

struct Appearance {
  float fadeSeconds = 0.5f, staySeconds = 2;
  std::optional<float> goingSeconds{};  // it fades out as fast as it came, unless told

  // Something of this kind is before the player's eyes.
  static bool IsAnyUnderWay();

  // Cancelling leaves it as visible as it is.
  Task<> Play(std::function<void(float alpha)> show, CancelToken token) const;
};

}  // namespace game
