/*
 * Runs the GPU and the display back-end through engine frames and compares their pictures, texts,
 * focus and clicks. The fixture starts a test engine, loads the demo package through a factory and
 * centres the views it builds. The first two tests go through both back-ends, the others use the
 * GPU one with controls made by hand. Window input is followed by an advance of the machine before
 * its result is read, since the engine works in frames.
 */
#include <fstream>
#include <iterator>

#include "engine/GuiComponent.h"
#include "engine/Rehearsal.h"
#include "ui/UIFactory.h"
#include "ui/base/UIAnimationData.h"
#include "ui/controls/Button.h"
#include "ui/display/DisplayScreen.h"
#include "ui/display/DisplayTextInput.h"
#include "ui/display/RichLabel.h"
#include "ui/gpu/GpuFramework.h"
#include "ui/gpu/GpuTextInput.h"

// What is the same on both back-ends: the demo's views, and the texts that players write and click.

using namespace brinvale;

namespace {

enum BackEnd { GPU, DISPLAY };

/// Shows a view of the demo package.
class Show {
public:
    static constexpr int WIDTH = 960, HEIGHT = 720;

    // Builds the root that the back-end needs, then loads the package and waits for the factory's
    // answer. The error text doubles as the state: its first value means no answer yet, an empty
    // one success, and anything else is thrown. The package path is relative, so the working
    // directory matters.
    explicit Show(BackEnd backEnd) : machine(WIDTH, HEIGHT) {
        Engine::instance().setBackground(0x1E7FA8);
        if (backEnd == GPU) {
            const auto node = make<Node>();
            Engine::instance().root()->addChild(node);
            framework = make<GpuFramework>(uiStage);
            framework->setRoot(node->setComponent(make<GuiComponent>()));
        } else {
            const auto root = make<Sprite>();
            stage->addChild(root);
            framework = make<DisplayFramework>(uiStage);
            framework->setRoot(root);
        }
        std::ifstream file("trials/demo/ui-package.zip", std::ios::binary);
        std::string error = "nothing was told";
        factory->initHandlers(unowned([&](UIFactory&) { error = ""; }),
                              unowned([&](const UIError& told) { error = told.message(); }));
        factory->initialize(Bytes(std::istreambuf_iterator<char>(file), {}), nullptr, framework);
        // At most 200 steps of 10 ms: a load that never answers ends after 2 s of engine time, and
        // the first text is thrown.
        for (int i = 0; i < 200 && error == "nothing was told"; ++i) machine.advance(10);
        if (!error.empty()) throw UIError(error);
    }
    // The view goes before the factory that built it, and the framework that carried both goes
    // last. Without a call of build() there is no view.
    ~Show() {
        if (view) view->dispose();
        factory->dispose();
        framework->dispose();
    }

    // Replaces the view shown before, so controls and handlers taken from that one must not be
    // used afterwards.
    void build(const std::string& name) {
        if (view) view->dispose();
        view = factory->buildView(name);
        const auto root = view->root();
        framework->addChildAt(root, 0);
        // Positions count in units that the framework multiplies by its scale, so the window's
        // pixels are divided first. At a scale of 1.5 the window is 960 / 1.5 = 640 units wide,
        // and a view of 400 starts at 120.
        const double scale = framework->deviceScale();
        root->setX((WIDTH / scale - root->width()) / 2);
        root->setY((HEIGHT / scale - root->height()) / 2);
        machine.advance(100);
    }

    template <class T>
    Ref<T> component(const std::string& id) const {
        // Needs a built view, as the pointer is null before the first build().
        return view->componentsMap()->itemFor<T>(id);
    }

