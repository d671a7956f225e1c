/*
 * Shows rewards one at a time while a figure on a stage opens. Reveal stores the list and starts
 * the first opening; each opening is a routine that shows the light, waits, and then lets SetupUI
 * fill in the reward and move next_ on. Continue first finishes a slow appearance, then opens the
 * next one, and after the last goes on to the layer that lists them all.
 */
#include "economy/chests/reveal_layers.h"

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "config/records/pets.h"
#include "engine/base/register.h"
#include "engine/content/templates.h"
#include "ui/items/reward_texts.h"
#include "ui/layer_manager.h"

COMPONENT(game::OpenChestLayer)
COMPONENT(game::OpenEggPetLayer)

namespace game {
namespace {

// For which it is worth to wait: stones are none, whatever their pack is marked with.
std::optional<Rarity> RankOf(const RewardItem& reward) {
  // Weapons and armor take their rarity from the configuration, pets from the reward itself. An id
  // that the configuration doesn't know gives none, like all other kinds.
  const ConfigHolder& config = Config();
  if (reward.RewardType == RewardType::Weapon)
    if (const WeaponConfig* const weapon = config.GetWeaponConfig(reward.ItemId)) return weapon->Rarity;
  if (reward.RewardType == RewardType::Armor)
    if (const ArmorConfig* const armor = config.GetArmorConfig(reward.ItemId)) return armor->Rarity;
  return reward.RewardType == RewardType::Pet ? std::optional(reward.Rarity) : std::nullopt;
}

}  // namespace

void RevealLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(continueButton, &RevealLayer::OnContinueButtonClicked);
  OnClick(skipButton, &RevealLayer::SkipButtonClicked);
}

void RevealLayer::Reveal(const std::vector<RewardItem>& rewards, size_t figure, const std::string& motion) {
  rewards_ = rewards;
  next_ = 0;
  motion_ = motion;
  _rewardGroup->SetActive(false);
  // Must come before OpenNext, whose routine reads rewards_[next_] without a check.
  if (rewards_.empty()) return Close();
  for (const RewardItem& reward : rewards_) RewardItemUI::Prepare(reward);
  SetFigure(figure);
  ShowRemaining();
  OpenNext();
}

void RevealLayer::HideLayer() {
  LayerBase::HideLayer();
  if (stage_) stage_->SetActive(false);  // its camera draws nothing meanwhile
}

void RevealLayer::SetFigure(size_t figure) {
  if (figure < figureSigns.size()) remainingSign->SetSprite(figureSigns[figure]);
  // Made at the first use and kept; HideLayer only switches it off.
  if (!stage_ && stage) {
    stage_ = Instantiate(stage);
    stage_->SetLayerOfAll(stage_->Layer());
  }
  if (!stage_) return;
  stage_->SetActive(true);
  // Inactive ones must be found too, since the loop below leaves at most one active and a later
  // call has to find the others under the same indices.
  const std::vector<Ref<Animator>> figures = stage_->GetAllInChildren<Animator>(Search::WithInactive);
  for (size_t i = 0; i < figures.size(); ++i) figures[i]->Owner().SetActive(i == figure);
  // An index beyond the figures leaves them all off, and OpenNext then plays no motion.
  figure_ = figure < figures.size() ? figures[figure] : nullptr;
}

// ---- one after the other ----

void RevealLayer::OpenNext() {
  if (figure_) figure_->SetTrigger(motion_);
  Start(PlayOpenChestEffect());
}

Task<> RevealLayer::PlayOpenChestEffect() {
  // Counted in frames of 1/60 s: about 0.28 s and then 0.08 s.
  constexpr float UntilItOpens = 17 / 60.0f, UntilItIsOut = 5 / 60.0f;
  const CancelToken hidden = UntilHidden();
  _audioSource->Stop();
  _audioSource->Play();
  _rewardGroup->SetActive(false);
  SetTouchable(false);
  // next_ still points to the reward about to come, so the light has its colour; SetupUI moves it
  // on later.
  ShowLight(rewards_[next_]);
  co_await Seconds(UntilItOpens, hidden);
  _rewardAppearEffect->Restart();
  co_await Seconds(UntilItIsOut, hidden);
  SetupUI();
  SetTouchable(true);
}

