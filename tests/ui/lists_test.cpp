// Lists in a window of 1000 by 800 units: tests/content/templates/lists.
#include <gmock/gmock.h>

#include "core/pool_holder.h"
#include "engine/base/register.h"
#include "engine/content/files.h"
#include "engine/content/templates.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "tests/support/stepped_engine.h"
#include "ui/lists/row_records.h"
#include "ui/lists/scroll_snap.h"
#include "ui/lists/virtual_grid_scroll.h"

using namespace game;
using testing::ElementsAre;

namespace {

// Takes its value in three forms, a recycler row, a plain int or a std::any, and each ends in the
// same number. So Shown and PlaceOf can read the cells of every list tested here in one way; -1
// stands until something is bound.
class NumberCell : public Component, public IRecyclerCell, public IGridItem<int>, public IDataLoader {
 public:
  // The cast isn't checked at run time, so a row bound to this cell must be a SimpleIdRow or
  // derive from it.
  void SetData(const IRecyclerData& row) override { number = static_cast<const SimpleIdRow&>(row).Id; }
  void SetData(const int& value) override { number = value; }
  // any_cast wants exactly an int: a size_t or a float in the data would throw std::bad_any_cast.
  Task<> SetupData(std::any data) override {
    number = std::any_cast<int>(data);
    co_return;
  }
  int number = -1;
};
// A name without a comma: COMPONENT(VirtualGridScroll<int, NumberCell>) would reach the macro as
// two arguments.
class NumberGrid : public VirtualGridScroll<int, NumberCell> {};

template <class List>
struct ListTest : testing::Test {
  explicit ListTest(const char* name) {
    // The folders are static state that outlives a test, so they are set before the first template
    // is looked up and the destructor puts the usual one back.
    ContentFiles::SetFolders({"content", "tests/content"});
    Window::SetShape({.size = {1000, 800}});
    const auto canvas = SceneObject::Make("canvas");
    canvas->Add<RectTransform>()->SetPlace("fill");
    canvas->Add<Canvas>();
    list = Instantiate(Templates::Get<List>(name), canvas);
    content = list->template Get<ScrollView>()->Content();
    engine.Frame();
  }
  ~ListTest() override { ContentFiles::SetFolders({"content"}); }

  // Moves the content directly, with no velocity, and gives the list one frame to notice. A larger
  // y shows what lies further down, while the cells themselves lie at negative y.
  void ScrollTo(float y) {
    content->SetAnchoredPosition({0, y});
    engine.Frame();
  }
  std::vector<int> Shown() const {  // from the top, then from the left
    auto cells = content->Owner().template GetAllInChildren<NumberCell>();
    // Cells are used again, so their order as children says nothing about their order on the
    // screen. Cells at (0, 0), (110, 0) and (0, -110) get the keys (0, 0), (0, 110) and (110, 0)
    // and come in that order.
    std::ranges::sort(cells, {}, [](const Ref<NumberCell>& cell) {
      const Vector2 place = cell->Get<RectTransform>()->AnchoredPosition();
      return std::pair(-place.y, place.x);
    });
    std::vector<int> numbers;
    for (const Ref<NumberCell>& cell : cells) numbers.push_back(cell->number);
    return numbers;
  }
  // Counts every direct child, also spare ones that Shown leaves out: a grid cut down to one item
  // shows one number but still has 15 children.
  size_t CellCount() const { return content->Owner().Children().size(); }
  Vector2 PlaceOf(int number) const {
    for (const Ref<NumberCell>& cell : content->Owner().template GetAllInChildren<NumberCell>())
      if (cell->number == number) return cell->Get<RectTransform>()->AnchoredPosition();
    return {-1, -1};
  }
  // Both ends are included: Count(21, 35) has 15 numbers.
  static std::vector<int> Count(int from, int to) {
    std::vector<int> numbers;
    for (int i = from; i <= to; ++i) numbers.push_back(i);
    return numbers;
  }

  // Declared first, so it exists before the constructor's body builds the scene and is destroyed
  // after the two references below.
  SteppedEngine engine;
  Ref<List> list;
  Ref<RectTransform> content;
};

}  // namespace
COMPONENT(NumberCell)
COMPONENT(NumberGrid)

// ---- rows of mixed kinds and heights ----

struct Recycler : ListTest<AdvancedRecyclerScroll> {
  Recycler() : ListTest("lists/recycler") {
    // Added before any Initialize, so starts also holds the first row reported by the first
    // filling.
    list->OnStartIndexChanged.Add(list.Get(), [this](int first) { starts.push_back(first); });
  }
  // Each id is the number of rows made so far, hence the row's index.
  static std::vector<RecyclerRow> Rows(std::vector<float> heights) {
    std::vector<RecyclerRow> rows;
    for (const float height : heights)
      rows.push_back(std::make_shared<SimpleIdRow>(static_cast<int>(rows.size()), height));
    return rows;
  }
  std::vector<int> starts;
};

