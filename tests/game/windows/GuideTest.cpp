/*
 * Plays the personal guide with a pupil who taps whatever button the active task awaits, and
 * checks where that leads her. The pupil polls the task while time advances, taps the middle of
 * the awaited button and counts her taps, so a test can compare the length of a task or stop in
 * the middle of it. Some tests go through the whole guided start; others put a single task into a
 * saved game, after editing that save and before entering it. The last test leaves the tasks aside
 * and examines the overlay with its hole directly.
 */
#include "client/command/fleet/FleetCommands.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/enum/BuildingType.h"
#include "client/game/enum/Material.h"
#include "client/game/enum/SourceType.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/render/city/CityScreen.h"
#include "client/ui/control/guide/PersonalGuideController.h"
#include "client/ui/control/guide/PersonalTaskController.h"
#include "client/ui/control/map/MapScreenUIControl.h"
#include "client/ui/control/pieces/ShipActions.h"
#include "game/PlayedGame.h"

namespace brinvale::guide_test {

using Type = PersonalTaskType;
using Edits = std::vector<std::pair<std::string, std::string>>;

/// A player who does what the guide asks.
struct Pupil : PlayedGame {
    using PlayedGame::PlayedGame;
    // Runs when the pupil goes out of scope, so in a loop the complaints of one case are checked
    // before the next case begins.
    ~Pupil() override {
        advance(40);
        EXPECT_EQ(takeComplaints(), "");
    }

    /// She waits until the camera has come down to the town.
    bool enter(int seconds = 1) {
        // A failed start returns here, before the city screen is asked about its camera.
        if (!PlayedGame::enter(seconds)) return false;
        while (context().cityScreen().isArriving()) advance(100);
        return true;
    }
    // Null while no task is active, so callers test it before they ask for a button.
    static const PersonalTaskController* task() { return context().personalGuideController()->activeTask(); }
    static bool isOpen(const UIView& id) { return context().ui().isAnyShown(id); }
    static VesselsModel& fleet() { return context().vesselsModel(); }

