// Whoever dies in a mode is seen to fall, before a page lies over him and tells what it cost.
#pragma once
#include <functional>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/task.h"

namespace game {

class Fall {
 public:
  // Once the hero lies on the ground; at once when he stands. Not at all when its owner is gone by then.
  void Then(Ref<Component> owner, std::function<void()> tell);
  void Forget() { falling_.Cancel(); }

 private:
  static Task<> TellAfterwards(Ref<Component> owner, std::function<void()> tell, CancelToken token);
  CancelSource falling_;
};

}  // namespace game
