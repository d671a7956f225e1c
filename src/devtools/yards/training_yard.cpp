/*
 * Lets weapons be picked by kind, rarity and level, put on a hero, and tried on dummies or a
 * rival. The choice is an index into a sorted list; Give turns it into fresh weapon data, equips
 * that and listens to its hits. A hit on an enemy that carries a TrainingDummy goes on to the
 * dummy, which writes the blow and its damage rate on its label. The number keys call the same
 * operations as the buttons.
 */
#include "devtools/yards/training_yard.h"

#include <algorithm>
#include <cmath>

#include "combat/records/weapon_runtime_data.h"
#include "combat/stats/character_stats.h"
#include "config/config_holder.h"
#include "enemies/enemy_base.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/particle_effect.h"
#include "engine/picture/renderer.h"
#include "engine/screen/input.h"
#include "engine/screen/text.h"
#include "player/auto_play/player_pvp_farm_controller.h"
#include "player/health/player_health.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_animation_handler.h"
#include "player/player_instance.h"
#include "player/weapons/player_weapon_instance.h"

COMPONENT(game::TrainingDummy)
COMPONENT(game::TrainingYard)

namespace game {

// ---- dummies ----

void TrainingDummy::OnStarted() {
  home_ = Position();
  Forget();
}

void TrainingDummy::Note(const WeaponHitEventData& hit) {
  // The clock starts with the first blow after Forget, so idle time before it doesn't lower the
  // rate.
  if (blows_++ == 0) since_ = Time::Now();
  damage_ += hit.Damage;
  const auto weapon = hit.WeaponInstance->GetWeaponRuntimeData();
  // At least one second, so the first blow neither divides by zero nor shows a huge rate. Three
  // blows of 50 within 0.4 s show 150 a second; the same three, 3 s after the first, show 50.
  const double seconds = std::max(Time::Now() - since_, 1.0);
  label->SetText(Format("<size=70%>{0} {1}{2}</size>\n{3:N0}{4} <size=70%>({5:N0}/s)</size>",
                        NameOf(weapon->Config->WeaponType), NameOf(hit.AttackType), hit.IsSkill ? " (skill)" : "",
                        hit.Damage, hit.IsCritical ? "!" : "", damage_ / seconds));
}

void TrainingDummy::Forget() {
  // since_ may keep its old value, because the next blow finds blows_ at 0 and sets it again.
  blows_ = 0, damage_ = 0;
  if (label) label->SetText("");
}

bool TrainingDummy::TryPush(Vector3 sourcePosition, float pushForce, float, bool) {
  // A new push replaces what is left of the last one; they don't add up.
  push_ = (Position() - sourcePosition).Flat().Normalized() * pushForce;
  return true;
}
bool TrainingDummy::TryPullTowards(Vector3 targetCenter, float pullDistance) {
  push_ = (targetCenter - Position()).Flat().Normalized() * pullDistance;
  return true;
}

void TrainingDummy::OnUpdate() {
  constexpr float Firmness = 7, WayHome = 1.5f;
  const float seconds = Time::Delta();
  // The steps of a fading push add up to about its own length: a push of 2 carries the dummy about
  // 2 units, less what the way home takes back. Home draws it by 1.5 times the distance per
  // second, so from 1 unit away about 0.025 in an update of 1/60 s.
  Owner().SetPosition(Position() + push_ * (Firmness * seconds) + (home_ - Position()) * (WayHome * seconds));
  // The exponential makes the push fade equally over a second, whatever the frame rate.
  push_ *= std::exp(-Firmness * seconds);
}

// ---- the yard ----

void TrainingYard::OnStarted() {
  // The list comes first, since Choose searches it and Hold gives the chosen entry. Without a
  // common sword the index stays at 0.
  ListWeapons();
  Choose(WeaponType::Sword);
  Hold();
}

void TrainingYard::ListWeapons() {
  for (const WeaponConfig& config : Config().GetWeaponConfigs())
    if (const WeaponDefinition* const definition = Config().GetWeaponDefinition(config.Id))
      choices_.push_back({&config, definition});
  // NextKind relies on all weapons of a kind lying together. Equal ones keep the order of the
  // configuration, and Choose takes the first of them.
  std::ranges::stable_sort(choices_, {},
                           [](const Choice& each) { return std::pair(each.config->WeaponType, each.config->Rarity); });
}

void TrainingYard::ShowChoice() {
  if (!label || choices_.empty()) return;
  const WeaponConfig& weapon = *choices_[chosen_].config;
  label->SetText(
      Format("{0} · {1} · level {2} · speed {3}", NameOf(weapon.WeaponType), NameOf(weapon.Rarity), level_, speed_));
}

bool TrainingYard::Choose(WeaponType kind, Rarity rarity) {
  const auto found = std::ranges::find_if(
      choices_, [&](const Choice& each) { return each.config->WeaponType == kind && each.config->Rarity == rarity; });
  if (found == choices_.end()) return false;
  chosen_ = static_cast<size_t>(found - choices_.begin());
  ShowChoice();
  return true;
}

// Walks on to the first entry of the next kind, which is its lowest rarity. If the list ends
// within the same kind, it starts over at 0.
void TrainingYard::NextKind() {
  const WeaponType kind = choices_[chosen_].config->WeaponType;
  while (choices_[chosen_].config->WeaponType == kind && chosen_ + 1 < choices_.size()) ++chosen_;
  if (choices_[chosen_].config->WeaponType == kind) chosen_ = 0;
  ShowChoice();
}

void TrainingYard::NextRarity() {
  const WeaponConfig& weapon = *choices_[chosen_].config;
  // When the kind has nothing of the next rarity, as after its last, Choose changes nothing and
  // the second call goes back to Common.
  if (!Choose(weapon.WeaponType, static_cast<Rarity>(static_cast<int>(weapon.Rarity) + 1)))
    Choose(weapon.WeaponType, Rarity::Common);
}

// Goes 1, 10, 100 and back to 1. Give reads the level, so it counts for weapons given afterwards.
void TrainingYard::NextLevel() { SetLevel(level_ >= 100 ? 1 : level_ == 1 ? 10 : level_ * 10); }

void TrainingYard::NextSpeed() {
  // Goes round from 1 to 4: 3 % 4 + 1 is 4, and 4 % 4 + 1 is 1.
  speed_ = speed_ % 4 + 1;
  hero->Stats->SetBaseValue(StatType::AttackSpeed, static_cast<float>(speed_));
  ShowChoice();
}

Ref<PlayerWeaponInstance> TrainingYard::Give(PlayerInstance& wearer, WeaponMountMode mountMode) {
  // Made anew on each call, so the hero and the rival don't share one record.
  const auto weapon = std::make_shared<WeaponRuntimeData>();
  weapon->SetData(*choices_[chosen_].config, *choices_[chosen_].definition, level_);
  const auto worn = wearer.Loadout->EquipWeaponToLoadout(weapon, mountMode, {});
  if (worn) worn->AttackHitEnemy.Add(this, &TrainingYard::OnHit);
  return worn;
}

void TrainingYard::OnHit(const WeaponHitEventData& hit) {
  const auto enemy = hit.Damageable ? hit.Damageable.As<EnemyBase>() : nullptr;
  if (const auto dummy = enemy ? enemy->Get<TrainingDummy>() : nullptr) dummy->Note(hit);
}

void TrainingYard::Reset() {
  // Takes the first until none is left, because each removal changes the list.
  while (!hero->Loadout->EquippedWeapons().empty())
    hero->Loadout->RemoveEquippedWeapon(hero->Loadout->EquippedWeapons().front()->RuntimeData);
  for (const auto& dummy : FindAll<TrainingDummy>()) dummy->Forget();
  if (rival_) Duel();
}

void TrainingYard::Duel() {
  // rival_ is emptied as the object is handed over, so the next call brings a new rival.
  if (rival_) return Destroy(std::exchange(rival_, nullptr));
  rival_ = Instantiate(opponent, opponentPlace->Position(), opponentPlace->Rotation());
  const auto fighter = rival_->Get<PlayerInstance>();
  fighter->MovementController->SetExternalInputPreference(true);  // the keys are the player's
  Give(*fighter, WeaponMountMode::MainEquipped);
}

void TrainingYard::Spar() {
  if (!rival_) Duel();
  const std::pair fighters{hero, rival_->Get<PlayerInstance>()};
  // Read once, before the loop changes it, so that both fighters get the same order.
  const bool isOver = hero->Owner().GetOrAdd<PlayerPvPFarmController>()->IsFarming();
  for (const auto& [one, other] : {fighters, std::pair{fighters.second, fighters.first}}) {
    const auto driver = one->Owner().GetOrAdd<PlayerPvPFarmController>();
    driver->SetAssignedOpponent(other);
    isOver ? driver->StopFarming() : driver->StartFarming();
    one->AnimationHandler->EnableSleep(isOver);
  }
}

void TrainingYard::OnUpdate() {
  constexpr std::pair<const char*, void (TrainingYard::*)()> Keys[] = {
      {"1", &TrainingYard::NextKind},  {"2", &TrainingYard::NextRarity}, {"3", &TrainingYard::NextLevel},
      {"4", &TrainingYard::NextSpeed}, {"5", &TrainingYard::HoldIt},     {"6", &TrainingYard::FloatIt},
      {"7", &TrainingYard::Reset},     {"8", &TrainingYard::Duel},       {"9", &TrainingYard::Spar}};
  for (const auto& [key, act] : Keys)
    if (Input::WasPressed(key)) (this->*act)();
}

}  // namespace game
