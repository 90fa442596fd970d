/*
 * Measures how much 300 busy buildings add to the cost of one simulated second, as a ratio to the
 * same second in an empty city. The demo's definitions and the player's models are registered in
 * GameContext, the shared state through which the buildings are then added. The order matters: the
 * empty city has to be timed before it is built up, because both timings run on the same models.
 */
#include <fstream>

#include "base/Turn.h"
#include "benches/Bench.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/settings/GridSettings.h"
#include "client/model/GameValue.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/museum/MuseumModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "doubles/TestPlatform.h"
#include "platform/Xml.h"
#include "platform/Zip.h"

using namespace brinvale;

namespace {

constexpr int BUILDINGS = 300;
constexpr const char* SAWMILL = "3";

Bytes readDemo() {
    std::ifstream file(DEMO_CONTENT "/definitions.zip", std::ios::binary);
    return Bytes(std::istreambuf_iterator<char>(file), {});
}

/// The models of a player who owns nothing yet.
void openCity() {
    // The definitions come first because the grid settings are made from them.
    const auto definitions = make<DefinitionsDatabase>();
    definitions->readArchive(ZipArchive(readDemo(), "definitions.zip"));
    GameContext::setValue(definitions);
    GameContext::setValue(make<GridSettings>(*definitions));
    GameContext::setValue(make<SynchronizedTime>(1'700'000'000));
    GameContext::setValue(make<PlayerModel>());
    GameContext::setValue(make<BuildablesModel>());
    GameContext::setValue(make<GameValue>());
    GameContext::setValue(make<SailorsModel>());
    GameContext::setValue(make<MuseumModel>());
    const XmlNode nothing;
    context().playerModel().read(nothing);
    context().gameValue().read(nothing);
    context().buildablesModel().initConstructionSites();
    context().sailorsModel().start(0);
    context().museumModel().read(nothing);
}

/// Every building works at something that ends next year.
void build() {
    // The stamp lies 1'731'536'000 - 1'700'000'000 = 31'536'000 seconds, or 365 days, past the
    // time the clock is made with, so the seconds that the measurement plays through don't get
    // there.
    for (int i = 0; i < BUILDINGS; ++i)
        context().buildablesModel().addBuilding(
            SAWMILL, false, {.productionStart = 1'731'536'000, .productionId = 1, .dispatchAdded = true});
}

}  // namespace

void cityFigures(Bench& bench) {
    if (!bench.wants("idle city")) return;
    TestPlatform machine;
    const auto second = [&] { machine.advance(1000); };
    openCity();
    const double empty = Bench::seconds(second);
    build();
    const double busy = Bench::seconds(second);
    GameContext::dispose();
    Turn::end();
    // An empty second of 10 microseconds and a busy one of 11 would print 1.1, just at the limit.
    bench.figure("idle city", busy / empty, "of an empty one, with 300 busy buildings", 1.1);
}
