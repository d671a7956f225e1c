// Described types to and from JSON. What a document leaves out keeps the value that it has.
//
// Known kinds: flags, numbers, enumerations (by number or name), texts, lists, maps, std::optional,
// std::shared_ptr and the Saved kinds of these, described types, references, and types that bring their own ReadJson
// and WriteJson members. A member whose type says `static constexpr bool OutsideJson = true` is neither read nor
// written. Where JSON has other names or another order than the list of members, the record says so:
//   template <class Self = Account>      // only who reads or writes it pays for the list
//   static constexpr auto JsonFields() { return Renamed(Self::Fields(), {{"GoogleId", "googleId"}}); }
#pragma once
#include <array>
#include <charconv>
#include <concepts>
#include <cstdint>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "engine/base/describe.h"
#include "engine/base/json.h"
#include "engine/base/json_write.h"
#include "engine/base/math.h"
#include "engine/base/reference.h"
#include "engine/base/saved.h"

namespace engine {

class Links;

// How a document is to be read. Where null keeps a value, a null in a list of records is left out.
struct JsonReading {
  enum class Unknown { Skipped, Refused };
  // Empties: texts, lists, maps and records; elsewhere null is refused.
  enum class Null { KeepsValue, Empties, Refused };

  Unknown unknownMembers = Unknown::Skipped;
  Null null = Null::KeepsValue;
  bool ignoreCase = false;  // of member names
  bool shortForms = false;  // records, such as vectors, as lists; colours as "#rrggbb"
  // Bytes that all lists together may take. A text from outside could name millions of empty records.
  size_t roomForLists = std::numeric_limits<size_t>::max();
  Links* links = nullptr;  // finds what references name
};

template <class T>
void ReadJson(const JsonValue& value, T& out, JsonReading& how);
template <class T>
void WriteJson(std::string& out, const T& value);

// A new value. Throws JsonError, which names the record and the place in it.
template <class T>
T FromJson(std::string_view text, JsonReading how = {});
template <class T>
std::string ToJson(const T& value) {
  std::string out;
  WriteJson(out, value);
  return out;
}

// ---- implementation ----

namespace detail {

template <class T, template <class...> class Template>
constexpr bool IsKind = false;
template <template <class...> class Template, class... A>
constexpr bool IsKind<Template<A...>, Template> = true;
template <class T>
constexpr bool IsArray = false;
template <class T, size_t N>
constexpr bool IsArray<std::array<T, N>> = true;

template <class T>
concept ReadsItself = requires(T& t, const JsonValue& v, JsonReading& how) {
  t.ReadJson(v, how);
};
template <class T>
concept WritesItself = requires(const T& t, std::string& out) {
  t.WriteJson(out);
};
template <class T>
concept StaysOutsideJson = requires {
  requires T::OutsideJson;
};
template <class T>
constexpr auto JsonFieldsOf = [] {
  if constexpr (requires { T::JsonFields(); })
    return T::JsonFields();
  else
    return T::Fields();
}();
template <class T>
constexpr std::string_view RecordName() {
  if constexpr (SharedRecord<T>)
    return RecordName<typename T::element_type>();
  else if constexpr (Described<T>)
    return T::DescribedName();
  else
    return {};
}

bool ReadColor(const JsonValue& value, Color& out);  // false when it is no "#rrggbb" or "#rrggbbaa"
template <class K>
K ReadKey(std::string_view text) {
  if constexpr (std::is_same_v<K, std::string>) {
    return K(text);
  } else {
    std::conditional_t<std::is_enum_v<K>, int32_t, K> number;
    const char* const end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, number);
    if (error != std::errc() || rest != end)
      throw JsonError(": the key \"" + std::string(text) + "\" is no whole number");
    return static_cast<K>(number);
  }
}

// Records are read by one function for all: what differs is this table.
struct MemberReader {
  std::string_view name;
  void (*read)(const JsonValue&, void* record, JsonReading&);
};
void ReadMembers(const JsonValue& value, void* record, std::span<const MemberReader> members, JsonReading& how);

template <class T>
constexpr auto JsonFieldsRead = WithFormerFields<T>(JsonFieldsOf<T>);

template <class T, size_t I>
void ReadMember([[maybe_unused]] const JsonValue& value, void* record, [[maybe_unused]] JsonReading& how) {
  [[maybe_unused]] auto&& member = MemberOf(*static_cast<T*>(record), ItemOf<I>(JsonFieldsRead<T>));
  if constexpr (!StaysOutsideJson<std::remove_cvref_t<decltype(member)>>) ReadJson(value, member, how);
}
template <class T, size_t... I>
constexpr auto MemberReaders(std::index_sequence<I...>) {
  return std::array<MemberReader, sizeof...(I)>{MemberReader{ItemOf<I>(JsonFieldsRead<T>).name, &ReadMember<T, I>}...};
}
template <class T>
void ReadRecord(const JsonValue& value, T& out, JsonReading& how) {
  static constexpr auto Readers = MemberReaders<T>(std::make_index_sequence<JsonFieldsRead<T>.Size>());
  ReadMembers(value, &out, Readers, how);
}

// Kept out of line: a mistake is rare, and its text takes room.
[[noreturn]] void RefuseNumber(int64_t outOfRange);
[[noreturn]] void RefuseName(std::string_view unknown);
[[noreturn]] void RefuseLongList();
void TakeRoom(size_t bytes, JsonReading& how);
[[noreturn]] void RethrowInside(const JsonError& error, size_t index);

template <class List>
void ReadList(const JsonValue& value, List& out, JsonReading& how) {
  size_t index = 0;
  if constexpr (!IsArray<List>) {
    const size_t count = value.IsList() ? value.Size() : 0;
    TakeRoom(count * sizeof(typename List::value_type), how);
    out.clear(), out.reserve(count);
  }
  for (const JsonValue item : value.Items()) {
    if constexpr (Described<typename List::value_type>)
      if (item.IsNull() && how.null == JsonReading::Null::KeepsValue) continue;
    try {
      if constexpr (IsArray<List>) {
        if (index == out.size()) RefuseLongList();
        ReadJson(item, out[index], how);
      } else if constexpr (std::is_same_v<typename List::value_type, bool>) {
        bool flag = false;
        ReadJson(item, flag, how), out.push_back(flag);
      } else {
        ReadJson(item, out.emplace_back(), how);
      }
    } catch (const JsonError& error) {
      RethrowInside(error, index);
    }
    ++index;
  }
}

template <class T>
void ReadReference(const JsonValue& value, Ref<T>& out, JsonReading& how);  // in links.h

}  // namespace detail

