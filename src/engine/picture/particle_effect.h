// Many small pictures that are born, fly and fade: sparks, smoke, leaves, snow. Effects below an object play with it.
//
//   "ParticleEffect": {
//     "duration": 0.2, "lifetime": [0.2, 0.5], "speed": [3, 7], "size": [0.1, 0.25], "bursts": [{"count": 14}],
//     "shape": {"form": "Sphere", "radius": 0.1}, "gravity": 6, "picture": "Sparkle", "glow": 1,
//     "color": "#ffd36b", "colorOverLife": [[0, "#ffffff"], [1, "#ffffff00"]]
//   }
// The object's scale counts for places, speeds and sizes.
#pragma once
#include <vector>

#include "engine/base/ease.h"
#include "engine/base/look_chance.h"
#include "engine/picture/effect_brush.h"
#include "engine/picture/effect_pictures.h"
#include "engine/picture/gradient.h"
#include "engine/picture/sprite.h"

namespace engine {

// A number, or any between two: 0.5 or [0.2, 0.8].
struct Span {
  float from = 0, to = 0;
  Span() = default;
  Span(float value) : from(value), to(value) {}
  Span(float from, float to) : from(from), to(to) {}
  float At(float chance) const { return from + (to - from) * chance; }
  float Most() const { return std::max(from, to); }
  void ReadJson(const JsonValue& value, JsonReading& how);
};

enum class BirthForm { Point, Sphere, Cone, Circle, Box };
DESCRIBE_ENUM(BirthForm, Point, Sphere, Cone, Circle, Box)

// Where particles are born, and which way they go: out of a sphere or a circle, along z out of a cone, and up out of a
// box or a point.
struct BirthPlace {
  BirthForm form = BirthForm::Point;
  float radius = 0.5f, angle = 20;  // the cone opens by the angle
  Vector3 size = Vector3::One();    // of the box
  bool fromEdge = false;            // only from its surface
  DESCRIBE(BirthPlace, form, radius, angle, size, fromEdge)
};

struct Burst {
  float time = 0;
  Span count = 10;
  DESCRIBE(Burst, time, count)
};

// Flight: long, along the way they go. Ground: flat; those that move with their object also turn and stretch with it.
enum class ParticleFacing { Camera, Ground, Flight };
DESCRIBE_ENUM(ParticleFacing, Camera, Ground, Flight)

enum class StopKind { LetFade, AndClear };  // what becomes of the particles that are there

class ParticleEffect final : public Translucent {
 public:
  void Play(bool withChildren = true);  // goes on when it plays already
  void Stop(bool withChildren = true, StopKind kind = StopKind::LetFade);
  void Clear(bool withChildren = true);
  void Restart(bool withChildren = true);  // stopped, cleared and played from its beginning
  bool IsPlaying() const;                  // until it is stopped, or its duration is over and its last particle gone
  bool IsAlive(bool withChildren = true) const;  // playing, or with particles left

  void Emit(int count);
  void EmitAt(Vector3 place, float degrees);  // one, turned by this much

  float Duration() const { return duration; }
  void SetDuration(float seconds) { duration = seconds; }
  Span Lifetime() const { return lifetime; }
  void SetLifetime(Span seconds) { lifetime = seconds; }
  void SetPicture(EffectPicture one) { picture = one; }
  float SimulationSpeed() const { return simulationSpeed; }
  void SetSimulationSpeed(float value) { simulationSpeed = value; }
  std::span<const Burst> Bursts() const { return bursts; }
  size_t Count() const { return particles_.size(); }
  size_t MostCount() const { return static_cast<size_t>(std::max(most, 0)); }

  Bounds WorldBounds() const override;
  bool LiesOnGround() const override { return facing == ParticleFacing::Ground && lift <= 0; }
  void OnEnabled() override;
  void OnLateUpdate() override;
  void OnDisabled() override;

 protected:
  void Paint(EffectBrush& brush) override;
  const Texture* GetTexture() override;

 private:
  struct Particle {
    Vector3 place, velocity;
    float age, life, size, turn, spin;
    Color color;
  };
  // As content calls them.
  void PlayAll() { Play(); }
  void StopAll() { Stop(); }
  void RestartAll() { Restart(); }
  void Advance(float seconds);
  void Give(float from, float to);  // births of a part of the duration
  void Move(float seconds);
  Particle& Bear(Vector3 place, Vector3 way);
  void BearFromShape(Vector3 shift);
  float Chance() { return chance_.Value(); }

  float duration = 1, delay = 0, simulationSpeed = 1;
  bool loops = false, playsByItself = true;
  Span lifetime = 1, speed = 1, size = 0.2f, turn = 0, spin = 0;
  float rate = 0, ratePerUnit = 0;  // births a second, and for each unit the object moves
  std::vector<Burst> bursts;
  int most = 200;
  BirthPlace shape;
  float gravity = 0, drag = 0, swirl = 0, wobble = 0;  // swirl: degrees a second about the object's upright axis
  Vector3 drift;                                       // what the wind adds, in the world
  Gradient color, colorOverLife;                       // each is born with any colour of the first
  Curve sizeOverLife;
  EffectPicture picture = EffectPicture::Glow;
  Ref<Sprite> sprite;  // instead of the picture
  float glow = 0, stretch = 1;
  float lift = 0;  // units nearer to the camera, so that the body it strikes does not hide it; its size stays
  ParticleFacing facing = ParticleFacing::Camera;
  bool movesWithObject = false;
  DESCRIBE(ParticleEffect, duration, delay, simulationSpeed, loops, playsByItself, lifetime, speed, size, turn, spin,
           rate, ratePerUnit, bursts, most, shape, gravity, drag, swirl, wobble, drift, color, colorOverLife,
           sizeOverLife, picture, sprite, glow, stretch, lift, facing, movesWithObject, sortingOrder, material)

 public:
  static constexpr auto Methods() {
    return MakeMembers(Method{"Play", &ParticleEffect::PlayAll}, Method{"Stop", &ParticleEffect::StopAll},
                       Method{"Restart", &ParticleEffect::RestartAll});
  }

 private:
  std::vector<Particle> particles_;
  bool playing_ = false, stopped_ = true;
  float time_ = 0;  // since it began to play, without the delay
  float owedBirths_ = 0;
  Vector3 lastPlace_;
  LookChance chance_;
};

}  // namespace engine
