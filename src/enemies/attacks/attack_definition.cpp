/*
 * Copies a configuration record onto an attack, member by member. The names are matched while
 * compiling, so a value without a namesake stops the build instead of getting lost. TakeOver runs
 * TakeOverField for each member of the record, and a nested AttackDefinitionConfig leads back into
 * TakeOver with the inner attack.
 */
#include "enemies/attacks/attack_definition.h"

namespace game {
namespace {

constexpr char Small(char letter) { return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 32) : letter; }

// The configuration's "MaxRange" is an attack's "maxRange".
constexpr bool AreNamesakes(std::string_view one, std::string_view other) {
  // Only the case of the first letter is forgiven: "Maxrange" would not meet "maxRange". Neither
  // name may be empty, since front() is read.
  return Small(one.front()) == Small(other.front()) && one.substr(1) == other.substr(1);
}

template <class... Fields>
constexpr size_t PlaceOf(std::string_view name, const MemberList<Fields...>& fields) {
  return fields.Apply([&](const auto&... field) {
    // Counts the misses before the first match, so the third field gives 2. Without a match it
    // ends at the number of fields, which TakeOverField's assertion rejects.
    size_t place = 0;
    (void)((AreNamesakes(name, field.name) || (++place, false)) || ...);
    return place;
  });
}

template <size_t Place, class Record>
constexpr auto FieldAt() {
  return Pick<Place>(Record::Fields()).Apply([](const auto& field) { return field; });
}

// Declared ahead because it and TakeOverField call each other.
template <class Attack, class Config>
void TakeOver(Attack& attack, const Config& config);

template <size_t Place, class Attack, class Config>
void TakeOverField(Attack& attack, const Config& config) {
  constexpr auto from = FieldAt<Place, Config>();
  if constexpr (std::is_same_v<decltype(from), const Field<Config, AttackDefinitionConfig>>) {
    TakeOver(attack.attack, config.*from.member);
  } else {
    constexpr size_t namesake = PlaceOf(from.name, Attack::Fields());
    static_assert(namesake < FieldCount<Attack>, "the configuration has a value that attacks lack");
    attack.*FieldAt<namesake, Attack>().member = config.*from.member;
  }
}

// Every value of the configuration, by its name. What the template alone knows stays.
template <class Attack, class Config>
void TakeOver(Attack& attack, const Config& config) {
  [&]<size_t... Place>(std::index_sequence<Place...>) { (TakeOverField<Place>(attack, config), ...); }
  (std::make_index_sequence<FieldCount<Config>>());
}

}  // namespace

void Configure(MeleeAttackDefinition& attack, const MeleeAttackDefinitionConfig& config) { TakeOver(attack, config); }
void Configure(ProjectileAttackDefinition& attack, const ProjectileAttackDefinitionConfig& config) {
  TakeOver(attack, config);
}
void Configure(AreaAttackDefinition& attack, const AreaAttackDefinitionConfig& config) { TakeOver(attack, config); }

}  // namespace game
