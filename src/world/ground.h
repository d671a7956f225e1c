// A square piece of a map's ground: heights on a grid, painted from a palette. It is drawn by the MeshRenderer and
// walked on by the MeshCollider of its object. The pieces of the maps come from tools/make_map.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/picture/mesh.h"

namespace game {

class Ground final : public Component {
 public:
  void OnChecked() override;
  void OnCreated() override;

  bool Covers(Vector3 point) const;         // seen from above
  float HeightAt(Vector3 point) const;      // of the ground above or below a point that it covers
  size_t ColorAt(Vector3 point) const;      // its place in the palette; that of the nearest corner
  static Ref<Ground> Below(Vector3 point);  // or above it; none beyond the edge of all maps

  static constexpr char FirstLetter = 'A';
  // How the fields below are written, for those who read them from a scene's file. `row`: the corners in one.
  static std::vector<float> HeightsFrom(const std::vector<int>& rises, size_t row);
  static Color ColorOf(char letter, const std::vector<Color>& palette) {
    return palette.at(static_cast<size_t>(letter - FirstLetter));
  }

 private:
  int Corners() const { return static_cast<int>(paint.size()); }  // on a side, without the surroundings
  float Height(int x, int z) const { return heights_[static_cast<size_t>((z + 1) * (Corners() + 2) + x + 1)]; }
  bool IsOpen(int x, int z) const {
    return open.empty() || open[static_cast<size_t>(z)][static_cast<size_t>(x)] != '.';
  }
  void Build();
  MeshShape MakeShape() const;
  void MakeSurface(const MeshShape& shape) const;

  float step = 1;
  std::vector<int> rises;  // how much higher a corner is than its western neighbour, in hundredths, row by row to the
                           // north; with one more corner all around, so that pieces meet without a seam
  std::vector<Color> palette;
  std::vector<std::string> paint;  // a letter a corner: 'A' is the palette's first colour
  std::vector<std::string> open;   // a letter a cell, '.' where nobody gets to; all are open when it is left out
  DESCRIBE(Ground, step, rises, palette, paint, open)

  std::vector<float> heights_;
  std::unique_ptr<Mesh> mesh_;
};

}  // namespace game
