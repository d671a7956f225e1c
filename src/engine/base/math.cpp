/*
 * Does the arithmetic for angles, vectors, rotations and placements, without any shared state.
 * Rotations are unit quaternions: Euler is built from AngleAxis, Look from three axes, and
 * RotateTowards measures with AngleBetween and then takes a share of the way with Slerp. Input
 * without a direction, such as a zero vector or axis, mostly leads to zero, no turn or the
 * unchanged value instead of a division by zero. Cosines are limited before acos, since rounding
 * can push them past 1 and the result would not be a number.
 */
#include "engine/base/math.h"

#include <limits>

namespace engine {

bool ApproximatelyEqual(float a, float b) {
  // The tolerance grows with the values: 1000 and 1000.0005 are equal, 0 and 0.0000001 are not.
  // The tiny second term lets 0 equal 0 in spite of the strict comparison.
  return std::abs(b - a) <
         std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 8 * std::numeric_limits<float>::denorm_min());
}

float InverseLerp(float from, float to, float value) {
  // Also works downwards: from 10 to 0, the value 2.5 gives -7.5 / -10 = 0.75.
  return from == to ? 0 : std::clamp((value - from) / (to - from), 0.0f, 1.0f);
}

float MoveTowards(float from, float to, float most) {
  // Lands exactly on `to` once it is within reach, so callers can compare for the end. `most` must
  // not be negative.
  return std::abs(to - from) <= most ? to : from + std::copysign(most, to - from);
}

template <class Vector>
static Vector MoveVector(Vector from, Vector to, float most) {
  const Vector way = to - from;
  const float length = way.Length();
  return length <= most || length == 0 ? to : from + way * (most / length);
}
Vector3 MoveTowards(Vector3 from, Vector3 to, float most) { return MoveVector(from, to, most); }
Vector2 MoveTowards(Vector2 from, Vector2 to, float most) { return MoveVector(from, to, most); }

float Repeat(float value, float length) {
  // floor rounds down for negatives too, so -30 with length 360 becomes -30 + 360 = 330. The clamp
  // catches rounding at the ends.
  return length > 0 ? std::clamp(value - std::floor(value / length) * length, 0.0f, length) : 0;
}

// With length 5, the value 7 is two past the turning point: 5 - |7 - 5| = 3.
float PingPong(float value, float length) { return length - std::abs(Repeat(value, length * 2) - length); }

float AngleDifference(float from, float to) {
  // From 350 to 10 gives 20, and from 10 to 350 gives 340, which becomes -20. Exactly opposite
  // angles give 180.
  const float turn = Repeat(to - from, 360);
  return turn > 180 ? turn - 360 : turn;
}

float AngleBetween(Vector3 a, Vector3 b) {
  const float lengths = std::sqrt(a.SquaredLength() * b.SquaredLength());
  return lengths < 1e-15f ? 0 : std::acos(std::clamp(Dot(a, b) / lengths, -1.0f, 1.0f)) * RadiansToDegrees;
}

float SignedAngle(Vector3 from, Vector3 to, Vector3 axis) {
  // Positive when the turn goes about `axis` as positive turns do here: forward to right about up
  // gives 90.
  return std::copysign(AngleBetween(from, to), Dot(axis, Cross(from, to)));
}

Vector3 ProjectOnPlane(Vector3 v, Vector3 normal) {
  const float length = normal.SquaredLength();
  // Dividing by the squared length spares the caller a unit normal: (1, 2, 0) on the plane of (0,
  // 2, 0) gives (1, 0, 0).
  return length < 1e-15f ? v : v - normal * (Dot(v, normal) / length);
}

Quaternion Quaternion::AngleAxis(float degrees, Vector3 axis) {
  // A quaternion holds half the angle, because it acts on a vector from both sides.
  const float half = degrees * DegreesToRadians / 2;
  const Vector3 v = axis.Normalized() * std::sin(half);
  return v.SquaredLength() == 0 ? Quaternion{} : Quaternion{v.x, v.y, v.z, std::cos(half)};
}

Quaternion Quaternion::Euler(Vector3 degrees) {
  return AngleAxis(degrees.y, Vector3::Up()) * AngleAxis(degrees.x, Vector3::Right()) *
         AngleAxis(degrees.z, Vector3::Forward());
}

