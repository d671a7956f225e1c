// Finds boxes that meet a box or a way, among thousands. Internal to space.
#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/space/collider.h"

struct btDbvt;
struct btDbvtNode;

namespace engine {

class BoxTree {
 public:
  using Leaf = btDbvtNode*;

  BoxTree();
  ~BoxTree();
  BoxTree(BoxTree&&) noexcept;
  Leaf Add(const Bounds& box, uint32_t item);
  void Move(Leaf leaf, const Bounds& box);  // costs next to nothing for a small move
  void Remove(Leaf leaf);
  void BalanceABit();  // now and then

  // Adds the items whose boxes may meet it, and perhaps some more.
  void Find(const Bounds& box, std::vector<uint32_t>& found) const;
  // The same for a box on its way.
  void FindAlong(const Bounds& box, Vector3 way, std::vector<uint32_t>& found) const;

 private:
  std::unique_ptr<btDbvt> tree_;
};

}  // namespace engine
