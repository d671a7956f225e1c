/*
 * Turns the elements of a canvas into one list of vertices in the canvas's own space and draws it
 * in few calls. Gather walks the objects in drawing order and fills pieces, clips and effects;
 * Draw sets the matrices and the alpha anew, so a canvas that moves or fades as a whole can keep
 * what was gathered. Effects are remembered with the piece before which they come, and are painted
 * afresh at each drawing. WorldPicture, from Begin through Add to Draw, copies such pictures into
 * one list in the world's space. Everywhere four corners make one piece, and pieces are what is
 * counted.
 */
#include "engine/screen/canvas_picture.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <tuple>

#include "engine/base/numbers.h"
#include "engine/picture/atlas.h"
#include "engine/picture/camera.h"
#include "engine/picture/effect_pictures.h"
#include "engine/screen/canvas.h"
#include "engine/screen/image.h"

namespace engine {
namespace {

// Each clip fills four vectors, so 24 of them fill the 96 of "clips" in the vertex stage; the two
// numbers must change together.
constexpr size_t MostClips = 24;  // in one draw call
// Stands for "no limit" in bounds and masks, and is the starting value when a smallest or largest
// coordinate is looked for.
constexpr float Everywhere = 1e7f;

// A vertex says where its colour comes from: a page of pictures, the letters, or a picture of its own; and which mask
// it is seen through.
constexpr char VertexStage[] = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 place;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 about;
uniform mat4 toClip;
uniform float alpha;
uniform vec4 clips[96];
out vec2 uv;
out vec4 tint;
out vec2 inMask;
out vec4 inBounds;
flat out vec4 look;
flat out vec3 mask;
void main() {
  int clip = int(about.y * 255.0 + 0.5) * 4;
  vec4 right = clips[clip], up = clips[clip + 1], shape = clips[clip + 2], bounds = clips[clip + 3];
  inMask = vec2(dot(right.xyz, position) + right.w, dot(up.xyz, position) + up.w);
  mask = shape.xyz;
  inBounds = vec4(position.xy - bounds.xy, bounds.zw - position.xy);
  uv = place;
  tint = vec4(color.rgb, color.a * alpha);
  look = vec4(about.x * 255.0, about.z, about.w, 0.0);
  gl_Position = toClip * vec4(position, 1.0);
})";

// The distance to the mask's rounded edge is negative inside. Divided by the size of a pixel it
// gives a soft rim: on the edge itself 0.5 is seen, half a pixel further in everything. The bounds
// cut hard. Colours leave multiplied by alpha, so a glow with its alpha taken to 0 adds its light
// to what lies behind.
constexpr char PixelStage[] = R"(
uniform sampler2D texture0, texture1, texture2, texture3;  // pictures, colours multiplied by alpha
uniform sampler2D texture4, texture5;  // letters, as distances to their edge
uniform sampler2D texture6;  // a picture of its own
in vec2 uv;
in vec4 tint;
in vec2 inMask;
in vec4 inBounds;
flat in vec4 look;
flat in vec3 mask;
out vec4 result;
vec4 Picture() {
  if (look.x < 0.5) return texture(texture0, uv);
  if (look.x < 1.5) return texture(texture1, uv);
  if (look.x < 2.5) return texture(texture2, uv);
  if (look.x < 3.5) return texture(texture3, uv);
  return texture(texture6, uv);
}
void main() {
  vec2 unit = fwidth(inMask);
  vec2 outside = abs(inMask) - mask.xy + mask.z;
  float edge = length(max(outside, 0.0)) + min(max(outside.x, outside.y), 0.0) - mask.z;
  float seen = clamp(0.5 - edge / max(max(unit.x, unit.y), 1e-5), 0.0, 1.0);
  if (min(min(inBounds.x, inBounds.y), min(inBounds.z, inBounds.w)) < 0.0) seen = 0.0;
  vec2 step = fwidth(uv) * 2048.0;
  vec4 color;
  if (look.x > 3.5 && look.x < 5.5) {
    // One pixel of the screen is as many levels of distance. The letter's edge lies at a half, further out for bold ones.
    float sharp = 1.0 / (max(max(step.x, step.y), 0.01) * (0.5 / 7.0) + look.z);
    float inside = look.x < 4.5 ? texture(texture4, uv).r : texture(texture5, uv).r;
    float cover = clamp((inside - 0.502 + look.y * 0.5) * sharp + 0.5, 0.0, 1.0);
    color = vec4(tint.rgb, 1.0) * (tint.a * cover);
  } else {
    vec4 picture = Picture();
    float grey = dot(picture.rgb, vec3(0.3, 0.55, 0.15)) * 0.8;
    picture.rgb = mix(picture.rgb, vec3(grey), look.y);
    color = picture * vec4(tint.rgb * tint.a, tint.a);
    color.a *= 1.0 - look.z;  // what glows covers nothing
  }
  result = color * seen;
})";
// The stages above have the numbers of the sources written out, in the samplers' names and in the
// comparisons of look.x.
static_assert(VertexSource::Letters == 4 && VertexSource::OwnPicture == 6);

