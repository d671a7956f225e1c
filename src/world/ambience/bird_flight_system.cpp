/*
 * Sends resting birds along random paths at random intervals and moves those under way a step each
 * frame. The birds form a pool in which an inactive one is free. A flight that ends switches its
 * bird off, which gives it back, and drops out of the list.
 */
#include "world/ambience/bird_flight_system.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/camera.h"

COMPONENT(game::BirdFlightSystem)

namespace game {

void BirdFlightSystem::OnCreated() {
  // An empty entry gets a scale too, so that both lists keep the same indices.
  for (const Ref<SceneObject>& bird : birdObjects) baseScales_.push_back(bird ? bird->LocalScale() : Vector3::One());
}

void BirdFlightSystem::OnEnabled() {
  ResetBirds();
  ScheduleLaunch();
}
void BirdFlightSystem::OnDisabled() { ResetBirds(); }

void BirdFlightSystem::ResetBirds() {
  activeFlights_.clear();
  for (size_t i = 0; i < birdObjects.size(); ++i) {
    if (!birdObjects[i]) continue;
    // Also switches off birds that were placed active, which would otherwise pass for flying.
    birdObjects[i]->SetActive(false);
    birdObjects[i]->SetLocalScale(baseScales_[i]);
  }
}

void BirdFlightSystem::ScheduleLaunch() {
  nextSpawnTime_ = Time::Now() + Random::Between(minSpawnInterval, maxSpawnInterval);
}

void BirdFlightSystem::OnUpdate() {
  if (Time::Now() >= nextSpawnTime_) {
    TrySpawnBird();
    // Set anew even if no bird could leave, so a failed try waits a whole interval.
    ScheduleLaunch();
  }
  // GoOn moves the flight as well as judging it, so this one pass does both.
  std::erase_if(activeFlights_, [this](ActiveFlight& flight) { return !GoOn(flight); });
}

// ---- setting off ----

size_t BirdFlightSystem::GetAvailableBird() const {
  const size_t count = birdObjects.size();
  // Starts at a random bird and goes round once: with 4 birds and a start at 3 it tries 3, 0, 1,
  // 2. For an empty pool the loop does not run, and the 0 returned equals its size.
  const auto first = static_cast<size_t>(Random::Below(std::max(static_cast<int>(count), 1)));
  for (size_t i = 0; i < count; ++i) {
    const size_t index = (first + i) % count;
    if (birdObjects[index] && !birdObjects[index]->IsActive()) return index;
  }
  return count;
}

void BirdFlightSystem::TrySpawnBird() {
  if (flightPaths.empty()) return;
  const size_t index = GetAvailableBird();
  if (index == birdObjects.size()) return;
  const FlightPath& path = flightPaths[static_cast<size_t>(Random::Below(static_cast<int>(flightPaths.size())))];
  if (!path.startPoint || !path.endPoint) return;
  const float speed = Random::Between(minSpeed, maxSpeed);
  const Vector3 start = path.startPoint->Position(), way = path.endPoint->Position() - start;
  // Without a way there is no direction to look in, and without speed no duration.
  if (way.Length() <= 0 || speed <= 0) return;

  const bool isArched = Random::Between(0.0f, 1.0f) > 0.5f;
  const Ref<SceneObject>& bird = birdObjects[index];
  bird->SetParent(Ref<SceneObject>(Owner()));
  bird->SetPlace(start, Quaternion::Look(way));
  bird->SetLocalScale({});
  bird->SetActive(true);
  // The duration comes from the straight line, 24 units at speed 6 taking 4 seconds, so an arched
  // bird flies its longer way in the same time.
  activeFlights_.push_back({bird, path, baseScales_[index], way.Length() / speed, isArched ? arcHeight : 0});
}

// ---- on its way ----

// It grows as it sets out, and shrinks before its end.
float BirdFlightSystem::SizeAt(const ActiveFlight& flight) const {
  // At most half the flight, so growing ends before shrinking begins: a flight of 0.6 seconds gets
  // 0.3 for each. The lower bound prevents a division by zero.
  const float seconds = std::max(std::min(scaleDuration, flight.duration / 2), 1e-3f);
  const float grown = std::min(flight.elapsedTime / seconds, 1.0f);
  const float shrunk = std::clamp(1 - (flight.duration - flight.elapsedTime) / seconds, 0.0f, 1.0f);
  return Apply(scaleUpEase, grown) * (1 - Apply(scaleDownEase, shrunk));
}

// Between the camera and the hero, who stands some 17 units away, one would hide his fight: it becomes small there.
static float SizeBeforeCamera(Vector3 place) {
  constexpr float Gone = 7, Whole = 13;  // units away
  const auto camera = Camera::Main();
  // At 10 units it has half its size: (10 - 7) / 6.
  return camera ? std::clamp((Distance(camera->Position(), place) - Gone) / (Whole - Gone), 0.0f, 1.0f) : 1;
}

Vector3 BirdFlightSystem::PlaceAt(const ActiveFlight& flight, float part) {
  const auto& [start, end] = flight.path;
  // If an end of the path is lost, the bird waits where it is until its time is up.
  if (!start || !end) return flight.bird->Position();
  part = std::clamp(part, 0.0f, 1.0f);
  // The factor 4 makes the arch reach its full height halfway: with a height of 3 it is 2.25 at a
  // quarter and 3 at the half.
  return Lerp(start->Position(), end->Position(), part) + Vector3::Up() * (flight.arcHeight * 4 * part * (1 - part));
}

bool BirdFlightSystem::GoOn(ActiveFlight& flight) const {
  constexpr float Ahead = 0.01f;  // of its way: it looks there
  if (!flight.bird) return false;
  flight.elapsedTime += Time::Delta();
  const float part = std::min(flight.elapsedTime / flight.duration, 1.0f);
  const Vector3 place = PlaceAt(flight, part), way = PlaceAt(flight, part + Ahead) - place;
  flight.bird->SetPosition(place);
  flight.bird->SetLocalScale(flight.scale * (SizeAt(flight) * SizeBeforeCamera(place)));
  // Near the end the point ahead is clamped to the end and the direction fades to nothing, so the
  // bird keeps its last rotation.
  if (part < 1 - Ahead && way.Length() > Ahead)
    flight.bird->SetRotation(
        Slerp(flight.bird->Rotation(), Quaternion::Look(way), std::min(rotationSpeed * Time::Delta(), 1.0f)));
  if (part >= 1) flight.bird->SetActive(false);
  return part < 1;
}

}  // namespace game
