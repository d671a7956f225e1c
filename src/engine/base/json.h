// Reading JSON. A document is parsed once, whole; values are cheap views into it.
#pragma once
#include <bit>
#include <cstdint>
#include <cstring>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

class JsonError : public std::runtime_error {
 public:
  using runtime_error::runtime_error;
  // The same error, with the place around it put before its path.
  JsonError Inside(std::string_view place) const;
};

class JsonValue {
 public:
  enum class Kind : char {
    Object = '{',
    List = '[',
    Text = '"',
    Whole = 'l',
    LargeWhole = 'u',
    Real = 'd',
    True = 't',
    False = 'f',
    Null = 'n',
    Absent = 0
  };

  JsonValue() = default;
  Kind GetKind() const { return static_cast<Kind>(*tape_ >> 56); }
  explicit operator bool() const { return GetKind() != Kind::Absent; }  // false: there is no such member
  bool IsNull() const { return GetKind() == Kind::Null; }
  bool IsObject() const { return GetKind() == Kind::Object; }
  bool IsList() const { return GetKind() == Kind::List; }
  bool IsText() const { return GetKind() == Kind::Text; }
  bool IsNumber() const { return GetKind() == Kind::Whole || GetKind() == Kind::Real || GetKind() == Kind::LargeWhole; }

  // Each throws JsonError when the value is of another kind or out of range.
  bool AsBool() const;
  std::string_view AsText() const {
    if (!IsText()) Refuse("a text");
    return TextOf(*tape_);
  }
  int64_t AsInt64() const {
    if (GetKind() != Kind::Whole) Refuse("a whole number");
    return static_cast<int64_t>(tape_[1]);
  }
  int32_t AsInt32() const {
    const int64_t value = AsInt64();
    if (value != static_cast<int32_t>(value)) Refuse("a number of 32 bits");
    return static_cast<int32_t>(value);
  }
  double AsDouble() const {
    if (GetKind() == Kind::Real) return std::bit_cast<double>(tape_[1]);
    if (GetKind() == Kind::Whole) return static_cast<double>(static_cast<int64_t>(tape_[1]));
    if (GetKind() == Kind::LargeWhole) return static_cast<double>(tape_[1]);
    Refuse("a number");
  }

  size_t Size() const;  // members or elements; counts them when there are very many

  class Elements;
  class Members;
  Elements Items() const;                             // for (JsonValue item : list.Items())
  Members AllMembers() const;                         // for (auto [name, value] : object.AllMembers())
  JsonValue operator[](std::string_view name) const;  // absent when there is none; the last of several
  std::string Source() const;                         // as compact JSON, for messages

 private:
  friend class JsonDocument;
  JsonValue(const uint64_t* tape, const uint64_t* start, const char* strings)
      : tape_(tape), start_(start), strings_(strings) {}
  std::string_view TextOf(uint64_t word) const {
    const char* place = strings_ + (word & 0x00FF'FFFF'FFFF'FFFF);
    uint32_t length;
    std::memcpy(&length, place, sizeof length);
    return {place + sizeof length, length};
  }
  const uint64_t* Behind() const {
    if (IsObject() || IsList()) return start_ + (*tape_ & 0xFFFF'FFFF);
    return tape_ + 1 + IsNumber();  // whose value is the second word
  }
  [[noreturn]] void Refuse(const char* wanted) const;

  static constexpr uint64_t Nothing = 0;
  const uint64_t* tape_ = &Nothing;
  const uint64_t* start_ = nullptr;
  const char* strings_ = nullptr;
};

class JsonValue::Elements {
 public:
  struct Iterator {
    JsonValue value;
    JsonValue operator*() const { return value; }
    Iterator& operator++() { return value.tape_ = value.Behind(), *this; }
    bool operator!=(const uint64_t* end) const { return value.tape_ != end; }
  };
  Iterator begin() const { return {JsonValue(list_.tape_ + 1, list_.start_, list_.strings_)}; }
  const uint64_t* end() const { return list_.Behind() - 1; }

 private:
  friend class JsonValue;
  explicit Elements(JsonValue list) : list_(list) {}
  JsonValue list_;
};

class JsonValue::Members {
 public:
  struct Member {
    std::string_view name;
    JsonValue value;
  };
  struct Iterator {
    JsonValue value;  // its name is the word before
    std::string_view Name() const { return value.TextOf(value.tape_[-1]); }
    Member operator*() const { return {Name(), value}; }
    Iterator& operator++() { return value.tape_ = value.Behind() + 1, *this; }
    bool operator!=(const uint64_t* end) const { return value.tape_ != end; }
  };
  Iterator begin() const { return {JsonValue(object_.tape_ + 2, object_.start_, object_.strings_)}; }
  const uint64_t* end() const { return object_.Behind(); }

 private:
  friend class JsonValue;
  explicit Members(JsonValue object) : object_(object) {}
  JsonValue object_;
};

inline JsonValue::Elements JsonValue::Items() const {
  if (!IsList()) Refuse("a list");
  return Elements(*this);
}
inline JsonValue::Members JsonValue::AllMembers() const {
  if (!IsObject()) Refuse("an object");
  return Members(*this);
}

class JsonDocument {
 public:
  // Throws JsonError with line and column. Lines of content may carry // comments; strict documents may not.
  enum class Comments { Refused, Allowed };
  static JsonDocument Parse(std::string_view text, Comments comments = Comments::Refused);
  JsonDocument(JsonDocument&&) noexcept;
  JsonDocument& operator=(JsonDocument&&) noexcept;
  ~JsonDocument();
  JsonValue Root() const;

 private:
  struct Parsed;
  explicit JsonDocument(std::unique_ptr<Parsed> parsed);
  std::unique_ptr<Parsed> parsed_;
};

}  // namespace engine
