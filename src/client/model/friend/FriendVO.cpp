/*
 * Fills a leaderboard row from one of two sources: an item of the friend list, or the models of
 * the player's own game. Both give the same fields, so the player's row can be sorted among those
 * of the friends.
 */
#include "client/model/friend/FriendVO.h"

#include "base/Numbers.h"
#include "base/Text.h"
#include "client/config/GameContext.h"
#include "client/game/enum/Material.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/museum/MuseumModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "platform/Xml.h"

namespace brinvale {

FriendVO FriendVO::parseItem(const XmlNode& item) {
    FriendVO row;
    row._id = item.textOf("friend_id");
    // Only friends' names pass through shownName; fromPlayer takes the player's own name as it is.
    row._firstName = shownName(item.textOf("first_name"));
    row._level = parseLeadingInt(item.textOf("level"));
    row._xp = parseLeadingInt(item.textOf("xp"));
    row._shipSlotUsed = parseLeadingInt(item.textOf("ships_count"));
    row._coins = parseLeadingReal(item.textOf("coins"));
    row._globalContracts = parseLeadingInt(item.textOf("global_contractor_quests"));
    row._gameFbId = item.textOf("game_fb_id");
    row._portalFbId = item.textOf("portal_fb_id");
    return row;
}

FriendVO FriendVO::fromPlayer(std::string myId, PlayerModel& playerModel) {
    FriendVO row;
    row._id = std::move(myId);
    row._firstName = playerModel.firstName();
    row._level = playerModel.level();
    // Brought to the same 32 bits as in the friends' rows, since the leaderboard compares the two.
    row._xp = toInt32(playerModel.xp());
    row._shipSlotUsed = context().vesselsModel().totalShips() + context().museumModel().itemsCount();
    // Without a coin entry the row keeps 0, not "not a number", and so sorts ahead of friends
    // whose coins are unknown.
    if (const MaterialVO* coins = context().materialModel().getPlayerMaterial(Material::COIN))
        row._coins = coins->amount();
    row._globalContracts = context().globalContractorsModel().getObjectivesCount();
    row._gameFbId = playerModel.gameFbId();
    row._portalFbId = playerModel.portalId();
    return row;
}

std::string FriendVO::shownName(std::string_view firstName) {
    // The mark is looked for in a lower-case copy and may stand anywhere in the name. Other names
    // come back with their own capitals, and an empty one stays empty.
    const bool isMadeUp = lowerCase(firstName).find("korvane_player") != std::string::npos;
    return std::string(isMadeUp ? "John Doe" : firstName);
}

}  // namespace brinvale
