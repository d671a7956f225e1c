// A field into which the player types.
#pragma once
#include "engine/base/wired_event.h"
#include "engine/screen/button.h"
#include "engine/screen/text.h"

namespace engine {

struct KeyEvent;
struct TextEvent;

class InputField final : public Selectable, public ClickHandler, public DragHandler {
 public:
  enum class Content { Any, Integer, Decimal, Name, Email, Password };

  const std::string& GetText() const { return text; }
  void SetText(std::string_view value) { Set(value, true); }
  void SetTextWithoutNotify(std::string_view value) { Set(value, false); }
  bool IsReadOnly() const { return readOnly; }
  void SetReadOnly(bool value) { readOnly = value; }
  void SetCharacterLimit(int most) { characterLimit = most; }  // 0: none

  bool IsEditing() const { return editing_; }
  void BeginEditing();  // takes the focus and opens the phone's keyboard
  void EndEditing();

  WiredEvent<std::string> onValueChanged;
  WiredEvent<std::string> onEndEdit;  // with the text, when the focus goes

  void OnChecked() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnUpdate() override;
  void OnDeselect() override;
  void OnPointerClick(Touch& touch) override;
  void OnDrag(Touch& touch) override;

 private:
  void Set(std::string_view value, bool notify);
  void OnKey(const KeyEvent& key);
  void OnTyped(const TextEvent& typed);
  void Insert(std::string_view typed);
  void Erase(size_t from, size_t to);
  void TakeBack();
  bool Accepts(char32_t character, std::string_view before) const;
  void Show();
  void ShowCaret();
  void PlaceCursor(Touch& touch);

  std::string text;
  Ref<Text> label, placeholder;
  Ref<RectTransform> caret;
  Content contentType = Content::Any;
  int characterLimit = 0;
  bool readOnly = false;
  DESCRIBE_MORE(InputField, Selectable, text, label, placeholder, caret, contentType, characterLimit, readOnly,
                onValueChanged, onEndEdit)

  size_t cursor_ = 0;                  // in bytes
  size_t cursorCharacter_ = 0;         // in characters of what is shown
  float restX_ = NAN, restInset_ = 0;  // where the label stands before it moves along
  double shownSince_ = 0;              // the caret, which blinks
  std::string unfinished_;
  std::vector<bool> taken_;  // of the letters that a phone's keyboard sent and remembers: which the field took
  bool editing_ = false;
};
DESCRIBE_ENUM(InputField::Content, Any, Integer, Decimal, Name, Email, Password)

}  // namespace engine
