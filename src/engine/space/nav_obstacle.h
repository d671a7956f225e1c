// What changes the navigation mesh while the game runs.
#pragma once
#include "engine/base/component.h"
#include "engine/space/collider.h"
#include "engine/space/navigation.h"

namespace engine {

// A box that nobody walks through: a closed gate, a fallen tree. The mesh follows when it is switched or moves.
class NavObstacle final : public Component {
 public:
  void OnEnabled() override;
  void OnDisabled() override;

  Vector3 center, size = Vector3::One();
  DESCRIBE(NavObstacle, center, size)

  Solid GetSolid() const;
  void Follow();  // tells the mesh when it has moved

 private:
  Bounds known_;  // to the mesh
};

// The ground on its object and below belongs to this area.
class NavArea final : public Component {
 public:
  int area = 0;  // 0 to 15
  DESCRIBE(NavArea, area)
};

// A way between two places that no ground joins: a jump, a drop, a ladder.
class NavLink final : public Component {
 public:
  void OnEnabled() override;
  void OnDisabled() override;

  Vector3 start, end;  // from its object
  float width = 1;
  bool bothWays = true;
  int area = 0;
  DESCRIBE(NavLink, start, end, width, bothWays, area)

  Vector3 StartInWorld() const { return Owner().ToWorld(start); }
  Vector3 EndInWorld() const { return Owner().ToWorld(end); }
};

}  // namespace engine
