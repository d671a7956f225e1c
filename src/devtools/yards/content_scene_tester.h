// Loads the lands of the world beside one another: the keys 1 to 8 bring World_01_Biome_01 to _08.
//   ./play --content tests/content --scene Lands
#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/content/scenes.h"

namespace game {

class ContentSceneTester final : public Component {
 public:
  void OnStarted() override;
  void OnUpdate() override;

 private:
  Task<> Load(std::string address);

  std::string defaultScene = "World_01_Biome_01";
  DESCRIBE(ContentSceneTester, defaultScene)
  std::map<std::string, std::shared_ptr<SceneLoad>> loadedScenes_;
  std::set<std::string> loadingScenes_;
};

}  // namespace game