template <class T>
void ReadJson(const JsonValue& value, T& out, JsonReading& how) {
  using namespace detail;
  if (value.IsNull() && how.null != JsonReading::Null::Refused) {
    constexpr bool canBeEmpty = IsKind<T, std::optional> || SharedRecord<T> || IsKind<T, std::vector> || AnyMap<T> ||
                                std::is_same_v<T, std::string> || MayBeAbsent<T> || IsKind<T, Ref>;
    if (how.null == JsonReading::Null::KeepsValue) return;
    if constexpr (canBeEmpty) {
      out = T{};
      return;
    }
  }
  if constexpr (ReadsItself<T>)
    out.ReadJson(value, how);
  else if constexpr (MayBeAbsent<T>)
    ReadJson(value, out.MakePresent(), how);
  else if constexpr (std::is_same_v<T, bool>)
    out = value.AsBool();
  else if constexpr (std::is_same_v<T, int64_t>)
    out = value.AsInt64();
  else if constexpr (std::is_integral_v<T>) {
    const int64_t whole = value.AsInt64();
    if (!std::in_range<T>(whole)) RefuseNumber(whole);
    out = static_cast<T>(whole);
  } else if constexpr (std::is_floating_point_v<T>) {
    const double real = value.AsDouble();
    if (std::abs(real) > std::numeric_limits<T>::max()) throw JsonError(": the number is out of range");
    out = static_cast<T>(real);
  } else if constexpr (std::is_enum_v<T>) {
    if constexpr (DescribedEnum<T>) {
      if (value.IsText()) {
        static constexpr auto Names = EnumNames(T{});
        const std::string_view wanted = value.AsText();
        for (const auto& [name, known] : Names)
          if (name == wanted) return void(out = known);
        RefuseName(wanted);
      }
    }
    out = static_cast<T>(value.AsInt32());
  } else if constexpr (std::is_same_v<T, std::string>)
    out = value.AsText();
  else if constexpr (IsKind<T, std::optional>)
    ReadJson(value, out ? *out : out.emplace(), how);
  else if constexpr (SharedRecord<T>) {
    if (!out) out = std::make_shared<typename T::element_type>();
    ReadJson(value, *out, how);
  } else if constexpr (IsKind<T, Ref>)
    ReadReference(value, out, how);
  else if constexpr (IsKind<T, std::vector> || IsArray<T>)
    ReadList(value, out, how);
  else if constexpr (AnyMap<T>) {
    out.clear();
    for (const auto& [name, member] : value.AllMembers()) {
      try {
        ReadJson(member, out[ReadKey<typename T::key_type>(name)], how);
      } catch (const JsonError& error) {
        throw error.Inside(name);
      }
    }
  } else {
    if constexpr (std::is_same_v<T, Color>)
      if (how.shortForms && ReadColor(value, out)) return;
    static_assert(Described<T>, "this type cannot be read from JSON: DESCRIBE it");
    ReadRecord(value, out, how);
  }
}

