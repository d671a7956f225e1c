// The gallery scene, driven as a player would. To look at it in three shapes of window:
//   PICTURES=/tmp build/test_engine_screen --gtest_filter=Gallery.Looks*
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/content/templates.h"
#include "engine/picture/gpu.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "engine/screen/input_field.h"
#include "engine/screen/scroll_view.h"
#include "engine/screen/text.h"
#include "engine/screen/toggle.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

namespace {

// Holds a stepped engine and the gallery scene with a list long enough to scroll. Each test calls
// Load itself, because one of them has to open a window first.
class Gallery : public testing::Test {
 protected:
  // The body runs after the engine member is made, so the folders and the shape are set on a
  // running engine, before any test loads a scene.
  Gallery() {
    ContentFiles::SetFolders({"content", "tests/content"});
    Window::SetShape({.size = {1080, 2400}});
  }
  // Closes the window while the engine member is still alive, also after tests that opened none,
  // and sets the content folders to the main one alone.
  ~Gallery() override {
    Window::Close();
    ContentFiles::SetFolders({"content"});
  }
  // Fills the list with a thousand rows labelled "Wolf number 1" to "Wolf number 1000", then runs
  // a tenth of a second so that the tests meet the scene with its rows in place.
  void Load() {
    const auto load = Scenes::Load("Gallery");
    EXPECT_TRUE(engine.RunUntil([&] { return load->Progress() >= 1; }));
    const Ref<SceneObject> content = Find("Panel/ScrollList/Viewport/Content");
    for (int i = 0; i < 1000; ++i) {
      const Ref<SceneObject> row = Instantiate(Templates::Get("gallery_row"), content);
      row->FindChild("Label")->Get<Text>()->SetText(Format("Wolf number {0}", i + 1));
    }
    engine.Run(0.1);
  }
  // Tries each root of the scene in turn: first its own name against the whole path, then the path
  // beneath it, so paths leave out the root's name. It throws rather than return nothing, which
  // lets callers use the result unchecked.
  static Ref<SceneObject> Find(std::string_view path) {
    for (SceneObject* root : Scene::Find("Gallery")->Roots())
      if (root->Name() == path)
        return Ref<SceneObject>(root);
      else if (const Ref<SceneObject> found = root->FindChild(path))
        return found;
    throw std::runtime_error("the gallery has no " + std::string(path));
  }
  SteppedEngine engine;
};

}  // namespace

// Goes through the shapes even without PICTURES, which only decides whether pictures are written.
// The figures at the end are for the whole scene with its thousand rows.
TEST_F(Gallery, LooksRightInEveryShapeOfWindow) {
  const char* const folder = std::getenv("PICTURES");
  Window::Open({.width = 1080, .height = 2400, .shown = false, .samples = 1});
  Load();
  struct {
    const char* name;
    Vector2Int size;
  } shapes[] = {{"phone", {1080, 2400}}, {"long", {1080, 2520}}, {"tablet", {1536, 2048}}};
  for (const auto& [name, size] : shapes) {
    Window::SetShape({.size = size});
    engine.Run(0.1);
    if (folder) Window::SavePicture(Format("{0}/gallery-{1}.png", folder, name));
  }

  if (folder) {
    Window::SetShape({.size = {1080, 2400}});
    // Find below still looks in the scene "Gallery", so that scene has to stay loaded beside this
    // one.
    Scenes::Load("Popup");
    engine.Run(0.2);
    Window::SavePicture(Format("{0}/gallery-popup.png", folder));
  }
  Find("Studio")->SetActive(false);
  // Lets the change from switching "Studio" off pass, so that the last frame is one in which
  // nothing is new.
  engine.Run(0.1);
  EXPECT_LE(Gpu::ThisFrame().calls, 5);
  EXPECT_LT(Gpu::ThisFrame().bytesSent, 100u);  // nothing changed
}

