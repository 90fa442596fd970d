/*
 * Checks the way from an archive to a package on the ordinary display back-end: how entries are
 * filed, how a style sheet is chosen, how atlases are cut, and which limits and failures are
 * reported. Most tests load through the Views helper and look at the factory's package; the atlas
 * test drives a loader directly with a framework that keeps the cut bitmaps. Results are told when
 * the machine advances, not during the call that starts the loading.
 */
#include "platform/Codecs.h"
#include "ui/display/DisplayPackageLoader.h"
#include "ui/views/Views.h"

using namespace brinvale;
using headless::archive;
using headless::png;
using headless::Views;

namespace {

/// Keeps the pictures that textures are made of.
class Gallery : public headless::Framework {
public:
    using Framework::Framework;
    Ref<UITexture> textureFrom(const Ref<Object>& data) override {
        // Recorded before the texture is made, in the order of the calls, so pictures.at(0) is the
        // first region cut.
        pictures.push_back(std::dynamic_pointer_cast<Bitmap>(data));
        return Framework::textureFrom(data);
    }
    Ref<UIPackageLoader> newPackageLoader() override { return make<DisplayPackageLoader>(*this); }
    std::vector<Ref<Bitmap>> pictures;
};

}  // namespace

TEST(Package, ThePropertyMapKeepsItsForm) {
    ClassPropertyMap map;
    // A class name is followed by pairs of lines, property and type, and an empty line parts the
    // classes. B has no properties.
    const std::string text = "A\ntext\nString\nx\nFloat\n\nB";
    map.parse(text);
    EXPECT_EQ(map.serialize(), text);
    // Parsing again replaces the whole entry of a class it names, so text and x go, while B, which
    // isn't named, stays.
    map.parse("A\ny\nInt");
    EXPECT_EQ(map.serialize(), "A\ny\nInt\n\nB");
}

TEST(Package, FilesEveryEntryByItsPath) {
    Views views;
    // Folder, file name and extension are recognised in either case. Numbers may have spaces
    // around them, but x is no number and gives NaN.
    ASSERT_EQ(views.load({{"model/menu/main.txt", "View\n  Label\n"},
                          {"model/intro.TXT", "View\n"},
                          {"METADATA/Config.XML", "<config><height> 1080 </height><width>x</width></config>"},
                          {"animation/spine/heroes/knight.json", "{}"},
                          {"texture/icons/star.png", png(4, 4)},
                          {"sound/bell.ogg", "ding"}}),
              "");
    const UIPackage& package = *views.factory->uiPackage();
    EXPECT_EQ(package.models(), (std::vector<std::string>{"menu/main", "intro"}));
    EXPECT_EQ(package.config()->height(), 1080);
    EXPECT_TRUE(std::isnan(package.config()->width()));
    EXPECT_EQ(package.config()->minWidth(), 1);
    // A skeleton is found by its bare file name, without heroes, whereas a texture keeps its
    // folder.
    EXPECT_TRUE(package.getSpineAnimation("knight"));
    EXPECT_TRUE(package.getTexture("icons/star"));
    EXPECT_TRUE(package.hasBytes("sound/bell.ogg"));
}

TEST(Package, TheSheetThatFitsBestGivesTheStyle) {
    // Each id adds two lines, so the line in place() tells which sheet a style came from and which
    // entry it is.
    const auto sheet = [](const std::string& condition, const std::string& ids) {
        std::string text = "styles\n" + condition;
        for (const char id : ids) text += std::string("  style\n   id ") + id + "\n";
        return text;
    };
    Views views;
    views.factory->setVariable("loca", "DE");
    ASSERT_EQ(views.load({{"style/c.txt", sheet(" loca EN\n", "123")},
                          {"style/b.txt", sheet("", "12")},
                          {"style/a.txt", sheet(" loca DE,AT\n", "1")}}),
              "");
    const UIPackage& package = *views.factory->uiPackage();
    // With loca DE the sheet whose condition fits wins for 1, and the one without a condition
    // gives 2. Style 3 exists just in the sheet for EN, which is used although its condition
    // fails.
    EXPECT_EQ(package.getStyle("1")->place(), "style/a.txt:3");
    EXPECT_EQ(package.getStyle("2")->place(), "style/b.txt:4");
    EXPECT_EQ(package.getStyle("3")->place(), "style/c.txt:7");
    views.factory->setVariable("loca", "EN");
    // The choice is made at each lookup: a changed variable takes effect without loading again.
    EXPECT_EQ(package.getStyle("1")->place(), "style/c.txt:3");
}

