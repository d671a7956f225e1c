// Links the player's save to an account elsewhere, or unlinks it. One button for each service.
#pragma once
#include <map>
#include <string>

#include "engine/screen/text.h"
#include "server/account_link_manager.h"
#include "ui/widgets/action_buttons.h"

namespace game {

class SettingExternalAccountButton : public ButtonBase {
 public:
  void OnStarted() override;
  void OnButtonClicked() override;
  void RefreshState();

  // The account holds another save: the player says which of the two goes on.
  Task<> ShowConflictLayer(std::string conflictJson);
  Task<> ForceLinkKeepLocal(Saved<PlayerData> givenUp);
  Task<> ForceLinkLoadServer();
  // This device begins anew; the account keeps the save.
  Task<> DoUnlink();

 private:
  Task<> Link();
  Task<> AskToUnlink();
  void Track(const char* event) const;

  ExternalAuthProvider _provider = ExternalAuthProvider::Google;
  Ref<Text> displayNameText;
  Ref<SceneObject> linkGroup, unlinkGroup;  // shown while there is no link, and while there is one
  DESCRIBE_MORE(SettingExternalAccountButton, ButtonBase, _provider, displayNameText, linkGroup, unlinkGroup)

  CALLABLE(SettingExternalAccountButton, RefreshState)

  std::string conflictExternalId_;
  // For links that failed, by account: if only the answer got lost, the next one there meets no conflict.
  std::map<std::string, Saved<PlayerData>> givenUp_;
};

}  // namespace game
