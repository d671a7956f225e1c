/*
 * Keeps boxes in Bullet's dynamic tree and finds the items whose boxes may meet a box, resting or
 * moving. Both searches share one walk, which skips a branch as soon as its volume fails the test.
 * Results are added to the caller's list, which is not cleared first.
 */
#include "engine/space/box_tree.h"

#include <BulletCollision/BroadphaseCollision/btDbvt.h>

namespace engine {
namespace {

// So far a thing may move before the tree changes.
constexpr float Slack = 0.25f;

btVector3 ToBullet(Vector3 v) { return {v.x, v.y, v.z}; }
btDbvtVolume ToBullet(const Bounds& box) { return btDbvtVolume::FromMM(ToBullet(box.min), ToBullet(box.max)); }

// Walks down where `enter` allows.
template <class Enter>
void Walk(const btDbvtNode* root, std::vector<uint32_t>& found, Enter enter) {
  static std::vector<const btDbvtNode*> waiting;  // keeps its memory; only the main thread asks
  if (root) waiting.push_back(root);
  while (!waiting.empty()) {
    const btDbvtNode* const node = waiting.back();
    waiting.pop_back();
    if (!enter(node->volume)) continue;
    if (node->isleaf())
      found.push_back(static_cast<uint32_t>(node->dataAsInt));
    else
      waiting.push_back(node->childs[0]), waiting.push_back(node->childs[1]);
  }
}

}  // namespace

BoxTree::BoxTree() : tree_(std::make_unique<btDbvt>()) {}
// Defined here because the header only declares btDbvt, and unique_ptr needs the whole type to
// delete it.
BoxTree::~BoxTree() = default;
BoxTree::BoxTree(BoxTree&&) noexcept = default;

BoxTree::Leaf BoxTree::Add(const Bounds& box, uint32_t item) {
  const Leaf leaf = tree_->insert(ToBullet(box), nullptr);
  leaf->dataAsInt = static_cast<int>(item);
  return leaf;
}

// A box still inside its leaf's volume changes nothing. Otherwise the leaf gets the new box, wider
// by Slack on each side: 0 to 1 becomes -0.25 to 1.25. That is why searches may find too much.
void BoxTree::Move(Leaf leaf, const Bounds& box) {
  btDbvtVolume volume = ToBullet(box);
  tree_->update(leaf, volume, Slack);
}

void BoxTree::Remove(Leaf leaf) { tree_->remove(leaf); }
void BoxTree::BalanceABit() { tree_->optimizeIncremental(1); }

void BoxTree::Find(const Bounds& box, std::vector<uint32_t>& found) const {
  const btDbvtVolume volume = ToBullet(box);
  Walk(tree_->m_root, found, [&](const btDbvtVolume& other) { return Intersect(other, volume); });
}

void BoxTree::FindAlong(const Bounds& box, Vector3 way, std::vector<uint32_t>& found) const {
  const Vector3 half = box.Size() * 0.5f, start = box.Center();
  const btVector3 from = ToBullet(start), halfSize = ToBullet(half);
  const auto invert = [](float v) { return 1 / (v != 0 ? v : 1e-30f); };  // never 0 times infinity
  const btVector3 inverse(invert(way.x), invert(way.y), invert(way.z));
  Walk(tree_->m_root, found, [&](const btDbvtVolume& other) {
    // Growing the other box by half the moving one leaves a point to follow. These are the parts
    // of the way at which it crosses the planes: from 0 along 10, a box grown to 3.5 to 5.5 is met
    // from 0.35 to 0.55. They meet if such spans overlap on all axes, within 0 to 1.
    const btVector3 one = (other.Mins() - halfSize - from) * inverse, two = (other.Maxs() + halfSize - from) * inverse;
    float first = 0, last = 1;
    for (int axis = 0; axis < 3; ++axis)
      first = std::max(first, std::min(one[axis], two[axis])), last = std::min(last, std::max(one[axis], two[axis]));
    return first <= last;
  });
}

}  // namespace engine
