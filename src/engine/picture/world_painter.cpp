/*
 * Draws the scene for the running cameras in two rounds a frame: first those that fill a
 * CameraPicture, then those that draw into the window. For each camera the shaders are told light
 * and matrices and the scenery is gathered; then come the sun's depth picture, solids, sky, fading
 * things, effects and whatever stands before somebody who must be seen. Later steps rely on the
 * depth that earlier ones left, so their order matters. One set of Tools serves all cameras, and
 * Tell overwrites its shader values, so it has to run before a camera's first draw.
 */
#include "engine/picture/world_painter.h"

#include "engine/base/ease.h"
#include "engine/base/loop.h"
#include "engine/base/time.h"
#include "engine/picture/atmosphere.h"
#include "engine/picture/effect_painter.h"
#include "engine/picture/gpu.h"
#include "engine/picture/scenery.h"
#include "engine/picture/shaders.h"
#include "engine/picture/window.h"

namespace engine {
namespace {

constexpr float ShadowReach = 19;  // units around the middle of what is looked at
constexpr int ShadowPixels = 1536;

// Turns world places into the sun's box, -1 to 1 on each axis: 19 units to either side and 60
// along the light. The box sits around a point 14.25 units in front of the camera (19 * 0.75), so
// that less of it is spent behind.
Matrix SunMatrix(const Camera& camera, const Daylight& light) {
  const SceneObject& object = camera.Owner();
  const Quaternion turn = Quaternion::Look(light.SunDirection());
  Vector3 middle = turn.Inverse() * (object.Position() + object.Forward() * (ShadowReach * 0.75f));
  const float pixel = 2 * ShadowReach / ShadowPixels;  // moving by whole pixels keeps the edges of shadows still
  // One pixel covers 38 / 1536, about 0.025 units. The rounding is done in the sun's own axes,
  // where the pixels lie; z stays as it is because moving along the light shifts no pixel.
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
    // The remainder makes cell 64 the same as cell 0, so the last cells blend into the first and
    // the repeated texture has no seam. Unsigned numbers wrap on overflow, which the mixing relies
    // on.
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
    pixels.push_back(static_cast<uint8_t>(Lerp(low, high, toTop) * 255));
  }
  texture.Write(pixels.data());
  texture.Shrink();
}

}  // namespace

struct WorldPainter::Tools {
  Shader solid{"solid", shaders::SolidVertices, shaders::SolidPixels};
  Shader outline{"outline", shaders::OutlineVertices, shaders::OutlinePixels};
  Shader solidWindow{"solid with a window", shaders::SolidVertices, shaders::WithWindow(shaders::SolidPixels)};
  Shader outlineWindow{"outline with a window", shaders::OutlineVertices, shaders::WithWindow(shaders::OutlinePixels)};
  Shader opened{"opened", shaders::SkyVertices, shaders::OpenedPixels};
  Shader halo{"halo", shaders::HaloVertices, shaders::HaloPixels};
  Shader shadow{"shadow", shaders::ShadowVertices, shaders::ShadowPixels};
  Shader water{"water", shaders::SolidVertices, shaders::WaterPixels};
  Shader sky{"sky", shaders::SkyVertices, shaders::SkyPixels};
  Scenery scenery;
  VertexBuffer corners{Packing::Float2};
  RenderTarget sunView{ShadowPixels, ShadowPixels, RenderTarget::Holds::Depth};
  Texture noise{256, 256, {.kind = Texture::Kind::Alpha, .edge = Texture::Edge::Repeat, .shrinks = true}};

  void Tell(const Camera& camera, const Daylight& light, const Matrix& toShadow);
  const VertexBuffer& Corners() {  // of a triangle that fills the picture
    // The long side of the triangle runs through (1, 1), so the square from -1 to 1 is covered
    // without a seam across it. The corners are set again whenever the buffer has been lost.
    if (corners.IsLost()) corners.SetVertices(std::array{Vector2{-1, -1}, Vector2{-1, 3}, Vector2{3, -1}});
    return corners;
  }
  decltype(DrawCall::textures) Textures() {
    if (noise.IsLost()) MakeNoise(noise);
    return {&sunView.Picture(), &noise};
  }
};

