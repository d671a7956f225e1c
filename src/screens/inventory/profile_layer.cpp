/*
 * Shows one player's profile: names, ranks, worn equipment, a hero preview and pets. Both
 * InitLayer overloads end in Show, which stores the record in shown_ before anything else, as all
 * the drawing methods read it. Ranks are drawn twice, at once from what is known and again when
 * LoadRanks has finished. HideLayer clears shown_, and that is how late events and loads notice
 * that there is nobody left to draw.
 */
#include "screens/inventory/profile_layer.h"

#include <algorithm>

#include "config/assets/economy_assets.h"
#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "kinds/leaderboard_type.h"
#include "modes/boards/leader_boards.h"
#include "playerdata/data_manager.h"
#include "playerdata/saved_lists.h"
#include "save/records/arena_opponent_data.h"
#include "screens/inventory/inventory_equipment_layer.h"
#include "screens/inventory/player_numbers.h"
#include "ui/items/portrait.h"
#include "ui/layer_data.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::ProfileLayer)

namespace game {

// ---- whom it shows ----

void ProfileLayer::InitLayer(const PlayerData& player) {
  const auto& own = DataManager::PlayerData;
  // The own record is passed on as DataManager's own handle, so that the comparison in ShowWho
  // recognises it and offers the rename button.
  Show(&player == own.get() ? own : Saved<PlayerData>(player));
}
void ProfileLayer::InitLayer(const ArenaOpponentData& opponent) { Show(opponent.ToPlayerData()); }

void ProfileLayer::Show(Saved<PlayerData> player) {
  shown_ = std::move(player);
  ShowWho();
  ShowRanks();
  Start(LoadRanks());
  ShowEquipment();
  if (pets) pets->Show(*shown_);
  if (petTotals) petTotals->Show(*shown_);
}

void ProfileLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(copyIdButton, &ProfileLayer::OnCopyIdClicked);
  OnClick(renameButton, &ProfileLayer::OnRenameClicked);
  OnClick(showStatButton, &ProfileLayer::OnShowStatClicked);
  for (const Ref<ProfileSlotView>& slot : slots) slot->Clicked.Add(this, &ProfileLayer::OnSlotClicked);
}
void ProfileLayer::RegisterEvents() { Listen(GameEvents::OnNickNameChanged, &ProfileLayer::ShowWho); }

void ProfileLayer::HideLayer() {
  // The preview is only switched off, not destroyed; ShowEquipment wakes the same one next time.
  if (hero_) hero_->Owner().SetActive(false);
  if (pets) pets->Hide();
  shown_ = nullptr;
  LayerBase::HideLayer();
}

// ---- what it shows ----

void ProfileLayer::ShowWho() {
  // Also called by the nickname event, which can arrive while the layer is closed and shown_ is
  // null.
  if (!shown_) return;
  const auto layers = LayerManager::Instance();
  // Opened over a leaderboard or the arena, the profile hides the account ID and its copy button,
  // even if the player is looking at himself.
  const bool isAmongOthers =
      layers->IsLayerActive(LayerType::LeaderBoardLayer) || layers->IsLayerActive(LayerType::ArenaLayer);
  for (const auto& face : {avatarImage, charToggleImage})
    if (face) face->SetSprite(PortraitOf(shown_->SelectedCharacterId));
  if (nickNameText) nickNameText->SetText(shown_->NickName);
  if (userIDText) userIDText->SetText(isAmongOthers ? "" : shown_->AccountId);
  if (copyIdButton) copyIdButton->Owner().SetActive(!isAmongOthers && !shown_->AccountId.empty());
  if (renameButton) renameButton->Owner().SetActive(shown_ == DataManager::PlayerData);
}

void ProfileLayer::ShowRanks() {
  const auto show = [this](const Ref<Text>& text, LeaderboardType board) {
    // Ranks count from 1, so 0 or less means that there is none to show.
    const int rank = LeaderBoards::GetRank(board, shown_->DeviceId);
    if (text) text->SetText(rank < 1 ? TextUtility::GetI2("???") : Format("{0}", rank));
  };
  show(towerRankText, LeaderboardType::FloorTower);
  show(bossRaidRankText, LeaderboardType::DamageBossRaid);
}

Task<> ProfileLayer::LoadRanks() {
  constexpr int BoardLifetime = 60;
  // Remembers whom the load was started for. By the time both boards have arrived the layer may be
  // gone, closed or showing someone else, and the check after the loop then drops the result.
  // IsLive has to be asked first, before any member is touched.
  const Saved<PlayerData> player = shown_;
  for (const LeaderboardType board : {LeaderboardType::FloorTower, LeaderboardType::DamageBossRaid})
    co_await LeaderBoards::GetLeaderboardDataAsync(board, false, BoardLifetime);
  if (IsLive() && shown_ && shown_ == player) ShowRanks();
}

void ProfileLayer::ShowEquipment() {
  ShowProfileSlots(slots, *shown_, [&](int slotId) -> const SlotEquipment* {
    return Find(shown_->SlotEquipments, &SlotEquipment::SlotID, slotId).get();
  });
  if (combatPowerText)
    combatPowerText->SetText(
        NumberDisplayUtility::FormatCompactValue(static_cast<int64_t>(PlayerNumbers::CombatPower(*shown_))));
  // The preview is made from the template at the first need and kept in hero_, so later profiles
  // only load other equipment into it.
  if (!hero_ && source) hero_ = Instantiate(source)->Get<HandleCharacterPreview>();
  if (!hero_) return;
  hero_->Owner().SetActive(true);
  hero_->LoadPlayerEquipment(*shown_);
}

// ---- touches ----

void ProfileLayer::OnCopyIdClicked() {
  Device::SetClipboard(shown_->AccountId);
  LayerManager::Instance()->ShowFeedbackLayer(TextUtility::GetI2("Used ID Copied"));
}
void ProfileLayer::OnRenameClicked() { LayerManager::Instance()->ShowChangeNameLayer(); }
void ProfileLayer::OnShowStatClicked() { LayerManager::Instance()->ShowStatInfoLayer(*shown_); }
void ProfileLayer::OnSlotClicked(InventorySlot& slot) {
  // The cast holds because this handler is added only to the views in slots, which are all
  // ProfileSlotView. An empty slot has nothing to tell of, so touching it does nothing.
  const auto& item = static_cast<ProfileSlotView&>(slot).Shown();
  if (!item) return;
  const auto info = LayerManager::Instance()->ShowLayer(LayerType::EquipmentInfo).As<EquipmentInfoLayer>();
  if (info) info->InitLayer(*item, Find(shown_->SlotEquipments, &SlotEquipment::SlotID, slot.SlotID()));
}

// ---- how it opens ----

static const ConfirmationLayerData NobodyFound{
    .Content = "Player not found!", .OnYes = {}, .OnNo = {}, .Mode = ConfirmationLayerMode::OK};

// A null record opens no profile but a message with a single OK button; the overload below does
// the same.
void LayerManager::ShowProfileLayer(const PlayerData* playerData) {
  if (playerData)
    Open<ProfileLayer>(LayerType::ProfileLayer, *playerData);
  else
    ShowConfirmationLayer(NobodyFound);
}
void LayerManager::ShowProfileLayer(const ArenaOpponentData* opponentData) {
  if (opponentData)
    Open<ProfileLayer>(LayerType::ProfileLayer, *opponentData);
  else
    ShowConfirmationLayer(NobodyFound);
}

}  // namespace game
