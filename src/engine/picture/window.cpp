/*
 * Keeps the one SDL window with its OpenGL ES context and turns SDL's events into the engine's
 * own, with places in pixels and y up. The loop calls ReadEvents in the input stage, BeginFrame
 * and Present in the drawing stage. A hidden window is a tiny SDL window whose frames go to a
 * render target of the size asked for, which TakePicture reads back. Places are reckoned from the
 * current shape, be it the real one or one given by a test.
 */
#include "engine/picture/window.h"

#include <SDL2/SDL.h>
#include <png.h>

#include <map>
#include <memory>
#include <optional>
#include <stdexcept>

#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/content/files.h"
#include "engine/picture/gpu.h"
#include "engine/picture/png_file.h"
#include "engine/picture/screen_target.h"

namespace engine {
namespace {

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
bool isShown = false, contextIsNew = false;
int samples = 1;
std::unique_ptr<RenderTarget> hiddenScreen;

const WindowShape Unopened{.safeArea = {0, 0, 1080, 2400}};
WindowShape openedShape = Unopened;  // of the device, or as the window was opened
Vector4 insets;
PerRun<std::optional<WindowShape>> givenShape;  // what a test asked for
PerRun<bool> isTyping(false), isAway(false);
// The last place of each finger, so that LetGo() can cancel it there.
PerRun<std::map<int64_t, Vector2>> fingersDown;

// The free part starts at the lower edge, as y goes up: 1080x2400 with 100 covered above and 50
// below gives {0, 50, 1080, 2250}. It stays at least 1 wide and high however large the insets are.
WindowShape WholeShape(int width, int height, float dotsPerInch = 400) {
  const auto [left, top, right, bottom] = insets;
  const Rect free{left, bottom, std::max(static_cast<float>(width) - left - right, 1.0f),
                  std::max(static_cast<float>(height) - top - bottom, 1.0f)};
  return {{width, height}, free, {}, dotsPerInch};
}

[[noreturn]] void Fail(const char* what) {
  // Read before Close(), whose own SDL calls may replace the message.
  const std::string words = std::string(what) + ": " + SDL_GetError();
  Window::Close();
  throw std::runtime_error(words);
}

void ReadShownShape() {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(window, &width, &height);
  float dots = 0;
  if (SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window), &dots, nullptr, nullptr) != 0 || dots <= 0) dots = 160;
  openedShape = WholeShape(width, height, dots);
  // A given shape lasts only while the drawable size equals its own.
  if (*givenShape && !((*givenShape)->size == openedShape.size)) givenShape->reset();
  Window::ShapeChanged()();
}

void SetHiddenShape(int width, int height) {
  openedShape = WholeShape(width, height);
  givenShape->reset();
  Window::ShapeChanged()();
}

// ---- input ----

// From the window's own points, y down, to pixels, y up.
Vector2 ToPixels(float x, float y) {
  // With 540x1200 points for 1080x2400 pixels, the point (270, 300) becomes x 540 and y 0.75 *
  // 2400 = 1800.
  int width = 1, height = 1;
  SDL_GetWindowSize(window, &width, &height);
  const Vector2Int size = Window::Size();
  return {x * static_cast<float>(size.x) / static_cast<float>(width),
          (1 - y / static_cast<float>(height)) * static_cast<float>(size.y)};
}

void Tell(const TouchEvent& touch) {
  if (touch.phase == TouchEvent::Phase::Released)
    fingersDown->erase(touch.finger);
  else
    (*fingersDown)[touch.finger] = touch.position;
  Window::Touched()(touch);
}

// A call or another app takes the fingers away, and nobody may tell of their end, or tells it as a release: they click
// nothing, and the hero doesn't walk on.
void LetGo() {
  // The map is emptied before anybody hears of it, so listeners may change it without disturbing
  // this loop.
  for (const auto& [finger, place] : std::exchange(*fingersDown, {}))
    Window::Touched()({TouchEvent::Phase::Cancelled, finger, place});
}

// Phones tell it several times, iPhones some of them only when the player is back: he left once.
void SetAway(bool away) {
  // Returns when nothing changed, so a repeated message neither cancels nor pauses twice.
  if (std::exchange(*isAway, away) == away) return;
  if (away) LetGo();
  App::SetPaused(away);
}

void OnMouse(TouchEvent::Phase phase, int x, int y) {
  Tell({phase, 0, ToPixels(static_cast<float>(x), static_cast<float>(y))});
}

void OnFinger(TouchEvent::Phase phase, const SDL_TouchFingerEvent& touch) {
  const Vector2Int size = Window::Size();
  const Vector2 place{touch.x * static_cast<float>(size.x), (1 - touch.y) * static_cast<float>(size.y)};
  // Finger 0 is the mouse, so SDL's ids move up by one.
  Tell({phase, touch.fingerId + 1, place});
}

