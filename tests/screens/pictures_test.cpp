// The HUD and all that opens from it, for a player who has something of everything: to look at, in any language and shape
// of window, and to find labels that leave their buttons.
//   PICTURES=/tmp ONLY=hud LANGUAGES=german build/test_screens --gtest_filter=HudPictures.*
#include <gtest/gtest.h>

#include <cstdlib>

#include "combat/stats/stat_definition.h"
#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "config/language_name.h"
#include "config/records/battle_pass.h"
#include "config/records/equipment.h"
#include "config/records/pets.h"
#include "config/records/relics.h"
#include "core/game_events.h"
#include "devserver/letters.h"
#include "economy/odds/drop_rate_data_builder.h"
#include "economy/offers/popup_stat_gem_layer.h"
#include "economy/offers/popup_stat_ui.h"
#include "economy/offers/starter_pack_layer.h"
#include "engine/base/loop.h"
#include "engine/base/scene.h"
#include "engine/content/templates.h"
#include "engine/picture/window.h"
#include "kinds/leaderboard_type.h"
#include "kinds/no_force_ads_offer_display_mode.h"
#include "playerdata/collection/data_manager_digging.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/quests/data_manager_battle_pass.h"
#include "playerdata/quests/data_manager_quests.h"
#include "playerdata/wallet/data_manager_chests.h"
#include "progression/quests/quest_texts.h"
#include "progression/records/quest_tab_type.h"
#include "save/records/player_data.h"
#include "screens/account/session_conflict_layer_data.h"
#include "screens/hud/interstitial_countdown_view.h"
#include "screens/hud/slot_unlock_prompts.h"
#include "screens/inventory/inventory_layer.h"
#include "screens/mail/mail_manager.h"
#include "screens/merge/merge_filter_panel.h"
#include "services/purchases.h"
#include "tests/support/moody_servers.h"
#include "tests/support/stepped_game.h"
#include "tests/support/test_services.h"
#include "ui/ask.h"
#include "ui/items/stat_change_data.h"
#include "ui/layer_data.h"
#include "ui/layer_manager.h"
#include "ui/lists/virtual_grid_scroll.h"
#include "ui/localization.h"
#include "ui/text_utility.h"
#include "ui/widgets/tab_bar.h"

using namespace game;

