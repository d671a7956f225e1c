/*
 * Draws a digging board and plays what happens on it. RenderBoard works out the size of a cell,
 * then lays out relics and small rewards in one container and the covering earth in another,
 * reusing parts from board to board. Strike, Break and Lift then animate single digs with places
 * worked out from the same sizes, so a board has to be rendered before them. The save is only read
 * here: clicks go out through OnCellClicked, and whoever listens decides what a dig does. Rest
 * clears away animations whose coroutine was stopped halfway.
 */
#include "collection/relics/screens/digging_field.h"

#include <algorithm>

#include "collection/relics/screens/relic_photo.h"
#include "config/config_holder.h"
#include "config/records/relics.h"
#include "engine/base/register.h"
#include "engine/base/tween.h"
#include "engine/content/address.h"
#include "engine/content/templates.h"
#include "playerdata/collection/data_manager_digging.h"
#include "playerdata/collection/digging_board.h"
#include "playerdata/saved_lists.h"
#include "ui/items/reward_texts.h"

COMPONENT(game::RelicDiggingCell)
COMPONENT(game::RelicDiggingItem)
COMPONENT(game::DiggingField)

namespace game {

constexpr float FallSeconds = 0.28f;

// ---- a cell ----

void RelicDiggingCell::OnCreated() {
  if (!_cellButton) _cellButton = Get<Button>();
  _cellButton->onClick.Add(this, &RelicDiggingCell::OnCellClicked);
}

void RelicDiggingCell::Init(int cellIndex, bool isUnlocked) {
  cellIndex_ = cellIndex;
  const auto number = static_cast<uint32_t>(cellIndex);
  // Mixes the cell's number so that neighbours don't simply take the pictures in turn, while a
  // cell keeps its own each time it is drawn. The shift binds tighter than the xor, and unsigned
  // overflow just wraps. With four grounds cell 0 takes picture 0, and cells 1 and 2 both take
  // picture 3.
  const uint32_t scattered = number * 2654435761u ^ number * 40503u >> 3;
  if (!grounds.empty()) look->SetSprite(grounds[scattered % grounds.size()]);
  SetUnlocked(isUnlocked);
}

// Earth and button go together: an open cell shows what is below and can't be clicked again.
void RelicDiggingCell::SetUnlocked(bool unlocked) {
  _groundImage->Owner().SetActive(!unlocked);
  _cellButton->SetInteractable(!unlocked);
}

void RelicDiggingCell::Fall(float delay) {
  SceneObject& earth = _groundImage->Owner();
  // Shrunk to nothing at once and not when the delay is over, so that a cell stays bare until its
  // turn comes.
  earth.SetLocalScale({});
  Tween(0.0f, 1.0f, FallSeconds).With(Ease::OutBack).After(delay).EndsWith(earth).Run([&earth](float size) {
    earth.SetLocalScale(Vector3::One() * size);
  });
}

Color RelicDiggingCell::GetRarityColor(Rarity rarity) {
  constexpr float Alpha = 0.9f;
  switch (rarity) {
    case Rarity::Common: return {0.7f, 0.7f, 0.7f, Alpha};
    case Rarity::Uncommon: return {0.3f, 0.85f, 0.3f, Alpha};
    case Rarity::Rare: return {0.2f, 0.6f, 1, Alpha};
    case Rarity::Epic: return {0.7f, 0.3f, 0.9f, Alpha};
    case Rarity::Legendary: return {1, 0.75f, 0.1f, Alpha};
    case Rarity::Prismatic: return {1, 0.25f, 0.25f, Alpha};
  }
  // Reached only by a value outside the enum; it gives a half transparent white.
  return {1, 1, 1, 0.5f};
}

// ---- a relic ----

void RelicDiggingItem::Setup(const ShapeData& relic, const RelicShapeConfig& shape, Vector2 cellSize, Vector2 center,
                             const Ref<Sprite>& sprite) {
  // Takes the size of the shape as the config has it, unturned, because the picture is turned as a
  // whole further down. Two cells of 100 with a padding of 6 and a scale of 0.92 give 0.92 * (200
  // - 12) = 172.96. The lower bound of 1 keeps tiny cells from giving a size of zero or less.
  const Vector2Int cells = shape.GetSize();
  const auto room = [&](float cell, int count) {
    return std::max(1.0f, _sizeScale * (cell * static_cast<float>(count) - 2 * _padding));
  };
  const auto rect = _relicImage->Get<RectTransform>();
  rect->SetSizeDelta({room(cellSize.x, cells.x), room(cellSize.y, cells.y)});
  _relicImage->Owner().SetLocalRotation(Quaternion::Euler(0, 0, 90.0f * static_cast<float>(relic.Rotation)));
  if (sprite) _relicImage->SetSprite(sprite);
  Get<RectTransform>()->SetAnchoredPosition(center);
}

// ---- the board ----

// Parts stay for the next board; those that it doesn't need are hidden.
template <class Part>
Part& DiggingField::Take(std::vector<Ref<Part>>& parts, size_t index, const Ref<Part>& original,
                         const Ref<RectTransform>& in) {
  // Adds a part only when the index equals the size, so callers must ask for 0, 1, 2 and so on
  // without a gap; a larger index would read past the end.
  if (index == parts.size()) parts.push_back(Instantiate(original, Ref<SceneObject>(in->Owner())));
  parts[index]->Owner().SetActive(true);
  return *parts[index];
}
template <class Part>
void DiggingField::HideFrom(std::vector<Ref<Part>>& parts, size_t first) {
  for (size_t i = first; i < parts.size(); ++i) parts[i]->Owner().SetActive(false);
}

// The order matters: the size in cells is needed to work out the size of one cell, and all three
// renderers place their parts by it. The container is shown again because Cover may have left it
// hidden. Without rules the field stays as it was.
void DiggingField::RenderBoard(const MinigameData& board) {
  const RelicMinigameConfig* const rules = Config().GetRelicMinigameConfig();
  if (!rules) return;
  size_ = BoardSize(*rules);
  ShowWhatLiesThere();
  CalculateCellDimensions();
  RenderRelicItems(board);
  RenderRewardItems(board);
  RenderCellGrounds(board);
}

void DiggingField::CalculateCellDimensions() {
  constexpr float Usual = 700;
  const Vector2 room = _cellGroundContainer->Size();
  // A container that has no size yet counts as 700 wide or high, which makes cells of 100 on a
  // board of seven.
  cellSize_ = {(room.x > 0 ? room.x : Usual) / static_cast<float>(size_.x),
               (room.y > 0 ? room.y : Usual) / static_cast<float>(size_.y)};
}

// Of its middle, from the middle of the board; the first cell lies in the upper left corner.
Vector2 DiggingField::GetCellAnchoredPosition(int x, int y) const {
  // Half a cell is added to reach the middle, and y is turned round because rows count downwards
  // while the screen's y grows upwards. On 7 by 7 cells of 100, cell 0 lies at (-300, 300) and
  // cell 24, in column 3 of row 3, at (0, 0).
  const Vector2 cell{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
  const Vector2 half{static_cast<float>(size_.x) / 2, static_cast<float>(size_.y) / 2};
  return {(cell.x - half.x) * cellSize_.x, (half.y - cell.y) * cellSize_.y};
}

void DiggingField::RenderRelicItems(const MinigameData& board) {
  size_t count = 0;
  // The count moves on only for relics that exist, so empty entries leave no gap in the parts.
  for (const Saved<ShapeData>& relic : board.ShapeDatas)
    if (relic) Place(*relic, Take(relics_, count++, relicTemplate, _relicItemContainer));
  HideFrom(relics_, count);
}

void DiggingField::Place(const ShapeData& relic, RelicDiggingItem& item) const {
  const RelicMinigameConfig* const rules = Config().GetRelicMinigameConfig();
  const auto id = static_cast<size_t>(relic.Id);
  // A relic whose shape the config doesn't have is hidden, since Take has already switched its
  // item on.
  if (!rules || relic.Id < 0 || id >= rules->Shapes.size()) return item.Owner().SetActive(false);
  const RelicShapeConfig lying{DataManager::GetRotatedOffsets(rules->Shapes[id], relic.Rotation)};
  const Vector2Int span = lying.GetSize() - Vector2Int{1, 1};
  // From the middle of the relic's first cell to the middle of the whole turned shape. For one
  // that is 2 wide and 3 high on cells of 100 that is (50, -100). The turned shape serves only for
  // this; Setup gets the unturned one and the rotation.
  const Vector2 toMiddle{cellSize_.x * static_cast<float>(span.x) / 2, -cellSize_.y * static_cast<float>(span.y) / 2};
  item.Setup(relic, rules->Shapes[id], cellSize_, PlaceOf(relic.Index) + toMiddle,
             GetShapeSprite(relic.Rarity, relic.Id));
}

Ref<Sprite> DiggingField::GetShapeSprite(Rarity rarity, int shapeIndex) const {
  const auto row = std::ranges::find(_shapeSprites, rarity, &RarityShapeSprites::Rarity);
  // A negative index becomes a huge one here, so the check against the size catches it too. The
  // answer is then an empty reference, and Setup leaves the picture alone.
  const auto index = static_cast<size_t>(shapeIndex);
  return row == _shapeSprites.end() || index >= row->Sprites.size() ? Ref<Sprite>() : row->Sprites[index];
}

void DiggingField::RenderRewardItems(const MinigameData& board) {
  size_t count = 0;
  for (const Saved<RewardSaveData>& reward : board.RewardSaveDatas)
    if (reward)
      Take(rewards_, count++, rewardTemplate, _relicItemContainer).Setup(*reward, cellSize_, PlaceOf(reward->Index));
  HideFrom(rewards_, count);
}

void DiggingField::RenderCellGrounds(const MinigameData& board) {
  const auto count = static_cast<size_t>(size_.x) * static_cast<size_t>(size_.y);
  for (size_t i = 0; i < count; ++i) {
    // Has to be asked before Take, which makes the list longer. Only a new cell gets the handler;
    // adding it at each rendering would report one click several times.
    const bool isNew = i == cells_.size();
    RelicDiggingCell& cell = Take(cells_, i, cellTemplate, _cellGroundContainer);
    if (isNew) cell.OnClicked.Add(this, &DiggingField::TellClick);
    const auto index = static_cast<int>(i);
    const auto rect = cell.Get<RectTransform>();
    rect->SetSizeDelta(cellSize_);
    rect->SetAnchoredPosition(PlaceOf(index));
    cell.Init(index, Contains(board.UnlockedIndexs, index));
  }
  HideFrom(cells_, count);
}

// What lies there isn't seen before.
float DiggingField::Cover() {
  constexpr float Step = 0.04f;
  // The earth falls in diagonals from the upper left corner: cell 0 at once, cell 48 of a 7 by 7
  // board after 0.04 * 12 = 0.48 seconds.
  const auto delayOf = [&](int x, int y) { return Step * static_cast<float>(x + y); };
  for (size_t i = 0; i < cells_.size(); ++i) {
    const int cell = static_cast<int>(i);
    cells_[i]->Fall(delayOf(cell % size_.x, cell / size_.x));
  }
  // The earth has no size at first, so relics and rewards would lie in plain sight if their
  // container stayed on.
  _relicItemContainer->Owner().SetActive(false);
  // Counts two steps more than the last cell needs: 0.56 + 0.28 = 0.84 seconds on 7 by 7, where
  // the last earth has settled after 0.76.
  const float seconds = delayOf(size_.x, size_.y) + FallSeconds;
  CallLater(seconds, &DiggingField::ShowWhatLiesThere);
  return seconds;
}

// ---- what happens on it ----

Task<> DiggingField::Strike(int cell) {
  const Vector2 place = PlaceOf(cell);
  pick->Get<RectTransform>()->SetAnchoredPosition(place);
  pick->Owner().SetLocalScale({place.x > 0 ? -1.0f : 1.0f, 1, 1});  // it swings beside the cell, and never off the page
  pick->Owner().SetActive(true);
  pick->Play();
  // A coroutine stopped during this wait never hides the pick; Rest does that instead.
  co_await Seconds(pick->Length());
  pick->Owner().SetActive(false);
}

// The cell must be one that was rendered. Without a relic there are only crumbs and no glint.
void DiggingField::Break(int cell, const ShapeData* relic) {
  cells_[static_cast<size_t>(cell)]->SetUnlocked(true);
  for (const Ref<ParticleEffect>& effect : crumbs) {
    effect->Get<RectTransform>()->SetAnchoredPosition(PlaceOf(cell));
    // Emits as many crumbs as the effect's first burst can have at most, so each effect needs at
    // least one burst.
    effect->Emit(static_cast<int>(effect->Bursts().front().count.Most()));
  }
  if (!relic) return;
  glintLight->SetColor(RelicDiggingCell::GetRarityColor(relic->Rarity));
  glint->Get<RectTransform>()->SetAnchoredPosition(PlaceOf(cell));
  glint->Owner().SetActive(true);
  glint->Play();
}

Task<> DiggingField::Lift(const ShapeData& relic, const RewardItem& what) {
  constexpr float Rise = 0.5f;
  // Place puts the item where the relic lies on the board. That position is read and handed to the
  // whole group, and the item goes back to the group's middle; otherwise it would be shifted
  // twice.
  Place(relic, *findItem);
  findLight->SetColor(RelicDiggingCell::GetRarityColor(relic.Rarity));
  const auto rect = find->Get<RectTransform>();
  const Vector2 place = findItem->Get<RectTransform>()->AnchoredPosition();
  findItem->Get<RectTransform>()->SetAnchoredPosition({});
  ShowFind(what);
  find->Owner().SetActive(true);
  find->Play();
  // The handle is kept so that Rest can stop the rise when the page is left before it ends.
  rise_ = Tween(place, Vector2{}, Rise).With(Ease::InOutQuad).EndsWith(rect).Run([rect](Vector2 position) {
    rect->SetAnchoredPosition(position);
  });
  stars->Restart();
  co_await Seconds(find->Length());
  find->Owner().SetActive(false);
}

void DiggingField::ShowFind(const RewardItem& what) {
  // Without a photo the image is switched off, as it would otherwise stand there without a
  // picture.
  const std::string photo = PhotoOfRelic(what.ItemId);
  findThing->SetSprite(photo.empty() ? nullptr : Address<Sprite>{photo + " 384x384"}.Load());
  findThing->SetEnabled(!photo.empty());
  const bool isTold = what.CameAs != Arrival::Untold;
  findName->SetText(isTold ? RewardName(what) : "");
  findArrival->SetText(isTold ? ArrivalText(what) : "");
}

// Stops only what is seen. The coroutines that play these clips are stopped by the caller.
void DiggingField::Rest() {
  rise_.Cancel();
  for (const Ref<ClipPlayer>& player : {pick, glint, find}) player->Owner().SetActive(false);
}

}  // namespace game
