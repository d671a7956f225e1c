// A chapter in the strip above its quests.
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/screen/button.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"

namespace game {

// Holds no progress of its own: the owner calls Setup to bind it to a group, then SetStatus and
// SetNotify to paint it, and may repeat this for another group at any time.
class MainQuestGroupItem : public Component {
 public:
  void Setup(int groupIndex, int groupId, const std::string& groupName);
  void SetStatus(bool isCurrent, bool isCompleted, bool isLocked);
  void SetNotify(bool show) { _notifyObj->SetActive(show); }
  // The index in the config's list of groups, which can differ from the item's place in the strip.
  int GroupIndex() const { return groupIndex_; }
  // Carries the index last given to Setup, or -1 before that.
  Event<int> OnChosen;

  void OnCreated() override;

 private:
  Ref<Text> _groupNameText;
  Ref<Image> _groupIconImage;
  Ref<SceneObject> _notifyObj, _lockedObj, _completedObj, _currentObj;
  Ref<Button> _button;
  Vector2 _currentSize{200, 100}, _defaultSize{160, 80};
  DESCRIBE(MainQuestGroupItem, _groupNameText, _groupIconImage, _notifyObj, _lockedObj, _completedObj, _currentObj,
           _button, _currentSize, _defaultSize)
  int groupIndex_ = -1;
};

}  // namespace game
