/*
 * Gives birth to particles, moves them and paints them as flat pieces. OnLateUpdate first moves
 * the living, then Advance runs the clock and lets Give pay out bursts and steady births, which
 * end in Bear, where the particle's values are drawn by chance. Places are in the object's space
 * if movesWithObject is set and in the world's if not, and births, movement, bounds and painting
 * must agree on that. playing_ tells whether births go on, stopped_ whether Stop ended them.
 */
#include "engine/picture/particle_effect.h"

#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(engine::ParticleEffect)

namespace engine {

void Span::ReadJson(const JsonValue& value, JsonReading& how) {
  if (!value.IsList()) {
    engine::ReadJson(value, from, how);
    to = from;
    return;
  }
  std::array<float, 2> ends{};
  if (value.Size() != 2) throw JsonError(": there should be a number, or two to choose between");
  engine::ReadJson(value, ends, how);
  from = ends[0], to = ends[1];
}

static float LargestScale(const SceneObject& object) {
  const Vector3 scale = object.Scale();
  return std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)});
}

// ---- playing ----

template <class Call>
static void ForEachBelow(const SceneObject& object, Call&& call) {
  for (const SceneObject* child : object.Children()) {
    if (!child->IsActive()) continue;
    for (Component* component : child->Components())
      if (auto* effect = CastTo<ParticleEffect>(component)) call(*effect);
    ForEachBelow(*child, call);
  }
}

void ParticleEffect::Play(bool withChildren) {
  if (IsRunning() && !playing_) {
    playing_ = true, stopped_ = false;
    // The clock starts below 0 and births wait until it gets there: a delay of 0.5 starts it at
    // -0.5. Without a delay it still starts just under 0, so that a burst at 0 lies ahead.
    time_ = -std::max(delay, 1e-6f), owedBirths_ = 0, lastPlace_ = Position();
    chance_.SeedOnce(GetIdentity().place);
  }
  // False, because the walk reaches all depths itself; true would walk the deeper effects again
  // for each level above them.
  if (withChildren) ForEachBelow(Owner(), [](ParticleEffect& effect) { effect.Play(false); });
}

void ParticleEffect::Stop(bool withChildren, StopKind kind) {
  playing_ = false, stopped_ = true;
  if (kind == StopKind::AndClear) particles_.clear();
  if (withChildren) ForEachBelow(Owner(), [&](ParticleEffect& effect) { effect.Stop(false, kind); });
}

void ParticleEffect::Clear(bool withChildren) {
  particles_.clear();
  if (withChildren) ForEachBelow(Owner(), [](ParticleEffect& effect) { effect.Clear(false); });
}

void ParticleEffect::Restart(bool withChildren) {
  // Play passes over an effect that is already playing, so it has to be stopped first.
  Stop(withChildren, StopKind::AndClear);
  Play(withChildren);
}

// An effect that ended by itself counts as playing until its last particle is gone; a stopped one
// does not, though IsAlive still sees its particles.
bool ParticleEffect::IsPlaying() const { return playing_ || (!stopped_ && !particles_.empty()); }

bool ParticleEffect::IsAlive(bool withChildren) const {
  bool alive = playing_ || !particles_.empty();
  if (withChildren) ForEachBelow(Owner(), [&](const ParticleEffect& effect) { alive |= effect.IsAlive(false); });
  return alive;
}

void ParticleEffect::OnEnabled() {
  if (playsByItself) Play(false);
}
void ParticleEffect::OnDisabled() { Stop(false, StopKind::AndClear); }

void ParticleEffect::OnLateUpdate() {
  if (!playing_ && particles_.empty()) return;
  const float seconds = Time::Delta() * simulationSpeed;
  // Before the births, so that a newborn is neither aged nor moved in the frame of its birth.
  Move(seconds);
  if (playing_) Advance(seconds);
}

// ---- births ----

void ParticleEffect::Advance(float seconds) {
  const float before = time_;
  time_ += seconds;
  if (time_ < 0) return;
  // Above 0, or the loop below would never end for an effect that loops.
  const float end = std::max(duration, 0.001f);
  Give(before, std::min(time_, end));
  while (time_ >= end) {
    if (!loops) return void(playing_ = false);
    time_ -= end;
    // Starts just before 0 so that a burst at 0 comes in each round. With duration 1, a step from
    // 0.9 to 1.2 gives 0.9 to 1, then 0 to 0.2.
    Give(-1e-6f, std::min(time_, end));
  }
}

