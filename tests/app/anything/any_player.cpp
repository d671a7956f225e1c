/*
 * Plays the running game at random, as a player with a phone might, and notes what goes wrong. One
 * seed sets his habits and his draws. Play draws weighted deeds, which send touches and keys,
 * change the phone, servers, adverts and store, or end the app and start it anew. In-game time
 * advances for him through Frame, which also compares the game with the books, gathers payments
 * and problems and watches visits to game modes. Findings go to Complain, which doesn't stop the
 * game, and Complaints prints them with the last deeds. Join has to come before the game starts,
 * as Start does it.
 */
#include "tests/app/anything/any_player.h"

#include <algorithm>
#include <cstdio>
#include <numeric>

#include "config/config_holder.h"
#include "config/language_name.h"
#include "config/records/maps.h"
#include "core/game_events.h"
#include "core/game_mode.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "engine/screen/button.h"
#include "engine/screen/layout.h"
#include "engine/screen/touch.h"
#include "kinds/no_force_ads_offer_display_mode.h"
#include "modes/arena/arena_mode.h"
#include "modes/arena/arena_spawner.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/health/player_health.h"
#include "player/movement/floating_joystick.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/wallet/data_manager_purchases.h"
#include "screens/account/ui_select_account_layer.h"
#include "tests/support/finger.h"
#include "ui/layer_manager.h"
#include "ui/localization.h"
#include "ui/widgets/action_buttons.h"
#include "world/biomes/biome_manager.h"
#include "world/loading/nearby_maps.h"
#include "world/teleports/teleport_trigger.h"

