// The first three of a board with what they wear, on a podium. Its camera draws the picture that the screen shows.
#pragma once
#include <span>
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/saved.h"

namespace game {

struct PlayerData;

class LeaderBoardCharacterPreview : public Component {
 public:
  void ShowPreview(std::span<const Saved<PlayerData>> players);  // the best first; none: the place stays empty

 private:
  std::vector<Ref<SceneObject>> _spawnPoints;  // each with a hero to dress
  DESCRIBE(LeaderBoardCharacterPreview, _spawnPoints)
};

}  // namespace game
