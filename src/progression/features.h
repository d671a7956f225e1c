// What the player may see yet. Tutorials open some screens; where none are given, all of those are open.
//
//   if (Features::IsUnlocked(LayerType::Shop)) LayerManager::Instance()->ShowShopLayer();
#pragma once

namespace game {

enum class LayerType;

namespace Features {

bool IsUnlocked(LayerType screen);  // of shop, bag, modes and battle pass; false for all others
// When it is announced, whatever its tutorial comes to. False when that was done before.
bool Unlock(LayerType screen);

}  // namespace Features
}  // namespace game
