/*
 * Tells what the number of places on the map costs, once while a second passes in which nothing is
 * due and once while the models are filled from a login. A World holds made-up definitions and a
 * login that fits them. Its open() puts the lasting values into the global GameContext and its
 * fill() makes the place models on top of them, so open() has to come first; secondsWith() keeps
 * that order before it times anything. Both figures divide a large world's time by a small one's.
 */
#include "client/model/map/Places.h"
#include "base/Numbers.h"
#include "base/Turn.h"
#include "benches/Bench.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/events/EventsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "doubles/TestPlatform.h"
#include "platform/Xml.h"

using namespace brinvale;

namespace {

// The places are shared out evenly among upgradeables, outposts, dealers, contractors and ship
// treasures: 500 places make 100 of each. The division rounds down, so fewer than 5 would make
// none.
constexpr int KINDS = 5;

/// A world of so many places, and the login of a player who knows them. Whatever can wait for a time waits for one next
/// year: sites refresh, and outposts, dealers and contractors are locked.
class World {
public:
    // The count has to be set before the body runs, because items() reads it for each definition
    // and for the login.
    explicit World(int places) : _count(places / KINDS) {
        const std::string free =
            "<event_id>0</event_id><outpost_id>0</outpost_id><contractor_id>0</contractor_id>"
            "<global_contractor_id>0</global_contractor_id>";
        // This is 1,700,000,000, the time that open() gives the clock, plus 31,536,000 seconds,
        // which are 365 days.
        const std::string locked = free + "<unlock_time>1731536000</unlock_time>";
        // Level ups are no places and so aren't among the KINDS.
        define(ObjectType::LEVEL_UP, "<xp>100</xp>");
        // The refresh time is counted in seconds too. With the login's confirmed_time of
        // 1,700,000,000, a site is due at 1,731,536,000, the same moment at which the locked
        // places open.
        define(ObjectType::UPGRADEABLE, free + "<refresh_time>31536000</refresh_time><max_level>1</max_level>");
        define(ObjectType::OUTPOST, locked);
        define(ObjectType::DEALER, locked);
        define(ObjectType::CONTRACTOR, locked + "<quests><quest/></quests>");
        define(ObjectType::SHIPTREASURE, free);
        const std::string refreshing = "<level>1</level><done>1</done><confirmed_time>1700000000</confirmed_time>";
        _login =
            XmlDocument::parse("<xml><level>1</level><upgradeables>" + items(refreshing) + "</upgradeables><outpost>" +
                                   items("") + "</outpost><treasure>" + items("<rewards/>") + "</treasure></xml>",
                               "a login");
    }

    // Sets what stays for the whole run. The player model has to be in the context before it can
    // read the login from there.
    void open() const {
        GameContext::setValue(_definitions);
        GameContext::setValue(make<SynchronizedTime>(1'700'000'000));
        GameContext::setValue(make<PlayerModel>());
        GameContext::setValue(make<EventsModel>());
        GameContext::setValue(make<BuildablesModel>());
        context().playerModel().read(_login);
    }

    // Runs once before the timing and again in each call of the "map login" work. It puts four new
    // models in place of those before and fills them from the same login, so repeated calls do the
    // same work.
    void fill() const {
        GameContext::setValue(make<ContractorsModel>());
        GameContext::setValue(make<GlobalContractorsModel>());
        GameContext::setValue(make<OutpostsModel>());
        GameContext::setValue(make<MapModel>());
        fillPlaces(_login);
    }

private:
    std::string items(const std::string& fields) const {
        std::string text;
        // Each kind counts from 1, so the login's items name the definitions with the same def_id.
        for (int id = 1; id <= _count; ++id) text += "<item><def_id>" + toText(id) + "</def_id>" + fields + "</item>";
        return text;
    }
    void define(ObjectType kind, const std::string& fields) {
        _definitions->updateData(XmlDocument::parse("<items>" + items(fields) + "</items>", "definitions"), kind);
    }

    int _count;
    Ref<DefinitionsDatabase> _definitions = make<DefinitionsDatabase>();
    XmlDocument _login;
};

/// The seconds of the work in a run with so many places.
double secondsWith(int places, const std::function<void(const World&, TestPlatform&)>& work) {
    TestPlatform machine;
    const World world(places);
    world.open();
    world.fill();
    const double seconds = Bench::seconds([&] { work(world, machine); });
    // The next run in this process shares the global context, so this one leaves it empty.
    GameContext::dispose();
    Turn::end();
    return seconds;
}

}  // namespace

void placeFigures(Bench& bench) {
    if (bench.wants("idle map")) {
        // Five places are one of each kind, so the quotient shows what 495 further ones add to a
        // second in which none of them is due. The limit lets them add a tenth.
        const auto second = [](const World&, TestPlatform& machine) { machine.advance(1000); };
        bench.figure("idle map", secondsWith(500, second) / secondsWith(5, second), "of one with 5 places, with 500",
                     1.1);
    }
    if (bench.wants("map login")) {
        // The frame lets go of the models before, and of their timers.
        const auto login = [](const World& world, TestPlatform& machine) { world.fill(), machine.advance(17); };
        // Ten times as many places would give 10 if the time grew in proportion; the limit is a
        // fifth above that.
        bench.figure("map login", secondsWith(500, login) / secondsWith(50, login), "of one with 50 places, with 500",
                     12);
    }
}
