// A chain that hangs between two objects: links, and a line through them.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/picture/renderer.h"

namespace game {

class Rope : public Component {
 public:
  void Rebuild();  // after a change of nodeCount
  void OnChecked() override;
  void OnCreated() override { Rebuild(); }
  void OnUpdate() override;

 private:
  void PlaceNodes(Vector3 from, Vector3 to);
  void TurnNodes();
  Ref<Mesh> link;
  Ref<Material> linkMaterial;
  Ref<SceneObject> pointA, pointB;
  int nodeCount = 20;
  float sagAmount = 1;
  float ropeWidth = 0.1f;
  DESCRIBE(Rope, link, linkMaterial, pointA, pointB, nodeCount, sagAmount, ropeWidth)
  std::vector<Vector3> nodePositions_;
  std::vector<Quaternion> nodeRotations_;
  std::vector<Matrix> linkMatrices_;
};

}  // namespace game
