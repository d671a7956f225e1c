// One after another, with a pause between two; without a pause, all at once.
//
//   volley_ = StartRoutine(InTurn(5, 0.2f, [this](int shot) { return Fire(shot); }));   // false: no more
#pragma once
#include <functional>

#include "core/prelude.h"
#include "engine/base/task.h"

namespace game {

Task<> InTurn(int times, float pause, std::function<bool(int)> act);  // at least once

}  // namespace game