void WorldPainter::Tools::Tell(const Camera& camera, const Daylight& light, const Matrix& toShadow) {
  const Matrix toClip = camera.ToClip();
  const auto strong = [](Color c, float strength) { return Vector3{c.r * c.r, c.g * c.g, c.b * c.b} * strength; };
  const auto plain = [](Color c) { return Vector3{c.r, c.g, c.b}; };
  for (Shader* shader : {&solid, &outline, &solidWindow, &outlineWindow, &opened, &halo, &shadow, &water, &sky,
                         &EffectPainter::GetShader()}) {
    shader->Set("toClip", toClip);
    shader->Set("eye", camera.Owner().Position());
    shader->Set("sunWay", light.SunDirection());
    shader->Set("sun", strong(light.sun, light.sunStrength));
    shader->Set("above", strong(light.above, 1));
    shader->Set("below", strong(light.below, 1));
    shader->Set("haze", light.haze.WithAlpha(light.hazeMost));
    // Start of the haze and the inverse of its length: from 20 to 70 gives 20 and 0.02. The floor
    // of 0.1 avoids a division by zero when both ends meet.
    shader->Set("hazeReach", Vector2{light.hazeFrom, 1 / std::max(light.hazeTo - light.hazeFrom, 0.1f)});
    shader->Set("time", static_cast<float>(std::fmod(Time::Now(), shaders::Round)));
  }
  // Wraps the phase while it is still a double. As a float, a large time would lose the small
  // steps between frames and the wind would jerk; a whole turn less changes no sine.
  const auto wave = [](double speed) {
    return static_cast<float>(std::fmod(Time::Now() * speed, 2 * std::numbers::pi));
  };
  const Vector2 wind{wave(1.7), wave(1.3)};
  const Vector4 bend = Material::ForAll(looks::GrassBend);
  for (Shader* shader : {&solid, &outline, &solidWindow, &outlineWindow, &opened, &halo, &shadow, &water}) {
    shader->Set("wind", wind);
    shader->Set("walker", Material::ForAll(looks::GrassInteractor));
    shader->Set("bend", Vector2{bend.x, bend.y});
  }
  const Matrix half{{0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 0.5f, 0, 0.5f, 0.5f, 0.5f, 1}};
  for (Shader* shader : {&solid, &solidWindow, &water}) {
    shader->Set("toShadow", half * toShadow);
    shader->Set("shadowDepth", camera.shadows ? light.shadows : 0);
  }
  // Replaces the camera's matrix that the first loop gave this shader, so it has to come after
  // that loop.
  shadow.Set("toClip", toShadow);
  sky.Set("skyTop", plain(light.skyTop));
  sky.Set("skyMiddle", plain(light.skyMiddle));
  sky.Set("skyEdge", plain(light.skyEdge));
  sky.Set("clouds", light.clouds);
}

// ---- drawing ----

void WorldPainter::DrawSolids(Tools& tools) {
  const DrawCall solid{.shader = &tools.solid,
                       .textures = tools.Textures(),
                       .sides = Sides::Front,
                       .testsDepth = true,
                       .writesDepth = true};
  tools.scenery.Draw(solid, Scenery::Outlined, Scenery::Plain);
  const DrawCall outline{.shader = &tools.outline, .sides = Sides::Back, .testsDepth = true, .writesDepth = true};
  tools.scenery.Draw(outline, Scenery::Outlined);
  tools.scenery.Draw({.shader = &tools.halo, .sides = Sides::Back, .testsDepth = true, .writesDepth = true},
                     Scenery::Haloed);
}

