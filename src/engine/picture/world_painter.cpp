#include "engine/picture/world_painter.h"

#include "engine/base/ease.h"
#include "engine/base/loop.h"
#include "engine/base/numbers.h"
#include "engine/base/per_run.h"
#include "engine/base/time.h"
#include "engine/picture/atmosphere.h"
#include "engine/picture/effect_painter.h"
#include "engine/picture/gpu.h"
#include "engine/picture/renderer.h"
#include "engine/picture/shaders.h"
#include "engine/picture/window.h"

namespace engine {
namespace {

constexpr float ShadowReach = 19;  // units around the middle of what is looked at
constexpr int ShadowPixels = 1536;
constexpr float SmallestSeen = 0.0012f;  // of the distance: some pixels on a phone

// One copy of a mesh, as the shaders read it.
struct Copy {
  float rows[12];
  uint8_t color[4], shine[4], form[4];
};

// The copies of one mesh, by how they are drawn.
enum List { Outlined, Plain, Fading, Water, Casters, ListCount };
struct Batch {
  Mesh* mesh = nullptr;
  std::array<std::vector<Copy>, ListCount> lists;
  std::array<size_t, ListCount> first{};
};

uint8_t Byte(float part) { return static_cast<uint8_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); }

Copy Pack(const Matrix& place, const Look& look) {
  const float* const m = place.m;
  return {{m[0], m[4], m[8], m[12], m[1], m[5], m[9], m[13], m[2], m[6], m[10], m[14]},
          {Byte(look.color.r), Byte(look.color.g), Byte(look.color.b), Byte(look.color.a)},
          {Byte(look.flash / 2), Byte(look.rim * look.rimAmount), Byte(look.glow / 2), Byte(look.gloss)},
          {Byte(look.outlineWidth * look.outline * 4), Byte(look.sway / 2), Byte(look.mottle), 0}};
}

// The space that a camera or the sun sees.
class View {
 public:
  explicit View(const Matrix& toClip) {
    const float* const m = toClip.m;
    for (size_t i = 0; i < planes_.size(); ++i) {
      const size_t axis = i / 2;
      const float side = i % 2 ? -1.0f : 1.0f;
      Vector4& plane = planes_[i];
      plane = {m[3] + side * m[axis], m[7] + side * m[4 + axis], m[11] + side * m[8 + axis],
               m[15] + side * m[12 + axis]};
      plane = plane * (1 / Vector3{plane.x, plane.y, plane.z}.Length());
    }
  }
  bool Sees(Vector3 center, float radius) const {
    return std::ranges::all_of(planes_, [&](const Vector4& p) { return Dot({p.x, p.y, p.z}, center) + p.w > -radius; });
  }

 private:
  std::array<Vector4, 6> planes_;
};

struct Request {  // of DrawCopies
  Ref<Mesh> mesh;
  Ref<Material> material;
  std::vector<Matrix> places;
  int layer;
};
PerRun<std::vector<Request>> requests;

Matrix SunMatrix(const Camera& camera, const Daylight& light) {
  const SceneObject& object = camera.Owner();
  const Quaternion turn = Quaternion::Look(light.SunDirection());
  Vector3 middle = turn.Inverse() * (object.Position() + object.Forward() * (ShadowReach * 0.75f));
  const float pixel = 2 * ShadowReach / ShadowPixels;  // moving by whole pixels keeps the edges of shadows still
  middle.x = std::floor(middle.x / pixel) * pixel, middle.y = std::floor(middle.y / pixel) * pixel;
  constexpr float Depth = 60;
  const Matrix toBox{{1 / ShadowReach, 0, 0, 0, 0, 1 / ShadowReach, 0, 0, 0, 0, 1 / Depth, 0, -middle.x / ShadowReach,
                      -middle.y / ShadowReach, -middle.z / Depth, 1}};
  return toBox * Matrix::Placement({}, turn.Inverse(), Vector3::One());
}

// 64 by 64 chances with soft ways between them; the edges meet.
void MakeNoise(Texture& texture) {
  constexpr int Cells = 64, Steps = 4, Size = Cells * Steps;
  const auto chance = [](int x, int y) {
    uint32_t n = static_cast<uint32_t>(x % Cells) * 374761393u + static_cast<uint32_t>(y % Cells) * 668265263u + 7;
    n = (n ^ (n >> 13)) * 1274126177u;
    return static_cast<float>((n ^ (n >> 16)) & 0xFFFF) / 0xFFFF;
  };
  std::vector<uint8_t> pixels;
  for (int i = 0; i < Size * Size; ++i) {
    const int x = i % Size / Steps, y = i / Size / Steps;
    const float toRight = SmoothStep(static_cast<float>(i % Steps) / Steps),
                toTop = SmoothStep(static_cast<float>(i / Size % Steps) / Steps);
    const float low = Lerp(chance(x, y), chance(x + 1, y), toRight),
                high = Lerp(chance(x, y + 1), chance(x + 1, y + 1), toRight);
    pixels.push_back(Byte(Lerp(low, high, toTop)));
  }
  texture.Write(pixels.data());
  texture.Shrink();
}

}  // namespace

