/*
 * Fills the places of a text with arguments. TryFormatAll finds each place and hands its argument,
 * with what follows the colon, to WriteArgument, which chooses by type. Finite numbers other than
 * hexadecimal ones become a Decimal, so that rounding, grouping and padding work on decimal digits
 * and are shared by whole and real numbers. A false from any step ends the filling, and FormatAll
 * then logs the text and returns it unfilled.
 */
#include "engine/base/format.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/base/log.h"

namespace engine {
namespace {

// A number as decimal digits: 0.digits x 10^point. The shortest digits that stand for exactly this number.
struct Decimal {
  bool negative = false;
  std::string digits;
  int point = 0;

  template <class Real>
  static Decimal Of(Real value) {
    Decimal result;
    result.negative = std::signbit(value);
    if (value == 0) return result;
    char text[48];
    // The shortest digits depend on the type, so a float must not be widened first: 0.1f gives the
    // single digit 1, but as a double it would give 0.10000000149011612.
    char* const end = std::to_chars(text, text + sizeof text, std::abs(value), std::chars_format::scientific).ptr;
    char* const exponent = std::find(text, end, 'e');
    for (char* c = text; c != exponent; ++c)
      if (*c != '.') result.digits += *c;
    // from_chars takes a minus but no plus, so a plus is stepped over.
    std::from_chars(exponent[1] == '+' ? exponent + 2 : exponent + 1, end, result.point);
    // Scientific form has one digit before its point, Decimal has none: 1234.5 comes as 1.2345e+03
    // and becomes digits 12345 with point 4.
    ++result.point;
    result.Trim();
    return result;
  }
  static Decimal OfWhole(uint64_t size, bool negative) {
    Decimal result{negative, size ? std::to_string(size) : "", 0};
    // Set before trimming, because the zeros that Trim drops still count: 1200 becomes digits 12
    // with point 4.
    result.point = static_cast<int>(result.digits.size());
    result.Trim();
    return result;
  }

  // Brings a number to its one form without zeros at the end. Zero is the number without digits,
  // at point 0; Write tells it by that.
  void Trim() {
    while (!digits.empty() && digits.back() == '0') digits.pop_back();
    if (digits.empty()) point = 0;
  }

  // Halves away from zero.
  void RoundTo(int decimals) {
    // The count of digits that stay. It is negative when the number lies far below the last
    // decimal: 0.001 has point -2, so one decimal gives -1 and the result is zero.
    const int keep = point + decimals;
    if (keep >= static_cast<int>(digits.size())) return;
    const bool up = keep >= 0 && digits[static_cast<size_t>(keep)] >= '5';
    digits.resize(static_cast<size_t>(std::max(keep, 0)));
    // The carry runs left over nines. When no digit is left to raise, a 1 goes in front and the
    // point moves: 9.99 to one decimal turns 99 into 00, then 100 with point 2, which is 10.
    if (up) {
      int i = keep - 1;
      while (i >= 0 && digits[static_cast<size_t>(i)] == '9') digits[static_cast<size_t>(i--)] = '0';
      if (i >= 0)
        ++digits[static_cast<size_t>(i)];
      else
        digits.insert(0, 1, '1'), ++point;
    }
    Trim();
  }

  char DigitAt(int place) const {  // place 0 stands left of the point, -1 right of it
    const int index = point - 1 - place;
    return index >= 0 && index < static_cast<int>(digits.size()) ? digits[static_cast<size_t>(index)] : '0';
  }

