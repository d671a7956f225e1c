// Signs for kinds of damage, behind a word on what they do. It is gone while there are none.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/screen/image.h"

namespace game {

enum class DamageType;

class DamageKinds : public Component {
 public:
  void Show(const std::vector<DamageType>& kinds);

 private:
  std::vector<Ref<Image>> signs;  // each on a ground of its own
  DESCRIBE(DamageKinds, signs)
};

}  // namespace game
