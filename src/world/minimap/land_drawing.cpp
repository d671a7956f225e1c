/*
 * Turns a LandSurvey into a premultiplied picture, pixel by pixel, and paints clouds from
 * overlapping discs. Drawing first puts the upright models into figures_, then decides for the
 * whole picture which pixels are wet, because the distance to the shore needs all of them, and
 * then mixes each pixel in ColorAt. Shores, colours and edges are looked up through PlaceOf and so
 * bend together, while the models stay on unbent pixels. Chance is hashed from whole numbers, so
 * the same input gives the same picture.
 */
#include "world/minimap/land_drawing.h"

#include <cmath>

#include "engine/base/numbers.h"
#include "world/minimap/ink_figures.h"
#include "world/minimap/land_survey.h"

namespace game {
namespace {

constexpr Color Paper{0.93f, 0.85f, 0.68f}, Ink{0.36f, 0.25f, 0.17f};
constexpr Color Shallows{0.64f, 0.84f, 0.80f}, Deep{0.36f, 0.62f, 0.70f}, Foam{0.95f, 0.97f, 0.92f};

// With from above to, the curve falls instead: Smooth(26, 8, 17) is halfway and gives 0.5, and
// smaller values give more.
float Smooth(float from, float to, float value) {
  const float t = InverseLerp(from, to, value);
  return t * t * (3 - 2 * t);
}

// The same everywhere and always: 0 to 1 for each whole place, softly changing between them.
float Chance(int x, int y) {
  uint32_t bits = static_cast<uint32_t>(x) * 374761393u + static_cast<uint32_t>(y) * 668265263u;
  bits = (bits ^ bits >> 13) * 1274126177u;
  return static_cast<float>((bits ^ bits >> 16) & 0xFFFF) / 65535;
}
float Grain(Vector2 p) {
  const float left = std::floor(p.x), low = std::floor(p.y);
  const int x = static_cast<int>(left), y = static_cast<int>(low);
  const float toRight = Smooth(0, 1, p.x - left), up = Smooth(0, 1, p.y - low);
  return Lerp(Lerp(Chance(x, y), Chance(x + 1, y), toRight), Lerp(Chance(x, y + 1), Chance(x + 1, y + 1), toRight), up);
}

// How far each pixel is from the nearest shore, in pixels.
std::vector<float> ShoreDistances(const std::vector<bool>& wet, Vector2Int size) {
  const auto width = static_cast<size_t>(size.x), height = static_cast<size_t>(size.y);
  std::vector<float> far(width * height, 1e6f);
  // A shore runs between two pixels, so both start at 0.5; the remainder test skips pairs made of
  // one row's end and the next row's start.
  for (size_t i = 0; i + 1 < far.size(); ++i)
    if ((i + 1) % width && wet[i] != wet[i + 1]) far[i] = far[i + 1] = 0.5f;
  for (size_t i = 0; i + width < far.size(); ++i)
    if (wet[i] != wet[i + width]) far[i] = far[i + width] = 0.5f;
  const auto spread = [&](size_t i, size_t back, size_t slantA, size_t slantB, size_t row) {
    far[i] = std::min({far[i], far[back] + 1, far[row] + 1, far[slantA] + 1.414f, far[slantB] + 1.414f});
  };
  // Two sweeps carry the distances on, this one from the left and the row above, the next from the
  // right and the row below. Beside a straight shore that gives 0.5, 1.5, 2.5. The outermost
  // columns are left out, since a neighbour there would lie in another row.
  for (size_t y = 1; y < height; ++y)
    for (size_t x = 1; x + 1 < width; ++x) {
      const size_t i = y * width + x;
      spread(i, i - 1, i - width - 1, i - width + 1, i - width);
    }
  for (size_t y = height - 1; y-- > 0;)
    for (size_t x = width - 1; x-- > 1;) {
      const size_t i = y * width + x;
      spread(i, i + 1, i + width + 1, i + width - 1, i + width);
    }
  return far;
}

class Drawing {
 public:
  // figures_ is built from size_, so size_ has to stay declared before it; land is held by
  // reference and must outlive the Drawing.
  Drawing(const LandSurvey& land, float scale)
      : land_(land),
        scale_(scale),
        size_{static_cast<int>((land.to.x - land.from.x) * scale), static_cast<int>((land.to.y - land.from.y) * scale)},
        figures_(size_, scale) {}

  PaperPicture Make() {
    PlaceFigures();
    std::vector<bool> wet(static_cast<size_t>(size_.x) * static_cast<size_t>(size_.y));
    for (int y = 0; y < size_.y; ++y)
      for (int x = 0; x < size_.x; ++x) wet[Index(x, y)] = DepthAt(PlaceOf(x, y)) > 0;
    const std::vector<float> shore = ShoreDistances(wet, size_);
    PaperPicture result{size_, std::vector<uint8_t>(wet.size() * 4)};
    for (int y = 0; y < size_.y; ++y)
      for (int x = 0; x < size_.x; ++x) {
        const Color color = ColorAt(x, y, wet[Index(x, y)], shore[Index(x, y)]);
        uint8_t* const pixel = &result.pixels[Index(x, y) * 4];
        const float parts[] = {color.r * color.a, color.g * color.a, color.b * color.a, color.a};
        for (int i = 0; i < 4; ++i) pixel[i] = RoundHalfToEven<uint8_t>(std::clamp(parts[i], 0.0f, 1.0f) * 255);
      }
    return result;
  }

