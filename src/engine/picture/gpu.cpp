/*
 * Keeps shaders, buffers, textures and targets in OpenGL ES terms, and turns a DrawCall into the
 * state changes and the one draw that it needs. An object notes the number of the window it was
 * made for; when that differs from openWindow, its names on the card are void, so it is made anew
 * or passed over. Shader values and partial texture writes wait in memory until Gpu::Draw sends
 * them. The state last told to the card is remembered in `told`, so code that changes such state
 * directly must update it too. Drawing goes to `target`, which DrawTo changes; on leaving a
 * smoothed target it first resolves it into its picture.
 */
#include "engine/picture/gpu.h"

#ifdef __APPLE__
#include <OpenGLES/ES3/gl.h>
#elif defined(__ANDROID__)
#include <GLES3/gl3.h>
#else
#include <epoxy/gl.h>
#endif

#include <cstring>

#include "engine/base/log.h"
#include "engine/picture/screen_target.h"

namespace engine {
namespace {

// Grows with every window: what was made for an earlier one is gone.
uint32_t openWindow = 0, latestWindow = 0;
uint32_t vertexArray = 0;
// iPhones draw into a frame of the library's own, and it has to find its colours bound.
uint32_t windowFrame = 0, windowColor = 0;
// Null means the window's own frame. DrawTo may set this without a window too, so the calls to the
// card stand behind a check of openWindow.
RenderTarget* target = nullptr;
Gpu::Counts counts;
// Reckoned from sizes and formats, not asked of the card. What is added when something is made
// must be subtracted with the same sizes when it goes.
size_t memory = 0;

// What the card was last told, so that nothing is said twice.
struct Told {
  uint32_t program = 0;
  // -1 equals no real setting, so the first draw in a new window tells all of these. The offset
  // and the scissor below start at what OpenGL itself starts with.
  int blend = -1, sides = -1, testsDepth = -1, writesDepth = -1, writesColor = -1;
  float pushedAway = 0;
  std::optional<PixelRect> scissor;
};
Told told;

// Asking also stores the wanted value, so whoever gets true has to tell the card at once, or the
// memory and the card disagree.
bool Changes(int& known, int wanted) { return std::exchange(known, wanted) != wanted; }
void Switch(GLenum what, bool on) { on ? glEnable(what) : glDisable(what); }

}  // namespace

bool Gpu::IsThere() { return openWindow != 0; }
const Gpu::Counts& Gpu::ThisFrame() { return counts; }
size_t Gpu::Memory() { return memory; }

// ---- shaders ----

struct Shader::Program {
  struct Value {
    std::string name;
    std::vector<float> numbers = {};
    bool isList = false, changed = true;
    // The uniform's location in the present program; -1 while it hasn't been looked up, or when
    // the shader has no such name.
    int place = -1;
  };
  std::string name, vertexStage, pixelStage;
  std::vector<Value> values;
  uint32_t number = 0, window = 0;
  bool failed = false;

  // Adds the value when it is new. The list may move as it grows, so the reference holds only
  // until the next Find with a new name.
  Value& Find(std::string_view wanted) {
    for (Value& value : values)
      if (value.name == wanted) return value;
    return values.emplace_back(Value{.name = std::string(wanted)});
  }

  uint32_t Compile(GLenum stage, const std::string& source) {
    // The version has to come first in GLSL, so it is put before the source here. The #line at its
    // end makes the line numbers in error messages count roughly from the source's own beginning.
    static constexpr char Head[] =
        "#version 300 es\nprecision highp float;\nprecision highp int;\nprecision highp sampler2DShadow;\n#line 1\n";
    const char* const pieces[] = {Head, source.c_str()};
    const uint32_t shader = glCreateShader(stage);
    glShaderSource(shader, 2, pieces, nullptr);
    glCompileShader(shader);
    GLint compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (!compiled) {
      char words[2000] = "";
      glGetShaderInfoLog(shader, sizeof words, nullptr, words);
      Log::Error("[Shader] {0}, {1} stage: {2}", name, stage == GL_VERTEX_SHADER ? "vertex" : "pixel", words);
      failed = true;
    }
    // Returned even after a mistake, so that Make can attach and delete both stages in the same
    // way; `failed` carries the result.
    return shader;
  }

