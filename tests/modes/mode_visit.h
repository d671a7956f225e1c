// A whole visit to a game mode as a player sees it, in the language and on the phone that the environment names:
//   PICTURES=/tmp LANGUAGE=German HEIGHT=960 build/test_modes --gtest_filter=TowerVisit.*
#pragma once
#include "core/game_events.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "player/health/player_health.h"
#include "tests/support/finger.h"
#include "tests/support/play_test.h"
#include "ui/layer_manager.h"
#include "ui/localization.h"

namespace game {

struct ModeVisit : PlayTest {
  template <class Change>
  explicit ModeVisit(Change change) {
    if (const char* const height = std::getenv("HEIGHT")) {
      Window::Close();
      Window::Open({.width = 540, .height = std::stoi(height), .shown = false});
    }
    game.PlayAs(1, [&](PlayerData& player) {
      player.MapStage = 3;
      for (int lesson = 1; lesson <= static_cast<int>(TutorialType::TutArena); ++lesson)
        player.TutorialProgresses.push_back(
            TutorialProgressData{.TutorialType = static_cast<TutorialType>(lesson), .State = TutorialState::Completed});
      change(player);
    });
    if (const char* const language = std::getenv("LANGUAGE")) {
      Localization::SetCurrentLanguage(language);
      GameEvents::OnLanguageChanged.Invoke(std::string(language));
    }
  }

  // Of the HUD.
  static Ref<SceneObject> Part(std::string_view path) {
    return LayerManager::Instance()->GetLayer(LayerType::HUD)->Owner().FindChild(path);
  }
  void Touch(std::string_view path, Finger::Place place = Finger::Place::current()) {
    game.Run(3);
    Tap(Part(path), place);
    game.Frame();
  }
  // He is seen to fall before anything covers him.
  void FallBefore(std::string_view endScreen) {
    RunningGame::Hero().Health->EndInvincibility();
    RunningGame::Hero().Health->ObjectTakeDamage(1e9f, Ref<IDamageSource>());
    game.Run(0.7);
    EXPECT_FALSE(Part(endScreen)->IsActive());
    game.Run(0.4);
    EXPECT_TRUE(Part(endScreen)->IsActive());
  }
  // Each enemy falls as it comes.
  template <class Condition>
  bool FightUntil(Condition condition) {
    return game.RunUntil(
        [&] {
          if (const auto enemy = EnemyRegistry::GetNearestEnemy(RunningGame::Hero().Position()))
            enemy->ObjectTakeDamage(1e9f, Ref<IDamageSource>());
          return condition();
        },
        180);
  }
};

}  // namespace game
