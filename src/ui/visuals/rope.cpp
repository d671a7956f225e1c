/*
 * Hangs a row of nodes between two objects and draws them as a line and as copies of a link mesh.
 * Each frame first places the nodes, then turns them by the direction to the next one, and last
 * builds the matrices from both. The three arrays have the same length, which Rebuild sets.
 */
#include "ui/visuals/rope.h"

#include "engine/base/register.h"
#include "engine/picture/line.h"

COMPONENT(game::Rope)

namespace game {

void Rope::OnChecked() {
  nodeCount = std::max(nodeCount, 2);
  Owner().GetOrAdd<Line>();
}

void Rope::Rebuild() {
  // At least two, since PlaceNodes divides by the count less one and TurnNodes reads the last node
  // but one.
  const auto count = static_cast<size_t>(std::max(nodeCount, 2));
  nodePositions_.assign(count, {});
  nodeRotations_.assign(count, {});
  linkMatrices_.assign(count, {});
}

void Rope::OnUpdate() {
  if (!pointA || !pointB) return;
  PlaceNodes(pointA->Position(), pointB->Position());
  TurnNodes();
  if (const Ref<Line> line = Get<Line>()) {
    line->SetWidth(ropeWidth, ropeWidth);
    line->SetPoints(nodePositions_);
  }
  for (size_t i = 0; i < nodePositions_.size(); ++i)
    linkMatrices_[i] = Matrix::Placement(nodePositions_[i], nodeRotations_[i], Vector3::One());
  if (link) DrawCopies(link, linkMaterial, linkMatrices_, Owner().Layer());
}

// A parabola below the straight way.
void Rope::PlaceNodes(Vector3 from, Vector3 to) {
  const float distance = Distance(from, to);
  // About sagAmount, but no more than the distance: with a sagAmount of 1, a distance of 5 sags by
  // 0.998 and one of 0.5 by 0.5. The 0.01 avoids dividing by zero when both ends meet.
  const float sag = distance * std::clamp(sagAmount / (distance + 0.01f), 0.0f, 1.0f);
  for (size_t i = 0; i < nodePositions_.size(); ++i) {
    const float t = static_cast<float>(i) / static_cast<float>(nodePositions_.size() - 1);
    // The factor 4t(1 - t) is 0 at both ends and 1 in the middle, so the ends stay on their
    // objects.
    nodePositions_[i] = LerpUnclamped(from, to, t) - Vector3::Up() * (sag * 4 * t * (1 - t));
  }
}

// Every second link stands upright in its neighbours.
void Rope::TurnNodes() {
  const size_t last = nodePositions_.size() - 1;
  for (size_t i = 0; i < last; ++i) {
    const Vector3 direction = (nodePositions_[i + 1] - nodePositions_[i]).Normalized();
    // Nodes that coincide give no direction, so the earlier rotation stays.
    if (direction.SquaredLength() <= 0.001f) continue;
    nodeRotations_[i] = Quaternion::Look(direction, Vector3::Right());
    if (i != 0 && i % 2 == 0) nodeRotations_[i] = nodeRotations_[i] * Quaternion::Euler(0, 0, 90);
  }
  nodeRotations_[last] = nodeRotations_[last - 1];
}

}  // namespace game