// Opens no window: touches go straight into the window's signal, at places worked out from the
// elements themselves.
TEST_F(Gallery, AnswersTheFinger) {
  Load();
  const auto centerOf = [](std::string_view path) {
    return RectTransform::WorldToScreen(Find(path)->Get<RectTransform>()->WorldCenter());
  };
  const auto tap = [&](std::string_view path) {
    // The place is worked out anew for each phase, so the release goes to where the element is by
    // then.
    for (const auto phase : {TouchEvent::Phase::Pressed, TouchEvent::Phase::Released})
      Window::Touched()({phase, 1, centerOf(path)});
    engine.Frame();
  };
  const auto toggle = [](std::string_view path) { return Find(path)->Get<Toggle>()->IsOn(); };

  tap("Panel/Tabs/Tab2");
  EXPECT_TRUE(toggle("Panel/Tabs/Tab2"));
  EXPECT_FALSE(toggle("Panel/Tabs/Tab1"));
  EXPECT_FALSE(Find("Panel/Tabs/Tab1/On")->IsActive());
  tap("Panel/SwitchOn");
  EXPECT_FALSE(toggle("Panel/SwitchOn"));

  int clicks = 0;
  // Both buttons get the same counter and a tap, yet one click is expected in total: the locked
  // one must stay silent.
  for (const char* name : {"Panel/Buttons/Play", "Panel/Buttons/Locked"}) {
    const auto button = Find(name)->Get<Button>();
    button->onClick.Add(button.Get(), [&] { ++clicks; });
    tap(name);
  }
  EXPECT_EQ(clicks, 1);

  // A fling down the list: it goes on by itself, and brings other rows.
  const auto list = Find("Panel/ScrollList")->Get<ScrollView>();
  Vector2 at = centerOf("Panel/ScrollList");
  Window::Touched()({TouchEvent::Phase::Pressed, 1, at});
  // Eight moves of 40 make 320 pixels, with a frame after each so that the list can measure a
  // speed. A position beyond 600 afterwards therefore has to come from gliding.
  for (int i = 0; i < 8; ++i) Window::Touched()({TouchEvent::Phase::Moved, 1, at += {0, 40}}), engine.Frame();
  Window::Touched()({TouchEvent::Phase::Released, 1, at});
  // Long enough for the glide to end, as the speed is compared with exactly zero.
  engine.Run(5);
  EXPECT_GT(list->Content()->AnchoredPosition().y, 600);
  EXPECT_EQ(list->Velocity(), Vector2());
  const Ref<SceneObject> seen = Touches::ElementAt(centerOf("Panel/ScrollList"));
  EXPECT_EQ(seen->Name(), "Row");
  // The row now under the middle of the list has to be one from further down.
  EXPECT_GT(seen->SiblingIndex(), 5u);
}

TEST_F(Gallery, ALongTextMovesAlongOnlyWhileItIsTyped) {
  Load();
  const auto field = Find("Panel/InputField")->Get<InputField>();
  const auto place = [&] { return Find("Panel/InputField/Room/Label")->Get<RectTransform>()->AnchoredPosition().x; };
  const float before = place();
  field->BeginEditing();
  Window::Typed()({std::string(200, 'W')});
  engine.Frame();
  // No frame follows this letter, so the label has to stand shifted to the left already when its
  // place is read.
  Window::Typed()({"W"});
  EXPECT_LT(place(), before);
  field->EndEditing();
  // Compared exactly and without a frame: the end of editing puts the label back at once.
  EXPECT_EQ(place(), before);
}

TEST_F(Gallery, TakesWhatIsTyped) {
  Load();
  const auto field = Find("Panel/InputField")->Get<InputField>();
  std::vector<std::string> heard;
  field->onValueChanged.Add(field.Get(), [&](std::string text) { heard.push_back(text); });
  field->onEndEdit.Add(field.Get(), [&](std::string text) { heard.push_back("end " + text); });
  const auto press = [](std::string key) { Window::KeyChanged()({.key = std::move(key), .pressed = true}); };
  Window::Typed()({"x"});  // nobody listens yet
  // Called directly, as a click would. The touch made here lives until the end of the statement,
  // which is long enough for the call.
  field->OnPointerClick(*std::make_unique<Touch>());
  EXPECT_TRUE(field->IsEditing());
  Window::Typed()({"Lin"});
  // The line break is dropped and does not end the editing, since the next text still goes in.
  Window::Typed()({"i\n"});
  // The picture is made of several code points joined into one, so the first Backspace below has
  // to take them together.
  Window::Typed()({"é👩‍🚀"});
  EXPECT_EQ(field->GetText(), "Linié👩‍🚀");
  press("Backspace");  // a whole character as the reader sees it
  // Puts the caret before the last letter of "Linié", so the next Backspace takes the second "i".
  press("Left");
  press("Backspace");
  EXPECT_EQ(field->GetText(), "Liné");
  engine.Frame();
  EXPECT_FALSE(Find("Panel/InputField/Room/Placeholder")->IsActive());
  EXPECT_EQ(Find("Panel/InputField/Room/Label")->Get<Text>()->GetText(), "Liné");
  // Four characters are there, so one more fits: of "12345" only the "1" goes in, at the caret
  // between "n" and "é".
  field->SetCharacterLimit(5);
  Window::Typed()({"12345"});
  EXPECT_EQ(field->GetText(), "Lin1é");
  // Leaves only what the end of editing reports, which is a single notice with the final text and
  // no further change.
  heard.clear();
  Touches::Select({});  // a touch elsewhere
  EXPECT_FALSE(field->IsEditing());
  EXPECT_EQ(heard, (std::vector<std::string>{"end Lin1é"}));
  field->SetTextWithoutNotify("");
  EXPECT_EQ(heard.size(), 1u);
  field->SetReadOnly(true);
  field->BeginEditing();
  EXPECT_FALSE(field->IsEditing());
}