namespace {

struct Shot {
  std::string name;
  std::function<void(LayerManager&)> open;
  float after = 2.5f;  // seconds
};

std::vector<RewardItem> Rewards(int count) {
  std::vector<RewardItem> rewards{{.RewardType = RewardType::Gem, .Quantity = 300},
                                  {.RewardType = RewardType::UpgradeStone, .Quantity = 12}};
  for (const WeaponConfig& weapon : Config().GetWeaponConfigs())
    if (static_cast<int>(rewards.size()) < count)
      rewards.push_back({.RewardType = RewardType::Weapon, .ItemId = weapon.Id, .Quantity = 1});
  rewards.resize(static_cast<size_t>(count));
  return rewards;
}

// What a player has after some weeks: something of each kind and rarity, the best of it worn.
void FillWardrobe() {
  for (const WeaponConfig& weapon : Config().GetWeaponConfigs()) DataManager::TryOwnWeapon(weapon.Id, "picture");
  for (const ArmorConfig& armor : Config().GetArmorConfigs()) DataManager::TryOwnArmor(armor.Id, "picture");
  for (const int weapon : {Config().GetWeaponConfigs()[4].Id, Config().GetWeaponConfigs()[8].Id})
    for (int i = 0; i < 3; ++i) DataManager::TryOwnWeapon(weapon, "picture");
  const std::vector<OwnedItem> items = DataManager::GetOwnedEquipments();
  const size_t armors = Config().GetWeaponConfigs().size();  // behind the weapons
  for (const auto& [slot, place] : std::map<int, size_t>{{1, 4}, {2, 22}, {3, 39}, {201, armors}, {202, armors + 29}})
    DataManager::OnEquip(items[std::min(place, items.size() - 1)]->InstanceID, slot);
  PetSaveData& pets = *DataManager::PlayerData->PetSaveData;
  pets = {.PetSlots = {PetSlotData{.SlotID = 1, .PetID = 1}, PetSlotData{.SlotID = 3, .PetID = 6}},
          .OwnPets = {PetData{.PetID = 1, .Level = 50, .FragmentCount = 3},
                      PetData{.PetID = 2, .Level = 4, .FragmentCount = 2}, PetData{.PetID = 4, .Level = 1},
                      PetData{.PetID = 6, .Level = 7, .FragmentCount = 3},
                      PetData{.PetID = 10, .Level = 12, .FragmentCount = 10}},
          .GachaCount = 27,
          .RemainingPetEggCount = 3,
          .PetStoneCount = 64,
          .GachaLevel = 3};
  for (const int boss : {Config().GetIdBossUnlockTower(), Config().GetIdBossUnlockPet(),
                         Config().GetIdBossUnlockBossRaid(), Config().GetIdBossUnlockArena()})
    DataManager::RegisterBossKilled(boss);
  DataManager::PlayerData->TowerModeData =
      TowerModeData{.CurrentFloor = 25, .Tickets = 2, .MaxRealFloorPlayed = 24, .ClaimedMilestoneFloors = {10}};
  for (const StatDefinition& stat : StatDefinitionDatabase::Load("player")->Definitions())
    DataManager::ModifyPlayerStat(stat.StatType, stat.BaseValue);
}

// Some relics, and a board with one of each shape: found, in part dug out, or still hidden.
void DigSome() {
  RelicSaveData& relics = *DataManager::PlayerData->RelicSaveData;
  for (const auto& [id, level, fragments] :
       {std::tuple(11, 3, 1), {21, 6, 5}, {22, 10, 4}, {23, 12, 9}, {31, 1, 0}, {42, 2, 2}})
    relics.RelicDatas.push_back(RelicData{.Id = id, .Level = level, .FragmentCount = fragments});
  relics.MinigameData = MinigameData{
      .UnlockedIndexs = {0, 1, 7, 8, 4, 5, 22, 23, 30, 33, 26, 47, 43, 36, 17},
      .ShapeDatas = {ShapeData{.Id = 0, .Index = 0, .Rarity = Rarity::Legendary, .IsClaimed = true},
                     ShapeData{.Id = 1, .Index = 4, .Rotation = 1, .Rarity = Rarity::Epic},
                     ShapeData{.Id = 2, .Index = 22, .Rotation = 1, .Rarity = Rarity::Prismatic},
                     ShapeData{.Id = 3, .Index = 26, .Rarity = Rarity::Rare, .IsClaimed = true},
                     ShapeData{.Id = 4, .Index = 47, .Rarity = Rarity::Uncommon, .IsClaimed = true}},
      .RewardSaveDatas = {
          RewardSaveData{.Index = 17, .RewardType = RewardType::Gem, .Quantity = 5, .IsClaimed = true},
          RewardSaveData{.Index = 36, .RewardType = RewardType::RelicDust, .Quantity = 25, .IsClaimed = true},
          RewardSaveData{.Index = 12, .RewardType = RewardType::DiggingShovel, .Quantity = 2}}};
  relics.GachaLevel = 3, relics.DiggedCount = 71, relics.DiggingShovelRemaining = 20, relics.RelicDustCount = 240;
}

Task<> PickItems(Ref<VirtualGrid> grid, int end, int first = 0) {
  for (int i = first; i < end; ++i) {
    co_await RealSeconds(0.4);
    if (const auto item = grid->TryGetItemRectByIndex(i)) item->Get<Button>()->onClick();
  }
}
void Press(SceneObject& screen, std::string_view button) { screen.FindChild(button)->Get<Button>()->onClick(); }

// The last piece of earth above a relic.
Task<> DigItOut(Ref<SceneObject> screen) {
  constexpr int Cell = 47;
  MinigameData& board = *DataManager::GetRelicMinigameData();
  std::erase(board.UnlockedIndexs, Cell);
  for (const Saved<ShapeData>& relic : board.ShapeDatas)
    if (relic->Index == Cell) relic->IsClaimed = false;
  co_await RealSeconds(0.5);
  screen->FindChild("Panel/Page/Ground/Site/Board/Earth")->Children()[Cell]->Get<Button>()->onClick();
}

SceneObject& OpenRelics(LayerManager& layers, int tab) {
  layers.ShowRelicLayer();
  SceneObject& screen = layers.GetLayer(LayerType::RelicLayer)->Owner();
  const auto tabs = screen.GetAllInChildren<Toggle>();
  tabs[static_cast<size_t>(tab)]->SetIsOn(true);
  return screen;
}

Task<> PressLater(Ref<SceneObject> screen, std::string button) {
  co_await RealSeconds(1);
  Press(*screen, button);
}

// Touches the first items of the screen that merges.
void PickToMerge(LayerManager& layers, int count) {
  layers.ShowMergeEquipmentLayer();
  game::LayerBase& screen = *layers.GetLayer(LayerType::MergeEquipment);
  Start(PickItems(screen.GetInChildren<VirtualGrid>(), count));
}

MergeEquipmentResultLayerData MergedSword() {
  const OwnedEquipmentData sword = *DataManager::GetOwnedEquipments()[4];
  const OwnedEquipmentData before = *DataManager::GetOwnedEquipments()[3];
  return {.MergedEquipment = sword,
          .SourceEquipmentType = before.EquipmentType,
          .SourceEquipmentId = before.EquipmentId,
          .DisplaySlotLevel = 1,
          .SelectedEquipments = {before, before, before}};
}

const Shot Shots[] = {
    {"hud", [](LayerManager&) {}},
    {"arriving", [](LayerManager&) { GameEvents::OnBiomeChanged(2); }},
    {"modes", [](LayerManager& layers) { layers.ShowGameModeLayer(); }},
    {"tower", [](LayerManager& layers) { layers.ShowTowerModeLayer({}); }},
    {"milestones", [](LayerManager& layers) { layers.ShowMileStoneLayer({}); }},
    {"climbers", [](LayerManager& layers) { layers.ShowLeaderBoardLayer(LeaderboardType::FloorTower); }},
    {"arena", [](LayerManager& layers) { layers.ShowArenaLayer(); }},
    {"challenge",
     [](LayerManager& layers) {
       layers.ShowArenaLayer();
       Press(layers.GetLayer(LayerType::ArenaLayer)->Owner(), "Panel/Ways/Challenge");
     }},
    {"tokens", [](LayerManager& layers) { layers.ShowArenaShopLayer({}); }},
    {"fights", [](LayerManager& layers) { layers.ShowArenaHistoryLayer({}); }},
    {"places", [](LayerManager& layers) { layers.ShowRankingRewardsLayer(RankType::Elite, 12); }},
    {"sweeping", [](LayerManager& layers) { layers.ShowTowerRepeatSweepLayer(); }},
    {"reward", [](LayerManager& layers) { layers.ShowRewardLayer(Rewards(1)); }},
    {"rewards", [](LayerManager& layers) { layers.ShowRewardLayer(Rewards(13)); }},
    {"found",
     [](LayerManager& layers) {
       layers.ShowRewardLayer({{.RewardType = RewardType::Relic, .ItemId = 11, .Quantity = 1, .CameAs = Arrival::New}});
     }},
    {"flying",
     [](LayerManager& layers) {
       layers.ShowRewardLayer(Rewards(13));
       Start(PressLater(layers.GetLayer(LayerType::Reward)->Owner(), "Panel/Ok"));
     },
     1.3f},
    {"bagging",
     [](LayerManager& layers) {
       layers.ShowShopLayer();
       layers.ShowRewardLayer(Rewards(13));
       Start(PressLater(layers.GetLayer(LayerType::Reward)->Owner(), "Panel/Ok"));
     },
     1.3f},
    {"offer",
     [](LayerManager& layers) {
       const auto offers = layers.GetLayer(LayerType::HUD)->Owner().GetAllInChildren<PopupStatUI>();
       const RewardItem boost{.RewardType = RewardType::SlashAttack, .Quantity = 119};
       const StatOffer advert{.Boost = boost, .IsDoubled = true}, gems{boost, 100, 80};
       offers[0]->Show(advert, "×2");
       offers[1]->Show(gems, TextUtility::GetI2Format("ui_sale_off", 20));
       offers[1]->Owner().Get<RectTransform>()->SetAnchoredPosition({-20, -1130});
       for (const Ref<PopupStatUI>& offer : offers) offer->UpdateCountdown(9, 15);
     },
     0.6f},
    {"decide",
     [](LayerManager& layers) {
       const StatOffer gems{{.RewardType = RewardType::SlashAttack, .Quantity = 119}, 100, 80};
       layers.ShopPopupStatGemLayer({.Offer = gems, .OnBuy = [] {}});
     }},
    {"rating", [](LayerManager& layers) { layers.ShowRatingLayer(); }},
    {"chest", [](LayerManager& layers) { layers.ShowInfoChestLayer(Config().ChestDataSO->ChestDataList[1]); }},
    {"inside",
     [](LayerManager& layers) {
       layers.ShowDropRateLayer(DropRateDataBuilder::BuildChestDropRateData(Config().ChestDataSO->ChestDataList[1]));
     }},
    {"egg",
     [](LayerManager& layers) {
       layers.ShowDropRateLayer(
           DropRateDataBuilder::BuildPetDropRateData(3, Config().GetPetGachaConfigs()[2].RarityRates));
     }},
    {"board",
     [](LayerManager& layers) {
       layers.ShowDropRateLayer(
           DropRateDataBuilder::BuildRelicDropRateData(1, Config().GetRelicGachaConfigs()[0].RarityRates));
     }},
    {"feature", [](LayerManager& layers) { layers.ShowUnlockFeatureLayer(LayerType::PetLayer); }},
    {"revive",
     [](LayerManager& layers) {
       DataManager::PlayerData->SkipAdsTicketCount = 0;  // he has to watch an advert
       layers.ShowReviveLayer(5);
     }},
    {"advert soon",
     [](LayerManager& layers) {
       layers.ShowShopLayer();
       layers.GetLayer(LayerType::HUD)->Owner().GetInChildren<InterstitialCountdownView>()->Show(4);
     }},
    {"no adverts", [](LayerManager& layers) { layers.ShowNoForceAdsOffer(NoForceAdsOfferDisplayMode::Both); }},
    {"starter", [](LayerManager& layers) { layers.ShowStarterPackLayer("click"); }},
    {"paying",
     [](LayerManager& layers) {
       layers.ShowStarterPackLayer("click");
       Purchases::Buy(StarterPackLayer::PackId);
     }},
    {"shop", [](LayerManager& layers) { layers.ShowShopLayer(); }},
    {"given",
     [](LayerManager& layers) {
       layers.ShowShopLayer();
       DataManager::TryClaimDailyFreeReward();
     }},
    {"boosts",
     [](LayerManager& layers) {
       layers.ShowShopLayer();
       GameEvents::GoToAtkTab();
     }},
    {"opening",
     [](LayerManager& layers) {
       layers.ShowOpenChestLayer({Rewards(12)[11], Rewards(12)[6]}, true);
     }},
    {"stones", [](LayerManager& layers) { layers.ShowOpenChestLayer({Rewards(2)[1]}, false); }, 1.2f},
    {"hatching",
     [](LayerManager& layers) {
       layers.ShowOpenEggPetLayer(
           {{.RewardType = RewardType::Pet, .ItemId = 1, .Quantity = 1, .Rarity = Rarity::Rare}});
     },
     1.2f},
    {"kennel", [](LayerManager& layers) { layers.ShowPetLayer(); }},
    {"leading",
     [](LayerManager& layers) {
       layers.ShowPetLayer();
       GameEvents::OnEnterPetEquipMode(4);
     }},
    {"nest",
     [](LayerManager& layers) {
       layers.ShowPetLayer();
       layers.GetLayer(LayerType::PetLayer)->GetInChildren<TabBar>()->Show(1);
     }},
    {"odds", [](LayerManager& layers) { layers.ShowPetSummonRateLayer(); }},
    {"lion", [](LayerManager& layers) { layers.ShowPetInfoLayer(10); }},
    {"growing",
     [](LayerManager& layers) {
       layers.ShowPetLayer();
       layers.ShowPetInfoLayer(10);
       Start(PressLater(layers.GetLayer(LayerType::PetInfoLayer)->Owner(), "Panel/Actions/Upgrade"));
     },
     1.3f},
    {"stranger", [](LayerManager& layers) { layers.ShowPetInfoLayer(11); }},
    {"relics", [](LayerManager& layers) { layers.ShowRelicLayer(); }},
    {"ground", [](LayerManager& layers) { OpenRelics(layers, 1); }},
    {"finding", [](LayerManager& layers) { Start(DigItOut(&OpenRelics(layers, 1))); }, 2.4f},
    {"digging", [](LayerManager& layers) { Press(OpenRelics(layers, 1), "Panel/Page/Ground/Auto"); }},
    {"anew", [](LayerManager& layers) { Start(PressLater(OpenRelics(layers, 1), "Panel/Page/Ground/Anew")); }, 1.2f},
    {"sets", [](LayerManager& layers) { OpenRelics(layers, 2); }},
    {"compass", [](LayerManager& layers) { layers.ShowRelicInfoLayer(23); }},
    {"treasure", [](LayerManager& layers) { layers.ShowRelicDiggingRateLayer(); }},
    {"mailbox", [](LayerManager& layers) { layers.ShowMailBoxLayer(); }},
    {"letter", [](LayerManager& layers) { layers.ShowMailDetailLayer(LetterServer::OwnLetters()[0]); }},
    {"advice", [](LayerManager& layers) { layers.ShowMailDetailLayer(LetterServer::OwnLetters()[2]); }},
    {"setting", [](LayerManager& layers) { layers.ShowSettingLayer(); }},
    {"language", [](LayerManager& layers) { layers.ShowSettingLanguageLayer(); }},
    {"rename", [](LayerManager& layers) { layers.ShowChangeNameLayer(); }},
    {"ticket", [](LayerManager& layers) { layers.ShowBuyTicketLayer(RewardType::TowerTicket); }},
    {"bought",
     [](LayerManager& layers) {
       layers.ShowTowerModeLayer({});
       layers.ShowBuyTicketLayer(RewardType::TowerTicket);
       Start(PressLater(layers.GetLayer(LayerType::BuyTicket)->Owner(), "Panel/Five/Buy"));
     },
     1.5f},
    {"portal", [](LayerManager& layers) { layers.ShowBuyTeleportTicketLayer(); }},
    {"source", [](LayerManager& layers) { layers.ShowBuyTicketLayer(RewardType::PetStone); }},
    {"saves",
     [](LayerManager& layers) {
       DataManager::PlayerData->LifetimePlaytimeSeconds = 45296;
       layers.ShowSessionConflictLayer({.Content = TextUtility::GetI2("ui_external_session_load_content"),
                                        .LocalPlayerData = DataManager::PlayerData,
                                        .ServerPlayerData = DataManager::PlayerData});
     }},
    {"poor", [](LayerManager&) { OfferGems(38); }},
    {"notice",
     [](LayerManager& layers) {
       layers.ShowConfirmationLayer({.Content = "ui_no_internet", .Mode = ConfirmationLayerMode::OK});
     }},
    {"chain", [](LayerManager& layers) { layers.ShowMainQuestLayer(); }},
    {"quests", [](LayerManager& layers) { layers.ShowQuestLayer(QuestTabType::Main); }},
    {"daily", [](LayerManager& layers) { layers.ShowQuestLayer(QuestTabType::Daily); }},
    {"bubble",
     [](LayerManager& layers) {
       layers.ShowQuestLayer(QuestTabType::Daily);
       const auto chests =
           layers.GetLayer(LayerType::QuestLayer)->Owner().FindChild("Panel/Page/Daily/Activity/Milestones");
       chests->Children().back()->GetInChildren<Button>()->OnSelect();
     }},
    {"weekly", [](LayerManager& layers) { layers.ShowQuestLayer(QuestTabType::Weekly); }},
    {"pass", [](LayerManager& layers) { layers.ShowBattlePassLayer(); }},
    {"stars",
     [](LayerManager& layers) {
       layers.ShowBattlePassLayer();
       Press(layers.GetLayer(LayerType::BattlePass)->Owner(), "Panel/Tasks/First/Ready/Claim");
       Press(layers.GetLayer(LayerType::BattlePass)->Owner(), "Panel/Tasks/Third/Renew");
     },
     0.8f},
    {"soon", [](LayerManager& layers) { layers.ShowBossRaidLayer(); }},
    {"orbs", [](LayerManager& layers) { layers.ShowSoulOrbGuideLayer(); }},
    {"inventory", [](LayerManager& layers) { layers.ShowInventoryLayer({}); }},
    {"seeking",
     [](LayerManager& layers) {
       layers.ShowInventoryLayer({});
       layers.GetLayer(LayerType::Inventory)
           .As<InventoryLayer>()
           ->BeginEquipSlotSelection(*DataManager::GetOwnedEquipments()[5]);
     }},
    {"worn",
     [](LayerManager& layers) {
       layers.ShowInventoryLayer({});
       const std::string id = DataManager::PlayerData->SlotEquipments[0]->EquipmentInsId;
       layers.ShowInventoryEquipmentPopupLayer(*DataManager::GetOwnedEquipment(id), true, 1, true);
     }},
    {"raising",
     [](LayerManager& layers) {
       layers.ShowInventoryLayer({});
       const std::string id = DataManager::FindSlot(202)->EquipmentInsId;
       layers.ShowInventoryEquipmentPopupLayer(*DataManager::GetOwnedEquipment(id), true, 202, true);
       Start(PressLater(layers.GetLayer(LayerType::InventoryEquipment)->Owner(), "Panel/Actions/Upgrade"));
     },
     1.6f},
    {"rival",
     [](LayerManager& layers) {
       layers.ShowInventoryLayer({});
       layers.ShowInventoryEquipmentPopupLayer(*DataManager::GetOwnedEquipments()[11], false, -1, true);
     }},
    {"armour",
     [](LayerManager& layers) {
       layers.ShowInventoryLayer({});
       layers.ShowInventoryEquipmentPopupLayer(*DataManager::GetOwnedEquipments()[120], false, -1, true);
     }},
    {"profile", [](LayerManager& layers) { layers.ShowProfileLayer(DataManager::PlayerData.get()); }},
    {"pets",
     [](LayerManager& layers) {
       layers.ShowProfileLayer(DataManager::PlayerData.get());
       layers.GetLayer(LayerType::ProfileLayer)->GetInChildren<TabBar>()->Show(1);
     }},
    {"loadouts", [](LayerManager& layers) { layers.ShowLoadoutLayer(); }},
    {"drop",
     [](LayerManager&) { GameEvents::OnEnemyWeaponRewardReceived(DataManager::GetOwnedEquipments()[5]->InstanceID); },
     1.6f},
    {"many",
     [](LayerManager&) {
       for (int i = 0; i < 14; ++i)
         GameEvents::OnEnemyWeaponRewardReceived(DataManager::GetOwnedEquipments()[5]->InstanceID);
     },
     1.6f},
    {"slot",
     [](LayerManager& layers) {
       layers.GetLayer(LayerType::HUD)
           ->Owner()
           .GetInChildren<ISlotUnlockPrompts>()
           ->QueueInventorySlotUnlockPrompt(201);
     },
     1.6f},
    {"forge",
     [](LayerManager& layers) {
       layers.ShowForgeLayer();
       Start(PickItems(layers.GetLayer(LayerType::Forge)->GetInChildren<VirtualGrid>(), 3));
     }},
    {"melting",
     [](LayerManager& layers) {
       layers.ShowForgeLayer();
       Start(PickItems(layers.GetLayer(LayerType::Forge)->GetInChildren<VirtualGrid>(), 3, 2));
       Start(PressLater(layers.GetLayer(LayerType::Forge)->Owner(), "Panel/Melt"));
     },
     1.5f},
    {"merging", [](LayerManager& layers) { layers.ShowMergeEquipmentLayer(); }},
    {"filtering",
     [](LayerManager& layers) {
       layers.ShowMergeEquipmentLayer();
       layers.GetLayer(LayerType::MergeEquipment)->GetInChildren<MergeFilterPanelView>()->SetPanelVisible(true);
     }},
    {"picking", [](LayerManager& layers) { PickToMerge(layers, 2); }},
    {"picked", [](LayerManager& layers) { PickToMerge(layers, 3); }},
    {"merged", [](LayerManager& layers) { layers.ShowMergeEquipmentResultLayer(MergedSword()); }, 3},
    {"stats", [](LayerManager& layers) { layers.ShowStatInfoLayer(); }},
    {"change",
     [](LayerManager& layers) {
       layers.ShowStatChangeLayer({{StatType::Attack, 10500, 9265.5f}, {StatType::SlashAttack, 310, 420}});
     },
     0.8f},
};

// Some are claimed, some wait for it, and one is under way.
void DoSomeQuests() {
  DataManager::PlayerData->MainQuestData = QuestSaveData{.Progresses = Empty};
  DataManager::CheckAndResetDailyWeeklyQuests(Clock::UtcSeconds());
  for (int quest = 101; quest < 107; ++quest) DataManager::SetMainQuestProgressToValue(quest, 99, 1);
  for (int quest = 101; quest < 105; ++quest) DataManager::TryClaimMainQuestReward(quest, false);
  DataManager::SetMainQuestProgressToValue(107, 9, 25);
  DataManager::SetDailyQuestProgressToValue(1002, 37, 100);
  DataManager::SetDailyQuestProgressToValue(1003, 2, 2);
  DataManager::SetDailyQuestProgressToValue(1005, 1, 1);
  DataManager::TryClaimDailyQuestReward(1005, false);
  DataManager::AddDailyActivityPoints(30);
}

// A season under way: some levels are claimed, of its tasks one is complete, and another was claimed.
void DoSomeTasks() {
  DataManager::AddBattlePassExp(430);
  for (int level = 1; level < 5; ++level) DataManager::TryClaimBattlePassFreeReward(level);
  for (int level = 1; level < 3; ++level) DataManager::TryClaimBattlePassEliteReward(level);
  const int counts[] = {999, 999, 120};
  for (int slot = 0; slot < 3; ++slot) {
    const int task = DataManager::EnsureBattlePassTaskAssignedForSlot(slot)->TaskID;
    const int target = DataManager::GetBattlePassTaskConfig(task)->TargetCount;
    DataManager::IncrementBattlePassTaskProgress(task, target, 0, std::min(counts[slot], target - (slot == 2)));
    if (slot == 1) DataManager::TryClaimBattlePassTaskReward(task);
  }
}

void Speak(const LanguageName::Row& language) {
  Localization::SetCurrentLanguage(language.name);
  GameEvents::OnLanguageChanged.Invoke(std::string(language.name));
}

void FightInTheArena() {
  DataManager::SetArenaRank(RankType::Elite);
  DataManager::SetArenaPoints(1010);
  DataManager::AddArenaTokens(420);
  for (int fight = 0; fight < 12; ++fight)
    DataManager::AddArenaBattleRecord(fight % 2 ? "Wrenlight" : "Thornmarsh", fight % 6, fight % 3 ? 18 : -14);
}

struct HudPictures : testing::Test {
  HudPictures() { TestServices::OpenStore(); }
  ~HudPictures() override { Window::Close(); }

