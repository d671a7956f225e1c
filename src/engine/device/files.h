// What the game keeps on this device, in a folder of its own. Names may have sub-folders: "downloads/map_2.bin".
// A failure throws and names the file.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/task.h"

namespace engine {

class Files {
 public:
  static bool Has(std::string_view name);
  static int64_t Size(std::string_view name);  // in bytes; 0 when there is none
  static std::string Read(std::string_view name);
  static std::string ReadAt(std::string_view name, int64_t offset, size_t most);  // less at the end
  // The file has all of it or stays as it was, also when the app is killed meanwhile.
  static void Write(std::string_view name, std::string_view bytes);
  // Puts bytes into a file that grows piece by piece, as downloads do. What came before a failure stays.
  static void WriteAt(std::string_view name, int64_t offset, std::string_view bytes);
  // As Write and Settle, off the main thread. The app's end waits for it, and for what its caller does right after it.
  static Task<> WriteInBackground(std::string name, std::string bytes);

  // `next` becomes `main`, and what `main` was becomes `backup`, if there is room for both. There is a whole `main` at
  // every moment. Without a `main` yet, `next` only takes its name.
  static void Replace(std::string_view next, std::string_view main, std::string_view backup);
  static void Rename(std::string_view from, std::string_view to);  // over what is there
  static void Copy(std::string_view from, std::string_view to);    // over what is there
  static void Remove(std::string_view name);                       // harmless when there is none
  // The files directly in the folder, sorted, with its name.
  static std::vector<std::string> List(std::string_view folder = {});

  // Makes sure that it outlasts a loss of power. Slow: on the main thread only for the last write at pause and quit.
  static void Settle(std::string_view name);

  // Where the device keeps them. Before the first use; otherwise the place that the system gives to an app.
  static void SetFolder(std::string folder);

  struct Store;
  static void SetStore(std::shared_ptr<Store> store);  // none: the device's
};

// Something that keeps files. Called from several threads at once, though never for one name.
struct Files::Store {
  virtual ~Store() = default;
  virtual bool Has(const std::string& name) = 0;
  virtual int64_t Size(const std::string& name) = 0;
  virtual std::string Read(const std::string& name) = 0;
  virtual std::string ReadAt(const std::string& name, int64_t offset, size_t most) = 0;
  virtual void Write(const std::string& name, std::string_view bytes) = 0;
  virtual void WriteAt(const std::string& name, int64_t offset, std::string_view bytes) = 0;
  virtual void Replace(const std::string& next, const std::string& main, const std::string& backup) = 0;
  virtual void Rename(const std::string& from, const std::string& to) = 0;
  virtual void Copy(const std::string& from, const std::string& to) = 0;
  virtual void Remove(const std::string& name) = 0;
  virtual std::vector<std::string> List(const std::string& folder) = 0;
  virtual void Settle(const std::string& name) = 0;
};

}  // namespace engine
