#include "save/save_file.h"

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "engine/base/binary.h"
#include "engine/base/log.h"
#include "engine/device/files.h"
#include "services/platform/cloud_services_manager.h"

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
void SetAside(const std::string& name) try {
  std::string aside = name + ".damaged";
  for (int number = 2; Files::Has(aside); ++number) aside = Format("{0}.damaged{1}", name, number);
  Files::Rename(name, aside);
} catch (const std::exception&) {
  Log::Exception(Format("[LocalDatabaseManager] {0} stays in its place", name));
}

// ---- which copy is whole ----

struct Copy {
  // The best first: its sum is known; it can be read, from its first byte to its last; it can't.
  enum State { Known, Plausible, Damaged };
  std::string name, bytes;
  CheckSum sum;  // 0 once it is taken for damaged
  State state = Damaged;
};

std::vector<Copy> ReadCopies(std::initializer_list<std::string> names) {
  std::vector<Copy> copies;
  for (const std::string& name : names) {
    if (!Files::Has(name)) continue;
    try {
      std::string bytes = ReadChecked(name);
      const CheckSum sum = CheckSumOf(bytes);
      copies.push_back({name, std::move(bytes), sum});
    } catch (const std::exception& error) {
      CloudServicesManager::ReportFailure(
          Format("[LocalDatabaseManager] {0} cannot be read and is set aside: {1}", name, error.what()));
      SetAside(name);
    }
  }
  return copies;
}

CheckSum SumOf(const std::vector<Copy>& copies, const std::string& name) {
  const auto copy = std::ranges::find(copies, name, &Copy::name);
  return copy == copies.end() ? 0 : copy->sum;
}

// An earlier version of the game, which writes no sums, has saved since: what they call the newest is the backup by now.
bool AreOutdated(const CheckSums& sums, CheckSum main, CheckSum backup) {
  return !sums.Know(main) && backup == sums.next && backup != sums.main && backup != sums.backup;
}

// What can do without its last byte has lost its end: something else stands there.
bool IsPlausible(const std::string& bytes, const SaveFile::Decoder& decode) {
  const auto canRead = [&](const std::string& text) {
    try {
      return decode(text), true;
    } catch (const std::exception&) {
      return false;
    }
  };
  return canRead(bytes) && !canRead(bytes.substr(0, bytes.size() - 1));
}

// Where sums are known, a copy without one is damaged, but may still be better than none.
void Judge(Copy& copy, const std::optional<CheckSums>& sums, const SaveFile::Decoder& decode) {
  if (sums && sums->Know(copy.sum))
    copy.state = Copy::Known;
  else if (IsPlausible(copy.bytes, decode))
    copy.state = Copy::Plausible;
  if (copy.state != (sums ? Copy::Known : Copy::Plausible)) copy.sum = 0;
}

// False when it can't be read, and is set aside. Damage can look like a newer version's members, but has no sum.
bool TryRead(const Copy& copy, const SaveFile::Decoder& decode) {
  try {
    decode(copy.bytes);
    return true;
  } catch (const std::exception& error) {
    if (copy.state == Copy::Known && dynamic_cast<const NewerRecordError*>(&error))
      throw NewerRecordError(Format("{0} is of a newer version of the game: {1}", copy.name, error.what()));
    CloudServicesManager::ReportFailure(
        Format("[LocalDatabaseManager] {0} cannot be read and is set aside: {1}", copy.name, error.what()));
  }
  SetAside(copy.name);
  return false;
}

}  // namespace

// ---- loading ----

