#include "PlacesRun.h"
#include "client/game/rules/PseudoRandom.h"

namespace brinvale::contractsTest {

class Contracts : public PlacesRun {
protected:
    /// Four patterns, two milestones.
    static void defineWork(const std::string& id, const std::string& fields = "", const std::string& lists = "") {
        std::string patterns;
        for (const std::string n : {"1", "2", "3", "4"})
            patterns += "<objective id='" + n + "' object_type='material' object_def_id='" + n +
                        "' koef_min='0.8' koef_max='1.2' material_offset='30' round='50' material_koef='2'/>";
        define(ObjectType::GLOBAL_CONTRACTOR,
               place(id, fields + " objective_reward_count='4'", lists + "<objectives>" + patterns + R"(</objectives>
                   <rewards>
                       <reward object_type='material' object_def_id='3' bonus='1' chance='10'/>
                       <reward object_type='material' object_def_id='4' bonus='1' chance='10'/>
                       <reward object_type='material' object_def_id='1' bonus='2' chance='1000'/>
                   </rewards>
                   <milestones>
                       <milestone id='a' amount='10' progress_koef='10'/>
                       <milestone id='b' amount='15' progress_koef='5' koef_min='0.8' koef_max='1.2' rewards_count='1'>
                           <rewards><reward object_type='material' object_def_id='1' bonus='1' chance='1000'/></rewards>
                       </milestone>
                   </milestones>)"));
    }

    static XmlDocument contract(const std::string& place, const std::string& id, int activate,
                                const std::string& more = "") {
        return spelledOut("<social_contract><item def_id='" + place + "' inst_id='" + id + "' amount='10' activate='" +
                          in(activate) + "' " + more + "/></social_contract>");
    }
};

TEST_F(Contracts, AGeneratedQuestIsScaledOnceToTheLastDigit) {
    define(ObjectType::CONTRACTOR, place("1", "type='generated' quest_count='4'", R"(<quests>
        <quest objective_type_id='material' difficulty='100' bonus='1'>
            <rewards><reward type='xp' id='0' xp_pct='90'/></rewards>
        </quest>
        <quest objective_type_id='material' difficulty='100' amount='1201' round='100'>
            <rewards><reward type='material' id='1' bonus='5'/><reward type='material' id='2' amount='40' bonus='5'/></rewards>
        </quest>
        <quest objective_type_id='sailor' difficulty='100' bonus='1'/></quests>
        <final_rewards>
            <final_reward type='material' id='1' amount='1' min_level='0' max_level='5'/>
            <final_reward type='material' id='2' amount='2' min_level='6' max_level='6'/>
            <final_reward type='material' id='3' amount='3' min_level='6' max_level='-1'/>
            <final_reward type='material' id='4' amount='4' min_level='7' max_level='-1'/>
        </final_rewards>)"));
    enter();
    const auto contractor = contractors().getContractor("1");
    riseToLevel6();
    EXPECT_EQ(contractor->goalProgress(), 29);  // 28 / 100 * 100 is a little more than 28
    EXPECT_EQ(told(contractor->generateRewards()), "xp 0 62");
    contractors().updateContract("1", 35);
    EXPECT_TRUE(contractor->progress() == 35 && contractor->confirmationPending());

    contractors().confirmContract("1");
    EXPECT_EQ(std::tuple(contractor->progress(), contractor->goalProgress(), contractor->playerLevel()),
              std::tuple(0, 1300, 6));
    EXPECT_EQ(told(contractor->generateRewards()), "material 1 60, material 2 40");
    contractors().confirmContract("1");
    EXPECT_EQ(contractor->goalProgress(), 37);

    // The fourth quest isn't listed.
    contractors().confirmContract("1");
    EXPECT_TRUE(contractor->done() && contractor->contractId() == 3);
    EXPECT_EQ(told(contractor->generateRewards()), "material 2 2, material 3 3");
}

TEST_F(Contracts, ALoginBringsAContractorBackAtTheNearestQuest) {
    const std::string quests =
        "<quests><quest amount='20'/><quest objective_type_id='sailor' difficulty='100' bonus='1'/></quests>";
    define(ObjectType::CONTRACTOR, place("1", "type='static' quest_count='2'", quests) +
                                       place("2", "type='generated'", quests) + place("3", "type='generated'", quests) +
                                       place("4") + "<item def_id='5'>" + quests + "</item>");
    enter(
        "<contractor><item def_id='1' quest_id='0' progress='7'/><item def_id='2' quest_id='9' player_level='6'/>"
        "<item def_id='3' quest_id='2' player_level='99'/><item def_id='4' quest_id='1'/></contractor>");
    expectComplaints(
        {"Contractor 1 has no quest 0", "Contractor 2 has no quest 9", "Level defId 99", "Contractor defId 4"});
    const auto figures = [](const char* id) {
        const auto contractor = contractors().getContractor(id);
        return std::tuple(contractor->contractId(), contractor->goalProgress(), contractor->playerLevel());
    };
    EXPECT_EQ(figures("1"), std::tuple(1, 20, LevelData::NO_VALUE));
    EXPECT_EQ(figures("2"), std::tuple(2, 37, 6));
    EXPECT_EQ(figures("3"), std::tuple(2, 8, 99));
    EXPECT_FALSE(contractors().getContractor("4"));
    EXPECT_TRUE(contractors().getContractor("5")->isHidden());  // it names no event, not even "0"
}

TEST_F(Contracts, AContractorWhoComesLaterIsUnlockedWithTheOneWhoWaitedFirst) {
    const std::string quests = "<quests><quest/></quests>";
    define(ObjectType::CONTRACTOR,
           place("1", "unlock_time='" + in(20) + "'", quests) + place("3", "unlock_time='" + in(30) + "'", quests));
    enter();
    define(ObjectType::CONTRACTOR, place("2", "unlock_time='" + in(10) + "'", quests));
    contractors().addContractors();
    const auto locked = [] {
        return std::ranges::count_if(contractors().getContractors(), &ContractorModel::isLocked);
    };
    for (const int left : {3, 1, 0}) {
        passSeconds(left == 3 ? 15 : 10);
        EXPECT_EQ(locked(), left);
    }
}

TEST_F(Contracts, AGlobalObjectiveIsDrawnFromThePlayersSeed) {
    defineWork("7");
    defineWork("8");
    enter(
        "<global_contractor><item def_id='8' seed='720481' used_slots='6' player_level='25'><objectives>"
        "<item quest_id='6' objective_type='material' objective_def_id='3' "
        "done='1'/></objectives></item></global_contractor>");
    const auto work = works().getContractor("7"), resumed = works().getContractor("8");
    EXPECT_FALSE(work->confirmationPending() || work->isFinalProgressOnTheWay() || work->givesCommodity());

    work->generateObjective("20481", 1000, 25);
    EXPECT_EQ(std::tuple(work->objectiveInstId(), work->materialId(), work->goalProgress(), work->sailors()),
              std::tuple("1", "3", 5150, 20));
    EXPECT_TRUE(work->givesCommodity());
    // What is asked for is no reward; the one pick goes on from 131723464.
    EXPECT_EQ(told(work->rewards()), "material 1 343, material 4 172");
    PseudoRandom::setSeed(131723464);
    EXPECT_EQ(work->seed(), PseudoRandom::nextInt());

    // The same draw would repeat its last objective, so it takes the next pattern; neither is a reward.
    resumed->generateObjective("1", 1000);
    EXPECT_EQ(std::tuple(resumed->objectiveInstId(), resumed->materialId(), resumed->goalProgress()),
              std::tuple("7", "4", 5150));
    EXPECT_EQ(told(resumed->rewards()), "material 1 343");
    EXPECT_EQ(resumed->seed(), 131723464);
}

TEST_F(Contracts, MilestonesEndAGlobalContractAndTheLastPaysAGemForEachObjective) {
    defineWork("7");
    enter();
    const auto work = works().getContractor("7");
    using Told = GlobalContractorsModelEvent;
    listen(works(), {Told::OBJECTIVE_UPDATED, Told::OBJECTIVE_CONFIRMED, Told::MILESTONE_UPDATED,
                     Told::MILESTONE_CONFIRMED, Told::CONTRACTORS_HIDED});
    work->generateObjective("20481", 1000, 25);
    works().updateObjective("7", 5150);
    EXPECT_TRUE(work->objectiveConfirmationPending() && !work->milestoneConfirmationPending());
    works().confirmObjective("7");
    works().updateMilestone("7", 9);
    works().confirmMilestone("7");
    EXPECT_EQ(takeHeard(), "OBJECTIVE_UPDATED OBJECTIVE_CONFIRMED MILESTONE_UPDATED MILESTONE_CONFIRMED ");

    work->generateObjective("20481", 1000, 25);
    works().confirmObjective("7");
    work->generateObjective("20481", 1000, 25);
    EXPECT_EQ(work->milestoneProgress(), 15);
    // The factor is 0.8 + 0.4 * 1111613098 / 2147483647.
    EXPECT_EQ(told(work->generateMilestoneRewards("20481", 25, 1000)), "material 2 2, material 1 241");
    takeHeard();
    works().confirmMilestone("7");
    EXPECT_EQ(takeHeard(), "MILESTONE_CONFIRMED CONTRACTORS_HIDED ");
    EXPECT_TRUE(work->done() && !work->confirmationPending());
    EXPECT_EQ(works().getObjectivesCount(), 2);
}

TEST_F(Contracts, AGlobalContractorWaitsForItsOutpostAndCannotWaitForAContractor) {
    const auto needs = [](const std::string& type) {
        return "<required_locations><location type='" + type + "' unique_id='1'/></required_locations>";
    };
    define(ObjectType::OUTPOST, place("1"));
    defineWork("1", "", needs("outpost"));
    defineWork("2", "event_id='9'");
    define(ObjectType::GLOBAL_CONTRACTOR,
           place("3", "", needs("crossroad") + "<objectives><objective id='5'/></objectives>"));
    enter();
    const auto shown = [] {
        works().unhideContractors({"1", "2"});
        return !works().getContractor("1")->isHidden() + !works().getContractor("2")->isHidden();
    };
    EXPECT_EQ(shown(), 0);
    outposts().confirmOutpost("1");
    EXPECT_EQ(shown(), 1);

    const auto broken = works().getContractor("3");
    broken->generateObjective("3", 100, 5);
    expectComplaints({"Global contractor 3 has no objective 1"});
    EXPECT_TRUE(!broken->isHidden() && broken->totalObjectives() == 0);

    defineWork("4", "", needs("contractor"));
    EXPECT_THROW(works().addContractors(), Error);
}

TEST_F(Contracts, FriendsAreServedInTheOrderInWhichTheyActivate) {
    define(ObjectType::SOCIAL_CONTRACTOR, "<item def_id='1' enabled='1'/><item def_id='2'/>");
    enter();
    using Told = SocialContractsModelEvent;
    listen(social(),
           {Told::CONTRACTOR_CREATED, Told::CONTRACTOR_ADDED, Told::CONTRACTOR_UNHIDED, Told::CONTRACTOR_HIDED,
            Told::CONTRACTOR_CONFIRMED, Told::ACTIVATE_TRIGGER, Told::REGENERATE_TRIGGER});
    social().addNextContractors(contract("1", "31", 30));
    social().addNextContractors(contract("1", "11", 10, "friend_first_name='A Korvane_PLAYER_42'"));
    social().addNextContractors(contract("1", "21", 20));
    social().addNextContractors(contract("1", "21", 1));
    social().addNextContractors(contract("3", "41", 1));
    expectComplaints({"Double contractor info received.", "SocialContractor defId 3 doesn't exist"});
    EXPECT_EQ(takeHeard(), "CONTRACTOR_CREATED ");
    const auto wharf = social().getContractor("31");
    EXPECT_EQ(std::tuple(wharf->notifId(), wharf->firstname(), social().countUnconfirmed()),
              std::tuple(11, "John Doe", 3));

    social().setNextSocialContract(NOW - 301);
    social().setTrigger();
    EXPECT_EQ(social().activateTime(), NOW + 10);
    passSeconds(4);
    EXPECT_EQ(takeHeard(), "");
    passSeconds(7);
    EXPECT_EQ(takeHeard(), "REGENERATE_TRIGGER ACTIVATE_TRIGGER ");

    social().updateContract("1", 10);
    EXPECT_TRUE(wharf->confirmationPending());
    social().confirmContract("1");
    EXPECT_EQ(std::tuple(wharf->objectId(), wharf->progress()), std::tuple("21", 0));
    social().confirmContract("1"), social().confirmContract("1");
    takeHeard();
    social().addNextContractors(contract("1", "51", 0));
    social().addNextContractors(contract("2", "61", 0));
    social().confirmContract("2");
    social().addNextContractors(contract("2", "71", 0));
    EXPECT_EQ(takeHeard(), "CONTRACTOR_ADDED CONTRACTOR_CREATED CONTRACTOR_HIDED CONTRACTOR_UNHIDED ");
}

}  // namespace brinvale::contractsTest
