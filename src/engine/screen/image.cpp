/*
 * Turns sprites and camera pictures into corners in the element's own space. Image chooses by kind
 * and fill between tiles, nine slices, a radial fan and one plain piece; RawImage repeats a part
 * of its picture. Bars and tiles are laid out larger than needed where that is simpler, and CutTo
 * then trims all corners gathered in the mesh. Setters only mark the look as changed, and the base
 * class calls BuildMesh later.
 */
#include "engine/screen/image.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/base/numbers.h"
#include "engine/base/register.h"

COMPONENT(engine::Image)
COMPONENT(engine::RawImage)
COMPONENT(engine::Mask)

namespace engine {
namespace {

// The four edges are shares of the part, counted from its top left. It also works with a negative
// height: in {0, 1, 1, -1} a top of 0.25 and a bottom of 0.75 give y 0.75 and height -0.5.
Rect Inside(const Rect& part, float left, float top, float right, float bottom) {
  return {part.x + part.width * left, part.y + part.height * top, part.width * (right - left),
          part.height * (bottom - top)};
}

// The largest rectangle of that shape in the middle of another.
Rect Fitted(const Rect& room, Vector2 shape) {
  if (shape.x <= 0 || shape.y <= 0) return room;
  // The tighter side decides. A shape of 100 x 50 in a room of 200 x 200 gets scale 2, so it is
  // 200 x 100 with 50 left free above and below.
  const float scale = std::min(room.width / shape.x, room.height / shape.y);
  const Vector2 size = shape * scale, center = room.Center();
  return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
}

// Where a ray from the middle of a square from -1 to 1 leaves it; turning with the clock from the top.
Vector2 OnSquare(float turn) {
  const float angle = turn * 2 * Pi;
  const Vector2 direction{std::sin(angle), std::cos(angle)};
  // Dividing by the longer side pushes the point out to the edge. A turn of 0.125 has equal sine
  // and cosine and so lands on the corner (1, 1).
  return direction / std::max(std::abs(direction.x), std::abs(direction.y));
}

}  // namespace

// ---- image ----

void Image::SetSprite(Ref<Sprite> value) {
  if (sprite == value && sprite.GetIdentity() == value.GetIdentity()) return;
  sprite = value;
  MarkLookChanged();
  Layout::MarkForRebuild(GetRect());
}
void Image::SetFillAmount(float amount) {
  // The comparison is false for NaN, as from 0 / 0, so that becomes 0 too.
  amount = amount > 0 ? std::min(amount, 1.0f) : 0;  // a part of nothing is none
  if (std::exchange(fillAmount, amount) != amount) MarkLookChanged();
}
void Image::SetKind(ImageKind value) {
  if (std::exchange(kind, value) != value) MarkLookChanged();
}

float Image::PreferredSize(Axis axis) const {
  if (!sprite) return 0;
  const Vector4 border = sprite->Border();  // a frame can be as small as its corners
  if (border.x + border.y + border.z + border.w > 0)
    return axis == Axis::Horizontal ? border.x + border.z : border.y + border.w;
  return axis == Axis::Horizontal ? sprite->Size().x : sprite->Size().y;
}

void Image::BuildMesh(ScreenMesh& mesh) {
  const Ref<Sprite> shown = sprite ? sprite : Sprite::White();
  Sprite::Place found = shown->Find();
  // The part shrinks to a single point in the middle, so all four corners read the same spot and
  // no neighbour in the texture can show at the edges.
  if (!sprite) found.part = Inside(found.part, 0.5f, 0.5f, 0.5f, 0.5f);  // any of its pixels will do
  const Piece whole{keepAspect && sprite ? Fitted(GetRect().LocalRect(), sprite->Size()) : GetRect().LocalRect(),
                    found.part, mesh.SourceOf(found.texture)};
  const Vector4 border = shown->Border();
  const bool isSliced = border.x + border.y + border.z + border.w > 0;

  if (kind == ImageKind::Tiled) {
    AddTiles(mesh, whole, shown->Size());
  } else if (kind != ImageKind::Filled || fillAmount >= 1) {
    isSliced ? AddSliced(mesh, whole, shown->Size(), border * frameScale)
             : mesh.AddPiece(whole.place, whole.part, color, whole.source);
  } else if (fillAmount <= 0) {
    return;
  } else if (fillMethod == FillMethod::Radial) {
    AddRadial(mesh, whole);
  } else if (isSliced) {  // a bar keeps its round end while there is room for it
    const Rect filled = FilledPart(whole.place, fillAmount);
    Piece bar = whole;
    // The bar is sliced no shorter than its two end borders, then cut to the true length. With
    // borders of 20 + 20 on a width of 200 the share is 0.2: at a fill of 0.1 a bar of 40 is
    // sliced and cut to 20, which leaves one undistorted end. At 0.5 the cut changes nothing.
    bar.place =
        FilledPart(whole.place, std::max(fillAmount, std::min(ShareOfCorners(whole.place, border * frameScale), 1.0f)));
    AddSliced(mesh, bar, shown->Size(), border * frameScale);
    CutTo(mesh, filled);
  } else {
    mesh.AddPiece(whole.place, whole.part, color, whole.source);
    CutTo(mesh, FilledPart(whole.place, fillAmount));
  }
}

// Only the length changes, so the bar grows from the left or from the lower edge.
Rect Image::FilledPart(Rect place, float amount) const {
  (fillMethod == FillMethod::Horizontal ? place.width : place.height) *= amount;
  return place;
}

float Image::ShareOfCorners(const Rect& place, Vector4 border) const {
  // A width below 1 counts as 1, which avoids a division by zero in a collapsed element.
  return fillMethod == FillMethod::Horizontal ? (border.x + border.z) / std::max(place.width, 1.0f)
                                              : (border.y + border.w) / std::max(place.height, 1.0f);
}

// Nine pieces, of which the corners keep their size. In a rectangle too small for them they shrink.
void Image::AddSliced(ScreenMesh& mesh, const Piece& piece, Vector2 size, Vector4 border) const {
  const Rect& place = piece.place;
  // One factor serves both directions, so corners keep their shape. Borders of 30 + 30 in a width
  // of 40 give 40 / 60: each corner becomes 20 wide and the middle column vanishes.
  const float shrink = std::min({1.0f, place.width / std::max(border.x + border.z, 0.001f),
                                 place.height / std::max(border.y + border.w, 0.001f)});
  // The border comes in already multiplied by frameScale, but the texture needs it in sprite
  // units. A border of 10 at frameScale 2 arrives as 20; 20 * 0.5 / 100 gives u 0.1 for a sprite
  // 100 wide.
  const float scale = frameScale > 0 ? 1 / frameScale : 1;
  const std::array<float, 4> x{0, border.x * shrink, place.width - border.z * shrink, place.width};
  // Rows run from the lower edge, so the lower border w comes first and the upper border y last.
  const std::array<float, 4> y{0, border.w * shrink, place.height - border.y * shrink, place.height};
  const std::array<float, 4> u{0, border.x * scale / size.x, 1 - border.z * scale / size.x, 1};
  const std::array<float, 4> v{0, border.w * scale / size.y, 1 - border.y * scale / size.y, 1};  // from the lower edge
  for (size_t row = 0; row < 3; ++row)
    for (size_t column = 0; column < 3; ++column) {
      const Rect at{place.x + x[column], place.y + y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
      // Leaves out rows and columns without a border, and a middle that the corners have used up.
      if (at.width <= 0.01f || at.height <= 0.01f) continue;
      mesh.AddPiece(at, Inside(piece.part, u[column], 1 - v[row + 1], u[column + 1], 1 - v[row]), color, piece.source);
    }
}

void Image::AddTiles(ScreenMesh& mesh, const Piece& piece, Vector2 size) const {
  constexpr float MostInARow = 64;
  const Rect& place = piece.place;
  // Tiles grow when there would be more than 64 along a side: a place 1000 wide with tiles of 10
  // uses tiles of 15.625 instead. This keeps the number of corners bounded.
  const Vector2 tile{std::max(size.x * frameScale, place.width / MostInARow),
                     std::max(size.y * frameScale, place.height / MostInARow)};
  // Starts at the upper left corner, so that incomplete tiles end up at the right and the bottom,
  // where CutTo trims them. The 0.01 keeps rounding errors from adding a row or column of slivers.
  for (float top = place.height; top > 0.01f; top -= tile.y)
    for (float left = 0; left < place.width - 0.01f; left += tile.x)
      mesh.AddPiece({place.x + left, place.y + top - tile.y, tile.x, tile.y}, piece.part, color, piece.source);
  CutTo(mesh, place);
}

// A fan of triangles about the middle, with the clock from the top.
void Image::AddRadial(ScreenMesh& mesh, const Piece& piece) const {
  const Vector2 center = piece.place.Center(), half = piece.place.Size() / 2;
  // AddPiece with an empty rectangle yields four equal corners with colour, source and texture
  // place worked out. Three of them are dropped again.
  const auto addCorner = [&](Vector2 at) {  // -1 to 1
    const Vector2 place = center + at * half;
    mesh.AddPiece({place.x, place.y, 0, 0},
                  Inside(piece.part, at.x / 2 + 0.5f, 0.5f - at.y / 2, at.x / 2 + 0.5f, 0.5f - at.y / 2), color,
                  piece.source);
    mesh.corners.resize(mesh.corners.size() - 3);
  };
  // The outline must bend at the corners of the square, or a triangle would cut across them. A
  // fill of 0.5 gives the turns 0, 0.125, 0.375 and 0.5, so three triangles.
  std::vector<float> turns{0};
  for (const float corner : {0.125f, 0.375f, 0.625f, 0.875f})
    if (corner < fillAmount) turns.push_back(corner);
  turns.push_back(fillAmount);
  for (size_t i = 1; i < turns.size(); ++i) {
    // Pieces have four corners, so the middle is given twice: the second triangle of the piece is
    // then empty.
    addCorner({0, 0});
    addCorner(OnSquare(turns[i - 1]));
    addCorner(OnSquare(turns[i]));
    addCorner({0, 0});
  }
}

// Keeps only what lies inside, with the part of the picture that belongs there.
void Image::CutTo(ScreenMesh& mesh, const Rect& room) {
  std::vector<ScreenVertex>& all = mesh.corners;
  size_t kept = 0;
  for (size_t i = 0; i + 4 <= all.size(); i += 4) {
    // Copies, because the corners are overwritten in place below; kept never gets ahead of i.
    // Pieces must be upright rectangles, with the lower left corner first and the upper right one
    // third.
    const ScreenVertex low = all[i], high = all[i + 2];
    const float left = std::max(low.position.x, room.x), right = std::min(high.position.x, room.x + room.width);
    const float bottom = std::max(low.position.y, room.y), top = std::min(high.position.y, room.y + room.height);
    // Also drops pieces without width or height, so the divisions below can't be by zero.
    if (right <= left || top <= bottom) continue;
    for (size_t corner = 0; corner < 4; ++corner) {
      ScreenVertex moved = all[i + corner];
      moved.position = {corner < 2 ? left : right, corner == 0 || corner == 3 ? bottom : top, 0};
      // How far the new edge lies within the old piece. If a piece from 0 to 100 is cut off at 25,
      // its right corners get x 0.25 and a quarter of the way from low.u to high.u.
      const float x = (moved.position.x - low.position.x) / (high.position.x - low.position.x);
      const float y = (moved.position.y - low.position.y) / (high.position.y - low.position.y);
      moved.u = static_cast<uint16_t>(Lerp(static_cast<float>(low.u), static_cast<float>(high.u), x) + 0.5f);
      moved.v = static_cast<uint16_t>(Lerp(static_cast<float>(low.v), static_cast<float>(high.v), y) + 0.5f);
      all[kept++] = moved;
    }
  }
  all.resize(kept);
}

// ---- raw image ----

void RawImage::SetPicture(Ref<CameraPicture> value) {
  picture = value;
  MarkLookChanged();
}
void RawImage::SetSprite(Ref<Sprite> value) {
  sprite = value;
  MarkLookChanged();
}
void RawImage::SetPart(Rect value) {
  part = value;
  MarkLookChanged();
}

// A camera makes its picture when it first draws, and again in another size.
void RawImage::OnLateUpdate() {
  // Compares with the texture used for the last build, so a still camera picture costs nothing
  // here.
  if (FindTexture() != shown_) MarkLookChanged();
}

void RawImage::BuildMesh(ScreenMesh& mesh) {
  constexpr int MostRepeats = 64;
  // Remembered before the early return, or an element with nothing to show would be marked as
  // changed in each frame once its texture is gone.
  shown_ = FindTexture();
  if (!shown_ && !sprite) return;
  // A camera's first row is the lowest.
  const Sprite::Place found = shown_ ? Sprite::Place{shown_, {0, 1, 1, -1}} : sprite->Find();
  const uint8_t source = mesh.SourceOf(found.texture);
  const Rect room = GetRect().LocalRect();
  const float right = part.x + part.width, top = part.y + part.height;
  // Each whole number starts a new copy of the picture. A part from 0 to 2.5 has three columns, of
  // which the last is half shown.
  const int firstColumn = RoundDown(part.x), firstRow = RoundDown(part.y);
  // Copies beyond 64 in a direction are not drawn, and their share of the rectangle stays empty.
  const int columns = std::min(RoundUp(right) - firstColumn, MostRepeats),
            rows = std::min(RoundUp(top) - firstRow, MostRepeats);
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      const auto x = static_cast<float>(firstColumn + column), y = static_cast<float>(firstRow + row);
      const float x0 = std::max(x, part.x), x1 = std::min(x + 1, right), y0 = std::max(y, part.y),
                  y1 = std::min(y + 1, top);
      // Size on the screen of one whole copy. With a part 2.5 wide in a room of 250 it is 100, so
      // the third column starts at 200, is 50 wide and shows x from 0 to 0.5.
      const Vector2 scale{room.width / part.width, room.height / part.height};
      mesh.AddPiece({room.x + (x0 - part.x) * scale.x, room.y + (y0 - part.y) * scale.y, (x1 - x0) * scale.x,
                     (y1 - y0) * scale.y},
                    Inside(found.part, x0 - x, 1 - (y1 - y), x1 - x, 1 - (y0 - y)), color, source);
    }
}

// ---- mask ----

void Mask::MarkChanged() {
  // A mask has no corners of its own, so its rectangle is marked instead, as a graphic does for a
  // new look.
  if (const RectTransform* const rect = RectTransform::Of(Owner())) rect->MarkChanged();
}

}  // namespace engine
