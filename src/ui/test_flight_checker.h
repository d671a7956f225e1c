// Where this build is offered.
#pragma once

namespace game {

struct TestFlightChecker {
  static constexpr bool IsTestFlight = false;
  static constexpr bool IsAppStore = true;
};

}  // namespace game
