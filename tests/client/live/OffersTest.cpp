/*
 * Tests what is sold for a limited time, the offers that come by ship and the special packs,
 * together with store products, reward videos and a few tracking tasks. A test defines its offers
 * as XML, logs in through enter() with the server's fields and then moves the clock by hand.
 * sent() and takeHeard() return what has gathered since their last call, so the order of checks
 * matters. A ship needs about ten seconds to arrive.
 */
#include "LiveRun.h"
#include "client/command/live/OfferCommands.h"
#include "client/command/player/AppCommands.h"
#include "client/config/Storefronts.h"
#include "client/game/protocol/Secrets.h"
#include "client/model/offers/ItemsOfferCargoModel.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/special_pack/SpecialPackModel.h"
#include "client/model/video_rewards/VideoRewardsModel.h"

namespace brinvale::offers_test {

class Offers : public LiveRun {
protected:
    // The ship on sale costs 50 of material 4 or 30 gems and brings 12 xp. Each offer type gets
    // one berth, so a second offer of that type has to wait.
    Offers() {
        define(ObjectType::SHIP, R"(<item def_id='5' hide='1' start_level='1' slot_usage='1'><levels>
            <level xp='12' gem_price='30'><materials><material id='4' amount='50'/></materials></level></levels></item>)");
        for (const char* type : {"merchant_offer", "vintage_offer", "items_offer"}) addBerth(type, type);
    }
    static void addBerth(const std::string& id, const std::string& type) {
        define(ObjectType::SHIP_OFFER_PATH, "<item def_id='" + id + "' offer_type='" + type +
                                                "' dock_index='0' points='0,0,90,0,0,9' controls='45,0,45,5'/>");
    }
    static OffersModel& offers() { return context().offersModel(); }
    /// The offer of each ship, and where it is.
    static std::string harbour() {
        // The state's number is the index, so the words must stand in the order of the model's
        // states, and a new state needs a word here.
        constexpr const char* STATES[] = {"idle", "waits", "fades", "leaves", "comes", "moored", "at sea"};
        std::string text;
        for (const auto& one : offers().getShips()) text += one->offerId() + " " + STATES[one->state()] + "; ";
        return text;
    }
};

class Merchants : public Offers {
protected:
    Merchants() {
        // At level 5 offer 1 is open, the disabled 2 is passed over, 3 follows as it has no upper
        // level, and 4 joins at level 6.
        define(ObjectType::MERCHANT_OFFER, R"(
            <item def_id='1' enabled='1' req_level='5' max_level='5' ship_def_id='5' offer_time='300'/>
            <item def_id='2' enabled='0' max_level='-1' ship_def_id='5' offer_time='300'/>
            <item def_id='3' enabled='1' max_level='-1' ship_def_id='5' offer_time='200'/>
            <item def_id='4' enabled='1' req_level='6' max_level='-1' ship_def_id='5' offer_time='200'/>)");
    }
};

TEST_F(Merchants, OneArrivesIsBoughtAndTheNextLeavesWhenItsTimeIsUp) {
    enter("");
    EXPECT_EQ(harbour(), "1 comes; ");
    passSeconds(11);
    EXPECT_EQ(offers().getShips().front()->objectId(), "merchant_5");
    BuyShipsOfferCommand{*offers().getShips().front(), false};
    // A bought ship gives up the berth at once, so the next comes while it still fades. One whose
    // time is up keeps the berth until it has left, and the next waits.
    EXPECT_EQ(harbour(), "1 fades; 3 comes; ");
    EXPECT_EQ(sent(),
              "activate_merchant_offer def_id=1\n"
              "purchase type=merchant_offer def_id=1 item_id=5 payment_type=standard\n"
              "activate_merchant_offer def_id=3\n");
    EXPECT_EQ(ship("100")->sourceType(), "merchant_offer");
    EXPECT_EQ(amount("4"), -50);
    EXPECT_EQ(context().playerModel().xp(), 12);

    passSeconds(199);
    EXPECT_EQ(harbour(), "1 idle; 3 moored; ");
    listen(offers(), {OffersModelEvent::SHIP_REMOVED});
    passSeconds(2);
    EXPECT_EQ(harbour(), "1 idle; 3 leaves; ");
    reachLevel(6);
    EXPECT_EQ(harbour(), "1 idle; 3 leaves; 4 waits; ");
    passSeconds(10);
    EXPECT_EQ(harbour(), "1 idle; 4 comes; ");
    EXPECT_EQ(takeHeard(), "SHIP_REMOVED ");
}

TEST_F(Merchants, OneWithTwoMinutesLeftIsResumed) {
    // Of 300 seconds 180 are gone, which leaves exactly 120, just enough to be resumed without a
    // new activation. With 181 gone, as in the last of these tests, the offer is over.
    enter("<merchant_offer><item def_id='1' created='" + ago(180) + "'/></merchant_offer>");
    EXPECT_EQ(sent(), "");
    passSeconds(119);
    EXPECT_EQ(harbour(), "1 moored; ");
    passSeconds(2);
    EXPECT_EQ(harbour(), "1 leaves; 3 waits; ");
}

TEST_F(Merchants, AShipThatIsBoughtTooLateDoesNotEndTheNextOffer) {
    enter("<merchant_offer><item def_id='1' created='" + ago(180) + "'/></merchant_offer>");
    const Ref<ShipModel> late = offers().getShips().front();
    // At level 6 offer 4 is open as well, so if the late purchase ended offer 3, the activation of
    // 4 would turn up in the last check.
    reachLevel(6);
    passSeconds(121);
    EXPECT_EQ(sent(), "activate_merchant_offer def_id=3\n");
    BuyShipsOfferCommand{*late, false};
    EXPECT_EQ(sent(), "purchase type=merchant_offer def_id=1 item_id=5 payment_type=standard\n");
}

TEST_F(Merchants, OneWithLessIsOver) {
    enter("<merchant_offer><item def_id='1' created='" + ago(181) + "'/></merchant_offer>");
    EXPECT_EQ(sent(), "activate_merchant_offer def_id=3\n");
}

class Vintage : public Offers {
protected:
    // Both times are seconds from NOW, negative for the past. Up to level 4 the offer sells item
    // 1, from level 5 on item 5.
    static void offer(const char* id, int start, int end) {
        define(ObjectType::VINTAGE_OFFER, std::string("<item enabled='1' def_id='") + id + "' start_time='" +
                                              in(start) + "' end_time='" + in(end) +
                                              "'><items><item id='1' min_level='1' max_level='4'/><item id='5' "
                                              "min_level='5' max_level='-1'/></items></item>");
    }
};

TEST_F(Vintage, AShipComesAtItsDateAndNotAgainToWhoeverHasBoughtIt) {
    // Offer 1 is running at the login with 120 seconds left, yet brings no ship. Offer 2 begins at
    // 121 and needs ten seconds to arrive, hence a ship to buy at 132.
    offer("1", -500, 120);
    offer("2", 121, 400);
    offer("3", 500, 900);
    enter("");
    passSeconds(120);
    EXPECT_EQ(harbour(), "");
    passSeconds(12);
    BuyShipsOfferCommand{*offers().getShips().at(0), true};
    EXPECT_EQ(amount("2"), -30);
    // This leads to second 532, when offer 3 has been open for 32 seconds. It would sell ship 5
    // again, which the player now owns, so it isn't activated.
    skipSeconds(400);
    EXPECT_EQ(sent(),
              "activate_vintage_offer def_id=2 item_def_id=5\n"
              "purchase type=vintage_offer def_id=2 item_id=5 payment_type=gem\n");
    EXPECT_EQ(offers().getShips().size(), 1u);
}

TEST_F(Vintage, TheServersListHoldsWithItsLevelUntilThatOfferEnds) {
    offer("1", 100, 900);
    offer("2", -100, 121);
    // The list's level 3 picks item 1 although the player is at level 5. Offer 1 opens at 100 but
    // waits until offer 2 ends at 121, and then the player's own level gives item 5.
    enter("<vintage_offer><item def_id='2' level='3'/></vintage_offer>");
    EXPECT_EQ(offers().getShips().at(0)->objectId(), "vintage_1");
    EXPECT_EQ(sent(), "");
    passSeconds(122);
    EXPECT_EQ(harbour(), "2 leaves; 1 waits; ");
    EXPECT_EQ(sent(), "activate_vintage_offer def_id=1 item_def_id=5\n");
}

class Chest : public Offers {
protected:
    // At level 5 four of the five rewards can come up, since the sailor needs level 6. Because of
    // its max_count the ship can be drawn once for each offer.
    static void offer(const std::string& fields) {
        define(ObjectType::ITEMS_OFFER, "<item ship_def_id='5' gem_price='8' reward_count='3' " + fields + R"(><rewards>
            <reward def_id='1' type='material' id='1' chance='1000' bonus='2' offset_min='-1' offset_max='1' round='10' max_level='-1'/>
            <reward def_id='2' type='ship' id='1' amount='2' chance='60' group='4' max_count='1' max_level='-1'/>
            <reward def_id='3' type='material' id='2' amount='7' chance='30' group='4' max_level='5'/>
            <reward def_id='4' type='xp' id='0' amount='999' chance='10' min_xp_pct='50' max_xp_pct='100' max_level='-1'/>
            <reward def_id='5' type='sailor' id='0' amount='1' chance='500' min_level='6' max_level='-1'/></rewards></item>)");
    }
    static Ref<ItemsOfferCargoModel> chest() { return offers().getCargoByObjectId("items_5"); }
    static std::string buy() {
        // Rolled once and handed to both commands, so that what the server is told, what the
        // player gets and the returned text agree.
        const auto rewards = chest()->generateRewards(5, 100);
        BuyItemsOfferCommand{*chest(), rewards};
        AddItemsOfferRewardsCommand{rewards};
        std::string text;
        for (const auto& reward : rewards)
            text += reward.objectTypeStr() + " " + reward.defId() + " " + toText(reward.amount) + "; ";
        return text;
    }

