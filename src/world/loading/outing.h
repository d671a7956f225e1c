// Takes the hero out of the world, into a hall of a game mode, and back to where he was. Halls lie beside the maps, high
// above or far from them. The land that he left stays meanwhile, with its enemies and its biome.
//
//   outing_.emplace();      // while he still stands in the world
//   ...                     // he is put into the hall, and fights there
//   outing_->BringBack();   // alive: he stands where he stood
//   outing_.reset();
#pragma once
#include "engine/base/math.h"
#include "world/loading/nearby_maps.h"

namespace game {

class Outing {
 public:
  Outing();
  void BringBack() const;  // nothing happens when there was no hero

 private:
  KeptLand land_;
  Vector3 place_;
  Quaternion rotation_;
};

}  // namespace game
