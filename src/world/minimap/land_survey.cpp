/*
 * Builds a LandSurvey straight from the scene, template, material and mesh files. Read walks the
 * objects of the matching scenes twice: the first round collects the grounds, whose extent and
 * step fix the four grids, and the second adds water and scenery. Put writes heights, colours and
 * openness at the grids' corners, PutWater lays the water's triangles over the same corners, and
 * PutPiece records a model, reading each kind's shape once and sharing it through land.shapes.
 */
#include "world/minimap/land_survey.h"

#include <stdexcept>

#include "engine/base/format.h"
#include "engine/content/files.h"
#include "engine/text/markup.h"
#include "world/ground.h"

namespace game {
namespace {

// Flowers, paving stones and the like would be dust on a map.
bool IsWorthDrawing(Vector3 size) { return size.y > 1.9f || (size.y > 0.6f && std::max(size.x, size.z) > 2.3f); }

// otherwise is both the fallback and the target: a missing member returns it untouched, a present
// one is read over it.
template <class T>
T Member(const JsonValue& object, std::string_view name, T otherwise = {}) {
  const JsonValue value = object[name];
  JsonReading how{.shortForms = true};
  if (value) ReadJson(value, otherwise, how);
  return otherwise;
}

// Absent when the object has none, or only changes something of it.
JsonValue ComponentOf(const JsonValue& object, std::string_view type) {
  const JsonValue components = object["components"];
  const JsonValue found = components ? components[type] : JsonValue();
  return found && found.IsObject() ? found : JsonValue();
}

struct GroundPiece {
  Vector3 place;
  float step = 1;
  std::vector<int> rises;
  std::vector<Color> palette;
  std::vector<std::string> paint, open;
  bool isClosed = false;  // nobody gets to any of it
  DESCRIBE(GroundPiece, step, rises, palette, paint, open)

