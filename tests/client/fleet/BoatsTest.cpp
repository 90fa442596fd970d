#include "FleetRun.h"
#include "client/model/boats/BoatCargoModel.h"
#include "client/model/boats/BoatModel.h"

namespace brinvale::boats_test {

class Boats : public FleetRun {
protected:
    void enterWith(const std::string& fields, const std::string& more = "") {
        GameContext::setValue(make<SynchronizedTime>(NOW));
        enter(more + "<boat><item def_id='1' inst_id='1' " + fields + "/></boat>");
    }
    static BoatModel& boat() { return *fleet().getBoat("1"); }
    static int portions() {
        const auto crate = fleet().getBoatCargoByObjectId("1");
        return crate ? crate->turns() : 0;
    }

    /// "4 spot, 20 dock"
    std::string watch(int seconds) {
        listen(boat(), {BoatModelEvent::AT_FISHING_SPOT, BoatModelEvent::AT_DOCKING_SPOT});
        std::string story;
        passSeconds(0.1);
        for (int second = 1; second <= seconds; ++second) {
            passSeconds(1);
            if (!heard.empty())
                story += toText(second) + (takeHeard().starts_with("AT_FISHING") ? " spot, " : " dock, ");
        }
        return story;
    }
};

TEST_F(Boats, ALoginFindsTheBoatInTheMiddleOfItsTurn) {
    struct {
        int seconds, turnsLeft, portions;
        const char* story;
    } cases[] = {
        {0, 5, 0, "4 spot, 20 dock, "},    {40, 3, 2, "4 spot, 20 dock, "}, {42, 3, 2, "2 spot, 18 dock, "},
        {50, 3, 2, "10 dock, 14 spot, "},  {58, 3, 2, "2 dock, 6 spot, "},  {200, 0, 5, ""},
        {-500, 5, 0, "4 spot, 20 dock, "},
    };
    for (const auto& c : cases) {
        enterWith("prod_start='" + ago(c.seconds) + "'");
        EXPECT_EQ(std::pair(boat().turnsLeft(), portions()), std::pair(c.turnsLeft, c.portions)) << c.seconds;
        EXPECT_EQ(watch(20), c.story) << c.seconds;
    }
}

TEST_F(Boats, ShortTurnsTakeTheTimeOfBothWaysAndFillTheCrate) {
    enterWith("level='2'");
    fleet().setBoatForSail("1", NOW, NOW, true);
    EXPECT_EQ(watch(40), "4 spot, 8 dock, 12 spot, 16 dock, 20 spot, 24 dock, 28 spot, 32 dock, ");
    EXPECT_TRUE(boat().isIdle());
    EXPECT_EQ(boat().isoX(), 20) << "where its way home ends";
    const auto crate = fleet().claimBoatCargo("1");
    EXPECT_EQ(std::tuple(crate->collected(), crate->toCollect(), crate->isoX(), crate->isoY()),
              std::tuple(160, 160, 100.0, -30.0));
    EXPECT_FALSE(fleet().claimBoatCargo("1"));
}

TEST_F(Boats, ACatchIsThatOfTheLevelAtWhichItWasMade) {
    enterWith("level='1' turn='2' prod_start='" + ago(999) + "'", "<boat_level>7</boat_level>");
    EXPECT_EQ(fleet().getBoatCargoByObjectId("1")->collected(), 3 * 25);
    EXPECT_EQ(boat().level(), 2) << "the last that there is";
    EXPECT_FALSE(fleet().setBoatLevelForObjectId(7, "1"));

    enterWith("level='1' prod_start='" + ago(5) + "'");
    fleet().setBoatLevel(2);
    EXPECT_EQ(boat().level(), 1) << "it is out";
}

TEST_F(Boats, ABoatWithoutABerthIsLeftOut) {
    enter("<boat><item def_id='9'/><item def_id='1'/><item def_id='1'/><item def_id='1' inst_id='3'/></boat>");
    EXPECT_EQ(fleet().getBoatCount(), 2);
    EXPECT_TRUE(fleet().getBoat("40") && fleet().getBoat("41"));
    EXPECT_TRUE(fleet().getFreeBoatDocks().empty());
}

}  // namespace brinvale::boats_test
