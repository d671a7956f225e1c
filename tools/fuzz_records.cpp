// Feeds made-up bytes to everything that reads saves and answers of the game server; tools/fuzz_records runs it.
#include <cstdlib>
#include <fstream>

#include "engine/base/binary.h"
#include "save/player_json.h"
#include "save/records/chest_roll_save_data.h"
#include "save/records/fake_leaderboard_save_data.h"
#include "save/records/map_state_data.h"
#include "save/records/popup_stat_save_data.h"
#include "tests/support/filled_record.h"

using namespace game;

// What was read once is written and read again without a change.
template <class T>
static void ReadFile(std::string_view bytes) {
  const std::string written = ToBinary(FromBinary<T>(bytes));
  if (ToBinary(FromBinary<T>(written)) != written) abort();
}

static void ReadAnswer(std::string_view text) {
  const Saved<PlayerData> player = PlayerFromJson(text);
  if (!player) return;
  const std::string written = ToJson(*player);
  if (ToJson(*PlayerFromJson(written)) != written) abort();
}

// The first byte says who reads the others.
constexpr void (*Readers[])(std::string_view) = {
    ReadAnswer,
    ReadFile<PlayerData>,
    ReadFile<MapStateData>,
    ReadFile<OneTimeEnemySaveData>,
    ReadFile<ChestRollSaveData>,
    ReadFile<PopupStatSaveData>,
    ReadFile<FakeLeaderboardSaveData>,
};

// Good examples to begin with.
extern "C" int LLVMFuzzerInitialize(int*, char***) {
  const std::string examples[] = {
      ToJson(Filler().Make<PlayerData>()),
      ToBinary(Filler().Make<PlayerData>()),
      ToBinary(Filler().Make<MapStateData>()),
      ToBinary(Filler().Make<OneTimeEnemySaveData>()),
      ToBinary(Filler().Make<ChestRollSaveData>()),
      ToBinary(Filler().Make<PopupStatSaveData>()),
      ToBinary(Filler().Make<FakeLeaderboardSaveData>()),
  };
  static_assert(std::size(examples) == std::size(Readers));
  for (size_t i = 0; i < std::size(examples); ++i)
    std::ofstream("found/example_" + std::to_string(i)) << static_cast<char>(i) << examples[i];
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size == 0) return 0;
  const std::string_view input(reinterpret_cast<const char*>(data), size);
  try {
    Readers[data[0] % std::size(Readers)](input.substr(1));
  } catch (const BinaryError&) {
  } catch (const JsonError&) {
  }
  return 0;
}
