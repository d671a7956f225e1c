// Services around the game that a test plays itself. They go with the object.
//
//   TestServices services;
//   services.Adverts().manner = AdvertManner::Late;
#pragma once
#include "devtools/test_adverts.h"
#include "services/platform/outside_services.h"

namespace game {

class TestServices {
 public:
  TestServices() { OutsideServices::Now().Adverts = adverts_; }
  ~TestServices() { OutsideServices::Now() = {}; }
  TestServices(const TestServices&) = delete;

  TestAdverts& Adverts() { return *adverts_; }
  static void OpenStore() { OutsideServices::Now().Store = std::make_shared<SomeStore>(); }

 private:
  struct SomeStore : AppStore {
    std::string Name() override { return "store"; }
    void Initialize(const std::string&) override {}
  };
  std::shared_ptr<TestAdverts> adverts_ = std::make_shared<TestAdverts>();
};

}  // namespace game
