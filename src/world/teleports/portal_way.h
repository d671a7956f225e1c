// Which portal lies on somebody's way: one that brings him there sooner than his feet, though he may have to walk on from
// another land.
//
//   if (const auto portal = PortalWay::Find(hero.Position(), goal)) WalkTo(*portal);
#pragma once
#include <optional>

#include "engine/base/math.h"

namespace game {

using engine::Vector3;

namespace PortalWay {

std::optional<Vector3> Find(Vector3 here, Vector3 goal);

}  // namespace PortalWay
}  // namespace game
