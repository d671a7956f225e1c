// What goes into a slot, as a sign for players: a weapon, a helmet or a chestplate.
#pragma once
#include "core/prelude.h"
#include "engine/screen/image.h"

namespace game {

struct SlotSigns {
  Ref<Sprite> Weapon, Helmet, Chestplate;
  Ref<Sprite> Of(int slotId) const;  // none for what no sign stands for
  DESCRIBE(SlotSigns, Weapon, Helmet, Chestplate)
};

}  // namespace game
