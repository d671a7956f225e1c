/*
 * Keeps the game's files in one folder of the device. The static methods of Files check the names,
 * then pass them to the current store, which is made at first use unless SetStore gave one;
 * DeviceStore does the work with system calls. Whole files are written under a spare name and then
 * renamed over the old one, so a reader finds either the old bytes or the new. Settle is a
 * separate step against loss of power, which WriteInBackground adds on a worker thread. SetFolder
 * drops the current store, so it has to come before SetStore where both are used.
 */
#include "engine/device/files.h"

#include <SDL2/SDL_filesystem.h>
#include <SDL2/SDL_stdinc.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <filesystem>
#include <stdexcept>
#include <system_error>

#include "engine/base/loop.h"
#include "engine/base/waiting.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

// Reads errno, so nothing may change it between the failed call and this one.
[[noreturn]] void Fail(const char* doing, const std::string& name) {
  throw std::runtime_error(std::string(doing) + " " + name + ": " + std::generic_category().message(errno));
}

// An open file of the system.
class OpenFile {
 public:
  // The mode 0600 counts only when O_CREAT makes a new file: its owner alone may read and write
  // it.
  OpenFile(const std::string& path, int flags) : handle_(::open(path.c_str(), flags | O_CLOEXEC, 0600)) {}
  ~OpenFile() {
    if (handle_ >= 0) ::close(handle_);
  }
  OpenFile(const OpenFile&) = delete;
  bool IsOpen() const { return handle_ >= 0; }
  bool MoveTo(int64_t offset) { return ::lseek(handle_, offset, SEEK_SET) >= 0; }
  // The system may take fewer bytes than offered, or a signal may interrupt it, so this goes on
  // with the rest until none is left.
  bool WriteAll(std::string_view bytes) {
    while (!bytes.empty()) {
      const ssize_t written = ::write(handle_, bytes.data(), bytes.size());
      if (written < 0 && errno == EINTR) continue;
      if (written <= 0) return false;
      bytes.remove_prefix(static_cast<size_t>(written));
    }
    return true;
  }
  bool Read(std::string& bytes, int64_t offset, size_t most) {
    const off_t size = ::lseek(handle_, 0, SEEK_END);
    if (size < 0) return false;
    // An offset behind the end gives nothing rather than a negative length. Of a file of 10 bytes,
    // offset 8 with `most` 5 gives min(2, 5) = 2 bytes.
    bytes.resize(std::min(static_cast<size_t>(std::max<int64_t>(size - offset, 0)), most));
    for (size_t done = 0; done < bytes.size();) {
      const ssize_t got = ::pread(handle_, bytes.data() + done, bytes.size() - done, offset + static_cast<off_t>(done));
      if (got < 0 && errno == EINTR) continue;
      if (got < 0) return false;
      if (got == 0) bytes.resize(done);  // it became shorter meanwhile
      done += static_cast<size_t>(got);
    }
    return true;
  }
  // Gives up the handle first, so that the destructor does not close it a second time.
  bool Close() { return ::close(std::exchange(handle_, -1)) == 0; }
  bool Settle() { return ::fsync(handle_) == 0 || errno == EINVAL || errno == ENOSYS; }  // some file systems cannot

 private:
  int handle_;
};

std::string& GivenFolder() {
  static auto& folder = *new std::string;
  return folder;
}

// SDL hands over memory that has to go back through SDL_free. Without a path, "data" below the
// working directory serves.
std::string SystemFolder() {
  char* path = SDL_GetPrefPath("", "Lumenfell");
  const std::string folder = path ? path : "data";
  SDL_free(path);
  return folder;
}

class DeviceStore : public Files::Store {
 public:
  // The folder is fixed for the life of the store; another one needs a new store, which is why
  // SetFolder drops the current one.
  DeviceStore() : folder_(GivenFolder().empty() ? SystemFolder() : GivenFolder()) { fs::create_directories(folder_); }

  bool Has(const std::string& name) override {
    std::error_code ignored;
    return fs::is_regular_file(PathOf(name), ignored);
  }

  int64_t Size(const std::string& name) override {
    std::error_code absent;
    const auto size = fs::file_size(PathOf(name), absent);
    return absent ? 0 : static_cast<int64_t>(size);
  }

