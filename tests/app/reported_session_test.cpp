// What analytics learn of a session, read where they arrive: a server on this machine.
#include <gmock/gmock.h>

#include <map>
#include <set>
#include <sstream>

#include "config/records/enemies.h"
#include "config/records/maps.h"
#include "core/game_config.h"
#include "devserver/analytics_desk.h"
#include "devserver/http_loopback.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "engine/base/json.h"
#include "engine/screen/button.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/health/player_health.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "services/ad_service.h"
#include "tests/support/play_test.h"
#include "tests/support/test_services.h"
#include "ui/layer_manager.h"

using namespace game;

namespace {

// Parameters in their order. With "?": may be left out; with "*": as many as there are.
constexpr const char* Place = "chapter_number biome_number camp_monster_id event_time_utc ";
// These pieces end with a blank so that more names can follow them directly. Currency has none, as
// nothing is added to it.
constexpr const char* Hero =
    "stats_hp stats_hp_regen stats_slash_dmg stats_pierce_dmg stats_strike_dmg stats_magic_dmg stats_move_speed "
    "stats_slash_def stats_pierce_def stats_strike_def stats_magic_def slot_equip_* gem stone_upgrade_slot ";
constexpr const char* Advert =
    "ad_session_id ad_platform ad_source? dsp_name ad_unit_name? network_placement? placement ad_format? ";
constexpr const char* Currency =
    "chapter_number biome_number virtual_currency_name value balance_before balance_after virtual_currency_placement "
    "event_time_utc";

// Maps the name of an event to its agreed parameters. It is built at the first call and kept. The
// test fails on an event that isn't listed, so a new one has to be added here, with its parameters
// in the order in which they are sent.
const std::map<std::string, std::string>& Vocabulary() {
  static const std::map<std::string, std::string> events = {
      {"login", "event_name action"},
      {"start_run", "event_name action"},
      {"playtime_checkpoint_30s",
       std::string(Hero) + "is_touch total_playtime_second camp_id_kill_summary? event_time_utc"},
      {"battle_start", std::string("play_id ") + Place + Hero + "total_playtime_second camp_id_kill_summary?"},
      {"battle_end", std::string("play_id ") + Place + "battle_results " + Hero +
                         "lifetime_battle_count lifetime_monster_killed_count lifetime_user_killed_count "
                         "lifetime_engagement_msec"},
      {"killed_by_normal", std::string(Place) + Hero},
      {"auto_play_start", "auto_session_id chapter_number biome_number auto_mode auto_index remaining_auto_time"},
      {"auto_play_end",
       "auto_session_id auto_duration auto_mode auto_index remaining_auto_time chapter_number biome_number end_reason"},
      {"main_quest_stage_start", "chapter_number biome_number quest_id event_time_utc"},
      {"main_quest_stage_end", "chapter_number biome_number quest_id event_duration event_time_utc"},
      {"earn_virtual_currency", Currency},
      {"spend_virtual_currency", Currency},
      {"earn_weapon", "chapter_number biome_number weapon_id number source event_time_utc"},
      {"earn_armor", "chapter_number biome_number armor_id number source event_time_utc"},
      {"upgrade_slot", "chapter_number biome_number slot_id level_slot_id event_time_utc"},
      {"start_battlepass", "feature_id remain_day event_time_utc"},
      {"complete_battlepass", "id_misson value currency event_time_utc"},
      {"ad_load",
       "ad_session_id ad_platform ad_source? dsp_name ad_unit_name? network_placement? ad_format? "
       "status_code latency_millis " +
           std::string(Place)},
      {"ad_display_trigger", std::string(Advert) + Place},
      {"ad_displayed", std::string(Advert) + Place},
      {"ad_paid", std::string(Advert) + "value currency precision? " + Place},
      {"ad_impression", std::string(Advert) + "value currency precision? " + Place},
      {"ad_hidden", std::string(Advert) + Place},
      {"ad_complete", std::string(Advert) + Place}};
  return events;
}

// Walks through both lists once, with "at" as the next name not yet matched. For "a b? c" and the
// names a, c: a matches, b is missing but may be, c matches, and both names are used up. With a,
// c, b the last name is left over, and the answer is false.
bool IsInOrder(const std::vector<std::string>& names, const std::string& wanted) {
  size_t at = 0;
  std::istringstream words(wanted);
  for (std::string word; words >> word;) {
    const char mark = word.back();
    if (mark == '?' || mark == '*') word.pop_back();
    // Takes all names in a row that begin with the word, and none is fine too.
    if (mark == '*') {
      while (at < names.size() && names[at].starts_with(word)) ++at;
    } else if (at < names.size() && names[at] == word) {
      ++at;
    } else if (mark != '?') {
      // Neither matched nor optional: a required name is missing or stands at another place.
      return false;
    }
  }
  // Names left over are unknown, repeated or out of order.
  return at == names.size();
}

struct ReportedSession : PlayTest {
  ReportedSession()
      : http([this](const DevServer::Request& request) {
          // What the desk has no reply for is answered with 404.
          return desk.Reply(request).value_or(DevServer::Answer{.status = 404});
        }) {
    // The address is known once the server has been made, so it is passed on here, before a test
    // calls PlayAs. The 1 replaces a value that is already set.
    setenv("LUMENFELL_ANALYTICS_SERVER", (http.Address() + "analytics/").c_str(), 1);
    game.UseNetwork();
  }
  // Tests share one process, and later ones must not report to a server that has gone.
  ~ReportedSession() override { unsetenv("LUMENFELL_ANALYTICS_SERVER"); }

