/*
 * Sells and hatches pet eggs, and shows how far the player is from better odds. A button names its
 * price through PriceOf or PriceOfAdvert; once that is paid or the advert is claimed, Summon rolls
 * the pets and Hatch grants them, counts them and redraws. Odds is built afresh from the config
 * and the player's level whenever it is needed, and both the rolls and the info button use it.
 * While enabled, the component also redraws when eggs, tickets or the server's time change.
 */
#include "collection/pets/screens/pet_summoner.h"

#include <algorithm>
#include <numeric>

#include "config/config_holder.h"
#include "config/game_constant.h"
#include "config/records/pets.h"
#include "core/game_events.h"
#include "economy/odds/drop_rate_data_builder.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/daily_counter.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "services/ad_service.h"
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
  // A pet whose rarity lies beyond the six places is left out, and so can never hatch.
  for (const PetConfig& pet : Config().GetAllPetConfigs())
    if (const auto rarity = static_cast<size_t>(pet.Rarity); rarity < odds.Pets.size())
      odds.Pets[rarity].push_back(pet.Id);
  // Pets must be sorted by now, since a rarity without any gets the rate 0 here. Without a row for
  // the level all rates stay 0, and the step below gives everything to the lowest rarity that has
  // pets.
  if (const PetGachaConfig* const level = FindLevel(DataManager::GetPetGachaLevel()))
    for (const RarityRate& rate : level->RarityRates)
      if (const auto rarity = static_cast<size_t>(rate.Rarity); rarity < odds.Rates.size())
        odds.Rates[rarity] = odds.Pets[rarity].empty() ? 0 : rate.Rate;  // nobody pays for an empty egg
  // What the rates leave belongs to the most common pets.
  const auto lowest = std::ranges::find_if(odds.Pets, [](const std::vector<int>& pets) { return !pets.empty(); });
  // With rates of 0.7, 0.2 and 0.1 and no pets of the third rarity, 0.9 is left after the loop;
  // the missing 0.1 goes to the first, which then has 0.8. Rates that exceed 1 together are not
  // cut down.
  if (lowest != odds.Pets.end())
    odds.Rates[static_cast<size_t>(lowest - odds.Pets.begin())] +=
        std::max(0.0f, 1 - std::accumulate(odds.Rates.begin(), odds.Rates.end(), 0.0f));
  return odds;
}

bool PetSummoner::Odds::IsEmpty() const {
  return std::ranges::all_of(Pets, [](const std::vector<int>& pets) { return pets.empty(); });
}

// Walks up the rarities until the running sum reaches the roll. With rates of 0.8 and 0.2, a roll
// of 0.85 passes the first (0.8) and stops at the second (1.0).
Rarity PetSummoner::Odds::RollRarity() const {
  const float roll = Random::Value();
  float sum = 0;
  size_t likely = 0;
  for (size_t rarity = 0; rarity < Rates.size(); ++rarity) {
    sum += Rates[rarity];
    if (Rates[rarity] > Rates[likely]) likely = rarity;
    // Without the test for a rate above 0, a roll of exactly 0 would choose the first rarity even
    // when it has no pets.
    if (Rates[rarity] > 0 && sum >= roll) return static_cast<Rarity>(rarity);
  }
  // Reached when the sum ends slightly below the roll. The likeliest rarity is taken then, the
  // lower one among equals.
  return static_cast<Rarity>(likely);  // rounding
}

int PetSummoner::Odds::PickRandomPetByRarity(Rarity rarity) const {
  const std::vector<int>& pets = Pets[static_cast<size_t>(rarity)];
  return pets.empty() ? -1 : Random::Pick(pets);
}

std::vector<RarityRate> PetSummoner::Odds::AsList() const {
  std::vector<RarityRate> rates;
  for (size_t rarity = 0; rarity < Rates.size(); ++rarity)
    rates.push_back({static_cast<Rarity>(rarity), Rates[rarity]});
  return rates;
}

std::vector<RewardItem> PetSummoner::Summon(int count) {
  const Odds odds = Odds::Now();  // a level that this batch reaches counts from the next one on
  std::vector<RewardItem> pets;
  for (int i = 0; i < count; ++i) {
    const Rarity rarity = odds.RollRarity();
    // The id would be -1 if there were no pets at all, which is why DoGacha and PriceOfAdvert ask
    // IsEmpty beforehand.
    pets.push_back(
        {.RewardType = RewardType::Pet, .ItemId = odds.PickRandomPetByRarity(rarity), .Quantity = 1, .Rarity = rarity});
  }
  return pets;
}

// ---- hatching ----

// Eggs for all of them, or gems for all of them.
Price PetSummoner::PriceOf(int count) {
  // Eggs and gems are never mixed: with 7 eggs, ten pets cost gems for all ten and the eggs stay.
  // With 10 eggs the price is 10 eggs.
  const int eggs = DataManager::GetRemainingPetEggCount();
  if (eggs < count) return Price::Gems(count * Config().GetGachaCostPerOne());
  return {.Kind = RewardType::EggPet, .Amount = count, .Owned = eggs};
}
bool PetSummoner::Pay(const Price& price) {
  // Takes the price that was offered, without working it out again; false means that nothing may
  // hatch.
  if (price.Kind == RewardType::EggPet) return DataManager::ConsumePetEgg(price.Amount);
  return DataManager::SpendGem(static_cast<float>(price.Amount), Source);
}

