// A place that one passes on the way into a biome.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class BiomeTrigger : public Component {
 public:
  void OnContactEntered(Ref<Collider> other) override;

 private:
  int _biomeID = 0;
  DESCRIBE(BiomeTrigger, _biomeID)
};

// Shows things only from the map on that the player has opened.
class BiomesLinker : public Component {
 public:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDestroyed() override;

 private:
  void OnBiomeUnlocked(int progress);

  int targetBiomeID = 0;
  std::vector<Ref<SceneObject>> linkerObjects;
  DESCRIBE(BiomesLinker, targetBiomeID, linkerObjects)
};

}  // namespace game