    // Members are made in this order and destroyed in reverse: the machine must come first,
    // because the stage is made from its window.
    TestEngine machine;
    const Ref<Stage> stage = make<Stage>(machine.window);
    const Ref<UIStage> uiStage = make<EngineStage>();
    const Ref<UIFactory> factory = make<UIFactory>();
    Ref<UIFramework> framework;
    Ref<View> view;
};

/// The share of small squares in which two pictures differ enough to be noticed.
double difference(const Bitmap& first, const Bitmap& second) {
    // A square counts as different when its channels differ by more than 24 on average, that is by
    // a sum above 24 * 3 * 12 * 12 = 10368. The differences keep their sign, so a pixel lighter by
    // 200 and a neighbour darker by 200 cancel out, and letter edges that are drawn a little
    // differently do not count.
    constexpr int SIDE = 12, NOTICED = 24;
    int squares = 0, different = 0;
    // Only whole squares are compared: 960 by 720 pixels give 80 * 60 = 4800. The second picture
    // is read at the first one's coordinates, so it must be at least as large.
    for (int top = 0; top + SIDE <= first.height(); top += SIDE) {
        for (int left = 0; left + SIDE <= first.width(); left += SIDE) {
            int sum = 0;
            for (int y = top; y < top + SIDE; ++y)
                for (int x = left; x < left + SIDE; ++x)
                    for (const int shift : {0, 8, 16})
                        sum += int(first.pixel(x, y) >> shift & 255) - int(second.pixel(x, y) >> shift & 255);
            ++squares;
            if (std::abs(sum) > NOTICED * 3 * SIDE * SIDE) ++different;
        }
    }
    return double(different) / squares;
}

void save(const std::string& name, const Bitmap& picture) {
    std::filesystem::create_directories("pictures");
    const Bytes png = Images::toPng(picture.pixels());
    std::ofstream("pictures/" + name + ".png", std::ios::binary)
        .write(reinterpret_cast<const char*>(png.data()), std::streamsize(png.size()));
}

}  // namespace

TEST(BackEnds, ShowTheSameViews) {
    // Keeps the GPU's pictures beyond the end of their Show, for the second round to compare with.
    // The GPU must therefore stay first in the list below. With 4800 squares, the limit of 0.02
    // lets at most 95 differ.
    std::map<std::string, Ref<Bitmap>> pictures;
    for (const BackEnd backEnd : {GPU, DISPLAY}) {
        Show show(backEnd);
        for (const char* name : {"panel", "errorText", "textForm"}) {
            show.build(name);
            const auto picture = Engine::instance().capture();
            save("both-" + std::string(name) + (backEnd == GPU ? "-gpu" : "-display"), *picture);
            if (backEnd == GPU)
                pictures[name] = picture;
            else
                EXPECT_LT(difference(*pictures[name], *picture), 0.02) << name << ": see pictures/both-*.png";
        }
    }
}

TEST(BackEnds, PlayersWriteAndFollowLinks) {
    // Typing Gull must replace Petrel, so Tab has to select the text it arrives at. Home and
    // Shift+End then select the same field by hand before Heron is typed. That nothing has been
    // opened is checked right before the tap on the news, so the address can come only from that
    // tap.
    constexpr const char* FORM = R"(
        tap txtCaptain
        type Molly
        expect text txtCaptain = Molly
        key tab
        expect focus = Petrel
        type Gull
        expect text txtShip = Gull
        key tab
        type secret
        expect text txtPassword = secret
        key shift+tab
        key home
        key shift+end
        type Heron
        expect text txtShip = Heron
        shot form.png
        expect opened = none
        tap txtNews
        expect opened = https://harbour.example/rules
    )";
    constexpr const char* ERROR = R"(
        tap txtAddress
        type molly@quay.example
        expect text txtAddress = molly@quay.example
        key enter
        expect entered = 1
    )";
    for (const BackEnd backEnd : {GPU, DISPLAY}) {
        Show show(backEnd);
        int entered = 0;
        // The words belong to one shared instance but capture this round's show and counter by
        // reference, so each round adds its own before it plays a script.
        RehearsalWords& words = RehearsalWords::instance();
        words.add("text", [&](auto id) { return Value(show.component<IHaveText>(id[0])->text()); });
        words.add("entered", [&](auto) { return Value(entered); });
        words.add("opened", [&](auto) {
            const auto& all = show.machine.openedAddresses;
            return Value(all.empty() ? "none" : all.back());
        });
        // Tells the scripts where to tap. The control's place comes in the framework's units, and
        // the window wants pixels, hence the device scale.
        words.addFinder([&](const std::string& id) -> std::optional<Point> {
            const auto control = show.component<IBaseControl>(id);
            // The link stands in the second line of the news.
            const Point place = control->localToGlobal(id == "txtNews" ? Point{200, 80} : Point{60, 25});
            return Point{place.x * show.framework->deviceScale(), place.y * show.framework->deviceScale()};
        });
        const auto play = [&](const char* script) {
            return make<Rehearsal>(backEnd == GPU ? "gpu" : "display", script, show.machine.window, "pictures")->play();
        };
        show.build("textForm");
        EXPECT_EQ(play(FORM), 0);
        show.build("errorText");
        // Added after build(), since the handler belongs to a control of this very view.
        show.component<TextInput>("txtAddress")->onEnter().add(unowned([&] { ++entered; }));
        EXPECT_EQ(play(ERROR), 0);
    }
}

