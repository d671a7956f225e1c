/*
 * Does the part of reading records that needs no templates. ReadMembers matches a JSON object, or
 * a list in short form, against a table of names and read functions, and each function fills its
 * member of the untyped record. Mistakes are thrown as JsonError from the depth where they occur,
 * and the levels above add their place as the error passes.
 */
#include "engine/base/records.h"

#include <strings.h>
#include <charconv>

namespace engine {

static bool SameName(std::string_view a, std::string_view b, bool ignoreCase) {
  if (a.size() != b.size()) return false;
  return a == b || (ignoreCase && strncasecmp(a.data(), b.data(), a.size()) == 0);
}

bool detail::ReadColor(const JsonValue& value, Color& out) {
  // False lets the caller read the value as an ordinary record; a text that is no colour throws
  // instead.
  if (!value.IsText()) return false;
  const std::string_view text = value.AsText();
  uint32_t bits = 0;
  const bool isHex =
      (text.size() == 7 || text.size() == 9) && text[0] == '#' &&
      std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16).ptr == text.data() + text.size();
  if (!isHex) throw JsonError(": \"" + std::string(text) + "\" is no colour like #rrggbb or #rrggbbaa");
  // Six digits mean opaque: #ff8000 becomes 0xff8000ff.
  if (text.size() == 7) bits = bits << 8 | 0xFF;
  const auto part = [&](int shift) { return static_cast<float>(bits >> shift & 0xFF) / 255; };
  out = {part(24), part(16), part(8), part(0)};
  return true;
}

void detail::RefuseNumber(int64_t outOfRange) {
  throw JsonError(": the number " + std::to_string(outOfRange) + " is out of range");
}
void detail::RefuseName(std::string_view unknown) { throw JsonError(": there is no \"" + std::string(unknown) + "\""); }
void detail::RefuseLongList() { throw JsonError(": the list is too long"); }
void detail::TakeRoom(size_t bytes, JsonReading& how) {
  // Checked before subtracting, since the unsigned room would wrap. The room is shared by all
  // lists read with the same JsonReading.
  if (bytes > how.roomForLists) RefuseLongList();
  how.roomForLists -= bytes;
}
void detail::RethrowInside(const JsonError& error, size_t index) {
  throw error.Inside("[" + std::to_string(index) + "]");
}

// The place behind the list when there is none.
static size_t Find(std::string_view name, std::span<const detail::MemberReader> members, const JsonReading& how) {
  // Searches from the start, so members may come in any order and a repeated name is read again
  // into the same member.
  for (size_t i = 0; i < members.size(); ++i)
    if (SameName(members[i].name, name, how.ignoreCase)) return i;
  if (how.unknownMembers == JsonReading::Unknown::Refused)
    throw JsonError(": there is no member \"" + std::string(name) + "\"");
  return members.size();
}

void detail::ReadMembers(const JsonValue& value, void* record, std::span<const MemberReader> members,
                         JsonReading& how) {
  size_t next = 0;
  if (how.shortForms && value.IsList()) {  // the members in their order
    for (const JsonValue item : value.Items()) {
      // A shorter list is fine: the members left over keep their values.
      if (next == members.size()) RefuseLongList();
      members[next++].read(item, record, how);
    }
    return;
  }
  const JsonValue::Members found = value.AllMembers();
  const uint64_t* const end = found.end();
  for (auto each = found.begin(); each != end; ++each) {
    const std::string_view name = each.Name();
    // Written documents keep the order of the list: mostly the next one fits.
    const bool isNext = next < members.size() && members[next].name == name;
    // The guess compares exactly; ignoreCase and the refusal of unknown names are handled in Find.
    if (!isNext) next = Find(name, members, how);
    // A skipped name leaves next at the end, so the following name is searched for again.
    if (next == members.size()) continue;
    try {
      members[next++].read(each.value, record, how);
    } catch (const JsonError& error) {
      throw error.Inside(name);
    }
  }
}

}  // namespace engine
