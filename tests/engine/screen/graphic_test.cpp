/*
 * Checks what images and texts draw, first by the corners of their meshes and later by the pixels
 * of a hidden window. Mesh tests read a graphic right after changing it, while picture tests run
 * the engine before they look. In those, a window of 100 x 200 shows the fixture's canvas of 1000
 * x 2000, so one pixel covers ten units, and pixel rows count from the top.
 */
#include "engine/base/register.h"
#include "engine/screen/text.h"
#include "tests/engine/screen/screen_fixture.h"

using namespace engine;

namespace {

// Left, bottom, right, top of what is drawn, from the pivot.
std::string BoundsOf(Graphic& graphic) {
  // Starts inside out, so that the first corner replaces both. A graphic without corners gives an
  // empty string instead of these numbers.
  Vector2 low{1e6f, 1e6f}, high{-1e6f, -1e6f};
  for (const ScreenVertex& corner : graphic.Mesh().corners) {
    low = {std::min(low.x, corner.position.x), std::min(low.y, corner.position.y)};
    high = {std::max(high.x, corner.position.x), std::max(high.y, corner.position.y)};
  }
  return graphic.Mesh().corners.empty() ? "" : Format("{0:0} {1:0} {2:0} {3:0}", low.x, low.y, high.x, high.y);
}

// From dark on the left to light on the right.
class Fade : public Component, public MeshModifier {
 public:
  // Replaces the colour that the graphic gave each corner, judged by the side of the pivot on
  // which it lies.
  void ModifyMesh(ScreenMesh& mesh) override {
    for (ScreenVertex& corner : mesh.corners) corner.SetColor(corner.position.x < 0 ? Color{0, 0, 0, 1} : Color{});
  }
};

}  // namespace
COMPONENT(Fade)

using Graphics = ScreenTest;

// The image is 200 wide and fills from the left: a quarter is 50, which puts the right edge at
// -100 + 50 = -50. An amount of 0 leaves no corners at all.
TEST_F(Graphics, FilledImagesShowTheirPart) {
  const auto image = Add<Image>("image", {0, 0}, {200, 100});
  image->SetKind(ImageKind::Filled);
  for (const char* sprite : {"", "fill", "⚔"}) {  // plain, with a frame, and as it is
    image->SetSprite(*sprite ? Sprite::Load(sprite) : nullptr);
    image->SetFillAmount(0.25f);
    EXPECT_EQ(BoundsOf(*image), "-100 -50 -50 50") << sprite;
    image->SetFillAmount(7);  // all of it, at most
    EXPECT_EQ(BoundsOf(*image), "-100 -50 100 50") << sprite;
    image->SetFillAmount(0);
    EXPECT_EQ(BoundsOf(*image), "") << sprite;
  }
}

TEST_F(Graphics, CornersOfStretchedFramesKeepTheirSize) {
  const auto image = Add<Image>("image", {0, 0}, {500, 300});
  image->SetSprite(Sprite::Load("button"));
  const Vector4 border = image->GetSprite()->Border();
  // Nine pieces of four corners each. Corner 2 is the inner corner of the lower left piece, so it
  // lies one border away from both edges.
  EXPECT_EQ(image->Mesh().corners.size(), 36u);
  EXPECT_FLOAT_EQ(image->Mesh().corners[2].position.x, -250 + border.x);
  EXPECT_FLOAT_EQ(image->Mesh().corners[2].position.y, -150 + border.w);
  // The borders have to shrink here, or the pieces would reach out of the rectangle.
  image->GetRect().SetSize({20, 20});  // no room for them
  EXPECT_EQ(BoundsOf(*image), "-10 -10 10 10");
}

TEST_F(Graphics, ModifiersHaveTheLastWord) {
  const auto image = Add<Image>("image", {0, 0}, {100, 100});
  // Plain red would give 255 for r and 0 for g, the opposite of what both checks below expect, so
  // they pass only through the modifier.
  image->SetColor({1, 0, 0, 1});
  image->Owner().Add<Fade>();
  // Makes the mesh read below a new one that has gone through the modifier just added.
  image->MarkLookChanged();
  EXPECT_EQ(image->Mesh().corners[0].r, 0);
  EXPECT_EQ(image->Mesh().corners[3].g, 255);
}

TEST_F(Graphics, TextsMeasureThemselvesAndLetEffectsMoveTheirLetters) {
  const auto text = SceneObject::Make("text", canvas)->Add<Text>();
  text->GetRect().SetSize({300, 100});
  text->SetText("one two");
  const float width = text->PreferredWidth();
  EXPECT_GT(width, 80);
  text->SetSize(72);
  // Twice the width at 72 means that the text began at size 36.
  EXPECT_NEAR(text->PreferredWidth(), width * 2, 2);
  const float line = text->PreferredHeight();
  text->SetText("one two three four five");
  EXPECT_FLOAT_EQ(text->PreferredHeight(), line * 3);
  // The three lines are too high for a rectangle of 100 at size 72, so a smaller size within 10 to
  // 72 has to be picked.
  text->SetAutoSize(true, 10, 72);
  EXPECT_LT(text->UsedSize(), 72);
  // 3 + 3 + 5 + 4 + 4 letters.
  EXPECT_EQ(text->Characters().size(), 19u);  // blanks have no letter

  const Rect bounds = text->Bounds();
  // Characters hands out the letters themselves, so an effect changes them in place and then has
  // to call CharactersMoved for the change to count.
  for (TextCharacter& letter : text->Characters())
    for (Vector2& corner : letter.corners) corner.y += 25;
  text->CharactersMoved();
  engine.Frame();
  EXPECT_FLOAT_EQ(text->Bounds().y, bounds.y + 25);
  // Lays the letters out afresh, which drops what the effect did to them.
  text->RebuildNow();
  EXPECT_FLOAT_EQ(text->Bounds().y, bounds.y);

  int heard = 0;
  // One signal serves all texts. Setting the text that is already there must not raise it.
  Text::TextChanged().Add(text.Get(), [&](Text&) { ++heard; });
  text->SetText("one two three four five");
  EXPECT_EQ(heard, 0);
  text->SetText("six");
  EXPECT_EQ(heard, 1);
}

