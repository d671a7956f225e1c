// What closed things tell: "Defeat Mudbristle first.", or that they are still to come when nobody guards them.
#pragma once
#include <string>

namespace game {

std::string DefeatFirst(int bossId);
void TellToDefeatFirst(int bossId);  // in passing

}  // namespace game
