// Distances of pixels to the edge of a shape.
#pragma once
#include <vector>

namespace engine {

// `covered`: 0 to 1 a pixel. The result is negative inside, in pixels.
std::vector<float> DistancesToEdge(const std::vector<float>& covered, int width, int height);

// The same shape with its outer corners rounded. Strokes too thin for that keep most of their width.
std::vector<float> WithRoundCorners(std::vector<float> distances, int width, int height, float radius);

}  // namespace engine
