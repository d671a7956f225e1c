/*
 * Turns typed text into a number, or into nothing if any part of it doesn't fit. Read does the
 * work for both kinds, and the public functions fetch the field's text and add what their kind
 * needs.
 */
#include "devtools/account/typed_number.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/base/blanks.h"
#include "engine/base/read_float.h"
#include "engine/screen/input_field.h"

namespace game::Typed {

template <class Number>
static std::optional<Number> Read(std::string text) {
  text = Trimmed(text);
  // std::from_chars takes a minus but no plus. "+5" becomes "5", while "+-5" keeps its plus, so it
  // isn't read as -5.
  if (text.starts_with('+') && !text.starts_with("+-")) text.erase(0, 1);
  Number number{};
  size_t length = 0;
  if constexpr (std::is_same_v<Number, float>) {
    length = engine::ReadFloat(text, number);
  } else {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error == std::errc()) length = static_cast<size_t>(end - text.data());
  }
  // The number must use up the whole text: "12a" stops after 2 of 3 characters and gives none. An
  // overflow leaves length at 0.
  return length > 0 && length == text.size() ? std::optional(number) : std::nullopt;
}

std::optional<int> Whole(std::string text) { return Read<int>(std::move(text)); }
std::optional<int> Whole(const Ref<InputField>& field) { return field ? Whole(field->GetText()) : std::nullopt; }

std::optional<float> Decimal(const Ref<InputField>& field) {
  if (!field) return {};
  std::string text = field->GetText();
  std::ranges::replace(text, ',', '.');
  const std::optional<float> number = Read<float>(std::move(text));
  return number && std::isfinite(*number) ? number : std::nullopt;
}

}  // namespace game::Typed