void DrawCopies(Ref<Mesh> mesh, Ref<Material> material, std::span<const Matrix> places, int layer) {
  if (mesh && Gpu::IsThere()) requests->push_back({mesh, material, {places.begin(), places.end()}, layer});
}

struct WorldPainter::Tools {
  Shader solid{"solid", shaders::SolidVertices, shaders::SolidPixels};
  Shader outline{"outline", shaders::OutlineVertices, shaders::OutlinePixels};
  Shader shadow{"shadow", shaders::ShadowVertices, shaders::ShadowPixels};
  Shader water{"water", shaders::SolidVertices, shaders::WaterPixels};
  Shader sky{"sky", shaders::SkyVertices, shaders::SkyPixels};
  VertexBuffer copies{Packing::Float4, Packing::Float4, Packing::Float4,
                      Packing::Color,  Packing::Color,  Packing::Color};
  VertexBuffer corners{Packing::Float2};
  RenderTarget sunView{ShadowPixels, ShadowPixels, RenderTarget::Holds::Depth};
  Texture noise{256, 256, {.kind = Texture::Kind::Alpha, .edge = Texture::Edge::Repeat, .shrinks = true}};

  static Tools& Get() {
    static Tools& tools = *new Tools;
    return tools;
  }
  void Tell(const Camera& camera, const Daylight& light, const Matrix& toShadow);
  std::array<const Texture*, 4> Textures() {
    if (noise.IsLost()) MakeNoise(noise);
    return {&sunView.Picture(), &noise};
  }
};

// Kept from frame to frame, so that nothing is allocated.
struct WorldPainter::Scenery {
  std::vector<Batch> batches;
  size_t used = 0;
  std::vector<Copy> all;

  Batch& BatchOf(Mesh& mesh) {
    if (mesh.batch_ < used && batches[mesh.batch_].mesh == &mesh) return batches[mesh.batch_];
    if (used == batches.size()) batches.emplace_back();
    mesh.batch_ = used;
    Batch& batch = batches[used++];
    batch.mesh = &mesh;
    return batch;
  }

  void Begin() {
    for (Batch& batch : batches)
      for (auto& list : batch.lists) list.clear();
    used = 0;
  }

  void Send(VertexBuffer& buffer) {
    all.clear();
    for (size_t i = 0; i < used; ++i)
      for (size_t list = 0; list < ListCount; ++list) {
        const std::vector<Copy>& copies = batches[i].lists[list];
        batches[i].first[list] = all.size();
        all.insert(all.end(), copies.begin(), copies.end());
      }
    buffer.SetVertices(all);
  }

  // `last` goes on where `first` ends.
  void Draw(DrawCall call, List first, List last) {
    call.copies = &Tools::Get().copies;
    for (size_t i = 0; i < used; ++i) {
      const Batch& batch = batches[i];
      call.firstCopy = batch.first[first];
      call.copyCount = batch.first[last] + batch.lists[last].size() - call.firstCopy;
      if (!call.copyCount) continue;
      call.vertices = &batch.mesh->Buffer();
      Gpu::Draw(call);
    }
  }
};

