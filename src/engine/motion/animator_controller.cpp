/*
 * Turns a controller's JSON into an AnimatorPlan, where states, parameters and parts go by number
 * instead of by name. Load reads the file into Rules, with the files it builds on first, so that
 * the later ones change what the earlier ones set; then a Planner checks the rules and fills the
 * plan. The order of the states is kept throughout, because it carries meaning. Content that
 * doesn't fit ends in a JsonError, which gathers on its way out the place where it arose.
 */
#include "engine/motion/animator_controller.h"

#include <algorithm>
#include <map>
#include <optional>

#include "engine/base/format.h"
#include "engine/base/links.h"
#include "engine/base/per_run.h"
#include "engine/content/assets.h"
#include "engine/content/files.h"
#include "engine/motion/animator_plan.h"

namespace engine {
namespace {

PerRun<AssetTable<AnimatorController>> controllers;

constexpr int None = AnimatorPlan::None;

// ---- a controller as it is written ----

struct Point {
  float at = 0;
  Ref<AnimationClip> clip;
  DESCRIBE(Point, at, clip)
};
struct Names : std::vector<std::string> {  // one, or a list
  void ReadJson(const JsonValue& value, JsonReading& how) {
    if (value.IsText())
      assign(1, std::string(value.AsText()));
    else
      engine::ReadJson(value, static_cast<std::vector<std::string>&>(*this), how);
  }
};
struct State {
  std::string name;
  Ref<AnimationClip> clip;
  Names on;
  std::string blend, speed, pace, way, above, when, during, until, next;
  std::vector<Point> clips;
  float rate = 1, fade = 0.12f;
  bool seat = false;
  std::vector<std::string> from;
  // Absent and empty differ: absent, the state ends as usual; with [] it stays, and no state may
  // be called for out of it.
  std::optional<std::vector<std::string>> leadsTo;
  DESCRIBE(State, clip, blend, clips, speed, rate, pace, way, above, seat, fade, on, when, during, from, until, next,
           leadsTo)
};
struct States : std::vector<State> {
  // By name, in the order written; a state that is there already is changed.
  void ReadJson(const JsonValue& value, JsonReading& how) {
    for (const auto& [name, member] : value.AllMembers()) {
      // A state known from a controller below keeps its place, and with it its rank; a new one
      // goes to the end. If the base has Move and Attack and this file writes Attack and Roll, the
      // order is Move, Attack, Roll.
      auto state = std::ranges::find(*this, name, &State::name);
      if (state == end()) state = insert(end(), State()), state->name = name;
      try {
        engine::ReadJson(member, *state, how);
      } catch (const JsonError& error) {
        throw error.Inside(name);
      }
    }
  }
};
struct Size {
  std::string part;
  float height = 0;
  DESCRIBE(Size, part, height)
};
struct Rules {
  std::string from;
  States states;
  std::map<std::string, Ref<AnimationClip>> reactions;
  Size size;
  DESCRIBE(Rules, from, states, reactions, size)
};

// `written` on top of what it builds on.
void ReadRules(const std::string& path, Rules& rules, int depth = 0) {
  constexpr int DeepestTower = 16;
  // Depth counts from 0, so up to seventeen files may stack up. Two that name each other end here
  // instead of recursing forever.
  if (depth > DeepestTower) throw JsonError(path + ": it builds on itself");
  const JsonDocument document = ContentFiles::ReadJson(path);
  // Stands outside the try below, so that an error in the base names the base's file and not this
  // one as well.
  if (const JsonValue from = document.Root()["from"])
    ReadRules("animators/" + std::string(from.AsText()) + ".json", rules, depth + 1);
  try {
    JsonReading how{
        .unknownMembers = JsonReading::Unknown::Refused, .null = JsonReading::Null::Refused, .shortForms = true};
    // The inherited reactions step aside while this file's own are read, then fill the gaps. As
    // insert leaves a trigger that is already there alone, this file's clip for "Hit" wins over
    // the base's.
    const auto reactions = std::exchange(rules.reactions, {});
    ReadJson(document.Root(), rules, how);
    rules.reactions.insert(reactions.begin(), reactions.end());
  } catch (const JsonError& error) {
    throw error.Inside(path);
  }
}

// ---- made into a plan ----

class Planner {
 public:
  Planner(const Rules& rules, AnimatorPlan& plan) : rules_(rules), plan_(plan) {}

