// The HUD of the arena: how the damage of both sides weighs against each other, and the time that is left. Before the
// fight the picture that covers the way there, who meets whom, and the countdown.
#pragma once
#include "engine/screen/slider.h"
#include "modes/arena/arena_mode.h"
#include "modes/arena/screens/arena_versus_screen.h"
#include "modes/match/match_hud.h"
#include "modes/match/mode_screen.h"

namespace game {

class ArenaUIManager final : public ModeScreen<ArenaMode, MatchHud> {
 public:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnUpdate() override;

 private:
  void Enter() override;
  void Leave() override;
  void Follow() override;

  void ShowLoading(bool isLoading);
  void HandleCountdown(int secondsLeft);
  void HandleGameStarted();
  void HandleTime(float secondsLeft);
  void HandlePlayerDamage(float total);
  void HandleOpponentDamage(float total);
  void HandleGameEnded(ArenaEndReason) { AwaitDecision(); }  // by how much stays to be seen

  void HandleGameSetting() override { Start(GiveUp()); }
  Task<> GiveUp();

  void SetUpParticipants();
  void ShowDamage();

  Ref<Text> playerDamageText, opponentDamamgeText, timeText;
  FighterSign _hudPlayer, _hudOpponent;
  Ref<SceneObject> playerLeads, opponentLeads;  // a sign beside who is ahead
  Ref<Slider> _slider;                          // the player's part of all damage
  Ref<SceneObject> _loadingImage;
  Ref<game::ArenaVersusScreen> ArenaVersusScreen;
  Ref<Animator> animator;  // of the panel
  Ref<SoundClip> startSound, lastSecondsSound;
  DESCRIBE_MORE(ArenaUIManager, MatchHud, playerDamageText, opponentDamamgeText, timeText, _hudPlayer, _hudOpponent,
                playerLeads, opponentLeads, _slider, _loadingImage, ArenaVersusScreen, animator, startSound,
                lastSecondsSound)
  bool isLoading_ = false;
  float dealt_ = 0, taken_ = 0;
};

}  // namespace game
