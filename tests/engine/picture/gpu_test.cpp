/*
 * Draws small pictures into a hidden window and reads pixels back, then puts the graphics layer
 * through what a device may do to it: no window, a lost context, being put away and running short
 * of memory. The fixture opens a window of 40 by 40 for its tests; the one test without it shows
 * that calls without a window are allowed. Textures and buffers report themselves lost when their
 * contents must be written again.
 */
#include "engine/picture/gpu.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>
#include <malloc.h>

#include "engine/picture/sprite.h"
#include "engine/picture/window.h"
#include "tests/support/stepped_engine.h"

namespace engine {
namespace {

// The members lie in the order of the buffer's packing, Float2 and then Color, since the array is
// handed over as it is.
struct Corner {
  Vector2 place;
  uint8_t color[4];
};

// The shift comes from the second buffer, which holds one value for a whole copy, not for a
// corner.
constexpr const char* VertexStage = R"(
layout(location = 0) in vec2 place;
layout(location = 1) in vec4 color;
layout(location = 2) in vec2 shift;
out vec4 tint;
void main() { gl_Position = vec4(place + shift, 0, 1); tint = color; })";
// The fixed point (0.75, 0.25) is the middle of texel (1, 0) in a texture of 2 by 2.
constexpr const char* PixelStage = R"(
in vec4 tint;
uniform vec4 factor;
uniform sampler2D texture0;
out vec4 pixel;
void main() { pixel = tint * factor * texture(texture0, vec2(0.75, 0.25)); })";

class Drawing : public testing::Test {
 protected:
  // The engine is a member, so it exists before the window opens and still does when the
  // destructor closes it.
  Drawing() { Window::Open({.width = 40, .height = 40, .shown = false, .samples = 1}); }
  ~Drawing() override { Window::Close(); }
  SteppedEngine engine_;
};

TEST_F(Drawing, CopiesTexturesScissorAndPartialWritesReachThePicture) {
  Shader shader("test", VertexStage, PixelStage);
  shader.Set("factor", Color{1, 1, 1, 1});
  VertexBuffer corners({Packing::Float2, Packing::Color}), copies({Packing::Float2});
  // This covers the lower left quarter of the picture, from -1 to 0 both ways.
  const Corner quarter[] = {{{-1, -1}, {255, 255, 255, 255}},
                            {{-1, 0}, {255, 255, 255, 255}},
                            {{0, 0}, {255, 255, 255, 255}},
                            {{0, -1}, {255, 255, 255, 255}}};
  corners.SetVertices(quarter);
  corners.SetIndices(std::array<uint32_t, 6>{0, 1, 2, 0, 2, 3});
  // Shift (9, 9) would land far outside; drawing starts at copy 1 and skips it. Shift (1, 1) moves
  // the quarter to the upper right.
  const Vector2 shifts[] = {{9, 9}, {0, 0}, {1, 1}};
  copies.SetVertices(shifts);
  // Without smoothing the one orange texel is read unmixed with its empty neighbours.
  Texture texture(2, 2, {.smooth = false});
  texture.Write(std::array<uint32_t, 4>{}.data());
  // In memory the lowest byte comes first: ff, 80, 00, ff, which is red 255, green 128, blue 0 and
  // full alpha.
  const uint32_t orange = 0xff0080ff;
  texture.Write(1, 0, 1, 1, &orange);
  Texture unused(2, 2);  // what it still has to send must not take the other's place
  unused.Write(0, 0, 1, 1, &orange);

  Gpu::DrawTo(nullptr);
  Gpu::Clear(Color{0, 0, 1, 1});
  Gpu::Draw({.shader = &shader,
             .vertices = &corners,
             .copies = &copies,
             .textures = {&texture, &unused},
             .sides = Sides::Front,
             .scissor = PixelRect{0, 0, 30, 40},
             .firstCopy = 1});
  // Rows count from the top here, so y = 35 of 40 is near the lower edge. The scissor ends at x =
  // 30, which is why the pixel at 35 stays blue though the second copy covers it.
  const Window::Pixels picture = Window::TakePicture();
  const Color orangeSeen{1, 128 / 255.0f, 0, 1}, blue{0, 0, 1, 1};
  EXPECT_EQ(picture.At(5, 35), orangeSeen);  // lower left: the first copy that counts
  EXPECT_EQ(picture.At(25, 5), orangeSeen);  // upper right: the second
  EXPECT_EQ(picture.At(35, 5), blue);        // cut off
  EXPECT_EQ(picture.At(5, 5), blue);
}

