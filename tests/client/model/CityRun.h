/*
 * Sets up a complete run of the models on a test platform, with small definitions, a clock that
 * tests move by hand and a log that counts warnings. The constructor puts definitions and models
 * into the context, login() then fills them from a reply, and passSeconds() or skipSeconds() moves
 * time. XML is written with attributes, which spelledOut() turns into child fields before it is
 * read. The destructor takes the run apart, so the next test starts without a context.
 */
#pragma once

#include <gtest/gtest.h>

#include "base/Log.h"
#include "base/ProcessState.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/settings/AppConfig.h"
#include "client/game/settings/GridSettings.h"
#include "client/model/GameValue.h"
#include "client/model/barrel/BarrelsModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/museum/MuseumModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "doubles/TestPlatform.h"
#include "platform/Xml.h"

namespace brinvale {

/// A run with a small economy. Definitions and replies are written with attributes as fields.
class CityRun : public testing::Test {
protected:
    static constexpr std::int64_t NOW = 1'700'000'000;

    // The definitions are read first, because GridSettings is made from them. The members below
    // already exist when this body runs, so the platform and the log target are there for all of
    // it.
    CityRun() {
        for (const char* setting : {"connection_key", "connection_iv"}) appConfig().set(setting, "0123456789abcdef");
        Logging::setTargets({warnings});
        const auto definitions = make<DefinitionsDatabase>();
        const auto read = [&](ObjectType kind, const std::string& items) {
            definitions->updateData(spelledOut("<items>" + items + "</items>"), kind);
        };
        // Half a tile is 50 by 25, so tile x,y lies at 2000 + (x - y) * 50 and (x + y) * 25; tile
        // 10,9 is at 2050,475.
        read(ObjectType::GRID_SETTINGS, "<item def_id='1' tile_width='100' tile_height='50' offset_x='2000'/>");
        // Only 3 and 4 are limited, and only limited materials count in the totals of commodities.
        read(ObjectType::MATERIAL,
             "<item def_id='1'/><item def_id='2'/><item def_id='3' limited='1'/><item def_id='4' limited='1'/>");
        // Each entry holds the experience needed to leave its level: 100 from 5 to 6, 120 from 6
        // to 7, 500 from 7 to 8. No entry leads on from 8.
        read(ObjectType::LEVEL_UP,
             "<item def_id='5' xp='100' median_crew='7'/><item def_id='6' xp='120' median_crew='8'/>"
             "<item def_id='7' xp='500'/>");
        // The areas lie side by side: columns 9 to 12 of rows 9 and 10, then column 13 of the same
        // rows.
        read(ObjectType::BUILD_AREA,
             "<item def_id='1' blocked_tiles='9,9;10,9;9,10;10,10;11,10;12,10;11,9;12,9'/>"
             "<item def_id='2' blocked_tiles='13,10;13,9'/>");
        read(ObjectType::CONSTRUCTION_SITE,
             "<item def_id='1' name='House' texture='site' texture_new='new_site' "
             "bounds='1,51,2,42'/><item def_id='2' name='Store'/>"
             "<item def_id='3' name='Museum'/><item def_id='4' name='Pier'/>"
             "<item def_id='5' name='Sawmill'/>");
        read(ObjectType::BUILDING, BUILDINGS);
        // Level 2 stands before level 1, so a lookup must go by id and not by place.
        read(ObjectType::MUSEUM_LEVEL,
             "<item def_id='9' id='2' turn_count='10' turn_time='1800' output_amount='20'/>"
             "<item def_id='8' id='1' turn_count='8' turn_time='3600' output_amount='10'/>");
        read(ObjectType::SHIP,
             "<item def_id='1'><levels><level/></levels></item><item def_id='2'><levels><level/></levels></item>");
        read(ObjectType::BARREL, BARRELS);

        GameContext::setValue(definitions);
        GameContext::setValue(make<GridSettings>(*definitions));
        GameContext::setValue(make<SynchronizedTime>(NOW));
        GameContext::setValue(make<SessionData>());
        GameContext::setValue(make<GameSettingsModel>(XmlNode()));
        GameContext::setValue(make<CommunicationStack>(2));
        GameContext::setValue(make<PlayerModel>());
        GameContext::setValue(make<BuildablesModel>());
        GameContext::setValue(make<GameValue>());
        GameContext::setValue(make<SailorsModel>());
        GameContext::setValue(make<MaterialModel>());
        GameContext::setValue(make<BarrelsModel>());
        GameContext::setValue(make<MuseumModel>());
    }
    // The context goes first, while the platform and the log target still live; members are
    // destroyed only after this body.
    ~CityRun() override {
        GameContext::dispose();
        ProcessState::reset();
    }

