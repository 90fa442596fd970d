#include "base/ProcessState.h"
#include "client/config/GameContext.h"
#include "client/game/settings/AppConfig.h"
#include "client/service/localization/Localization.h"
#include "client/service/screens/IWorldScreen.h"
#include "client/ui/UIService.h"
#include "client/ui/WindowTable.h"
#include "client/ui/control/BaseScreenControl.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/behaviour/PageButtons.h"
#include "client/ui/control/behaviour/ScaleWithMap.h"
#include "client/ui/control/behaviour/SendShipTraits.h"
#include "client/ui/control/behaviour/VisibilityTraits.h"
#include "doubles/TestEngine.h"
#include "engine/display/Stage.h"
#include "engine/display/TextField.h"
#include "tween/Tweens.h"
#include "ui/UIFactory.h"
#include "ui/base/EngineStage.h"
#include "ui/base/UIGroup.h"
#include "ui/base/UITextFormat.h"
#include "ui/display/DisplayFramework.h"
#include "ui/gpu/GpuFramework.h"
#include "ui/lists/Scroller.h"
#include "ui/pkg/UIPackage.h"

namespace brinvale::window_manager_test {

constexpr UIView SHOP("trialShop"), NOTE("trialNote"), BADGE("trialBadge"), PAGES("trialPages");

constexpr std::string_view BOX = R"(View
  Group
   width 200
   height 100
   skin @Quad(0xffffff)
    Button
     id btnClose
     x 160
     y 0
     width 40
     height 40
     skin @Quad(0xff0000)
    Label
     id lblName
     x 20
     y 50
     text Name
     textFormat @TextFormat('Quicksand',30,0x000000,false,left)
)";

constexpr std::string_view BOOK = R"(View
  Group
   width 200
   height 100
    Button
     id btnPrev
    Button
     id btnNext
    Scroller
     id scrPages
     width 200
     height 100
     pageWidth 200
     scrollMode page
      Image
       width 600
       height 100
       skin @Quad(0xffffff)
)";

/// What happened, in its order.
std::string& story() { return ProcessState::of<std::string>(); }

struct Page {
    int number;
};

struct Teller : ViewController<Page> {
    void init() override {
        onClosed().add(on(this, "closed", [] { story() += "closed "; }));
    }
    void start() override { ViewController::start(), story() += "start "; }
    void stop() override { ViewController::stop(), story() += view()->root()->parent() ? "stop " : "stopAway "; }
    void setData(const Page& page) override { story() += "page" + std::to_string(page.number) + " "; }
};

struct Screen : Object, IWorldScreen {
    bool isRendered() const override { return false; }
    UISignal<bool>& onStarted() override { return started; }
    double cameraX() const override { return camera.x; }
    double cameraY() const override { return camera.y; }
    double cameraZoom() const override { return zoom; }
    double maxScale() const override { return 1.8; }
    UISignal<double, double, double>& onCameraUpdate() override { return moved; }
    void pauseInteraction() override { isPaused = true; }
    void resumeInteraction() override { isPaused = false; }

    void look(Point at, double scale) { camera = at, zoom = scale, moved.dispatch(at.x, at.y, scale); }

    UISignal1<bool> started;
    UISignal3<double, double, double> moved;
    Point camera;
    double zoom = 1;
    bool isPaused = false;
};

