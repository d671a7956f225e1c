// Rewards that leave the player's eyes fly to where they are kept.
#include "core/object_action_manager.h"
#include "playerdata/wallet/data_manager_chests.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "tests/screens/screen_game.h"
#include "tests/support/allocations.h"
#include "ui/items/reward_effect_manager.h"
#include "ui/items/reward_fly_manager.h"
#include "ui/items/reward_item_fly_effect_controller.h"

using namespace game;

namespace {

struct FlyingRewards : ScreenGame {
  FlyingRewards() : ScreenGame(R"({"RelicSystemConfig": {"DiggingShovelConfig": {"RewardCountPerAds": 2}}})") {
    OpenScreens();
  }
  static RewardFlyManager& Flights() { return *RewardFlyManager::Instance(); }
  static std::string TargetOf(RewardType type) {
    const Ref<RectTransform> target = Flights().GetTarget(type);
    return target->Owner().Name();
  }
  // Counts the children that are reward icons. With "flying" only active ones count; without it
  // also those that were put away to be used again, which shows whether their number grows.
  static int CountIcons(bool flying, const Component& layer = Flights()) {
    int count = 0;
    for (SceneObject* const child : layer.Owner().Children())
      count += child->Get<RewardFlyIcon>() && (child->IsActive() || !flying);
    return count;
  }
  // Flights of 5 gems each, with nothing given about where they start.
  static std::vector<RewardFlight> Some(int count) {
    return std::vector(static_cast<size_t>(count), RewardFlight{{.RewardType = RewardType::Gem, .Quantity = 5}, {}});
  }
};

}  // namespace

// The same reward goes to different places, because with the shop open its own counters and bag
// take the place of the HUD's. All rows are checked in the world first and then again with the
// shop open.
TEST_F(FlyingRewards, KnowWhereTheyAreKept) {
  struct Row {
    RewardType type;
    const char *inWorld, *inShop;
  };
  const Row rows[] = {{RewardType::Gem, "Gems", "Gems"},
                      {RewardType::UpgradeStone, "Inventory", "Stones"},
                      {RewardType::Weapon, "Inventory", "Bag"},
                      {RewardType::Chest, "Shop", "Bag"},
                      {RewardType::MaxHealth, "Profile", "Bag"}};
  // Both buttons are targets in the table, so they are switched on first, whatever the player has
  // unlocked.
  for (const char* const button : {"Area/Main/Inventory", "Area/Main/Shop"})
    Part(LayerType::HUD, button)->SetActive(true);
  for (const Row& row : rows) EXPECT_EQ(TargetOf(row.type), row.inWorld) << NameOf(row.type);
  Layers().ShowShopLayer();
  for (const Row& row : rows) EXPECT_EQ(TargetOf(row.type), row.inShop) << NameOf(row.type);
}

TEST_F(FlyingRewards, LeaveTheListWhenItCloses) {
  Layers().ShowRewardLayer(
      {{.RewardType = RewardType::Gem, .Quantity = 5}, {.RewardType = RewardType::PetStone, .Quantity = 2}});
  game.Run(1);
  // As long as the list is open nothing flies. Closing it sends one icon for each of the two
  // rewards, and both have landed 1.7 seconds later.
  EXPECT_EQ(CountIcons(true), 0);
  Touch(LayerType::Reward, "Panel/Ok");
  game.Run(0.2);
  EXPECT_EQ(CountIcons(true), 2);
  game.Run(1.5);
  EXPECT_EQ(CountIcons(true), 0);
}

TEST_F(FlyingRewards, ComeFromAnAdvertToo) {
  DataManager::TryOwnSkipAdsTicket(1, "test");
  Layers().ShowBuyTicketLayer(RewardType::DiggingShovel);
  Touch(LayerType::BuyTicket, "Panel/Advert/Buy");
  game.Run(0.2);
  // Counted on a different layer than in the test before: this reward is flown by the controller
  // for single items.
  EXPECT_EQ(CountIcons(true, *RewardItemFlyEffectController::Instance()), 1);
}

