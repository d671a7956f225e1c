// Whether all weapons are worth having: a pack of enemies hunts a hero, who holds one after the other.
#include <algorithm>
#include <cmath>

#include "combat/records/weapon_runtime_data.h"
#include "config/assets/equipment_assets.h"
#include "config/config_holder.h"
#include "player/gameplay_event_manager.h"
#include "player/player_animation_handler.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "tests/enemies/hunting_ground.h"
#include "tests/support/made_enemy.h"

using namespace game;

namespace {

// Times weapons in the hands of a hero who is made anew for each measurement, so that nothing of
// the last weapon carries over. BringHeroWith has to come before Clear, which spawns a pack
// against whatever hero stands there.
class WeaponsWorth : public HuntingGround {
 protected:
  WeaponsWorth() {
    SceneObject::Make("Run")->Add<ConfigHolder>();
    data.BaseStats = {{StatType::MaxHealth, 300}, {StatType::MoveSpeed, 3}, {StatType::Attack, 0.01f}};
  }

  void BringHeroWith(const WeaponConfig& config, WeaponMountMode mount = WeaponMountMode::MainEquipped) {
    // The former hero goes first, or two of them would share the ground and the hits of both would
    // count.
    if (hero) Destroy(Ref<SceneObject>(hero->Owner()));
    hero = Instantiate(Templates::Get("characters/scarf"))->Get<PlayerInstance>();
    engine.Run(0.1);
    hero->AnimationHandler->EnableSleep(false);
    // Without critical hits, luck has less say in how long a weapon takes.
    hero->Stats->SetBaseValue(StatType::CritChance, 0);
    const auto weapon = std::make_shared<WeaponRuntimeData>();
    weapon->SetData(config, *Config().GetWeaponDefinition(config.Id), 1);
    hero->Loadout->EquipWeaponToLoadout(weapon, mount, {});
  }

  // Seconds until so many that come from one side have fallen.
  double Clear(int enemies) {
    std::vector<Ref<EnemyBase>> pack;
    for (int i = 0; i < enemies; ++i) {
      // The pack stands on an arc, not a full circle: for 8 enemies the angles go from 0 to 2.7 *
      // 7 / 8, about 2.36 radians, and the distances repeat 7, 8, 9. A lone enemy stands straight
      // ahead at (0, 0, 7).
      const float angle = 2.7f * static_cast<float>(i) / static_cast<float>(enemies);
      const float distance = 7 + static_cast<float>(i % 3);
      pack.push_back(Spawn({std::sin(angle) * distance, 0, std::cos(angle) * distance}));
      Strike(pack.back());
    }
    const double start = Time::Now();
    engine.RunUntil([&] { return std::ranges::all_of(pack, [](const auto& enemy) { return enemy->IsDead(); }); }, 60);
    const double seconds = Time::Now() - start;
    // The dead are removed too, so that the next weapon meets only its own pack.
    for (const auto& enemy : pack) Destroy(Ref<SceneObject>(enemy->Owner()));
    return seconds;
  }
};

}  // namespace

TEST_F(WeaponsWorth, ASlowPhoneStrikesAsOften) {
  int hits = 0;
  const std::function<void(Ref<IDamageable>, float, bool, DamageType)> count = [&](auto&&...) { ++hits; };
  GameplayEventManager::OnPlayerDealDamage.Add(static_cast<Object*>(nullptr), count, 1);
  for (const WeaponType type : {WeaponType::Gauntlet, WeaponType::DualBlades, WeaponType::Gun})
    for (const auto mount : {WeaponMountMode::MainEquipped, WeaponMountMode::FloatingEquipped}) {
      const auto hitsAt = [&](int pictures) {  // a second
        BringHeroWith(*std::ranges::find(Config().GetWeaponConfigs(), type, &WeaponConfig::WeaponType), mount);
        hero->Stats->SetBaseValue(StatType::AttackSpeed, 2.5f);
        const auto target = MakeTarget({0, 0, 1.6f});
        hits = 0;
        // The frames add up to 30 seconds at each rate: 360 of 1/12 second, or 1800 of 1/60. So
        // the counts can be compared directly.
        for (int i = 0; i < 30 * pictures; ++i) engine.Frame(1.0 / pictures);
        Destroy(Ref<SceneObject>(target->Owner()));
        return hits;
      };
      const int usual = hitsAt(60);
      // With 100 hits at 60 pictures a second, the slower rates may give 94 to 106.
      for (const int pictures : {12, 30}) EXPECT_NEAR(hitsAt(pictures), usual, 0.06 * usual) << NameOf(type);
    }
}

TEST_F(WeaponsWorth, NoKindIsHalfAsGoodAsTheOthers) {
  for (const int enemies : {1, 8}) {
    std::vector<std::pair<double, std::string>> times;
    for (const WeaponConfig& config : Config().GetWeaponConfigs()) {
      if (config.Rarity != Rarity::Common) continue;
      BringHeroWith(config);
      times.emplace_back(Clear(enemies), NameOf(config.WeaponType));
    }
    // Ties the number of common weapons to the number of kinds less one, so that a weapon missing
    // from the configs can't slip by unmeasured.
    ASSERT_EQ(times.size(), EnumNames(WeaponType{}).size() - 1);
    std::ranges::sort(times);
    // The middle of the sorted times; of an even number it is the later of the two. If it is 10
    // seconds, the fastest must need more than 5 and the slowest less than 20.
    const double usual = times[times.size() / 2].first;
    EXPECT_GT(times.front().first, usual / 2) << times.front().second << " beats " << enemies;
    EXPECT_LT(times.back().first, usual * 2) << times.back().second << " beats " << enemies;
  }
}
