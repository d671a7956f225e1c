/*
 * Checks what elements hear from fingers and keys, in which order, and what state buttons,
 * toggles, sliders, fields and lists are left in. Events go straight into the window's signals and
 * take effect within the call, so many tests run no frame at all. Frames are run where time
 * counts, as for gliding lists and hasty taps. Small components write each call into a string,
 * which tests compare as a whole and often empty with std::exchange before the next step.
 */
#include <SDL2/SDL_keyboard.h>

#include "engine/base/register.h"
#include "engine/screen/input.h"
#include "engine/screen/input_field.h"
#include "engine/screen/scroll_view.h"
#include "engine/screen/slider.h"
#include "engine/screen/toggle.h"
#include "tests/engine/screen/screen_fixture.h"

using namespace engine;

namespace {

// Notes all that it hears of.
class Listener : public Component,
                 public PressHandler,
                 public ReleaseHandler,
                 public ClickHandler,
                 public HoverHandler {
 public:
  void OnPointerDown(Touch&) override { heard += "down "; }
  void OnPointerUp(Touch&) override { heard += "up "; }
  void OnPointerClick(Touch&) override { heard += "click "; }
  void OnPointerExit(Touch&) override { heard += "exit "; }
  std::string heard;
};

class Stick : public Component, public DragHandler {
 public:
  // Decides, before any drag begins, whether the finger first has to travel some way. With isLoose
  // off, the first move counts in full.
  void OnInitializePotentialDrag(Touch& touch) override { touch.useDragThreshold = isLoose; }
  void OnBeginDrag(Touch&) override { heard += "begin "; }
  // Adds up the steps, so a test can compare the whole way at once.
  void OnDrag(Touch& touch) override { way += touch.delta; }
  void OnEndDrag(Touch&) override { heard += "end "; }
  std::string heard;
  Vector2 way;
  bool isLoose = true;
};

// Ends the finger that presses it.
class Canceller : public Component, public PressHandler, public ReleaseHandler, public DragHandler {
 public:
  // Cancels from within the call that reports the press, so the touch ends while it is still being
  // handed out.
  void OnPointerDown(Touch& touch) override { Touches::Cancel(touch.finger); }
  void OnPointerUp(Touch&) override { heard += "up "; }
  void OnInitializePotentialDrag(Touch&) override { heard += "drag "; }
  void OnDrag(Touch&) override { heard += "drag "; }
  std::string heard;
};

// Lets touches through inside its hole.
class Hole : public Component, public TouchFilter {
 public:
  // The hole is measured in the same coordinates as the point, which are window pixels here.
  // Everything outside it is caught.
  bool CatchesTouch(Vector2 point, Ref<Camera>) override { return !hole.Contains(point); }
  Rect hole;
};

}  // namespace
COMPONENT(Listener)
COMPONENT(Stick)
COMPONENT(Canceller)
COMPONENT(Hole)

using Touching = ScreenTest;

TEST_F(Touching, ReachesTheTopmostElementThatTakesIt) {
  // Later children lie above earlier ones. The lower image covers 300 to 700 across and the upper
  // one 400 to 600, so x = 350 meets only the lower.
  const auto low = Add<Image>("low", {0, 0}, {400, 400});
  const auto high = Add<Image>("high", {0, 0}, {200, 200});
  EXPECT_EQ(Under({500, 1000}), "high");
  EXPECT_EQ(Under({350, 1000}), "low");
  EXPECT_EQ(Under({100, 100}), "");
  high->SetAlpha(0);  // still there for the finger
  EXPECT_EQ(Under({500, 1000}), "high");
  high->SetTouchable(false);
  EXPECT_EQ(Under({500, 1000}), "low");
  high->SetTouchable(true);
  high->SetEnabled(false);
  EXPECT_EQ(Under({500, 1000}), "low");
  high->SetEnabled(true);
  const auto group = high->Owner().Add<CanvasGroup>();
  // Not blocking lets the finger through to what lies below, whereas not interactable, further
  // down, still stops it there.
  group->SetBlocksTouches(false);
  EXPECT_EQ(Under({500, 1000}), "low");
  group->SetBlocksTouches(true);
  group->SetInteractable(false);  // swallows it
  EXPECT_EQ(Under({500, 1000}), "high");
  low->Owner().MoveToFront();
  EXPECT_EQ(Under({500, 1000}), "low");
}

