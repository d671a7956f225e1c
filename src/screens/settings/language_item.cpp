/*
 * Ties a toggle to a language: switching it on announces the name, while ShowChosen marks the
 * present choice silently.
 */
#include "screens/settings/language_item.h"

#include "core/game_events.h"
#include "engine/base/register.h"

COMPONENT(game::LanguageItem)

namespace game {

void LanguageItem::OnCreated() { toggle->onValueChanged.Add(this, &LanguageItem::OnToggleValueChange); }

void LanguageItem::SetData(const LanguageName::Row& language) {
  languageDescription_ = language.name;
  label->SetText(language.ownWord);
}

void LanguageItem::ShowChosen(std::string_view language) {
  if (language == languageDescription_) toggle->SetIsOnWithoutNotify(true);  // the others of its group go off
}

void LanguageItem::OnToggleValueChange(bool isOn) {
  // A new choice turns one toggle off and another on; reporting just the latter gives listeners
  // the new language alone.
  if (isOn) GameEvents::OnLanguageSelected(std::string(languageDescription_));
}

}  // namespace game
