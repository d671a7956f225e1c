/*
 * Checks how a published configuration gets from a server into the running game, onto the device
 * and into later starts. Each test publishes a version number and a packed document, then calls
 * Launch for one run after another on the same simulated device, whose files and preferences last
 * between runs. The name of weapon 7 tells which document is in force: first right after the
 * start, when only built-in and stored records can count, then after the server's answer. The
 * lists of requests, reported problems and user properties show what happened on the way. The last
 * test goes the other way and exports the built-in records.
 */
#include "config/remote_config_manager.h"

#include <gmock/gmock.h>

#include "analytics/tracking_service.h"
#include "config/assets/equipment_assets.h"
#include "config/assets/service_assets.h"
#include "engine/device/files.h"
#include "engine/device/gzip.h"
#include "tests/support/local_server.h"
#include "tests/support/stepped_game.h"
#include "tests/support/test_config.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A document with one weapon, in the shape of the built-in files as well.
std::string Named(const char* name, const char* more = "") {
  // Doubled braces stand for single ones. The extra text goes in front of the weapons, so it must
  // end with a comma unless it is empty.
  return Format(R"({{{1}"WeaponConfigs": [{{"Id": 7, "Name": "{0}", "WeaponType": "Sword",
      "WeaponStat": {{"AttackSpeed": 1, "AttackRange": 2}}}}]}})",
                name, more);
}
// The built-in configuration. Its version 1.2.5 is the folder asked for on the server, and its
// armour has no counterpart in the published documents, which shows what they leave alone.
const std::string Old =
    Named("old", R"("versionDataSO": {"BundleVersion": "1.2.5"}, "ArmorConfigs": [{"Id": 8, "Name": "old"}], )");
const std::string New = Named("new");

std::string Repeated(std::string_view part, int count) {
  std::string all;
  while (count-- > 0) all += part;
  return all;
}

// Writes down the user properties it is told. The list is shared, so a test can hold on to it
// independently of the provider.
struct Properties : ITrackingProvider {
  void TrackEventWithoutParam(const std::string&) override {}
  void SetUserProperty(const std::string& name, const std::string& value) override {
    seen->push_back(name + " " + value);
  }
  std::shared_ptr<std::vector<std::string>> seen = std::make_shared<std::vector<std::string>>();
};

class RemoteConfig : public testing::Test {
 protected:
  // Replaces both files of a build at once. A document without a changed number is normally not
  // fetched again.
  void Publish(int version, std::string document, const std::string& build = "1.2.5") {
    game.Servers().On(build + "/android/GameConfigVersion.txt", {.body = ToJson(VersionManifest{version})});
    game.Servers().On(build + "/android/GameConfigRemote.bytes", {.body = std::move(document)});
  }
  // The next run on the same device. Answers the weapon's name before and after the server's answer.
  std::vector<std::string> Launch(const std::string& builtIn = Old) {
    // The former run ends first. Address, provider and built-in records must be in place before
    // the manager is made, because it uses them from its start.
    game.Quit();
    Deployment::Set("ContentServer", address);
    const auto provider = std::make_shared<Properties>();
    TrackingService::AddProvider(provider);
    properties = provider->seen;
    config = MakeConfig(builtIn);
    SceneObject::Make("remote")->Add<RemoteConfigManager>();
    // No frame has run yet, so this can't come from the server.
    const std::string atOnce = Weapon();
    game.Run(0.1);
    return {atOnce, Weapon()};
  }
  std::string Weapon() const { return config->GetWeaponConfig(7)->Name; }
  std::vector<std::string> TakeFiles() {
    std::vector<std::string> names;
    for (const HttpRequest& request : game.Servers().TakeRequests()) {
      // Each address must carry a time, which differs between runs and is cut off for the
      // comparison. If it is missing, the check fails and the whole address is kept.
      const size_t end = request.address.find("?t=6");
      EXPECT_NE(end, std::string::npos) << request.address;
      names.push_back(request.address.substr(0, end));
    }
    return names;
  }

