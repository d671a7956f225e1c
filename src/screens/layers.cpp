#include "screens/layers.h"

#include "engine/base/register.h"

COMPONENT(game::InventoryLayer)
COMPONENT(game::SettingLayer)
COMPONENT(game::SettingLanguageLayer)
COMPONENT(game::ResourceSourceLayer)
COMPONENT(game::BuyTeleportTicketLayer)
COMPONENT(game::MailBoxLayer)
COMPONENT(game::MailDetailLayer)
COMPONENT(game::BuyTicketLayer)
COMPONENT(game::ChangeNameLayer)
COMPONENT(game::MergeEquipmentLayer)
COMPONENT(game::MergeEquipmentResultLayer)
COMPONENT(game::ProfileLayer)
COMPONENT(game::ForgeLayer)
