// The meshes that one camera sees, sorted so that all copies of a mesh are drawn by one call.
#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "engine/picture/camera.h"
#include "engine/picture/gpu.h"
#include "engine/picture/renderer.h"

namespace engine {

class Scenery {
 public:
  // How copies are drawn. Those of the last two are in another list, too.
  enum List : uint8_t { Outlined, Plain, Fading, Windowed, Water, Haloed, Casters, ListCount };

  void Gather(const Camera& camera, const Matrix& toShadow);
  // One list, or those from `first` to `last`.
  void Draw(DrawCall call, List first, List last);
  void Draw(const DrawCall& call, List list) { Draw(call, list, list); }
  bool Has(List list) const;

 private:
  // One copy of a mesh, as the shaders read it.
  struct Copy {
    float rows[12];
    uint8_t color[4], shine[4], form[4], ink[4];
  };
  struct Batch {
    Mesh* mesh = nullptr;
    std::array<std::vector<Copy>, ListCount> lists;
    std::array<size_t, ListCount> first{};
  };
  class View;

  static Copy Pack(const Matrix& place, const Look& look, float alpha);
  void Begin();
  template <class GetLook>
  void Add(const View& view, Mesh& mesh, Ref<Material> material, const Matrix& place, bool casts,
           const GetLook& getLook);
  Batch& BatchOf(Mesh& mesh);
  void Send();

  // Kept from frame to frame, so that nothing is allocated.
  std::vector<Batch> batches_;
  size_t used_ = 0;
  std::vector<Copy> all_;
  VertexBuffer buffer_{Packing::Float4, Packing::Float4, Packing::Float4, Packing::Color,
                       Packing::Color,  Packing::Color,  Packing::Color};
};

}  // namespace engine
