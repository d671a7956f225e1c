// What the game sends to its server in the compact binary form. The order of the members is the format.
#pragma once
#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/saved.h"

namespace game {

// Services at which players have accounts that a save can be tied to.
enum class ExternalAuthProvider { Google = 0, GameCenter = 1 };
DESCRIBE_ENUM(ExternalAuthProvider, Google, GameCenter)

struct PayloadData {
  SavedText DeviceId;  // whom it is about
  SavedText Json;      // the save, or the one word that the request needs
  DESCRIBE(PayloadData, DeviceId, Json)
};

struct ExternalSignInPayload {
  ExternalAuthProvider Provider{};
  SavedText ExternalId = Empty;
  SavedText DeviceId = Empty;
  DESCRIBE(ExternalSignInPayload, Provider, ExternalId, DeviceId)
};

struct ExternalLinkPayload {
  ExternalAuthProvider Provider{};
  SavedText DeviceId = Empty;
  SavedText ExternalId = Empty;
  bool Force = false;
  DESCRIBE(ExternalLinkPayload, Provider, DeviceId, ExternalId, Force)
};

struct ExternalUnlinkPayload {
  ExternalAuthProvider Provider{};
  SavedText DeviceId = Empty;
  DESCRIBE(ExternalUnlinkPayload, Provider, DeviceId)
};

struct ExternalSavePayload {
  ExternalAuthProvider Provider{};
  SavedText ExternalId = Empty;
  SavedText DeviceId = Empty;
  SavedText Json = Empty;
  DESCRIBE(ExternalSavePayload, Provider, ExternalId, DeviceId, Json)
};

struct ExternalGetPayload {
  ExternalAuthProvider Provider{};
  SavedText ExternalId = Empty;
  DESCRIBE(ExternalGetPayload, Provider, ExternalId)
};

}  // namespace game
