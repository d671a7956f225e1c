/*
 * Keeps small named values in a map in memory and stores them as one JSON object. The first access
 * reads the file or its backup; from then on values are read and set in the map, and a change only
 * raises a flag. Flush writes the whole map while that flag is up, first beside the file, then in
 * its place. A hook at pause and at the end flushes as well and settles a file that was replaced.
 */
#include "engine/device/preferences.h"

#include <map>
#include <utility>
#include <variant>

#include "engine/base/format.h"
#include "engine/base/json.h"
#include "engine/base/json_write.h"
#include "engine/base/log.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/device/files.h"

namespace engine {
namespace {

// The last version stays beside the file: after a loss of power, the newest one may be empty.
constexpr std::string_view File = "settings/preferences.json", Next = "settings/preferences.next.json",
                           Backup = "settings/preferences.backup.json", Damaged = "settings/preferences.damaged.json";

using Value = std::variant<int32_t, float, std::string>;
using Values = std::map<std::string, Value, std::less<>>;

// The spelling decides the kind: 3 becomes an int32_t, 3.0 a float, "3" a text.
Value ReadValue(const JsonValue& value) {
  if (value.IsText()) return std::string(value.AsText());
  if (value.GetKind() == JsonValue::Kind::Whole) return value.AsInt32();
  return static_cast<float>(value.AsDouble());
}

void WriteValue(std::string& out, const Value& value) {
  if (const auto* text = std::get_if<std::string>(&value)) return WriteJsonText(out, *text);
  if (const auto* whole = std::get_if<int32_t>(&value)) return void(out += std::to_string(*whole));
  // Texts before it may hold dots of their own, so only the new number is searched: a float that
  // came out as "2" becomes "2.0".
  const size_t start = out.size();
  WriteJsonNumber(out, std::get<float>(value));
  if (out.find_first_of(".e", start) == std::string::npos) out += ".0";  // reads back as the same kind
}

// `changed`: the map is ahead of the file. `settled`: false from a flush that replaced the file
// until the hook has settled it.
struct Kept {
  bool loaded = false, changed = false, settled = true;
  Values values;
};
PerRun<Kept> kept;

// Fills a map of its own, so a file that fails halfway leaves the kept values as they were.
Values ReadValues(std::string_view file) {
  const JsonDocument document = JsonDocument::Parse(Files::Read(file));
  Values values;
  for (const auto& [key, value] : document.Root().AllMembers()) values.emplace(key, ReadValue(value));
  return values;
}

void SetAside() try { Files::Rename(File, Damaged); } catch (...) {
  Log::Exception("[Preferences] it cannot be set aside");
}

void Load() {
  // Set first: when neither file can be read, the values stay empty and later accesses do not try
  // again.
  kept->loaded = true;
  for (const std::string_view file : {File, Backup}) {
    if (!Files::Has(file)) continue;
    try {
      kept->values = ReadValues(file);
      // Values from the backup make the next Flush write the file again, even if none is set.
      kept->changed = file == Backup;
      return;
    } catch (...) {
      Log::Exception(Format("[Preferences] {0} is damaged", file));
    }
    if (file == File) SetAside();
  }
}

Values& All() {
  if (!kept->loaded) Load();
  return kept->values;
}

template <class T>
const T* Find(std::string_view key) {
  const Values& values = All();
  const auto found = values.find(key);
  return found == values.end() ? nullptr : std::get_if<T>(&found->second);
}

// An equal value of the same kind causes no writing; a value of another kind is replaced together
// with its kind.
template <class T, class Given>
void Set(std::string_view key, Given value) {
  Values& values = All();
  const auto found = values.find(key);
  T* const old = found == values.end() ? nullptr : std::get_if<T>(&found->second);
  if (old && *old == value) return;
  if (old)
    *old = value;
  else
    values.insert_or_assign(std::string(key), T(value));
  kept->changed = true;
}

}  // namespace

bool Preferences::Has(std::string_view key) { return All().contains(key); }
std::vector<std::string> Preferences::Keys() {
  std::vector<std::string> keys;
  for (const auto& [key, value] : All()) keys.push_back(key);
  return keys;
}
int32_t Preferences::GetInt(std::string_view key, int32_t otherwise) {
  const auto* value = Find<int32_t>(key);
  return value ? *value : otherwise;
}
float Preferences::GetFloat(std::string_view key, float otherwise) {
  const auto* value = Find<float>(key);
  return value ? *value : otherwise;
}
std::string Preferences::GetText(std::string_view key, std::string_view otherwise) {
  const auto* value = Find<std::string>(key);
  return value ? *value : std::string(otherwise);
}

void Preferences::SetInt(std::string_view key, int32_t value) { Set<int32_t>(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set<float>(key, value); }
void Preferences::SetText(std::string_view key, std::string_view value) { Set<std::string>(key, value); }

void Preferences::Rename(std::string_view key, std::string_view to) {
  Values& values = All();
  const auto found = values.find(key);
  // With both names equal, the value would be erased under its only name.
  if (found == values.end() || key == to) return;
  values.insert_or_assign(std::string(to), std::move(found->second));
  values.erase(found);
  kept->changed = true;
}
void Preferences::Remove(std::string_view key) {
  Values& values = All();
  const auto found = values.find(key);
  if (found == values.end()) return;
  values.erase(found);
  kept->changed = true;
}
void Preferences::RemoveAll() {
  All().clear();
  kept->changed = true;
}

void Preferences::Flush() {
  // The flag goes up only after loading, so an empty map here is not one that was still to be
  // read.
  if (!kept->changed) return;
  std::string text = "{";
  for (const auto& [key, value] : kept->values) {
    text += text.size() > 1 ? ",\n" : "\n";
    WriteJsonText(text, key);
    WriteValue(text += ": ", value);
  }
  text += "\n}\n";
  try {
    Files::Write(Next, text);
    Files::Replace(Next, File, Backup);
    // Reached only when both steps succeeded; otherwise `changed` stays up for the next Flush.
    kept->changed = kept->settled = false;
  } catch (...) {
    Log::Exception("[Preferences] not stored");
  }
}

static const bool joined = (App::SaveAtPauseAndEnd([] {
                              Preferences::Flush();
                              if (!std::exchange(kept->settled, true)) Files::Settle(File);
                            }),
                            true);

}  // namespace engine