TEST_F(Touching, GoesByTheOrderOfCanvases) {
  const auto screen = Add("screen", {0, 0}, {1000, 2000});
  Add<Image>("back", {0, 0}, {400, 400}, Ref<SceneObject>(screen->Owner()));
  const auto ground = screen->Owner().Add<Canvas>();
  Add<Image>("front", {0, 0}, {400, 400});
  // Without a sorting of its own, the inner canvas keeps its place among the children, below the
  // image added later.
  EXPECT_EQ(Under({500, 1000}), "front");
  ground->SetOverridesSorting(true);
  ground->SetSortingOrder(10);
  EXPECT_EQ(Under({500, 1000}), "back");
  // A canvas that is switched off takes its images out of reach, whatever its sorting order.
  ground->SetEnabled(false);
  EXPECT_EQ(Under({500, 1000}), "front");
  ground->SetEnabled(true);
  screen->SetAnchoredPosition({10000, 10000});
  EXPECT_EQ(Under({500, 1000}), "front");
}

TEST_F(Touching, PassesMasksAndFiltersOnlyWhereTheyLetIt) {
  const auto window = Add("window", {0, 0}, {200, 200});
  window->Owner().Add<Mask>();
  Add<Image>("long", {0, 0}, {800, 800}, Ref<SceneObject>(window->Owner()));
  EXPECT_EQ(Under({500, 1000}), "long");
  // Inside the long image, which reaches from 100 to 900, but outside the mask, which ends at 600.
  EXPECT_EQ(Under({700, 1000}), "");
  const auto lid = Add<Hole>("lid", {0, 0}, {1000, 2000});
  lid->hole = {450, 950, 100, 100};
  EXPECT_EQ(Under({500, 1000}), "long");
  // Still within the mask, but the hole ends at 550, so the lid takes the touch.
  EXPECT_EQ(Under({580, 1000}), "lid");
}

TEST_F(Touching, ClicksWhereItWasPressedAndReleased) {
  const auto button = Add<Listener>("button", {0, 0}, {200, 200});
  // Lies on top of the button and handles nothing itself, so the press has to go up to its parent.
  Add<Image>("label", {0, 0}, {100, 50}, Ref<SceneObject>(button->Owner()));
  Tap({500, 1000});
  EXPECT_EQ(std::exchange(button->heard, ""), "down up click exit ");
  Press({500, 1000});
  // Still on the button, so nothing is heard. The release outside then brings the exit before the
  // up, and no click.
  Move({480, 990});
  Release({900, 1000});
  EXPECT_EQ(std::exchange(button->heard, ""), "down exit up ");
  Press({500, 1000});
  Send(Phase::Cancelled, {500, 1000});
  EXPECT_EQ(std::exchange(button->heard, ""), "down up exit ");
  Press({500, 1000});
  // Destroyed while the finger is down. The release has to cope with a pressed element that is
  // gone.
  Destroy(Ref<SceneObject>(button->Owner()));
  Release({500, 1000});
}

TEST_F(Touching, ASecondTapInHasteIsNotForWhatLayBelow) {
  const auto below = Add<Listener>("below", {0, 0}, {400, 400});
  const auto popup = Add<Listener>("popup", {0, 0}, {200, 200});
  // Empties the notes as it looks, so each answer covers just the taps since the last one.
  const auto isClicked = [](Listener& listener) {
    return std::exchange(listener.heard, "").find("click") != std::string::npos;
  };
  constexpr Vector2 Middle{500, 1000}, Elsewhere{650, 1000};
  Tap(Middle);
  EXPECT_TRUE(isClicked(*popup));
  // Haste does not matter as long as the same element is hit again.
  Tap(Middle);
  EXPECT_TRUE(isClicked(*popup));
  popup->Owner().SetActive(false);
  Tap(Middle);
  EXPECT_FALSE(isClicked(*below));
  // Just as quick, but away from the last tap and at a place where the popup never was.
  Tap(Elsewhere);
  EXPECT_TRUE(isClicked(*below));

  popup->Owner().SetActive(true);
  engine.Run(0.4);
  Tap(Middle);
  popup->Owner().SetActive(false);
  // After 0.4 seconds with the popup gone, a tap at the same place is meant for what is there now.
  engine.Run(0.4);
  Tap(Middle);
  EXPECT_TRUE(isClicked(*below));

  popup->Owner().SetActive(true);
  engine.Run(0.4);
  Tap(Middle);
  popup->Owner().SetActive(false);
  // The tap is handled within a frame that lasts a whole second. Time alone would let it through,
  // so what counts is whether the new state has been on show.
  PostToMain([&] { Tap(Middle); });
  engine.Frame(1);  // in which nobody saw what had come
  EXPECT_FALSE(isClicked(*below));
}

