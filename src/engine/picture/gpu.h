// The graphics card: shaders, buffers, textures, and draw calls that each say all they need.
//
//   Shader shader("flat", VertexStage, PixelStage);
//   VertexBuffer corners({Packing::Float2, Packing::Color});
//   corners.SetVertices(vertices);                        // every frame anew, or once
//   corners.SetIndices(indices);
//   shader.Set("toScreen", matrix);
//   Gpu::Draw({.shader = &shader, .vertices = &corners, .textures = {&atlas}, .blend = Blend::Alpha});
//
// Without a window everything here may be called and does nothing, so that a game without a picture behaves the same.
// All of these are used on the main thread.
#pragma once
#include <array>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"

namespace engine {

class RenderTarget;
class Texture;

// Two small programs: one places the corners of triangles, one colours their pixels. GLSL ES 3.00 without the version
// line; inputs stand at the locations of the buffer's fields, textures are the samplers texture0 to texture8.
class Shader {
 public:
  // Compiled when first drawn with; a mistake is logged once with its line, and nothing is drawn.
  Shader(std::string name, std::string vertexStage, std::string pixelStage);
  ~Shader();
  Shader(const Shader&) = delete;

  void Prepare();  // for one that is first needed in the middle of a fight, which must not wait for it

  // Kept until set again. A name that the shader doesn't use is ignored.
  void Set(std::string_view name, float value) { Write(name, {&value, 1}); }
  void Set(std::string_view name, Vector2 v) { Write(name, std::array{v.x, v.y}); }
  void Set(std::string_view name, Vector3 v) { Write(name, std::array{v.x, v.y, v.z}); }
  void Set(std::string_view name, Vector4 v) { Write(name, std::array{v.x, v.y, v.z, v.w}); }
  void Set(std::string_view name, Color c) { Write(name, std::array{c.r, c.g, c.b, c.a}); }
  void Set(std::string_view name, const Matrix& matrix) { Write(name, matrix.m); }
  void Set(std::string_view name, std::span<const Vector4> list);

 private:
  friend class Gpu;
  struct Program;
  void Write(std::string_view name, std::span<const float> numbers);
  std::unique_ptr<Program> program_;
};

// How a field of a vertex lies in memory, and what the shader sees.
enum class Packing : uint8_t {
  Float,   // float
  Float2,  // vec2
  Float3,
  Float4,
  Color,   // four bytes; vec4 of 0 to 1
  Signed,  // four signed bytes; vec4 of -1 to 1
  Short2,  // two unsigned shorts; vec2 of 0 to 1
};

// Corners of triangles, or what differs between the copies of one shape, and the order in which triangles use the
// corners.
class VertexBuffer {
 public:
  explicit VertexBuffer(std::initializer_list<Packing> fields);
  ~VertexBuffer();
  VertexBuffer(const VertexBuffer&) = delete;

  template <class List>
  void SetVertices(const List& vertices) {
    SetVertices(std::data(vertices), std::size(vertices), sizeof *std::data(vertices));
  }
  void SetVertices(const void* data, size_t count, size_t size);
  void SetIndices(std::span<const uint32_t> indices);

  size_t IndexCount() const { return indexCount_; }
  // Filled before the present window was opened: it holds nothing.
  bool IsLost() const;

 private:
  friend class Gpu;
  size_t Memory() const { return IsLost() ? 0 : vertexCount_ * vertexSize_ + indexCount_ * sizeof(uint32_t); }
  void Follow(size_t vertexCount, size_t vertexSize, size_t indexCount);
  std::vector<Packing> fields_;
  uint32_t vertices_ = 0, indices_ = 0, window_ = 0;
  size_t vertexCount_ = 0, indexCount_ = 0, vertexSize_ = 0;
};

class Texture {
 public:
  enum class Kind : uint8_t { Color, Alpha, Depth };  // four bytes a pixel, one byte, or depths that shadows compare
  enum class Edge : uint8_t { Clamp, Repeat };
  struct Options {
    Kind kind = Kind::Color;
    Edge edge = Edge::Clamp;
    bool smooth = true;    // between pixels
    bool shrinks = false;  // keeps smaller copies for drawing it small; Shrink() makes them after writing
    int smallCopies = 0;   // the same, when they are written one by one: each has half the size of the one before
  };
  Texture(int width, int height) : Texture(width, height, Options{}) {}
  Texture(int width, int height, Options options);
  ~Texture();
  Texture(const Texture&) = delete;

