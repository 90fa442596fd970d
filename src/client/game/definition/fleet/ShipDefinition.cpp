/*
 * Fills a ship's record from its parsed definition and answers questions about its levels and
 * prices. The plain values are copied first; then readLevels builds a single list of levels,
 * starting from the joint list and merging the capacity and sailors tracks into it through
 * recordOf. Later lookups go by place in that list, counted from 1, and not by the stored levelId.
 * The price getters build on the same lookup, so they share its handling of levels out of range.
 */
#include "client/game/definition/fleet/ShipDefinition.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/game/definition/ModelAnimationDefinition.h"

namespace brinvale {

namespace {

// Used for the joint list and for both tracks. The result goes into an optional, so a level read
// this way counts as having that price even if its amounts are zero.
PriceDefinition priceOfShipLevel(const Item& level) {
    PriceDefinition price;
    price.xp = Definition::getValueInt(level, "xp");
    price.gemPrice = Definition::getValueInt(level, "gem_price");
    price.updateMaterialPrice(level);
    return price;
}

}  // namespace

void ShipDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _hide = getValueBoolean(item, "hide");
    _shopOrderId = getValueInt(item, "shop_order_id");
    _maxCount = getValueInt(item, "max_count");
    _nameLoc = getValueString(item, "name_loc");
    _descLoc = getValueString(item, "desc_loc");
    _propulsion = getValueString(item, "propulsion");
    _mass = getValueNumber(item, "mass");
    _versionId = getValueInt(item, "version_id");
    _startLevel = getValueInt(item, "start_level");
    // The text "0" leaves the event unset, which notifEventId reports as 0. Any other text is
    // stored as it stands.
    if (const std::string_view eventId = item.textOf("event_id"); eventId != "0") _eventId = eventId;
    _requirementDefId = getValueString(item, "req_id");
    _requirementLevel = getValueInt(item, "req_level");
    _requirementTypeId = getValueType(item, "req_type");
    _texture = getValueString(item, "texture");
    _minBounds = getValueVector3D(item, "bounds_min");
    _maxBounds = getValueVector3D(item, "bounds_max");
    _playerLevel = getValueInt(item, "player_level");
    _museumXp = getValueInt(item, "museum_xp");
    _slotUsage = getValueInt(item, "slot_usage");
    // Animations for which parse gives nothing are left out. This appends, while _levels is
    // replaced, so a second initBy on the same object would lengthen the list.
    for (const XmlNode animation : item.child("animations").children("animation"))
        if (auto known = ModelAnimationDefinition::parse(animation, "data")) _animations.push_back(std::move(known));
    _particles = particlesOf(item, "particles_new");
    readLevels(item);
}

void ShipDefinition::readLevels(const Item& item) {
    // This has to come before the tracks: it replaces the whole list, and recordOf then searches
    // what is there.
    _levels = item.list("levels", "level", [](const Item& level) {
        ShipLevelDefinition record;
        record.levelId = toInt32(parseReal(level.attribute("id")));
        record.sailors = getValueInt(level, "sailors");
        record.capacity = getValueInt(level, "capacity");
        record.priceBoth = priceOfShipLevel(level);
        return record;
    });

    // The two tracks fill the same records; the price of the ship itself stays that of the joint list.
    _separatedUpgrade = item.child("capacity_levels") || item.child("sailors_levels");
    for (const Item level : item.child("capacity_levels").children("level")) {
        ShipLevelDefinition& record = recordOf(level);
        record.capacity = getValueInt(level, "capacity");
        record.priceCapacity = priceOfShipLevel(level);
    }
    // Without a joint list, the capacity track creates the records and this one finds them again:
    // levels 1 to 3 on both give three records, each with two track prices and no priceBoth.
    for (const Item level : item.child("sailors_levels").children("level")) {
        ShipLevelDefinition& record = recordOf(level);
        record.sailors = getValueInt(level, "sailors");
        record.priceSailors = priceOfShipLevel(level);
    }
}

// Id 2 means _levels[1]; an id outside 1 to totalLevels() gets a new record at the end. Appending
// can move the vector's storage, so use the reference before the next call.
ShipLevelDefinition& ShipDefinition::recordOf(const Item& level) {
    const std::int32_t id = toInt32(parseReal(level.attribute("id")));
    ShipLevelDefinition& record = id >= 1 && id <= totalLevels() ? _levels[id - 1] : _levels.emplace_back();
    record.levelId = id;
    return record;
}

const ShipLevelDefinition& ShipDefinition::getLevelDefinition(std::int32_t levelId) const {
    static const ShipLevelDefinition NO_LEVEL;
    if (levelId < 1 || levelId > totalLevels())
        log.warn("getLevelDefinition: wrong level {0} defId {1}", {levelId, defId()});
    // With five levels, 0 gives the first and 9 the fifth. The empty list is tested first because
    // std::clamp needs a lower bound no greater than the upper one, and here they would be 1 and
    // 0.
    return _levels.empty() ? NO_LEVEL : _levels[std::clamp(levelId, 1, totalLevels()) - 1];
}

// Both tracks count from 1, so one is taken off the sum: capacity 3 and sailors 2 make level 4.
// Adding as double keeps the sum itself from overflowing. Without separate tracks, capacityLevel
// is ignored.
std::int32_t ShipDefinition::levelOf(std::int32_t capacityLevel, std::int32_t sailorsLevel) const {
    return _separatedUpgrade ? toInt32(static_cast<double>(sailorsLevel) + capacityLevel - 1) : sailorsLevel;
}

// A level out of range yields the nearest level's price. The pointer leads into _levels and is
// valid only while that record stays in place.
const PriceDefinition* ShipDefinition::getPrice(std::int32_t levelId, ShipLevelDefinition::Type type) const {
    const ShipLevelDefinition& level = getLevelDefinition(levelId);
    const auto& price = type == ShipLevelDefinition::CAPACITY  ? level.priceCapacity
                        : type == ShipLevelDefinition::SAILORS ? level.priceSailors
                                                               : level.priceBoth;
    return price ? &*price : nullptr;
}

// Reads the joint price of level 1. A ship whose levels come from the tracks alone has none, and
// gets the shared default price.
const PriceDefinition& ShipDefinition::shopPrice() const {
    static const PriceDefinition NO_PRICE;
    const PriceDefinition* price = getPrice(1, ShipLevelDefinition::BOTH);
    return price ? *price : NO_PRICE;
}

std::int32_t ShipDefinition::notifId() const { return toInt32(parseReal(defId())); }

std::int32_t ShipDefinition::notifEventId() const { return _eventId ? toInt32(parseReal(*_eventId)) : 0; }

}  // namespace brinvale
