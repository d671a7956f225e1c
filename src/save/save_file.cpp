#include "save/save_file.h"

#include <stdexcept>

#include "engine/base/binary.h"
#include "engine/base/log.h"
#include "engine/device/files.h"

namespace game {
namespace {

constexpr size_t LargestFile = 16 << 20;  // hundreds of times what years of play take

std::string ReadChecked(const std::string& name) {
  std::string bytes = Files::Read(name);
  if (bytes.size() > LargestFile) throw std::runtime_error(Format("{0} is too large", name));
  if (bytes.starts_with('\0')) throw std::runtime_error(Format("{0} has no content", name));  // lost with the power
  return bytes;
}

// What was set aside earlier may be worth more: it is kept too.
void SetAside(const std::string& name) {
  std::string aside = name + ".damaged";
  for (int number = 2; Files::Has(aside); ++number) aside = Format("{0}.damaged{1}", name, number);
  Files::Rename(name, aside);
}

}  // namespace

Task<> SaveFile::Save(const void* record, Encoder encode) {
  const int64_t asked = ++now_;
  const AsyncLock::Turn turn = co_await turns_.Take();
  const bool isStored = storedRecord_ == record && stored_ > asked;
  if (isStored || forgotten_ > asked) co_return;
  try {
    const int64_t encoded = ++now_;
    std::string bytes = encode();
    co_await Files::WriteInBackground(temporary_, std::move(bytes));
    if (stored_ > encoded) {
      Files::Remove(temporary_);  // SaveNow was faster and has newer content
    } else {
      Files::Replace(temporary_, main_, backup_);
      Stored(record, encoded);
    }
  } catch (const std::exception&) {
    Log::Exception(Format("[LocalDatabaseManager] {0} is not saved", main_));
  }
}

bool SaveFile::SaveNow(const void* record, const Encoder& encode, Backup backup) {
  try {
    const int64_t encoded = ++now_;
    if (backup == Backup::LeftAlone) {
      Files::Write(main_, encode());
    } else {
      const std::string temporary = turns_.IsTaken() ? temporary_ + "2" : temporary_;
      Files::Write(temporary, encode());
      Files::Replace(temporary, main_, backup_);
    }
    Stored(record, encoded);
    return true;
  } catch (const std::exception&) {
    return false;  // the caller knows, and tries again
  }
}

void SaveFile::Stored(const void* record, int64_t when) { storedRecord_ = record, stored_ = when, isSettled_ = false; }

void SaveFile::Load(const std::function<void(const std::string& bytes)>& decode) const {
  for (const std::string& name : {main_, backup_, temporary_}) {
    if (!Files::Has(name)) continue;
    try {
      return decode(ReadChecked(name));
    } catch (const NewerRecordError& error) {
      throw NewerRecordError(Format("{0} is of a newer version of the game: {1}", name, error.what()));
    } catch (const std::exception&) {
      Log::Exception(Format("[LocalDatabaseManager] {0} cannot be read and is set aside", name));
    }
    try {
      SetAside(name);
    } catch (const std::exception&) {
      Log::Exception(Format("[LocalDatabaseManager] {0} stays in its place", name));
    }
  }
}

void SaveFile::Settle() {
  if (std::exchange(isSettled_, true) || !Files::Has(main_)) return;
  Files::Settle(main_);
}

}  // namespace game
