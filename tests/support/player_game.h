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
#include "analytics/tracking_service.h"
#include "core/game_event.h"
#include "engine/base/binary.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/server_copy.h"
#include "save/player_json.h"
#include "save/records/map_state_data.h"
#include "server/records/payloads.h"
#include "tests/support/stepped_game.h"
#include "tests/support/test_config.h"

namespace game {

class PlayerGame : public SteppedGame {
 public:
  enum class Ending { Quit, Killed };

  explicit PlayerGame(std::string config = "{}", int64_t utcSeconds = 1'767'225'600)  // 2026-01-01 00:00
      : SteppedGame(utcSeconds), config_(std::move(config)) {
    Begin();
  }

  void Restart(Ending ending = Ending::Quit) {
    if (ending == Ending::Quit)
      Quit();
    else
      Kill();
    Begin();
  }
  // Steps the game, and gives writes in the background the time that they need.
  void Run(double seconds) {
    RunUntil([] { return false; }, seconds);
  }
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

  int Writes() const { return *writes_; }        // of the player's record on this device
  std::vector<Saved<game::PlayerData>> Sent() {  // the records that the server was sent since this was last asked
    std::vector<Saved<game::PlayerData>> records;
    for (const HttpRequest& request : Servers().TakeRequests()) {
      if (request.address.ends_with("/save"))
        records.push_back(PlayerFromJson(FromBinary<PayloadData>(request.body)->Json));
      if (request.address.ends_with("external-save"))
        records.push_back(PlayerFromJson(FromBinary<ExternalSavePayload>(request.body)->Json));
    }
    return records;
  }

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

  void Begin() {
    Deployment::Set("GameServer", "https://game.server/");
    MakeConfig(config_);
    TrackingService::AddProvider(std::make_shared<Notes>(tracked));
    DataManager::InitData();
    ServerCopy::Settle();
    if (knowsTime) DataManager::ApplyServerTimeSnapshot(Clock::UtcSeconds());
    Disk().onChange = [writes = writes_](std::string_view change, const std::string& name) {
      if (change == "replace" && name == "playerData.dat") ++*writes;
    };
  }

  struct Notes : ITrackingProvider {
    explicit Notes(std::vector<std::string>& l) : lines(l) {}
    std::vector<std::string>& lines;
    void TrackEventWithoutParam(const std::string& eventName) override { lines.push_back(eventName); }
    void SetUserProperty(const std::string& name, const std::string& value) override {
      lines.push_back(name + " is " + value);
    }
    void TrackUpgradeSlot(int slotId, int level) override { lines.push_back(Format("slot {0} is {1}", slotId, level)); }
    void TrackEarnWeapon(int id, const std::string& source) override {
      lines.push_back(Format("earn weapon {0} by {1}", id, source));
    }
    void TrackEarnArmor(int id, const std::string& source) override {
      lines.push_back(Format("earn armor {0} by {1}", id, source));
    }
    void TrackMergeRarity(bool isAutoMerge, EquipmentType type, const RarityValues& before,
                          const RarityValues& after) override {
      const auto list = [](const RarityValues& values) {  // only what there is
        std::string text;
        for (size_t rarity = 0; rarity < values.size(); ++rarity)
          if (values[rarity] != "0:strike, 0:pierce, 0:slash, 0:magic")
            text += Format(" {0} {1}", NameOf(static_cast<Rarity>(rarity)), values[rarity]);
        return text;
      };
      lines.push_back(
          Format("merge {0} {1},{2} >{3}", isAutoMerge ? "all" : "by hand", NameOf(type), list(before), list(after)));
    }
    void TrackSelectCharacter(const std::string& id, const std::string& name) override {
      lines.push_back(Format("character {0} {1}", id, name));
    }
    void TrackAttributionShowCharacter(const std::string& creative, const std::string& group, int isDefault) override {
      lines.push_back(Format("shown for {0}, {1}: {2}", creative, group, isDefault));
    }
    void TrackEarnVirtualCurrency(const std::string& name, int value, int before, int after,
                                  const std::string& source) override {
      lines.push_back(Format("earn {0} {1}: {2} > {3} by {4}", name, value, before, after, source));
    }
    void TrackSpendVirtualCurrency(const std::string& name, int value, int before, int after,
                                   const std::string& source) override {
      lines.push_back(Format("spend {0} {1}: {2} > {3} by {4}", name, value, before, after, source));
    }
    void TrackStartFeature(const std::string& feature, int id, int remainDay) override {
      lines.push_back(Format("{0} {1} begins: {2} days left", feature, id, remainDay));
    }
    void TrackAutoPlayStart(const std::string&, const std::string& mode, int index, int remaining) override {
      lines.push_back(Format("auto play {0} begins: {1}, {2} s left", index, mode, remaining));
    }
    void TrackAutoPlayEnd(const std::string&, int duration, const std::string& mode, int index, int remaining,
                          const std::string& reason) override {
      lines.push_back(
          Format("auto play {0} ends by {1}: {2}, {3} s, {4} s left", index, reason, mode, duration, remaining));
    }
  };

  std::string config_;
  uintptr_t lastKey_ = 0;
  std::shared_ptr<std::atomic<int>> writes_ = std::make_shared<std::atomic<int>>(0);
};

}  // namespace game
