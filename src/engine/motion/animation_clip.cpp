/*
 * Reads clips from JSON and tells how a part stands at a given time. Load takes the file into a
 * ClipFile, and Fill makes the clip from it: first what another clip gives, then what is written
 * over it, then slopes, the alternate side and events. Mirroring and shifting leave the keys
 * alone; they are noted beside them and applied by PoseOf and Travel. MotionTrack finds the values
 * between keys and needs Smooth once its keys are complete.
 */
#include "engine/motion/animation_clip.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/base/format.h"
#include "engine/base/links.h"
#include "engine/base/per_run.h"
#include "engine/content/assets.h"
#include "engine/content/files.h"

namespace engine {
namespace {

PerRun<AssetTable<AnimationClip>> clips;

// The other side's name of a part, also inside a path; empty when it has no side.
std::string OtherSide(std::string_view name) {
  const size_t left = name.find("Left"), right = name.find("Right");
  if (left != name.npos) return std::string(name).replace(left, 4, "Right");
  if (right != name.npos) return std::string(name).replace(right, 5, "Left");
  return {};
}

constexpr Vector3 MirroredPlace(Vector3 v) { return {-v.x, v.y, v.z}; }
// In a mirror across x, turns about x stay and the others go the other way round: (10, 20, 30)
// becomes (10, -20, -30).
constexpr Vector3 MirroredTurn(Vector3 degrees) { return {degrees.x, -degrees.y, -degrees.z}; }

// Flat at the turning points, so that nothing swings past what was drawn.
float SlopeBetween(float before, float after) {
  // The harmonic mean, which stays near the flatter side: 1 and 3 give 1.5. The test also keeps a
  // sum of 0 out of the division.
  return before * after <= 0 ? 0 : 2 * before * after / (before + after);
}

struct KeyRow {
  float time = 0, x = 0, y = 0, z = 0;
  std::optional<Ease> ease;
  DESCRIBE(KeyRow, time, x, y, z, ease)
};

}  // namespace

void MixIn(PartPose& pose, const PartPose& other, float weight) {
  pose.position = Lerp(pose.position, other.position, weight);
  pose.rotation = Lerp(pose.rotation, other.rotation, weight);
  pose.scale = Lerp(pose.scale, other.scale, weight);
  pose.look.tint = Lerp(pose.look.tint, other.look.tint, weight);
  pose.look.switched = Lerp(pose.look.switched, other.look.switched, weight);
}

// ---- tracks ----

void MotionTrack::ReadJson(const JsonValue& value, JsonReading& how) {
  keys_.clear();
  if (!value.IsList()) throw JsonError(": keys are a list");
  if (value.Size() == 3 && (*value.Items().begin()).IsNumber()) {  // the same all the time
    engine::ReadJson(value, keys_.emplace_back().value, how);
    return;
  }
  std::vector<KeyRow> rows;
  engine::ReadJson(value, rows, how);
  for (const KeyRow& row : rows) {
    // Equal times would make Smooth and At divide by 0.
    if (!keys_.empty() && row.time <= keys_.back().time) throw JsonError(": the times of keys must rise");
    keys_.push_back({row.time, {row.x, row.y, row.z}, row.ease, {}});
  }
}

void MotionTrack::Smooth(bool inCircle) {
  const size_t last = keys_.size() - 1;
  if (keys_.size() < 2) return;
  const auto slope = [&](size_t from, size_t to) {
    return (keys_[to].value - keys_[from].value) / (keys_[to].time - keys_[from].time);
  };
  const auto join = [](Vector3 before, Vector3 after) {
    return Vector3{SlopeBetween(before.x, after.x), SlopeBetween(before.y, after.y), SlopeBetween(before.z, after.z)};
  };
  for (size_t i = 1; i < last; ++i) keys_[i].slope = join(slope(i - 1, i), slope(i, i + 1));
  // The keys at the ends have one neighbour each. In a circle they share a slope, so that the
  // speed does not jump where the pass begins again.
  if (inCircle) keys_[0].slope = keys_[last].slope = join(slope(last - 1, last), slope(0, 1));
}

// Needs at least one key. Before the first key and after the last, their values hold.
Vector3 MotionTrack::At(float time) const {
  if (time <= keys_.front().time) return keys_.front().value;
  size_t next = 1;
  while (next < keys_.size() && keys_[next].time < time) ++next;
  if (next == keys_.size()) return keys_.back().value;
  const Key &a = keys_[next - 1], &b = keys_[next];
  const float length = b.time - a.time, t = (time - a.time) / length;
  // Unclamped, as an easing may pass the end and come back. The slopes play no part here.
  if (b.ease) return LerpUnclamped(a.value, b.value, Apply(*b.ease, t));
  // A cubic through both values with both slopes, which are per second and therefore multiplied by
  // the length. With slopes of 0, a quarter of the time from 0 to 10 gives 1.56.
  const float t2 = t * t, t3 = t2 * t, toNext = 3 * t2 - 2 * t3;
  return LerpUnclamped(a.value, b.value, toNext) + (a.slope * (t3 - 2 * t2 + t) + b.slope * (t3 - t2)) * length;
}

// ---- files ----

struct ClipFile {
  struct Part {
    MotionTrack position, rotation, scale;
    ValueTrack<Color> color;
    ValueTrack<float> alpha;
    ValueTrack<bool> shown;
    DESCRIBE(Part, position, rotation, scale, color, alpha, shown)
  };
  // [0, 0, 1.2] is a steady way; keys tell more.
  struct Way : MotionTrack {
    Vector3 steady;
    bool isSteady = false;
    void ReadJson(const JsonValue& value, JsonReading& how) {
      // Asked here because the base class would take three numbers for a place that never changes,
      // not for the way of one pass.
      isSteady = value.IsList() && value.Size() == 3 && (*value.Items().begin()).IsNumber();
      if (isSteady)
        engine::ReadJson(value, steady, how);
      else
        MotionTrack::ReadJson(value, how);
    }
  };