  SteppedGame game;
  // The blanks are deliberate: the addresses requested must come out without them.
  std::string address = " https://content.test/files ";
  Ref<ConfigHolder> config;
  // Belongs to the latest launch; each one starts a new list.
  std::shared_ptr<std::vector<std::string>> properties;
};

TEST_F(RemoteConfig, IsAppliedStoredAndAppliedAtTheNextStart) {
  EXPECT_THAT(Launch(), ElementsAre("old", "old"));  // no server
  EXPECT_THAT(*properties, IsEmpty());
  // Drops the requests of the launch without a server, so that the next count starts from nothing.
  game.Servers().TakeRequests();

  Publish(3, Gzip(New));
  EXPECT_THAT(Launch(), ElementsAre("old", "new"));
  // A document is laid over the built-in records: the armour it doesn't mention stays.
  EXPECT_EQ(config->GetArmorConfig(8)->Name, "old");
  // Build 1.2.5 loses its dots, and version 3 is filled up to three digits.
  EXPECT_THAT(*properties, ElementsAre("data_version 125-003"));
  EXPECT_THAT(TakeFiles(), ElementsAre("https://content.test/files/1.2.5/android/GameConfigVersion.txt",
                                       "https://content.test/files/1.2.5/android/GameConfigRemote.bytes"));

  // The number is the stored one, so only the small version file is asked for.
  EXPECT_THAT(Launch(), ElementsAre("new", "new"));
  EXPECT_THAT(TakeFiles(), ElementsAre("https://content.test/files/1.2.5/android/GameConfigVersion.txt"));

  Publish(2, Gzip(Named("back")));  // a lower number is a change as well
  EXPECT_THAT(Launch(), ElementsAre("new", "back"));
}

TEST_F(RemoteConfig, BelongsToOneBuild) {
  Publish(3, Gzip(New));
  Launch();
  const std::string updated = Named("newest", R"("versionDataSO": {"BundleVersion": "1.2.6"}, )");
  // The update brings its own records and drops what was stored for 1.2.5. The server has nothing
  // for 1.2.6 yet, so the second name is the built-in one as well.
  EXPECT_THAT(Launch(updated), ElementsAre("newest", "newest"));
  EXPECT_EQ(Preferences::GetText("RemoteConfig_CachedAppVersion"), "1.2.6");
  EXPECT_THAT(Files::List(), testing::Not(testing::Contains("CachedGameConfig.json")));
  Publish(3, Gzip(New), "1.2.6");
  EXPECT_THAT(Launch(updated), ElementsAre("newest", "new"));
}