TEST_F(Drawing, ATargetIsATextureForLaterCalls) {
  Shader shader("test", VertexStage, PixelStage);
  shader.Set("factor", Color{1, 1, 1, 1});
  VertexBuffer corners({Packing::Float2, Packing::Color}), still({Packing::Float2});
  // One triangle that reaches to 3 covers the whole picture, from -1 to 1, without a seam.
  const Corner all[] = {
      {{-1, -1}, {255, 255, 255, 255}}, {{-1, 3}, {255, 255, 255, 255}}, {{3, -1}, {255, 255, 255, 255}}};
  corners.SetVertices(all);
  still.SetVertices(std::array{Vector2{}});
  RenderTarget target(8, 8, RenderTarget::Holds::ColorAndDepth, 4);
  Gpu::DrawTo(&target);
  Gpu::Clear(Color{0, 1, 0, 1});
  Gpu::DrawTo(nullptr);
  // White corners and a white factor leave the texture's colour as it is, so the green must come
  // from the target.
  Gpu::Draw({.shader = &shader, .vertices = &corners, .copies = &still, .textures = {&target.Picture()}});
  EXPECT_EQ(Window::TakePicture().At(20, 20), (Color{0, 1, 0, 1}));
}

TEST_F(Drawing, AMistakeInAShaderIsReportedOnceAndDrawsNothing) {
  Shader shader("broken", VertexStage, "void main() { nonsense }");
  VertexBuffer corners({Packing::Float2});
  corners.SetVertices(std::array<Vector2, 3>{});
  // Two draws with the same broken shader must add one problem, not two.
  for (int i = 0; i < 2; ++i) Gpu::Draw({.shader = &shader, .vertices = &corners});
  ASSERT_EQ(engine_.TakeProblems().size(), 1u);
}

// Made without the fixture, so that no window is open at first.
TEST(WithoutAWindow, EverythingMayBeCalledAndTheNextWindowStartsEmpty) {
  SteppedEngine engine;
  Texture texture(4, 4);
  texture.Write(std::array<uint32_t, 16>{}.data());
  VertexBuffer corners({Packing::Float2});
  corners.SetVertices(std::array<Vector2, 3>{});
  Gpu::Draw({.vertices = &corners});
  Window::SetShape({.size = {900, 1200}});
  EXPECT_EQ(Window::Shape().safeArea.width, 900);
  engine.Run(0.1);

  // Of the 20 rows 5 and 2 are taken, which leaves 13, and the area begins at the last inset, 2.
  Window::Open({.width = 20, .height = 20, .shown = false, .insets = {0, 5, 0, 2}});
  EXPECT_EQ(Window::Shape().safeArea.height, 13);
  EXPECT_EQ(Window::Shape().safeArea.y, 2);
  Window::SetInsets({1, 0, 0, 0});  // it was unfolded
  EXPECT_EQ(Window::Shape().safeArea.height, 20);
  EXPECT_EQ(Window::Shape().safeArea.width, 19);
  // Both were filled before there was a window, so their owners have to write them again.
  EXPECT_TRUE(texture.IsLost());
  EXPECT_TRUE(corners.IsLost());
  engine.Run(0.1);
  Window::Close();
}

