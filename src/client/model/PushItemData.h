#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/game/enum/ObjectType.h"
#include "platform/Xml.h"

namespace brinvale {

/// A present or a message that the server has sent with a reply.
struct PushItemData {
    std::string defId;
    ObjectType objectType;  ///< CM_MESSAGE for nothing but words
    std::int32_t amount = 0;
    std::string titleLoc{}, subtitleLoc{}, flavourLoc{};
    std::int32_t bonusAmount = 0;  ///< of a captain; 0 for that of the player's level
};

/// For the window UIView::PUSH_ITEM, which claims each as it shows it.
struct PushItemsData {
    std::vector<PushItemData> items;
};

/// For the window UIView::CAPTAIN_MIGRATION: the pushed element, as a document of its own.
struct CaptainMigrationData {
    XmlDocument migration;
};

}  // namespace brinvale
