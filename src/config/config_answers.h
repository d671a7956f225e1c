// How the getters of ConfigHolder come to their answers.
#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "config/assets/config_asset.h"
#include "config/records/stat_bonus.h"

namespace game {

// The record that the content server sent, else the asset's, else none.
template <class Record, class Asset>
const Record* Current(const std::shared_ptr<Record>& remote, const ConfigAsset<Asset>& asset, Record Asset::*member) {
  if (remote) return remote.get();
  return asset ? &((*asset).*member) : nullptr;
}

// A member of a record that may be missing: none, 0 or an empty list with it.
template <class Record, class Part>
const Part* PartOf(const Record* record, std::optional<Part> Record::*member) {
  return record && record->*member ? &*(record->*member) : nullptr;
}
template <class Record>
int NumberOf(const Record* record, int Record::*member) {
  return record ? record->*member : 0;
}
template <class Record, class Row>
const std::vector<Row>& ListOf(const Record* record, std::vector<Row> Record::*member) {
  static const std::vector<Row> none;
  return record ? record->*member : none;
}
template <class Row>
const std::vector<Row>& ListOf(const std::vector<Row>* list) {
  static const std::vector<Row> none;
  return list ? *list : none;
}

// What the step to the next level takes. Beyond all rows it is the last one's.
inline const LevelUpgrade* UpgradeFrom(int currentLevel, const std::vector<LevelUpgrade>& rows) {
  for (const LevelUpgrade& row : rows)
    if (row.LevelMin <= currentLevel + 1 && currentLevel + 1 <= row.LevelMax) return &row;
  return rows.empty() ? nullptr : &rows.back();
}

}  // namespace game
