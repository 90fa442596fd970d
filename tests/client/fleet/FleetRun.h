#pragma once

#include "../model/CityRun.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/settings/ContentSettings.h"
#include "client/model/Models.h"
#include "client/model/vessels/VesselsModel.h"
#include "tween/Tweens.h"

namespace brinvale {

/// A run with two berths for ships and two for boats, a site 60 seconds away and one of 20, and a few captains.
class FleetRun : public CityRun {
protected:
    FleetRun() {
        machine.loop().onTweens.add(unowned([](int millis) { tweens().advance(millis); }));
        define(ObjectType::SHIP, SHIPS);
        // The first has two segments in and three out, the second no way out.
        define(ObjectType::SHIP_PATH, R"(
            <item def_id='1' docking_rotation='35' dock_index='1' points='0,0,100,0,200,0,200,100,200,200,200,300'
                  controls='50,0,150,0,200,50,200,150,200,250'/>
            <item def_id='2' dock_index='0' points='0,500,200,500' controls='100,500'/>)");
        define(ObjectType::BOAT_PATH, R"(
            <item def_id='1' dock_index='0' points='0,0,10,10,20,20' controls='5,5,15,15'/>
            <item def_id='2' dock_index='0' points='50,0,60,10,50,0' controls='55,5,55,5'/>)");
        define(ObjectType::BOAT, R"(
            <item def_id='1'><levels>
                <level turn_count='5' turn_time='20' output_id='3' output_amount='25'/>
                <level turn_count='4' turn_time='6' output_id='3' output_amount='40'/>
            </levels></item>)");
        define(ObjectType::UPGRADEABLE, site("1", 60) + site("2", 20));
        define(ObjectType::CONTENT_SETTINGS, "<item def_id='1' name='Current'/>");
        define(ObjectType::SETTINGS, "<item def_id='1'/>");
    }

    /// Makes all models, for a player of level 5 with three slots.
    void enter(const std::string& fields) {
        GameContext::setValue(make<ContentSettings>(context().definitions()));
        GameContext::setValue(make<SharedDispatcher>());
        createModels(spelledOut("<xml>" + fields +
                                "<pid>77</pid><level>5</level><ship_slot_max>3</ship_slot_max><ai_ship>100</ai_ship>"
                                "<ai_boat>40</ai_boat><ai_captain>60</ai_captain><boat_level>1</boat_level>"
                                "<xp_multiplier>1.5</xp_multiplier></xml>"));
        context().communicationStack().synchroPaused = true;
    }

    /// The server second so long ago.
    static std::string ago(int seconds) { return toText(NOW - seconds); }
    static VesselsModel& fleet() { return context().vesselsModel(); }
    static Ref<ShipModel> ship(std::string_view id) { return fleet().getShip(id); }

private:
    static std::string site(const std::string& id, int travelTime) {
        return "<item def_id='" + id +
               "' material_id='4' max_level='2' event_id='0' contractor_id='0' global_contractor_id='0' outpost_id='0'>"
               "<levels><level sailors='2' material_koef='2' amount='500' sailors_fid='0' material_koef_fid='0' "
               "amount_fid='0' travel_time='" +
               toText(travelTime) + "'/><level/></levels></item>";
    }

    static constexpr const char* SHIPS = R"(
        <item def_id='1' start_level='1' slot_usage='1'><levels>
            <level sailors='5' capacity='20'/><level sailors='6' capacity='25'/><level sailors='8' capacity='30'/>
        </levels></item>
        <item def_id='2' start_level='1' slot_usage='2'><levels><level sailors='9' capacity='40'/></levels></item>)";
};

}  // namespace brinvale
