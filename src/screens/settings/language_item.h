// A language to choose.
#pragma once
#include <string_view>

#include "config/language_name.h"
#include "core/prelude.h"
#include "engine/screen/text.h"
#include "engine/screen/toggle.h"

namespace game {

class LanguageItem : public Component {
 public:
  // Call this before ShowChosen, which compares with the name kept here. The name is kept as a
  // view, so the row's text must outlive this item.
  void SetData(const LanguageName::Row& language);
  void ShowChosen(std::string_view language);
  void OnCreated() override;

 private:
  void OnToggleValueChange(bool isOn);

  Ref<Toggle> toggle;
  Ref<Text> label;
  DESCRIBE(LanguageItem, toggle, label)
  std::string_view languageDescription_;  // one of LanguageName
};

}  // namespace game