// Four corners make two triangles; all buffers share the pattern.
std::span<const uint32_t> Triangles(size_t pieces) {
  // Grows and is never cut, as the pattern of a piece doesn't depend on the list: the second piece
  // is 4 5 6, 4 6 7 in each. The span that is returned points into it and holds until a call for
  // more pieces makes it grow.
  static std::vector<uint32_t> indices;
  for (auto piece = static_cast<uint32_t>(indices.size() / 6); piece < pieces; ++piece)
    for (const uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) indices.push_back(piece * 4 + corner);
  return std::span(indices).first(pieces * 6);
}

// Nothing overlaps the bounds of a mask outside the one around it: their right edge lies left of the left one.
bool Overlap(Vector4 a, Vector4 b) {
  // Strictly less: rectangles that merely touch don't overlap, and one without width or height
  // overlaps nothing, even inside the other.
  return std::max(a.x, b.x) < std::min(a.z, b.z) && std::max(a.y, b.y) < std::min(a.w, b.w);
}

// Measures how far a piece stands out on its worst side. One from -70 to 50 under a mask from 0 to
// 100 stands out by 70 and is cut; up to 64 it stays whole, and the pixel stage hides the rest.
bool ReachesFarBeyond(Vector4 own, Vector4 visible) {
  constexpr float Far = 64;
  return std::max({visible.x - own.x, visible.y - own.y, own.z - visible.z, own.w - visible.w}) > Far;
}

