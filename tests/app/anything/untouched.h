// What no player at random ever found: buttons of all screens and game modes, as "Shop/Panel/Tabs/Stats". Those that
// only copies have, such as a row of a list, begin with the name of their template.
#pragma once
#include <set>
#include <string>
#include <vector>

namespace game {

std::vector<std::string> FindUntouched(const std::set<std::string>& touched);  // by their paths

}  // namespace game