template <class T>
void WriteJson(std::string& out, const T& value) {
  using namespace detail;
  if constexpr (WritesItself<T>)
    value.WriteJson(out);
  else if constexpr (MayBeAbsent<T>) {
    if (value.IsAbsent())
      out += "null";
    else
      WriteJson(out, static_cast<const typename T::Plain&>(value));
  } else if constexpr (std::is_same_v<T, bool>)
    out += value ? "true" : "false";
  else if constexpr (std::is_enum_v<T>)
    out += std::to_string(static_cast<int64_t>(value));
  else if constexpr (std::is_integral_v<T>)
    out += std::to_string(value);
  else if constexpr (std::is_floating_point_v<T>)
    WriteJsonNumber(out, value);
  else if constexpr (std::is_convertible_v<const T&, std::string_view>)
    WriteJsonText(out, value);
  else if constexpr (IsKind<T, std::optional> || SharedRecord<T>) {
    if (value)
      WriteJson(out, *value);
    else
      out += "null";
  } else if constexpr (IsKind<T, std::vector> || IsArray<T>) {
    out += '[';
    bool first = true;
    for (const auto& item : value) {
      if (!std::exchange(first, false)) out += ',';
      WriteJson<std::remove_cvref_t<decltype(item)>>(out, item);
    }
    out += ']';
  } else if constexpr (AnyMap<T>) {
    out += '{';
    bool first = true;
    for (const auto& [key, member] : value) {
      if (!std::exchange(first, false)) out += ',';
      if constexpr (std::is_convertible_v<decltype(key), std::string_view>)
        WriteJsonText(out, key);
      else
        out.append(1, '"').append(std::to_string(static_cast<int64_t>(key))).append(1, '"');
      out += ':';
      WriteJson(out, member);
    }
    out += '}';
  } else {
    static_assert(Described<T>, "this type cannot be written as JSON: DESCRIBE it");
    out += '{';
    bool first = true;
    const auto write = [&](const auto& field) {
      auto&& member = MemberOf(value, field);
      if constexpr (!StaysOutsideJson<std::remove_cvref_t<decltype(member)>>) {
        if (!std::exchange(first, false)) out += ',';
        out.append(1, '"').append(field.name).append("\":");
        WriteJson(out, member);
      }
    };
    JsonFieldsOf<T>.Apply([&](const auto&... field) { (write(field), ...); });
    out += '}';
  }
}

template <class T>
T FromJson(std::string_view text, JsonReading how) {
  try {
    const JsonDocument document = JsonDocument::Parse(text);
    T result{};
    ReadJson(document.Root(), result, how);
    return result;
  } catch (const JsonError& error) {
    throw error.Inside(detail::RecordName<T>());
  }
}

}  // namespace engine
