// Changes the player's save in the running game, for testers: gives items, sets numbers, opens maps, ends tutorials,
// removes the account. It comes by seven quick taps on the version in the settings, where the deployment names a
// "DeveloperPassword" (docs/tools.md). Its template wires most operations to buttons; many read an input field first.
//
// Whatever is done is told by OnStatusChanged. These texts are for testers, not for players.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/event.h"
#include "engine/base/format.h"

namespace engine {
class Button;
class InputField;
class Toggle;
}  // namespace engine

namespace game {

enum class RankType;
enum class StatType;

// Makes the tool when it is first asked for: nobody else pays for it. It is made once in a run, and not at all in a
// deployment without a password.
class AccountToolDoor final : public Component {
 public:
  void Open();

 private:
  std::string tool = "devtools/account_tool";
  DESCRIBE(AccountToolDoor, tool)
  CALLABLE(AccountToolDoor, Open)
};

class RuntimeAccountTool final : public Component {
 public:
  static Ref<RuntimeAccountTool> Instance();  // gone for the rest of the run after a wrong password

  Event<const std::string&, bool> OnStatusChanged;  // the bool: it failed
  using Answer = std::function<void(bool)>;
  Event<const std::string&, const std::string&, const Answer&> OnConfirmRequired;  // a title and a question

  // ---- the panel ----
  void ToggleToolPanel();
  void OffToolPanel();
  void SyncIsNativeToggle();
  void SyncAutoPlayToggle();
  void CheckPasswordProtection();
  void ConfirmPassword();
  void SetStatus(const std::string& message, bool isError);
  void RequestConfirmation(const std::string& title, const std::string& message, const Answer& answer);
  bool ValidateRuntime();  // false, and said so, without a player
  int BiomeLevel() const { return biomeLevel; }

  // ---- what the player has ----
  void AddAllWeapons();
  void AddAllArmors();
  void AddAllPets();
  void AddAllRelics();
  void AddRelicById();
  void AddRelicById(int id);
  void AddGem() { AddGem(gemAmountToAdd); }
  void AddGem(int amount);
  void SetPetStoneCount();
  void SetPetEggCount();
  void SetRelicShovel();
  void SetRelicShovel(int count);
  void SetRelicDust();
  void SetRelicDust(int count);
  void SetTeleportCounts();  // no free one is left, and so many were bought

  // ---- how strong the hero is ----
  void SetMaxHP();
  void SetSlash();
  void SetPierce();
  void SetStrike();
  void SetMagic();
  void SetMoveSpeed();
  void SetStatDirectly(StatType stat, float value);
  void SetSelectedCharacterId();

  // ---- how far the player has come ----
  void SetBiomeLevel(std::string text);
  void UnlockBiome();
  void UnlockBiome(int map);
  void TeleportToBiome();
  void TeleportToBiome(int map);
  void AddBossKill();
  void AddBossKill(int id);
  void AddBossKillById() { AddBossKill(); }
  void AddBossKillById(int id) { AddBossKill(id); }
  void AddBossKilled() { AddBossKill(); }
  void CompleteAllTutorials();  // and ends the game
  void SetTowerCurrentFloor();
  void SetArenaPoint();
  void SetArenaPoint(int points);
  void SetArenaToken();
  void SetArenaToken(int tokens);
  void SetArenaRank();
  void SetArenaRank(int number);
  void SetArenaRank(RankType rank);
  void ResetArenaClaimReward();
  void DebugResetBattlePass();  // the running season begins anew

  // ---- aids ----
  void ToggleRespawnCooldownOverride();
  void CopyDeviceID();
  void OnIsNativeToggleChanged(bool on);
  void OnAutoPlayToggleChanged(bool on);
  void OnDebugOverlayToggleChanged(bool on);
  void ToggleDebugOverlay();

  // ---- the end ----
  void RemoveAccount();
  Task<> ExecuteRemoveAccount();  // from the server and from this device; ends the game

  void OnCreated() override;

 private:
  template <class... Arguments>
  void Tell(std::string_view text, const Arguments&... arguments);
  template <class... Arguments>
  void Fail(std::string_view text, const Arguments&... arguments);
  void WithNumber(const Ref<InputField>& field, std::string_view name, const std::function<void(int)>& action);
  void SetStat(const Ref<InputField>& field, StatType stat, std::string_view name);
  template <class List, class Give>
  void GiveAll(const List* list, std::string_view name, std::string_view source, Give give);
  void ReadBiomeLevel(const Ref<InputField>& field);
  void GiveRank(RankType rank);

