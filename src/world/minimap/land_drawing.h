// Draws a land as an old hand would: washed colours and ink on paper, waves along the shores, strokes down the cliffs,
// and trees and houses that stand upright. Where nobody gets to, the colours run out and only the sketch is left.
#pragma once
#include <cstdint>
#include <vector>

#include "core/prelude.h"
#include "engine/base/math.h"

namespace game {

struct LandSurvey;

struct PaperPicture {
  Vector2Int size;
  std::vector<uint8_t> pixels;  // premultiplied RGBA, rows from the top, which is the north
};

// Both take a while: for workers.
PaperPicture DrawLand(const LandSurvey& land, float pixelsPerMetre);
PaperPicture DrawClouds(Vector2Int size);  // that hide a land which nobody has seen yet

}  // namespace game
