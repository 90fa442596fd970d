/*
 * Tells how the time to make all models at login grows with a player's fleet. Site definitions and
 * a login document are built as text and parsed once per size, and the definitions and settings go
 * into the global GameContext. The timed work then makes a new clock, dispatcher, communication
 * stack and set of models from the same login. The figure is the quotient of two sizes, so it
 * shows growth rather than the speed of the machine.
 */
#include <fstream>

#include "base/Numbers.h"
#include "base/Turn.h"
#include "benches/Bench.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/settings/AppConfig.h"
#include "client/game/settings/ContentSettings.h"
#include "client/game/settings/GridSettings.h"
#include "client/model/Models.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "doubles/TestPlatform.h"
#include "platform/Xml.h"
#include "platform/Zip.h"
#include "tween/Tweens.h"

using namespace brinvale;

namespace {

constexpr std::int64_t LOGIN_TIME = 1'700'000'000;

/// So many items, each with its number in place of every #.
std::string numbered(int count, std::string_view fields) {
    std::string text;
    // Numbers start at 1000 in each list, so lists made with the same count refer to each other:
    // with 100, the sites, upgradeables and captains all carry 1000 to 1099.
    for (int id = 1000; id < 1000 + count; ++id) {
        text += "<item>";
        // One item may use its number more than once, as the ships do for captain and target. For
        // 1003, "<def_id>#</def_id>" becomes "<def_id>1003</def_id>".
        for (const char letter : fields) letter == '#' ? text += toText(id) : text += letter;
        text += "</item>";
    }
    return text;
}

/// The seconds that all models take to be made and filled for a player with so many ships, each with a captain and on
/// its way to a site of its own. Half of them have come half way since the player left.
double secondsOfLogin(int count) {
    TestPlatform machine;
    std::ifstream file(DEMO_CONTENT "/definitions.zip", std::ios::binary);
    const auto definitions = make<DefinitionsDatabase>();
    definitions->readArchive(ZipArchive(Bytes(std::istreambuf_iterator<char>(file), {}), "definitions.zip"));
    const std::string sites = numbered(
        count,
        "<def_id>#</def_id><material_id>4</material_id><max_level>1</max_level><event_id>0</event_id><levels><level>"
        "<travel_time>3000</travel_time><sailors_fid>0</sailors_fid><material_koef_fid>0</material_koef_fid>"
        "<amount_fid>0</amount_fid></level></levels>");
    definitions->updateData(XmlDocument::parse("<items>" + sites + "</items>", "sites"), ObjectType::UPGRADEABLE);

    // The clock of the measured work stands at LOGIN_TIME and a site's travel_time is 3000, so a
    // ship sent 100 seconds ago has 2900 to go, and one sent 2000 seconds ago has 1000.
    const auto ships = [&](int secondsAgo) {
        return numbered(count / 2,
                        "<def_id>2</def_id><activated>1</activated><captain_id>#</captain_id><type>upgradeable</type>"
                        "<target_id>#</target_id><target_level>1</target_level><cargo>40</cargo><sent>" +
                            toText(LOGIN_TIME - secondsAgo) + "</sent>");
    };
    const XmlDocument login = XmlDocument::parse(
        "<xml><level>10</level><upgradeables>" + numbered(count, "<def_id>#</def_id><level>1</level>") +
            "</upgradeables><captain>" + numbered(count, "<def_id>4</def_id><inst_id>#</inst_id><charges>2</charges>") +
            "</captain><ship>" + ships(100) + ships(2000) + "</ship></xml>",
        "a login");

    // These are set once and stay outside the measurement; the grid and content settings are made
    // from the definitions, which have to hold the added sites by then.
    GameContext::setValue(definitions);
    GameContext::setValue(make<GridSettings>(*definitions));
    GameContext::setValue(make<ContentSettings>(*definitions));
    GameContext::setValue(make<SessionData>());
    GameContext::setValue(make<GameSettingsModel>(XmlNode()));
    const double seconds = Bench::seconds([&] {
        GameContext::setValue(make<SynchronizedTime>(LOGIN_TIME));
        GameContext::setValue(make<SharedDispatcher>());
        GameContext::setValue(make<CommunicationStack>(5));
        createModels(login);
        // Lets go of the models before these, and of their timers.
        tweens().advance(0);
        Turn::end();
    });
    // The context is global and this function runs twice in one process, so the values of one size
    // are let go before the other begins.
    GameContext::dispose();
    Turn::end();
    return seconds;
}

}  // namespace

void fleetFigures(Bench& bench) {
    if (!bench.wants("login")) return;
    for (const char* setting : {"connection_key", "connection_iv"}) appConfig().set(setting, "0123456789abcdef");
    // With ten times as much of everything, a login in proportion comes out near 10. The limit of
    // 12 leaves some room above that, while work that grows with the square would come near 100.
    bench.figure("login", secondsOfLogin(1000) / secondsOfLogin(100),
                 "of one with 100 ships, places and captains, with 1000 of each", 12);
}
