// Which parts of a navigation mesh one can walk between. A search for a way that isn't there would look everywhere.
// Internal to space.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/math.h"
#include "engine/space/navigation.h"

class dtNavMesh;

namespace engine {

class NavIslands {
 public:
  NavIslands(const dtNavMesh& mesh, AreaMask areas) : mesh_(mesh), areas_(areas) {}
  AreaMask Areas() const { return areas_; }
  void Forget() { isKnown_ = false; }  // the mesh has changed
  uint32_t IslandOf(uint32_t polygon);
  bool CanReach(uint32_t fromPolygon, uint32_t toPolygon);
  float AreaOf(uint32_t polygon);  // of its whole island, in square metres

 private:
  struct Bridge {  // a link, which may lead one way only
    uint32_t from, to;
  };
  uint32_t& At(uint32_t polygon);
  void Survey();
  void Fill(uint32_t first, uint32_t island);
  void FindBridges(uint32_t link);
  void SetOutFrom(uint32_t island);

  const dtNavMesh& mesh_;
  const AreaMask areas_;
  bool isKnown_ = false;
  std::vector<uint32_t> firstOfTile_;  // place of its first polygon in the next
  std::vector<uint32_t> islands_;      // by polygon, from 1; 0 where nobody walks
  std::vector<float> sizes_;           // by island
  std::vector<Bridge> bridges_;
  std::vector<uint32_t> waiting_;
  uint32_t count_ = 0;
  uint32_t start_ = 0;         // the island that was last asked about,
  std::vector<bool> reached_;  // and those that can be reached from it
};

}  // namespace engine
