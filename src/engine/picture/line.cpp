/*
 * Builds flat strips of textured pieces that turn their broad side to the eye. Line and Trail each
 * give a row of points, with how far along each one lies, and PaintBand joins neighbours into
 * pieces coloured by the gradient and the look. A trail gathers marks in OnLateUpdate and rounds
 * its sharper bends before painting. The point lists are members refilled on each call, so a
 * returned span holds only until the next one.
 */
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
  // Half the largest scale, as the side is laid off both ways: width 0.1 at scale 2 gives 0.1 to
  // each side, 0.2 across.
  const float wide = std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)}) * 0.5f;
  Vector3 lastSide;
  EffectBrush::Piece piece{.part = part, .glow = glow};
  for (size_t i = 0; i < points.size(); ++i) {
    const Vector3 here = points[i].place;
    const Vector3 way = points[std::min(i + 1, points.size() - 1)].place - points[i ? i - 1 : 0].place;
    Vector3 side = Cross(way, brush.eye - here).Normalized();
    // Where the points coincide or the way runs straight at the eye there is no side to find, so
    // the last one goes on.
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
  // At least 1, so that a single point does not divide by 0. Three points lie at 0, 0.5 and 1.
  const float pieces = static_cast<float>(std::max<size_t>(points.size(), 2) - 1);
  for (const Vector3 point : points)
    placed_.push_back({inWorld ? point : Owner().ToWorld(point), static_cast<float>(placed_.size()) / pieces});
  return placed_;
}

// ---- trails ----

// What whirls leaves a mark or two in each turn of a frame; its way between them is round. A curve through the middle two
// of four points: as fast at its ends as the pieces around them are long, so that short ones make no loops.
static Vector3 OnCurve(const Vector3 (&p)[4], float part) {
  const float before = Distance(p[0], p[1]), length = Distance(p[1], p[2]), after = Distance(p[2], p[3]);
  const Vector3 from = (p[2] - p[0]) * (length / (before + length)), to = (p[3] - p[1]) * (length / (length + after));
  const float t = part, t2 = t * t, t3 = t2 * t;
  return p[1] * (2 * t3 - 3 * t2 + 1) + from * (t3 - 2 * t2 + t) + p[2] * (3 * t2 - 2 * t3) + to * (t3 - t2);
}

void Trail::Paint(EffectBrush& brush) {
  constexpr int Pieces = 4;
  constexpr float Straight = 0.98f;  // the cosine of some ten degrees
  const std::span<const Point> points = Points();
  rounded_.clear();
  for (size_t i = 0; i < points.size(); ++i) {
    rounded_.push_back(points[i]);
    if (i + 1 == points.size()) break;
    const Vector3 around[] = {points[i ? i - 1 : 0].place, points[i].place, points[i + 1].place,
                              points[std::min(i + 2, points.size() - 1)].place};
    const Vector3 way = (around[2] - around[1]).Normalized();
    const auto turns = [&](Vector3 other) { return other != Vector3{} && Dot(other.Normalized(), way) < Straight; };
    // Two points at the same place have no curve between them, and OnCurve would divide by a
    // length of 0; nearly straight stretches need no more points.
    if (way == Vector3{} || (!turns(around[1] - around[0]) && !turns(around[3] - around[2]))) continue;
    // Adds points at 1/4, 1/2 and 3/4 of the way; the next turn of the outer loop adds the end.
    for (int piece = 1; piece < Pieces; ++piece) {
      const float part = static_cast<float>(piece) / Pieces;
      rounded_.push_back({OnCurve(around, part), Lerp(points[i].along, points[i + 1].along, part)});
    }
  }
  PaintBand(brush, rounded_);
}

void Trail::SetEmitting(bool value) {
  if (value && !emitting && !marks_.empty()) Clear();  // no band from where it stopped to where it goes on
  emitting = value;
}

void Trail::OnLateUpdate() {
  const double now = Time::Now();
  const auto isGone = [&](const Mark& mark) { return now - mark.time >= seconds; };
  // Marks stand in the order of time, so the gone ones are all at the front. This comes before the
  // emitting check, so that a stopped trail still fades away.
  marks_.erase(marks_.begin(), std::ranges::find_if_not(marks_, isGone));
  if (!emitting) return;
  const Vector3 here = Position();
  if (marks_.empty() || Distance(marks_.back().place, here) >= step) marks_.push_back({here, now});
}

std::span<const Band::Point> Trail::Points() const {
  points_.clear();
  const double now = Time::Now();
  // The object's own place leads, so the band reaches it before the next mark is due. The newest
  // mark follows: with seconds 0.5, one that is 0.2 old lies at 0.4.
  if (emitting) points_.push_back({Position(), 0});
  for (size_t i = marks_.size(); i-- > 0;)
    points_.push_back(
        {marks_[i].place, std::clamp(static_cast<float>(now - marks_[i].time) / std::max(seconds, 1e-3f), 0.0f, 1.0f)});
  return points_;
}

}  // namespace engine