    /// False when she asks for nothing within that time.
    bool followOnce(int seconds = 2) {
        // Ten steps of 100 ms make a second: the default of 2 asks up to 20 times. Time advances
        // before the first look, which lets the guide react to the tap before.
        for (int waited = 0; waited < seconds * 10; ++waited) {
            advance(100);
            const auto button = task() ? task()->awaitedButton() : nullptr;
            if (!button) continue;
            // The middle is taken in the button's own coordinates, turned into those of the whole
            // interface and then scaled to window pixels. A button of 200 by 80 starts from (100,
            // 40). Since this is a real tap at a place, it also has to get through the guide's
            // overlay.
            const Point middle = button->localToGlobal({button->width() / 2, button->height() / 2});
            const double scale = context().uiFactory().framework().deviceScale();
            tap(Point{middle.x * scale, middle.y * scale});
            return true;
        }
        return false;
    }
    /// Until she asks for no more, or so many times; tells how often.
    int follow(int most = 60) {
        // The limit is tested first, so no tap is made beyond it. The loop also ends when two
        // seconds pass with no button awaited; the default limit stops a guide that would go in
        // circles.
        int taps = 0;
        while (taps < most && followOnce()) ++taps;
        return taps;
    }
    // All three must hold: the guide's view is gone, the camera is unlocked and no task is active.
    // A task that ended but left the lock behind would still hold the player up.
    static bool isFree() { return !isOpen(UIView::PERSONAL_GUIDE) && !context().cityScreen().cameraLock() && !task(); }
};

TEST(GuidedStart, WhoeverQuitsInTheMiddleComesBackToAGameThatCanBePlayed) {
    // Before the boat is out, the shipyard built, the first ship bought, sent, and the second one bought.
    for (const int taps : {1, 6, 9, 15, 18}) {
        // Declared before the pupil and so destroyed after her, which keeps the number of taps in
        // the message when her destructor finds a complaint.
        SCOPED_TRACE(taps);
        Pupil pupil("newgame");
        ASSERT_TRUE(pupil.enter());
        // Fewer taps would mean that the guide stopped early, and the return below would then be
        // tested at another point than intended.
        ASSERT_EQ(pupil.follow(taps), taps);
        // Entering again with the same pupil is the return to the game; the guide then has to go
        // on from what had been reached.
        ASSERT_TRUE(pupil.enter(5));
        pupil.follow();
        ASSERT_TRUE(pupil.isFree()) << pupil.shown();

        // What still waits for the map meets a harbour that it didn't prepare.
        context().sharedDispatcher().goToMap.dispatch(pupil.fleet().getShip("1").get());
        pupil.follow();
        EXPECT_TRUE(pupil.isFree()) << pupil.shown();
    }
}

TEST(GuidedStart, TheBackKeyClosesNothingBehindHer) {
    Pupil pupil("newgame");
    ASSERT_TRUE(pupil.enter());
    for (int taps = 0; taps < 60 && pupil.followOnce(); ++taps) {
        // Gives the guide time to choose its next button, so that the key is pressed while it
        // waits for one.
        pupil.advance(100);
        const auto countWindows = [] { return context().ui().countShownViews(WindowLayer::LAST_WORLD_LAYER); };
        const int before = countWindows();
        // Escape is pressed only while the guide waits. The count may grow meanwhile but must not
        // fall, as it would if the key closed the window that holds the awaited button.
        if (pupil.task() && pupil.task()->awaitedButton()) pupil.key(keys::ESCAPE);
        EXPECT_GE(countWindows(), before) << pupil.shown();
    }
    EXPECT_TRUE(pupil.isFree()) << pupil.shown();
    EXPECT_EQ(pupil.fleet().totalShips(), 3);
    // The keys pressed on the way must not change the outcome: three ships, with ship 101 bound
    // for the treasure.
    EXPECT_EQ(pupil.fleet().getShip("101")->mapLocationType(), ObjectType::SHIPTREASURE);
}

/// One task, in a game that was not made for it.
struct OneTask : Pupil {
    // The save is edited first, then entered, and only then is the guide replaced by one with a
    // single open task. An edit changes the first occurrence of its text, in the order given and
    // on the text already changed. Its text must be present, as replace() throws std::out_of_range
    // otherwise.
    OneTask(const std::string& start, std::string_view type, const Edits& edits = {}) : Pupil(start) {
        edit("harbour/starts/" + start + ".xml", [&](std::string text) {
            for (const auto& [from, to] : edits) text.replace(text.find(from), from.size(), to);
            return text.insert(text.find('>') + 1, "<personal_guide><guide_id>1</guide_id></personal_guide>");
        });
        // An ASSERT can't be used in a constructor, so a failed start is thrown, along with the
        // complaints.
        if (!enter()) throw Error("There is no city: " + takeComplaints());

        // Collects the ids of the tasks of other types, each followed by a comma, as in "3,7,".
        // The model reads them as its reply and is left with the wanted task in front, where
        // isDone() looks for it.
        std::string others;
        const auto guide =
            context().definitions().getDefinition<PersonalGuideDefinition>(ObjectType::PERSONAL_GUIDE, "1");
        for (const auto& each : guide->tasks())
            if (each.type != type) others += each.id + ",";
        const auto model = make<PersonalGuideModel>();
        GameContext::setValue(model);
        model->read(XmlDocument::parse(
            "<xml><personal_guide><guide_id>1</guide_id><tasks>" + others + "</tasks></personal_guide></xml>",
            "reply"));
        // Made last, when the context already holds the new model with its task.
        GameContext::setValue(make<PersonalGuideController>());
    }
    // Looks at the front task only, which is the wanted one after the constructor has run.
    static bool isDone() { return context().personalGuideModel()->tasks()->front()->done; }
};

// Level and experience are replaced together, so this fits only a start that has exactly level 1
// and no experience.
const std::pair<std::string, std::string> LEVEL_FIVE{"<level>1</level><xp>0</xp>", "<level>5</level><xp>1</xp>"};

TEST(GuideTasks, EachWaitsForItsOccasionAndLeavesThePlayerWhereItLed) {
    // Sends a newly bought ship to site 4, which it can't visit; that refusal is the occasion for
    // the crew task.
    const auto chooseWeakShip = [] {
        const auto sloop = Pupil::fleet().addShip("1", SourceType::SHOP);
        context().sharedDispatcher().goToMap.dispatch(sloop.get());
        MapScreenUIControl::current()->handleClick(
            context().mapModel().getLocation("4", ObjectType::UPGRADEABLE).get());
    };
    const struct {
        std::string_view type;
        std::function<void(Pupil&)> occasion;
        int taps;
        const UIView& leftOpen;
    } cases[] = {
        {Type::WAREHOUSE_OPENED, [](Pupil&) { context().ui().show(UIView::STORAGE, WindowLayer::WINDOW); }, 1,
         UIView::STORAGE},
        {Type::SHIP_CREW, [&](Pupil&) { chooseWeakShip(); }, 1, UIView::DESTINATION_UNABLE_TO_VISIT},
        {Type::FIRST_SHIP_DOCKED, [](Pupil& p) { SendShipToDepotCommand(*p.fleet().getShip("1"), false); }, 2,
         UIView::SHOP_SHIPS},
        // Its chest isn't earned yet, and stays.
        {Type::CAPTAINS_TASKLIST, [](Pupil& p) { p.tap("btnQuest"); }, 2, UIView::DAILY_QUESTS},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.type);
        OneTask pupil("veteran", c.type);
        // Before its occasion the task must stay silent. Without this check, taps made too early
        // would go unnoticed.
        EXPECT_EQ(pupil.follow(), 0);
        c.occasion(pupil);
        EXPECT_EQ(pupil.follow(), c.taps);
        EXPECT_TRUE(pupil.isDone() && pupil.isFree());
        EXPECT_TRUE(pupil.isOpen(c.leftOpen)) << pupil.shown();
    }
}

