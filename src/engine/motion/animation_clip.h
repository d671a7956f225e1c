// How the parts of a figure move for a while: content/clips/biped/walk.json is "biped/walk".
//
//   {
//     "length": 0.8, "loop": true,
//     "travel": [0, 0, 1.2],                 // how far the body gets in one pass; or keys
//     "alternate": true,                     // "Right..." does what "Left..." does, mirrored, half a pass later
//     "parts": {
//       "Hips": {"position": [[0,  0, -0.04, 0], [0.2,  0, 0.03, 0], [0.4,  0, -0.04, 0]]},   // time,  x, y, z
//       "LeftLeg": {"rotation": [[0,  -30, 0, 0], [0.4,  30, 0, 0, "OutQuad"], [0.8,  -30, 0, 0]]},
//       "Hips/Belt": {"rotation": [5, 0, 0]}                                                  // all the time
//     },
//     "events": [[0.3, "OnAttackHitEvent"]]  // operations of the components beside the animator
//   }
//
// Everything is told as the difference from how the figure rests, in degrees and in lengths of the figure that the clip
// was drawn for, so that one clip serves small and tall. Keys are joined by a smooth line, or by the easing that a key
// names for the way to it. {"from": "biped/slash", "mirror": true} is another clip seen in a mirror; what else is
// written replaces parts. Parts of a screen can also be coloured, faded and switched: part_look.h.
#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/ease.h"
#include "engine/base/math.h"
#include "engine/base/reference.h"
#include "engine/motion/part_look.h"

namespace engine {

class JsonValue;
struct JsonReading;

// How a part stands against its rest.
struct PartPose {
  Vector3 position;
  Quaternion rotation;
  Vector3 scale = Vector3::One();
  PartLook look;
};
void MixIn(PartPose& pose, const PartPose& other, float weight);

struct ClipEvent {
  float time = 0;
  std::string call;
  DESCRIBE(ClipEvent, time, call)
};

// Three numbers over time.
class MotionTrack {
 public:
  bool IsEmpty() const { return keys_.empty(); }
  Vector3 At(float time) const;

  void ReadJson(const JsonValue& value, JsonReading& how);
  void Smooth(bool inCircle);  // once all keys are there; `inCircle`: the end leads into the beginning

 private:
  struct Key {
    float time = 0;
    Vector3 value;
    std::optional<Ease> ease;
    Vector3 slope;
  };
  std::vector<Key> keys_;
};

class AnimationClip final : public Asset {
 public:
  static Ref<AnimationClip> Load(std::string_view address);

  const std::string& Name() const { return name_; }
  float Length() const { return length_; }
  bool Loops() const { return loops_; }
  std::span<const ClipEvent> Events() const { return events_; }  // in the order of their times
  Vector3 Travel(float time) const;                              // from the start of the pass

  // A part, by its name or its path below the animator's object, and what of it the clip moves.
  struct Part {
    std::string name;
    MotionTrack position, rotation, scale;
    LookTrack look;
    float shift = 0;  // ahead of the pass by this much
    bool mirrored = false;
  };
  std::span<const Part> Parts() const { return parts_; }
  PartPose PoseOf(const Part& part, float time) const;

 private:
  friend struct ClipFile;
  std::string name_;
  float length_ = 0;
  bool loops_ = false, travelIsMirrored_ = false;
  MotionTrack travel_;
  Vector3 travelPerPass_;  // when there are no keys for it
  std::vector<Part> parts_;
  std::vector<ClipEvent> events_;
};

}  // namespace engine