  // Damage may tell of a length for which no phone has the memory: each start would end there.
  std::string Read(const std::string& name) override {
    constexpr int64_t Longest = 64 << 20;  // longer ones, as packs are, are read in pieces
    // Size is 0 for a missing file, so that case passes here and fails in ReadAt, with the
    // system's reason.
    if (Size(name) > Longest) throw std::runtime_error(name + " is too long");
    return ReadAt(name, 0, SIZE_MAX);
  }
  std::string ReadAt(const std::string& name, int64_t offset, size_t most) override {
    OpenFile file(PathOf(name), O_RDONLY);
    std::string bytes;
    if (!file.IsOpen() || !file.Read(bytes, offset, most)) Fail("cannot read", name);
    return bytes;
  }

  void Write(const std::string& name, std::string_view bytes) override {
    MakeFolderOf(name);
    const std::string next = Spare(name);
    OpenFile file(next, O_WRONLY | O_CREAT | O_TRUNC);
    // Close comes before the rename because it, too, may report that bytes were not written. Until
    // the rename, the file under `name` is untouched.
    if (!file.IsOpen() || !file.WriteAll(bytes) || !file.Close()) {
      const int reason = errno;
      ::unlink(next.c_str());
      // unlink may have changed errno, which Fail turns into the message.
      errno = reason;
      Fail("cannot write", name);
    }
    Move(next, PathOf(name), name);
  }

  void WriteAt(const std::string& name, int64_t offset, std::string_view bytes) override {
    MakeFolderOf(name);
    // Without O_TRUNC the bytes outside the written range stay, as a file that grows piece by
    // piece needs.
    OpenFile file(PathOf(name), O_WRONLY | O_CREAT);
    if (!file.IsOpen() || !file.MoveTo(offset) || !file.WriteAll(bytes) || !file.Close()) Fail("cannot write", name);
  }

  // Where no backup can be made, as on a full disk, the older one stays: what is new matters more.
  void Replace(const std::string& next, const std::string& main, const std::string& backup) override {
    // The backup comes first, while `main` still names the old bytes. The rename then puts `next`
    // in its place in one step, so `main` is never missing.
    try {
      if (Has(main)) KeepAs(main, backup);
    } catch (const std::exception&) {
    }
    Rename(next, main);
  }

  void Rename(const std::string& from, const std::string& to) override {
    MakeFolderOf(to);
    Move(PathOf(from), PathOf(to), from);
  }

  // Read limits this to 64 MiB; Write leaves the target as it was when something fails.
  void Copy(const std::string& from, const std::string& to) override { Write(to, Read(from)); }

  void Remove(const std::string& name) override {
    if (::unlink(PathOf(name).c_str()) != 0 && errno != ENOENT) Fail("cannot remove", name);
  }

  std::vector<std::string> List(const std::string& folder) override {
    std::vector<std::string> names;
    const std::string path = folder.empty() ? folder_ : PathOf(folder);
    if (!fs::is_directory(path)) return names;
    // Each name gets its folder in front, so that it fits the other methods: "downloads" gives
    // "downloads/map_2.bin".
    for (const auto& entry : fs::directory_iterator(path))
      if (entry.is_regular_file()) names.push_back((fs::path(folder) / entry.path().filename()).string());
    std::ranges::sort(names);
    return names;
  }

  void Settle(const std::string& name) override {
    // The folder is settled as well, since a new or changed name is kept there and not in the
    // file.
    OpenFile file(PathOf(name), O_RDONLY), folder(fs::path(PathOf(name)).parent_path(), O_RDONLY | O_DIRECTORY);
    if (!file.IsOpen() || !file.Settle()) Fail("cannot settle", name);
    if (folder.IsOpen()) folder.Settle();
  }

 private:
  std::string PathOf(const std::string& name) const { return (fs::path(folder_) / name).string(); }
  // In the same folder as the file, because a rename works only within one file system.
  std::string Spare(const std::string& name) const { return PathOf(name) + "~"; }

  void MakeFolderOf(const std::string& name) {
    if (name.find('/') != std::string::npos) fs::create_directories(fs::path(PathOf(name)).parent_path());
  }

  static void Move(const std::string& from, const std::string& to, const std::string& name) {
    // The second attempt happens only if a folder was in the way and could be moved. Otherwise
    // errno still tells why the first one failed.
    if (::rename(from.c_str(), to.c_str()) != 0 && (!SetFolderAside(to) || ::rename(from.c_str(), to.c_str()) != 0))
      Fail("cannot rename", name);
  }

