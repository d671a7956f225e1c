/*
 * Reads a configuration document from JSON, with short forms allowed.
 */
#include "config/game_config_wrapper.h"

#include "engine/base/records.h"

namespace game {

GameConfigWrapper ReadGameConfig(std::string_view json) {
  return FromJson<GameConfigWrapper>(json, {.shortForms = true});
}

}  // namespace game
