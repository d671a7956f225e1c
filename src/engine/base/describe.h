// One list of a class's members, one of its operations. Codecs, content loading, copying and wired events follow from
// it.
//
//   struct RewardItem {
//     int ItemId = 0;
//     float Quantity = 0;
//     DESCRIBE(RewardItem, ItemId, Quantity)
//   };
//   class Chest : public Component {
//    public:
//     void Open();
//     DESCRIBE(Chest, openSound, lid)      // fields that content may author
//     CALLABLE(Chest, Open)                // operations that clips and wired events may call by name
//   };
//   enum class Rarity { Common, Rare };
//   DESCRIBE_ENUM(Rarity, Common, Rare)    // beside the enumeration, outside classes
//
// A function without arguments may stand in the list of a record: its answer is written, and skipped when read.
// What earlier versions wrote behind the last member of a record is still read into the members of a second list. Its
// place in files stays taken, so such a record can't grow:
//   template <class Self = Purse>
//   static constexpr auto FormerFields() { return engine::MakeMembers(engine::Field{"Coins", &Self::Coins}); }
//
// A class that adds to the lists of its base uses DESCRIBE_MORE and CALLABLE_MORE(Type, Base, ...).
#pragma once
#include <array>
#include <concepts>
#include <initializer_list>
#include <string_view>
#include <type_traits>
#include <utility>

#define ENGINE_PARENS ()
#define ENGINE_EXPAND(...) ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(__VA_ARGS__))))
#define ENGINE_EXPAND3(...) ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(__VA_ARGS__))))
#define ENGINE_EXPAND2(...) ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(__VA_ARGS__))))
#define ENGINE_EXPAND1(...) __VA_ARGS__
#define ENGINE_FOR_EACH(macro, ...) __VA_OPT__(ENGINE_EXPAND(ENGINE_FOR_EACH_STEP(macro, __VA_ARGS__)))
#define ENGINE_FOR_EACH_STEP(macro, first, ...) \
  macro(first) __VA_OPT__(, ENGINE_FOR_EACH_AGAIN ENGINE_PARENS(macro, __VA_ARGS__))
#define ENGINE_FOR_EACH_AGAIN() ENGINE_FOR_EACH_STEP  // the compiler misses it where a list has more than 86 members

