// Lets the character play by itself for some time a day.
#pragma once
#include <string_view>

#include "core/mono_singleton.h"

namespace game {

class AutoPlayManager : public MonoSingleton<AutoPlayManager> {
 public:
  bool IsAutoPlaying = false;
  void StopAutoPlay([[maybe_unused]] std::string_view reason) { IsAutoPlaying = false; }
};

}  // namespace game