  void Make() {
    // The window is noted before the outcome is known: a shader that fails is not compiled again
    // at every draw, but gets a new try in the next window.
    window = openWindow, failed = false;
    const uint32_t vertex = Compile(GL_VERTEX_SHADER, vertexStage), pixel = Compile(GL_FRAGMENT_SHADER, pixelStage);
    number = glCreateProgram();
    glAttachShader(number, vertex);
    glAttachShader(number, pixel);
    glLinkProgram(number);
    // A shader that is still attached lives on until its program is deleted, so the two stages
    // need no further care.
    glDeleteShader(vertex);
    glDeleteShader(pixel);
    GLint linked = 0;
    glGetProgramiv(number, GL_LINK_STATUS, &linked);
    // A stage that didn't compile also fails to link; its mistake is already logged, so the link's
    // message is left out.
    if (!linked && !failed) {
      char words[2000] = "";
      glGetProgramInfoLog(number, sizeof words, nullptr, words);
      Log::Error("[Shader] {0}: {1}", name, words);
      failed = true;
    }
    if (failed) return;
    // glUniform1i writes to the program in use, so this one must be in use before its samplers are
    // set. The nine units match the nine textures of a DrawCall.
    glUseProgram(told.program = number);
    for (int i = 0; i < 9; ++i) glUniform1i(glGetUniformLocation(number, ("texture" + std::to_string(i)).c_str()), i);
    // Locations and uniform contents belong to one program. After a new window, all values kept
    // here are looked up and sent again.
    for (Value& value : values) value.place = -1, value.changed = true;
  }

  // Needs its program in use. The kind of uniform follows from how many numbers there are: 1 to 4
  // are a float or a vector, and anything else is sent as a matrix.
  void Send(Value& value) {
    value.changed = false;
    if (value.place < 0) value.place = glGetUniformLocation(number, value.name.c_str());
    if (value.place < 0) return;
    const float* const numbers = value.numbers.data();
    const auto size = static_cast<GLsizei>(value.numbers.size());
    // Lists go first, because four Vector4 are 16 numbers and would otherwise be taken for a
    // matrix.
    if (value.isList) return glUniform4fv(value.place, size / 4, numbers);
    switch (size) {
      case 1: return glUniform1fv(value.place, 1, numbers);
      case 2: return glUniform2fv(value.place, 1, numbers);
      case 3: return glUniform3fv(value.place, 1, numbers);
      case 4: return glUniform4fv(value.place, 1, numbers);
      default: return glUniformMatrix4fv(value.place, 1, GL_FALSE, numbers);
    }
  }

