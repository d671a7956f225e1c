// Birds that cross the sky now and then: each comes out of nothing at one end of a path and vanishes at the other.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/ease.h"

namespace game {

struct FlightPath {
  Ref<SceneObject> startPoint, endPoint;  // may move
  DESCRIBE(FlightPath, startPoint, endPoint)
};

class BirdFlightSystem : public Component {
 public:
  void OnCreated() override;
  void OnEnabled() override;
  void OnUpdate() override;
  void OnDisabled() override;

 private:
  struct ActiveFlight {
    Ref<SceneObject> bird;
    FlightPath path;
    Vector3 scale;
    float duration, arcHeight, elapsedTime = 0;
  };

  void TrySpawnBird();
  size_t GetAvailableBird() const;  // the pool's size when all are on their way
  float SizeAt(const ActiveFlight& flight) const;
  bool GoOn(ActiveFlight& flight) const;  // false at its end
  static Vector3 PlaceAt(const ActiveFlight& flight, float part);
  void ResetBirds();
  void ScheduleLaunch();

  std::vector<Ref<SceneObject>> birdObjects;
  std::vector<FlightPath> flightPaths;
  float minSpawnInterval = 2, maxSpawnInterval = 6;
  float minSpeed = 4, maxSpeed = 8;
  float arcHeight = 3;
  float rotationSpeed = 10;
  float scaleDuration = 0.5f;
  Ease scaleUpEase = Ease::OutBack, scaleDownEase = Ease::InQuad;
  DESCRIBE(BirdFlightSystem, birdObjects, flightPaths, minSpawnInterval, maxSpawnInterval, minSpeed, maxSpeed,
           arcHeight, rotationSpeed, scaleDuration, scaleUpEase, scaleDownEase)

  std::vector<Vector3> baseScales_;  // of the birds, as they were placed
  std::vector<ActiveFlight> activeFlights_;
  double nextSpawnTime_ = 0;
};

}  // namespace game
