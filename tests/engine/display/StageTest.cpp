/*
 * Sends pointer and key events to an offscreen window and checks what the objects on its stage
 * hear, draw and contain. The fixture builds coloured boxes whose listeners write short notes into
 * a shared log, and heard() returns the notes that one action caused. Input is handled as the
 * platform's clock advances, so the helpers advance it by 0 after acting. Drawing is checked by
 * single pixels of a captured picture. Each test gets a fixture of its own, and its destructor
 * resets the process-wide state.
 */
#include "engine/display/Stage.h"

#include "base/ProcessState.h"
#include "doubles/TestPlatform.h"
#include "engine/Engine.h"
#include "engine/display/BitmapSprite.h"
#include "engine/display/DisplayFilter.h"
#include "engine/display/Statistics.h"
#include "engine/display/TextField.h"

using namespace brinvale;

namespace {

struct OnStage : testing::Test {
    OnStage() {
        stage = make<Stage>(window);
        Engine::instance().initialize(window);
        // At 60 frames a second a frame takes about 17 milliseconds, so 20 gives the engine time
        // for its first one.
        machine.advance(20);
    }
    ~OnStage() override { ProcessState::reset(); }

    // The fill starts at the box's own corner, while the position counts from the parent. The
    // default colour is black like the empty stage, which is enough for tests that just listen.
    Ref<Sprite> box(const char* name, Sprite& parent, Rect area, int color = 0) {
        auto sprite = make<Sprite>();
        sprite->setFill({0, 0, area.width, area.height}, color);
        sprite->setX(area.x);
        sprite->setY(area.y);
        parent.addChild(sprite);
        listen(name, *sprite);
        return sprite;
    }

    void listen(std::string name, DisplayObject& object) {
        // Each listener keeps its own copy of the name, as the argument is gone by the time an
        // event comes. The text of the note is a literal and outlives it.
        const auto note = [&](const char* what) { return unowned([this, name, what] { log += name + what + " "; }); };
        object.onRollOver().add(note("+"));
        object.onRollOut().add(note("-"));
        object.onDown().add(note(" down"));
        object.onUp().add(note(" up"));
        object.onClick().add(note(" click"));
        object.onWheel().add(note(" wheel"));
    }

    /// What the listeners hear when this happens.
    std::string heard(std::function<void()> act) {
        log.clear();
        act();
        // Lets waiting events arrive before the log is read. Without it the notes could turn up in
        // the next call.
        machine.advance(0);
        // Each note ends with a space, and the last one is cut off.
        return log.empty() ? "" : log.substr(0, log.size() - 1);
    }

    // Drops the alpha, so colours compare as plain RGB.
    std::uint32_t pixel(int x, int y) { return Engine::instance().capture()->pixel(x, y) & 0xFFFFFF; }

    // Advances after each key, so that one is handled before the next, or the typing after it,
    // builds on its result.
    void key(int code, Modifiers modifiers = {}) {
        window->keyDown(code, modifiers);
        window->keyUp(code, modifiers);
        machine.advance(0);
    }

    TestPlatform machine;
    Ref<Window> window = make<Window>(Window::Options{.width = 400, .height = 300, .offscreen = true});
    Ref<Stage> stage;
    std::string log;
};

}  // namespace

TEST_F(OnStage, StatisticsTellHowTheDrawingGoes) {
    const auto statistics = make<Statistics>();
    stage->addChild(statistics);
    // More than two seconds, so that a rate per second can be counted. The test looks at the first
    // two lines and leaves the rest of the text open.
    machine.advance(2100);
    EXPECT_TRUE(statistics->text().starts_with("60 frames a second\n2 draw calls\n")) << statistics->text();
}

