/*
 * Pins down how the player's record and the smaller ones of the world look as bytes and as JSON,
 * so that files on phones and answers of the server go on being understood. Records are written
 * and read back, and the result is compared by single members, by bytes or by its whole JSON. In
 * the bytes a first number counts the members, which lets a shorter, older record be read and a
 * longer one be refused. The JSON goes by names instead, keeps defaults for what is missing, and
 * is refused when it does not fit or grows too large.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>
#include <iterator>

#include "engine/base/binary.h"
#include "engine/device/files.h"
#include "save/local_database_manager.h"
#include "save/player_json.h"
#include "save/records/chest_roll_save_data.h"
#include "save/records/map_state_data.h"
#include "save/records/player_data.h"
#include "tests/support/stepped_game.h"

using namespace game;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

namespace {

// Values count upwards through the record, texts as t1, t2 and so on, so a member read from
// another's place shows a wrong number. The order must be the one ToJson writes, because the whole
// text is compared; the line breaks are taken out first. The last member has no number: it is null
// when the earlier file is read.
constexpr const char* PlayerMembers = R"(
{"DeviceId":"t1","CreateTimeString":"t2","NickName":"t3","MapStage":4,"Gem":5,"UpgradeStone":6,"IsNative":true,
"OwnedWeapons":[{"EquipmentId":7,"InstanceID":"t8"}],"OwnedArmors":[{"EquipmentId":9,"InstanceID":"t10"}],
"SlotEquipments":[{"EquipmentInsId":"t11","EquipmentId":12,"SlotID":13,"Level":14}],"PlayerStats":[{"StatType":15,
"Value":16}],"TutorialProgresses":[{"TutorialType":17,"State":18,"CurrentStep":19}],
"DailyFreeStatClaims":[{"PackId":20,"DayIndex":21,"Count":22,"AdsCount":23}],"KilledBosses":[24],
"LifetimeAdImpressionCount":25,"LifetimePlaytimeSeconds":26,"DailyFreeRewardClaimDay":27,"SelectedCharacterId":28,
"EnemyOneTimeOnlyKillIds":[29],"TeleportActivedBiomes":[30],"googleId":"t31","gameCenterId":"t32",
"googleLinkedAt":33,"gameCenterLinkedAt":34,"googleUnlinkedAt":35,"gameCenterUnlinkedAt":36,
"TeleportFreeUsedCount":37,"LifetimeGameplayTimeSeconds":38,"MainQuestData":{"Progresses":[{"ID":39,"Progress":40,
"IsClaimedNormal":true,"IsClaimedVip":true,"IsCompleted":true}],"VipUnlockedGroupIds":[41],
"ClaimedGroupBonusIds":[42],"CurrentActivityPoints":43,"ClaimedMilestoneIndexes":[44]},"TeleportPurchasedCount":45,
"LifetimeBattleCount":46,"LifetimeMonsterKilledCount":47,"LifetimeUserKilledCount":48,
"TowerModeData":{"CurrentFloor":49,"Tickets":50,"LastTicketResetDayIndex":51,"MaxRealFloorPlayed":52,
"ClaimedMilestoneFloors":[53],"RepeatSweepDailyUsed":54},"OwnedChests":[{"ChestId":55,"Count":56}],
"AutoPlayData":{"LastResetDayIndex":57,"UsedSeconds":58},"MailStates":{"t59":{"IsRead":true,"IsClaimed":true,
"IsDeleted":true}},"BattlePassData":{"SeasonID":60,"Level":61,"CurrentExp":62,"ClaimedFreeLevels":[63],
"ClaimedEliteLevels":[64],"ActiveTasks":[{"TaskID":65,"CurrentCount":66,"IsCompleted":true,"IsClaimed":true,
"ClaimedTimestamp":67,"SlotIndex":68}],"FreeRenewClaimDay":69,"NoviceMasterPickCount":70,"NoviceStreak":71,
"PityTriggerCount":72,"PityDoubleMasterThreshold":73,"PendingForcedMasterCount":74,"RecentRegionIds":[75],
"SeasonStartEpoch":76,"SeasonIdentityVersion":77},"DailyQuestData":{"Progresses":[{"ID":78,"Progress":79,
"IsClaimedNormal":true,"IsClaimedVip":true,"IsCompleted":true}],"VipUnlockedGroupIds":[80],
"ClaimedGroupBonusIds":[81],"CurrentActivityPoints":82,"ClaimedMilestoneIndexes":[83]},"LastDailyResetDayIndex":84,
"WeeklyQuestData":{"Progresses":[{"ID":85,"Progress":86,"IsClaimedNormal":true,"IsClaimedVip":true,
"IsCompleted":true}],"VipUnlockedGroupIds":[87],"ClaimedGroupBonusIds":[88],"CurrentActivityPoints":89,
"ClaimedMilestoneIndexes":[90]},"LastWeeklyResetWeekIndex":91,"PetSaveData":{"PetSlots":[{"SlotID":92,"PetID":93}],
"OwnPets":[{"PetID":94,"Level":95,"FragmentCount":96}],"GachaCount":97,"RemainingPetEggCount":98,"PetStoneCount":99,
"GachaLevel":100},"RenameCount":101,"BossRespawnCooldowns":{"102":103},
"EssenceHuntSaveData":{"GameDifficultiesCompleted":[106],"Tickets":104,"LastTicketResetDayIndex":105,
"RepeatSweepDailyUsed":107},"IsServerDirty":true,"AccountId":"t108","RelicSaveData":{"RelicDatas":[{"Id":109,
"Level":110,"FragmentCount":111}],"MinigameData":{"UnlockedIndexs":[112],"ShapeDatas":[{"Id":113,"Index":114,
"Rotation":115,"Rarity":116,"IsClaimed":true}],"RewardSaveDatas":[{"Index":117,"RewardType":118,"ItemId":119,
"Quantity":120,"Rarity":121,"IsClaimed":true}]},"DiggedCount":122,"GachaLevel":123,"DiggingShovelRemaining":124,
"RelicDustCount":125},"SkipAdsTicketCount":126,"LastLoginUnixTime":127,"BossRaidData":{"Tickets":128,
"LastTicketResetDayIndex":129,"AccumulatedDamage":130,"RewardMilestoneIdClaimed":[131],"Tokens":132,
"LastSeasonId":133,"SeasonPlayCount":134,"AccumulatedDamageTypes":[{"DamageType":135,"Damage":136}],
"ClaimedMissionIds":[137],"BestSingleMatchDamage":138,"CurrentSeason":139,"BossRaidShopData":{"TokenUsed":140,
"ShopItems":[{"Id":141,"PurchasedCount":142}]}},"UpdatedAt":143,"LastWeeklyLoginQuestDayIndex":144,
"ArenaSaveData":{"Tickets":145,"ArenaPoint":146,"ArenaRank":147,"ArenaToken":148,"LastSeasonId":149,
"CurrentSeason":150,"ArenaShopData":{"ShopItems":[{"Id":151,"PurchasedCount":152}]},
"LastDailyRewardClaimDayIndex":153,"LastSeasonRewardClaimedSeasonNumber":154,"LastTicketResetDayIndex":155,
"ArenaBattleData":{"ArenaBattlePlayerInfos":[{"OpponentName":"t156","OpponentCharacterId":157,"PointChange":158}]},
"StartDayPlayArena":159},"TimedOfferStates":[{"PackId":160,"StartedAtUtcTicks":161}],
"AdsData":{"LifetimeRewardedAdCount":162,"InterstitialAdsCheckpointEvaluations":[{"CheckpointId":"t163",
"IsEnabled":true,"HasShownNoForceAdsOffer":true}]},"TowerLossCount":165,"PurchasedProductIds":["t164"],"GrantedPurchases":null})";

// A member a line, so that a difference is told by its lines.
std::string Lines(std::string json) {
  // Breaks between a comma and a quote: {"a":1,"b":2} gets its break before "b". The search goes
  // on behind the break, so the same comma is not found twice.
  for (size_t at = 0; (at = json.find(",\"", at)) != json.npos; at += 2) json.insert(at + 1, "\n");
  return json;
}

// Takes ints because a value such as 0x80 would not fit a signed char in a braced list without a
// cast.
std::string Bytes(std::initializer_list<int> values) {
  std::string bytes;
  for (const int value : values) bytes += static_cast<char>(value);
  return bytes;
}

}  // namespace

TEST(PlayerData, IsMadeWithItsDefaults) {
  const std::string bytes = ToBinary(PlayerData{});
  EXPECT_EQ(bytes[0], FieldCount<PlayerData>);
  const auto player = FromBinary<PlayerData>(bytes);
  EXPECT_EQ(player->MapStage, 1);
  EXPECT_EQ(player->SelectedCharacterId, -1);
  EXPECT_EQ(player->DailyFreeRewardClaimDay, -1);
  EXPECT_EQ(player->LastWeeklyLoginQuestDayIndex, -1);
  // An absent list and an empty one are different in the file. A new record has both kinds, and
  // reading must not turn one into the other.
  EXPECT_TRUE(player->KilledBosses.IsAbsent());
  EXPECT_FALSE(player->MailStates.IsAbsent());
  EXPECT_FALSE(player->TimedOfferStates.IsAbsent());
  EXPECT_FALSE(player->AdsData->InterstitialAdsCheckpointEvaluations.IsAbsent());
  EXPECT_EQ(player->TowerModeData->CurrentFloor, 1);
  EXPECT_EQ(player->PetSaveData->GachaLevel, 1);
  EXPECT_EQ(player->RelicSaveData->GachaLevel, 1);
  EXPECT_TRUE(player->RelicSaveData->MinigameData->ShapeDatas.IsAbsent());
  EXPECT_EQ(player->ArenaSaveData->LastDailyRewardClaimDayIndex, -1);
  EXPECT_FALSE(player->ArenaSaveData->ArenaBattleData);
  EXPECT_FALSE(player->BossRaidData);
}

// Files know members by their place alone: whoever moves one, changes its type or leaves it out breaks every player's
// save. These were written when the purchases still stood with the adverts, as the last member there; their numbers
// follow that order.
TEST(PlayerData, OfAnEarlierVersionIsReadWhole) {
  std::string members = PlayerMembers;
  std::erase(members, '\n');
  SteppedGame game;
  std::ifstream file("tests/save/earlier/playerData.dat", std::ios::binary);
  // Put under the name that the manager loads, so it is read the same way as on a phone, and
  // without sums beside it.
  Files::Write("playerData.dat", std::string(std::istreambuf_iterator<char>(file), {}));
  const Saved<PlayerData> onDevice = LocalDatabaseManager::LoadPlayerData();
  ASSERT_TRUE(onDevice);
  EXPECT_EQ(Lines(ToJson(*onDevice)), Lines(members)) << "a new member comes last, also in PlayerMembers";
  EXPECT_EQ(ToBinary(FromBinary<PlayerData>(ToBinary(onDevice))), ToBinary(onDevice));

  // Both searches include the comma in front, so the piece from bought up to later is
  // ,"PurchasedProductIds":["t164"] and fits behind another member as it is.
  const size_t bought = members.find(R"(,"PurchasedProductIds")"), later = members.find(R"(,"GrantedPurchases")");
  std::string onServer = members.substr(0, bought) + "}";
  // The two last members were cut off above. The brace before TowerLossCount closes AdsData, so
  // the purchases become its last member here. Reading must bring them back out to the record
  // itself and leave GrantedPurchases null.
  onServer.insert(onServer.find(R"(},"TowerLossCount")"), members.substr(bought, later - bought));
  EXPECT_EQ(Lines(ToJson(*PlayerFromJson(onServer))), Lines(members));
}

TEST(PlayerData, OfAnOlderFileLacksItsLastMembers) {
  const std::string full = ToBinary(PlayerData{});
  // Behind the 50th member of a new record lie 8 bytes of login time, and so on: any bytes will do, they are not looked
  // at.
  const auto player = FromBinary<PlayerData>(static_cast<char>(50) + full.substr(1));
  EXPECT_EQ(player->MapStage, 1);
  EXPECT_TRUE(player->RelicSaveData);
  // From here on the checked members stand behind the 50th. They get zero, null or an absent list,
  // because a new record's defaults are not applied to what a shorter file lacks. Code that uses
  // them meets both kinds of values.
  EXPECT_EQ(player->UpdatedAt, 0);
  EXPECT_EQ(player->LastWeeklyLoginQuestDayIndex, 0);  // not the -1 of a new record
  EXPECT_FALSE(player->ArenaSaveData);
  EXPECT_TRUE(player->TimedOfferStates.IsAbsent());
  EXPECT_FALSE(player->AdsData);
  // A count one above the known members is refused.
  EXPECT_THROW(FromBinary<PlayerData>(static_cast<char>(FieldCount<PlayerData> + 1) + full.substr(1)), BinaryError);
}

TEST(PlayerData, SpeaksTheJsonOfTheServer) {
  PlayerData player{.DeviceId = "a",
                    .MapStage = 3,
                    .GoogleLinkedAtUnixMs = 1'700'000'000'123,
                    .BossRespawnCooldowns = {{12, 638'000'000'000'000'001}},
                    .UpdatedAt = 1};
  player.OwnedWeapons = {OwnedWeapon{.EquipmentId = 111, .InstanceID = "0a1b2c3d"}};
  player.PlayerStats = {PlayerStat{.StatType = StatType::CritChance, .Value = 0.1f}};
  const std::string json = ToJson(player);
  EXPECT_THAT(json, StartsWith(R"({"DeviceId":"a","CreateTimeString":null,"NickName":null,"MapStage":3,)"));
  // Numbers must come out exact: 638000000000000001 is above 2^53, so a detour through double
  // would change its last digits, and 0.1f must read 0.1 and not 0.100000001. An enum is written
  // as its number, here 103, and the number key of a map as text, here "12".
  for (const char* part :
       {R"("googleId":null)", R"("googleLinkedAt":1700000000123)", R"("gameCenterUnlinkedAt":0)",
        R"("OwnedWeapons":[{"EquipmentId":111,"InstanceID":"0a1b2c3d"}])",
        R"("PlayerStats":[{"StatType":103,"Value":0.1}])", R"("BossRespawnCooldowns":{"12":638000000000000001})",
        R"("EssenceHuntSaveData":{"GameDifficultiesCompleted":[],"Tickets":0,)"})
    EXPECT_THAT(json, HasSubstr(part));
  EXPECT_THAT(json, Not(HasSubstr("GoogleId")));
  // Comparing bytes covers the members that no check above names, absent lists included.
  EXPECT_EQ(ToBinary(*PlayerFromJson(json)), ToBinary(player));
}

TEST(PlayerData, FromJsonKeepsTheDefaultsOfWhatIsMissing) {
  // Names are matched without regard to upper and lower case, as in nickname; an unknown one is
  // skipped with all it holds.
  const auto player = *PlayerFromJson(
      R"({"deviceId":"a","updatedAt":1,"nickname":"Ann","UnknownThing":{"a":[1]},"TowerModeData":{"Tickets":4},"AdsData":null,"PetSaveData":{}})");
  EXPECT_EQ(player.NickName, "Ann");
  EXPECT_EQ(player.MapStage, 1);
  EXPECT_EQ(player.TowerModeData->Tickets, 4);
  // A part that is given incompletely keeps its other defaults: Tickets becomes 4 while
  // CurrentFloor stays 1.
  EXPECT_EQ(player.TowerModeData->CurrentFloor, 1);
  EXPECT_EQ(player.PetSaveData->GachaLevel, 1);
  // A null that is written out is not the same as a missing member: it takes away a part that a
  // new record has.
  EXPECT_FALSE(player.AdsData);
}

TEST(PlayerData, FromJsonIsRefusedWithItsPlaceButWithoutItsContent) {
  // No record at all is an accepted answer and gives null; it does not throw.
  EXPECT_FALSE(PlayerFromJson(""));
  EXPECT_FALSE(PlayerFromJson("null"));
  // Texts with a wrong type, without DeviceId or UpdatedAt, with a list at the root, or broken
  // off. Each one carries 12345, so a message that quotes the input is caught.
  for (const char* text :
       {R"({"AccountId":12345})", R"({"error":"12345"})", R"({"DeviceId":"12345"})", R"({"UpdatedAt":12345})",
        R"({"AccountId":{"id":12345}})", R"({"Gem":"12345"})", "[12345]", "{12345"}) {
    try {
      PlayerFromJson(text);
      ADD_FAILURE() << text;
    } catch (const JsonError& error) {
      EXPECT_THAT(error.what(), AllOf(StartsWith("PlayerData"), Not(HasSubstr("12345"))));
    }
  }
}

// Somebody who cheats could make everybody's phone run out of memory.
TEST(PlayerData, FromJsonIsRefusedWhenItWouldFillThePhone) {
  // Three characters of text, a comma and two braces, make a whole weapon in memory, so a fairly
  // short text can demand a lot of it.
  const auto crowd = [](int count) {
    std::string text = R"({"DeviceId":"a","UpdatedAt":1,"OwnedWeapons":[{})";
    for (int i = 1; i < count; ++i) text += ",{}";
    return text + "]}";
  };
  EXPECT_THROW(PlayerFromJson(crowd(2'000'000)), JsonError);
  EXPECT_THROW(PlayerFromJson(crowd(300'000), RoomForOthersRecord), JsonError);
  EXPECT_EQ(PlayerFromJson(crowd(50'000), RoomForOthersRecord)->OwnedWeapons.size(), 50'000u);
}

TEST(WorldState, HasItsLayout) {
  // The count of 5, then 24 zero bytes for the five members.
  EXPECT_EQ(ToBinary(MapStateData{}), Bytes({5, 0, 0, 0, 0, 0, 0, 0, 0}) + std::string(16, '\0'));
  // Two members: one zero byte, then 250.5 as a float, which is 0x437A8000 and stands with its
  // lowest byte first.
  EXPECT_EQ(ToBinary(OneTimeEnemyState{.CurrentHealth = 250.5f}), Bytes({2, 0, 0, 0x80, 0x7A, 0x43}));
  EXPECT_EQ(ToBinary(ChestRollSaveData{}), Bytes({1, 0, 0, 0, 0}));
  // With a count of 0 the list is not in the file at all, so it is absent, while the record above
  // has a list of 0 entries, counted in four bytes.
  EXPECT_TRUE(FromBinary<OneTimeEnemySaveData>(Bytes({0}))->States.IsAbsent());
}

// The list of quests grows while others hold its entries.
TEST(SavedRecords, KeepTheirAddressWhileTheirListGrows) {
  QuestSaveData quests{.Progresses = {QuestProgressData{.ID = 1}}};
  // Shares the entry with the list. Growing to 99 entries may move the list's own storage but not
  // the entries, so the change below is seen through both.
  const Saved<QuestProgressData> first = quests.Progresses[0];
  for (int id = 2; id < 100; ++id) quests.Progresses.push_back(QuestProgressData{.ID = id});
  first->Progress = 5;
  EXPECT_EQ(quests.Progresses[0]->Progress, 5);
}