  int gemAmountToAdd = 1000, biomeLevel = 1;
  Ref<SceneObject> _toolPanel, _passwordPanel;
  Ref<InputField> _passwordInputField;
  Ref<Button> _confirmPasswordButton, _resetArenaClaimRewardButton;
  Ref<Toggle> _debugOverlayToggle, _isNativeToggle, _autoPlayToggle;
  Ref<InputField> _biomeLevelInputField, _biomeTeleportInputField, _maxHpInputField, _slashInputField,
      _pierceInputField, _strikeInputField, _magicInputField, _moveSpeedInputField, _teleportPurchasedCountInputField,
      _towerFloorInputField, _petStoneInputField, _petEggInputField, _selectedCharacterIdInputField,
      _relicShovelInputField, _relicDustInputField, _relicIdInputField, _arenaPointInputField, _arenaTokenInputField,
      _arenaRankInputField, _bossIdInputField;
  DESCRIBE(RuntimeAccountTool, gemAmountToAdd, biomeLevel, _toolPanel, _passwordPanel, _passwordInputField,
           _confirmPasswordButton, _resetArenaClaimRewardButton, _debugOverlayToggle, _isNativeToggle, _autoPlayToggle,
           _biomeLevelInputField, _biomeTeleportInputField, _maxHpInputField, _slashInputField, _pierceInputField,
           _strikeInputField, _magicInputField, _moveSpeedInputField, _teleportPurchasedCountInputField,
           _towerFloorInputField, _petStoneInputField, _petEggInputField, _selectedCharacterIdInputField,
           _relicShovelInputField, _relicDustInputField, _relicIdInputField, _arenaPointInputField,
           _arenaTokenInputField, _arenaRankInputField, _bossIdInputField)

  // Those that a button calls without an argument, whatever else has their name.
  using Call = void (RuntimeAccountTool::*)();
  static constexpr Method<Call> Plain(const char* name, Call call) { return {name, call}; }

 public:
  static constexpr auto Methods() {
    using Tool = RuntimeAccountTool;
    return MakeMembers(
        Plain("OffToolPanel", &Tool::OffToolPanel), Plain("AddAllWeapons", &Tool::AddAllWeapons),
        Plain("AddAllArmors", &Tool::AddAllArmors), Plain("AddAllPets", &Tool::AddAllPets),
        Plain("AddAllRelics", &Tool::AddAllRelics), Plain("AddRelicById", &Tool::AddRelicById),
        Plain("AddGem", &Tool::AddGem), Plain("SetPetStoneCount", &Tool::SetPetStoneCount),
        Plain("SetPetEggCount", &Tool::SetPetEggCount), Plain("SetRelicShovel", &Tool::SetRelicShovel),
        Plain("SetRelicDust", &Tool::SetRelicDust), Plain("SetTeleportCounts", &Tool::SetTeleportCounts),
        Plain("SetMaxHP", &Tool::SetMaxHP), Plain("SetSlash", &Tool::SetSlash), Plain("SetPierce", &Tool::SetPierce),
        Plain("SetStrike", &Tool::SetStrike), Plain("SetMagic", &Tool::SetMagic),
        Plain("SetMoveSpeed", &Tool::SetMoveSpeed), Plain("SetSelectedCharacterId", &Tool::SetSelectedCharacterId),
        Plain("UnlockBiome", &Tool::UnlockBiome), Plain("TeleportToBiome", &Tool::TeleportToBiome),
        Plain("AddBossKill", &Tool::AddBossKill), Plain("CompleteAllTutorials", &Tool::CompleteAllTutorials),
        Plain("SetTowerCurrentFloor", &Tool::SetTowerCurrentFloor), Plain("SetArenaPoint", &Tool::SetArenaPoint),
        Plain("SetArenaToken", &Tool::SetArenaToken), Plain("SetArenaRank", &Tool::SetArenaRank),
        Plain("DebugResetBattlePass", &Tool::DebugResetBattlePass),
        Plain("ToggleRespawnCooldownOverride", &Tool::ToggleRespawnCooldownOverride),
        Plain("CopyDeviceID", &Tool::CopyDeviceID), Plain("RemoveAccount", &Tool::RemoveAccount),
        Method{"SetBiomeLevel", &Tool::SetBiomeLevel});
  }

 private:
  bool isOverlayStarted_ = false;
};

// ---- implementation of the templates ----

template <class... Arguments>
void RuntimeAccountTool::Tell(std::string_view text, const Arguments&... arguments) {
  SetStatus(Format(text, arguments...), false);
}
template <class... Arguments>
void RuntimeAccountTool::Fail(std::string_view text, const Arguments&... arguments) {
  SetStatus(Format(text, arguments...), true);
}

}  // namespace game
