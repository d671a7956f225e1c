/*
 * Builds a rank's text key and its picture path from the same word, so both follow the rank's
 * name.
 */
#include "modes/arena/rank_looks.h"

#include "engine/base/format.h"
#include "ui/text_utility.h"

namespace game {

static std::string Word(RankType rank) {
  std::string word(NameOf(KnownRank(rank)));
  // Works for a capital A to Z: "Novice" becomes "novice".
  word[0] = static_cast<char>(word[0] - 'A' + 'a');
  return word;
}

std::string RankName(RankType rank) { return TextUtility::GetI2("ui_rank_" + Word(rank)); }
Ref<Sprite> RankSign(RankType rank) { return Sprite::Load(Format("photos/ranks/{0} 160x160", Word(rank))); }

}  // namespace game
