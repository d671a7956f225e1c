/*
 * Calls operations of components by the names that content gives. Reading resolves every entry and
 * checks its argument, so a wrong name or kind fails at load and not when the event fires. Firing
 * looks the component up again, picks the constant or the event's argument, and passes it on
 * through CallByName. The list of calls is immutable and may be shared between copies of a
 * pointer, so it is replaced as a whole and never edited.
 */
#include "engine/base/wired_event.h"

#include "engine/base/call_by_name.h"
#include "engine/base/copying.h"
#include "engine/base/links.h"
#include "engine/base/log.h"

namespace engine {

bool CallByName(Component& component, std::string_view operation, const CallArgument& argument) {
  const ComponentOperation* const found = component.GetType().FindOperation(operation);
  if (found) found->call(component, found->method, argument);
  return found;
}

bool CallByName(SceneObject& object, std::string_view operation, const CallArgument& argument) {
  const auto components = object.Components();
  // Stops at the first component that has the operation; later ones with the same operation are
  // not called.
  for (size_t i = 0; i < components.size(); ++i)
    if (CallByName(*components[i], operation, argument)) return true;
  return false;
}

struct WiredCall {
  Ref<SceneObject> target;
  std::string component;  // empty: the first one that has the operation
  std::string operation;
  CallArgument with;  // without a constant: the event's own argument

  void ReadJson(const JsonValue& value, JsonReading& how);
  void CheckArgument(const std::type_info* own) const;
  void Call(const CallArgument& own) const;

 private:
  Component* FindComponent() const;  // the first one that has the operation
};

// {"target": "#Lid", "call": "Animator.Play", "with": "open"}
void WiredCall::ReadJson(const JsonValue& value, JsonReading& how) {
  for (const auto& [name, member] : value.AllMembers()) {
    if (name == "target") {
      engine::ReadJson(member, target, how);
    } else if (name == "call") {
      const std::string_view call = member.AsText();
      // "Animator.Play" gives the component "Animator" and the operation "Play"; "Play" alone
      // leaves the component empty.
      const size_t dot = call.find('.');
      component = dot == call.npos ? "" : call.substr(0, dot);
      operation = dot == call.npos ? call : call.substr(dot + 1);
    } else if (name == "with") {
      // Numbers are kept as double even when whole; Fits decides later whether one will do for a
      // whole number.
      if (member.IsText())
        with.value = std::string(member.AsText());
      else if (member.IsNumber())
        with.value = member.AsDouble();
      else
        with.value = member.AsBool();
    } else {
      throw JsonError(": there is no member \"" + std::string(name) + "\"");
    }
  }
  // Checked after the loop, since the members may come in any order. The target must already have
  // its components, or the operation isn't found.
  if (!target) throw JsonError(": a call needs a target");
  if (!FindComponent()) throw JsonError(": \"" + target->Name() + "\" has no operation \"" + operation + "\"");
}

Component* WiredCall::FindComponent() const {
  for (Component* candidate : target->Components()) {
    const ComponentType& type = candidate->GetType();
    // A component with the right name but without the operation is passed over, so the search can
    // go on to another of that name.
    if ((component.empty() || type.name == component) && type.FindOperation(operation)) return candidate;
  }
  return nullptr;
}

static bool Fits(const CallArgument& constant, ArgumentKind kind) {
  switch (kind) {
    case ArgumentKind::Flag: return std::holds_alternative<bool>(constant.value);
    case ArgumentKind::Text: return std::holds_alternative<std::string>(constant.value);
    case ArgumentKind::Number: return std::holds_alternative<double>(constant.value);
    case ArgumentKind::Whole: {
      const double* const number = std::get_if<double>(&constant.value);
      // 3.0 passes as a whole number, 3.5 doesn't.
      return number && *number == std::trunc(*number);
    }
    // No constant fits an operation that takes nothing, or one whose argument only code can give.
    default: return false;
  }
}

void WiredCall::CheckArgument(const std::type_info* own) const {
  // Indexed by the value of ArgumentKind, so the order must follow that enum.
  constexpr const char* Names[] = {"nothing",  "true or false", "a whole number",
                                   "a number", "a text",        "what only code can give"};
  // Neither result is tested: ReadJson has thrown already when the operation wasn't found, so this
  // must run after it.
  const ComponentOperation& found = *FindComponent()->GetType().FindOperation(operation);
  const bool hasConstant = !std::holds_alternative<std::monostate>(with.value);
  // Without a constant, an operation that takes nothing fits every event. Otherwise the types must
  // be the same, as nothing is converted: an event of int doesn't fit an operation that takes
  // float.
  const bool fits =
      hasConstant ? Fits(with, found.argument) : !found.argumentType || (own && *own == *found.argumentType);
  if (!fits)
    throw JsonError(Format(": \"{0}\" takes {1}, and {2}", operation, Names[static_cast<int>(found.argument)],
                           hasConstant ? "\"with\" gives another kind" : "neither \"with\" nor the event gives that"));
}

void WiredCall::Call(const CallArgument& own) const {
  // The target or its component may have gone since loading; the call is then skipped without a
  // word.
  if (!target) return;
  Component* const called = FindComponent();
  if (!called) return;
  // Guarded holds a failure back, so the calls after this one still run.
  Guarded(*called, operation.c_str(),
          [&] { CallByName(*called, operation, std::holds_alternative<std::monostate>(with.value) ? own : with); });
}

void WiredCalls::Call(const void* argument, const std::type_info* kind) const {
  CallArgument own;
  if (kind) own = {argument, kind};
  // `calls_` must not be null here; WiredEvent asks IsEmpty first.
  for (const WiredCall& call : *calls_) call.Call(own);
}

void WiredCalls::ReadJson(const JsonValue& value, JsonReading& how, const std::type_info* kind) {
  // Read and checked apart, so that a throw leaves the earlier calls as they were.
  std::vector<WiredCall> calls;
  engine::ReadJson(value, calls, how);
  for (const WiredCall& call : calls) call.CheckArgument(kind);
  // No calls are stored as null, never as an empty vector, because IsEmpty looks at the pointer
  // alone.
  calls_ = calls.empty() ? nullptr : std::make_shared<const std::vector<WiredCall>>(std::move(calls));
}

void WiredCalls::CopyFrom(const WiredCalls& from, const Copying& copying) {
  calls_ = nullptr;
  if (from.IsEmpty()) return;
  // A list of its own instead of the shared one, because the targets are about to differ from
  // those of `from`.
  std::vector<WiredCall> calls = *from.calls_;
  for (WiredCall& call : calls) call.target = copying.Follow(call.target);
  calls_ = std::make_shared<const std::vector<WiredCall>>(std::move(calls));
}

}  // namespace engine
