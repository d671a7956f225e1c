/*
 * Turns text with tags into characters, each with the number of a span that says how it looks.
 * ReadMarkup cuts the text at the brackets and hands the pieces to a Reader, which keeps a stack
 * of open tags and takes the present look from its top. What is no known tag stays in the text as
 * it was written. The stack is shared by all Readers, so only one may be at work at a time.
 */
#include "engine/text/markup.h"

#include <algorithm>
#include <charconv>

#include "engine/base/read_float.h"
#include "engine/text/unicode.h"

namespace engine {
namespace {

struct NamedColor {
  std::string_view name;
  Color color;
};
constexpr NamedColor NamedColors[] = {
    {"red", {1, 0.25f, 0.2f}},     {"green", {0.35f, 0.8f, 0.3f}}, {"blue", {0.3f, 0.55f, 1}},
    {"yellow", {1, 0.86f, 0.25f}}, {"orange", {1, 0.6f, 0.15f}},   {"purple", {0.7f, 0.4f, 0.95f}},
    {"white", {1, 1, 1}},          {"black", {0, 0, 0}},           {"grey", {0.5f, 0.5f, 0.5f}},
    {"gray", {0.5f, 0.5f, 0.5f}},
};

std::string_view Unquoted(std::string_view value) {
  if (value.size() >= 2 && (value.front() == '"' || value.front() == '\'') && value.back() == value.front())
    return value.substr(1, value.size() - 2);
  return value;
}

// The value of name="..." or name=...; for the tag's own value the name is the tag's.
std::string_view Attribute(std::string_view tag, std::string_view name) {
  for (size_t at = tag.find(name); at != tag.npos; at = tag.find(name, at + 1)) {
    const size_t equals = at + name.size();
    // The name counts only at the start of the tag or behind a space, and with "=" right after it.
    // So "name" is not found inside "filename=x".
    if ((at > 0 && tag[at - 1] != ' ') || equals >= tag.size() || tag[equals] != '=') continue;
    const std::string_view rest = tag.substr(equals + 1);
    const bool quoted = !rest.empty() && (rest[0] == '"' || rest[0] == '\'');
    // A quoted value may contain spaces. Without its closing quote it runs to the end of the tag
    // and keeps the opening one.
    const size_t end = quoted ? rest.find(rest[0], 1) : rest.find(' ');
    return Unquoted(rest.substr(0, quoted && end != rest.npos ? end + 1 : end));
  }
  return {};
}

class Reader {
 public:
  explicit Reader(MarkedText& text) : text_(text) {
    text.characters.clear(), text.spanOf.clear(), text.spans.clear();
    // Span 0 is the plain look, which Present gives when no tag is open, so it must exist before
    // any text is added.
    text.spans.emplace_back();
    // The text before may have left tags open.
    open_.clear();
  }

  void AddText(std::string_view piece) {
    Decode(piece, text_.characters);
    // Only the places that are new get the present span, so both lists stay equally long.
    text_.spanOf.resize(text_.characters.size(), Present());
  }

  // False when it is no tag that is known.
  bool Tag(std::string_view tag) {
    if (tag.starts_with('/')) return Close(tag.substr(1));
    const std::string_view name = tag.substr(0, tag.find_first_of("= "));
    if (name == "br") return Add('\n'), true;
    // Starts from a copy of the look around it, so tags add up: bold inside red is bold and red.
    TextSpan span = text_.spans[Present()];
    if (name == "b") {
      span.bold = true;
    } else if (name == "i" || name == "u") {
      // accepted, without a look of its own
    } else if (name == "color" || tag.starts_with('#')) {
      const auto color = ReadColorName(tag.starts_with('#') ? tag : Attribute(tag, "color"));
      if (!color) return false;
      span.color = color;
    } else if (name == "size") {
      if (!ReadSize(Attribute(tag, "size"), span)) return false;
    } else if (name == "material") {
      span.material = Attribute(tag, "material");
    } else if (name == "sprite") {
      const std::string_view byName = Attribute(tag, "name");
      span.picture = byName.empty() ? Attribute(tag, "sprite") : byName;
      if (span.picture.empty()) return false;
      // A picture does not take the colour of the text around it, only its own or the default.
      span.color = ReadColorName(Attribute(tag, "color")).value_or(Color{});
      // Open just for this one character, as a sprite has no closing tag.
      Open("sprite", span), Add(PictureCharacter), open_.pop_back();
      return true;
    } else {
      return false;
    }
    // A tag like <#FF8000> is closed by </color>. Tags without a look are opened too, so that
    // their closing tags are recognised.
    return Open(tag.starts_with('#') ? "color" : name, span), true;
  }