// There are 10 units above, between and below the rows, so row 2 begins at 10 + 100 + 10 + 50 + 10
// = 180 and row 4 covers 700 to 1200.
TEST_F(Recycler, PlacesRowsByTheirHeightsAndShowsThoseInTheWindow) {
  list->Initialize(Rows({100, 50, 200, 300, 500, 100}));
  EXPECT_EQ(content->Height(), 10 + 100 + 10 + 50 + 10 + 200 + 10 + 300 + 10 + 500 + 10 + 100 + 10);
  EXPECT_EQ(PlaceOf(2), (Vector2{0, -180}));
  EXPECT_EQ(Shown(), Count(0, 4));  // the last begins at 1210
  ScrollTo(110);                    // exactly where the first row ends
  EXPECT_EQ(Shown(), Count(1, 4));
  // Pulled beyond the top, the window covers -50 to 750. Row 4 still reaches into it, and the
  // first index is reported as 0, not as something negative.
  ScrollTo(-50);
  EXPECT_EQ(Shown(), Count(0, 4));
  EXPECT_THAT(starts, ElementsAre(0, 1, 0));
  list->Initialize({});
  // Without rows only the 10 above and the 10 below remain.
  EXPECT_EQ(content->Height(), 20);
  EXPECT_TRUE(Shown().empty());
}

