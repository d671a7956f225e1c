// The template of which a relic's icon is a photo, "photos/relics/clay_lamp": the thing itself, or a picture of any size.
#pragma once
#include <string>

namespace game {

std::string PhotoOfRelic(int relicId);  // empty when it has none

}  // namespace game
