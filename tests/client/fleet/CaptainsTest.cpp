#include "FleetRun.h"
#include "client/command/fleet/CaptainCommands.h"
#include "client/game/rules/CaptainRotation.h"
#include "client/model/captains/CaptainModel.h"

namespace brinvale::captains_test {

class Captains : public FleetRun {
protected:
    // NOW is 80,000 seconds into its day.
    static constexpr std::int64_t MIDNIGHT = NOW - 80'000;

    Captains() {
        std::string rarities, captains;
        for (const std::string rarity : {"1", "2", "3", "4", "5"}) {
            rarities += "<item def_id='" + rarity + "' rarity='" + rarity + "' chance='10'/>";
            const std::string alike = "' rarity='" + rarity + "' chance='5' charges='2' event_id='0' bonus_amount='4' ";
            captains += "<item def_id='1" + rarity + alike + "bonus_type='sailors_flat' price_id='1'/>";
            captains += "<item def_id='2" + rarity + alike + "bonus_type='capacity_flat' gem_price='3'/>";
            captains += "<item def_id='3" + rarity + alike + "hide='1'/>";
        }
        define(ObjectType::CAPTAIN_RARITY, rarities);
        define(ObjectType::CAPTAIN, captains);
    }

    static std::string idsOf(const auto& captains) {
        std::string ids;
        for (const auto& captain : captains) ids += captain->defId() + " ";
        return ids;
    }
};

TEST_F(Captains, TheTavernDrawsOnceADayAndRemembersWhoIsSoldOut) {
    enter("");
    listen(fleet(), {VesselsModelEvent::ROTATED_CAPTAINS_UPDATE});
    fleet().updateRotatedCaptains();
    EXPECT_EQ(fleet().cptSeed(), 77 + MIDNIGHT + 5);
    EXPECT_EQ(fleet().cptNewDefIds(), (std::vector<std::string>{"24", "21", "23", "12", "15"}));
    EXPECT_EQ(fleet().rotatedCaptains().front()->rarity(), 5);
    EXPECT_EQ(fleet().nextRotationTime(), MIDNIGHT + 86400) << "the settings name no interval";

    for (const auto& captain : fleet().rotatedCaptains())
        BuyCaptainCommand{*captain, captain->shopPrice(5).defId, captain->shopPrice(5).amount};
    EXPECT_EQ(fleet().cptSoldOutRotatedDefIds().size(), 2u) << "those for gems can be had again";
    EXPECT_EQ(amount("2"), -9);

    skipSeconds(6300);
    EXPECT_EQ(takeHeard(), "ROTATED_CAPTAINS_UPDATE ");
    for (int day = 0; day < 2; ++day) {
        const std::int64_t seed = fleet().cptSeed();
        skipSeconds(day == 0 ? 101 : 86400);
        EXPECT_EQ(takeHeard(), "ROTATED_CAPTAINS_UPDATE ");
        EXPECT_EQ(fleet().cptSeed(), seed * 87981 % 2147483647);
    }
    EXPECT_TRUE(fleet().cptSoldOutRotatedDefIds().empty());
}

TEST_F(Captains, ALoginOnTheSameDayShowsWhatWasSaved) {
    enter("<aux_captain rotation_pseudo_random_seed='9' rotation_time='" + toText(MIDNIGHT) +
          "' rotation_time_offset='-90000' rotation_level='3' rotation_def_ids='11,,99,24' soldout_def_ids='11'/>");
    listen(fleet(), {VesselsModelEvent::ROTATED_CAPTAINS_UPDATE});
    fleet().updateRotatedCaptains();
    passSeconds(2);
    EXPECT_EQ(takeHeard(), "");
    EXPECT_EQ(idsOf(fleet().rotatedCaptains()), "24 11 ");
    EXPECT_EQ(fleet().cptSoldOutRotatedDefIds(), std::vector<std::string>{"11"});
    EXPECT_EQ(fleet().cptRotPlayerLevel(), 3);
}

TEST(CaptainRotation, NeverGetsASeedFromWhichTheDiceCannotRecover) {
    EXPECT_EQ(CaptainRotation::nextSeed(0, "500000000", 1'700'000'000, 5), 52'516'355);
    EXPECT_EQ(CaptainRotation::nextSeed(0, "x", 0, 0), 2'147'483'646);
    for (const std::int32_t saved : {-1, INT32_MIN, INT32_MAX})
        EXPECT_GT(CaptainRotation::nextSeed(saved, "1", 0, 1), 0);
}

TEST_F(Captains, TheyServeOneShipUntilTheirLastCharge) {
    enter(R"(<ship><item def_id='1' inst_id='1' captain_id='a'/></ship>
             <captain>
                 <item def_id='11' inst_id='a' charges='2' ship_id='1' created='5'/>
                 <item def_id='11' inst_id='b' charges='2' ship_id='0' created='6'/>
                 <item def_id='13' inst_id='c' charges='1' ship_id='0'/>
                 <item def_id='21' inst_id='d' charges='1' ship_id='7'/>
                 <item def_id='99' inst_id='e'/>
             </captain>)");
    std::string order;
    for (const auto& captain : fleet().getMyCaptains()) order += captain->objectId();
    EXPECT_EQ(order, "dcba");
    EXPECT_EQ(fleet().getMyCaptains(std::vector<std::string>{"0", "1"}).size(), 3u);

    listen(fleet(), {VesselsModelEvent::CAPTAIN_ASSIGNED, VesselsModelEvent::CAPTAIN_UNASSIGN,
                     VesselsModelEvent::CAPTAIN_SOLD, VesselsModelEvent::CAPTAIN_CONSUMED});
    AssignCaptainCommand{*fleet().getCaptain("b"), *ship("1"), true};
    fleet().chargeCaptain("1", "b");
    EXPECT_EQ(takeHeard(), "CAPTAIN_UNASSIGN CAPTAIN_ASSIGNED ");
    fleet().chargeCaptain("1", "b");
    EXPECT_EQ(takeHeard(), "CAPTAIN_SOLD CAPTAIN_CONSUMED ");
    EXPECT_EQ(fleet().unassignedCaptainCount(), 2);

    AssignCaptainCommand{*fleet().getCaptain("a"), *ship("1"), false};
    SellCaptainCommand{*fleet().getCaptain("a")};
    EXPECT_EQ(ship("1")->captain(), nullptr);
}

}  // namespace brinvale::captains_test
