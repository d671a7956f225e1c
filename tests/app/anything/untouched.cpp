/*
 * Lists the buttons that no touched path leads to. It goes through the templates of screens, modes
 * and the hud, leaves out those that others build on, and compares each button that can be used
 * with the ends of the touched paths. The set makes the result sorted and free of duplicates.
 */
#include "tests/app/anything/untouched.h"

#include <algorithm>

#include "core/prelude.h"
#include "engine/content/files.h"
#include "engine/content/templates.h"
#include "engine/screen/button.h"

namespace game {
namespace {

// Of templates that others build on only these are seen.
std::set<std::string> FindBases() {
  // The files are searched as plain text, so the mark must match to the last space.
  constexpr std::string_view Mark = "\"from\": \"";
  std::set<std::string> bases;
  for (const std::string& file : ContentFiles::List("templates", ".json")) {
    const std::string text = ContentFiles::Read(file);
    for (size_t at = text.find(Mark); at != text.npos; at = text.find(Mark, at + 1))
      bases.insert(text.substr(at + Mark.size(), text.find('"', at + Mark.size()) - at - Mark.size()));
  }
  return bases;
}

std::string PathOf(const SceneObject& object) {
  const Ref<SceneObject> parent = object.Parent();
  return parent ? PathOf(*parent) + "/" + object.Name() : object.Name();
}

}  // namespace

std::vector<std::string> FindUntouched(const std::set<std::string>& touched) {
  const std::set<std::string> bases = FindBases();
  std::set<std::string> untouched;
  for (const std::string& address : Templates::All()) {
    const bool isSeen = address.starts_with("screens/") || address.starts_with("modes/") || address.starts_with("hud/");
    if (!isSeen || bases.contains(address)) continue;
    for (const auto& button : Templates::Get(address)->GetAllInChildren<Selectable>(Search::WithInactive)) {
      if (!button->IsInteractable()) continue;  // it only shows something
      // The slash in front makes whole names match: "Canvas/Shop/Close" ends with "/Shop/Close",
      // but "Canvas/PetShop/Close" doesn't.
      const std::string path = PathOf(button->Owner()), end = "/" + path;
      if (std::ranges::none_of(touched, [&](const std::string& each) { return each.ends_with(end); }))
        untouched.insert(path);
    }
  }
  return {untouched.begin(), untouched.end()};
}

}  // namespace game
