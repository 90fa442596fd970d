/*
 * Plays scripts against a small scene drawn in code and checks the returned code, the printed
 * lines and the files left behind. Harbour sets up an offscreen window, a stage and the engine,
 * then makes the font and the ship, on which the scene depends, and finally registers the words by
 * which a script can ask about that scene. Its rehearse method runs one script and appends what is
 * printed to a string that the tests compare. Scripts played in the same Harbour share its scene,
 * so a tap in one is still felt in the next. The destructor resets the process-wide state between
 * tests.
 */
#include "engine/Rehearsal.h"

#include <cairo.h>

#include <fstream>

#include "base/ProcessState.h"
#include "doubles/TestPlatform.h"
#include "engine/Camera.h"
#include "engine/Engine.h"
#include "engine/FontSkin.h"
#include "engine/GuiComponent.h"
#include "engine/display/Raster.h"
#include "engine/display/Stage.h"
#include "engine/display/TextField.h"
#include "engine/display/TextLayout.h"

using namespace brinvale;

namespace {

// Relative to the working directory. The rehearsals save their shots and step files here, and the
// tests look for them in the same place.
const std::filesystem::path PICTURES = "pictures";

// Fills a closed shape. With no current point the first cairo_line_to acts as a move, and
// cairo_fill closes the path and clears it, so the next call starts a new shape.
void polygon(cairo_t* cairo, std::initializer_list<Point> points, int color) {
    for (const Point& p : points) cairo_line_to(cairo, p.x, p.y);
    const Tint tint = Tint::of(color);
    cairo_set_source_rgb(cairo, tint.red, tint.green, tint.blue);
    cairo_fill(cairo);
}

/// A small harbour: a ship in colour, in grey and behind a mask, a button, a letter and a place to sign.
struct Harbour {
    // The order matters: text() needs the font and buildScene the ship, while the words registered
    // in buildTexts refer to elements that buildScene makes.
    Harbour() {
        std::filesystem::create_directories(PICTURES);
        stage = make<Stage>(window);
        Engine::instance().initialize(window);
        Engine::instance().setBackground(0x1E7FA8);
        makeFont();
        makeShip();

        const auto node = make<Node>();
        // The same group number goes to the camera below, which ties the two together. They have
        // to be changed as a pair.
        node->setCameraGroup(8);
        const auto gui = node->setComponent(make<GuiComponent>());
        const auto camera = make<Node>();
        camera->setComponent(make<Camera>())->setGroup(8);
        Engine::instance().root()->addChild(camera);
        Engine::instance().root()->addChild(node);
        std::static_pointer_cast<Camera>(camera->component())->setViewport(800, 500);
        buildScene(*gui->root());
        buildTexts();
    }
    // A destructor's body runs before the members are destroyed, so the reset happens while the
    // window, the stage and the timers still exist.
    ~Harbour() { ProcessState::reset(); }

    // Cairo keeps colours already multiplied by their alpha. The flag tells the texture so,
    // otherwise the soft edges of the shapes would be multiplied twice.
    static Ref<Texture> texture(const std::string& id, Raster& raster) {
        const Picture picture = raster.picture();
        return Engine::instance().textures().create(id, picture.bitmap, {.isPremultiplied = true});
    }

    // Later shapes cover earlier ones. The pale strip comes last because it lies over the top six
    // rows of the hull, from 110 to 116.
    void makeShip() {
        Raster raster(160, 160);
        cairo_t* cairo = cairo_create(raster.surface());
        polygon(cairo, {{74, 12}, {80, 12}, {80, 112}, {74, 112}}, 0xB4773F);
        polygon(cairo, {{84, 20}, {138, 100}, {84, 100}}, 0xFFFAF0);
        polygon(cairo, {{70, 34}, {70, 100}, {28, 100}}, 0xF6E8CF);
        polygon(cairo, {{14, 110}, {148, 110}, {122, 144}, {38, 144}}, 0xD9603B);
        polygon(cairo, {{14, 110}, {148, 110}, {144, 116}, {19, 116}}, 0xFFF6E3);
        cairo_destroy(cairo);
        ship = make<TextureSkin>(texture("ship", raster));
    }

