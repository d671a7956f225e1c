// What a developer typed into a field, as a number; none for anything else.
#pragma once
#include <optional>
#include <string>

#include "core/prelude.h"
#include "engine/base/reference.h"

namespace engine {
class InputField;
}

namespace game::Typed {

std::optional<int> Whole(std::string text);
std::optional<int> Whole(const Ref<InputField>& field);      // none also without a field
std::optional<float> Decimal(const Ref<InputField>& field);  // with a point or a comma

}  // namespace game::Typed