  void Begin(bool hasEverything) {
    servers->isHurried = true;
    servers->utcSeconds = &Clock::UtcSeconds;
    Http::SetTransport(servers);
    MoodyServers::Serve();
    for (const char* const place :
         {"PrivacyPolicy", "TermsAndConditions", "SupportMail", "CommunityNews", "CommunityForum", "CommunityChat"})
      Deployment::Set(place, "there");
    DataManager::PlayerData = PlayerData{.DeviceId = "device-1",
                                         .NickName = "Ada",
                                         .MapStage = 1,
                                         .Gem = 12340,
                                         .UpgradeStone = 57,
                                         .SelectedCharacterId = 0};
    if (hasEverything) {
      DataManager::PlayerData->MapStage = 4;
      DataManager::PlayerData->AccountId = "LUM-20817";
      DataManager::PlayerData->SkipAdsTicketCount = 2;
      DataManager::PlayerData->AdsData->InterstitialAdsCheckpointEvaluations = {InterstitialAdsCheckpointEvaluationData{
          .CheckpointId = "d4", .IsEnabled = true, .HasShownNoForceAdsOffer = true}};
      SceneObject::Make("mails")->Add<MailManager>()->CurrentMails = LetterServer::OwnLetters();
      DataManager::PlayerData->MailStates["1_parcel"] = UserMailState{.IsRead = true, .IsClaimed = true};
    }
    Instantiate(Templates::Get("managers/run"));
    DataManager::ApplyServerTimeSnapshot(Clock::UtcSeconds());
    DataManager::InitChestRollSystem();
    if (hasEverything) {
      FillWardrobe(), DigSome(), DoSomeQuests(), DoSomeTasks(), FightInTheArena();
      DataManager::AddOwnedChest(2, 3);
    }
    Instantiate(Templates::Get("managers/screens"));
  }
  static LayerManager& Layers() { return *LayerManager::Instance(); }
  // Draws only the end of it, in which icons and letters that nobody saw before appear.
  void RunUnseen(float seconds) {
    constexpr float Seen = 0.3f;
    Loop::SetDrawing(false);
    game.Run(std::max(seconds - Seen, 0.0f));
    Loop::SetDrawing(true);
    game.Run(std::min(seconds, Seen));
  }
  static std::vector<LayerType> OpenPages() {
    std::vector<LayerType> pages = Layers().GetActiveLayers();
    std::erase_if(pages, [](LayerType type) { return type == LayerType::HUD || type == LayerType::Topbar; });
    return pages;
  }
  static void CloseAll() {
    for (const LayerType type : OpenPages()) Layers().HideLayer(type);
    for (SceneObject* const object : Scene::Active()->Roots())
      if (object->Name() == "TestStore") Press(*object, "Panel/Cancel");
    if (const auto hud = Layers().GetLayer(LayerType::HUD))
      hud->Owner().GetInChildren<InterstitialCountdownView>()->Hide();
  }
  TestServices services;
  SteppedGame game;
  std::shared_ptr<MoodyServers> servers = std::make_shared<MoodyServers>();
};

// How far the text's letters stand out of the element, in units.
float Overhang(Text& text, const RectTransform& element) {
  const Rect letters = text.Bounds(), room = element.LocalRect();
  const Vector2 low = text.GetRect().PointIn(element, {letters.x, letters.y});
  const Vector2 high = text.GetRect().PointIn(element, {letters.x + letters.width, letters.y + letters.height});
  return std::max({room.x - low.x, room.y - low.y, high.x - room.x - room.width, high.y - room.y - room.height});
}

}  // namespace