TEST_F(Touching, DraggingTakesThePressAwayFromWhatLiesOnTheDragged) {
  const auto view = Add<Stick>("view", {0, 0}, {600, 600});
  const auto button = Add<Listener>("button", {0, 0}, {200, 200}, Ref<SceneObject>(view->Owner()));
  Press({500, 1000});
  // Five pixels are too few to begin a drag, while the next move goes far enough.
  Move({505, 1000});
  EXPECT_EQ(view->heard, "");
  Move({505, 1040});
  EXPECT_EQ(view->heard, "begin ");
  // The beginning of the drag ends the press with an up, and the release later brings no click.
  EXPECT_EQ(button->heard, "down up ");
  Release({505, 1050});
  EXPECT_EQ(view->heard, "begin end ");
  EXPECT_EQ(button->heard, "down up exit ");

  view->isLoose = false;
  view->way = {};
  // Left of the button, so the view itself is pressed. Without a threshold, the step of (1, 2)
  // arrives whole.
  Press({300, 1000});
  Move({301, 1002});
  EXPECT_EQ(view->way, (Vector2{1, 2}));
}

TEST_F(Touching, EndsWhenAListenerCancelsIt) {
  const auto button = Add<Canceller>("button", {0, 0}, {200, 200});
  Press({500, 1000});
  Move({500, 1100});
  Release({500, 1100});
  // One up from the cancelling itself. Neither the move nor the release afterwards may reach the
  // component.
  EXPECT_EQ(button->heard, "up ");
}

TEST_F(Touching, SelectsWhatWasPressedLast) {
  const auto first = Add<Button>("first", {0, 0}, {200, 200});
  const auto second = Add<Button>("second", {0, 400}, {200, 200});
  std::string heard;
  first->selected.Add(first.Get(), [&] { heard += "+first "; });
  first->deselected.Add(first.Get(), [&] { heard += "-first "; });
  Press({500, 1000});
  // Selected by the press already, not by the release.
  EXPECT_EQ(heard, "+first ");
  Release({500, 1000});
  Tap(second->Owner().Get<Image>()->GetRect());
  EXPECT_EQ(heard, "+first -first ");
  // Nothing lies there, and touching nothing clears the selection.
  Tap({10, 10});
  EXPECT_FALSE(Touches::Selected());
}

TEST_F(Touching, ButtonsClickWhileTheyAndTheirGroupsCanBeUsed) {
  const auto group = Add("group", {0, 0}, {400, 400})->Owner().Add<CanvasGroup>();
  const auto button = Add<Button>("button", {0, 0}, {200, 200}, Ref<SceneObject>(group->Owner()));
  int clicks = 0;
  button->onClick.Add(button.Get(), [&] { ++clicks; });
  Tap({500, 1000});
  EXPECT_EQ(clicks, 1);
  // Each of the taps from here on lacks something: the button's own permission, its group's, and
  // at last a listener. The count has to stay at 1.
  button->SetInteractable(false);
  Tap({500, 1000});
  button->SetInteractable(true);
  group->SetInteractable(false);
  Tap({500, 1000});
  EXPECT_EQ(clicks, 1);
  group->SetInteractable(true);
  button->onClick.RemoveAll();
  Tap({500, 1000});
  EXPECT_EQ(clicks, 1);
}

TEST_F(Touching, OneToggleOfAGroupIsOn) {
  const auto group = canvas->Add<ToggleGroup>();
  const Ref<Toggle> toggles[] = {Add<Toggle>("a", {0, 0}, {100, 100}), Add<Toggle>("b", {0, 200}, {100, 100})};
  std::string heard;
  for (const Ref<Toggle>& toggle : toggles) {
    toggle->SetGroup(group);
    toggle->onValueChanged.Add(toggle.Get(),
                               [&heard, toggle](bool on) { heard += toggle->Owner().Name() + (on ? "+ " : "- "); });
  }
  toggles[0]->SetIsOn(true);
  // Setting what is already set tells nobody, so "a+ " is heard once.
  toggles[0]->SetIsOn(true);
  EXPECT_EQ(std::exchange(heard, ""), "a+ ");
  Tap({500, 1200});
  // The old one goes off before the new one comes on.
  EXPECT_EQ(std::exchange(heard, ""), "a- b+ ");
  Tap({500, 1200});  // the one that is on stays on
  EXPECT_EQ(heard, "");
  // Still switches the other one off, but neither of them tells anybody.
  toggles[0]->SetIsOnWithoutNotify(true);
  EXPECT_EQ(heard, "");
  EXPECT_FALSE(toggles[1]->IsOn());
  EXPECT_EQ(group->Active(), toggles[0]);
}

