/*
 * Builds a list of languages and applies the chosen one on request. Items announce a choice
 * through a game event, which merely changes pending_; the button then stores it, closes the layer
 * and tells the rest of the game. Opening starts again from the current language, so a choice that
 * was not applied is forgotten.
 */
#include "screens/settings/setting_language_layer.h"

#include "config/language_name.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/content/templates.h"
#include "engine/device/preferences.h"
#include "ui/layer_manager.h"
#include "ui/localization.h"

COMPONENT(game::SettingLanguageLayer)

namespace game {

void SettingLanguageLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(applyButton, &SettingLanguageLayer::OnApplyButtonClicked);
  for (const LanguageName::Row& language : LanguageName::All()) {
    // The template itself becomes the first row, and later rows are copies under the same parent,
    // so no unused template is left over.
    const bool isFirst = languageItems_.empty();
    const Ref<LanguageItem> item = isFirst ? itemTemplate : Instantiate(itemTemplate, itemTemplate->Owner().Parent());
    item->SetData(language);
    languageItems_.push_back(item);
  }
}

void SettingLanguageLayer::RegisterEvents() {
  Listen(GameEvents::OnLanguageSelected, &SettingLanguageLayer::OnLanguageSelected);
}

void SettingLanguageLayer::InitLayer() {
  pending_ = Localization::CurrentLanguage();
  for (const Ref<LanguageItem>& item : languageItems_) item->ShowChosen(pending_);
}

void SettingLanguageLayer::OnApplyButtonClicked() {
  const std::string language = pending_;
  Localization::SetCurrentLanguage(language);
  Preferences::Flush();
  Close();
  GameEvents::OnLanguageChanged.Invoke(language);
}

void LayerManager::ShowSettingLanguageLayer() { Open<SettingLanguageLayer>(LayerType::SettingLanguage); }

}  // namespace game