TEST_F(RemoteConfig, ARefusedDocumentChangesNothing) {
  const std::string good = Gzip(New);
  // Each is wrong in one way, from the packing through the JSON to the values. Some go wrong only
  // after good records, which must not be applied either. The 40 MiB of blanks pack into very
  // little, so the limit has to hold while unpacking.
  const std::vector<std::pair<const char*, std::string>> documents = {
      {"no GZip stream", New},
      {"damaged", good.substr(0, 20) + "????" + good.substr(24)},
      {"cut off", good.substr(0, good.size() - 6)},
      {"no JSON", Gzip("<html>")},
      {"JSON cut off", Gzip(New.substr(0, 40))},
      {"unpacks to too much", Gzip(std::string(40 << 20, ' '))},
      {"very long", std::string(9 << 20, 'x')},
      {"very deep", Gzip(std::string(200'000, '['))},
      {"good records before one of the wrong kind",
       Gzip(R"({"WeaponConfigs": [{"Id": 7, "Name": "new"}], "FeatureFlagConfig": {"isStoreChecking": 5}})")},
      {"a number out of range", Gzip(R"({"WeaponConfigs": [{"Id": 7000000000}]})")},
      {"a list in place of a record", Gzip(R"({"MapConfigData": []})")},
      {"a weapon that never attacks", Gzip(R"({"WeaponConfigs": [{"Id": 7, "Name": "new"}]})")},
      {"half a million empty records", Gzip("{\"EnemyDatas\": [{}" + Repeated(",{}", 500'000) + "]}")},
      {"not UTF-8", Gzip("{\"WeaponConfigs\": [{\"Id\": 7, \"Name\": \"\xFF\xFE\"}]}")},
  };
  int version = 3;
  for (const auto& [name, document] : documents) {
    SCOPED_TRACE(name);
    // A new number each time, because a refused one isn't fetched again and the next document
    // wouldn't be tried.
    Publish(++version, document);
    EXPECT_THAT(Launch(), ElementsAre("old", "old"));
    EXPECT_THAT(*properties, IsEmpty());
    // Taking the problems also empties the list, so each document answers for exactly one.
    EXPECT_EQ(game.TakeProblems().size(), 1u);
    EXPECT_THAT(Files::List(), IsEmpty());
  }
  game.Servers().TakeRequests();
  EXPECT_THAT(Launch(), ElementsAre("old", "old"));
  // The one file is the version number; the document refused last is left on the server.
  EXPECT_THAT(TakeFiles(), testing::SizeIs(1)) << "it is not fetched again";
  Publish(++version, good.substr(0, 20));
  Launch();
  game.TakeProblems();
  // The same number as the damaged one. A stream that can't be unpacked isn't held against its
  // number, unlike an intact one with bad contents.
  Publish(version, good);
  EXPECT_THAT(Launch(), ElementsAre("old", "new")) << "but what was damaged on its way is";
}

// A fight goes on with the weapons that it has looked up.
TEST_F(RemoteConfig, WhatWasHandedOutStaysWhateverComesLater) {
  Launch();
  ASSERT_TRUE(RemoteConfigManager::ApplyRemoteConfig(New));
  const WeaponConfig* const weapon = config->GetWeaponConfig(7);
  EXPECT_TRUE(RemoteConfigManager::ApplyRemoteConfig(R"({"FeatureFlagConfig": {"isStoreChecking": true}})"));
  EXPECT_FALSE(RemoteConfigManager::ApplyRemoteConfig(R"({"MapConfigData": {}})"));
  // Compares the pointers, not the contents: neither a later document nor a refused one may move a
  // record that is in use.
  EXPECT_EQ(config->GetWeaponConfig(7), weapon);
  game.TakeProblems();
}

TEST_F(RemoteConfig, AStoredDocumentThatCannotBeUsedIsReplaced) {
  Publish(3, Gzip(New));
  Launch();
  // Starts with the built-in records, reports once and fetches the document again, although its
  // number hasn't changed.
  Files::Write("CachedGameConfig.json", "{");
  EXPECT_THAT(Launch(), ElementsAre("old", "new"));
  EXPECT_EQ(game.TakeProblems().size(), 1u);
  Files::Write("CachedGameConfig.json", "");
  EXPECT_THAT(Launch(), ElementsAre("old", "new"));

  game.Disk().onChange = [](std::string_view change, const std::string& file) {  // the disk is full
    if (change == "write" && file == "CachedGameConfig.json") throw std::runtime_error("full");
  };
  Publish(4, Gzip(Named("fourth")));
  // Failing to store doesn't keep the document from being used in this run.
  EXPECT_THAT(Launch(), ElementsAre("new", "fourth"));
  EXPECT_THAT(game.TakeProblems(), ElementsAre(testing::HasSubstr("full")));
  game.Disk().onChange = nullptr;
  // Version 4 wasn't stored, so this run still begins with version 3 and fetches the other again.
  // Only the run after it begins with "fourth".
  EXPECT_THAT(Launch(), ElementsAre("new", "fourth"));
  EXPECT_THAT(Launch(), ElementsAre("fourth", "fourth"));
}

TEST_F(RemoteConfig, AfterThreeAccidentsInARowTheGameDoesWithoutThatDocument) {
  Publish(3, Gzip(New));
  EXPECT_THAT(Launch(), ElementsAre("old", "new"));
  // Two short runs, a long one that clears the count, then two short ones: there are never three
  // in a row, so the document stays.
  for (const double seconds : {5, 5, 30, 5, 5}) {  // 30 are long enough to be innocent
    game.Run(seconds);
    game.Kill();
    EXPECT_THAT(Launch(), ElementsAre("new", "new"));
  }
  // The third in a row, right after a launch. From now on the document is left out, though the
  // server still offers it, and the three launches report that once.
  game.Kill();
  for (int run = 0; run < 3; ++run) EXPECT_THAT(Launch(), ElementsAre("old", "old"));
  EXPECT_EQ(game.TakeProblems().size(), 1u);

  Publish(4, Gzip(Named("mended")));
  EXPECT_THAT(Launch(), ElementsAre("old", "mended"));
  // The number that was given up is accepted again once another has come in between.
  Publish(3, Gzip(New));
  EXPECT_THAT(Launch(), ElementsAre("mended", "new")) << "offered anew";
}

// Analytics come up later than the stored balance.
TEST_F(RemoteConfig, TellsALaterProviderOfItsVersion) {
  Publish(3, Gzip(New));
  Launch();
  // With the server's answers gone, the version told below can only come from what is stored.
  game.Servers().Forget();
  Launch();
  const auto late = std::make_shared<Properties>();
  TrackingService::AddProvider(late);
  EXPECT_THAT(*late->seen, ElementsAre("data_version 125-003"));
}

TEST_F(RemoteConfig, ComesFromARealServer) {
  LocalServer server;
  server->Get("/1.2.5/android/GameConfigVersion.txt", [](const httplib::Request&, httplib::Response& response) {
    response.set_content("{\"configVersion\":1}\n", "text/plain");
  });
  server->Get("/1.2.5/android/GameConfigRemote.bytes", [](const httplib::Request&, httplib::Response& response) {
    response.set_content(Gzip(New), "application/octet-stream");
  });
  // Must be set before Launch, which hands it to the game.
  address = server.Address();
  game.UseNetwork();
  Launch();
  // Real answers take real time, so the tenth of a second in Launch may not be enough.
  EXPECT_TRUE(game.RunUntil([&] { return Weapon() == "new"; }));
  // With the server stopped, the next start has to live on the stored document.
  server->stop();
  EXPECT_THAT(Launch(), ElementsAre("new", "new"));
}

// What is published is what the built-in records say.
TEST_F(RemoteConfig, IsExportedFromTheBuiltInRecords) {
  game.Quit();
  const ConfigAssets assets = ConfigAssets::Load();
  EXPECT_TRUE(GameConfigExporter().ExportConfig(assets));
  EXPECT_EQ(Files::Read("GameConfigVersion.txt"), R"({"configVersion":1})");
  const std::string text = Files::Read("GameConfigRemote.json");
  // The packed file unpacks to the very text of the readable one.
  EXPECT_EQ(RemoteConfigManager::Decompress(Files::Read("GameConfigRemote.bytes")), text);

  config = MakeConfig();
  // Replaces only the assets that the holder inherits and leaves the rest of it as made.
  static_cast<ConfigAssets&>(*config) = assets;
  config->EnemyConfig.Remove();
  ASSERT_TRUE(RemoteConfigManager::ApplyRemoteConfig(text));
  EXPECT_EQ(ToJson(config->GetWeaponConfigs()), ToJson(assets.weaponConfigSO->WeaponConfigs));
  EXPECT_TRUE(config->GetConfig(7));

  // Without assets there is nothing to publish: the export answers false and reports one problem.
  EXPECT_FALSE(GameConfigExporter().ExportConfig({}));
  EXPECT_EQ(game.TakeProblems().size(), 1u);
}

}  // namespace
}  // namespace game
