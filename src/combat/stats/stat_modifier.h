// One change to one stat: a flat amount, a percentage, or a value that replaces all.
#pragma once
#include <string>
#include <variant>

#include "config/records/stat_bonus.h"
#include "core/prelude.h"
#include "engine/base/reference.h"

namespace game {

// Who a modifier belongs to: an object by who it is (also a plain one, by its address), an item by the text of its
// instance id.
class StatSource {
 public:
  StatSource() = default;
  StatSource(const Object* object) {
    if (object) value_ = object->GetIdentity();
  }
  template <class T>
  StatSource(const Ref<T>& object) {
    if (!object.IsUnset()) value_ = object.GetIdentity();
  }
  StatSource(std::string instanceId) : value_(std::move(instanceId)) {}
  StatSource(const char* instanceId) : value_(std::string(instanceId)) {}
  static StatSource Plain(const void* record) {
    StatSource source;
    if (record) source.value_ = record;
    return source;
  }

  explicit operator bool() const { return value_.index() != 0; }
  bool operator==(const StatSource&) const = default;
  const char* TypeName() const;

 private:
  std::variant<std::monostate, Identity, std::string, const void*> value_;
};

// Taken from ClassPoolExtensions by whoever adds it, and given back by the same.
struct StatModifier {
  game::StatType StatType{};
  StatModifierType ModifierType = StatModifierType::Flat;
  float Value = 0;  // percentages as fractions: 0.1 is 10 %
  int Order = 0;    // place among the stat's modifiers
  StatSource Source;

  StatModifier() = default;
  StatModifier(game::StatType stat, StatModifierType kind, float value, StatSource source) {
    Init(stat, kind, value, -1, std::move(source));
  }
  // An order below 0 stands for the kind's own: flat, sums of percentages, products, overrides.
  void Init(game::StatType stat, StatModifierType kind, float value, int order, StatSource source);
  std::string ToString() const;
};

}  // namespace game
