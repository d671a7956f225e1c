// One of two saves to choose from, as a card. It shows itself when it is filled.
#pragma once
#include <functional>
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/saved.h"
#include "engine/screen/button.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"

namespace game {

enum class StatType;
struct PlayerData;

class SelectAccountItem : public Component {
 public:
  void OnCreated() override;

  // An absent save is shown as a new account. The chosen one becomes the live record, unless `skipOverride`; then
  // `onSelected` runs, a frame later.
  void InitItem(Saved<PlayerData> playerData, std::function<void()> onSelected, bool skipOverride);
  void OnSelectAccount();

  static float GetStatValue(const PlayerData& playerData, StatType statType);  // as stored, without equipment

 private:
  void ShowAvatar();
  Task<> Choose();

  Ref<Text> levelText, gemText, playtimeText, healthText, dpsText;
  Ref<Button> selectButton;
  Ref<Image> avatarImage;
  DESCRIBE(SelectAccountItem, levelText, gemText, playtimeText, healthText, dpsText, selectButton, avatarImage)

  Saved<PlayerData> playerData_;
  std::function<void()> onSelected_;
  bool skipOverride_ = false;
};

}  // namespace game
