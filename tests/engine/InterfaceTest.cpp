#include "doubles/TestEngine.h"
#include "engine/Camera.h"
#include "engine/GuiComponent.h"

using namespace brinvale;

namespace {

/// An interface of a few elements that write down what the pointer does to them.
struct Interface : testing::Test {
    struct Witness : Object {};

    TestEngine machine{200, 100};
    Engine& engine = Engine::instance();
    Ref<TextureSkin> skin = make<TextureSkin>(engine.textures().white());
    Ref<Witness> witness = make<Witness>();
    std::string heard;

    Ref<GuiComponent> gui = [this] {
        const auto node = make<Node>(), cameraNode = make<Node>();
        engine.root()->addChild(node);
        node->addChild(cameraNode);
        node->setCameraGroup(8);
        const auto camera = cameraNode->setComponent(make<Camera>());
        camera->setGroup(8);
        camera->setViewport(100, 50);  // two pixels a unit
        return node->setComponent(make<GuiComponent>());
    }();

    /// A rectangle in units.
    Ref<GuiElement> element(const Ref<GuiElement>& parent, const Rect& area, bool hasSkin = true) {
        const auto element = make<GuiElement>();
        element->setAnchorX(area.x);
        element->setAnchorY(area.y);
        element->setPreferredWidth(area.width);
        element->setPreferredHeight(area.height);
        if (hasSkin) element->setSkin(skin);
        parent->addChild(element);
        return element;
    }

    void listen(const Ref<GuiElement>& element, const std::string& name) {
        const auto add = [&](GuiElement::Signal& signal, const std::string& what) {
            signal.add(on(witness.get(), name + what, [this, text = name + " " + what + "; "] { heard += text; }));
        };
        add(element->onOver(), "over");
        add(element->onOut(), "out");
        add(element->onDown(), "down");
        add(element->onUp(), "up");
        add(element->onClick(), "click");
    }

    static constexpr int STEADILY = 300, QUICKLY = 100;

    /// What the elements hear of a press at one point and a release at another, in units, the hover aside. The press
    /// comes so many milliseconds after the last.
    std::string heardOf(Point press, Point release, int pause = STEADILY) {
        machine.advance(pause);
        machine.window->move(press.x * 2, press.y * 2);
        machine.advance(0);
        heard.clear();
        machine.window->press(press.x * 2, press.y * 2);
        machine.advance(0);
        machine.window->release(release.x * 2, release.y * 2);
        machine.advance(0);
        std::string rest;
        for (std::size_t from = 0, to; (to = heard.find("; ", from)) != std::string::npos; from = to + 2) {
            const std::string event = heard.substr(from, to + 2 - from);
            if (event.find(" over") == std::string::npos && event.find(" out") == std::string::npos) rest += event;
        }
        return rest;
    }
};

}  // namespace

TEST_F(Interface, ClicksReachTheButtonUnderDecorationButNotWhatLiesBehind) {
    // A window with two buttons. One has no skin, only an icon; both have a ribbon over them that takes no input.
    const auto window = element(gui->root(), {10, 10, 60, 30});
    const auto left = element(window, {5, 5, 20, 20}, false), right = element(window, {35, 5, 20, 20});
    const auto icon = element(left, {0, 0, 10, 10}), ribbon = element(window, {0, 10, 60, 5});
    const auto outside = element(gui->root(), {80, 10, 10, 10});
    for (const auto& decoration : {icon, ribbon, outside}) decoration->setMouseEnabled(false);
    element(gui->root(), {0, 0, 100, 50})->setAlpha(0);  // a bubble that has faded
    listen(window, "window");
    listen(left, "left");
    listen(right, "right");

    struct {
        const char* what;
        Point press, release;
        const char* heard;
    } cases[] = {
        {"on the right button",
         {50, 17},
         {51, 18},
         "right down; window down; right up; window up; right click; window click; "},
        {"through the ribbon",
         {50, 22},
         {50, 22},
         "right down; window down; right up; window up; right click; window click; "},
        {"on the icon of a button without a skin",
         {17, 17},
         {17, 17},
         "left down; window down; left up; window up; left click; window click; "},
        {"beside that icon", {30, 30}, {30, 30}, "window down; window up; window click; "},
        {"released on the other button", {50, 17}, {17, 17}, "right down; window down; left up; window up; "},
        {"released over nothing", {50, 17}, {95, 45}, "right down; window down; right up; window up; "},
        {"on decoration that belongs to nobody", {85, 15}, {85, 15}, ""},
    };
    for (auto& test : cases) EXPECT_EQ(heardOf(test.press, test.release), test.heard) << test.what;
}

