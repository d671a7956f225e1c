/*
 * Loads materials by address, keeps the loaded ones in a shared table and turns their named values
 * into the plain fields of a Look. Names become small numbers, which MaterialValues compares and
 * Look::Apply maps to fields. Load asks the table first and then Read, which may call Load again
 * for the material it builds on and changes a copy of that. Values set with SetForAll stand apart
 * from single materials and reach no Look.
 */
#include "engine/picture/material.h"

#include <algorithm>
#include <map>
#include <string>

#include "engine/base/format.h"
#include "engine/base/per_run.h"
#include "engine/content/files.h"

namespace engine {

// ---- names ----

static std::vector<std::string>& Names() {
  // Made at first use and never destroyed, because static ValueName objects need it and the order
  // in which files construct theirs is not fixed.
  static auto& names = *new std::vector<std::string>;
  return names;
}

ValueName::ValueName(std::string_view name) {
  std::vector<std::string>& names = Names();
  const auto found = std::ranges::find(names, name);
  // The index in the list is the number; for a new name it is the old size, the place where it
  // then goes. Names are never taken out, so numbers stay good.
  number_ = static_cast<uint32_t>(found - names.begin());
  if (found == names.end()) names.emplace_back(name);
}
std::string_view ValueName::Text() const { return Names()[number_]; }

namespace looks {
const ValueName Tint("_Color"), Flash("_Layer1Alpha"), Rim("_Rim"), RimAmount("_RimAmount"), Outline("_Outline"),
    OutlineWidth("_OutlineWidth"), Ink("_Ink"), Glow("_Glow"), Gloss("_Gloss"), Sway("_Sway"), Mottle("_Mottle"),
    Ripples("_Ripples"), Halo("_Halo"), Window("_Window"), GrassInteractor("_GrassInteractor"), GrassBend("_GrassBend"),
    SeenThrough("_SeenThrough");
}

// ---- values ----

const Color* MaterialValues::Find(ValueName name) const {
  for (const Value& value : values_)
    if (value.name == name) return &value.value;
  return nullptr;
}
float MaterialValues::Number(ValueName name) const {
  const Color* value = Find(name);
  // Set writes a number into all four parts, so any of them would do; of a true colour this is the
  // red.
  return value ? value->r : 0;
}
Color MaterialValues::ColorOf(ValueName name) const {
  const Color* value = Find(name);
  return value ? *value : Color{0, 0, 0, 0};
}
void MaterialValues::Write(ValueName name, Color value) {
  if (const Color* old = Find(name))
    const_cast<Color&>(*old) = value;
  else
    values_.push_back({name, value});
}

void MaterialValues::SetAll(const MaterialValues& others) {
  for (const Value& value : others.values_) Write(value.name, value.value);
}

void MaterialValues::ReadJson(const JsonValue& value, JsonReading& how) {
  for (const auto& [name, member] : value.AllMembers()) {
    if (member.IsNumber()) {
      Set(ValueName(name), static_cast<float>(member.AsDouble()));
      continue;
    }
    Color color;
    engine::ReadJson(member, color, how);
    Set(ValueName(name), color);
  }
}

void Look::Apply(const MaterialValues& values) {
  struct Part {
    ValueName name;
    float Look::*member;
  };
  // Tint and Ink are whole colours and handled apart; what is listed here takes one number.
  static const Part Parts[] = {{looks::Flash, &Look::flash},
                               {looks::Rim, &Look::rim},
                               {looks::RimAmount, &Look::rimAmount},
                               {looks::Outline, &Look::outline},
                               {looks::OutlineWidth, &Look::outlineWidth},
                               {looks::Glow, &Look::glow},
                               {looks::Gloss, &Look::gloss},
                               {looks::Sway, &Look::sway},
                               {looks::Mottle, &Look::mottle},
                               {looks::Ripples, &Look::ripples},
                               {looks::Halo, &Look::halo},
                               {looks::Window, &Look::window}};
  // Fields whose value is absent keep what they had, such as outline at 1.
  for (const MaterialValues::Value& value : values.values_) {
    if (value.name == looks::Tint) color = value.value;
    if (value.name == looks::Ink) ink = value.value;
    for (const Part& part : Parts)
      if (part.name == value.name) this->*part.member = value.value.r;
  }
}

// ---- materials ----

namespace {

struct Shared {
  // Keyed by the whole address, so "figure" and "figure #4a7fb5" are two materials.
  std::map<std::string, std::unique_ptr<Material>, std::less<>> byAddress;
  std::vector<std::pair<ValueName, Vector4>> forAll;
};
PerRun<Shared> shared;

struct MaterialFile {
  std::string like;
  // Empty when the file names none, so that the surface of the one it is like remains.
  std::optional<Surface> surface;
  MaterialValues values;
  DESCRIBE(MaterialFile, like, surface, values)
};

}  // namespace

Ref<Material> Material::Load(std::string_view address) {
  const auto found = shared->byAddress.find(address);
  if (found != shared->byAddress.end()) return Ref<Material>(*found->second);
  // Read ends before the entry is made, so one that throws leaves no entry behind.
  return Ref<Material>(*shared->byAddress.emplace(address, Read(address)).first->second);
}

std::unique_ptr<Material> Material::Read(std::string_view address) {
  JsonReading how{.unknownMembers = JsonReading::Unknown::Refused, .shortForms = true};
  if (const size_t mark = address.find('#'); mark != address.npos) {  // another one in this colour
    // Cuts the spaces before the mark: in "figure #4a7fb5" the mark is at 7 and the last letter
    // before it at 5, which leaves "figure".
    const std::string_view like = mark > 0 ? address.substr(0, address.find_last_not_of(' ', mark - 1) + 1) : "solid";
    const std::string text = Format("[\"{0}\"]", address.substr(mark));
    std::vector<Color> colors;
    engine::ReadJson(JsonDocument::Parse(text).Root(), colors, how);
    std::unique_ptr<Material> result = Load(like)->Copy();
    result->Set(looks::Tint, colors.front());
    return result;
  }
  const std::string name = Format("materials/{0}.json", address);
  if (!ContentFiles::Has(name)) throw JsonError(Format(": there is no material \"{0}\"", address));
  const JsonDocument document = ContentFiles::ReadJson(name);
  MaterialFile file;
  try {
    engine::ReadJson(document.Root(), file, how);
  } catch (const JsonError& error) {
    throw error.Inside(name);
  }
  // A copy, since the loaded one is shared and would change for all that wear it.
  std::unique_ptr<Material> result = file.like.empty() ? std::make_unique<Material>() : Load(file.like)->Copy();
  if (file.surface) result->surface_ = *file.surface;
  // After the copy, so that the file's own values win over inherited ones; the look then follows
  // from them all.
  result->values_.SetAll(file.values);
  result->look_.Apply(result->values_);
  return result;
}

std::unique_ptr<Material> Material::Copy() const {
  auto copy = std::make_unique<Material>();
  copy->values_ = values_, copy->surface_ = surface_, copy->look_ = look_;
  return copy;
}

void Material::SetForAll(ValueName name, Vector4 value) {
  for (auto& [known, old] : shared->forAll)
    if (known == name) return void(old = value);
  shared->forAll.emplace_back(name, value);
}
Vector4 Material::ForAll(ValueName name) {
  for (const auto& [known, value] : shared->forAll)
    if (known == name) return value;
  return {};
}

}  // namespace engine
