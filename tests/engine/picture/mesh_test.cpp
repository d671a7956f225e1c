#include "engine/picture/mesh.h"

#include <gtest/gtest.h>

#include "tests/support/stepped_engine.h"

namespace engine {
namespace {

// A closed solid whose triangles all face outwards has its volume; a hole or a triangle turned inwards changes it.
TEST(Solids, AreClosedAndFaceOutwards) {
  const struct {
    const char* address;
    float volume;  // of the cube of side 1 that they fill
  } solids[] = {{"box", 1},           {"roundBox 0.2", 0.85f}, {"sphere 24", 0.51f},
                {"capsule 1", 0.48f}, {"cylinder 24", 0.776f}, {"cylinder 4", 0.5f},
                {"cone 24", 0.26f},   {"wedge", 0.5f},         {"roof", 0.5f},
                {"egg 0", 0.48f},     {"rock 2", 0.42f},       {"hoop 0.25", 0.08f},
                {"blade 0.5", 0.33f}, {"star 5 0.5", 0.12f},   {"horn 90 0.2 0.5", 0.2f}};
  for (const auto& solid : solids) {
    const MeshShape shape = MeshShape::Solid(solid.address);
    float volume = 0;
    for (size_t i = 0; i < shape.triangles.size(); i += 3) {
      const Vector3 a = shape.points[shape.triangles[i]], b = shape.points[shape.triangles[i + 1]],
                    c = shape.points[shape.triangles[i + 2]];
      volume += Dot(a, Cross(b, c)) / 6;
    }
    EXPECT_NEAR(volume, solid.volume, 0.04f) << solid.address;
    for (const Vector3 p : shape.points)
      EXPECT_LT(std::max({std::abs(p.x), std::abs(p.y), std::abs(p.z)}), 0.501f) << solid.address;
  }
}

TEST(Meshes, OfUnknownNamesOrNumbersAreRefused) {
  SteppedEngine engine;
  for (const char* address : {"nothing", "box 1 2 3 4", "cylinder many", "sphere 3,"})
    EXPECT_THROW(Mesh::Load(address), std::runtime_error) << address;
  EXPECT_EQ(Mesh::Load("rock 3"), Mesh::Load("rock 3"));
}

}  // namespace
}  // namespace engine
