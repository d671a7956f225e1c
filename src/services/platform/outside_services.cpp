#include "services/platform/outside_services.h"

namespace game {

OutsideServices& OutsideServices::Now() {
  static auto& services = *new OutsideServices;  // lasts as long as the program
  return services;
}

}  // namespace game
