/*
 * Checks the game's XML definitions and the state a new game starts with, and answers the faults
 * as lines of text, none when nothing was found. For the definitions, the game's own reading code
 * runs first to show which field names it asks for. Then a Search walks the nodes of each file,
 * adds to one shared list and remembers how values are written until finish() reports the odd
 * ones. Only if that list is still empty do the checks of required ids, buildings, ships, map and
 * quests follow. The new game is checked separately against the database, down to the tiles under
 * its buildings.
 */
#include "Faults.h"

#include <map>
#include <set>

#include "AskedFields.h"
#include "MapFaults.h"
#include "QuestFaults.h"
#include "base/Numbers.h"
#include "client/game/definition/SettingsDefinition.h"
#include "client/game/definition/city/BarrelDefinition.h"
#include "client/game/definition/city/BuildareaDefinition.h"
#include "client/game/definition/city/BuildingDefinition.h"
#include "client/game/definition/city/MuseumLevelDefinition.h"
#include "client/game/definition/fleet/PathDefinitions.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/enum/BuildingType.h"
#include "client/game/enum/Material.h"
#include "client/game/utils/Texts.h"

namespace brinvale::tools {

namespace {

using Faults = std::vector<std::string>;

/// Fields that name a definition by its id, when their kind is always the same.
constexpr std::pair<std::string_view, ObjectType::Kind> REFERENCES[] = {
    {"material_id", ObjectType::MATERIAL},     {"price_id", ObjectType::MATERIAL},
    {"bonus_object_id", ObjectType::MATERIAL}, {"particle_id", ObjectType::PARTICLE},
    {"contractor_id", ObjectType::CONTRACTOR}, {"global_contractor_id", ObjectType::GLOBAL_CONTRACTOR},
    {"outpost_id", ObjectType::OUTPOST},       {"event_id", ObjectType::EVENT},
    {"sailors_fid", ObjectType::EQUATION},     {"material_koef_fid", ObjectType::EQUATION},
    {"amount_fid", ObjectType::EQUATION},
};

/// Fields that name a definition, each with the field that tells its kind.
constexpr std::pair<const char*, const char*> TYPED_REFERENCES[] = {
    {"type", "id"},
    {"type", "ids"},
    {"type", "unique_id"},
    {"reward_type", "reward_def_id"},
    {"object_type", "object_def_id"},
    {"req_type", "req_id"},
    {"input_type", "input_id"},
    {"output_type", "output_id"},
    {"objective_type_id", "objective_def_id"},
};

/// What the game asks for by a fixed id.
constexpr std::pair<ObjectType::Kind, std::string_view> REQUIRED[] = {
    {ObjectType::GRID_SETTINGS, "1"},
    {ObjectType::LIGHT_SETTINGS, "1"},
    {ObjectType::SETTINGS, "1"},
    {ObjectType::BOAT, "1"},
    {ObjectType::BARREL, "1"},
    {ObjectType::MUSIC, "1"},
    {ObjectType::MUSIC, "2"},
    {ObjectType::PARTICLE, "5"},
    {ObjectType::PARTICLE, "6"},
    {ObjectType::PARTICLE, "7"},
    {ObjectType::LEVEL_UP, "1"},
    {ObjectType::HOMETOWN, "1"},
    {ObjectType::UPGRADEABLE, "1"},
    {ObjectType::UPGRADEABLE, "2"},
    {ObjectType::SHIPTREASURE, "100"},
    {ObjectType::MAP_EDITOR_LOCATION, "1"},
    {ObjectType::SHIP_PATH, "1"},
    {ObjectType::BOAT_PATH, "1"},
    {ObjectType::SHIP_OFFER_PATH, "1"},
    {ObjectType::MATERIAL, Material::COIN},
    {ObjectType::MATERIAL, Material::GEM},
    {ObjectType::MATERIAL, Material::FISH},
    {ObjectType::MATERIAL, Material::WOOD},
    {ObjectType::MATERIAL, Material::STONE},
    {ObjectType::MATERIAL, Material::IRON},
    {ObjectType::MATERIAL, Material::MECHANICAL_PARTS},
};

// Keys that findMissing looks up in the settings item 1, where an empty pair counts as missing.
// Nothing derives this list from the game's code, so a new key has to be entered by hand.
constexpr std::string_view BALANCE[] = {"building_speedup_div", "building_speedup_sub", "ship_speedup_div",
                                        "ship_speedup_sub",     "refresh_speedup_div",  "refresh_speedup_sub",
                                        "cpt_bonus_cty_multi1", "cpt_bonus_cty_pow",    "cpt_bonus_cty_multi2",
                                        "cpt_bonus_cty_add",    "cpt_bonus_crw_multi",  "cpt_bonus_crw_add",
                                        "cpt_price_multi",      "cpt_price_pow",        "cpt_bonus_min_lvl",
                                        "cpt_bonus_max_lvl",    "heartbeat_interval",   "captain_rotation_interval"};

constexpr std::string_view BUILDING_TYPES[] = {
    BuildingType::GENERIC, BuildingType::FACTORY,    BuildingType::TOWN_HALL,      BuildingType::HOUSE,
    BuildingType::STORAGE, BuildingType::LIGHTHOUSE, BuildingType::SMALL_WORKSHOP, BuildingType::BIG_WORKSHOP,
    BuildingType::MUSEUM,  BuildingType::TAVERN};

/// Read by the packer alone.
constexpr std::string_view PACKERS_FIELD = "stands";

constexpr std::size_t PRICE_SLOTS = 3;
// The token and one more material: the upper bound for each price of a ship that upgrades its
// tracks separately.
constexpr std::size_t TOKEN_PRICE_SLOTS = 2;

/// Barrels and marketplaces have lists of materials, too, whose entries say more than how much of what.
bool isPrice(const XmlNode& materials) { return materials.child("material").children().size() == 2; }

/// The names of all fields that the game asks for when it reads these files.
std::set<std::string_view> fieldsOfTheGame(const OrderedMap<std::string, XmlDocument>& files) {
    // The set is shared by the whole program and grows with each field that an Item is asked for,
    // so names left from earlier reading could hide fields that nobody reads here. Each file goes
    // into a fresh database that is dropped at once, as only the questions matter.
    askedFields().clear();
    for (const auto& [name, document] : files)
        if (const ObjectType kind = DefinitionsDatabase::getObjectTypeForFilename(name); kind != ObjectType::NULL_TYPE)
            make<DefinitionsDatabase>()->updateData(document.root(), kind);
    return askedFields();
}

/// Notices the one value that is written unlike all others of its field: a word among numbers, or a number below 0.
class Habits {
public:
    // Files a value under its field's path as a number, a negative number or a word; 0 is a
    // number, and NaN from parseReal means a word. Keeping only the latest place of each kind is
    // enough, because report() uses it just when the count is 1.
    void note(const std::string& field, std::string_view value, const std::string& place) {
        const double number = parseReal(value);
        Kind& kind = _fields[field][std::isnan(number) ? WORD : number < 0 ? NEGATIVE : NUMBER];
        kind.last = place + field.substr(field.rfind('/') + 1) + " is " + std::string(value);
        ++kind.count;
    }