void WorldPainter::DrawSky(Tools& tools, const Camera& camera) {
  const Vector2Int size = camera.PictureSize();
  const auto width = static_cast<float>(size.x), height = static_cast<float>(size.y);
  // Three vectors from which the ray through a spot of the picture follows: ahead leads to the
  // middle, right and up lead from there to the edges. The middle of the right edge lies at ahead
  // + right.
  const Vector3 eye = camera.Owner().Position(), ahead = camera.ToWorld({width / 2, height / 2}, 1) - eye;
  tools.sky.Set("ahead", ahead);
  tools.sky.Set("right", camera.ToWorld({width, height / 2}, 1) - eye - ahead);
  tools.sky.Set("up", camera.ToWorld({width / 2, height}, 1) - eye - ahead);
  Gpu::Draw({.shader = &tools.sky, .vertices = &tools.Corners(), .textures = tools.Textures(), .testsDepth = true});
}

// What fades shows its nearest surface only, not the solids inside it.
void WorldPainter::DrawFading(Tools& tools) {
  // Water comes before the fading things write their depth; otherwise water behind them would fail
  // the depth test and be missing through them.
  const DrawCall water{.shader = &tools.water, .textures = tools.Textures(), .blend = Blend::Alpha, .testsDepth = true};
  tools.scenery.Draw(water, Scenery::Water);
  DrawCall fading{.shader = &tools.solid,
                  .textures = tools.Textures(),
                  .sides = Sides::Front,
                  .testsDepth = true,
                  .writesDepth = true,
                  .writesColor = false};
  tools.scenery.Draw(fading, Scenery::Fading);
  // The depth now holds the nearest surfaces, so this second round blends those alone and not the
  // layers behind them.
  fading.writesColor = true, fading.blend = Blend::Alpha;
  tools.scenery.Draw(fading, Scenery::Fading);
}

// Whoever stands before somebody who must be seen: solid, with a clear spot around that one. What lies on the ground was
// drawn before. In the end no depth is left in the spot, so that blows behind it are seen, too.
void WorldPainter::DrawWindowed(Tools& tools, const Camera& camera) {
  const Vector4 who = Material::ForAll(looks::SeenThrough);
  const Vector3 middle{who.x, who.y, who.z}, seenAt = camera.ToScreen(middle);
  // The radius in pixels, measured upwards on the screen: if the middle is at y 800 and the point
  // w units above it at 950, size is 150.
  const float size = camera.ToScreen(middle + camera.Owner().Up() * who.w).y - seenAt.y;
  // Depth as the buffer holds it for a distance ahead: 0 at nearest, 1 at farthest, and not linear
  // between. With 1 and 101, a distance of 2 gives 1.01 * 0.5 = 0.505. What is nearer than nearest
  // counts as nearest.
  const auto depth = [&](float ahead) {
    return camera.farthest / (camera.farthest - camera.nearest) *
           (1 - camera.nearest / std::max(ahead, camera.nearest));
  };
  constexpr float Begins = 1, Ends = 0.2f;  // before him
  for (Shader* shader : {&tools.solidWindow, &tools.outlineWindow, &tools.opened}) {
    shader->Set("window", Vector3{seenAt.x, seenAt.y, std::max(size, 0.01f)});
    shader->Set("windowDepth", Vector2{depth(seenAt.z - Begins), depth(seenAt.z - Ends)});
  }
  DrawCall call{.shader = &tools.solidWindow,
                .textures = tools.Textures(),
                .blend = Blend::Alpha,
                .sides = Sides::Front,
                .testsDepth = true,
                .writesDepth = true};
  tools.scenery.Draw(call, Scenery::Windowed);
  call.shader = &tools.outlineWindow, call.sides = Sides::Back;
  tools.scenery.Draw(call, Scenery::Windowed);
  const auto corner = [&](float way) {
    return Vector2Int{static_cast<int>(seenAt.x + way), static_cast<int>(seenAt.y + way)};
  };
  const Vector2Int low = corner(-size), high = corner(size);
  // No depth test is asked for, so the write takes effect whatever stands there. The scissor
  // limits the full triangle to a square of twice the size: around (500, 800) with size 150 it
  // starts at (350, 650) and is 300 wide.
  Gpu::Draw({.shader = &tools.opened,
             .vertices = &tools.Corners(),
             .writesDepth = true,
             .writesColor = false,
             .scissor = PixelRect{low.x, low.y, high.x - low.x, high.y - low.y}});
}

