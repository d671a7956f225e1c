// The programs that colour the world. All of them see the same light, which the painter sets by these names.
#pragma once
#include <string>

namespace engine::shaders {

// Seconds after which the time that they are told begins anew, and nobody sees it. A float can't count days.
constexpr double Round = 6400;

// Solids, drawn as copies of a mesh.
extern const std::string SolidVertices, SolidPixels;
extern const std::string OutlineVertices, OutlinePixels;  // the dark line around figures
extern const std::string HaloVertices, HaloPixels;        // a light one outside of it, around the figure as a whole
std::string WithWindow(const std::string& pixels);        // clear where it hides who is to be seen, else solid
extern const std::string OpenedPixels;                    // with the sky's vertices: there nothing is left of its depth
extern const std::string ShadowVertices, ShadowPixels;    // only how far they are from the sun
extern const std::string WaterPixels;                     // with the vertices of solids
extern const std::string SkyVertices, SkyPixels;
extern const std::string EffectVertices, EffectPixels;  // sprites, lines, trails and particles

}  // namespace engine::shaders