    // With 4, 7, 9 and fast under one path there are three numbers and one word, so fast is
    // reported. A second word in that field would let both pass, as a word is then no exception.
    void report(Faults& faults) const {
        for (const auto& [field, kinds] : _fields) {
            const int others = kinds[NUMBER].count;
            if (others < FEWEST_OTHERS) continue;
            if (kinds[WORD].count == 1) faults.push_back(kinds[WORD].last + ", which is no number");
            if (kinds[NEGATIVE].count == 1) faults.push_back(kinds[NEGATIVE].last + ", which is below 0");
        }
    }

private:
    // KINDS stays last, since it is the size of the array below.
    enum { NUMBER, NEGATIVE, WORD, KINDS };
    struct Kind {
        int count = 0;
        std::string last;
    };
    // With fewer than three plain numbers there is no habit to break; words and negative values
    // don't count toward the three.
    static constexpr int FEWEST_OTHERS = 3;
    std::map<std::string, std::array<Kind, KINDS>> _fields;
};

// Walks one file after another and adds to the caller's list. It holds references to the
// definitions, the texts and that list, so they must outlive it.
class Search {
public:
    Search(const DefinitionsDatabase& definitions, const OrderedMap<std::string, std::string>& texts,
           std::set<std::string_view> fields, Faults& faults)
        : _definitions(definitions), _texts(texts), _fields(std::move(fields)), _faults(faults) {}

