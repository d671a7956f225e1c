#include "core/text_cache.h"

#include <unordered_map>

#include "core/prelude.h"
#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "engine/base/per_run.h"

namespace game {

static PerRun<std::unordered_map<int64_t, std::string>> textsByHundredths;

const std::string& TextCache::GetFloatString(float value) {
  std::string& text = (*textsByHundredths)[RoundHalfToEven<int64_t>(value * 100)];
  if (text.empty()) text = Format("{0:0.##}", value);
  return text;
}

}  // namespace game