TEST_F(Touching, SlidersFollowTheFingerWithinTheirEnds) {
  const auto slider = Add<Slider>("slider", {0, 0}, {400, 50});
  slider->SetRange(10, 20);
  EXPECT_EQ(slider->Value(), 10);
  float heard = 0;
  slider->onValueChanged.Add(slider.Get(), [&](float value) { heard = value; });
  Press({500, 1000});
  // The slider reaches from 300 to 700, so 500 is half of the way from 10 to 20. At 600 it is
  // three quarters, which gives 17.5.
  EXPECT_EQ(heard, 15);
  // Also leaves the slider's height of 50, yet the pressed finger keeps steering it.
  Move({600, 1100});
  EXPECT_FLOAT_EQ(heard, 17.5f);
  Release({2000, 1000});
  // Held to the upper end at 20, and without a notice: what was heard last is still 17.5.
  slider->SetValueWithoutNotify(99);
  EXPECT_EQ(slider->Value(), 20);
  EXPECT_FLOAT_EQ(heard, 17.5f);
  // Counts as the lower end, and is told, since the value goes from 20 to 10.
  slider->SetNormalizedValue(NAN);  // a part of nothing
  EXPECT_EQ(heard, 10);
}

TEST_F(Touching, KeysSteerUnlessTheyGoIntoAField) {
  const auto field = Add<InputField>("field", {0, 0}, {400, 50});
  const auto press = [](const char* key) { Window::KeyChanged()({.key = key, .pressed = true}); };
  // Never released in this test, so the axis comes back whenever no field is being edited.
  press("W");
  EXPECT_EQ(Input::Axis("Vertical"), 1);
  Tap({500, 1000});
  press("D"), press("Return");  // ends it, and is no key for the game either
  EXPECT_FALSE(field->IsEditing());
  EXPECT_FALSE(Input::WasPressed("Return"));
  EXPECT_EQ(Input::Axis("Horizontal"), 0);
  EXPECT_EQ(Input::Axis("Vertical"), 1);  // still down
  // Editing again hides even a key that is held down from the game.
  Tap({500, 1000});
  EXPECT_EQ(Input::Axis("Vertical"), 0);
}

TEST_F(Touching, AFieldIsLeftWhenThePhoneTakesItsKeyboardAway) {
  Window::Open({.width = 1000, .height = 2000, .shown = false, .samples = 1});
  const auto field = Add<InputField>("field", {0, 0}, {400, 50});
  field->BeginEditing();
  engine.Frame();
  EXPECT_TRUE(field->IsEditing());
  // Stops text input behind the field's back. The field learns of it in the next frame.
  SDL_StopTextInput();  // as its back key does
  engine.Frame();
  EXPECT_FALSE(field->IsEditing());
  Window::Close();
}

TEST_F(Touching, APhonesKeyboardCorrectsAVowelAndLeavesItsLetter) {
  const auto field = Add<InputField>("field", {0, 0}, {400, 50});
  field->BeginEditing();
  Window::Typed()({"राजि"});
  // A key from the phone's own keyboard takes back one code point, here the vowel sign, and leaves
  // the letter before it. The sign typed next joins that letter.
  Window::KeyChanged()({.key = "Backspace", .pressed = true, .onScreen = true});
  Window::Typed()({"ी"});
  EXPECT_EQ(field->GetText(), "राजी");
}

TEST_F(Touching, APhonesKeyboardTakesBackOnlyWhatTheFieldTook) {
  const auto field = Add<InputField>("field", {0, 0}, {400, 50});
  // Of "Nova" the field takes three letters, but the phone's keyboard believes that it typed four.
  // The first Backspace therefore pays for the "a", and the second removes the "v".
  field->SetCharacterLimit(3);
  field->BeginEditing();
  Window::Typed()({"Nova"});
  const auto takeBack = [] { Window::KeyChanged()({.key = "Backspace", .pressed = true, .onScreen = true}); };
  takeBack();
  EXPECT_EQ(field->GetText(), "Nov") << "the keyboard forgets the letter that had no room";
  takeBack();
  EXPECT_EQ(field->GetText(), "No");
}