  // With groups when there is a form for them.
  std::string Write(int leastWhole, int leastDecimals, int mostDecimals, std::string_view decimalMark,
                    const NumberForm* groups) const {
    Decimal rounded = *this;
    rounded.RoundTo(mostDecimals);
    std::string out;
    // Asked after rounding, so that -0.001 with two decimals gives 0.00 without a minus.
    if (rounded.negative && !rounded.digits.empty()) out += '-';
    for (int place = std::max(rounded.point, leastWhole) - 1; place >= 0; --place) {
      out += rounded.DigitAt(place);
      // The mark follows the digit at this place. With groups of 3 and then 2, 1234567 gets marks
      // after places 5 and 3: 12,34,567.
      if (groups && place >= groups->firstGroup && (place - groups->firstGroup) % groups->furtherGroups == 0)
        out += groups->groupMark;
    }
    // The decimals that the number itself has, held between the two bounds. For 1200 this is 2 - 4
    // = -2, which the lower bound lifts.
    const int decimals =
        std::clamp(static_cast<int>(rounded.digits.size()) - rounded.point, leastDecimals, mostDecimals);
    if (decimals > 0) out += decimalMark;
    for (int place = -1; place >= -decimals; --place) out += rounded.DigitAt(place);
    return out;
  }
};

// Beyond the last decimal that the shortest digits of a double can reach, about the 324th, so
// nothing is rounded away.
constexpr int AllDecimals = 400;

// "#,##0.##": how many digits must and may stand on each side of the point; what surrounds the picture is copied.
bool WritePicture(std::string& out, const Decimal& number, std::string_view picture, const NumberForm& form) {
  const size_t first = picture.find_first_of("0#.");
  if (first == picture.npos) return false;
  const size_t last = picture.find_last_of("0#.") + 1;
  const std::string_view digits = picture.substr(first, last - first);
  if (digits.find_first_not_of("0#.,") != digits.npos) return false;
  const size_t point = std::min(digits.find('.'), digits.size());
  // Without a point, all digits are whole ones and the second part is empty; the min keeps substr
  // within range. "#,##0.##" asks for at least one whole digit, no decimals or up to two, and
  // groups because of the comma.
  const std::string_view whole = digits.substr(0, point), decimals = digits.substr(std::min(point + 1, digits.size()));
  out += picture.substr(0, first);
  out += number.Write(static_cast<int>(std::ranges::count(whole, '0')),
                      static_cast<int>(std::ranges::count(decimals, '0')), static_cast<int>(decimals.size()),
                      form.decimalMark, whole.find(',') != whole.npos ? &form : nullptr);
  out += picture.substr(last);
  return true;
}

bool WriteNumber(std::string& out, const Decimal& number, std::string_view how, bool isWhole, const NumberForm& form) {
  const auto write = [&](const Decimal& value, int leastWhole, int leastDecimals, int mostDecimals, bool groups) {
    out += value.Write(leastWhole, leastDecimals, mostDecimals, form.decimalMark, groups ? &form : nullptr);
    return true;
  };
  if (how.empty()) return write(number, 1, 0, AllDecimals, false);
  int size = -1;
  // A letter with nothing but a number after it is a code, and anything else is read as a picture.
  // After a lone letter from_chars stops at the end at once and size stays -1, so N means N2.
  const bool plain = std::isalpha(static_cast<unsigned char>(how[0])) &&
                     std::from_chars(how.data() + 1, how.data() + how.size(), size).ptr == how.data() + how.size();
  if (!plain) return WritePicture(out, number, how, form);
  const int decimals = size < 0 ? 2 : size;
  switch (std::toupper(static_cast<unsigned char>(how[0]))) {
    case 'D': return isWhole && write(number, std::max(size, 1), 0, 0, false);
    case 'N': return write(number, 1, decimals, decimals, true);
    case 'F': return write(number, 1, decimals, decimals, false);
    case 'G':
    case 'R': return write(number, 1, 0, AllDecimals, false);
    case 'P': {
      Decimal percent = number;
      // Moving the point multiplies by 100 without any binary rounding: 0.125 goes from point 0 to
      // 2 and reads 12.5. Zero has to stay at point 0, or it would be written with two whole
      // digits.
      if (!percent.digits.empty()) percent.point += 2;
      return write(percent, 1, decimals, decimals, true) && (out += '%', true);
    }
    default: return false;
  }
}

// The names of what is no number.
template <class Real>
bool WriteReal(std::string& out, Real value, std::string_view how, const NumberForm& form) {
  if (std::isfinite(value)) return WriteNumber(out, Decimal::Of(value), how, false, form);
  out += std::isnan(value) ? "NaN" : value > 0 ? "∞" : "-∞";
  return true;
}

bool WriteArgument(std::string& out, const FormatArgument::Value& value, std::string_view how, const NumberForm& form) {
  if (const auto* text = std::get_if<std::string_view>(&value)) return out += *text, true;
  if (const auto* flag = std::get_if<bool>(&value)) return out += *flag ? "True" : "False", true;
  if (const auto* moment = std::get_if<Moment>(&value)) {
    WriteMoment(out, *moment, how.empty() ? "yyyy-MM-dd HH:mm:ss" : how == "d" ? form.date : how);
    return true;
  }
  if (const auto* real = std::get_if<float>(&value)) return WriteReal(out, *real, how, form);
  if (const auto* real = std::get_if<double>(&value)) return WriteReal(out, *real, how, form);
  const auto* whole = std::get_if<int64_t>(&value);
  const bool negative = whole && *whole < 0;
  // Negated as unsigned, because the lowest int64 has no positive counterpart of its own type.
  const uint64_t size = whole ? (negative ? 0 - static_cast<uint64_t>(*whole) : static_cast<uint64_t>(*whole))
                              : std::get<uint64_t>(value);
  if (!how.empty() && (how[0] == 'X' || how[0] == 'x')) {
    char digits[20];
    // A negative number is written by its bits in 64-bit two's complement, so -1 gives sixteen F.
    const std::string text(
        digits, std::to_chars(digits, digits + sizeof digits, whole ? static_cast<uint64_t>(*whole) : size, 16).ptr);
    size_t least = 0;
    std::from_chars(how.data() + 1, how.data() + how.size(), least);
    if (text.size() < least) out.append(std::min<size_t>(least, 64) - text.size(), '0');
    for (const char c : text) out += how[0] == 'X' ? static_cast<char>(std::toupper(c)) : c;
    return true;
  }
  return WriteNumber(out, Decimal::OfWhole(size, negative), how, true, form);
}

}  // namespace

bool TryFormatAll(std::string& result, std::string_view text, std::span<const FormatArgument> arguments,
                  const NumberForm& form) {
  result.clear();
  size_t nextArgument = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    if (c != '{' && c != '}') {
      result += c;
      continue;
    }
    if (i + 1 < text.size() && text[i + 1] == c) {
      result += c, ++i;
      continue;
    }
    const size_t end = text.find('}', i);
    if (c == '}' || end == text.npos) return false;
    const std::string_view place = text.substr(i + 1, end - i - 1);
    const size_t colon = std::min(place.find(':'), place.size());
    // Numbered places advance the count too: in "{1}{}" the second place also takes argument 1.
    size_t number = nextArgument++;
    if (colon > 0 && std::from_chars(place.data(), place.data() + colon, number).ptr != place.data() + colon)
      return false;
    if (number >= arguments.size()) return false;
    const std::string_view how = colon < place.size() ? place.substr(colon + 1) : std::string_view();
    if (!WriteArgument(result, arguments[number].Get(), how, form)) return false;
    i = end;
  }
  return true;
}

std::string FormatAll(std::string_view text, std::span<const FormatArgument> arguments, const NumberForm& form) {
  std::string result;
  if (TryFormatAll(result, text, arguments, form)) return result;
  Log::Write(Log::Level::Error, std::string("[Format] a text cannot be filled: ").append(text));
  return std::string(text);
}

}  // namespace engine