/// A stage of 1440 by 1080 units, at half that size in pixels; on the GPU, or on the display list.
class WindowManager : public testing::TestWithParam<bool> {
protected:
    WindowManager() {
        machine.loop().onTweens.add(unowned([](int millis) { tweens().advance(millis); }));
        GameContext::setValue(stage);
        GameContext::setValue(make<Localization>());
        GameContext::setValue(make<GameContextControl>());
        GameContext::setValue(loadFactory(GetParam()));
        if (!GetParam()) GameContext::setGpuUi(loadFactory(true));
        for (const UIView& id : {SHOP, NOTE}) table.map<Teller>(id);
        for (const UIView& id : {BADGE, PAGES}) table.map<BaseViewController>(id);

        const auto root = make<Sprite>();
        stage->addChild(root);
        ui = make<UIService>(root, table);
        ui->addToScene(*Engine::instance().root());
        GameContext::setValue(ui);
        for (const auto& [type, word] : {std::pair{UIServiceEvent::SHOW_VIEW, "+"}, {UIServiceEvent::HIDE_VIEW, "-"}})
            ui->addEventListener(type, unowned([word](const Event& event) {
                                     const auto& told = dynamic_cast<const UIServiceEvent&>(event);
                                     story() += word + std::string(told.id.modelName().substr(5)) + " ";
                                 }));
        ui->registerScreen(*city), ui->registerScreen(*map);
        city->started.dispatch(true);
    }
    ~WindowManager() override { GameContext::dispose(); }

    Ref<UIFactory> loadFactory(bool onGpu) {
        const auto factory = make<UIFactory>();
        const auto uiStage = make<EngineStage>();
        factory->initialize(machine.files().application().readNow("demo/ui-package.zip"), make<Localization>(),
                            onGpu ? Ref<UIFramework>(make<GpuFramework>(uiStage)) : make<DisplayFramework>(uiStage));
        machine.advance(100);
        factory->framework().initTooltipLayer();
        for (const UIView& id : {SHOP, NOTE, BADGE, UIView::BUILDING_MENU}) describe(*factory, id, BOX);
        describe(*factory, PAGES, BOOK);
        return factory;
    }
    static void describe(UIFactory& factory, const UIView& id, std::string_view view) {
        factory.uiPackage()->addModelFile("model/" + std::string(id.modelName()) + ".txt", toBytes(view));
    }

    static std::string told() { return std::exchange(story(), ""); }
    static Point cornerOf(const Ref<BaseViewController>& window) {
        return {window->viewBounds()->x, window->viewBounds()->y};
    }
    template <class T = IBaseControl>
    static Ref<T> part(const Ref<BaseViewController>& window, const char* id) {
        return window->view()->componentsMap()->itemFor<T>(id);
    }
    void tap(double x, double y) {
        machine.window->move(x, y), machine.window->press(x, y), machine.window->release(x, y);
        machine.advance(40);
    }
    void key(int code) {
        machine.window->keyDown(code), machine.window->keyUp(code);
        machine.advance(40);
    }

    TestEngine machine{720, 540};
    const Ref<Stage> stage = make<Stage>(machine.window);
    const Ref<Screen> city = make<Screen>(), map = make<Screen>();
    WindowTable table;
    Ref<UIService> ui;
};

INSTANTIATE_TEST_SUITE_P(OnGpu, WindowManager, testing::Bool());

TEST_P(WindowManager, OpensAndClosesInTheOrderThatOthersRelyOn) {
    ui->show(SHOP, WindowLayer::WINDOW, Page{1});
    EXPECT_EQ(told(), "+Shop start page1 ");
    EXPECT_FALSE(ui->isShown(SHOP)) << "only its copy is";
    ui->controllerFor(SHOP)->close();
    EXPECT_EQ(told(), "stop -Shop closed ");

    const auto first = ui->showView(SHOP, WindowLayer::WINDOW), second = ui->showView(SHOP, WindowLayer::WINDOW);
    told();
    ui->hide(first->id());
    EXPECT_EQ(told(), "stop closed -Shop ");
    EXPECT_EQ(ui->controllerFor(SHOP), second);
    EXPECT_THROW(ui->update(SHOP, std::string("no page")), Error);
    ui->hideAll(SHOP);
    told();

    ui->addEventListener(UIServiceEvent::SHOW_VIEW, unowned([&] { ui->hideAll(NOTE); }));
    ui->show(NOTE, WindowLayer::WINDOW, Page{2});
    EXPECT_EQ(told(), "+Note stop closed -Note ") << "a window that is hidden as it is shown never starts";
    EXPECT_FALSE(city->isPaused);

    ui->show(UIView::withId("nothing"), WindowLayer::WINDOW, Page{3});
    EXPECT_THROW(ui->showView(SHOP, WindowLayer::WORLD), Error);
    EXPECT_EQ(told(), "");
    EXPECT_EQ(ui->countShownViews(0), 0);
}

