/*
 * Fills the database from an archive and looks definitions up by kind and id. The FILES table ties
 * a file name to a kind and to the class that reads its items. readArchive picks the known files,
 * holds them to the size limits, parses them and hands each root to updateData, which makes the
 * objects, lets them read themselves and stores them under their kind. Lookups go through getData,
 * which tells a kind that was never read from one that merely lacks an id.
 */
#include "client/game/definition/DefinitionsDatabase.h"

#include "base/Error.h"
#include "base/Log.h"
#include "client/game/definition/EquationDefinition.h"
#include "client/game/definition/GiftDefinition.h"
#include "client/game/definition/LevelupDefinition.h"
#include "client/game/definition/MaterialDefinition.h"
#include "client/game/definition/MusicDefinition.h"
#include "client/game/definition/ParticleDefinition.h"
#include "client/game/definition/SettingsDefinition.h"
#include "client/game/definition/city/BarrelDefinition.h"
#include "client/game/definition/city/BuildareaDefinition.h"
#include "client/game/definition/city/BuildingDefinition.h"
#include "client/game/definition/city/MuseumLevelDefinition.h"
#include "client/game/definition/fleet/BoatDefinition.h"
#include "client/game/definition/fleet/CaptainDefinition.h"
#include "client/game/definition/fleet/PathDefinitions.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/definition/live/AchievementDefinition.h"
#include "client/game/definition/live/DailyQuestLineDefinition.h"
#include "client/game/definition/live/EventDefinition.h"
#include "client/game/definition/live/ItemsOfferDefinition.h"
#include "client/game/definition/live/LostTreasureDefinition.h"
#include "client/game/definition/live/PersonalGuideDefinition.h"
#include "client/game/definition/live/ProductDefinition.h"
#include "client/game/definition/live/ShipOfferDefinitions.h"
#include "client/game/definition/live/SpecialPackDefinition.h"
#include "client/game/definition/live/VideoRewardDefinition.h"
#include "client/game/definition/map/ContractorDefinition.h"
#include "client/game/definition/map/CrossroadDefinition.h"
#include "client/game/definition/map/DealerDefinition.h"
#include "client/game/definition/map/GlobalContractorDefinition.h"
#include "client/game/definition/map/MapLocationDefinition.h"
#include "client/game/definition/map/MarketplaceDefinition.h"
#include "client/game/definition/map/OutpostDefinition.h"
#include "client/game/definition/map/ShiptreasureDefinition.h"
#include "client/game/definition/map/ShipwreckDefinition.h"
#include "client/game/definition/map/SocialContractorDefinition.h"
#include "client/game/definition/map/UpgradeableDefiniton.h"
#include "platform/Limits.h"
#include "platform/Zip.h"

