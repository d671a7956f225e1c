/*
 * Puts the configuration together from two sources and answers for shops, offers and versions. The
 * built-in assets are loaded when the instance is created. Records sent later are laid over them
 * in remote_, field by field, and getters whose record can be sent look there first.
 * ApplyRemoteData also stores each document in tables_, so that replaced records stay alive for
 * callers who still point to them. GetRecords goes the other way and merges both sources into one
 * set.
 */
#include "config/config_holder.h"

#include <algorithm>

#include "config/assets/battle_pass_config_so.h"
#include "config/assets/opener_assets.h"
#include "config/assets/service_assets.h"
#include "config/config_answers.h"
#include "config/config_tables.h"
#include "config/replaceable_records.h"
#include "engine/base/register.h"
COMPONENT(game::ConfigHolder)

namespace game {
namespace {

// In the order in which the identifiers first appear, each with its last record. The list itself stays as it is: it may
// be in use.
template <class Row>
void KeepLastOfEach(std::shared_ptr<std::vector<Row>>& rows, int Row::*id) {
  if (!rows) return;
  std::unordered_map<int, size_t> places;
  std::vector<Row> kept;
  for (const Row& row : *rows) {
    // kept.size() is the place that the row gets if its identifier is new; for a known one,
    // try_emplace changes nothing and gives the earlier place. Rows with the identifiers 5, 7, 5
    // take places 0 and 1, then the third overwrites place 0: the result is the last 5, then 7.
    const auto [place, isNew] = places.try_emplace(row.*id, kept.size());
    if (isNew)
      kept.push_back(row);
    else
      kept[place->second] = row;
  }
  // Equal sizes mean that no identifier was repeated, and the shared list is kept without a copy.
  // Otherwise only this pointer turns to the new list.
  if (kept.size() < rows->size()) rows = std::make_shared<std::vector<Row>>(std::move(kept));
}

}  // namespace

// Both objects exist from the start, so getters look into remote_ and tables_ without a null
// check.
ConfigHolder::ConfigHolder()
    : remote_(std::make_unique<GameConfigWrapper>()), tables_(std::make_unique<ConfigTables>()) {}
// Defined here because the header only declares the two types, and unique_ptr needs them complete
// to delete them.
ConfigHolder::~ConfigHolder() = default;

const ConfigHolder& Config() {
  // A reference to this empty holder never turns into the real one, so call Config() again instead
  // of keeping what it returned.
  static const ConfigHolder none;
  const Ref<ConfigHolder> present = ConfigHolder::Instance();
  return present ? *present : none;
}

// Load finishes before anything is assigned, so when it throws, the assets stay as they were.
// remote_ and tables_ are not touched.
void ConfigHolder::OnInstanceCreated() { static_cast<ConfigAssets&>(*this) = ConfigAssets::Load(); }

void ConfigHolder::ApplyRemoteData(GameConfigWrapper remoteData) {
  // Repeats are settled before the fields are shared out, so remote_ and the stored document hold
  // the same lists.
  KeepLastOfEach(remoteData.WeaponConfigs, &WeaponConfig::Id);
  KeepLastOfEach(remoteData.ArmorConfigs, &ArmorConfig::Id);
  KeepLastOfEach(remoteData.StatProductList, &StatProduct::PackID);
  // A field that the document lacks is null and is skipped: a document with only StatProductList
  // leaves the WeaponConfigs of an earlier one in force.
  GameConfigWrapper::Fields().Apply([&](const auto&... field) {
    ((remoteData.*field.member ? void((*remote_).*field.member = remoteData.*field.member) : void()), ...);
  });
  // Must come last, as it empties remoteData. The stored document shares ownership of its records,
  // which keeps them alive after a later one displaces them in remote_.
  tables_->applied.push_back(std::move(remoteData));
}

GameConfigWrapper ConfigHolder::GetRecords() const {
  // Copies pointers, not records; filling the gaps below leaves remote_ unchanged.
  GameConfigWrapper records = *remote_;
  const ConfigAssets& builtIn = *this;
  ForEachReplaceable(records, builtIn, [](auto& record, const auto& asset, auto member) {
    // A built-in record is copied into a shared object of its own, so the result does not point
    // into the asset. A kind with neither source stays null.
    if (!record && asset) record = std::make_shared<std::remove_cvref_t<decltype(*record)>>((*asset).*member);
  });
  return records;
}

void ConfigHolder::RebuildRuntimeCaches() {
  // The shop places are pointers into the shop's lists and the floor lists are copied enemy
  // numbers, so neither follows an edit of the asset by itself.
  tables_->enemyById.Forget();
  tables_->quests.Forget();
  tables_->bossRaidShopItemById.Forget();
  tables_->enemyIdsByFloor.Forget();
}

// ---- shops, offers, advertisements ----

const StatProduct* ConfigHolder::GetStatProductByPackID(int packId) const {
  // The fallback is made for each product: an ID that the sent list lacks is still looked up in
  // the asset.
  const StatProduct* remote =
      remote_->StatProductList ? tables_->remoteStatProductByPackId.Find(*remote_->StatProductList, packId) : nullptr;
  return remote || !StatProductSO ? remote : StatProductSO->GetStatProductByPackID(packId);
}
const std::vector<StatProduct>& ConfigHolder::GetStatProducts() const {
  // Here one source is returned whole, and an empty sent list counts as none. A product found by
  // its PackID may therefore be absent from this list.
  if (remote_->StatProductList && !remote_->StatProductList->empty()) return *remote_->StatProductList;
  return ListOf(StatProductSO.Get(), &game::StatProductSO::StatProductList);
}
int ConfigHolder::GetIdBossUnlockShop() const { return OpenerConfigSO ? OpenerConfigSO->BossIdUnlockShop : 0; }
const FreeShopStatConfigData* ConfigHolder::GetFreeShopStatConfig() const {
  return FreeShopStatConfigSO ? &FreeShopStatConfigSO->Data : nullptr;
}
const PopupStatAdsData* ConfigHolder::GetPopupStatAdsConfig() const {
  return Current(remote_->PopupStatAdsConfig, PopupStatAdsConfig, &game::PopupStatAdsConfig::Data);
}
const PopupStatGemData* ConfigHolder::GetPopupStatGemConfig() const {
  return Current(remote_->PopupStatGemConfig, PopupStatGemConfig, &game::PopupStatGemConfig::Data);
}
const InterstitialAdsRuleConfigData* ConfigHolder::GetInterstitialAdsRuleConfig() const {
  return Current(remote_->InterstitialAdsRuleConfig, InterstitialAdsRuleConfigSO,
                 &game::InterstitialAdsRuleConfigSO::Data);
}
const BattlePassCommonConfig* ConfigHolder::GetBattlePassCommonConfig() const {
  return BattlePassConfigSO ? &BattlePassConfigSO->CommonConfig : nullptr;
}
bool ConfigHolder::IsStoreChecking() const {
  const FeatureFlagData* flags = Current(remote_->FeatureFlagConfig, FeatureFlagConfigSO, &FeatureFlagConfig::Data);
  // Without flags from either source the answer is false.
  return flags && flags->isStoreChecking;
}
std::string ConfigHolder::GetVersionData() const {
  return versionDataSO ? Format("{0}({1})", versionDataSO->BundleVersionCode, versionDataSO->BundleVersion)
                       : "0(0.0.0.0)";
}

}  // namespace game
