/*
 * Draws blessings one by one, each in two steps: first a rarity by the rates of the moment, then
 * one of the candidates that have it. Draw builds a whole offer by calling DrawOne with a growing
 * list of ids, which is what keeps an offer free of repeats. A caller that exchanges a blessing
 * passes the ids shown so far to DrawOne itself.
 */
#include "modes/boss_raid/blessings.h"

#include <algorithm>

#include "config/config_holder.h"
#include "engine/base/random.h"

namespace game {
namespace {

bool Contains(const std::vector<int>& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }

// When all that belong to the moment are shown, any other will do.
std::vector<BuffConfig> Candidates(const BossRaidTimeMilestoneConfig& moment, const std::vector<int>& shownIds) {
  std::vector<BuffConfig> others = Config().GetAllBuffConfigs();
  std::erase_if(others, [&](const BuffConfig& buff) { return Contains(shownIds, buff.Id); });
  std::vector<BuffConfig> own = others;
  // A moment that lists no ids is open to every buff.
  if (!moment.BuffIds.empty())
    std::erase_if(own, [&](const BuffConfig& buff) { return !Contains(moment.BuffIds, buff.Id); });
  return own.empty() ? others : own;
}

// Only among rarities that somebody has; none when the rates name none of them.
std::optional<Rarity> DrawRarity(const std::vector<RarityRate>& rates, const std::vector<BuffConfig>& candidates) {
  // A rarity without candidates weighs nothing, so its share falls to the others instead of
  // leading to an empty draw.
  const auto weight = [&](const RarityRate& rate) {
    return std::ranges::find(candidates, rate.Rarity, &BuffConfig::Rarity) == candidates.end() ? 0 : rate.Rate;
  };
  float left = 0;
  for (const RarityRate& rate : rates) left += weight(rate);
  // From here it is a random point on the line of all weights. With weights 70 and 25 and a random
  // 0.8 it is 76: the first leaves 6, the second takes it below zero and is drawn.
  left *= Random::Value();
  std::optional<Rarity> drawn;
  for (const RarityRate& rate : rates) {
    if (weight(rate) <= 0) continue;
    // Noted before the subtraction, so that a rest left by rounding still gives the last rarity
    // that has weight.
    drawn = rate.Rarity;
    left -= weight(rate);
    if (left <= 0) break;
  }
  return drawn;
}

}  // namespace

std::optional<BuffConfig> Blessings::DrawOne(const BossRaidTimeMilestoneConfig& moment,
                                             const std::vector<int>& shownIds) {
  std::vector<BuffConfig> candidates = Candidates(moment, shownIds);
  if (candidates.empty()) return {};
  // Without a drawn rarity all candidates stay in. With one, at least one remains, because only
  // rarities found among them have weight.
  if (const auto rarity = DrawRarity(moment.RarityRates, candidates))
    std::erase_if(candidates, [&](const BuffConfig& buff) { return buff.Rarity != *rarity; });
  return Random::Pick(candidates);
}

std::vector<BuffConfig> Blessings::Draw(const BossRaidTimeMilestoneConfig& moment, int count) {
  std::vector<BuffConfig> offers;
  std::vector<int> ids;
  for (int i = 0; i < count; ++i) {
    const std::optional<BuffConfig> buff = DrawOne(moment, ids);
    if (!buff) break;
    offers.push_back(*buff);
    ids.push_back(buff->Id);
  }
  return offers;
}

}  // namespace game
