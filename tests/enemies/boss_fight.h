// A hero and any boss in the yard of ./play --content tests/content --scene Bosses.
#pragma once
#include <gtest/gtest.h>

#include <cstdlib>
#include <cstring>

#include "combat/stats/character_stats.h"
#include "config/config_holder.h"
#include "devtools/yards/boss_yard.h"
#include "enemies/attacks/enemy_hybrid_combat.h"
#include "enemies/enemy_base.h"
#include "enemies/health/enemy_phases_tracker.h"
#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "player/health/player_health.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_animation_handler.h"
#include "player/player_instance.h"
#include "player/weapons/auto_attack/player_auto_attack_controller.h"
#include "tests/support/stepped_game.h"

namespace game {

// Those that it may choose by itself.
inline std::vector<int> AttacksOf(const EnemyHybridCombat& combat) {
  // These are the numbers that FindAttack takes. They are also passed on to LetAlone, so both have
  // to count the attacks in the same order.
  std::vector<int> found;
  for (int i = 0; i < combat.GetAttackCount(); ++i)
    if (!combat.FindAttack(i)->deactivated) found.push_back(i);
  return found;
}
// Leaves one attack on and turns the others off, even if the chosen one was off before. One number
// runs on through melee, projectile and area attacks: with two melee attacks and one projectile
// attack, 2 is the projectile. A number that matches none, such as -1, turns everything off.
inline void LetAlone(EnemyHybridCombat& combat, int attack) {
  int number = 0;
  for (int i = 0; combat.TryGetMeleeAttackDefinition(i); ++i) combat.SetActiveMeleeAttack(i, number++ == attack);
  for (int i = 0; combat.TryGetProjectileAttackDefinition(i); ++i)
    combat.SetActiveProjectileAttack(i, number++ == attack);
  for (int i = 0; combat.TryGetAreaAttackDefinition(i); ++i) combat.SetActiveAoEAttack(i, number++ == attack);
}

// The ground for tests with bosses. yard and hero are empty until Enter has run, so Enter comes
// before Meet, Stand and Walk.
struct Bosses : testing::Test {
  const char* const folder = std::getenv("PICTURES");
  const char* const kinds = std::getenv("KINDS");
  SteppedGame game;
  Ref<BossYard> yard;
  Ref<PlayerInstance> hero;

  void Enter() {
    ContentFiles::SetFolders({"content", "tests/content"});
    // Drawing and content folders are set for the whole program, not for this object. The
    // destructor puts both back, or later tests would run with them.
    Loop::SetDrawing(false);
    Scenes::Load("Bosses");
    // An ASSERT needs a function that returns void, and it ends only this one. Callers therefore
    // wrap Enter in ASSERT_NO_FATAL_FAILURE.
    ASSERT_TRUE(game.RunUntil([] { return PlayerInstance::Instance() != nullptr; }));
    game.Run(0.1);
    yard = FindFirst<BossYard>();
    hero = PlayerInstance::Instance();
    hero->AnimationHandler->EnableSleep(false);
  }
  ~Bosses() override {
    Loop::SetDrawing(true);
    ContentFiles::SetFolders({"content"});
  }
  std::vector<std::string> Names() const {
    std::vector<std::string> names;
    for (const EnemyPoolConfig& row : yard->Bosses()) {
      // Keeps what follows the last slash. Without a slash rfind gives npos, and adding 1 wraps
      // round to 0, so the whole text is the name.
      const std::string name = row.prefab.text.substr(row.prefab.text.rfind('/') + 1);
      // The name is looked up as a piece of the KINDS text, so any separator will do. Without
      // KINDS each boss counts.
      if (!kinds || std::strstr(kinds, name.c_str())) names.push_back(name);
    }
    return names;
  }
  // In this phase of its fight; none when it has no such phase.
  Ref<EnemyBase> Meet(const std::string& name, int phase = 1) {
    yard->Choose(name);
    const auto phases = yard->Boss()->Get<EnemyPhasesTracker>();
    // One step is taken whatever later phase is asked for, and the line below compares where it
    // led. Loops that count phases upwards end at the null this gives.
    if (phases && phase > 1) phases->ToNextPhase();
    return phase == 1 || (phases && phases->CurrentPhase == phase) ? yard->Boss() : nullptr;
  }
  // Until it begins this attack, whatever else it would like to do.
  bool Await(const Ref<EnemyBase>& boss, int attack) {
    const auto combat = boss->combatHandler.As<EnemyHybridCombat>();
    // LetAlone is repeated at each check, in case the boss switches its attacks itself. The comma
    // passes on only whether it is attacking.
    return game.RunUntil([&] { return LetAlone(*combat, attack), combat->IsPerformingAttack(); }, 10);
  }
  void Stand(Vector3 place) { hero->MovementController->TeleportTo(place); }
  void Walk(Vector3 way) {  // from now on
    // An empty way hands the control back, so Walk({}) ends a walk.
    hero->MovementController->SetExternalInputPreference(way != Vector3{});
    hero->MovementController->ApplyExternalMoveDirection(way);
  }
};

// What one boss alone does.
struct BossMoves : Bosses {
  // One that only does what it is told to.
  Ref<EnemyBase> MeetTame(const std::string& name, int phase = 1) {
    // The phase must exist, as the result is used without a check for null.
    const auto boss = Meet(name, phase);
    hero->Stats->SetBaseValue(StatType::MaxHealth, 1e7f);
    hero->Health->ResetHealth();
    hero->AutoAttackController->SetAutoCombatState(false);  // else he would fall before his last attack
    Stand(boss->Position() + Vector3{0, 0, -9});
    game.Run(1.5);
    LetAlone(*boss->combatHandler.As<EnemyHybridCombat>(), -1);
    // Switching attacks off does not end one that is already running, so it is waited out here.
    game.RunUntil([&] { return !boss->combatHandler->IsPerformingAttack(); }, 12);
    game.Run(0.2);
    return boss;
  }
  // Turns everything off again once the attack runs, so that no second one follows it.
  void Begin(const Ref<EnemyBase>& boss, int attack) {
    ASSERT_TRUE(Await(boss, attack));
    LetAlone(*boss->combatHandler.As<EnemyHybridCombat>(), -1);
  }
  void End(const Ref<EnemyBase>& boss) {
    ASSERT_TRUE(game.RunUntil([&] { return !boss->combatHandler->IsPerformingAttack(); }, 14));
  }
  // Counts only those whose owner is active in the scene; others that merely exist are left out.
  template <class T>
  static int InPlay() {
    int count = 0;
    for (const auto& one : FindAll<T>()) count += one->Owner().IsActiveInScene();
    return count;
  }
  // How many begin to work until it is over.
  template <class T>
  int Seen(const std::function<bool()>& isOver, double most = 14) {
    // Holds who was at work at the last look. It starts empty, so whoever is already at work when
    // Seen is called counts as new.
    std::set<const void*> working;
    int seen = 0;
    game.RunUntil(
        [&] {
          std::set<const void*> now;
          for (const auto& one : FindAll<T>())
            if (one->IsAtWork()) now.insert(&*one);
          // Counts changes from idle to working, so one object that is used twice counts twice.
          // isOver is asked after the count, which includes the last step.
          for (const void* one : now) seen += !working.contains(one);
          working = now;
          return isOver();
        },
        most);
    return seen;
  }
};

}  // namespace game
