// One line of a list of bonuses: the stat's sign, its name where there is room, and what it gains.
#pragma once
#include <string_view>

#include "core/prelude.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"

namespace game {

enum class StatType;

class BonusUI : public Component {
 public:
  void Show(StatType stat, std::string_view value);
  void Hide() { Owner().SetActive(false); }

 private:
  Ref<Image> StatImage;
  Ref<Text> StatNameText, StatValueText;
  DESCRIBE(BonusUI, StatImage, StatNameText, StatValueText)
};

}  // namespace game