void SaveFile::Load(const Decoder& decode) {
  std::vector<Copy> copies = ReadCopies({main_, backup_, temporary_});
  std::optional<CheckSums> sums = ReadCheckSums(sumsFile_);
  if (sums && AreOutdated(*sums, SumOf(copies, main_), SumOf(copies, backup_))) sums.reset();
  for (Copy& copy : copies) Judge(copy, sums, decode);
  std::ranges::stable_sort(copies, {}, &Copy::state);

  const auto played = std::ranges::find_if(copies, [&](const Copy& copy) { return TryRead(copy, decode); });
  if (played == copies.end()) return;
  const bool isMain = played->name == main_;
  isNewest_ = isMain && played->sum;
  sums_ = {.main = isMain ? played->sum : 0, .backup = SumOf(copies, backup_)};
  if (!sums) WriteCheckSums(sumsFile_, sums_);
  if (isMain || !Files::Has(main_)) return;
  CloudServicesManager::ReportFailure(Format("[LocalDatabaseManager] {0} is damaged and is set aside", main_));
  SetAside(main_);
}

// ---- saving ----

Task<bool> SaveFile::Save(const void* record, Encoder encode) {
  const int64_t asked = ++now_;
  const AsyncLock::Turn turn = co_await turns_.Take();
  const bool isStored = storedRecord_ == record && stored_ > asked;
  if (isStored || forgotten_ > asked) co_return true;
  const int64_t encoded = ++now_;
  try {
    std::string bytes = encode();
    const CheckSum sum = CheckSumOf(bytes);
    co_await WriteInBackground(std::move(bytes));
    if (stored_ > encoded) {
      Files::Remove(temporary_);  // SaveNow was faster and has newer content
    } else {
      Place(temporary_, sum);
      Stored(record, encoded);
    }
  } catch (const std::exception& error) {
    CloudServicesManager::ReportFailure(Format("[LocalDatabaseManager] {0} is not saved: {1}", main_, error.what()));
  }
  co_return stored_ >= encoded;
}

bool SaveFile::SaveNow(const void* record, const Encoder& encode, Backup backup) {
  try {
    const int64_t encoded = ++now_;
    const std::string bytes = encode();
    const CheckSum sum = CheckSumOf(bytes);
    if (backup == Backup::LeftAlone) {
      Announce(sum);
      Files::Write(main_, bytes);
      sums_.main = sum;
    } else {
      const std::string temporary = turns_.IsTaken() ? temporary_ + "2" : temporary_;
      try {
        Files::Write(temporary, bytes);
      } catch (const std::exception&) {
        if (!GiveUpBackup()) throw;
        Files::Write(temporary, bytes);
      }
      Place(temporary, sum);
    }
    Stored(record, encoded);
    return true;
  } catch (const std::exception&) {
    return false;  // the caller knows, and tries again
  }
}

Task<> SaveFile::WriteInBackground(std::string bytes) {
  try {
    co_await Files::WriteInBackground(temporary_, bytes);
    co_return;
  } catch (const std::exception&) {
    if (!GiveUpBackup()) throw;
  }
  co_await Files::WriteInBackground(temporary_, std::move(bytes));
}

// A full disk has at least the room that it takes. False when there is none, or the file itself isn't whole.
bool SaveFile::GiveUpBackup() {
  if (!sums_.main || !Files::Has(backup_)) return false;
  Files::Remove(backup_);
  sums_.backup = 0;
  return true;
}

// Before it takes its place: whenever the app ends, each whole copy is known.
void SaveFile::Announce(CheckSum next) {
  sums_.next = next;
  WriteCheckSums(sumsFile_, sums_);
}

void SaveFile::Place(const std::string& next, CheckSum sum) {
  Announce(sum);
  const bool isDamaged = !sums_.main && Files::Has(main_);  // and could not be set aside: nothing for the backup
  if (isDamaged) {
    Files::Rename(next, main_);
  } else {
    Files::Replace(next, main_, backup_);
    if (sums_.main) sums_.backup = sums_.main;
  }
  sums_.main = sum;
}

void SaveFile::Stored(const void* record, int64_t when) { storedRecord_ = record, stored_ = when, isSettled_ = false; }

void SaveFile::Settle() {
  if (std::exchange(isSettled_, true) || !Files::Has(main_)) return;
  Files::Settle(main_);
}

}  // namespace game
