// Popups in which the player gets what is missing.
#include "core/game_events.h"
#include "playerdata/data_manager_teleports.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "progression/tutorials/tutorial_manager.h"
#include "screens/popups/resource_source_definition.h"
#include "tests/screens/screen_game.h"

using namespace game;
using testing::ElementsAre;

namespace {

constexpr auto Buy = LayerType::BuyTicket, Portals = LayerType::BuyTeleportTicket, Sources = LayerType::ResourceSource;

// Ticket prices and daily limits differ between towers and shovels, so a popup that read the wrong
// section would show wrong numbers.
struct TicketPopups : ScreenGame {
  TicketPopups()
      : ScreenGame(R"({
    "TowerClimbingConfig": {"TicketConfig": {"GemCostPerTicket": 4, "MaxRewardAdsPerDay": 1, "MaxRewardBuyGemX5PerDay": 2}},
    "RelicSystemConfig": {"DiggingShovelConfig": {"GemCostPerTicket": 5, "MaxRewardAdsPerDay": 3, "RewardCountPerAds": 2}},
    "CombatGlobalAttribute": {"TeleportConfig": {"GemCostPerTeleport": 5, "PurchasesX10Sale": 0.2}}})") {
    OpenScreens();
  }
  static bool IsUsable(std::string_view path) { return Part(Buy, path)->Get<Button>()->IsInteractable(); }
};

}  // namespace

TEST_F(TicketPopups, BundlesCostGemsAndWhoLacksThemLearnsWhereTheyAre) {
  // Exactly the price of five tickets at 4 gems. Ten cost 40, so 20 are missing, and that is the
  // count the next popup shows.
  game.Player().Gem = 20;
  const int before = DataManager::GetTowerTickets();
  Layers().ShowBuyTicketLayer(RewardType::TowerTicket);
  EXPECT_EQ(TextAt(Buy, "Panel/Ribbon/Title"), "TOWER TICKET");
  // The limit of two a day is set for the bundle of five alone.
  EXPECT_EQ(TextAt(Buy, "Panel/Five/Remaining"), "Left today 2");
  EXPECT_FALSE(IsShown(Buy, "Panel/Ten/Remaining")) << "without a limit there is nothing to count";
  Touch(Buy, "Panel/Ten/Buy");
  EXPECT_EQ(TextAt(Sources, "Panel/Resource/Name"), "Not enough gems.");
  EXPECT_EQ(TextAt(Sources, "Panel/Resource/Item/Count"), "20") << "as many are missing";
  Touch(Sources, "Panel/CloseButton");
  // The popup about missing gems lay over this one, which is still there to buy something smaller.
  EXPECT_TRUE(IsOpen(Buy));
  Touch(Buy, "Panel/Five/Buy");
  EXPECT_EQ(TakeMessage(), "Purchase complete!");
  EXPECT_FALSE(IsOpen(Buy));
  // Compared with the count before, so the test holds whatever number of tickets a new player is
  // given.
  EXPECT_EQ(DataManager::GetTowerTickets(), before + 5);
  EXPECT_EQ(game.Player().Gem, 0);

  Layers().ShowBuyTicketLayer(RewardType::TowerTicket);
  Touch(Buy, "Panel/Five/Buy");
  // Nothing is left to spend, so the same bundle now leads to the source of gems, and going there
  // costs nothing.
  Touch(Sources, "Panel/Source/Go");
  EXPECT_TRUE(IsOpen(LayerType::QuestLayer));
  EXPECT_EQ(game.Player().Gem, 0);
}

TEST_F(TicketPopups, NobodyIsLedThroughAShutDoor) {
  // With a tutorial that has not been played the shop is still closed. The way then leads to the
  // quests, while without this object the same source opens the shop.
  SceneObject::Make("lessons")->Add<TutorialManager>();
  Layers().ShowResourceSourceLayer({.RewardType = RewardType::UpgradeStone}, LayerType::Shop);
  Touch(Sources, "Panel/Source/Go");
  EXPECT_FALSE(IsOpen(LayerType::Shop));
  EXPECT_TRUE(IsOpen(LayerType::QuestLayer));
}

