#include "collection/pets/screens/pet_summoner.h"

#include <algorithm>

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "config/game_constant.h"
#include "config/records/pets.h"
#include "core/game_events.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/text/local_format.h"
#include "engine/text/unicode.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/daily_counter.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "services/ad_service.h"
#include "ui/ask.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::PetSummoner)

namespace game {

namespace {

constexpr const char* Source = GameConstant::ECONOMY_SOURCE_PET_GACHA;

const PetGachaConfig* FindLevel(int level) {
  const auto& levels = Config().GetPetGachaConfigs();
  const auto row = std::ranges::find(levels, level, &PetGachaConfig::Level);
  return row == levels.end() ? nullptr : &*row;
}

}  // namespace

// ---- what hatches ----

PetSummoner::Odds PetSummoner::Odds::Now() {
  Odds odds;
  for (const PetConfig& pet : Config().GetAllPetConfigs())
    if (const auto rarity = static_cast<size_t>(pet.Rarity); rarity < odds.Pets.size())
      odds.Pets[rarity].push_back(pet.Id);
  if (const PetGachaConfig* const level = FindLevel(DataManager::GetPetGachaLevel()))
    for (const RarityRate& rate : level->RarityRates)
      if (const auto rarity = static_cast<size_t>(rate.Rarity); rarity < odds.Rates.size())
        odds.Rates[rarity] = odds.Pets[rarity].empty() ? 0 : rate.Rate;  // nobody pays for an empty egg
  return odds;
}

bool PetSummoner::Odds::IsEmpty() const {
  return std::ranges::all_of(Pets, [](const std::vector<int>& pets) { return pets.empty(); });
}

Rarity PetSummoner::Odds::RollRarity() const {
  const float roll = Random::Value();
  float sum = 0;
  for (size_t rarity = 0; rarity < Rates.size(); ++rarity) {
    sum += Rates[rarity];
    if (Rates[rarity] > 0 && sum >= roll) return static_cast<Rarity>(rarity);
  }
  // What the rates leave belongs to the most common pets.
  const auto lowest = std::ranges::find_if(Pets, [](const std::vector<int>& pets) { return !pets.empty(); });
  return lowest == Pets.end() ? Rarity::Common : static_cast<Rarity>(lowest - Pets.begin());
}

int PetSummoner::Odds::PickRandomPetByRarity(Rarity rarity) const {
  const std::vector<int>& pets = Pets[static_cast<size_t>(rarity)];
  return pets.empty() ? -1 : Random::Pick(pets);
}

std::vector<RewardItem> PetSummoner::Summon(int count) {
  const Odds odds = Odds::Now();  // a level that this batch reaches counts from the next one on
  std::vector<RewardItem> pets;
  for (int i = 0; i < count; ++i) {
    const Rarity rarity = odds.RollRarity();
    pets.push_back(
        {.RewardType = RewardType::Pet, .ItemId = odds.PickRandomPetByRarity(rarity), .Quantity = 1, .Rarity = rarity});
  }
  return pets;
}

// ---- hatching ----

void PetSummoner::DoGacha(int count) {
  if (count < 1 || Odds::Now().IsEmpty() || !HasSeenPrice(count)) return;
  hadEggs_ = DataManager::GetRemainingPetEggCount() >= count;
  if (Pay(count))
    Hatch(Summon(count));
  else
    OfferGems();
}

// Who taps on and on at the same place, through all that hatches, must not pay gems when the eggs have run out.
bool PetSummoner::HasSeenPrice(int count) const {
  constexpr double TimeToSee = 1;
  const bool isNew = hadEggs_ && DataManager::GetRemainingPetEggCount() < count;
  return !isNew || Time::RealNow() - uncoveredAt_ > TimeToSee;
}
void PetSummoner::OnUncovered() { uncoveredAt_ = Time::RealNow(); }

// Eggs for all of them, or gems for all of them.
bool PetSummoner::Pay(int count) {
  if (DataManager::ConsumePetEgg(count)) return true;
  return DataManager::SpendGem(static_cast<float>(count * Config().GetGachaCostPerOne()), Source);
}

// All of it belongs to one turn of the game, so that it is saved together.
void PetSummoner::Hatch(const std::vector<RewardItem>& pets) {
  const int count = static_cast<int>(pets.size());
  DataManager::ClaimRewards(pets, Source);
  DataManager::IncrementPetGachaCount(count);
  LayerManager::Instance()->ShowOpenEggPetLayer(pets);
  GameEvents::OnPetEggOpened(count);
  Refresh();
}

// ---- for an advert ----

void PetSummoner::OnGachaAdsButtonClicked() {
  if (DataManager::GetPetGachaDailyAdsRemaining() == 0 || Odds::Now().IsEmpty()) return UpdateAdsUI();
  _gachaAdsButton->SetInteractable(false);
  const Ref<PetSummoner> self = this;
  const auto onRewarded = [self] { self->OnAdsGachaRewardedCompleted(); };
  const auto onClosed = [self] { self->UpdateAdsUI(); };
  if (!AdService::TryShowRewarded(AdsRewardedType::ADS_PET_GACHA_REWARD, onRewarded, onClosed)) UpdateAdsUI();
}

void PetSummoner::OnAdsGachaRewardedCompleted() {
  if (DataManager::ClaimPetGachaByAds()) Hatch(Summon(1));
}

// ---- what it shows ----

void PetSummoner::OnCreated() {
  _gachaX1Button->onClick.Add(this, &PetSummoner::OnGachaX1ButtonClicked);
  _gachaX10Button->onClick.Add(this, &PetSummoner::OnGachaX10ButtonClicked);
  _gachaAdsButton->onClick.Add(this, &PetSummoner::OnGachaAdsButtonClicked);
  _rateInfoButton->onClick.Add(this, &PetSummoner::OnRateInfoButtonClicked);
}
void PetSummoner::OnEnabled() {
  heard_.Add(GameEvents::OnRemainingPetEggCountChanged, this, &PetSummoner::UpdateGachaButtonsUI);
  heard_.Add(GameEvents::OnServerTimeSynced, this, &PetSummoner::UpdateAdsUI);  // also when a day begins
  heard_.Add(GameEvents::OnSkipAdsTicketChange, this, &PetSummoner::UpdateAdsUI);
  heard_.Add(GameEvents::OnHideLayer, this, &PetSummoner::OnUncovered);
  Refresh();
}

void PetSummoner::Refresh() {
  UpdateRateLevel();
  UpdateAdsUI();
  UpdateGachaButtonsUI();
}

void PetSummoner::UpdateRateLevel() {
  DataManager::NormalizePetGachaLevel();
  const int level = DataManager::GetPetGachaLevel(), count = DataManager::GetPetGachaCount();
  const PetGachaConfig* const next = FindLevel(level + 1);
  _rateLevelText->SetText(Format("Lv.{0}", level));
  _progressRateNextLevelText->SetText(next ? Format("{0}/{1}", count, next->GachaCount)
                                           : ToUpper(TextUtility::GetI2("ui_max")));
  const int needed = next ? next->GachaCount : 0;
  _fillImage->SetFillAmount(!next ? 1 : needed < 1 ? 0 : static_cast<float>(count) / static_cast<float>(needed));
}

void PetSummoner::UpdateAdsUI() {
  const int left = DataManager::GetPetGachaDailyAdsRemaining();
  _txtAdsRemaining->Owner().SetActive(left != DailyCounter::Unlimited);
  _txtAdsRemaining->SetText(Format("{0}/{1}", left, Config().GetMaxAdsRewardGachaConfig()));
  _gachaAdsButton->SetInteractable(left != 0);
  _gachaAdsButton->Owner().SetActive(AdService::HasRewarded());
}

void PetSummoner::UpdateGachaButtonsUI() {
  ShowPrice(_gachaX1Text, _gachaX1Image, 1);
  ShowPrice(_gachaX10Text, _gachaX10Image, 10);
}

void PetSummoner::ShowPrice(const Ref<Text>& label, const Ref<Image>& sign, int count) {
  const int eggs = DataManager::GetRemainingPetEggCount();
  const bool costsGems = eggs < count;
  label->SetText(costsGems ? FormatLocal("{0:N0}", count * Config().GetGachaCostPerOne())
                           : Format("{0}/{1}", eggs, count));
  if (const auto& icons = Config().RewardItemSO)
    sign->SetSprite(icons->GetIcon(costsGems ? RewardType::Gem : RewardType::EggPet, 0));
}

void PetSummoner::OnRateInfoButtonClicked() { LayerManager::Instance()->ShowPetSummonRateLayer(); }

}  // namespace game
