/*
 * Fills the card of an opponent and starts the fight against him. SetData keeps a copy of the
 * opponent, and both the profile and the challenge work from that copy. It also works out which
 * attack and which defence are his strongest, to show a sign for each. Challenge checks the season
 * first, then tries to enter for a ticket, and only then raises the loading picture and its lock,
 * which ArenaUIManager takes away again if the arena doesn't open.
 */
#include "modes/arena/screens/competitor_ui.h"

#include <algorithm>

#include "analytics/gameplay_tracking_runtime.h"
#include "analytics/tracking_event.h"
#include "analytics/tracking_service.h"
#include "combat/hits/damage_calculator.h"
#include "config/config_holder.h"
#include "core/game_events.h"
#include "core/number_texts.h"
#include "engine/base/format.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "modes/arena/arena_mode.h"
#include "modes/match/ticket_deals.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "ui/items/portrait.h"
#include "ui/layer_manager.h"
#include "ui/screen_fitting.h"

COMPONENT(game::CompetitorUI)

namespace game {
namespace {

// Worked out with the "player" definitions, so opponents are measured by the rules of players.
float Final(const ArenaOpponentData& opponent, StatType stat) {
  return DamageCalculator::CalculateFinalStat(&opponent, stat, StatDefinitionDatabase::Load("player"));
}

// Of equals the first counts.
StatType StrongestAttack(const ArenaOpponentData& opponent) {
  constexpr StatType Attacks[] = {StatType::SlashAttack, StatType::PierceAttack, StatType::StrikeAttack,
                                  StatType::MagicAttack};
  return *std::ranges::max_element(Attacks, {}, [&](StatType stat) { return Final(opponent, stat); });
}

StatType StrongestDefense(const ArenaOpponentData& opponent) {
  struct Defense {
    StatType against, resistance;
  };
  constexpr Defense Defenses[] = {{StatType::SlashDefense, StatType::SlashResistance},
                                  {StatType::PierceDefense, StatType::PierceResistance},
                                  {StatType::StrikeDefense, StatType::StrikeResistance},
                                  {StatType::MagicDefense, StatType::MagicResistance}};
  // Defence and resistance count together: 40 + 10 loses to 30 + 25. The result is the defence
  // stat alone, which stands for the pair.
  const auto sum = [&](const Defense& each) {
    return Final(opponent, each.against) + Final(opponent, each.resistance);
  };
  return std::ranges::max_element(Defenses, {}, sum)->against;
}

void ShowSign(const Ref<Image>& image, const Ref<Sprite>& sign) {
  // Without a sign the image is hidden, so a refilled card doesn't keep the one before.
  image->Owner().SetActive(sign != nullptr);
  if (sign) image->SetSprite(sign);
}

void ReportBegin(const ArenaOpponentData& opponent) {
  // The id is set first, since the report below carries it.
  ArenaMode::PlayId() = Random::Identifier().substr(0, 10);
  TrackingService::TrackBattleStartPvp(
      ArenaMode::PlayId(), GameplayTrackingRuntime::GetCachedStatParameters(), DataManager::GetArenaPoints(),
      opponent.ArenaPoint, GameplayTrackingRuntime::CreateCompetitorCachedStatParameters(opponent), opponent.IsFake);
}

}  // namespace

void CompetitorUI::OnCreated() {
  _challengeButton->Sells([] { return Price{.Kind = RewardType::ArenaTicket, .Amount = 1}; },
                          [this](const Price&) { Challenge(); });
  _profileButton->onClick.Add(this, &CompetitorUI::ShowProfile);
}

void CompetitorUI::SetData(const ArenaOpponentData& opponent) {
  opponent_ = opponent;
  _avtImage->SetSprite(PortraitOf(opponent.SelectedCharacterId));
  _nameText->SetText(opponent.Name);
  _combatPower->SetText(InfinityHelper::FormatValue(opponent.CombatPower));
  _rankPoint->SetText(Format("{0}", opponent.ArenaPoint));
  _winPointText->SetText(Format("+{0}", opponent.WinPoint));
  _winPointText->SetColor(_winPointColor);
  _losePointText->SetText(Format("-{0}", opponent.LosePoint));
  _losePointText->SetColor(_losePointColor);

  const StatType attack = StrongestAttack(opponent), defense = StrongestDefense(opponent);
  const Ref<Sprite> ofAttack = Config().GetStatIcon(attack), ofDefense = Config().GetStatIcon(defense);
  // Turns the stat into a damage type by its distance from StatType::Attack, so a stat two after
  // it becomes type 2. The order of both enums has to match.
  const auto kind = static_cast<DamageType>(static_cast<int>(attack) - static_cast<int>(StatType::Attack));
  ShowSign(_highestDamageStatImage, ofAttack ? ofAttack : Config().GetDamageTypeBadgeSprite(kind));
  ShowSign(_highestDefenseStatImage, ofDefense ? ofDefense : Config().GetArmorTypeBadgeSprite(defense));
  _challengeButton->Refresh();
}

void CompetitorUI::ShowProfile() { LayerManager::Instance()->ShowProfileLayer(&opponent_); }

// Between seasons a fight would count for nothing: the lobby tells when it opens again. The picture covers the way
// there, which may take its time, and the arena's HUD removes it should the way lead nowhere.
void CompetitorUI::Challenge() {
  const auto layers = LayerManager::Instance();
  // Asked before the entry, so no ticket is spent between seasons.
  if (int64_t secondsLeft; DataManager::IsArenaSeasonWaiting(secondsLeft)) return layers->ShowArenaLayer();
  // Holds its own copy, so it stays valid even if the card is filled anew or gone before it is
  // called.
  const auto begin = [opponent = opponent_] { ReportBegin(opponent); };
  // A refused entry ends here, before a picture or lock that would have to be taken back.
  if (!EnterForTicket(GameModeType::Arena, RewardType::ArenaTicket, DataManager::ConsumeArenaTickets, opponent_, begin))
    return;
  GameEvents::OnShowLoadingPVP(true);
  if (const auto blocker = UIFullScreenBlocker::Instance()) blocker->Lock(ArenaMode::EntranceLock);
}

}  // namespace game
