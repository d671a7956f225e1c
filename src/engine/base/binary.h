// Records in a compact binary form, for files and requests. It follows from the same list of members as JSON.
//
//   record              one byte: how many members follow, 255 when it is absent; then the members in their order
//   number, enumeration little-endian; a flag is one byte; nothing is aligned
//   text                int32: 0 when empty, -1 when absent, else ~(bytes); int32: its length in UTF-16;
//                       then its bytes in UTF-8
//   list, map           int32: how many, -1 when absent; then the elements, or each key followed by its value.
//                       Pairs of numbers lie as in a C struct: map<int32, int64> takes 16 bytes an entry
//
// There are no names, so a record may only grow at its end. An older, shorter one reads with zero or absent values for
// what it lacks, whatever the constructor gives; a longer one is refused.
#pragma once
#include <bit>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>

#include "engine/base/describe.h"
#include "engine/base/saved.h"

namespace engine {

class BinaryError : public std::runtime_error {
 public:
  using runtime_error::runtime_error;
};
// A later version of the game wrote it: a record has more members than this version knows.
class NewerRecordError : public BinaryError {
 public:
  using BinaryError::BinaryError;
};

// Of a record, or of a Saved<> one that may be absent.
template <class T>
std::string ToBinary(const T& record);

// A new record, or an absent one. Bytes behind it are ignored. Throws BinaryError, which names the record; it is a
// NewerRecordError only when all members that this version knows can be read.
template <Described T>
Saved<T> FromBinary(std::string_view bytes);

// A value that others hold inside themselves, such as a pair of numbers, may say that it is written without a member
// count:
//   static constexpr bool IsPlainValue = true;
template <class T>
concept PlainValue = Described<T> && requires {
  requires std::remove_cvref_t<T>::IsPlainValue;
};

// ---- implementation ----

namespace detail {

static_assert(std::endian::native == std::endian::little);

template <class T>
concept Number = std::is_arithmetic_v<T> || std::is_enum_v<T>;
template <class T>
concept AnyText = std::derived_from<T, std::string>;
template <class T>
concept Optional = std::same_as<T, std::optional<typename T::value_type>>;
template <class T>
concept AnyList = !AnyText<T> && !AnyMap<T> && requires(T list) {
  list.emplace_back();
};

constexpr uint8_t AbsentMark = 0xFF;
// Of a record, else of a list or a map.
template <class T>
using AbsentMarkOf = std::conditional_t<Described<T>, uint8_t, int32_t>;
constexpr size_t MostMembers = 249;

// Two numbers of a map, each aligned to its own size.
template <Number Key, Number Value>
struct NumberEntry {
  alignas(sizeof(Key)) Key key;
  alignas(sizeof(Value)) Value value;
};

class BinaryWriter {
 public:
  template <Number T>
  void Put(T value) {
    std::memcpy(Make(sizeof value), &value, sizeof value);
  }
  void PutBytes(const void* bytes, size_t size) {
    if (size) std::memcpy(Make(size), bytes, size);
  }
  void PutCount(size_t count) { Put(CheckedCount(count)); }
  void PutText(std::string_view text);
  std::string Finish() {
    bytes_.resize(used_);
    return std::move(bytes_);
  }

 private:
  char* Make(size_t size) {
    if (bytes_.size() - used_ < size) [[unlikely]]
      Grow(size);
    return bytes_.data() + std::exchange(used_, used_ + size);
  }
  void Grow(size_t size);
  static int32_t CheckedCount(size_t count);