TEST_F(OnStage, ThePointerFindsWhatLiesOnTop) {
    // The local window is a box and hides the fixture's window, which is why the events below go
    // to this->window.
    const auto window = box("window", *stage, {0, 0, 200, 200});
    const auto button = box("button", *window, {10, 10, 100, 50});
    const auto icon = box("icon", *button, {80, 0, 50, 50});
    icon->setMouseEnabled(false);
    const auto veil = box("veil", *stage, {0, 0, 400, 300});
    // The veil covers the whole stage and lies on top, yet it hides nothing from the pointer
    // because its mouse is off.
    veil->setMouseEnabled(false);

    const auto move = [&](double x, double y) { return heard([&] { this->window->move(x, y); }); };
    // The button spans 10 to 110 on the stage and the icon 90 to 140. At 130 the pointer is on the
    // icon alone, which counts for its button, and at 150 it has left both.
    EXPECT_EQ(move(50, 30), "window+ button+");
    EXPECT_EQ(move(130, 30), "") << "the icon widens its button";
    EXPECT_EQ(move(150, 30), "button-");
    EXPECT_EQ(move(300, 30), "window-");
    // The wheel carries a position too, so the objects there are first rolled over. Then the event
    // goes from the inner object to the outer one.
    EXPECT_EQ(heard([&] { this->window->wheel(50, 30, 1); }), "window+ button+ button wheel window wheel");

    // A click needs the press and the release on the same object, though not at the same point. In
    // the second case the pointer leaves the button, so the window hears the release but neither
    // of them a click. In the third it is released over the bare stage, and the pressed window
    // still hears it.
    EXPECT_EQ(heard([&] { this->window->press(50, 30), this->window->release(60, 30); }),
              "button down window down button up window up button click window click");
    EXPECT_EQ(heard([&] { this->window->press(50, 30), this->window->release(10, 150); }),
              "button down window down button- window up");
    EXPECT_EQ(heard([&] { this->window->press(10, 150), this->window->release(300, 150); }),
              "window down window- window up");

    // Now the window takes the events meant for its children, so the button is silent although the
    // pointer is on it.
    window->setMouseChildren(false);
    EXPECT_EQ(heard([&] { this->window->press(50, 30), this->window->release(50, 30); }),
              "window+ window down window up window click");
    // Hiding an object under the pointer counts as leaving it, at the latest with the next move.
    window->setVisible(false);
    EXPECT_EQ(move(50, 30), "window-");
}

TEST_F(OnStage, AButtonMayCloseItsWindow) {
    const auto window = box("window", *stage, {0, 0, 200, 200});
    const auto button = box("button", *window, {10, 10, 100, 50});
    // This listener comes after the one that box() added, so the log still has "button down". The
    // window is gone before the event reaches it, and the release finds nothing to click.
    button->onDown().add(unowned([&] { window->dispose(); }));
    EXPECT_EQ(heard([&] { this->window->press(50, 30), this->window->release(50, 30); }),
              "window+ button+ button down");
    EXPECT_TRUE(stage->children().empty());
}

TEST_F(OnStage, ObjectsAreDrawnInTheirPlaceAndMasked) {
    const auto ship = box("ship", *stage, {100, 100, 40, 20}, 0xD9603B);
    ship->setRotation(90);
    ship->setScaleX(2);
    // Stretched to 80 by 20 and then turned about its corner at 100, 100, the ship covers 80 to
    // 100 across and 100 to 180 down. Row 170 is filled because the stretch goes along the ship's
    // own length.
    EXPECT_EQ(pixel(90, 170), 0xD9603BU) << "it lies left of and below its corner";
    EXPECT_EQ(pixel(110, 110), 0U);

    const auto sail = make<BitmapSprite>(make<Bitmap>(4, 4, 0xFFFFFFFF));
    sail->setX(200);
    sail->setWidth(100);
    sail->setHeight(100);
    sail->setTint({1, 0.5, 0, 1});
    sail->setAlpha(0.5);
    stage->addChild(sail);
    // White times the tint gives 1, 0.5 and 0, and half of that over black is 80, 40 and 00 in
    // hex.
    EXPECT_EQ(pixel(250, 50), 0x804000U);

    // Blue meets a tint without blue, so the result is black. The white is put back for the checks
    // that follow.
    sail->bitmap()->fill(0xFF0000FF);
    EXPECT_EQ(pixel(250, 50), 0U) << "a bitmap may change while it is shown";
    sail->bitmap()->fill(0xFFFFFFFF);

    // The mask's shape counts and not its colour: it is black, yet the sail shows through at 245
    // and ends at 250.
    const auto mask = make<Sprite>();
    mask->setFill({0, 0, 10, 10}, 0);
    mask->setX(240);
    stage->addChild(mask);
    sail->setMask(mask);
    EXPECT_EQ(pixel(245, 5), 0x804000U);
    EXPECT_EQ(pixel(255, 5), 0U);

    const auto grey = make<MatrixFilter>();
    // Red, green and blue all take the value of red, and alpha is kept. The tinted sail has full
    // red, so it turns white, which at half alpha is 80 in each colour.
    grey->matrix = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 1, 0};
    sail->setMask(nullptr);
    sail->setFilters({grey});
    EXPECT_EQ(pixel(250, 50), 0x808080U);
    // The red is now half as strong, which makes 40. A filtered picture kept from before would
    // still give 80.
    sail->setTint({0.5, 0, 0, 1});
    EXPECT_EQ(pixel(250, 50), 0x404040U) << "filters follow what changes below them";
    sail->bitmap()->dispose();
    // Without its bitmap the sail draws nothing, and the black stage is left.
    sail->setFilters({});
    EXPECT_EQ(pixel(250, 50), 0U);
}