    /// Fills the models in the order of the start-up: "<building><item def_id='1' …/></building>".
    void login(const std::string& fields) {
        const XmlDocument reply = spelledOut("<xml>" + fields + "</xml>");
        context().gameValue().read(reply);
        context().playerModel().read(reply);
        // Buildings that are given their id during a test are therefore 41, 42 and so on.
        city().setNextBuildingObjectId(41);
        city().initConstructionSites();
        city().initBuildings(reply);
        city().initBuildareas(reply);
        context().sailorsModel().start(parseLeadingInt(reply.root().textOf("sailors")));
        context().museumModel().read(reply);
        context().materialModel().initMaterials(reply);
        context().barrels().start(4711);
    }

    /// Further definitions, or others under the same ids. A level gets its place in the list as its id.
    static void define(ObjectType kind, const std::string& items) {
        context().definitions().updateData(spelledOut("<items>" + items + "</items>"), kind);
    }
    // Parses the text, writes it again with attributes as child fields and parses the result: an
    // item with def_id='1' becomes an item with a child def_id that holds 1.
    static XmlDocument spelledOut(const std::string& text) {
        const XmlDocument document = XmlDocument::parse(text, "a test");
        return XmlDocument::parse(write(document), "a test");
    }

    static BuildablesModel& city() { return context().buildablesModel(); }
    // Each call uses the same definition and arguments, so two ships differ only as objects.
    static Ref<ShipModel> newShip() {
        return make<ShipModel>(context().definitions().getDefinition<ShipDefinition>(ObjectType::SHIP, "1"), "7", 1, 1,
                               "shop");
    }
    static double amount(std::string_view id) { return context().materialModel().getPlayerMaterial(id)->amount(); }
    void passSeconds(double seconds) { machine.advance(static_cast<std::int64_t>(seconds * 1000)); }

    /// Lets the server's time jump, as after a long sleep of the device.
    void skipSeconds(int seconds) {
        SynchronizedTime& clock = context().synchronizedTime();
        // Stops one second short of the jump. The next line lets that second pass on the machine,
        // so that polls run and see the new time: for 60 the clock leaps by 59, then 1.1 seconds
        // go by.
        clock.updateTimestamp(clock.timestamp() + seconds - 1);
        passSeconds(1.1);
    }

    /// Puts what it hears of a dispatcher into `heard`.
    void listen(EventDispatcher& dispatcher, std::initializer_list<std::string_view> types) {
        for (const auto type : types)
            dispatcher.addEventListener(type, unowned([this](const Event& event) {
                                            // Keeps what follows the dot: ModelEvent.CHANGED is
                                            // heard as CHANGED. A type without a dot stays whole,
                                            // since npos + 1 is 0.
                                            heard += event.type.substr(event.type.find('.') + 1) + " ";
                                        }));
    }
    // Empties the record as it reads, so the next check sees only what came after this one.
    std::string takeHeard() { return std::exchange(heard, ""); }

    struct Warnings : LogTarget {
        void log(const LogEntry& entry) override { count += entry.level <= LogLevel::WARN; }
        int count = 0;
    };

