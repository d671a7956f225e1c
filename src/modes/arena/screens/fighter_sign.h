// Who fights in the arena, as its screens show it: a face and a name.
#pragma once
#include "core/prelude.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"

namespace game {

struct ArenaOpponentData;

struct FighterSign {
  Ref<Image> Face;
  Ref<Text> Name;
  DESCRIBE(FighterSign, Face, Name)

  void ShowPlayer() const;
  void ShowOpponent(const ArenaOpponentData* opponent) const;  // none: somebody without a name

 private:
  void Show(int character, const std::string& name) const;
};

}  // namespace game