TEST_F(Interface, TheSecondPressOfADoubleClickRepeatsWhatDoesNoHarmAndNothingElse) {
    const Point spot{20, 20}, elsewhere{60, 20};
    const Rect area{10, 10, 30, 30};
    const auto stepper = element(gui->root(), area), shop = element(gui->root(), area);
    stepper->onClick().add(on(witness.get(), "step", [&] { heard += "step; "; }));
    shop->onClick().add(on(witness.get(), "sell", [&] {
        heard += "sell; ";
        engine.doubleClick().conclude();
    }));
    std::string world;
    engine.context().onMouse.add(on(witness.get(), "world", [&](const MouseInput& input) {
        if (input.kind == MouseInput::DOWN) world += "down ";
        if (input.kind == MouseInput::UP) world += "up ";
    }));

    shop->setVisible(false);
    EXPECT_EQ(heardOf(spot, spot), "step; ");
    engine.doubleClick().conclude();  // by the game itself, between two presses
    EXPECT_EQ(heardOf(spot, spot, QUICKLY), "step; ");
    shop->setVisible(true);
    EXPECT_EQ(heardOf(spot, spot, QUICKLY), "") << "it has come under the pointer since";
    EXPECT_EQ(heardOf(spot, spot), "sell; ");
    EXPECT_EQ(heardOf(spot, spot, QUICKLY), "");
    EXPECT_EQ(heardOf(spot, spot, QUICKLY), "") << "a third press is no other";
    EXPECT_EQ(heardOf(spot, spot, QUICKLY), "sell; ") << "later than a quarter of a second";
    EXPECT_EQ(heardOf(spot, elsewhere), "");
    EXPECT_EQ(heardOf(spot, spot, QUICKLY), "sell; ") << "after a drag";

    auto window = element(gui->root(), area);
    heardOf(spot, spot);
    std::exchange(window, nullptr)->dispose();  // it has closed
    shop->setVisible(false), stepper->setVisible(false);
    world.clear();
    heardOf(spot, spot, QUICKLY);
    EXPECT_EQ(world, "");
    heardOf(spot, spot), heardOf(spot, spot, QUICKLY);
    EXPECT_EQ(world, "down up down up ");
}

TEST_F(Interface, HoverIsToldOncePerVisit) {
    const auto button = element(gui->root(), {10, 10, 40, 30}), badge = element(button, {5, 5, 10, 10});
    listen(button, "button");
    listen(badge, "badge");
    const auto moved = [&](double x, double y) {
        heard.clear();
        machine.window->move(x * 2, y * 2);
        machine.advance(0);
        return heard;
    };
    EXPECT_EQ(moved(40, 30), "button over; ");
    EXPECT_EQ(moved(17, 17), "badge over; ") << "the badge is a part of the button";
    EXPECT_EQ(moved(40, 30), "badge out; ");
    EXPECT_EQ(moved(90, 45), "button out; ");
}

TEST_F(Interface, MasksAndHiddenElementsLetThePointerThrough) {
    const auto below = element(gui->root(), {0, 0, 100, 50}), list = element(gui->root(), {10, 10, 20, 20}, false);
    const auto row = element(list, {0, 0, 20, 60});
    listen(below, "below");
    listen(row, "row");
    EXPECT_EQ(heardOf({15, 45}, {15, 45}), "row down; row up; row click; ");
    list->setMasked(true);
    EXPECT_EQ(heardOf({15, 45}, {15, 45}), "below down; below up; below click; ");
    EXPECT_EQ(heardOf({15, 15}, {15, 15}), "row down; row up; row click; ");
    list->setVisible(false);
    EXPECT_EQ(heardOf({15, 15}, {15, 15}), "below down; below up; below click; ");
    gui->root()->setMouseChildren(false);
    EXPECT_EQ(heardOf({15, 15}, {15, 15}), "");
}

