/*
 * Finds the first place where a text stops being JSON, reading by recursive descent and building
 * no values. A reading step returns true and moves at_ onward, or notes in expected_ what should
 * have stood there and returns false, which ends the whole reading with at_ at the mistake. Only
 * then is that offset turned into a line and column.
 */
#include "engine/base/json_mistake.h"

#include <algorithm>
#include <array>

#include "engine/base/format.h"

namespace engine {
namespace {

// Walks through the text until something can't stand where it does.
class Reader {
 public:
  explicit Reader(std::string_view text) : text_(text) {}

  bool ReadDocument() { return ReadValue(0) && (Peek() == '\0' || Expect("the end")); }
  std::string Describe() const {
    const std::string_view before = text_.substr(0, at_);
    // With no line break before it, rfind gives npos, and npos + 1 wraps to 0: offset 4 in the
    // first line is column 5.
    return Format("line {0}, column {1}: {2} was expected", 1 + std::ranges::count(before, '\n'),
                  at_ - (before.rfind('\n') + 1) + 1, expected_);
  }

 private:
  static constexpr int Deepest = 1000;

  char Peek() {
    at_ = std::min(text_.find_first_not_of(" \t\r\n", at_), text_.size());
    return at_ < text_.size() ? text_[at_] : '\0';
  }
  bool Expect(std::string_view what) { return expected_ = what, false; }
  bool Take(char c) { return Peek() == c && ++at_; }

  bool ReadValue(int depth) {
    if (depth > Deepest) return Expect("less depth");
    switch (Peek()) {
      case '{': return ReadAll('}', "\",\" or \"}\"", [&] { return ReadMember(depth); });
      case '[': return ReadAll(']', "\",\" or \"]\"", [&] { return ReadValue(depth + 1); });
      case '"': return ReadText();
      default: return ReadWord();
    }
  }
  template <class ReadOne>
  bool ReadAll(char end, std::string_view separators, ReadOne readOne) {
    ++at_;
    if (Take(end)) return true;
    // After a comma another item must follow: in "[1,]" ReadValue meets the bracket, finds an
    // empty word and reports column 4, "a value".
    do {
      if (!readOne()) return false;
    } while (Take(','));
    return Take(end) || Expect(separators);
  }
  bool ReadMember(int depth) {
    if (Peek() != '"') return Expect("a name in quotes");
    return ReadText() && (Take(':') || Expect("\":\"")) && ReadValue(depth + 1);
  }
  // On failure at_ stays on the opening quote, so the message points to where the text began.
  bool ReadText() {
    for (size_t i = at_ + 1; i < text_.size() && text_[i] != '\n'; ++i) {
      if (text_[i] == '"') return at_ = i + 1, true;
      if (text_[i] == '\\') ++i;
    }
    return Expect("a text that ends in its line");
  }
  bool ReadWord() {
    const size_t end = std::min(text_.find_first_of(" \t\r\n,]}:", at_), text_.size());
    const std::string_view word = text_.substr(at_, end - at_);
    constexpr std::array<std::string_view, 3> Names = {"true", "false", "null"};
    // Only the characters of a number are checked, not their order.
    const bool isNumber = !word.empty() && word.find_first_not_of("+-.0123456789eE") == word.npos;
    if (!isNumber && std::ranges::find(Names, word) == Names.end()) return Expect("a value");
    return at_ = end, true;
  }

  std::string_view text_, expected_;
  size_t at_ = 0;
};

}  // namespace

std::string FindJsonMistake(std::string_view text) {
  Reader reader(text);
  return reader.ReadDocument() ? "" : reader.Describe();
}

}  // namespace engine
