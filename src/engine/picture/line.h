// Bands through the world that always show their broad side: lines between points, and trails behind what moves.
#pragma once
#include <span>
#include <vector>

#include "engine/picture/effect_brush.h"
#include "engine/picture/effect_pictures.h"
#include "engine/picture/gradient.h"

namespace engine {

class Band : public Translucent {
 public:
  void SetWidth(float from, float to) { startWidth = from, endWidth = to; }
  void SetColor(Gradient value) { color = std::move(value); }
  Bounds WorldBounds() const override;

 protected:
  struct Point {
    Vector3 place;
    float along = 0;  // 0 at the start, 1 at the end
  };
  void PaintBand(EffectBrush& brush, std::span<const Point> points) const;
  const Texture* GetTexture() override { return EffectTexture(); }
  virtual std::span<const Point> Points() const = 0;

  float startWidth = 0.1f, endWidth = 0.1f, glow = 0;
  Gradient color;
  EffectPicture picture = EffectPicture::Band;
};

//   "Line": {"startWidth": 0.1, "endWidth": 0.1, "color": "#8a5a3a", "points": [[0, 0, 0], [0, 2, 0]]}
class Line final : public Band {
 public:
  void SetPoints(std::span<const Vector3> values) { points.assign(values.begin(), values.end()); }
  void SetPoint(size_t index, Vector3 place) { points.at(index) = place; }
  void SetCount(size_t count) { points.resize(count); }
  size_t Count() const { return points.size(); }

 protected:
  void Paint(EffectBrush& brush) override { PaintBand(brush, Points()); }
  std::span<const Point> Points() const override;

 private:
  std::vector<Vector3> points;
  bool inWorld = true;  // else they move with the object
  DESCRIBE(Line, points, inWorld, startWidth, endWidth, glow, color, picture, sortingOrder, material)
  mutable std::vector<Point> placed_;
};

// Follows its object and fades behind it. What was drawn stays where it was.
//   "Trail": {"seconds": 0.4, "startWidth": 0.3, "endWidth": 0, "color": [[0, "#fff3b0"], [1, "#ff8a3000"]], "glow": 1}
class Trail final : public Band {
 public:
  void Clear() { marks_.clear(); }
  void SetEmitting(bool value);
  float Seconds() const { return seconds; }
  void SetSeconds(float value) { seconds = value; }

  void OnEnabled() override { Clear(); }
  void OnLateUpdate() override;

 protected:
  void Paint(EffectBrush& brush) override;
  std::span<const Point> Points() const override;

 private:
  struct Mark {
    Vector3 place;
    double time;
  };
  float seconds = 0.5f, step = 0.1f;  // until a piece is gone, and the shortest piece
  bool emitting = true;
  DESCRIBE(Trail, seconds, step, emitting, startWidth, endWidth, glow, color, picture, sortingOrder, material)
  CALLABLE(Trail, Clear, SetEmitting)
  std::vector<Mark> marks_;  // the oldest first
  mutable std::vector<Point> points_;
  std::vector<Point> rounded_;
};

}  // namespace engine