namespace brinvale {

namespace {

/// A file of the archive, the kind of its items and the class that reads one.
struct File {
    // The archive entry's name up to its first point, compared whole and with regard to letter
    // case.
    std::string_view name;
    ObjectType kind;
    // Makes a blank object; updateData fills it through initBy.
    Ref<Definition> (*make)();
};

template <class T>
constexpr File file(std::string_view name, ObjectType kind) {
    // A lambda without captures converts to a plain function pointer, which lets the whole table
    // be a constant.
    return {name, kind, []() -> Ref<Definition> { return make<T>(); }};
}

// Names and kinds each occur once here, since both are searched and the first match wins. A class
// may serve several kinds, as MapLocationDefinition does for "hometown" and "map_editor_location".
// A new kind of definition needs a row here, or readArchive passes over its file and updateData
// throws.
constexpr File FILES[] = {
    file<BuildareaDefinition>("buildarea", ObjectType::BUILD_AREA),
    file<BoatDefinition>("boat", ObjectType::BOAT),
    file<ShipDefinition>("ship", ObjectType::SHIP),
    file<BuildingDefinition>("building", ObjectType::BUILDING),
    file<BuildingConstructionDefinition>("construction_site", ObjectType::CONSTRUCTION_SITE),
    file<MaterialDefinition>("material", ObjectType::MATERIAL),
    file<LevelupDefinition>("levelup", ObjectType::LEVEL_UP),
    file<AchievementDefinition>("achievement", ObjectType::ACHIEVEMENT),
    file<MapLocationDefinition>("hometown", ObjectType::HOMETOWN),
    file<ContractorDefinition>("contractor", ObjectType::CONTRACTOR),
    file<MarketplaceDefinition>("marketplace", ObjectType::MARKETPLACE),
    file<OutpostDefinition>("outpost", ObjectType::OUTPOST),
    file<SocialContractorDefinition>("social_contract", ObjectType::SOCIAL_CONTRACTOR),
    file<UpgradeableDefiniton>("upgradeable", ObjectType::UPGRADEABLE),
    file<DealerDefinition>("dealer", ObjectType::DEALER),
    file<GlobalContractorDefinition>("global_contractor", ObjectType::GLOBAL_CONTRACTOR),
    file<CrossroadDefinition>("crossroad", ObjectType::CROSSROAD),
    file<ProductDefinition>("product", ObjectType::PRODUCT),
    file<ContentSettingsDefinition>("content_settings", ObjectType::CONTENT_SETTINGS),
    file<MusicDefinition>("music", ObjectType::MUSIC),
    file<GridSettingsDefinition>("grid_settings", ObjectType::GRID_SETTINGS),
    file<LightSettingsDefinition>("light_settings", ObjectType::LIGHT_SETTINGS),
    file<SpecialPackDefinition>("pack", ObjectType::SPECIAL_PACK),
    file<EventDefinition>("event", ObjectType::EVENT),
    file<ShipwreckDefinition>("wreck", ObjectType::SHIPWRECK),
    file<VideoRewardDefinition>("videoreward", ObjectType::VIDEOREWARD),
    file<BarrelDefinition>("barrel", ObjectType::BARREL),
    file<MuseumLevelDefinition>("museum_level", ObjectType::MUSEUM_LEVEL),
    file<CaptainDefinition>("captain", ObjectType::CAPTAIN),
    file<CaptainRarityDefinition>("captain_rarity", ObjectType::CAPTAIN_RARITY),
    file<EquationDefinition>("equation", ObjectType::EQUATION),
    file<GiftDefinition>("gift", ObjectType::GIFT),
    file<ShiptreasureDefinition>("treasure", ObjectType::SHIPTREASURE),
    file<MapLocationDefinition>("map_editor_location", ObjectType::MAP_EDITOR_LOCATION),
    file<VintageOfferDefinition>("vintage_offer", ObjectType::VINTAGE_OFFER),
    file<MerchantOfferDefinition>("merchant_offer", ObjectType::MERCHANT_OFFER),
    file<ItemsOfferDefinition>("items_offer", ObjectType::ITEMS_OFFER),
    file<LostTreasureDefinition>("lost_treasure", ObjectType::LOST_TREASURE),
    file<PersonalGuideDefinition>("personal_guide", ObjectType::PERSONAL_GUIDE),
    file<DailyQuestLineDefinition>("quest_line", ObjectType::DAILY_QUEST),
    file<SettingsDefinition>("settings", ObjectType::SETTINGS),
    file<ShipPathDefinition>("ship_path", ObjectType::SHIP_PATH),
    file<ShipOfferPathDefinition>("ship_offer_path", ObjectType::SHIP_OFFER_PATH),
    file<BoatPathDefinition>("boat_path", ObjectType::BOAT_PATH),
    file<ParticleDefinition>("particle", ObjectType::PARTICLE),
};

}  // namespace

ObjectType DefinitionsDatabase::getObjectTypeForFilename(std::string_view base) {
    // The caller cuts off the extension first: "ship" is found, "ship.xml" is not.
    const auto* found = std::ranges::find(FILES, base, &File::name);
    return found == std::end(FILES) ? ObjectType() : found->kind;
}

bool DefinitionsDatabase::hasFile(ObjectType kind) {
    // Asks the table and not the loaded data, so the answer is the same before and after
    // readArchive.
    return std::ranges::find(FILES, kind, &File::kind) != std::end(FILES);
}

void DefinitionsDatabase::readArchive(const ZipArchive& archive) {
    // What is left of the bytes allowed for all files together, and the number of definitions made
    // so far.
    std::size_t room = limits::DEFINITION_BYTES, made = 0;
    for (int i = 0; i < archive.count(); ++i) {
        if (archive.isFolder(i) || archive.size(i) == 0) continue;
        const std::string& name = archive.name(i);
        // Several files can feed one kind: "building.xml" and "building.2.xml" both give
        // "building". A name without a point is taken whole.
        const ObjectType kind = getObjectTypeForFilename(std::string_view(name).substr(0, name.find('.')));
        if (kind == ObjectType::NULL_TYPE) continue;
        // In memory, definitions are many times as large as their text.
        const auto size = static_cast<std::size_t>(archive.size(i));
        // Checked before unpacking, so a file that is too large is never expanded. Because a size
        // above the remaining room throws, the subtraction below can't wrap around: of 100 bytes,
        // a file of 60 leaves 40, and one of 41 then ends the reading. The count covers the files
        // before this one; updateData limits the items within a file.
        if (size > room || made > limits::DEFINITIONS) throw Error("With " + name + " the definitions are too large");
        room -= size;

        Bytes content;
        try {
            content = archive.content(i);
        } catch (const Error& error) {
            // A file that can't be unpacked costs only its own definitions, and the loop goes on.
            // Text that unpacks but isn't XML throws instead and ends the reading, with the files
            // before it already stored.
            log.warnVerbose("The definitions {0} can't be unpacked and are missing", {name}, {"NEED_CHECK"}, &error);
            continue;
        }
        // Such a text takes the general parser; either way updateData gets a root element and the
        // number made is added up.
        if (XmlDocument::hasPieces(asText(content))) {
            made += updateData(XmlDocument::parse(asText(content), name), kind).size();
            continue;
        }
        // Much is read here at once: the text stays where it is, and elements carry their texts themselves.
        pugi::xml_document file;
        // With this option pugixml puts an element's text into the element itself instead of a
        // separate child node, which saves a node for each field.
        constexpr unsigned OPTIONS = pugi::parse_default | pugi::parse_embed_pcdata;
        // Parsing in place writes into the buffer, and the document keeps pointing into it. The
        // buffer is declared before the document and so outlives it, but both end with this round
        // of the loop: initBy has to copy whatever a definition keeps.
        if (const auto result = file.load_buffer_inplace(content.data(), content.size(), OPTIONS); !result)
            throw Error("The definitions " + name + " aren't XML: " + result.description());
        made += updateData(XmlNode(file.document_element()), kind).size();
    }
}

std::vector<Ref<Definition>> DefinitionsDatabase::updateData(const XmlNode& root, ObjectType kind) {
    const auto* file = std::ranges::find(FILES, kind, &File::kind);
    if (file == std::end(FILES)) throw Error("There are no definitions of the kind " + std::string(kind.toString()));
    // Created only the first time, so a second file of the kind adds to the first. Even a file
    // without items leaves an empty collection, and getData then no longer answers nullptr.
    if (!_definitions[kind]) _definitions[kind].emplace();
    Definitions& definitions = *_definitions[kind];

    std::vector<Ref<Definition>> made;
    for (const Item item : root.children("item")) {
        const std::string defId(item.textOf("def_id"));
        // Items with the id "0" are passed over: they are neither made nor counted.
        if (defId == "0") continue;
        // Tested before the next object is made, so one call makes at most this many.
        if (made.size() == limits::DEFINITIONS) throw Error("There are too many definitions");
        // The reference points into the vector and holds only until the next emplace_back, which
        // comes in the next round.
        const Ref<Definition>& definition = made.emplace_back(file->make());
        definition->initBy(item, kind, defId);
        // Stored only after initBy has returned, so a definition whose reading throws is never
        // found by a lookup. When an id occurs twice in a file, the returned list has both objects
        // and the database just the later one.
        definitions.set(defId, definition);
    }
    if (kind == ObjectType::SHIPWRECK) {
        // This has to wait until the items are read, because all wrecks, including those of
        // earlier files and the first itself, take their spots from the first in the list. With no
        // wrecks the loop doesn't run, and front() isn't called on an empty list.
        const auto wrecks = listOf<ShipwreckDefinition>(kind);
        for (const auto& wreck : wrecks) wreck->takeSpotsOf(*wrecks.front());
    }
    return made;
}

Ref<Definition> DefinitionsDatabase::getDefinition(ObjectType kind, std::string_view defId) const {
    const Definitions* definitions = getData(kind);
    if (!definitions) {
        // The error is never thrown; it only gives the log a cause, which tells a missing file
        // from a missing id. Callers have to expect a null result in both cases, and hasDefinition
        // is the way to ask without a warning.
        const Error cause("There is no file of the kind " + std::string(kind.toString()));
        log.warnVerbose("Definition type {0} is null.", {kind.toString()}, {"CLIENT"}, &cause);
        return nullptr;
    }
    if (const Ref<Definition>* definition = definitions->find(defId)) return *definition;
    const Error cause("The definitions have no " + std::string(kind.toString()) + " " + std::string(defId));
    log.warnVerbose("Definition type {0} defId {1} is missing.", {kind.toString(), defId}, {"CLIENT"}, &cause);
    return nullptr;
}

bool DefinitionsDatabase::hasDefinition(ObjectType kind, std::string_view defId) const {
    const Definitions* definitions = getData(kind);
    return definitions && definitions->contains(defId);
}

const DefinitionsDatabase::Definitions* DefinitionsDatabase::getData(ObjectType kind) const {
    // Points into the database itself: later files of the kind show up through it, and onDispose
    // ends its validity.
    return _definitions[kind] ? &*_definitions[kind] : nullptr;
}

void DefinitionsDatabase::onDispose() {
    // Drops the database's references and empties every kind, so later lookups answer as if no
    // file had been read. Definitions that others still hold live on.
    _definitions = {};
    Object::onDispose();
}

}  // namespace brinvale
