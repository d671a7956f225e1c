/*
 * Fills one row of ResourceSourceLayer with icon, name and click handler.
 */
#include "screens/popups/resource_source_entry_view.h"

#include "engine/base/register.h"
#include "ui/text_utility.h"

COMPONENT(game::ResourceSourceEntryView)

namespace game {

void ResourceSourceEntryView::Setup(Ref<Sprite> icon, const std::string& label, const std::function<void()>& onClick) {
  iconImage->SetSprite(std::move(icon));
  labelText->SetText(TextUtility::GetI2(label));
  // Rows are reused, so the former handler must go before the new one is added.
  goButton->onClick.RemoveAll();
  goButton->onClick.Add(this, onClick);
}

}  // namespace game