  // Two blows are enough for one of the first map.
  void StrikeBoss() {
    const auto isOfBoss = [](const SpawnPointData& region) {
      return IsBoss(Config().GetConfig(region.enemyId)->EnemyType);
    };
    const auto& regions = Config().GetMaps().front().SpawnRegions;
    const auto region = std::ranges::find_if(regions, isOfBoss);
    // A failed ASSERT leaves just this function; the test that called it goes on.
    ASSERT_NE(region, regions.end());
    Ref<EnemyBase> boss;
    ASSERT_TRUE(game.RunUntil(
        [&] {
          // The condition also moves the hero: he is put before the boss's region again whenever
          // it is asked, so he can't wander off while the boss is awaited.
          game.GoTo(region->position + Vector3{0, 0, -6});
          for (const Ref<EnemyBase>& enemy : EnemyRegistry::AllEnemies())
            if (IsBoss(enemy->EnemyType()) && enemy->IsFullHealth() && enemy->IsDamageable()) boss = enemy;
          return boss != nullptr;
        },
        60));
    // The weak blow comes first, so that the boss is hurt before the huge one fells it. Full
    // health is asked for above so that this fight starts with an unhurt boss.
    for (const float damage : {1.0f, 1e9f}) boss->ReceiveAttack({.BaseDamage = damage}, &game.Hero());
  }

  // The order matters: the server's answers use the desk, so the desk is made before it and
  // destroyed after it.
  AnalyticsDesk desk;
  HttpLoopback http;
  TestServices services;
};

}  // namespace

TEST_F(ReportedSession, OfTenMinutesTellsWhatWasAgreedOn) {
  game.PlayAs(1);
  Deployment::Set("GameServerNeedsNetwork", "no");
  AutoPlayManager::Instance()->StartAutoPlay(true);
  game.Run(30);
  ASSERT_TRUE(AdService::TryShowRewarded("ad_stat", {}));
  ASSERT_TRUE(game.RunUntil([this] { return services.Adverts().Card() != nullptr; }, 5));
  game.Keep("advert", 1);
  game.Run(6);
  // The advert has been on the screen for some seconds by now; closing it through its button is
  // what a player would do.
  services.Adverts().Card()->FindChild("Area/Cross")->Get<Button>()->onClick();
  for (int minute = 0; minute < 9; ++minute) {
    if (minute == 4) StrikeBoss();
    game.Run(60);
    // Auto play may have ended within the minute, and the session should go on with fights to
    // report.
    if (!AutoPlayManager::Instance()->IsAutoPlaying()) AutoPlayManager::Instance()->StartAutoPlay(true);
  }
  // Stopped by hand before the last half minute, so that the end of auto play can still reach the
  // desk.
  AutoPlayManager::Instance()->StopAutoPlay("manual_stop");
  // The condition is never met, so this plays the full 30 seconds.
  game.RunUntil([] { return false; }, 30);

  std::map<std::string, int> counts;
  // Neither the device's nor the account's identity may occur anywhere in the text of an event.
  const std::set<std::string> identities{GameConfig::DeviceId(), std::string(DataManager::PlayerData->AccountId)};
  for (const std::string& line : desk.Events()) {
    const JsonDocument event = JsonDocument::Parse(line);
    const std::string name(event.Root()["name"].AsText());
    std::vector<std::string> parameters;
    for (const auto& [parameter, value] : event.Root()["parameters"].AllMembers()) parameters.emplace_back(parameter);
    ++counts[name];
    const auto known = Vocabulary().find(name);
    // An unknown name ends the test here, since there is nothing to compare its parameters with.
    // The checks below let it go on to the next event.
    ASSERT_NE(known, Vocabulary().end()) << line;
    EXPECT_TRUE(IsInOrder(parameters, known->second)) << line;
    // An empty identity is passed over, because an empty text is found in any line.
    for (const std::string& identity : identities)
      EXPECT_TRUE(identity.empty() || line.find(identity) == line.npos) << line;
  }
  // An event that never came is counted as 0 by the map, so it fails here like one that came
  // twice.
  for (const char* const once : {"login", "start_run", "ad_displayed", "ad_complete", "ad_hidden"})
    EXPECT_EQ(counts[once], 1) << once;
  // The steps above make about 606 seconds, or 20 checkpoints of 30 seconds, and waiting for the
  // advert and the boss may add some. From 16 to 22 are accepted.
  EXPECT_NEAR(counts["playtime_checkpoint_30s"], 19, 3);
  for (const char* const some :
       {"auto_play_start", "auto_play_end", "earn_virtual_currency", "battle_start", "battle_end"})
    EXPECT_GT(counts[some], 0) << some;
  if (std::getenv("PICTURES"))
    for (const auto& [name, count] : counts) std::printf("%5d %s\n", count, name.c_str());
}
