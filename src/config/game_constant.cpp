/*
 * Reads the legal, support and community entries from the deployment settings at each call. The
 * keys are fixed and have to match the settings: for the first two they lack the method's "Url"
 * ending.
 */
#include "config/game_constant.h"

#include "engine/device/device.h"

namespace game {

std::string GameConstant::PrivacyPolicyUrl() { return engine::Deployment::Get("PrivacyPolicy"); }
std::string GameConstant::TermConditionsUrl() { return engine::Deployment::Get("TermsAndConditions"); }
std::string GameConstant::SupportMail() { return engine::Deployment::Get("SupportMail"); }
std::string GameConstant::CommunityNews() { return engine::Deployment::Get("CommunityNews"); }
std::string GameConstant::CommunityForum() { return engine::Deployment::Get("CommunityForum"); }
std::string GameConstant::CommunityChat() { return engine::Deployment::Get("CommunityChat"); }

}  // namespace game