void OnKey(const SDL_KeyboardEvent& event) {
  // The back key bears the same name as in NoticeClosedKeyboard(), so listeners handle one key.
  // Ctrl and the Command or Windows key count alike.
  KeyEvent key{.key = event.keysym.sym == SDLK_AC_BACK ? "Escape" : SDL_GetKeyName(event.keysym.sym),
               .pressed = event.type == SDL_KEYDOWN,
               .repeated = event.repeat != 0,
               .control = (event.keysym.mod & (KMOD_CTRL | KMOD_GUI)) != 0,
               .shift = (event.keysym.mod & KMOD_SHIFT) != 0,
               .onScreen = SDL_HasScreenKeyboardSupport() == SDL_TRUE};
  Window::KeyChanged()(key);
}

void OnWindowEvent(const SDL_WindowEvent& event) {
  switch (event.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED: return ReadShownShape();
    case SDL_WINDOWEVENT_FOCUS_GAINED: return App::SetFocus(true);
    // Losing the focus cancels the fingers but doesn't pause by itself; minimizing does.
    case SDL_WINDOWEVENT_FOCUS_LOST: return LetGo(), App::SetFocus(false);
    case SDL_WINDOWEVENT_MINIMIZED: return SetAway(true);
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_RESTORED: return SetAway(false);
    default: return;
  }
}

void OnEvent(const SDL_Event& event) {
  using Phase = TouchEvent::Phase;
  switch (event.type) {
    case SDL_QUIT: return Loop::Quit();
    case SDL_APP_WILLENTERBACKGROUND: return SetAway(true);
    case SDL_APP_DIDENTERFOREGROUND: return SetAway(false);
    case SDL_APP_LOWMEMORY: return App::SaveMemory();
    // Only noted here: ReadEvents sets up the drawing once the queue is empty.
    case SDL_RENDER_DEVICE_RESET: contextIsNew = true; return;
    case SDL_WINDOWEVENT: return OnWindowEvent(event.window);
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.button != SDL_BUTTON_LEFT) return;
      return OnMouse(event.type == SDL_MOUSEBUTTONDOWN ? Phase::Pressed : Phase::Released, event.button.x,
                     event.button.y);
    case SDL_MOUSEMOTION:
      // Without the left button held the mouse touches nothing, so its moves aren't told.
      if (event.motion.state & SDL_BUTTON_LMASK) OnMouse(Phase::Moved, event.motion.x, event.motion.y);
      return;
    case SDL_MOUSEWHEEL: {
      int x = 0, y = 0;
      SDL_GetMouseState(&x, &y);
      return Window::Wheeled()(
          {ToPixels(static_cast<float>(x), static_cast<float>(y)), {event.wheel.preciseX, event.wheel.preciseY}});
    }
    case SDL_FINGERDOWN: return OnFinger(Phase::Pressed, event.tfinger);
    case SDL_FINGERMOTION: return OnFinger(Phase::Moved, event.tfinger);
    case SDL_FINGERUP: return OnFinger(Phase::Released, event.tfinger);
    case SDL_KEYDOWN:
    case SDL_KEYUP: return OnKey(event.key);
    case SDL_TEXTINPUT: return Window::Typed()({event.text.text, false});
    // True marks text that an input method is still composing.
    case SDL_TEXTEDITING: return Window::Typed()({event.edit.text, true});
    default: return;
  }
}

// iPhones may put the app to sleep, or end it, before anybody reads the queue.
int OnSentEvent(void* mainThread, SDL_Event* event) {
  const bool isLeaving = event->type == SDL_APP_WILLENTERBACKGROUND || event->type == SDL_APP_TERMINATING;
  // SDL calls this on the thread that sends the event. If that is another one, the game may be in
  // the middle of a frame, so the message waits for the queue. When the queue later brings a
  // message that was handled here, SetAway finds the player away already.
  if (!isLeaving || SDL_ThreadID() != reinterpret_cast<uintptr_t>(mainThread)) return 0;
  *isAway = false;  // where only a message covered the game, it went on since then
  SetAway(true);
  return 0;
}

// The phone's back key takes its keyboard away without a word. Whoever was writing is done.
void NoticeClosedKeyboard() {
  if (!*isTyping || SDL_IsTextInputActive()) return;
  // Told while IsTyping() is still true, so listeners can see what the key ends.
  Window::KeyChanged()({.key = "Escape", .pressed = true});
  Window::EndTyping();
}

}  // namespace

void Window::ReadEvents() {
  SDL_Event event;
  while (window && SDL_PollEvent(&event)) OnEvent(event);
  if (window) NoticeClosedKeyboard();
  if (std::exchange(contextIsNew, false)) BeginDrawing();
}