  std::string from;
  bool mirror = false, alternate = false;
  std::optional<float> length;
  std::optional<bool> loop;
  Way travel;
  std::map<std::string, Part> parts;
  // None keeps the events taken over; an empty list removes them.
  std::optional<std::vector<ClipEvent>> events;
  DESCRIBE(ClipFile, from, mirror, alternate, length, loop, travel, parts, events)

  void Fill(AnimationClip& clip) {
    // Goes first, so that what this file says lies over it.
    if (!from.empty()) TakeOver(*AnimationClip::Load(from), clip);
    if (length) clip.length_ = *length;
    if (loop) clip.loops_ = *loop;
    if (clip.length_ <= 0) throw JsonError("length: a clip takes some time");
    FillTravel(clip);
    for (auto& [name, part] : parts)
      Put(clip, {name, part.position, part.rotation, part.scale, {part.color, part.alpha, part.shown}});
    // Done before Alternate, so that its copies carry the slopes along.
    for (AnimationClip::Part& part : clip.parts_)
      for (MotionTrack* track : {&part.position, &part.rotation, &part.scale}) track->Smooth(clip.loops_);
    if (alternate) Alternate(clip);
    if (events) clip.events_ = std::move(*events);
    std::ranges::stable_sort(clip.events_, {}, &ClipEvent::time);
    // Events taken over are tested too: one at 0.7 does not fit when the length is now 0.5.
    for (const ClipEvent& event : clip.events_)
      if (event.time < 0 || event.time > clip.length_)
        throw JsonError(Format("events: {0} lies outside the clip", event.call));
  }

