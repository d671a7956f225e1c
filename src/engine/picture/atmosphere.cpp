/*
 * Reads named daylight settings from JSON and blends the world's light from one to the next.
 * Atmosphere::Load keeps what it has read, so a second request for a name gets the same object.
 * Sky::ChangeTo only notes the start, the goal and the time span in one shared change; Sky::Now
 * works the mixture out from the clock when asked, so nothing needs an update per frame.
 */
#include "engine/picture/atmosphere.h"

#include <map>
#include <memory>

#include "engine/base/ease.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/content/files.h"

COMPONENT(engine::Sky)

namespace engine {
namespace {

struct Change {
  Daylight from, to;
  double begins = 0, ends = 0;
};
PerRun<Change> change;
PerRun<std::map<std::string, std::unique_ptr<Atmosphere>, std::less<>>> loaded;

}  // namespace

Vector3 Daylight::SunDirection() const {
  return Quaternion::Euler(std::clamp(sunHeight, 5.0f, 90.0f), sunHeading, 0) * Vector3::Forward();
}

Daylight Daylight::Between(const Daylight& from, const Daylight& to, float part) {
  Daylight result = from;
  Fields().Apply(
      [&](const auto&... field) { ((result.*field.member = Lerp(from.*field.member, to.*field.member, part)), ...); });
  // Replaces the heading that the plain blend above gave: half way from 170 to -170 degrees that
  // would be 0, the opposite direction.
  result.sunHeading = from.sunHeading + AngleDifference(from.sunHeading, to.sunHeading) * std::clamp(part, 0.0f, 1.0f);
  return result;
}

Ref<Atmosphere> Atmosphere::Load(std::string_view address) {
  const auto found = loaded->find(address);
  if (found != loaded->end()) return Ref<Atmosphere>(*found->second);
  const std::string name = "atmospheres/" + std::string(address) + ".json";
  if (!ContentFiles::Has(name)) throw JsonError(": there is no atmosphere \"" + std::string(address) + "\"");
  const JsonDocument document = ContentFiles::ReadJson(name);
  auto atmosphere = std::make_unique<Atmosphere>();
  JsonReading how{.unknownMembers = JsonReading::Unknown::Refused, .shortForms = true};
  try {
    ReadJson(document.Root(), atmosphere->light, how);
  } catch (const JsonError& error) {
    throw error.Inside(name);
  }
  // Stored only after reading succeeded, so a file with an error is read again at the next
  // request.
  return Ref<Atmosphere>(*loaded->emplace(address, std::move(atmosphere)).first->second);
}

Daylight Sky::Now() {
  const double now = Time::Now();
  // A change of zero seconds is over here already, before the division by its length.
  if (now >= change->ends) return change->to;
  const double part = (now - change->begins) / (change->ends - change->begins);
  return Daylight::Between(change->from, change->to, SmoothStep(static_cast<float>(part)));
}

void Sky::ChangeTo(Ref<Atmosphere> atmosphere, float seconds) {
  if (!atmosphere) return;
  // The present mixture becomes the new start, so a change that interrupts another doesn't jump.
  const double now = Time::Now();
  *change = {Now(), atmosphere->light, now, now + std::max(seconds, 0.0f)};
}

}  // namespace engine
