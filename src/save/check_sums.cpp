#include "save/check_sums.h"

#include <cstring>
#include <exception>

#include "engine/device/files.h"
#include "engine/device/gzip.h"

namespace game {
namespace {

// Later versions of the game must find what earlier ones wrote, and the other way round: this never changes.
struct Stored {
  CheckSums sums;
  CheckSum own;
};
template <class T>
std::string_view BytesOf(const T& value) {
  return {reinterpret_cast<const char*>(&value), sizeof value};
}

}  // namespace

CheckSum CheckSumOf(std::string_view bytes) { return uint64_t{bytes.size()} << 32 | engine::Crc32(bytes); }

static void Remove(const std::string& file) try {
  engine::Files::Remove(file);
} catch (const std::exception&) {
  // then nothing else can be written either
}

// In place: to put a new file there would take half as long as the save itself. After a loss of power they may lack the
// latest versions, which are then judged as if there were no sums.
void WriteCheckSums(const std::string& file, const CheckSums& sums) try {
  const Stored stored{sums, CheckSumOf(BytesOf(sums))};
  engine::Files::WriteAt(file, 0, BytesOf(stored));
} catch (const std::exception&) {
  Remove(file);  // none are better than outdated ones
}

std::optional<CheckSums> ReadCheckSums(const std::string& file) try {
  Stored stored;
  const std::string bytes = engine::Files::ReadAt(file, 0, sizeof stored);
  if (bytes.size() < sizeof stored) return std::nullopt;
  std::memcpy(&stored, bytes.data(), sizeof stored);
  return stored.own == CheckSumOf(BytesOf(stored.sums)) ? std::optional(stored.sums) : std::nullopt;
} catch (const std::exception&) {
  return std::nullopt;
}

}  // namespace game