TEST_F(Recycler, TenThousandRowsNeedNoMoreCellsThanTheWindow) {
  list->Initialize(Rows(std::vector<float>(10'000, 90)));
  const std::vector<int> atTop = Shown();
  // Rows repeat every 100 units, so steps of 73 stop at many different offsets. At the top 8 rows
  // show, but from 50 to 850 it is rows 0 to 8, hence the one cell more that is allowed.
  for (float y = 0; y < 5000; y += 73) ScrollTo(y);
  EXPECT_LE(CellCount(), atTop.size() + 1);
  list->JumpToIndex(9'999);
  EXPECT_EQ(Shown().back(), 9'999);
  EXPECT_EQ(content->AnchoredPosition().y, content->Height() - 800);
  // Indices just outside the list are ignored, not clamped: after -1 the list still stands at its
  // end.
  list->JumpToIndex(-1);
  list->JumpToIndex(10'000);
  EXPECT_EQ(Shown().back(), 9'999);
  list->Initialize(Rows(std::vector<float>(5'000, 90)));  // they don't reach to where it stood
  EXPECT_EQ(Shown().back(), 4'999);
  EXPECT_EQ(content->AnchoredPosition().y, content->Height() - 800);
  EXPECT_LE(CellCount(), atTop.size() + 1);
}

// A screen may fill its list anew at any news, also while the player presses a button in it.
TEST_F(Recycler, ARowStaysInItsCellWhenTheListIsFilledAnew) {
  // The number must be showing, as the iterator found is dereferenced directly.
  const auto cellOf = [&](int number) {
    const auto cells = content->Owner().GetAllInChildren<NumberCell>();
    return *std::ranges::find(cells, number, [](const Ref<NumberCell>& cell) { return cell->number; });
  };
  list->Initialize(Rows({100, 100, 100}));
  list->PreWarmPools();
  const Ref<NumberCell> pressed = cellOf(1);
  // Rows makes new objects, so the cell can't be kept by comparing row pointers; only the index
  // and the id of row 1 are as before.
  list->Initialize(Rows({100, 100, 100, 100}));
  EXPECT_EQ(cellOf(1), pressed);
}

TEST_F(Recycler, GivesEachKindItsOwnCellsAndNoneToOthers) {
  // Ids equal indices here, so the missing 3 and 4 are the null row and the RankChildData. Neither
  // stops the list from going on to row 5.
  std::vector<RecyclerRow> rows = Rows({100, 100});
  rows.push_back(std::make_shared<ContentIdRow>(2, list->GetHeightData(CellType::BannerItem)));
  rows.push_back(nullptr);
  rows.push_back(std::make_shared<RankChildData>());
  rows.push_back(std::make_shared<SimpleIdRow>(5));
  list->Initialize(rows);
  EXPECT_EQ(Shown(), (std::vector{0, 1, 2, 5}));
  EXPECT_EQ(rows[2]->CellHeight, 60);
  EXPECT_EQ(list->GetHeightData(CellType::FourRow), 0);
}

// A screen that opens again shows its list from the top, however it was left.
TEST_F(Recycler, StaysWhereItJumped) {
  list->Initialize(Rows(std::vector<float>(100, 90)));
  // Jumps in the middle of a movement, then waits long enough for any rest of it to show. The
  // glide of 0.5 s would still be running at 0.4 s if the jump didn't end it. Row 0 begins at 10,
  // hence the expected value.
  const auto afterAJump = [&] {
    engine.Run(0.1);
    list->JumpToIndex(0);
    engine.Run(0.3);
    return content->AnchoredPosition().y;
  };
  list->SmoothScrollToIndex(50, 0.5f);
  EXPECT_EQ(afterAJump(), 10);
  list->ScrollRect->SetVelocity({0, 2000});
  EXPECT_EQ(afterAJump(), 10);
}

TEST_F(Recycler, GlidesToARow) {
  list->Initialize(Rows(std::vector<float>(100, 90)));
  std::string followed;  // rows heard of while it isn't gliding
  list->OnStartIndexChanged.Add(list.Get(), [&](int first) {
    // The final row must be reported after the glide has ended, and once: a listener that ignores
    // rows passed on the way would otherwise miss row 50.
    if (!list->IsSmoothScrolling()) followed += std::to_string(first) + " ";
  });
  list->SmoothScrollToIndex(50, 0.5f);
  engine.Run(0.2);
  EXPECT_TRUE(list->IsSmoothScrolling());
  EXPECT_GT(content->AnchoredPosition().y, 0);
  engine.Run(0.4);
  EXPECT_FALSE(list->IsSmoothScrolling());
  EXPECT_EQ(content->AnchoredPosition().y, 10 + 50 * 100);
  EXPECT_EQ(Shown().front(), 50);
  EXPECT_EQ(starts.back(), 50);
  EXPECT_EQ(followed, "50 ");
}

// ---- grid ----

struct Grid : ListTest<NumberGrid> {
  Grid() : ListTest("lists/grid") {}
};

TEST_F(Grid, MakesItsViewsOverSomeFramesAndRebindsThemByRows) {
  Start(list->Initialize(Count(0, 99)));
  // Eight views are there at once and the other seven come in the next frame.
  EXPECT_EQ(Shown(), Count(0, 7));
  engine.Frame();
  EXPECT_EQ(Shown(), Count(0, 14));  // two rows more than the three that the window has room for
  EXPECT_EQ(PlaceOf(4), (Vector2{(1000 - 320) / 2.0f + 110, -110}));  // centred
  EXPECT_EQ(content->Height(), 34 * 110 - 10);
  // Row 7 covers 770 to 870, so at 820 it is the first in sight. The 15 views then hold rows 7 to
  // 11, and item 3 has none.
  ScrollTo(7 * 110 + 50);
  EXPECT_EQ(Shown(), Count(21, 35));
  EXPECT_EQ(list->TryGetItemRectByIndex(22)->Get<NumberCell>()->number, 22);
  EXPECT_FALSE(list->TryGetItemRectByIndex(3));

  list->JumpTo(500);
  // 100 items make 34 rows of three, 3730 high; less the 320 of the window, that is the furthest
  // place, and index 500 ends there.
  EXPECT_EQ(content->AnchoredPosition().y, 34 * 110 - 10 - 320);
  list->JumpTo(-5);
  EXPECT_EQ(Shown(), Count(0, 14));
  // Nine rows of 110 are needed to cover 900, and two more are kept: 11 rows of three are items 0
  // to 32.
  list->Get<RectTransform>()->SetSize({1000, 900});
  engine.Run(0.1);
  EXPECT_EQ(Shown(), Count(0, 32)) << "the window has grown";
}

TEST_F(Grid, GoesOnWithAnotherListAtOnce) {
  Start(list->Initialize(Count(0, 99)));
  Start(list->Initialize(Count(100, 199)));  // before all views were made: the last list counts
  engine.Run(0.1);
  EXPECT_EQ(Shown(), Count(100, 114));
  ScrollTo(3000);
  Start(list->Initialize(Count(0, 20)));  // shorter than where it stood
  // 21 items make 7 rows, 760 high, so the place is pulled back from 3000 to 440, where row 4 with
  // item 12 begins.
  EXPECT_EQ(content->AnchoredPosition().y, 7 * 110 - 10 - 320);
  EXPECT_EQ(Shown(), Count(12, 20));
  Start(list->Initialize({7}));
  EXPECT_EQ(Shown(), Count(7, 7));
  EXPECT_EQ(CellCount(), 15u);
  EXPECT_EQ(*list->GetDataByIndex(0), 7);
  EXPECT_FALSE(list->GetDataByIndex(1));
}

// ---- slots in rows of as many as fit ----

struct Infinite : ListTest<IFS_Data> {
  Infinite() : ListTest("lists/infinite") { SceneObject::Make("pools")->Add<PoolHolder>(); }
  static std::vector<IFS_Slot> Slots(int count) {
    std::vector<IFS_Slot> slots;
    for (int i = 0; i < count; ++i) slots.push_back(Item(i));
    return slots;
  }
  static IFS_Slot Item(int number) {
    return IFS_PlaceHolder::Make(Templates::Get<IFS_Element>("lists/number_cell"), number);
  }
  static IFS_Slot Banner(int number) {
    return IFS_PlaceHolder::Make(Templates::Get<IFS_Element>("lists/banner_cell"), number);
  }
  void Let(float seconds) { engine.Run(seconds); }
};

TEST_F(Infinite, FillsRowsAndBreaksThemAtSpacesAndWideElements) {
  // Nine cells of 100 with eight gaps of 10 make 980, which leaves 10 on each side. Item 9 starts
  // a new row at the same left edge.
  std::vector<IFS_Slot> slots = Slots(10);  // 9 fit: 980 wide, centred
  slots.push_back(IFS_PlaceHolder::Space(10));
  slots.push_back(Banner(10));
  slots.push_back(Item(11));
  list->InitData(slots);
  EXPECT_EQ(PlaceOf(0), (Vector2{10, 0}));
  EXPECT_EQ(PlaceOf(8), (Vector2{890, 0}));
  EXPECT_EQ(PlaceOf(9), (Vector2{10, -110}));
  // The second row ends at 210; a gap, the space of 10 and another gap bring the banner to 240. It
  // is 60 high, so item 11 follows at 310.
  EXPECT_EQ(PlaceOf(10).y, -110 - 130);
  EXPECT_EQ(PlaceOf(11), (Vector2{10, -240 - 70}));
  EXPECT_EQ(list->ContentSize().y, 310 + 100);
  // 930 of the width remain, room for eight cells (870) but not nine, so item 8 moves to the
  // second row.
  list->SetPadding({20, 50, 5, 0});
  EXPECT_EQ(PlaceOf(8).y, -5 - 110);  // one less in each row
}

TEST_F(Infinite, UsesElementsAgainAndCatchesUpAfterScrolling) {
  // Otherwise the snapping could move the content away from the places checked below.
  list->Get<ScrollSnap>()->SetEnableSnap(false);
  list->InitData(Slots(900));
  const size_t cells = CellCount();
  EXPECT_EQ(Shown(), Count(0, 9 * 8 - 1));
  ScrollTo(2000);
  EXPECT_EQ(Shown().front(), 0);  // waits for more events
  Let(0.4f);
  // Row 18 covers 1980 to 2080 and is the first to reach into a window that begins at 2000.
  EXPECT_EQ(Shown().front(), 9 * 18);
  EXPECT_LE(CellCount(), cells + 9);
  list->JumpToTopElementIndex(899);
  EXPECT_EQ(content->AnchoredPosition().y, list->ContentSize().y - 800);  // not beyond the end
  list->JumpToMiddleElementIndex(90);
  EXPECT_EQ(content->AnchoredPosition().y, 10 * 110 + 50 - 400);
  list->ClearData();
  EXPECT_TRUE(Shown().empty());
}

TEST_F(Infinite, ComesToRestWithAnItemOnTheLineHoweverFarItIs) {
  std::vector<IFS_Slot> slots;
  for (int i = 0; i < 40; ++i) slots.push_back(IFS_PlaceHolder::Space(300)), slots.push_back(Item(i));
  list->InitData(slots);
  // Gives the signed distance from the window's middle at 400 to the nearest item's middle,
  // negative if the item is above. It reads the placeholders, which have places even where no cell
  // shows.
  const auto middleOfNearest = [&] {
    float least = 1e9f;
    for (const auto& slot : list->PlaceHolders())
      if (!slot->IsSpace()) {
        const float middle = -slot->AnchoredPosition.y + 50 - content->AnchoredPosition().y;
        if (std::abs(middle - 400) < std::abs(least)) least = middle - 400;
      }
    return least;
  };
  ScrollTo(3000);
  EXPECT_GT(std::abs(middleOfNearest()), 50);
  Let(2);
  EXPECT_NEAR(middleOfNearest(), 0, 0.01f);

  const Ref<ScrollSnap> snap = list->Get<ScrollSnap>();
  snap->SetEnableSnap(false);
  // The index counts spaces too, so 1 is the first item. Its middle lies at 360, which would need
  // a place of -40. Snapping on request works even while it is disabled.
  snap->SnapToIndex(1);
  Let(0.4f);
  EXPECT_EQ(content->AnchoredPosition().y, 0);  // the first item can't come to the middle
  // There are 80 slots, so 80 and -1 are both just outside and change nothing.
  snap->SnapToIndex(80);
  snap->SnapToIndex(-1);
  Let(0.4f);
  EXPECT_EQ(content->AnchoredPosition().y, 0);
}
