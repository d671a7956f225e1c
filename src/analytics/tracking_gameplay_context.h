// Where the player is while something is reported: chapter, biome, and the camp whose monsters it last fought.
#pragma once

namespace game {

struct TrackingGameplayContext {
  static inline int ChapterId = 1, BiomeId = 1, CampMonsterId = 0;

  static void SetChapterId(int id) {
    if (id > 0) ChapterId = id;
  }
  static void SetBiomeId(int id) {
    if (id > 0) BiomeId = id;
  }
  static void SetCampMonsterId(int id) {
    if (id >= 0) CampMonsterId = id;
  }
  static void SetContext(int chapterId, int biomeId, int campMonsterId) {
    if (chapterId >= 1 && biomeId >= 1 && campMonsterId >= 0)
      ChapterId = chapterId, BiomeId = biomeId, CampMonsterId = campMonsterId;
  }
  static void Reset() { ChapterId = BiomeId = 1, CampMonsterId = 0; }
};

}  // namespace game
