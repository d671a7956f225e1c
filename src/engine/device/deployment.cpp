/*
 * Finds a setting by name in four places, the first that has it winning: what Set stored for this
 * run, the environment, the settings file, and last the caller's own default.
 */
#include <cctype>
#include <cstdlib>
#include <map>

#include "engine/base/log.h"
#include "engine/base/per_run.h"
#include "engine/base/records.h"
#include "engine/device/app_package.h"
#include "engine/device/device.h"

namespace engine {
namespace {

constexpr const char* SettingsFile = "lumenfell.settings.json";
using Settings = std::map<std::string, std::string, std::less<>>;

Settings ReadFile() {
  const std::optional<std::string> text = AppPackage::Read(SettingsFile);
  // A missing file is no mistake; every setting then comes from the other places.
  if (!text) return {};
  try {
    return FromJson<Settings>(*text);
  } catch (const JsonError&) {  // its message could show a key
    Log::Error("[Deployment] {0} is no list of names and texts; the game plays without its settings", SettingsFile);
    return {};
  }
}

// "GameServer" is LUMENFELL_GAME_SERVER.
std::string EnvironmentName(std::string_view name) {
  std::string result = "LUMENFELL";
  for (const char c : name) {
    // Each capital gets its own underscore, so "ID" would become LUMENFELL_I_D.
    if (std::isupper(static_cast<unsigned char>(c))) result += '_';
    result += static_cast<char>(std::toupper(static_cast<unsigned char>(c)));
  }
  return result;
}

const Settings& FromFile() {
  // Read once, at the first need. Never freed, so it can still be used while the program is
  // shutting down.
  static const auto& settings = *new Settings(ReadFile());
  return settings;
}
PerRun<Settings> ofThisRun;

}  // namespace

std::string Deployment::Get(std::string_view name, std::string_view otherwise) {
  if (const auto set = ofThisRun->find(name); set != ofThisRun->end()) return set->second;
  // A variable that is set but empty counts as given and hides the file's value.
  if (const char* given = std::getenv(EnvironmentName(name).c_str())) return given;
  if (const auto found = FromFile().find(name); found != FromFile().end()) return found->second;
  return std::string(otherwise);
}

void Deployment::Set(std::string_view name, std::string_view value) { (*ofThisRun)[std::string(name)] = value; }

}  // namespace engine