    /// A bitmap font with the letters that the scene needs.
    void makeFont() {
        const std::string letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz!?. ";
        Raster raster(1024, 160);
        std::string xml = "<font><info face='Harbour' size='32'/><common lineHeight='40' base='32'/><chars>";
        int x = 0, y = 0;
        for (const char letter : letters) {
            FormattedText text;
            text.append(std::string(1, letter), {.font = "Quicksand Bold", .size = 32, .color = 0xFFFFFF});
            const TextLayout layout(text, {}, {});
            // Two spare pixels on each side keep soft edges out of the neighbouring cell. A letter
            // 17.3 wide gets a cell of 18 + 4 = 22.
            const int width = static_cast<int>(std::ceil(layout.width())) + 4;
            // A cell that would cross the right edge starts a new row. Rows are 48 apart and cells
            // 44 high, so the raster of 160 has room for three rows, at 0, 48 and 96. More letters
            // or a larger size may need a higher raster.
            if (x + width > raster.width()) x = 0, y += 48;
            layout.draw(raster, {x + 2.0, y + 0.0}, 1);
            // Writes one attribute as a whole number. A letter passed as the value becomes its
            // character code, so 'A' gives id='65'.
            const auto field = [](const char* name, double value) {
                return std::string(" ") + name + "='" + std::to_string(static_cast<int>(value)) + "'";
            };
            // The offset of -2 takes back the two pixels by which the letter was moved into its
            // cell. The advance comes from the bare width without the padding: 17.3 gives 17, not
            // 22.
            xml += "<char" + field("id", letter) + field("x", x) + field("y", y) + field("width", width) +
                   field("height", 44) + field("xoffset", -2) + field("yoffset", 0) +
                   field("xadvance", std::round(layout.width())) + "/>";
            x += width;
        }
        font = make<BitmapFont>("Harbour", texture("font", raster), xml + "</chars></font>");
    }

    // The position counts from the parent, and the skin isn't copied here: the same ship is handed
    // to several elements.
    Ref<GuiElement> element(GuiElement& parent, Rect area, const Ref<Skin>& skin) {
        auto element = make<GuiElement>();
        element->setAnchorX(area.x);
        element->setAnchorY(area.y);
        element->setPreferredWidth(area.width);
        element->setPreferredHeight(area.height);
        element->setSkin(skin);
        parent.addChild(element);
        return element;
    }

    // Each call makes a new skin around the shared font, so changing the words of one element
    // later leaves the other texts alone.
    Ref<FontSkin> text(const std::string& words, double scale) {
        auto skin = make<FontSkin>(font);
        skin->text().setText(words);
        skin->text().setFontScale(scale);
        return skin;
    }

    // Paints a rounded square in the edge colour and a smaller one over it, which leaves a border
    // three pixels wide.
    Ref<TextureSkin> panel(const std::string& id, int color, int edge) {
        Raster raster(48, 48);
        cairo_t* cairo = cairo_create(raster.surface());
        for (const auto& [inset, fill] : {std::pair{0.0, edge}, std::pair{3.0, color}}) {
            const Tint tint = Tint::of(fill);
            // Both squares use the same corner centres, at 16 and 32. Radius 16 reaches from 0 to
            // 48 and radius 13 from 3 to 45.
            const double radius = 16 - inset;
            // The corners go from bottom right by bottom left and top left to top right, a quarter
            // turn each. Cairo joins the arcs with straight lines, so this order makes the sides.
            for (int corner = 0; corner < 4; ++corner)
                cairo_arc(cairo, corner == 0 || corner == 3 ? 32 : 16, corner < 2 ? 32 : 16, radius, corner * M_PI / 2,
                          (corner + 1) * M_PI / 2);
            cairo_set_source_rgb(cairo, tint.red, tint.green, tint.blue);
            cairo_fill(cairo);
        }
        cairo_destroy(cairo);
        auto skin = make<TextureSkin>(texture(id, raster));
        // The cuts lie at the centres of the arcs. The round corners stay in the outer slices, and
        // a larger element stretches the straight middle.
        skin->setSlicesX(16, 32);
        skin->setSlicesY(16, 32);
        return skin;
    }

