// The whole game on a device of its own, from its first scene on, as a player has it. Without a network until a caller
// gives it one.
//
//   RunningGame game;
//   game.PlayAs(1);                                   // a player who has chosen a character; the hero stands in the world
//   game.PlayAs(4, [](PlayerData& player) { player.MapStage = 3; });
//   game.Start();                                     // or from a cold start, with all the questions
//   game.Walk("Up", [&] { return game.Hero().Position().z > 8; }, 6);
//   game.Keep("village");                             // a picture, when PICTURES names a folder for them
//
// A test begins with `PlayTest` (play_test.h), and touches with finger.h.
#pragma once
#include <array>
#include <cstdlib>
#include <stdexcept>
#include <string>

#include "config/config_holder.h"
#include "engine/content/scenes.h"
#include "engine/picture/sprite.h"
#include "engine/picture/window.h"
#include "engine/space/navigation.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "tests/support/stepped_game.h"
#include "world/ground.h"

namespace game {

class RunningGame : public SteppedGame {
 public:
  // Pictures are called "ALBUM NAME.png".
  explicit RunningGame(std::string album = "game") : album_(std::move(album)) {
    Phone().isOnline = false;
    if (TakesPictures()) Window::Open({.width = 540, .height = 1170, .shown = false});
    Loop::SetDrawing(false);
  }
  ~RunningGame() {
    Kill();
    Loop::SetDrawing(true);
    Window::Close();
  }

  void Start() {
    Loop::SetDrawing(false);
    Scenes::Load("S_Loading");
  }
  static bool IsInWorld() { return PlayerInstance::Instance() && !Scene::Find("S_Loading"); }
  void EnterWorld() {
    if (!RunUntil(&IsInWorld, 20)) throw std::runtime_error("the game does not begin");
  }
  void PlayAs(int character) {
    PlayAs(character, [](PlayerData&) {});
  }
  template <class Change>
  void PlayAs(int character, Change change) {
    const Ref<SceneObject> config = SceneObject::Make("Config");
    config->Add<ConfigHolder>();  // a new player's first stats are there
    DataManager::InitData();
    DataManager::PlayerData->SelectedCharacterId = character;
    change(*DataManager::PlayerData);
    DataManager::SaveData();
    Run(1);
    Quit();
    Start();
    EnterWorld();
  }

  // ---- in the world ----

  static PlayerInstance& Hero() { return *PlayerInstance::Instance(); }
  // Onto the ground there, or into the air where no map is yet.
  static void GoTo(Vector3 place) {
    if (const auto ground = Ground::Below(place)) place.y = ground->HeightAt(place);
    Hero().MovementController->TeleportTo(Navigation::Nearest(place, 5).value_or(place));
  }
  // Holds a key until it is so; false when it never is.
  template <class Condition>
  bool Walk(const char* key, Condition condition, double seconds) {
    Window::KeyChanged()({.key = key, .pressed = true});
    const bool arrived = RunUntil(condition, seconds);
    Window::KeyChanged()({.key = key, .pressed = false});
    return arrived;
  }

  // Holds the keys that lead this way, until the next call; none for no way.
  void Steer(Vector3 way) {
    constexpr std::array Keys{"Up", "Down", "Left", "Right"};
    constexpr float Aside = 0.38f;  // eight directions
    way = way.Flat().Normalized();
    const std::array wanted{way.z > Aside, way.z < -Aside, way.x<-Aside, way.x> Aside};
    for (size_t i = 0; i < Keys.size(); ++i)
      if (std::exchange(held_[i], wanted[i]) != wanted[i]) Window::KeyChanged()({.key = Keys[i], .pressed = wanted[i]});
  }

  // ---- pictures ----

  static bool TakesPictures() { return std::getenv("PICTURES") != nullptr; }
  // Without pictures no time passes.
  void Keep(std::string_view name, double secondsBefore = 0) {
    if (!TakesPictures()) return;
    Run(secondsBefore);
    Loop::SetDrawing(true);
    const Sprite::Hurry hurry;
    for (int i = 0; i < 3; ++i) Frame(0);  // what is new on it needs a few frames
    Loop::SetDrawing(false);
    Window::SavePicture(Format("{0}/{1} {2}.png", std::getenv("PICTURES"), album_, name));
  }

 private:
  std::string album_;
  std::array<bool, 4> held_{};
};

}  // namespace game
