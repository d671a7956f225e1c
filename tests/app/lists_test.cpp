// The list of ./play --content tests/content --scene Lists. To look at it:
//   PICTURES=/tmp build/test_app --gtest_filter=ListSample*
#include <gtest/gtest.h>

#include <cstdlib>

#include "devtools/list_sample.h"
#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/picture/window.h"
#include "tests/support/stepped_engine.h"

using namespace game;

TEST(ListSample, AThousandCellsUnderFiftyHeadersComeToRestOnTheLine) {
  const char* const folder = std::getenv("PICTURES");
  engine::SteppedEngine engine;
  ContentFiles::SetFolders({"content", "tests/content"});
  // The picture needs a real window, though a hidden one. Without it the shape alone is set, so
  // the layout is 1080 by 2000 either way.
  if (folder)
    Window::Open({.width = 1080, .height = 2000, .shown = false, .samples = 1});
  else
    Window::SetShape({.size = {1080, 2000}});
  const auto scene = Scenes::Load("Lists");
  EXPECT_TRUE(engine.RunUntil([&] { return scene->Progress() == 1; }));
  engine.Frame();
  const auto list = FindFirst<IFS_Data>();
  // Fifty groups have 49 gaps between them, and the gaps are placeholders too, which makes 1099.
  EXPECT_EQ(list->PlaceHolders().size(), 1000u + 50 + 49);
  list->SetContentAnchor({0, 5050});
  engine.Run(3);
  const float line = list->ViewportSize().y / 2;
  // A slot's y runs downwards from zero, so its negation less the content's scroll is its distance
  // from the top. With half a viewport of 900 and a scroll of 5000, a slot at -5900 fits.
  EXPECT_TRUE(std::ranges::any_of(list->PlaceHolders(), [&](const IFS_Slot& slot) {
    return !slot->IsSpace() &&
           std::abs(-slot->AnchoredPosition.y - list->ScrollRect()->Content()->AnchoredPosition().y - line) < 0.1f;
  }));
  if (folder) Window::SavePicture(std::string(folder) + "/lists.png");
  ContentFiles::SetFolders({"content"});
  Window::Close();
}
