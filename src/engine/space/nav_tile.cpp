/*
 * Turns the solids around one tile into Detour's data for it. Shapes become columns of a height
 * field, walkable tops first and everything else second; filters then close what is too steep at
 * the edge or too low, holes are cut, and Recast draws regions, outlines and polygons. Build runs
 * once from start to end on a Tile of its own, so several workers can build at the same time.
 * Without ground, or if a step fails, the result has a place but no bytes. The functions of
 * NavTilePlace tie tiles to the world.
 */
#include "engine/space/nav_tile.h"

#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <Recast.h>

#include <cstring>

namespace engine {
namespace {

constexpr float Cell = 0.2f, CellHeight = 0.1f;
// 80 cells of 0.2 make a tile 16 metres wide.
constexpr int Cells = 80;  // a side, without the border
// In steps of CellHeight; the assertion below keeps it equal to the climb that Detour is told.
constexpr int Climb = 4;
constexpr float Side = Cell * Cells;
constexpr float Everywhere = 1e6f;
// At a slope of 45 degrees, for example, the normal rises by 0.71; flatter ground has more.
const float LeastRise = std::cos(NavSlope * DegreesToRadians);  // of the normal of what can be walked on
static_assert(Climb * CellHeight == NavClimb);

// Rounds up, so that no figure gets too close to a wall. The 0.01 keeps a quotient a hair above 3
// from becoming 4.
int CellsIn(float radius) { return static_cast<int>(std::ceil(radius / Cell - 0.01f)); }
// Erosion also eats into the field from its outer edge, and that must happen in the border. A
// radius of 0.4 gives 2 + 3 = 5 cells, or 1 metre.
int BorderFor(float radius) { return CellsIn(radius) + 3; }

// Recast's own objects, freed at the end.
template <class T, T* (*Make)(), void (*Free)(T*)>
class Owned {
 public:
  T* operator->() const { return object_.get(); }
  T& operator*() const { return *object_; }

 private:
  struct Freer {
    void operator()(T* object) const { Free(object); }
  };
  std::unique_ptr<T, Freer> object_{Make()};
};
using Heights = Owned<rcHeightfield, rcAllocHeightfield, rcFreeHeightField>;
using OpenHeights = Owned<rcCompactHeightfield, rcAllocCompactHeightfield, rcFreeCompactHeightfield>;
using Outlines = Owned<rcContourSet, rcAllocContourSet, rcFreeContourSet>;
using Polygons = Owned<rcPolyMesh, rcAllocPolyMesh, rcFreePolyMesh>;
using Details = Owned<rcPolyMeshDetail, rcAllocPolyMeshDetail, rcFreePolyMeshDetail>;

// Recast keeps 0 for where nobody walks.
unsigned char AreaId(int area) { return static_cast<unsigned char>(std::clamp(area, -1, 15) + 1); }

// Where the upright line through a point enters and leaves a box.
bool CutColumn(const Solid& box, Vector3 point, float& low, float& high) {
  // Each pair of opposite faces cuts a stretch out of the line, and what they share lies in the
  // box. The normals come from the edges, so the box may be turned. For an upright box around y 5
  // with half a height of 1, the stretch is 4 to 6.
  low = -Everywhere, high = Everywhere;
  for (size_t axis = 0; axis < 3; ++axis) {
    const Vector3 normal = Cross(box.edges[(axis + 1) % 3], box.edges[(axis + 2) % 3]);
    const float reach = std::abs(Dot(normal, box.edges[axis])), at = Dot(normal, point - box.center);
    // These faces run along the line: it lies between them all the way or misses the box.
    if (std::abs(normal.y) < 1e-6f * normal.Length()) {
      if (std::abs(at) > reach) return false;
      continue;
    }
    const float one = point.y + (reach - at) / normal.y, other = point.y - (reach + at) / normal.y;
    low = std::max(low, std::min(one, other)), high = std::min(high, std::max(one, other));
  }
  return low < high;
}

// The same for something round, and whether one can stand on it there.
bool CutColumn(const Solid& round, Vector3 point, float& low, float& high, bool& isFlat) {
  const Bounds box = round.GetBounds();
  // From 0.5 above the shape to 0.5 below it, so a shape of height 2 needs a sweep of 3. The
  // second sweep goes the other way and finds the underside.
  const Vector3 down{0, box.min.y - box.max.y - 1, 0};
  Stop top, bottom;
  if (!Sweep(Solid::Sphere({point.x, box.max.y + 0.5f, point.z}, 0), down, round, top)) return false;
  if (!Sweep(Solid::Sphere({point.x, box.min.y - 0.5f, point.z}, 0), -down, round, bottom)) return false;
  low = bottom.point.y, high = top.point.y, isFlat = top.normal.y > LeastRise;
  return low < high;
}

class Tile {
 public:
  explicit Tile(const NavTileWork& work) : work_(work) {
    const Bounds box = work.place.WithBorder(work.body.radius);
    // The lowest point sets the floor of the field: 2.03 gives (19 + 0.5) * 0.1 = 1.95. Without
    // ground these two stay crossed, and Build returns before it uses them.
    float low = Everywhere, high = -Everywhere;
    for (const auto& shape : work.ground) {
      const Bounds bounds = shape.solid.GetBounds();
      low = std::min(low, bounds.min.y), high = std::max(high, bounds.max.y);
    }
    // Heights fall on the same steps in all tiles.
    min_ = {box.min.x, (std::floor(low / CellHeight - 1) + 0.5f) * CellHeight, box.min.z};
    max_ = {box.max.x, high + work.body.height, box.max.z};
  }

