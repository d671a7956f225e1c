// A character's health on the screen: as two fills that follow it, as modes show the hero's, or as a bar with numbers and
// a line every so many points.
#pragma once
#include "engine/screen/text.h"
#include "ui/visuals/trailing_health_fill.h"

namespace game {

class PlayerHealth;

class PlayerHealthFillUI final : public TrailingHealthFill {
 public:
  void OnEnabled() override { ForceRefreshImmediate(); }
  void OnUpdate() override;

  void ForceRefreshImmediate();

 private:
  Ref<PlayerHealth> playerHealth;  // empty: the first one in the scene
  DESCRIBE_MORE(PlayerHealthFillUI, TrailingHealthFill, playerHealth)

  float lastHealth_ = -1, lastMaxHealth_ = -1;
};

// Nothing in the game uses it yet.
class LeagueHealthBar final : public Component {
 public:
  void OnCreated() override;
  void OnStarted() override { Refresh(); }
  void OnDestroyed() override;

 private:
  void Refresh(float = 0);

  Ref<PlayerHealth> playerHealth;
  Ref<Image> healthFillImage;
  Ref<Text> healthText;
  Ref<RawImage> separatorOverlay;
  float healthPerSegment = 100;
  DESCRIBE(LeagueHealthBar, playerHealth, healthFillImage, healthText, separatorOverlay, healthPerSegment)
};

}  // namespace game
