// Two saves of one player that disagree, and what each choice between them does.
#pragma once
#include <functional>
#include <string>

#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

struct PlayerData;

struct SessionConflictLayerData {
  std::string Content;  // ready text
  std::function<void()> OnCancel{}, OnOverwriteLocal{}, OnLoadFromServer{};
  Saved<PlayerData> LocalPlayerData{}, ServerPlayerData{};  // an absent one is shown as a new account
};

}  // namespace game