    // Sets _place before the first check, as report() puts it in front of each reason. Ids are
    // compared within one file only, so a building 1 and a ship 1 don't clash.
    void checkFile(const std::string& file, const XmlDocument& document) {
        std::set<std::string_view> ids;
        for (const XmlNode item : document.children("item")) {
            const std::string_view id = item.textOf("def_id");
            _place = file + ".xml: item " + std::string(id) + " (" + std::string(item.textOf("name")) + "): ";
            if (id.empty()) report("has no def_id");
            if (!ids.insert(id).second) report("its def_id stands twice");
            checkLevels(item);
            checkNode(item);
            checkFields(file, item);
        }
    }
    void finish() const { _habits.report(_faults); }

private:
    void report(const std::string& reason) { _faults.push_back(_place + reason); }

    void checkReference(std::string_view field, ObjectType kind, std::string_view id) {
        // An empty id or 0 stands for no reference and passes; otherwise each field left at 0
        // would be reported.
        if (id.empty() || id == "0" || _definitions.hasDefinition(kind, id)) return;
        report(std::string(field) + " names the " + std::string(kind.toString()) + " " + std::string(id) +
               ", which isn't there");
    }

    void checkNode(const XmlNode& node) {
        for (const auto& [typeField, idField] : TYPED_REFERENCES) {
            // A node with a def_id is a definition itself, so a type in it isn't read as the kind
            // of an id field beside it.
            if (!node.child(idField) || !node.child(typeField) || node.child("def_id")) continue;
            if (node.child("speeches")) continue;  // a task of the guide has types of its own
            const auto kind = ObjectType::from(node.textOf(typeField));
            if (!kind)
                report(std::string(typeField) + " " + std::string(node.textOf(typeField)) + " is no kind of thing");
            // An unknown kind was reported just above, and a kind without a file has no ids to
            // compare with. A list such as 3,0,7 is taken apart: 3 and 7 are looked up and 0
            // passes.
            if (!kind || !DefinitionsDatabase::hasFile(*kind)) continue;
            for (const std::string_view id : split(node.textOf(idField), ',')) checkReference(idField, *kind, id);
        }
        // Amounts of materials leave their kind unsaid.
        const bool isAmount =
            node.child("id") && node.child("amount") && !node.child("type") && !node.child("input_id");
        if (isAmount && (node.name() == "material" || node.name() == "input"))
            checkReference("id", ObjectType::MATERIAL, node.textOf("id"));

        // isPrice judges by the first material alone: only if it has exactly two children does the
        // limit hold. Three materials then pass and a fourth is reported.
        if (node.name() == "materials" && isPrice(node) && node.children("material").size() > PRICE_SLOTS)
            report("a price has more materials than the " + toText(static_cast<int>(PRICE_SLOTS)) +
                   " that a window shows");

        for (const XmlNode child : node.children()) {
            for (const auto& [field, kind] : REFERENCES)
                if (child.name() == field) checkReference(field, kind, child.text());
            // The word trigger in loca is no key of the texts, so it isn't looked up.
            const bool isText = child.name().ends_with("_loc") || (child.name() == "loca" && child.text() != "trigger");
            if (isText && !_texts.contains(child.text()))
                report("the text " + std::string(child.text()) + " isn't there");
            // The recursion leaves _place as it is, so a fault deep inside is still told with the
            // item's id and name.
            checkNode(child);
        }
    }

