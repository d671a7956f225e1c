/*
 * Turns game events into calls of UpdateProgressByType, so that a quest counter needs no
 * subscriptions of its own for them. CountDeeds registers one handler per event on behalf of the
 * listener; Deeds::Kills stops after the kill events, Deeds::All goes on with the rest. The
 * handlers capture this, so the counter has to live at least as long as the listener.
 */
#include "progression/quests/quest_deeds.h"

#include "core/game_events.h"
#include "kinds/stat_type.h"

namespace game {

constexpr int Any = -1;

void IDeedCounter::CountDeeds(Object* listener, Deeds deeds) {
  using enum QuestType;
  const auto on = [listener]<class... News>(GameEvent<News...>& event, auto deed) {
    event.Add(Handler<News...>{listener, 1, deed});
  };
  // Reports a deed without a map. Events that bring an amount pass it as times, so three eggs
  // opened at once count 3.
  const auto count = [this](QuestType type, int times = 1, int target = Any) {
    UpdateProgressByType(type, target, Any, times);
  };

  // The only event that reports both a region and a map, for quests that ask for a certain place.
  on(GameEvents::OnRegionMonsterKilled,
     [this](int region, int map) { UpdateProgressByType(KillEnemy, region, map, 1); });
  on(GameEvents::OnNormalMonsterKilled, [count](int) { count(KillAnyEnemy); });
  on(GameEvents::OnBossKilled, [count] { count(KillAnyBoss); });
  // Kill events belong above this line, all others below it.
  if (deeds == Deeds::Kills) return;

  on(GameEvents::OnUpgradeSlot, [count](const SlotEquipment&, int levels) { count(UpgradeSlot, levels, 0); });
  on(GameEvents::OnMergeEquipment, [count] { count(Merge, 1, 0); });
  // The amount is ignored and the stat goes along as the target; QuestManager::Advance reads the
  // reached value itself.
  on(GameEvents::OnPlayerRewardStat, [count](StatType stat, float) { count(FarmStat, 1, static_cast<int>(stat)); });
  on(GameEvents::OnFreeShopStatClaimed, [count] { count(BuyFreeShopStat); });
  on(GameEvents::OnChestShopOpened, [count](int chests) { count(OpenChestShop, chests); });
  on(GameEvents::OnTowerPlayed, [count] { count(PlayTower); });
  on(GameEvents::OnPlaytimeMinuteUpdated, [count] { count(PlayTimeMinutes); });
  on(GameEvents::OnPlayPetEvent, [count] { count(PlayPetEvent); });
  on(GameEvents::OnPetEggOpened, [count](int eggs) { count(OpenPetEgg, eggs); });
  on(GameEvents::OnPetUpgraded, [count](int, int) { count(UpgradePet); });
  on(GameEvents::OnDigTreasure, [count](int digs) { count(DigTreasure, digs); });
  on(GameEvents::OnRelicUpgraded, [count](int, int) { count(UpgradeRelic); });
}

}  // namespace game
