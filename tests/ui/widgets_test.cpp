// The small parts of screens, made from the same text as in a template.
#include <gmock/gmock.h>

#include "core/notify_factory.h"
#include "tests/engine/screen/screen_fixture.h"
#include "tests/support/made_object.h"
#include "ui/screen_fitting.h"
#include "ui/t_utility.h"
#include "ui/widgets/centered_grid_layout_group.h"
#include "ui/widgets/notify_element.h"
#include "ui/widgets/panel_motion.h"
#include "ui/widgets/press_effects.h"
#include "ui/widgets/progress_bars.h"
#include "ui/widgets/text_effects.h"
#include "ui/widgets/toggles.h"

using namespace game;

namespace {

// Puts each object under the fixture's canvas. The touches at 500, 1000 rely on an object with a
// bare RectTransform standing at that point.
struct Widgets : ScreenTest {
  Ref<SceneObject> Make(const std::string& text) { return MakeObject(text, canvas); }
  static Vector2 PlaceOf(const Ref<SceneObject>& object, std::string_view path) {
    return object->FindChild(path)->Get<RectTransform>()->AnchoredPosition();
  }
};

struct Counter : Object {
  void Count() { ++count; }
  // One digit for each call, so the string shows how often a listener was told as well as in what
  // order: true and then false would read "10".
  void Note(bool value) { told += value ? '1' : '0'; }
  int count = 0;
  std::string told;
};

}  // namespace

TEST_F(Widgets, ButtonsGiveWayAndComeBackToTheirSize) {
  const auto button = Make(R"({"components": {"RectTransform": {}, "Image": {}, "Button": {}, "ButtonScale": {}},
                               "scale": 2})");
  const auto scale = button->Get<ButtonScale>();
  Press({500, 1000});
  engine.Run(0.05);
  // After 0.05 seconds it is on its way down, so the release that follows starts from a size in
  // between and must still end at exactly 2.
  EXPECT_LT(button->LocalScale().x, 2);
  scale->SetScaleDownValue(0);  // as small as is allowed: a tenth
  Release({500, 1000});
  engine.Run(0.2);
  EXPECT_FLOAT_EQ(button->LocalScale().x, 2);
  Press({500, 1000});
  engine.Run(0.2);
  // The limit of a tenth applies to the object's own scale: 2 * 0.1 = 0.2.
  EXPECT_FLOAT_EQ(button->LocalScale().x, 0.2f);
  button->SetActive(false);
  // Checked without running a frame: the size has to be back as soon as the object is turned off,
  // or it would be small when shown again.
  EXPECT_FLOAT_EQ(button->LocalScale().x, 2) << "nobody tells it of the finger's end";
}

TEST_F(Widgets, APressedButtonColoursItsPicturesButNotItsWords) {
  const auto button = Make(R"({
    "components": {"RectTransform": {}, "Image": {}, "Button": {}, "ButtonPressEffect": {}},
    "children": [{"name": "Icon", "components": {"Image": {}}},
                 {"name": "Label", "components": {"Text": {"text": "Go", "color": "#ff0000"}}}]})");
  const auto icon = button->FindChild("Icon")->Get<Image>();
  // The expected colours are read from the button itself, so the test does not depend on what its
  // defaults are.
  const auto& colors = button->Get<Button>()->Colors();
  Press({500, 1000});
  EXPECT_EQ(icon->GetColor(), colors.pressed);
  EXPECT_EQ(button->FindChild("Label")->Get<Text>()->GetColor(), (Color{1, 0, 0, 1}));
  Release({500, 1000});
  EXPECT_EQ(icon->GetColor(), colors.normal);
}

TEST_F(Widgets, OneListenerForAllButtonsThatAreThere) {
  const char* const any = R"({"components": {"RectTransform": {}, "Button": {}}})";
  // The empty entry in the middle must be passed over both when listeners are added and when they
  // are removed.
  const std::vector<Ref<Button>> buttons = {Make(any)->Get<Button>(), nullptr, Make(any)->Get<Button>()};
  Counter first, second;
  T_Utility::RegisterListener(buttons, {&first, &Counter::Count});
  T_Utility::RegisterListener(buttons, {&second, &Counter::Count});
  buttons[0]->Click(), buttons[2]->Click();
  // A listener is known by its object together with its method. Both counters use the same method,
  // so removing the first must leave the second: it hears all three clicks, the first only two.
  T_Utility::RemoveListener(buttons, {&first, &Counter::Count});
  buttons[2]->Click();
  EXPECT_EQ(first.count, 2);
  EXPECT_EQ(second.count, 3);
}

