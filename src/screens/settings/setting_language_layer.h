// The languages of the game, each as its speakers call it. What is chosen is applied by the button below.
#pragma once
#include <string>
#include <vector>

#include "screens/settings/language_item.h"
#include "ui/layer_base.h"

namespace game {

class SettingLanguageLayer : public LayerBase {
 public:
  void InitLayer();
  void RegisterEvents() override;
  void OnCreated() override;

 private:
  void OnLanguageSelected(const std::string& language) { pending_ = language; }
  void OnApplyButtonClicked();

  Ref<LanguageItem> itemTemplate;  // stands in the list, for the first language
  Ref<Button> applyButton;
  DESCRIBE_MORE(SettingLanguageLayer, LayerBase, itemTemplate, applyButton)
  std::vector<Ref<LanguageItem>> languageItems_;
  std::string pending_;
};

}  // namespace game
