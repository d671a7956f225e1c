/*
 * Computes the effect shapes from formulas and paints them into one texture, a grid of square
 * cells. Each shape function tells how much of a place is covered, with x and y from -1 to 1; Draw
 * asks it for each pixel of its cell, and PartOf finds that cell again for whoever paints with it.
 * The index of a shape links all of this, so EffectPicture and Shapes must keep the same order.
 */
#include "engine/picture/effect_pictures.h"

#include <vector>

#include "engine/picture/gpu.h"

namespace engine {
namespace {

// Room for 32 shapes of which 24 are used; the other cells stay transparent. More than 32 would
// write beyond the pixels.
constexpr int Cell = 128, Columns = 8, Rows = 4;

// Rises from 0 to 1 between the two limits, flat at both ends: a quarter of the way gives 0.156.
// The limits must differ.
float Smooth(float from, float to, float x) {
  const float t = std::clamp((x - from) / (to - from), 0.0f, 1.0f);
  return t * t * (3 - 2 * t);
}
// The soft edge lies inside the radius: with 0.85 and 0.12 the disc is full up to 0.73 and gone at
// 0.85.
float Disc(float x, float y, float radius, float soft = 0.08f) {
  return 1 - Smooth(radius - soft, radius, std::hypot(x, y));
}

// A soft ray along x.
float Ray(float x, float y, float thin) { return std::exp(-std::abs(y) * thin) * std::max(0.0f, 1 - std::abs(x)); }

// How much of each shape covers a place; x and y from -1 to 1, y up.
float Glow(float x, float y) {
  const float f = std::max(0.0f, 1 - std::hypot(x, y));
  return f * f;
}
float Dot(float x, float y) { return Disc(x, y, 0.85f, 0.12f); }
float Ring(float x, float y) {
  const float r = std::hypot(x, y);
  return Smooth(0.55f, 0.8f, r) * (1 - Smooth(0.82f, 0.95f, r));
}
// Swapping x and y turns the second ray upright. In the middle the three parts add up to 3, hence
// the limit.
float Sparkle(float x, float y) { return std::min(1.0f, Ray(x, y, 14) + Ray(y, x, 14) + Glow(x * 1.8f, y * 1.8f)); }
// The strongest lump counts, not the sum, so overlaps show no bright seams. The last factor shades
// the underside: 1 at the top of the cell, 0.64 at the bottom.
float Puff(float x, float y) {
  float most = 0;
  constexpr float Lumps[][3] = {{0, 0, 0.62f},         {0.38f, 0.16f, 0.45f},  {-0.36f, 0.22f, 0.46f},
                                {0.08f, 0.42f, 0.42f}, {-0.2f, -0.36f, 0.44f}, {0.3f, -0.3f, 0.42f}};
  for (const auto& lump : Lumps)
    most = std::max(most, 1 - Smooth(lump[2] * 0.55f, lump[2], std::hypot(x - lump[0], y - lump[1])));
  return most * (0.82f + 0.18f * y);
}
// The overlap of two discs shifted sideways, pointed above and below, 0.45 wide to each side. The
// exponential darkens a thin vein along the middle.
float Leaf(float x, float y) {
  const float inside = std::min(Disc(x - 0.55f, y, 1.0f), Disc(x + 0.55f, y, 1.0f));
  return inside * (1 - 0.45f * std::exp(-std::abs(x) * 30));
}
// Three axes 60 degrees apart give six arms, since the distance along each is taken without its
// sign. The side branches leave an arm 0.55 from the centre and slant outwards.
float Flake(float x, float y) {
  float most = Disc(x, y, 0.2f);
  for (int i = 0; i < 3; ++i) {
    const float c = std::cos(Pi / 3 * static_cast<float>(i)), s = std::sin(Pi / 3 * static_cast<float>(i));
    const float along = std::abs(c * x + s * y), across = std::abs(c * y - s * x);
    const float branch = std::abs(along - 0.55f - across * 0.6f);
    most = std::max(most, (1 - Smooth(0.05f, 0.12f, across)) * (1 - Smooth(0.8f, 0.9f, along)));
    most = std::max(most, (1 - Smooth(0.03f, 0.09f, branch)) * (1 - Smooth(0.22f, 0.3f, across)));
  }
  return most;
}
float Streak(float x, float y) {
  return std::pow(std::max(0.0f, 1 - std::abs(x)), 0.8f) * std::pow(std::max(0.0f, 1 - std::abs(y) * 2.2f), 1.6f);
}
// Each term is negative on the inner side of one edge; the largest is negative only inside all
// three, which makes a triangle.
float Shard(float x, float y) {
  return 1 - Smooth(-0.06f, 0.0f, std::max({-y - 0.6f, y * 0.55f + x * 1.1f - 0.42f, y * 0.4f - x * 1.2f - 0.38f}));
}
// The larger value cuts each bar to its length and width, the smaller one joins the two bars.
float Plus(float x, float y) {
  return 1 - Smooth(0.0f, 0.07f,
                    std::min(std::max(std::abs(x) - 0.24f, std::abs(y) - 0.78f),
                             std::max(std::abs(y) - 0.24f, std::abs(x) - 0.78f)));
}
// The inner edge moves from radius 0.86 at the ends to 0.44 at the top, so the stroke swells
// there.
float Arc(float x, float y) {  // a stroke of a blade: bright outside, gone towards its ends
  const float r = std::hypot(x, y), ends = Smooth(-0.35f, 0.55f, y);
  return Smooth(0.86f - 0.42f * ends, 0.88f, r) * (1 - Smooth(0.88f, 0.95f, r)) * ends * ends;
}
float Cut(float x, float y) {
  const float r = std::hypot(x, y), ends = Smooth(-0.8f, 0.9f, y);
  return Smooth(0.9f - 0.13f * ends, 0.91f, r) * (1 - Smooth(0.91f, 0.95f, r)) * ends;
}
// Weighing x as well tilts the stroke, so that its broad part lies to the upper right.
float Sickle(float x, float y) {
  const float r = std::hypot(x, y), ends = Smooth(-0.25f, 0.85f, 0.85f * y + 0.5f * x);
  return Smooth(0.9f - 0.75f * ends, 0.92f, r) * (1 - Smooth(0.9f, 0.95f, r)) * ends;
}
float Square(float x, float y) { return 1 - Smooth(0.72f, 0.8f, std::max(std::abs(x), std::abs(y))); }
// Below y = -0.25 this is a half circle of radius 0.55; above, only x counts against a width that
// shrinks to nothing at y = 0.9.
float Drop(float x, float y) {
  return 1 -
         Smooth(0.0f, 0.08f,
                std::hypot(x, std::min(y + 0.25f, 0.0f)) - 0.55f * std::min(1.0f, std::max(0.0f, 0.9f - y) / 1.15f));
}
// One turn adds 1 and the pattern repeats at 0.5, which gives two arms and hides the jump of the
// angle at the left.
float Swirl(float x, float y) {
  const float r = std::hypot(x, y), turn = std::atan2(y, x) / (2 * Pi);
  const float wave = std::abs(std::remainder(r * 1.6f + turn, 0.5f));
  return (1 - Smooth(0.06f, 0.2f, wave)) * (1 - Smooth(0.6f, 0.95f, r)) * Smooth(0.0f, 0.2f, r);
}
// Two ovals, sole and heel, narrow because x is stretched before it is measured.
float Step(float x, float y) {
  return std::max(Disc(x * 1.9f, y - 0.22f, 0.68f, 0.2f), Disc(x * 1.9f, (y + 0.62f) * 1.25f, 0.42f, 0.2f));
}
// The remainder makes a zigzag between -0.12 and 0.12, and the bolt gets thicker towards the top.
float Bolt(float x, float y) {  // lightning from above
  const float way = std::abs(std::remainder(y * 3.1f + 0.2f, 2.0f)) * 0.24f - 0.12f, thin = 0.005f + 0.02f * (y + 1);
  return (1 - Smooth(thin, thin + 0.04f, std::abs(x - way))) * (1 - Smooth(0.93f, 1.0f, std::abs(y)));
}
float Note(float x, float y) {  // an eighth
  const float head = Disc((x + 0.22f) * 0.8f, y + 0.55f, 0.27f);
  const float stem = std::max(std::abs(x - 0.1f) - 0.05f, std::abs(y - 0.1f) - 0.68f);
  const float flag = std::max(std::abs(y - 0.85f + 1.2f * x) - 0.16f, std::abs(x - 0.28f) - 0.2f);
  return std::max(head, 1 - Smooth(0, 0.05f, std::min(stem, flag)));
}
// An even field inside an edge. How far from the edge inwards a place lies:
float InZone(float x, float y) { return 0.97f - std::hypot(x, y); }
float InLane(float x, float y) { return 0.97f - std::max(std::abs(x), std::abs(y)); }
// The road is drawn about five times as long as wide, so distances to its ends count five times: y
// = 0.97 is as far inside as x = 0.87, both 0.1.
float InRoad(float x, float y) { return std::min(0.97f - std::abs(x), (0.99f - std::abs(y)) * 5); }
// Full cover in a rim up to 0.1 inwards, then down to 0.42 from 0.14 on.
float Marked(float inside) { return Smooth(0, 0.03f, inside) * (0.42f + 0.58f * (1 - Smooth(0.1f, 0.14f, inside))); }
float Zone(float x, float y) { return Marked(InZone(x, y)); }
float Lane(float x, float y) { return Marked(InLane(x, y)); }
float Road(float x, float y) { return Marked(InRoad(x, y)); }
// The edge is dark outside: many eyes can't tell its red from the green of a meadow.
float LightOf(EffectPicture picture, float x, float y) {
  const auto light = [](float inside) { return 0.1f + 0.9f * Smooth(0.045f, 0.075f, inside); };
  switch (picture) {
    case EffectPicture::Zone: return light(InZone(x, y));
    case EffectPicture::Lane: return light(InLane(x, y));
    case EffectPicture::Road: return light(InRoad(x, y));
    default: return 1;
  }
}
float Band(float, float y) { return 1 - Smooth(0.2f, 0.95f, std::abs(y)); }
float Full(float, float) { return 1; }

// In the order of EffectPicture: Draw casts the index to it, and PartOf does the reverse.
constexpr float (*Shapes[])(float, float) = {Glow,  Dot,  Ring, Sparkle, Puff, Leaf,   Flake, Streak,
                                             Shard, Plus, Arc,  Square,  Drop, Swirl,  Step,  Bolt,
                                             Note,  Zone, Lane, Road,    Cut,  Sickle, Band,  Full};

void Draw(Texture& texture) {
  constexpr int Width = Columns * Cell;
  std::vector<uint32_t> pixels(static_cast<size_t>(Width) * Rows * Cell);
  for (size_t shape = 0; shape < std::size(Shapes); ++shape)
    for (int i = 0; i < Cell * Cell; ++i) {
      const int column = i % Cell, row = i / Cell;
      // Half a pixel is added to measure at pixel centres: column 0 is x = -0.992. Row 0 is the
      // top, so y is turned round.
      const float x = (static_cast<float>(column) + 0.5f) * 2 / Cell - 1,
                  y = 1 - (static_cast<float>(row) + 0.5f) * 2 / Cell;
      const float covered = std::clamp(Shapes[shape](x, y), 0.0f, 1.0f) * 255;
      const auto alpha = static_cast<uint32_t>(covered + 0.5f);
      // Cover is multiplied in, because the effects are blended with premultiplied colours. The
      // product below puts the same value into all three colour channels.
      const auto light = static_cast<uint32_t>(covered * LightOf(static_cast<EffectPicture>(shape), x, y) + 0.5f);
      // Shape 10 lies in column 2 of row 1, so it starts at pixel 256, 128.
      const size_t left = shape % Columns * Cell, top = shape / Columns * Cell;
      pixels[(top + static_cast<size_t>(row)) * Width + left + static_cast<size_t>(column)] =
          alpha << 24 | light * 0x010101;
    }
  texture.Write(pixels.data());
  texture.Shrink();
}

}  // namespace

const Texture* EffectTexture() {
  if (!Gpu::IsThere()) return nullptr;
  static Texture& texture = *new Texture(Columns * Cell, Rows * Cell, {.shrinks = true});
  // Checked at each request, so a texture whose contents were lost is painted again before it is
  // used.
  if (texture.IsLost()) Draw(texture);
  return &texture;
}

Rect PartOf(EffectPicture picture) {
  const int index = static_cast<int>(picture);
  // Relies on Band and Full being the last in the enum. They don't change along x, so the middle
  // half of their cell is enough: Band, number 22, starts at 6.25 / 8 and is 0.5 / 8 wide.
  const bool isLine = picture >= EffectPicture::Band;  // its ends must not fade into its neighbours
  const float inset = isLine ? 0.25f : 0.01f;
  return {(static_cast<float>(index % Columns) + inset) / Columns, (static_cast<float>(index / Columns) + 0.01f) / Rows,
          (1 - 2 * inset) / Columns, 0.98f / Rows};
}

}  // namespace engine