TEST_P(WindowManager, LazyWindowsWaitUntilTheLastOtherHasGone) {
    const auto shop = ui->showView(SHOP, WindowLayer::WINDOW), guide = ui->showView(BADGE, WindowLayer::PERSONAL_GUIDE);
    ui->lazyShow(UIView::withId("nothing"), WindowLayer::RATE_BOX);
    ui->lazyShow(NOTE, WindowLayer::LEVEL_UP, Page{1});
    ui->lazyShow(PAGES, WindowLayer::RATE_BOX);
    ui->lazyShow(NOTE, WindowLayer::LEVEL_UP, Page{2});
    shop->close();
    told();
    guide->close();
    EXPECT_EQ(told(), "+Note start page1 page2 +Pages -Badge ");
}

TEST_P(WindowManager, AModalWindowTakesThePointerFromAllBelowIt) {
    int presses = 0;
    const auto hud = ui->showView(BADGE, WindowLayer::MAIN_HUD, Rect{0, 0, 200, 100});
    part<IHaveInteraction>(hud, "btnClose")->onTriggered().add(unowned([&] { ++presses; }));
    ui->showView(NOTE.clone().setFailHitTest(), WindowLayer::LAST_WORLD_LAYER);
    tap(90, 10);
    EXPECT_EQ(presses, 1);
    EXPECT_TRUE(ui->hitTest(90, 10));
    EXPECT_FALSE(ui->hitTest(360, 270));
    EXPECT_FALSE(city->isPaused);

    const auto popup = ui->showView(SHOP, WindowLayer::POPUP), museum = ui->showView(SHOP, WindowLayer::GPU_WINDOW);
    EXPECT_TRUE(dynamic_cast<GpuFramework*>(&part<UIControl>(museum, "btnClose")->framework()));
    EXPECT_EQ(cornerOf(museum), cornerOf(popup));
    tap(90, 10);
    EXPECT_EQ(presses, 1);
    EXPECT_TRUE(ui->hitTest(700, 500));
    ui->toggleUIVisible();
    EXPECT_FALSE(ui->hitTest(360, 270));
    ui->toggleUIVisible();

    popup->close();
    EXPECT_TRUE(city->isPaused);
    museum->close();
    EXPECT_FALSE(city->isPaused);
    tap(90, 10);
    EXPECT_EQ(presses, 2);
}

TEST_P(WindowManager, KeepsWindowsInTheirPlaces) {
    const auto centred = ui->showView(SHOP, WindowLayer::WINDOW);
    const auto above = ui->showView(BADGE.clone().targetRelative(0.5, 0).viewRelative(0.5, 1.5), WindowLayer::WORLD,
                                    Rect{100, 50, 40, 40});
    describe(context().uiFactory(), NOTE, std::string(BOX) + "  config\n    autoResize true\n    viewPosition 0;x\n");
    const auto wide = ui->showView(NOTE, WindowLayer::MAIN_HUD);
    EXPECT_EQ(cornerOf(centred), (Point{620, 490}));
    EXPECT_EQ(cornerOf(above), (Point{860, 490}));
    EXPECT_EQ(cornerOf(wide), (Point{720, 490}));

    city->look({100, 0}, 2);
    map->look({0, 0}, 1);
    EXPECT_EQ(cornerOf(above), (Point{700, 590}));
    centred->view()->root()->setWidth(400);
    EXPECT_EQ(cornerOf(centred), (Point{520, 490}));

    machine.window->resize(1000, 540);
    machine.advance(40);
    EXPECT_EQ(cornerOf(centred), (Point{800, 490}));
    EXPECT_EQ(wide->viewBounds()->width, 2000);

    ui->animateY(above->id())->setOnComplete(on<&BaseViewController::close>(above.get()));
    ui->animateLeftOpenSlide(centred->id());
    machine.advance(1250);
    EXPECT_EQ(cornerOf(centred).x, 600);
    EXPECT_NEAR(cornerOf(above).y, 590 - 400 * 0.75, 3);
    EXPECT_EQ(above->view()->root()->alpha(), 1);
    machine.advance(1300);
    EXPECT_FALSE(ui->isAnyShown(BADGE));
}