TEST_F(TicketPopups, AnAdvertBringsSomeAsOftenAsTheDayAllows) {
  Layers().ShowBuyTicketLayer(RewardType::TowerTicket);
  EXPECT_FALSE(IsUsable("Panel/Advert/Buy")) << "it takes a ticket, and there is none";
  // Five tickets are more than the test uses, so from here on only the daily limit can lock the
  // button.
  DataManager::TryOwnSkipAdsTicket(5, "test");
  const int tickets = DataManager::GetTowerTickets(), shovels = DataManager::GetRemainingDiggingShovelCount();
  Layers().ShowBuyTicketLayer(RewardType::TowerTicket);
  Touch(Buy, "Panel/Advert/Buy");
  EXPECT_EQ(TakeMessage(), "Purchase complete!");
  EXPECT_EQ(DataManager::GetTowerTickets(), tickets + 1);
  // One advert a day is allowed for towers, and it has just been used.
  EXPECT_FALSE(IsUsable("Panel/Advert/Buy"));
  game.Pass(86400);
  // The popup isn't shown again after the day has passed, so the button must be unlocked by this
  // event.
  GameEvents::OnDailyWeeklyQuestReset();
  EXPECT_TRUE(IsUsable("Panel/Advert/Buy"));

  Layers().ShowBuyTicketLayer(RewardType::DiggingShovel);
  // Shovels come in twos and three times a day, so after one advert the button can still be used.
  EXPECT_EQ(TextAt(Buy, "Panel/Advert/Item/Count"), "x2");
  Touch(Buy, "Panel/Advert/Buy");
  TakeMessage();
  EXPECT_EQ(DataManager::GetRemainingDiggingShovelCount(), shovels + 2);
  EXPECT_TRUE(IsUsable("Panel/Advert/Buy"));
}

TEST_F(TicketPopups, TenTripsCostWhatTheButtonSays) {
  // Ten trips at 5 gems would cost 50. The discount of 0.2 takes off 10, which leaves exactly what
  // the player has.
  game.Player().Gem = 40;
  Layers().ShowBuyTeleportTicketLayer();
  EXPECT_EQ(TextAt(Portals, "Panel/Ten/Buy/Price/Amount"), "40");
  Touch(Portals, "Panel/Ten/Buy");
  EXPECT_EQ(game.Player().Gem, 0);
  EXPECT_EQ(DataManager::GetPurchasedTeleportRemaining(), 10);
}

TEST_F(TicketPopups, SourcesLeadToTheirScreens) {
  // The list names three places, but only two can be described, so the rating must leave no empty
  // row.
  Layers().ShowResourceSourceLayer({.RewardType = RewardType::UpgradeStone, .Quantity = 1250},
                                   {LayerType::Shop, LayerType::Rating, LayerType::GameMode});
  EXPECT_EQ(TextAt(Sources, "Panel/Resource/Name"), "Upgrade stones");
  EXPECT_EQ(TextAt(Sources, "Panel/Resource/Item/Count"), "1.25k");
  std::vector<std::string> rows;
  // The panel's other children are passed over by asking for "Go": the resource at the top has a
  // name too, but no such button.
  for (SceneObject* const row : Part(Sources, "Panel")->Children())
    if (const Ref<SceneObject> name = row->FindChild("Name"); row->IsActive() && row->FindChild("Go"))
      rows.push_back(name->Get<Text>()->GetText());
  EXPECT_THAT(rows, ElementsAre("Shop", "Game modes")) << "nothing is known of a third one";
  Touch(Sources, "Panel/Source/Go");
  EXPECT_TRUE(IsOpen(LayerType::Shop));
  EXPECT_FALSE(IsOpen(Sources));

  // There is no ticket popup for pet stones. The call opens their sources instead, and these lead
  // to the game modes.
  Layers().ShowBuyTicketLayer(RewardType::PetStone);
  EXPECT_FALSE(IsOpen(Buy)) << "they are not sold";
  Touch(Sources, "Panel/Source/Go");
  EXPECT_TRUE(IsOpen(LayerType::GameMode));
}

TEST_F(TicketPopups, PicturesOfTheGuidePopInOneAfterAnother) {
  // The width stands for the whole size: 0 before a picture pops in, 1 when it is done.
  const auto sizes = [] {
    std::vector<float> all;
    for (const char* const picture : {"Panel/Fight", "Panel/Gather", "Panel/Grow"})
      all.push_back(Part(LayerType::SoulOrbGuide, picture)->LocalScale().x);
    return all;
  };
  Layers().ShowSoulOrbGuideLayer();
  EXPECT_THAT(sizes(), ElementsAre(0, 0, 0));
  // At this moment the first picture is finished, the second growing and the third not begun,
  // which shows that they overlap.
  game.Run(0.35);
  EXPECT_THAT(sizes(), ElementsAre(1, testing::Gt(0), 0));
  Layers().HideLayer(LayerType::SoulOrbGuide);
  game.Run(1);
  // Opened a second time it must begin at nothing again, although the first showing was broken off
  // halfway.
  Layers().ShowSoulOrbGuideLayer();
  EXPECT_THAT(sizes(), ElementsAre(0, 0, 0));
  game.Run(1);
  EXPECT_THAT(sizes(), ElementsAre(1, 1, 1));
}