void RevealLayer::SetTouchable(bool isTouchable) {
  _canvasGroup->SetInteractable(isTouchable);
  hint->SetActive(isTouchable);
}

void RevealLayer::OnContinueButtonClicked() {
  // While a rare reward is still appearing, the touch is spent on finishing that, and the next one
  // waits for another touch.
  if (BringToLight()) return;
  if (next_ < rewards_.size())
    OpenNext();
  else
    SkipButtonClicked();
}

void RevealLayer::SkipButtonClicked() {
  // Copied first, so the list is whole whatever closing does to this layer.
  const std::vector<RewardItem> all = rewards_;
  Close();
  LayerManager::Instance()->ShowRewardLayer(all);
}

// ---- what is seen of it ----

void RevealLayer::ShowLight(const RewardItem& reward) {
  const auto rarity = static_cast<size_t>(RankOf(reward).value_or(Rarity::Common));
  if (rarity < rarityColors.size())
    for (const Ref<Image>& image : rarityLights) image->SetColor(rarityColors[rarity]);
  // Off and on again, so that the light starts anew even if it was still on from the last reward.
  light->SetActive(false);
  light->SetActive(true);
}

void RevealLayer::SetupUI() {
  if (next_ >= rewards_.size()) return;
  const RewardItem& reward = rewards_[next_++];
  SetRewardItem(reward);
  _rewardGroup->SetActive(true);
  KeepInTheDark(RankOf(reward).value_or(Rarity::Common));
  // Comes after next_ has moved: with the first of 10 in sight, 9 remain.
  ShowRemaining();
}

void RevealLayer::ShowRemaining() {
  skipButton->Owner().SetActive(rewards_.size() > 1);
  _itemRemainCount->SetText(Format("{0}", rewards_.size() - next_));
}

void RevealLayer::SetRewardItem(const RewardItem& reward) {
  item->SetReward(reward);
  _itemName->SetText(RewardName(reward));
  // Falls back to the mark on the reward, where light and sound fall back to Common. A pack of
  // stones marked Epic gets the Epic title, but not the Epic clip.
  const Rarity rank = RankOf(reward).value_or(reward.Rarity);
  if (const RaritySO* const looks = Config().RaritySO.Get()) _titleRarity->SetSprite(looks->GetTitleSprite(rank));
  _rarityTitle->SetText(TextUtility::GetI2(engine::NameOf(rank)));
}

// ---- the moment before it is seen ----

void RevealLayer::KeepInTheDark(Rarity rank) {
  // Lower ranks get no clip or sound of their own here; ranks above Epic share those of Epic.
  if (rank < Rarity::Rare) return;
  const bool isEpic = rank >= Rarity::Epic;
  _rewardGroup->Get<Animator>()->Play(isEpic ? "Epic" : "Rare");
  _audioSource->PlayOneShot(isEpic ? epicSound : rareSound);
}

// Who touches in haste sees it at once, instead of missing the best of all.
bool RevealLayer::BringToLight() {
  constexpr float IsSeen = 0.5f;  // half through the clip
  const Ref<Animator> reward = _rewardGroup->Get<Animator>();
  // False tells the caller that nothing was hurried. Otherwise the clip is run on in steps of 1/60
  // s: one that lasts a second, touched at 0.2, needs about 18 steps to reach half.
  if (reward->IsIn("Appear") || reward->Progress() >= IsSeen) return false;
  while (reward->Progress() < IsSeen) reward->Update(1 / 60.0f);
  return true;
}

// ---- how it opens ----

void LayerManager::ShowOpenChestLayer(const std::vector<RewardItem>& rewards, bool isGoldenChest) {
  OpenForTutorial<OpenChestLayer>(LayerType::OpenChest, rewards, isGoldenChest);
}
void LayerManager::ShowOpenEggPetLayer(const std::vector<RewardItem>& rewards) {
  Open<OpenEggPetLayer>(LayerType::OpenEggPet, rewards);
}

}  // namespace game