TEST_F(Interface, AWindowMayCloseItselfFromItsOwnButton) {
    const auto window = element(gui->root(), {10, 10, 60, 30}), button = element(window, {5, 5, 20, 20});
    int closed = 0;
    window->onClick().add(unowned([&] { heard += "window click; "; }));
    button->onClick().add(unowned([&] {
        ++closed;
        window->dispose();
    }));
    heardOf({20, 20}, {20, 20});
    EXPECT_EQ(heardOf({20, 20}, {20, 20}), "");
    EXPECT_EQ(closed, 1);
}

TEST_F(Interface, AStillScreenIsntDrawnAgain) {
    const auto panel = element(gui->root(), {10, 10, 60, 30});
    Batcher& batcher = engine.batcher();
    const auto isDrawn = [&] {
        batcher.start(200, 100, 0);
        gui->render(Camera(), batcher);
        return batcher.finish();
    };
    isDrawn();
    EXPECT_FALSE(isDrawn());
    panel->setAnchorX(11);
    EXPECT_TRUE(isDrawn());
    EXPECT_FALSE(isDrawn());
    gui->invalidate();
    EXPECT_TRUE(isDrawn());
    EXPECT_FALSE(isDrawn());
    machine.window->onExposed.dispatch();
    EXPECT_TRUE(isDrawn());
}

TEST_F(Interface, NoFrameRestsWhileACameraMoves) {
    engine.pace().savePower("llvmpipe");
    element(gui->root(), {0, 0, 50, 50});
    const auto camera = std::dynamic_pointer_cast<Camera>(gui->node()->children().front()->component());
    machine.advance(200);
    int followed = 0;
    for (int x = 1; x <= 20; ++x) {
        camera->setPosition(x, 0);
        machine.advance(17);
        const auto picture = machine.window->capture();
        const int edge = 100 - 2 * x;
        followed += picture->pixel(edge - 1, 50) != picture->pixel(edge, 50);
    }
    EXPECT_GE(followed, 19) << "but for the first, perhaps";
}

TEST_F(Interface, WhatLiesUnderAVeilIsPaintedNowAndThenAndAllElseAtOnce) {
    engine.pace().savePower("llvmpipe");
    const auto world = element(gui->root(), {0, 0, 100, 50}), window = element(gui->root(), {0, 0, 100, 50}, false),
               alert = element(gui->root(), {0, 0, 100, 50}, false);
    const auto board = element(window, {0, 0, 10, 10});
    for (const auto& veil : {window, alert}) {
        veil->setVeil(true);
        veil->setVisible(false);
    }
    const auto paint = [](GuiElement& element, double green) { element.setTint(0, green, 0); };
    const auto expect = [&](int ms, double ofBoard, double ofWorld, const char* when) {
        machine.advance(ms);
        const auto picture = machine.window->capture();
        EXPECT_EQ(picture->pixel(5, 5) >> 8 & 255, std::uint32_t(ofBoard * 255)) << when;
        EXPECT_EQ(picture->pixel(150, 50) >> 8 & 255, std::uint32_t(ofWorld * 255)) << when;
    };
    for (const double green : {0.2, 0.4, 1.0}) {
        paint(*world, green);
        expect(34, green, green, "only every second frame rests");
    }

    engine.pace().stir(1000);  // no frame rests
    paint(*board, 1);
    window->setVisible(true);
    expect(200, 1, 1, "a window opens");
    paint(*world, 0.2), paint(*board, 0.2);
    expect(17, 0.2, 1, "both change");
    expect(100, 0.2, 0.2, "the world follows");

    alert->setVisible(true);
    machine.advance(200);
    paint(*world, 0.4), paint(*board, 0.4);
    expect(17, 0.2, 0.2, "both lie under an alert");
    expect(100, 0.4, 0.4, "both follow");
    paint(*world, 0.6), paint(*board, 0.6);
    alert->setVisible(false);
    expect(34, 0.6, 0.6, "the alert closes");
    paint(*world, 0.8);
    window->setVisible(false);
    expect(34, 0.8, 0.8, "the window closes");
}
