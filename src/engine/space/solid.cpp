/*
 * Measures, touches and sweeps convex shapes by treating each as a core with a radius that is
 * added only at the end. For cores that lie apart a search finds the nearest points; once they
 * overlap, a second one tries the directions across pairs of edges for the shortest way out. A
 * sweep repeats that measurement while it moves `a` forward, except for a bare point against a
 * triangle or a solid box, which is solved directly. All of it happens relative to the two
 * centres, with `b` at rest, and nothing is kept between calls.
 */
#include "engine/space/solid.h"

#include <limits>
#include <span>

namespace engine {
namespace {

// The search subtracts nearly equal numbers: single precision would miss large floors.
struct Exact {
  double x = 0, y = 0, z = 0;
  Exact() = default;
  Exact(double x, double y, double z) : x(x), y(y), z(z) {}
  Exact(Vector3 v) : x(v.x), y(v.y), z(v.z) {}
  Exact operator+(const Exact& o) const { return {x + o.x, y + o.y, z + o.z}; }
  Exact operator-(const Exact& o) const { return {x - o.x, y - o.y, z - o.z}; }
  Exact operator-() const { return {-x, -y, -z}; }
  Exact operator*(double f) const { return {x * f, y * f, z * f}; }
  double SquaredLength() const { return x * x + y * y + z * z; }
  Vector3 ToVector() const { return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(z)}; }
};
double Dot(const Exact& a, const Exact& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
Exact Cross(const Exact& a, const Exact& b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

// The corner of the core that lies farthest in a direction, from its centre.
Exact Farthest(const Solid& solid, const Exact& direction) {
  if (solid.core == Solid::Core::Triangle) {
    const double one = Dot(solid.edges[0], direction), other = Dot(solid.edges[1], direction);
    // The first corner is the centre itself, at zero, so it wins when neither edge leads forward.
    if (one <= 0 && other <= 0) return {};
    return one > other ? solid.edges[0] : solid.edges[1];
  }
  Exact corner;
  for (int i = 0; i < solid.EdgeCount(); ++i) {
    const Exact edge = solid.edges[static_cast<size_t>(i)];
    // Each half edge is chosen on its own: half edges of 1, 2 and 3 along the axes and direction
    // (1, -1, 0) give (1, -2, 3). A point has no edges and stays at zero.
    corner = Dot(edge, direction) < 0 ? corner - edge : corner + edge;
  }
  return corner;
}

struct Corner {
  Exact apart;  // a corner of a less a corner of b
  Exact onB;
};

// Up to four corners of the difference of two cores, and where between them the origin is nearest.
class Simplex {
 public:
  // There is room for four: the search stops when all four stay, so at most three are left before
  // the next one comes.
  void Add(const Corner& corner) { corners_[static_cast<size_t>(count_++)] = corner; }
  bool Has(const Exact& apart) const {
    for (int i = 0; i < count_; ++i)
      if ((At(i).apart - apart).SquaredLength() == 0) return true;
    return false;
  }
  // Drops the corners that the nearest point does not need. All four stay when the origin is inside.
  Exact FindNearest() {
    switch (count_) {
      case 1: weights_ = {1}; break;
      case 2: *this = OnLine(0, 1); break;
      case 3: *this = OnTriangle(0, 1, 2); break;
      default: *this = InTetrahedron();
    }
    return Mix(&Corner::apart);
  }
  bool IsAround() const { return count_ == 4; }
  Exact PointOnB() const { return Mix(&Corner::onB); }

 private:
  const Corner& At(int i) const { return corners_[static_cast<size_t>(i)]; }
  // The weights that blend the differences into the nearest point also blend the corners of b into
  // the point on b that belongs to it.
  Exact Mix(Exact Corner::*part) const {
    Exact sum;
    for (int i = 0; i < count_; ++i) sum = sum + At(i).*part * weights_[static_cast<size_t>(i)];
    return sum;
  }
  Simplex Of(std::initializer_list<std::pair<int, double>> corners) const {
    Simplex result;
    for (const auto& [corner, weight] : corners) {
      result.weights_[static_cast<size_t>(result.count_)] = weight;
      result.Add(At(corner));
    }
    return result;
  }

  Simplex OnLine(int a, int b) const {
    const Exact line = At(b).apart - At(a).apart;
    // Both are scaled by the squared length: from (-1, 1, 0) to (3, 1, 0) they are 16 and 4, so
    // the weights are 0.75 and 0.25 and the nearest point is (0, 1, 0).
    const double length = line.SquaredLength(), along = -Dot(At(a).apart, line);
    if (along <= 0 || length == 0) return Of({{a, 1}});
    if (along >= length) return Of({{b, 1}});
    return Of({{a, 1 - along / length}, {b, along / length}});
  }

  Simplex OnTriangle(int a, int b, int c) const {
    const Exact ab = At(b).apart - At(a).apart, ac = At(c).apart - At(a).apart;
    const double abFromA = -Dot(ab, At(a).apart), acFromA = -Dot(ac, At(a).apart);
    const double abFromB = -Dot(ab, At(b).apart), acFromB = -Dot(ac, At(b).apart);
    const double abFromC = -Dot(ab, At(c).apart), acFromC = -Dot(ac, At(c).apart);
    // Corners are ruled out first, then sides, and only then is the inside left.
    if (abFromA <= 0 && acFromA <= 0) return Of({{a, 1}});
    if (abFromB >= 0 && acFromB <= abFromB) return Of({{b, 1}});
    if (acFromC >= 0 && abFromC <= acFromC) return Of({{c, 1}});
    // Each of these grows with the area between the origin and the side opposite its corner. For
    // (-1, -1, 1), (2, -1, 1) and (-1, 2, 1) all three are 27, so each weight is a third and the
    // nearest point is (0, 0, 1).
    const double forC = abFromA * acFromB - abFromB * acFromA;
    if (forC <= 0 && abFromA >= 0 && abFromB <= 0) return OnLine(a, b);
    const double forB = abFromC * acFromA - abFromA * acFromC;
    if (forB <= 0 && acFromA >= 0 && acFromC <= 0) return OnLine(a, c);
    const double forA = abFromB * acFromC - abFromC * acFromB;
    if (forA <= 0) return OnLine(b, c);
    const double all = forA + forB + forC;
    return Of({{a, forA / all}, {b, forB / all}, {c, forC / all}});
  }

  Simplex InTetrahedron() const {
    constexpr int Faces[4][4] = {{0, 1, 2, 3}, {0, 1, 3, 2}, {0, 2, 3, 1}, {1, 2, 3, 0}};  // and the corner opposite
    Simplex best = *this;
    // If no face is chosen below, the origin is inside: four corners stay, and their zero weights
    // mix to the origin.
    best.weights_ = {};
    double least = std::numeric_limits<double>::max();
    for (const auto& [a, b, c, opposite] : Faces) {
      const Exact normal = Cross(At(b).apart - At(a).apart, At(c).apart - At(a).apart);
      const double inside = Dot(At(opposite).apart - At(a).apart, normal), origin = -Dot(At(a).apart, normal);
      // The fourth corner is within 1e-10 of the plane, measured against the distance of corner a
      // from the origin. Such a tetrahedron has no inside to trust, so its faces are tried instead
      // of skipped.
      const bool isFlat = inside * inside <= 1e-20 * normal.SquaredLength() * At(a).apart.SquaredLength();
      // The origin lies on the same side of this face as the opposite corner, so another face is
      // nearer or none is.
      if (!isFlat && inside * origin >= 0) continue;
      const Simplex face = OnTriangle(a, b, c);
      const double distance = face.Mix(&Corner::apart).SquaredLength();
      if (distance < least) least = distance, best = face;
    }
    return best;
  }

  std::array<Corner, 4> corners_;
  std::array<double, 4> weights_{};
  int count_ = 0;
};

struct Nearest {
  Exact apart;  // from the core of b to the core of a
  Exact onB;    // from the centre of b
  // Without the radii. It is the greatest double when the search gave up at `limit`, and the two
  // points are then not set.
  double distance = 0;
  bool overlap = false;
};

// Gilbert, Johnson and Keerthi: walks over corners of the difference towards the origin. Ends early, without the
// nearest points, when the cores are known to lie farther apart than `limit`.
Nearest FindNearest(const Solid& a, const Solid& b, const Exact& shift, double limit) {
  constexpr int MostSteps = 48;
  constexpr double Touching = 1e-14;
  const Exact offset = Exact(a.center) - Exact(b.center) + shift;
  Simplex simplex;
  Nearest found;
  // Any direction will do to begin with, but not zero, which coinciding centres would give.
  Exact apart = offset.SquaredLength() > 0 ? offset : Exact(1, 0, 0);
  double squared = std::numeric_limits<double>::max();
  for (int step = 0; step < MostSteps; ++step) {
    const Exact onB = Farthest(b, apart);
    const Exact corner = offset + Farthest(a, -apart) - onB;
    const double away = Dot(apart, corner);
    // No point of the difference is nearer than away / |apart|. With apart (4, 0, 0) and corner
    // (3, 0, 0) that is 3, so a limit of 2 ends the search. Squaring saves the root but loses the
    // sign, hence the first test.
    if (away > 0 && away * away > limit * limit * apart.SquaredLength()) {
      found.distance = std::numeric_limits<double>::max();
      return found;
    }
    // The difference tells how much nearer the origin could still come. A corner met twice would
    // send the search in circles. The first step has neither to compare with.
    if (step > 0 && (squared - away <= 1e-9 * squared || simplex.Has(corner))) break;
    // Tried on a copy, so that a step that brings nothing nearer leaves the last good corners in
    // place.
    Simplex next = simplex;
    next.Add({corner, onB});
    const Exact nearer = next.FindNearest();
    // This is a squared length: cores within 1e-7 count as overlapping, which also keeps Between
    // from dividing by a distance of zero.
    if (next.IsAround() || nearer.SquaredLength() < Touching) {
      found.overlap = true;
      return found;
    }
    if (nearer.SquaredLength() >= squared) break;  // as exact as numbers get
    simplex = next, apart = nearer, squared = nearer.SquaredLength();
  }
  found.apart = apart;
  found.onB = simplex.PointOnB();
  found.distance = std::sqrt(squared);
  return found;
}

// All directions in which faces of the difference of two cores can look are normal to two of their edges.
class Edges {
 public:
  void Add(const Solid& solid) {
    for (int i = 0; i < solid.EdgeCount(); ++i) edges_[count_++] = solid.edges[static_cast<size_t>(i)];
    // A triangle stores two sides; the third also takes part in the normals. That makes three
    // edges a solid at most, six for a pair.
    if (solid.core == Solid::Core::Triangle) edges_[count_++] = solid.edges[1] - solid.edges[0];
  }
  std::span<const Exact> All() const { return {edges_.data(), count_}; }

 private:
  std::array<Exact, 6> edges_;
  size_t count_ = 0;
};

// The shortest way out for overlapping cores.
Gap FindWayOut(const Solid& a, const Solid& b, const Exact& shift) {
  const Exact offset = Exact(a.center) - Exact(b.center) + shift;
  Edges edges;
  edges.Add(a), edges.Add(b);
  double least = std::numeric_limits<double>::max();
  Exact direction;
  const auto attempt = [&](const Exact& normal) {
    // How far `a` must go along the normal until its rearmost corner passes the foremost of b. For
    // two boxes of half edge 1, with `a` 1.5 to the right, it is 1 + 1 - 1.5 = 0.5 to the right
    // and 3.5 to the left.
    const double way = Dot(Farthest(b, normal), normal) - Dot(Farthest(a, -normal), normal) - Dot(offset, normal);
    if (way < least) least = way, direction = normal;
  };
  const auto all = edges.All();
  for (size_t i = 0; i < all.size(); ++i) {
    for (size_t j = i + 1; j < all.size(); ++j) {
      const Exact normal = Cross(all[i], all[j]);
      const double squared = normal.SquaredLength();
      // Edges that are parallel to within a sine of 1e-8, or have no length, span no face.
      if (squared <= 1e-16 * all[i].SquaredLength() * all[j].SquaredLength()) continue;
      const Exact unit = normal * (1 / std::sqrt(squared));
      attempt(unit), attempt(-unit);
    }
  }
  if (least == std::numeric_limits<double>::max()) {  // points, or lines along one another
    const Vector3 line = all.empty() ? Vector3{} : all[0].ToVector().Normalized();
    // What the offset has across the line is the natural way apart. If nothing is left of it, some
    // direction off the line has to serve, and the radii alone make up the depth.
    const Vector3 aside = (offset.ToVector() - line * Dot(offset.ToVector(), line)).Normalized();
    direction = aside.SquaredLength() > 0 ? aside
                : std::abs(line.x) < 0.9f ? Cross(line, Vector3::Right()).Normalized()
                                          : Vector3::Up();
    if (direction.SquaredLength() == 0) direction = Vector3::Up();
    least = 0;
  }
  // Rounding must not turn an overlap into a gap. Overlapping cores have no nearest pair, so the
  // point is the centre of `a` where it was moved to.
  return {-std::max(least, 0.0), direction.ToVector(), (Exact(a.center) + shift).ToVector()};
}

Gap Between(const Solid& a, const Solid& b, const Exact& shift) {
  // Spheres of radius 1 and 2 with centres 5 apart have a gap of 5 - 3 = 2. When cores overlap,
  // the radii deepen the way out instead.
  const double radii = static_cast<double>(a.radius) + b.radius;
  const Nearest nearest = FindNearest(a, b, shift, std::numeric_limits<double>::max());
  if (nearest.overlap) {
    Gap gap = FindWayOut(a, b, shift);
    gap.distance -= radii;
    return gap;
  }
  const Exact normal = nearest.apart * (1 / nearest.distance);
  return {nearest.distance - radii, normal.ToVector(), (Exact(b.center) + nearest.onB + normal * b.radius).ToVector()};
}

// ---- rays: most questions of a game, and they need no search ----

constexpr double Closed = 1e-5;  // a smaller gap is none

Stop StopAt(double part, const Exact& normal, const Exact& start, const Exact& way, const Solid& b) {
  // Compares the length travelled, not the part: with a way of 10, a part of 5e-7 is 5e-6 and
  // counts as at once.
  const bool atOnce = part * part * way.SquaredLength() <= Closed * Closed;
  return {atOnce ? 0 : static_cast<float>(part), atOnce, normal.ToVector(),
          (Exact(b.center) + start + way * part).ToVector()};
}

bool PassTriangle(const Exact& start, const Exact& way, const Solid& triangle, Stop& stop) {
  constexpr double Seam = 1e-5;  // rays don't slip through between two triangles
  const Exact one = triangle.edges[0], other = triangle.edges[1], normal = Cross(one, other);
  const double approach = -Dot(normal, way);
  const double part = Dot(normal, start) / approach;
  // Along the plane the division gives infinity or no number; written as a negation, the test
  // refuses both.
  if (!(part >= 0 && part <= 1)) return false;  // also along its plane
  const Exact aside = Cross(start, way);
  // The shares of the two edges at the point hit. With edges (1, 0, 0) and (0, 1, 0), start (0.25,
  // 0.25, 2) and way (0, 0, -4), approach is 4, part 0.5 and both shares are 0.25.
  const double alongOne = Dot(aside, other) / approach, alongOther = -Dot(aside, one) / approach;
  if (alongOne < -Seam || alongOther < -Seam || alongOne + alongOther > 1 + Seam) return false;
  // Takes the sign of the approach, so the normal looks against the way whichever side is hit.
  const double size = std::copysign(std::sqrt(normal.SquaredLength()), approach);
  stop = StopAt(part, normal * (1 / size), start, way, triangle);
  return true;
}

bool IsFlat(const Solid& box) {
  const Exact x = box.edges[0], y = box.edges[1], z = box.edges[2];
  const double volume = Dot(Cross(x, y), z);
  // Less than a millionth of the volume its edges would have at right angles. PassBox would divide
  // by normals of no length here, so Sweep leaves such boxes to the search.
  return volume * volume <= 1e-12 * x.SquaredLength() * y.SquaredLength() * z.SquaredLength();
}

// It is inside once it has passed three sides, one of each pair, and none of the others.
bool PassBox(const Exact& start, const Exact& way, const Solid& box, Stop& stop) {
  double first = -std::numeric_limits<double>::max(), last = -first;
  Exact side;
  for (size_t axis = 0; axis < 3; ++axis) {
    const Exact edge = box.edges[axis], normal = Cross(box.edges[(axis + 1) % 3], box.edges[(axis + 2) % 3]);
    // All three carry the length of the normal, which cancels in the divisions. For reach 1, at -3
    // and pace 4 it enters at 0.5 and leaves at 1.
    const double reach = std::abs(Dot(normal, edge)), at = Dot(normal, start), pace = Dot(normal, way);
    // It runs along this pair of sides: outside them it can't ever hit, between them they set no
    // limit.
    if (pace == 0) {
      if (std::abs(at) > reach) return false;
      continue;
    }
    const double enters = (-std::copysign(reach, pace) - at) / pace, leaves = (std::copysign(reach, pace) - at) / pace;
    if (enters > first) first = enters, side = normal * -std::copysign(1 / std::sqrt(normal.SquaredLength()), pace);
    last = std::min(last, leaves);
    if (first > last || last < 0 || first > 1) return false;
  }
  // A start inside the box has entered before 0, so it stops at once.
  stop = StopAt(std::max(first, 0.0), side, start, way, box);
  return true;
}

}  // namespace

Bounds Solid::GetBounds() const {
  Vector3 low, high;
  if (core == Core::Triangle) {
    low = Least(Vector3{}, Least(edges[0], edges[1])), high = Most(Vector3{}, Most(edges[0], edges[1]));
  } else {
    for (int i = 0; i < EdgeCount(); ++i) {
      const Vector3 edge = edges[static_cast<size_t>(i)];
      // The absolute parts add up to the farthest corner on each axis: half edges (0.8, 0.6, 0)
      // and (-0.6, 0.8, 0) reach 1.4 in x and y.
      high += {std::abs(edge.x), std::abs(edge.y), std::abs(edge.z)};
    }
    low = -high;
  }
  const Vector3 round{radius, radius, radius};
  return {center + low - round, center + high + round};
}

Gap Between(const Solid& a, const Solid& b, Vector3 shift) { return Between(a, b, Exact(shift)); }

bool Touch(const Solid& a, const Solid& b, Vector3 shift) {
  const double radii = static_cast<double>(a.radius) + b.radius;
  // The radii as limit let the search end as soon as the cores are known to be too far apart.
  const Nearest nearest = FindNearest(a, b, shift, radii);
  return nearest.overlap || nearest.distance <= radii;
}

// Advances by the gap until it closes: nothing can be jumped over.
bool Sweep(const Solid& a, Vector3 way, const Solid& b, Stop& stop) {
  constexpr int MostSteps = 48;
  if (a.core == Solid::Core::Point && a.radius + b.radius == 0) {
    if (b.core == Solid::Core::Triangle) return PassTriangle(Exact(a.center) - Exact(b.center), way, b, stop);
    if (b.core == Solid::Core::Box && !IsFlat(b)) return PassBox(Exact(a.center) - Exact(b.center), way, b, stop);
  }
  double part = 0;
  Gap gap{};
  for (int step = 0; step < MostSteps; ++step) {
    gap = Between(a, b, Exact(way) * part);
    const double approach = -Dot(Exact(way), Exact(gap.normal));
    if (gap.distance <= Closed) {
      // Touching at the start stops only what moves further in; sliding along or leaving is free.
      // A way of zero ends here or below, before anything divides by its length.
      if (step == 0 && approach <= 0) return false;
      // What is found inside may belong to another side: look from just before.
      if (step > 0 && gap.distance <= 0)
        gap = Between(a, b, Exact(way) * part - Exact(way) * (3 * Closed / way.Length()));
      break;
    }
    if (approach <= 0) return false;
    // Both are convex, so they can't meet before the gap is used up along its normal. With a gap
    // of 5 and a way of 10 straight at it, half the way is free.
    part += gap.distance / approach;
    if (part > 1) return false;
  }
  // Running out of steps also counts as a stop, at the part reached so far.
  stop = {static_cast<float>(part), part == 0, gap.normal, gap.point};
  return true;
}

}  // namespace engine