// The stage isn't made again: after the engine's restart it has to draw the same box and hear the
// pointer as before.
TEST_F(OnStage, TheStageOutlivesTheEngine) {
    const auto error = box("error", *stage, {0, 0, 100, 100}, 0xF2603C);
    EXPECT_EQ(pixel(50, 50), 0xF2603CU);
    Engine::instance().dispose();
    Engine::instance().initialize(window);
    machine.advance(20);
    EXPECT_EQ(pixel(50, 50), 0xF2603CU);
    EXPECT_EQ(heard([&] { window->press(50, 50); }), "error+ error down");
}

TEST_F(OnStage, ThePlayerWritesIntoATextField) {
    const auto field = make<TextField>();
    field->setDefaultFormat({.font = "DejaVu Sans", .size = 20});
    field->setEditable(true);
    field->setHeight(30);
    stage->addChild(field);
    const auto note = [&](const char* what) { return unowned([this, what] { log += std::string(what) + " "; }); };
    field->onFocusIn.add(note("in"));
    field->onFocusOut.add(note("out"));
    field->onChange.add(note("change"));

    // The press gives the field the focus, and the four letters typed at once are one change.
    EXPECT_EQ(heard([&] { window->press(50, 15), window->release(50, 15), window->type("Ahoi"); }), "in change");
    const Modifiers shift{.shift = true}, control{.control = true};
    // Each step goes on from the text and the caret that the one before it left, so their order
    // can't be changed. Backspace takes whole characters, the two and three bytes of ü and → at
    // one press each. A composed text replaces the one before it, so "ni" and "nih" don't add up,
    // and an empty one takes it away.
    struct {
        const char* what;
        std::function<void()> act;
        const char* text;
    } steps[] = {
        {"insert before the last letter", [&] { key(keys::LEFT), window->type("ü→"); }, "Ahoü→i"},
        {"erase a letter of several bytes", [&] { key(keys::BACKSPACE), key(keys::BACKSPACE); }, "Ahoi"},
        {"erase forwards", [&] { key(keys::HOME), key(keys::DELETE); }, "hoi"},
        {"replace a selection", [&] { key(keys::END, shift), window->type("sail the sea"); }, "sail the sea"},
        {"erase a word", [&] { key(keys::BACKSPACE, control); }, "sail the "},
        {"copy and paste", [&] { key('A', control), key('C', control), key(keys::END), key('V', control); },
         "sail the sail the "},
        {"cut", [&] { key('A', control), key('X', control); }, ""},
        {"no line breaks", [&] { window->setClipboard("one\ntwo"), key('V', control), key(keys::ENTER); }, "onetwo"},
        {"nothing to erase", [&] { key(keys::HOME), key(keys::BACKSPACE); }, "onetwo"},
        {"compose", [&] { key(keys::END), window->compose("ni"), window->compose("nih"); }, "onetwonih"},
        {"choose what was meant", [&] { window->type("日"), window->compose(""); }, "onetwo日"},
        {"think better of it", [&] { key(keys::BACKSPACE), window->compose("hon"), window->compose(""); }, "onetwo"},
    };
    for (auto& step : steps) {
        step.act();
        machine.advance(0);
        EXPECT_EQ(field->text(), step.text) << step.what;
    }

    const std::string novel(100, 'm');
    heard([&] { key('A', control), window->type(novel); });
    // Counts the pixels of row 15 that aren't white. It needs the white background set below, as
    // the black stage would count as ink.
    const auto ink = [&] {
        int pixels = 0;
        const auto picture = Engine::instance().capture();
        for (int x = 0; x < 100; ++x) pixels += (picture->pixel(x, 15) & 0xFFFFFF) != 0xFFFFFF;
        return pixels;
    };
    field->setBackground(0xFFFFFF);
    EXPECT_GT(ink(), 10) << "the end of a long text is in the box";
    // The field had scrolled to the end of the long text. If it stayed there, the short one would
    // lie outside of the box.
    field->setText("onetwo");
    EXPECT_GT(ink(), 10) << "and a short one as well";

    // A line that goes on below has its end before the break.
    field->setWordWrap(true);
    field->setText("one two three");
    field->setWidth(90);
    ASSERT_EQ(field->lineCount(), 2);
    // The second END has to stay on the first line. If the caret slipped to the start of "three",
    // the second mark would stand there.
    heard([&] { key(keys::HOME, control), key(keys::END), window->type("!"), key(keys::END), window->type("!"); });
    EXPECT_EQ(field->text(), "one two!! three");
    heard([&] { key('A', control), window->setClipboard(std::string(50'000, 'm')), key('V', control); });
    // Pasting 50,000 letters over the whole text stops at 10,000.
    EXPECT_EQ(field->text().size(), 10'000u);
    field->setWordWrap(false);
    field->setText("onetwo");

    field->setPassword(true);
    window->setClipboard("nothing");
    // Cutting must leave the clipboard and the text alone, so both are checked afterwards.
    key('A', control), key('C', control), key('X', control);
    EXPECT_EQ(window->clipboard(), "nothing") << "a password isn't copied";
    EXPECT_EQ(field->text(), "onetwo");

    EXPECT_EQ(heard([&] { window->press(300, 200), window->release(300, 200), window->type("lost"); }), "out");
    // The focus is set outside of heard(), so its "in" isn't part of the result. The "out" is, as
    // the field loses the focus with the next input and not at its removal.
    stage->setFocus(field);
    field->removeFromParent();
    EXPECT_EQ(heard([&] { window->type("lost"); }), "out") << "a field that has left the stage hears no keys";
    EXPECT_EQ(field->text(), "onetwo");
}

TEST_F(OnStage, LinksOpenOutsideTheGame) {
    const auto field = make<TextField>();
    field->setDefaultFormat({.font = "DejaVu Sans", .size = 20});
    field->setWidth(300);
    field->onLink.add(unowned([&](const std::string& rest) { log += rest + " "; }));
    // The three links behave differently: a web address goes to the platform, "event:" hands the
    // rest of its text to onLink, and a file address does neither.
    field->setHtmlText(
        "<a href='https://brinvale.example/news'>News</a> <a href='event:help'>Help</a> "
        "<a href='file:///etc/passwd'>File</a> text");
    stage->addChild(field);
    // The press also moves the pointer, so the cursor checked after a click belongs to the place
    // that was clicked.
    const auto click = [&](double x) { return heard([&] { window->press(x, 12), window->release(x, 12); }); };
    EXPECT_EQ(click(20), "");
    EXPECT_EQ(window->cursor(), Cursor::HAND);
    EXPECT_EQ(click(80), "help");
    EXPECT_EQ(click(130), "");
    EXPECT_EQ(click(180), "");
    EXPECT_EQ(window->cursor(), Cursor::ARROW);
    // The whole list is compared, so an address opened by one of the other clicks would fail here.
    EXPECT_EQ(machine.openedAddresses, std::vector<std::string>{"https://brinvale.example/news"});
}
