// A stat: its sign, its name, and what the player has of it.
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"

namespace game {

enum class StatType;

class StatItem : public Component {
 public:
  // `finalValue` is what worn things make of the base value; 0: the same.
  void SetData(StatType stat, float baseValue, float finalValue, bool isPercent);

 private:
  Ref<Image> _statIcon;
  Ref<Text> _statName, _statValue;
  DESCRIBE(StatItem, _statIcon, _statName, _statValue)
};

}  // namespace game
