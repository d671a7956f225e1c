// Keeps a pose of all bones below it, and brings them back into it. Nothing in the game uses it yet.
#pragma once
#include <string>
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

struct BakedTransformData {
  std::string transformName, transformPath;
  Vector3 localPosition;
  Quaternion localRotation;
  Vector3 localScale = Vector3::One();
  Vector3 worldPosition;
  Quaternion worldRotation;
  DESCRIBE(BakedTransformData, transformName, transformPath, localPosition, localRotation, localScale, worldPosition,
           worldRotation)
};

class PoseBaker : public Component {
 public:
  void BakePose();
  void ApplyBakedPose();  // bones that are called otherwise now keep their place
  std::string GetRelativePath(const SceneObject& transform) const;  // "Hips/Spine"; "/" for its own object

 private:
  std::vector<Ref<SceneObject>> targetTransforms;
  std::vector<BakedTransformData> bakedPose;
  bool autoIncludeAllChildren = false;
  DESCRIBE(PoseBaker, targetTransforms, bakedPose, autoIncludeAllChildren)
  CALLABLE(PoseBaker, BakePose, ApplyBakedPose)
};

}  // namespace game
