#include "core/text_cache.h"

#include <cmath>
#include <unordered_map>

#include "core/prelude.h"
#include "engine/base/format.h"
#include "engine/base/per_run.h"

namespace game {

// The key stays a real number: as a whole one, the largest amounts would share a text.
static PerRun<std::unordered_map<float, std::string>> textsByHundredths;

const std::string& TextCache::GetFloatString(float value) {
  std::string& text = (*textsByHundredths)[std::nearbyint(value * 100)];
  if (text.empty()) text = Format("{0:0.##}", value);
  return text;
}

}  // namespace game
