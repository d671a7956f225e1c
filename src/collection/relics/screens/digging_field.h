// The digging board as it is seen: relics and rewards in the ground, and the earth over them, which breaks.
#pragma once
#include <vector>

#include "collection/relics/screens/reward_item_digging.h"
#include "engine/base/tween.h"
#include "engine/motion/clip_player.h"
#include "engine/picture/particle_effect.h"
#include "engine/screen/button.h"
#include "engine/screen/image.h"
#include "save/records/relic_save_data.h"

namespace game {

struct RelicShapeConfig;

// The earth over a cell.
class RelicDiggingCell : public Component {
 public:
  void Init(int cellIndex, bool isUnlocked);
  void SetUnlocked(bool unlocked);
  void Fall(float delay);  // onto new ground
  Event<int> OnClicked;    // its cell
  static Color GetRarityColor(Rarity rarity);

  void OnCreated() override;

 private:
  void OnCellClicked() { OnClicked(cellIndex_); }

  Ref<Image> _groundImage, look;
  Ref<Button> _cellButton;
  std::vector<Ref<Sprite>> grounds;  // any of them, but always the same for a cell
  DESCRIBE(RelicDiggingCell, _groundImage, look, _cellButton, grounds)
  int cellIndex_ = 0;
};

// A relic that lies in the ground. What exactly it is shows when it is out.
class RelicDiggingItem : public Component {
 public:
  void Setup(const ShapeData& relic, const RelicShapeConfig& shape, Vector2 cellSize, Vector2 center,
             const Ref<Sprite>& sprite);

 private:
  Ref<Image> _relicImage;
  float _padding = 6, _sizeScale = 0.92f;
  DESCRIBE(RelicDiggingItem, _relicImage, _padding, _sizeScale)
};

struct RarityShapeSprites {
  game::Rarity Rarity{};
  std::vector<Ref<Sprite>> Sprites;  // by shape
  DESCRIBE(RarityShapeSprites, Rarity, Sprites)
};

class DiggingField : public Component {
 public:
  void RenderBoard(const MinigameData& board);
  float Cover();  // with fresh earth, cell by cell; answers how many seconds it takes
  Event<int> OnCellClicked;

  // ---- what happens on it ----
  Task<> Strike(int cell);                       // a pick digs there
  void Break(int cell, const ShapeData* relic);  // the earth there is gone; `relic`: a part of it shows
  // It is out whole, and in the light one sees what it is. `find`: the relic, and how it came.
  Task<> Lift(const ShapeData& relic, const RewardItem& find);
  void Rest();  // all of it ends at once

 private:
  template <class Part>
  static Part& Take(std::vector<Ref<Part>>& parts, size_t index, const Ref<Part>& original,
                    const Ref<RectTransform>& in);
  template <class Part>
  static void HideFrom(std::vector<Ref<Part>>& parts, size_t first);

  void ShowFind(const RewardItem& find);
  void ShowWhatLiesThere() { _relicItemContainer->Owner().SetActive(true); }
  void RenderRelicItems(const MinigameData& board);
  void RenderRewardItems(const MinigameData& board);
  void RenderCellGrounds(const MinigameData& board);
  void CalculateCellDimensions();
  Vector2 GetCellAnchoredPosition(int x, int y) const;
  Vector2 PlaceOf(int cell) const { return GetCellAnchoredPosition(cell % size_.x, cell / size_.x); }
  void Place(const ShapeData& relic, RelicDiggingItem& item) const;
  Ref<Sprite> GetShapeSprite(Rarity rarity, int shapeIndex) const;
  void TellClick(int cell) { OnCellClicked(cell); }

  Ref<RectTransform> _relicItemContainer, _cellGroundContainer;  // of the same size, one above the other
  Ref<RelicDiggingCell> cellTemplate;
  Ref<RelicDiggingItem> relicTemplate;
  Ref<RewardItemDigging> rewardTemplate;
  std::vector<RarityShapeSprites> _shapeSprites;
  Ref<ClipPlayer> pick, glint, find;
  Ref<Image> glintLight, findLight;  // in the colour of a rarity
  Ref<RelicDiggingItem> findItem;
  Ref<Image> findThing;
  Ref<Text> findName, findArrival;
  std::vector<Ref<ParticleEffect>> crumbs;
  Ref<ParticleEffect> stars;
  DESCRIBE(DiggingField, _relicItemContainer, _cellGroundContainer, cellTemplate, relicTemplate, rewardTemplate,
           _shapeSprites, pick, glint, find, glintLight, findLight, findItem, findThing, findName, findArrival, crumbs,
           stars)

  std::vector<Ref<RelicDiggingCell>> cells_;  // by their numbers
  std::vector<Ref<RelicDiggingItem>> relics_;
  std::vector<Ref<RewardItemDigging>> rewards_;
  Vector2Int size_{7, 7};
  Vector2 cellSize_{100, 100};
  TweenHandle rise_;  // of what was found, to the middle
};

}  // namespace game
