/*
 * Compares the layer of each entering collider with the mask and fires the wired event on a match.
 */
#include "core/trigger_enter_relay.h"

#include "engine/base/register.h"
#include "engine/space/collider.h"

COMPONENT(game::TriggerEnterRelay)

namespace game {

void TriggerEnterRelay::OnContactEntered(Ref<Collider> other) {
  if (_triggerLayerMask.Has(other->Owner().Layer())) _onTriggerEvents();
}

}  // namespace game
