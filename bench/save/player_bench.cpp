// Storing and reading the record of a player with 2,000 items who has played everything, beside MessagePack with the
// same record: at least as fast.
#define MSGPACK_NO_BOOST
#include <benchmark/benchmark.h>

#include <msgpack.hpp>

#include "engine/base/binary.h"
#include "save/equipment_instance_factory.h"
#include "save/player_json.h"
#include "tests/support/filled_record.h"

using namespace game;

// MessagePack learns the records from the same lists of members.
MSGPACK_ADD_ENUM(game::DamageType)
MSGPACK_ADD_ENUM(game::GameDifficulty)
MSGPACK_ADD_ENUM(game::RankType)
MSGPACK_ADD_ENUM(game::Rarity)
MSGPACK_ADD_ENUM(game::RewardType)
MSGPACK_ADD_ENUM(game::StatType)
MSGPACK_ADD_ENUM(game::TutorialState)
MSGPACK_ADD_ENUM(game::TutorialType)

template <class T>
requires(Described<T> || MayBeAbsent<T> || SharedRecord<T>) struct msgpack::adaptor::pack<T> {
  // Writes a record in one of three ways, which convert reads back by the same tests in the same
  // order; a change to one side needs the same change on the other.
  template <class Stream>
  packer<Stream>& operator()(packer<Stream>& out, const T& value) const {
    if constexpr (MayBeAbsent<T>) {
      // Nil stands for an absent value. The cast to Plain picks the packing of the plain type;
      // without it out.pack would come back to this branch for ever.
      if (value.IsAbsent())
        out.pack_nil();
      else
        out.pack(static_cast<const typename T::Plain&>(value));
    } else if constexpr (SharedRecord<T>) {
      if (value)
        out.pack(*value);
      else
        out.pack_nil();
    } else {
      // Member names are left out, so a value is known by its position alone.
      out.pack_array(FieldCount<T>);
      ForEachField(value, [&](std::string_view, const auto& member) { out.pack(member); });
    }
    return out;
  }
};

template <class T>
requires(Described<T> || MayBeAbsent<T> || SharedRecord<T>) struct msgpack::adaptor::convert<T> {
  const msgpack::object& operator()(const msgpack::object& in, T& value) const {
    if constexpr (MayBeAbsent<T>) {
      // Nil leaves the value as it was, so callers hand in a fresh one.
      if (!in.is_nil()) in.convert(value.MakePresent());
    } else if constexpr (SharedRecord<T>) {
      // Nil gives an empty pointer; otherwise a new element is made first, because convert fills
      // an object that already exists.
      value = in.is_nil() ? nullptr : std::make_shared<typename T::element_type>();
      if (value) in.convert(*value);
    } else {
      // Takes the values in the order in which pack wrote them, so both must come from the same
      // list of members.
      const msgpack::object* next = in.via.array.ptr;
      ForEachField(value, [&](std::string_view, auto& member) { (next++)->convert(member); });
    }
    return in;
  }
};

namespace {

// Ids repeat after 300 items: weapons run from 100 to 399 and armors from 1000 to 1299, so item
// 300 has the id of item 0 again.
PlayerData Veteran() {
  auto player = Filler(20).Make<PlayerData>();
  for (int i = 0; i < 1000; ++i) {
    player.OwnedWeapons.push_back(EquipmentInstanceFactory::CreateWeapon(100 + i % 300));
    player.OwnedArmors.push_back(EquipmentInstanceFactory::CreateArmor(1000 + i % 300));
  }
  return player;
}

void Store(benchmark::State& state) {
  const PlayerData player = Veteran();
  for (auto _ : state) benchmark::DoNotOptimize(ToBinary(player));
}
void StoreAsMessagePack(benchmark::State& state) {
  const PlayerData player = Veteran();
  for (auto _ : state) {
    // A new buffer in each round makes its growth part of the cost.
    msgpack::sbuffer bytes;
    msgpack::pack(bytes, player);
    benchmark::DoNotOptimize(bytes.data());
  }
}

void Read(benchmark::State& state) {
  const std::string bytes = ToBinary(Veteran());
  for (auto _ : state) benchmark::DoNotOptimize(FromBinary<PlayerData>(bytes));
  state.counters["bytes"] = static_cast<double>(bytes.size());
}
void ReadAsMessagePack(benchmark::State& state) {
  msgpack::sbuffer bytes;
  msgpack::pack(bytes, Veteran());
  for (auto _ : state) {
    // Unpacking builds a tree of objects first and convert fills the record from it, so both steps
    // are timed. The handle owns that tree and has to outlive the conversion.
    const msgpack::object_handle read = msgpack::unpack(bytes.data(), bytes.size());
    Saved<PlayerData> player = PlayerData{};
    read.get().convert(*player);
    benchmark::DoNotOptimize(player);
  }
  state.counters["bytes"] = static_cast<double>(bytes.size());
}

// What goes to the game server and comes from it.
void StoreAsJson(benchmark::State& state) {
  const PlayerData player = Veteran();
  for (auto _ : state) benchmark::DoNotOptimize(ToJson(player));
}
void ReadAsJson(benchmark::State& state) {
  const std::string text = ToJson(Veteran());
  for (auto _ : state) benchmark::DoNotOptimize(PlayerFromJson(text));
  state.counters["bytes"] = static_cast<double>(text.size());
}

}  // namespace

BENCHMARK(Store);
BENCHMARK(StoreAsMessagePack);
BENCHMARK(Read);
BENCHMARK(ReadAsMessagePack);
BENCHMARK(StoreAsJson);
BENCHMARK(ReadAsJson);