TEST(GuideTasks, AnEarnedChestOfTheQuestsIsOpenedThroughTheGuide) {
    // Lowers two requirements, from 8 to 5 and from 100 to 64, so that the progress in the save is
    // enough for a chest. The guide then needs three taps, where the unearned chest in the table
    // above takes two.
    OneTask pupil("veteran", Type::CAPTAINS_TASKLIST,
                  {{"<req_progress>8<", "<req_progress>5<"}, {"<req_progress>100<", "<req_progress>64<"}});
    pupil.advance(100);
    pupil.tap("btnQuest");
    EXPECT_EQ(pupil.follow(), 3);
    EXPECT_TRUE(pupil.isFree() && pupil.isOpen(UIView::DAILY_QUEST_REWARD)) << pupil.shown();
}

TEST(GuideTasks, TheFestivalIsToldOnlyToThoseWhoTakePart) {
    // Each game is a temporary that ends with its statement, so the first is closed and its
    // complaints are checked before the second starts.
    EXPECT_EQ(OneTask("unguided", Type::CHRISTMAS_2018).follow(), 0);
    EXPECT_EQ(OneTask("veteran", Type::CHRISTMAS_2018).follow(), 2);
}

TEST(GuideTasks, AFestivalShipIsPresentedWithItsFiguresItsWindowAndAnOutpost) {
    OneTask pupil("veteran", Type::SHIP_TOKEN_UPGRADE);
    pupil.fleet().addShip("1", SourceType::SHOP);
    // A ship of the ordinary kind doesn't set the task off; the one of definition 20, added next,
    // does.
    EXPECT_EQ(pupil.follow(), 0);
    pupil.fleet().addShip("20", SourceType::SHOP);
    pupil.advance(200);
    EXPECT_EQ(pupil.control<IHaveText>("lblCapacity")->text(), "40");
    pupil.followOnce();
    EXPECT_NE(pupil.control<Image>("imgSailorsToken")->skin(), nullptr);
    // The task goes on in stages: two taps lead to the upgrade menu, and after the player has
    // closed it herself, two more lead to the outpost.
    EXPECT_EQ(pupil.follow(), 2);
    ASSERT_TRUE(pupil.isOpen(UIView::SHIP_TOKEN_UPGRADE_MENU));
    pupil.tap("btnClose");
    EXPECT_EQ(pupil.follow(), 2);
    EXPECT_TRUE(pupil.isFree());
    EXPECT_TRUE(pupil.isOpen(UIView::OUTPOST_SEND_SHIP)) << pupil.shown();
}

TEST(GuideTasks, AStepWithoutATargetEndsItsTaskAndBuysNothing) {
    // Each case takes away what a step of the task needs. The boat is hidden by renaming both of
    // its tags, which keeps the XML well formed.
    const struct {
        const char* lacking;
        std::string_view type;
        Edits edits;
    } cases[] = {
        {"a boat", Type::START_FISHING, {{"<boat>", "<none>"}, {"</boat>", "</none>"}}},
        {"coins for the shipyard", Type::BUILD_MAINDOCK, {{"<amount>600</amount>", "<amount>0</amount>"}}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.lacking);
        OneTask pupil("unguided", c.type, c.edits);
        // The task must have begun, or its end would prove nothing about the missing target.
        EXPECT_GT(pupil.follow(), 0);
        EXPECT_TRUE(pupil.isDone() && pupil.isFree());
        EXPECT_FALSE(context().buildablesModel().bigWorkshopBuilt());
    }
}

TEST(GuideTasks, WhoCannotPayForTheTownHallMayLeaveItsWindow) {
    OneTask pupil("unguided", Type::UPGRADE_TOWN_HALL, {LEVEL_FIVE, {"<amount>600</amount>", "<amount>0</amount>"}});
    EXPECT_EQ(pupil.follow(), 3);
    // The guide has already let go after three taps, with the window still open. The player closes
    // it herself, and that must not wake the guide again.
    pupil.tap("btnClose");
    EXPECT_EQ(pupil.follow(), 0);
    EXPECT_TRUE(pupil.isFree());
}