TEST(GpuTextInput, WritesWhereItIsAndTellsOnceAFrame) {
    Show show(GPU);
    show.framework->setDeviceScale(2);
    const auto input = make<GpuTextInput>(dynamic_cast<GpuFramework&>(*show.framework));
    show.framework->addChildAt(input, 0);
    const auto format = make<UITextFormat>("Quicksand", 40);
    input->setTextFormat(format);
    input->setX(100);
    input->setY(50);
    input->setWidth(300);
    show.machine.advance(20);
    // The native field lies on the stage in pixels, so the scale of 2 must show in it: the left
    // edge is at 100 * 2 = 200 and the right one at (100 + 300) * 2 = 800.
    TextField& field = *input->nativeInput()->textField();
    EXPECT_EQ(field.toStage({0, 0}), (Point{200, 100}));
    EXPECT_EQ(field.toStage({field.width(), 0}), (Point{800, 100}));
    // Whatever size the native field writes in, the caller's format must stay as it was.
    EXPECT_EQ(format->size(), 40);

    // The two changes of the first frame are told as one. In the second the text returns to b
    // before the frame ends, so nothing is told.
    EXPECT_EQ(counted(input->onChange(),
                      [&] {
                          input->setText("a");
                          input->setText("b");
                          show.machine.advance(40);
                          input->setText("c");
                          input->setText("b");
                          show.machine.advance(40);
                      }),
              1);

    input->setFocused(true);
    EXPECT_EQ(show.stage->focus(), input->nativeInput()->textField());
    input->setFocused(false);
    EXPECT_EQ(show.stage->focus(), nullptr);
    // A disabled input must refuse the focus even when its native part is asked directly.
    input->setEnabled(false);
    input->nativeInput()->setFocus();
    EXPECT_FALSE(input->focused());

    input->dispose();
    EXPECT_EQ(input->text(), "");
    EXPECT_TRUE(show.stage->children().empty());
}

TEST(GpuTextInput, IsWrittenInTheEnginesOwnLettersToo) {
    Show show(GPU);
    // With a scale of 1 the window's pixels are the input's units, so clicks can use its
    // coordinates.
    show.framework->setDeviceScale(1);
    auto& framework = dynamic_cast<GpuFramework&>(*show.framework);
    framework.setUseDisplayTextInput(false);
    const auto input = make<GpuTextInput>(framework);
    framework.addChildAt(input, 0);
    input->setTextFormat(make<UITextFormat>("Quicksand", 40));
    input->setWidth(300);
    input->setHeight(50);
    int entered = 0;
    input->onEnter().add(unowned([&] { ++entered; }));
    Window& window = *show.machine.window;
    const auto click = [&](double x, double y) { window.press(x, y), window.release(x, y), show.machine.advance(20); };
    // An empty list presses nothing and just lets a frame pass, so that typed text arrives.
    const auto press = [&](std::initializer_list<int> codes) {
        for (const int code : codes) window.keyDown(code), window.keyUp(code);
        show.machine.advance(20);
    };

    // Nothing has the focus yet, so these letters must not turn up in the text later.
    window.type("lost");
    click(100, 25);
    EXPECT_TRUE(input->focused() && show.stage->isWriting());
    window.type("Brüse");
    // Two steps left put the caret before the s, and Backspace takes the whole ü, giving Brse. The
    // i makes it Brise, one step right passes the s, and Delete takes the e: Bris.
    press({keys::LEFT, keys::LEFT, keys::BACKSPACE});
    window.type("i");
    press({keys::RIGHT, keys::DELETE, keys::ENTER});
    EXPECT_EQ(input->text(), "Bris");
    EXPECT_EQ(entered, 1);

    input->setTextColor(0xFF0000);  // other letters, the same writer
    // The e must land behind the s, so focus and caret have to outlast the new colour.
    window.type("e");
    press({});
    EXPECT_EQ(input->text(), "Brise");
    input->setText("");
    window.type("a");
    press({});
    EXPECT_EQ(input->text(), "a");
    click(500, 400);
    window.type("lost");
    press({});
    EXPECT_EQ(input->text(), "a");
    EXPECT_FALSE(input->focused() || show.stage->isWriting());
    input->setEnabled(false);
    click(100, 25);
    EXPECT_FALSE(input->focused());
}

