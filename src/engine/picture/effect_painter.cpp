#include "engine/picture/effect_painter.h"

#include <tuple>

#include "engine/picture/effect_brush.h"
#include "engine/picture/gpu.h"

namespace engine {

static uint8_t Byte(float part) { return static_cast<uint8_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); }

void EffectBrush::Add(const Piece& piece) {
  const Rect& part = piece.part;
  const float x[] = {part.x, part.x + part.width, part.x + part.width, part.x};
  const float y[] = {part.y, part.y, part.y + part.height, part.y + part.height};
  for (int i = 0; i < 4; ++i) {
    const Color& c = i == 0 || i == 3 ? piece.from : piece.to;
    const auto place = [](float at) { return static_cast<uint16_t>(std::clamp(at, 0.0f, 1.0f) * 65535); };
    corners_.push_back({piece.corners[i],
                        {place(x[i]), place(y[i])},
                        {Byte(c.r), Byte(c.g), Byte(c.b), Byte(c.a)},
                        {Byte(piece.glow), 0, 0, 0}});
  }
}

void EffectPainter::Draw(const Camera& camera, Shader& shader) {
  // The pieces of one renderer, and what puts them before or behind others.
  struct Part {
    int order;
    const Texture* texture;
    float far;
    uint32_t first, last;
  };
  static EffectBrush& brush = *new EffectBrush;
  static auto& parts = *new std::vector<Part>;
  static auto& indices = *new std::vector<uint32_t>;
  static VertexBuffer& buffer = *new VertexBuffer({Packing::Float3, Packing::Short2, Packing::Color, Packing::Color});

  const SceneObject& object = camera.Owner();
  brush.eye = object.Position(), brush.right = object.Right(), brush.up = object.Up(), brush.ahead = object.Forward();
  brush.corners_.clear(), parts.clear(), indices.clear();
  VisitAll<Translucent>(Search::Active, [&](Translucent* effect) {
    if (!effect->IsRunning() || !camera.layers.Has(effect->Owner().Layer())) return false;
    const Texture* const texture = effect->GetTexture();
    const auto first = static_cast<uint32_t>(brush.corners_.size());
    if (texture) effect->Paint(brush);
    const auto last = static_cast<uint32_t>(brush.corners_.size());
    if (last > first)
      parts.push_back(
          {effect->SortingOrder(), texture, Dot(effect->Owner().Position() - brush.eye, brush.ahead), first, last});
    return false;
  });
  if (parts.empty()) return;

  // Few calls matter more than the order of what hardly covers anything.
  std::ranges::stable_sort(parts, {}, [](const Part& part) { return std::tuple(part.order, part.texture, -part.far); });
  for (const Part& part : parts)
    for (uint32_t corner = part.first; corner < part.last; corner += 4)
      indices.insert(indices.end(), {corner, corner + 1, corner + 2, corner, corner + 2, corner + 3});
  buffer.SetVertices(brush.corners_);
  buffer.SetIndices(indices);

  DrawCall call{.shader = &shader, .vertices = &buffer, .blend = Blend::Premultiplied, .testsDepth = true};
  call.first = 0, call.count = 0;
  for (size_t i = 0; i < parts.size(); ++i) {
    call.count += (parts[i].last - parts[i].first) / 4 * 6;
    if (i + 1 < parts.size() && parts[i + 1].texture == parts[i].texture) continue;
    call.textures = {parts[i].texture};
    Gpu::Draw(call);
    call.first += call.count, call.count = 0;
  }
}

}  // namespace engine
