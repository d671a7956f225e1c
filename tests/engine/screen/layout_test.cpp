/*
 * Checks where layout groups put their children and how large they make them. Each test builds a
 * group with AddGroup, changes it, runs a frame so that the layout is done, and compares the
 * children as text. Row and Column give a place and a size for each child, such as "20+100 " for
 * one that begins at 20 and is 100 long.
 */
#include "engine/screen/layout_groups.h"
#include "engine/screen/text.h"
#include "tests/engine/screen/screen_fixture.h"

using namespace engine;

namespace {

class Layouts : public ScreenTest {
 protected:
  // The children are there before the group is added. They are also kept in the member list, which
  // the parameter of the same name hides.
  template <class Group>
  Ref<Group> AddGroup(Vector2 size, int children, Vector2 childSize) {
    const Ref<SceneObject> object(Add("group", {0, 0}, size)->Owner());
    for (int i = 0; i < children; ++i) this->children.push_back(Add("child", {0, 0}, childSize, object));
    return object->Add<Group>();
  }
  // Left edges and widths, from the group's left edge.
  std::string Row() const { return Describe(Axis::Horizontal); }
  std::string Column() const { return Describe(Axis::Vertical); }  // from its top
  // Goes by the order in which the children were made, not by their order in the group, and skips
  // those destroyed or inactive. Corner 1 is the upper left one, from which both distances are
  // measured.
  std::string Describe(Axis axis) const {
    std::string result;
    for (const Ref<RectTransform>& child : children) {
      if (!child || !child->Owner().IsActive()) continue;
      const auto corners = child->WorldCorners(), around = child->ParentRect()->WorldCorners();
      const float at = axis == Axis::Horizontal ? corners[1].x - around[1].x : around[1].y - corners[1].y;
      result += Format("{0:0.#}+{1:0.#} ", at, axis == Axis::Horizontal ? child->Width() : child->Height());
    }
    return result;
  }
  std::vector<Ref<RectTransform>> children;
};

}  // namespace

TEST_F(Layouts, RowsPlaceTheirChildrenAndShareOutRoom) {
  const auto row = AddGroup<HorizontalLayoutGroup>({500, 100}, 3, {100, 50});
  row->SetSpacing(10);
  row->SetPadding({.left = 20});
  engine.Frame();
  EXPECT_EQ(Row(), "20+100 130+100 240+100 ");
  EXPECT_EQ(Column(), "0+50 0+50 0+50 ");
  // Three children and two gaps take 320 of the 500, so the row begins at 180.
  row->SetChildAlignment(ChildAlignment::LowerRight);
  engine.Frame();
  EXPECT_EQ(Row(), "180+100 290+100 400+100 ");
  EXPECT_EQ(Column(), "50+50 50+50 50+50 ");

  // Padding and gaps leave 460 for the widths. The first child gets its minimum of 60, the third
  // asks for nothing and gets 0, and the flexible one takes its 100 and the 300 left over.
  row->SetChildControl(true, false);
  const auto wide = children[1]->Owner().Add<LayoutElement>();
  wide->SetPreferredWidth(100), wide->SetFlexibleWidth(1);
  children[0]->Owner().Add<LayoutElement>()->SetMinWidth(60);
  engine.Frame();
  EXPECT_EQ(Row(), "20+60 90+400 500+0 ");
  wide->SetIgnoresLayout(true);
  engine.Frame();
  EXPECT_EQ(children[1]->Width(), 400);  // left alone
}

TEST_F(Layouts, FollowWhatComesGoesAndGrows) {
  const auto column = AddGroup<VerticalLayoutGroup>({300, 600}, 3, {100, 50});
  // The group's own height now follows its children: 3 x 50 = 150 instead of 600.
  column->Owner().Add<ContentSizeFitter>()->SetVerticalFit(ContentSizeFitter::Fit::PreferredSize);
  engine.Frame();
  EXPECT_EQ(column->Get<RectTransform>()->Height(), 150);
  children[0]->Owner().SetActive(false);
  engine.Frame();
  EXPECT_EQ(Column(), "0+50 50+50 ");
  EXPECT_EQ(column->Get<RectTransform>()->Height(), 100);
  children[1]->SetHeight(80);
  engine.Frame();
  EXPECT_EQ(Column(), "0+80 80+50 ");
  // It becomes the first in the column but is still the last in the text, since Describe keeps the
  // order of making.
  children[2]->Owner().SetSiblingIndex(0);
  engine.Frame();
  EXPECT_EQ(Column(), "50+80 0+50 ");
  // One child leaves for another parent and the inactive one is destroyed, so only the child of
  // height 80 still counts.
  children[2]->Owner().SetParent(canvas);
  Destroy(Ref<SceneObject>(children[0]->Owner()));
  engine.Frame();
  EXPECT_EQ(column->Get<RectTransform>()->Height(), 80);
}

TEST_F(Layouts, GridsFillRowByRowAndShortRowsStayWhereFullOnesBegin) {
  const auto grid = AddGroup<GridLayoutGroup>({350, 400}, 5, {10, 10});
  grid->SetCellSize({100, 80}), grid->SetSpacing({10, 20});
  grid->SetChildAlignment(ChildAlignment::UpperCenter);
  engine.Frame();
  // Three cells and two gaps take 320 of the 350, which leaves 15 on each side. The short second
  // row begins at 15 too, where centring it by itself would give 70.
  EXPECT_EQ(Row(), "15+100 125+100 235+100 15+100 125+100 ");
  EXPECT_EQ(Column(), "0+80 0+80 0+80 100+80 100+80 ");
  // Now filled downwards in two rows, so neighbours in the list lie above each other.
  grid->SetStartAxis(Axis::Vertical), grid->SetConstraint(GridConstraint::FixedRowCount, 2);
  engine.Frame();
  EXPECT_EQ(Column(), "0+80 100+80 0+80 100+80 0+80 ");
}

TEST_F(Layouts, CanBeForcedInTheCallAndWaitWhileHidden) {
  const auto column = AddGroup<VerticalLayoutGroup>({300, 600}, 2, {100, 50});
  column->SetChildControl(false, true);
  const auto text = children[0]->Owner().Add<Text>();
  text->SetText("one\ntwo");
  // Done within the call, as the height is read without a frame.
  Layout::Rebuild(*column->Get<RectTransform>());
  const float two = children[0]->Height();
  EXPECT_GT(two, 80);

  const auto group = canvas->Add<CanvasGroup>();
  // Both are needed for the layout to wait: the group must be neither visible nor touchable.
  group->SetAlpha(0), group->SetBlocksTouches(false);
  text->SetText("one\ntwo\nthree");
  engine.Frame();
  EXPECT_EQ(children[0]->Height(), two);  // nobody sees or touches it
  // Lays out hidden groups as well: three lines are half as high again as two.
  Layout::UpdateAll();
  EXPECT_FLOAT_EQ(children[0]->Height(), two * 1.5f);
  text->SetText("one");
  // Showing it again makes up for the change that waited.
  group->SetAlpha(1);
  engine.Frame();
  EXPECT_FLOAT_EQ(children[0]->Height(), two / 2);
}