  // Draw calls this once it knows there is something to draw. It compiles if the window is new,
  // switches programs if another was in use, and sends the values that changed since the last
  // time.
  bool Use() {
    if (window != openWindow) Make();
    if (failed) return false;
    if (std::exchange(told.program, number) != number) glUseProgram(number);
    for (Value& value : values)
      if (value.changed) Send(value);
    return true;
  }
};

Shader::Shader(std::string name, std::string vertexStage, std::string pixelStage)
    : program_(std::make_unique<Program>()) {
  program_->name = std::move(name);
  program_->vertexStage = std::move(vertexStage);
  program_->pixelStage = std::move(pixelStage);
}
// Does the compiling that Use would do at the first draw. It leaves this program in use, which
// `told` knows.
void Shader::Prepare() {
  if (openWindow && program_->window != openWindow) program_->Make();
}
Shader::~Shader() {
  if (!openWindow || program_->window != openWindow) return;
  // The card may give the same number to a later program, which would then be mistaken for the one
  // already in use.
  if (told.program == program_->number) told.program = 0;
  glDeleteProgram(program_->number);
}

// Touches no card, so it may be called before the shader is compiled. Equal numbers leave
// `changed` as it was: a value still waiting to be sent goes on waiting.
void Shader::Write(std::string_view name, std::span<const float> numbers) {
  Program::Value& value = program_->Find(name);
  if (std::ranges::equal(value.numbers, numbers)) return;
  value.numbers.assign(numbers.begin(), numbers.end());
  value.changed = true;
}
void Shader::Set(std::string_view name, std::span<const Vector4> list) {
  Write(name, {&list.data()->x, list.size() * 4});
  program_->Find(name).isList = true;
}

// ---- buffers ----

static void Fill(uint32_t& buffer, GLenum kind, const void* data, size_t size) {
  if (!buffer) glGenBuffers(1, &buffer);
  glBindBuffer(kind, buffer);
  glBufferData(kind, static_cast<GLsizeiptr>(size), data, GL_DYNAMIC_DRAW);  // a new piece of memory: nobody waits
  counts.bytesSent += size;
}

VertexBuffer::VertexBuffer(std::initializer_list<Packing> fields) : fields_(fields) {}
VertexBuffer::~VertexBuffer() {
  if (IsLost()) return;
  memory -= Memory();
  glDeleteBuffers(1, &vertices_);
  glDeleteBuffers(1, &indices_);
}

bool VertexBuffer::IsLost() const { return !openWindow || window_ != openWindow; }

// Takes the old size out of the sum and puts the new one in. With 100 vertices of 20 bytes and 150
// indices, Memory() is 2000 + 600 = 2600. A buffer from an earlier window counts as 0 in the first
// step, and its old names are forgotten, not deleted.
void VertexBuffer::Follow(size_t vertexCount, size_t vertexSize, size_t indexCount) {
  memory -= Memory();
  if (openWindow && IsLost()) vertices_ = indices_ = 0, window_ = openWindow;
  vertexCount_ = vertexCount, vertexSize_ = vertexSize, indexCount_ = indexCount;
  memory += Memory();
}
void VertexBuffer::SetVertices(const void* data, size_t count, size_t size) {
  // Indices of an earlier window are gone, so their count must not survive. IsLost() is asked
  // before Follow makes the buffer belong to this window.
  Follow(count, size, IsLost() ? 0 : indexCount_);
  if (openWindow) Fill(vertices_, GL_ARRAY_BUFFER, data, count * size);
}
void VertexBuffer::SetIndices(std::span<const uint32_t> indices) {
  Follow(vertexCount_, vertexSize_, indices.size());
  if (openWindow) Fill(indices_, GL_ELEMENT_ARRAY_BUFFER, indices.data(), indices.size_bytes());
}

// ---- textures ----

Texture::Texture(int width, int height, Options options)
    : width_(std::max(width, 1)), height_(std::max(height, 1)), options_(options) {}
Texture::~Texture() {
  if (IsLost()) return;
  glDeleteTextures(1, &name_);
  memory -= Memory();
}

bool Texture::IsLost() const { return !openWindow || window_ != openWindow; }
// The full size counts as one. A texture of 256 x 64 that shrinks has 1 + 8 = 9, down to 1 x 1;
// one with smallCopies = 2 has 3.
int Texture::CopyCount() const {
  return 1 + (options_.shrinks ? static_cast<int>(std::log2(std::max(width_, height_))) : options_.smallCopies);
}
// Halves each side per copy, but never below one pixel: 4 x 4 in colour with all its copies takes
// 64 + 16 + 4 = 84 bytes. It doesn't look at the window, so callers check that first.
size_t Texture::Memory() const {
  size_t bytes = 0;
  for (int copy = 0; copy < CopyCount(); ++copy)
    bytes += static_cast<size_t>(std::max(width_ >> copy, 1)) * static_cast<size_t>(std::max(height_ >> copy, 1)) *
             (options_.kind == Kind::Alpha ? 1 : 4);
  return bytes;
}

// Reserves all copies at once in a fixed size and format. The contents are undefined until
// something is written, cleared or taken.
void Texture::Make() {
  window_ = openWindow;
  glGenTextures(1, &name_);
  glBindTexture(GL_TEXTURE_2D, name_);
  const GLenum format = options_.kind == Kind::Color   ? GL_RGBA8
                        : options_.kind == Kind::Alpha ? GL_R8
                                                       : GL_DEPTH_COMPONENT24;
  const int copies = CopyCount();
  memory += Memory();
  glTexStorage2D(GL_TEXTURE_2D, copies, format, width_, height_);
  const GLint filter = options_.smooth ? GL_LINEAR : GL_NEAREST;
  const GLint edge = options_.edge == Edge::Clamp ? GL_CLAMP_TO_EDGE : GL_REPEAT;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, copies > 1 ? GL_LINEAR_MIPMAP_LINEAR : filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
  if (options_.kind != Kind::Depth) return;
  // Reading then gives the result of comparing with a reference depth instead of the depth itself,
  // as sampler2DShadow expects.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
}

void Texture::Write(int x, int y, int width, int height, const void* pixels, int smallCopy) {
  if (!openWindow || width <= 0 || height <= 0) return;
  // The bounds are those of the copy that is written: copy 2 of a texture 256 wide ends at 256 >>
  // 2 = 64. Without a window the method has returned already, so nothing is thrown then.
  if (x < 0 || y < 0 || x + width > width_ >> smallCopy || y + height > height_ >> smallCopy)
    throw std::out_of_range("pixels beyond their texture");
  if (IsLost()) waiting_.clear(), Make();
  Part part{x, y, width, height, smallCopy, {}};
  const bool isAll = width == width_ && height == height_;
  // Sent at once, and the waiting parts are dropped: sent later, they would lay older pixels over
  // this picture.
  if (isAll) return waiting_.clear(), Send(part, pixels);
  const auto* bytes = static_cast<const uint8_t*>(pixels);
  // Copied, because the part is sent at a later draw or Shrink, when the caller's memory may be
  // gone.
  part.pixels.assign(bytes, bytes + static_cast<ptrdiff_t>(width) * height * BytesPerPixel());
  waiting_.push_back(std::move(part));
}

void Texture::Send(const Part& part, const void* pixels) const {
  glBindTexture(GL_TEXTURE_2D, name_);
  // Rows come without gaps, while OpenGL by default expects them to begin at multiples of four
  // bytes: a one-byte row of width 5 would be read as 8.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexSubImage2D(GL_TEXTURE_2D, part.smallCopy, part.x, part.y, part.width, part.height,
                  options_.kind == Kind::Color ? GL_RGBA : GL_RED, GL_UNSIGNED_BYTE, pixels);
  counts.bytesSent +=
      static_cast<size_t>(part.width) * static_cast<size_t>(part.height) * static_cast<size_t>(BytesPerPixel());
}