    void buildScene(GuiElement& root) {
        element(root, {40, 24, 0, 0}, text("Brinvale Harbour", 1.2));
        element(root, {40, 90, 160, 160}, ship);

        const auto grey = make<ColorMatrixFilter>();
        // The weights add up to 1, so white stays white. Used for all three colours they give
        // grey: the hull's 217, 96 and 59 become 65.1 + 56.6 + 6.5, about 128. The last row keeps
        // alpha as it is.
        const double r = 0.3, g = 0.59, b = 0.11;
        grey->setValues({r, g, b, 0, 0, r, g, b, 0, 0, r, g, b, 0, 0, 0, 0, 0, 1, 0});
        element(root, {230, 90, 160, 160}, ship)->setSkin(ship)->setFilter(grey);

        const auto porthole = element(root, {430, 100, 120, 120}, panel("porthole", 0x8CB85C, 0xC9973E));
        porthole->setMasked(true);
        // The ship reaches from -20 to 140 across and from -14 to 146 down in a porthole of 120 by
        // 120, so it sticks out on all sides and the mask has something to cut.
        atSea = element(*porthole, {-20, -14, 160, 160}, ship);

        button = element(root, {590, 100, 180, 88}, panel("button", 0xF2603C, 0xFFF6E3));
        const auto icon = element(*button, {6, 14, 60, 60}, ship);
        const auto label = element(*button, {72, 24, 0, 0}, text("Sail", 1));
        says = element(root, {590, 200, 0, 0}, text("Where to?", 0.7));
        // The icon and the label lie on the button. Without the mouse they can't become the
        // pointer's target in its place.
        for (const auto& decoration : {icon, label}) decoration->setMouseEnabled(false);
        button->onOver().add(unowned([this] { stage->setHandCursor(true); }));
        button->onOut().add(unowned([this] { stage->setHandCursor(false); }));
        // The text changes at once but the ship moves 2500 later on the platform's timers, so a
        // script can check the first right after a tap and has to wait for the second.
        button->onClick().add(unowned([this] {
            std::static_pointer_cast<FontSkin>(says->skin())->text().setText("Setting sail!");
            machine.timers().after(2500, unowned([this] { atSea->setAnchorX(40), isAtSea = true; }));
        }));
    }

    void buildTexts() {
        const auto letter = make<TextField>();
        letter->setX(40);
        letter->setY(290);
        letter->setWidth(440);
        letter->setHeight(170);
        letter->setBackground(0xFFF6E3);
        letter->setWordWrap(true);
        letter->setSelectable(false);
        letter->setDefaultFormat({.font = "Quicksand", .size = 20, .color = 0x47474B});
        // One text covers sizes, colours, bold, italic, underline, line breaks, an entity and a
        // link. The address of the link is what the word "visited" gives once it has been opened.
        letter->setHtmlText(
            "<font size='24' color='#17324D'><b>Dear captain,</b></font><br>the <i>Heron</i> lies at the quay with "
            "<font color='#F2603C'><b>12 sailors</b></font> &amp; a full hold.<br>"
            "<a href='https://brinvale.example/harbour'><font color='#182C98'><u>Visit the harbour</u></font></a>");
        stage->addChild(letter);

        const auto sign = make<TextField>();
        sign->setX(520);
        sign->setY(400);
        sign->setWidth(240);
        sign->setHeight(36);
        sign->setBackground(0xFFFFFF);
        // This field is the one a script can write into, as the letter above is neither editable
        // nor selectable.
        sign->setEditable(true);
        sign->setDefaultFormat({.font = "Quicksand Bold", .size = 24, .color = 0x17324D});
        stage->addChild(sign);

        auto& words = RehearsalWords::instance();
        // The skin is looked up at each question, so the answer follows the text that a click puts
        // there.
        words.add("says",
                  [this](auto) { return Value(std::static_pointer_cast<FontSkin>(says->skin())->text().text()); });
        words.add("at", [this](auto) { return Value(isAtSea); });
        // An empty value until an address has been opened, then the latest one.
        words.add("visited", [this](auto) {
            return machine.openedAddresses.empty() ? Value() : Value(machine.openedAddresses.back());
        });
        // Turns a name in a script into the point to tap, the middle of the button: an area at
        // 590, 100 of 180 by 88 gives 680, 144. For other names it returns nothing, and the tap
        // fails with "nothing of that name".
        words.addFinder([this](const std::string& id) -> std::optional<Point> {
            if (id != "btnSail") return std::nullopt;
            const Rect area = button->worldArea();
            return Point{area.x + area.width / 2, area.y + area.height / 2};
        });
    }