TEST_F(Widgets, APopupGrowsEachTimeAndTellsOnceThatItIsThere) {
  const auto popup = Make(R"({
    "components": {"RectTransform": {}, "PopupAnimation": {"duration": 0.4}},
    "children": [{"name": "Dim", "components": {"CanvasGroup": {}}}, {"name": "Panel", "components": {"RectTransform": {}}}]
  })");
  const auto motion = popup->Get<PopupAnimation>();
  const auto panel = popup->FindChild("Panel"), dim = popup->FindChild("Dim");
  Counter completed;
  motion->OnCompleteAnim.Add(&completed, &Counter::Count);
  // Hidden from the moment it is made, before anything is played, so it cannot flash up at full
  // size.
  EXPECT_EQ(panel->LocalScale().x, 0);
  motion->PlayAnim();
  engine.Run(0.2);
  EXPECT_GT(panel->LocalScale().x, 0.5f);
  motion->PlayAnim();  // shown again on the way
  // Playing again starts from the beginning at once, with no frame between.
  EXPECT_EQ(dim->Get<CanvasGroup>()->Alpha(), 0);
  engine.Run(0.3);
  // Half a second has passed since the first play and 0.3 since the second. With a duration of 0.4
  // the first would have ended by now, so a count of 0 shows that it was dropped.
  EXPECT_EQ(completed.count, 0);
  engine.Run(1);
  EXPECT_EQ(completed.count, 1);
  EXPECT_EQ(panel->LocalScale(), Vector3::One());
  EXPECT_EQ(dim->Get<CanvasGroup>()->Alpha(), 1);
}

TEST_F(Widgets, AnElementSlidesUntilItIsStopped) {
  const auto element = Make(R"({"components": {"RectTransform": {}, "AnimShowUIElement": {
    "startPosition": [-500, 0], "endPosition": [0, 0], "duration": 0.5, "AdsHeight": 150}}})");
  const auto motion = element->Get<AnimShowUIElement>();
  const auto place = [&] { return element->Get<RectTransform>()->AnchoredPosition(); };
  motion->Play();
  // AdsHeight is added to the y of both ends: the start of -500, 0 becomes -500, 150 and the end
  // becomes 0, 150.
  EXPECT_EQ(place(), (Vector2{-500, 150}));
  engine.Run(1);
  EXPECT_EQ(place(), (Vector2{0, 150}));
  motion->Play();
  motion->Play();
  // Play puts the element at its start at once, so after Stop it must not be left out there at
  // -500. Neither of the two plays may go on moving it afterwards.
  motion->Stop();  // before it moved
  engine.Run(0.2);
  EXPECT_EQ(place(), (Vector2{0, 150}));
}