void WorldPainter::Tools::Tell(const Camera& camera, const Daylight& light, const Matrix& toShadow) {
  const Matrix toClip = camera.ToClip();
  const auto strong = [](Color c, float strength) { return Vector3{c.r * c.r, c.g * c.g, c.b * c.b} * strength; };
  const auto plain = [](Color c) { return Vector3{c.r, c.g, c.b}; };
  for (Shader* shader : {&solid, &outline, &shadow, &water, &sky, &EffectPainter::GetShader()}) {
    shader->Set("toClip", toClip);
    shader->Set("eye", camera.Owner().Position());
    shader->Set("sunWay", light.SunDirection());
    shader->Set("sun", strong(light.sun, light.sunStrength));
    shader->Set("above", strong(light.above, 1));
    shader->Set("below", strong(light.below, 1));
    shader->Set("haze", light.haze.WithAlpha(light.hazeMost));
    shader->Set("hazeReach", Vector2{light.hazeFrom, 1 / std::max(light.hazeTo - light.hazeFrom, 0.1f)});
    shader->Set("time", static_cast<float>(std::fmod(Time::Now(), 200.0 * std::numbers::pi)));
  }
  static const ValueName walker("_GrassInteractor"), bend("_GrassBend");
  const Vector4 reach = Material::ForAll(bend);
  for (Shader* shader : {&solid, &outline, &shadow, &water}) {
    shader->Set("walker", Material::ForAll(walker));
    shader->Set("bend", Vector2{reach.x, reach.y});
  }
  const Matrix half{{0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 0.5f, 0, 0.5f, 0.5f, 0.5f, 1}};
  for (Shader* shader : {&solid, &water}) {
    shader->Set("toShadow", half * toShadow);
    shader->Set("shadowDepth", camera.shadows ? light.shadows : 0);
  }
  shadow.Set("toClip", toShadow);
  sky.Set("skyTop", plain(light.skyTop));
  sky.Set("skyMiddle", plain(light.skyMiddle));
  sky.Set("skyEdge", plain(light.skyEdge));
  sky.Set("clouds", light.clouds);
}

// ---- gathering ----

static List ListFor(const Ref<Material>& material, const Look& look) {
  if (material && material->GetSurface() == Surface::Water) return Water;
  if (look.color.a < 0.995f) return Fading;
  return look.outline * look.outlineWidth > 0 ? Outlined : Plain;
}

void WorldPainter::Gather(Scenery& scenery, const Camera& camera, const Matrix& toShadow) {
  const View seen(camera.ToClip()), lit(toShadow);
  const Vector3 eye = camera.Owner().Position();
  scenery.Begin();

  const auto add = [&](Mesh& mesh, const Ref<Material>& material, const Matrix& place, bool casts,
                       const auto& getLook) {
    const Bounds& bounds = mesh.GetBounds();
    const Vector3 center = place.Point(bounds.Center());
    const auto axis = [&](int column) {
      return Vector3{place.m[column], place.m[column + 1], place.m[column + 2]}.SquaredLength();
    };
    const float radius = bounds.Size().Length() * 0.5f * std::sqrt(std::max({axis(0), axis(4), axis(8)}));
    const bool isSeen = radius > SmallestSeen * Distance(center, eye) && seen.Sees(center, radius);
    const bool castsHere = casts && camera.shadows && lit.Sees(center, radius);
    if (!isSeen && !castsHere) return;
    const Look look = getLook();
    if (look.color.a <= 0) return;
    Batch& batch = scenery.BatchOf(mesh);
    const Copy copy = Pack(place, look);
    const List list = ListFor(material, look);
    if (isSeen) batch.lists[list].push_back(copy);
    if (castsHere && list != Water && look.color.a > 0.4f) batch.lists[Casters].push_back(copy);
  };

  for (Component* component = FirstOfType(TypeOf<MeshRenderer>()); component; component = NextOfType(*component)) {
    const auto& renderer = static_cast<const MeshRenderer&>(*component);
    Mesh* const mesh = renderer.GetMesh().Get();
    if (!mesh || !renderer.IsRunning() || !camera.layers.Has(renderer.Owner().Layer())) continue;
    add(*mesh, renderer.GetMaterial(), renderer.ToWorld(), renderer.CastsShadow(), [&] { return renderer.GetLook(); });
  }
  for (const Request& request : *requests) {
    if (!request.mesh || !camera.layers.Has(request.layer)) continue;
    const Look look = request.material ? request.material->GetLook() : Look{};
    for (const Matrix& place : request.places) add(*request.mesh, request.material, place, true, [&] { return look; });
  }
}

// ---- drawing ----

