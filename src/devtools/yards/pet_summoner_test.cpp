/*
 * Summons copies of pet templates beside the hero and keeps them in a list, so that they can be
 * cleared together. Each summon button is tied to the template at its own position. One further
 * button mounts or dismounts, and it is refreshed on each update to match what the hero can do at
 * that moment.
 */
#include "devtools/yards/pet_summoner_test.h"

#include <algorithm>

#include "collection/pets/pet_controller.h"
#include "collection/pets/player_mount_controller.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/content/templates.h"
#include "engine/screen/button.h"
#include "engine/screen/text.h"
#include "player/player_instance.h"

COMPONENT(game::PetSummonerTest)

namespace game {

void PetSummonerTest::OnStarted() {
  // The shorter list decides: 3 buttons and 5 templates give 3 working buttons. A pair with an
  // empty half is skipped without shifting the others.
  const size_t count = std::min(summonButtons.size(), petTemplates.size());
  for (size_t i = 0; i < count; ++i)
    if (summonButtons[i] && petTemplates[i])
      summonButtons[i]->onClick.Add(
          this, [this, i] { SummonPet(static_cast<int>(i)); }, i + 1);
  if (clearButton) clearButton->onClick.Add(this, &PetSummonerTest::ClearAllPets);
  if (mountButton) mountButton->onClick.Add(this, &PetSummonerTest::OnMountButtonClicked);
  UpdateMountButtonUI();
}

void PetSummonerTest::SummonPet(int index) {
  constexpr float Near = 2;
  if (index < 0 || index >= static_cast<int>(petTemplates.size())) return;
  const Ref<PetController>& kind = petTemplates[static_cast<size_t>(index)];
  if (!kind) return;
  const auto hero = PlayerInstance::Instance();
  // The offset is flattened, so the pet appears at the hero's height and at most 2 units away.
  // Without a hero it appears at this component's place.
  const Vector3 place = hero ? hero->Position() + Random::InsideSphere().Flat() * Near : Position();
  const auto pet = Instantiate(kind, place, Quaternion{});
  // The number is the count before this pet is added: the first gets 0, the second 1. ClearAllPets
  // starts it from 0 again.
  if (hero) pet->Initialize(hero, static_cast<int>(summoned_.size()));
  summoned_.push_back(pet);
}

void PetSummonerTest::ClearAllPets() {
  // A pet may have been destroyed elsewhere in the meantime, so its reference is checked first.
  for (const auto& pet : summoned_)
    if (pet) Destroy(Ref<SceneObject>(pet->Owner()));
  summoned_.clear();
}

static Ref<PlayerMountController> RiderOf(const Ref<PlayerInstance>& hero) {
  return hero ? hero->Get<PlayerMountController>() : nullptr;
}

void PetSummonerTest::OnMountButtonClicked() {
  const auto rider = RiderOf(PlayerInstance::Instance());
  if (rider) rider->IsMounted() ? rider->DismountCurrentPet() : rider->TryMountNearestPet();
}

void PetSummonerTest::UpdateMountButtonUI() {
  if (!mountButton) return;
  const auto hero = PlayerInstance::Instance();
  // A dead hero counts as having no rider, which hides the button and leaves its text alone.
  const auto rider = hero && !hero->IsDead() ? RiderOf(hero) : nullptr;
  const bool isMounted = rider && rider->IsMounted();
  // While mounted the button stays even with no other pet near, or there would be no way to
  // dismount with it.
  mountButton->Owner().SetActive(isMounted || (rider && rider->IsAnyMountablePetNearby()));
  if (rider) UpdateButtonText(isMounted ? "Dismount" : "Mount");
}

void PetSummonerTest::UpdateButtonText(std::string_view text) {
  if (const auto label = mountButton->GetInChildren<Text>()) label->SetText(text);
}

}  // namespace game
