// The parts of a figure that clips move, found by name or path below one object, and how they rest.
#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/scene_object.h"
#include "engine/motion/animation_clip.h"
#include "engine/motion/clip_targets.h"

namespace engine {

struct FigurePart {
  std::string name;
  bool moves = false, turns = false, scales = false, tints = false, switches = false;  // in any clip

  void Add(const AnimationClip::Part& moved);  // what no clip changes is left alone
};

class Figure {
 public:
  // Puts the parts that it had back to rest, and finds these. A part that the figure lacks is skipped.
  void Find(SceneObject& root, std::span<const FigurePart> parts);
  void Find(SceneObject& root, const AnimationClip& clip);            // those of one clip
  std::vector<std::string> Missing(const AnimationClip& clip) const;  // parts that it looked for in vain
  void Rest();
  bool HangsOn(size_t part, size_t other) const;  // or is it
  // How high a part rests above the root; 0 when there is none.
  float HeightOf(std::string_view part) const;

  // `size`: of this figure in lengths of the one that the clips were drawn for.
  void Show(std::span<const PartPose> poses, float size);
  void Show(const AnimationClip& clip, float time);  // after Find with this clip

 private:
  struct Found {
    Ref<SceneObject> object;
    Identity parent;  // a part that was taken away is no part any more
    FigurePart part;
    PartPose rest;
    bool restsActive = true;
    Ref<ClipShifted> shifted;  // who moves it, if it doesn't rest in one place
  };
  void Forget(SceneObject& root);
  void Add(const FigurePart& part);
  static void Put(const Found& found, const PartPose& pose, float size);
  Ref<SceneObject> root_;
  std::vector<Found> parts_;
};

}  // namespace engine
