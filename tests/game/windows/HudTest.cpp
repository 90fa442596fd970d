/*
 * Checks what the head-up display shows in the city: gifts that are announced, claimed or run out,
 * the state that windows take on a phone with a notch, and the buttons that a new player doesn't
 * see yet. The gift tests write their own definitions with times relative to the game's clock,
 * then advance that clock past the moments when something should change.
 */
#include <fmt/format.h>

#include "client/accounts/ScriptedPhone.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "game/render/PlayedCity.h"

namespace brinvale::hud_test {

struct Hud : testing::Test, PlayedCity {
    bool shows(std::string_view id) const { return control(id)->visible(); }
};

TEST_F(Hud, AGiftThatEndsUnclaimedMakesWayForTheNext) {
    enterCity();
    const std::int64_t now = context().synchronizedTime().timestamp();
    // Times are in seconds from now. A gift is announced from its start for its duration, can then
    // be claimed and is gone at its end.
    const auto gift = [now](int id, int level, int start, int duration, int end) {
        return fmt::format(
            "<item><def_id>{}</def_id><player_level>{}</player_level><start_time>{}</start_time>"
            "<duration>{}</duration><end_time>{}</end_time></item>",
            id, level, now + start, duration, now + end);
    };
    // Gift 2 is announced until -10 + 12 = 2 and can be claimed until 4, so the looks at 0, 3 and
    // 5 seconds meet its three phases. Gift 5 is announced until 595, which leaves 590 seconds, or
    // 9m 50s, at the last look. Gift 6 could be claimed by its times but asks for level 21, and
    // must not appear.
    const std::string gifts =
        "<gifts>" + gift(2, 1, -10, 12, 4) + gift(5, 1, -5, 600, 9000) + gift(6, 21, -20, 0, 9000) + "</gifts>";
    context().definitions().updateData(XmlDocument::parse(gifts, "gifts").root(), ObjectType::GIFT);
    context().playerModel().collectGift("1");

    EXPECT_TRUE(shows("grpGiftBackground") && !shows("btnGift")) << "announced";
    advance(3000);
    EXPECT_TRUE(!shows("grpGiftBackground") && shows("btnGift")) << "to be claimed";
    advance(2000);
    EXPECT_TRUE(shows("grpGiftBackground") && !shows("btnGift")) << "the next one is announced";
    EXPECT_TRUE(control<IHaveText>("lblGiftTime")->text().starts_with("9m"));
}

TEST_F(Hud, NothingSlidesUnderThePointerWhenAGiftEnds) {
    enterCity();
    // The announcement is long over, so this gift can be claimed at once, and it ends in three
    // seconds.
    const std::string gifts = fmt::format(
        "<gifts><item><def_id>2</def_id><player_level>1</player_level><start_time>1</start_time><duration>1</duration>"
        "<end_time>{}</end_time></item></gifts>",
        context().synchronizedTime().timestamp() + 3);
    context().definitions().updateData(XmlDocument::parse(gifts, "gifts").root(), ObjectType::GIFT);
    context().playerModel().collectGift("1");
    advance(40);
    const auto topOfNext = [this] { return control("grpPersonalGuide")->localToGlobal({}).y; };
    const double before = topOfNext();
    const Point quests = pixelOf("btnQuest");
    // The pointer rests on btnQuest while the gift ends. The gap must stay until the pointer
    // leaves, or another button could slide under it just before a press.
    window->move(quests.x, quests.y), advance(4000);
    EXPECT_FALSE(shows("btnGift"));
    EXPECT_EQ(topOfNext(), before);
    window->move(683, 300), advance(40);
    EXPECT_LT(topOfNext(), before);
}

TEST_F(Hud, OnAPhoneWithANotchItAndTheWideWindowsAreToldTheSide) {
    // The phone and its window size are set before the game is entered, so that the interface is
    // built for them.
    scripted::becomePhone("iOS", "iPhone OS 12.1 iPhone11,8");
    window->resize(1218, 563);
    ASSERT_TRUE(enter(5)) << shown();
    const auto look = [this](const UIView& id) {
        advance(600);
        // A failure leaves only this lambda, before a missing controller could be used.
        ASSERT_TRUE(isOpen(id)) << shown();
        const auto view = context().ui().controllerFor(id)->view();
        EXPECT_TRUE(view->isCurrentState("IPHONE_X_LEFT")) << id.modelName();
        // The HUD stays open because its buttons lead to the other windows; those are hidden so
        // that they don't cover it.
        if (!id.is(UIView::MAIN_HUD)) context().ui().hideAll(id);
    };
    look(UIView::MAIN_HUD);
    tap("btnShip"), look(UIView::SHOP_SHIPS);
    tap("btnBuilding"), look(UIView::SHOP_BUILDINGS);
    tap("btnGems"), look(UIView::PRODUCT_PURCHASE);
    tap("btnMap"), tap("btnFleet"), look(UIView::withId(context().playerModel().fleetID()));
}

TEST(NewHud, HasNoWaysIntoWhatIsNotBuilt) {
    PlayedCity played("unguided");
    played.enterCity();
    for (const char* id :
         {"btnShip", "grpAlertShip", "btnCaptains", "grpAlertTavern", "btnLighthouse", "btnSpecialBox"})
        EXPECT_FALSE(played.control(id)->visible()) << id;
    PlayedCity::picture("mainHUD-new");
}

}  // namespace brinvale::hud_test
