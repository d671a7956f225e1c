// Calls what the scene has wired when something of the chosen layers enters this object's trigger. Nothing in the game
// uses it yet.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/wired_event.h"
#include "engine/content/layers.h"

namespace game {

class TriggerEnterRelay : public Component {
 public:
  void OnContactEntered(Ref<Collider> other) override;

 private:
  WiredEvent<> _onTriggerEvents;
  LayerMask _triggerLayerMask;
  DESCRIBE(TriggerEnterRelay, _onTriggerEvents, _triggerLayerMask)
};

}  // namespace game
