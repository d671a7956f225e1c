/*
 * Stands a trigger collider with the relay at a gate, lets small colliders of several layers
 * appear inside it, and counts how often the relay's event reaches the Bell beside it.
 */
#include "core/trigger_enter_relay.h"

#include <gtest/gtest.h>

#include "engine/base/register.h"
#include "engine/content/templates.h"
#include "engine/space/collider.h"
#include "tests/support/made_object.h"
#include "tests/support/stepped_engine.h"

using namespace game;

namespace {

class Bell : public Component {
 public:
  void Ring() { ++rings; }
  int rings = 0;
  CALLABLE(Bell, Ring)
};

}  // namespace
COMPONENT(Bell)

TEST(TriggerEnterRelay, CallsForTheChosenLayersOnly) {
  SteppedEngine engine;
  const auto gate = MakeObject(R"({"name": "Gate", "components": {
    "SphereCollider": {"trigger": true, "radius": 1}, "Bell": {},
    "TriggerEnterRelay": {"_triggerLayerMask": ["Player", "Pet"],
                          "_onTriggerEvents": [{"target": "#Gate", "call": "Bell.Ring"}]}}})");
  // Taking the count also sets it back to zero, so each layer starts afresh. The 0.1 s of engine
  // time is needed for the overlap to be noticed.
  const auto enter = [&](const std::string& layer) {
    MakeObject(R"({"layer": ")" + layer + R"(", "components": {"SphereCollider": {"radius": 0.5}}})");
    engine.Run(0.1);
    return std::exchange(gate->Get<Bell>()->rings, 0);
  };
  EXPECT_EQ(enter("Enemy"), 0);
  EXPECT_EQ(enter("Player"), 1);
  EXPECT_EQ(enter("Pet"), 1);
}