void ParticleEffect::Give(float from, float to) {
  // The end of the span belongs to it and the start does not, so a burst at 0.5 that one frame
  // ends on does not come again in the next.
  for (const Burst& burst : bursts)
    if (burst.time <= to && (burst.time > from || (burst.time == 0 && from <= 0)))
      Emit(RoundHalfAway(burst.count.At(Chance())));

  const Vector3 place = Position(), way = place - lastPlace_;
  const float births = rate * std::max(to - std::max(from, 0.0f), 0.0f) + ratePerUnit * way.Length();
  owedBirths_ += births;
  // Fractions are carried on: at rate 10 and 0.016 seconds a frame, 0.16 is owed each time and the
  // seventh frame bears one. Of two births in the world, one is set back the whole way and one
  // half of it.
  const int count = static_cast<int>(owedBirths_);
  owedBirths_ -= static_cast<float>(count);
  // Along the way since the last frame, so that fast objects leave no gaps.
  for (int i = 0; i < count; ++i)
    BearFromShape(movesWithObject ? Vector3{} : way * (static_cast<float>(i) / static_cast<float>(count) - 1));
  // Later rounds of the same frame then see no way, so it is counted only once.
  lastPlace_ = place;
}

void ParticleEffect::Emit(int count) {
  for (int i = 0; i < count; ++i) BearFromShape({});
}

void ParticleEffect::EmitAt(Vector3 place, float degrees) {
  if (particles_.size() >= MostCount()) return;
  // The place given is in the world. Without a way the particle has no speed at first, and degrees
  // replace the turn it got by chance.
  Bear(movesWithObject ? Owner().ToLocal(place) : place, {}).turn = degrees;
}

void ParticleEffect::BearFromShape(Vector3 shift) {
  if (particles_.size() >= MostCount()) return;
  const float around = Chance() * 2 * Pi, upright = Chance() * 2 - 1, flat = std::sqrt(1 - upright * upright);
  const Vector3 any{flat * std::sin(around), upright, flat * std::cos(around)};
  const float deep = shape.fromEdge ? 1 : Chance();
  Vector3 place, way = Vector3::Up();
  switch (shape.form) {
    case BirthForm::Point: break;
    case BirthForm::Sphere: way = any, place = any * (shape.radius * std::cbrt(deep)); break;
    // The root evens out the area: deep 0.25 gives half the radius, and the inner half holds a
    // quarter of the circle. The sphere takes the cube root for its volume.
    case BirthForm::Circle:
      way = {std::sin(around), 0, std::cos(around)}, place = way * (shape.radius * std::sqrt(deep));
      break;
    case BirthForm::Cone: {
      const float out = std::sqrt(deep), opening = shape.angle * DegreesToRadians * out;
      const Vector3 side{std::sin(around), std::cos(around), 0};
      place = side * (shape.radius * out), way = side * std::sin(opening) + Vector3::Forward() * std::cos(opening);
      break;
    }
    case BirthForm::Box: place = Vector3{Chance() - 0.5f, Chance() - 0.5f, Chance() - 0.5f} * shape.size; break;
  }
  if (movesWithObject) return void(Bear(place, way));
  Bear(Owner().ToWorld(place) + shift, Owner().DirectionToWorld(way) * LargestScale(Owner()));
}

// The returned reference holds only until the next birth, which may move the list.
ParticleEffect::Particle& ParticleEffect::Bear(Vector3 place, Vector3 way) {
  const float scale = movesWithObject ? 1 : LargestScale(Owner());
  return particles_.emplace_back(Particle{.place = place,
                                          .velocity = way * speed.At(Chance()),
                                          .age = 0,
                                          .life = std::max(lifetime.At(Chance()), 0.01f),
                                          .size = size.At(Chance()) * scale,
                                          .turn = turn.At(Chance()),
                                          .spin = spin.At(Chance()),
                                          .color = color.At(Chance())});
}

// ---- flight ----

