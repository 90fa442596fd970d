/*
 * Checks the text a task is sent as, which tasks can be joined into one, and how the client's own
 * count is compared with the numbers in a server's push. The tests compare whole texts, so the
 * order of fields and messages and the line breaks count too.
 */
#include "client/service/connection/task/Task.h"

#include "client/service/connection/StateSnapshot.h"
#include "client/service/connection/task/RewardList.h"

using namespace brinvale;

namespace {

std::string written(const Task& task) {
    std::string text;
    task.write(text);
    return text;
}

Task badge(const char* state, int id) {
    Task task("create_notification");
    task.set("state", state).set("object_id", id).joinBy("object_id");
    return task;
}

}  // namespace

TEST(Task, IsWrittenAsTheServerReadsIt) {
    Task task("save_token");
    // The second amount replaces the first but keeps its place at the front. In the token the
    // markup signs are escaped and the control character is dropped, as XML 1.0 does not allow it.
    task.set("amount", 3.0).set("share", 0.5).set("token", "a<b&c\x01").set("new", true).set("amount", 4);
    // The markup goes in unescaped, unlike the token's text.
    task.set("rewards", RewardList(RewardList::Form::TYPE_ID).add("material", "12", 3).markup());
    task.setTimestamp(1'700'000'001);
    EXPECT_EQ(written(task),
              "<task>\n<action>save_token</action>\n<amount>4</amount>\n<share>0.5</share>\n"
              "<token>a&lt;b&amp;c</token>\n<new>true</new>\n<rewards>\n<reward>\n<type>material</type>\n"
              "<id>12</id>\n<amount>3</amount>\n</reward></rewards>\n<time>1700000001</time>\n</task>\n");
}

TEST(Task, OnlyTasksThatDifferInTheirJoinedFieldTravelTogether) {
    Task first = badge("0", 12);
    EXPECT_TRUE(first.merge(badge("0", 15)));
    EXPECT_TRUE(first.merge(badge("0", 20)));
    EXPECT_FALSE(first.merge(badge("1", 21)));
    EXPECT_FALSE(first.merge(Task("heartbeat")));
    // Without a joined field even two equal tasks stay apart.
    EXPECT_FALSE(Task("heartbeat").merge(Task("heartbeat")));
    EXPECT_EQ(first.field("object_id"), "12,15,20");
}

TEST(StateSnapshot, ReportsWhatTheServerCountsDifferently) {
    StateSnapshot snapshot;
    snapshot.level = 4;
    snapshot.xp = 105;
    // 105 points against the 100 needed take level 4 to 5 and leave 5. The next step needs 120, so
    // the climb ends there.
    snapshot.climb(100, [](int level) { return level == 5 ? 120 : 1e300; });
    snapshot.addMaterial("2", 3);
    snapshot.addMaterial("2", 7);
    snapshot.addCaptain("9", {.charges = 2, .defId = "1", .type = "crew"});
    EXPECT_EQ(snapshot.level, 5);

    const auto compared = [&](std::string_view push, int level = 5) {
        return snapshot.compare(XmlDocument::parse("<push>" + std::string(push) + "</push>", "push"), level);
    };
    // Nothing differs here: the materials add up to 3 + 7 = 10, the level compared is the argument
    // and not level_up, and captain 8, unknown to the client, is passed over. Material 3 further
    // down is unknown too but is reported, with NaN.
    EXPECT_EQ(compared("<xp>5</xp><level_up>12</level_up><material><item><def_id>2</def_id><value>10</value></item>"
                       "</material><captain><item><inst_id>8</inst_id><charges>1</charges></item></captain>"),
              "");
    EXPECT_EQ(
        compared("<xp>6</xp><material><item><def_id>2</def_id><value>9.5</value></item><item><def_id>3</def_id>"
                 "<value>1</value></item></material><captain><item><inst_id>9</inst_id><charges>1</charges></item>"
                 "</captain><level_up>6</level_up>",
                 6),
        "LEVEL discrepancy, client 5 server 6\n"
        "XP discrepancy, client 5 server 6\n"
        "MATERIAL discrepancy, material id 2 client 10 server 9.5\n"
        "MATERIAL discrepancy, material id 3 client NaN server 1\n"
        "CAPTAINS discrepancy, captain type crew objectId 9 defId 1 client 2 server 1\n");
}