    // Builds the path from the file's name down, such as ship/levels/level/speed, so that Habits
    // compares a value only with others at the same spot. The children come first, as a field with
    // empty text is skipped afterwards: a mere container has no value to note.
    void checkFields(const std::string& path, const XmlNode& node) {
        for (const XmlNode field : node.children()) {
            const std::string name(field.name()), fieldPath = path + "/" + name;
            checkFields(fieldPath, field);
            if (field.text().empty()) continue;
            // The set holds names without paths, so a field counts as read when the game asks for
            // that name in whatever file.
            if (!_fields.contains(name) && name != PACKERS_FIELD) report("nobody reads the field " + name);
            _habits.note(fieldPath, field.text(), _place);
        }
    }

    // Level ids must run 1, 2, 3 in the order of the file. With 1, 3, 4 the second node has 3
    // where 2 is due and the third has 4 where 3 is due, so both are reported; the first report
    // names the gap.
    void checkLevels(const XmlNode& item) {
        int count = 0;
        for (const XmlNode level : item.child("levels").children("level"))
            if (parseLeadingInt(level.attribute("id")) != ++count)
                report("level " + toText(count) + " is missing or out of order");
        if (item.child("levels") && item.child("max_level") && Definition::getValueInt(item, "max_level") != count)
            report("max_level is " + std::string(item.textOf("max_level")) + ", but there are " + toText(count) +
                   " levels");
    }

