#include "tests/app/finger/errands.h"

#include <algorithm>

#include "config/records/quests.h"
#include "core/game_mode.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "engine/screen/button.h"
#include "playerdata/data_manager.h"
#include "progression/quests/screens/quest_hud.h"
#include "save/records/player_data.h"
#include "tests/app/finger/eyes.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

constexpr double Often = 85;  // he follows the same sign

// Where he goes by himself, and after how many seconds again: sooner when it is marked.
struct Round {
  std::string_view way;
  double rest;
};
constexpr Round Rounds[] = {{"Main/Modes", 200},      {"Main/Inventory", 400}, {"Main/Shop", 500},
                            {"Main/BattlePass", 600}, {"Side/Quests", 500},    {"Main/MainQuests", 900},
                            {"Side/Mail", 900},       {"Profile", 1e6},        {"Side/Settings", 1e6}};

// Nobody opens his bag before a boss.
bool IsInPeace() {
  constexpr float Near = 14;
  const Vector3 here = RunningGame::Hero().Position();
  return !RunningGame::Hero().IsDead() && std::ranges::none_of(EnemyRegistry::AllEnemies(), [&](const auto& enemy) {
    return enemy && !enemy->IsDead() && IsBoss(enemy->EnemyType()) && Distance(enemy->Position(), here) < Near;
  });
}

}  // namespace

bool Errands::ClaimTheQuest() {
  const auto button = Eyes::Part(LayerType::HUD, "Area/Quest/Complete");
  const QuestData* const quest = button ? QuestHUDUI::FindNextQuest() : nullptr;
  if (!quest || !Eyes::CanTouch(button)) return false;
  he_.Write(Format("claims quest {0}", quest->ID));
  he_.thumb.Touch(button);
  return true;
}

// To the screen on which it is done.
bool Errands::FollowTheQuest() {
  using enum QuestType;
  constexpr QuestType DoneOnAScreen[] = {UpgradeSlot, Merge,        OpenChestShop, OpenPetEgg,
                                         DigTreasure, PlayPetEvent, PlayTower,     PlayTimeMinutes};
  const auto panel = he_.isCurious ? Eyes::Part(LayerType::HUD, "Area/Quest/Running") : Ref<SceneObject>();
  const QuestData* const quest = Eyes::CanTouch(panel) ? QuestHUDUI::FindNextQuest() : nullptr;
  const double rest = he_.KnowsTheGame() ? 3 * Often : Often;
  if (!quest || std::ranges::count(DoneOnAScreen, quest->QuestType) == 0 || !he_.HasRested("Quest", rest)) return false;
  he_.Write("follows the quest");
  he_.thumb.Touch(panel);
  return true;
}

// A red dot is worth a look, and so is the shop with a full purse. Who knows the game goes round anyway.
bool Errands::LookAtWhatIsMarked() {
  constexpr int FullPurse = 100;
  const auto hud = he_.isCurious && !he_.KnowsTheGame() ? Eyes::Part(LayerType::HUD, "Area") : Ref<SceneObject>();
  if (!hud) return false;
  const bool isRich = DataManager::PlayerData->Gem >= FullPurse;
  for (const auto& button : hud->GetAllInChildren<Selectable>()) {
    const Ref<SceneObject> element(button->Owner());
    const bool isTempting = Eyes::IsMarked(*element) || (isRich && element->Name() == "Shop");
    if (!isTempting || !button->IsUsable() || !Eyes::CanTouch(element) || !he_.HasRested(element->Name(), Often))
      continue;
    he_.Write("looks at " + element->Name());
    he_.thumb.Touch(element);
    return true;
  }
  return false;
}

// It stays for some seconds. Nobody takes what he hasn't looked at.
bool Errands::TakeAnOffer() {
  constexpr double Rest = 30, Look = 1;
  constexpr float Share = 0.5f;
  if (!he_.KnowsTheGame()) return false;
  for (const char* const offer : {"StatOffers/Advert/Panel/Buy", "StatOffers/Gems/Panel/Buy"}) {
    const auto button = Eyes::Part(LayerType::HUD, offer);
    if (!Eyes::CanTouch(button) || !he_.HasRested(offer, Rest) || !he_.WouldPay(*button, Share)) continue;
    he_.thumb.Wait(Look);
    if (!Eyes::CanTouch(button)) continue;
    he_.Write(Format("takes {0}", offer));
    he_.thumb.Touch(button);
    return true;
  }
  return false;
}

// To the page that has waited longest for its turn. Some of the ways are folded up.
bool Errands::GoRound() {
  if (!he_.KnowsTheGame() || !RunningGame::IsInWorld() || GameMode::IsInGameMode() || !IsInPeace()) return false;
  const auto fold = Eyes::Part(LayerType::HUD, "Area/Side/Expand");
  const auto wayOf = [](const Round& round) { return Eyes::Part(LayerType::HUD, Format("Area/{0}", round.way)); };
  const Round* next = nullptr;
  double longest = 1;
  for (const Round& round : Rounds) {
    const auto way = wayOf(round);
    const auto sign = way || !round.way.starts_with("Side") ? way : fold;
    const double rest = sign && Eyes::IsMarked(*sign) ? round.rest / 2 : round.rest;
    const double waited = he_.SecondsSince(std::string(round.way)) / rest;
    if (waited > longest && Eyes::CanTouch(sign)) next = &round, longest = waited;
  }
  if (!next || !he_.HasRested(std::string(next->way), 0)) return false;
  if (!wayOf(*next)) he_.thumb.Touch(fold);
  const auto way = wayOf(*next);
  if (!Eyes::CanTouch(way)) return false;
  he_.Write(Format("goes to {0}", next->way));
  he_.thumb.Touch(way);
  return true;
}

}  // namespace game
