// Small things that may be missing: a button that a screen doesn't have, a label, a text.
// Nothing in the game calls ZeroReplace, NullReplace, TryCancel, RegisterListener, RemoveListener, GetFromResources and
// SetTextSafe yet.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "core/prelude.h"
#include "engine/base/task.h"
#include "engine/screen/button.h"
#include "engine/screen/text.h"

namespace game {

struct T_Utility {
  static constexpr int ZeroReplace(int value, int target) { return value >= 1 ? value : target; }
  static std::string NullReplace(std::string_view text, std::string_view replace) {
    return std::string(text.empty() ? replace : text);
  }
  // Ends what waits for the source, if there is one.
  static void TryCancel(CancelSource* source) {
    if (source) source->Cancel();
  }

  // One listener for many buttons: RegisterListener(tabs, {this, &Shop::OnTab}).
  static void RegisterListener(const std::vector<Ref<Button>>& buttons, const Handler<>& onClick) {
    for (const Ref<Button>& button : buttons)
      if (button) button->onClick.Add(onClick);
  }
  static void RemoveListener(const std::vector<Ref<Button>>& buttons, const Handler<>& onClick) {
    for (const Ref<Button>& button : buttons)
      if (button) button->onClick.Remove(onClick);
  }
  static void SetActive(const Ref<Button>& button, bool active) {
    if (button) button->Owner().SetActive(active);
  }

  // Fills an empty reference with the first of its kind in the loaded scenes, also on objects that are switched off.
  template <class T>
  static void GetFromResources(Ref<T>& reference) {
    if (!reference) reference = FindFirst<T>(Search::WithInactive);
  }
};

inline void SetTextSafe(const Ref<Text>& label, std::string_view value) {
  if (label) label->SetText(std::string(value));
}

}  // namespace game
