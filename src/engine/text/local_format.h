// Texts for players: as Format, with numbers and dates as the language of the texts writes them.
//
//   FormatLocal("{0:N1} {1:d}", 1234.5, Moment{ticks})    // "1.234,5 01.03.2026" in German
#pragma once
#include "engine/base/format.h"

namespace engine {

const NumberForm& LocalForm();  // for FormatAll and TryFormatAll

template <class... Arguments>
std::string FormatLocal(std::string_view text, const Arguments&... arguments) {
  const std::initializer_list<FormatArgument> packed{FormatArgument(arguments)...};
  return FormatAll(text, {packed.begin(), packed.size()}, LocalForm());
}

}  // namespace engine
