// The line of the relics' list that names a set. Nothing in the game uses it yet.
#pragma once
#include "engine/screen/text.h"
#include "ui/lists/advanced_recycler_scroll.h"

namespace game {

class RelicSetContentScroll : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData& row) override;  // a ContentIdRow with the set's identifier

 private:
  Ref<Text> _relicSetText;
  DESCRIBE(RelicSetContentScroll, _relicSetText)
};

}  // namespace game
