// Enemies on a stage of their own, for the lobbies of game modes: alive, and without a mind. The stage's camera draws the
// picture that the screen shows.
#pragma once
#include <span>
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/picture/camera.h"

namespace game {

// Where one of them stands. Those that are too large for it shrink.
struct PreviewPlace {
  Ref<SceneObject> Point;
  Vector2 Room{2, 2};  // width and height
  DESCRIBE(PreviewPlace, Point, Room)
};

class PreviewStage : public Component {
 public:
  void ShowEnemies(std::span<const int> enemyIds);  // one for each place, instead of those before
  void HidePreview();                               // nobody is there, and the camera rests

  void OnEnabled() override { HidePreview(); }

 protected:
  size_t Places() const { return _spawnPoints.size(); }

 private:
  struct Figure {
    int enemyId;
    Ref<SceneObject> object;
    Vector2 size;
  };
  Figure* FindOrMake(int enemyId);
  void Put(const Figure& figure, const PreviewPlace& place) const;

  Ref<Camera> _previewCamera;
  std::vector<PreviewPlace> _spawnPoints;  // the first for the most important
  float _scaleEnemy = 1;                   // at most
  DESCRIBE(PreviewStage, _previewCamera, _spawnPoints, _scaleEnemy)
  std::vector<Figure> figures_;  // all that were shown so far
};

}  // namespace game
