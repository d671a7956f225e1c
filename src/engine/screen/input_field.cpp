/*
 * Lets the player edit a line of text shown by a label. BeginEditing subscribes to the window's
 * keys and typed text, and EndEditing undoes that and reports the result. Changes go through
 * Insert or Erase to Set, which stores the text, and Show then brings the label, placeholder and
 * caret up to date. The cursor is a byte offset into UTF-8 text, while the label counts code
 * points, so both directions need converting.
 */
#include "engine/screen/input_field.h"

#include <algorithm>

#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/device/device.h"
#include "engine/picture/window.h"
#include "engine/text/unicode.h"

COMPONENT(engine::InputField)

namespace engine {
namespace {

constexpr char32_t HiddenLetter = U'\u2022';

bool IsPlainLetter(char32_t c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool IsDigit(char32_t c) { return c >= '0' && c <= '9'; }

// Skips back over the bytes of the form 10xxxxxx that continue a code point. In a text of the two
// bytes C3 A9 it goes from 2 to 0; at the start it stays at 0.
size_t PreviousCodePoint(std::string_view text, size_t from) {
  while (from > 0 && (static_cast<uint8_t>(text[--from]) & 0xC0) == 0x80) {
  }
  return from;
}

}  // namespace

// ---- the text ----

bool InputField::Accepts(char32_t c, std::string_view before) const {
  if (c < ' ' || c == 0x7F) return false;
  switch (contentType) {
    case Content::Any:
    case Content::Password: return true;
    // A minus counts only at the very start, so it depends on what stands before the cursor, not
    // on the whole text.
    case Content::Integer: return IsDigit(c) || (c == '-' && before.empty());
    case Content::Decimal:
      return IsDigit(c) || (c == '-' && before.empty()) ||
             ((c == '.' || c == ',') && text.find_first_of(".,") == text.npos);
    case Content::Name:
      return IsLetterOrDigit(c) || c >= 0x300 || ((c == ' ' || c == '-' || c == '_') && !before.empty());
    case Content::Email:
      return IsPlainLetter(c) || IsDigit(c) ||
             (c < 0x80 &&
              std::string_view("@.!#$%&'*+-/=?^_`{|}~").find(static_cast<char>(c)) != std::string_view::npos);
  }
  return true;
}

void InputField::Set(std::string_view value, bool notify) {
  if (text == value) return;
  text = value;
  // A shorter text may have left the cursor beyond its end. Outside of editing it simply goes to
  // the end.
  cursor_ = std::min(cursor_, text.size());
  if (!editing_) cursor_ = text.size();
  Show();
  if (notify) onValueChanged(text);
}

void InputField::Insert(std::string_view typed) {
  std::string changed = text;
  size_t at = cursor_;
  auto length = static_cast<int>(Decode(text).size());
  for (const char32_t c : Decode(typed)) {
    // One entry for each code point that was sent, also for refused ones, since TakeBack needs to
    // know which of them arrived. The limit counts code points; 0 or less means none.
    taken_.push_back(Accepts(c, std::string_view(changed).substr(0, at)) &&
                     (characterLimit <= 0 || length < characterLimit));
    if (!taken_.back()) continue;
    std::string piece;
    Append(piece, c);
    changed.insert(at, piece);
    at += piece.size(), ++length;
  }
  // Moved before Set, which shows the text and the cursor together.
  cursor_ = at;
  Set(changed, true);
  // Set returns early if nothing was accepted. The label must still lose the unfinished letters
  // that stood there.
  Show();
}

void InputField::Erase(size_t from, size_t to) {
  if (from >= to) return;
  std::string changed = text;
  changed.erase(from, to - from);
  cursor_ = from;
  Set(changed, true);
}

// A phone's keyboard takes back letter by letter what it sent, also what never came into the field.
void InputField::TakeBack() {
  // If "1a" was sent to an Integer field, the first step back only drops the refused a, and the
  // second erases the 1. An empty list means that the text was there before, so it is erased as
  // usual.
  const bool wasTaken = taken_.empty() || taken_.back();
  if (!taken_.empty()) taken_.pop_back();
  if (wasTaken) Erase(PreviousCodePoint(text, cursor_), cursor_);
}

// ---- editing ----

void InputField::BeginEditing() {
  if (editing_ || readOnly || !IsUsable()) return;
  editing_ = true;
  cursor_ = text.size();
  taken_.clear();
  Touches::Select(Ref<SceneObject>(Owner()));
  Window::KeyChanged().Add(this, &InputField::OnKey);
  Window::Typed().Add(this, &InputField::OnTyped);
  const auto corners = RectTransform::Of(Owner())->WorldCorners();
  Window::BeginTyping({corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y});
  Show();
}

void InputField::EndEditing() {
  // Return, a lost selection and switching off can all lead here, one after the other. Only the
  // first ends the editing, so onEndEdit runs once, and a listener that disables the field doesn't
  // start it again.
  if (!std::exchange(editing_, false)) return;
  unfinished_.clear();
  Window::KeyChanged().Remove(this, &InputField::OnKey);
  Window::Typed().Remove(this, &InputField::OnTyped);
  Window::EndTyping();
  Show();
  onEndEdit(text);
}

void InputField::OnTyped(const TextEvent& typed) {
  // Letters still being composed are kept apart from the text. They are shown but neither checked
  // nor reported until the finished text arrives and replaces them.
  unfinished_ = typed.unfinished ? typed.text : "";
  typed.unfinished ? Show() : Insert(typed.text);
}

// Backspace has two ways: from an on-screen keyboard it goes through TakeBack, otherwise it erases
// back to the previous character. Pasted text clears taken_, because the keyboard never sent those
// letters.
void InputField::OnKey(const KeyEvent& key) {
  if (!key.pressed) return;
  if (key.key == "Backspace")
    key.onScreen ? TakeBack() : Erase(PreviousCharacter(text, cursor_), cursor_);
  else if (key.key == "Delete")
    Erase(cursor_, NextCharacter(text, cursor_));
  else if (key.key == "Left")
    cursor_ = PreviousCharacter(text, cursor_);
  else if (key.key == "Right")
    cursor_ = NextCharacter(text, cursor_);
  else if (key.key == "Home")
    cursor_ = 0;
  else if (key.key == "End")
    cursor_ = text.size();
  else if (key.key == "V" && key.control)
    Insert(Device::Clipboard()), taken_.clear();
  else if (key.key == "C" && key.control && contentType != Content::Password)
    Device::SetClipboard(text);
  else if (key.key == "Escape" || key.key == "Return" || key.key == "Keypad Enter")
    return EndEditing();
  // Starts the blinking anew, so the caret is visible right after a key.
  shownSince_ = Time::UnscaledNow();
  Show();
}

// ---- how it looks ----

void InputField::Show() {
  if (!label) return;
  std::string shown = text;
  size_t cursor = cursor_;
  // Goes only into the copy that is shown, with the cursor placed behind it.
  shown.insert(cursor, unfinished_);
  cursor += unfinished_.size();
  // Counted before a password is hidden. It stays right afterwards, because each code point is
  // replaced by exactly one dot.
  cursorCharacter_ = Decode(std::string_view(shown).substr(0, cursor)).size();
  if (contentType == Content::Password) shown = Encode(std::u32string(Decode(shown).size(), HiddenLetter));
  // Typed tags must appear as plain letters, not change the look.
  label->SetMarkup(false);
  label->SetText(shown);
  if (placeholder) placeholder->Owner().SetActive(shown.empty() && !editing_);
  if (caret) caret->Owner().SetActive(editing_);
  if (editing_)
    ShowCaret();
  else if (!std::isnan(restX_))
    label->GetRect().SetAnchoredPosition({restX_, label->GetRect().AnchoredPosition().y});
}

// The line between two letters; a text longer than the field moves along with it.
void InputField::ShowCaret() {
  if (!caret) return;
  const float blank = label->Size() * 0.26f;
  const Rect room = label->GetRect().LocalRect();
  float x = room.x;
  size_t last = 0;
  bool found = false;
  // Finds the last letter before the cursor and puts the caret just behind its right edge. Without
  // such a letter it stays at the left edge of the label.
  for (const TextCharacter& letter : label->Characters())
    if (letter.character < cursorCharacter_ && (!found || letter.character >= last))
      x = std::max(letter.corners[0].x, letter.corners[3].x) + label->Size() * 0.04f, last = letter.character,
      found = true;
  // Characters between that letter and the cursor have no corners to measure, so each gets an
  // estimated width. With the cursor after 4 characters and the last letter being number 1, there
  // are 4 - 2 = 2 of them.
  const size_t blanks = cursorCharacter_ - (found ? last + 1 : 0);
  x += static_cast<float>(blanks) * blank;
  // How far the caret would stand outside. In a room 200 wide with the caret at 230 from its left
  // edge, the label moves 30 to the left and the caret stays at 200.
  const float beyond = std::max(x - (room.x + room.width), 0.0f);
  const Vector2 at = label->GetRect().AnchoredPosition();
  label->GetRect().SetAnchoredPosition({restX_ - beyond, at.y});
  caret->SetAnchors({0, 0.5f}, {0, 0.5f});
  caret->SetAnchoredPosition({x - room.x - beyond + restInset_, 0});
}

void InputField::OnChecked() {
  Selectable::OnChecked();
  if (!label) label = GetInChildren<Text>(Search::WithInactive);
}
void InputField::OnEnabled() {
  Selectable::OnEnabled();
  cursor_ = text.size();
  // Taken only once: later the label may be shifted by a long text, and that must not become its
  // resting place.
  if (label && std::isnan(restX_)) {
    restX_ = label->GetRect().AnchoredPosition().x;
    restInset_ = label->GetRect().OffsetMin().x;
  }
  Show();
}
void InputField::OnDisabled() {
  EndEditing();
  Selectable::OnDisabled();
}

void InputField::OnUpdate() {
  if (!editing_ || !caret) return;
  // Lit for the first 0.6 of each second, in unscaled time, so it doesn't depend on the speed of
  // the game.
  const bool lit = std::fmod(Time::UnscaledNow() - shownSince_, 1.0) < 0.6;
  if (const Ref<Graphic> line = caret->Get<Graphic>()) line->SetEnabled(lit);
}

// ---- touches ----

void InputField::OnDeselect() {
  Selectable::OnDeselect();
  EndEditing();
}
void InputField::OnPointerClick(Touch& touch) {
  // Sets the cursor to the end first; PlaceCursor then moves it to the touch if that can be found
  // in the label.
  BeginEditing();
  PlaceCursor(touch);
}
void InputField::OnDrag(Touch& touch) { PlaceCursor(touch); }

void InputField::PlaceCursor(Touch& touch) {
  if (!editing_ || !label) return;
  const auto point = label->GetRect().ScreenToLocal(touch.position, touch.camera);
  if (!point) return;
  // The cursor goes behind each letter whose middle lies left of the touch: a letter from 10 to 20
  // is passed once the touch is beyond 15. A touch before the first middle gives 0.
  size_t characters = 0;
  for (const TextCharacter& letter : label->Characters())
    if (point->x > (letter.corners[0].x + letter.corners[3].x) / 2)
      characters = std::max<size_t>(characters, letter.character + 1);
  // Turns the number of code points into bytes of the real text. That also works for a password,
  // where the label shows dots of another byte length.
  cursor_ = Encode(std::u32string_view(Decode(text)).substr(0, characters)).size();
  shownSince_ = Time::UnscaledNow();
  Show();
}

}  // namespace engine
