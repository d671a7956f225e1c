/*
 * Builds triangle shapes from solids and model files and turns them into vertices for the graphics
 * card. Load asks the table of loaded meshes, then MeshShape::Read gathers points, triangles and
 * colours, Build makes normals, bounds and packed vertices, and Buffer uploads them. A loaded mesh
 * knows its address and can drop its corners after that, since Buffer can read them anew; one made
 * from a shape has no address and keeps them.
 */
#include "engine/picture/mesh.h"

#include <map>
#include <unordered_map>

#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "engine/base/per_run.h"
#include "engine/content/files.h"
#include "engine/picture/gpu.h"

namespace engine {

// ---- shapes ----

void MeshShape::Add(const MeshShape& other, const Matrix& place, Color color, Color lowest) {
  const auto first = static_cast<uint32_t>(points.size());
  // Fills up to one colour for each point before more are added, or the new colours would belong
  // to earlier points.
  colors.resize(points.size());
  for (size_t i = 0; i < other.points.size(); ++i) {
    const Color own = i < other.colors.size() ? other.colors[i] : Color{};
    points.push_back(place.Point(other.points[i]));
    // A solid reaches from -0.5 to 0.5 in height, so its foot takes lowest, its top color and its
    // middle half of each. This uses the height before placement, so a turned part keeps its own
    // foot.
    colors.push_back(own * Lerp(lowest, color, other.points[i].y + 0.5f));
  }
  for (const uint32_t corner : other.triangles) triangles.push_back(first + corner);
}

// With no shared points, each corner later gets the normal of its one triangle. A box of 8 points
// and 12 triangles ends with 36 points. Given normals are dropped with the old shape.
void MeshShape::MakeSharp() {
  const MeshShape old = std::exchange(*this, {});
  for (const uint32_t corner : old.triangles) {
    triangles.push_back(static_cast<uint32_t>(points.size()));
    points.push_back(old.points[corner]);
    if (!old.colors.empty()) colors.push_back(old.colors[corner]);
  }
}

// ---- meshes ----

namespace {

PerRun<std::map<std::string, std::unique_ptr<Mesh>, std::less<>>> loaded;

struct ModelPart {
  std::string mesh = "box";
  Vector3 place, turn, size = Vector3::One();
  Color color;
  std::optional<Color> lowest;  // at its foot
  DESCRIBE(ModelPart, mesh, place, turn, size, color, lowest)
};
struct ModelFile {
  std::vector<ModelPart> solids;
  std::optional<MeshShape> shape;
  DESCRIBE(ModelFile, solids, shape)
};

void Pack(Vector3 direction, float fourth, int8_t (&out)[4]) {
  const Vector3 d = direction.Normalized() * 127;
  out[0] = static_cast<int8_t>(d.x), out[1] = static_cast<int8_t>(d.y), out[2] = static_cast<int8_t>(d.z);
  // Maps 0 to 1 onto 0 to 127; 0.5 becomes 63, as the cast cuts off the rest.
  out[3] = static_cast<int8_t>(std::clamp(fourth, 0.0f, 1.0f) * 127);
}

// Points at the same place are one corner of the solid, whether or not triangles share them.
uint64_t PlaceKey(Vector3 p) {
  // Rounds to 1/1024, so 0.5 and 0.5003 both give 512. Each part takes 21 bits, with negative ones
  // wrapped by the mask; places 2048 apart on an axis share a key.
  const auto part = [](float x) { return static_cast<uint64_t>(RoundHalfToEven<int32_t>(x * 1024)) & 0x1FFFFF; };
  return part(p.x) << 42 | part(p.y) << 21 | part(p.z);
}

}  // namespace

MeshShape MeshShape::Read(std::string_view address) {
  if (IsSolid(address)) return Solid(address);
  const std::string name = Format("meshes/{0}.json", address);
  if (!ContentFiles::Has(name)) throw JsonError(Format(": there is no mesh \"{0}\"", address));
  const JsonDocument document = ContentFiles::ReadJson(name);
  ModelFile file;
  JsonReading how{.unknownMembers = JsonReading::Unknown::Refused, .shortForms = true};
  try {
    ReadJson(document.Root(), file, how);
    MeshShape result = file.shape.value_or(MeshShape{});
    // Build uses these numbers as indices without asking again.
    for (const uint32_t corner : result.triangles)
      if (corner >= result.points.size()) throw JsonError(Format(" shape: there is no point {0}", corner));
    std::map<std::string_view, MeshShape> known;  // a model may have hundreds of the same part
    for (const ModelPart& part : file.solids) {
      auto shape = known.find(part.mesh);
      if (shape == known.end()) shape = known.emplace(part.mesh, Read(part.mesh)).first;
      result.Add(shape->second, Matrix::Placement(part.place, Quaternion::Euler(part.turn), part.size), part.color,
                 part.lowest.value_or(part.color));
    }
    return result;
  } catch (const JsonError& error) {
    throw error.Inside(name);
  }
}

Ref<Mesh> Mesh::Load(std::string_view address) {
  const auto found = loaded->find(address);
  if (found != loaded->end()) return Ref<Mesh>(*found->second);
  auto mesh = std::make_unique<Mesh>(MeshShape::Read(address));
  mesh->isSolid_ = MeshShape::IsSolid(address);
  // The simpler mesh is taken only if it saves triangles. A plain pointer is enough because the
  // table owns that mesh.
  if (const std::string_view simple = MeshShape::FromAfar(address); !simple.empty() && simple != address)
    if (const Ref<Mesh> other = Load(simple); other->TriangleCount() < mesh->TriangleCount())
      mesh->fromAfar_ = other.Get();
  // Set before Buffer, which lets the corners go only when there is an address to read them from
  // again.
  mesh->address_ = address;
  mesh->Buffer();  // now, and not in the frame that shows it first
  return Ref<Mesh>(*loaded->emplace(address, std::move(mesh)).first->second);
}

Mesh::Mesh(const MeshShape& shape) { Build(shape); }
Mesh::~Mesh() = default;

void Mesh::Build(const MeshShape& shape) {
  auto& [vertices, triangles] = corners_;
  triangles = shape.triangles;
  triangleCount_ = triangles.size() / 3;
  std::vector<Vector3> normals(shape.points.size());
  std::unordered_map<uint64_t, Vector3> outward;
  for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
    const uint32_t* const corner = &triangles[i];
    const Vector3 a = shape.points[corner[0]], b = shape.points[corner[1]], c = shape.points[corner[2]];
    const Vector3 normal = Cross(b - a, c - a);  // as long as the triangle is large: large ones count more
    for (int j = 0; j < 3; ++j) {
      normals[corner[j]] += normal;
      // Here each triangle counts the same whatever its size, and all points at one place share
      // the sum, so the outline does not split at sharp edges.
      outward[PlaceKey(shape.points[corner[j]])] += normal.Normalized();
    }
  }
  // Given normals replace the computed ones from the first on; points beyond them keep what was
  // computed.
  std::ranges::copy(std::span(shape.normals).first(std::min(shape.normals.size(), normals.size())), normals.begin());
  if (shape.points.empty()) return;
  bounds_ = {shape.points.front(), shape.points.front()};
  for (const Vector3 p : shape.points) {
    bounds_.min = {std::min(bounds_.min.x, p.x), std::min(bounds_.min.y, p.y), std::min(bounds_.min.z, p.z)};
    bounds_.max = {std::max(bounds_.max.x, p.x), std::max(bounds_.max.y, p.y), std::max(bounds_.max.z, p.z)};
  }
  vertices.resize(shape.points.size());
  for (size_t i = 0; i < vertices.size(); ++i) {
    Vertex& vertex = vertices[i];
    vertex.place = shape.points[i];
    Pack(normals[i], 0, vertex.normal);
    Pack(outward[PlaceKey(vertex.place)], InverseLerp(bounds_.min.y, bounds_.max.y, vertex.place.y), vertex.outward);
    const Color color = i < shape.colors.size() ? shape.colors[i] : Color{};
    const float parts[] = {color.r, color.g, color.b, color.a};
    for (int j = 0; j < 4; ++j) vertex.color[j] = RoundHalfToEven<uint8_t>(parts[j] * 255);
  }
}

// What was loaded is kept by the graphics card alone. When that loses it, or is there only now, it is read once more.
const VertexBuffer& Mesh::Buffer() {
  if (!buffer_)
    buffer_ = std::make_unique<VertexBuffer>(
        std::initializer_list<Packing>{Packing::Float3, Packing::Signed, Packing::Signed, Packing::Color});
  if (buffer_->IsLost() && Gpu::IsThere()) {
    // Shapes made while playing still have their corners and skip this.
    if (corners_.vertices.empty() && !address_.empty()) Build(MeshShape::Read(address_));
    buffer_->SetVertices(corners_.vertices);
    buffer_->SetIndices(corners_.triangles);
  }
  if (!address_.empty()) corners_ = {};
  return *buffer_;
}

}  // namespace engine