  void Run() {
    if (rules_.states.empty()) throw JsonError("states: there is none");
    // All states get their names and numbers before the first is planned, because next, from and
    // leadsTo may name one further down. The vector doesn't grow afterwards, so the references
    // passed to Plan stay valid.
    for (const State& state : rules_.states) plan_.states.emplace_back().name = state.name;
    for (size_t i = 0; i < rules_.states.size(); ++i) {
      try {
        Plan(rules_.states[i], plan_.states[i]);
      } catch (const JsonError& error) {
        throw error.Inside("states." + rules_.states[i].name);
      }
    }
    for (const auto& [trigger, clip] : rules_.reactions) {
      if (!clip->Events().empty()) throw JsonError(Format("reactions.{0}: events are for states", trigger));
      plan_.reactions.push_back({Parameter(trigger, 0), SourceOf(clip, 0)});
    }
    // Has to come after all states and reactions: parts are numbered only as their clips are taken
    // in, and the waist may be moved by another state's clip alone.
    for (const State& state : rules_.states) FindWaist(state);
    plan_.measuredPart = rules_.size.part, plan_.measuredHeight = rules_.size.height;
  }

 private:
  void Plan(const State& state, AnimatorPlan::State& out) {
    if (state.clip)
      out.sources.push_back(SourceOf(state.clip, 0));
    else
      for (const Point& point : state.clips) out.sources.push_back(SourceOf(point.clip, point.at));
    if (out.sources.empty()) throw JsonError(": it has no clip");
    if (!std::ranges::is_sorted(out.sources, {}, &AnimatorPlan::Source::at))
      throw JsonError("clips: their numbers must rise");
    if (state.rate <= 0) throw JsonError("rate: it must be above 0");
    // When several clips are blended, the first alone decides whether the state loops.
    out.loops = out.sources.front().clip->Loops();
    out.rate = state.rate, out.fade = state.fade;
    out.blend = Parameter(state.blend, 0);
    out.speed = Parameter(state.speed, 1);
    out.pace = Parameter(state.pace, 0);
    out.way = Parameter(state.way, 0);
    out.leavesLegs = !state.above.empty(), out.isSeat = state.seat;
    for (const std::string& trigger : state.on) out.on.push_back(Parameter(trigger, 0));
    out.until = Parameter(state.until, 0);
    out.when = ConditionOf(state.when);
    // Without a "during", the condition that calls for the state also ends it. With neither, it is
    // the empty condition, which always holds.
    out.during = ConditionOf(state.during.empty() ? state.when : state.during);
    out.next = state.next.empty() ? 0 : Find(state.next);
    out.stays = state.leadsTo.has_value();
    FindPredecessors(state, out);
  }

  void FindWaist(const State& state) {
    if (state.above.empty()) return;
    const auto part = std::ranges::find(plan_.parts, state.above, &FigurePart::name);
    const int found = part == plan_.parts.end() ? None : static_cast<int>(part - plan_.parts.begin());
    if (found == None || (plan_.waist != None && plan_.waist != found))
      throw JsonError(Format("states.{0}.above: one part for all states, which a clip moves", state.name));
    plan_.waist = found;
  }

  // Fills, for each state that may be playing, whether this one can be called for then. Both sides
  // must agree: this state's "from" and the other's "leadsTo". Without "from", a state with a
  // "when" follows only the first state, others follow any. In the header's example Sleep gets
  // true for Move alone, and Attack gets true for all but Die, which leads only to Revive.
  void FindPredecessors(const State& state, AnimatorPlan::State& out) {
    out.mayFollow.resize(rules_.states.size());
    for (size_t i = 0; i < rules_.states.size(); ++i) {
      const State& before = rules_.states[i];
      const bool wanted = !state.from.empty() ? Has(state.from, before.name) : i == 0 || state.when.empty();
      out.mayFollow[i] = wanted && (!before.leadsTo || Has(*before.leadsTo, state.name));
    }
    // The numbers aren't needed here; Find is called because it throws on an unknown name, which
    // would otherwise just never match.
    for (const std::string& name : state.from) Find(name);
    if (state.leadsTo)
      for (const std::string& name : *state.leadsTo) Find(name);
  }
  static bool Has(const std::vector<std::string>& names, const std::string& name) {
    return std::ranges::find(names, name) != names.end();
  }

