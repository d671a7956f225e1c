/*
 * Keeps a stack of waiting objects for each template and a record of each instance made here. Take
 * pops a waiting object or makes one, and Return finds the pool through the record and pushes the
 * object back or destroys it. Both maps live in one shared state, which Clear empties and a timed
 * sweep rids of dead entries.
 */
#include "core/pool_extensions.h"

#include <unordered_map>

#include "engine/base/per_run.h"

namespace game {
namespace {

constexpr size_t MostWaiting = 1000;
constexpr double SecondsBetweenSweeps = 363.636;

struct Pool {
  Ref<SceneObject> original;
  std::vector<Ref<SceneObject>> waiting;
};
struct Instance {
  Ref<SceneObject> object;
  // Points into byOriginal, whose elements stay put when the map grows; whoever removes a pool
  // must remove its instances too, as Clear does.
  Pool* pool;
  bool isWaiting;
};
struct Pools {
  std::unordered_map<Identity, Pool> byOriginal;
  std::unordered_map<Identity, Instance> instances;
  bool cleanupStarted = false;
  CancelSource cleanup;
};
PerRun<Pools> pools;

Pool& PoolOf(const Ref<SceneObject>& original) {
  if (!original) throw std::invalid_argument("a pool needs a living template");
  Pool& pool = pools->byOriginal[original.GetIdentity()];
  pool.original = original;
  return pool;
}

// The record made here is what lets Return tell a pooled object from a foreign one.
Ref<SceneObject> Make(Pool& pool) {
  const Ref<SceneObject> made = Instantiate(pool.original);
  pools->instances[made.GetIdentity()] = {made, &pool, false};
  return made;
}

Instance* Find(const Ref<SceneObject>& instance) {
  const auto found = pools->instances.find(instance.GetIdentity());
  return found == pools->instances.end() ? nullptr : &found->second;
}

void Discard(const Ref<SceneObject>& instance) {
  pools->instances.erase(instance.GetIdentity());
  Destroy(instance);
}

// Those who were destroyed while they waited, such as all of a scene that ended.
void ForgetDead(Pool& pool) {
  std::erase_if(pool.waiting, [](const Ref<SceneObject>& instance) { return !instance; });
}

// Runs until the token is cancelled. Records are keyed by identity and would otherwise pile up for
// objects destroyed elsewhere.
Task<> SweepNowAndThen(CancelToken token) {
  while (true) {
    co_await Seconds(SecondsBetweenSweeps, token);
    std::erase_if(pools->instances, [](const auto& entry) { return !entry.second.object; });
    for (auto& [original, pool] : pools->byOriginal) ForgetDead(pool);
  }
}

}  // namespace

Ref<SceneObject> PoolExtensions::Take(const Ref<SceneObject>& original) {
  Pool& pool = PoolOf(original);
  while (!pool.waiting.empty()) {
    const Ref<SceneObject> instance = pool.waiting.back();
    pool.waiting.pop_back();
    if (!instance) continue;  // somebody destroyed it meanwhile
    // A living object in the stack still has its record, because Discard and the sweep remove
    // records only for objects that are destroyed.
    Find(instance)->isWaiting = false;
    return instance;
  }
  return Make(pool);
}

void PoolExtensions::Return(const Ref<SceneObject>& instance) {
  if (!instance) return;
  Instance* const known = Find(instance);
  // This check comes before the limit, or a second return to a full pool would destroy an object
  // that still waits in it.
  if (known && known->isWaiting) return;
  if (!known || !known->pool->original || known->pool->waiting.size() >= MostWaiting) return Discard(instance);
  // Marked before it is switched off, so a Return made during SetActive stops at the check above.
  known->isWaiting = true;
  known->pool->waiting.push_back(instance);
  instance->SetActive(false);
}

void PoolExtensions::Prespawn(const Ref<SceneObject>& original, int count) {
  Pool& pool = PoolOf(original);
  ForgetDead(pool);
  // Dead entries were dropped first, so they do not count: with 5 wanted and 2 alive, 3 are made.
  for (int missing = count - static_cast<int>(pool.waiting.size()); missing > 0; --missing) Return(Make(pool));
}

void PoolExtensions::Drop(const Ref<SceneObject>& original) {
  // The stack is emptied before anything is destroyed. The pool itself stays, so instances in use
  // can still come back to it.
  for (const Ref<SceneObject>& instance : std::exchange(PoolOf(original).waiting, {})) Discard(instance);
}

bool PoolExtensions::IsPooled(const Ref<SceneObject>& instance) { return Find(instance); }

Ref<SceneObject> PoolExtensions::OriginalOf(const Ref<SceneObject>& instance) {
  const Instance* const known = Find(instance);
  return known ? known->pool->original : nullptr;
}

void PoolExtensions::Clear() {
  const auto old = std::exchange(pools->byOriginal, {});
  // The records point into the pools just taken out, so they go as well. An instance still in use
  // is then unknown, and Return destroys it.
  pools->instances.clear();
  for (const auto& [identity, pool] : old)
    for (const Ref<SceneObject>& instance : pool.waiting) Destroy(instance);
}

void PoolExtensions::InitAutoCleanup() {
  // The flag lets only the first call start a sweep, until ManualReloadDomain resets it.
  if (!std::exchange(pools->cleanupStarted, true)) Start(SweepNowAndThen(pools->cleanup.Renew()));
}

void PoolExtensions::ManualReloadDomain() {
  Clear();
  pools->cleanup.Cancel();
  pools->cleanupStarted = false;
}

}  // namespace game