TEST_F(HudPictures, LabelsStayOnTheirButtons) {
  Window::SetShape({.size = {1080, 2400}});
  Begin(true);
  Text& quest = *Layers().GetLayer(LayerType::HUD)->Owner().FindChild("Area/Quest/Running/Description")->Get<Text>();
  for (const LanguageName::Row& language : LanguageName::All()) {
    Speak(language);
    Config().ForEachQuest([&](const QuestData& next) {
      quest.SetText(DescriptionOf(next));
      EXPECT_LT(Overhang(quest, quest.GetRect()), 8) << language.word << ": " << quest.GetText();
    });
    for (const Shot& shot : Shots) {
      shot.open(Layers());
      game.Run(0.1);
      for (const LayerType type : Layers().GetActiveLayers())
        for (const Ref<Button>& button : Layers().GetLayer(type)->Owner().GetAllInChildren<Button>()) {
          if (!button->TargetGraphic() || button->Look() == StateLook::None) continue;
          for (const Ref<Text>& text :
               button->Owner().GetAllInChildren<Text>())  // on the button, or on a plate of its own
            EXPECT_LT(Overhang(*text, *RectTransform::Of(text->GetInParents<Image>()->Owner())), 1)
                << language.word << ", " << shot.name << ": " << text->GetText();
        }
      CloseAll();
    }
  }
  game.TakeProblems();
}

