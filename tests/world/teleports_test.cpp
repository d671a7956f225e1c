// Portals and the map of all portals.
//   PICTURES=/tmp build/test_world --gtest_filter=Teleports.Pictures      leaves pictures of it; SHAPE=phone: only those
#include "world/teleports/teleport_manager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "config/language_name.h"
#include "core/game_events.h"
#include "core/game_mode.h"
#include "engine/content/templates.h"
#include "engine/picture/window.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "engine/space/collider.h"
#include "player/health/player_health.h"
#include "playerdata/data_manager_teleports.h"
#include "save/records/player_data.h"
#include "tests/support/finger.h"
#include "tests/support/made_object.h"
#include "tests/support/player_game.h"
#include "ui/layer_manager.h"
#include "ui/localization.h"
#include "ui/text_utility.h"
#include "ui/update_manager.h"
#include "world/biomes/biome_manager.h"

using namespace game;

namespace {

struct Teleports : testing::Test {
  Teleports() {
    Window::SetShape({.size = {1080, 2400}});
    SceneObject::Make("updates")->Add<UpdateManager>();
    game.Player().MapStage = 2;
  }
  ~Teleports() override { Window::Close(); }

  Ref<SceneObject> PutPortal(const char* name, float x) {
    const auto portal = Instantiate(Templates::Get(name));
    portal->SetPosition({x, 0, 0});
    return portal;
  }
  // A bare body with a collider on the Player layer. It has no health, so what a portal knows of
  // the player's state must come from elsewhere.
  void MakeVisitor() {
    visitor = SceneObject::Make("visitor");
    visitor->SetLayer(Layers::Number("Player"));
    visitor->Add<SphereCollider>();
    visitor->SetPosition(Away);
  }
  float Charge(const Ref<SceneObject>& portal) { return portal->FindChild("Charge/Fill")->Get<Image>()->FillAmount(); }
  bool IsMapOpen() { return LayerManager::Instance()->IsLayerActive(LayerType::Teleport); }

  static constexpr Vector3 Away{0, 0, -30};
  // Declared first, so the game exists before the manager and the screens are made, and goes after
  // them.
  PlayerGame game;
  Ref<TeleportManager> manager = SceneObject::Make("teleports")->Add<TeleportManager>();
  Ref<SceneObject> screens = Instantiate(Templates::Get("managers/screens"));
  Ref<SceneObject> visitor;
};

}  // namespace

TEST_F(Teleports, APortalOpensForWhoStandsInIt) {
  const auto portal = PutPortal("scenery/portal_dunes", 0), home = PutPortal("scenery/portal_meadow", 20);
  const auto magic = home->FindChild("Magic");
  EXPECT_FALSE(magic->IsActive()) << "the first portal sleeps until the player knows another";
  MakeVisitor();
  // Puts the visitor into the dunes portal and reads the charge while he is still inside, then
  // takes him out and runs 0.1 s so that the portal notices.
  const auto visit = [&](double seconds) {
    visitor->SetPosition({});
    game.Run(seconds);
    const float charge = Charge(portal);
    visitor->SetPosition(Away);
    game.Run(0.1);
    return charge;
  };
  game.Run(5);
  // A portal that is awake would show about 0.2 after 0.4 s, since 1 s gives 0.5 further down.
  EXPECT_EQ(visit(0.4), 0) << "it leaves the player alone at first";
  game.Run(1);
  game.Player().MapStage = 1;
  EXPECT_EQ(visit(1), 0) << "a beginner has nowhere to go";
  game.Player().MapStage = 2;
  // Half after 1 s means full after 2 s. The visits of 2.1 s below are thus long enough to open
  // the map, and a 0 there comes from a refusal, not from a short stay.
  EXPECT_NEAR(visit(1), 0.5f, 0.05f);
  EXPECT_EQ(Charge(portal), 0);
  {
    const auto hero =
        engine::MakeObject(R"({"components": {"PlayerHealth": {}, "PlayerInstance": {"Primary": true}}})");
    // The visitor is unharmed; the dead one is the primary player, a separate object. It is
    // destroyed afterwards, or the later visits would be refused for it too.
    hero->Get<PlayerHealth>()->ObjectTakeDamage(1e9f, nullptr);
    EXPECT_EQ(visit(2.1), 0) << "the dead go nowhere";
    Destroy(hero);
  }
  struct Modes : GameMode {
    using GameMode::SetBusy;
  };
  // The busy state belongs to no object, so it lasts until it is taken back below.
  Modes::SetBusy(true);
  EXPECT_EQ(visit(2.1), 0) << "he is being led into a game mode";
  Modes::SetBusy(false);
  LayerManager::Instance()->ShowSettingLayer();
  EXPECT_EQ(visit(2.1), 0) << "another screen is open";
  LayerManager::Instance()->HideLayer(LayerType::Setting);
  // None of the refused or broken-off visits has made the dunes known.
  EXPECT_FALSE(DataManager::IsTeleportBiomeActivated(2));

  // One full visit does it all: biome 2 becomes known, the meadow portal wakes, the map opens and
  // the manager remembers which portal was used.
  visit(2.1);
  EXPECT_TRUE(DataManager::IsTeleportBiomeActivated(2));
  EXPECT_TRUE(magic->IsActive());
  EXPECT_TRUE(IsMapOpen());
  EXPECT_EQ(manager->CurrentTriggerBiomeID(), 2);
}

