// A long list whose rows differ in kind and height. Only rows that can be seen have a cell, which goes on to another
// row of its kind when it leaves the window.
//
//   class MissionElement : public Component, public IRecyclerCell { void SetData(const IRecyclerData& row) override; };
//   std::vector<RecyclerRow> rows;
//   rows.push_back(std::make_shared<SimpleIdRow>(missionId, list->GetHeightData(CellType::SimpleRow)));
//   list->Initialize(std::move(rows));     // again, with all rows, whenever they changed
//
// Nothing in the game calls PreWarmPools yet.
#pragma once
#include <algorithm>
#include <map>
#include <memory>
#include <vector>

#include "core/prelude.h"
#include "engine/base/event.h"
#include "engine/screen/scroll_view.h"

namespace game {

// The kinds of cells. Each list has a template for those that it shows.
enum class CellType {
  BannerItem = 0,
  ChestItem = 1,
  StatRowItem = 2,
  UpgradeScrollRowItem = 3,
  RankChild = 7,
  MileStoneElement = 8,
  FourRow = 9,
  SimpleRow = 10,
  ThreeRow = 13
};
DESCRIBE_ENUM(CellType, BannerItem, ChestItem, StatRowItem, UpgradeScrollRowItem, RankChild, MileStoneElement, FourRow,
              SimpleRow, ThreeRow)

struct IRecyclerData {
  IRecyclerData(game::CellType type, float height) : CellHeight(height), CellType(type) {}
  virtual ~IRecyclerData() = default;
  float CellHeight;
  game::CellType CellType;
};
using RecyclerRow = std::shared_ptr<const IRecyclerData>;

// Each cell knows the record of its kind: static_cast<const FourRowData&>(row).
struct IRecyclerCell {
  virtual void SetData(const IRecyclerData& row) = 0;
};

struct RecyclerPrefabConfig {
  game::CellType CellType{};
  Ref<RectTransform> Prefab;
  int PreWarmCount = 5;
  DESCRIBE(RecyclerPrefabConfig, CellType, Prefab, PreWarmCount)
};

class AdvancedRecyclerScroll : public Component {
 public:
  void Initialize(std::vector<RecyclerRow> data);
  void JumpToIndex(int index);  // to the top, as far as the list is long; ends every other movement
  void SmoothScrollToIndex(int index, float duration);
  bool IsSeenWhole(int index) const;
  bool IsSmoothScrolling() const { return smoothScroll_.IsRunning(); }
  float GetHeightData(CellType cellType) const;  // of its template; 0 without one
  void PreWarmPools();                           // makes cells ahead

  // The first row that can be seen, when it is another one, and when a smooth scroll has arrived.
  Event<int> OnStartIndexChanged;

  Ref<ScrollView> ScrollRect;  // by default the one beside it
  Ref<RectTransform> Content;

  void OnChecked() override;
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  struct Cell {
    int row = -1;
    CellType type{};
    Ref<RectTransform> rect;
    IRecyclerCell* shown = nullptr;
  };
  void OnScrolled(Vector2) { UpdateVisibleCells(); }
  void UpdateVisibleCells();
  void ShowRow(int row);
  Cell Take(CellType type, int row);
  void SwitchOffSpares();
  Task<> Glide(float targetY, float duration);
  int FindFirstVisibleIndex(float offset) const;
  int FindLastVisibleIndex(float offset) const;
  const RecyclerPrefabConfig* FindPrefab(CellType type) const;
  float ViewportHeight() const { return ScrollRect->Viewport()->Height(); }
  float TargetOf(int row) const;
  bool HasRow(int index) const { return index >= 0 && index < static_cast<int>(rows_.size()); }

  std::vector<RecyclerPrefabConfig> PrefabConfigs;
  float Spacing = 10, PaddingTop = 10, PaddingBottom = 10;
  DESCRIBE(AdvancedRecyclerScroll, ScrollRect, Content, PrefabConfigs, Spacing, PaddingTop, PaddingBottom)

  std::vector<RecyclerRow> rows_;
  std::vector<float> starts_, ends_;  // of the rows, downwards from the top
  std::vector<Cell> active_;          // one for each visible row
  std::map<CellType, std::vector<Cell>> spares_;
  int firstVisible_ = -1, lastVisible_ = -1;
  Routine smoothScroll_;
};

}  // namespace game