namespace game {
namespace {

constexpr const char* FullPhone = "there is no room left";
constexpr size_t DeedsKept = 20;
// Multiplies a deed's weight. The zero makes about one deed in five unknown to this player, and
// the 3 turns a weight of 20 into 60.
constexpr int Liking[] = {0, 1, 1, 1, 3};  // no two players like the same deeds
constexpr double Patience = 50;  // seconds without anything to touch: three requests to a server that says nothing

// Climbs to the root and joins the names on the way down, as in "Root/Panel/Buy". Siblings of the
// same name share a path.
std::string PathOf(const SceneObject& object) {
  const Ref<SceneObject> parent = object.Parent();
  return parent ? PathOf(*parent) + "/" + object.Name() : object.Name();
}

// Asks the touch system who would take a touch at the element's middle. An element that is
// covered, lies with its middle outside the window or has no rectangle doesn't count, however
// usable it is.
bool IsReached(const SceneObject& element) {
  const Vector2Int window = Window::Size();
  if (!RectTransform::Of(element)) return false;
  const Vector2 at = Finger::MiddleOf(element);
  if (!Rect{0, 0, static_cast<float>(window.x), static_cast<float>(window.y)}.Contains(at)) return false;
  const Ref<SceneObject> taker = Touches::ElementAt(at);
  return taker && taker->IsBelow(element);
}

// In the world many others live beyond his reach.
bool IsNearHero(const EnemyBase& enemy) {
  // The distance counts only out in the world. In a game mode any enemy passes.
  constexpr float Reach = 20;
  return GameMode::IsInGameMode() || Distance(enemy.Owner().Position(), RunningGame::Hero().Position()) < Reach;
}

// Where he steers; none while something lies over it.
Ref<SceneObject> SteeringPlace() {
  const auto stick = FindFirst<FloatingJoystick>();
  return stick && IsReached(stick->Owner()) ? Ref<SceneObject>(stick->Owner()) : nullptr;
}

// What lies over the world and wants an answer.
std::string TopScreen() {
  // These layers may lie over the world without counting as a screen, so an empty answer from
  // TopScreen means that the world itself is in front.
  constexpr LayerType InPassing[] = {LayerType::HUD, LayerType::Topbar, LayerType::Tutorial, LayerType::StatChange};
  const auto layers = LayerManager::Instance();
  // Not empty on purpose: callers that test for an empty name also learn here that he isn't in the
  // world.
  if (!layers || !RunningGame::IsInWorld()) return "the start";
  const auto open = layers->GetActiveLayers();
  // Searched from the back, where the layer opened last is taken to be, so the first hit is the
  // one on top.
  const auto top = std::find_if(open.rbegin(), open.rend(),
                                [&](LayerType type) { return std::ranges::count(InPassing, type) == 0; });
  return top == open.rend() ? "" : std::string(NameOf(*top));
}

}  // namespace

// Each row holds a weight, the deed and, for some, a mark that it ends the app. Weights matter
// only relative to one another. The constructor builds likings_ in this order, and Play uses one
// index for both.
const AnyPlayer::Deed AnyPlayer::Deeds[] = {
    {300, &AnyPlayer::TouchSomething},
    {100, &AnyPlayer::TouchTwiceAtOnce},
    {30, &AnyPlayer::TouchTwoAtOnce},
    {3, &AnyPlayer::TouchManyTimes},
    {20, &AnyPlayer::DragAway},
    {15, &AnyPlayer::TouchAnywhere},
    {2, &AnyPlayer::LeaveFingerThere},
    {15, &AnyPlayer::Steer},
    {2, &AnyPlayer::Type},
    {4, &AnyPlayer::OpenTestersTool},
    {8, &AnyPlayer::Wait},
    {6, &AnyPlayer::GoSomewhere},
    {2, &AnyPlayer::LetHeroPlay},
    {8, &AnyPlayer::GoToHall},
    {20, &AnyPlayer::WinFight},
    {8, &AnyPlayer::LoseFight},
    {2, &AnyPlayer::LeaveApp},
    {1, &AnyPlayer::LookElsewhere},
    {1, &AnyPlayer::TurnClock},
    {2, &AnyPlayer::ChangeNetwork},
    {2, &AnyPlayer::ChangeServers},
    {2, &AnyPlayer::ChangeAdverts},
    {2, &AnyPlayer::ChangeStore},
    {3, &AnyPlayer::BuyForMoney},
    {1, &AnyPlayer::ChangeWindow},
    {1, &AnyPlayer::ChangeLanguage},
    {1, &AnyPlayer::FillPhone},
    {1, &AnyPlayer::Kill, true},
    {1, &AnyPlayer::DieWhileSaving, true},
    {1, &AnyPlayer::SwipeAway, true},
    {1, &AnyPlayer::Quit, true},
    {2, &AnyPlayer::FindWayBack},
    {15, &AnyPlayer::PressBackKey},
};

// Seeds his own draws and the game's shared generator alike, so that both follow from the seed.
// With DEEDS set in the environment, Write also prints the deeds as they happen.
AnyPlayer::AnyPlayer(RunningGame& game, uint64_t seed)
    : game_(game), chance_(seed), tells_(std::getenv("DEEDS") != nullptr) {
  Random::Seed(seed);
  // The servers' time starts at a fixed value and follows the game's clock, not the clock of the
  // machine. The function keeps this, so the player has to outlive its use.
  servers_->utcSeconds = [this] { return 1'767'225'600 + static_cast<int64_t>(game_.RealSeconds()); };
  Http::SetTransport(servers_);
  game_.Phone().isOnline = true;
  // Drawn once, so one player has a fast phone and another a slow one, from 0.008 s to 0.1 s a
  // frame.
  frameLength_ = std::array{0.008, 0.0167, 0.02, 0.033, 0.1}[static_cast<size_t>(Below(5))];
  // Half of the players get weight 0 for the deeds marked as ending the app, so Play never draws
  // those for them.
  const bool playsOn = Below(2);  // some things only come to those who play for long
  for (const Deed& deed : Deeds) likings_.push_back(deed.endsApp && playsOn ? 0 : deed.weight * Pick(Liking));
}

// Prepares what surrounds the app, for the first start and for each later one.
void AnyPlayer::Join() {
  servers_->Serve();
  for (const char* const setting : {"SupportMail", "PrivacyPolicy", "TermsAndConditions", "CommunityNews",
                                    "CommunityForum", "CommunityChat", "DeveloperPassword"})
    Deployment::Set(setting, "https://some.test/");
  books_.Begin();
  // Silence before a restart must not count against the new run.
  silentSince_.reset();
}
// Used for the first start and again by the deeds that end the app. Join comes first, so servers
// and settings are there when the game asks for them.
void AnyPlayer::Start() {
  Join();
  game_.Start();
  // Three in four wait, in steps of half a second and for at most Patience, until something can be
  // touched. The others act at once, while the game may still be loading.
  const bool isPatient = Below(4);
  for (const double end = seconds_ + Patience; isPatient && WhatCanBeTouched().empty() && seconds_ < end;) Run(0.5);
}

void AnyPlayer::Play(double seconds) {
  const int all = std::accumulate(likings_.begin(), likings_.end(), 0);
  for (const double end = seconds_ + seconds; seconds_ < end && IsContent();) {
    // A weighted draw: walks along likings_ and takes each weight off until the rest fits. With
    // likings 300, 0 and 30, a draw of 310 leaves 10 after the first, passes the 0 and lands on
    // the third. A deed of weight 0 can't be chosen, since no rest is below 0.
    int drawn = Below(all);
    size_t next = 0;
    while (drawn >= likings_[next]) drawn -= likings_[next++];
    const Deed& deed = Deeds[next];
    (this->*deed.act)();
    // Four pauses in five are shorter than 0.4 s, so deeds often fall into what the last one set
    // off, such as a screen still opening.
    Run(Below(5) ? Between(0, 0.4) : Between(0.4, 1.5));
    // The first silent check notes the time and later ones keep it through value_or. Silent since
    // 100 s, he complains at the first check after 150 s, and again after each further deed while
    // it lasts.
    if (!WhatCanBeTouched().empty())
      silentSince_.reset();
    else if (seconds_ - *(silentSince_ = silentSince_.value_or(seconds_)) > Patience)
      Complain("nothing can be touched any more on " + TopScreen());
  }
}

// Holds the "after" line and the deeds even when there are no complaints, so an empty string is no
// test for success.
std::string AnyPlayer::Complaints() const {
  std::string all;
  for (const std::string& complaint : complaints_) all += complaint + "\n";
  all += "after\n";
  for (const std::string& deed : deeds_) all += "  " + deed + "\n";
  return all;
}

// ---- touches ----

void AnyPlayer::TouchSomething() {
  const auto element = Something("touches");
  if (!element) return;
  // Measured once. If the element moves while the finger is down, the release still comes at the
  // old place.
  const Vector2 at = Finger::MiddleOf(*element);
  Send(TouchEvent::Phase::Pressed, 0, at);
  if (Below(2)) Run(Between(0, 0.2));
  Send(TouchEvent::Phase::Released, 0, at);
}

// The second click goes to the same point without looking again, so it may hit whatever the first
// one brought up. Half the time both fall into one frame, before the game can react in its next.
void AnyPlayer::TouchTwiceAtOnce() {
  const auto element = Something("touches twice");
  if (!element) return;
  const Vector2 at = Finger::MiddleOf(*element);
  Click(at);
  if (Below(2)) Frame();
  Click(at);
}

void AnyPlayer::TouchTwoAtOnce() {
  // The draws are independent, so both fingers may land on the same element.
  const auto one = Something("touches at once"), other = Something("and");
  if (!one || !other) return;
  const Vector2 at = Finger::MiddleOf(*one), there = Finger::MiddleOf(*other);
  Send(TouchEvent::Phase::Pressed, 0, at);
  Send(TouchEvent::Phase::Pressed, 1, there);
  if (Below(2)) Frame();
  Send(TouchEvent::Phase::Released, 0, at);
  Send(TouchEvent::Phase::Released, 1, there);
}

void AnyPlayer::TouchManyTimes() {
  const auto element = Something("touches many times");
  if (!element) return;
  const Vector2 at = Finger::MiddleOf(*element);
  // Three to eight clicks with a frame after each, going on even when the element has gone.
  for (int times = 3 + Below(6); times > 0; --times) Click(at), Frame();
}

void AnyPlayer::DragAway() {
  const auto element = Something("drags away from");
  if (!element) return;
  Vector2 at = Finger::MiddleOf(*element);
  // The same step is taken eight times, so a step of 50, -20 ends 400, -160 away. That can be
  // outside the window.
  const Vector2 step{static_cast<float>(Between(-80, 80)), static_cast<float>(Between(-80, 80))};
  Send(TouchEvent::Phase::Pressed, 0, at);
  for (int i = 0; i < 8; ++i) {
    // The place itself moves on here, so the release below comes where the drag ended.
    Send(TouchEvent::Phase::Moved, 0, at += step);
    if (Below(2)) Frame();
  }
  Send(TouchEvent::Phase::Released, 0, at);
}

// Touches a point without asking what is there, so places that WhatCanBeTouched leaves out get
// touches too.
void AnyPlayer::TouchAnywhere() {
  const Vector2Int window = Window::Size();
  const Vector2 at{static_cast<float>(Below(window.x)), static_cast<float>(Below(window.y))};
  Write(Format("touches the place {0:0}, {1:0}", at.x, at.y));
  Click(at);
}

void AnyPlayer::LeaveFingerThere() {
  const auto element = Something("leaves a finger on");
  // Fingers 2 to 4, because the other deeds use 0 and 1 and would lift it with their next press.
  // It stays down until LiftAll, another press with the same number, or the end of the app.
  if (element) Send(TouchEvent::Phase::Pressed, 2 + Below(3), Finger::MiddleOf(*element));
}

void AnyPlayer::Steer() {
  const auto stick = SteeringPlace();
  if (!stick) return Wait();
  Write("steers");
  const Vector2 at = Finger::MiddleOf(*stick);
  Send(TouchEvent::Phase::Pressed, 0, at);
  for (int turns = 1 + Below(3); turns > 0; --turns) {
    // A full turn in radians. The finger goes 150 from the middle in that direction and is held
    // there while frames pass.
    const double angle = Between(0, 6.28);
    Send(TouchEvent::Phase::Moved, 0,
         at + Vector2{static_cast<float>(std::cos(angle)), static_cast<float>(std::sin(angle))} * 150);
    Run(Between(0.2, 2.5));
  }
  // One time in four the finger stays on the stick. Send lifts it before the next press with
  // finger 0.
  if (Below(4)) Send(TouchEvent::Phase::Released, 0, at);
}

void AnyPlayer::Type() {
  // Texts that break careless handling: letters outside ASCII, a format placeholder, markup,
  // blanks alone, a quote, and a number too large for 32 bits.
  constexpr const char* Words[] = {"a", "Ünï", "😀", "{0}", "<color=red>", "   ", "'; drop", "0", "-1", "99999999999"};
  // Without an open text field there is nowhere to type, so he touches something instead.
  if (!Window::IsTyping()) return TouchSomething();
  const char* const word = Pick(Words);
  Write(Format("types {0}", word));
  Window::Typed()({.text = word});
  if (Below(2)) Window::KeyChanged()({.key = "Return", .pressed = true});
}

// By seven taps on the version.
void AnyPlayer::OpenTestersTool() {
  const bool isTester = DataManager::PlayerData && DataManager::PlayerData->IsNative;
  if (!isTester || !RunningGame::IsInWorld()) return TouchSomething();
  LayerManager::Instance()->ShowSettingLayer();
  // Gives the settings time to open before their version label is looked up.
  Run(0.5);
  const auto settings = LayerManager::Instance()->GetLayer(LayerType::Setting);
  const auto version = settings ? settings->Owner().FindChild("Panel/Version") : nullptr;
  if (!version || !IsReached(*version)) return Wait();
  Write("opens the testers' tool");
  for (int taps = 0; taps < 7; ++taps) Click(Finger::MiddleOf(*version)), Frame();
}

void AnyPlayer::PressBackKey() {
  // The key may lead out of the app, which shows only in this count. If it rises, LeaveApp plays
  // the pause and the return that belong to it.
  const int timesLeft = game_.Phone().timesLeft;
  Write("presses the back key on " + TopScreen());
  for (const bool pressed : {true, false}) Window::KeyChanged()({.key = "Escape", .pressed = pressed});
  if (game_.Phone().timesLeft > timesLeft) LeaveApp();
}

void AnyPlayer::Wait() {
  Write("waits");
  Run(Between(0.5, 4));
}

// ---- in the world ----

// As if he had walked there: to a portal, or where enemies are.
void AnyPlayer::GoSomewhere() {
  // Hides the longer Patience of the whole file.
  constexpr double Patience = 20;
  // Asked again after each stretch of frames, since meanwhile he can die, enter a game mode or
  // lose the world.
  const auto isFree = [] {
    return RunningGame::IsInWorld() && !GameMode::IsInGameMode() && !RunningGame::Hero().IsDead();
  };
  if (isFree()) FindWayBack();
  if (!isFree()) return Wait();
  const auto portals = FindAll<TeleportTrigger>();
  // Only as many maps as his level: at level 3 the index is 0, 1 or 2.
  const int map = Below(DataManager::GetCurrentLevel());
  const Vector3 place = !portals.empty() && Below(2)
                            ? Pick(portals)->Owner().Position()
                            : Pick(Config().GetMaps()[static_cast<size_t>(map)].SpawnRegions).position;
  Write(Format("goes to {0:0} {1:0}", place.x, place.z));
  // Held just above the place, frame by frame, until there is ground to walk on within 5 of it.
  // Without this he would fall while the map there is still loading. After 20 s he goes on
  // regardless.
  for (const double end = seconds_ + Patience; isFree() && seconds_ < end && !Navigation::Nearest(place, 5); Frame())
    RunningGame::Hero().MovementController->TeleportTo(place + Vector3::Up());
  if (!isFree()) return;
  RunningGame::GoTo(place);
  // 0 means that no land is known there, and the current one stays. Otherwise the two have to
  // agree, because WatchVisits compares them after a visit to a game mode.
  if (const int land = NearbyMaps::Instance()->BiomeOfPlayer()) BiomeManager::Instance()->SetCurrentBiome(land);
  Run(Between(0, 8));
}

void AnyPlayer::LetHeroPlay() {
  const auto autoPlay = AutoPlayManager::Instance();
  if (!autoPlay) return Wait();
  // Half the time the auto play begins from wherever he is, even with a screen open.
  if (Below(2)) FindWayBack();
  Write("lets his hero play");
  autoPlay->StartAutoPlay(Below(2));
  Run(Between(10, 90));
}

// ---- game modes ----

namespace {

// A button, given by its path below the screen's own object.
struct Door {
  LayerType screen;
  const char* path;  // there
};
// A game mode as he reaches it: what has to be done first, how its lobby opens, and what to touch
// there.
struct Hall {
  const char* name;
  // A pointer to the getter, so the boss is read from the config when GoToHall asks, not when this
  // table is built.
  int (ConfigHolder::*opener)() const;  // the boss whose fall opens it
  void (*showLobby)(LayerManager& layers);
  std::vector<Door> doors;  // one behind the other
};
// The essence hunt and the survival mode share an opener, so they open together. Only the arena
// has two doors, the second on the screen behind the first.
const Hall Halls[] = {
    {"the tower",
     &ConfigHolder::GetIdBossUnlockTower,
     [](LayerManager& layers) { layers.ShowTowerModeLayer({}); },
     {{LayerType::TowerClimbingMode, "Panel/Ways/Climb"}}},
    {"the essence hunt",
     &ConfigHolder::GetIdBossUnlockPet,
     [](LayerManager& layers) { layers.ShowEssenceHuntLayer(); },
     {{LayerType::EssenceHuntLayer, "Panel/Ways/Hunt"}}},
    {"the boss raid",
     &ConfigHolder::GetIdBossUnlockBossRaid,
     [](LayerManager& layers) { layers.ShowBossRaidLayer(); },
     {{LayerType::BossRaidLayer, "Panel/Fight"}}},
    {"the arena",
     &ConfigHolder::GetIdBossUnlockArena,
     [](LayerManager& layers) { layers.ShowArenaLayer(); },
     {{LayerType::ArenaLayer, "Panel/Ways/Challenge"}, {LayerType::ArenaChallengeLayer, "Panel/List/Second/Fight"}}},
    {"the survival mode",
     &ConfigHolder::GetIdBossUnlockPet,
     [](LayerManager& layers) { layers.ShowGameModeLayer(); },
     {{LayerType::GameMode, "Panel/Survive"}}},
};

}  // namespace

// As if he had waited at its door. He may still look around in its lobby.
void AnyPlayer::GoToHall() {
  const auto mayEnter = [] { return RunningGame::IsInWorld() && !GameMode::IsInGameMode(); };
  if (mayEnter()) FindWayBack();
  if (!mayEnter() || !TopScreen().empty()) return Wait();
  // Only halls whose boss he has beaten, as a real player couldn't enter the others.
  std::vector<Hall> open;
  std::ranges::copy_if(Halls, std::back_inserter(open),
                       [](const Hall& hall) { return DataManager::IsBossKilled((Config().*hall.opener)()); });
  if (open.empty()) return Wait();
  const Hall& hall = Pick(open);
  Write(Format("goes to {0}", hall.name));
  hall.showLobby(*LayerManager::Instance());
  // Each door is left alone one time in four. If the arena's first is, the second screen normally
  // isn't there, and the null check skips it.
  for (const Door& each : hall.doors) {
    Run(Between(0.2, 1));
    const auto screen = LayerManager::Instance()->GetLayer(each.screen);
    const auto door = screen ? screen->Owner().FindChild(each.path) : nullptr;
    if (Below(4) && door && IsReached(*door)) Click(Finger::MiddleOf(*door));
  }
  // Harmless when no door was taken: without a game mode the loop in StayInHall doesn't begin.
  if (Below(3)) StayInHall();
}

void AnyPlayer::StayInHall() {
  // Lets the mode load before the loop asks whether he is in one.
  Run(Between(1, 5));
  for (const double end = seconds_ + Between(5, 200); seconds_ < end && GameMode::IsInGameMode() && IsContent();) {
    if (!Below(4)) WinFight();
    if (Below(2)) TouchSomething();
    Run(Between(0, 8));
  }
}

void AnyPlayer::WinFight() {
  if (!RunningGame::IsInWorld()) return TouchSomething();
  Write("wins his fight");
  // The largest blow stands twice and makes up half of the draws. One is drawn for the whole
  // fight, so weak ones may need many rounds.
  constexpr float Blows[] = {1e3f, 1e6f, 1e9f, 1e9f};
  const float blow = Pick(Blows);
  const double most = GameMode::IsInGameMode() ? 40 : 4;
  // When the mode changes, the fight is over, and the blows must not go on in the place that
  // follows.
  const GameModeType mode = GameMode::Active();
  for (const double end = seconds_ + Between(1, most); seconds_ < end && GameMode::Active() == mode; Run(0.3)) {
    if (!RunningGame::IsInWorld()) return;
    // A copy, because a blow can kill, and a death may change the registry's list during the loop.
    for (const Ref<EnemyBase>& enemy : std::vector(EnemyRegistry::AllEnemies()))
      if (enemy && enemy->Owner().IsActiveInScene() && IsNearHero(*enemy))
        enemy->ObjectTakeDamage(blow, Ref<IDamageSource>());
    // The arena's opponent has a Health of his own and is reached through the spawner.
    const auto arena = ArenaMode::Instance();
    if (const auto rival = arena && arena->Spawner() ? arena->Spawner()->Opponent() : nullptr)
      rival->Health->ObjectTakeDamage(blow, Ref<IDamageSource>());
  }
}

void AnyPlayer::LoseFight() {
  if (!RunningGame::IsInWorld()) return TouchSomething();
  Write("loses his fight");
  RunningGame::Hero().Health->ObjectTakeDamage(1e9f, Ref<IDamageSource>());
}

// ---- what happens to phones ----

void AnyPlayer::LeaveApp() {
  constexpr double Times[] = {1, 60, 3600, 30 * 3600, 2 * 86400, 8 * 86400};
  const double seconds = Pick(Times);
  Write(Format("leaves the app for {0:0} s", seconds));
  App::SetFocus(false);
  App::SetPaused(true);
  game_.Pass(seconds);
  App::SetPaused(false);
  App::SetFocus(true);
}

// Loses the focus without a pause, so frames go on meanwhile.
void AnyPlayer::LookElsewhere() {
  Write("looks at something over the app");
  App::SetFocus(false);
  Run(Between(0, 3));
  App::SetFocus(true);
}

void AnyPlayer::TurnClock() {
  // Backwards as well as forwards, at most 400 days ahead. Only the phone's clock turns, not
  // seconds_.
  constexpr double Hours[] = {-48, -1, 1, 24, 24 * 400};
  const double hours = Pick(Hours);
  Write(Format("turns the clock by {0:0} hours", hours));
  game_.TurnClock(hours * 3600);
}

void AnyPlayer::ChangeNetwork() {
  bool& isOnline = game_.Phone().isOnline;
  isOnline = !isOnline;
  Write(isOnline ? "has a network" : "has no network");
}

void AnyPlayer::ChangeServers() {
  // Half the time well, otherwise any mood, so that bad ones don't prevail. The cast needs moods
  // numbered from 0 without gaps. The mood lasts until the next change.
  servers_->mood = Below(2) ? MoodyServers::Mood::Well : static_cast<MoodyServers::Mood>(Below(MoodyServers::Moods));
  Write(Format("meets servers in the mood {0}", NameOf(servers_->mood)));
}

void AnyPlayer::ChangeAdverts() {
  AdvertManner& manner = services_.Adverts().manner;
  // The number of manners comes from the enum's names, so a new one takes part by itself as long
  // as the values run from 0 without gaps.
  manner = Below(2) ? AdvertManner::Fine : static_cast<AdvertManner>(Below(std::ssize(EnumNames(AdvertManner{}))));
  Write(Format("meets adverts in the manner {0}", NameOf(manner)));
}

void AnyPlayer::ChangeStore() {
  store_->manner = Below(2) ? StoreManner::Fine : static_cast<StoreManner>(Below(std::ssize(EnumNames(StoreManner{}))));
  Write(Format("meets a store in the manner {0}", NameOf(store_->manner)));
}

// As if the offer had come by itself. He may think better of it.
void AnyPlayer::BuyForMoney() {
  if (!RunningGame::IsInWorld() || !TopScreen().empty() || GameMode::IsInGameMode()) return TouchSomething();
  Write("is offered something for money");
  if (Below(2))
    LayerManager::Instance()->ShowStarterPackLayer("popup");
  else
    LayerManager::Instance()->ShowNoForceAdsOffer(NoForceAdsOfferDisplayMode::Both);
  // "Buy" comes first, then "Pay" on what it opens. At each he turns back one time in five, so if
  // both buttons show he pays in 16 of 25 cases.
  for (const char* const name : {"Buy", "Pay"}) {
    Run(Between(0.1, 1));
    const auto there = WhatCanBeTouched();
    const auto button = std::ranges::find(there, name, &SceneObject::Name);
    if (button == there.end() || !Below(5)) return;
    Write(Format("  touches {0}", name));
    Click(Finger::MiddleOf(**button));
  }
}

void AnyPlayer::ChangeWindow() {
  // Tall, wide and lying windows. The safe areas leave uneven edges: of 2520 high, 60 are lost on
  // one side and 120 on the other, as 60 + 2340 = 2400.
  const WindowShape shapes[] = {{},
                                {.size = {720, 1280}},
                                {.size = {1080, 2520}, .safeArea = {0, 60, 1080, 2340}},
                                {.size = {1600, 2560}},
                                {.size = {2400, 1080}, .safeArea = {90, 0, 2220, 1080}}};
  const WindowShape& shape = Pick(shapes);
  Write(Format("has a window of {0} x {1}", shape.size.x, shape.size.y));
  Window::SetShape(shape);
}

void AnyPlayer::ChangeLanguage() {
  const std::string language(LanguageName::All()[static_cast<size_t>(Below(std::ssize(LanguageName::All())))].name);
  Write("speaks " + language);
  // Set before the event, so that listeners already read the new language.
  Localization::SetCurrentLanguage(language);
  GameEvents::OnLanguageChanged.Invoke(language);
}

void AnyPlayer::Kill() {
  Write("kills the app");
  // The books learn of the end before the game is gone. Only SwipeAway passes true, having paused
  // the app first.
  books_.Kill(seconds_, false);
  game_.Kill();
  // Forgotten without a release, since the new run never saw these fingers pressed.
  fingers_.clear();
  Start();
}

// The phone's battery is empty: from some write on nothing reaches the files any more.
void AnyPlayer::DieWhileSaving() {
  Write("has an empty battery");
  // The number of changes that still reach the disk: with 2, two pass and the third throws. It is
  // shared with the hook and atomic, so the count stays right if workers write at once.
  const auto writes = std::make_shared<std::atomic<int>>(Below(6));
  game_.Disk().onChange = [writes](std::string_view, const std::string&) {
    if (--*writes < 0) throw std::runtime_error("the phone is off");
  };
  // Half the time the app is paused first, so the power fails while the pause is being saved.
  if (Below(2)) {
    App::SetPaused(true);
    books_.Look(seconds_);  // what flew to the hero is his now
  }
  // Calls the game directly, not Frame, which would report the failing writes as problems.
  for (int frames = Below(20); frames > 0; --frames) {
    WaitForWorkers();
    game_.Frame(frameLength_);
    books_.Look(seconds_);
  }
  // The order matters. The hook stays until the game is dead, so nothing is stored at the last
  // moment. It goes before Start, or the new run couldn't write. The problems in between come from
  // the dead disk and are dropped.
  books_.Kill(seconds_, false);
  game_.Kill();
  game_.Disk().onChange = {};
  game_.TakeProblems();
  fingers_.clear();
  Start();
}

// Whatever happens meanwhile is stored soon after there is room again.
void AnyPlayer::FillPhone() {
  constexpr double UntilStored = 32;
  Write("has a full phone");
  // Only writes fail, other changes pass. Frame knows this message and doesn't complain about it.
  game_.Disk().onChange = [](std::string_view change, const std::string&) {
    if (change == "write") throw std::runtime_error(FullPhone);
  };
  Run(Between(1, 60));
  game_.Disk().onChange = {};
  // Without this wait, a kill as the next deed could lose progress that was still waiting for
  // room.
  Run(UntilStored);
}

void AnyPlayer::SwipeAway() {
  Write("leaves the app, and swipes it away");
  App::SetFocus(false);
  App::SetPaused(true);
  // Looks once more after the pause, so the books know the last state before the app ends.
  books_.Look(seconds_);
  books_.Kill(seconds_, true);
  game_.Kill();
  fingers_.clear();
  Start();
}

// Also called by Frame when the game itself asks to quit.
void AnyPlayer::Quit() {
  Write("quits");
  servers_->isHurried = true;  // the test's clock stands still meanwhile
  game_.Quit();
  servers_->isHurried = false;
  fingers_.clear();
  Start();
}

// ---- what must hold ----

void AnyPlayer::GetWhatHePaidFor() {
  // Payments must arrive once nothing stands in the way: servers, network and store are set right,
  // and a fresh start gives the game a chance to pick up what was left. Frame has gathered
  // payments_.
  constexpr double UntilFinished = 130;
  if (payments_.empty()) return;
  servers_->mood = MoodyServers::Mood::Well;
  game_.Phone().isOnline = true;
  store_->manner = StoreManner::Fine;
  Kill();
  FindWayBack();
  Run(UntilFinished);
  // Payments of another account don't count, since he may have changed accounts since.
  const auto isHis = [](const StorePurchase& paid) { return paid.Buyer == DataManager::PlayerData->CreateTimeString; };
  for (const auto& [transaction, paid] : payments_)
    if (isHis(paid) && !DataManager::IsPurchaseGranted(transaction))
      Complain(Format("he paid for {0}, and never got it", paid.ProductId));
  if (std::ranges::any_of(store_->Unfinished(), isHis)) Complain("the store still waits for the game");
}

// Every screen has a way out, and behind the last one the hero walks.
void AnyPlayer::FindWayBack() {
  constexpr std::string_view WaysOut[] = {"Close", "CloseButton", "Skip",  "Dim",   "Touch",
                                          "Ok",    "Yes",         "Start", "Leave", "Cross"};
  constexpr double Most = 120;
  Write("finds the way back from " + TopScreen());
  // A finger left down could hold the stick or a button while he tries to walk.
  LiftAll();
  std::string last;
  for (const double end = seconds_ + Most; seconds_ < end;) {
    if (DataManager::PlayerData && DataManager::PlayerData->IsNative) Time::SetScale(1);  // a tester can stop it
    if (TopScreen().empty() && TryToWalk()) return;
    const auto there = WhatCanBeTouched();
    const auto exit = std::ranges::find_if(
        there, [&](const Ref<SceneObject>& element) { return std::ranges::count(WaysOut, element->Name()) > 0; });
    // False when he stands in the open world but couldn't walk, say because he is dead. Then he
    // only waits, as touching things would open new screens.
    const bool isElsewhere = !TopScreen().empty() || GameMode::IsInGameMode() || !SteeringPlace();
    if (!there.empty() && isElsewhere) {
      // Three times in four he takes a known exit. The other draws get him out where an exit only
      // leads round in a circle, or where none has such a name.
      const auto& chosen = exit != there.end() && Below(4) ? *exit : Pick(there);
      Write("  by " + (last = PathOf(*chosen)));
      Click(Finger::MiddleOf(*chosen));
    }
    Run(Between(0.3, 1));
  }
  const Vector3 place = RunningGame::IsInWorld() ? RunningGame::Hero().Position() : Vector3();
  Complain(Format("no way leads back to the world from \"{0}\", last by {1}, at {2} {3} {4}", TopScreen(), last,
                  place.x, place.y, place.z));
}

// Proves that the world answers by really steering, so the hero may end a little away from where
// he stood.
bool AnyPlayer::TryToWalk() {
  constexpr float Step = 0.3f;
  const auto stick = SteeringPlace();
  if (!stick || RunningGame::Hero().IsDead()) return false;
  const Vector2 at = Finger::MiddleOf(*stick);
  const Vector3 before = RunningGame::Hero().Position();
  // Four directions, as a wall may block some. The distance is measured from the place before the
  // first try.
  for (const Vector2 way : {Vector2{0, 150}, {150, 0}, {0, -150}, {-150, 0}}) {
    Send(TouchEvent::Phase::Pressed, 0, at);
    Send(TouchEvent::Phase::Moved, 0, at + way);
    Run(0.6);
    Send(TouchEvent::Phase::Released, 0, at);
    // The walk itself can lead out of the world, and then there is no hero to measure.
    if (!RunningGame::IsInWorld()) return false;
    if (Distance(RunningGame::Hero().Position(), before) > Step) return true;
  }
  return false;
}

// Whatever ends a visit to a game mode, he is back where he was, and whole.
void AnyPlayer::WatchVisits() {
  // One place a frame, 240 in all. That is 4 s at 60 frames a second, but 24 s for a player with
  // frames of 0.1 s.
  constexpr size_t Seconds = 4, Steps = 60;
  constexpr float Near = 3;
  if (!RunningGame::IsInWorld()) return way_.clear(), void(isAway_ = false);
  PlayerInstance& hero = RunningGame::Hero();
  // Gives the old state and stores the new one, so the checks below run once, in the first frame
  // after a visit. During the visit way_ stays as it was.
  const bool wasAway = std::exchange(isAway_, GameMode::IsInGameMode());
  if (isAway_) return;
  if (wasAway) {
    // Any remembered place will do, not just the last, since he may have been moving when the
    // visit began.
    const auto isNear = [&](Vector3 place) { return Distance(place, hero.Position()) < Near; };
    if (!way_.empty() && std::ranges::none_of(way_, isNear))
      Complain(Format("he comes back to {0} {1} {2}, and was at {3} {4} {5}", hero.Position().x, hero.Position().y,
                      hero.Position().z, way_.back().x, way_.back().y, way_.back().z));
    // Immortality from the mode must not stay with him, and at least half of his health has to be
    // back.
    if (hero.IsDead() || hero.Health->GetHealthPercentage() < 0.5f || hero.Health->IsImmortal)
      Complain("he doesn't come back whole");
    const int land = BiomeManager::Instance()->CurrentBiomeID();  // 0: the game has just begun, and doesn't know yet
    if (biome_ > 0 && land > 0 && land != biome_)
      Complain(Format("he comes back to land {0}, and was in {1}", land, biome_));
    way_.clear();
  }
  // After a death he may rise elsewhere, so the places before it prove nothing.
  if (hero.IsDead()) return way_.clear();
  biome_ = NearbyMaps::Instance()->BiomeOfPlayer();
  way_.push_back(hero.Position());
  if (way_.size() > Seconds * Steps) way_.pop_front();
}

void AnyPlayer::Frame() {
  // One frame in forty has a random length up to 0.4 s, like a phone that stutters or hurries.
  const double length = Below(40) ? frameLength_ : Between(0, 0.4);
  // Background work is finished before the frame, so the result doesn't hang on how fast this
  // machine's threads are.
  WaitForWorkers();
  game_.Frame(length);
  seconds_ += length;
  // Where he can choose between accounts, progress may rightly change. The books hear of it before
  // they look.
  const auto layers = LayerManager::Instance();
  if ((layers && layers->IsLayerActive(LayerType::SessionConflict)) || FindFirst<UISelectAccountLayer>())
    books_.LetPlayerChoose();
  books_.Look(seconds_);
  // Kept here by transaction, because a finished purchase leaves the store's list. Seeing one
  // again just overwrites it.
  for (const StorePurchase& paid : store_->Unfinished()) payments_[paid.TransactionId] = paid;
  WatchVisits();
  constexpr float Depth = -60;
  // Written as a negation so that a height that isn't a number is caught too.
  if (RunningGame::IsInWorld() && !(RunningGame::Hero().Position().y > Depth))
    Complain("the hero falls out of the world");
  // Two kinds of problem are expected: those of the full phone, and unreadable JSON once the
  // servers have told rubbish.
  for (const std::string& problem : game_.TakeProblems())
    if (problem.find(FullPhone) == problem.npos &&
        (problem.find("not readable as JSON") == problem.npos || !servers_->toldRubbish))
      Complain(problem);
  // Takes the list away from the books, so each complaint is passed on once.
  for (const std::string& complaint : std::exchange(books_.complaints, {})) Complain(complaint);
  // Quit starts the app again, so a frame can end in a new run. Callers have to look up screens
  // and hero anew after it.
  if (Loop::IsQuitting()) Quit();
}

// Runs whole frames, so it can overshoot by part of one. With 0 s no frame runs.
void AnyPlayer::Run(double seconds) {
  for (const double end = seconds_ + seconds; seconds_ < end;) Frame();
}

void AnyPlayer::Complain(const std::string& what) { complaints_.push_back(Format("{0:0.0} s: {1}", seconds_, what)); }

// ---- hands and eyes ----

std::vector<Ref<SceneObject>> AnyPlayer::WhatCanBeTouched() const {
  // Places may be out of date after the last change, and IsReached depends on them.
  Layout::UpdateAll();
  std::vector<Ref<SceneObject>> found;
  for (const auto& button : FindAll<Selectable>())
    if (button->IsUsable() && IsReached(button->Owner())) found.emplace_back(button->Owner());
  return found;
}

// Null when nothing is left to touch, so callers have to check. The deed is written down either
// way.
Ref<SceneObject> AnyPlayer::Something(const char* doing) {
  auto there = WhatCanBeTouched();
  const bool leavesAccount = !Below(10);  // whoever does begins with nothing
  if (!leavesAccount) std::erase_if(there, [](const auto& element) { return element->Name() == "LinkAccountGoogle"; });
  const auto leads = [](const Ref<SceneObject>& element) { return element->Get<WayOut>() != nullptr; };
  // Two times in three he ignores the ways out, unless there is nothing else. That check keeps the
  // list from becoming empty here.
  if (Below(3) && !std::ranges::all_of(there, leads)) std::erase_if(there, leads);  // he stays, and looks around
  if (there.empty()) return Write(Format("{0} nothing", doing)), Ref<SceneObject>();
  silentSince_.reset();
  // What he knows least is the most interesting.
  Ref<SceneObject> chosen = Pick(there);
  std::string path = PathOf(*chosen);
  // Up to eleven more looks, each keeping the element touched less often: one touched 5 times
  // gives way to one never touched. With a tie the earlier stays.
  for (int looks = Below(12); looks > 0; --looks) {
    const Ref<SceneObject> other = Pick(there);
    if (std::string its = PathOf(*other); touched_[its] < touched_[path]) chosen = other, path = std::move(its);
  }
  ++touched_[path];
  Write(Format("{0} {1}", doing, path));
  return chosen;
}

void AnyPlayer::Send(TouchEvent::Phase phase, int64_t finger, Vector2 at) {
  // A finger can't press twice without a release, so one still down is lifted first, at its last
  // known place.
  if (phase == TouchEvent::Phase::Pressed && fingers_.contains(finger))
    Window::Touched()({TouchEvent::Phase::Released, finger, fingers_[finger]});
  if (phase == TouchEvent::Phase::Released)
    fingers_.erase(finger);
  else
    fingers_[finger] = at;
  Window::Touched()({phase, finger, at});
}

// Press and release in the same frame. The caller decides whether a frame follows.
void AnyPlayer::Click(Vector2 at) {
  Send(TouchEvent::Phase::Pressed, 0, at);
  Send(TouchEvent::Phase::Released, 0, at);
}

// Send removes a released finger from fingers_, which ends the loop.
void AnyPlayer::LiftAll() {
  while (!fingers_.empty()) Send(TouchEvent::Phase::Released, fingers_.begin()->first, fingers_.begin()->second);
}

void AnyPlayer::Write(const std::string& deed) {
  deeds_.push_back(Format("{0:0.0} s {1}", seconds_, deed));
  // Flushed at once, so the last deed is still seen if the game crashes during it.
  if (tells_) std::puts(deeds_.back().c_str()), std::fflush(stdout);
  if (deeds_.size() > DeedsKept) deeds_.pop_front();
}

}  // namespace game
