/*
 * Lets the player choose a character by toggle or swipe, beginning with the one an advertisement
 * suggests. InitLayer checks the screen, makes the carousel, connects the controls and preselects.
 * selectedIndex_ is the choice; the carousel, the name and the toggles have to agree with it, so a
 * change that starts at one of them is passed on to the others. A turn under way blocks new ones.
 * The start button stores the choice, removes the carousel and calls the callback InitLayer was
 * given.
 */
#include "start/selection/ui_select_character_layer.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "analytics/tracking_service.h"
#include "config/characters.h"
#include "core/game_events.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/device/preferences.h"
#include "engine/screen/image.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "ui/items/portrait.h"
#include "ui/text_utility.h"
#include "world/loading/ui_loading_layer.h"

COMPONENT(game::UISelectCharacterLayer)

namespace game {
namespace {

struct Preselection {
  int character = 0;
  int isDefault = 0;  // as analytics want it: -1 when it is not known what brought the player here
};

// Only the text is lowered, so a word with a capital letter never matches. An empty word matches
// any text that is not empty.
bool Contains(std::string_view text, std::string_view lowerCaseWord) {
  const auto isSame = [](char a, char b) { return std::tolower(static_cast<unsigned char>(a)) == b; };
  return std::ranges::search(text, lowerCaseWord, isSame).begin() != text.end();
}

// Advertisements are named after whom they show.
Preselection PreselectFor(std::string_view adGroup) {
  if (adGroup.empty() || adGroup == TrackingService::UnknownAttribution) return {0, -1};
  // The lowest id wins when several keywords occur. A match with character 0 gives 0, a match with
  // another gives 1, and a known group without a match gives 0 as well.
  for (int id = 0; id < CountCharacters(); ++id)
    if (Contains(adGroup, CharacterOf(id).Keyword)) return {id, id > 0 ? 1 : 0};
  return {};
}

}  // namespace

// ---- opening ----

bool UISelectCharacterLayer::IsComplete() const {
  // The later methods use these without asking again, so whatever they rely on must be checked
  // here.
  return carouselTemplate && buttonStart && textCharacterName && !quickToggles.empty() &&
         std::ranges::all_of(quickToggles, [](auto toggle) { return toggle && toggle->Toggle(); });
}

void UISelectCharacterLayer::InitLayer(std::function<void()> onCharacterSelected) {
  if (!IsComplete()) {  // it would wait for ever: the game begins without a choice, and asks again at the next start
    Log::Error("[UISelectCharacterLayer] something is missing on the screen; nobody can choose");
    Owner().SetActive(false);
    if (onCharacterSelected) onCharacterSelected();
    return;
  }
  onCharacterSelected_ = std::move(onCharacterSelected);
  // Must precede SetActiveToggle below: OnToggleChange turns the carousel only when the id differs
  // from this. For character 0 nothing has to turn.
  selectedIndex_ = 0;
  if (!carouselInstance_) {
    carouselInstance_ = Instantiate(carouselTemplate);
    carouselInstance_->InitCarousel(selectedIndex_);
    carouselInstance_->OnAnimationStateChanged.Add(this, &UISelectCharacterLayer::HandleAnimationStateChanged);
  }
  ShowFaces();
  ListenToControls();
  UILoadingLayer::SetSeen(false);

  const Preselection preselection = PreselectFor(TrackingService::AttributionAdGroup());
  SetActiveToggle(preselection.character);  // which turns the carousel to it
  UpdateCharacterTextName(preselection.character);
  TrackingService::TrackAttributionShowCharacter(TrackingService::AttributionCreative(),
                                                 TrackingService::AttributionAdGroup(), preselection.isDefault);
}

// A toggle's place in the list is its character's id, here and in the listeners.
void UISelectCharacterLayer::ShowFaces() const {
  for (size_t id = 0; id < quickToggles.size(); ++id)
    if (const auto picture = quickToggles[id]->Owner().FindChild("Room/Picture"))
      picture->Get<Image>()->SetSprite(PortraitOf(static_cast<int>(id)));
}

void UISelectCharacterLayer::ListenToControls() {
  // Removed first, so that opening the layer again does not make one click count twice.
  buttonStart->onClick.Remove(this, &UISelectCharacterLayer::OnStartButtonClicked);
  buttonStart->onClick.Add(this, &UISelectCharacterLayer::OnStartButtonClicked);
  for (size_t id = 0; id < quickToggles.size(); ++id) {
    auto& changed = quickToggles[id]->Toggle()->onValueChanged;
    // The id serves as the key of the listener, since a lambda cannot be compared; OnDestroyed
    // removes it by the same key.
    changed.Remove(this, id);
    changed.Add(
        this, [this, id](bool isOn) { OnToggleChange(isOn, static_cast<int>(id)); }, id);
  }
}

// ---- choosing ----

void UISelectCharacterLayer::OnToggleChange(bool isOn, int id) {
  // The comparison also swallows the event that SetActiveToggle causes after a swipe, when
  // selectedIndex_ already holds the new id.
  if (isOn && id != selectedIndex_ && CanTurn()) OnQuickSelectCharacter(id);
}

void UISelectCharacterLayer::OnQuickSelectCharacter(int id) {
  carouselInstance_->RotateToCharacter(id);
  // Set at once, while the carousel may still be passing others on its way there.
  selectedIndex_ = id;
  UpdateCharacterTextName(id);
}

void UISelectCharacterLayer::OnEndDrag(Touch& touch) {
  // Dragging to the right brings back the previous character. With a threshold of 50, a drag from
  // 300 to 220 gives -80 and selects the next; exactly 50 either way does nothing.
  const float way = touch.position.x - dragStartPosition_.x;
  if (way > swipeThreshold) SelectPreviousCharacter();
  if (way < -swipeThreshold) SelectNextCharacter();
}

// While the stage turns, the one in the middle only passes by.
bool UISelectCharacterLayer::CanTurn() const { return carouselInstance_ && !carouselInstance_->IsAnimating(); }

void UISelectCharacterLayer::SelectNextCharacter() {
  if (!CanTurn()) return;
  carouselInstance_->SelectNext();
  TakeFromCarousel();
}
void UISelectCharacterLayer::SelectPreviousCharacter() {
  if (!CanTurn()) return;
  carouselInstance_->SelectPrevious();
  TakeFromCarousel();
}
void UISelectCharacterLayer::TakeFromCarousel() {
  // The carousel has wrapped the index already, so going past the last character gives 0. This
  // must be set before the toggle changes, or OnToggleChange would take it for a new choice.
  selectedIndex_ = carouselInstance_->CurrentSelectedIndex();
  UpdateCharacterTextName(selectedIndex_);
  SetActiveToggle(selectedIndex_);
}

void UISelectCharacterLayer::UpdateCharacterTextName(int id) const {
  // The key is made from the id, such as "ui_character_2", so each character needs an entry of
  // that form.
  textCharacterName->SetText(TextUtility::GetI2(Format("ui_character_{0}", id)));
}

void UISelectCharacterLayer::SetActiveToggle(int id) const {
  // The id may come from the list of characters, which can be longer than the list of toggles.
  if (id < 0 || static_cast<size_t>(id) >= quickToggles.size()) return;
  const Ref<ToggleSpriteSwapper> toggle = quickToggles[static_cast<size_t>(id)];
  if (toggle && toggle->Toggle()) toggle->Toggle()->SetIsOn(true);
}
void UISelectCharacterLayer::SetTogglesInteractable(bool isOn) const {
  for (const Ref<ToggleSpriteSwapper>& toggle : quickToggles)
    if (toggle && toggle->Toggle()) toggle->Toggle()->SetInteractable(isOn);
}

// ---- the choice ----

void UISelectCharacterLayer::OnStartButtonClicked() {
  // Without player data the click changes nothing, and the layer stays open.
  if (!DataManager::PlayerData) return;
  DataManager::PlayerData->SelectedCharacterId = selectedIndex_;
  Preferences::SetInt(LastSelectedCharacterKey, selectedIndex_);
  Preferences::Flush();
  UILoadingLayer::RefreshLoadingImage();
  UILoadingLayer::SetSeen(true);
  TrackingService::TrackSelectCharacter(Format("{0}", selectedIndex_), CharacterOf(selectedIndex_).Name);
  Start(DataManager::SavePlayerDataImmediately());
  CleanupCarouselInstance();
  Owner().SetActive(false);
  // The callback is taken out before it is called, so another click cannot run it again and it may
  // open this layer anew.
  if (const auto goOn = std::exchange(onCharacterSelected_, {})) goOn();
  GameEvents::OnSelectedCharacterChanged();
}

// Stops listening before the carousel is cleaned up and destroyed. The pointer is cleared last, so
// a second call does nothing and a later InitLayer makes a new carousel.
void UISelectCharacterLayer::CleanupCarouselInstance() {
  if (!carouselInstance_) return;
  carouselInstance_->OnAnimationStateChanged.Remove(this, &UISelectCharacterLayer::HandleAnimationStateChanged);
  carouselInstance_->Cleanup();
  Destroy(Ref<SceneObject>(carouselInstance_->Owner()));
  carouselInstance_ = nullptr;
}

// Runs even when InitLayer found the screen incomplete or was never called, hence the checks on
// each toggle.
void UISelectCharacterLayer::OnDestroyed() {
  CleanupCarouselInstance();
  for (size_t id = 0; id < quickToggles.size(); ++id)
    if (quickToggles[id] && quickToggles[id]->Toggle()) quickToggles[id]->Toggle()->onValueChanged.Remove(this, id);
}

}  // namespace game