TEST_F(Widgets, LooksByNumber) {
  // Two entries carry the number 1. The first of them counts, which is why y ends at 20 and not at
  // 99.
  const auto tab = Make(R"({
    "components": {
      "RectTransform": {}, "Image": {}, "Toggle": {}, "ToggleEffector": {},
      "RectTransformStateHandle": {"duration": 0.5, "ease": "Linear", "stateDatas": [
        {"Index": 0, "anchoredPosition": [0, 0], "sizeDelta": [100, 50]},
        {"Index": 1, "anchoredPosition": [0, 20], "sizeDelta": [200, 50]},
        {"Index": 1, "anchoredPosition": [0, 99]}]},
      "ImageStateHandle": {"imageStateDataList": [{"Index": 0, "Color": "#ffffff"}, {"Index": 1, "Color": "#ff0000"}]}
    }})");
  const auto rect = tab->Get<RectTransform>();
  const auto toggle = tab->Get<Toggle>();
  const auto effector = tab->Get<ToggleEffector>();
  Counter listener;
  effector->OnValueChanged.Add(&listener, &Counter::Note);
  Tap({500, 1000});
  EXPECT_TRUE(toggle->IsOn());
  EXPECT_EQ(tab->Get<Image>()->GetColor(), (Color{1, 0, 0, 1}));
  engine.Run(0.26);
  // Linear over 0.5 seconds: after 0.26 it has gone 0.52 of the way to 20, about 10.4.
  EXPECT_NEAR(rect->AnchoredPosition().y, 10, 1);
  engine.Run(1);
  EXPECT_EQ(rect->AnchoredPosition(), (Vector2{0, 20}));
  EXPECT_EQ(rect->SizeDelta().x, 200);
  Tap({500, 1000});  // a chosen tab stays chosen
  EXPECT_TRUE(toggle->IsOn());
  // No look has the number 7, so everything stays as it is.
  tab->Get<RectTransformStateHandle>()->SetupState(7);
  EXPECT_EQ(rect->AnchoredPosition(), (Vector2{0, 20}));
  effector->SetIsOnWithoutNotify(false);
  // Set without notice, the look changes at once instead of sliding, and no frame is needed.
  EXPECT_EQ(rect->AnchoredPosition(), Vector2());
  // Though a chosen tab ignores taps, one that is no longer chosen must take them again.
  EXPECT_TRUE(toggle->IsInteractable());
  // Told of the first tap and of nothing else: not of the second, which changed nothing, nor of
  // the quiet change.
  EXPECT_EQ(listener.told, "1");
}

TEST_F(Widgets, ASwitchMirrorsHowItIsBuilt) {
  const auto built = Make(R"({
    "components": {"RectTransform": {}, "Image": {}, "Toggle": {"isOn": true}, "SwitchToggleAnimator": {}},
    "children": [{"name": "Fill", "components": {"Image": {"color": "#00ff00"}}},
                 {"name": "Handle", "components": {"RectTransform": {"anchoredPosition": [30, 5]}}}]
  })");
  const auto knob = [&] { return PlaceOf(built, "Handle"); };
  const auto toggle = built->Get<SwitchToggleAnimator>();
  // It is built switched on, so the handle's place in the template is the one for on. The place
  // for off is its mirror image in x, from 30 to -30, with y kept at 5.
  EXPECT_EQ(knob(), (Vector2{30, 5}));
  toggle->SetValue(false);
  // A plain SetValue jumps, unlike the one below, which has not moved yet when it is first looked
  // at.
  EXPECT_EQ(knob(), (Vector2{-30, 5}));
  toggle->SetValue(true, true, true);  // through its listeners: it slides
  EXPECT_EQ(knob(), (Vector2{-30, 5}));
  engine.Run(0.3);
  EXPECT_EQ(knob(), (Vector2{30, 5}));
  EXPECT_EQ(built->FindChild("Fill")->Get<Image>()->GetColor(), (Color{0, 1, 0, 1}));
}

TEST_F(Widgets, BarsFill) {
  const auto bar = Make(R"({"components": {"Image": {"fillAmount": 0.3}, "ImageSlider": {}}})")->Get<ImageSlider>();
  const auto filled = [&] { return bar->Get<Image>()->FillAmount(); };
  bar->SetValue(5);  // of nothing
  // No maximum has been given yet. The bar keeps the fill it was built with instead of dividing by
  // zero.
  EXPECT_FLOAT_EQ(filled(), 0.3f);
  bar->SetValue(5, 20);
  EXPECT_FLOAT_EQ(filled(), 0.25f);
  bar->SetProgress(0.99f);
  // A bar that is almost full must not look full, so 0.99 is drawn as 0.95.
  EXPECT_FLOAT_EQ(filled(), 0.95f);
  bar->SetValueSmooth(40, 1);
  engine.Run(2);
  // More than the maximum fills the bar to exactly 1.
  EXPECT_FLOAT_EQ(filled(), 1);

  const auto slider = Make(R"({"components": {"Slider": {"minValue": 0, "maxValue": 10},
                               "SliderValidator": {"Range": [2, 6], "Progress": 9}}})")
                          ->Get<SliderValidator>();
  // Held at 6, the upper end of Range, although the slider itself would go on to 10.
  EXPECT_FLOAT_EQ(slider->Get<Slider>()->Value(), 6);
  slider->SetValue(0.25f);
  // The value is a share of Range and not of the slider: 2 + 0.25 * (6 - 2) = 3. Reading it back
  // gives the share again.
  EXPECT_FLOAT_EQ(slider->Get<Slider>()->Value(), 3);
  EXPECT_FLOAT_EQ(slider->Value(), 0.25f);
}