 private:
  size_t Index(int x, int y) const {
    return static_cast<size_t>(y) * static_cast<size_t>(size_.x) + static_cast<size_t>(x);
  }
  // A hand is never quite steady.
  Vector2 PlaceOf(int x, int y) const {
    // Half a pixel leads to the pixel's middle, and y is turned round because row 0 is the north.
    // The grains then shift the place by up to 0.8 m along each axis.
    const Vector2 place{land_.from.x + (static_cast<float>(x) + 0.5f) / scale_,
                        land_.to.y - (static_cast<float>(y) + 0.5f) / scale_};
    return place + Vector2{Grain(place * 0.35f) - 0.5f, Grain(place * 0.35f + Vector2{70, 30}) - 0.5f} * 1.6f;
  }
  float DepthAt(Vector2 place) const {
    const float height = land_.height.At(place);
    // Over dry land the water is at -1000, so the limit of height - 1 makes the depth -1 there;
    // ground at 2 under water at 3.5 gives 1.5. Above 0 counts as wet.
    return std::max(land_.water.At(place), height - 1) - height;
  }

  void PlaceFigures() {
    std::vector<const LandSurvey::Piece*> order;
    for (const LandSurvey::Piece& piece : land_.pieces) order.push_back(&piece);
    // From north to south, so that a model lower in the picture is drawn later and covers those
    // behind it.
    std::ranges::sort(order, [](const auto* a, const auto* b) { return a->place.z > b->place.z; });
    for (const LandSurvey::Piece* const piece : order)
      figures_.Draw(*piece->shape, Vector2{piece->place.x - land_.from.x, land_.to.y - piece->place.z} * scale_,
                    piece->turn, piece->size);
  }

  Color ColorAt(int x, int y, bool isWet, float shore) const {
    const Vector2 place = PlaceOf(x, y);
    const float fromShore = shore / scale_;  // metres
    Color color = isWet ? WaterAt(place, fromShore) : GroundAt(place);
    color = Lerp(color, Ink, 0.75f * (1 - Smooth(0.2f, 0.55f, fromShore)));
    const InkFigures::Spot figure = figures_.At(x, y);
    color = color * (1 - 0.28f * figure.shade);
    color = figure.color + color * (1 - figure.color.a);
    // 1 keeps the full colours and 0 leaves the sketch: water fades between 8 and 26 m from the
    // shore, ground by how open its surroundings are.
    const float known = isWet ? Smooth(26, 8, fromShore) : Smooth(0.15f, 0.75f, Openness(place));
    color = Lerp(Sketch(color), color, known);
    color = color * (0.95f + 0.1f * Grain(place * 2.3f));
    // Set last, since the mixing above may have changed the alpha too. Where one can walk, known
    // keeps the paint on even past the ragged paper edge.
    color.a = std::max(PaperEdge(place), known * land_.open.At(place));
    return color;
  }

  Color GroundAt(Vector2 place) const {
    constexpr float Near = 0.9f;
    const float toEast =
        (land_.height.At(place + Vector2{Near, 0}) - land_.height.At(place - Vector2{Near, 0})) / (2 * Near);
    const float toNorth =
        (land_.height.At(place + Vector2{0, Near}) - land_.height.At(place - Vector2{0, Near})) / (2 * Near);
    const float steep = std::sqrt(toEast * toEast + toNorth * toNorth);
    // Lit from the north-west: ground rising 0.2 m a metre to the east gets 1.1, to the north 0.9.
    const float light = std::clamp(1 + 0.5f * (toEast - toNorth), 0.72f, 1.14f);
    const Color color = Lerp(land_.paint.At(place), Paper, 0.16f) * light;
    // At 0.5 the strokes still have no strength, so nothing jumps here, and flat ground never
    // reaches the division by steep.
    if (steep < 0.5f) return color;
    // Strokes that run down the slope.
    const float along = (place.x * toNorth - place.y * toEast) / steep;
    // along measures across the slope and does not change downhill, so a stroke holds all the way
    // down; on ground rising straight to the east it is -place.y.
    const float stroke = Smooth(0.45f, 0.75f, Grain({along * 1.7f, 7}));
    return Lerp(color, Ink, 0.55f * stroke * Smooth(0.5f, 1.0f, steep));
  }

  Color WaterAt(Vector2 place, float fromShore) const {
    Color color = Lerp(Shallows, Deep, Smooth(0.1f, 1.6f, DepthAt(place)));
    // Each line of foam follows the shore at its distance, pushed out by up to 0.5 m, and the
    // farther ones are weaker: at most about 0.81, 0.57 and 0.40. Shifting the grain by the wave
    // gives each line its own gaps.
    for (const float wave : {1.5f, 3.0f, 5.0f}) {
      const float far = std::abs(fromShore - wave - 0.5f * Grain(place * 0.5f));
      const float gaps = Smooth(0.25f, 0.45f, Grain(place * 0.22f + Vector2{wave * 9, 0}));
      color = Lerp(color, Foam, (1 - Smooth(0.1f, 0.32f, far)) * gaps * 0.85f / (0.6f + wave * 0.3f));
    }
    return color;
  }

