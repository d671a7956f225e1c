// A fight as large as it gets: 60 figures of 15 solids each, and 200 particles in the air.
#include <benchmark/benchmark.h>

#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/scene.h"
#include "engine/content/templates.h"
#include "engine/picture/camera.h"
#include "engine/picture/gpu.h"
#include "engine/picture/particle_effect.h"
#include "engine/picture/renderer.h"
#include "engine/picture/window.h"

namespace engine {
namespace {

// Times drawn frames of a crowd and fails when the last of them took too many draw calls or
// triangles. Crowd starts from a reset run, opens a window that is not shown, and has MakeCrowd
// place the figures and the camera before the sparks are added. Nothing is changed between frames,
// so the time is that of drawing a standing scene. The counters are read before the reset and the
// closing of the window.
constexpr int Figures = 60, Solids = 15, Particles = 200;

void MakeCrowd() {
  constexpr const char* Shapes[] = {"sphere", "capsule 2", "roundBox 0.2", "egg", "cylinder", "crown 1"};
  Scene::Make("Crowd")->Wake();
  for (int i = 0; i < Figures; ++i) {
    const Ref<SceneObject> figure = SceneObject::Make("Figure");
    // Ten to a row, six rows: figure 37 stands at x = 7 * 1.2 - 5.4 = 3 and z = 3 * 1.5 = 4.5. The
    // division i / 10 must stay one of whole numbers.
    figure->SetPosition({static_cast<float>(i % 10) * 1.2f - 5.4f, 0, static_cast<float>(i / 10) * 1.5f});
    const Ref<Material> material = Material::Load(i % 2 ? "figure #c05040" : "figure #4070c0");
    for (int j = 0; j < Solids; ++j) {
      const Ref<SceneObject> limb = SceneObject::Make("Limb", figure);
      limb->SetLocalPosition({0.1f * static_cast<float>(j % 4), 0.12f * static_cast<float>(j), 0});
      const Ref<MeshRenderer> renderer = limb->Add<MeshRenderer>();
      renderer->SetMesh(Mesh::Load(Shapes[j % 6]));
      renderer->SetMaterial(material);
      renderer->SetPlace({}, {}, Vector3::One() * 0.2f);
      // Only every third figure flashes, with one value for all its limbs: 0.05 for figure 3, 0.95
      // for figure 57.
      if (i % 3) continue;
      MaterialValues hit;  // some are being hit, each in its own way
      hit.Set(looks::Flash, static_cast<float>(i) / Figures);
      renderer->SetOverrides(hit);
    }
  }
  const Ref<SceneObject> eye = SceneObject::Make("Camera");
  eye->SetPosition({0, 6, -12});
  eye->LookAt({0, 0, 2});
  eye->Add<Camera>();
}

void Crowd(benchmark::State& state) {
  ResetRun();
  Window::Open({.width = 270, .height = 600, .shown = false, .samples = 1});
  MakeCrowd();
  const Ref<ParticleEffect> sparks = SceneObject::Make("Sparks")->Add<ParticleEffect>();
  // Set before Emit, and long enough that the sparks do not run out while frames are timed.
  sparks->SetLifetime(1000);
  sparks->Emit(Particles);
  for (auto _ : state) Loop::RunFrame(1.0 / 60);
  state.counters["calls"] = Gpu::ThisFrame().calls;
  state.counters["triangles"] = Gpu::ThisFrame().triangles;
  if (Gpu::ThisFrame().calls > 60) state.SkipWithError("more than 60 draw calls");
  if (Gpu::ThisFrame().triangles > 160'000) state.SkipWithError("more than 160,000 triangles");
  ResetRun();
  Window::Close();
}
BENCHMARK(Crowd)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