// A map under a small mask is larger than the window, and the graphics card would work through all of it. Only for a
// piece of one colour that stands straight; others stay as they are.
void CutToMask(ScreenVertex* piece, Vector4 visible) {
  // A copy, because the loop below overwrites piece[0] first and still reckons the other corners
  // from its old values.
  const ScreenVertex start = piece[0];
  // The corners run around the piece, so 1 and 3 are the neighbours of 0, and 2 lies opposite.
  const Vector3 side = piece[1].position - start.position, other = piece[3].position - start.position;
  const bool lies = side.y == 0 && other.x == 0, stands = side.x == 0 && other.y == 0;
  const auto hasItsColor = [&](const ScreenVertex& c) {
    return std::tie(c.r, c.g, c.b, c.a) == std::tie(start.r, start.g, start.b, start.a);
  };
  // A moved corner keeps its colour, which changes nothing only if all four have the same. And two
  // sides describe the piece only if the fourth corner completes a parallelogram.
  if ((!lies && !stands) || !std::all_of(piece + 1, piece + 4, hasItsColor) ||
      Distance(piece[2].position, start.position + side + other) > 0.01f)
    return;
  // Negative for a mirrored piece; the shares below still come out between 0 and 1, as both parts
  // of the division change their sign. DropHidden has already left out pieces without width or
  // height.
  const float width = lies ? side.x : other.x, height = lies ? other.y : side.y;
  // Differences are signed, since a picture may run backwards along a side.
  const int uSide = piece[1].u - start.u, vSide = piece[1].v - start.v;
  const int uOther = piece[3].u - start.u, vOther = piece[3].v - start.v;
  // Each corner is moved to the nearest place in the visible part, and its place in the picture
  // moves by the same share. With x from 0 to 1000, u from 0 to 2000 and a mask from 400 to 600,
  // the shares are 0.4 and 0.6, and u becomes 800 and 1200.
  for (ScreenVertex* corner = piece; corner < piece + 4; ++corner) {
    const float right = (std::clamp(corner->position.x, visible.x, visible.z) - start.position.x) / width;
    const float up = (std::clamp(corner->position.y, visible.y, visible.w) - start.position.y) / height;
    const float a = lies ? right : up, b = lies ? up : right;
    const auto between = [=](uint16_t from, int alongSide, int alongOther) {
      return RoundHalfToEven<uint16_t>(static_cast<float>(from) + a * static_cast<float>(alongSide) +
                                       b * static_cast<float>(alongOther));
    };
    corner->position = start.position + side * a + other * b;
    corner->u = between(start.u, uSide, uOther);
    corner->v = between(start.v, vSide, vOther);
  }
}

// Made at the first use and never destroyed, so the order in which things end at exit doesn't
// matter to it.
Shader& ScreenShader() {
  static Shader& shader = *new Shader("screen", VertexStage, PixelStage);
  return shader;
}

// Takes a range of pieces, six indices each. The slots of the textures are the source numbers that
// the vertices carry, and the picture may be null if no piece in the range has one of its own.
void DrawBatch(const PieceList& list, size_t from, size_t end, const Texture* picture, bool testsDepth) {
  DrawCall call{.shader = &ScreenShader(),
                .vertices = &list.buffer,
                .blend = Blend::Premultiplied,
                .testsDepth = testsDepth,
                .first = from * 6,
                .count = (end - from) * 6};
  for (size_t i = 0; i < Sprite::SharedTextures; ++i) call.textures[i] = Sprite::SharedTexture(i);
  for (size_t i = 0; i < Glyphs::Pages; ++i) call.textures[VertexSource::Letters + i] = Glyphs::Page(i);
  call.textures[VertexSource::OwnPicture] = picture;
  Gpu::Draw(call);
}

// One bit for each source. The pages of letters begin at bit 4, so they are shifted down to count
// from 0.
void MarkUsed(uint32_t sources) {
  Sprite::MarkUsed(sources);
  Glyphs::MarkUsed(sources >> VertexSource::Letters);
}

// An effect as it looks now, in the world's space. Empty when there is nothing of it.
const ScreenMesh& MeshOf(Translucent& effect, EffectBrush& brush) {
  // One mesh serves all calls: what is returned holds until the next one, so callers copy the
  // corners at once. The brush must have been told before from where it looks.
  static ScreenMesh& mesh = *new ScreenMesh;
  mesh.corners.clear();
  // Callers read the picture too, and that of an earlier effect must not stick to this one.
  mesh.picture = nullptr;
  const Texture* const texture = effect.IsDrawn() ? effect.GetTexture() : nullptr;
  if (!texture) return mesh;
  const uint8_t source = mesh.SourceOf(texture);
  brush.corners.clear();
  effect.Paint(brush);
  for (const EffectBrush::Corner& corner : brush.corners)
    mesh.corners.push_back({.position = corner.place,
                            .u = corner.part[0],
                            .v = corner.part[1],
                            .r = corner.color[0],
                            .g = corner.color[1],
                            .b = corner.color[2],
                            .a = corner.color[3],
                            .source = source,
                            .softness = corner.glow});
  return mesh;
}

