// Makes one tile of the navigation mesh out of what lies in it. Internal to space; runs on any thread.
#pragma once
#include <array>
#include <vector>

#include "engine/space/navigation.h"
#include "engine/space/solid.h"

namespace engine {

// The figures that a mesh is for.
struct NavBody {
  float radius, height;
};

struct NavTilePlace {
  int x = 0, z = 0;
  bool operator==(const NavTilePlace&) const = default;
  Bounds Inside() const;  // with all heights
  // With the ground around it that decides about its edge, for figures of this radius.
  Bounds WithBorder(float radius) const;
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
  NavBody body;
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

// People and wolves, ogres, giants.
constexpr std::array<NavBody, 3> NavBodies{{{0.4f, 2}, {1.2f, 3}, {2.4f, 4.5f}}};
constexpr float NavClimb = 0.4f, NavSlope = 45;

}  // namespace engine