// Expects perpendicular unit axes. The branches pick a large component of the result to divide by,
// as the others may be near zero. For a half turn about y the trace is -1 and up.y is the largest,
// so s = 4 and the result is (0, 1, 0, 0).
static Quaternion FromAxes(Vector3 right, Vector3 up, Vector3 forward) {
  const float trace = right.x + up.y + forward.z;
  Quaternion q;
  if (trace > 0) {
    const float s = std::sqrt(trace + 1) * 2;
    q = {(up.z - forward.y) / s, (forward.x - right.z) / s, (right.y - up.x) / s, s / 4};
  } else if (right.x > up.y && right.x > forward.z) {
    const float s = std::sqrt(1 + right.x - up.y - forward.z) * 2;
    q = {s / 4, (up.x + right.y) / s, (forward.x + right.z) / s, (up.z - forward.y) / s};
  } else if (up.y > forward.z) {
    const float s = std::sqrt(1 + up.y - right.x - forward.z) * 2;
    q = {(up.x + right.y) / s, s / 4, (forward.y + up.z) / s, (forward.x - right.z) / s};
  } else {
    const float s = std::sqrt(1 + forward.z - right.x - up.y) * 2;
    q = {(forward.x + right.z) / s, (forward.y + up.z) / s, s / 4, (right.y - up.x) / s};
  }
  return q.Normalized();
}

Quaternion Quaternion::Look(Vector3 direction, Vector3 up) {
  const Vector3 forward = direction.Normalized();
  if (forward.SquaredLength() == 0) return {};
  Vector3 right = Cross(up, forward).Normalized();
  // `direction` runs along `up`, so their cross product has no direction. World up helps out, or
  // -z where the view is steep itself; looking straight up then keeps right at +x.
  if (right.SquaredLength() == 0)
    right = Cross(std::abs(forward.y) < 0.9f ? Vector3::Up() : Vector3{0, 0, -1}, forward).Normalized();
  // The second cross product makes an up that is perpendicular to both, since the given one may
  // lean.
  return FromAxes(right, Cross(forward, right), forward);
}

Quaternion Quaternion::FromTo(Vector3 from, Vector3 to) {
  const Vector3 a = from.Normalized(), b = to.Normalized();
  const float cosine = Dot(a, b);
  // Opposite directions leave no axis in their cross product, and 1 + cosine is 0. Any
  // perpendicular axis will do for the half turn, so it is made with a world axis that is not
  // nearly parallel to `a`.
  if (cosine < -0.999999f)
    return AngleAxis(180, std::abs(a.x) < 0.9f ? Cross(a, Vector3::Right()) : Cross(a, Vector3::Up()));
  const Vector3 axis = Cross(a, b);
  // Sine and 1 + cosine of the whole angle stand in the same ratio as sine and cosine of its half,
  // so normalising is enough. For 90 degrees both are 1, which gives 0.707 each, a half angle of
  // 45.
  return Quaternion{axis.x, axis.y, axis.z, 1 + cosine}.Normalized();
}

Quaternion Quaternion::operator*(Quaternion o) const {
  return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
          w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
}

// Gives the same as q * v * inverse with fewer multiplications, but holds just for a quaternion of
// length 1.
Vector3 Quaternion::operator*(Vector3 v) const {
  const Vector3 u{x, y, z};
  const Vector3 t = Cross(u, v) * 2;
  return v + t * w + Cross(u, t);
}

Quaternion Quaternion::Normalized() const {
  const float length = std::sqrt(Dot(*this, *this));
  return length < 1e-15f ? Quaternion{} : Quaternion{x / length, y / length, z / length, w / length};
}

Vector3 Quaternion::EulerAngles() const {
  const float sinPitch = 2 * (w * x - y * z);
  Vector3 angles;
  // Within about a quarter of a degree of straight up or down, yaw and roll turn about the same
  // line and can't be told apart, so roll is set to 0. This also keeps asin below from getting
  // more than 1.
  if (std::abs(sinPitch) > 0.99999f) {  // looking straight up or down: all the turn is yaw
    angles = {std::copysign(90.0f, sinPitch),
              std::atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z)) * RadiansToDegrees, 0};
  } else {
    angles = {std::asin(sinPitch) * RadiansToDegrees,
              std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)) * RadiansToDegrees,
              std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)) * RadiansToDegrees};
  }
  // Brings negative angles into the range: a pitch of -30 comes out as 330.
  return {Repeat(angles.x, 360), Repeat(angles.y, 360), Repeat(angles.z, 360)};
}

Quaternion Lerp(Quaternion from, Quaternion to, float t) {
  t = std::clamp(t, 0.0f, 1.0f);
  // A quaternion and its negative are the same rotation. Flipping the sign when the dot product is
  // negative takes the short way.
  const float side = Dot(from, to) < 0 ? -t : t;
  return Quaternion{from.x * (1 - t) + to.x * side, from.y * (1 - t) + to.y * side, from.z * (1 - t) + to.z * side,
                    from.w * (1 - t) + to.w * side}
      .Normalized();
}