// The window's library then makes a new context, and tells so.
TEST_F(Drawing, BeginsAnewWhenAPhoneTookItsContextAway) {
  Texture texture(1, 1);
  const uint32_t orange = 0xff0080ff;
  texture.Write(&orange);
  SDL_Window* const window = SDL_GL_GetCurrentWindow();
  // Stands in for the phone: the old context is let go and a fresh one takes its place, as the
  // event then announces.
  SDL_GL_MakeCurrent(window, nullptr);
  SDL_GL_MakeCurrent(window, SDL_GL_CreateContext(window));
  SDL_Event reset{.type = SDL_RENDER_DEVICE_RESET};
  SDL_PushEvent(&reset);
  // The event is still waiting in the queue; the loss is noticed when a frame reads it.
  EXPECT_FALSE(texture.IsLost());
  engine_.Frame();
  EXPECT_TRUE(texture.IsLost());  // so that whoever owns it writes it again
  Gpu::DrawTo(nullptr);
  Gpu::Clear(Color{0, 1, 0, 1});
  EXPECT_GT(Window::TakePicture().At(0, 0).g, 0.9f);
}

TEST_F(Drawing, SavesInTheMomentInWhichAPhonePutsTheAppAway) {
  // Static, so the callback needs no capture and the counter lives as long as the callback may be
  // held.
  static int saves = 0;
  App::SaveAtPauseAndEnd([] { ++saves; });
  const auto tell = [](SDL_EventType what) {
    SDL_Event event{.type = static_cast<Uint32>(what)};
    SDL_PushEvent(&event);
  };
  // Pushing the event is enough: the save runs inside that call, before a frame reads the queue.
  // The frame below then meets the same event and must not save again.
  tell(SDL_APP_WILLENTERBACKGROUND);
  EXPECT_EQ(saves, 1) << "there may be no other frame";
  tell(SDL_APP_DIDENTERFOREGROUND);
  engine_.Frame();
  EXPECT_EQ(saves, 1) << "what was told before is read now, and he is back";
  tell(SDL_APP_TERMINATING);
  EXPECT_EQ(saves, 2);
}

TEST_F(Drawing, GivesPicturesBackWhenMemoryIsShort) {
  const Ref<Sprite> gem = Sprite::Load("button");
  gem->Find();
  engine_.Run(0.1);
  const size_t before = Gpu::Memory();
  SDL_Event event{.type = SDL_APP_LOWMEMORY};
  SDL_PushEvent(&event);
  engine_.Frame();
  // At least 8 MiB must have been given back. Asking for the sprite afterwards fetches its texture
  // again, and the memory returns to exactly the former amount.
  EXPECT_LT(Gpu::Memory() + (8 << 20), before);
  EXPECT_NE(gem->Find().texture, nullptr);
  engine_.Run(0.1);
  EXPECT_EQ(Gpu::Memory(), before);
}

TEST_F(Drawing, NothingHoldsTheMemoryOfTexturesThatEnded) {
  // Adds the blocks in use on the heap to those mapped separately, because large allocations are
  // counted in the second number.
  const auto heap = [] { return mallinfo2().uordblks + mallinfo2().hblkhd; };  // theirs, too, where software draws
  const size_t before = heap();
  {
    // At four bytes a pixel 2048 by 2048 makes 16 MiB, so even one texture left behind would break
    // the limit of 8 MiB below. The inner scope ends both objects before the heap is counted.
    RenderTarget film(2048, 2048, RenderTarget::Holds::Color);
    Gpu::DrawTo(&film);
    Texture picture(2048, 2048);
    picture.Take(film, 0, 0);
    Gpu::WaitUntilDrawn();
    picture.Clear();
    Gpu::WaitUntilDrawn();
  }
  for (int frame = 0; frame < 4; ++frame) {
    Gpu::Clear(Color{});
    Gpu::WaitUntilDrawn();
  }
  EXPECT_LT(heap(), before + (8 << 20));
}

}  // namespace
}  // namespace engine