TEST(Package, AnAtlasIsCutAndLyingRegionsAreLeftOut) {
    headless::Screen screen;
    const auto framework = make<Gallery>(screen.stage);
    const auto loader = framework->newPackageLoader();
    const std::string atlas =
        "<atlas>"
        "<SubTexture name='framed' x='2' y='2' width='3' height='3' frameX='-2' frameY='-1' frameWidth='10.7' "
        "frameHeight='5.2'/>"
        "<SubTexture name='clipped' x='6' y='0' width='100' height='4'/>"
        "<SubTexture name='outside' x='9' y='0' width='1' height='1'/>"
        "<SubTexture name='negative' x='-1' y='0' width='2' height='2'/>"
        "<SubTexture name='huge' x='0' y='0' width='2' height='2' frameWidth='1e9' frameHeight='1e9'/>"
        "<SubTexture name='nonsense' x='a' y='b'/></atlas>";
    bool isLoaded = false;
    // The sheet no.xml has no picture beside it and must not make the load fail.
    loader->load(
        archive({{"texture/ui.png", png(8, 8, 0xFF336699)}, {"texture/ui.xml", atlas}, {"texture/no.xml", ""}}),
        nullptr, unowned([&] { isLoaded = true; }), nullptr);
    EXPECT_FALSE(isLoaded);
    screen.machine.advance(0);
    ASSERT_TRUE(isLoaded);

    // The picture is 8 by 8. Regions that start outside it, have a frame of absurd size or lack
    // numbers are dropped, and the others still come through.
    EXPECT_EQ(loader->loadedPackage()->textures(), (std::vector<std::string>{"framed", "clipped"}));
    const Bitmap& framed = *framework->pictures.at(0);
    // The frame of 10.7 by 5.2 is cut down to 10 by 5. Its offset of -2 and -1 puts the 3 by 3
    // region at (2, 1), so column 2 has colour while columns 1 and 5 are transparent.
    EXPECT_EQ(std::pair(framed.width(), framed.height()), std::pair(10, 5));
    EXPECT_EQ(framed.pixel(1, 1), 0u);
    EXPECT_EQ(framed.pixel(2, 1), 0xFF336699u);
    EXPECT_EQ(framed.pixel(5, 1), 0u);
    // Starting at x 6, a width of 100 is clipped to the 2 columns that are left.
    EXPECT_EQ(framework->pictures.at(1)->width(), 2);
    framework->dispose();
}

TEST(Package, ItsPicturesHaveALimitTogether) {
    std::string vast = png(2, 2);
    // PNG stores its numbers with the highest byte first.
    const auto write = [&](std::size_t at, std::uint32_t number) {
        for (int i = 0; i < 4; ++i) vast[at + i] = static_cast<char>(number >> (24 - 8 * i));
    };
    // Width and height in the PNG header. The checksum at 29 covers the 17 bytes from 12 on, chunk
    // type and header data, and must be renewed or the picture would count as damaged.
    write(16, 8000), write(20, 8000);
    write(29, crc32(toBytes(vast.substr(12, 17))));
    Views views;
    // Each picture claims 8000 * 8000 * 4 = 256,000,000 bytes. Two stay below 512 MiB, which is
    // 536,870,912, and the third goes over, so the message names c.png.
    EXPECT_EQ(views.load({{"texture/a.png", vast}, {"texture/b.png", vast}, {"texture/c.png", vast}}),
              "Failed to read ZIP: With texture/c.png it unpacks to more than 512 MiB");
}

TEST(Package, AFailureIsToldOnceAndLeavesWhatWasThere) {
    Views views;
    ASSERT_EQ(views.load({{"model/it.txt", "View\n  Label\n"}, {"texture/a.png", png(2, 2)}}), "");
    const Ref<UIPackage> package = views.factory->uiPackage();

    // Just the fixed start of the message, 20 characters, is compared here, and 27 in the texture
    // cases below.
    EXPECT_EQ(views.loadBytes(toBytes("not a zip")).substr(0, 20), "Failed to read ZIP: ");
    EXPECT_EQ(views.load({{"style/x.txt", "styles\n     id x\n"}}),
              "Failed to read ZIP: style/x.txt:2: a property stands deeper than any node above it");
    headless::Files pictures{{"texture/readme.txt", "hello"}};
    for (int i = 0; i < 12; ++i) pictures.emplace_back("texture/" + std::to_string(i) + ".png", png(2, 2));
    // Cut off after 60 bytes, so one picture fails among twelve good ones.
    pictures.emplace_back("texture/cut.png", png(64, 64).substr(0, 60));
    EXPECT_EQ(views.load(pictures).substr(0, 27), "UI Texture loading failed: ");
    EXPECT_EQ(views.load({{"texture/a.png", png(2, 2)}, {"texture/a.xml", "<atlas"}}).substr(0, 27),
              "UI Texture loading failed: ");

    // After four failed loads the first package is still in place and views can be built from it.
    EXPECT_EQ(views.factory->uiPackage(), package);
    EXPECT_FALSE(package->isDisposed());
    EXPECT_TRUE(views.factory->buildView("it"));

    // A factory that has gone hears nothing.
    const auto gone = make<UIFactory>();
    gone->initHandlers(unowned([](UIFactory&) { FAIL(); }), unowned([](const UIError&) { FAIL(); }));
    gone->initialize(archive({{"texture/a.png", png(2, 2)}}), nullptr, make<headless::Framework>(views.screen.stage));
    // Disposed between the start of the loading and the advance that would tell its result, so
    // neither handler may run.
    gone->dispose();
    views.screen.machine.advance(0);
}
