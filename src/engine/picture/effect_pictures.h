// The small shapes of which particles, trails and lines are made. All lie on one texture, so that all effects draw
// together.
#pragma once
#include "engine/base/describe.h"
#include "engine/base/math.h"

namespace engine {

class Texture;

// clang-format off
enum class EffectPicture {
  Glow, Dot, Ring, Sparkle, Puff, Leaf, Flake, Streak, Shard, Plus, Arc, Square, Drop, Swirl, Step, Bolt, Note,
  Zone, Lane,   // marks on the ground with a clear edge: round and square
  Road,         // a lane some five times as long as wide: its ends are as thin as its sides
  Cut, Sickle,  // strokes of other blades than the arc's: thin and long; broad, with a heavy end
  Band, Full    // along lines: with soft edges, and without
};
DESCRIBE_ENUM(EffectPicture, Glow, Dot, Ring, Sparkle, Puff, Leaf, Flake, Streak, Shard, Plus, Arc, Square, Drop, Swirl, Step, Bolt, Note,
              Zone, Lane, Road, Cut, Sickle, Band, Full)
// clang-format on

const Texture* EffectTexture();  // none without a window
Rect PartOf(EffectPicture picture);

}  // namespace engine