void PetSummoner::DoGacha(int count, const Price& price) {
  // The order matters: nothing is paid when there is nothing to hatch, and nothing is rolled
  // before it is paid.
  if (!Odds::Now().IsEmpty() && Pay(price)) Hatch(Summon(count));
}

// All of it belongs to one turn of the game, so that it is saved together.
void PetSummoner::Hatch(const std::vector<RewardItem>& pets) {
  const int count = static_cast<int>(pets.size());
  // The layer shows what ClaimRewards returns, not what was rolled. The count, however, goes by
  // the eggs opened.
  const std::vector<RewardItem> got = DataManager::ClaimRewards(pets, Source);
  DataManager::IncrementPetGachaCount(count);
  LayerManager::Instance()->ShowOpenEggPetLayer(got);
  GameEvents::OnPetEggOpened(count);
  // Comes after the count has grown, as level, progress and prices may all differ now.
  Refresh();
}

// ---- for an advert ----

Price PetSummoner::PriceOfAdvert() {
  Price ticket = Price::Advert();
  // Only narrows what Price::Advert() allows: there must also be an advert left today and a pet to
  // hatch.
  ticket.CanBeHad &= DataManager::GetPetGachaDailyAdsRemaining() != 0 && !Odds::Now().IsEmpty();
  return ticket;
}

void PetSummoner::OnGachaAdsButtonClicked() {
  // The advert ends some time later, so the callback tests its Ref before it touches the summoner.
  _gachaAdsButton->ShowAdvert(AdsRewardedType::ADS_PET_GACHA_REWARD, [self = Ref<PetSummoner>(this)] {
    if (self) self->OnAdsGachaRewardedCompleted();
  });
}

void PetSummoner::OnAdsGachaRewardedCompleted() {
  // The claim comes first, and a refused one hatches nothing.
  if (DataManager::ClaimPetGachaByAds()) Hatch(Summon(1));
}

// ---- what it shows ----

void PetSummoner::OnCreated() {
  // Each button gets one function that tells the price and one that receives it on purchase. Both
  // hold their own copy of count, since the loop's variable is gone by then.
  for (const auto& [button, count] : {std::pair(_gachaX1Button, 1), std::pair(_gachaX10Button, 10)})
    button->Sells([count] { return PriceOf(count); }, [this, count](const Price& price) { DoGacha(count, price); });
  _gachaAdsButton->Sells(&PetSummoner::PriceOfAdvert, [this](const Price&) { OnGachaAdsButtonClicked(); });
  _rateInfoButton->onClick.Add(this, &PetSummoner::OnRateInfoButtonClicked);
  levelButton->onClick.Add(this, &PetSummoner::OnLevelClicked);
}
void PetSummoner::OnEnabled() {
  heard_.Add(GameEvents::OnRemainingPetEggCountChanged, this, &PetSummoner::UpdateGachaButtonsUI);
  heard_.Add(GameEvents::OnServerTimeSynced, this, &PetSummoner::UpdateAdsUI);  // also when a day begins
  heard_.Add(GameEvents::OnSkipAdsTicketChange, this, &PetSummoner::UpdateAdsUI);
  // Catches up with whatever changed while the component was disabled and heard nothing.
  Refresh();
}

void PetSummoner::Refresh() {
  UpdateRateLevel();
  UpdateAdsUI();
  UpdateGachaButtonsUI();
}

void PetSummoner::UpdateRateLevel() {
  // Must run before the level is read, so that text and bar show the level as it stands
  // afterwards.
  DataManager::NormalizePetGachaLevel();
  const int level = DataManager::GetPetGachaLevel(), count = DataManager::GetPetGachaCount();
  const PetGachaConfig* const next = FindLevel(level + 1);
  _rateLevelText->SetText(Format("Lv.{0}", level));
  _progressRateNextLevelText->SetText(next ? Format("{0}/{1}", count, next->GachaCount)
                                           : TextUtility::InCapitals("ui_max"));
  const int needed = next ? next->GachaCount : 0;
  // Full at the last level, and empty when the next one asks for nothing, which also avoids
  // dividing by 0. Otherwise 30 of 120 fills a quarter.
  _fillImage->SetFillAmount(!next ? 1 : needed < 1 ? 0 : static_cast<float>(count) / static_cast<float>(needed));
}

void PetSummoner::UpdateAdsUI() {
  const int left = DataManager::GetPetGachaDailyAdsRemaining();
  _txtAdsRemaining->Owner().SetActive(left != DailyCounter::Unlimited);
  _txtAdsRemaining->SetText(Format("{0}/{1}", left, Config().GetMaxAdsRewardGachaConfig()));
  _gachaAdsButton->Refresh();
}

void PetSummoner::UpdateGachaButtonsUI() {
  _gachaX1Button->Refresh();
  _gachaX10Button->Refresh();
}

void PetSummoner::OnRateInfoButtonClicked() {
  // Passes on the odds as Summon rolls them, with empty rarities at 0 and the remainder given
  // away, rather than the bare config row.
  LayerManager::Instance()->ShowDropRateLayer(
      DropRateDataBuilder::BuildPetDropRateData(DataManager::GetPetGachaLevel(), Odds::Now().AsList()));
}
void PetSummoner::OnLevelClicked() { LayerManager::Instance()->ShowPetSummonRateLayer(); }

}  // namespace game
