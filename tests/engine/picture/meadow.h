// A small piece of the world for tests and for looking at: hills, a pond, trees, rocks, a hut, and somebody who walks
// there.
#pragma once
#include <memory>
#include <string>

#include "engine/base/scene.h"
#include "engine/content/templates.h"
#include "engine/picture/atmosphere.h"
#include "engine/picture/camera.h"
#include "engine/picture/renderer.h"

namespace engine {

// Tests fill this by position, so the order of the members must stay.
struct MeadowColors {
  Color grass{0.50f, 0.70f, 0.29f}, dryGrass{0.69f, 0.76f, 0.35f}, path{0.87f, 0.74f, 0.52f}, sand{0.93f, 0.84f, 0.62f};
};

// Builds the whole scene in its constructor from fixed formulas without chance, so pictures of
// different runs can be compared. Height gives the ground its shape and everything else its
// footing, and IsFree keeps plants and rocks off the path, the pond and the hut.
class Meadow {
 public:
  explicit Meadow(const MeadowColors& colors = {}) {
    // The scene has to be there before the objects are put into it.
    Scene::Make("Meadow")->Wake();
    MakeGround(colors);
    // The disc shares its centre with the hollow that Height digs for the pond.
    Put("disc 40", "water", {5.5f, -0.62f, 9}, 0, {11, 1, 11});
    for (int i = 0; i < 46; ++i) {
      // Turning by 2.4 radians, near the golden angle, while moving outwards spreads the trees
      // without visible rows. Later the turn times 57 serves as a rough change to degrees.
      const float turn = 2.4f * static_cast<float>(i), far = 9 + 1.1f * static_cast<float>(i);
      const float x = std::sin(turn) * far, z = std::cos(turn) * far + 8;
      if (IsFree(x, z))
        Put(i % 3 == 1 ? "trees/pine" : "trees/oak", "leaves #ffffff", At(x, z), turn * 57,
            Vector3::One() * (0.8f + 0.05f * static_cast<float>(i % 9)));
    }
    for (int i = 0; i < 24; ++i) {
      // The size runs through five steps from 0.4 to 1.32, as i * 7 % 5 goes 0, 2, 4, 1, 3.
      const float turn = 1.9f * static_cast<float>(i) + 1, far = 4 + 1.3f * static_cast<float>(i),
                  size = 0.4f + 0.23f * static_cast<float>(i * 7 % 5);
      const float x = std::sin(turn) * far, z = std::cos(turn) * far + 6;
      if (IsFree(x, z))
        Put("rock " + std::to_string(i % 6), "solid #a9a6a0", At(x, z) + Vector3{0, size * 0.2f, 0}, turn * 57,
            {size * 1.3f, size, size});
    }
    for (int i = 0; i < 700; ++i) {
      // The square root keeps the tufts equally dense: the area grows with their number, up to
      // about 29 units out.
      const float turn = 2.39996f * static_cast<float>(i), far = 1.1f * std::sqrt(static_cast<float>(i));
      const float x = std::sin(turn) * far, z = std::cos(turn) * far + 8,
                  size = 0.35f + 0.06f * static_cast<float>(i % 5);
      if (IsFree(x, z) && i % 3)
        Put("tuft 7", "grass", At(x, z) + Vector3{0, size * 0.4f, 0}, turn * 57, {size * 1.2f, size, size * 1.2f});
    }
    Put("houses/hut", "solid #ffffff", At(-6, 13), -152 + 180, Vector3::One());
    figure = Instantiate(Templates::Get("figures/biped"), At(0, 0), Quaternion::Euler(0, 20, 0));
    const Ref<SceneObject> eye = SceneObject::Make("Camera");
    eye->SetPosition({0, 5, -10});
    eye->LookAt({0, 0.6f, 0});
    camera = eye->Add<Camera>();
  }

  static float Height(float x, float z) {
    const float hills = 1.4f * std::sin(x * 0.09f + 1) * std::cos(z * 0.07f) + 0.5f * std::sin(x * 0.21f + z * 0.17f);
    // The ground rises from 26 units around (0, 8) outwards; at 36 this adds 1.6 and closes the
    // view.
    const float rim = std::max(0.0f, std::hypot(x, z - 8) - 26) * 0.16f;
    // A smooth hollow, 2.4 deep at its centre and still about 0.7 deep at 5.2, the distance IsFree
    // keeps.
    const float pond = std::exp(-((x - 5.5f) * (x - 5.5f) + (z - 9) * (z - 9)) / 22) * 2.4f;
    return hills * Spread(x, z) + rim - pond;
  }
  static Vector3 At(float x, float z) { return {x, Height(x, z), z}; }

