// Pets beside a hero, as a player has them: a cat, a bear and an owl. A film of them in a fight:
//   PICTURES=/tmp PETS="3 4 8" build/test_collection --gtest_filter=PetsInWorld.Film
#include <sstream>

#include "collection/pets/pet_controller.h"
#include "engine/picture/renderer.h"
#include "player/auto_play/player_idle_farm_controller.h"
#include "player/health/player_health.h"
#include "playerdata/data_manager_teleports.h"
#include "save/records/pet_save_data.h"
#include "tests/support/play_test.h"
#include "world/teleports/teleport_manager.h"

namespace game {
namespace {

// Follows three pets through a running game and checks that they are visible and near their hero
// after teleports, a death and long automatic play. The pets come from the save record, which the
// fixture fills from the PETS variable or from a default. AllAreThere is the common measure, and
// it wants exactly three pets, so another number of IDs suits just the film.
struct PetsInWorld : PlayTest {
  PetsInWorld() {
    game.PlayAs(1, [](PlayerData& player) {
      player.MapStage = 3;
      const char* const chosen = std::getenv("PETS");
      std::istringstream ids(chosen ? chosen : "2 6 7");
      // Reads IDs until the text ends or something isn't a number. "2 6 7" fills slots 1, 2 and 3
      // in this order.
      for (int id, slot = 1; ids >> id; ++slot) {
        player.PetSaveData->OwnPets.push_back(PetData{.PetID = id, .Level = 1});
        player.PetSaveData->PetSlots.push_back(PetSlotData{.SlotID = slot, .PetID = id});
      }
    });
    game.Run(2);
  }
  // Being near isn't enough: a pet still fading in, or one on another height, is not there yet. It
  // is static so that RunUntil can take it as its condition.
  static bool AllAreThere() {
    const auto pets = FindAll<PetController>();
    return pets.size() == 3 && std::ranges::all_of(pets, [](const auto& pet) {
             const bool isSeen = pet->template GetInChildren<MeshRenderer>()->GetLook().color.a == 1;
             return isSeen && pet->GetDistanceToPlayer() < 7 &&
                    std::abs(pet->Position().y - RunningGame::Hero().Position().y) < 1;
           });
  }
};

TEST_F(PetsInWorld, ComeAlongWhereverTheirHeroGoes) {
  EXPECT_TRUE(AllAreThere());
  for (const int biome : {3, 1}) {
    DataManager::ActivateTeleportBiome(biome);
    // The land is made ready before the jump.
    Task<bool> journey = TeleportManager::Instance()->Prepare(biome);
    game.RunUntil([&] { return journey.IsDone(); }, 20);
    const Vector3 before = game.Hero().Position();
    TeleportManager::Instance()->TeleportTo(biome);
    // Makes sure of a real jump, which no pet could follow by walking within the 3 seconds below.
    ASSERT_GT(Distance(game.Hero().Position(), before), 50);
    EXPECT_TRUE(game.RunUntil(&AllAreThere, 3)) << biome;
  }
  game.GoTo(game.Hero().Position() + Vector3{0, 0, 60});
  game.Run(1);
  game.Hero().Health->ObjectTakeDamage(1e6f, {});
  ASSERT_TRUE(game.Hero().IsDead());
  ASSERT_TRUE(game.RunUntil([&] { return game.Hero().IsActive(); }, 60));
  EXPECT_TRUE(game.RunUntil(&AllAreThere, 3));
}

TEST_F(PetsInWorld, KeepUpWithAutoPlay) {
  game.Hero().IdleFarmController->StartFarming();
  int lost = 0;
  // Looks once a second and adds one whenever a pet is missing. Two such seconds in 120 are
  // allowed.
  for (int second = 0; second < 120; ++second) game.Run(1), lost += !AllAreThere();
  EXPECT_LE(lost, 2);
}

TEST_F(PetsInWorld, Film) {
  if (!game.TakesPictures()) GTEST_SKIP();
  game.Hero().IdleFarmController->StartFarming();
  game.Run(30);
  // Two digits keep the pictures, 00 to 47, in order by name.
  for (int picture = 0; picture < 48; ++picture) game.Keep(Format("{0:D2}", picture), 0.24);
}

}  // namespace
}  // namespace game