TEST(GuideTasks, ABoatThatCannotBePaidIsNotBought) {
    OneTask pupil("unguided", Type::UPGRADE_SMALL_WORKSHOP,
                  {LEVEL_FIVE, {"<amount>600</amount>", "<amount>120</amount>"}});
    pupil.follow();
    pupil.tap("btnUpgrade");
    pupil.follow();
    EXPECT_TRUE(pupil.isFree() && pupil.isOpen(UIView::SHOP_BOAT_DETAILS)) << pupil.shown();
    EXPECT_EQ(pupil.fleet().getBoatCount(), 1);
}

TEST(GuideTasks, TheFirstShipIsFollowedHomeFromAWreckButNotAwaitedFromElsewhere) {
    for (const ObjectType kind : {ObjectType::SHIPWRECK, ObjectType::UPGRADEABLE}) {
        OneTask pupil("unguided", Type::UPGRADE_SMALL_WORKSHOP, {LEVEL_FIVE});
        // The ship is sent before the guide is followed, so the task finds it already away.
        context().sharedDispatcher().goToMap.dispatch(pupil.fleet().getShip("1").get());
        MapScreenUIControl::current()->handleClick(context().mapModel().getLocation("1", kind).get());
        pupil.tap("btnSend");
        pupil.follow();
        pupil.tap("btnUpgrade");
        pupil.follow();
        EXPECT_EQ(pupil.fleet().getBoatCount(), 2);
        // After a trip to a wreck the guide keeps hold of the player until the ship is back; after
        // any other trip tried here it lets her go.
        EXPECT_EQ(pupil.isFree(), kind != ObjectType::SHIPWRECK);
        if (kind != ObjectType::SHIPWRECK) continue;
        // Waits up to 60 seconds for the ship to come home, because the next button appears only
        // then.
        ASSERT_TRUE(pupil.followOnce(60));
        EXPECT_TRUE(pupil.isDone() && pupil.isOpen(UIView::SHIPWRECK_CARGO)) << pupil.shown();
    }
}

TEST(GuideOverlay, TheHoleFollowsItsTargetStaysWhenThatGoesAndIsAllThatCanBePressed) {
    Pupil pupil("veteran");
    ASSERT_TRUE(pupil.enter());
    const auto guide = std::dynamic_pointer_cast<PersonalGuide>(
        context().ui().showView(UIView::PERSONAL_GUIDE, WindowLayer::PERSONAL_GUIDE));
    // Reads the hole from the picture in the middle of the overlay, anew at each call, in units of
    // the interface and not in pixels.
    const auto hole = [&] {
        const auto picture = pupil.control("imgCenter");
        return Rect{picture->x(), picture->y(), picture->width(), picture->height()};
    };
    guide->setSpeechVisible(false);
    auto hall = context().buildablesModel().getBuildingByType(BuildingType::TOWN_HALL);
    guide->showOverlay(600, 400, hall.get(), 0);

    CityScreen& city = context().cityScreen();
    // The drag and the tap on btnMap both fall outside the hole, so the camera must stay where it
    // was and the city must stay on screen.
    const Point camera{city.cameraX(), city.cameraY()};
    pupil.window->press(600, 100), pupil.advance(40), pupil.window->move(900, 300), pupil.advance(40);
    pupil.window->release(900, 300);
    pupil.tap("btnMap");
    EXPECT_TRUE(city.isRendered());
    EXPECT_EQ(Point(city.cameraX(), city.cameraY()), camera);

    static_cast<BaseScreen&>(city).tweenCameraToPosition(hall->horizontalCenter(), hall->verticalCenter(), 0,
                                                         easing::linear);
    pupil.window->resize(1024, 768);
    pupil.advance(40);
    // The interface is 1080 units high, so in a window of 1024 by 768 one pixel is 1080 / 768 =
    // 1.40625 units. The width becomes 1440, which puts the middle at 720 and the right edge of
    // the overlay at 1440.
    const double zoom = city.cameraZoom() * 1080 / 768;
    EXPECT_NEAR(hole().width, 600 * zoom, 1);
    EXPECT_NEAR(hole().x + hole().width / 2, 720, 2);
    EXPECT_NEAR(pupil.control("imgRight")->x() + pupil.control("imgRight")->width(), 1440, 1);

    context().ui().show(UIView::STORAGE, WindowLayer::WINDOW);
    guide->showOverlay(0, 0, pupil.control<UIControl>("btnClose").get());
    pupil.advance(40);
    // Taken after a frame, when the overlay has settled on the button. The window is then hidden
    // and the camera moved, and neither may shift the hole.
    const Rect last = hole();
    context().ui().hideAll(UIView::STORAGE);
    static_cast<BaseScreen&>(city).tweenCameraToPosition(0, 0, 0, easing::linear);
    pupil.advance(40);
    EXPECT_EQ(hole(), last);
}

}  // namespace brinvale::guide_test
