// The first three of a board with what they wear, on a podium. Its camera draws the picture that the screen shows.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/saved.h"

namespace game {

struct PlayerData;

class LeaderBoardCharacterPreview : public Component {
 public:
  // The best first; none: the place stays empty. One comes after the other, so that no frame has to dress all three.
  void ShowPreview(std::vector<Saved<PlayerData>> players);

 private:
  Task<> DressInTurn(std::vector<Saved<PlayerData>> players);

  std::vector<Ref<SceneObject>> _spawnPoints;  // each with a hero to dress
  DESCRIBE(LeaderBoardCharacterPreview, _spawnPoints)
  Routine dressing_;
};

}  // namespace game
