/*
 * Loads a package through the GPU loader and checks what it hands to its target, and when. One
 * test double serves as both framework and target and writes each hand-over into a list of texts,
 * while its textures wrap those of the engine. The test holds the loader back by making the
 * framework inactive, then lets it finish and compares the list and one region of the atlas.
 */
#include "ui/gpu/GpuPackageLoader.h"

#include "base/Numbers.h"
#include "engine/TestEngine.h"
#include "ui/views/Views.h"

using namespace brinvale;
using headless::archive;
using headless::png;

namespace {

/// Shows an engine texture, as the GPU back-end does.
class Wrapped : public headless::Texture {
public:
    // The base class gets an empty name and no size, because the tests look at the engine texture
    // behind source().
    explicit Wrapped(Ref<Object> native) : Texture("", 0, 0), _native(std::move(native)) {}
    Ref<Object> source() const override { return _native; }

private:
    Ref<Object> _native;
};

/// Writes down what it gets from a package.
class Gpu : public headless::Framework, public GpuPackageTarget {
public:
    using Framework::Framework;
    Ref<UIPackageLoader> newPackageLoader() override { return make<GpuPackageLoader>(*this, *this); }
    Ref<UITexture> textureFrom(const Ref<Object>& data) override {
        // A bitmap first has to become an engine texture, and the current count goes into its name
        // to tell it from earlier ones. Other data is taken to be an engine texture already and is
        // just wrapped.
        if (const auto bitmap = std::dynamic_pointer_cast<Bitmap>(data))
            return make<Wrapped>(textures().create("whole " + toText(int(textures().count())), bitmap));
        return make<Wrapped>(data);
    }

    TextureManager& textures() override { return Engine::instance().textures(); }
    TextureFilter defaultFilteringType() const override { return TextureFilter::LINEAR; }
    void addBitmapFont(const std::string& name, const Ref<brinvale::Texture>&, std::string_view font, int x,
                       int y) override {
        heard.push_back(name + " " + std::string(font) + " " + toText(x) + "," + toText(y));
    }
    void registerAtlas(const Ref<brinvale::Texture>&, const Ref<Bitmap>&) override { heard.push_back("atlas"); }
    void setSingleWhitePixel(const Ref<brinvale::Texture>&) override { heard.push_back("pixel"); }
    void setOrderedTextures(const std::map<int, Ref<brinvale::Texture>>& atlases) override {
        for (const auto& [number, atlas] : atlases) heard.push_back(toText(number));
    }
    bool disposeLoadedBitmaps() const override { return true; }
    // Makes the loader wait for an active framework; without it the first check for isLoaded would
    // have nothing to show.
    bool mustBeActive() const override { return true; }

    std::vector<std::string> heard;
};

}  // namespace

TEST(GpuPackage, HandsOverFontsAndAtlasesOnceTheGameIsInFront) {
    TestEngine machine;
    const auto gpu = make<Gpu>(make<headless::Stage>(320, 240));
    // Has to happen before load, so that loading begins while the game is in the background.
    gpu->setActive(false);
    const auto loader = gpu->newPackageLoader();
    bool isLoaded = false;
    loader->load(archive({{"texture/03_ui.png", png(32, 32)},
                          {"texture/03_ui.xml",
                           "<a><SubTexture name='big-2' x='10' y='4' width='8' height='8' frameX='-2' frameY='-3' "
                           "frameWidth='12' frameHeight='14'/>"
                           "<SubTexture name='single-white-pixel' x='0' y='0' width='1' height='1'/></a>"},
                          {"texture/small.png", png(4, 4)},
                          {"font/big-2.fnt", "BIG"},
                          {"font/small.fnt", "SMALL"},
                          {"font/lost.fnt", "LOST"}}),
                 nullptr, unowned([&] { isLoaded = true; }), nullptr);
    machine.advance(2500);
    EXPECT_FALSE(isLoaded);
    gpu->setActive(true);
    machine.advance(1000);
    EXPECT_TRUE(isLoaded);

    // The order of the hand-overs isn't part of the check, so the list is sorted first.
    std::sort(gpu->heard.begin(), gpu->heard.end());
    // The 3 comes from the name 03_ui. The font big-2 starts at its region's corner moved by the
    // frame, 10 - 2 and 4 - 3, which gives 8,1. The font small has a picture of its own and starts
    // at 0,0, and lost has no picture, so nothing is heard of it.
    EXPECT_EQ(gpu->heard, (std::vector<std::string>{"3", "atlas", "big-2 BIG 8,1", "pixel", "small SMALL 0,0"}));
    const auto part =
        std::dynamic_pointer_cast<brinvale::Texture>(loader->loadedPackage()->getTexture("big-2")->source());
    // The frame's offset becomes the pivot, while the region keeps its cut width of 8 inside a
    // frame 12 wide.
    EXPECT_EQ(std::pair(part->pivotX(), part->pivotY()), std::pair(-2.0, -3.0));
    EXPECT_EQ(std::pair(part->nativeWidth(), part->frame()->width), std::pair(8.0, 12.0));
    gpu->dispose();
}
