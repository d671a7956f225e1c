/*
 * Turns layer names into bit numbers and tells which layers meet, from one table that is read from
 * layers.json when something first asks. The lists of the file become 32-bit masks in which bit n
 * stands for layer n, so an answer costs a shift or a plain read. LayerMask::ReadJson looks names
 * up in the same table, so reading a mask may be what loads it.
 */
#include "engine/content/layers.h"

#include <array>
#include <string>

#include "engine/base/per_run.h"
#include "engine/content/files.h"

namespace engine {
namespace {

constexpr int Count = 32;

// {"layers": ["Default", ...], "static": ["Map", ...], "walkable": ["Map"], "apart": [["Scenery", "Scenery"], ...]}:
// all meet but those set apart.
struct Table {
  std::array<std::string, Count> names;
  std::array<uint32_t, Count> meets;
  uint32_t still = 0, walkable = 0;

  Table() {
    meets.fill(~0u);
    const JsonDocument document = ContentFiles::ReadJson("layers.json");
    int next = 0;
    // The names come first, since Find needs them for all the lists below; a 33rd name makes at()
    // throw.
    for (const JsonValue name : document.Root()["layers"].Items())
      names.at(static_cast<size_t>(next++)) = name.AsText();
    for (const JsonValue name : document.Root()["static"].Items()) still |= 1u << Find(name.AsText());
    for (const JsonValue name : document.Root()["walkable"].Items()) walkable |= 1u << Find(name.AsText());
    for (const JsonValue pair : document.Root()["apart"].Items()) {
      std::array<int, 2> numbers{};
      size_t side = 0;
      for (const JsonValue name : pair.Items()) numbers.at(side++) = Find(name.AsText());
      // Both rows change, so that Meet(a, b) equals Meet(b, a): for layers 3 and 5, row 3 loses
      // bit 5 and row 5 loses bit 3.
      meets[static_cast<size_t>(numbers[0])] &= ~(1u << numbers[1]);
      meets[static_cast<size_t>(numbers[1])] &= ~(1u << numbers[0]);
    }
  }

  // Unused places hold empty names, so an empty name must not match one of them.
  int Find(std::string_view name) const {
    for (int i = 0; i < Count; ++i)
      if (!name.empty() && names[static_cast<size_t>(i)] == name) return i;
    throw JsonError(": there is no layer \"" + std::string(name) + "\"");
  }
};

struct LoadedTable {
  std::optional<Table> table;
};
PerRun<LoadedTable> loaded;
// When reading throws, the optional stays empty and the next call reads the file again.
const Table& Layout() { return loaded->table ? *loaded->table : loaded->table.emplace(); }

}  // namespace

int Layers::Number(std::string_view name) { return Layout().Find(name); }
std::string_view Layers::Name(int number) { return Layout().names.at(static_cast<size_t>(number)); }
// Neither number is checked; both must be from 0 to 31.
bool Layers::Meet(int a, int b) { return Layout().meets[static_cast<size_t>(a)] >> b & 1; }
uint32_t Layers::MetBy(int layer) { return Layout().meets[static_cast<size_t>(layer)]; }
LayerMask Layers::Static() { return {Layout().still}; }
LayerMask Layers::Walkable() { return {Layout().walkable}; }

void LayerMask::ReadJson(const JsonValue& value, JsonReading&) {
  // Names add to the bits one by one, so what was set before has to go first. Layers 0 and 3 give
  // 1 | 8 = 9.
  bits = 0;
  if (value.IsNumber())
    bits = static_cast<uint32_t>(value.AsInt64());
  else if (value.IsText() && value.AsText() == "Everything")
    bits = ~0u;
  else
    for (const JsonValue name : value.Items()) bits |= 1u << Layers::Number(name.AsText());
}

}  // namespace engine