  Ref<Camera> camera;
  Ref<SceneObject> figure;

 private:
  // Flattens the hills near the origin, where the figure stands: 0 up to about 2.9 units, 1 from
  // about 17.
  static float Spread(float x, float z) { return std::clamp(std::hypot(x, z) * 0.07f - 0.2f, 0.0f, 1.0f); }
  // The middle of the path as x for a given z; beyond z = 4 it also drifts by 0.18 a unit towards
  // -x.
  static float PathAt(float z) { return 2.2f * std::sin(z * 0.16f) - 0.3f * std::max(0.0f, z - 4) * 0.6f; }
  // The last circle, around (0, -6), keeps the space before the camera open. The hut's circle must
  // move with the hut.
  static bool IsFree(float x, float z) {
    return std::abs(x - PathAt(z)) > 1.7f && std::hypot(x - 5.5f, z - 9) > 5.2f && std::hypot(x + 6, z - 13) > 3.9f &&
           std::hypot(x, z + 6) > 3;
  }

  // The renderer is returned so that a caller can still change it, as MakeGround does with the
  // mesh.
  Ref<MeshRenderer> Put(const std::string& mesh, const std::string& material, Vector3 place, float turn, Vector3 size) {
    const Ref<SceneObject> object = SceneObject::Make(mesh);
    object->SetPlace(place, Quaternion::Euler(0, turn, 0));
    object->SetLocalScale(size);
    const Ref<MeshRenderer> renderer = object->Add<MeshRenderer>();
    renderer->SetMesh(Mesh::Load(mesh));
    renderer->SetMaterial(Material::Load(material));
    return renderer;
  }

  void MakeGround(const MeadowColors& colors) {
    constexpr int Cells = 110;
    constexpr float Step = 1.1f;
    MeshShape shape;
    for (int i = 0; i <= Cells; ++i)
      for (int j = 0; j <= Cells; ++j) {
        // 110 cells of 1.1 reach from -60.5 to 60.5 in x and, moved by 20, from -40.5 to 80.5 in
        // z.
        const float x = (static_cast<float>(j) - Cells / 2.0f) * Step,
                    z = (static_cast<float>(i) - Cells / 2.0f) * Step + 20;
        shape.points.push_back(At(x, z));
        // Full path up to 0.8 from its middle, fading out at 1.7, where IsFree begins to allow
        // plants.
        const float path = 1 - std::clamp((std::abs(x - PathAt(z)) - 0.8f) / 0.9f, 0.0f, 1.0f);
        // Sand begins below a height of -0.25 and is complete at -0.65, about the level of the
        // water. It is mixed in last and so covers path and grass.
        const float wet = std::clamp((-0.25f - Height(x, z)) * 2.5f, 0.0f, 1.0f);
        const float dry = std::clamp(0.5f + 0.5f * std::sin(x * 0.23f) * std::cos(z * 0.19f + 2), 0.0f, 1.0f);
        shape.colors.push_back(
            Lerp(Lerp(Lerp(colors.grass, colors.dryGrass, dry * 0.7f), colors.path, path), colors.sand, wet));
      }
    for (uint32_t i = 0; i < Cells; ++i)
      for (uint32_t j = 0; j < Cells; ++j) {
        // A row has one point more than cells. For the first cell a = 0 and b = 111, which gives
        // the triangles 0, 111, 112 and 0, 112, 1.
        const uint32_t a = i * (Cells + 1) + j, b = a + Cells + 1;
        shape.triangles.insert(shape.triangles.end(), {a, b, b + 1, a, b + 1, a + 1});
      }
    ground_ = std::make_unique<Mesh>(shape);
    // Put loads a mesh by name, so a disc holds the place until the built mesh replaces it on the
    // next line.
    const Ref<MeshRenderer> renderer = Put("disc", "ground", {}, 0, Vector3::One());
    renderer->SetMesh(Ref<Mesh>(*ground_));
  }
  // Owned here while the renderer has just a Ref to it, so the Meadow must live as long as its
  // ground is drawn.
  std::unique_ptr<Mesh> ground_;
};

}  // namespace engine
