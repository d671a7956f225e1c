#include "core/text_cache.h"

#include <cmath>
#include <unordered_map>

#include "core/prelude.h"
#include "engine/base/per_run.h"
#include "engine/text/fonts.h"
#include "engine/text/local_format.h"

namespace game {

// The key stays a real number: as a whole one, the largest amounts would share a text.
using TextsByHundredths = std::unordered_map<float, std::string>;
static PerRun<std::unordered_map<std::string, TextsByHundredths>> textsByLanguage;

const std::string& TextCache::GetFloatString(float value) {
  std::string& text = (*textsByLanguage)[Fonts::Language()][std::nearbyint(value * 100)];
  if (text.empty()) text = FormatLocal("{0:0.##}", value);
  return text;
}

}  // namespace game
