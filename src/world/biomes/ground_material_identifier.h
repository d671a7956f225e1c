// On ground: which biome it belongs to, and what it is made of, for whoever steps on it. It stands on the collider's
// object or above.
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "kinds/ground_type.h"

namespace game {

class GroundMaterialIdentifier : public Component {
 public:
  int biomeID = -1;
  GroundType ThisGroundType = GroundType::Default;
  std::string paintedTypes;  // of a painted Ground: the number of the type for each colour of its palette
  DESCRIBE(GroundMaterialIdentifier, biomeID, ThisGroundType, paintedTypes)

  GroundType TypeAt(Vector3 point) const;
};

}  // namespace game