  NavTileData Build() {
    if (work_.ground.empty() ||
        !rcCreateHeightfield(&context_, *heights_, cells_, cells_, &min_.x, &max_.x, Cell, CellHeight))
      return {work_.place};
    // What nobody stands on comes last: ground found below its top would open it to everybody.
    for (const bool isGround : {true, false}) {
      // Both rounds go through the same shapes and IsItsTurn picks from them: the steep sides of
      // walkable ground wait for the second.
      addsGround_ = isGround;
      for (const auto& shape : work_.ground)
        if (shape.area >= 0 || !isGround) Add(shape.solid, AreaId(shape.area));
    }
    // The first filter opens low steps next to walkable ground, the others close ledges and places
    // without headroom. It must come first, or it could open again what they closed.
    rcFilterLowHangingWalkableObstacles(&context_, Climb, *heights_);
    rcFilterLedgeSpans(&context_, height_, Climb, *heights_);
    rcFilterWalkableLowHeightSpans(&context_, height_, *heights_);
    return MakePolygons() ? Finish() : NavTileData{work_.place};
  }

 private:
  // ---- ground to columns ----

  bool IsItsTurn(unsigned char area) const { return (area != RC_NULL_AREA) == addsGround_; }

  void Add(const Solid& solid, unsigned char area) {
    switch (solid.core) {
      case Solid::Core::Triangle:
        // A lone triangle has no inside, so it can be walked on whichever way it is wound.
        AddTriangle(solid.center, solid.center + solid.edges[0], solid.center + solid.edges[1], area, true);
        break;
      case Solid::Core::Box: AddFaces(solid, area), FillInside(solid); break;
      default: AddRound(solid, area);
    }
  }

  void AddFaces(const Solid& box, unsigned char area) {
    for (size_t axis = 0; axis < 3; ++axis) {
      const Vector3 out = box.edges[axis], one = box.edges[(axis + 1) % 3], other = box.edges[(axis + 2) % 3];
      for (const float side : {-1.0f, 1.0f}) {
        const Vector3 middle = box.center + out * side;
        const Vector3 corners[] = {middle - one - other, middle + one - other, middle + one + other,
                                   middle - one + other};
        // An underside is as level as a top, and only the direction outwards tells them apart.
        const bool isTop = out.y * side > 0;
        AddTriangle(corners[0], corners[1], corners[2], area, isTop);
        AddTriangle(corners[0], corners[2], corners[3], area, isTop);
      }
    }
  }

  void AddTriangle(Vector3 a, Vector3 b, Vector3 c, unsigned char area, bool canBeTop) {
    // The absolute value makes the order of the corners irrelevant.
    const bool isFlat = canBeTop && std::abs(Cross(b - a, c - a).Normalized().y) > LeastRise;
    if (!isFlat) area = RC_NULL_AREA;
    if (IsItsTurn(area)) rcRasterizeTriangle(&context_, &a.x, &b.x, &c.x, area, *heights_, Climb);
  }

  // Without it someone could seem to stand inside a house.
  void FillInside(const Solid& box) {
    // In a lower box nobody has room to stand. What fills it isn't ground, so the first round has
    // nothing to do here.
    if (addsGround_ || box.GetBounds().Size().y < work_.body.height) return;
    ForEachCell(box.GetBounds(), [&](int x, int z, Vector3 middle) {
      float low, high;
      if (CutColumn(box, middle, low, high)) AddColumn(x, z, low, high, RC_NULL_AREA);
    });
  }

