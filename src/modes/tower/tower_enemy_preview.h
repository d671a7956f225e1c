// Who waits on a floor of the tower, on a stage.
#pragma once
#include "modes/match/preview_stage.h"

namespace game {

class TowerEnemyPreview : public PreviewStage {
 public:
  void ShowPreview(int floor);  // a configured one

  DESCRIBE_MORE(TowerEnemyPreview, PreviewStage)
};

}  // namespace game
