// The last fights of the season in the arena.
#pragma once
#include <functional>

#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "ui/layer_base.h"
#include "ui/lists/advanced_recycler_scroll.h"

namespace game {

// Reads the saved fights when InitLayer is called, so a fight recorded later shows up after the
// next call.
class ArenaHistoryLayer : public LayerBase {
 public:
  void InitLayer(std::function<void()> onHideLayer);

 private:
  Ref<AdvancedRecyclerScroll> _recyclerScroll;
  Ref<SceneObject> _emptyStateObject;  // while there was none
  DESCRIBE_MORE(ArenaHistoryLayer, LayerBase, _recyclerScroll, _emptyStateObject)
};

// The scroll may use a cell again for another fight, so SetData has to set whatever differs
// between two fights, the colour included.
class ArenaHistoryElement : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData& row) override;

 private:
  Ref<Image> _resultImage, _avatarImage;
  // Chosen by the change in points: above zero is a victory.
  Ref<Sprite> _winSprite, _loseSprite;
  Ref<Text> _nameText, _pointText;
  Color _winColor{0.2f, 0.85f, 0.3f, 1}, _loseColor{0.9f, 0.25f, 0.25f, 1};
  DESCRIBE(ArenaHistoryElement, _resultImage, _avatarImage, _winSprite, _loseSprite, _nameText, _pointText, _winColor,
           _loseColor)
};

}  // namespace game
