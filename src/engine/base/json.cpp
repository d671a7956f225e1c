/*
 * Parses JSON with simdjson and reads values straight from the tape that its parser leaves.
 * JsonDocument::Parse copies the text into a Parsed, blanks comments where allowed and keeps the
 * Parsed for the life of the document. Root gives a JsonValue pointing into that memory, so values
 * must not be used after their document is gone. Append turns a value back into text, which Source
 * returns and Refuse quotes.
 */
#include "engine/base/json.h"

#include <simdjson.h>

#include <atomic>

#include "engine/base/format.h"
#include "engine/base/json_mistake.h"
#include "engine/base/json_write.h"

namespace engine {

// Builds the path from the inside out: around "[2]: ..." the place "items" gives "items[2]: ...",
// and around "name: ..." it gives "items.name: ...".
JsonError JsonError::Inside(std::string_view place) const {
  std::string text(place);
  const std::string_view inner = what();
  if (!inner.starts_with('[') && !inner.starts_with(':')) text += '.';
  return JsonError(text.append(inner));
}

void JsonValue::Refuse(const char* wanted) const {
  throw JsonError(Format(": {0} was expected, not {1}", wanted, *this ? Source().substr(0, 60) : "nothing"));
}

bool JsonValue::AsBool() const {
  if (GetKind() == Kind::True) return true;
  if (GetKind() != Kind::False) Refuse("true or false");
  return false;
}

size_t JsonValue::Size() const {
  // The tape word has 24 bits for the count, and simdjson stops counting at their maximum. That
  // value means "this many or more", so the children are walked instead.
  const size_t counted = (*tape_ >> 32) & 0xFF'FFFF;
  if (counted < 0xFF'FFFF) return counted;
  size_t all = 0;
  if (IsObject())
    for ([[maybe_unused]] auto member : AllMembers()) ++all;
  else
    for ([[maybe_unused]] auto item : Items()) ++all;
  return all;
}

JsonValue JsonValue::operator[](std::string_view name) const {
  JsonValue found;
  // Runs to the end on purpose, so that the last of several equal names wins.
  for (const auto& member : AllMembers())
    if (member.name == name) found = member.value;
  return found;
}

static void Append(std::string& out, const JsonValue& value) {
  char separator = 0;
  const auto separate = [&] {
    if (separator) out += separator;
    separator = ',';
  };
  switch (value.GetKind()) {
    case JsonValue::Kind::Object:
      out += '{';
      for (const auto& [name, member] : value.AllMembers()) {
        separate(), WriteJsonText(out, name), out += ':', Append(out, member);
      }
      out += '}';
      break;
    case JsonValue::Kind::List:
      out += '[';
      for (const JsonValue item : value.Items()) separate(), Append(out, item);
      out += ']';
      break;
    case JsonValue::Kind::Text: WriteJsonText(out, value.AsText()); break;
    case JsonValue::Kind::Whole: out += std::to_string(value.AsInt64()); break;
    case JsonValue::Kind::LargeWhole:
    case JsonValue::Kind::Real: WriteJsonNumber(out, value.AsDouble()); break;
    case JsonValue::Kind::True: out += "true"; break;
    case JsonValue::Kind::False: out += "false"; break;
    default: out += "null";
  }
}
std::string JsonValue::Source() const {
  std::string out;
  Append(out, *this);
  return out;
}

struct JsonDocument::Parsed {
  std::string text;
  simdjson::dom::parser parser;
  simdjson::dom::element root;

  // The memory of the latest document that went, for the next one: fresh memory costs more than all the parsing.
  static inline std::atomic<Parsed*> spare;
  static constexpr size_t LongestSpare = 1 << 18;
};

JsonDocument::JsonDocument(std::unique_ptr<Parsed> parsed) : parsed_(std::move(parsed)) {}
JsonDocument::JsonDocument(JsonDocument&&) noexcept = default;
JsonDocument& JsonDocument::operator=(JsonDocument&&) noexcept = default;
JsonDocument::~JsonDocument() {
  // The exchange leaves this memory as the spare, and reset takes over the former spare, which is
  // then freed. A document that was moved from has nothing to give.
  if (parsed_ && parsed_->text.size() <= Parsed::LongestSpare) parsed_.reset(Parsed::spare.exchange(parsed_.release()));
}

static bool IsInText(std::string_view line, size_t place) {
  bool inText = false;  // no text goes over the end of a line
  for (size_t i = 0; i < place; ++i) {
    if (line[i] == '"') inText = !inText;
    // Steps over the escaped character, so that \" does not count as the end of a text.
    if (line[i] == '\\') ++i;
  }
  return inText;
}

// Blanks out // comments, so that places in messages stay right.
static void BlankComments(std::string& text) {
  for (size_t at = text.find("//"); at != text.npos; at = text.find("//", at)) {
    // On the first line rfind gives npos, and adding 1 wraps it to 0.
    const size_t lineStart = text.rfind('\n', at) + 1;
    const size_t lineEnd = std::min(text.find('\n', at), text.size());
    if (IsInText(std::string_view(text).substr(lineStart), at - lineStart))
      at += 2;
    else
      text.replace(at, lineEnd - at, lineEnd - at, ' ');
  }
}

JsonDocument JsonDocument::Parse(std::string_view text, Comments comments) {
  // Taking the spare out in one atomic step keeps two threads from parsing into the same memory.
  std::unique_ptr<Parsed> parsed(Parsed::spare.exchange(nullptr));
  if (!parsed) parsed = std::make_unique<Parsed>();
  std::string& own = parsed->text;
  // simdjson reads past the end of its input, and false below tells it not to make a padded copy.
  // The room must therefore be reserved before the text is assigned; blanking keeps the length, so
  // it stays.
  own.reserve(text.size() + simdjson::SIMDJSON_PADDING);
  own = text;
  if (comments == Comments::Allowed) BlankComments(own);
  const auto error = parsed->parser.parse(own.data(), own.size(), false).get(parsed->root);
  if (error) {
    const std::string mistake = FindJsonMistake(own);
    throw JsonError(Format(": not readable as JSON: {0}", mistake.empty() ? simdjson::error_message(error) : mistake));
  }
  return JsonDocument(std::move(parsed));
}

JsonValue JsonDocument::Root() const {
  const simdjson::dom::document& document = parsed_->parser.doc;
  // The first tape word only marks the root; the outermost value starts at the second.
  return {document.tape.get() + 1, document.tape.get(), reinterpret_cast<const char*>(document.string_buf.get())};
}

}  // namespace engine
