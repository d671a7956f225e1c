/*
 * Compares navigation tiles byte by byte to check when two pieces of work count as the same
 * ground. Yard gives a fresh small job for each use, Recall sends it through the memory, and
 * BytesOf copies the result into a string. The first test goes through the memory; the second
 * calls the builder directly, so a remembered tile can't answer for it.
 */
#include "engine/space/nav_tile_memory.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <string>

using namespace engine;

namespace {

std::string BytesOf(const NavTileData& tile) {
  const char* const first = reinterpret_cast<const char*>(tile.bytes);
  return {first, first + tile.size};  // its memory belongs to a mesh, which there is none of
}
std::string Recall(const NavTileWork& work) { return BytesOf(RecallOrBuildNavTile(work)); }

// The floor spans -4 to 20 in x and z with its top at height 0; the block on it spans 3 to 5 and
// rises to 2.
NavTileWork Yard() {
  return {.place = {0, 0},
          .body = NavBodies[0],
          .ground = {{Solid::Box({8, -0.5f, 8}, {12, 0, 0}, {0, 0.5f, 0}, {0, 0, 12}), 0},
                     {Solid::Box({4, 1, 4}, {1, 0, 0}, {0, 1, 0}, {0, 0, 1}), -1}},
          .holes = {Solid::Box({12, 1, 12}, {1, 0, 0}, {0, 1, 0}, {0, 0, 1})},
          .links = {{{2, 0, 2}, {2, 5, 2}, 1, true, 0}}};
}

}  // namespace

TEST(NavTileMemory, KnowsTheSameGroundInAnyOrderAndNoOther) {
  const std::string yard = Recall(Yard());
  EXPECT_FALSE(yard.empty());
  NavTileWork same = Yard();
  std::ranges::reverse(same.ground);
  EXPECT_EQ(Recall(same), yard);

  void (*const changes[])(NavTileWork & work) = {[](NavTileWork& work) { work.ground[1].solid.center.x += 0.5f; },
                                                 [](NavTileWork& work) { work.ground[0].area = 3; },
                                                 [](NavTileWork& work) { work.holes[0].edges[0].x = 2; },
                                                 [](NavTileWork& work) { work.holes.clear(); },
                                                 [](NavTileWork& work) { work.links[0].bothWays = false; },
                                                 [](NavTileWork& work) { work.body = NavBodies[1]; },
                                                 [](NavTileWork& work) { work.ground.pop_back(); }};
  // Taken by reference, so that subtracting the start of the array gives the index of the change
  // that failed to matter.
  for (const auto& change : changes) {
    NavTileWork other = Yard();
    change(other);
    EXPECT_NE(Recall(other), yard) << &change - changes;
  }
}

TEST(NavTile, NobodyStandsOnABlockWhoseFloorIsFoundLater) {
  NavTileWork yard = Yard();
  yard.ground[1].solid = Solid::Box({4, 1, 4}, {2, 0, 0}, {0, 1, 0}, {0, 0, 2});
  const std::string tile = BytesOf(BuildNavTile(yard));
  std::ranges::reverse(yard.ground);
  EXPECT_TRUE(BytesOf(BuildNavTile(yard)) == tile);
}