// The part of a rectangle's plane that lies around it, as left, bottom, right, top.
template <class Frame>
Vector4 BoundsOf(const Rect& r, const Frame& frame) {
  // Begins inside out, so that the first corner replaces all four values. All corners are needed,
  // because a turned frame can bring any of them outermost.
  Vector4 bounds{Everywhere, Everywhere, -Everywhere, -Everywhere};
  for (const Vector2 corner :
       {Vector2{r.x, r.y}, {r.x + r.width, r.y}, {r.x, r.y + r.height}, {r.x + r.width, r.y + r.height}}) {
    const Vector3 at = frame.Point(corner);
    bounds = {std::min(bounds.x, at.x), std::min(bounds.y, at.y), std::max(bounds.z, at.x), std::max(bounds.w, at.y)};
  }
  return bounds;
}

}  // namespace

// A sum shows a change as long as none of its parts counts down.
uint32_t AtlasVersion() { return Sprite::PlacesVersion() + Glyphs::Version() + Fonts::LanguageVersion(); }

// ---- pieces ----

PieceList::PieceList() : buffer({Packing::Float3, Packing::Short2, Packing::Color, Packing::Color}) { Clear(); }

// One batch is there even in an empty list, as ClipInBatch looks at the last one without asking.
void PieceList::Clear() {
  corners.clear();
  batches.assign(1, {});
  isSent = false;
}

// Gives the clip's number within the last batch, and opens a new batch if the clip isn't among the
// 24 from its first one or if the batch already has another picture. With a first clip of 0, clip
// 23 stays and gives 23, while clip 30 opens a batch and gives 0. Call it before adding the
// corners: the new batch begins at the present count.
uint8_t PieceList::ClipInBatch(size_t clip, const Texture* picture) {
  Batch* batch = &batches.back();
  const bool knowsMask = clip >= batch->firstClip && clip < batch->firstClip + MostClips;
  const bool knowsPicture = !picture || !batch->picture || batch->picture == picture;
  if (!knowsMask || !knowsPicture)
    batch = &batches.emplace_back(Batch{Count(), knowsMask ? batch->firstClip : clip, nullptr});
  if (picture) batch->picture = picture;
  return static_cast<uint8_t>(clip - batch->firstClip);
}

// Does nothing if the list was sent before and the buffer still has it. Corners added after
// sending therefore stay behind until Clear begins a new list.
void PieceList::Send() {
  if (isSent && !buffer.IsLost()) return;
  const bool hasTriangles = !buffer.IsLost() && buffer.IndexCount() >= Count() * 6;
  buffer.SetVertices(corners);
  // The indices are sent again only when there are too few or the buffer was lost. Room for at
  // least 64 pieces spares short lists that grow from sending them each time.
  if (!hasTriangles) buffer.SetIndices(Triangles(std::max<size_t>(Count(), 64)));
  isSent = true;
}

// Gather notes both versions before its walk, so a change that happens during the walk makes the
// picture old again. Effects need no part in this, since Draw paints them anew.
bool CanvasPicture::IsCurrent(const Canvas& canvas) const {
  return family_ == canvas.Owner().FamilyVersion() && atlas_ == AtlasVersion();
}

// ---- putting the elements together ----

void CanvasPicture::Gather(const Canvas& canvas) {
  family_ = canvas.Owner().FamilyVersion(), atlas_ = AtlasVersion();
  pieces_.Clear(), clips_.clear(), effects_.clear();
  sources_ = 0;
  // Clip 0 is the absence of a mask. It must come first, as Visit and Add compare with 0 to skip
  // the tests.
  clips_.push_back({.right = {1, 0, 0},
                    .up = {0, 1, 0},
                    .half = {Everywhere, Everywhere},
                    .bounds = {-Everywhere, -Everywhere, Everywhere, Everywhere}});
  // The canvas itself gets the plain starting frame: its own position, turn and scale come in
  // later, as the place given to Draw.
  Visit(canvas.Owner(), {}, true);
}

