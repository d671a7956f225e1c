/*
 * Finds the ground type at a point, from the painted colour or, without paint, from
 * ThisGroundType.
 */
#include "world/biomes/ground_material_identifier.h"

#include "engine/base/register.h"
#include "world/ground.h"

COMPONENT(game::GroundMaterialIdentifier)

namespace game {

GroundType GroundMaterialIdentifier::TypeAt(Vector3 point) const {
  const auto painted = paintedTypes.empty() ? nullptr : Get<Ground>();
  // With paintedTypes "021", colour 1 reads '2' and gives type 2.
  return painted ? static_cast<GroundType>(paintedTypes.at(painted->ColorAt(point)) - '0') : ThisGroundType;
}

}  // namespace game
