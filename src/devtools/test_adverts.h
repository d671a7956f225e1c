// Adverts for machines that have none: a card with a countdown and a cross. Who stays to the end has earned the reward,
// who leaves earlier has not. The deployment's setting "TestAdverts" makes them misbehave, by the names below.
//
//   LUMENFELL_TEST_ADVERTS=Late ./play
#pragma once
#include <memory>
#include <set>

#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/scene_object.h"
#include "engine/base/task.h"
#include "services/adverts/advert_service.h"

namespace game {

enum class AdvertManner {
  Fine,
  NeverLoads,
  NeverShows,   // and says so
  Late,         // so late that the game has given it up
  Lost,         // never heard of again
  Unrewarded,   // whatever the player does
  RewardsLast,  // a moment after the card has gone, and tells of its revenue after that
  RewardsTwice,
};
DESCRIBE_ENUM(AdvertManner, Fine, NeverLoads, NeverShows, Late, Lost, Unrewarded, RewardsLast, RewardsTwice)

class TestAdverts final : public AdvertService, public std::enable_shared_from_this<TestAdverts> {
 public:
  TestAdverts();
  AdvertManner manner = AdvertManner::Fine;

  std::string Name() override { return "test"; }
  void Initialize(std::function<void()> onInitialized, std::function<void(const AdvertNews&)> onNews) override;
  void Load(AdsType type, const std::string& unitId) override;
  bool IsReady(AdsType type, const std::string& unitId) override;
  void Show(AdsType type, const std::string& unitId) override;
  void PlaceBanner(BannerAdsPosition position) override;  // along the lower edge, wherever it should be
  void HideBanner() override;

  Ref<SceneObject> Card() const { return card_; }  // none while nothing is shown
  void Reward() const;                             // for the last one

 private:
  static Task<> FinishLoading(std::shared_ptr<TestAdverts> self, AdsType type);
  static Task<> Play(std::shared_ptr<TestAdverts> self, AdsType type);
  Task<> WaitForCross(AdsType type);
  void Tell(AdvertNews::Kind what, AdsType type) const;

  std::function<void(const AdvertNews&)> onNews_;
  std::set<AdsType> ready_;
  Ref<SceneObject> card_, banner_;
  bool isSeen_ = false, isClosed_ = false;
};

}  // namespace game
