#include "engine/base/json.h"

#include <simdjson.h>

#include "engine/base/format.h"
#include "engine/base/json_write.h"

namespace engine {

JsonError JsonError::Inside(std::string_view place) const {
  std::string text(place);
  const std::string_view inner = what();
  if (!inner.starts_with('[') && !inner.starts_with(':')) text += '.';
  return JsonError(text.append(inner));
}

void JsonValue::Refuse(const char* wanted) const {
  throw JsonError(Format(": {0} was expected, not {1}", wanted, tape_ ? Source().substr(0, 60) : "nothing"));
}

bool JsonValue::AsBool() const {
  if (GetKind() == Kind::True) return true;
  if (GetKind() != Kind::False) Refuse("true or false");
  return false;
}

int32_t JsonValue::AsInt32() const {
  const int64_t value = AsInt64();
  if (value != static_cast<int32_t>(value)) Refuse("a number of 32 bits");
  return static_cast<int32_t>(value);
}

size_t JsonValue::Size() const {
  const size_t counted = (*tape_ >> 32) & 0xFF'FFFF;
  if (counted < 0xFF'FFFF) return counted;
  size_t all = 0;
  if (IsObject()) for ([[maybe_unused]] auto member : AllMembers()) ++all;
  else for ([[maybe_unused]] auto item : Items()) ++all;
  return all;
}

JsonValue JsonValue::operator[](std::string_view name) const {
  JsonValue found;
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
  simdjson::dom::parser parser;
  simdjson::dom::element root;
};

JsonDocument::JsonDocument(std::unique_ptr<Parsed> parsed) : parsed_(std::move(parsed)) {}
JsonDocument::JsonDocument(JsonDocument&&) noexcept = default;
JsonDocument& JsonDocument::operator=(JsonDocument&&) noexcept = default;
JsonDocument::~JsonDocument() = default;

// Blanks out // comments, so that places in messages stay right.
static void BlankComments(std::string& text) {
  bool inText = false;
  for (size_t i = 0; i < text.size(); ++i) {
    if (inText) {
      if (text[i] == '\\') ++i;
      else if (text[i] == '"') inText = false;
    } else if (text[i] == '"') {
      inText = true;
    } else if (text[i] == '/' && i + 1 < text.size() && text[i + 1] == '/') {
      while (i < text.size() && text[i] != '\n') text[i++] = ' ';
    }
  }
}

JsonDocument JsonDocument::Parse(std::string_view text, Comments comments) {
  auto parsed = std::make_unique<Parsed>();
  std::string padded(text);
  if (comments == Comments::Allowed) BlankComments(padded);
  padded.reserve(padded.size() + simdjson::SIMDJSON_PADDING);
  const auto error = parsed->parser.parse(padded.data(), padded.size(), false).get(parsed->root);
  if (error) throw JsonError(Format(": not readable as JSON: {0}", simdjson::error_message(error)));
  return JsonDocument(std::move(parsed));
}

JsonValue JsonDocument::Root() const {
  const simdjson::dom::document& document = parsed_->parser.doc;
  return {document.tape.get() + 1, document.tape.get(), reinterpret_cast<const char*>(document.string_buf.get())};
}

}  // namespace engine