// In the order of writing, so where parts overlap the latest wins. It is const because Draw holds
// its textures as const; the waiting list is mutable for this.
void Texture::SendWaiting() const {
  for (const Part& part : waiting_) Send(part, part.pixels.data());
  waiting_.clear();
}

// Two frames beside those of the targets, to draw and to read single textures.
struct CopyFrames {
  uint32_t from = 0, to = 0, window = 0;

  // Blits and clears obey the scissor, so it is switched off, and forgotten in `told` too. The two
  // frames are made once for each window. Whoever calls this must call Gpu::BindTarget()
  // afterwards to go on drawing where it was.
  static CopyFrames& Bind() {
    static CopyFrames frames;
    if (std::exchange(frames.window, openWindow) != openWindow)
      glGenFramebuffers(1, &frames.from), glGenFramebuffers(1, &frames.to);
    glDisable(GL_SCISSOR_TEST);
    told.scissor.reset();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frames.from);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frames.to);
    return frames;
  }
  static void Hold(GLenum frame, uint32_t texture, int copy) {
    glFramebufferTexture2D(frame, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, copy);
  }
  static void LetGo() {  // else the memory of what they hold would outlive it
    for (const GLenum frame : {GL_READ_FRAMEBUFFER, GL_DRAW_FRAMEBUFFER}) Hold(frame, 0, 0);
  }
};