  static Color Sketch(Color color) {
    const float light = 0.3f * color.r + 0.59f * color.g + 0.11f * color.b;
    return Lerp(Lerp(Ink, Paper, Smooth(0.1f, 0.62f, light)), color, 0.12f);
  }

  float Openness(Vector2 place) const {  // of the surroundings
    float sum = 0;
    for (const float far : {3.0f, 7.0f})
      for (const Vector2 way : {Vector2{1, 0}, Vector2{-1, 0}, Vector2{0, 1}, Vector2{0, -1}, Vector2{0.7f, 0.7f},
                                Vector2{-0.7f, 0.7f}, Vector2{0.7f, -0.7f}, Vector2{-0.7f, -0.7f}})
        sum += land_.open.At(place + way * far);
    return sum / 16;
  }

  // The paint ends before the paper does.
  float PaperEdge(Vector2 place) const {
    const float inside =
        std::min({place.x - land_.from.x, land_.to.x - place.x, place.y - land_.from.y, land_.to.y - place.y});
    // The grain moves the edge inwards by up to 7 m, so the paint is full from 16 m inside at the
    // latest.
    return Smooth(0, 9, inside - 7 * Grain(place * 0.18f));
  }

  const LandSurvey& land_;
  float scale_;
  Vector2Int size_;
  InkFigures figures_;
};

// ---- clouds ----

constexpr Color CloudLight{0.99f, 0.96f, 0.88f}, CloudShade{0.78f, 0.76f, 0.82f}, CloudInk{0.52f, 0.46f, 0.52f};

struct Puff {
  Vector2 middle;  // pixels, y downwards
  float radius;
};

// In rows from the top, none beyond the edge; lower ones lie in front.
std::vector<Puff> Puffs(Vector2Int size) {
  constexpr float Distance = 42, Most = 58;
  std::vector<Puff> result;
  // Most is the largest radius, 26 + 32, so a middle held to these limits keeps its puff within
  // the right and bottom edges.
  const float right = static_cast<float>(size.x) - Most, bottom = static_cast<float>(size.y) - Most;
  int row = 0;
  for (float y = Most; y <= bottom + Distance / 2; y += Distance * 0.7f, ++row)
    for (float x = Most + (row % 2 ? Distance / 2 : 0); x <= right + Distance / 2; x += Distance) {
      const int column = static_cast<int>(x);
      const Vector2 shift{Chance(column, row) - 0.5f, Chance(row, column) - 0.5f};
      const Vector2 middle = Vector2{x, y} + shift * 40;
      result.push_back({{std::min(middle.x, right), std::min(middle.y, bottom)}, 26 + 32 * Chance(column, row + 500)});
    }
  return result;
}

}  // namespace

PaperPicture DrawClouds(Vector2Int size) {
  PaperPicture result{size, std::vector<uint8_t>(static_cast<size_t>(size.x) * static_cast<size_t>(size.y) * 4)};
  for (const Puff& puff : Puffs(size)) {
    const int reach = static_cast<int>(puff.radius) + 2, left = static_cast<int>(puff.middle.x),
              top = static_cast<int>(puff.middle.y);
    for (int y = std::max(top - reach, 0); y < std::min(top + reach, size.y); ++y)
      for (int x = std::max(left - reach, 0); x < std::min(left + reach, size.x); ++x) {
        const Vector2 from = Vector2{static_cast<float>(x), static_cast<float>(y)} - puff.middle;
        // The last pixel before the rim is covered in part, which smooths the edge: 0.5 inside
        // over an empty pixel writes an alpha of 128.
        const float inside = puff.radius - from.Length(), cover = std::clamp(inside, 0.0f, 1.0f);
        if (cover == 0) continue;
        Color color = Lerp(CloudLight, CloudShade, Smooth(-0.55f, 0.95f, (from.y + from.x * 0.35f) / puff.radius));
        // The pen leaves the lower side open.
        color = Lerp(color, CloudInk, (1 - Smooth(1.6f, 2.6f, inside)) * Smooth(0.55f, 0.1f, from.y / puff.radius));
        uint8_t* const pixel =
            &result.pixels[(static_cast<size_t>(y) * static_cast<size_t>(size.x) + static_cast<size_t>(x)) * 4];
        const float parts[] = {color.r, color.g, color.b, 1};
        for (int i = 0; i < 4; ++i)
          pixel[i] = RoundHalfToEven<uint8_t>(Lerp(static_cast<float>(pixel[i]), parts[i] * 255, cover));
      }
  }
  return result;
}

PaperPicture DrawLand(const LandSurvey& land, float pixelsPerMetre) { return Drawing(land, pixelsPerMetre).Make(); }

}  // namespace game
