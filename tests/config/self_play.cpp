/*
 * Plays the running game frame by frame in place of a human and books what each frame was spent
 * on. The constructor makes and saves a player, starts the game and hooks the books to its events.
 * From then on each frame may tend the gear, steers the hero towards the region in work_ or hands
 * it to auto play, steps the game and notes the result. A null work_ leaves the hero free to roam.
 * Following a quest means choosing work_ and a condition for being done, then running frames until
 * that holds or the time is up.
 */
#include "tests/config/self_play.h"

#include <algorithm>
#include <cstdio>
#include <numeric>

#include "analytics/tracking_service.h"
#include "combat/records/weapon_runtime_data.h"
#include "combat/stats/character_stats.h"
#include "config/assets/slot_assets.h"
#include "config/assets/world_assets.h"
#include "config/records/maps.h"
#include "enemies/enemy_base.h"
#include "engine/base/random.h"
#include "engine/content/scenes.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/auto_play/player_idle_farm_controller.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "player/movement/player_character_joystick_input_bridge.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "tests/config/balance_player.h"
#include "tests/config/household.h"
#include "world/biomes/biome_manager.h"

namespace game {
namespace {

constexpr float Leash = 22;  // a hero that strayed so far from its work is led back

// Maps count from 1, so map 2 reads index 1. An id that no region of the map has gives null, which
// is how a wish without a region becomes a hero without a fixed place.
const SpawnPointData* FindRegion(int map, int id) {
  const auto& regions = Config().GetMaps()[static_cast<size_t>(map - 1)].SpawnRegions;
  const auto found = std::ranges::find(regions, id, &SpawnPointData::regionId);
  return found == regions.end() ? nullptr : &*found;
}

// The quest must name at least one target, and each must be a region of its map, since both
// lookups are dereferenced unchecked.
const SpawnPointData* NearestOf(const QuestData& quest, Vector3 here) {
  const auto way = [&](int region) { return Distance(here, FindRegion(quest.MapID, region)->position); };
  return FindRegion(quest.MapID, *std::ranges::min_element(quest.TargetIDs, {}, way));
}

bool IsOfBoss(const SpawnPointData& region) { return IsBoss(Config().GetConfig(region.enemyId)->EnemyType); }

}  // namespace

// Listens to the analytics events of earning, so gems that are spent later are not taken off
// again. It writes straight into the book it was given.
struct SelfPlay::Purse : ITrackingProvider {
  explicit Purse(Book& b) : book(b) {}
  Book& book;
  void TrackEventWithoutParam(const std::string&) override {}
  void SetUserProperty(const std::string&, const std::string&) override {}
  void TrackEarnWeapon(int, const std::string&) override { ++book.earned["items"]; }
  void TrackEarnArmor(int, const std::string&) override { ++book.earned["items"]; }
  void TrackEarnVirtualCurrency(const std::string& name, int value, int, int, const std::string&) override {
    book.earned[name] += value;
  }
};

int SelfPlay::Book::Kills() const {
  return std::accumulate(kills.begin(), kills.end(), 0, [](int sum, const auto& each) { return sum + each.second; });
}

// ---- the beginning ----

SelfPlay::SelfPlay(Wish wish) : wish_(wish) {
  // Seeded before the player is made, so whatever draws from Random during that already follows
  // the wished seed.
  Random::Seed(wish_.seed);
  MakePlayer();
  game_.Start();
  game_.EnterWorld();
  game_.Run(8);  // the rest of the map comes
  DataManager::ApplyServerTimeSnapshot(Clock::UtcSeconds());
  // Added after MakePlayer, so the weapons and armour a grown player starts with do not count as
  // earned.
  TrackingService::AddProvider(std::make_shared<Purse>(book_));
  hero_ = PlayerInstance::Instance();
  work_ = FindRegion(wish_.map, wish_.region);
  if (wish_.map > 1) Travel();
  lastPlace_ = hero_->Position();
  // These counts by region are also what BeatBoss and Follow measure their goals against.
  GameplayEventManager::OnEnemyKilledByPlayer.Add(
      &*hero_, [this](Ref<EnemyBase> enemy, Ref<PlayerInstance>) { ++book_.kills[enemy->RegionID]; }, 1);
  GameplayEventManager::OnPlayerDeath.Add(
      &*hero_, [this](Ref<PlayerInstance>) { ++book_.deaths; }, 2);
}

// Through a portal, also after each death: one comes back to the village of the first map.
void SelfPlay::Travel() {
  const Vector3 place = (work_ ? work_ : FindRegion(wish_.map, 0))->position;
  // Each check is also a teleport: the hero is put back just above the place until navigation
  // knows a point within 5 of it.
  const auto arrives = [&] {
    hero_->MovementController->TeleportTo(place + Vector3::Up());
    return Navigation::Nearest(place, 5).has_value();
  };
  if (!game_.RunUntil(arrives, 20)) throw std::runtime_error("the map does not come");
  // Frame takes a current biome of 1 for a hero thrown back to the first map. Without this line it
  // could travel again on the next frame.
  BiomeManager::Instance()->SetCurrentBiome(wish_.map);
  game_.Run(2);
  // Otherwise the jump would look like a very fast walk to Note.
  lastPlace_ = hero_->Position();
}

SelfPlay::~SelfPlay() {
  // This must happen in the body: book_ is declared after game_ and so is destroyed before it,
  // while the handlers still write into it.
  game_.Kill();  // what still flies to the hero is paid, and belongs into the books
}

void SelfPlay::MakePlayer() {
  const auto config = SceneObject::Make("config")->Add<ConfigHolder>();
  DataManager::InitData();
  // A reference to the game's own data, so both branches below change it in place.
  PlayerData& player = *DataManager::PlayerData;
  if (wish_.save.empty())
    Grow(player, *config);
  else
    player = ReadSave(wish_.save);
  DataManager::SaveData();
  game_.Run(1);
  game_.Quit();
}

// Who comes to a later map is as strong as the balance makes players there.
void SelfPlay::Grow(PlayerData& player, const ConfigHolder& config) const {
  player.SelectedCharacterId = 1;
  BalancePlayer other(config);
  // A given past replaces the usual one. Without it, a player for map 3 has beaten maps 1 and 2.
  if (wish_.past) wish_.past(other);
  for (int map = 1; map < wish_.map && !wish_.past; ++map) other.BeatMap(map, 400);
  player.MapStage = wish_.map;
  for (const EnemyData& enemy : config.EnemyConfig->EnemyDatas)
    if (IsBoss(enemy.EnemyType) && other.HasBeaten(enemy.ID)) player.KilledBosses.push_back(enemy.ID);
  // Emptied first, so the levels pushed at the end do not stand beside older entries for the same
  // slots.
  player.SlotEquipments.clear();
  for (const auto& stat : player.PlayerStats) {
    // With a strength of 0.5, a bare health of 1000 becomes 500, while stats that are neither
    // health nor numbered from 200 up keep their full value.
    const bool grows = stat->StatType == StatType::MaxHealth || static_cast<int>(stat->StatType) >= 200;
    stat->Value = other.BareStats().at(stat->StatType) * (grows ? wish_.strength : 1);
  }
  for (const WeaponConfig* weapon : other.Weapons()) DataManager::TryOwnWeapon(weapon->Id, "before");
  for (const ArmorConfig* armor : other.Armors())
    if (armor) DataManager::TryOwnArmor(armor->Id, "before");
  for (const auto& [slot, level] : other.SlotLevels())
    player.SlotEquipments.push_back(SlotEquipment{.SlotID = slot, .Level = level});
}

// ---- a frame, and the books ----

void SelfPlay::Run(double seconds) {
  // The end is measured in booked seconds, which Note alone advances. Time that Travel spends
  // inside the game is therefore not counted.
  for (const double end = book_.seconds + seconds; book_.seconds < end;) Frame();
}

void SelfPlay::Frame() {
  constexpr double Interval = 5;
  // A dead hero is not tended; if the interval runs out meanwhile, it happens on the first frame
  // after the return.
  if (!hero_->IsDead() && Time::Now() >= lookedAfterAt_ + Interval) {
    lookedAfterAt_ = Time::Now();
    LookAfter();
  }
  if (!hero_->IsDead()) {
    if (wish_.map > 1 && BiomeManager::Instance()->CurrentBiomeID() == 1) Travel();
    LeadToWork();
  }
  // Steering comes before the step so that it acts in this frame, and the noting after it so that
  // the movement is measured.
  game_.Frame();
  Note();
}

void SelfPlay::Note() {
  constexpr double Step = SteppedGame::FrameLength, FightGoesOn = 1;
  constexpr float LeastPace = 0.5f;
  const float pace =
      Distance(hero_->Position(), std::exchange(lastPlace_, hero_->Position())) / static_cast<float>(Step);
  if (hero_->CombatController->IsPerformingAttack()) lastBlow_ = Time::Now();
  // Resting at full health is no reason to stand, so it falls through to standing.
  const bool rests = hero_->IdleFarmController->IsResting() && hero_->Health->GetHealthPercentage() < 1;
  // The first case that fits takes the whole frame, so the five accounts add up to the seconds. A
  // hero who walks within a second of its last blow still counts as fighting.
  double& spent = hero_->IsDead()                         ? book_.dead
                  : Time::Now() - lastBlow_ < FightGoesOn ? book_.fighting
                  : pace > LeastPace                      ? book_.walking
                  : rests                                 ? book_.resting
                                                          : book_.standing;
  spent += Step;
  // The addresses are compared to see which account was chosen; a frame in any other one ends the
  // idle spell.
  idle_ = &spent == &book_.standing ? idle_ + Step : 0;
  if (idle_ > book_.longestIdle) book_.longestIdle = idle_, book_.idleAt = hero_->Position();
  const int minute = static_cast<int>(book_.seconds / 60);
  book_.seconds += Step;
  // Prints when a minute is completed: stepping from just under 60 to 60 seconds turns 0 into 1.
  if (wish_.prints && static_cast<int>(book_.seconds / 60) > minute) Print();
  if (const int second = static_cast<int>(book_.seconds);
      wish_.prints && second > static_cast<int>(book_.seconds - Step))
    game_.Keep(Format("{0:D5}", second));
}

void SelfPlay::Print() {
  // The share of time spent dead is left out, so the percentages can add up to less than 100.
  std::printf("%4.0f min  fights %3.0f%% walks %3.0f%% rests %3.0f%% stands %3.0f%% (at most %.0f s)  deaths %d  ",
              book_.seconds / 60, book_.fighting / book_.seconds * 100, book_.walking / book_.seconds * 100,
              book_.resting / book_.seconds * 100, book_.standing / book_.seconds * 100, book_.longestIdle,
              book_.deaths);
  for (const StatType stat :
       {StatType::MaxHealth, StatType::SlashAttack, StatType::PierceAttack, StatType::HealthRegen})
    std::printf("%s %.0f  ", std::string(NameOf(stat)).c_str(), DataManager::GetPlayerStat(stat));
  for (const auto& [name, amount] : book_.earned) std::printf("%s %d  ", name.c_str(), amount);
  // Several regions can hold the same enemy, so their kills are added up by enemy here.
  std::map<int, int> kinds;
  for (const auto& [region, count] : book_.kills) kinds[FindRegion(wish_.map, region)->enemyId] += count;
  std::printf("kills %d:", book_.Kills());
  for (const auto& [kind, count] : kinds) std::printf(" %d of %d", count, kind);
  std::printf("\n");
  std::fflush(stdout);
}

// ---- where the hero fights ----

bool SelfPlay::IsAtWork() const { return !work_ || Distance(work_->position, hero_->Position()) < Leash; }

// As a thumb would lead it: round what is in the way.
void SelfPlay::LeadToWork() {
  const auto autoPlay = AutoPlayManager::Instance();
  const auto stick = hero_->PlayerCharacterJoystickInputBridge;
  // Far below Leash, so that the hero does not flip between being led and fighting. At 25 away it
  // is led, at 15 it is still led, at 7 it is let go, and then it may stray to 15 again.
  constexpr float Arrived = 8;
  // A path with corners is the mark of being led. SendTo empties it with each change of work_, so
  // work_ is not null while it holds.
  const bool isLed = !way_.corners.empty();
  if (isLed ? Distance(work_->position, hero_->Position()) < Arrived : IsAtWork()) {
    if (isLed) stick->ClearJoystickMoveDirection();
    way_.Clear();
    if (!autoPlay->IsAutoPlaying()) autoPlay->StartAutoPlay(wish_.bosses || (work_ && IsOfBoss(*work_)));
    return;
  }
  // Auto play must not steer against the stick while the hero is led.
  autoPlay->StopAutoPlay("manual_move");
  // The path is renewed every tenth frame; in between, the hero follows the old corners and skips
  // those it has reached.
  if (!isLed || Time::Frame() % 10 == 0) Navigation::FindPath(hero_->Position(), work_->position, way_);
  const float reached = idle_ > 0 ? 0.1f : 0.5f;  // whoever got caught at a thing goes round it more closely
  const auto corner = std::ranges::find_if(
      way_.corners, [&](Vector3 each) { return (each - hero_->Position()).Flat().Length() > reached; });
  if (corner != way_.corners.end()) stick->SetJoystickMoveDirection((*corner - hero_->Position()).Flat().Normalized());
}

// ---- quests ----

void SelfPlay::SendTo(const SpawnPointData* region) {
  // Stopping auto play makes LeadToWork start it anew, with the choice about bosses that suits the
  // new place.
  AutoPlayManager::Instance()->StopAutoPlay("manual_stop");
  hero_->PlayerCharacterJoystickInputBridge->ClearJoystickMoveDirection();
  way_.Clear();
  work_ = region;
}

// Who fell to a boss grows for a while before the next try.
void SelfPlay::BeatBoss(const SpawnPointData& region, int count, double end) {
  constexpr double Practice = 120;
  // A reference into a map stays valid when other regions are added, so the kill handler's
  // counting shows here.
  int& kills = book_.kills[region.regionId];
  for (const int goal = kills + count; kills < goal && book_.seconds < end;) {
    SendTo(&region);
    const int deaths = book_.deaths;
    while (kills < goal && book_.deaths == deaths && book_.seconds < end) Frame();
    // No new death means the goal or the end of the time was reached, and the loop condition
    // decides.
    if (book_.deaths == deaths) continue;
    SendTo(nullptr);
    Run(Practice);
  }
}

void SelfPlay::Follow(const QuestData& quest, double mostSeconds) {
  // Takes the first region in the list that pays the wanted reward and has no boss, not the
  // nearest. If there is none, the hero roams.
  const auto farmFor = [&](RewardType wanted) {
    const auto& regions = Config().GetMaps()[static_cast<size_t>(wish_.map - 1)].SpawnRegions;
    const auto pays = [&](const SpawnPointData& region) {
      return !IsOfBoss(region) && std::ranges::count(region.Rewards, wanted, &RewardItem::RewardType) > 0;
    };
    const auto found = std::ranges::find_if(regions, pays);
    SendTo(found == regions.end() ? nullptr : &*found);
  };
  std::function<bool()> isDone;
  // Counts from now on: with 7 kills already booked and a target of 20, it is done at 27. The
  // counter is held by reference, so it must outlive the condition.
  const auto countFrom = [](const int& counter, int target) {
    return [&counter, goal = counter + target] { return counter >= goal; };
  };
  switch (quest.QuestType) {
    case QuestType::KillEnemy:
      SendTo(NearestOf(quest, hero_->Position()));
      // Set before BeatBoss runs, so the kills made there count towards the quest.
      isDone = countFrom(book_.kills[work_->regionId], quest.TargetCount);
      if (IsOfBoss(*work_)) BeatBoss(*work_, quest.TargetCount, book_.seconds + mostSeconds);
      break;
    case QuestType::UpgradeSlot: isDone = countFrom(upgrades_, quest.TargetCount); break;
    case QuestType::Merge: farmFor(RewardType::Weapon), isDone = countFrom(merges_, quest.TargetCount); break;
    case QuestType::OpenChestShop: isDone = countFrom(chests_, quest.TargetCount), needsChest_ = true; break;
    // The same number serves as the reward to farm and the stat to read. The goal is the stat's
    // total value, not a gain.
    case QuestType::FarmStat: {
      const int stat = quest.TargetIDs.front();
      farmFor(static_cast<RewardType>(stat));
      isDone = [=, goal = static_cast<float>(quest.TargetCount)] {
        return DataManager::GetPlayerStat(static_cast<StatType>(stat)) >= goal;
      };
      break;
    }
    case QuestType::PlayTimeMinutes:
      SendTo(nullptr);
      isDone = [this, end = book_.seconds + 60 * quest.TargetCount] { return book_.seconds >= end; };
      break;
    default: isDone = [] { return true; };  // it takes place elsewhere
  }
  // Must follow the choice of isDone, so that merges, upgrades and chests made at once count for
  // this quest.
  LookAfter();
  for (const double end = book_.seconds + mostSeconds; !isDone() && book_.seconds < end;) Frame();
  // Taken back here in case the time ran out before a chest was bought.
  needsChest_ = false;
  if (isDone()) DataManager::ClaimRewards(quest.NormalRewards, "main_quest");
}

// ---- between fights ----

void SelfPlay::LookAfter() {
  // Merging comes first so that Wear can choose from the results. What SpendGems draws from a
  // chest waits for the next call to be worn.
  merges_ += MergeAll();
  Wear();
  upgrades_ += RaiseSlots();
  SpendGems();
}

// The best of each kind of damage, the rarest first; and the rarest armour.
void SelfPlay::Wear() {
  std::vector<OwnedItem> items = DataManager::GetOwnedEquipments();
  // Rarest first; among equals the order of the owned list stays.
  std::ranges::stable_sort(items, std::greater(), [](const OwnedItem& item) { return RarityOf(item); });
  const auto& slots = *Config().InventorySlotConfigSO;
  std::vector<DamageType> taken;
  for (const auto& slot : slots.weaponSlotConfigs) {
    if (slot.LevelOpen > wish_.map) continue;
    for (const OwnedItem& item : items) {
      if (item->EquipmentType != EquipmentType::Weapon) continue;
      const DamageType damage = Config().GetWeaponConfig(item->EquipmentId)->DamageType;
      // Each slot gets a kind of damage no earlier slot took. With two weapons of one kind and a
      // commoner one of another, the second slot gets the commoner one.
      if (std::ranges::count(taken, damage)) continue;
      taken.push_back(damage);
      DataManager::OnEquip(item->InstanceID, slot.SlotId);
      break;
    }
  }
  for (const auto& slot : slots.armorSlotConfigs)
    for (const OwnedItem& item : items) {
      if (item->EquipmentType != EquipmentType::Armor || !slots.CanEquipToSlot(slot.SlotId, item.get())) continue;
      DataManager::OnEquip(item->InstanceID, slot.SlotId);
      break;
    }
}

// A chest and a boost of the held weapon in turn; but a chest is saved up for, since some quest will ask for it.
void SelfPlay::SpendGems() {
  constexpr float Price = 50;
  // Usually a purchase needs 100 gems, so that 50 remain for a chest: 120 become 70, and it stops.
  // When a quest waits for a chest, 50 are enough.
  while (DataManager::HasEnoughGem(needsChest_ ? Price : Price * 2)) {
    DataManager::SpendGem(Price, "shop");
    // The turn passes on even when a needed chest pushes the boost aside.
    const bool isBoost = std::exchange(boostIsNext_, !boostIsNext_) && !needsChest_;
    chests_ += !isBoost;
    const auto weapon = hero_->Loadout->CurrentMainWeapon;
    // Without a weapon in hand, the boost goes to Slash.
    const int damage = static_cast<int>(weapon ? weapon->RuntimeData->Config->DamageType : DamageType::Slash);
    DataManager::ClaimReward(isBoost
                                 ? BalancePlayer::BoostOf(Config(), static_cast<RewardType>(200 + damage), wish_.map)
                                 : BalancePlayer::DrawFromChest(Config(), 1, wish_.map),
                             "shop");
    needsChest_ = false;
  }
}

}  // namespace game
