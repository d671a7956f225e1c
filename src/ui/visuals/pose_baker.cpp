/*
 * Records the transforms of chosen objects together with their paths below the owner, and later
 * finds them by path to set them back. Only the local values are applied; the world ones are just
 * recorded.
 */
#include "ui/visuals/pose_baker.h"

#include "engine/base/register.h"

COMPONENT(game::PoseBaker)

namespace game {

static void Collect(SceneObject& object, std::vector<Ref<SceneObject>>& all) {
  // The object itself goes first, so with autoIncludeAllChildren the owner is part of the pose
  // too, under the path "/".
  all.emplace_back(object);
  for (SceneObject* child : object.Children()) Collect(*child, all);
}

std::string PoseBaker::GetRelativePath(const SceneObject& transform) const {
  if (&transform == &Owner()) return "/";
  const Ref<SceneObject> parent = transform.Parent();
  // Climbs until the parent is the owner or there is none, so the owner's own name is not in the
  // path.
  return !parent || parent.Get() == &Owner() ? transform.Name() : GetRelativePath(*parent) + "/" + transform.Name();
}

void PoseBaker::BakePose() {
  // A copy, so that collecting children leaves the configured list as it was.
  std::vector<Ref<SceneObject>> sources = targetTransforms;
  if (autoIncludeAllChildren) sources.clear(), Collect(Owner(), sources);
  bakedPose.clear();
  for (const Ref<SceneObject>& bone : sources)
    if (bone)
      bakedPose.push_back({bone->Name(), GetRelativePath(*bone), bone->LocalPosition(), bone->LocalRotation(),
                           bone->LocalScale(), bone->Position(), bone->Rotation()});
}

void PoseBaker::ApplyBakedPose() {
  for (const BakedTransformData& pose : bakedPose) {
    const Ref<SceneObject> bone =
        pose.transformPath == "/" ? Ref<SceneObject>(Owner()) : Owner().FindChild(pose.transformPath);
    if (!bone) continue;
    bone->SetLocalPosition(pose.localPosition);
    bone->SetLocalRotation(pose.localRotation);
    bone->SetLocalScale(pose.localScale);
  }
}

}  // namespace game
