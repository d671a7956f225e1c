// A game whose player data is there: on a device in memory, with a clock stepped by hand, the configuration that the
// test writes down, and a game server whose answers are scripted. Nothing is sent and saved but what the test does.
//
//   PlayerGame game(R"({"WeaponConfigs": [{"Id": 111}]})");
//   game.Hear(GameEvents::OnGemChange, "gems");
//   DataManager::TryOwnGem(5, "quest");
//   EXPECT_THAT(game.heard, ElementsAre("gems"));
//   EXPECT_THAT(game.tracked, ElementsAre("earn gem 5: 0 > 5 by quest"));
//   DataManager::SaveData();
//   game.Run(1);
//   game.Restart(PlayerGame::Ending::Killed);       // the next run has what was saved
#pragma once
#include "core/game_event.h"
#include "engine/base/format.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"
#include "save/player_json.h"
#include "save/records/player_data.h"
#include "tests/support/stepped_game.h"
#include "tests/support/test_config.h"

namespace game {

class PlayerGame : public SteppedGame {
 public:
  enum class Ending { Quit, Killed };

  explicit PlayerGame(std::string config = "{}", int64_t utcSeconds = 1'767'225'600);  // 2026-01-01 00:00

  void Restart(Ending ending = Ending::Quit);
  // Steps the game, and gives writes in the background the time that they need.
  void Run(double seconds);
  game::PlayerData& Player() { return *DataManager::PlayerData; }

  bool knowsTime = true;  // whether runs begin with the server's time known; holds from the next Restart on

  // Notes the event and its arguments: "chest 3 10".
  std::vector<std::string> heard;
  template <class... Arguments>
  void Hear(GameEvent<Arguments...>& event, std::string name) {
    const std::function<void(Arguments...)> note = [this, name](Arguments... arguments) {
      std::string line = name;
      ((line += ToText(arguments)), ...);
      heard.push_back(line);
    };
    event.Add(static_cast<Object*>(nullptr), note, ++lastKey_);
  }
  std::vector<std::string> TakeHeard() { return std::exchange(heard, {}); }

  std::vector<std::string> tracked;  // reports for analytics
  std::vector<std::string> TakeTracked() { return std::exchange(tracked, {}); }

  int Writes() const { return *writes_; }       // of the player's record on this device
  std::vector<Saved<game::PlayerData>> Sent();  // the records that the server was sent since this was last asked

 private:
  template <class T>
  static std::string ToText(const T& value) {
    if constexpr (std::is_enum_v<T>)
      return " " + std::to_string(static_cast<int>(value));
    else if constexpr (std::is_arithmetic_v<T> || std::is_convertible_v<T, std::string_view>)
      return Format(" {0}", value);
    else
      return "";
  }

  void Begin();

  std::string config_;
  uintptr_t lastKey_ = 0;
  std::shared_ptr<std::atomic<int>> writes_ = std::make_shared<std::atomic<int>>(0);
};

}  // namespace game
