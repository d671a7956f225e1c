// The player's relics: all there are, the ground in which they lie, and the sets that they make.
#pragma once
#include "collection/relics/screens/relic_digging.h"
#include "ui/layer_base.h"
#include "ui/lists/advanced_recycler_scroll.h"
#include "ui/widgets/tab_bar.h"

namespace game {

class RelicLayer : public LayerBase {
 public:
  enum class RelicTab { Collection, Digging, RelicSet };

  void InitLayer();
  void HideLayer() override;
  void GoToDigging() { tabs->Show(static_cast<int>(RelicTab::Digging)); }

  void OnCreated() override;
  void RegisterEvents() override;

 private:
  bool IsShown(RelicTab tab) const { return tabs->Shown() == static_cast<int>(tab); }
  void OnTabChosen(int tab);
  void OnRelicDataChanged();
  void LoadData();
  void LoadRelicSetData();

  Ref<TabBar> tabs;
  Ref<AdvancedRecyclerScroll> _recyclerScroll, _relicSetRecyclerScroll;
  Ref<RelicDigging> _relicDigging;
  DESCRIBE_MORE(RelicLayer, LayerBase, tabs, _recyclerScroll, _relicSetRecyclerScroll, _relicDigging)
  bool collectionIsOld_ = false;
};

}  // namespace game