  float Side() const { return static_cast<float>(paint.size() - 1) * step; }
};

void Put(const GroundPiece& piece, LandSurvey& land) {
  const size_t corners = piece.paint.size(), row = corners + 2;
  const std::vector<float> heights = Ground::HeightsFrom(piece.rises, row);
  for (size_t z = 0; z < corners; ++z)
    for (size_t x = 0; x < corners; ++x) {
      const Vector2 place{piece.place.x + static_cast<float>(x) * piece.step,
                          piece.place.z + static_cast<float>(z) * piece.step};
      // The heights have a border of one corner on every side, hence the + 1: with 3 corners a row
      // has 5, and the first one sits at index 6.
      land.height.Nearest(place) = piece.place.y + heights[(z + 1) * row + x + 1];
      land.paint.Nearest(place) = Ground::ColorOf(piece.paint[z][x], piece.palette);
      // open has a character for each cell, not each corner, so the last corner takes the last
      // cell's: with 5 corners, x = 4 reads character 3. An empty open means that all of a piece
      // which is not closed can be walked on.
      const bool isOpen = !piece.isClosed &&
                          (piece.open.empty() || piece.open[std::min(z, corners - 2)][std::min(x, corners - 2)] != '.');
      land.open.Nearest(place) = isOpen;
    }
}

// ---- waters ----

void PutTriangle(const std::array<Vector3, 3>& corners, LandGrid<float>& water) {
  const auto [a, b, c] = corners;
  // Twice the area seen from above, signed by the winding. Dividing by it below gives the same
  // shares for either winding, and a triangle standing upright, with 0, is left out.
  const float area = (b.x - a.x) * (c.z - a.z) - (c.x - a.x) * (b.z - a.z);
  if (area == 0) return;
  const Vector2 start = water.PlaceOf(0, 0), next = water.PlaceOf(1, 1);
  const float step = next.x - start.x;
  // The cast rounds down, so right and high get one step more to reach the last corner; clamping
  // keeps triangles beyond the land within the grid's indices.
  const auto cell = [&](float value, float from, int last) {
    return std::clamp(static_cast<int>((value - from) / step), 0, last);
  };
  const int left = cell(std::min({a.x, b.x, c.x}), start.x, water.Columns() - 1),
            right = cell(std::max({a.x, b.x, c.x}) + step, start.x, water.Columns() - 1),
            low = cell(std::min({a.z, b.z, c.z}), start.y, water.Rows() - 1),
            high = cell(std::max({a.z, b.z, c.z}) + step, start.y, water.Rows() - 1);
  for (int row = low; row <= high; ++row)
    for (int column = left; column <= right; ++column) {
      const Vector2 p = water.PlaceOf(column, row);
      const float toB = ((p.x - a.x) * (c.z - a.z) - (c.x - a.x) * (p.y - a.z)) / area;
      const float toC = ((b.x - a.x) * (p.y - a.z) - (p.x - a.x) * (b.z - a.z)) / area;
      // The small margin keeps corners on an edge shared by two triangles from being missed
      // through rounding.
      if (toB < -0.001f || toC < -0.001f || toB + toC > 1.001f) continue;
      float& level = water(column, row);
      level = std::max(level, a.y + toB * (b.y - a.y) + toC * (c.y - a.y));
    }
}

void PutWater(const MeshShape& shape, Vector3 place, LandGrid<float>& water) {
  for (size_t i = 0; i + 2 < shape.triangles.size(); i += 3)
    PutTriangle({shape.points[shape.triangles[i]] + place, shape.points[shape.triangles[i + 1]] + place,
                 shape.points[shape.triangles[i + 2]] + place},
                water);
}

bool IsWater(std::string_view material) {
  // A material may be followed by a space and a colour: for "sea blue" the file is
  // materials/sea.json. Without a space, find gives npos and the whole name is used.
  const std::string file = Format("materials/{0}.json", material.substr(0, material.find(' ')));
  return ContentFiles::Has(file) && Member<std::string>(ContentFiles::ReadJson(file).Root(), "surface") == "Water";
}

// ---- what stands there ----

struct Look {
  std::string mesh, material;
};

// As the template says, or those that it builds on.
void FindLook(const JsonValue& object, Look& look) {
  if (const JsonValue renderer = ComponentOf(object, "MeshRenderer")) {
    // What is already set stays, so the nearest template wins over those it builds on, and the
    // climb ends once both are known.
    if (look.mesh.empty()) look.mesh = Member<std::string>(renderer, "mesh");
    if (look.material.empty()) look.material = Member<std::string>(renderer, "material");
  }
  const auto base = Member<std::string>(object, "from");
  if (!base.empty() && (look.mesh.empty() || look.material.empty()))
    FindLook(ContentFiles::ReadJson(Format("templates/{0}.json", base)).Root(), look);
}

MeshShape ReadShape(const std::string& kind) {
  Look look;
  FindLook(ContentFiles::ReadJson(Format("templates/{0}.json", kind)).Root(), look);
  if (look.mesh.empty()) return {};
  MeshShape shape = MeshShape::Read(look.mesh);
  Vector3 low = shape.points.empty() ? Vector3{} : shape.points.front(), high = low;
  for (const Vector3 p : shape.points) {
    low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
  }
  if (!IsWorthDrawing(high - low)) return {};
  shape.colors.resize(shape.points.size());
  // The colour is what follows the space; without one, npos + 1 is 0 and the whole name is tried
  // as a colour.
  if (const auto tint = ReadColorName(std::string_view(look.material).substr(look.material.find(' ') + 1)))
    for (Color& color : shape.colors) color = color * *tint;
  return shape;
}

void PutPiece(const JsonValue& object, LandSurvey& land) {
  const auto kind = Member<std::string>(object, "from");
  if (!kind.starts_with("scenery/")) return;
  auto found = land.shapes.find(kind);
  // Empty shapes are stored too, so a kind that is too small is read once and then skipped. The
  // map never moves its entries, which keeps the pointers in pieces valid; a copy of the survey
  // would still point into the old one.
  if (found == land.shapes.end()) found = land.shapes.emplace(kind, ReadShape(kind)).first;
  if (!found->second.triangles.empty())
    land.pieces.push_back({&found->second, Member<Vector3>(object, "position"), Member<Vector3>(object, "rotation"),
                           Member<float>(object, "scale", 1)});
}

// ---- scenes ----

std::vector<JsonDocument> ReadScenes(const std::string& scene) {
  std::vector<JsonDocument> result;
  // For "town" this takes scenes/town.json and scenes/town_east.json, but not scenes/towns.json.
  const std::string start = "scenes/" + scene;
  for (const std::string& file : ContentFiles::List("scenes", ".json"))
    if (file == start + ".json" || file.starts_with(start + "_")) result.push_back(ContentFiles::ReadJson(file));
  return result;
}

template <class Visit>
void VisitObjects(const JsonValue& list, const Visit& visit) {
  if (!list) return;
  for (const JsonValue& object : list.Items()) visit(object), VisitObjects(object["children"], visit);
}

}  // namespace

LandSurvey LandSurvey::Read(const std::string& scene) {
  const std::vector<JsonDocument> scenes = ReadScenes(scene);
  const auto visitAll = [&](const auto& visit) {
    for (const JsonDocument& document : scenes) VisitObjects(document.Root()["objects"], visit);
  };
  std::vector<GroundPiece> grounds;
  visitAll([&](const JsonValue& object) {
    if (!ComponentOf(object, "Ground")) return;
    GroundPiece& piece = grounds.emplace_back(Member<GroundPiece>(object["components"], "Ground"));
    piece.place = Member<Vector3>(object, "position");
    const JsonValue collider = object["components"]["MeshCollider"];
    // ComponentOf treats a null as absent, so the raw member is looked at here: a MeshCollider
    // written as null closes the whole piece.
    piece.isClosed = collider && collider.IsNull();
  });
  if (grounds.empty()) throw std::runtime_error(Format("the scenes {0} have no ground", scene));

  LandSurvey land;
  land.from = land.to = {grounds.front().place.x, grounds.front().place.z};
  for (const GroundPiece& piece : grounds) {
    land.from = {std::min(land.from.x, piece.place.x), std::min(land.from.y, piece.place.z)};
    land.to = {std::max(land.to.x, piece.place.x + piece.Side()), std::max(land.to.y, piece.place.z + piece.Side())};
  }
  // All four grids take the first ground's step, so the same column and row mean the same place in
  // each.
  const float step = grounds.front().step;
  land.height = {land.from, land.to, step, 0.0f};
  land.open = {land.from, land.to, step, 0.0f};
  land.paint = {land.from, land.to, step, Color{}};
  land.water = {land.from, land.to, step, Dry};
  for (const GroundPiece& piece : grounds) Put(piece, land);
  visitAll([&](const JsonValue& object) {
    PutPiece(object, land);
    const JsonValue renderer = ComponentOf(object, "MeshRenderer");
    if (renderer && IsWater(Member<std::string>(renderer, "material")))
      PutWater(MeshShape::Read(Member<std::string>(renderer, "mesh")), Member<Vector3>(object, "position"), land.water);
  });
  return land;
}

}  // namespace game
