// The rows of the game's recycling lists. Screens give each the height of its kind: list->GetHeightData(type).
#pragma once
#include <array>

#include "config/records/mode_economy.h"
#include "config/records/stat_bonus.h"
#include "kinds/leaderboard_type.h"
#include "save/records/arena_save_data.h"
#include "ui/lists/advanced_recycler_scroll.h"

namespace game {

struct LeaderboardEntry;

// A gap between groups of rows.
struct SimpleRecyclerData : IRecyclerData {
  explicit SimpleRecyclerData(float height = 0, game::CellType type = CellType::SimpleRow)
      : IRecyclerData(type, height) {}
};

struct RankChildData : IRecyclerData {
  explicit RankChildData(float height = 100) : IRecyclerData(CellType::RankChild, height) {}
  int Rank = 0;
  Saved<LeaderboardEntry> Entry;
  game::LeaderboardType LeaderboardType{};
};

struct MileStoneElementData : IRecyclerData {
  explicit MileStoneElementData(int id, float height = 100)
      : IRecyclerData(CellType::MileStoneElement, height), Id(id) {}
  int Id;
};

// Four entries of a collection, filled from the left.
struct FourRowData : IRecyclerData {
  explicit FourRowData(float height = 100) : IRecyclerData(CellType::FourRow, height) {}
  std::array<int, 4> RowIds{-1, -1, -1, -1};
  int ValidCount = 0;
};

struct PetLevelBonusRow : IRecyclerData {
  explicit PetLevelBonusRow(float height = 100) : IRecyclerData(CellType::SimpleRow, height) {}
  game::LevelStatBonus LevelStatBonus;
  bool IsUnlocked = false;
};

struct RaritySimple : IRecyclerData {
  explicit RaritySimple(game::Rarity rarity, float height = 100)
      : IRecyclerData(CellType::SimpleRow, height), Rarity(rarity) {}
  game::Rarity Rarity;
};

struct SimpleIdRow : IRecyclerData {
  explicit SimpleIdRow(int id, float height = 100) : IRecyclerData(CellType::SimpleRow, height), Id(id) {}
  int Id;
};

struct ContentIdRow : IRecyclerData {
  explicit ContentIdRow(int id, float height = 100) : IRecyclerData(CellType::BannerItem, height), Id(id) {}
  int Id;
};

// Three offers of a shop for tokens, filled from the left.
struct ShopThreeItemData : IRecyclerData {
  explicit ShopThreeItemData(float height = 380) : IRecyclerData(CellType::ThreeRow, height) {}
  std::array<const TokenOffer*, 3> PackDatas{};  // of the configuration
  int ValidCount = 0;
};
using ArenaShopThreeItemData = ShopThreeItemData;

struct ArenaHistoryRowData : IRecyclerData {
  explicit ArenaHistoryRowData(float height = 100) : IRecyclerData(CellType::SimpleRow, height) {}
  Saved<ArenaBattlePlayerInfo> BattleInfo;
};

}  // namespace game