Quaternion Slerp(Quaternion from, Quaternion to, float t) {
  t = std::clamp(t, 0.0f, 1.0f);
  float cosine = Dot(from, to);
  if (cosine < 0) to = {-to.x, -to.y, -to.z, -to.w}, cosine = -cosine;
  // The sine of so small an angle is a poor divisor, and the straight way hardly differs from the
  // arc.
  if (cosine > 0.9995f) return Lerp(from, to, t);
  const float angle = std::acos(cosine), a = std::sin((1 - t) * angle) / std::sin(angle),
              b = std::sin(t * angle) / std::sin(angle);
  return {from.x * a + to.x * b, from.y * a + to.y * b, from.z * a + to.z * b, from.w * a + to.w * b};
}

float AngleBetween(Quaternion a, Quaternion b) {
  // The dot product is the cosine of half the angle, hence the 2. Its absolute value makes q and
  // -q equal, so the result lies in 0 to 180.
  return 2 * std::acos(std::min(std::abs(Dot(a, b)), 1.0f)) * RadiansToDegrees;
}

Quaternion RotateTowards(Quaternion from, Quaternion to, float mostDegrees) {
  const float angle = AngleBetween(from, to);
  // With 90 degrees to go and 30 allowed, this takes a third of the way.
  return angle <= mostDegrees || angle == 0 ? to : Slerp(from, to, mostDegrees / angle);
}

Vector3 RotateTowards(Vector3 from, Vector3 to, float mostDegrees) {
  const float angle = AngleBetween(from, to);
  if (angle <= mostDegrees) return to.Normalized() * from.Length();
  // Takes a share of the turn from no rotation to the full one, and applies it to `from`, whose
  // length stays.
  return Slerp({}, Quaternion::FromTo(from, to), mostDegrees / angle) * from;
}

Matrix Matrix::Placement(Vector3 position, Quaternion q, Vector3 scale) {
  // The columns are the turned and scaled axes, so a point is scaled first, then turned, then
  // moved.
  const Vector3 right = q * Vector3{scale.x, 0, 0}, up = q * Vector3{0, scale.y, 0},
                forward = q * Vector3{0, 0, scale.z};
  return {{right.x, right.y, right.z, 0, up.x, up.y, up.z, 0, forward.x, forward.y, forward.z, 0, position.x,
           position.y, position.z, 1}};
}

// The result applies `o` first, then this matrix: a parent's placement goes on the left of its
// child's.
Matrix Matrix::operator*(const Matrix& o) const {
  Matrix result;
  for (int column = 0; column < 4; ++column)
    for (int row = 0; row < 4; ++row)
      result.m[column * 4 + row] = m[row] * o.m[column * 4] + m[4 + row] * o.m[column * 4 + 1] +
                                   m[8 + row] * o.m[column * 4 + 2] + m[12 + row] * o.m[column * 4 + 3];
  return result;
}

Vector3 Matrix::Direction(Vector3 d) const {
  return {m[0] * d.x + m[4] * d.y + m[8] * d.z, m[1] * d.x + m[5] * d.y + m[9] * d.z,
          m[2] * d.x + m[6] * d.y + m[10] * d.z};
}
Vector3 Matrix::Point(Vector3 p) const { return Direction(p) + Position(); }

Matrix Matrix::Inverse() const {
  const Vector3 right{m[0], m[1], m[2]}, up{m[4], m[5], m[6]}, forward{m[8], m[9], m[10]};
  const float determinant = Dot(right, Cross(up, forward));
  // A placement with a scale of 0 has no inverse. The factor 0 then gives zeros instead of
  // infinities.
  const float factor = std::abs(determinant) < 1e-30f ? 0 : 1 / determinant;
  const Vector3 a = Cross(up, forward) * factor, b = Cross(forward, right) * factor, c = Cross(right, up) * factor;
  Matrix result{{a.x, b.x, c.x, 0, a.y, b.y, c.y, 0, a.z, b.z, c.z, 0, 0, 0, 0, 1}};
  // The move has to be undone in the inverted axes. For scale 2 and position (4, 0, 0), the
  // inverse scales by 0.5 and moves by -2, so (4, 0, 0) returns to 0.
  const Vector3 back = result.Direction(-Position());
  result.m[12] = back.x, result.m[13] = back.y, result.m[14] = back.z;
  return result;
}

}  // namespace engine
