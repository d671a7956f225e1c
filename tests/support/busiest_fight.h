// The most that a phone has to bear: a boss and 29 others around a hero with a weapon in its hands, two that float beside
// it and three pets, and 40 projectiles in the air, on the first map of the running game. Whoever falls leaves something
// and is replaced.
//
//   BusiestFight fight;
//   fight.Step();          // a frame; Frame() runs one too, but nobody is replaced
#pragma once
#include <array>

#include "combat/records/weapon_runtime_data.h"
#include "combat/stats/character_stats.h"
#include "core/pool_extensions.h"
#include "enemies/attacks/enemy_projectile.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_ai.h"
#include "enemies/rewards/reward_drop_manager.h"
#include "enemies/spawning/enemies_monitor.h"
#include "engine/base/random.h"
#include "engine/content/templates.h"
#include "player/health/player_health.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "player/weapons/player_weapon_instance.h"
#include "player/weapons/projectiles/player_projectile.h"
#include "tests/support/running_game.h"

namespace game {

// Builds a fight around the hero and keeps it full: the constructor starts the running game, stops
// the usual arrival of enemies and arms the hero, and each Step refills the places that have
// emptied before it runs a frame. The places are slots in three arrays, empty at first, so the
// first Step brings all 30 enemies and 40 projectiles. Projectiles come from pools, while a fallen
// enemy's object is used again in its own slot. Where things appear is drawn from Random, so two
// runs agree only when it gives the same numbers.
class BusiestFight : public RunningGame {
 public:
  static constexpr int Enemies = 30, Projectiles = 40;

  BusiestFight() : RunningGame("busiest fight") {
    PlayAs(1);
    Deployment::Set("GameServerNeedsNetwork", "yes");
    EnemiesMonitor::Instance()->SetEnabled(false);  // nobody but those that are brought here
    Run(8);                                         // the rest of the map comes
    arrow_ = Templates::Get<PlayerProjectile>("projectiles/arrow");
    spore_ = Templates::Get<EnemyProjectile>("attacks/shots/spore");
    GoTo(Middle);
    Hero().Stats->SetBaseValue(StatType::MaxHealth, 1e6f);
    Float(WeaponType::Bow);
    Float(WeaponType::Javelin);
    int slot = 0;
    for (const int pet : {8, 10, 11}) Hero().Loadout->EquipPet(pet, ++slot);  // the largest
  }

  // Enemies are brought before spores, since ShootBack fires for enemies_[2], which is empty until
  // the first pass. The heal comes first, so that the hero enters the frame restored.
  void Step() {
    Hero().Health->Heal(1e6f);
    for (size_t i = 0; i < enemies_.size(); ++i)
      if (!enemies_[i] || !enemies_[i]->Owner().IsActive()) Bring(enemies_[i], KindOf(i));
    for (auto& arrow : arrows_)
      if (!arrow || !arrow->IsAtWork()) arrow = Shoot();
    for (auto& spore : spores_)
      if (!spore || !spore->IsAtWork()) spore = ShootBack();
    Frame(1 / 60.0);
  }
  void Steps(int frames) {
    for (; frames > 0; --frames) WaitForWorkers(), Step();
  }

 private:
  static constexpr Vector3 Middle{4, 0, -84};
  struct Kind {
    const char* name;
    int number;  // in the configuration
  };
  // Place 0 is the boss; the others take the pack in turn by place % 3: 1 is a sporecap, 2 a
  // tusker, 3 a slime, which makes 10, 10 and 9 of them over 30 places. A place keeps its kind, so
  // the object of a fallen enemy fits its successor.
  static Kind KindOf(size_t place) {
    constexpr std::array Pack{Kind{"enemies/slime", 1}, Kind{"enemies/sporecap", 2}, Kind{"enemies/tusker", 3}};
    return place == 0 ? Kind{"enemies/mudbristle", 7} : Pack[place % Pack.size()];
  }
  // A random level direction, and from 1 to spread units away from where the hero stands at this
  // moment, so the fight follows when the hero moves.
  static Vector3 Near(float spread) {
    const Vector3 way = Quaternion::Euler(0, Random::Between(0.0f, 360.0f), 0) * Vector3::Forward();
    return Hero().Position() + way * Random::Between(1.0f, spread);
  }

  static void Float(WeaponType kind) {
    constexpr int Level = 10;
    for (const WeaponConfig& config : Config().GetWeaponConfigs())
      if (config.WeaponType == kind && config.Rarity == Rarity::Common) {
        const auto weapon = std::make_shared<WeaponRuntimeData>();
        weapon->SetData(config, *Config().GetWeaponDefinition(config.Id), Level);
        Hero().Loadout->EquipWeaponToLoadout(weapon, WeaponMountMode::FloatingEquipped, std::string(NameOf(kind)));
      }
  }

  // Fills an empty slot with a new enemy, or drops rewards where the fallen one lies and brings
  // the same object back. The drop has to come before PrepareForSpawn, which is handed the new
  // place.
  static void Bring(Ref<EnemyBase>& enemy, Kind kind) {
    Vector3 place = Near(8);
    if (const auto ground = Ground::Below(place)) place.y = ground->HeightAt(place);
    if (enemy) {
      RewardDropManager::Instance()->DropRewardsVisualOnly(Pay(), enemy->Position());
    } else {
      enemy = Instantiate(Templates::Get<EnemyBase>(kind.name));
      enemy->enemyAI->detectionRadius = 40, enemy->enemyAI->activeAreaRadius = 0;  // all come
    }
    enemy->Owner().SetActive(true);
    // The nearest point for walking within 5 units, or the place itself when there is none.
    enemy->PrepareForSpawn({}, Navigation::Nearest(place, 5).value_or(place), {});
    enemy->InitData(Config().GetConfig(kind.number), {});
    enemy->SetRegionID(1, 1);
  }

  // The first map must have a spawn region, since front() of an empty list is undefined.
  static const RewardItems& Pay() { return Config().GetMaps().front().SpawnRegions.front().Rewards; }

  Ref<PlayerProjectile> Shoot() const {
    const auto arrow = PoolExtensions::GetFromPool(arrow_, true);
    arrow->Owner().SetPlace(Near(2) + Vector3::Up(), Quaternion::Euler(0, Random::Between(0.0f, 360.0f), 0));
    arrow->Launch({.sourceAttacker = PlayerInstance::Instance(),
                   .sourceWeapon = Hero().Loadout->CurrentMainWeapon->Instance,
                   .projectileRange = 12,
                   .payload = {.BaseDamage = 1},
                   .speed = 12,
                   .lifetime = 5,
                   .pierce = 3,
                   .dealDamageRate = 0.1f});
    return arrow;
  }
  Ref<EnemyProjectile> ShootBack() const {
    const auto spore = PoolExtensions::GetFromPool(spore_, true);
    spore->Owner().SetPlace(Near(8) + Vector3::Up(), {});
    spore->Launch(enemies_[2], Hero().Owner(), {.projectileSpeed = 9, .projectileLifetime = 2.5f});
    return spore;
  }

  Ref<PlayerProjectile> arrow_;  // templates
  Ref<EnemyProjectile> spore_;
  std::array<Ref<EnemyBase>, Enemies> enemies_;
  std::array<Ref<PlayerProjectile>, Projectiles / 2> arrows_;
  std::array<Ref<EnemyProjectile>, Projectiles / 2> spores_;
};

}  // namespace game
