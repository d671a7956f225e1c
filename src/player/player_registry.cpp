/*
 * Shares one per-run record of characters among its static methods: a list without duplicates, in
 * order of registration, and the primary one. Null characters are turned away both on the way in
 * and on the way out, and a missing primary is filled from the front of the list when it is asked
 * for.
 */
#include "player/player_registry.h"

#include <algorithm>

#include "engine/base/per_run.h"
#include "player/player_instance.h"

namespace game {
namespace {

struct Players {
  Ref<PlayerInstance> primary;
  std::vector<Ref<PlayerInstance>> registered;
};
PerRun<Players> players;

}  // namespace

void PlayerRegistry::Register(Ref<PlayerInstance> player, bool primary) {
  if (!player) return;
  if (primary) players->primary = player;
  auto& all = players->registered;
  if (std::ranges::find(all, player) == all.end()) all.push_back(player);
}

void PlayerRegistry::Unregister(Ref<PlayerInstance> player) {
  if (!player) return;
  if (players->primary == player) players->primary = nullptr;
  std::erase(players->registered, player);
  if (!players->registered.empty()) players->primary = players->registered.front();
}

Ref<PlayerInstance> PlayerRegistry::GetPrimary() {
  if (!players->primary && !players->registered.empty()) players->primary = players->registered.front();
  return players->primary;
}

Ref<PlayerInstance> PlayerRegistry::GetNearestPlayer(Vector3 position) {
  Ref<PlayerInstance> nearest;
  float least = INFINITY;
  for (const Ref<PlayerInstance>& player : players->registered) {
    if (!player || !player->IsActive()) continue;
    const float distance = (player->Position() - position).SquaredLength();
    // Squared lengths sort the same way as lengths and spare the root. The comparison is strict,
    // so the one registered first wins a tie; null comes back when nobody is active.
    if (distance < least) nearest = player, least = distance;
  }
  return nearest;
}

const std::vector<Ref<PlayerInstance>>& PlayerRegistry::AllPlayers() { return players->registered; }

}  // namespace game