void ParticleEffect::Move(float seconds) {
  // Never below 0, or a long frame would turn the flight around: drag 5 over 0.3 seconds would
  // give -0.5.
  const float slowing = std::max(0.0f, 1 - drag * seconds);
  const float scale = movesWithObject ? 1 : LargestScale(Owner());
  const Vector3 pull{0, -gravity * scale * seconds, 0}, wind = drift * (scale * seconds);
  const Quaternion turning = swirl == 0 ? Quaternion{} : Quaternion::AngleAxis(swirl * seconds, Vector3::Up());
  const Vector3 middle = movesWithObject ? Vector3{} : Position();
  // Survivors move up in the list and keep their order; kept is never past the one being read, so
  // none is overwritten unread.
  size_t kept = 0;
  for (Particle& particle : particles_) {
    particle.age += seconds;
    if (particle.age >= particle.life) continue;
    particle.velocity = (particle.velocity + pull) * slowing;
    particle.place += particle.velocity * seconds + wind;
    if (wobble != 0) {
      const float phase = particle.age * 3 + particle.life * 40;
      particle.place +=
          Vector3{std::sin(phase), 0.4f * std::sin(phase * 1.7f), std::cos(phase * 0.8f)} * (wobble * scale * seconds);
    }
    if (swirl != 0) {
      particle.place = middle + turning * (particle.place - middle);
      particle.velocity = turning * particle.velocity;
    }
    particle.turn += particle.spin * seconds;
    particles_[kept++] = particle;
  }
  particles_.resize(kept);
}

Bounds ParticleEffect::WorldBounds() const {
  Bounds bounds{Position(), Position()};
  for (const Particle& particle : particles_) {
    const Vector3 p = movesWithObject ? Owner().ToWorld(particle.place) : particle.place,
                  half = Vector3::One() * (particle.size / 2);
    const Vector3 low = p - half, high = p + half;
    bounds.min = {std::min(bounds.min.x, low.x), std::min(bounds.min.y, low.y), std::min(bounds.min.z, low.z)};
    bounds.max = {std::max(bounds.max.x, high.x), std::max(bounds.max.y, high.y), std::max(bounds.max.z, high.z)};
  }
  return bounds;
}

// ---- drawing ----

const Texture* ParticleEffect::GetTexture() {
  if (particles_.empty()) return nullptr;
  return sprite ? sprite->Find().texture : EffectTexture();
}

void ParticleEffect::Paint(EffectBrush& brush) {
  const Color tint = GetLook().color;
  // Sizes in the world took the scale at birth, those in the object's space take it here. Kept
  // above 0, since it divides below.
  const float scale = movesWithObject ? std::max(LargestScale(Owner()), 1e-6f) : 1;
  EffectBrush::Piece piece{.part = sprite ? sprite->Find().part : PartOf(picture), .glow = glow};
  for (const Particle& particle : particles_) {
    const float part = particle.age / particle.life;
    const float half = particle.size * 0.5f * scale * (sizeOverLife.keys.empty() ? 1 : sizeOverLife.At(part));
    piece.from = piece.to = particle.color * colorOverLife.At(part) * tint;
    if (piece.to.a <= 0.004f || half <= 0) continue;
    const Vector3 place = movesWithObject ? Owner().ToWorld(particle.place) : particle.place;

    Vector3 right = brush.right, up = brush.up;
    float wide = half;
    if (facing == ParticleFacing::Flight) {
      const Vector3 velocity = particle.velocity + drift;
      const Vector3 way = movesWithObject ? Owner().DirectionToWorld(velocity) : velocity;
      // Crossing the flight with the line of sight turns the broad side to the eye; only the
      // length is stretched.
      right = way.Normalized(), up = Cross(right, place - brush.eye).Normalized(), wide = half * stretch;
    } else {
      const float angle = particle.turn * DegreesToRadians, c = std::cos(angle), s = std::sin(angle);
      if (facing == ParticleFacing::Ground) right = Vector3::Right(), up = Vector3::Forward();
      const Vector3 turned = right * c - up * s;
      up = right * s + up * c, right = turned;
    }
    if (facing == ParticleFacing::Ground && movesWithObject) {  // turned and stretched as the object is
      const Matrix& toWorld = Owner().WorldMatrix();
      // half already holds the largest scale, so it is taken out here: for an unturned object of
      // scale 2, 1, 1, right keeps length 1 and up gets a half.
      right = toWorld.Direction(right) / scale, up = toWorld.Direction(up) / scale;
    }
    right *= wide, up *= half;
    piece.corners[0] = place - right + up, piece.corners[1] = place + right + up;
    piece.corners[2] = place + right - up, piece.corners[3] = place - right - up;
    // Each corner goes along its own line to the eye, so the piece comes nearer without seeming to
    // move or grow.
    if (lift > 0)
      for (Vector3& corner : piece.corners) corner = MoveTowards(corner, brush.eye, lift);
    brush.Add(piece);
  }
}

}  // namespace engine
