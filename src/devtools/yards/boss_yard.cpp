/*
 * Lines up the bosses that the configuration and the templates both know and puts one at a time
 * before a hero fitted out for it. OnStarted fills the list, arms an unarmed hero with a sword and
 * picks the first boss; after that the keys, the callable methods and a search by name all end in
 * the numbered Choose. That one replaces the old boss, sets the hero's stats from the new one's
 * data and passes this yard to the boss as its spawner. While the hero is led, each update also
 * steers it towards the boss.
 */
#include "devtools/yards/boss_yard.h"

#include <algorithm>

#include "combat/records/weapon_runtime_data.h"
#include "combat/stats/character_stats.h"
#include "config/config_holder.h"
#include "enemies/enemy_base.h"
#include "engine/base/register.h"
#include "engine/content/templates.h"
#include "engine/screen/input.h"
#include "engine/screen/text.h"
#include "engine/space/collider.h"
#include "player/health/player_health.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"

COMPONENT(game::BossYard)

namespace game {

void BossYard::OnStarted() {
  for (const EnemyPoolConfig& row : Config().EnemyMappingGameMode->EnemyPrefabMappings)
    if (Config().GetConfig(row.enemyId)->EnemyType >= EnemyType::MiniBoss && Templates::Exists(row.prefab.text))
      bosses_.push_back(row);
  // The loadout is looked at again for each sword, so once one is on, the later ones are passed
  // over, and a hero who came armed keeps what it has.
  for (const WeaponConfig& sword : Config().GetWeaponConfigs())
    if (const WeaponDefinition* const definition = Config().GetWeaponDefinition(sword.Id);
        definition && sword.WeaponType == WeaponType::Sword && hero->Loadout->EquippedWeapons().empty()) {
      const auto weapon = std::make_shared<WeaponRuntimeData>();
      weapon->SetData(sword, *definition, 1);
      hero->Loadout->EquipWeaponToLoadout(weapon, WeaponMountMode::MainEquipped, {});
    }
  Choose(0);
}

bool BossYard::Choose(std::string_view name) {
  // The end of the path is enough: "king_slime" finds a template whose path ends so. The first
  // match in list order wins, and when there is none the present boss stays.
  const auto found =
      std::ranges::find_if(bosses_, [&](const EnemyPoolConfig& row) { return row.prefab.text.ends_with(name); });
  if (found == bosses_.end()) return false;
  Choose(static_cast<size_t>(found - bosses_.begin()));
  return true;
}

void BossYard::Choose(size_t number) {
  if (bosses_.empty()) return;
  // Wraps at both ends. With 3 bosses, Next from 2 gives 3 % 3 = 0, and Previous from 0 gives (0 +
  // 3 - 1) % 3 = 2; adding the size first keeps the unsigned number from falling below zero.
  chosen_ = number % bosses_.size();
  const EnemyPoolConfig& row = bosses_[chosen_];
  const EnemyData& data = *Config().GetConfig(row.enemyId);
  // The whole object goes, not just the component. This also clears away a boss that DespawnEnemy
  // has merely switched off.
  if (boss_) Destroy(Ref<SceneObject>(boss_->Owner()));
  Equip(data);
  boss_ = Instantiate(Templates::Get<EnemyBase>(row.prefab.text), bossPlace->Position(), bossPlace->Rotation());
  boss_->PrepareForSpawn(Ref<BossYard>(this), bossPlace->Position(), bossPlace->Rotation());
  boss_->InitData(&data,
                  {{.RewardType = RewardType::Gem, .Quantity = 40}, {.RewardType = RewardType::Chest, .Quantity = 1}});
  // Shows what follows the last slash. Without a slash rfind gives npos, and npos + 1 is 0, so the
  // whole text is shown.
  if (label) label->SetText(row.prefab.text.substr(row.prefab.text.rfind('/') + 1));
}

// So that the fight takes about as long as in the world, and can be lost.
void BossYard::Equip(const EnemyData& boss) {
  constexpr float Seconds = 40, BlowsASecond = 1.4f, BlowsToBear = 14;
  // 40 seconds at 1.4 blows are 56 blows: a boss with 5600 health gives the hero an attack of 100
  // of each kind. In the same way a boss with an attack of 50 gives the hero 50 * 14 = 700 health.
  const float blow = boss.GetBaseStat(StatType::MaxHealth) / (Seconds * BlowsASecond);
  for (const StatType stat :
       {StatType::StrikeAttack, StatType::SlashAttack, StatType::PierceAttack, StatType::MagicAttack})
    hero->Stats->SetBaseValue(stat, blow);
  hero->Stats->SetBaseValue(StatType::MaxHealth, boss.GetBaseStat(StatType::Attack) * BlowsToBear);
  hero->Health->ResetHealth();
  hero->ChangeState(PlayerCharacterState::Active);
  hero->MovementController->TeleportTo(heroPlace->Position(), heroPlace->Rotation());
}

// The object stays, inactive, and boss_ still points to it until the next Choose destroys it.
void BossYard::DespawnEnemy(Ref<EnemyBase> enemy) {
  if (enemy) enemy->Owner().SetActive(false);
}

void BossYard::OnUpdate() {
  constexpr std::pair<const char*, void (BossYard::*)()> Keys[] = {
      {"1", &BossYard::Previous}, {"2", &BossYard::Next}, {"3", &BossYard::Again}, {"4", &BossYard::PlayByItself}};
  for (const auto& [key, act] : Keys)
    if (Input::WasPressed(key)) (this->*act)();
  if (isHeroLed_) Lead();
}

// Up to its feet: the hero strikes by itself.
void BossYard::Lead() {
  constexpr float Near = 1.3f;
  // With no living boss the way is zero, which is never longer than the reach, so the hero is told
  // to stand still.
  const Vector3 way = boss_ && !boss_->IsDead() ? (boss_->Position() - hero->Position()).Flat() : Vector3();
  const auto collider = boss_ ? boss_->Get<CapsuleCollider>() : nullptr;
  // The radius grows with the boss's scale: 0.5 at scale 3 makes the hero stop 1.3 + 1.5 = 2.8
  // from its centre.
  const float reach = Near + (collider ? collider->Radius() * collider->Owner().Scale().x : 0);
  hero->MovementController->SetExternalInputPreference(true);
  hero->MovementController->ApplyExternalMoveDirection(way.Length() > reach ? way.Normalized() : Vector3());
}

}  // namespace game