TEST_F(Widgets, AGridStandsInTheMiddle) {
  struct Case {
    const char* what;
    size_t cells;
    Vector2 size;
    const char* fields;
    std::vector<float> expected;  // the left edges
  };
  // Four cells and three gaps take 4 * 100 + 3 * 10 = 430 of 500, so the row begins at 70 / 2 = 35
  // and goes on in steps of 110. A last row of three takes 320 and begins at 90. A grid of 50
  // still gets one column, which stands out equally on both sides: (50 - 100) / 2 = -25. Cells
  // that fit their parent grow no larger than cellSize; in 100 by 100 they halve so that all four
  // have room.
  const Case cases[] = {
      {"a last row of three", 7, {500, 400}, R"("spacing": [10, 10])", {35, 145, 255, 365, 90, 200, 310}},
      {"it begins at the left",
       7,
       {500, 400},
       R"("spacing": [10, 10], "centerLastRow": false)",
       {35, 145, 255, 365, 35, 145, 255}},
      {"narrower than a cell", 2, {50, 400}, R"("spacing": [0, 0])", {-25, -25}},
      {"as large as can be, then as many in a row",
       4,
       {200, 1000},
       R"("autoControlChildSize": true)",
       {0, 100, 0, 100}},
      {"half as large", 4, {100, 100}, R"("autoControlChildSize": true)", {0, 50, 0, 50}},
  };
  for (const Case& c : cases) {
    const auto grid =
        Make(R"({"components": {"RectTransform": {}, "CenteredGridLayoutGroup": {"cellSize": [100, 100], )" +
             std::string(c.fields) + "}}}");
    const auto rect = grid->Get<RectTransform>();
    rect->SetSize(c.size);
    for (size_t i = 0; i < c.cells; ++i) SceneObject::Make("cell", grid)->Add<RectTransform>();
    engine.Frame();
    std::vector<float> edges;
    // The anchor's share of the width plus the offset gives the edge as measured from the grid's
    // left, whichever anchors the layout has chosen.
    for (const SceneObject* const cell : grid->Children())
      edges.push_back(cell->Get<RectTransform>()->OffsetMin().x + c.size.x * cell->Get<RectTransform>()->AnchorMin().x);
    // Pointwise also fails when the number of edges differs.
    EXPECT_THAT(edges, testing::Pointwise(testing::FloatNear(0.01f), c.expected)) << c.what;
  }
}

