// Where quests lead to in the world, and how one gets there.
#pragma once
#include <optional>

#include "engine/base/math.h"

namespace game {

using engine::Vector3;

struct QuestData;

namespace QuestWay {

// The nearest place for it, where somebody is at home if there is such a one. None for what is done on a page.
std::optional<Vector3> PlaceOf(const QuestData& quest);
// What can be seen of the way to it: the portal or the gate that it leads through, or the place itself.
std::optional<Vector3> FirstStepTo(const QuestData& quest);

}  // namespace QuestWay
}  // namespace game