// A phone may take away all that was drawn with while the app is in the background; the library then makes a new context.
void Window::BeginDrawing() {
  // Taken anew, since Close() must delete the context in use. The swap interval belongs to a
  // context, so it has to be set again.
  context = SDL_GL_GetCurrentContext();
  SDL_GL_SetSwapInterval(1);
  Gpu::OnWindowOpened();
}

// ---- opening ----

// On a desktop. Phones take theirs from the app's package.
static void ShowIcon() {
  constexpr const char* File = "pictures/icon.png";
  if (!ContentFiles::Has(File)) return;
  PictureFile icon = PictureFile::Read(File);
  const auto [width, height] = icon.size;
  SDL_Surface* const surface =
      SDL_CreateRGBSurfaceWithFormatFrom(icon.bytes.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
  // The surface only borrows icon.bytes, so they must live until it is freed; the window takes a
  // copy.
  SDL_SetWindowIcon(window, surface);
  SDL_FreeSurface(surface);
}

void Window::Open(const WindowOptions& options) {
  Close();
  // These two keep SDL from telling a touch as a mouse click as well, and the reverse: Touched()
  // would hear of it twice.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
  SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait PortraitUpsideDown");  // else a phone that lies turns the game
  // Needs no display. It has to be set before SDL_InitSubSystem picks a driver.
  if (!options.shown) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("no display");
  // SDL reads these when the window and the context are created, so they come first.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  for (const SDL_GLattr color : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE})
    SDL_GL_SetAttribute(color, 8);  // iPhones give 5 or 6 to who doesn't ask
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  // A hidden window is smoothed in the target of ScreenTarget() instead, which gets samples.
  SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, options.shown && options.samples > 1);
  SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, options.shown && options.samples > 1 ? options.samples : 0);
  Uint32 kind = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
#if defined(__ANDROID__) || defined(__IPHONEOS__)
  kind |= SDL_WINDOW_FULLSCREEN;  // without the system's bars
#endif
  // Nobody sees a hidden window, so 16x16 will do; the size asked for is set at the end.
  const int width = options.shown ? options.width : 16, height = options.shown ? options.height : 16;
  const auto create = [&] {
    constexpr int Middle = SDL_WINDOWPOS_CENTERED;
    return SDL_CreateWindow(options.title.c_str(), Middle, Middle, width, height, kind);
  };
  window = create();
  if (!window && options.samples > 1) {  // some phones smooth no window
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, 0);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, 0);
    window = create();
  }
  if (!window) Fail("no window");
  context = SDL_GL_CreateContext(window);
  if (!context) Fail("no drawing with OpenGL ES 3");
  // Close() must run on this same thread: SDL removes a watch only for the same function and the
  // same value, here the thread's number.
  SDL_AddEventWatch(&OnSentEvent, reinterpret_cast<void*>(SDL_ThreadID()));
  if (options.shown) ShowIcon();
  // Set before the shape below, which reckons with insets and whose listeners may ask for
  // ScreenTarget().
  isShown = options.shown, samples = options.samples, insets = options.insets;
  // SDL turns text input on by itself where there is no keyboard on the screen; here it waits for
  // BeginTyping().
  SDL_StopTextInput();
  BeginDrawing();
  if (isShown) return ReadShownShape();
  SetHiddenShape(options.width, options.height);
}