  std::string bytes_;
  size_t used_ = 0;
};

class BinaryReader {
 public:
  explicit BinaryReader(std::string_view bytes) : at_(bytes.data()), end_(at_ + bytes.size()) {}
  template <Number T>
  T Take() {
    if constexpr (std::is_same_v<T, bool>) return *TakeBytes(1) != 0;
    T value;
    std::memcpy(&value, TakeBytes(sizeof value), sizeof value);
    return value;
  }
  const char* TakeBytes(size_t size) {
    if (static_cast<size_t>(end_ - at_) < size) [[unlikely]]
      RefuseShort();
    return std::exchange(at_, at_ + size);
  }
  // Of a list or map whose elements take at least `least` bytes each; -1 when it is absent.
  int32_t TakeCount(size_t least) {
    const int32_t count = Take<int32_t>();
    if (count < -1 || (count > 0 && static_cast<size_t>(count) > static_cast<size_t>(end_ - at_) / least)) [[unlikely]]
      RefuseCount(count);
    return count;
  }
  bool TakeText(std::string& out);  // false when it is absent
  template <Number T>
  bool TakeAbsence() {  // only if it is there
    const char* const before = at_;
    if (Take<T>() == static_cast<T>(-1)) return true;
    return at_ = before, false;
  }

 private:
  [[noreturn]] static void RefuseShort();
  [[noreturn]] void RefuseCount(int32_t count) const;