TEST_F(Touching, ListsFollowOneFingerAtATime) {
  const auto view = Add<ScrollView>("view", {0, 0}, {800, 400});
  view->Owner().Add<Canvas>()->SetOverridesSorting(true);
  const auto content = Add("content", {0, 0}, {800, 5000}, Ref<SceneObject>(view->Owner()));
  content->SetPlace("top");
  view->SetContent(content);
  const auto send = [](Phase phase, int64_t finger, Vector2 at) { Window::Touched()({phase, finger, at}); };
  const auto place = [&] { return content->AnchoredPosition().y; };
  send(Phase::Pressed, 1, {300, 900});
  // These 30 pixels are spent on beginning the drag. The list follows from there, so 1000 - 930 =
  // 70.
  send(Phase::Moved, 1, {300, 930});
  send(Phase::Moved, 1, {300, 1000});
  EXPECT_EQ(place(), 70);
  send(Phase::Pressed, 2, {700, 1100});
  // Ignored, as the first finger still has the list.
  send(Phase::Moved, 2, {700, 900});
  EXPECT_EQ(place(), 70);
  send(Phase::Moved, 1, {300, 1010});
  EXPECT_EQ(place(), 80);
  send(Phase::Released, 1, {300, 1010});
  // The first finger is gone, so the second takes over at 910 without a jump, and its next 50
  // pixels count.
  send(Phase::Moved, 2, {700, 910});  // goes on from here
  send(Phase::Moved, 2, {700, 960});
  EXPECT_EQ(place(), 130);
  view->Owner().Get<RectTransform>()->SetAnchoredPosition({10000, 10000});  // its screen is put away
  send(Phase::Moved, 2, {700, 970});
  EXPECT_EQ(place(), 130);
}

TEST_F(Touching, AFlungListGoesOnAsFastOnASlowPhone) {
  constexpr float Speed = 1500, Seconds = 0.5f;
  const auto view = Add<ScrollView>("view", {0, 0}, {400, 400});
  const auto content = Add("content", {0, 0}, {400, 20000}, Ref<SceneObject>(view->Owner()));
  content->SetPlace("top");
  view->SetContent(content);
  // The same drag at different frame rates: half a second at 1500 a second is 6 steps of 125 at 12
  // frames, and 60 steps of 12.5 at 120. The measured speed may be off by 5 percent at most.
  for (const int pictures : {12, 30, 60, 120}) {  // a second
    // Back to the top, so each round has the same long way ahead.
    view->SetVerticalNormalizedPosition(1);
    Vector2 at{500, 1000};
    Press(at);
    for (int i = 0; i < Seconds * static_cast<float>(pictures); ++i) {
      Move(at += {0, Speed / static_cast<float>(pictures)});
      engine.Frame(1.0 / pictures);
    }
    Release(at);
    EXPECT_NEAR(view->Velocity().y, Speed, 0.05f * Speed) << pictures;
  }
}

TEST_F(Touching, ScrolledContentFollowsGlidesAndComesBack) {
  const auto view = Add<ScrollView>("view", {0, 0}, {400, 400});
  const auto content = Add("content", {0, 0}, {400, 1000}, Ref<SceneObject>(view->Owner()));
  content->SetPlace("top");
  view->SetContent(content);
  std::vector<float> told;
  view->onValueChanged.Add(view.Get(), [&](Vector2 at) { told.push_back(at.y); });
  // Whatever the first frame reports is thrown away, so that the next one shows whether a list at
  // rest stays silent.
  engine.Frame();
  told.clear();
  engine.Frame();
  EXPECT_TRUE(told.empty());  // nothing moved

  content->SetAnchoredPosition({0, 300});  // by code
  engine.Frame();
  // 1000 of content in a view of 400 leaves 600 to scroll, so 300 is half of the way. In this
  // measure 1 is the top and 0 the end.
  EXPECT_EQ(told, (std::vector<float>{0.5f}));
  view->SetVerticalNormalizedPosition(1);
  EXPECT_FLOAT_EQ(content->AnchoredPosition().y, 0);

  Press({500, 1000});
  for (int i = 1; i <= 5; ++i) Move({500, 1000 + i * 20.0f}), engine.Frame();
  const float atRelease = content->AnchoredPosition().y;
  // The first step of 20 begins the drag, and the four after it move the list.
  EXPECT_FLOAT_EQ(atRelease, 80);  // from where the drag began
  EXPECT_GT(view->Velocity().y, 100);
  Release({500, 1100});
  engine.Run(0.2);
  EXPECT_GT(content->AnchoredPosition().y, atRelease + 20);

  // Ends the glide, which would otherwise go on from the place set next.
  view->StopMovement();
  view->SetVerticalNormalizedPosition(0);
  EXPECT_FLOAT_EQ(content->AnchoredPosition().y, 600);
  Press({500, 1000});
  Move({500, 1020});
  Move({500, 1220});  // 200 beyond the end: it follows ever less
  EXPECT_GT(content->AnchoredPosition().y, 640);
  EXPECT_LT(content->AnchoredPosition().y, 720);
  Release({500, 1220});
  // Time for the list to come back to its end at 600 after it is let go.
  engine.Run(1.5);
  EXPECT_NEAR(content->AnchoredPosition().y, 600, 0.5);
}
