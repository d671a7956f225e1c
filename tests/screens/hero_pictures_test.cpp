// The hero as screens show him, with each kind of weapon in his hands and the next ones beside him:
//   PICTURES=/tmp HERO=0 RARITY=4 build/test_screens --gtest_filter=HeroPictures.*
#include <gtest/gtest.h>

#include <cstdlib>

#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "engine/content/templates.h"
#include "engine/picture/atmosphere.h"
#include "engine/picture/camera.h"
#include "engine/picture/window.h"
#include "save/records/player_data.h"
#include "screens/inventory/handle_character_preview.h"
#include "tests/support/stepped_game.h"

using namespace game;

TEST(HeroPictures, WithEachWeapon) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  const auto setting = [](const char* name, int otherwise) {
    const char* const value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
  };
  constexpr int Kinds = 16, Rarities = 6, Columns = 4;
  const int rarity = setting("RARITY", 4);
  SteppedGame game;
  Window::Open({.width = 1800, .height = 1180, .shown = false});
  SceneObject::Make("config")->Add<ConfigHolder>();
  const auto weaponOf = [&](int kind) {
    // The list is read as runs of six rarities per kind, and kinds wrap around: the last hero's
    // fourth slot asks for kind 18, which becomes 2, so rarity 4 gives entry 2 * 6 + 4 = 16.
    return Config().GetWeaponConfigs()[static_cast<size_t>(kind % Kinds * Rarities + rarity)].Id;
  };
  for (int kind = 0; kind < Kinds; ++kind) {
    PlayerData player{.SelectedCharacterId = setting("HERO", 0)};
    for (int slot = 1; slot < 5; ++slot)
      player.SlotEquipments.push_back(SlotEquipment{
          .EquipmentInsId = Format("{0}", slot), .EquipmentId = weaponOf(kind + slot - 1), .SlotID = slot});
    const Ref<SceneObject> stage = Instantiate(Templates::Get("screens/inventory/hero"));
    // Kind 5 stands in column 1 and row 1, at 5.2, -3.4.
    stage->SetPosition({static_cast<float>(kind % Columns) * 5.2f, static_cast<float>(kind / Columns) * -3.4f, 0});
    Destroy(stage->FindChild("Camera"));
    stage->Get<HandleCharacterPreview>()->LoadPlayerEquipment(player);
  }
  const auto camera = SceneObject::Make("Camera")->Add<Camera>();
  // The columns reach from 0 to 15.6, so 7.8 is their middle.
  camera->Owner().SetPosition({7.8f, -1.5f, -32});
  camera->Owner().LookAt({7.8f, -4.3f, 0});
  camera->fieldOfView = 24;
  camera->background = Background::Color;
  camera->color = {0.56f, 0.8f, 0.92f, 1};
  camera->atmosphere = Atmosphere::Load("studio");
  game.Run(0.6);
  Window::SavePicture(Format("{0}/heroes.png", folder));
  Window::Close();
}
