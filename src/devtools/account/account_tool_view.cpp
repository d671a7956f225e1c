/*
 * Puts the tool's reports and questions on the screen. It listens to the tool's two events; a
 * question keeps its callback in answer_ until Yes or No reaches Close, which hides it and passes
 * the answer on.
 */
#include "devtools/account/account_tool_view.h"

#include <utility>

#include "engine/base/register.h"
#include "engine/screen/text.h"

COMPONENT(game::AccountToolView)

namespace game {

void AccountToolView::OnCreated() {
  tool->OnStatusChanged.Add(this, &AccountToolView::ShowStatus);
  tool->OnConfirmRequired.Add(this, &AccountToolView::Ask);
  question->SetActive(false);
}

void AccountToolView::ShowStatus(const std::string& message, bool isError) {
  statusText->SetText(message);
  statusText->SetColor(isError ? failed : done);
}

void AccountToolView::Ask(const std::string& title, const std::string& message,
                          const RuntimeAccountTool::Answer& answer) {
  // A new question replaces one that is still open, whose callback is then never called.
  answer_ = answer;
  questionText->SetText("<size=120%>" + title + "</size>\n\n" + message);
  question->SetActive(true);
}

void AccountToolView::Close(bool yes) {
  question->SetActive(false);
  // Taken out before it is called, so a second press finds nothing, and a callback that asks again
  // can store its own answer.
  if (const auto answer = std::exchange(answer_, {})) answer(yes);
}

}  // namespace game
