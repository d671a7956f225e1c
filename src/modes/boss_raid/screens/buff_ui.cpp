/*
 * Shows a buff in two ways: BuffUI is a card that can be chosen, rerolled and turned over, and
 * BuffUISimple is a plain row. SetData on the card stores the buff, the callbacks and the reroll
 * cost, then fills in whichever widgets are present. Later clicks pass the stored buff to those
 * callbacks. The helpers at the top accept missing widgets, so differently equipped cards can
 * share the code.
 */
#include "modes/boss_raid/screens/buff_ui.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "config/config_holder.h"
#include "engine/base/format.h"
#include "engine/base/register.h"
#include "modes/boss_raid/screens/buff_texts.h"
#include "ui/text_utility.h"

COMPONENT(game::BuffUI)
COMPONENT(game::BuffUISimple)

namespace game {

namespace {

// Without a sprite the image is switched off, so it doesn't go on showing the picture of an
// earlier buff.
void Show(const Ref<Image>& image, const Ref<Sprite>& sprite) {
  if (!image) return;
  image->SetSprite(sprite);
  image->SetEnabled(static_cast<bool>(sprite));
}
void Show(const Ref<Text>& text, std::string_view value) {
  if (text) text->SetText(value);
}
void ShowOnAll(const std::vector<Ref<Image>>& images, const Ref<Sprite>& sprite) {
  // Unlike Show, a missing sprite leaves the images as they are.
  if (!sprite) return;
  for (const Ref<Image>& image : images)
    if (image) image->SetSprite(sprite);
}
// A rarity that has none keeps what was there.
void ShowOf(Rarity rarity, const std::vector<Ref<Sprite>>& sprites, const Ref<Image>& image) {
  // The rarity serves as an index, so the sprite lists must follow the order of the enum; a list
  // that is too short is tolerated.
  const auto index = static_cast<size_t>(rarity);
  if (image && index < sprites.size() && sprites[index]) image->SetSprite(sprites[index]);
}

}  // namespace

void BuffUI::OnCreated() {
  if (_buffChooseButton) _buffChooseButton->onClick.Add(this, &BuffUI::OnChooseClicked);
  if (_buffRerollButton)
    _buffRerollButton->Sells([this] { return PriceOfReroll(); }, [this](const Price&) { OnRerollClicked(); });
}

// Both may give the card something else to show: they are called with copies.
void BuffUI::OnChooseClicked() {
  // The callback may lead to SetData, which replaces _onChosen. The local copy keeps the running
  // function alive until it returns.
  const Choose choose = _onChosen;
  if (choose && _buffConfig) choose(BuffConfig(*_buffConfig));
}
void BuffUI::OnRerollClicked() {
  const Reroll reroll = _onReroll;
  if (reroll && _buffConfig) reroll(this, BuffConfig(*_buffConfig));
}

void BuffUI::SetData(const BuffConfig& buffConfig, Choose onChosen, Reroll onReroll, int rerollCost,
                     bool isFreeReroll) {
  _buffConfig = buffConfig;
  _onChosen = std::move(onChosen), _onReroll = std::move(onReroll);
  SetRerollCost(rerollCost, isFreeReroll);

  ShowRarity(buffConfig.Rarity);
  // With no icon found, the card's pictures stay as they were.
  if (const Ref<Sprite> icon = BuffTexts::GetIcon(buffConfig)) {
    Show(_buffImage, icon);
    ShowOnAll(_iconImages, icon);
  }
  Show(_buffName, TextUtility::GetI2(buffConfig.BuffName));
  Show(_buffDescription, TextUtility::GetI2(buffConfig.BuffDescription));
  Show(_buffValue, BuffTexts::GetValue(buffConfig));
}

void BuffUI::ShowRarity(Rarity rarity) {
  const Ref<Sprite> plain = Config().GetRaritySprite(rarity), title = Config().GetRarityTitleSprite(rarity);
  Show(_rarityText, TextUtility::GetI2(NameOf(rarity)));
  Show(_rarityImage, title ? title : plain);
  ShowOnAll(_rarityImages, plain);
  ShowOf(rarity, _bgRaritySprites, _bgIcon);
  ShowOf(rarity, _effectRaritySprites, _buffEffectImage);
}

void BuffUI::SetRerollCost(int rerollCost, bool isFree) {
  // Stored before Refresh, so that the button is redrawn with the new cost.
  rerollCost_ = rerollCost, isFreeReroll_ = isFree;
  if (_buffRerollButton) _buffRerollButton->Refresh();
}

void BuffUI::ShowTurned(float part) {
  if (!face || !back) return;
  const bool isFaceSeen = part >= 0.5f;
  // The back is still active only at the first step that shows the face, so the sound plays once.
  // This test must stay ahead of the switching below.
  if (turnSound && isFaceSeen && back->IsActive()) turnSound->Play();
  face->SetActive(isFaceSeen);
  back->SetActive(!isFaceSeen);
  const float width = std::abs(std::cos(part * std::numbers::pi_v<float>));
  (isFaceSeen ? face : back)->SetLocalScale({std::max(width, 0.02f), 1, 1});
}

void BuffUI::TurnOver() {
  // A turn still under way is stopped first, or two would set the same scale against each other.
  turn_.Cancel();
  turn_ = Tween(0.0f, 1.0f, 0.35f).With(Ease::InOutSine).Unscaled().EndsWith(this).Run([this](float part) {
    ShowTurned(part);
  });
}

// The HUD reuses these rows for other buffs, so a missing icon has to switch the image off, which
// Show does.
void BuffUISimple::SetData(const BuffConfig& buffConfig) {
  Show(_rarityImage, Config().GetRaritySprite(buffConfig.Rarity));
  Show(_buffIcon, BuffTexts::GetIcon(buffConfig));
  Show(_desText, Format("{0}  {1}", TextUtility::GetI2(buffConfig.BuffName), BuffTexts::GetValue(buffConfig)));
}

}  // namespace game
