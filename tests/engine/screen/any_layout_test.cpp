// Elements that lay one another out, made and changed at random: after each frame all of them stand where a layout of
// everything would put them.
#include <random>

#include "engine/screen/layout_groups.h"
#include "engine/screen/text.h"
#include "tests/engine/screen/screen_fixture.h"

using namespace engine;

namespace {

// Grows a random tree of elements and changes it, for a test that compares the places after an
// ordinary frame with those after a full layout. The first element hangs on the canvas and all
// others somewhere below it, which both the changes and the clearing up rely on.
class AnyLayout : public ScreenTest {
 protected:
  bool Chance(int percent) { return static_cast<int>(dice() % 100) < percent; }
  float AnySize() { return static_cast<float>(20 + dice() % 200); }
  // Needs at least one element, as the remainder by zero is undefined; Grow asks for emptiness
  // before it calls this.
  RectTransform& AnyElement() { return *elements[dice() % elements.size()]; }
  std::string AnyText() {
    std::string text;
    // Counts down, so three words give "word another word ".
    for (auto words = 1 + dice() % 12; words > 0; --words) text += words % 2 ? "word " : "another ";
    return text;
  }

  void Grow() {
    const auto parent = elements.empty() ? canvas : Ref<SceneObject>(AnyElement().Owner());
    const auto element = Add("element", {0, 0}, {AnySize(), AnySize()}, parent);
    SceneObject& object = element->Owner();
    elements.push_back(element);
    const auto isLine = [&](LineLayoutGroup& line) {
      line.SetChildControl(Chance(40), Chance(40));
      line.SetChildForceExpand(Chance(20), Chance(20));
      line.SetSpacing(10);
    };
    // 4 and 5 have no case: about a third of the elements stay without a group or a text.
    switch (dice() % 6) {
      case 0: isLine(*object.Add<HorizontalLayoutGroup>()); break;
      case 1: isLine(*object.Add<VerticalLayoutGroup>()); break;
      case 2: object.Add<GridLayoutGroup>()->SetConstraint(GridConstraint::FixedColumnCount, 2); break;
      case 3: object.Add<Text>()->SetText(AnyText());
    }
    if (Chance(35)) {
      const auto fitter = object.Add<ContentSizeFitter>();
      fitter->SetHorizontalFit(static_cast<ContentSizeFitter::Fit>(dice() % 3));
      fitter->SetVerticalFit(static_cast<ContentSizeFitter::Fit>(dice() % 3));
    }
    if (Chance(40)) object.Add<LayoutElement>()->SetPreferredWidth(AnySize());
    // A group places its children itself, so an element fills its parent only where there is none.
    if (Chance(20) && !parent->Get<LayoutGroup>()) element->SetPlace("fill");
  }

  void Change() {
    RectTransform& element = AnyElement();
    SceneObject& object = element.Owner();
    switch (dice() % 7) {
      case 0: object.SetActive(!object.IsActive()); break;
      case 1: element.SetWidth(AnySize()); break;
      case 2: element.SetHeight(AnySize()); break;
      case 3: Move(element, AnyElement()); break;
      case 4: Grow(); break;
      case 5:
        if (const auto text = object.Get<Text>()) text->SetText(AnyText());
        break;
      case 6:
        // The first element is spared, because everything else would go with it and AnyElement
        // would have nothing to choose from.
        if (&element != elements[0].Get()) Destroy(Ref<SceneObject>(object));
    }
    // Destroying an element takes those below it along, so every reference that has become empty
    // is dropped. The order of the rest stays, and with it the first place of the root.
    std::erase_if(elements, [](const auto& rect) { return !rect; });
  }
  // A group would pin what fills its parent where it happens to be.
  static void Move(RectTransform& element, RectTransform& to) {
    // Differing anchors mark an element that stretches with its parent.
    const bool wouldBePinned = to.Get<LayoutGroup>() && element.AnchorMin() != element.AnchorMax();
    // Moving an element below one of its own descendants would close the tree into a ring.
    if (!to.Owner().IsBelow(element.Owner()) && !wouldBePinned)
      element.Owner().SetParent(Ref<SceneObject>(to.Owner()), Keep::Local);
  }

  std::vector<Rect> Places() const {
    std::vector<Rect> places;
    for (const Ref<RectTransform>& element : elements) {
      const Vector3 at = element->Owner().LocalPosition();
      // Inactive elements are left out. Nothing is switched between the two calls that the test
      // compares, so the same index means the same element in both lists.
      if (element->Owner().IsActiveInScene()) places.push_back({at.x, at.y, element->Width(), element->Height()});
    }
    return places;
  }

  std::mt19937 dice;
  std::vector<Ref<RectTransform>> elements;
};

}  // namespace

TEST_F(AnyLayout, IsWholeAfterEachFrame) {
  for (unsigned seed = 0; seed < 1000; ++seed) {
    dice.seed(seed);
    // Six steps of growing, then ten of changing.
    for (int step = -6; step < 10; ++step) {
      step < 0 ? Grow() : Change();
      engine.Frame();
      const std::vector<Rect> places = Places();
      // Marks everything, so that the second frame can't lean on what the first one left alone. A
      // difference means that a change didn't reach an element it should have moved.
      for (const Ref<RectTransform>& element : elements) Layout::MarkForRebuild(*element);
      engine.Frame();
      const std::vector<Rect> anew = Places();
      for (size_t i = 0; i < places.size(); ++i)
        for (const auto side : {&Rect::x, &Rect::y, &Rect::width, &Rect::height})
          ASSERT_NEAR(places[i].*side, anew[i].*side, 0.1f) << "seed " << seed << ", change " << step;
    }
    // Takes the whole tree along, so that the next seed starts from an empty canvas and a failing
    // seed can be run by itself.
    Destroy(Ref<SceneObject>(elements[0]->Owner()));
    elements.clear();
  }
}
