// Pets beside a hero, as a player has them. Films of them:
//   PICTURES=/tmp build/test_collection --gtest_filter=PetsInWorld.*
#include <sstream>
#include "collection/pets/pet_combat_controller.h"
#include "collection/pets/pet_controller.h"
#include "enemies/enemy_base.h"
#include "engine/content/templates.h"
#include "player/auto_play/player_idle_farm_controller.h"
#include "player/gameplay_event_manager.h"
#include "save/records/pet_save_data.h"
#include "tests/support/play_test.h"

namespace game {
namespace {

struct Counter : Object {
  int bites = 0;
  double petDamage = 0, heroDamage = 0;
  void Heard(Ref<IDamageable>, float damage, bool, DamageType) {
    if (damage < 50)
      ++bites, petDamage += damage;
    else
      heroDamage += damage;
  }
};

struct PetsInWorld : PlayTest {
  PetsInWorld() {
    game.PlayAs(1, [](PlayerData& player) {
      const char* who = std::getenv("PETS");
      std::istringstream ids(who ? who : "2 6 7");
      int slot = 0;
      for (int id; ids >> id;) {
        player.PetSaveData->OwnPets.push_back(PetData{.PetID = id, .Level = 1});
        player.PetSaveData->PetSlots.push_back(PetSlotData{.SlotID = ++slot, .PetID = id});
      }
    });
    game.Run(2);
  }
  static Ref<PetController> Pet() { return FindFirst<PetController>(); }
};

TEST_F(PetsInWorld, Film) {
  ASSERT_TRUE(Pet());
  game.Hero().IdleFarmController->StartFarming();
  Counter heard;
  Counter* const counter = &heard;
  GameplayEventManager::OnPlayerDealDamage.Add(counter, &Counter::Heard);
  int picture = 0, begun = 0, finished = 0;
  int flips = 0;
  std::array<Ref<EnemyBase>, 3> targets;
  int states[5] = {};
  std::array<std::pair<bool, double>, 3> was;
  for (int i = 0; i < 6000; ++i) {
    game.Frame();
    int n = 0;
    for (const auto& pet : FindAll<PetController>()) {
      auto& [attacks, since] = was[n++];
      ++states[static_cast<int>(pet->CurrentState())];
      if (pet->CombatController()->IsAttacking() != attacks) {
        attacks = !attacks;
        if (attacks)
          ++begun, since = Time::Now();
        else if (Time::Now() - since > 0.5)
          ++finished;
      }
      targets[n - 1] = pet->CombatController()->CurrentTarget();
    }
    if (i > 1500 && i % 12 == 0 && picture < 48) game.Keep(Format("{0:D2}", picture++));
  }
  printf("flips %d begun %d long %d bites %d damage %.0f of %.0f; states %d %d %d %d\n", flips, begun, finished,
         counter->bites, counter->petDamage, counter->heroDamage, states[0], states[1], states[2], states[3]);
}

}  // namespace
}  // namespace game