// What was won alone grows and glides above everything, then all is as it was.
TEST_F(FlyingRewards, OneByOneTellWhoAsked) {
  using Flight = RewardItemFlyEffectController;
  const Ref<Flight> flight = Flight::Instance();
  const auto canvas = flight->Get<Canvas>();
  const int order = canvas->SortingOrder();
  // Static, because the handlers are plain function pointers and cannot capture anything. It keeps
  // its content when the test is repeated in the same process, hence the clear().
  static std::vector<std::string> heard;
  heard.clear();
  Flight::RegisterStartTask(RewardType::Gem, Handler<>(+[] { heard.push_back("start"); }));
  Flight::RegisterEndTask(RewardType::Gem, Handler<>(+[] { heard.push_back("end"); }));
  const Ref<RectTransform> place = Flights().GetTarget(RewardType::Chest);
  Flight::SetTargetPosition(RewardType::Gem, place);
  // A target for this type is still waiting for its flight, and a second one must not silently
  // replace it.
  EXPECT_THROW(Flight::SetTargetPosition(RewardType::Gem, place), std::logic_error);

  const RewardItem gems{.RewardType = RewardType::Gem, .Quantity = 5};
  Start(flight->PlayAddItemToDesiredPositionAnimation(gems, {}, [] { heard.push_back("mine"); }));
  game.Run(0.3);
  // Starts 0.3 seconds after the first flight, so the two overlap. At 0.95 seconds the first has
  // landed and the second has not; at 1.45 both are done.
  Start(flight->PlayAddItemToInventoryAnimation(gems, {}));
  EXPECT_EQ(canvas->SortingOrder(), 1000);
  EXPECT_EQ(CountIcons(true, *flight), 2);
  game.Run(0.65);
  // The registered handlers are heard before the caller's own callback, and just once although two
  // flights have begun.
  EXPECT_THAT(heard, testing::ElementsAre("start", "end", "mine"));
  EXPECT_EQ(canvas->SortingOrder(), 1000) << "the second is still under way";
  game.Run(0.5);
  // The canvas may go back to its former order when the last flight is over; had the first one
  // lowered it, the second would have passed below other screens.
  EXPECT_EQ(canvas->SortingOrder(), order);
  EXPECT_EQ(CountIcons(true, *flight), 0);
}

TEST_F(FlyingRewards, GoToTheirCounterFromWhereSomebodySaysThatTheyAre) {
  const auto effects = RewardEffectManager::Instance();
  Layers().ShowForgeLayer();
  game.Run(1);
  // Binding a place under the number of a reward type is the announcement itself: the effects
  // react to it without any further call.
  const auto say = [](RewardType type) {
    const auto furnace = Part(LayerType::Forge, "Panel/Furnace/Row/Tool")->Get<RectTransform>();
    ObjectActionManager<Ref<RectTransform>>::Instance().Bind(static_cast<int>(type), furnace);
  };
  say(RewardType::Gem);  // has no way
  EXPECT_TRUE(effects->Owner().Children().empty());
  say(RewardType::DiggingShovel);
  ASSERT_EQ(effects->Owner().Children().size(), 1u);
  const Ref<SceneObject> pick = effects->Owner().Children().front();
  // Shortly before the end the icon is within 5 units of the counter and the canvas is still
  // raised. Later the icon is put away and the canvas lowered.
  game.Run(0.78);
  const Vector3 counter = Part(LayerType::Topbar, "Area/Row/Shovels")->Get<RectTransform>()->WorldCenter();
  EXPECT_LT(Distance(pick->Position(), counter), 5);
  EXPECT_EQ(effects->Get<Canvas>()->SortingOrder(), 900);
  game.Run(1.2);
  EXPECT_FALSE(pick->IsActive());
  EXPECT_LT(effects->Get<Canvas>()->SortingOrder(), 900);
}

// Many at once, and again: the counter that they hit keeps its size, and their icons serve again.
TEST_F(FlyingRewards, LeaveNothingBehind) {
  const Ref<RectTransform> counter = Flights().GetTarget(RewardType::Gem);
  // Two flights are asked for, one of them with an empty reward. That one gets no icon and must
  // not hold up the other.
  Start(Flights().FlyRewardsAsync({{}, Some(1).front()}));
  EXPECT_EQ(CountIcons(true), 1) << "nothing takes no time";
  game.Run(3);
  int icons = 0;
  for (int i = 0; i < 3; ++i) {
    Start(Flights().FlyRewardsAsync(Some(10)));
    game.Run(3);
    EXPECT_EQ(counter->Owner().LocalScale(), Vector3::One());
    EXPECT_EQ(CountIcons(true), 0);
    // The first round sets the measure: it may create icons, the later rounds have to manage with
    // the same number.
    if (i == 0) icons = CountIcons(false);
    EXPECT_EQ(CountIcons(false), icons);
  }

  Start(Flights().FlyRewardsAsync(Some(1)));
  {
    Finger finger(Ref<SceneObject>(counter->Owner()));
    // Waits for the moment in which the hit has enlarged the counter while the finger is on it.
    // Touch and hit both act on its size then, and neither may leave a size in between behind.
    game.RunUntil([&] { return counter->Owner().LocalScale().x > 1; });
    finger.MoveBy({0, 300});
  }
  game.Run(1);
  EXPECT_EQ(counter->Owner().LocalScale(), Vector3::One()) << "hit under a finger";
}

TEST_F(FlyingRewards, CostNoMemoryOnTheirWay) {
  // The first flight creates what is kept for reuse. The second is measured in mid-air, 0.25
  // seconds after its start, so neither the making of icons nor the setting out is counted.
  Start(Flights().FlyRewardsAsync(Some(1)));
  game.Run(1);
  Start(Flights().FlyRewardsAsync(Some(1)));
  game.Run(0.25);
  const Allocations allocations;
  for (int i = 0; i < 10; ++i) game.Frame();
  EXPECT_EQ(allocations.Count(), 0);
  EXPECT_EQ(CountIcons(true), 1) << "else this proves nothing";
}
