/*
 * Sets up the game's data for a test, and does so again after each restart. The constructor and
 * Restart both go through Begin, which makes the configuration, attaches the listener for
 * analytics, loads the player's data and starts counting writes to the disk. What was tracked,
 * heard and counted belongs to PlayerGame, so it outlasts a restart. Sent reads the player's
 * records back out of the requests that the scripted server received.
 */
#include "tests/support/player_game.h"

#include "analytics/tracking_service.h"
#include "engine/base/binary.h"
#include "playerdata/data_manager_time.h"
#include "save/player_json.h"
#include "server/records/payloads.h"
#include "server/two_saves/server_copy.h"

namespace game {
namespace {

// Writes each report as a line of text into a list that it doesn't own, so the list must live as
// long as the provider is in use. Taking the lines empties that same list, and the reference stays
// good.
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
      // Leaves out a rarity whose text is exactly these four zeros; any other spelling would be
      // listed. The index is the number of the Rarity.
      for (size_t rarity = 0; rarity < values.size(); ++rarity)
        if (values[rarity] != "0:strike, 0:pierce, 0:slash, 0:magic")
          text += Format(" {0} {1}", NameOf(static_cast<Rarity>(rarity)), values[rarity]);
      return text;
    };
    // Each list brings its own leading space, hence none after the comma and the ">". An empty
    // list leaves nothing there.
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
  void TrackTowerAscensionStageStart(const std::string& from, int floor, int play, int realFloor) override {
    lines.push_back(Format("floor {0} ({1}) from {2}, play {3}", floor, realFloor, from, play));
  }
  void TrackTowerAscensionStageEnd(const std::string&, int floor, int, int, const std::string& result,
                                   const std::string& reason, const std::string& revival, int64_t) override {
    lines.push_back(Format("floor {0}: {1} {2}, revived by {3}", floor, result, reason, revival));
  }
  void TrackBattleStartPvp(const std::string&, const Stats&, int points, int ofOther, const Stats&, bool) override {
    lines.push_back(Format("fight of {0} points against {1}", points, ofOther));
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

}  // namespace

PlayerGame::PlayerGame(std::string config, int64_t utcSeconds) : SteppedGame(utcSeconds), config_(std::move(config)) {
  Begin();
}

// The order counts: the configuration has to be there before InitData, which takes a new player's
// first values from it, and the listener before anything that might report.
void PlayerGame::Begin() {
  Deployment::Set("GameServer", "https://game.server/");
  MakeConfig(config_);
  TrackingService::AddProvider(std::make_shared<Notes>(tracked));
  DataManager::InitData();
  ServerCopy::Settle();
  if (knowsTime) DataManager::ApplyServerTimeSnapshot(Clock::UtcSeconds());
  // The callback holds its own share of the counter, so it can still count if it outlives this
  // object. Only the replacing of the player's file counts, not other changes or other files.
  Disk().onChange = [writes = writes_](std::string_view change, const std::string& name) {
    if (change == "replace" && name == "playerData.dat") ++*writes;
  };
}

void PlayerGame::Restart(Ending ending) {
  if (ending == Ending::Quit)
    Quit();
  else
    Kill();
  Begin();
}

void PlayerGame::Run(double seconds) {
  // A condition that never holds makes RunUntil use up all the seconds.
  RunUntil([] { return false; }, seconds);
}

std::vector<Saved<game::PlayerData>> PlayerGame::Sent() {
  std::vector<Saved<game::PlayerData>> records;
  for (const HttpRequest& request : Servers().TakeRequests()) {
    // The two kinds of save carry different payloads. An address ending in "external-save" doesn't
    // end in "/save", so no request is read twice. Other requests are taken from the list too, and
    // dropped.
    if (request.address.ends_with("/save"))
      records.push_back(PlayerFromJson(FromBinary<PayloadData>(request.body)->Json));
    if (request.address.ends_with("external-save"))
      records.push_back(PlayerFromJson(FromBinary<ExternalSavePayload>(request.body)->Json));
  }
  return records;
}

}  // namespace game