void Texture::Clear() {
  waiting_.clear();
  if (!openWindow) return;
  if (IsLost()) Make();
  CopyFrames::Bind();
  // glClear obeys the colour mask, which the last draw may have switched off.
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  told.writesColor = 1;
  glClearColor(0, 0, 0, 0);
  for (int copy = 0; copy <= options_.smallCopies; ++copy) {
    CopyFrames::Hold(GL_DRAW_FRAMEBUFFER, name_, copy);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  CopyFrames::LetGo();
  Gpu::BindTarget();
}

void Texture::Take(RenderTarget& from, int x, int y, int air) {
  if (!openWindow || from.window_ != openWindow) return;
  if (IsLost()) Make();
  const int width = from.Width(), height = from.Height();
  // A smoothed target's drawing reaches its picture only by this. It must come before
  // CopyFrames::Bind, since Resolve binds frames of its own.
  Gpu::Resolve(from);
  CopyFrames::Bind();
  CopyFrames::Hold(GL_READ_FRAMEBUFFER, from.picture_.name_, 0);
  CopyFrames::Hold(GL_DRAW_FRAMEBUFFER, name_, 0);
  // The destination's top and bottom are exchanged, which turns the picture over: targets have
  // their lowest row first.
  glBlitFramebuffer(0, 0, width, height, x, y + height, x + width, y, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  const int grid = 1 << options_.smallCopies;
  // Rounds the size up to a multiple of the grid, so that it can be halved for each copy without a
  // rest. With smallCopies = 2 the grid is 4; width 30 and air 3 give 39 / 4 * 4 = 36. At x = 7
  // that is 4 to 40, then 2 to 20, then 1 to 10. The edges stay whole only if x - air and y - air
  // are multiples of the grid too.
  const auto onGrid = [&](int length) { return (length + 2 * air + grid - 1) / grid * grid; };
  int left = x - air, low = y - air, right = left + onGrid(width), high = low + onGrid(height);
  for (int copy = 1; copy <= options_.smallCopies; ++copy) {
    CopyFrames::Hold(GL_READ_FRAMEBUFFER, name_, copy - 1);
    CopyFrames::Hold(GL_DRAW_FRAMEBUFFER, name_, copy);
    glBlitFramebuffer(left, low, right, high, left / 2, low / 2, right / 2, high / 2, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    left /= 2, low /= 2, right /= 2, high /= 2;
  }
  CopyFrames::LetGo();
  Gpu::BindTarget();
}

void Texture::Shrink() {
  if (IsLost() || !options_.shrinks) return;
  // The smaller copies are made from the full size as the card has it, so waiting parts have to
  // arrive first.
  SendWaiting();
  glBindTexture(GL_TEXTURE_2D, name_);
  glGenerateMipmap(GL_TEXTURE_2D);
}

// ---- targets ----

RenderTarget::RenderTarget(int width, int height, Holds holds, int samples)
    : picture_(width, height, {.kind = holds == Holds::Depth ? Texture::Kind::Depth : Texture::Kind::Color}),
      holds_(holds),
      samples_(holds == Holds::Depth ? 1 : samples) {}

RenderTarget::~RenderTarget() {
  // Nothing may go on pointing at this object. It happens while the frames still exist, because
  // leaving a smoothed target resolves it.
  if (target == this) Gpu::DrawTo(nullptr);
  if (!openWindow || window_ != openWindow) return;
  for (const uint32_t* frame : {&frame_, &smoothFrame_}) glDeleteFramebuffers(1, frame);
  for (const uint32_t* part : {&color_, &depth_}) glDeleteRenderbuffers(1, part);
  // Deleting leaves the numbers in color_ and depth_, so Memory() still counts what has just been
  // given back.
  memory -= Memory();
}

size_t RenderTarget::Memory() const {
  // Four bytes for each sample, for depth as well: 100 x 50 with 4 samples is 80000 bytes for
  // colour and as many for depth.
  const size_t part = static_cast<size_t>(Width()) * static_cast<size_t>(Height()) * 4 * static_cast<size_t>(samples_);
  return (color_ ? part : 0) + (depth_ ? part : 0);
}

// Attaches to the frame that is bound at the moment, so the caller binds the right one first.
// Afterwards the window's own renderbuffer is bound again.
static uint32_t AttachMemory(GLenum place, GLenum format, int samples, int width, int height) {
  uint32_t memory = 0;
  glGenRenderbuffers(1, &memory);
  glBindRenderbuffer(GL_RENDERBUFFER, memory);
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, format, width, height);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, memory);
  glBindRenderbuffer(GL_RENDERBUFFER, windowColor);
  return memory;
}

void RenderTarget::Make() {
  window_ = openWindow;
  // Names from an earlier window mean nothing here; they are dropped without deleting, as they
  // might by now belong to something else.
  frame_ = smoothFrame_ = color_ = depth_ = 0;
  GLint most = 1;
  glGetIntegerv(GL_MAX_SAMPLES, &most);
  // Lowers the count for good to what the card can do, so that Memory() and the later checks for
  // smoothing use the real number.
  samples_ = std::clamp(samples_, 1, std::max(most, 1));
  picture_.Make();
  const bool onlyDepth = holds_ == Holds::Depth;
  glGenFramebuffers(1, &frame_);
  glBindFramebuffer(GL_FRAMEBUFFER, frame_);
  glFramebufferTexture2D(GL_FRAMEBUFFER, onlyDepth ? GL_DEPTH_ATTACHMENT : GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D,
                         picture_.name_, 0);
  // frame_ is still bound here. Without smoothing, WakeUp attaches the depth to it and the picture
  // is drawn into directly.
  WakeUp();
}

void RenderTarget::WakeUp() {
  if (samples_ > 1) {  // drawn elsewhere, and brought into the picture when all is there
    glGenFramebuffers(1, &smoothFrame_);
    glBindFramebuffer(GL_FRAMEBUFFER, smoothFrame_);
    color_ = AttachMemory(GL_COLOR_ATTACHMENT0, GL_RGBA8, samples_, Width(), Height());
  }
  if (holds_ == Holds::ColorAndDepth)
    depth_ = AttachMemory(GL_DEPTH_ATTACHMENT, GL_DEPTH_COMPONENT24, samples_, Width(), Height());
  memory += Memory();
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
    Log::Error("[Gpu] no target of {0} x {1}", Width(), Height());
}

void RenderTarget::Rest() {
  // Only a smoothed target has something to give back that its picture doesn't need. DrawTo
  // resolved it on leaving, so the picture is complete; the next DrawTo calls WakeUp again. The
  // target in use is left alone.
  if (!openWindow || window_ != openWindow || !smoothFrame_ || target == this) return;
  memory -= Memory();
  glDeleteFramebuffers(1, &smoothFrame_);
  for (const uint32_t* part : {&color_, &depth_}) glDeleteRenderbuffers(1, part);
  smoothFrame_ = color_ = depth_ = 0;
}

// Copies colour and no depth. The rectangles are the same on both sides because ES 3.0 demands
// that when several samples become one. Without a smooth frame the drawing already lies in the
// picture.
void Gpu::Resolve(const RenderTarget& drawn) {
  if (!openWindow || !drawn.smoothFrame_ || drawn.window_ != openWindow) return;
  glDisable(GL_SCISSOR_TEST);
  told.scissor.reset();
  glBindFramebuffer(GL_READ_FRAMEBUFFER, drawn.smoothFrame_);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, drawn.frame_);
  glBlitFramebuffer(0, 0, drawn.Width(), drawn.Height(), 0, 0, drawn.Width(), drawn.Height(), GL_COLOR_BUFFER_BIT,
                    GL_NEAREST);
  BindTarget();
}

