// What a map of the world looks like from above: its heights, colours and waters, and what stands there. It is read from
// the files of the map's scenes, so that none of it need be loaded.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/prelude.h"
#include "engine/picture/mesh.h"

namespace game {

// Values at the corners of square cells, row by row from the south.
template <class T>
class LandGrid {
 public:
  LandGrid() = default;
  LandGrid(Vector2 from, Vector2 to, float step, T value)
      : from_(from),
        step_(step),
        columns_(CornersIn(to.x - from.x)),
        rows_(CornersIn(to.y - from.y)),
        values_(static_cast<size_t>(columns_) * static_cast<size_t>(rows_), value) {}

  int Columns() const { return columns_; }
  int Rows() const { return rows_; }
  Vector2 PlaceOf(int column, int row) const {
    return {from_.x + static_cast<float>(column) * step_, from_.y + static_cast<float>(row) * step_};
  }
  T& operator()(int column, int row) { return values_[Index(column, row)]; }
  const T& operator()(int column, int row) const { return values_[Index(column, row)]; }
  // The corner nearest to a place, even beyond the edge.
  T& Nearest(Vector2 place) {
    const Vector2 cell = (place - from_) / step_ + Vector2{0.5f, 0.5f};
    return (*this)(std::clamp(static_cast<int>(cell.x), 0, columns_ - 1),
                   std::clamp(static_cast<int>(cell.y), 0, rows_ - 1));
  }
  T At(Vector2 place) const {  // between the corners
    const float x = std::clamp((place.x - from_.x) / step_, 0.0f, static_cast<float>(columns_ - 1) - 0.001f);
    const float z = std::clamp((place.y - from_.y) / step_, 0.0f, static_cast<float>(rows_ - 1) - 0.001f);
    const int column = static_cast<int>(x), row = static_cast<int>(z);
    const float toEast = x - static_cast<float>(column), toNorth = z - static_cast<float>(row);
    const T south = LerpUnclamped((*this)(column, row), (*this)(column + 1, row), toEast);
    return LerpUnclamped(south, LerpUnclamped((*this)(column, row + 1), (*this)(column + 1, row + 1), toEast), toNorth);
  }

 private:
  int CornersIn(float length) const { return static_cast<int>(length / step_ + 0.5f) + 1; }
  size_t Index(int column, int row) const {
    return static_cast<size_t>(row) * static_cast<size_t>(columns_) + static_cast<size_t>(column);
  }
  Vector2 from_;
  float step_ = 1;
  int columns_ = 0, rows_ = 0;
  std::vector<T> values_;
};

struct LandSurvey {
  static constexpr float Dry = -1000;  // a water's height where there is none

  struct Piece {
    const MeshShape* shape;  // one of `shapes`
    Vector3 place, turn;
    float size;
  };

  Vector2 from, to;  // x and z of its corners
  LandGrid<float> height, water;
  LandGrid<Color> paint;
  LandGrid<float> open;  // 1 where one can walk
  std::vector<Piece> pieces;
  std::map<std::string, MeshShape> shapes;  // by kind; small things have none

  // The scene of that name and all whose names go on after it; throws when it has no ground. For workers.
  static LandSurvey Read(const std::string& scene);
};

}  // namespace game