void WorldPainter::DrawSky(const Camera& camera) {
  Tools& tools = Tools::Get();
  const Vector2Int size = camera.PictureSize();
  const auto width = static_cast<float>(size.x), height = static_cast<float>(size.y);
  const Vector3 eye = camera.Owner().Position(), ahead = camera.ToWorld({width / 2, height / 2}, 1) - eye;
  tools.sky.Set("ahead", ahead);
  tools.sky.Set("right", camera.ToWorld({width, height / 2}, 1) - eye - ahead);
  tools.sky.Set("up", camera.ToWorld({width / 2, height}, 1) - eye - ahead);
  if (tools.corners.IsLost()) tools.corners.SetVertices(std::array{Vector2{-1, -1}, Vector2{-1, 3}, Vector2{3, -1}});
  Gpu::Draw({.shader = &tools.sky, .vertices = &tools.corners, .textures = tools.Textures(), .testsDepth = true});
}

void WorldPainter::DrawSolids(Scenery& scenery) {
  Tools& tools = Tools::Get();
  const DrawCall solid{.shader = &tools.solid,
                       .textures = tools.Textures(),
                       .sides = Sides::Front,
                       .testsDepth = true,
                       .writesDepth = true};
  scenery.Draw(solid, Outlined, Plain);
  scenery.Draw({.shader = &tools.outline, .sides = Sides::Back, .testsDepth = true, .writesDepth = true}, Outlined,
               Outlined);
}

// What fades shows its nearest surface only, not the solids inside it.
void WorldPainter::DrawFading(Scenery& scenery) {
  Tools& tools = Tools::Get();
  scenery.Draw({.shader = &tools.water, .textures = tools.Textures(), .blend = Blend::Alpha, .testsDepth = true}, Water,
               Water);
  DrawCall fading{.shader = &tools.solid,
                  .textures = tools.Textures(),
                  .sides = Sides::Front,
                  .testsDepth = true,
                  .writesDepth = true};
  fading.writesColor = false;
  scenery.Draw(fading, Fading, Fading);
  fading.writesColor = true, fading.blend = Blend::Alpha;
  scenery.Draw(fading, Fading, Fading);
}

void WorldPainter::Draw(Camera& camera) {
  static Scenery& scenery = *new Scenery;
  Tools& tools = Tools::Get();
  const Daylight light = camera.atmosphere ? camera.atmosphere->light : Sky::Now();
  const Matrix toShadow = SunMatrix(camera, light);
  tools.Tell(camera, light, toShadow);
  Gather(scenery, camera, toShadow);
  scenery.Send(tools.copies);

  if (camera.shadows) {
    Gpu::DrawTo(&tools.sunView);
    Gpu::Clear({});
    scenery.Draw({.shader = &tools.shadow, .testsDepth = true, .writesDepth = true}, Casters, Casters);
  }
  Gpu::DrawTo(camera.picture ? &camera.picture->Target() : nullptr);
  if (camera.background == Background::Color) Gpu::Clear(camera.color);
  if (camera.background == Background::Clear) Gpu::Clear(Color{0, 0, 0, 0});
  if (camera.background == Background::Sky || camera.background == Background::Keep) Gpu::Clear({});
  DrawSolids(scenery);
  if (camera.background == Background::Sky) DrawSky(camera);
  DrawFading(scenery);
  EffectPainter::Draw(camera);
  Camera::Drawing()(camera);
}

// ---- the frame ----

static void DrawCameras(bool withPicture) {
  if (!Gpu::IsThere()) return;
  static std::vector<Camera*> cameras;
  cameras.clear();
  for (Component* component = FirstOfType(TypeOf<Camera>()); component; component = NextOfType(*component)) {
    auto& camera = static_cast<Camera&>(*component);
    if (camera.IsRunning() && static_cast<bool>(camera.picture) == withPicture) cameras.push_back(&camera);
  }
  std::ranges::stable_sort(cameras, {}, &Camera::order);
  for (Camera* camera : cameras) WorldPainter::Draw(*camera);
  if (withPicture && !cameras.empty()) Gpu::DrawTo(nullptr);
}

static const Loop::Joined previews(Stage::Draw, DrawOrder::Previews, [] { DrawCameras(true); });
static const Loop::Joined mainCamera(Stage::Draw, DrawOrder::MainCamera, [] { DrawCameras(false); });
static const Loop::Joined forget(Stage::Draw, DrawOrder::Present, [] { requests->clear(); });

}  // namespace engine
