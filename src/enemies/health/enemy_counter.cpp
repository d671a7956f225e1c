#include "enemies/health/enemy_counter.h"

#include <algorithm>
#include <array>

#include "enemies/enemy_base.h"
#include "engine/base/register.h"

COMPONENT(game::EnemyCounter)

namespace game {

namespace {

struct Resistance {
  float value;
  size_t sprite;
};

Color ColorOf(float resistance) {
  constexpr Color Strong{1, 0, 0}, Some{1, 0.5f, 0}, Weak{0, 1, 0};
  return resistance > 0.5f ? Strong : resistance >= 0 ? Some : Weak;
}

}  // namespace

void EnemyCounter::OnStarted() {
  if (!_enemyBase) _enemyBase = GetInParents<EnemyBase>();
  if (!_enemyBase) return;
  std::array<Resistance, 4> resistances{{{_enemyBase->GetStat(StatType::StrikeResistance), 0},
                                         {_enemyBase->GetStat(StatType::PierceResistance), 1},
                                         {_enemyBase->GetStat(StatType::SlashResistance), 2},
                                         {_enemyBase->GetStat(StatType::MagicResistance), 3}}};
  std::ranges::stable_sort(resistances, {}, &Resistance::value);
  size_t used = 0;
  for (const auto& [value, sprite] : resistances) {
    if (ApproximatelyEqual(value, 0) || used >= _counterIcons.size() || sprite >= _counterSprites.size()) continue;
    const Ref<Image>& icon = _counterIcons[used++];
    icon->SetSprite(_counterSprites[sprite]);
    icon->SetColor(ColorOf(value));
    icon->Owner().SetActive(true);
  }
}

}  // namespace game