  int Find(const std::string& state) const {
    const int found = plan_.FindState(state);
    if (found == None) throw JsonError(Format(": there is no state \"{0}\"", state));
    return found;
  }

  // Gives the number of a parameter and adds it on first use; an empty name means None. One used
  // in several roles keeps the highest first value, so a name that is both a speed and a condition
  // begins at 1, whichever is planned first.
  int Parameter(std::string_view name, float first) {
    if (name.empty()) return None;
    const int32_t hash = AnimatorParameter::HashOf(name);
    const int found = plan_.FindParameter(hash);
    if (found == None) return plan_.parameters.push_back({hash, first}), static_cast<int>(plan_.parameters.size()) - 1;
    plan_.parameters[static_cast<size_t>(found)].first =
        std::max(plan_.parameters[static_cast<size_t>(found)].first, first);
    return found;
  }

  // "Sleep" becomes above 0.5 and "!Sleep" below 0.5, which tells the 0 and 1 of bools and
  // triggers apart. For "vel < 0.1" the sign is at 4, the name is cut back to "vel", and the limit
  // is 0.1. Spaces before the number are skipped, but anything after it is refused, even a space.
  AnimatorPlan::Condition ConditionOf(std::string_view text) {
    if (text.empty()) return {};
    if (text.starts_with('!')) return {Parameter(text.substr(1), 0), true, 0.5f};
    const size_t sign = text.find_first_of("<>");
    if (sign == text.npos) return {Parameter(text, 0), false, 0.5f};
    const std::string_view name = text.substr(0, text.find_last_not_of(' ', sign - 1) + 1);
    const std::string limit(text.substr(sign + 1));
    char* end = nullptr;
    const float number = std::strtof(limit.c_str(), &end);
    if (name.empty() || end == limit.c_str() || *end)
      throw JsonError(": \"" + std::string(text) + "\" is no condition");
    return {Parameter(name, 0), text[sign] == '<', number};
  }

  AnimatorPlan::Source SourceOf(const Ref<AnimationClip>& clip, float at) {
    if (!clip) throw JsonError(": it has no clip");
    AnimatorPlan::Source source{clip, at, {}};
    for (const AnimationClip::Part& part : clip->Parts()) source.parts.push_back(PartNumber(part));
    return source;
  }
  // Numbers follow first appearance and parts are only appended, so lists made earlier stay right.
  // If one clip moves Hips and Torso and the next Torso and Head, their lists are 0, 1 and 1, 2.
  uint16_t PartNumber(const AnimationClip::Part& moved) {
    auto part = std::ranges::find(plan_.parts, moved.name, &FigurePart::name);
    if (part == plan_.parts.end()) part = plan_.parts.insert(part, {moved.name});
    part->Add(moved);
    return static_cast<uint16_t>(part - plan_.parts.begin());
  }

  const Rules& rules_;
  AnimatorPlan& plan_;
};

}  // namespace

// Defined here because the header only declares AnimatorPlan, and unique_ptr needs the whole type
// to delete it.
AnimatorController::AnimatorController() : plan_(std::make_unique<AnimatorPlan>()) {}
AnimatorController::~AnimatorController() = default;

Ref<AnimatorController> AnimatorController::Load(std::string_view address) {
  return controllers->Get(address, [&](AnimatorController& controller) {
    controller.name_ = address;
    const std::string path = "animators/" + controller.name_ + ".json";
    Rules rules;
    ReadRules(path, rules);
    // Only the planner's errors get the path here, as ReadRules has already added it to its own.
    try {
      Planner(rules, *controller.plan_).Run();
    } catch (const JsonError& error) {
      throw error.Inside(path);
    }
  });
}

int AnimatorPlan::FindState(std::string_view name) const {
  const auto found = std::ranges::find(states, name, &State::name);
  return found == states.end() ? None : static_cast<int>(found - states.begin());
}
int AnimatorPlan::FindParameter(int32_t hash) const {
  const auto found = std::ranges::find(parameters, hash, &Parameter::hash);
  return found == parameters.end() ? None : static_cast<int>(found - parameters.begin());
}

}  // namespace engine