// A visitor already inside needn't step out and in again. At 5.5 s the portal still sleeps; at 7 s
// it is half charged, which takes 1 s, so it began near 6 s.
TEST_F(Teleports, WhoIsThereFirstWaitsUntilItReacts) {
  const auto portal = PutPortal("scenery/portal_dunes", 0);
  MakeVisitor();
  game.Run(0.5);
  visitor->SetPosition({});
  game.Run(5);
  EXPECT_EQ(Charge(portal), 0);
  game.Run(1.5);
  EXPECT_NEAR(Charge(portal), 0.5f, 0.05f);
}

TEST_F(Teleports, TheMapLeadsToOpenPortalsOnly) {
  const auto biomes = SceneObject::Make("biomes")->Add<BiomeManager>();
  // The portals stand 20 apart, so the hero's x tells which one he is at.
  PutPortal("scenery/portal_meadow", 0), PutPortal("scenery/portal_dunes", 20);
  const auto hero = engine::MakeObject(R"({"components": {
    "CharacterMover": {}, "PlayerHealth": {}, "CharacterStats": {"_database": "player"}, "PlayerCharacterPureMovementController": {}, "PlayerInstance": {"Primary": true}}})");
  // The map is opened as from biome 1, which is why Meadow answers that the player is there
  // already.
  manager->ActiveTeleportUI(1);
  game.Run(0.5);
  const auto map = LayerManager::Instance()->GetLayer(LayerType::Teleport);
  const auto place = [&](const char* name) { return map->Owner().FindChild(std::string("Panel/Map/") + name); };
  const auto isShown = [&](const char* name) { return place(name)->IsActive(); };
  EXPECT_FALSE(place("Woods")->Get<Button>()->IsInteractable());
  EXPECT_TRUE(isShown("Woods/Clouds") && !isShown("Dunes/Clouds") && !isShown("Dunes/Portal"));

  // Taps a place and returns what the screen on top then says. The longest text is taken for the
  // message, ahead of shorter labels such as those on buttons. The screen is hidden again so that
  // the next tap meets the map.
  const auto answer = [&](const char* name) {
    Tap(place(name));
    game.Run(0.5);
    const auto top = LayerManager::Instance()->GetLastLayer();
    std::string text;
    for (const auto& label : top->Owner().GetAllInChildren<Text>())
      if (label->GetText().size() > text.size()) text = label->GetText();
    LayerManager::Instance()->HideLayer(top);
    game.Run(0.5);
    return text;
  };
  EXPECT_EQ(answer("Dunes"), TextUtility::GetI2("ui_teleport_unlock"));
  EXPECT_EQ(answer("Meadow"), TextUtility::GetI2("ui_teleport_already"));

  DataManager::ActivateTeleportBiome(2);
  EXPECT_EQ(answer("Dunes"), TextUtility::GetI2Format("ui_teleportconfirm", TextUtility::GetI2("biome_2")));
  // The question was closed again by answer(), so it is asked once more to be confirmed.
  Tap(place("Dunes"));
  game.Run(0.5);
  Tap(LayerManager::Instance()->GetLastLayer()->Owner().FindChild("Panel/Buttons/Yes"));
  // The map stays up during the journey and closes between 2 and 2.6 s after Yes.
  game.Run(2);
  EXPECT_TRUE(IsMapOpen());
  EXPECT_TRUE(manager->IsInCooldown() || map->Owner().FindChild("Journey")->IsActive());
  game.Run(0.6);
  EXPECT_FALSE(IsMapOpen());
  EXPECT_EQ(biomes->CurrentBiomeID(), 2);
  EXPECT_NEAR(hero->Position().x, 20, 3);

  hero->Get<PlayerHealth>()->ObjectTakeDamage(1e9f, nullptr);
  EXPECT_FALSE(manager->TeleportTo(1)) << "the dead stay";
  EXPECT_FALSE(manager->TeleportTo(3)) << "there is no portal";
  EXPECT_NEAR(hero->Position().x, 20, 3);
}

// Checks nothing and is skipped unless PICTURES names a folder. A SHAPE that matches no name in
// the table leaves no pictures.
TEST_F(Teleports, Pictures) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  const char* const only = std::getenv("SHAPE");
  const std::pair<const char*, Vector2Int> shapes[] = {
      {"phone", {1080, 1920}}, {"long", {1080, 2520}}, {"tablet", {1536, 2048}}};
  DataManager::ActivateTeleportBiome(2);
  for (const auto& [shape, size] : shapes) {
    if (only && std::string_view(only) != shape) continue;
    // Each shape gets a hidden window of its own size, so the one before has to go first.
    Window::Close();
    Window::Open({.width = size.x, .height = size.y, .shown = false, .samples = 1});
    for (const std::string_view language :
         {LanguageName::English, LanguageName::German, LanguageName::Arabic, LanguageName::Thai}) {
      Localization::SetCurrentLanguage(language);
      // The screens outlive the change of language, so they are told of it by the event.
      GameEvents::OnLanguageChanged.Invoke(std::string(language));
      manager->ActiveTeleportUI(1);
      // The map gets 0.8 s to open before the picture is taken, and is closed again before the
      // next language.
      game.Run(0.8);
      Window::SavePicture(Format("{0}/teleport-{1}-{2}.png", folder, shape, LanguageName::GetLanguageName(language)));
      LayerManager::Instance()->HideAllLayer();
      game.Run(0.5);
    }
  }
}
