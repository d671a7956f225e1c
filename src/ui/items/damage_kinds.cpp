/*
 * Shows one sign for each kind of damage, as far as there are signs, and hides the others.
 */
#include "ui/items/damage_kinds.h"

#include "config/config_holder.h"
#include "engine/base/register.h"

COMPONENT(game::DamageKinds)

namespace game {

void DamageKinds::Show(const std::vector<DamageType>& kinds) {
  Owner().SetActive(!kinds.empty());
  for (size_t i = 0; i < signs.size(); ++i) {
    // Switching the parent takes the ground along.
    signs[i]->Owner().Parent()->SetActive(i < kinds.size());
    if (i < kinds.size()) signs[i]->SetSprite(Config().GetDamageTypeBadgeSprite(kinds[i]));
  }
}

}  // namespace game
