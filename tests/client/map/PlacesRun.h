/*
 * Sets up a game context with map, outpost, contractor, event and social contract models for tests
 * to build on, and turns each unexpected warning into a test failure. The constructor hooks up the
 * log and registers the models, then a test calls enter() to log a player in and fill the places
 * from the same reply. Warnings gather in one shared text from construction on. A test that
 * provokes some must collect them before it ends, because the destructor expects the text to be
 * empty.
 */
#pragma once

#include "../model/CityRun.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/events/EventsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/Places.h"
#include "client/model/map/UpgradeableModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/social_contract/SocialContractsModel.h"

namespace brinvale {

/// The models of the map by themselves: nobody reacts to their events.
class PlacesRun : public CityRun {
protected:
    PlacesRun() {
        // Comes first so that warnings raised while the definitions and models below are set up
        // are caught too.
        Logging::setTargets({_complaints});
        define(ObjectType::LEVEL_UP,
               "<item def_id='5' xp='700' median_capacity='28' median_crew='7'/>"
               "<item def_id='6' xp='5000' median_capacity='12' median_crew='37'/>");
        GameContext::setValue(make<EventsModel>());
        GameContext::setValue(make<ContractorsModel>());
        GameContext::setValue(make<GlobalContractorsModel>());
        GameContext::setValue(make<OutpostsModel>());
        GameContext::setValue(make<MapModel>());
        GameContext::setValue(make<SocialContractsModel>());
    }
    ~PlacesRun() override { EXPECT_EQ(takeComplaints(), ""); }

    /// An item of a place. It has no event and no parents but those that its fields name.
    static std::string place(const std::string& id, const std::string& fields = "", const std::string& lists = "") {
        std::string item = "<item def_id='" + id + "' " + fields;
        // Both the search text and the fields get a leading space, so a name matches only as a
        // whole: global_contractor_id='7' does not count as contractor_id, which still gets its
        // '0'. An attribute at the very start of the fields is found as well.
        for (const std::string none : {"event_id", "contractor_id", "global_contractor_id", "outpost_id"})
            if ((" " + fields).find(" " + none + "=") == std::string::npos) item += " " + none + "='0'";
        return item + ">" + lists + "</item>";
    }

    /// For a player of level 5 with the id 3, unless the fields say otherwise.
    void enter(const std::string& fields = "") {
        // The caller's fields go before the defaults, and login and places are fed the same text,
        // so both see one player.
        const std::string reply = fields + "<level>5</level><pid>3</pid>";
        login(reply);
        fillPlaces(spelledOut("<xml>" + reply + "</xml>"));
    }
    static void riseToLevel6() {
        // 700 is the xp given to level item 5 in the constructor.
        context().playerModel().updateXp(700);
        context().playerModel().updateToLevel(6);
    }

    static std::string in(int seconds) { return toText(NOW + seconds); }
    static MapModel& map() { return context().mapModel(); }
    static OutpostsModel& outposts() { return context().outpostsModel(); }
    static ContractorsModel& contractors() { return context().contractorsModel(); }
    static GlobalContractorsModel& works() { return context().globalContractorsModel(); }
    static SocialContractsModel& social() { return context().socialContracts(); }
    static Ref<UpgradeableModel> site(std::string_view id) {
        return map().getLocation<UpgradeableModel>(id, ObjectType::UPGRADEABLE);
    }

    /// "material 1 60, xp 0 62"
    static std::string told(const PlaceRewards& rewards) {
        std::string text;
        for (const auto& reward : rewards)
            text += (text.empty() ? "" : ", ") + std::string(reward->objectTypeStr()) + " " + reward->defId() + " " +
                    toText(reward->amount());
        return text;
    }

    /// The warnings since the last call, a line each.
    std::string takeComplaints() { return std::exchange(_complaints->text, ""); }
    // Takes the whole text, so warnings that no part names are dropped as well and won't fail the
    // destructor. The parts may occur in any order.
    void expectComplaints(std::initializer_list<std::string_view> parts) {
        const std::string text = takeComplaints();
        for (const std::string_view part : parts) EXPECT_NE(text.find(part), text.npos) << part << " in:\n" << text;
    }

private:
    struct Complaints : LogTarget {
        void log(const LogEntry& entry) override {
            // Levels with a lower value than WARN are kept too; higher ones are ignored.
            if (entry.level <= LogLevel::WARN) text += entry.text() + "\n";
        }
        std::string text;
    };
    // Shared with the logging targets. The initializer runs before the constructor body, which
    // already hands it over.
    std::shared_ptr<Complaints> _complaints = std::make_shared<Complaints>();
};

}  // namespace brinvale