// Expresses the child in the canvas's space, with the scale kept in the lengths of the axes. If
// right is (2, 0, 0), a child at x = 10 with a scale of 0.5 begins 20 further right, and its own
// right is (1, 0, 0).
CanvasPicture::Frame CanvasPicture::Frame::Of(const SceneObject& child) const {
  const Vector3 at = child.LocalPosition(), scale = child.LocalScale();
  const Quaternion turn = child.LocalRotation();
  Frame result{.origin = origin + right * at.x + up * at.y + forward * at.z};
  // Without a turn, each axis just gets longer or shorter, which saves the quaternion's work.
  if (turn.x == 0 && turn.y == 0 && turn.z == 0) {
    result.right = right * scale.x, result.up = up * scale.y, result.forward = forward * scale.z;
    return result;
  }
  const auto turned = [&](Vector3 axis) { return right * axis.x + up * axis.y + forward * axis.z; };
  result.right = turned(turn * Vector3{scale.x, 0, 0});
  result.up = turned(turn * Vector3{0, scale.y, 0});
  result.forward = turned(turn * Vector3{0, 0, scale.z});
  return result;
}

// Groups on the canvas itself fade all of it at once, when it is drawn.
void CanvasPicture::Visit(const SceneObject& object, State state, bool isCanvas) {
  // All components are looked through before anything is added, so a group fades the graphic of
  // its object in whatever order they stand. Should several graphics run on one object, the last
  // one is taken.
  Graphic* graphic = nullptr;
  const Mask* mask = nullptr;
  bool hasEffects = false;
  for (Component* component : object.Components()) {
    hasEffects = hasEffects || CastTo<Translucent>(component);
    if (!component->IsRunning()) continue;
    if (auto* const drawn = CastTo<Graphic>(component))
      graphic = drawn;
    else if (const auto* const masks = CastTo<Mask>(component))
      mask = masks;
    else if (const auto* const group = CastTo<CanvasGroup>(component); group && !isCanvas)
      state.alpha *= group->SeenAlpha();
  }
  // Such an alpha is about half a step of 255 at most. Everything below goes too, as groups
  // multiply.
  if (state.alpha <= 0.002f) return;
  if (graphic) Add(*graphic, state);
  if (hasEffects)  // those that are switched off too: they may come without a word
    for (Component* component : object.Components())
      if (auto* const effect = CastTo<Translucent>(component))
        effects_.push_back({Ref<Translucent>(effect), pieces_.Count(), state.clip, state.alpha});
  // Only now, after the object's own graphic and effects: the mask cuts its children, not itself.
  if (mask) state.clip = AddMask(object, state, mask->CornerRadius());

  for (const SceneObject* child : object.Children()) {
    if (!child->IsActive()) continue;
    // A canvas below that is switched off hides its elements, and one drawn alone has a picture of
    // its own. Any other is walked through like a plain element.
    if (const RectTransform* const rect = RectTransform::Of(*child); rect && rect->OwnCanvas())
      if (!rect->OwnCanvas()->IsEnabled() || rect->OwnCanvas()->IsDrawnAlone()) continue;
    // A copy for each child, so that no sibling gets the mask, alpha or frame of another.
    State below = state;
    below.frame = state.frame.Of(*child);
    if (state.clip == 0 || !IsOutside(*child, below)) Visit(*child, below, false);
  }
}

// Far rows of a list cost nothing. What lies below an element may reach beyond it by its own size.
bool CanvasPicture::IsOutside(const SceneObject& object, const State& state) const {
  const RectTransform* const rect = RectTransform::Of(object);
  // Without a rectangle, or with an empty one, nothing is known about where the children lie, so
  // they are visited.
  if (!rect) return false;
  const Rect r = rect->LocalRect();
  if (r.width <= 0 || r.height <= 0) return false;
  return !Overlap(BoundsOf(Rect{r.x - r.width, r.y - r.height, r.width * 3, r.height * 3}, state.frame),
                  clips_[state.clip].bounds);
}

