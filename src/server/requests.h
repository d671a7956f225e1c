// How a request to the game's server looks, and how its answer is read. For this folder.
#pragma once
#include <string>
#include <string_view>

#include "core/prelude.h"
#include "engine/base/records.h"
#include "engine/device/http.h"

namespace game {

struct PlayerData;

// Ends with a slash; empty when the game has no server.
std::string ServerAddress();
inline bool HasServer() { return !ServerAddress().empty(); }

enum class Wanted { Anything, Json };
HttpRequest CompactPost(std::string_view path, std::string body, const std::string& deviceId,
                        Wanted wanted = Wanted::Anything);
HttpRequest JsonPost(std::string_view path, std::string body);
HttpRequest Query(std::string_view path);

// What the server says, where an answer without a word is none. Absent, too, for the JSON text null.
// Throws JsonError when it is no such record.
template <class T>
Saved<T> ReadAnswer(std::string_view text, JsonReading::Null null = JsonReading::Null::Empties) {
  static_assert(!std::is_same_v<T, PlayerData>, "PlayerFromJson reads players");
  constexpr size_t RoomForLists = 4 << 20;  // of boards, which have a hundred places
  constexpr size_t LongestText = 16 << 20;  // reading takes many times that much memory
  if (text.empty()) return {};
  if (text.size() > LongestText) throw JsonError("the answer is too long");
  return FromJson<Saved<T>>(text, {.null = null, .ignoreCase = true, .roomForLists = RoomForLists});
}

// The same; absent also for what is no such record.
template <class T>
Saved<T> TryRead(std::string_view text, JsonReading::Null null = JsonReading::Null::Empties) {
  try {
    return ReadAnswer<T>(text, null);
  } catch (const JsonError&) {
    return {};
  }
}

}  // namespace game
