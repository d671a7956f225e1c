// Pets on a stage of their own, for screens. Its camera draws the picture that the screen shows. From time to time one
// of them plays.
#pragma once
#include <map>
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/picture/camera.h"

namespace game {

struct PlayerData;

class PetEquipPreview : public Component {
 public:
  void ShowPreview();  // the pets that go with the player
  void ShowPreviewFromPlayerData(const PlayerData& player);
  void ShowPet(int petId);        // alone, on the first place
  void Play(float loudness = 1);  // one of them does
  void ReturnAllToPool();         // nobody is there, and the camera rests

  void OnEnabled() override;

 private:
  struct Figure {
    Ref<SceneObject> object;
    float scale = 1;
  };
  void Place(int petId, size_t place);
  float ScaleFor(const SceneObject& figure) const;
  Task<> PlayNowAndThen();

  Ref<Camera> _previewCamera;
  std::vector<Ref<SceneObject>> _spawnPoints;  // by slot
  Vector2 room{1, 1};                          // for each of them: large ones shrink
  float _petModelScale = 3;                    // at most
  DESCRIBE(PetEquipPreview, _previewCamera, _spawnPoints, room, _petModelScale)
  std::map<int, Figure> pool_;  // all that were shown so far, by pet
};

}  // namespace game
