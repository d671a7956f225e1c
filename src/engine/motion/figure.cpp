/*
 * Binds named parts to objects below a root, records how they rest, and lays poses over that rest
 * as offsets, turns and factors. Find puts the former parts back to rest before it records new
 * ones, so that a pose on show isn't taken for the rest. Show and Rest both go through Put. Parts
 * go by index, in the order Find got them, and poses must come in that order.
 */
#include "engine/motion/figure.h"

#include "engine/base/component.h"

namespace engine {
namespace {

// Depth first: a child's whole branch is searched before its next sibling, so a deep match in an
// earlier branch wins over a direct child further on.
SceneObject* FindBelow(SceneObject& object, std::string_view name) {
  for (SceneObject* child : object.Children()) {
    if (child->Name() == name) return child;
    if (SceneObject* found = FindBelow(*child, name)) return found;
  }
  return nullptr;
}

// "Head" wherever it is, "Head/Hat" below it; "." is the root.
SceneObject* FindPart(SceneObject& root, std::string_view name) {
  if (name == ".") return &root;
  const size_t slash = name.find('/');
  // Without a slash the position is npos, and substr then gives the whole name.
  SceneObject* const first = FindBelow(root, name.substr(0, slash));
  return first && slash != name.npos ? first->FindChild(name.substr(slash + 1)).Get() : first;
}

void Tint(const SceneObject& object, Color tint) {
  for (Component* component : object.Components())
    if (auto* const tinted = CastTo<ClipTinted>(component)) tinted->SetClipTint(tint);
}

}  // namespace

void FigurePart::Add(const AnimationClip::Part& moved) {
  moves |= !moved.position.IsEmpty(), turns |= !moved.rotation.IsEmpty(), scales |= !moved.scale.IsEmpty();
  tints |= moved.look.Tints(), switches |= moved.look.Switches();
}

void Figure::Find(SceneObject& root, std::span<const FigurePart> parts) {
  Forget(root);
  for (const FigurePart& part : parts) Add(part);
}

void Figure::Find(SceneObject& root, const AnimationClip& clip) {
  Forget(root);
  for (const AnimationClip::Part& moved : clip.Parts()) {
    FigurePart part{moved.name};
    part.Add(moved);
    Add(part);
  }
}

std::vector<std::string> Figure::Missing(const AnimationClip& clip) const {
  std::vector<std::string> missing;
  for (size_t i = 0; i < parts_.size(); ++i)
    if (!parts_[i].object) missing.push_back(clip.Parts()[i].name);
  return missing;
}

void Figure::Forget(SceneObject& root) {
  Rest();
  parts_.clear();
  root_ = Ref<SceneObject>(root);
}

void Figure::Add(const FigurePart& part) {
  // The entry is made before the search, so a part that isn't found still holds its index and
  // those after it keep matching their poses.
  Found& found = parts_.emplace_back();
  SceneObject* const object = FindPart(*root_, part.name);
  if (!object) return;
  found = {Ref<SceneObject>(object),
           object->Parent().GetIdentity(),
           part,
           {object->LocalPosition(), object->LocalRotation(), object->LocalScale()},
           object->IsActive(),
           object->Get<ClipShifted>()};
}

void Figure::Put(const Found& found, const PartPose& pose, float size) {
  if (!found.object || found.object->Parent().GetIdentity() != found.parent) return;
  SceneObject& object = *found.object;
  const auto& [name, moves, turns, scales, tints, switches] = found.part;
  if (moves && found.shifted)
    found.shifted->SetClipShift(pose.position * size);
  else if (moves)
    object.SetLocalPosition(found.rest.position + pose.position * size);
  if (turns) object.SetLocalRotation(found.rest.rotation * pose.rotation);
  if (scales) object.SetLocalScale(found.rest.scale * pose.scale);
  if (tints) Tint(object, pose.look.tint);
  const float switched = pose.look.switched;
  // Above 0.5 is on and below -0.5 is off; anything between, such as the 0 of an empty pose, gives
  // back the state it was found in.
  if (switches) object.SetActive(switched > 0.5f || (switched >= -0.5f && found.restsActive));
}

void Figure::Rest() {
  for (const Found& found : parts_) Put(found, {}, 1);
}

bool Figure::HangsOn(size_t part, size_t other) const {
  // Begins with the part itself, which therefore hangs on itself. If either one is missing, the
  // answer is false.
  const SceneObject* object = parts_[part].object.Get();
  while (object && object != parts_[other].object.Get()) object = object->Parent().Get();
  return object;
}

float Figure::HeightOf(std::string_view part) const {
  const SceneObject* object = root_ ? FindPart(*root_, part) : nullptr;
  Vector3 place;
  // Each step takes the place from an object's own space into its parent's: 0.5 above a hip that
  // is itself at 1 gives 1.5, if nothing is turned or scaled. The root's own transform stays out.
  for (; object && object != root_.Get(); object = object->Parent().Get())
    place = object->LocalPosition() + object->LocalRotation() * (object->LocalScale() * place);
  return place.y;
}

void Figure::Show(std::span<const PartPose> poses, float size) {
  for (size_t i = 0; i < parts_.size(); ++i) Put(parts_[i], poses[i], size);
}

void Figure::Show(const AnimationClip& clip, float time) {
  for (size_t i = 0; i < parts_.size(); ++i) Put(parts_[i], clip.PoseOf(clip.Parts()[i], time), 1);
}

}  // namespace engine
