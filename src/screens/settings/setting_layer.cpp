/*
 * Connects the switches and buttons of the settings to what they change. OnCreated attaches the
 * handlers, while InitLayer fills in the present values and hides links without an address.
 * WaysOutside is the one table behind both steps for the outside links. A forced save runs as a
 * task of its own and reports its outcome in a feedback layer.
 */
#include "screens/settings/setting_layer.h"

#include "config/config_holder.h"
#include "config/game_constant.h"
#include "config/language_name.h"
#include "core/game_config.h"
#include "core/game_events.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "save/game_setting_data.h"
#include "screens/settings/support_mail.h"
#include "ui/layer_manager.h"
#include "ui/localization.h"
#include "ui/text_utility.h"
#include "ui/vibration_service.h"

COMPONENT(game::SettingLayer)

namespace game {
namespace {

void Say(std::string_view term) {
  if (const auto layers = LayerManager::Instance()) layers->ShowFeedbackLayer(TextUtility::GetI2(term));
}

void OpenOutside(const std::string& address) {
  // A failure to open the page ends here as a message to the player instead of leaving the click
  // handler as an exception.
  try {
    Device::OpenAddress(address);
  } catch (const std::exception& error) {
    Log::Warning("[SettingLayer] nothing on this device opens a page: {0}", error.what());
    Say("ui_cannot_open");
  }
}

// Without a mailbox the result is empty, which makes InitLayer hide the support button.
std::string LetterToTheMaker() {
  const std::string mailbox = GameConstant::SupportMail();
  return mailbox.empty() ? "" : SupportMailAddress(mailbox);
}

}  // namespace

// The table holds functions, not finished addresses, so both InitLayer and a click ask for the
// address anew. The letter thus carries the player's name as it is at the click.
std::vector<SettingLayer::WayOutside> SettingLayer::WaysOutside() const {
  return {{supportButton, &LetterToTheMaker},
          {policyButton, &GameConstant::PrivacyPolicyUrl},
          {termsButton, &GameConstant::TermConditionsUrl},
          {newsButton, &GameConstant::CommunityNews},
          {forumButton, &GameConstant::CommunityForum},
          {chatButton, &GameConstant::CommunityChat}};
}

void SettingLayer::OnCreated() {
  LayerBase::OnCreated();
  const auto onSwitch = [](const Ref<SwitchToggleAnimator>& toggle, void (*set)(bool)) {
    if (toggle) toggle->Get<Toggle>()->onValueChanged.Add(set);
  };
  onSwitch(soundToggle, &GameSettingData::SetPlaySound);
  onSwitch(musicToggle, &GameSettingData::SetPlayMusic);
  if (vibrationToggle)
    vibrationToggle->Get<Toggle>()->onValueChanged.Add(this, &SettingLayer::OnVibrationToggleValueChanged);

  const auto leadsTo = [this](const Ref<Button>& button, void (LayerManager::*open)()) {
    if (button) button->onClick.Add(this, [open] { (*LayerManager::Instance().*open)(); });
  };
  leadsTo(languageButton, &LayerManager::ShowSettingLanguageLayer);
  leadsTo(guideButton, &LayerManager::ShowSoulOrbGuideLayer);
  OnClick(forceSaveButton, &SettingLayer::OnForceSaveButtonClicked);
  // The function pointer is copied into the handler because the table is a temporary that is gone
  // after this loop.
  for (const auto& [button, address] : WaysOutside())
    if (button) button->onClick.Add(this, [address = address] { OpenOutside(address()); });
}

// The language is changed in another layer, so the label here has to follow the event as well as
// the opening.
void SettingLayer::RegisterEvents() { Listen(GameEvents::OnLanguageChanged, &SettingLayer::ShowLanguage); }

void SettingLayer::InitLayer() {
  if (soundToggle) soundToggle->SetValue(GameSettingData::IsPlaySound());
  if (musicToggle) musicToggle->SetValue(GameSettingData::IsPlayMusic());
  if (vibrationToggle) vibrationToggle->SetValue(GameSettingData::IsPlayVibration());
  if (versionText) versionText->SetText(Config().GetVersionData());
  for (const auto& [button, address] : WaysOutside())
    if (button) button->Owner().SetActive(!address().empty());
  ShowLanguage();
}

void SettingLayer::ShowLanguage() {
  const auto languages = LanguageName::All();
  // The label shows the language's own word, looked up by its name; an unknown name leaves the old
  // text standing.
  const auto current = std::ranges::find(languages, Localization::CurrentLanguage(), &LanguageName::Row::name);
  if (languageText && current != languages.end()) languageText->SetText(current->ownWord);
}

// It is felt at once that it is on.
void SettingLayer::OnVibrationToggleValueChanged(bool isOn) {
  GameSettingData::SetVibration(isOn);
  if (isOn)
    VibrationService::MediumImpact();
  else
    VibrationService::CancelHaptic();
}

// Its button rests until the outcome is known.
Task<> SettingLayer::SaveNow(Ref<Button> button) {
  // Checked before the button is disabled, so this early return has nothing to restore.
  if (GameConfig::NoInternet()) co_return Say("ui_no_internet");
  button->SetInteractable(false);
  bool isSaved = false;
  try {
    co_await DataManager::SavePlayerDataImmediately();
    // Returning without an exception is not enough: a key still present means that the save is
    // waiting for the server, and it is reported as failed.
    isSaved = !Preferences::Has(DataManager::PendingServerSaveKey);
  } catch (const std::exception& error) {
    Log::Warning("[SettingLayer] saving failed: {0}", error.what());
  }
  // Stands after the try block so that success and failure both give the button back. It is tested
  // again since it may have vanished with its layer during the wait.
  if (button) button->SetInteractable(true);
  Say(isSaved ? "ui_save_success" : "ui_save_fail");
}

void LayerManager::ShowSettingLayer() { Open<SettingLayer>(LayerType::Setting); }

}  // namespace game