    TestPlatform machine;
    std::shared_ptr<Warnings> warnings = std::make_shared<Warnings>();
    std::string heard;

private:
    // Writes a node and all below it: text first, then attributes as fields, then children. Only a
    // level gets an attribute in its tag, the id made here. Nothing is escaped, so values must do
    // without ampersands and less-than signs.
    static std::string write(const XmlNode& node) {
        const std::string tag(node.name());
        int place = 1;
        // Counts the levels before this one among its siblings, so the third of a list gets id 3.
        // The loop ends at the empty node before the first.
        for (auto before = node.raw(); (before = before.previous_sibling("level"));) ++place;
        std::string text =
            "<" + tag + (tag == "level" ? " id='" + toText(place) + "'>" : ">") + std::string(node.text());
        for (const XmlAttribute field : node.attributes())
            text.append("<").append(field.name).append(">").append(field.value).append("</").append(field.name) += ">";
        for (const XmlNode child : node.children()) text += write(child);
        return text + "</" + tag + ">";
    }

    // Bounds are left, right, top, bottom. An upgrade_time belongs to the level being reached, so
    // the house needs 60 seconds to get to level 2. Only the pier has its place in iso_x and
    // iso_y, level by level, and the ruin has no levels at all.
    static constexpr const char* BUILDINGS = R"(
        <item def_id='2' name='House' type='house' on_grid='1' tile_width='2' tile_height='2' max_level='3'>
            <levels>
                <level sailors_regen='60' sailors_cap='12' pivot_x='50' pivot_y='80' bounds='10,90,-20,40'
                       pivot_x_new='10' pivot_y_new='20' bounds_new='0,30,0,30'>
                    <slots><slot type='ship' id='0' amount='3'/></slots>
                </level>
                <level sailors_regen='90' sailors_cap='20' upgrade_time='60' gem_upgrade_time='30'/>
                <level sailors_regen='120' sailors_cap='30' upgrade_time='90'/>
            </levels>
        </item>
        <item def_id='3' name='Sawmill' type='factory' on_grid='1' tile_width='2' tile_height='2' max_level='2'>
            <levels>
                <level><prod_outputs>
                    <prod_output id='1' material_id='4' amount='14' time='20'/>
                    <prod_output id='2' material_id='1' amount='99' time='60'/>
                </prod_outputs></level>
                <level upgrade_time='10'><prod_outputs>
                    <prod_output id='1' material_id='4' amount='30' time='30'/>
                </prod_outputs></level>
            </levels>
        </item>
        <item def_id='6' name='Store' type='storage' on_grid='1' tile_width='1' tile_height='1' max_level='3'>
            <levels>
                <level><slots><slot type='material' id='0' amount='100'/></slots></level>
                <level><slots><slot type='material' id='0' amount='150'/></slots></level>
                <level><slots><slot type='material' id='0' amount='250'/></slots></level>
            </levels>
        </item>
        <item def_id='7' name='Museum' type='museum' on_grid='1' tile_width='1' tile_height='1' max_level='4'>
            <levels>
                <level>
                    <slots><slot type='museum_ship' id='0' amount='5'/></slots>
                    <prod_outputs><prod_output id='1' material_id='1' amount='1' time='28800'/></prod_outputs>
                </level>
                <level upgrade_time='100000'>
                    <slots><slot type='museum_ship' id='0' amount='9'/></slots>
                    <prod_outputs><prod_output id='1' material_id='1' amount='1' time='28800'/></prod_outputs>
                </level>
            </levels>
        </item>
        <item def_id='8' name='Pier' type='generic' tile_width='3' tile_height='3' max_level='2'>
            <levels>
                <level iso_x='500' iso_y='600' bounds='0,10,0,10' boat_level='1'/>
                <level iso_x='520' iso_y='640' bounds='0,10,0,10' boat_level='2'/>
            </levels>
        </item>
        <item def_id='9' name='Ruin' type='generic' max_level='1'/>)";

    // Kind 1 has two spots; the semicolon at the end adds no third. With 5 seconds to a spawn and
    // 30 of life, both spots are taken after 12 seconds.
    static constexpr const char* BARRELS = R"(
        <item def_id='1' player_level='6' lifespan='30' spawn_time='5,5' positions='10,20;30,40;'>
            <materials>
                <material id='4' type='material' koef='1' exponent_min='1' offset_min='2' exponent_max='1.5'/>
                <material id='0' type='xp' koef='2' exponent_min='1' offset_min='2' exponent_max='1.5'/>
            </materials>
        </item>
        <item def_id='2' player_level='1' lifespan='30' spawn_time='50,50'/>)";
};

}  // namespace brinvale
