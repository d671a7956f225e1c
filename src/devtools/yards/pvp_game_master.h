// Two teams fight each other by themselves, and come back when they fall:
//   ./play --content tests/content --scene Teams
#pragma once
#include <string>
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

class PlayerInstance;

struct Team {
  std::string teamName;
  std::vector<Ref<PlayerInstance>> players;
  std::vector<Ref<SceneObject>> respawnPoint;  // any of them
  Ref<Text> scoreText;
  int score = 0;  // whom it has struck down
  DESCRIBE(Team, teamName, players, respawnPoint, scoreText, score)
};

class PvPGameMaster final : public Component {
 public:
  void StartGame();  // again: all stand up whole, and the score stays
  void ResetGame();
  void SetupHealthBar();  // in the colours of the teams
  void UpdateUI();
  static void SnapPlayerToPosition(PlayerInstance& player, Vector3 position);

  const Team& Team1() const { return team1; }
  const Team& Team2() const { return team2; }

  void OnCreated() override;
  void OnStarted() override;
  void OnUpdate() override;

 private:
  void Prepare(const Team& team, const Team& others);
  void CountFallen(const Team& team, Team& others);
  Task<> Respawn(Ref<PlayerInstance> fallen, Vector3 place, const Team& others);
  void Stop(const Team& team);

  Team team1, team2;
  Ref<Button> startButton, resetButton;
  float respawnDelay = 3;  // seconds
  Color Team1HPColor{0.3f, 0.6f, 1, 1}, Team2HPColor{1, 0.35f, 0.3f, 1};
  DESCRIBE(PvPGameMaster, team1, team2, startButton, resetButton, respawnDelay, Team1HPColor, Team2HPColor)
  CALLABLE(PvPGameMaster, StartGame, ResetGame, SetupHealthBar)

  bool isRunning_ = false;
  std::vector<Ref<PlayerInstance>> counted_;  // who lie dead, and are counted
};

}  // namespace game
