/*
 * Checks how sprites are found by their address, how shapes are painted into pixels, what photos
 * cost in memory and how the atlas shares out its pages. The atlas tests work on an atlas of their
 * own and watch its version, which changes when places handed out earlier are lost. The sprite
 * tests need a running engine, and the one for photos a window as well.
 */
#include <gtest/gtest.h>

#include "engine/content/files.h"
#include "engine/picture/atlas.h"
#include "engine/picture/shape_picture.h"
#include "engine/picture/sprite.h"
#include "engine/picture/window.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

TEST(Sprites, AreNamedByShapesColoursAndCharacters) {
  SteppedEngine engine;
  EXPECT_EQ(Sprite::Load("things/gem"), Sprite::Load("things/gem"));
  EXPECT_GT(Sprite::Load("button #ff0000")->Border().x, 10);  // a frame, to be stretched
  EXPECT_EQ(Sprite::Load("👩‍🚀")->Border().x, 0);
  for (const char* wrong : {"", "no_such_shape", "😀 round", "button button", "abc", "../shapes"})
    EXPECT_THROW(Sprite::Load(wrong), std::invalid_argument) << wrong;
}

TEST(Sprites, ShapesAreRoundFilledAndTinted) {
  SteppedEngine engine;
  // A corner of half the size makes the square a disc. Its layer runs from white to black, which
  // Paint multiplies by the tint.
  const ShapePicture disc{.size = {32, 32}, .corner = 16, .layers = {{.top = {1, 1, 1, 1}, .bottom = {0, 0, 0, 1}}}};
  const std::vector<uint8_t> pixels = disc.Paint({32, 32}, {1, 0.5f, 0, 1});
  const auto at = [&](int x, int y, int part) { return int{pixels[static_cast<size_t>((y * 32 + x) * 4 + part)]}; };
  // The middle of this pixel is about 21.9 from the centre of the disc, beyond its radius of 16.
  EXPECT_EQ(at(0, 0, 3), 0);  // the corner is free
  EXPECT_EQ(at(16, 16, 3), 255);
  EXPECT_GT(at(16, 2, 0), at(16, 29, 0) + 150);  // from top to bottom
  EXPECT_NEAR(at(16, 2, 1), at(16, 2, 0) / 2, 2);
  EXPECT_EQ(at(16, 2, 2), 0);
}

// The film of a photo as large as the window takes ten times as much as the photo.
TEST(Sprites, PhotosLeaveNoFilmBehind) {
  SteppedEngine engine;
  ContentFiles::SetFolders({"content", "tests/content"});
  Window::Open({.width = 500, .height = 1000, .shown = false, .samples = 1});
  engine.Frame();
  // A small photo comes first, so that what stays after any photo is already in the memory
  // measured before the large one.
  Sprite::Load("photos/corner 32x32")->Find();
  engine.Run(0.1);
  const size_t before = Gpu::Memory();
  Sprite::Load("photos/corner")->Find();
  engine.Run(0.1);
  // Without a size the photo takes the window's, so 500 * 1000 pixels of 4 bytes may remain and
  // nothing else.
  EXPECT_EQ(Gpu::Memory() - before, 500 * 1000 * 4);
  Window::Close();
  // The folders outlive the engine of this test, so they are put back for the next one.
  ContentFiles::SetFolders({"content"});
}

TEST(Atlas, GivesEachPictureItsOwnRoomAndBeginsAnewWhenFull) {
  Atlas atlas(Texture::Kind::Color, 1);
  const uint32_t version = atlas.Version();
  struct Taken {
    int x, y, width, height;
  };
  std::vector<Taken> all;
  for (int i = 0; atlas.Version() == version; ++i) {
    // Ends the loop should the version never change.
    ASSERT_LT(i, 1000);
    // Sides between 20 and 399 in a mixed order: 20 x 20, then 57 x 73, then 94 x 126.
    const int width = 20 + i * 37 % 380, height = 20 + i * 53 % 380;
    const Atlas::Place place = atlas.Reserve(width, height);
    // This place belongs to the emptied atlas and may rightly overlap the earlier ones, so it
    // isn't compared with them.
    if (atlas.Version() != version) break;
    // Two rectangles are apart if one ends before the other begins on either axis; touching edges
    // are allowed.
    for (const Taken& other : all)
      ASSERT_TRUE(place.x + width <= other.x || other.x + other.width <= place.x || place.y + height <= other.y ||
                  other.y + other.height <= place.y);
    ASSERT_TRUE(place.x >= 0 && place.x + width <= Atlas::PageSize && place.y >= 0 &&
                place.y + height <= Atlas::PageSize);
    all.push_back({place.x, place.y, width, height});
  }
  EXPECT_GT(all.size(), 40u);  // most of the page was used
  EXPECT_THROW(atlas.Reserve(Atlas::PageSize, 10), std::length_error);
}

TEST(Atlas, EmptiesThePageThatNobodyUsed) {
  Atlas atlas(Texture::Kind::Color, 3);
  std::vector<Atlas::Place> large;
  for (int i = 0; i < 3; ++i) large.push_back(atlas.Reserve(2000, 2000));
  // Page by page, the first and the last place are marked, which leaves the middle one to be given
  // up.
  for (const size_t used : {0, 2}) atlas.MarkUsed(large[used].page);
  const uint32_t version = atlas.Version();
  const Atlas::Place next = atlas.Reserve(2000, 2000);
  EXPECT_NE(atlas.Version(), version);
  EXPECT_EQ(next.page, large[1].page);
  // The other two places must outlive the change of version.
  for (size_t i = 0; i < 3; ++i) EXPECT_EQ(atlas.Has(large[i]), i != 1);
  EXPECT_TRUE(atlas.Has(next));
}
