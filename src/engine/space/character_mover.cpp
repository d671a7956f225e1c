#include "engine/space/character_mover.h"

#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/space/world.h"

COMPONENT(engine::CharacterMover)

namespace engine {
namespace {

constexpr float Skin = 0.005f;      // kept between the capsule and what it touches
constexpr float Stride = 0.15f;     // a runner's
constexpr float LeastRise = 0.05f;  // of the normal of anything that can be climbed: walls never are
constexpr int MostTurns = 4;        // around obstacles, in one move
constexpr Vector3 Down{0, -1, 0};

}  // namespace

// One move of one mover.
class Walk {
 public:
  Walk(CharacterMover& mover, Vector3 start) : mover_(mover) {
    const SceneObject& owner = mover.Owner();
    mover.GetSolid(owner.WorldMatrix(), capsule_);
    capsule_.center += start - owner.Position();
    layers_ = {Layers::MetBy(owner.Layer()) & ~mover.ignoredLayers.bits};
    leastRise_ = std::max(std::cos(mover.slopeLimit * DegreesToRadians) - 1e-4f, LeastRise);
  }

  // Returns where it leads, from the start.
  Vector3 Go(Vector3 way) {
    const Vector3 start = capsule_.center;
    LeaveGround();
    if (way.y > 0) Advance({0, way.y, 0});
    if (way.x != 0 || way.z != 0) Slide(way.Flat());
    mover_.grounded_ = way.y <= 0 && Fall(-way.y, way.SquaredLength() == 0);
    return capsule_.center - start;
  }

 private:
  struct Obstacle {
    float distance;  // to go before it
    Vector3 normal;
    bool isStatic;
  };

  bool Blocks(const Body& body) const {
    const Collider& other = *body.collider;
    if (other.Owner().IsBelow(mover_.Owner())) return false;
    const auto& ignored = mover_.ignored_;
    if (std::ranges::find(ignored, other.GetIdentity()) != ignored.end()) return false;
    const auto* const otherMover = dynamic_cast<const CharacterMover*>(&other);
    return !otherMover || otherMover->BlocksOthers();
  }

  // What came upon it does not hold it: a beast that jumped into it, a gate that closed.
  bool HasWalkedInto(const Body& body) const {
    constexpr float Deep = 0.02f;
    Solid inner = capsule_;
    inner.radius -= Deep;
    return !body.collider->IsStatic() && Touch(inner, body);
  }

  std::optional<Obstacle> Look(Vector3 way) {
    std::optional<Obstacle> first;
    MoverHit hit;
    const float length = way.Length();
    World::UpToDate().VisitOnWay(capsule_, way, layers_, Triggers::Ignored, [&](const Body& body, const Stop& stop) {
      if (!Blocks(body) || (stop.atOnce && HasWalkedInto(body))) return;
      const float approach = -Dot(way, stop.normal) / length;
      const float distance = stop.part * length - Skin / std::max(approach, 0.01f);
      if (first && first->distance <= distance) return;
      first = {distance, stop.normal, body.collider->IsStatic()};
      hit = {body.GetRef(), stop.point, stop.normal};
    });
    if (first) Report(hit);
    return first;
  }

  void Report(const MoverHit& hit) {
    auto& hits = mover_.hits_;
    if (!mover_.Touched.IsEmpty() && std::ranges::find(hits, hit.collider, &MoverHit::collider) == hits.end())
      hits.push_back(hit);
  }

  // Goes until something is in the way.
  std::optional<Obstacle> Advance(Vector3 way) {
    std::optional<Obstacle> obstacle = Look(way);
    if (obstacle) obstacle->distance = std::max(obstacle->distance, 0.0f), way = way.Normalized() * obstacle->distance;
    capsule_.center += way;
    return obstacle;
  }

  // Put into the ground, by a hasty author or a rising floor, it comes out again.
  void LeaveGround() {
    Vector3 out;
    World::UpToDate().VisitTouched(capsule_, {layers_.bits & Layers::Static().bits}, Triggers::Ignored,
                                   [&](const Body& body) {
                                     if (!Blocks(body)) return false;
                                     const auto part = [&](const Solid& solid) {
                                       const Gap gap = Between(capsule_, solid, out);
                                       if (gap.distance < 0)
                                         out += gap.normal * static_cast<float>(Skin - gap.distance);
                                       return false;
                                     };
                                     if (body.surface)
                                       body.surface->Visit(capsule_.GetBounds(), part);
                                     else
                                       part(body.solid);
                                     return false;
                                   });
    capsule_.center += out;
  }

