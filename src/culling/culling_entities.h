// Tests all objects in one pass over plain numbers, on several cores when there are many, and tells only those that
// change.
#pragma once
#include <vector>

#include "culling/culling_backend.h"

namespace game {

class CullingEntities final : public CullingBackend {
 public:
  explicit CullingEntities(const CullingSettings& settings) : settings_(settings) {}
  void Add(Object& object) override;
  void AddBatch(std::span<const Ref<Object>> objects, const std::optional<CullingPlayer>& player) override;
  void Remove(Object& object) override;
  void Moved(Object& object) override;
  void DistanceChanged() override {}
  void Update(const std::optional<CullingPlayer>& player) override;
  void SetActive(bool active) override;

 private:
  struct Entity {
    Vector3 position;
    float radius = 0;
    bool alwaysVisible = false;
    bool currentVisible = false;
    bool targetVisible = false;
  };
  void SetTargets(const std::optional<CullingPlayer>& player);
  void Present();

  const CullingSettings& settings_;
  // Side by side, by the object's place: the test reads only the first.
  std::vector<Entity> entities_;
  std::vector<Ref<Object>> objects_;
};

}  // namespace game