  int Width() const { return width_; }
  int Height() const { return height_; }
  // Row by row without gaps. Row 0 is where the second texture coordinate is 0. Parts are sent together, when the
  // texture is next drawn with: the card need not stop for each of them.
  void Write(const void* pixels) { Write(0, 0, width_, height_, pixels); }
  void Write(int x, int y, int width, int height, const void* pixels, int smallCopy = 0);
  void Shrink();
  void Clear();  // all of it, smaller copies too, to nothing
  // Copies what was drawn elsewhere, its upper row first, without waiting for the graphics card. The smaller copies get
  // the `air` around it too.
  void Take(RenderTarget& from, int x, int y, int air = 0);
  // Written before the present window was opened: it holds nothing.
  bool IsLost() const;

 private:
  friend class Gpu;
  friend class RenderTarget;
  struct Part {
    int x, y, width, height, smallCopy;
    std::vector<uint8_t> pixels;
  };
  void Make();
  void Send(const Part& part, const void* pixels) const;
  void SendWaiting() const;
  int BytesPerPixel() const { return options_.kind == Kind::Color ? 4 : 1; }
  int CopyCount() const;
  size_t Memory() const;
  int width_, height_;
  Options options_;
  uint32_t name_ = 0, window_ = 0;
  mutable std::vector<Part> waiting_;
};

// A texture to draw into instead of the window.
class RenderTarget {
 public:
  enum class Holds : uint8_t { Color, ColorAndDepth, Depth };
  RenderTarget(int width, int height, Holds holds = Holds::ColorAndDepth, int samples = 1);
  ~RenderTarget();
  RenderTarget(const RenderTarget&) = delete;
  const Texture& Picture() const { return picture_; }  // row 0 is the lowest
  int Width() const { return picture_.Width(); }
  int Height() const { return picture_.Height(); }
  // Nobody draws into it for a while: it keeps the picture, and gives back the many times larger rest.
  void Rest();

 private:
  friend class Gpu;
  friend class Texture;
  void Make();
  void WakeUp();
  size_t Memory() const;  // besides the picture
  Texture picture_;
  Holds holds_;
  int samples_;
  uint32_t frame_ = 0, smoothFrame_ = 0, color_ = 0, depth_ = 0, window_ = 0;
};

enum class Blend : uint8_t { None, Alpha, Premultiplied, Add, Multiply };
enum class Sides : uint8_t {
  Both,
  Front,
  Back
};  // of triangles: Front shows those whose corners go clockwise on screen

// Pixels from the lower left corner.
struct PixelRect {
  int x = 0, y = 0, width = 0, height = 0;
  bool operator==(const PixelRect&) const = default;
};

struct DrawCall {
  Shader* shader = nullptr;
  const VertexBuffer* vertices = nullptr;
  const VertexBuffer* copies = nullptr;  // one entry for each copy; its fields follow those of the vertices
  std::array<const Texture*, 9> textures = {};
  Blend blend = Blend::None;
  Sides sides = Sides::Both;
  bool testsDepth = false, writesDepth = false, writesColor = true;
  float pushedAway = 0;                   // how much deeper than it lies, by how steep it is: a shadow's maker needs it
  std::optional<PixelRect> scissor = {};  // nothing outside is touched
  size_t first = 0, count = SIZE_MAX;     // of the indices, or of the vertices where there are none
  size_t firstCopy = 0, copyCount = SIZE_MAX;
};

class Gpu {
 public:
  static bool IsThere();  // a window is open, shown or not

  // Where the following calls draw: the window, or a target. The whole of it, unless an area is given.
  static void DrawTo(RenderTarget* target);
  static void SetArea(PixelRect area);
  static Vector2Int TargetSize();
  static void Clear(std::optional<Color> color, bool depth = true);
  static void Draw(const DrawCall& call);
  static void WaitUntilDrawn();
  // What was drawn into a target: four bytes a pixel, the lowest row first. Waits for the graphics card.
  static void Read(RenderTarget& from, void* pixels);

  // Since the frame began; for benchmarks, and for watching what a screen costs.
  struct Counts {
    int calls = 0, triangles = 0;
    size_t bytesSent = 0;
  };
  static const Counts& ThisFrame();
  static size_t Memory();  // bytes that textures, targets and buffers take there now, without the window's own

 private:
  friend class Texture;
  friend class Window;
  static void BeginFrame();
  static void BindTarget();
  static void Resolve(const RenderTarget& drawn);  // smooths what was drawn, into its picture
  static void ReadTarget(void* pixels);
  static void ReadScreen(void* pixels);
  static void OnWindowOpened();
  static void OnWindowClosing();
};

}  // namespace engine
