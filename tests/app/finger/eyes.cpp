/*
 * Reads the running game's screen as a player would: which page lies on top, which buttons a
 * finger reaches, and what a label, a price or a sign says. It looks without touching and keeps no
 * state, so an answer holds just for the moment it is asked. Screens come from LayerManager and
 * their parts from child paths, so the names in those paths have to match the game's own; a part
 * that isn't found reads as empty, unmarked or 0.
 */
#include "tests/app/finger/eyes.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/screen/button.h"
#include "engine/screen/text.h"
#include "tests/support/finger.h"
#include "ui/layer_manager.h"
#include "ui/widgets/price_button.h"

namespace game {
namespace {

// TopPage looks past these, so a page under an open Topbar or Tutorial is still found.
constexpr LayerType InPassing[] = {LayerType::HUD, LayerType::Topbar, LayerType::Tutorial, LayerType::StatChange,
                                   LayerType::Loading};

// What game modes lay over their fights lies in the HUD.
constexpr std::string_view OverAFight[] = {"TowerEnd/Victory", "TowerEnd/Defeat",  "ArenaEnd/Result",
                                           "HuntEnd/Revival",  "HuntEnd/MoreTime", "HuntEnd/Result",
                                           "RaidEnd/Result",   "RaidHud/Received", "SurvivalHud/Result"};

}  // namespace

Ref<SceneObject> Eyes::Part(LayerType type, std::string_view path) {
  const auto layers = LayerManager::Instance();
  const auto screen = layers ? layers->GetLayer(type) : Ref<LayerBase>();
  const auto part = screen ? screen->Owner().FindChild(path) : Ref<SceneObject>();
  return part && part->IsActiveInScene() ? part : Ref<SceneObject>();
}

std::optional<Page> Eyes::TopPage() {
  const auto layers = LayerManager::Instance();
  if (!layers) return {};
  const auto open = layers->GetActiveLayers();
  // Later in the list is higher, so the search starts at the back.
  const auto top =
      std::find_if(open.rbegin(), open.rend(), [](LayerType type) { return std::ranges::count(InPassing, type) == 0; });
  if (top != open.rend()) return Page{std::string(NameOf(*top)), layers->GetLayer(*top)->Owner(), *top};
  // Comes into play when no other page is open. The first path in sight wins, and its type stays
  // None.
  for (const std::string_view path : OverAFight)
    if (const auto part = Part(LayerType::HUD, path)) return Page{std::string(path), part};
  return {};
}

bool Eyes::IsAbove(LayerType type, LayerType other) {
  const auto open = LayerManager::Instance()->GetActiveLayers();
  return std::ranges::find(open, type) > std::ranges::find(open, other);
}

bool Eyes::CanTouch(const Ref<SceneObject>& element) { return element && Finger::WhyOutOfReach(element).empty(); }

std::vector<Ref<SceneObject>> Eyes::ButtonsOn(const SceneObject& page) {
  std::vector<Ref<SceneObject>> found;
  for (const auto& button : page.GetAllInChildren<Selectable>())
    if (button->IsUsable() && CanTouch(button->Owner())) found.emplace_back(button->Owner());
  return found;
}

// Climbs from the object up to top and leaves top's own name out, as in "Ways/Climb". If top isn't
// among the parents, the path begins at the root of the scene.
std::string Eyes::PathBelow(const SceneObject& top, const SceneObject& object) {
  const Ref<SceneObject> parent = object.Parent();
  return !parent || &*parent == &top ? object.Name() : PathBelow(top, *parent) + "/" + object.Name();
}

bool Eyes::IsMarked(const SceneObject& button) {
  return std::ranges::any_of(std::array{"Badge", "CanUpgrade", "New", "Glow", "Call", "Waiting"},
                             [&](const char* mark) {
                               const auto sign = button.FindChild(mark);
                               return sign && sign->IsActiveInScene();
                             });
}

const Price* Eyes::PriceOn(const SceneObject& button) {
  const auto price = button.Get<PriceButton>();
  return price && price->Shown() ? &*price->Shown() : nullptr;
}

std::string Eyes::TextOn(const Ref<SceneObject>& label) {
  const auto text = label ? label->Get<Text>() : Ref<Text>();
  return text ? text->GetText() : "";
}

double Eyes::NumberOn(const Ref<SceneObject>& label) {
  constexpr std::string_view Thousands = "KMBT";
  std::string text = TextOn(label);
  // Commas go first, or "1,250" would end at the comma and read as 1.
  std::erase(text, ',');
  const size_t first = text.find_first_of("0123456789");
  if (first == text.npos) return 0;
  const size_t end = text.find_first_not_of("0123456789.", first);
  // The letter right after the digits gives the power: K is at 0, so "1.2K" is 1.2 * 1000, and M
  // at 1 makes it 1000 * 1000. Any other sign, like the slash in "3/5", leaves the number as it
  // is.
  const size_t power = end == text.npos ? Thousands.npos : Thousands.find(text[end]);
  return std::strtod(text.c_str() + first, nullptr) *
         (power == Thousands.npos ? 1 : std::pow(1000.0, static_cast<double>(power + 1)));
}

}  // namespace game
