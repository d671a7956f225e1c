// Enlarges a picture that is too low for its room, as on tall phones; the room's mask cuts off its sides.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class FillsHeight final : public Component {
 public:
  void OnLateUpdate() override;
};

}  // namespace game