  void AddRound(Solid round, unsigned char area) {
    // Columns are tested at the middle of a cell only, and a thin pole could stand between them
    // unseen. The half cell is taken off the top again below.
    round.radius += Cell / 2;
    ForEachCell(round.GetBounds(), [&](int x, int z, Vector3 middle) {
      float low, high;
      bool isFlat;
      if (CutColumn(round, middle, low, high, isFlat))
        AddColumn(x, z, low, high - Cell / 2, isFlat ? area : RC_NULL_AREA);
    });
  }

  template <class Call>
  void ForEachCell(const Bounds& box, Call&& call) {
    const auto cellOf = [this](float at, float from) {
      // Shapes that reach beyond the field are cut off at its outermost cells.
      return std::clamp(static_cast<int>((at - from) / Cell), 0, cells_ - 1);
    };
    for (int z = cellOf(box.min.z, min_.z); z <= cellOf(box.max.z, min_.z); ++z)
      for (int x = cellOf(box.min.x, min_.x); x <= cellOf(box.max.x, min_.x); ++x)
        call(
            x, z,
            Vector3{min_.x + (static_cast<float>(x) + 0.5f) * Cell, 0, min_.z + (static_cast<float>(z) + 0.5f) * Cell});
  }

  void AddColumn(int x, int z, float low, float high, unsigned char area) {
    if (!IsItsTurn(area)) return;
    const auto step = [&](float y) {
      // Recast stores heights in a few bits, so they are cut off at its limit. With the floor at
      // 1.95, a height of 2.37 falls on step 4.
      return std::clamp(static_cast<int>((y - min_.y) / CellHeight), 0, RC_SPAN_MAX_HEIGHT - 1);
    };
    // At least one step thick, since an empty column would vanish. Recast merges columns that
    // overlap, and if their tops are within Climb the higher area number stays.
    const int bottom = step(low), top = std::max(step(high), bottom + 1);
    rcAddSpan(&context_, *heights_, x, z, static_cast<unsigned short>(bottom), static_cast<unsigned short>(top), area,
              Climb);
  }

  // ---- columns to polygons ----

  bool MakePolygons() {
    // The first three count cells: regions below 64 * 0.04 = 2.56 square metres are dropped unless
    // they touch the border, those below 16 are merged if possible, and edges are split after 12
    // metres. Detour takes at most 6 corners.
    constexpr int LeastRegion = 64, MergedRegion = 400, LongestEdge = 60, MostCorners = 6;
    constexpr float EdgeError = 1.3f, SampleDistance = Cell * 6, SampleError = CellHeight;
    if (!rcBuildCompactHeightfield(&context_, height_, Climb, *heights_, *open_)) return false;
    // Before the erosion, so that figures keep their distance from holes as from walls.
    for (const Solid& hole : work_.holes) Carve(hole);
    // Each step needs the result of the one before, and the chain ends at the first that fails or
    // leaves nothing.
    return rcErodeWalkableArea(&context_, CellsIn(work_.body.radius), *open_) &&
           rcBuildDistanceField(&context_, *open_) &&
           rcBuildRegions(&context_, *open_, BorderFor(work_.body.radius), LeastRegion, MergedRegion) &&
           rcBuildContours(&context_, *open_, EdgeError, LongestEdge, *outlines_) && outlines_->nconts > 0 &&
           rcBuildPolyMesh(&context_, *outlines_, MostCorners, *polygons_) && polygons_->npolys > 0 &&
           rcBuildPolyMeshDetail(&context_, *polygons_, *open_, SampleDistance, SampleError, *details_);
  }

  void Carve(const Solid& hole) {
    // A box from y 0 to 2 takes away the ground from NavClimb below 0 up to 1.9.
    const Bounds box = hole.GetBounds();
    // Its outline from above: of the corners of a box that stands upright, four.
    const Vector3 one = hole.edges[0].Flat(), other = hole.edges[2].Flat(), middle = hole.center;
    const Vector3 corners[] = {middle - one - other, middle + one - other, middle + one + other, middle - one + other};
    // What has sunk into the ground is no obstacle.
    rcMarkConvexPolyArea(&context_, &corners[0].x, 4, box.min.y - NavClimb, box.max.y - CellHeight, RC_NULL_AREA,
                         *open_);
  }

  // ---- polygons to Detour's form ----

