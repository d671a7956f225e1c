#include "engine/picture/line.h"

#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(engine::Line)
COMPONENT(engine::Trail)

namespace engine {

// ---- bands ----

void Band::PaintBand(EffectBrush& brush, std::span<const Point> points) const {
  if (points.size() < 2) return;
  const Color tint = GetLook().color;
  const Rect part = PartOf(picture);
  const Vector3 scale = Owner().Scale();
  const float wide = std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)}) * 0.5f;
  Vector3 lastSide;
  EffectBrush::Piece piece{.part = part, .glow = glow};
  for (size_t i = 0; i < points.size(); ++i) {
    const Vector3 here = points[i].place;
    const Vector3 way = points[std::min(i + 1, points.size() - 1)].place - points[i ? i - 1 : 0].place;
    Vector3 side = Cross(way, brush.eye - here).Normalized();
    if (side == Vector3{}) side = lastSide;
    lastSide = side;
    side *= LerpUnclamped(startWidth, endWidth, points[i].along) * wide;
    // The corners of this end are the next piece's beginning.
    piece.corners[1] = here + side, piece.corners[2] = here - side;
    piece.to = color.At(points[i].along) * tint;
    if (i) brush.Add(piece);
    piece.corners[0] = piece.corners[1], piece.corners[3] = piece.corners[2], piece.from = piece.to;
  }
}

Bounds Band::WorldBounds() const {
  const std::span<const Point> points = Points();
  if (points.empty()) return {Owner().Position(), Owner().Position()};
  Bounds bounds{points.front().place, points.front().place};
  for (const Point& point : points) {
    const Vector3 p = point.place;
    bounds.min = {std::min(bounds.min.x, p.x), std::min(bounds.min.y, p.y), std::min(bounds.min.z, p.z)};
    bounds.max = {std::max(bounds.max.x, p.x), std::max(bounds.max.y, p.y), std::max(bounds.max.z, p.z)};
  }
  return bounds;
}

// ---- lines ----

std::span<const Band::Point> Line::Points() const {
  placed_.clear();
  const float pieces = static_cast<float>(std::max<size_t>(points.size(), 2) - 1);
  for (const Vector3 point : points)
    placed_.push_back({inWorld ? point : Owner().ToWorld(point), static_cast<float>(placed_.size()) / pieces});
  return placed_;
}

// ---- trails ----

void Trail::SetEmitting(bool value) {
  if (value && !emitting && !marks_.empty()) Clear();  // no band from where it stopped to where it goes on
  emitting = value;
}

void Trail::OnLateUpdate() {
  const double now = Time::Now();
  const auto isGone = [&](const Mark& mark) { return now - mark.time >= seconds; };
  marks_.erase(marks_.begin(), std::ranges::find_if_not(marks_, isGone));
  if (!emitting) return;
  const Vector3 here = Position();
  if (marks_.empty() || Distance(marks_.back().place, here) >= step) marks_.push_back({here, now});
}

std::span<const Band::Point> Trail::Points() const {
  points_.clear();
  const double now = Time::Now();
  if (emitting) points_.push_back({Position(), 0});
  for (size_t i = marks_.size(); i-- > 0;)
    points_.push_back(
        {marks_[i].place, std::clamp(static_cast<float>(now - marks_[i].time) / std::max(seconds, 1e-3f), 0.0f, 1.0f)});
  return points_;
}

}  // namespace engine