size_t CanvasPicture::AddMask(const SceneObject& object, const State& state, float corner) {
  const Rect r = RectTransform::Of(object)->LocalRect();
  const Frame& frame = state.frame;
  // The new bounds are the part shared with the mask around it. The shape is tested for the
  // innermost mask, and those further out act through these bounds.
  const Vector4 around = clips_[state.clip].bounds, own = BoundsOf(r, frame);
  // An axis divided by its squared length measures in the rectangle's own units: for (2, 0, 0) it
  // becomes (0.5, 0, 0), and a point 10 to the right of the centre gives 5, fit to compare with
  // half the size. The lower limit keeps a scale of 0 from dividing by zero.
  const float width = std::max(frame.right.SquaredLength(), 1e-12f),
              height = std::max(frame.up.SquaredLength(), 1e-12f);
  clips_.push_back({.right = frame.right / width,
                    .up = frame.up / height,
                    .origin = frame.Point(r.Center()),
                    .half = r.Size() / 2,
                    .corner = std::min({corner, r.width / 2, r.height / 2}),
                    .bounds = {std::max(around.x, own.x), std::max(around.y, own.y), std::min(around.z, own.z),
                               std::min(around.w, own.w)}});
  return clips_.size() - 1;
}

void CanvasPicture::Add(Graphic& graphic, const State& state) {
  const size_t clip = graphic.IsMaskable() ? state.clip : 0;
  const Vector4 visible = clips_[clip].bounds;
  const Rect r = graphic.GetRect().LocalRect();
  // Letters and frames may stand a little beyond the rectangle.
  const Vector2 beyond{r.width + 200, r.height + 200};
  // A rectangle from 0 to 100 is tested as if it went from -300 to 400. What lies outside is
  // turned away before its mesh is asked for.
  if (!Overlap(
          BoundsOf(Rect{r.x - beyond.x, r.y - beyond.y, r.width + 2 * beyond.x, r.height + 2 * beyond.y}, state.frame),
          visible))
    return;

  const ScreenMesh& mesh = graphic.Mesh();
  if (mesh.corners.empty()) return;
  const uint8_t clipInBatch = pieces_.ClipInBatch(clip, mesh.picture);
  sources_ |= mesh.sources;
  // From 0 to 256 rather than 255, so that the shift by 8 leaves full colours whole: 255 * 256 >>
  // 8 is 255, and at a half 255 * 128 >> 8 is 127.
  const auto alpha = static_cast<uint32_t>(std::clamp(state.alpha, 0.0f, 1.0f) * 256 + 0.5f);
  const Frame frame = state.frame;
  auto& corners = pieces_.corners;
  const size_t first = corners.size();
  corners.insert(corners.end(), mesh.corners.begin(), mesh.corners.end());
  for (size_t i = first; i < corners.size(); ++i) {
    ScreenVertex& corner = corners[i];
    corner.position = frame.Point({corner.position.x, corner.position.y});
    corner.a = static_cast<uint8_t>(corner.a * alpha >> 8);
    corner.clip = clipInBatch;
  }
  if (clip != 0) DropHidden(first, visible);
}