 private:
  struct OpenTag {
    std::string name;
    uint16_t span;
  };
  uint16_t Present() const { return open_.empty() ? 0 : open_.back().span; }
  void Add(char32_t c) { text_.characters.push_back(c), text_.spanOf.push_back(Present()); }

  void Open(std::string_view name, const TextSpan& span) {
    const auto known = std::ranges::find(text_.spans, span);
    // Taken before push_back, which may move the spans and make the iterator invalid. For a new
    // span it is already the number that it will get.
    const auto number = static_cast<uint16_t>(known - text_.spans.begin());
    if (known == text_.spans.end()) text_.spans.push_back(span);
    open_.push_back({std::string(name), number});
  }

  // What was opened inside a closed tag closes with it.
  bool Close(std::string_view name) {
    // Looks from the innermost tag outwards. In <b><color=red>x</b> the colour closes too, and a
    // </color> after that finds nothing and stays as text.
    const auto found = std::ranges::find(open_.rbegin(), open_.rend(), name, &OpenTag::name);
    if (found == open_.rend()) return false;
    open_.erase(found.base() - 1, open_.end());
    return true;
  }

  static bool ReadSize(std::string_view value, TextSpan& span) {
    float number = 0;
    const size_t length = ReadFloat(value, number);
    if (length == 0 || number <= 0) return false;
    // "50%" sets the scale to 0.5 and clears the size; "24" sets the size and resets the scale.
    // The new value replaces the outer one: 150% inside 50% gives 1.5, not 0.75.
    if (value.substr(length).starts_with('%'))
      span.scale = number / 100, span.size = 0;
    else
      span.size = number, span.scale = 1;
    return true;
  }

  MarkedText& text_;
  static std::vector<OpenTag> open_;  // kept, so that nothing is allocated
};
std::vector<Reader::OpenTag> Reader::open_;

}  // namespace

// Open stores equal spans once, so a field that changes the look must be compared here, or
// characters would get the look of another span.
bool TextSpan::operator==(const TextSpan& o) const {
  return color == o.color && size == o.size && scale == o.scale && bold == o.bold && material == o.material &&
         picture == o.picture;
}

std::optional<Color> ReadColorName(std::string_view name) {
  if (!name.starts_with('#')) {
    const auto found = std::ranges::find(NamedColors, name, &NamedColor::name);
    return found == std::end(NamedColors) ? std::nullopt : std::optional(found->color);
  }
  uint32_t bits = 0;
  const auto [end, error] = std::from_chars(name.data() + 1, name.data() + name.size(), bits, 16);
  if (error != std::errc() || end != name.data() + name.size()) return {};
  // The length includes the "#". "#FF8000" gets FF as its alpha and becomes FF8000FF; nine
  // characters bring their own.
  if (name.size() == 7)
    bits = bits << 8 | 0xFF;
  else if (name.size() != 9)
    return {};
  const auto part = [bits](int shift) { return static_cast<float>(bits >> shift & 0xFF) / 255; };
  return Color{part(24), part(16), part(8), part(0)};
}

std::string WithoutTags(std::string_view text) {
  constexpr char Nothing[] = "\u2060";  // has no width; with it behind the bracket there is no tag
  std::string result;
  for (const char c : text) {
    result += c;
    if (c == '<') result += Nothing;
  }
  return result;
}

MarkedText ReadMarkup(std::string_view text, bool hasTags) {
  MarkedText result;
  ReadMarkup(text, hasTags, result);
  return result;
}

void ReadMarkup(std::string_view text, bool hasTags, MarkedText& out) {
  Reader reader(out);
  while (!text.empty()) {
    const size_t open = hasTags ? text.find('<') : text.npos;
    reader.AddText(text.substr(0, open));
    if (open == text.npos) break;
    const size_t close = text.find('>', open);
    if (close != text.npos && reader.Tag(text.substr(open + 1, close - open - 1))) {
      text.remove_prefix(close + 1);
    } else {
      // Only the bracket becomes text, and reading goes on right behind it. In "1 < 2 <b>x</b>"
      // the first try sees " 2 <b" and fails, but the real tag is still found afterwards.
      reader.AddText("<");
      text.remove_prefix(open + 1);
    }
  }
}

}  // namespace engine