    // Returns 0 for a run that went well and 1 for one that failed, as the tests expect. Lines are
    // added to what earlier runs printed, so a test that compares exact text has to clear it or
    // count them in.
    int rehearse(const std::string& name, const std::string& script) {
        const auto rehearsal = make<Rehearsal>(name, script, window, PICTURES);
        rehearsal->setPrinter([this](const std::string& line) { printed += line + "\n"; });
        return rehearsal->play();
    }

    // Members are made in this order and destroyed in reverse, so the platform is there before the
    // window and outlasts it.
    TestPlatform machine;
    Ref<Window> window = make<Window>(Window::Options{.width = 800, .height = 500, .offscreen = true});
    Ref<Stage> stage;
    Ref<TextureSkin> ship;
    Ref<BitmapFont> font;
    Ref<GuiElement> button, says, atSea;
    bool isAtSea = false;
    std::string printed;
};

// Reads in binary, so that pictures come back byte for byte. A file that can't be opened gives an
// empty string.
std::string file(const std::filesystem::path& path) {
    std::ifstream in(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(in), {}};
}

}  // namespace

TEST(Rehearsal, AHarbourIsDrawnTappedAndWrittenTo) {
    const std::string script = file(TEST_DATA "/harbour.txt");
    std::string before;
    // The scene is made anew inside the loop, and its destructor resets the state before the
    // second run. The first run has nothing to compare with, so it just sets the standard for the
    // second.
    for (int run = 0; run < 2; ++run) {
        Harbour harbour;
        EXPECT_EQ(harbour.rehearse("harbour.txt", script), 0) << harbour.printed;
        const std::string result = harbour.printed + file(PICTURES / "harbour-evening.png");
        EXPECT_TRUE(run == 0 || result == before) << "two runs are the same to the last byte";
        before = result;
    }
}

TEST(Rehearsal, TheFirstLineThatFailsEndsTheRun) {
    struct {
        const char *script, *printed;
    } cases[] = {
        {"print says\n\n expect says = Ahoi\nprint says",
         "says: Where to?\ntest.txt:3: expect says = Ahoi\n  found Where to?\n  see test-3.png\n"},
        {"until at 2", "test.txt:1: until at 2\n  found false after 2 seconds\n  see test-1.png\n"},
        {"tap btnStay", "test.txt:1: tap btnStay\n  found nothing of that name\n  see test-1.png\n"},
        {"expect wind > 3",
         "test.txt:1: expect wind > 3\n  nobody knows \"wind\", only: time, size, pixel, drawcalls, cursor, focus, "
         "says, at, "
         "visited\n  see test-1.png\n"},
        {"expect size = 800 x 500\nresize 640 480\nexpect not size = 640 x 480",
         "test.txt:3: expect not size = 640 x 480\n  found 640 x 480\n  see test-3.png\n"},
    };
    Harbour harbour;
    for (auto& c : cases) {
        // All cases share one scene, and its output would pile up otherwise.
        harbour.printed.clear();
        EXPECT_EQ(harbour.rehearse("test.txt", c.script), 1);
        EXPECT_EQ(harbour.printed, c.printed);
    }
    EXPECT_TRUE(std::filesystem::exists(PICTURES / "test-3.png"));
}

TEST(Rehearsal, AComplaintIsBorneOnlyWhileItIsAllowed) {
    Harbour harbour;
    // The action returns true whatever it complains about, so a failing run comes from the
    // complaint and not from the command.
    RehearsalWords::instance().addAction("creak", [](const std::string& what, int) {
        return RehearsalWords::instance().complain("the " + what + " creaks"), true;
    });
    // The complaint reads "the mast creaks" and is allowed through its word "mast". Forbidding it
    // afterwards doesn't bring back what was already borne. In the next script the hull isn't
    // covered by "mast", and in the last one the permission has ended before the creak.
    EXPECT_EQ(harbour.rehearse("test.txt", "allow mast\ncreak mast\nforbid mast\nwait 0.1"), 0) << harbour.printed;
    EXPECT_EQ(harbour.rehearse("test.txt", "allow mast\ncreak hull"), 1);
    EXPECT_EQ(harbour.rehearse("test.txt", "allow mast\nforbid mast\ncreak mast"), 1);
}