// Most letters and pieces of a long list lie outside its mask.
void CanvasPicture::DropHidden(size_t first, Vector4 visible) {
  // Closes the gaps in place. The kept pieces move only forward, so none is overwritten before it
  // was read, and their drawing order stays.
  auto& corners = pieces_.corners;
  size_t kept = first;
  for (size_t piece = first; piece < corners.size(); piece += 4) {
    const ScreenVertex* const p = &corners[piece];
    const auto [left, right] = std::minmax({p[0].position.x, p[1].position.x, p[2].position.x, p[3].position.x});
    const auto [bottom, top] = std::minmax({p[0].position.y, p[1].position.y, p[2].position.y, p[3].position.y});
    if (!Overlap({left, bottom, right, top}, visible)) continue;
    if (kept != piece) std::copy_n(p, 4, &corners[kept]);
    // Cuts the piece where it now lies, after the copying.
    if (ReachesFarBeyond({left, bottom, right, top}, visible)) CutToMask(&corners[kept], visible);
    kept += 4;
  }
  corners.resize(kept);
}

// ---- effects ----

static PieceList& MovingPieces() {
  // Shared by all canvases: PaintEffects refills it, so a canvas must draw its effects before the
  // next one paints.
  static PieceList& pieces = *new PieceList;
  return pieces;
}

void CanvasPicture::PaintEffects(const Matrix& place) {
  // Before the early return, or Draw would go through the ranges of an earlier frame.
  painted_.clear();
  if (effects_.empty()) return;
  static EffectBrush& brush = *new EffectBrush;
  brush.LookFrom({0, 0, -1e6f}, {});  // from so far that all is seen straight on
  PieceList& moving = MovingPieces();
  moving.Clear();
  // Effects are painted in the world's space, but the clips are in the canvas's, and Draw applies
  // the place to these corners as well.
  const Matrix toCanvas = place.Inverse();
  for (const Effect& entry : effects_) {
    // The effect may be gone since the gathering.
    if (!entry.effect) continue;
    const ScreenMesh& mesh = MeshOf(*entry.effect, brush);
    if (mesh.corners.empty()) continue;
    const uint8_t clip = moving.ClipInBatch(entry.clip, mesh.picture);
    for (ScreenVertex corner : mesh.corners) {
      corner.position = toCanvas.Point(corner.position);
      corner.a = static_cast<uint8_t>(static_cast<float>(corner.a) * entry.alpha);
      corner.clip = clip;
      moving.corners.push_back(corner);
    }
    // Effects that follow each other before the same piece share one range. Two and three moving
    // pieces before piece 5 and one before piece 9 give {5, 5} and {9, 6}: the end counts from the
    // start of the moving list.
    if (painted_.empty() || painted_.back().piece != entry.piece) painted_.push_back({entry.piece, 0});
    painted_.back().end = moving.Count();
  }
  if (!painted_.empty()) moving.Send();
}

// ---- drawing ----

void CanvasPicture::SetClips(size_t first) const {
  std::array<Vector4, MostClips * 4> values{};
  for (size_t i = 0; i < MostClips && first + i < clips_.size(); ++i) {
    const Clip& clip = clips_[first + i];
    // The last number moves the origin to the mask's centre, so the vertex stage gets the distance
    // from there with one product and one sum.
    values[i * 4] = {clip.right.x, clip.right.y, clip.right.z, -Dot(clip.right, clip.origin)};
    values[i * 4 + 1] = {clip.up.x, clip.up.y, clip.up.z, -Dot(clip.up, clip.origin)};
    values[i * 4 + 2] = {clip.half.x, clip.half.y, clip.corner, 0};
    values[i * 4 + 3] = clip.bounds;
  }
  ScreenShader().Set("clips", values);
}

void CanvasPicture::DrawPieces(const PieceList& list, size_t from, size_t end) const {
  for (size_t i = 0; i < list.batches.size(); ++i) {
    const PieceList::Batch& batch = list.batches[i];
    const size_t first = std::max(batch.firstPiece, from);
    // A batch ends where the next begins. With batches from 0 and 10, the range from 8 to 12 is
    // drawn as 8 to 10 and 10 to 12, each with its own clips and picture. Batches outside the
    // range, or left without pieces, are skipped.
    const size_t last = std::min(i + 1 < list.batches.size() ? list.batches[i + 1].firstPiece : list.Count(), end);
    if (first >= last) continue;
    SetClips(batch.firstClip);
    DrawBatch(list, first, last, batch.picture, false);
  }
}

