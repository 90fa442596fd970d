#include "../live/NotingScreens.h"
#include "FleetRun.h"
#include "base/Uncaught.h"
#include "client/command/HeartbeatCommand.h"
#include "client/controller/Announcer.h"
#include "client/controller/ModelsController.h"
#include "client/model/map/MapModel.h"

namespace brinvale::models_controller_test {

using Controller = FleetRun;

TEST_F(Controller, TheMapShowsTheRoutesThatTheChosenShipCanSail) {
    define(ObjectType::CAPTAIN, "<item def_id='1' event_id='0' bonus_type='crew_flat' bonus_amount='2'/>");
    enter(R"(<upgradeables><item def_id='1' level='1' progress='1' sailors='7'/>
                           <item def_id='2' level='1' progress='1' sailors='8'/></upgradeables>
             <captain><item def_id='1' inst_id='1' ship_id='1'/></captain>
             <ship><item def_id='1' inst_id='1' captain_id='1'/></ship>)");
    const auto screens = make<NotingScreens>();
    GameContext::setValue(screens);
    const auto routes = [] {
        std::string ids;
        for (const auto& place : context().mapModel().getLocations())
            if (place->drawPath()) ids += place->defId();
        return ids;
    };

    context().sharedDispatcher().goToMap.dispatch(ship("1").get());
    EXPECT_EQ(routes(), "1");
    EXPECT_TRUE(fleet().getSendShipData()->isFromCity && !screens->isInTheCity);
    context().sharedDispatcher().goToCity.dispatch();
    EXPECT_TRUE(!fleet().getSendShipData() && screens->isInTheCity);
    context().sharedDispatcher().goToMap.dispatch(nullptr);
    EXPECT_EQ(routes(), "12");
}

TEST_F(Controller, AConnectionThatWasLostDuringTheLoadingIsShownOnceThereAreWindows) {
    enter("");
    int uncaught = 0;
    Uncaught::setHandler([&](std::exception_ptr) { ++uncaught; });
    context().modelsController().announcer().announce([](IWindows&) { throw Error("a window that can't be filled"); });
    CommunicationStack& stack = context().communicationStack();
    stack.synchroPaused = false;
    HeartbeatCommand{};
    for (int waited = 0; waited < 20 && !stack.isLost(); ++waited) skipSeconds(40);
    ASSERT_TRUE(stack.isLost());

    const auto windows = make<NotingScreens>();
    GameContext::setValue(windows);
    passSeconds(1);
    EXPECT_EQ(windows->takeNotes(), "connectionInfo 26; ") << "after one that failed";
    EXPECT_EQ(uncaught, 1);
    Uncaught::setHandler(nullptr);
}

}  // namespace brinvale::models_controller_test