 private:
  void TakeOver(const AnimationClip& other, AnimationClip& clip) const {
    clip.length_ = other.length_, clip.loops_ = other.loops_;
    clip.travel_ = other.travel_, clip.travelPerPass_ = other.travelPerPass_;
    clip.parts_ = other.parts_, clip.events_ = other.events_;
    if (!mirror) return;
    clip.travelPerPass_ = MirroredPlace(clip.travelPerPass_);
    // Turned over, not set: the mirror image of a mirrored clip is the first one again.
    clip.travelIsMirrored_ = !other.travelIsMirrored_;
    for (AnimationClip::Part& part : clip.parts_) {
      if (const std::string other = OtherSide(part.name); !other.empty()) part.name = other;
      part.mirrored = !part.mirrored;
    }
  }
  void FillTravel(AnimationClip& clip) {
    if (travel.isSteady) clip.travelPerPass_ = travel.steady;
    if (travel.IsEmpty()) return;
    clip.travel_ = travel, clip.travelIsMirrored_ = false;
    // Not in a circle even when the clip loops: the way adds up and need not end where it began.
    clip.travel_.Smooth(false);
  }
  // Replaces the whole part: when only a rotation is written, a position taken over goes too, and
  // so do its mirroring and shift.
  static void Put(AnimationClip& clip, AnimationClip::Part part) {
    const auto present = std::ranges::find(clip.parts_, part.name, &AnimationClip::Part::name);
    if (present == clip.parts_.end())
      clip.parts_.push_back(std::move(part));
    else
      *present = std::move(part);
  }
  static void Alternate(AnimationClip& clip) {
    const size_t count = clip.parts_.size();
    for (size_t i = 0; i < count; ++i) {
      AnimationClip::Part other = clip.parts_[i];
      if (other.name.find("Left") == std::string::npos) continue;
      other.name = OtherSide(other.name);
      // In a clip of 0.8, the right side at 0.5 shows what the left side has at 0.1.
      other.shift = clip.length_ / 2;
      other.mirrored = !other.mirrored;
      if (std::ranges::none_of(clip.parts_, [&](const auto& part) { return part.name == other.name; }))
        clip.parts_.push_back(other);
    }
  }
};

Ref<AnimationClip> AnimationClip::Load(std::string_view address) {
  return clips->Get(address, [&](AnimationClip& clip) {
    const std::string path = "clips/" + std::string(address) + ".json";
    const JsonDocument document = ContentFiles::ReadJson(path);
    clip.name_ = address;
    try {
      ClipFile file;
      JsonReading how{
          .unknownMembers = JsonReading::Unknown::Refused, .null = JsonReading::Null::Refused, .shortForms = true};
      ReadJson(document.Root(), file, how);
      file.Fill(clip);
    } catch (const JsonError& error) {
      throw error.Inside(path);
    }
  });
}

// ---- sampling ----

Vector3 AnimationClip::Travel(float time) const {
  // A steady way grows with the time: 1.2 in a pass of 0.8 is 0.3 after 0.2.
  if (travel_.IsEmpty()) return travelPerPass_ * (time / length_);
  return travelIsMirrored_ ? MirroredPlace(travel_.At(time)) : travel_.At(time);
}

PartPose AnimationClip::PoseOf(const Part& part, float time) const {
  // Parts without a shift are not wrapped, so at the end of the pass they show its last moment.
  if (part.shift != 0) time = Repeat(time + part.shift, length_);
  PartPose pose;
  if (!part.position.IsEmpty()) {
    const Vector3 position = part.position.At(time);
    pose.position = part.mirrored ? MirroredPlace(position) : position;
  }
  if (!part.rotation.IsEmpty()) {
    // Degrees are joined before they become a rotation, so keys from 0 to 360 turn once round.
    const Vector3 degrees = part.rotation.At(time);
    pose.rotation = Quaternion::Euler(part.mirrored ? MirroredTurn(degrees) : degrees);
  }
  if (!part.scale.IsEmpty()) pose.scale = part.scale.At(time);
  if (part.look.Tints() || part.look.Switches()) pose.look = part.look.At(time);
  return pose;
}

}  // namespace engine
