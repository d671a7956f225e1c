// What a tester sees of the account tool: what it last did, red when it failed, and its questions.
#pragma once
#include <string>

#include "core/prelude.h"
#include "devtools/account/runtime_account_tool.h"

namespace engine {
class Text;
}

namespace game {

class AccountToolView final : public Component {
 public:
  void OnCreated() override;

 private:
  void ShowStatus(const std::string& message, bool isError);
  void Ask(const std::string& title, const std::string& message, const RuntimeAccountTool::Answer& answer);
  void Close(bool yes);
  void Yes() { Close(true); }
  void No() { Close(false); }

  Ref<RuntimeAccountTool> tool;
  Ref<Text> statusText, questionText;
  Ref<SceneObject> question;
  Color done{0.2f, 0.45f, 0.2f, 1}, failed{0.8f, 0.15f, 0.1f, 1};
  DESCRIBE(AccountToolView, tool, statusText, questionText, question, done, failed)
  CALLABLE(AccountToolView, Yes, No)

  RuntimeAccountTool::Answer answer_;
};

}  // namespace game