void WorldPainter::Draw(Camera& camera) {
  // Made at the first draw and never freed, so none of these graphics objects is destroyed while
  // the program shuts down.
  static Tools& tools = *new Tools;
  const Daylight light = camera.atmosphere ? camera.atmosphere->light : Sky::Now();
  const Matrix toShadow = SunMatrix(camera, light);
  tools.Tell(camera, light, toShadow);
  for (Shader* shader : {&tools.solidWindow, &tools.outlineWindow, &tools.opened}) shader->Prepare();
  tools.scenery.Gather(camera, toShadow);

  if (camera.shadows) {
    Gpu::DrawTo(&tools.sunView);
    Gpu::Clear({});
    // Pixels of the sun's picture are coarse: without some room, slanted faces would throw stripes on themselves.
    tools.scenery.Draw({.shader = &tools.shadow, .testsDepth = true, .writesDepth = true, .pushedAway = 4},
                       Scenery::Casters);
  }
  Gpu::DrawTo(camera.picture ? &camera.picture->Target() : nullptr);
  // Below a sky, too: what is cleared need not be fetched from memory, which phones are slow at.
  const Color ground = camera.background == Background::Color ? camera.color : Color{0, 0, 0, 0};
  Gpu::Clear(camera.background == Background::Keep ? std::nullopt : std::optional(ground));
  DrawSolids(tools);
  if (camera.background == Background::Sky) DrawSky(tools, camera);
  DrawFading(tools);
  if (tools.scenery.Has(Scenery::Windowed)) {
    EffectPainter::Draw(camera, EffectPainter::Share::OnGround);
    DrawWindowed(tools, camera);
    EffectPainter::Draw(camera, EffectPainter::Share::Others);
  } else {
    EffectPainter::Draw(camera);
  }
  Camera::Drawing()(camera);
}

// ---- the frame ----

// Of those that draw into the window: whoever fills all of it hides what was drawn before.
static void DropCovered(std::vector<Camera*>& cameras) {
  const auto fills = [](const Camera* camera) { return camera->background != Background::Keep; };
  // Expects the cameras sorted by order. Searching from the back, it keeps the last one that fills
  // and those after it: Sky, Keep, Color, Keep becomes Color, Keep. If none fills, all stay.
  const auto last = std::find_if(cameras.rbegin(), cameras.rend(), fills);
  if (last != cameras.rend()) cameras.erase(cameras.begin(), std::prev(last.base()));
}

static void DrawCameras(bool withPicture) {
  if (!Gpu::IsThere()) return;
  static std::vector<Camera*> cameras;
  cameras.clear();
  for (Component* component = FirstOfType(TypeOf<Camera>()); component; component = NextOfType(*component)) {
    auto& camera = static_cast<Camera&>(*component);
    if (camera.IsRunning() && static_cast<bool>(camera.picture) == withPicture) cameras.push_back(&camera);
  }
  if (!std::ranges::is_sorted(cameras, {}, &Camera::order)) std::ranges::stable_sort(cameras, {}, &Camera::order);
  if (!withPicture) {
    DropCovered(cameras);
    // After DropCovered a filling camera can only be the first. Without one, old pixels would
    // remain under the cameras that keep them, so the window starts black.
    const bool isFilled = !cameras.empty() && cameras.front()->background != Background::Keep;
    if (!isFilled) Gpu::DrawTo(nullptr), Gpu::Clear(Color{0, 0, 0, 1});
  }
  for (Camera* camera : cameras) WorldPainter::Draw(*camera);
  if (withPicture && !cameras.empty()) Gpu::DrawTo(nullptr);
  if (withPicture) CameraPicture::LetUnusedRest();
}

// Previews run before MainCamera (0 before 100), so a picture shown in the world is from the same
// frame.
static const Loop::Joined previews(Stage::Draw, DrawOrder::Previews, [] { DrawCameras(true); });
static const Loop::Joined mainCamera(Stage::Draw, DrawOrder::MainCamera, [] { DrawCameras(false); });

}  // namespace engine