    /// The first runs from the login on; an event brings the second after ten seconds.
    void enterWithTwo(int firstDuration, int secondDuration) {
        define(ObjectType::EVENT, "<item def_id='3' barrel='0' start_time='" + in(5) + "' end_time='" + in(9000) +
                                      "' sleep_time='" + in(9000) + "'/>");
        offer("def_id='7' event_id='0' max_count='1' duration='" + toText(firstDuration) + "'");
        offer("def_id='8' event_id='3' max_count='1' duration='" + toText(secondDuration) + "'");
        enter("");
        // The second begins at 10 and arrives at about 20, so after 22 seconds both are moored if
        // there is a berth for each.
        passSeconds(22);
    }
};

TEST_F(Chest, ItArrivesIsOpenedUntilItIsEmptyAndSinks) {
    offer("def_id='7' event_id='0' max_count='3' free_count='2' duration='600' start_time='" + in(30) + "'");
    enter("");
    passSeconds(39);
    EXPECT_FALSE(chest());
    passSeconds(2);
    const auto floating = chest();
    ASSERT_TRUE(floating);
    // The 600 seconds run from the start at 30 and not from the mooring at 40.
    EXPECT_EQ(floating->endTime(), NOW + 630);
    EXPECT_EQ(floating->generatePossibleRewards(5).size(), 4u);

    EXPECT_EQ(buy(), "material 1 20; material 2 7; xp 0 9; ");
    EXPECT_EQ(sent(),
              "activate_items_offer def_id=7\n"
              "purchase type=items_offer def_id=7 player_level=5 rewards=[[object_type=material def_id=1 amount=20] "
              "[object_type=material def_id=2 amount=7] [object_type=xp def_id=0 amount=9]]\n");
    EXPECT_EQ(buy(), "material 1 40; xp 0 8; ship 1 2; ");
    EXPECT_EQ(amount("2"), 7) << "two are free";
    // The ship is used up and the sailor out of reach, so just three rewards remain for the three
    // places.
    EXPECT_EQ(buy(), "material 1 30; material 2 7; xp 0 5; ");
    // The third opening is the first that costs gems: 7 from the first chest, less the price of 8,
    // plus the 7 just won.
    EXPECT_EQ(amount("2"), 7 - 8 + 7);
    EXPECT_EQ(fleet().getShipDefIdCount("1", std::vector<std::string>{"items_offer"}), 1);
    EXPECT_FALSE(floating->interactable());
    EXPECT_FALSE(chest());
    EXPECT_EQ(harbour(), "7 fades; ");
}

TEST_F(Chest, TheLoginResumesEachWithItsSeedAndCounts) {
    offer("def_id='6' event_id='0' max_count='3' duration='600'");
    offer("def_id='8' event_id='0' max_count='3' duration='600'");
    offer("def_id='7' event_id='0' max_count='3' duration='600'");
    // Offer 7 has 121 of its 600 seconds left and is resumed, 6 has 120 and is over, and 8 has
    // time enough but finds the berth taken.
    enter("<items_offer><item def_id='7' count='1' seed='68361237' created='" + ago(479) +
          "'><reward_counts def_id='2' count='1'/></item><item def_id='6' created='" + ago(480) +
          "'/><item def_id='8' created='" + ago(9) + "'/></items_offer>");
    passSeconds(11);
    EXPECT_EQ(sent(), "");
    EXPECT_EQ(harbour(), "7 moored; 8 waits; ");
    EXPECT_EQ(buy().find("ship"), std::string::npos) << "this seed gives the ship, but that was drawn already";
    passSeconds(111);
    EXPECT_EQ(harbour(), "7 leaves; 8 waits; ");
}

TEST_F(Chest, OfTwoEachEndsAtItsOwnTime) {
    // A berth of no type takes these offers too, which lets both chests moor at once.
    addBerth("any", "");
    enterWithTwo(100, 200);
    // Offer 7 ends at 100 and is seen at 102; offer 8 began at 10, ends at 210 and is seen at 212.
    passSeconds(80);
    EXPECT_EQ(harbour(), "7 leaves; 8 moored; ");
    EXPECT_EQ(chest()->defId(), "8");
    passSeconds(110);
    EXPECT_EQ(harbour(), "8 leaves; ");
}

TEST_F(Chest, SellingOneOutLeavesTheOthersEnd) {
    addBerth("any", "");
    enterWithTwo(100, 200);
    buy();
    passSeconds(190);
    EXPECT_EQ(harbour(), "7 idle; 8 leaves; ");
    EXPECT_FALSE(chest());
}

TEST_F(Chest, OneThatEndsWhileItWaitsForTheBerthSellsNothing) {
    // With a single berth offer 8 waits for 7, which ends at 100. Its own 30 seconds were over at
    // 40, so it can't be opened when the berth is free at last.
    enterWithTwo(100, 30);
    passSeconds(100);
    EXPECT_EQ(harbour(), "8 leaves; ");
    EXPECT_FALSE(chest());
}

class Packs : public LiveRun {
protected:
    /// Its fields come before those that switch every rule off.
    static void pack(const std::string& id, const std::string& fields) {
        std::string item = "<item def_id='" + id + "'>" + fields;
        // A value of -1 switches a rule off. A rule that the test gives stands earlier in the
        // item, and the first element of a name is the one that counts.
        for (const std::string rule :
             {"max_level", "payment_max", "payment_avg_min", "payment_avg_max", "transactions"})
            item += "<" + rule + ">-1</" + rule + ">";
        define(ObjectType::SPECIAL_PACK, item + "<event_id>0</event_id></item>");
    }
    /// "a=1 b=2" as elements.
    static std::string fields(const std::string& text) {
        std::string elements;
        std::istringstream words(text);
        for (std::string name, value; std::getline(words >> std::ws, name, '=') && std::getline(words, value, ' ');)
            elements += "<" + name + ">" + value + "</" + name + ">";
        return elements;
    }
    /// Who is offered which pack after a login of their own.
    static std::string offeredTo(const std::string& player) {
        const auto login = spelledOut("<xml>" + player + "<level>5</level></xml>");
        // Fresh models keep the case before from showing through. The player's own fields stand
        // before the level 5 in the login, so a level among them wins.
        GameContext::setValue(make<PlayerModel>());
        context().playerModel().read(login);
        GameContext::setValue(make<SpecialPackModel>());
        packs().read(login);
        return packs().current() ? packs().current()->defId() : "";
    }
    static SpecialPackModel& packs() { return context().specialPack(); }
};

TEST_F(Packs, EachRuleChoosesItsAudience) {
    enter("");
    // The pairs show where the limits lie. An average of 10 / 2 = 5 meets payment_avg_min=5 but
    // not payment_avg_max=5, and 9 / 2 = 4.5 does the opposite. payment_max=10 wants some payment,
    // payment_max=0 wants none. payment_twm goes before payment_max, as a maximum of 9 would fail
    // the 0. At the required level xp must be above 50 unless early_level_start is set.
    const struct {
        const char *rule, *fits, *doesNot;
    } cases[] = {
        {"req_level=5", "xp=51", "xp=50"},
        {"req_level=5 early_level_start=1", "xp=0", "level=4"},
        {"max_level=5", "level=5", "level=6"},
        {"segment=whales,sharks", "pack_segment=sharks", ""},
        {"login_count=2", "daily_login=1,1,1", "daily_login=1,1,1,1"},
        {"payment_max=0", "", "payment_maximum=1"},
        {"payment_max=10", "payment_maximum=10", ""},
        {"payment_avg_min=5", "rv=10 payment_count=2", "rv=9 payment_count=2"},
        {"payment_avg_max=5", "rv=9 payment_count=2", "rv=10 payment_count=2"},
        {"payment_avg_max=0", "", "rv=1 payment_count=1"},
        {"payment_twm=20 payment_max=0", "payment_twm=20 payment_maximum=9", ""},
        {"transactions=2", "payment_twm_count=2", "payment_twm_count=1"},
    };
    for (const auto& c : cases) {
        pack("1", fields(c.rule));
        EXPECT_EQ(offeredTo(fields(c.fits)), "1") << c.rule;
        EXPECT_EQ(offeredTo(fields(c.doesNot)), "") << c.rule;
    }
    for (const char* never : {"obsolete=1", "event_id=", "max_level=0", "big_pack_count=1", "platform=ios"}) {
        // The word that follows keeps a rule without a value, event_id=, from standing last, where
        // getline would find nothing to read and fields() would drop it.
        pack("1", fields(std::string(never) + " name=never"));
        EXPECT_EQ(offeredTo(""), "") << never;
    }
}

TEST_F(Packs, TheNarrowestAudienceComesFirst) {
    enter("");
    const std::string player = fields("payment_twm=5 payment_twm_count=3 payment_maximum=5");
    const std::pair<const char*, const char*> better[] = {
        {"10", ""},
        {"9", ""},
        {"11", "start_time=5"},
        {"12", "transactions=0"},
        {"13", "transactions=2"},
        {"14", "payment_twm=9"},
        {"15", "payment_twm=8"},
        {"16", "login_count=9"},
        {"17", "login_count=8"},
        {"18", "big_pack_count=0"},
    };
    // The packs add up, so each has to beat those before it. Of two payment_twm or login_count
    // rules the smaller wins, of two transactions rules the larger.
    for (const auto& [id, rule] : better) {
        pack(id, fields(rule));
        EXPECT_EQ(offeredTo(player), id) << rule;
    }
}

TEST_F(Packs, OneBeginsIsBoughtAndKeepsOthersAwayForAWhile) {
    pack("1", fields("duration=1000 cooldown=100 exclusive_set=3 start_time=" + in(10)));
    pack("2", fields("exclusive_set=3 start_time=" + in(9) + " req_level=6 early_level_start=1"));
    pack("3", fields("req_level=6 early_level_start=1 duration=400"));
    enter("");
    listen(packs(), {SpecialPackEvent::UPDATE, SpecialPackEvent::SHOW_PACK});
    // The start at 10 is noticed at second 11, and the 1000 seconds run from there to 1011.
    passSeconds(10.5);
    EXPECT_FALSE(packs().active());
    passSeconds(1);
    EXPECT_EQ(packs().endTime(), NOW + 1011);
    EXPECT_EQ(takeHeard(), "UPDATE SHOW_PACK ");

    packs().setPaymentInProgress(true);
    packs().setPaymentInProgress(true);
    EXPECT_FALSE(packs().active());
    packs().markAsBought("1", NOW + 11);
    packs().setPaymentInProgress(false);
    EXPECT_EQ(takeHeard(), "UPDATE UPDATE UPDATE ");
    // Level 6 opens packs 2 and 3, but the purchase at 11 started a cooldown of 100 seconds that
    // keeps both away.
    reachLevel(6);
    EXPECT_FALSE(packs().current());
    // At second 113 the cooldown, over at 111, has passed. Pack 3 begins, while pack 2 stays shut
    // out by the exclusive_set it shares with the bought pack, even after 3 has ended.
    skipSeconds(102);
    context().playerModel().updateXp(1);
    EXPECT_EQ(sent(), "activate_pack def_id=1\nactivate_pack def_id=3\n");
    skipSeconds(402);
    EXPECT_FALSE(packs().current());
}

TEST_F(Packs, OneThatIsAboutToEndLastsFiveMinutesFromTheLogin) {
    pack("1", fields("duration=240"));
    // 240 less 200 leaves 40 seconds, which the login raises to 300.
    enter("<pack><item def_id='1' created='" + ago(200) + "'/></pack>");
    EXPECT_EQ(packs().endTime(), NOW + 300);
    EXPECT_EQ(sent(), "");
}

using Store = LiveRun;

TEST_F(Store, AProductIsSoldWhereItsListSaysUnderThatStoresId) {
    const struct {
        AppConfigPlatform build;
        const char *soldWith, *notWith, *storeId;
    } cases[] = {
        {AppConfigPlatform::IOS, "android,mobile", "all_except_ios,web", "apple"},
        {AppConfigPlatform::AMAZON, "amazon", "ios", "amazon"},
        {AppConfigPlatform::ANDROID, "all_except_ios", "amazon,facebook", "google"},
    };
    appConfig().GOOGLE_PLAY = true;
    for (const auto& c : cases) {
        appConfig().setPlatform(c.build);
        // The word all and an empty list sell everywhere, so only the list in notWith may switch
        // the product off.
        for (const std::string list : {c.soldWith, c.notWith, "all", ""}) {
            define(ObjectType::PRODUCT,
                   "<item def_id='4' platform='" + list +
                       "' apple_inapp_id='apple' amazon_inapp_id='amazon' google_inapp_id='google'/>");
            const auto product = context().definitions().getDefinition<ProductDefinition>(ObjectType::PRODUCT, "4");
            EXPECT_EQ(product->activeOnCurrentPlatform(currentStorefront()), list != c.notWith) << list;
            EXPECT_EQ(product->inapp_id(currentStorefront()), c.storeId);
        }
    }
}

TEST_F(Store, VideosAreLimitedWithinTheHourThatTheFirstOneOpens) {
    define(ObjectType::VIDEOREWARD,
           R"(<item def_id='1' placement_type='wreck_reward' max_watchable_times='2' reward_multiplier='1.5'/>
                                       <item def_id='2' placement_type='lost_treasure' max_watchable_times='9'/>)");
    const auto videos = make<VideoRewardsModel>();
    EXPECT_FALSE(videos->isAvailable("wreck_reward"));
    videos->initialize(spelledOut("<xml><video_rewards enabled='1' cooldown='3600' max_watchable_times='5'/></xml>"));
    const auto watchAll = [&](const char* placement) {
        int watched = 0;
        for (; watched < 20 && videos->isAvailable(placement); ++watched) videos->setSeenFor(placement);
        return watched;
    };
    EXPECT_EQ(watchAll("wreck_reward"), 2);
    EXPECT_EQ(watchAll("payment_window"), 0);
    // lost_treasure would allow 9, but the overall 5 are reached with the 2 of wreck_reward and 3
    // more.
    EXPECT_EQ(watchAll("lost_treasure"), 3);
    // 3599 and 1 make the full 3600 seconds, after which the count is fresh and 1 and 4 make up
    // the 5.
    skipSeconds(3599);
    EXPECT_EQ(watchAll("lost_treasure"), 0);
    passSeconds(1);
    EXPECT_EQ(watchAll("payment_window"), 1);
    EXPECT_EQ(watchAll("lost_treasure"), 4);
    EXPECT_EQ(videos->getRewardMultiplierFor("wreck_reward"), 1.5);
    EXPECT_EQ(videos->getRewardMultiplierFor("payment_window"), 1);
}

TEST_F(Store, TheServerHearsOfVideosRatingsAndTheTokenButNoLogShowsTheToken) {
    enter("");
    VideoRewardsTrackingCommand{VideoRewardsTrackingCommand::FINISH, VideoRewardData("lost_treasure", "7", "0", 12)};
    RateBoxTrackingCommand{RateBoxTrackingCommand::CLOSED};
    context().communicationStack().addTask(SaveTokenTask("android", "phone", "a-long-push-token"));
    context().communicationStack().addTask(FinishPersonalGuideTask("3"));
    EXPECT_EQ(sent(),
              "video_rewards_tracking action_type=finish placement=lost_treasure video_ad_id=lost_treasure_7_0_12 "
              "def_id=7 inst_id=0\n"
              "rate_box type=closed\n"
              "save_token type=push_notification platform=android device_id=phone token=a-long-push-token\n"
              "finish_personal_guide_task task_id=3\n");
    // The task is looked for first, as a report without it would pass the next check for nothing.
    const std::string report = context().communicationStack().commLog();
    EXPECT_NE(report.find("save_token"), std::string::npos);
    EXPECT_EQ(Secrets::mask(report).find("a-long-push-token"), std::string::npos);
}

}  // namespace brinvale::offers_test
