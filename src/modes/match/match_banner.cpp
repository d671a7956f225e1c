/*
 * Shows one message at a time on a shared panel. Each kind goes through Begin, which cancels the
 * pass before it and clears the wave signs; most then start a Pass that fades the panel and hides
 * it at the end. The countdown starts none, and so stays until it is replaced or hidden.
 */
#include "modes/match/match_banner.h"

#include "core/sound_manager.h"
#include "engine/base/register.h"
#include "ui/text_utility.h"
#include "ui/ui_utility.h"
#include "world/biomes/appearance.h"

COMPONENT(game::MatchBanner)

namespace game {

void MatchBanner::ShowNotification(const std::string& text, float seconds) {
  Begin(text, "Stand");
  ComeAndGo({.fadeSeconds = 0, .staySeconds = seconds});
}

void MatchBanner::ShowFadingNotification(const std::string& text, float seconds) {
  constexpr float Fade = 0.5f;
  Begin(text, "Title");
  // Both fades count towards the time: 3 seconds leave 2 to stay. Below 1 second nothing is left
  // to stay, and the fades keep their length.
  ComeAndGo({.fadeSeconds = Fade, .staySeconds = std::max(seconds - 2 * Fade, 0.0f)});
}

void MatchBanner::ShowCountdownNotification(const std::string& text) {
  Begin(text, "Tick", countdownSound);
  // No pass sets the alpha here, and one cut short may have left it half faded.
  notificationCanvasGroup->SetAlpha(1);
}

void MatchBanner::ShowWaveStartNotification(const std::string& text, bool isBossWave) {
  Begin("", isBossWave ? "Boss" : "Wave", isBossWave ? bossSound : waveSound);
  // Has to follow Begin, which switches these parts off.
  SwitchWaveParts(true);
  const size_t look = isBossWave ? 1 : 0;
  // A usual wave takes sprites 0 and 2, a boss 1 and 3. When the list is too short for the sign,
  // both images keep what they have.
  if (_notiSprites.size() > look + 2) {
    _notiBg->SetSprite(_notiSprites[look]);
    _notiWave->SetSprite(_notiSprites[look + 2]);
  }
  _notiBg->Owner().SetActive(isBossWave);
  _notiWaveText->SetText(isBossWave ? TextUtility::InCapitals("ui_boss_coming") : text);
  ComeAndGo({.fadeSeconds = 0.35f, .staySeconds = 1, .goingSeconds = 0.5f});
}

void MatchBanner::HideNotification() {
  running_.Cancel();
  SwitchWaveParts(false);
  UI_Utility::Switch(notificationPanel, false);
}

void MatchBanner::Begin(const std::string& text, const char* motion, const Ref<SoundClip>& sound) {
  running_.Cancel();
  SwitchWaveParts(false);
  notificationText->SetText(text);
  notificationPanel->SetActive(true);
  if (animator) animator->Play(motion);
  SoundManager::Play(sound);
}

void MatchBanner::SwitchWaveParts(bool areOn) {
  for (const Ref<SceneObject>& part : waveStartImages) UI_Utility::Switch(part, areOn);
}

void MatchBanner::ComeAndGo(const Appearance& how) { Start(Pass(how, running_.Renew())); }

Task<> MatchBanner::Pass(Appearance how, CancelToken token) {
  // Holds the group itself and checks it at each step, as it may vanish while the banner fades.
  const auto show = [group = notificationCanvasGroup](float alpha) {
    if (group) group->SetAlpha(alpha);
  };
  Task<> passing = how.Play(show, token);
  co_await passing;
  // Wave parts go along with the panel, so the next plain message doesn't find them lit.
  SwitchWaveParts(false);
  UI_Utility::Switch(notificationPanel, false);
}

}  // namespace game
