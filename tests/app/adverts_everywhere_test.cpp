// Everything that an advert pays for, tried with a service that behaves in every way that services do.
//   PICTURES=/tmp build/test_app --gtest_filter=AdvertsEverywhere.*      leaves a picture of each place
#include <gmock/gmock.h>

#include "config/records/combat.h"
#include "config/records/economy.h"
#include "core/game_events.h"
#include "engine/screen/button.h"
#include "engine/screen/text.h"
#include "modes/boss_raid/screens/choose_buff_layer.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/wallet/tickets.h"
#include "services/ad_service.h"
#include "services/adverts/ad_manager.h"
#include "tests/support/finger.h"
#include "tests/support/play_test.h"
#include "tests/support/test_services.h"
#include "ui/layer_manager.h"
#include "ui/widgets/price_button.h"

using namespace game;
using enum AdvertManner;

namespace {

LayerManager& Screens() { return *LayerManager::Instance(); }

// Counted by the callbacks below, for the two places whose gain is read from no record.
PerRun<int> lives, buffs;

// Damage far beyond any ordinary health, dealt without an attacker, to bring up the offer of a
// life.
void Fall() { PlayerInstance::Instance()->Health->ObjectTakeDamage(1e9f, nullptr); }
void OfferBuffs() {
  const auto& all = Config().GetAllBuffConfigs();
  // Claims counted in earlier rounds would otherwise carry over into this offer.
  ChooseBuffLayer::ResetClaimAllCount();
  // Offers the first three buffs, so the config must hold at least three. Only the last callback
  // counts: taking a single buff leaves the number as it was.
  Screens().ShowChooseBuffLayer(
      {all.begin(), all.begin() + 3}, [](const BuffConfig&) {}, {}, 10,
      [](const std::vector<BuffConfig>&) { ++*buffs; });
}
template <RewardType Type>
void OpenTickets() {
  Screens().ShowBuyTicketLayer(Type);
}
template <RewardType Type>
int TicketsWon() {
  // Counts the adverts taken for this ticket today, not the tickets themselves, so one paid advert
  // is one step whatever it brings.
  return TicketsFor(Type)->AdsToday();
}

// A place that offers an advert: how to open it and how to read what was won. The functions are
// plain pointers, which lambdas without captures and the template instances above both fit. `won`
// may start at any number, since only its growth is compared.
struct Spot {
  const char* name;
  void (*open)();
  const char* tab;  // to touch first
  int (*won)();
};
constexpr Spot Places[] = {
    {"tower tickets", &OpenTickets<RewardType::TowerTicket>, nullptr, &TicketsWon<RewardType::TowerTicket>},
    {"essence tickets", &OpenTickets<RewardType::EssenceHuntTicket>, nullptr,
     &TicketsWon<RewardType::EssenceHuntTicket>},
    {"raid tickets", &OpenTickets<RewardType::BossRaidTicket>, nullptr, &TicketsWon<RewardType::BossRaidTicket>},
    {"arena tickets", &OpenTickets<RewardType::ArenaTicket>, nullptr, &TicketsWon<RewardType::ArenaTicket>},
    {"shovels", &OpenTickets<RewardType::DiggingShovel>, nullptr, &TicketsWon<RewardType::DiggingShovel>},
    {"boosts", [] { Screens().ShowShopLayer(); }, "Panel/Tabs/Stats",
     [] {
       // Summed over all products, because the search for a button may land on any of them.
       int claims = 0;
       for (const StatProduct& product : Config().GetStatProducts())
         claims += DataManager::GetAdsClaimCount(product.PackID);
       return claims;
     }},
    {"an egg", [] { Screens().ShowPetLayer(); }, "Panel/Tabs/Eggs",
     [] { return DataManager::PlayerData->PetSaveData->GachaCount; }},
    {"all buffs", &OfferBuffs, nullptr, [] { return *buffs; }},
    {"a life", &Fall, nullptr, [] { return *lives; }}};

struct AdvertsEverywhere : PlayTest {
  AdvertsEverywhere() {
    game.Phone().isOnline = true;
    game.PlayAs(1, [](PlayerData& player) { player.MapStage = 3; });
    game.Run(20);
    // A revival is the gain of the last place, so it is counted where the game announces it.
    GameplayEventManager::RevivePlayerOnSpot.Add([] { ++*lives; });
  }
  void BeginDay() {
    // Every round is played one day later than the last, so limits and counts that go by the day
    // don't run from one round into the next.
    DataManager::ApplyServerTimeSnapshot(now_ += DataManager::SecondsPerDay);
    // Takes the free claims first, so that the shop's products are past them when a button with an
    // advert is looked for.
    for (const StatProduct& product : Config().GetStatProducts()) DataManager::TryClaimFreeStatProduct(product.PackID);
  }
  static void CloseAll() {
    // The HUD and the top bar stay, as they belong to the running game and not to a place under
    // test.
    for (const LayerType type : Screens().GetActiveLayers())
      if (type != LayerType::HUD && type != LayerType::Topbar) Screens().HideLayer(type);
  }
  // The first on the uppermost screens that can be touched and says that an advert is to be watched.
  static Ref<SceneObject> FindButton() {
    for (const LayerType type : Screens().GetActiveLayers())
      for (const auto& price : Screens().GetLayer(type)->Owner().GetAllInChildren<PriceButton>())
        if (const auto sign = price->Owner().GetInChildren<Button>();
            sign && price->Owner().IsActiveInScene() && sign->IsInteractable() && price->TakesAdvert())
          if (Finger::WhyOutOfReach(price->Owner()).empty()) return price->Owner();
    // Empty when no button qualifies; the test then stops at its assertion.
    return {};
  }
  void Watch() {
    // Some manners never bring up a card. After 14 seconds without one there is nothing to close,
    // and the round goes on to its check.
    if (!game.RunUntil([this] { return services.Adverts().Card() != nullptr; }, 14)) return;
    // Lets the advert play for a while before the cross is touched.
    game.Run(6);
    Tap(services.Adverts().Card()->FindChild("Area/Cross"));
    game.Run(2);
  }

