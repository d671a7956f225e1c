// Calls pets to the hero that nobody owns, to see how they follow, fight and carry.
#pragma once
#include <string_view>
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Button;
}

namespace game {

class PetController;

class PetSummonerTest final : public Component {
 public:
  void SummonPet(int index);  // of the templates
  void ClearAllPets();
  void OnMountButtonClicked();
  const std::vector<Ref<PetController>>& Summoned() const { return summoned_; }

  void OnStarted() override;
  void OnUpdate() override { UpdateMountButtonUI(); }

 private:
  void UpdateMountButtonUI();
  void UpdateButtonText(std::string_view text);

  std::vector<Ref<Button>> summonButtons;  // one for each template
  std::vector<Ref<PetController>> petTemplates;
  Ref<Button> clearButton, mountButton;
  DESCRIBE(PetSummonerTest, summonButtons, petTemplates, clearButton, mountButton)

  std::vector<Ref<PetController>> summoned_;
};

}  // namespace game
