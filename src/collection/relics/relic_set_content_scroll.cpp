/*
 * Writes the name of a relic set into its row of the list, and leaves the text empty when the
 * config has no set with that identifier.
 */
#include "collection/relics/relic_set_content_scroll.h"

#include "config/config_holder.h"
#include "config/records/relics.h"
#include "engine/base/register.h"
#include "ui/lists/row_records.h"
#include "ui/text_utility.h"
COMPONENT(game::RelicSetContentScroll)

namespace game {

void RelicSetContentScroll::SetData(const IRecyclerData& row) {
  const RelicSetConfig* set = Config().GetRelicSetConfig(static_cast<const ContentIdRow&>(row).Id);
  _relicSetText->SetText(set ? TextUtility::GetI2(set->Name) : "");
}

}  // namespace game
