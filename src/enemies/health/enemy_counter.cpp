/*
 * At each spawn of its enemy it reads four resistances, sorts them upwards and fills the icons and
 * discs from the front. Discs left over are hidden, so nothing of an earlier life stays.
 */
#include "enemies/health/enemy_counter.h"

#include <algorithm>
#include <array>

#include "enemies/enemy_base.h"
#include "engine/base/register.h"

COMPONENT(game::EnemyCounter)

namespace game {

namespace {

// The sprite's index travels with the value, since sorting breaks the link between place and kind.
struct Resistance {
  float value;
  size_t sprite;
};

Color ColorOf(float resistance) {
  constexpr Color Strong{1, 0, 0}, Some{1, 0.5f, 0}, Weak{0, 1, 0};
  // Exactly 0.5 is still orange, and so is 0; only negative values are green.
  return resistance > 0.5f ? Strong : resistance >= 0 ? Some : Weak;
}

}  // namespace

void EnemyCounter::OnCreated() {
  if (!_enemyBase) _enemyBase = GetInParents<EnemyBase>();
  if (_enemyBase) _enemyBase->OnSpawn.Add(this, &EnemyCounter::Show);
}

// In its next life it may be of another kind: modes share their pools.
void EnemyCounter::Show() {
  std::array<Resistance, 4> resistances{{{_enemyBase->GetStat(StatType::StrikeResistance), 0},
                                         {_enemyBase->GetStat(StatType::PierceResistance), 1},
                                         {_enemyBase->GetStat(StatType::SlashResistance), 2},
                                         {_enemyBase->GetStat(StatType::MagicResistance), 3}}};
  // Stable, so equal values keep the order strike, pierce, slash, magic.
  std::ranges::stable_sort(resistances, {}, &Resistance::value);
  const size_t places = std::min(_counterIcons.size(), _counterDiscs.size());
  size_t used = 0;
  for (const auto& [value, sprite] : resistances) {
    // A skipped kind leaves no gap, because used grows only when a place is filled: -0.2, 0, 0.3
    // take places 0 and 1.
    if (ApproximatelyEqual(value, 0) || used >= places || sprite >= _counterSprites.size()) continue;
    const Ref<Image>& disc = _counterDiscs[used];
    _counterIcons[used++]->SetSprite(_counterSprites[sprite]);
    disc->SetColor(ColorOf(value));
    if (const Ref<Sprite> ground = value > 0 ? _resistGround : _weakGround) disc->SetSprite(ground);
    disc->Owner().SetActive(true);
  }
  for (; used < places; ++used) _counterDiscs[used]->Owner().SetActive(false);
}

}  // namespace game
