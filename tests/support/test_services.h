// Services around the game that a test plays itself. They go with the object.
//
//   TestServices services;
//   services.Adverts().manner = AdvertManner::Late;
#pragma once
#include "devtools/test_adverts.h"
#include "devtools/test_store.h"
#include "services/platform/outside_services.h"

namespace game {

class TestServices {
 public:
  TestServices() { OutsideServices::Now().Adverts = adverts_; }
  ~TestServices() { OutsideServices::Now() = {}; }
  TestServices(const TestServices&) = delete;

  TestAdverts& Adverts() { return *adverts_; }
  static std::shared_ptr<TestStore> OpenStore() {
    const auto store = std::make_shared<TestStore>();
    OutsideServices::Now().Store = store;
    return store;
  }

 private:
  std::shared_ptr<TestAdverts> adverts_ = std::make_shared<TestAdverts>();
};

}  // namespace game