    const DefinitionsDatabase& _definitions;
    const OrderedMap<std::string, std::string>& _texts;
    const std::set<std::string_view> _fields;
    Habits _habits;
    Faults& _faults;
    std::string _place;
};

// Goes through each building's levels up to the first number that has none. Construction sites are
// matched by name, not by id, so whoever renames a building must rename its site as well.
void findInBuildings(const DefinitionsDatabase& definitions, Faults& faults) {
    const auto sites = definitions.listOf<BuildingConstructionDefinition>(ObjectType::CONSTRUCTION_SITE);
    for (const auto& building : definitions.listOf<BuildingDefinition>(ObjectType::BUILDING)) {
        const auto report = [&](const std::string& reason) {
            faults.push_back("building.xml: item " + building->defId() + " (" + building->name() + "): " + reason);
        };
        if (std::ranges::find(BUILDING_TYPES, building->buildingType()) == std::end(BUILDING_TYPES))
            report("there are no buildings of the type " + building->buildingType());
        if (std::ranges::none_of(sites, [&](const auto& site) { return site->name() == building->name(); }))
            report("has no construction site of its name");

        for (int n = 1; const BuildingLevelDefinition* level = building->getLevelDefinition(n); ++n) {
            const PriceDefinition& price = level->price;
            if (level->look.texture.empty()) report("level " + toText(n) + " has no texture");
            // Asking first turns a requirement that names no building into a null, which the
            // checks below allow for.
            const auto required =
                definitions.hasDefinition(ObjectType::BUILDING, price.requirementDefId)
                    ? definitions.getDefinition<BuildingDefinition>(ObjectType::BUILDING, price.requirementDefId)
                    : nullptr;
            if (required && !required->getLevelDefinition(price.requirementLevel))
                report("level " + toText(n) + " requires a level of " + required->name() + " that it never reaches");
            // The shop sells as many as the highest level of the required building grants.
            if (n > 1 || building->hide()) continue;
            // Only level 1 of a building that isn't hidden gets here. If the top level of the
            // required building grants 2 slots, it passes; with 0, or with no required building,
            // it is reported.
            if (!required || required->getLevelDefinition(required->maxLevel())
                                     ->price.getSlotCount(ObjectType::BUILDING, building->defId()) < 1)
                report("can never be bought: no building that it requires grants a slot for it");
        }
        if (building->buildingType() != BuildingType::MUSEUM) continue;
        for (int n = 1; n <= building->maxLevel(); ++n) {
            if (!definitions.hasDefinition(ObjectType::MUSEUM_LEVEL, toText(n)))
                report("museum_level.xml lacks level " + toText(n));
            if (!building->getLevelDefinition(n)->getProductionById(1))
                report("level " + toText(n) + " lacks the recipe 1");
        }
    }
}

void findInFleet(const DefinitionsDatabase& definitions, Faults& faults) {
    for (const ObjectType kind : {ObjectType::SHIP_PATH, ObjectType::SHIP_OFFER_PATH, ObjectType::BOAT_PATH})
        for (const auto& berth : definitions.listOf<HarbourPathDefinition>(kind))
            if (!berth->path())
                faults.push_back(std::string(kind.toString()) + ".xml: item " + berth->defId() + ": is no path");

    for (const auto& ship : definitions.listOf<ShipDefinition>(ObjectType::SHIP)) {
        const auto report = [&](const std::string& reason) {
            faults.push_back("ship.xml: item " + ship->defId() + " (" + ship->name() + "): " + reason);
        };
        if (ship->totalLevels() == 0) report("has no levels");
        // Runs only for ships that upgrade capacity and sailors apart, and leaves level 1 out.
        // From level 2 on each track needs a price of one or two materials; none, three or no
        // price at all is reported.
        for (int n = 2; ship->separatedUpgrade() && n <= ship->totalLevels(); ++n)
            for (const auto track : {ShipLevelDefinition::CAPACITY, ShipLevelDefinition::SAILORS}) {
                const PriceDefinition* price = ship->getPrice(n, track);
                if (!price || price->materialPrice.empty() || price->materialPrice.size() > TOKEN_PRICE_SLOTS)
                    report("level " + toText(n) + " needs a token and at most one more material on each track");
            }
    }
}

// Looks for what the game needs under fixed ids and names. Search can't notice a gap there, since
// it only follows ids that a file names.
void findMissing(const DefinitionsDatabase& definitions, Faults& faults) {
    for (const auto& [kind, id] : REQUIRED)
        if (!definitions.hasDefinition(kind, id))
            faults.push_back("the game needs the " + std::string(ObjectType(kind).toString()) + " " + std::string(id));

    // If the item itself is missing, the loop above has reported it and there are no pairs to
    // read.
    if (definitions.hasDefinition(ObjectType::SETTINGS, "1"))
        for (const std::string_view key : BALANCE)
            if (definitions.getDefinition<SettingsDefinition>(ObjectType::SETTINGS, "1")->getPair(key).empty())
                faults.push_back("settings.xml: item 1: the pair " + std::string(key) + " is missing");

    const auto contents = definitions.listOf<ContentSettingsDefinition>(ObjectType::CONTENT_SETTINGS);
    if (std::ranges::none_of(contents, [](const auto& content) { return content->name() == "Current"; }))
        faults.push_back("content_settings.xml: no item is named Current");

    for (const auto& barrel : definitions.listOf<BarrelDefinition>(ObjectType::BARREL))
        if (!(barrel->spawnTime().x <= barrel->spawnTime().y) || barrel->totalMaterials() == 0)
            faults.push_back("barrel.xml: item " + barrel->defId() + ": needs a spawn_time from,to and materials");

    const auto* levels = definitions.getData(ObjectType::LEVEL_UP);
    // Levels must be numbered from 1 without a gap. With the ids 1, 2 and 4 the size is 3, so 1 to
    // 3 are looked for and 3 is reported.
    for (std::size_t n = 1; levels && n <= levels->size(); ++n)
        if (!levels->contains(toText(static_cast<int>(n))))
            faults.push_back("levelup.xml: level " + toText(static_cast<int>(n)) + " is missing");
}

}  // namespace

std::vector<std::string> faultsOf(const OrderedMap<std::string, XmlDocument>& files,
                                  const DefinitionsDatabase& definitions,
                                  const OrderedMap<std::string, std::string>& texts) {
    Faults faults;
    // All files are read here before the first check, so a field counts as read even if only a
    // later file's reader asks for it.
    Search search(definitions, texts, fieldsOfTheGame(files), faults);
    for (const auto& [name, document] : files) {
        if (DefinitionsDatabase::getObjectTypeForFilename(name) == ObjectType::NULL_TYPE)
            faults.push_back(name + ".xml: the game knows no definitions of that name");
        search.checkFile(name, document);
    }
    // Comes after the last file, when the counts are final, and before the test below, so that an
    // odd value also holds back the later checks.
    search.finish();
    if (!faults.empty()) return faults;  // what follows builds on sound fields
    findMissing(definitions, faults);
    findInBuildings(definitions, faults);
    findInFleet(definitions, faults);
    std::ranges::move(faultsOfMap(definitions), std::back_inserter(faults));
    std::ranges::move(faultsOfQuests(definitions), std::back_inserter(faults));
    return faults;
}

std::vector<std::string> faultsOfNewGame(const XmlNode& game, const DefinitionsDatabase& definitions) {
    Faults faults;
    for (const auto& [list, kind] : {std::pair{"building", ObjectType::BUILDING},
                                     {"material", ObjectType::MATERIAL},
                                     {"boat", ObjectType::BOAT},
                                     {"ship", ObjectType::SHIP},
                                     {"outpost", ObjectType::OUTPOST},
                                     {"upgradeables", ObjectType::UPGRADEABLE},
                                     {"crossroad", ObjectType::CROSSROAD},
                                     {"contractor", ObjectType::CONTRACTOR},
                                     {"global_contractor", ObjectType::GLOBAL_CONTRACTOR},
                                     {"social_contract", ObjectType::SOCIAL_CONTRACTOR},
                                     {"wreck", ObjectType::SHIPWRECK},
                                     {"treasure", ObjectType::SHIPTREASURE}})
        for (const XmlNode item : game.child(list).children("item"))
            if (!definitions.hasDefinition(kind, item.textOf("def_id")))
                faults.push_back("the " + std::string(list) + " " + std::string(item.textOf("def_id")) +
                                 " isn't there");

    // Who stands where; what nobody has bought is no ground.
    std::vector<std::pair<TileDefinition, std::string>> ground;
    // An empty name marks a tile as free. Tiles are gathered before the buildings, which can only
    // stand on what is listed here.
    for (const std::string_view id : split(game.textOf("buildarea"), ','))
        if (definitions.hasDefinition(ObjectType::BUILD_AREA, id))
            for (const TileDefinition& tile :
                 definitions.getDefinition<BuildareaDefinition>(ObjectType::BUILD_AREA, id)->tiles())
                ground.emplace_back(tile, "");
    for (const XmlNode item : game.child("building").children("item")) {
        const std::string_view id = item.textOf("def_id");
        // The loop over the lists above has reported this one already.
        if (!definitions.hasDefinition(ObjectType::BUILDING, id)) continue;
        const auto building = definitions.getDefinition<BuildingDefinition>(ObjectType::BUILDING, id);
        if (!building->getLevelDefinition(Definition::getValueInt(item, "level")))
            faults.push_back(building->name() + " has no such level");
        if (!building->isOnGrid()) continue;
        // grid_x and grid_y name the corner with the highest coordinates, and the building extends
        // to lower ones. With width 2 and height 3 at 5,7, i runs from 0 to 5, and i = 3 gives 5 -
        // 1 and 7 - 1, the tile 4,6.
        for (int i = 0; i < building->tileWidth() * building->tileHeight(); ++i) {
            const TileDefinition tile{Definition::getValueInt(item, "grid_x") - i % building->tileWidth(),
                                      Definition::getValueInt(item, "grid_y") - i / building->tileWidth()};
            const auto spot = std::ranges::find(ground, tile, &std::pair<TileDefinition, std::string>::first);
            if (spot == ground.end() || !spot->second.empty()) {
                faults.push_back(building->name() + " stands " +
                                 (spot == ground.end() ? "outside the bought areas" : "on " + spot->second));
                // One such fault is enough for a building. The tiles it took before the bad one
                // stay taken, so a later building on them is reported too.
                break;
            }
            // Takes the tile, so of two buildings that overlap the later one in the list is
            // reported, with the name of the earlier.
            spot->second = building->name();
        }
    }
    return faults;
}

}  // namespace brinvale::tools