void CanvasPicture::Draw(const Matrix& toClip, const Matrix& place, float alpha) {
  if (!Gpu::IsThere()) return;
  MarkUsed(sources_);
  pieces_.Send();
  PaintEffects(place);
  Shader& shader = ScreenShader();
  shader.Set("toClip", toClip * place);
  shader.Set("alpha", alpha);
  // Still and moving pieces take turns, to keep the order of the elements. With the ranges {5, 5}
  // and {9, 6} it draws still 0 to 5, moving 0 to 5, still 5 to 9, moving 5 to 6, and after the
  // loop the still ones from 9 on.
  size_t still = 0, moving = 0;
  for (const Painted& effects : painted_) {
    DrawPieces(pieces_, std::exchange(still, effects.piece), effects.piece);
    DrawPieces(MovingPieces(), std::exchange(moving, effects.end), effects.end);
  }
  DrawPieces(pieces_, still, pieces_.Count());
}

// ---- in the world ----

void WorldPicture::Begin(const Camera& camera) {
  // Starts the list for one camera, towards which the effects are then painted.
  pieces_.Clear();
  brush_.LookFrom(camera.Position(), camera.Owner().Rotation());
}

void WorldPicture::AddStill(const CanvasPicture& canvas, size_t from, size_t end, const Matrix& place, float alpha) {
  for (size_t i = from * 4; i < end * 4; ++i) {
    ScreenVertex corner = canvas.pieces_.corners[i];
    // The whole list goes out in one call, and the slot for a picture of its own holds the
    // effects' texture there.
    if (corner.source == VertexSource::OwnPicture) continue;
    corner.position = place.Point(corner.position);
    // Canvases with different places and alphas share the list, so both are worked into the
    // corners here instead of being set on the shader.
    corner.a = static_cast<uint8_t>(static_cast<float>(corner.a) * alpha);
    corner.clip = 0;
    pieces_.corners.push_back(corner);
  }
}

// Canvases are drawn in the order in which they are added, each with its effects between its still
// pieces.
void WorldPicture::Add(const CanvasPicture& canvas, const Matrix& place, float alpha) {
  MarkUsed(canvas.sources_);
  size_t still = 0;
  for (const CanvasPicture::Effect& entry : canvas.effects_) {
    if (!entry.effect) continue;
    const ScreenMesh& mesh = MeshOf(*entry.effect, brush_);
    // Skipped effects leave the count of still pieces as it is, so the pieces before them come
    // along with the next effect or at the end.
    if (mesh.picture && mesh.picture != EffectTexture()) continue;
    AddStill(canvas, std::exchange(still, entry.piece), entry.piece, place, alpha);
    for (ScreenVertex corner : mesh.corners) {
      corner.a = static_cast<uint8_t>(static_cast<float>(corner.a) * entry.alpha * alpha);
      pieces_.corners.push_back(corner);
    }
  }
  AddStill(canvas, still, canvas.pieces_.Count(), place, alpha);
}

void WorldPicture::Draw(const Matrix& toClip, bool testsDepth) {
  if (pieces_.corners.empty() || !Gpu::IsThere()) return;
  pieces_.Send();
  Shader& shader = ScreenShader();
  // The same four vectors that SetClips makes of clip 0. One clip is enough, as still corners were
  // given number 0.
  const Vector4 everywhere[] = {
      {1, 0, 0, 0}, {0, 1, 0, 0}, {Everywhere, Everywhere, 0, 0}, {-Everywhere, -Everywhere, Everywhere, Everywhere}};
  shader.Set("clips", everywhere);
  shader.Set("toClip", toClip);
  shader.Set("alpha", 1.0f);
  DrawBatch(pieces_, 0, pieces_.Count(), EffectTexture(), testsDepth);
}

}  // namespace engine
