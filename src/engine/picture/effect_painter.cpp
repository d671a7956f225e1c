/*
 * Gathers the flat pieces of all translucent renderers that a camera sees and draws them in few
 * calls. Draw aims the shared brush and empties it, lets each chosen renderer paint into it, and
 * notes which corners came from whom. DrawParts then sorts these ranges and joins neighbours with
 * the same texture. The tools are shared by all cameras, so one Draw has to end before another
 * begins.
 */
#include "engine/picture/effect_painter.h"

#include <tuple>

#include "engine/picture/effect_brush.h"
#include "engine/picture/gpu.h"
#include "engine/picture/shaders.h"

namespace engine {
namespace {

uint8_t Byte(float part) { return static_cast<uint8_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); }

// The pieces of one renderer, and what puts them before or behind others.
struct Part {
  int order;
  const Texture* texture;
  float far;
  uint32_t first, last;
};

// Kept from frame to frame, so that nothing is allocated.
struct Tools {
  EffectBrush brush;
  std::vector<Part> parts;
  std::vector<uint32_t> indices;
  Shader shader{"effect", shaders::EffectVertices, shaders::EffectPixels};
  VertexBuffer buffer{Packing::Float3, Packing::Short2, Packing::Color, Packing::Color};
};
Tools& GetTools() {
  static Tools& tools = *new Tools;
  return tools;
}

}  // namespace

void EffectBrush::LookFrom(Vector3 place, Quaternion turn) {
  eye = place;
  right = turn * Vector3::Right(), up = turn * Vector3::Up(), ahead = turn * Vector3::Forward();
}

// Packs one piece into four corners. Corners 0 and 3 take the first colour, 1 and 2 the other, so
// a gradient runs along the texture's x. Texture places are stored as 16 bits, 0.5 as 32767; what
// lies outside 0 to 1 is cut off, so a texture can't be repeated this way.
void EffectBrush::Add(const Piece& piece) {
  const Rect& part = piece.part;
  const float x[] = {part.x, part.x + part.width, part.x + part.width, part.x};
  const float y[] = {part.y, part.y, part.y + part.height, part.y + part.height};
  for (int i = 0; i < 4; ++i) {
    const Color& c = i == 0 || i == 3 ? piece.from : piece.to;
    const auto place = [](float at) { return static_cast<uint16_t>(std::clamp(at, 0.0f, 1.0f) * 65535); };
    corners.push_back(
        {piece.corners[i], {place(x[i]), place(y[i])}, {Byte(c.r), Byte(c.g), Byte(c.b), Byte(c.a)}, Byte(piece.glow)});
  }
}

Shader& EffectPainter::GetShader() { return GetTools().shader; }

// Climbs the parents until one has a placer. Draw leaves such effects out.
static bool IsOnScreen(const SceneObject& object) {
  if (object.GetPlacer()) return true;
  const Ref<SceneObject> parent = object.Parent();
  return parent && IsOnScreen(*parent);
}

static void Add(Tools& tools, Translucent& effect) {
  const Texture* const texture = effect.GetTexture();
  const auto first = static_cast<uint32_t>(tools.brush.corners.size());
  if (texture) effect.Paint(tools.brush);
  const auto last = static_cast<uint32_t>(tools.brush.corners.size());
  // The depth along the camera's forward, not the straight distance, so parts side by side in one
  // plane count as equally far.
  const float far = Dot(effect.Owner().Position() - tools.brush.eye, tools.brush.ahead);
  if (last > first) tools.parts.push_back({effect.SortingOrder(), texture, far, first, last});
}

// Sorts by order, then texture, and only then from far to near; the first corner settles ties, so
// equal parts keep the order in which they were painted.
static void DrawParts(Tools& tools) {
  auto& [brush, parts, indices, shader, buffer] = tools;
  if (parts.empty()) return;
  // Few calls matter more than the order of what hardly covers anything.
  std::ranges::sort(parts, {},
                    [](const Part& part) { return std::tuple(part.order, part.texture, -part.far, part.first); });
  // Only the indices follow the sorting, the corners stay where they were painted. Corners 0 to 3
  // give the triangles 0 1 2 and 0 2 3.
  indices.clear();
  for (const Part& part : parts)
    for (uint32_t corner = part.first; corner < part.last; corner += 4)
      indices.insert(indices.end(), {corner, corner + 1, corner + 2, corner, corner + 2, corner + 3});
  buffer.SetVertices(brush.corners);
  buffer.SetIndices(indices);

  DrawCall call{.shader = &shader, .vertices = &buffer, .blend = Blend::Premultiplied, .testsDepth = true};
  call.first = 0, call.count = 0;
  for (size_t i = 0; i < parts.size(); ++i) {
    // Eight corners are two pieces, hence 12 indices. The count grows until the next part has
    // another texture: A, A, B makes two calls, even if the two A differ in order.
    call.count += (parts[i].last - parts[i].first) / 4 * 6;
    if (i + 1 < parts.size() && parts[i + 1].texture == parts[i].texture) continue;
    call.textures = {parts[i].texture};
    Gpu::Draw(call);
    call.first += call.count, call.count = 0;
  }
}

void EffectPainter::Draw(const Camera& camera, Share share) {
  Tools& tools = GetTools();
  tools.brush.LookFrom(camera.Owner().Position(), camera.Owner().Rotation());
  tools.brush.corners.clear(), tools.parts.clear();
  VisitAll<Translucent>(Search::Active, [&](Translucent* effect) {
    // OnGround takes those that lie on the ground and Others the rest, so the two together draw
    // what All does, each effect once.
    const bool isAsked = share == Share::All || effect->LiesOnGround() == (share == Share::OnGround);
    if (isAsked && effect->IsDrawn() && camera.layers.Has(effect->Owner().Layer()) && effect->GetTexture() &&
        !IsOnScreen(effect->Owner()))
      Add(tools, *effect);
    return false;
  });
  DrawParts(tools);
}

}  // namespace engine