void Gpu::BindTarget() {
  const uint32_t own = target ? target->smoothFrame_ ? target->smoothFrame_ : target->frame_ : windowFrame;
  glBindFramebuffer(GL_FRAMEBUFFER, own);
}

// The order matters: the old target is resolved while it is still known, then the new one is made
// or woken, then bound. Null goes to ScreenTarget(), and to the window's frame if that is null as
// well. The area is set back to the whole, so SetArea has to come after this.
void Gpu::DrawTo(RenderTarget* wanted) {
  if (!wanted) wanted = ScreenTarget();
  if (target && wanted != target) Resolve(*target);
  target = wanted;
  if (!openWindow) return;
  if (target && target->window_ != openWindow) target->Make();
  if (target && target->samples_ > 1 && !target->smoothFrame_) target->WakeUp();
  BindTarget();
  const Vector2Int size = TargetSize();
  SetArea({0, 0, size.x, size.y});
}

Vector2Int Gpu::TargetSize() { return target ? Vector2Int{target->Width(), target->Height()} : ScreenSize(); }

void Gpu::SetArea(PixelRect area) {
  if (openWindow) glViewport(area.x, area.y, area.width, area.height);
}

void Gpu::Clear(std::optional<Color> color, bool depth) {
  if (!openWindow) return;
  // A clear obeys the scissor and both masks as the last draw left them. They are opened here so
  // that the whole target is cleared, whatever SetArea has set.
  glDisable(GL_SCISSOR_TEST);
  glDepthMask(GL_TRUE);
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  told.scissor.reset();
  told.writesDepth = told.writesColor = 1;
  if (color) glClearColor(color->r, color->g, color->b, color->a);
  glClear((color ? GL_COLOR_BUFFER_BIT : 0u) | (depth ? GL_DEPTH_BUFFER_BIT : 0u));
}

