// Looks only at the 3 x 3 cells around the player, and only when the player enters another one.
#pragma once
#include <deque>
#include <unordered_map>
#include <vector>

#include "culling/culling_backend.h"

namespace game {

class CullingGrid final : public CullingBackend {
 public:
  explicit CullingGrid(const CullingSettings& settings) : settings_(settings) {}
  void Add(Object& object) override;
  void AddBatch(std::span<const Ref<Object>> objects, const std::optional<CullingPlayer>& player) override;
  void Remove(Object& object) override;
  void Moved(Object& object) override;
  void DistanceChanged() override { mustCull_ = true; }
  void Update(const std::optional<CullingPlayer>& player) override;
  void SetActive(bool active) override;

 private:
  struct Entry {
    Ref<Object> object;
    Vector2Int cell;
    Vector3 position;
    bool visible = false;
  };
  struct CellHash {
    size_t operator()(Vector2Int cell) const {
      return std::hash<uint64_t>()(uint64_t(uint32_t(cell.x)) << 32 | uint32_t(cell.y));
    }
  };
  Entry& Keep(Object& object, bool visible);
  void LeaveCell(const Entry& entry, int32_t place);
  void Show(Entry& entry, bool visible);
  void HideFarObjects();
  void AddCandidates(Vector2Int cell);
  void LeaveBlockAround(Vector2Int oldCell, Vector2Int newCell);
  void CullAround(Vector2Int cell, Vector3 player);

  const CullingSettings& settings_;
  std::vector<Entry> entries_;  // by the object's place
  std::vector<int32_t> freePlaces_;
  std::unordered_map<Vector2Int, std::vector<int32_t>, CellHash> cells_;
  std::deque<int32_t> hiddenLater_;  // far objects of batches: hidden a few at a time
  std::vector<int32_t> candidates_;  // of one pass: telling an object may add and remove others
  std::optional<Vector2Int> playerCell_;
  bool mustCull_ = false;
};

}  // namespace game
