/*
 * Keeps two records on the device, the last list taken from the server and the packs installed
 * from it, and answers from them what a key costs to download. Both sit in one per-run Catalogue
 * that Initialize fills on first use. A newer server list replaces first the file and then the
 * copy in memory, while a downloaded file enters the installed record through Accept, which
 * compares size and checksum. Fetch takes web addresses and plain folders alike, so its callers
 * need not know where the content lies.
 */
#include "start/downloads/content_catalogue.h"

#include <algorithm>
#include <fstream>
#include <map>

#include "config/content_server.h"
#include "config/remote_config_manager.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/base/per_run.h"
#include "engine/base/records.h"
#include "engine/base/sha256.h"
#include "engine/base/waiting.h"
#include "engine/content/scenes.h"
#include "engine/content/templates.h"
#include "engine/device/files.h"

namespace game {
namespace {

constexpr const char *ListFile = "downloads/catalogue.json", *InstalledFile = "downloads/installed.json";
// The list is gathered in memory and may have 1 MiB at most; files are hashed and copied in slices
// of 256 KiB, so a pack of 31457280 bytes takes 120 of them.
constexpr size_t LongestList = 1 << 20, Slice = 1 << 18;
constexpr double Patience = 10;  // seconds

struct ContentList {
  int Version = 0;
  std::vector<ContentPack> Packs;
  DESCRIBE(ContentList, Version, Packs)
};
struct InstalledPack {
  std::string Version, File;
  DESCRIBE(InstalledPack, Version, File)
};
struct Catalogue {
  // Set before the first read, so a missing or damaged file is not tried again at every call.
  bool isRead = false;
  ContentList list;
  std::map<std::string, InstalledPack, std::less<>> installed;
};
PerRun<Catalogue> catalogue;

// Stays below the catalogue's own place.
bool IsPlainPath(std::string_view path) {
  // The search for ".." goes by characters, not by folders, so "a..b.bin" is refused too;
  // "packs/ruined_city.bin" passes.
  return !path.empty() && path.front() != '/' && path.find("..") == path.npos && path.find(':') == path.npos &&
         path.find('\\') == path.npos;
}
bool IsSound(const ContentPack& pack) {
  // A SHA-256 sum has 64 hexadecimal digits. Only their number is tested here; Accept compares the
  // text as it stands, so the list must write the digits just as Sha256Sum does.
  return !pack.Name.empty() && IsPlainPath(pack.File) && pack.Size > 0 && pack.Checksum.size() == 64;
}

// Drops unusable packs one by one, so that a single bad entry does not cost the whole list.
ContentList ReadList(std::string_view text) {
  auto list = FromJson<ContentList>(text);
  std::erase_if(list.Packs, [](const ContentPack& pack) {
    if (IsSound(pack)) return false;
    Log::Warning("[ContentCatalogue] the pack \"{0}\" has no usable file, size or checksum", pack.Name);
    return true;
  });
  return list;
}

// A missing or unreadable file gives an empty value. For the list that means Version 0, so any
// server list from Version 1 on counts as newer.
template <class T>
T ReadOwn(const char* file, T (*read)(std::string_view)) {
  try {
    return Files::Has(file) ? read(Files::Read(file)) : T();
  } catch (const std::exception& error) {
    Log::Warning("[ContentCatalogue] {0} is not readable: {1}", file, error.what());
    return {};
  }
}

std::string ServerAddressOf(std::string_view file) {
  const std::string server = ContentServer::Address();
  return server.empty() ? server
                        : ContentServer::FileAddress(server, RemoteConfigManager::GetCurrentBundleVersion(), file);
}

// Tells two cases apart: no configured server gives an empty optional, which is no error, while a
// failed request throws.
Task<std::optional<ContentList>> AskForList() {
  const std::string address = ServerAddressOf("catalogue.json");
  if (address.empty()) co_return std::nullopt;
  HttpRequest request{.address = address, .timeoutSeconds = Patience};
  // Has to come before the request is moved away; the text is complete once Fetch has ended well.
  const auto text = request.Gather(LongestList);
  const HttpResponse response = co_await ContentCatalogue::Fetch(std::move(request));
  if (!response.ok) throw std::runtime_error(response.error);
  co_return ReadList(*text);
}

// Piece by piece: a pack may be larger than a phone's memory.
std::string ChecksumOf(const std::string& file) {
  Sha256Sum sum;
  int64_t done = 0;
  // An empty piece marks the end. With full slices, a file of 600000 bytes is read at 0, 262144
  // and 524288, and the read at 600000 brings nothing.
  for (std::string piece; !(piece = Files::ReadAt(file, done, Slice)).empty(); done += std::ssize(piece))
    sum.Add(piece);
  return sum.Digits();
}

bool IsOwnContent(std::string_view key) { return Scenes::Exists(key) || Templates::Exists(key); }

}  // namespace

void ContentCatalogue::Initialize() {
  if (!std::exchange(catalogue->isRead, true)) Reload();
}

void ContentCatalogue::Reload() {
  catalogue->list = ReadOwn<ContentList>(ListFile, &ReadList);
  catalogue->installed = ReadOwn<decltype(catalogue->installed)>(
      InstalledFile, [](std::string_view text) { return FromJson<decltype(Catalogue::installed)>(text); });
}

Task<ContentCatalogue::Check> ContentCatalogue::CheckForUpdates() {
  Initialize();
  Check result;
  try {
    const std::optional<ContentList> list = co_await AskForList();
    result.ok = true;
    // Without a server the check still succeeds and simply finds nothing newer.
    result.isNewer = list && list->Version > catalogue->list.Version;
  } catch (const std::exception& error) {
    result.error = error.what();
  }
  co_return result;
}

Task<bool> ContentCatalogue::Update() {
  try {
    std::optional<ContentList> list = co_await AskForList();
    if (!list) co_return false;
    // A list that is not newer is left alone, and the answer is still true. The file is written
    // first, so a failed write leaves the old list in use.
    if (list->Version > catalogue->list.Version) {
      Files::Write(ListFile, ToJson(*list));
      catalogue->list = std::move(*list);
    }
  } catch (const std::exception& error) {
    Log::Warning("[ContentCatalogue] the new catalogue was not taken: {0}", error.what());
    co_return false;
  }
  co_return true;
}

// ---- packs ----

std::vector<std::string> ContentCatalogue::Keys() {
  Initialize();
  std::vector<std::string> result;
  for (const ContentPack& pack : catalogue->list.Packs) result.push_back(pack.Name);
  return result;
}

// The pointer leads into the current list and is void once Update or Reload replaces it; do not
// keep it across a co_await.
const ContentPack* ContentCatalogue::Find(std::string_view key) {
  Initialize();
  const auto found = std::ranges::find(catalogue->list.Packs, key, &ContentPack::Name);
  return found == catalogue->list.Packs.end() ? nullptr : &*found;
}

std::string ContentCatalogue::AddressOf(std::string_view key) {
  const ContentPack* const pack = Find(key);
  return pack ? ServerAddressOf(pack->File) : std::string();
}

std::optional<int64_t> ContentCatalogue::DownloadSize(std::string_view key) {
  const ContentPack* const pack = Find(key);
  if (!pack) return IsOwnContent(key) ? std::optional<int64_t>(0) : std::nullopt;
  const auto installed = catalogue->installed.find(key);
  // Version and size must both match. A file that is too short costs the full pack size again, not
  // the difference.
  const bool isThere = installed != catalogue->installed.end() && installed->second.Version == pack->Version &&
                       Files::Size(installed->second.File) == pack->Size;
  return isThere ? 0 : pack->Size;
}

Task<bool> ContentCatalogue::Accept(std::string key, std::string file) {
  const ContentPack* const known = Find(key);
  if (!known || Files::Size(file) != known->Size) co_return false;
  // A copy, because the list may be replaced while the worker computes the checksum.
  const ContentPack pack = *known;
  const auto sum = [file] { return ChecksumOf(file); };
  const std::string checksum = co_await OnWorker(sum);
  if (checksum != pack.Checksum) co_return false;
  InstalledPack& installed = catalogue->installed[key];
  // A new entry has no file yet, and a pack renewed in place has the same one; neither may be
  // removed here.
  if (!installed.File.empty() && installed.File != file) Files::Remove(installed.File);  // the version before
  installed = {pack.Version, file};
  Files::Write(InstalledFile, ToJson(catalogue->installed));
  co_return true;
}

void ContentCatalogue::ForgetAll() {
  Initialize();
  for (const auto& [key, pack] : catalogue->installed) Files::Remove(pack.File);
  catalogue->installed.clear();
  Files::Remove(InstalledFile);
}

// ---- servers and folders ----

// A slice a picture, as from a good line: a large file must not hold up the game.
static Task<HttpResponse> ReadFromFolder(HttpRequest request) {
  HttpResponse response;
  std::ifstream file(request.address, std::ios::binary | std::ios::ate);
  if (!file) {
    response.error = "there is no such file";
    co_return response;
  }
  int64_t start = 0;
  // From "bytes=262144-" the text after '=' is "262144-", and stoll stops at the dash.
  for (const HttpHeader& header : request.headers)
    if (header.name == "Range") start = std::stoll(header.value.substr(header.value.find('=') + 1));
  // The file was opened at its end, so tellg gives its size; what counts is the rest after the
  // start, or 0 if the start lies beyond it.
  response.length = std::max<int64_t>(static_cast<int64_t>(file.tellg()) - start, 0);
  response.status = start > 0 ? 206 : 200;
  file.seekg(start);
  std::string slice(Slice, '\0');
  // The last read usually falls short and fails, yet gcount still tells how much came. Hence the
  // loop asks for the count and not for the state of the stream.
  while (file.read(slice.data(), static_cast<std::streamsize>(slice.size())), file.gcount() > 0) {
    // A receiver that refuses a piece by throwing ends the transfer with an error in the response,
    // not with an exception.
    try {
      request.onPiece(response, std::string_view(slice).substr(0, static_cast<size_t>(file.gcount())));
    } catch (const std::exception& error) {
      response.error = error.what();
      co_return response;
    }
    co_await NextPicture();
  }
  response.ok = true;
  co_return response;
}

Task<HttpResponse> ContentCatalogue::Fetch(HttpRequest request) {
  if (request.address.find("://") == std::string::npos) return ReadFromFolder(std::move(request));
  return Http::Send(std::move(request));
}

}  // namespace game
