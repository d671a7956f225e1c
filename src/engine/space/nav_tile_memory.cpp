/*
 * Looks a tile up by a 64-bit fingerprint of all that goes into it, and builds it only when that
 * is unknown. The fingerprint is the sole key: the work itself is neither stored nor compared. One
 * mutex guards the tiles, their ages and the byte count, but isn't held while a tile is built.
 */
#include "engine/space/nav_tile_memory.h"

#include <DetourAlloc.h>

#include <cstring>
#include <deque>
#include <mutex>
#include <string>
#include <unordered_map>

namespace engine {
namespace {

// What the tile is made of, in any order: the ground is found in another one each time.
class Fingerprint {
 public:
  explicit Fingerprint(const NavTileWork& work) {
    for (const auto& [solid, area] : work.ground) sum_ += Of(solid, area);
    for (const Solid& hole : work.holes) sum_ += Of(hole, Hole);
    for (const auto& link : work.links) sum_ += Of(link.start, link.end, link.width, link.bothWays, link.area);
    // A sum doesn't depend on order, so place and body are mixed in last, where order counts: x
    // and z must not be interchangeable.
    sum_ = Of(sum_, work.place.x, work.place.z, work.body.radius, work.body.height);
  }
  uint64_t Value() const { return sum_; }

 private:
  static constexpr int Hole = -2;

  static uint64_t Of(const Solid& solid, int area) {
    return Of(solid.core, solid.radius, solid.center, solid.edges, area);
  }
  template <class... Parts>
  static uint64_t Of(const Parts&... parts) {
    uint64_t hash = 0;
    (Mix(hash, parts), ...);
    return hash;
  }
  template <class Part>
  static void Mix(uint64_t& hash, const Part& part) {
    // Zeroed, so that the bytes that fill up the last word are the same each time: a bool takes (1
    // + 3) / 4 = 1 word.
    std::array<uint32_t, (sizeof part + 3) / 4> words{};
    std::memcpy(words.data(), &part, sizeof part);
    for (const uint32_t word : words) {
      hash = (hash ^ word) * 0x9e3779b97f4a7c15;
      hash ^= hash >> 32;
    }
  }

  uint64_t sum_ = 0;
};

// Lasts as long as the program.
class Memory {
 public:
  bool Recall(uint64_t fingerprint, NavTileData& tile) {
    const std::lock_guard lock(mutex_);
    const auto found = tiles_.find(fingerprint);
    if (found == tiles_.end()) return false;
    const std::string& bytes = found->second;
    tile.size = static_cast<int>(bytes.size());
    // A tile where nobody can walk is remembered too: found, without bytes.
    if (bytes.empty()) return true;
    tile.bytes = static_cast<unsigned char*>(dtAlloc(bytes.size(), DT_ALLOC_PERM));
    std::memcpy(tile.bytes, bytes.data(), bytes.size());
    return true;
  }
  void Keep(uint64_t fingerprint, const NavTileData& tile) {
    constexpr size_t Most = 12'000'000;  // bytes: all maps, and a few more
    const std::lock_guard lock(mutex_);
    const char* const first = reinterpret_cast<const char*>(tile.bytes);
    // Two threads may have built the same tile. The second leaves here, so oldest_ names each kept
    // tile once and the find below succeeds.
    if (!tiles_.try_emplace(fingerprint, first, first + tile.size).second) return;
    oldest_.push_back(fingerprint);
    size_ += static_cast<size_t>(tile.size);
    for (; size_ > Most; oldest_.pop_front()) {
      const auto last = tiles_.find(oldest_.front());
      size_ -= last->second.size();
      tiles_.erase(last);
    }
  }

 private:
  std::mutex mutex_;
  std::unordered_map<uint64_t, std::string> tiles_;
  std::deque<uint64_t> oldest_;
  size_t size_ = 0;
};
Memory& Kept() {
  // Never destroyed, so threads still running at the program's end can use it.
  static auto& memory = *new Memory;
  return memory;
}

}  // namespace

NavTileData RecallOrBuildNavTile(const NavTileWork& work) {
  const uint64_t fingerprint = Fingerprint(work).Value();
  NavTileData tile{work.place};
  if (Kept().Recall(fingerprint, tile)) return tile;
  tile = BuildNavTile(work);
  Kept().Keep(fingerprint, tile);
  return tile;
}

}  // namespace engine
