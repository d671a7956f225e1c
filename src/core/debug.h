// Lines for developers that cost nothing in a shipped game: without ENABLE_LOG the arguments are not even computed.
// What every build must say goes to Log itself. The DeveloperConsole shows the last lines on the device.
//
//   DEBUG_LOG("[Spawner] {0} enemies near {1}", Count(), region.Name);
#pragma once
#include "core/prelude.h"
#include "engine/base/log.h"

#ifdef ENABLE_LOG
#define GAME_IF_LOGGING if constexpr (true)
#else
#define GAME_IF_LOGGING if constexpr (false)
#endif

#define DEBUG_LOG(...)                                \
  do {                                                \
    GAME_IF_LOGGING ::engine::Log::Info(__VA_ARGS__); \
  } while (false)
#define DEBUG_LOG_WARNING(...)                           \
  do {                                                   \
    GAME_IF_LOGGING ::engine::Log::Warning(__VA_ARGS__); \
  } while (false)
#define DEBUG_LOG_ERROR(...)                           \
  do {                                                 \
    GAME_IF_LOGGING ::engine::Log::Error(__VA_ARGS__); \
  } while (false)
// The exception being handled.
#define DEBUG_LOG_EXCEPTION(doing)                   \
  do {                                               \
    GAME_IF_LOGGING ::engine::Log::Exception(doing); \
  } while (false)
