// Which portal lies on somebody's way: one that brings him there sooner than his feet, though he may have to walk on from
// another land, or one that still sleeps, so that it is worth a few steps to wake it.
//
//   if (const auto portal = PortalWay::Find(hero.Position(), goal)) WalkTo(portal->Place);
#pragma once
#include <optional>

#include "engine/base/math.h"

namespace game {

using engine::Vector3;

struct PortalWay {
  Vector3 Place;
  int To;  // the biome where he steps out; 0: it only sleeps

  static std::optional<PortalWay> Find(Vector3 here, Vector3 goal);
};

}  // namespace game
