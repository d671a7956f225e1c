// Tiles of the navigation mesh that were built before. A land that comes back has the same ground, so its tiles are copied
// instead of built anew: that takes a hundredth of the time. Internal to space; runs on any thread.
#pragma once
#include "engine/space/nav_tile.h"

namespace engine {

NavTileData RecallOrBuildNavTile(const NavTileWork& work);

}  // namespace engine
