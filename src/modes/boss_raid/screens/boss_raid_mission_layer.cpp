/*
 * Lists the season's missions and pays them out. The layer turns the configured missions into rows
 * that carry just an id and a height; a MissionElement looks its mission up by that id and draws
 * it. StateOf is the one place that decides where a mission stands: sorting, the button, the claim
 * and the lobby's mark all go by it.
 */
#include "modes/boss_raid/screens/boss_raid_mission_layer.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/boss_raid.h"
#include "core/number_texts.h"
#include "engine/base/register.h"
#include "engine/content/address.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "ui/layer_manager.h"
#include "ui/lists/row_records.h"
#include "ui/text_utility.h"

COMPONENT(game::BossRaidMissionLayer)
COMPONENT(game::MissionElement)

namespace game {
namespace {

// The numeric order matters three times: it is the sort key of the list, the index into Words and
// the index into ButtonSprites. Reordering the values means reordering both of those too.
enum class MissionState { Claimable, InProgress, Claimed };  // as they are listed, and as their buttons look

MissionState StateOf(const BossRaidMissionConfig& mission) {
  // Claimed is tested first, because the progress of a claimed mission can still be at its target
  // and would make it claimable again. With a target of 10, progress 9 is in progress and 10 is
  // claimable.
  if (DataManager::IsBossRaidMissionClaimed(mission.Id)) return MissionState::Claimed;
  return DataManager::GetBossRaidMissionProgress(mission) >= mission.TargetValue ? MissionState::Claimable
                                                                                 : MissionState::InProgress;
}

std::string ProgressOf(const BossRaidMissionConfig& mission) {
  // Capped at the target, so 15 of 10 reads as (10/10).
  const double progress = std::min(DataManager::GetBossRaidMissionProgress(mission), mission.TargetValue);
  return Format("({0}/{1})", InfinityHelper::FormatValue(static_cast<float>(progress)),
                InfinityHelper::FormatValue(static_cast<float>(mission.TargetValue)));
}

}  // namespace

bool BossRaidMissionLayer::HasClaimableMission() {
  // StateOf serves as the projection, so the search stops at the first claimable mission.
  return std::ranges::find(Config().GetAllMissionConfig(), MissionState::Claimable, StateOf) !=
         Config().GetAllMissionConfig().end();
}

void BossRaidMissionLayer::InitLayer(std::function<void()> onHideLayer) {
  CallOnceHidden(std::move(onHideLayer));
  // A copy, because sorting must not reorder the shared config.
  std::vector<BossRaidMissionConfig> missions = Config().GetAllMissionConfig();
  // Sorts by state and keeps the configured order within a state. In progress, claimed, claimable,
  // in progress becomes the third, first, fourth and second.
  std::ranges::stable_sort(missions, {}, StateOf);
  const float height = _recyclerScroll->GetHeightData(CellType::SimpleRow);
  std::vector<RecyclerRow> rows;
  for (const BossRaidMissionConfig& mission : missions)
    rows.push_back(std::make_shared<SimpleIdRow>(mission.Id, height));
  _recyclerScroll->Initialize(std::move(rows));
  _recyclerScroll->JumpToIndex(0);
}

void LayerManager::ShowBossRaidMissionLayer(Callback onHideLayer) {
  Open<BossRaidMissionLayer>(LayerType::BossRaidMissionLayer, std::move(onHideLayer));
}

// ---- a row ----

void MissionElement::OnCreated() { _claimButton->onClick.Add(this, &MissionElement::ClaimReward); }

void MissionElement::SetData(const IRecyclerData& row) {
  // Just the id is kept, and the mission is looked up again at each use. The cast is unchecked:
  // rows for this cell must be SimpleIdRow, as InitLayer makes them.
  missionId_ = static_cast<const SimpleIdRow&>(row).Id;
  SetupUI();
}

void MissionElement::SetupUI() {
  constexpr const char* Words[] = {"claim", "ui_go_to", "ui_claimed"};
  const BossRaidMissionConfig* const mission = Config().GetBossRaidMissionById(missionId_);
  if (!mission) return;
  const MissionState state = StateOf(*mission);
  const auto look = static_cast<size_t>(state);
  _rewardGroup->SetRewards(mission->Rewards);
  _nameText->SetText(TextUtility::GetI2(mission->TitleKey));
  _progressText->SetText(ProgressOf(*mission));
  _claimText->SetText(TextUtility::GetI2(Words[look]));
  _claimButton->SetInteractable(state != MissionState::Claimed);
  // With fewer sprites than states the button keeps the picture it had.
  if (look < Config().ButtonSprites.size()) _buttonImage->SetSprite(Config().ButtonSprites[look].Load());
}

// One goes to those in progress by the lobby. Rewards and their mark belong into one turn, so that a save has both.
void MissionElement::ClaimReward() {
  const auto layers = LayerManager::Instance();
  const BossRaidMissionConfig* const mission = Config().GetBossRaidMissionById(missionId_);
  // The state is worked out anew at the tap. Anything but claimable closes the page, and that is
  // how the "go to" button works.
  if (!mission || StateOf(*mission) != MissionState::Claimable)
    return layers->HideLayer(LayerType::BossRaidMissionLayer);
  DataManager::ClaimBossRaidMission(mission->Id);
  DataManager::ClaimRewards(mission->Rewards, "BossRaidMission");
  layers->ShowRewardLayer(mission->Rewards);
  // Redraws this row as claimed where it stands; the list is sorted again when the page is next
  // opened.
  SetupUI();
}

}  // namespace game