TEST(Rehearsal, APictureMustMatchTheOneBesideTheScript) {
    // A picture left by an earlier run would make the first match compare instead of save.
    // Removing a file that isn't there is no error.
    std::filesystem::remove(PICTURES / "quay.png");
    Harbour harbour;
    // The script's text is passed in directly, so this path serves to tell where its pictures lie.
    const std::string script = (PICTURES / "quay.txt").string();
    // The first match fails but leaves its picture, which the second then finds. The tap in the
    // third changes "Where to?" to "Setting sail!", which is enough to differ.
    EXPECT_EQ(harbour.rehearse(script, "match quay.png"), 1) << "there is none yet";
    EXPECT_EQ(harbour.rehearse(script, "match quay.png"), 0) << "the one that was saved" << harbour.printed;
    EXPECT_EQ(harbour.rehearse(script, "tap btnSail\nmatch quay.png"), 1) << "another text";
}

TEST(Rehearsal, AFlawInAPictureFailsTheRunWithoutEndingIt) {
    Harbour harbour;
    // The critic gets the name of a picture and returns its flaws. An empty list means there is
    // nothing to complain about.
    RehearsalWords::instance().setCritic([](const std::string& picture) {
        return picture == "flawed.png" ? std::vector<std::string>{"it is cut"} : std::vector<std::string>{};
    });
    EXPECT_EQ(harbour.rehearse("test.txt", "shot fine.png"), 0);
    EXPECT_EQ(harbour.rehearse("test.txt", "shot flawed.png\nprint says"), 1);
    // The text wasn't cleared between the runs, so this also shows that the fine picture printed
    // nothing. The line after the flawed shot was still played.
    EXPECT_EQ(harbour.printed, "test.txt:1: shot flawed.png\n  it is cut\nsays: Where to?\n");
}

TEST(Rehearsal, MadeUpLinesThatFailLeaveTheirWayBehind) {
    Harbour harbour;
    // The author is asked again with a growing count: first it gives a comment and a tap, then the
    // rest of its own line, here "expect time < 0", and then an empty text, which ends it.
    RehearsalWords::instance().addAuthor("stroll", [](const std::string& last, int times) -> std::string {
        return times == 0 ? "# the button\ntap btnSail\n" : times == 1 ? last + "\n" : "";
    });
    const auto trail = PICTURES / "test-steps.txt";
    EXPECT_EQ(harbour.rehearse("test.txt", "# --size 800x500\nwait 1\nstroll expect time < 0\nwait 2"), 1);
    EXPECT_TRUE(harbour.printed.starts_with("test.txt:3: expect time < 0\n")) << harbour.printed;
    std::ifstream file(trail);
    // The trail is a script that can be played without the author: the lines before it, then the
    // made up ones as far as the failing one. "wait 2" was not reached and is missing.
    EXPECT_EQ(std::string(std::istreambuf_iterator<char>(file), {}),
              "# --size 800x500\nwait 1\n# the button\ntap btnSail\nexpect time < 0\n");

    // A run that succeeds also takes away the trail of the failed one before it.
    EXPECT_EQ(harbour.rehearse("test.txt", "stroll expect time > 0"), 0);
    EXPECT_FALSE(std::filesystem::exists(trail));
}

TEST(Rehearsal, AScriptThatCantBeReadNamesTheLine) {
    struct {
        const char *script, *error;
    } cases[] = {
        {"# fine\n\njump 3", "x:3: there is no command \"jump\""},
        {"wait", "x:1: it reads wait SECONDS"},
        {"wait soon", "x:1: \"soon\" isn't a number: wait SECONDS"},
        {"tap 1 b", "x:1: \"b\" isn't a number: tap X Y, or ID"},
        {"release 1", "x:1: it reads release [X Y]"},
        {"key ctrl+anchor", "x:1: there is no key \"ctrl+anchor\""},
        {"expect text = \"open", "x:1: a quote isn't closed"},
    };
    for (auto& c : cases) {
        try {
            make<Rehearsal>("x", c.script, nullptr);
            // Reached if the script was accepted, which would otherwise pass unnoticed.
            ADD_FAILURE() << c.script;
        } catch (const Error& error) {
            EXPECT_EQ(error.message(), c.error);
        }
    }
}
