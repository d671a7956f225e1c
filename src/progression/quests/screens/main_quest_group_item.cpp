/*
 * Paints one chapter button and reports its index when clicked. OnCreated connects the click once;
 * the index is read at the time of the click, so Setup may give the item another chapter later.
 */
#include "progression/quests/screens/main_quest_group_item.h"

#include "config/assets/quest_assets.h"
#include "config/config_holder.h"
#include "engine/base/register.h"
#include "ui/text_utility.h"

COMPONENT(game::MainQuestGroupItem)

namespace game {

void MainQuestGroupItem::OnCreated() {
  _button->onClick.Add(
      this, [this] { OnChosen(groupIndex_); }, 1);
}

void MainQuestGroupItem::Setup(int groupIndex, int groupId, const std::string& groupName) {
  groupIndex_ = groupIndex;
  _groupNameText->SetText(TextUtility::GetI2(groupName));
  const auto& icons = Config().QuestIconConfigSO;
  // With no icon for the group the image keeps the sprite it had.
  if (const Ref<Sprite> icon = icons ? icons->GetGroupIcon(groupId) : nullptr) _groupIconImage->SetSprite(icon);
}

void MainQuestGroupItem::SetStatus(bool isCurrent, bool isCompleted, bool isLocked) {
  // A lock hides the other two marks, but the size below follows isCurrent alone.
  _lockedObj->SetActive(isLocked);
  _completedObj->SetActive(isCompleted && !isLocked);
  _currentObj->SetActive(isCurrent && !isLocked);
  RectTransform::Of(Owner())->SetSizeDelta(isCurrent ? _currentSize : _defaultSize);
}

}  // namespace game
