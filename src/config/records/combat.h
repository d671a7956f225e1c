// The global numbers of fights, and what a run of the boss raid can add to the player.
#pragma once
#include <string>
#include <vector>

#include "config/records/equipment_kinds.h"
#include "config/records/stat_bonus.h"

namespace game {

// Teleport tickets for gems. A limit of 0 or less is none.
struct TeleportConfig {
  bool CanBuyTeleportWithGem = true;
  int GemCostPerTeleport = 5;
  int MaxDailyPurchases = 0;
  int MaxDailyPurchasesX5 = 0;
  int MaxDailyPurchasesX10 = 0;
  float PurchasesX10Sale = 0;  // the share taken off ten tickets
  DESCRIBE(TeleportConfig, CanBuyTeleportWithGem, GemCostPerTeleport, MaxDailyPurchases, MaxDailyPurchasesX5,
           MaxDailyPurchasesX10, PurchasesX10Sale)
};

struct CombatGlobalAttribute {
  float K = 0;  // the player's armour constant on the first map: armour / (armour + K) of a hit is absorbed
  float A = 0;  // what a slot level adds to damage and defence, on top of its ratio
  float MoveSpeedK = 0, MoveSpeedC = 0;
  float BaseMoveSpeed = 0;
  float ShopStatA = 2, ShopStatK = 0.5f, ShopStatC = 1.5f;  // how stat offers grow with the map
  float ShopUpgradeScrollMultiplier = 0.5f;
  float EnemyHealCooldownAfterLosingTarget = 1;  // seconds
  game::TeleportConfig TeleportConfig;
  int DailyAutoPlaySeconds = 18000;
  float CombatPowerC = 1;
  DESCRIBE(CombatGlobalAttribute, K, A, MoveSpeedK, MoveSpeedC, BaseMoveSpeed, ShopStatA, ShopStatK, ShopStatC,
           ShopUpgradeScrollMultiplier, EnemyHealCooldownAfterLosingTarget, TeleportConfig, DailyAutoPlaySeconds,
           CombatPowerC)
};

struct PlayerRespawnConfig {
  float delayRespawn = 5;  // seconds
  int gemCostForRevive = 50;
  bool enableSkipButton = true;
  float skipButtonDelay = 2;
  DESCRIBE(PlayerRespawnConfig, delayRespawn, gemCostForRevive, enableSkipButton, skipButtonDelay)
};

enum class BuffType { StatBuff = 0, InstantHeal = 1, HealOverTime = 2 };
DESCRIBE_ENUM(BuffType, StatBuff, InstantHeal, HealOverTime)

struct BuffConfig {
  std::string BuffName;
  int Id = 0;
  BuffType Type{};
  game::Rarity Rarity{};
  std::string BuffDescription;
  float Duration = -1;  // seconds; 0 or less: for good
  std::vector<EquipmentStatBonus> StatsBonus;
  float HealAmount = 0;  // PercentAdd: a share of the maximum health
  StatModifierType HealType{};
  float HealPerSecond = 0;
  StatModifierType HealOverTimeType{};
  float HealDuration = 0;
  DESCRIBE(BuffConfig, BuffName, Id, Type, Rarity, BuffDescription, Duration, StatsBonus, HealAmount, HealType,
           HealPerSecond, HealOverTimeType, HealDuration)
};

}  // namespace game
