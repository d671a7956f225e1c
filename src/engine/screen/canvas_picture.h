// What a canvas looks like: the corners of all its elements, ready for the graphics card. Kept until something changes.
#pragma once
#include <vector>

#include "engine/picture/gpu.h"
#include "engine/screen/graphic.h"

namespace engine {

class Canvas;
class Translucent;

class CanvasPicture {
 public:
  CanvasPicture();
  // Puts all elements together anew. Lengths are the canvas's own.
  void Gather(const Canvas& canvas);
  bool IsCurrent(const Canvas& canvas) const;
  void Draw(const Matrix& toClip, const Matrix& place, float alpha);

 private:
  friend class WorldPicture;
  // Where elements below a mask may be seen: inside a rectangle with round corners, and inside the bounds of the masks
  // around that one.
  struct Clip {
    Vector3 right, up, origin;  // of the mask's own space
    Vector2 half;
    float corner = 0;
    Vector4 bounds;  // left, bottom, right, top
  };
  struct Batch {  // drawn at once: all but pictures of their own share a texture
    size_t firstPiece = 0, firstClip = 0;
    const Texture* picture = nullptr;
  };
  struct Frame {  // a place in the canvas's space
    Vector3 right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, 1}, origin;
    Frame Of(const SceneObject& child) const;
    Vector3 Point(Vector2 local) const { return origin + right * local.x + up * local.y; }
  };
  struct State {
    Frame frame;
    float alpha = 1;
    size_t clip = 0;
  };
  void Visit(const SceneObject& object, State state, bool isCanvas);
  void Add(Graphic& graphic, const State& state);
  void DropHidden(size_t first, Vector4 visible);
  size_t AddMask(const SceneObject& object, const State& state, float corner);
  bool IsOutside(const SceneObject& object, const State& state) const;
  uint8_t ClipInBatch(size_t clip, const Texture* picture);
  void Send();
  void SetClips(size_t first);
  void DrawEffects(const Matrix& toClip) const;

  std::vector<ScreenVertex> corners_;
  std::vector<Clip> clips_;
  std::vector<Batch> batches_;
  std::vector<Ref<Translucent>> effects_;  // particles on the screen, above all else on their canvas
  VertexBuffer buffer_;
  bool sent_ = false;
  uint32_t family_ = 0, atlas_ = 0;
};

// Canvases that stand in the world, put together for one camera: they are small, many, and always moving. Masks and
// pictures of their own don't work there.
class WorldPicture {
 public:
  WorldPicture();
  void Clear() { corners_.clear(); }
  void Add(const CanvasPicture& canvas, const Matrix& place, float alpha);
  void Draw(const Matrix& toClip, bool testsDepth);

 private:
  std::vector<ScreenVertex> corners_;
  VertexBuffer buffer_;
};

// Corners point into the atlases of pictures and letters. When one was emptied, or the language changed, all are made
// anew.
uint32_t AtlasVersion();

}  // namespace engine
