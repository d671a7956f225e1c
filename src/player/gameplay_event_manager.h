// What happens to the player character in the world, told to screens, effects and game modes, and what they ask of it.
// Changes of accounts and balances are told by GameEvents.
//
//   GameplayEventManager::OnPlayerDeath.Add(this, &Bar::Hide);
#pragma once
#include "combat/hits/damageable.h"
#include "core/game_event.h"
#include "engine/base/math.h"
#include "player/player_character_state.h"

namespace game {

class EnemyBase;
class PlayerInstance;

struct GameplayEventManager {
  // ---- how it is ----
  static inline constinit GameEvent<PlayerCharacterState> OnPlayerStateChanged;
  static inline constinit GameEvent<bool> OnPlayerSleepStateChanged;
  static inline constinit GameEvent<Ref<PlayerInstance>> OnPlayerDeath;  // before its change of state
  static inline constinit GameEvent<Ref<PlayerInstance>> OnPlayerRevive;
  static inline constinit GameEvent<float> OnPlayerMoveSpeedChanged;  // units a second
  static inline constinit GameEvent<bool> OnPlayerEnterABonfire;      // false: it left
  static inline constinit GameEvent<bool> OnAutoFarmModeChanged;      // whether it plays by itself

  // ---- told by nothing in the game itself: for tools that change a character ----
  static inline constinit GameEvent<> OnMainWeaponChanged;
  static inline constinit GameEvent<float> OnPlayerMaxHealthChanged;
  static inline constinit GameEvent<float> OnMoveSpeedChanged;
  static inline constinit GameEvent<float> OnAttackSpeedChanged;
  static inline constinit GameEvent<float> OnPlayerCritChanceChanged;
  static inline constinit GameEvent<float> OnPlayerCritDamagePercentageChanged;
  static inline constinit GameEvent<bool, bool> OnToggleAutoFarmModeTest;

  // ---- what it is asked for after its death ----
  static inline constinit GameEvent<> RevivePlayerOnSpot;
  static inline constinit GameEvent<> SkipRespawnCountdown;
  static inline constinit GameEvent<> RespawnPlayer;

  // ---- blows: damage after armour, whether it was critical, and its kind ----
  static inline constinit GameEvent<Ref<EnemyBase>, float, bool, DamageType> OnEnemyDealDamage;
  static inline constinit GameEvent<Ref<IDamageSource>, float, bool, DamageType, Ref<PlayerInstance>>
      OnPLayerReceiveDamageFromOtherPlayer;                          // attacker, ..., victim
  static inline constinit GameEvent<Vector3> OnGetDisplayDamagePos;  // where the number of the next blow appears
  static inline constinit GameEvent<Ref<IDamageable>, float, bool, DamageType> OnPlayerDealDamage;
  static inline constinit GameEvent<Ref<IDamageable>, float, bool, DamageType, Ref<IDamageSource>>
      OnPlayerDealDamageToPlayer;  // victim, ..., attacker
  static inline constinit GameEvent<Ref<EnemyBase>, Ref<PlayerInstance>> OnEnemyKilledByPlayer;
};

}  // namespace game