  // Whoever copies files by hand may leave a folder in the place of one: no save would ever work again.
  static bool SetFolderAside(const std::string& path) {
    const int reason = errno;
    std::error_code ignored;
    // A folder "save" becomes "save.folder", or "save.folder2" and then "save.folder22" where
    // those names are taken.
    std::string aside = path + ".folder";
    while (fs::exists(aside, ignored)) aside += "2";
    const bool isAside = fs::is_directory(path, ignored) && ::rename(path.c_str(), aside.c_str()) == 0;
    errno = reason;
    return isAside;
  }

  // A second name for the same bytes costs nothing; where the file system knows no such thing, they are copied.
  void KeepAs(const std::string& main, const std::string& backup) {
    // link refuses a name that exists, so it makes the spare one, which then replaces the older
    // backup by a rename. A spare left by an earlier run has to go first.
    const std::string spare = Spare(backup);
    MakeFolderOf(backup);
    ::unlink(spare.c_str());
    if (::link(PathOf(main).c_str(), spare.c_str()) != 0) return Copy(main, backup);
    Move(spare, PathOf(backup), backup);
    ::unlink(spare.c_str());  // is left when both names already were the same file
  }

  const std::string folder_;
};

std::shared_ptr<Files::Store>& CurrentStore() {
  static auto& store = *new std::shared_ptr<Files::Store>;
  return store;
}

std::shared_ptr<Files::Store> TheStore() {
  // Made only now, so that SetFolder can still choose the place before the first use.
  if (!CurrentStore()) CurrentStore() = std::make_shared<DeviceStore>();
  return CurrentStore();
}

// Names may come from outside: none leads out of the folder.
std::string Checked(std::string_view name) {
  const fs::path path(name);
  // Compares whole parts of the path: "a..b" is allowed, "maps/../x" is not.
  if (name.empty() || path.is_absolute() || std::ranges::find(path, fs::path("..")) != path.end())
    throw std::runtime_error("\"" + std::string(name) + "\" is no name for a file of the game");
  return std::string(name);
}

std::atomic<int> writesUnderWay = 0;
// Counts by its lifetime, so the number also falls when the write throws.
struct UnderWay {
  UnderWay() { ++writesUnderWay; }
  ~UnderWay() { --writesUnderWay; }
};

}  // namespace

bool Files::Has(std::string_view name) { return TheStore()->Has(Checked(name)); }
std::string Files::Read(std::string_view name) { return TheStore()->Read(Checked(name)); }
std::string Files::ReadAt(std::string_view name, int64_t offset, size_t most) {
  return TheStore()->ReadAt(Checked(name), offset, most);
}
int64_t Files::Size(std::string_view name) { return TheStore()->Size(Checked(name)); }
void Files::Write(std::string_view name, std::string_view bytes) { TheStore()->Write(Checked(name), bytes); }
void Files::WriteAt(std::string_view name, int64_t offset, std::string_view bytes) {
  TheStore()->WriteAt(Checked(name), offset, bytes);
}

Task<> Files::WriteInBackground(std::string name, std::string bytes) {
  const UnderWay underWay;
  // The store is chosen before the worker begins: a SetStore meanwhile does not redirect this
  // write, and the store lives until it is done.
  const auto write = [store = TheStore(), name = Checked(name), bytes = std::move(bytes)] {
    store->Write(name, bytes);
    // Has to follow Write, since it opens the file by the name that the rename has just given it.
    store->Settle(name);
  };
  co_await OnWorker(write);
}

void Files::Replace(std::string_view next, std::string_view main, std::string_view backup) {
  TheStore()->Replace(Checked(next), Checked(main), Checked(backup));
}
void Files::Rename(std::string_view from, std::string_view to) { TheStore()->Rename(Checked(from), Checked(to)); }
void Files::Copy(std::string_view from, std::string_view to) { TheStore()->Copy(Checked(from), Checked(to)); }
void Files::Remove(std::string_view name) { TheStore()->Remove(Checked(name)); }
std::vector<std::string> Files::List(std::string_view folder) {
  return TheStore()->List(folder.empty() ? std::string() : Checked(folder));
}
void Files::Settle(std::string_view name) { TheStore()->Settle(Checked(name)); }

// Also drops a store that SetStore gave; the next use makes a DeviceStore for the new folder.
void Files::SetFolder(std::string folder) { GivenFolder() = std::move(folder), CurrentStore() = nullptr; }
void Files::SetStore(std::shared_ptr<Store> store) { CurrentStore() = std::move(store); }

// Registers the check while the program's statics are set up; the variable exists only to have
// that call made.
static const bool waited = (App::WaitAtEndFor([] { return writesUnderWay > 0; }), true);

}  // namespace engine
