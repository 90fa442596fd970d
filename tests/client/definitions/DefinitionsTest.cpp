/*
 * Feeds small pieces of XML to the definitions database and checks what the typed definitions, and
 * the settings built on them, make of absent, empty and malformed values. The fixture gives each
 * test a fresh database and catches the log in memory, so a test can also prove that nothing was
 * logged. Items go in through read() or a zip archive and come back as typed objects or by kind
 * and id.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "base/Error.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/LevelupDefinition.h"
#include "client/game/definition/MaterialDefinition.h"
#include "client/game/definition/ModelAnimationDefinition.h"
#include "client/game/definition/MusicDefinition.h"
#include "client/game/definition/city/BarrelDefinition.h"
#include "client/game/definition/city/BuildareaDefinition.h"
#include "client/game/definition/city/BuildingDefinition.h"
#include "client/game/enum/Material.h"
#include "client/game/settings/ContentSettings.h"
#include "client/game/settings/GridSettings.h"
#include "client/game/settings/LightSettings.h"
#include "platform/Zip.h"
#include "platform/ZipWriter.h"

namespace brinvale {
namespace {

struct LogLines : LogTarget {
    void log(const LogEntry& entry) override { lines.push_back(entry.text()); }
    std::vector<std::string> lines;
};

class DefinitionsTest : public testing::Test {
protected:
    // Log targets are shared by the process, so TearDown takes this one out again; otherwise later
    // tests would still write to its lines.
    void SetUp() override { Logging::setTargets({_log}); }
    void TearDown() override {
        GameContext::dispose();
        Logging::setTargets({});
        ProcessState::reset();
    }

    /// Reads items of a kind and answers the first.
    template <class T = Definition>
    Ref<T> read(ObjectType kind, const std::string& items) {
        // The answer holds the definitions made from this text, so skipped items don't count: with
        // the ids 0 and 1 the first is the item with id 1. An empty result gives null, and so does
        // a T that doesn't fit.
        const auto made = database->updateData(XmlDocument::parse("<data>" + items + "</data>", "test"), kind);
        return made.empty() ? nullptr : std::dynamic_pointer_cast<T>(made.front());
    }

    // Taking the lines empties the log, so a check sees just what came since the last one.
    std::vector<std::string> logged() { return std::exchange(_log->lines, {}); }

    Ref<DefinitionsDatabase> database = make<DefinitionsDatabase>();

private:
    std::shared_ptr<LogLines> _log = std::make_shared<LogLines>();
};

TEST_F(DefinitionsTest, FilesFillTheirKind) {
    // Names are matched as a whole and by case: neither "Ship" nor a path ending in ship gives a
    // kind.
    const std::pair<const char*, ObjectType> files[] = {
        {"pack", ObjectType::SPECIAL_PACK},      {"levelup", ObjectType::LEVEL_UP},
        {"quest_line", ObjectType::DAILY_QUEST}, {"Ship", ObjectType::NULL_TYPE},
        {"defs/ship", ObjectType::NULL_TYPE},    {"", ObjectType::NULL_TYPE}};
    for (const auto& [name, kind] : files) EXPECT_EQ(DefinitionsDatabase::getObjectTypeForFilename(name), kind) << name;

    // Asking for a whole kind is silent; the single log line below comes from getDefinition.
    EXPECT_EQ(database->getData(ObjectType::SHIP), nullptr);
    EXPECT_EQ(database->getDefinition(ObjectType::SHIP, "1"), nullptr);
    EXPECT_EQ(logged(), std::vector<std::string>{"Definition type ship is null."});

    // The item with id 0 is not stored and the note is no item. Still, the kind now exists, though
    // empty, which changes the message from a missing type to a missing id.
    read(ObjectType::SHIP, "<item><def_id>0</def_id></item><note/>");
    ASSERT_NE(database->getData(ObjectType::SHIP), nullptr);
    EXPECT_TRUE(database->getData(ObjectType::SHIP)->empty());
    EXPECT_EQ(database->getDefinition(ObjectType::SHIP, "1"), nullptr);
    EXPECT_EQ(logged(), std::vector<std::string>{"Definition type ship defId 1 is missing."});

    // The file's name picks the kind, while the root's name does not matter: it is ships here and
    // data in read(). The item's name is put together from three pieces of text around the comment
    // and in the CDATA section.
    const ZipEntry file{"ship.xml",
                        "<ships><item><def_id>5</def_id><name>Co<!-- old -->g<![CDATA[ & son]]></name></item></ships>"};
    database->readArchive(ZipArchive(zipOf({&file, 1}), "definitions.zip"));
    EXPECT_EQ(database->getDefinition(ObjectType::SHIP, "5")->name(), "Cog & son") << "a comment ends no text";
    database = make<DefinitionsDatabase>();

    // A second file of the kind adds to the first; the later of two items with one id stays.
    read(ObjectType::SHIP, "<item><def_id>00</def_id><name>Cog</name></item>");
    // Spaces around a name are cut, so the later item shows up as Brig. The id 00 above is an id
    // of its own, although 0 is skipped: ids are compared as text.
    read(ObjectType::SHIP, "<item><def_id>7</def_id></item><item><def_id>7</def_id><name> Brig </name></item>");
    EXPECT_EQ(database->getData(ObjectType::SHIP)->size(), 2u);
    EXPECT_EQ(database->getDefinition(ObjectType::SHIP, "00")->name(), "Cog");
    EXPECT_EQ(database->getDefinition(ObjectType::SHIP, "7")->toString(), "[ShipDefinition id:7 name:Brig]");
    EXPECT_EQ(logged(), std::vector<std::string>{});
}

TEST_F(DefinitionsTest, TooManyOrTooLargeOnesAreRefused) {
    // The loop stops at the first length above 20,000 × 7 characters, which is 20,001 items.
    std::string many;
    while (many.size() <= 20'000 * std::string_view("<item/>").size()) many += "<item/>";
    // Padding after the root keeps the XML well formed. Two such files hold over 18 MiB but just
    // two elements, so here it is the size that is refused and not the number of items.
    const std::string large(9 * 1024 * 1024, ' ');
    const std::vector<ZipEntry> archives[] = {{{"ship.xml", "<d>" + many + "</d>"}},
                                              {{"ship.xml", "<d/>" + large}, {"boat.xml", "<d/>" + large}}};
    for (const auto& files : archives)
        EXPECT_THROW(database->readArchive(ZipArchive(zipOf(files), "definitions.zip")), Error);
}

TEST_F(DefinitionsTest, ValuesAreReadInTheirForms) {
    const auto item = [](const std::string& text) {
        return XmlDocument::parse("<item><v>" + text + "</v></item>", "v");
    };

    // Fractions are cut toward zero, so -3.5 gives -3 and not -4. Text that is no number gives 0.
    for (const auto& [text, value] : {std::pair{"12.9", 12}, {"-3.5", -3}, {"abc", 0}, {"", 0}, {" 7 ", 7}})
        EXPECT_EQ(Definition::getValueInt(item(text), "v"), value) << text;
    // A 1 or the word true in any case counts as true; other words and numbers, even 2, do not.
    for (const auto& [text, value] :
         {std::pair{"1", true}, {"TRUE", true}, {"True", true}, {"yes", false}, {"2", false}})
        EXPECT_EQ(Definition::getValueBoolean(item(text), "v"), value) << text;
    // A negative number wraps round to 2^32 - 1 and is not refused.
    EXPECT_EQ(Definition::getValueUint(item("-1"), "v"), 4294967295u);
    // Unlike getValueInt, this keeps unreadable text visible as NaN, while an empty value is still
    // 0.
    EXPECT_TRUE(std::isnan(Definition::getValueNumber(item("abc"), "v")));
    EXPECT_EQ(Definition::getValueNumber(item(""), "v"), 0);
    EXPECT_EQ(Definition::getValueNumber(item("-1.5e2"), "v"), -150);

    EXPECT_EQ(Definition::getVector2D(item("1.5,-2"), "v"), (Vector2D{1.5, -2}));
    // One number where two are expected spoils x as well: it is NaN and not 5.
    EXPECT_TRUE(std::isnan(Definition::getVector2D(item("5"), "v").x));
    EXPECT_EQ(Definition::getValueVector3D(item("1,2.5,-3"), "v"), glm::vec3(1, 2.5, -3));
    EXPECT_EQ(Definition::getValueVector3D(item(""), "other"), glm::vec3(0));
    EXPECT_EQ(Definition::getBuildingBounds(item("10,90,-20,40"), "v"), (BuildingBounds{10, 90, -20, 40}));

    using Points = std::vector<Vector2D>;
    // Points are cut to whole numbers, 3.7 to 3, and a closing semicolon adds none. Yet empty text
    // gives one point at the origin, not an empty list.
    EXPECT_EQ(Definition::getVector2Array(item("1,2;3.7,4;"), "v"), (Points{{1, 2}, {3, 4}}));
    EXPECT_EQ(Definition::getVector2Array(item(""), "v"), (Points{{0, 0}}));

    using Texts = std::vector<std::string>;
    // Parts are kept as written, with their spaces and the empty ones, so five come out of this
    // text. Wholly empty text gives no list, instead of a list with one empty part.
    EXPECT_EQ(Definition::getValueArray(item("a, b,,c,"), "v"), (Texts{"a", " b", "", "c", ""}));
    EXPECT_EQ(Definition::getValueArray(item(""), "v"), std::nullopt);
}

TEST_F(DefinitionsTest, BuildingsHaveLevels) {
    // One item covers the forms a level can take: looks with and without _new, repeated slots,
    // nested outputs, and a third level beyond max_level.
    const auto building = read<BuildingDefinition>(ObjectType::BUILDING, R"(
        <item><def_id>3</def_id><name>Sawmill</name><type>factory</type><on_grid>1</on_grid><max_level>2</max_level>
        <levels>
          <level id="1"><xp>2.5</xp><texture>SAW</texture><texture_new>SAW_N</texture_new><pivot_x_new>4</pivot_x_new>
            <bounds>10,90,-20,40</bounds><animations>a,b</animations>
            <particle_new><particle><particle_id>7</particle_id><data></data></particle>
              <particle><particle_id>8</particle_id></particle></particle_new>
            <materials><material><id>1</id><amount>50</amount></material></materials>
            <slots><slot><type>material</type><id>0</id><amount>100</amount></slot>
              <slot><type>material</type><id>0</id><amount>50</amount></slot>
              <slot><type>ship</type><id>0</id><amount>3</amount></slot>
              <slot><type>building</type><id>0</id><amount>9</amount></slot></slots>
            <prod_outputs><prod_output><id>2</id><material_id>4</material_id><amount>5</amount><time>60</time>
              <inputs><input><id>3</id><amount>1</amount></input></inputs></prod_output></prod_outputs></level>
          <level id="2"><req_type>building</req_type><req_id>1</req_id></level>
          <level id="3"/>
        </levels></item>)");

    // Without an argument the answer is level 1.
    const BuildingLevelDefinition& level = *building->getLevelDefinition();
    EXPECT_EQ(level.xp, 2.5);
    // The same 2.5 is read twice, as a fraction for the level and cut to a whole number for its
    // price.
    EXPECT_EQ(level.price.xp, 2);
    EXPECT_EQ(level.look.texture + level.lookNew.texture, "SAWSAW_N");
    EXPECT_EQ(level.lookNew.pivotX, 4);
    EXPECT_EQ(level.look.bounds, (BuildingBounds{10, 90, -20, 40}));
    EXPECT_EQ(level.animations->size(), 2u);
    // An empty data element gives an empty text and an absent one gives no text; the two must stay
    // apart.
    EXPECT_EQ(level.particles->at(0).data, "");
    EXPECT_EQ(level.particles->at(1).data, std::nullopt);
    EXPECT_EQ(level.price.materialPrice.at(0).amount, 50);
    EXPECT_EQ(level.price.requirementTypeId, ObjectType::NULL_TYPE);

    EXPECT_EQ(level.storageCapacity, 150);                           // storage adds up …
    EXPECT_EQ(level.price.getSlotCount(ObjectType::MATERIAL), 100);  // … while a count is the first slot's
    EXPECT_EQ(level.shipSlots(), 3);
    // The building slot has the id 0, so its 9 does not count for id 3.
    EXPECT_EQ(level.price.getSlotCount(ObjectType::BUILDING, "3"), 0);

    EXPECT_EQ(level.getProductionById(2)->inputs.at(0).defId, "3");
    // Outputs are found by their id and not by their place: the first one has the id 2, so 1 finds
    // nothing.
    EXPECT_EQ(level.getProductionById(1), nullptr);

    EXPECT_EQ(building->getLevelDefinition(2)->price.requirementDefId, "1");
    EXPECT_EQ(building->getLevelDefinition(2)->particles, std::nullopt);
    // Levels count from 1. Level 3 stands in the XML but lies above the max_level of 2, so it is
    // missing like the others.
    for (const int missing : {-1, 0, 3, 4}) EXPECT_EQ(building->getLevelDefinition(missing), nullptr) << missing;
    EXPECT_EQ(building->notifId(), 3);
}

TEST_F(DefinitionsTest, AreasOpenTiles) {
    // Unlike in getVector2Array, a closing semicolon opens one more tile at (0, 0). A missing or
    // unreadable coordinate becomes 0, so "3;x,2" gives (3, 0) and (0, 2).
    const std::pair<const char*, std::vector<TileDefinition>> cases[] = {
        {"", {{0, 0}}}, {"3,4;5,6", {{3, 4}, {5, 6}}}, {"3,4;", {{3, 4}, {0, 0}}}, {"3;x,2", {{3, 0}, {0, 2}}}};
    for (const auto& [text, tiles] : cases) {
        const auto area = read<BuildareaDefinition>(
            ObjectType::BUILD_AREA, "<item><blocked_tiles>" + std::string(text) + "</blocked_tiles></item>");
        EXPECT_EQ(area->tiles(), tiles) << text;
    }
}

TEST_F(DefinitionsTest, AbsentListsDifferFromEmptyOnes) {
    // Callers can tell a levelup without a rewards element from one whose element is empty. Music
    // makes no such difference for an absent list.
    EXPECT_EQ(read<LevelupDefinition>(ObjectType::LEVEL_UP, "<item/>")->rewards(), std::nullopt);
    EXPECT_TRUE(read<LevelupDefinition>(ObjectType::LEVEL_UP, "<item><rewards/></item>")->rewards()->empty());
    EXPECT_TRUE(read<MusicDefinition>(ObjectType::MUSIC, "<item/>")->ambients().empty());
}

TEST_F(DefinitionsTest, BarrelsShareTheFirstSpots) {
    const auto first = read<BarrelDefinition>(ObjectType::BARREL,
                                              "<item><def_id>0</def_id><positions>9,9;</positions></item>"
                                              "<item><def_id>1</def_id><positions>1,2;</positions>"
                                              "<bounds_min>1,2,3</bounds_min><spawn_time>30,60</spawn_time></item>");
    // Barrels share their spots: the item with id 1 sets them, as id 0 is skipped, and a later
    // barrel keeps (1, 2) even when it comes from another read and names its own.
    const auto second =
        read<BarrelDefinition>(ObjectType::BARREL, "<item><def_id>2</def_id><positions>3,4;</positions></item>");
    EXPECT_EQ(second->positions(), (std::vector<Vector2D>{{1, 2}}));
    // The bounds come out doubled: 1, 2, 3 becomes 2, 4, 6.
    EXPECT_EQ(first->minBounds(), glm::vec3(2, 4, 6));
    EXPECT_EQ(first->spawnTime(), (Vector2D{30, 60}));
}

// Puts type, rotation, models and offsets into one line, so that the cases can be compared as
// text. A type that is neither paddle nor wheel shows just its models.
std::string describe(const std::string& text) {
    const auto animation =
        ModelAnimationDefinition::parse(XmlDocument::parse("<a><data>" + text + "</data></a>", "animation"), "data");
    if (!animation) return "none";
    std::string line(animation->type());
    std::vector<glm::vec3> offsets;
    if (const auto* paddle = dynamic_cast<const PaddleAnimationDefition*>(animation.get())) {
        line += " " + toText(paddle->rotationY) + " " + toText(paddle->rotationZ);
        offsets = paddle->offsets;
    } else if (const auto* wheel = dynamic_cast<const WheelAnimationDefition*>(animation.get())) {
        line += " " + wheel->axisOfRotation + " " + toText(wheel->rotationSpeed);
        offsets = wheel->offsets;
    }
    for (const std::string& model : animation->models) line += " [" + model + "]";
    for (const glm::vec3& o : offsets) line += " (" + toText(o.x) + " " + toText(o.y) + " " + toText(o.z) + ")";
    return line;
}

TEST_F(DefinitionsTest, ModelAnimationsAreReadFromOneText) {
    // After two rotations a paddle takes groups of four, a model and its three coordinates;
    // "paddle,30" is too short, and even the 30 is lost. After a wheel's model and offset comes
    // the axis and then the speed, but a number in the axis's place is taken as the speed, so "15"
    // turns about x. The 9 after a full wheel is ignored.
    const std::pair<const char*, const char*> cases[] = {
        {"", "none"},
        {"none", "none"},
        {"paddle", "none"},
        {"sail,1", "none"},
        {"paddle,30,10,p1,1,2,3,p2,-1,2,3", "paddle 30 10 [p1] [p2] (1 2 3) (-1 2 3)"},
        {"paddle,30", "paddle 0 0"},
        {"wheel,w1,0,5,2", "wheel x 0 [w1] (0 5 2)"},
        {"wheel,w1,0,5,2,y", "wheel y 0 [w1] (0 5 2)"},
        {"wheel,w1,0,5,2,z,15,9", "wheel z 15 [w1] (0 5 2)"},
        {"wheel,w1,0,5,2,15", "wheel x 15 [w1] (0 5 2)"},
        {"paddle_new,a,,b", "paddle_new [a] [] [b]"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(describe(text), expected) << text;
}

TEST_F(DefinitionsTest, SettingsDescribeTheScene) {
    // A grid can't be built without its settings, whereas the lights below have values of their
    // own for that case.
    EXPECT_THROW(make<GridSettings>(*database), Error);
    read(ObjectType::GRID_SETTINGS, "<item><def_id>1</def_id><tile_width>101</tile_width></item>");
    const auto grid = make<GridSettings>(*database);
    // Halves are cut to whole numbers at each step: 101 / 2 = 50, then 50 / 2 = 25.
    EXPECT_EQ(grid->tileHeight(), 50);
    EXPECT_EQ(grid->tileWidthHalf(), 50);
    EXPECT_EQ(grid->tileHeightHalf(), 25);

    const auto evening = make<LightSettings>(*database);
    const glm::vec4 expected(-1.2874, 0.0214, 1.1585, 1);
    for (int i = 0; i < 4; ++i) EXPECT_NEAR(evening->direction()[i], expected[i], 5e-5);
    EXPECT_NEAR(evening->ambientColor().g, 0.7333, 5e-5);
    // Once an item exists, its missing direction becomes 1 in each part and the evening values no
    // longer apply.
    read(ObjectType::LIGHT_SETTINGS, "<item><def_id>1</def_id></item>");
    EXPECT_EQ(make<LightSettings>(*database)->direction(), glm::vec4(1));

    // Drops whatever the steps above logged, so that the next check sees its own line alone.
    logged();
    // The name is matched by case, so "current" is not the current content and the version stays
    // 0.
    read(ObjectType::CONTENT_SETTINGS,
         "<item><def_id>1</def_id><name>current</name><content_version>8</content_version></item>");
    EXPECT_EQ(make<ContentSettings>(*database)->newContentVersion(), 0);
    EXPECT_EQ(logged(), std::vector<std::string>{"No Current content defined."});
    read(ObjectType::CONTENT_SETTINGS,
         "<item><def_id>2</def_id><name>Current</name><content_version>9</content_version></item>");
    EXPECT_EQ(make<ContentSettings>(*database)->newContentVersion(), 9);
}

TEST_F(DefinitionsTest, UnknownMaterialsLookLikeCoins) {
    read(ObjectType::MATERIAL,
         "<item><def_id>1</def_id><texture>COIN</texture><limited>true</limited></item>"
         "<item><def_id>4</def_id><texture>WOOD</texture><limited>1</limited></item>");
    EXPECT_EQ(Material::iconFor(*database, Material::WOOD), "WOOD");
    // Both items are limited, yet coins are no commodity, so the flag alone does not decide.
    EXPECT_TRUE(Material::isCommodity(*database, Material::WOOD));
    EXPECT_FALSE(Material::isCommodity(*database, Material::COIN));
    EXPECT_EQ(logged(), std::vector<std::string>{});
    EXPECT_EQ(Material::iconFor(*database, "99"), "COIN");
    // The lookup logs first and iconFor second; the known materials above logged nothing.
    EXPECT_EQ(logged(), (std::vector<std::string>{"Definition type material defId 99 is missing.",
                                                  "iconFor: Missing material id 99"}));
}

}  // namespace
}  // namespace brinvale