TEST(EnginesButton, KeepsTheHandAndItsClicksBeneathTheStage) {
    Show show(GPU);
    show.framework->setDeviceScale(1);
    const auto button = make<Button>(*show.factory);
    button->setSkin(show.framework->quadFrom(0x203040));
    button->setWidth(200);
    button->setHeight(100);
    int clicks = 0;
    button->onTriggered().add(unowned([&] { ++clicks; }));
    show.framework->addChildAt(button, 0);
    const auto label = make<RichLabel>(*show.factory);
    label->setTextFormat(make<UITextFormat>("Quicksand", 20));
    label->setText("A gull");
    show.framework->addChildAt(label, 1);
    show.machine.advance(20);

    Window& window = *show.machine.window;
    // The pointer goes into the button, out of it and back, and last onto the label's text, which
    // lies above the button and must take neither the hand nor the click from it.
    for (const auto& [x, y] : {Point{150, 80}, {151, 80}, {300, 80}, {150, 80}, {10, 10}}) {
        window.move(x, y);
        show.machine.advance(0);
        EXPECT_EQ(window.cursor(), x < 200 ? Cursor::HAND : Cursor::ARROW) << x << ", " << y;
    }
    window.press(10, 10), window.release(10, 10);
    show.machine.advance(0);
    EXPECT_EQ(clicks, 1) << "through the floating text";
    label->dispose();
    button->dispose();
    // The pointer has not moved and no frame has passed: disposing the button must itself give the
    // arrow back.
    EXPECT_EQ(window.cursor(), Cursor::ARROW);
}

TEST(RichLabel, FloatsOverTheEnginesPicture) {
    Show show(GPU);
    show.framework->setDeviceScale(1.5);
    const auto label = make<RichLabel>(*show.factory);
    show.framework->addChildAt(label, 0);
    label->setTextFormat(make<UITextFormat>("Quicksand", 20));
    label->setHtmlText("A <b>bold</b> gull");
    label->setX(50);
    label->setY(80);
    show.machine.advance(20);
    // The native field is placed in pixels: 50 * 1.5 = 75 and 80 * 1.5 = 120.
    EXPECT_EQ(label->label()->textField()->toStage({0, 0}), (Point{75, 120}));
    EXPECT_NEAR(label->width(), label->textWidth() + 4, 0.001);
    EXPECT_NEAR(label->height(), label->textHeight() + 4, 0.001);

    // A reference, so the checks below read what the field holds at that moment.
    const std::string& shown = label->label()->textField()->text();
    label->setText("");
    EXPECT_EQ(shown, "") << "what was set last shows, and be it nothing";
    label->setText("A gull");
    label->setHtmlText("");
    EXPECT_EQ(shown, "");
    label->setHtmlText("A <b>bold</b> gull");
    label->animationData()->setColor(0xFF0000);
    EXPECT_EQ(label->label()->textColor(), 0xFF0000);

    // The height of a single line, as a measure for whether the narrow label has wrapped.
    const double line = label->textHeight();
    label->setWordWrap(true);
    label->setWidth(60);
    EXPECT_GT(label->height(), 2 * line);
    label->dispose();
    EXPECT_TRUE(show.stage->children().empty());
}
