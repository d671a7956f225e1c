// What a canvas looks like: the corners of all its elements, ready for the graphics card. Kept until something changes.
// Only particles and other effects among them are painted anew for every frame, each with the masks and the opacity of
// the place where it stands.
#pragma once
#include <vector>

#include "engine/picture/effect_brush.h"
#include "engine/picture/gpu.h"
#include "engine/screen/graphic.h"

namespace engine {

class Camera;
class Canvas;

// Pieces of four corners, in the order in which they are drawn. A batch of them is drawn at once: it knows a limited
// number of masks, and one picture beside those that all share.
struct PieceList {
  struct Batch {
    size_t firstPiece = 0, firstClip = 0;
    const Texture* picture = nullptr;
  };
  std::vector<ScreenVertex> corners;
  std::vector<Batch> batches;
  VertexBuffer buffer;
  bool isSent = false;

  PieceList();
  void Clear();
  size_t Count() const { return corners.size() / 4; }
  uint8_t ClipInBatch(size_t clip, const Texture* picture);  // of the next pieces
  void Send();
};

class CanvasPicture {
 public:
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
  struct Effect {
    Ref<Translucent> effect;
    size_t piece, clip;  // the piece that lies on it
    float alpha;
  };
  struct Painted {  // in this frame
    size_t piece, end;
  };
  void Visit(const SceneObject& object, State state, bool isCanvas);
  void Add(Graphic& graphic, const State& state);
  void DropHidden(size_t first, Vector4 visible);
  size_t AddMask(const SceneObject& object, const State& state, float corner);
  bool IsOutside(const SceneObject& object, const State& state) const;
  void PaintEffects(const Matrix& place);
  void DrawPieces(const PieceList& list, size_t from, size_t end) const;
  void SetClips(size_t first) const;

  PieceList pieces_;
  std::vector<Clip> clips_;
  std::vector<Effect> effects_;
  std::vector<Painted> painted_;
  uint32_t family_ = 0, atlas_ = 0, sources_ = 0;
};

// Canvases that stand in the world, put together for one camera: they are small, many, and always moving. Masks and
// pictures of their own don't work there.
class WorldPicture {
 public:
  void Begin(const Camera& camera);
  void Add(const CanvasPicture& canvas, const Matrix& place, float alpha);
  void Draw(const Matrix& toClip, bool testsDepth);

 private:
  void AddStill(const CanvasPicture& canvas, size_t from, size_t end, const Matrix& place, float alpha);
  PieceList pieces_;
  EffectBrush brush_;
};

// Corners point into the atlases of pictures and letters. When a part of one was emptied, or the language changed, all
// are made anew.
uint32_t AtlasVersion();

}  // namespace engine