  NavTileData Finish() {
    for (int i = 0; i < polygons_->npolys; ++i)
      polygons_->flags[i] = static_cast<unsigned short>(1 << (polygons_->areas[i] - 1));
    // The form below only points to these, so they must live until the data is made.
    std::vector<float> linkEnds, linkWidths;
    std::vector<unsigned short> linkFlags;
    std::vector<unsigned char> linkAreas, linkDirections;
    std::vector<unsigned int> linkNames;
    // Detour wants half the width. Area 3 becomes 4 for Recast and the flag 1 << 3 = 8, the same
    // bit that polygons of this area get and that filters ask for.
    for (const auto& link : work_.links) {
      linkEnds.insert(linkEnds.end(), {link.start.x, link.start.y, link.start.z, link.end.x, link.end.y, link.end.z});
      linkWidths.push_back(link.width / 2);
      linkAreas.push_back(AreaId(link.area));
      linkFlags.push_back(static_cast<unsigned short>(1 << (AreaId(link.area) - 1)));
      linkDirections.push_back(link.bothWays ? DT_OFFMESH_CON_BIDIR : 0);
      linkNames.push_back(0);
    }

    dtNavMeshCreateParams form{};
    form.verts = polygons_->verts, form.vertCount = polygons_->nverts;
    form.polys = polygons_->polys, form.polyAreas = polygons_->areas, form.polyFlags = polygons_->flags;
    form.polyCount = polygons_->npolys, form.nvp = polygons_->nvp;
    form.detailMeshes = details_->meshes, form.detailVerts = details_->verts, form.detailVertsCount = details_->nverts;
    form.detailTris = details_->tris, form.detailTriCount = details_->ntris;
    form.offMeshConVerts = linkEnds.data(), form.offMeshConRad = linkWidths.data(),
    form.offMeshConFlags = linkFlags.data();
    form.offMeshConAreas = linkAreas.data(), form.offMeshConDir = linkDirections.data();
    form.offMeshConUserID = linkNames.data(), form.offMeshConCount = static_cast<int>(work_.links.size());
    form.tileX = work_.place.x, form.tileY = work_.place.z;
    // Recast has already taken the border off these bounds, so they are those of the tile itself.
    std::memcpy(form.bmin, polygons_->bmin, sizeof form.bmin),
        std::memcpy(form.bmax, polygons_->bmax, sizeof form.bmax);
    // Columns end above the ground, by half a step on average; the details have one more.
    form.bmin[1] -= CellHeight / 2, form.bmax[1] -= CellHeight / 2;
    // These are heights in the world, not steps from the floor, so lowering the floor didn't move
    // them: 0.05 and one step of 0.1 come off here.
    for (int i = 0; i < details_->nverts; ++i) details_->verts[i * 3 + 1] -= CellHeight * 1.5f;
    form.walkableHeight = work_.body.height, form.walkableRadius = work_.body.radius, form.walkableClimb = NavClimb;
    form.cs = Cell, form.ch = CellHeight, form.buildBvTree = true;

    NavTileData result{work_.place};
    // The bytes belong to whoever gets the result, and are freed with dtFree or by the mesh that
    // takes them.
    if (!dtCreateNavMeshData(&form, &result.bytes, &result.size)) return {work_.place};
    return result;
  }

  // Must stay first: the next two are worked out from it, and members are set in this order.
  const NavTileWork& work_;
  const int cells_ = Cells + 2 * BorderFor(work_.body.radius);  // a side, with the border
  // Rounded, because 1.8 / 0.1 may come out just below 18 and would be cut to 17.
  const int height_ = static_cast<int>(std::lround(work_.body.height / CellHeight));
  Vector3 min_, max_;
  bool addsGround_ = true;
  // Without log and timers.
  rcContext context_{false};
  Heights heights_;
  OpenHeights open_;
  Outlines outlines_;
  Polygons polygons_;
  Details details_;
};

}  // namespace

// Tile 2 spans 32 to 48, tile -1 spans -16 to 0, and both all heights.
Bounds NavTilePlace::Inside() const {
  const Vector3 corner{static_cast<float>(x) * Side, -Everywhere, static_cast<float>(z) * Side};
  return {corner, corner + Vector3{Side, 2 * Everywhere, Side}};
}
Bounds NavTilePlace::WithBorder(float radius) const {
  const float border = static_cast<float>(BorderFor(radius)) * Cell;
  return {Inside().min - Vector3{border, 0, border}, Inside().max + Vector3{border, 0, border}};
}
NavTilePlace NavTilePlace::Of(Vector3 point) {
  // Rounds down, not towards zero: x -0.5 lies in tile -1, and a plain cast would put it in tile
  // 0.
  return {static_cast<int>(std::floor(point.x / Side)), static_cast<int>(std::floor(point.z / Side))};
}

NavTileData BuildNavTile(const NavTileWork& work) { return Tile(work).Build(); }

}  // namespace engine