namespace engine {

// What the lists below are made of: as a std::tuple, but cheap to compile, however long it is.
namespace detail {
template <size_t I, class T>
struct MemberItem {
  T value;
};
template <class Places, class... T>
struct MemberItems;
template <size_t... I, class... T>
struct MemberItems<std::index_sequence<I...>, T...> : MemberItem<I, T>... {
  // call(all of them)
  template <class Call>
  constexpr decltype(auto) Apply(Call&& call) {
    return call(MemberItem<I, T>::value...);
  }
  template <class Call>
  constexpr decltype(auto) Apply(Call&& call) const {
    return call(MemberItem<I, T>::value...);
  }
};
template <size_t I, class T>
constexpr const T& ItemOf(const MemberItem<I, T>& item) {
  return item.value;
}
}  // namespace detail

template <class... T>
struct MemberList : detail::MemberItems<std::index_sequence_for<T...>, T...> {
  static constexpr size_t Size = sizeof...(T);
};
template <class... T>
constexpr MemberList<T...> MakeMembers(T... items) {
  return {{{items}...}};
}
template <class... A, class... B>
constexpr MemberList<A..., B...> Join(const MemberList<A...>& a, const MemberList<B...>& b) {
  return a.Apply([&](const auto&... first) {
    return b.Apply([&](const auto&... second) { return MakeMembers(first..., second...); });
  });
}
// Some of them, in the order of their places.
template <size_t... I, class... T>
constexpr auto Pick(const MemberList<T...>& list) {
  return MakeMembers(detail::ItemOf<I>(list)...);
}

template <class Owner, class T>
struct Field {
  using Type = T;
  std::string_view name;
  T Owner::*member;
};
template <class Owner, class T>
Field(const char*, T Owner::*) -> Field<Owner, T>;

template <class Pointer>
struct Method {
  std::string_view name;
  Pointer pointer;
};
template <class Pointer>
Method(const char*, Pointer) -> Method<Pointer>;

template <class T>
concept Described = requires {
  std::remove_cvref_t<T>::Fields();
};
template <class T>
concept HasCallables = requires {
  std::remove_cvref_t<T>::Methods();
};

// The member itself, or the answer of a function.
template <class T, class Owner, class Member>
constexpr decltype(auto) MemberOf(T& record, const Field<Owner, Member>& field) {
  if constexpr (std::is_function_v<Member>)
    return (record.*field.member)();
  else
    return (record.*field.member);
}

// Calls visit(name, member) for every member, in the order of the list.
template <class T, class Fields, class Visitor>
constexpr void ForEachField(T& record, const Fields& fields, Visitor&& visit) {
  const auto visitField = [&](const auto& field) {
    auto&& member = MemberOf(record, field);
    visit(field.name, member);
  };
  fields.Apply([&](const auto&... field) { (visitField(field), ...); });
}
template <Described T, class Visitor>
constexpr void ForEachField(T& record, Visitor&& visit) {
  ForEachField(record, std::remove_const_t<T>::Fields(), visit);
}

template <Described T>
constexpr size_t FieldCount = decltype(std::remove_cvref_t<T>::Fields())::Size;

// For codecs: the list of what is read, made from that of what is written.
template <Described T, class... Fields>
constexpr auto WithFormerFields(const MemberList<Fields...>& written) {
  if constexpr (requires { T::FormerFields(); })
    return Join(written, T::FormerFields());
  else
    return written;
}

// The same members, some under other names.
struct NewName {
  std::string_view from, to;
};
template <class... Fields>
constexpr auto Renamed(MemberList<Fields...> fields, std::initializer_list<NewName> names) {
  const auto rename = [&](auto& field) {
    for (const auto& [from, to] : names)
      if (field.name == from) return void(field.name = to);
  };
  fields.Apply([&](auto&... field) { (rename(field), ...); });
  return fields;
}

template <class T>
concept DescribedEnum = std::is_enum_v<T> && requires {
  EnumNames(T{});
};

template <DescribedEnum T>
constexpr std::string_view NameOf(T value) {
  for (const auto& [name, known] : EnumNames(T{}))
    if (known == value) return name;
  return {};
}

}  // namespace engine

#define ENGINE_FIELD(member) \
  ::engine::Field { #member, &Self::member }
#define ENGINE_METHOD(method) \
  ::engine::Method { #method, &Self::method }
#define ENGINE_ENUM_NAME(value) \
  std::pair<std::string_view, Self> { #value, Self::value }

// The lists are templates: a file that includes them pays only for those that it asks for. So a class inside a function
// can't have one; it belongs into the file's unnamed namespace.
#define DESCRIBE(Type, ...)                                                   \
 public:                                                                      \
  static constexpr std::string_view DescribedName() { return #Type; }         \
  template <class Self = Type>                                                \
  static constexpr auto Fields() {                                            \
    return ::engine::MakeMembers(ENGINE_FOR_EACH(ENGINE_FIELD, __VA_ARGS__)); \
  }
#define DESCRIBE_MORE(Type, Base, ...)                                                                        \
 public:                                                                                                      \
  static constexpr std::string_view DescribedName() { return #Type; }                                         \
  template <class Self = Type>                                                                                \
  static constexpr auto Fields() {                                                                            \
    return ::engine::Join(Base::Fields(), ::engine::MakeMembers(ENGINE_FOR_EACH(ENGINE_FIELD, __VA_ARGS__))); \
  }
#define CALLABLE(Type, ...)                                                    \
 public:                                                                       \
  template <class Self = Type>                                                 \
  static constexpr auto Methods() {                                            \
    return ::engine::MakeMembers(ENGINE_FOR_EACH(ENGINE_METHOD, __VA_ARGS__)); \
  }
#define CALLABLE_MORE(Type, Base, ...)                                                                          \
 public:                                                                                                        \
  template <class Self = Type>                                                                                  \
  static constexpr auto Methods() {                                                                             \
    return ::engine::Join(Base::Methods(), ::engine::MakeMembers(ENGINE_FOR_EACH(ENGINE_METHOD, __VA_ARGS__))); \
  }
#define DESCRIBE_ENUM(Type, ...)                                       \
  template <std::same_as<Type> Self>                                   \
  constexpr auto EnumNames(Self) {                                     \
    return std::array{ENGINE_FOR_EACH(ENGINE_ENUM_NAME, __VA_ARGS__)}; \
  }