TEST_F(HudPictures, TheBackKeyLeadsOutOfAll) {
  Window::SetShape({.size = {1080, 2400}});
  Begin(true);
  for (const Shot& shot : Shots) {
    if (shot.name == "paying") continue;  // until the store answers
    shot.open(Layers());
    game.Run(1.5);
    for (int press = 0; press < 6 && !OpenPages().empty(); ++press) {
      for (const bool isDown : {true, false}) Window::KeyChanged()({.key = "Escape", .pressed = isDown}), game.Frame();
      game.Run(0.8);
    }
    EXPECT_TRUE(OpenPages().empty()) << shot.name;
    CloseAll();
  }
  game.TakeProblems();
}

TEST_F(HudPictures, Pictures) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  const auto setting = [](const char* name, const char* otherwise) {
    const char* const value = std::getenv(name);
    return std::string(value ? value : otherwise);
  };
  const std::string only = setting("ONLY", ""), tongues = setting("LANGUAGES", "english german arabic thai");
  const int height = std::stoi(setting("HEIGHT", "1200")), width = std::stoi(setting("WIDTH", "540"));
  const int moments = std::stoi(setting("MOMENTS", "1"));  // more than one: a film
  Window::Open({.width = width, .height = height, .shown = false, .samples = 1});
  Begin(setting("FULL", "1") == "1");
  for (const LanguageName::Row& language : LanguageName::All()) {
    if (tongues.find(language.word) == std::string::npos) continue;
    Speak(language);
    for (const Shot& shot : Shots) {
      if (!only.empty() && only.find(shot.name) == std::string::npos) continue;
      shot.open(Layers());
      RunUnseen(std::stof(setting("AFTER", Format("{0}", shot.after).c_str())));
      Window::SavePicture(Format("{0}/{1}-{2}.png", folder, shot.name, language.word));
      for (int moment = 1; moment < moments; ++moment) {
        game.Run(std::stof(setting("STEP", "0.05")));
        Window::SavePicture(Format("{0}/{1}-{2}-{3:D2}.png", folder, shot.name, language.word, moment));
      }
      CloseAll();
    }
  }
  for (const std::string& problem : game.TakeProblems()) ADD_FAILURE() << problem;
}
