/*
 * Numbers the kinds of ground, with -1 for none, so that a value-initialized GroundType is
 * Default, not None.
 */
#pragma once
#include "engine/base/describe.h"

namespace game {

enum class GroundType {
  None = -1,
  Default = 0,
  Dirt = 1,
  GreenGrass = 2,
  Rock = 3,
  Sand = 4,
  Water = 5,
  BrownDirt = 6,
  BeachSand = 7,
  Ice = 8,
  Mud = 9,
};
DESCRIBE_ENUM(GroundType, None, Default, Dirt, GreenGrass, Rock, Sand, Water, BrownDirt, BeachSand, Ice, Mud)

}  // namespace game