  TestServices services;

 private:
  int64_t now_ = Clock::UtcSeconds();
};

}  // namespace

TEST_F(AdvertsEverywhere, PayOnceOrNotAtAll) {
  // Nine places with seven manners each make 63 rounds in one running game, so every round has to
  // tidy up for the next.
  for (const Spot& place : Places)
    for (const AdvertManner manner : {Fine, NeverShows, Late, Lost, Unrewarded, RewardsLast, RewardsTwice}) {
      SCOPED_TRACE(Format("{0}, {1}", place.name, NameOf(manner)));
      BeginDay();
      // The advert is loaded under good behaviour whatever comes later; the manner under test is
      // set just before the touch.
      services.Adverts().manner = Fine;
      ASSERT_TRUE(game.RunUntil([] { return AdmobManager::Instance().IsRewardedVideoLoaded(); }, 60));
      // Read before the place opens, so that anything gained by opening it would show in the
      // difference as well.
      const int before = place.won();
      place.open();
      game.Run(2.5);
      if (place.tab) Tap(Screens().GetLastLayerForTopbar()->Owner().FindChild(place.tab)), game.Run(1.5);
      const Ref<SceneObject> button = FindButton();
      ASSERT_TRUE(button);
      // One picture for each place is enough, so only the first manner keeps one.
      if (manner == Fine) game.Keep(place.name);
      services.Adverts().manner = manner;
      Tap(button);
      Watch();
      // Leaves time for rewards that come after the advert has closed.
      game.Run(12);
      // A late reward, one that comes last and one that comes twice all pay. Twice still has to
      // give 1, not 2; the three other manners give 0.
      const bool isPaid = manner == Fine || manner == Late || manner == RewardsLast || manner == RewardsTwice;
      EXPECT_EQ(place.won() - before, isPaid ? 1 : 0);
      // Whatever the advert did, time must run at its normal speed again afterwards.
      EXPECT_EQ(Time::Scale(), 1);
      CloseAll();
      game.Run(5);
    }
}

TEST_F(AdvertsEverywhere, WhoFellWaitsWhileOnePlays) {
  // The hero falls first and the advert begins half a second later, so it runs over the time in
  // which he waits for a decision.
  Fall();
  game.Run(0.5);
  ASSERT_TRUE(AdService::TryShowRewarded("test", {}));
  game.Run(60);
  // A whole minute has passed, and he must still be dead: nothing is decided for him while the
  // card is up.
  EXPECT_TRUE(game.Hero().IsDead());
  ASSERT_TRUE(services.Adverts().Card());
  Tap(services.Adverts().Card()->FindChild("Area/Cross"));
  // Once the card is closed, the waiting goes on and he has to be alive again within 30 seconds.
  EXPECT_TRUE(game.RunUntil([] { return !RunningGame::Hero().IsDead(); }, 30));
}