  void Slide(Vector3 way) {
    Vector3 lastNormal;
    for (int turn = 0; turn < MostTurns && way.SquaredLength() > 1e-10f; ++turn) {
      const auto obstacle = Advance(way);
      if (!obstacle) return;
      way = way.Normalized() * std::max(way.Length() - obstacle->distance, 0.0f);
      Vector3 normal = obstacle->normal;
      Vector3 rest;
      if (obstacle->isStatic && normal.y >= leastRise_) {  // up the slope, as fast as before it
        rest = Vector3{way.x, -(normal.x * way.x + normal.z * way.z) / normal.y, way.z}.Normalized() * way.Length();
      } else {
        if (obstacle->isStatic && StepUp(way, obstacle->distance < 0.001f)) return;
        if (const Vector3 wall = normal.Flat().Normalized(); wall.SquaredLength() > 0) normal = wall;
        rest = ProjectOnPlane(way, normal);
      }
      if (Dot(rest, lastNormal) < 0) {  // into the corner between both: only along it
        const Vector3 corner = Cross(normal, lastNormal).Normalized();
        rest = corner * Dot(way, corner);
      }
      way = rest;
      lastNormal = normal;
    }
  }

  // Over something low, if one can stand behind it. A round foot stands on an edge only when it is well over it: who is
  // stopped there comes so far at once, however short the way of a frame is.
  bool StepUp(Vector3 way, bool isStopped) {
    if (!mover_.grounded_ || mover_.stepHeight <= 0) return false;
    const Vector3 ahead = way.Flat();
    const float wellOver = std::min(capsule_.radius / 3, Stride);
    return StepOnto(ahead) || (isStopped && ahead.Length() < wellOver && StepOnto(ahead.Normalized() * wellOver));
  }

  bool StepOnto(Vector3 ahead) {
    const Vector3 before = capsule_.center;
    Advance({0, mover_.stepHeight, 0});
    const float raised = capsule_.center.y - before.y;
    Advance(ahead);
    const bool isFarther = (capsule_.center - before).Flat().SquaredLength() > ahead.SquaredLength() * 0.01f;
    if (isFarther && Land(raised, leastRise_)) return true;
    capsule_.center = before;
    return false;
  }

  // Down to ground within reach that rises no steeper.
  bool Land(float reach, float leastRise) {
    const auto ground = Look(Down * (reach + Skin));
    if (!ground || ground->normal.y < leastRise) return false;
    capsule_.center += Down * ground->distance;
    return true;
  }

  bool Fall(float depth, bool isResting) {
    if (isResting) return Land(std::max(capsule_.radius / 2, mover_.stepHeight), 0);
    // Who stood follows the ground down a slope or a step instead of hopping.
    if (Land(depth + (mover_.grounded_ ? mover_.stepHeight : Skin), leastRise_)) return true;
    const float before = capsule_.center.y;
    Vector3 way = Down * depth;
    for (int turn = 0; turn < MostTurns && way.SquaredLength() > 1e-10f; ++turn) {
      const auto obstacle = Advance(way);
      if (!obstacle) return false;
      if (obstacle->normal.y >= leastRise_) return true;
      way = ProjectOnPlane(way.Normalized() * std::max(way.Length() - obstacle->distance, 0.0f), obstacle->normal);
    }
    return before - capsule_.center.y < depth * 0.1f;  // stuck between steep walls, it stands too
  }

  CharacterMover& mover_;
  Solid capsule_;
  LayerMask layers_;
  float leastRise_;
};

void CharacterMover::OnEnabled() {
  Collider::OnEnabled();
  hasStood_ = grounded_ = false;
}

bool CharacterMover::GetSolid(const Matrix& place, Solid& out) const {
  const auto scale = [&](int column) {
    return Vector3{place.m[column * 4], place.m[column * 4 + 1], place.m[column * 4 + 2]}.Length();
  };
  const float round = std::abs(radius) * std::max(scale(0), scale(2));
  const Vector3 half = Vector3::Up() * std::max(std::abs(height) * scale(1) / 2 - round, 0.0f);
  const Vector3 middle = place.Point(center);
  out = Solid::Capsule(middle - half, middle + half, round);
  return true;
}

void CharacterMover::Move(Vector3 way) {
  if (!IsRunning()) return;
  const Vector3 start = hasStood_ ? standing_ : Position();
  const Vector3 gone = Walk(*this, start).Go(way);
  standing_ = start + gone;
  hasStood_ = true;
  if (Position() != standing_) Owner().SetPosition(standing_);
  velocity_ = Time::Delta() > 0 ? gone / Time::Delta() : Vector3{};

  if (hits_.empty()) return;
  std::vector<MoverHit> hits = std::exchange(hits_, {});  // a listener may move it again
  for (const MoverHit& hit : hits)
    if (IsLive() && hit.collider) Touched(hit);
  hits.clear();
  hits_ = std::move(hits);
}

float CharacterMover::RoomTowards(Vector3 direction, float distance, Vector3 from) {
  const bool wasGrounded = std::exchange(grounded_, true);
  Vector3 place = from;
  for (float gone = 0; gone < distance; gone += Stride)
    place += Walk(*this, place).Go(direction * Stride - Vector3::Up() * Stride);
  grounded_ = wasGrounded;
  hits_.clear();
  return (place - from).Flat().Length();
}

void CharacterMover::SetIgnored(Ref<Collider> other, bool ignored) {
  const auto known = std::ranges::find(ignored_, other.GetIdentity());
  if (ignored && known == ignored_.end()) ignored_.push_back(other.GetIdentity());
  if (!ignored && known != ignored_.end()) *known = ignored_.back(), ignored_.pop_back();
}

}  // namespace engine
