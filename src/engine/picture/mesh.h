// Shapes to draw. Simple solids fill a cube of side 1 around the origin; numbers after the name change their form:
//   "box"  "roundBox 0.2"  "sphere"  "capsule 2"  "cylinder 8 0.6"  "cone 6"  "wedge"  "disc"  "ring 0.8"  "rock 3" ...
// Anything else is a model in content/meshes/, put together from solids or from points:
//   {"solids": [{"mesh": "cylinder 7 0.6", "color": "#7a5230",
//                "place": [0, 1, 0], "turn": [0, 0, 5], "size": [0.4, 2, 0.4]}]}
// A model is drawn at once, wherever it stands: use it for scenery, and solids of their own for what moves or changes
// colour.
#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/base/records.h"
#include "engine/base/reference.h"

namespace engine {

class VertexBuffer;

// Triangles, three numbers of points each; clockwise for who looks at their front. Edges between triangles that share
// points are drawn round, others sharp.
struct MeshShape {
  std::vector<Vector3> points;
  std::vector<uint32_t> triangles;
  std::vector<Color> colors;     // one for each point, or none for white
  std::vector<Vector3> normals;  // the same, where the triangles alone do not tell: a piece of something larger
  DESCRIBE(MeshShape, points, triangles, colors, normals)

  void Add(const MeshShape& other, const Matrix& place, Color color = {},
           Color lowest = {});  // darker towards its foot
  void MakeSharp();             // gives each triangle its own points

  static MeshShape Read(std::string_view address);  // a solid or a model; also for workers
  static MeshShape Solid(std::string_view address);
  static bool IsSolid(std::string_view address);
  // A solid that looks the same from afar, with fewer triangles; the same one for all of a kind. Often there is none.
  static std::string_view FromAfar(std::string_view address);
};

class Mesh final : public Asset {
 public:
  static Ref<Mesh> Load(std::string_view address);
  explicit Mesh(const MeshShape& shape);  // for shapes made while playing, such as ground
  ~Mesh() override;

  const Bounds& GetBounds() const { return bounds_; }
  bool IsSolid() const { return isSolid_; }  // one of the simple ones, which fill a cube
  size_t TriangleCount() const { return triangleCount_; }
  Mesh& FromAfar() { return fromAfar_ ? *fromAfar_ : *this; }  // to be drawn in its stead where it is small

 private:
  friend class Scenery;
  struct Vertex {
    Vector3 place;
    int8_t normal[4];
    int8_t outward[4];  // as if all edges were round, for the line around it; then the height, for the wind
    uint8_t color[4];
  };
  void Build(const MeshShape& shape);
  const VertexBuffer& Buffer();

  std::string address_;  // of a loaded one; none for a shape made while playing
  struct Corners {
    std::vector<Vertex> vertices;
    std::vector<uint32_t> triangles;
  } corners_;
  size_t triangleCount_ = 0;
  Bounds bounds_;
  bool isSolid_ = false;
  Mesh* fromAfar_ = nullptr;
  std::unique_ptr<VertexBuffer> buffer_;
  size_t batch_ = SIZE_MAX;  // of the picture that is being drawn
};

}  // namespace engine