TEST_F(Widgets, PanelsKeepClearOfCutouts) {
  struct Case {
    const char* what;
    Rect safe;
    std::vector<Rect> cutouts;
    Vector2 min, max;
  };
  // Places count from the bottom left of 1000 by 2000. A bar of 100 above is 0.05 of the height,
  // and half of it leaves 0.975. Below, the whole 0.05 is kept clear. The lower anchor of 0.1 from
  // the template stays where the cut is above; in the other cases it becomes what the lower edge
  // needs, 0.05 or 0. A hole of 100 at the left takes 0.1 of the width, and a speck 5 high is
  // ignored.
  const Case cases[] = {
      {"a bar above: half of it is enough", {0, 0, 1000, 1900}, {}, {0, 0.1f}, {1, 0.975f}},
      {"a bar below", {0, 100, 1000, 1900}, {}, {0, 0.05f}, {1, 1}},
      {"a notch that the area forgot", {0, 0, 1000, 2000}, {{400, 1900, 200, 100}}, {0, 0.1f}, {1, 0.975f}},
      {"a hole at the left", {0, 0, 1000, 2000}, {{0, 900, 100, 100}}, {0.1f, 0}, {1, 1}},
      {"a speck", {0, 0, 1000, 2000}, {{400, 1995, 200, 5}}, {0, 0}, {1, 1}},
  };
  for (const Case& c : cases) {
    Window::SetShape({.size = {1000, 2000}, .safeArea = c.safe, .cutouts = c.cutouts});
    const auto screen = Make(R"({"components": {"RectTransform": {"place": "fill"},
                                 "SafeAreaUIAdjuster": {"rectPanelSafes": ["#Panel"]}},
                                 "children": [{"name": "Panel", "components": {"RectTransform": {
                                   "anchorMin": [0, 0.1], "anchorMax": [1, 1], "sizeDelta": [7, 7]}}}]})");
    const auto panel = screen->FindChild("Panel")->Get<RectTransform>();
    EXPECT_NEAR((panel->AnchorMin() - c.min).Length(), 0, 1e-5f) << c.what;
    EXPECT_NEAR((panel->AnchorMax() - c.max).Length(), 0, 1e-5f) << c.what;
    // The 7 by 7 of the template must go, or the panel would reach beyond the anchors just worked
    // out.
    EXPECT_EQ(panel->SizeDelta(), Vector2()) << c.what;
    // The shape changes while the screen is open, and the panel has to follow without a frame
    // being run.
    Window::SetShape({.size = {1000, 2000}, .safeArea = {100, 0, 900, 2000}});
    EXPECT_EQ(panel->AnchorMin().x, 0.1f) << "the phone was unfolded";
    Window::SetShape({.size = {1000, 2000}, .safeArea = c.safe, .cutouts = c.cutouts});
    // The first numbers must come out again, so nothing of the shape in between may remain in the
    // anchors.
    EXPECT_NEAR((panel->AnchorMin() - c.min).Length(), 0, 1e-5f) << c.what << ", and folded again";
  }
}

TEST_F(Widgets, TouchesAreCaughtWhileAnybodyHoldsALock) {
  const auto blocker =
      Make(
          R"({"components": {"RectTransform": {"place": "fill"}, "Canvas": {}, "UIFullScreenBlocker": {}, "Image": {}}})")
          ->Get<UIFullScreenBlocker>();
  const auto blocks = [&] { return blocker->Get<Canvas>()->IsEnabled(); };
  EXPECT_FALSE(blocks());
  blocker->Lock(3), blocker->Lock(3), blocker->Lock(5);
  blocker->Unlock(3);
  EXPECT_TRUE(blocks());
  blocker->Unlock(5);
  // Key 3 was locked twice and unlocked once, and still nothing is held. Locks are kept by key and
  // not counted, so one Unlock ends any number of Locks with the same key.
  EXPECT_FALSE(blocks());
  blocker->Lock(3), blocker->Lock(5), blocker->Unlock(UIFullScreenBlocker::AllKeys);
  EXPECT_FALSE(blocks());
}

TEST_F(Widgets, RedDotsWithOneKeyAreLitTogether) {
  // The dots and the calls below share this one factory through Instance, so it is made before
  // them.
  SceneObject::Make("dots")->Add<NotifyFactory>();
  const char* const dot = R"({"components": {"Image": {}, "NotifyElement": {"keyName": "DailyGift"}}})";
  const auto first = Make(dot), second = Make(dot);
  engine.Frame();
  EXPECT_FALSE(first->Get<Image>()->IsEnabled());
  NotifyFactory::Instance()->InvokeNotify(NotifyKeyName::DailyGift, true);
  NotifyFactory::Instance()->InvokeNotify(NotifyKeyName::Profile, true);  // nobody shows it
  engine.Run(0.04);
  // Made after the notice was given, this dot has to learn the state from the factory when it
  // appears.
  const auto late = Make(dot);
  engine.Frame();
  for (const auto& each : {first, second, late}) EXPECT_TRUE(each->Get<Image>()->IsEnabled());
  // A notice for a key that no dot shows is not kept.
  EXPECT_FALSE(NotifyFactory::Instance()->GetNotifyState(NotifyKeyName::Profile));
  NotifyFactory::Instance()->InvokeNotify(NotifyKeyName::DailyGift, true);
  // No frame runs between the notice and the end of the dots, and the notice must not light the
  // one made afterwards.
  for (const auto& each : {first, second, late}) Destroy(each);
  const auto fresh = Make(dot);  // the state went with the last of the others
  engine.Run(0.04);
  EXPECT_FALSE(fresh->Get<Image>()->IsEnabled());
}

