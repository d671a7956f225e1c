// The legs of a figure, which go on with their own state while the body above them strikes. They turn towards the way,
// wherever the body looks, and who backs off steps backwards.
#pragma once
#include <span>
#include <vector>

#include "engine/motion/figure.h"

namespace engine {

class Legs {
 public:
  void Find(const Figure& figure, size_t parts, int waist);  // all that doesn't hang on the waist; below 0: no legs
  bool AreThere() const { return !parts_.empty(); }

  // `way`: where the body goes, in degrees to the right of where it looks; `passes` of their state's clips.
  void GoOn(float way, float seconds, double passes);
  double At() const { return at_; }  // share of the pass, 0 to 1
  void JumpTo(double at) { at_ = at; }

  // How far the body's own pose turns them, in degrees to either side.
  float TurnOfHips(std::span<const PartPose> poses) const {
    return AngleBetween(poses[hips_].rotation * Vector3::Forward(), Vector3::Forward());
  }
  // Into the poses of the whole figure, whose body above them looks where it did. `share`: 0 to 1.
  void PutOn(std::span<PartPose> poses, std::span<const PartPose> stepping, float share) const;

 private:
  void Turn(float way, float seconds);

  std::vector<size_t> parts_;
  size_t waist_ = 0, hips_ = 0;  // the waist hangs on the hips
  double at_ = 0;
  bool backsOff_ = false;
  float back_ = 0;  // 0 to 1, as they change their mind
  float turn_ = 0;  // of the hips, in degrees to the right
};

}  // namespace engine
