// Buttons that a player seldom needs: an arrow brings them out, and they go back by themselves.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/tween.h"
#include "engine/screen/button.h"

namespace game {

class ExpandableButtons : public Component {
 public:
  void Toggle();

  void OnCreated() override;
  void OnUpdate() override;

 private:
  void Show(float part);  // 0: all are away

  Ref<Button> _expandButton;
  std::vector<Ref<SceneObject>> _expandButtons;
  Ref<SceneObject> arrow;                      // turned upside down while they are out
  std::vector<Ref<SceneObject>> hiddenBadges;  // of those buttons
  Ref<SceneObject> badge;                      // speaks for them while they are away
  float _timeCloseExpand = 5;                  // seconds of game time
  DESCRIBE(ExpandableButtons, _expandButton, _expandButtons, arrow, hiddenBadges, badge, _timeCloseExpand)
  bool isExpanded_ = true;
  float shownFor_ = 0;
  TweenHandle motion_;
};

}  // namespace game