  const char* at_;
  const char* end_;
};

[[noreturn]] void RefuseMembers(std::string_view record, size_t known, size_t found);
[[noreturn]] void RefuseInside(std::string_view record, const BinaryError& error);

template <class T>
constexpr size_t LeastSize() {
  if constexpr (Number<T>)
    return sizeof(T);
  else
    return SharedRecord<T> || Described<T> ? 1 : sizeof(int32_t);
}

template <class Key, class Value>
void WriteEntry(BinaryWriter& out, const Key& key, const Value& value) {
  if constexpr (Number<Key> && Number<Value>) {
    using Entry = NumberEntry<Key, Value>;
    char entry[sizeof(Entry)] = {};
    std::memcpy(entry + offsetof(Entry, key), &key, sizeof key);
    std::memcpy(entry + offsetof(Entry, value), &value, sizeof value);
    out.PutBytes(entry, sizeof entry);
  } else {
    Write(out, key), Write(out, value);
  }
}

template <class T>
void Write(BinaryWriter& out, const T& value) {
  if constexpr (MayBeAbsent<T>) {
    if (value.IsAbsent()) return out.Put(int32_t{-1});
  }
  if constexpr (Number<T>) {
    out.Put(value);
  } else if constexpr (AnyText<T>) {
    out.PutText(value);
  } else if constexpr (Optional<T>) {
    if (value)
      Write(out, *value);
    else
      out.Put(static_cast<AbsentMarkOf<typename T::value_type>>(-1));
  } else if constexpr (SharedRecord<T>) {
    if (value)
      Write(out, *value);
    else
      out.Put(AbsentMark);
  } else if constexpr (AnyMap<T>) {
    out.PutCount(value.size());
    for (const auto& [key, item] : value) WriteEntry(out, key, item);
  } else if constexpr (AnyList<T>) {
    out.PutCount(value.size());
    if constexpr (Number<typename T::value_type>)
      out.PutBytes(value.data(), value.size() * sizeof(typename T::value_type));
    else
      for (const auto& item : value) Write(out, item);
  } else {
    static_assert(Described<T>, "this type has no binary form: DESCRIBE it");
    static_assert(FieldCount<T> <= MostMembers, "a record has at most 249 members");
    if constexpr (!PlainValue<T>) out.Put(static_cast<uint8_t>(FieldCount<T>));
    ForEachField(value, [&](std::string_view, const auto& member) { Write(out, member); });
  }
}

template <class T>
void MakeZero(T& value) {
  if constexpr (Described<T>)
    ForEachField(value, [](std::string_view, auto& member) { MakeZero(member); });
  else
    value = T();
}

// The first `count` members from the bytes, the others zero.
template <Described T>
void ReadMembers(BinaryReader& in, T& out, size_t count) {
  constexpr auto fields = WithFormerFields<T>(T::Fields());
  if (count > MostMembers) RefuseMembers(T::DescribedName(), fields.Size, count);
  try {
    size_t next = 0;
    ForEachField(out, fields, [&](std::string_view, auto& member) {
      if (next++ < count)
        Read(in, member);
      else
        MakeZero(member);
    });
  } catch (const BinaryError& error) {
    RefuseInside(T::DescribedName(), error);
  }
  if (count > fields.Size) RefuseMembers(T::DescribedName(), fields.Size, count);
}

template <AnyList T>
void ReadItems(BinaryReader& in, T& out) {
  using Item = typename T::value_type;
  const int32_t count = in.TakeCount(LeastSize<Item>());
  if (count < 0) return;
  if constexpr (MayBeAbsent<T>) out.MakePresent();
  if constexpr (Number<Item>) {
    out.resize(static_cast<size_t>(count));
    if (count) std::memcpy(out.data(), in.TakeBytes(out.size() * sizeof(Item)), out.size() * sizeof(Item));
  } else {
    out.reserve(static_cast<size_t>(count));
    for (int32_t i = 0; i < count; ++i) Read(in, out.emplace_back());
  }
}

template <class Key, class Value>
void ReadEntry(BinaryReader& in, Key& key, Value& value) {
  if constexpr (Number<Key> && Number<Value>) {
    using Entry = NumberEntry<Key, Value>;
    const char* const entry = in.TakeBytes(sizeof(Entry));
    std::memcpy(&key, entry + offsetof(Entry, key), sizeof key);
    std::memcpy(&value, entry + offsetof(Entry, value), sizeof value);
  } else {
    if constexpr (!AnyText<Key>)
      Read(in, key);
    else if (!in.TakeText(key))
      throw BinaryError("a map has an absent key");
    Read(in, value);
  }
}

template <AnyMap T>
void ReadEntries(BinaryReader& in, T& out) {
  const int32_t count = in.TakeCount(LeastSize<typename T::key_type>() + LeastSize<typename T::mapped_type>());
  if (count < 0) return;
  if constexpr (MayBeAbsent<T>) out.MakePresent();
  for (int32_t i = 0; i < count; ++i) {
    typename T::key_type key{};
    typename T::mapped_type value{};
    ReadEntry(in, key, value);
    out.emplace_hint(out.end(), std::move(key), std::move(value));
    if (out.size() != static_cast<size_t>(i) + 1) throw BinaryError("a map has the same key twice");
  }
}

template <class T>
void Read(BinaryReader& in, T& out) {
  if constexpr (Number<T>) {
    out = in.Take<T>();
  } else if constexpr (AnyText<T>) {
    const bool isPresent = in.TakeText(out = T());
    if constexpr (MayBeAbsent<T>)
      if (isPresent) out.MakePresent();
  } else if constexpr (Optional<T>) {
    out.reset();
    if (!in.TakeAbsence<AbsentMarkOf<typename T::value_type>>()) Read(in, out.emplace());
  } else if constexpr (SharedRecord<T>) {
    const uint8_t count = in.Take<uint8_t>();
    out = count == AbsentMark ? nullptr : std::make_shared<typename T::element_type>();
    if (out) ReadMembers(in, *out, count);
  } else if constexpr (AnyMap<T>) {
    ReadEntries(in, out = T());
  } else if constexpr (AnyList<T>) {
    ReadItems(in, out = T());
  } else {
    ReadMembers(in, out, PlainValue<T> ? FieldCount<T> : in.Take<uint8_t>());
  }
}

}  // namespace detail

template <class T>
std::string ToBinary(const T& record) {
  detail::BinaryWriter out;
  detail::Write(out, record);
  return out.Finish();
}

template <Described T>
Saved<T> FromBinary(std::string_view bytes) {
  if (bytes.empty()) detail::RefuseInside(T::DescribedName(), BinaryError("there is no data"));
  detail::BinaryReader in(bytes);
  Saved<T> record;
  detail::Read(in, record);
  return record;
}

}  // namespace engine
