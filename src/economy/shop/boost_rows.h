// The rows of the shop's boosts: a banner for each section, then the products of one stat beside each other.
#pragma once
#include <string>
#include <vector>

#include "economy/shop/boost_items.h"
#include "ui/lists/advanced_recycler_scroll.h"

namespace game {

struct ShopBannerData : IRecyclerData {
  ShopBannerData(std::string text, int sprite, float height)
      : IRecyclerData(CellType::BannerItem, height), BannerText(std::move(text)), BannerID(sprite) {}
  std::string BannerText;
  int BannerID;  // its sprite
};

class ShopBannerCell : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData& row) override;

 private:
  std::vector<Ref<Sprite>> _bannerSprites;
  Ref<Text> _bannerTxt;
  Ref<Image> _bannerImg;
  DESCRIBE(ShopBannerCell, _bannerSprites, _bannerTxt, _bannerImg)
};

struct ShopThreeRowData : IRecyclerData {
  using IRecyclerData::IRecyclerData;
  std::string Name;  // of the stat
  std::vector<int> PackIds;
};

class ShopStatRowCell : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData& row) override;

 private:
  Ref<Text> _name;
  std::vector<Ref<ShopBoostItem>> _statItems;
  DESCRIBE(ShopStatRowCell, _name, _statItems)
};

// What the shop has for a player on that map, and where each section of it begins.
enum class BoostSection { Attack, Defense, Health, Stones };
struct BoostRows {
  BoostRows(int mapId, const AdvancedRecyclerScroll& list);
  void PutBelow(std::vector<RecyclerRow> others);
  int FindFree() const;  // the first row with something for nothing; -1 when there is none
  std::vector<RecyclerRow> rows;
  int starts[4];  // by BoostSection
};

}  // namespace game
