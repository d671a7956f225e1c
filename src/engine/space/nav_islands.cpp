/*
 * Numbers the connected parts of a mesh by flood fill and answers from these numbers whether one
 * can walk from polygon to polygon. The survey runs at the first question and at the next one
 * after Forget; At can be used only once it has filled the tables. Links stay out of the fill, as
 * some lead one way, and become directed bridges between islands. What can be reached over them is
 * kept for the island last asked about.
 */
#include "engine/space/nav_islands.h"

#include <DetourCommon.h>
#include <DetourNavMesh.h>

#include <cmath>
#include <utility>

namespace engine {
namespace {

// Calls visit(polygon) for all that one can step to from here.
template <class Visit>
void ForEachNext(const dtNavMesh& mesh, uint32_t polygon, Visit&& visit) {
  // The lookup checks nothing, so the polygon must still be on the mesh.
  const dtMeshTile* tile = nullptr;
  const dtPoly* poly = nullptr;
  mesh.getTileAndPolyByRefUnsafe(polygon, &tile, &poly);
  for (unsigned int link = poly->firstLink; link != DT_NULL_LINK; link = tile->links[link].next)
    if (tile->links[link].ref) visit(tile->links[link].ref);
}

// A fan of triangles from the first corner, seen from above: a slope counts as its ground plan.
// Detour's function gives twice the area, so a floor of 4 by 3 adds 12 / 2 twice and comes to 12.
float AreaOfPolygon(const dtMeshTile& tile, const dtPoly& poly) {
  const auto corner = [&](int i) { return &tile.verts[poly.verts[i] * 3]; };
  float area = 0;
  for (int i = 2; i < poly.vertCount; ++i) area += std::abs(dtTriArea2D(corner(0), corner(i - 1), corner(i))) / 2;
  return area;
}

bool IsLink(const dtPoly& poly) { return poly.getType() == DT_POLYTYPE_OFFMESH_CONNECTION; }

}  // namespace

// With 3 polygons in tile 0, polygon 2 of tile 1 lies at 3 + 2 = 5.
uint32_t& NavIslands::At(uint32_t polygon) {
  return islands_[firstOfTile_[mesh_.decodePolyIdTile(polygon)] + mesh_.decodePolyIdPoly(polygon)];
}

uint32_t NavIslands::IslandOf(uint32_t polygon) {
  if (!std::exchange(isKnown_, true)) Survey();
  return At(polygon);
}

float NavIslands::AreaOf(uint32_t polygon) { return sizes_[IslandOf(polygon)]; }

bool NavIslands::CanReach(uint32_t fromPolygon, uint32_t toPolygon) {
  const uint32_t start = IslandOf(fromPolygon), end = IslandOf(toPolygon);
  if (start == end || bridges_.empty()) return start == end;
  if (start_ != start) SetOutFrom(start);
  return reached_[end];
}

void NavIslands::Survey() {
  constexpr uint32_t Unseen = ~0u;
  start_ = 0, count_ = 0;
  firstOfTile_.clear(), islands_.clear(), bridges_.clear(), sizes_.assign(1, 0);
  const auto forEachPolygon = [&](auto&& visit) {
    for (int i = 0; i < mesh_.getMaxTiles(); ++i) {
      const dtMeshTile& tile = *mesh_.getTile(i);
      const uint32_t first = tile.header ? mesh_.getPolyRefBase(&tile) : 0;
      for (int j = 0; tile.header && j < tile.header->polyCount; ++j)
        visit(tile.polys[j], first | static_cast<uint32_t>(j));
    }
  };
  // Tiles without data get an entry too, so that a tile's index finds its first polygon.
  for (int i = 0; i < mesh_.getMaxTiles(); ++i) {
    const dtMeshTile& tile = *mesh_.getTile(i);
    firstOfTile_.push_back(static_cast<uint32_t>(islands_.size()));
    for (int j = 0; tile.header && j < tile.header->polyCount; ++j)
      islands_.push_back(tile.polys[j].flags & areas_ && !IsLink(tile.polys[j]) ? Unseen : 0);
  }
  forEachPolygon([&](const dtPoly&, uint32_t polygon) {
    if (At(polygon) == Unseen) sizes_.push_back(0), Fill(polygon, ++count_);
  });
  // Only after the fill, because bridges hold final island numbers.
  forEachPolygon([&](const dtPoly& poly, uint32_t polygon) {
    if (IsLink(poly) && poly.flags & areas_) FindBridges(polygon);
  });
}

void NavIslands::Fill(uint32_t first, uint32_t island) {
  At(first) = island;
  waiting_.assign(1, first);
  while (!waiting_.empty()) {
    const uint32_t polygon = waiting_.back();
    waiting_.pop_back();
    const dtMeshTile* tile = nullptr;
    const dtPoly* poly = nullptr;
    mesh_.getTileAndPolyByRefUnsafe(polygon, &tile, &poly);
    sizes_[island] += AreaOfPolygon(*tile, *poly);
    ForEachNext(mesh_, polygon, [&](uint32_t next) {
      // Links are 0 too, so the fill stops at them. Marking a polygon when it starts waiting keeps
      // it from being measured twice.
      uint32_t& known = At(next);
      if (known == 0 || known == island) return;
      known = island;
      waiting_.push_back(next);
    });
  }
}

// A link knows both its ends, but only from where one may enter it do the polygons know the link.
void NavIslands::FindBridges(uint32_t link) {
  // A drop from island 1 to 2 gives the bridge 1 to 2; a link that goes both ways also gives 2 to
  // 1.
  ForEachNext(mesh_, link, [&](uint32_t from) {
    bool isEntrance = false;
    ForEachNext(mesh_, from, [&](uint32_t next) { isEntrance |= next == link; });
    if (!isEntrance) return;
    ForEachNext(mesh_, link, [&](uint32_t to) {
      if (At(from) != At(to)) bridges_.push_back({At(from), At(to)});
    });
  });
}

void NavIslands::SetOutFrom(uint32_t island) {
  start_ = island;
  reached_.assign(count_ + 1, false);
  reached_[island] = true;
  // Bridges are in no useful order, so passes repeat until one adds nothing: if 2 to 3 comes
  // before 1 to 2, island 3 is found from 1 in the second pass.
  for (bool isFarther = true; isFarther;) {
    isFarther = false;
    for (const Bridge& bridge : bridges_)
      if (reached_[bridge.from] && !reached_[bridge.to]) reached_[bridge.to] = isFarther = true;
  }
}

}  // namespace engine
