// Lets the game speak of the engine's types without naming it each time.
#pragma once

namespace engine {}
namespace game {
using namespace engine;
}