// `pixels` needs room for width * height * 4 bytes of TargetSize(). It reads from frame_, since
// glReadPixels can't read a frame with several samples. Afterwards drawing goes to the screen, not
// back to the earlier target.
void Gpu::ReadTarget(void* pixels) {
  if (target) Resolve(*target);
  const Vector2Int size = TargetSize();
  glBindFramebuffer(GL_READ_FRAMEBUFFER, target ? target->frame_ : windowFrame);
  glReadPixels(0, 0, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
  DrawTo(nullptr);
}

void Gpu::ReadScreen(void* pixels) {
  DrawTo(nullptr);
  ReadTarget(pixels);
}
void Gpu::Read(RenderTarget& from, void* pixels) {
  if (!openWindow) return;
  DrawTo(&from);
  ReadTarget(pixels);
}

// ---- drawing ----

static void TellBlend(Blend blend) {
  if (!Changes(told.blend, static_cast<int>(blend))) return;
  Switch(GL_BLEND, blend != Blend::None);
  switch (
      blend) {  // the target's own alpha grows as things cover it, so that a picture of a figure can stand on a screen
    case Blend::None: return;
    // Half covered over half covered gives an alpha of 0.5 + 0.5 * (1 - 0.5) = 0.75. Add and
    // Multiply below leave the target's alpha as it is.
    case Blend::Alpha: return glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    case Blend::Premultiplied: return glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    case Blend::Add: return glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
    case Blend::Multiply: return glBlendFuncSeparate(GL_DST_COLOR, GL_ZERO, GL_ZERO, GL_ONE);
  }
}

// Changes just what differs from the last draw. Anything a DrawCall can ask for must be handled
// here, or it would carry over from one call to the next.
static void TellState(const DrawCall& call) {
  TellBlend(call.blend);
  if (Changes(told.sides, static_cast<int>(call.sides))) {
    Switch(GL_CULL_FACE, call.sides != Sides::Both);
    glFrontFace(GL_CW);
    // OpenGL is told which side to leave out, so showing the back means culling the front.
    glCullFace(call.sides == Sides::Back ? GL_FRONT : GL_BACK);
  }
  // With the depth test off, OpenGL doesn't write depth either. A call that only writes therefore
  // has the test on, with GL_ALWAYS letting everything through.
  if (Changes(told.testsDepth, call.testsDepth || call.writesDepth)) Switch(GL_DEPTH_TEST, told.testsDepth);
  if (call.testsDepth || call.writesDepth) glDepthFunc(call.testsDepth ? GL_LEQUAL : GL_ALWAYS);
  if (Changes(told.writesDepth, call.writesDepth)) glDepthMask(call.writesDepth);
  if (Changes(told.writesColor, call.writesColor)) {
    const GLboolean on = call.writesColor;
    glColorMask(on, on, on, on);
  }
  if (call.pushedAway != told.pushedAway) {
    Switch(GL_POLYGON_OFFSET_FILL, call.pushedAway != 0);
    glPolygonOffset(call.pushedAway, call.pushedAway);
    told.pushedAway = call.pushedAway;
  }
  if (call.scissor != told.scissor) {
    if (call.scissor.has_value() != told.scissor.has_value()) Switch(GL_SCISSOR_TEST, call.scissor.has_value());
    if (call.scissor)
      glScissor(call.scissor->x, call.scissor->y, std::max(call.scissor->width, 0), std::max(call.scissor->height, 0));
    told.scissor = call.scissor;
  }
}

// How glVertexAttribPointer is told of one Packing. With toOne, whole numbers are scaled: an
// unsigned byte of 255 arrives as 1.
struct PackingForm {
  GLint numbers;
  GLenum type;
  GLboolean toOne;
  size_t bytes;
};
// Found by the number of the Packing, so the order must be the same as in that enum.
static constexpr PackingForm Forms[] = {
    {1, GL_FLOAT, GL_FALSE, 4},         {2, GL_FLOAT, GL_FALSE, 8},        {3, GL_FLOAT, GL_FALSE, 12},
    {4, GL_FLOAT, GL_FALSE, 16},        {4, GL_UNSIGNED_BYTE, GL_TRUE, 4}, {4, GL_BYTE, GL_TRUE, 4},
    {2, GL_UNSIGNED_SHORT, GL_TRUE, 4},
};

// ES 3.0 cannot begin at a later copy by itself: the buffer's start moves instead.
static GLuint TellFields(const std::vector<Packing>& fields, uint32_t buffer, size_t vertexSize, size_t firstVertex,
                         GLuint place, bool forCopies) {
  glBindBuffer(GL_ARRAY_BUFFER, buffer);
  // With vertices of 20 bytes and firstVertex 3, the first field begins at 60, and one after a
  // Float3 at 72. Fields lie without gaps in the order given; vertexSize is the step from one
  // vertex to the next.
  size_t offset = firstVertex * vertexSize;
  for (const Packing packing : fields) {
    const PackingForm& form = Forms[static_cast<size_t>(packing)];
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, form.numbers, form.type, form.toOne, static_cast<GLsizei>(vertexSize),
                          reinterpret_cast<void*>(offset));
    // 0 moves on with every vertex, 1 with every copy. The place counts on, so the fields of the
    // copies follow those of the vertices.
    glVertexAttribDivisor(place++, forCopies);
    offset += form.bytes;
  }
  return place;
}