void Window::Close() {
  if (!window) return;
  SDL_DelEventWatch(&OnSentEvent, reinterpret_cast<void*>(SDL_ThreadID()));
  // What lives in the context goes first, while the context is still there to free it.
  hiddenScreen.reset();
  Gpu::OnWindowClosing();
  if (context) SDL_GL_DeleteContext(std::exchange(context, nullptr));
  SDL_DestroyWindow(std::exchange(window, nullptr));
  openedShape = Unopened;
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Window::IsOpen() { return window != nullptr; }

// ---- shape ----

const WindowShape& Window::Shape() { return *givenShape ? **givenShape : openedShape; }

void Window::SetShape(WindowShape shape) {
  const auto width = static_cast<float>(shape.size.x), height = static_cast<float>(shape.size.y);
  if (shape.safeArea.width <= 0 || shape.safeArea.height <= 0) shape.safeArea = {0, 0, width, height};
  if (window && isShown) SDL_SetWindowSize(window, shape.size.x, shape.size.y);
  *givenShape = std::move(shape);
  ShapeChanged()();
}

void Window::SetInsets(Vector4 covered) {
  insets = covered;
  if (!window) return;
  if (isShown) return ReadShownShape();
  // The size stays as it is, even one given by a test, which then becomes the opened shape.
  SetHiddenShape(Size().x, Size().y);
}

RenderTarget* ScreenTarget() {
  if (!window || isShown) return nullptr;
  const Vector2Int size = Window::Size();
  if (!hiddenScreen || hiddenScreen->Width() != size.x || hiddenScreen->Height() != size.y) {
    // The old one lives until the new one is made, so the two can't have the same address and a
    // kept pointer differs.
    std::unique_ptr<RenderTarget> old = std::move(hiddenScreen);
    hiddenScreen = std::make_unique<RenderTarget>(size.x, size.y, RenderTarget::Holds::ColorAndDepth, samples);
  }
  return hiddenScreen.get();
}
Vector2Int ScreenSize() { return Window::Size(); }

// ---- events ----

// Free functions that listen stay for good; objects until their end.
Event<>& Window::ShapeChanged() {
  // Made at first use and never destroyed, so listeners can join and leave while the program
  // starts or ends.
  static auto& event = *new Event<>;
  return event;
}
Event<const TouchEvent&>& Window::Touched() {
  static auto& event = *new Event<const TouchEvent&>;
  return event;
}
Event<const WheelEvent&>& Window::Wheeled() {
  static auto& event = *new Event<const WheelEvent&>;
  return event;
}
Event<const KeyEvent&>& Window::KeyChanged() {
  static auto& event = *new Event<const KeyEvent&>;
  return event;
}
Event<const TextEvent&>& Window::Typed() {
  static auto& event = *new Event<const TextEvent&>;
  return event;
}

void Window::BeginTyping(Rect field) {
  *isTyping = true;
  if (!window) return;
  int width = 1, height = 1;  // in the window's own points
  SDL_GetWindowSize(window, &width, &height);
  // With 540 points for 1080x2400 pixels, the field {100, 200, 300, 80} becomes x 50, y (2400 -
  // 200 - 80) / 2 = 1060, 150 wide and 40 high.
  const float points = static_cast<float>(width) / static_cast<float>(Size().x);
  const auto inPoints = [points](float pixels) { return static_cast<int>(pixels * points); };
  const SDL_Rect place{inPoints(field.x), inPoints(static_cast<float>(Size().y) - field.y - field.height),
                       inPoints(field.width), inPoints(field.height)};
  SDL_SetTextInputRect(&place);
  SDL_StartTextInput();
}
void Window::EndTyping() {
  *isTyping = false;
  if (window) SDL_StopTextInput();
}
bool Window::IsTyping() { return *isTyping; }

// ---- pictures ----

Color Window::Pixels::At(int x, int y) const {
  // In a picture 10 wide, (3, 2) starts at byte (2 * 10 + 3) * 4 = 92. x must be below width: at()
  // checks only the end of all bytes, and a larger x reads from the next row.
  const uint8_t* pixel = &bytes.at((static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x)) * 4);
  return {pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, pixel[3] / 255.0f};
}

Window::Pixels Window::TakePicture() {
  if (!window || isShown) throw std::logic_error("only a hidden window keeps what it drew");
  const Vector2Int size = Size();
  Pixels result{size.x, size.y, {}};
  const size_t row = static_cast<size_t>(size.x) * 4, rows = static_cast<size_t>(size.y);
  std::vector<uint8_t> upwards(row * rows);
  Gpu::ReadScreen(upwards.data());
  result.bytes.reserve(upwards.size());
  // OpenGL gives the lowest row first, so the rows are copied from the last to the first. With 3
  // rows y is 2, 1, 0: the test comes before the step down, so the unsigned y doesn't wrap inside
  // the loop.
  for (size_t y = rows; y-- > 0;) result.bytes.insert(result.bytes.end(), &upwards[y * row], &upwards[y * row] + row);
  for (size_t alpha = 3; alpha < result.bytes.size(); alpha += 4)
    result.bytes[alpha] = 255;  // nothing shines through a window
  return result;
}

void Window::SavePicture(const std::string& file) {
  const Pixels pixels = TakePicture();
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = static_cast<png_uint_32>(pixels.width), image.height = static_cast<png_uint_32>(pixels.height);
  image.format = PNG_FORMAT_RGBA;
  // The stride 0 means rows without gaps, the upper one first, as TakePicture leaves them.
  if (!png_image_write_to_file(&image, file.c_str(), 0, pixels.bytes.data(), 0, nullptr))
    throw std::runtime_error("cannot write " + file + ": " + image.message);
}

// ---- frames ----

void Window::BeginFrame() {
  if (window) Gpu::BeginFrame();
}
void Window::Present() {
  if (window && isShown)
    SDL_GL_SwapWindow(window);
  else
    Gpu::WaitUntilDrawn();  // nothing else holds up a game that draws faster than it can be seen
}

const Loop::Joined Window::input_(Stage::Input, 0, &ReadEvents);
// Opens the frame before the sprites are painted, which joins at DrawOrder::Begin + 1.
const Loop::Joined Window::begin_(Stage::Draw, DrawOrder::Begin, &BeginFrame);
const Loop::Joined Window::present_(Stage::Draw, DrawOrder::Present, &Present);

}  // namespace engine
