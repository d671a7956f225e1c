#include "config/game_constant.h"

#include "engine/device/device.h"

namespace game {

std::string GameConstant::PrivacyPolicyUrl() { return engine::Deployment::Get("PrivacyPolicy"); }
std::string GameConstant::TermConditionsUrl() { return engine::Deployment::Get("TermsAndConditions"); }
std::string GameConstant::SupportMail() { return engine::Deployment::Get("SupportMail"); }

}  // namespace game