void Gpu::WaitUntilDrawn() {
  if (openWindow) glFinish();
}

void Gpu::Draw(const DrawCall& call) {
  if (!openWindow || !call.shader || !call.vertices || call.vertices->IsLost() ||
      (call.copies && call.copies->IsLost()))
    return;
  const VertexBuffer& vertices = *call.vertices;
  const size_t all = vertices.indexCount_ ? vertices.indexCount_ : vertices.vertexCount_;
  // Subtracting before comparing keeps the default SIZE_MAX from overflowing: of 36 indices from
  // 30 on, 6 are left. A start beyond the end gives 0, and nothing is drawn.
  const size_t count = call.first < all ? std::min(call.count, all - call.first) : 0;
  const size_t allCopies = call.copies ? call.copies->vertexCount_ : 1;
  const size_t copies = call.firstCopy < allCopies ? std::min(call.copyCount, allCopies - call.firstCopy) : 0;
  // Use() comes last, so a call with nothing to draw neither compiles nor switches the shader.
  if (!count || !copies || !call.shader->program_->Use()) return;

  TellState(call);
  for (const Texture* texture : call.textures)  // before any is in its place: sending takes the first
    if (texture && !texture->IsLost()) texture->SendWaiting();
  for (size_t i = 0; i < call.textures.size(); ++i) {
    if (!call.textures[i]) continue;
    glActiveTexture(static_cast<GLenum>(GL_TEXTURE0 + i));
    glBindTexture(GL_TEXTURE_2D, call.textures[i]->IsLost() ? 0 : call.textures[i]->name_);
  }
  // Back to unit 0, as the texture methods bind to whatever unit is active and would otherwise
  // replace a texture in another place.
  glActiveTexture(GL_TEXTURE0);

  GLuint place = TellFields(vertices.fields_, vertices.vertices_, vertices.vertexSize_, 0, 0, false);
  if (call.copies)
    place =
        TellFields(call.copies->fields_, call.copies->vertices_, call.copies->vertexSize_, call.firstCopy, place, true);
  static GLuint used = 0;
  // Fields that the previous draw used beyond this one's would still be read from their old
  // buffers, which may be too short or deleted.
  for (GLuint old = place; old < used; ++old) glDisableVertexAttribArray(old);
  used = place;

  const auto size = static_cast<GLsizei>(count), copyCount = static_cast<GLsizei>(copies);
  if (vertices.indexCount_) {
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, vertices.indices_);
    // With an index buffer bound, this is an offset in bytes, and an index takes four.
    glDrawElementsInstanced(GL_TRIANGLES, size, GL_UNSIGNED_INT, reinterpret_cast<void*>(call.first * 4), copyCount);
  } else {
    glDrawArraysInstanced(GL_TRIANGLES, static_cast<GLint>(call.first), size, copyCount);
  }
  ++counts.calls;
  counts.triangles += static_cast<int>(count / 3 * copies);
}

// ---- the window's side ----

void Gpu::BeginFrame() {
  counts = {};
  DrawTo(nullptr);
}

void Gpu::OnWindowOpened() {
  // Numbers are not used twice, and 0 stays free for "no window". This alone makes everything from
  // earlier windows lost.
  openWindow = ++latestWindow;
  // Objects from earlier windows don't subtract themselves when they go, because they find that
  // they are lost; so the sum can begin at nothing.
  memory = 0;
  told = {};
  target = nullptr;
  const auto bound = [](GLenum what) {
    GLint name = 0;
    glGetIntegerv(what, &name);
    return static_cast<uint32_t>(name);
  };
  // Asked before anything else is bound: what the window came with is what BindTarget and
  // AttachMemory go back to.
  windowFrame = bound(GL_FRAMEBUFFER_BINDING), windowColor = bound(GL_RENDERBUFFER_BINDING);
  glGenVertexArrays(1, &vertexArray);
  glBindVertexArray(vertexArray);
}

void Gpu::OnWindowClosing() {
  if (openWindow) glDeleteVertexArrays(1, &vertexArray);
  // From here on destructors leave the card alone, so objects may outlive the window.
  openWindow = 0;
  target = nullptr;
}

}  // namespace engine
