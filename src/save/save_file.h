// A file that must never be lost: its last version stays beside it as a backup, and at every moment one of them is
// whole. "NAME.sums" tells which. On a full disk the backup makes room. Main thread only; the slow writing happens
// elsewhere.
#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "core/prelude.h"
#include "engine/base/task.h"
#include "engine/base/waiting.h"
#include "save/check_sums.h"

namespace game {

class SaveFile {
 public:
  using Encoder = std::function<std::string()>;  // the record's bytes as it is now
  using Decoder = std::function<void(const std::string& bytes)>;

  SaveFile(std::string main, std::string temporary, std::string backup)
      : main_(std::move(main)),
        temporary_(std::move(temporary)),
        backup_(std::move(backup)),
        sumsFile_(main_ + ".sums") {}

  // Comes before the first save. Hands over the newest whole copy: the file, or else the backup, or else a temporary
  // file that never got its place; without one, what can still be read. `decode` is tried with several, throws at what
  // it can't read, and the last one that it took counts. A damaged file is reported and set aside under another name.
  // Throws NewerRecordError when a later version of the game wrote it: the file stays, and nobody may play over it.
  void Load(const Decoder& decode);
  bool IsNewest() const { return isNewest_; }  // false: what was saved after the loaded one is damaged

  // One after the other, each with the record as it is when its turn comes. One that would store nothing newer is
  // skipped. A failure is reported and leaves the file as it was. False when the record is still to be saved.
  Task<bool> Save(const void* record, Encoder encode);

  // At once, also while a save is under way, which then can't bring back what it holds. False when it failed.
  enum class Backup { Renewed, LeftAlone };
  bool SaveNow(const void* record, const Encoder& encode, Backup backup = Backup::Renewed);

  // Whoever erases files takes the turn first. Saves that were asked for before are forgotten.
  AsyncLock::Taking TakeTurn() { return turns_.Take(); }
  void Forget() { forgotten_ = ++now_; }

  void Settle();  // makes what was written last outlast a loss of power

 private:
  Task<> WriteInBackground(std::string bytes);  // to the temporary file
  bool GiveUpBackup();
  void Announce(CheckSum next);
  void Place(const std::string& next, CheckSum sum);
  void Stored(const void* record, int64_t when);

  const std::string main_, temporary_, backup_, sumsFile_;
  CheckSums sums_;  // of what lies there whole
  bool isNewest_ = true;
  AsyncLock turns_;
  int64_t now_ = 0;  // numbers all that happens here, so that later things are known by their number
  int64_t forgotten_ = 0;
  const void* storedRecord_ = nullptr;
  int64_t stored_ = 0;  // when what the file holds was encoded
  bool isSettled_ = true;
};

}  // namespace game