TEST_F(Widgets, ADotPulsesAndIsAsBeforeWhenItStops) {
  const auto dot = Make(R"({"scale": 2, "components": {"Image": {}, "NotifyScaleAnim": {"ActiveOnStart": true}}})");
  const auto size = [&] { return dot->LocalScale().x; };
  engine.Run(0.5);
  // A pulse grows to 1.2 times the object's own size, 2 * 1.2 = 2.4, in half a second and takes
  // another half to come back.
  EXPECT_NEAR(size(), 2.4f, 0.04f);
  engine.Run(0.5);
  EXPECT_NEAR(size(), 2, 0.04f);
  engine.Run(0.25);
  // Started in the middle of a pulse, it must take 2 as its base again. From a size in between,
  // such as 2.2, the peak would be 2.64, and each restart would make the dot larger.
  dot->Get<NotifyScaleAnim>()->StartScaleAnim();  // from the same size as the first time
  engine.Run(0.5);
  EXPECT_NEAR(size(), 2.4f, 0.04f);
  dot->SetActive(false);
  EXPECT_FLOAT_EQ(size(), 2);
}

TEST_F(Widgets, ABackgroundIsAsWideAsItsTextNeeds) {
  const auto sign = Make(R"({
    "components": {"RectTransform": {}, "CasualUISizer": {"backgroundRect": ".", "targetText": "#Label", "minWidth": 200}},
    "children": [{"name": "Label", "components": {"Text": {"text": "Hi", "size": 40}}}]})");
  const auto text = sign->FindChild("Label")->Get<Text>();
  engine.Frame();
  // "Hi" needs less than the minimum even with its margins, so minWidth decides.
  EXPECT_FLOAT_EQ(sign->Get<RectTransform>()->Size().x, 200);
  text->SetText("A long way to the mountains");
  engine.Frame();
  // Makes sure that the text is well past the minimum of 200, so that the next line tests the
  // margin of 120 and not minWidth.
  EXPECT_GT(text->PreferredWidth(), 300);
  EXPECT_FLOAT_EQ(sign->Get<RectTransform>()->Size().x, text->PreferredWidth() + 120);
}

TEST_F(Widgets, TextsBendAndPicturesShade) {
  const auto title = Make(R"({"components": {"RectTransform": {"sizeDelta": [800, 100]},
    "Text": {"text": "mmmmm", "size": 40}, "TextCurveEffect": {"curveScale": 25}}})")
                         ->Get<Text>();
  engine.Frame();
  // Five equal letters lie evenly about the middle, so the third stands at the top of the bend and
  // the first and last mirror each other.
  const auto& letters = title->Characters();
  EXPECT_GT(letters[2].corners[0].y, letters[0].corners[0].y + 15);
  EXPECT_NEAR(letters[0].corners[0].y, letters[4].corners[3].y, 1);  // the outermost corners

  ScreenMesh mesh;
  mesh.corners.resize(3);
  // Corners at 0, 10 and 20: the shade runs across the mesh's own width, so the middle one gets
  // half of 255, about 128.
  for (const int i : {0, 1, 2}) mesh.corners[static_cast<size_t>(i)].position = {10.0f * static_cast<float>(i), 0};
  Make(
      R"({"components": {"Image": {}, "HorizontalGradientRenderer": {"leftColor": "#000000", "rightColor": "#ffffff"}}})")
      ->Get<HorizontalGradientRenderer>()
      ->ModifyMesh(mesh);
  EXPECT_EQ(mesh.corners[0].r, 0);
  EXPECT_NEAR(mesh.corners[1].r, 128, 1);
  EXPECT_EQ(mesh.corners[2].r, 255);
}