TEST_P(WindowManager, AChangeOfScreenClosesWhatHangsOverTheWorld) {
    const auto control = make<BaseScreenControl>(BaseScreenControl::Kind::MAP, *map);
    ui->showView(NOTE, WindowLayer::WORLD, Rect{}, city.get());
    ui->showView(SHOP, WindowLayer::MAIN_HUD);
    ui->showView(BADGE, WindowLayer::LAST_WORLD_LAYER)->addTrait(make<HideOnScreenSwitch>());
    EXPECT_TRUE(ui->viewHasTarget(NOTE, city.get()));
    told();
    map->started.dispatch(true);
    EXPECT_EQ(told(), "stop closed -Note -Badge ");
    EXPECT_TRUE(control->started());
    city->started.dispatch(true);
    EXPECT_FALSE(control->started());
}

TEST_P(WindowManager, TheLastWindowHasTheKeyboard) {
    const auto open = [&](const UIView& id, const Ref<KeyboardTrait>& keys) {
        const auto window = ui->showView(id, WindowLayer::WINDOW);
        window->addTrait(keys);
        return window;
    };
    open(SHOP, KeyboardTrait::closing());
    open(NOTE, KeyboardTrait::closing());
    const auto book = open(PAGES, KeyboardTrait::prevNext());
    machine.advance(40);
    std::string pages;
    for (const int code : {keys::LEFT, keys::RIGHT, keys::RIGHT, keys::RIGHT, keys::ESCAPE, keys::LEFT}) {
        key(code);
        pages += std::to_string(part<Scroller>(book, "scrPages")->page());
    }
    EXPECT_EQ(pages, "012221");
    book->close();

    const auto field = make<TextField>();
    field->setEditable(true);
    stage->addChild(field);
    stage->setFocus(field);
    key(keys::BACKSPACE);
    field->removeFromParent();
    machine.advance(40);
    key(keys::BACK);
    EXPECT_EQ(ui->countShownViews(0), 2);
    key(keys::BACKSPACE);
    EXPECT_FALSE(ui->isAnyShown(NOTE));
    EXPECT_TRUE(ui->isAnyShown(SHOP)) << "one key closes one window";
    tap(400, 255);
    EXPECT_FALSE(ui->isAnyShown(SHOP));
}

TEST_P(WindowManager, AListThatIsDraggedALittleCanBePagedBack) {
    const auto book = ui->showView(PAGES, WindowLayer::WINDOW);
    const auto pages = part<Scroller>(book, "scrPages");
    book->addTrait(KeyboardTrait::prevNext());
    book->addTrait(make<PageButtons>())->follow(pages);
    machine.advance(40);
    const auto arrows = [&] { return std::pair(part(book, "btnPrev")->visible(), part(book, "btnNext")->visible()); };
    EXPECT_EQ(arrows(), std::pair(false, true));

    pages->setScrollPosition(50);
    EXPECT_EQ(arrows(), std::pair(true, true));
    key(keys::LEFT);
    EXPECT_EQ(pages->scrollPosition(), 0);
    EXPECT_EQ(arrows(), std::pair(false, true));

    pages->setPage(2);
    EXPECT_EQ(arrows(), std::pair(true, false));
}

