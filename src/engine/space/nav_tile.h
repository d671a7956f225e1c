// Makes one tile of the navigation mesh out of what lies in it. Internal to space; runs on any thread.
#pragma once
#include <vector>

#include "engine/space/navigation.h"
#include "engine/space/solid.h"

namespace engine {

struct NavTilePlace {
  int x = 0, z = 0;
  bool operator==(const NavTilePlace&) const = default;
  Bounds Inside() const;      // with all heights
  Bounds WithBorder() const;  // with the ground around it that decides about its edge
  static NavTilePlace Of(Vector3 point);
};

// Copies of everything, so that the game may go on.
struct NavTileWork {
  struct Shape {
    Solid solid;  // a mesh comes as its triangles
    int area;     // -1: nobody walks on it
  };
  struct Link {
    Vector3 start, end;
    float width;
    bool bothWays;
    int area;
  };
  NavTilePlace place;
  std::vector<Shape> ground;
  std::vector<Solid> holes;
  std::vector<Link> links;  // that start here
};

// In Detour's form; empty where nobody can walk.
struct NavTileData {
  NavTilePlace place;
  unsigned char* bytes = nullptr;
  int size = 0;
};
NavTileData BuildNavTile(const NavTileWork& work);

// The figure that the mesh is made for.
constexpr float NavRadius = 0.4f, NavHeight = 2, NavClimb = 0.4f, NavSlope = 45;

}  // namespace engine