// Icons come over a few frames. When there are more than the atlas holds, those that nobody sees go, and come again.
TEST_F(Graphics, IconsStayWhileTheyAreSeen) {
  // The two images lie 500 units above and below the centre, which is 50 pixels, hence the looks
  // at rows 50 and 150.
  Window::Open({.width = 100, .height = 200, .shown = false, .samples = 1});
  const auto seen = Add<Image>("seen", {0, 500}, {600, 600}), hidden = Add<Image>("hidden", {0, -500}, {600, 600});
  seen->SetSprite(Sprite::Load("🟥")), hidden->SetSprite(Sprite::Load("🟦"));
  const auto colors = [&] {
    // Gives icons that are still on their way the frames they need to arrive.
    engine.Run(0.1);
    const Window::Pixels pixels = Window::TakePicture();
    const Color upper = pixels.At(50, 50), lower = pixels.At(50, 150);
    return Format("{0:0} {1:0} {2:0}, {3:0} {4:0} {5:0}", upper.r, upper.g, upper.b, lower.r, lower.g, lower.b);
  };
  EXPECT_EQ(colors(), "1 0 0, 0 0 1");
  // Out of sight, its icon may be dropped to make room for others.
  hidden->Owner().SetActive(false);
  const Sprite::Place before = seen->GetSprite()->Find();
  // Asks for a place for 1500 different sprites, "cell #000000" onwards. The frames in between
  // draw the seen image again and again, which marks its icon as in use.
  for (int i = 0; i < 1500; ++i) {
    Sprite::Load(Format("cell #{0:D6}", i))->Find();
    if (i % 100 == 0) engine.Frame();
  }
  EXPECT_EQ(colors(), "1 0 0, 0 0 0");
  // The icon in sight has not just come back, it never moved.
  EXPECT_EQ(seen->GetSprite()->Find().part.x, before.part.x);
  hidden->Owner().SetActive(true);
  EXPECT_EQ(colors(), "1 0 0, 0 0 1");
  Window::Close();
}

// The graphics card only gets the part of it that can be seen.
TEST_F(Graphics, WhatIsMuchLargerThanItsMaskLooksTheSameThroughIt) {
  Window::Open({.width = 100, .height = 200, .shown = false, .samples = 1});
  const auto frame = Add("frame", {}, {400, 600});
  // The frame covers pixels 30 to 70 across and 70 to 130 down. The image reaches 3000 units from
  // its centre to each side, and no point of the frame is further than 1500 from there, so it
  // fills the frame in each pose.
  const auto image = Add<Image>("image", {900, -700}, {6000, 6000}, Ref<SceneObject>(frame->Owner()));
  image->SetSprite(Sprite::Load("🌈"));
  const auto mask = frame->Owner().Add<Mask>();
  const auto seen = [&] {
    engine.Run(0.1);
    return Window::TakePicture();
  };
  struct Pose {
    float turn;
    Vector3 scale;
  };
  // Quarter turns, a mirrored image and a slanted one, as each asks for a different part of the
  // image.
  for (const Pose& pose : {Pose{0, {1, 1, 1}}, {90, {1, 1, 1}}, {180, {1, 1, 1}}, {0, {-1, 1, 1}}, {30, {1, 1, 1}}}) {
    image->Owner().SetLocalEulerAngles({0, 0, pose.turn});
    image->Owner().SetLocalScale(pose.scale);
    mask->SetEnabled(false);
    const Window::Pixels whole = seen();
    mask->SetEnabled(true);
    const Window::Pixels masked = seen();
    // Inside the image but outside the frame, so the mask has to leave it black.
    EXPECT_EQ(masked.At(20, 100), (Color{0, 0, 0, 1}));
    // The second number guards the first: if the picture were one plain colour, a wrong part of it
    // would look right too.
    float differs = 0, varies = 0;
    // Stays two pixels inside the frame, clear of its edges.
    for (int y = 72; y < 128; ++y)
      for (int x = 32; x < 68; ++x) {
        const Color a = masked.At(x, y), b = whole.At(x, y), first = whole.At(32, 72);
        differs = std::max({differs, std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)});
        varies = std::max({varies, std::abs(first.r - b.r), std::abs(first.g - b.g), std::abs(first.b - b.b)});
      }
    EXPECT_LT(differs, 0.03f) << pose.turn;
    EXPECT_GT(varies, 0.1f) << pose.turn;
  }

  const auto around = Add("around", {0, 800}, {400, 200});  // of which it is scrolled out
  around->Owner().Add<Mask>();
  // Stays where it is, 300 units up and down from the centre, while the new mask begins at 700
  // above it. Nothing is left to draw, and no triangle may be sent.
  frame->Owner().SetParent(Ref<SceneObject>(around->Owner()), Keep::World);
  engine.Run(0.1);
  EXPECT_EQ(Gpu::ThisFrame().triangles, 0);
  Window::Close();
}