TEST_P(WindowManager, ATooltipGoesWhenAWindowCoversWhatItBelongsTo) {
    const auto button = part(ui->showView(BADGE, WindowLayer::MAIN_HUD), "btnClose");
    button->setTooltip(context().uiFactory().framework().createGroup());
    const auto& tooltips = context().uiFactory().framework().tooltipLayer();
    tap(400, 255);
    ASSERT_EQ(tooltips->numChildren(), 1);

    const auto shop = ui->showView(SHOP, WindowLayer::WINDOW);
    EXPECT_EQ(tooltips->numChildren(), 0);

    shop->close();
    tap(10, 10), tap(400, 255);
    EXPECT_EQ(tooltips->numChildren(), 1);
}

TEST_P(WindowManager, WindowsGiveWayToOthers) {
    const auto over = [&](const auto& trait) {
        const auto window = ui->showView(BADGE, WindowLayer::WORLD, Rect{});
        window->addTrait(trait);
        return window;
    };
    const std::vector windows{over(make<InvisibleOnBuilder>()), over(make<HideOnBuilder>()),
                              over(make<HideOnWindowOpened>()), over(make<HideOnWindowOpened>(true)),
                              over(make<ToggleVisibilityOnUI>(std::vector{NOTE}))};
    // Seen, invisible or gone.
    const auto looks = [&] {
        std::string text;
        for (const auto& window : windows)
            text += !ui->isShown(window->id()) ? 'x' : window->view()->root()->visible() ? 'o' : '.';
        return text;
    };
    ui->showView(UIView::BUILDING_MENU, 11);
    EXPECT_EQ(looks(), ".xooo");
    ui->hideAll(UIView::BUILDING_MENU);
    const auto shop = ui->showView(SHOP, WindowLayer::WINDOW), note = ui->showView(NOTE, WindowLayer::WINDOW);
    EXPECT_EQ(looks(), "oxx..");
    note->close();
    EXPECT_EQ(looks(), "oxx.o");
    shop->close();
    EXPECT_EQ(looks(), "oxxoo");
}

TEST_P(WindowManager, ABadgeShrinksWithTheMap) {
    const auto badge = ui->showView(BADGE, WindowLayer::ALWAYS_ON, Rect{});
    const auto scale = badge->addTrait(make<ScaleWithMap>());
    city->look({}, 1.5);
    scale->getComponentsAndUpdate();
    const auto button = part(badge, "btnClose");
    const auto label = part<Label>(badge, "lblName");
    struct {
        double zoom, x, width;
        int fontSize;  // 0 for a hidden label
    } cases[] = {
        {1.5, 160 / 1.2, 40 / 1.2, 25}, {1.8, 160, 40, 30}, {0.9, 80, 20, 0}, {0.1, 48, 12, 0}, {1.8, 160, 40, 30}};
    for (const auto& c : cases) {
        city->look({}, c.zoom);
        EXPECT_NEAR(button->x(), c.x, 0.01) << c.zoom;
        EXPECT_NEAR(button->width(), c.width, 0.01) << c.zoom;
        EXPECT_EQ(label->visible() ? label->textFormat()->size() : 0, c.fontSize) << c.zoom;
    }
}

TEST(PositionToMapLocation, TakesTheSideThatHasRoom) {
    struct {
        Rect place;
        Point corner;
    } cases[] = {
        {{700, 100, 100, 100}, {300, 200}},
        {{100, 600, 100, 100}, {200, 300}},
        {{300, 300, 400, 200}, {50, 180}},
    };
    for (const auto& c : cases)
        EXPECT_EQ(PositionToMapLocation::cornerBeside(c.place, {400, 300}, {1000, 800}, 1, 180), c.corner) << c.place.x;
}

}  // namespace brinvale::window_manager_test
