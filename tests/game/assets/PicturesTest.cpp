/*
 * Publishes small generated pictures, loads them through the storage and checks which textures the
 * engine then knows by id. The tests follow a picture's life: it arrives with an atlas, a scene or
 * a thumbnail, is shared between holders, and goes when the last of them lets go. Pictures are
 * published before begin, and loading needs a turn of the machine, so an expectation without an
 * advance before it claims that something happens at once. Warnings and requests gather over a
 * whole test, so their order and number count.
 */
#include "client/assets/AssetRun.h"
#include "client/game/settings/AppConfig.h"
#include "client/ui/Thumbnail.h"
#include "doubles/TestEngine.h"
#include "engine/display/Stage.h"
#include "engine/scene3d/Scene3D.h"
#include "platform/Images.h"
#include "ui/base/EngineStage.h"
#include "ui/base/UITexture.h"
#include "ui/display/DisplayFramework.h"
#include "ui/gpu/GpuFramework.h"

namespace brinvale::picturesTest {

constexpr std::uint32_t RED = 0xFFFF0000, BLUE = 0xFF0000FF;

class PicturesTest : public AssetRun<TestEngine> {
protected:
    static Bytes png(int width, int height, std::uint32_t argb) {
        return Images::toPng(make<Bitmap>(width, height, argb)->pixels());
    }
    static Ref<Texture> texture(std::string_view id) { return Engine::instance().textures().find(id); }

    /// A red building of 40 by 20 with a clear corner, beside something blue.
    void publishBuilding(const std::string& key) {
        const auto picture = make<Bitmap>(64, 32, BLUE);
        picture->fill({8, 4, 40, 20}, RED);
        picture->fill({8, 4, 4, 2}, 0);
        publish("atlas/building/" + key + ".pngq", Images::toPng(picture->pixels()));
        // The second piece reaches from x = 60 to 68 on a sheet 64 wide, so it can't be cut out.
        // The third lies inside but gives only one of the four frame numbers.
        publish("atlas/building/" + key + ".xml", R"(<atlas>
            <piece name='main' x='8' y='4' width='40' height='20' frameX='-2' frameY='-10' frameWidth='50' frameHeight='30'/>
            <piece name='outside' x='60' y='0' width='8' height='8'/>
            <other name='smoke' x='50' y='0' width='8' height='8' frameX='-1'/></atlas>)");
    }

    /// Lets the storage lose an asset, as it does when its kind is over the budget.
    void evict(const Ref<AssetHandle>& handle) {
        handle->dispose();
        // A disposed handle is let go on the machine's next turn, so textures are looked up only
        // after it.
        machine.advance(0);
    }

    // Both frameworks live side by side, each on its own engine stage, so one test can fill images
    // of either kind.
    const Ref<Stage> stage = make<Stage>(machine.window);
    const Ref<UIFramework> gpu = make<GpuFramework>(make<EngineStage>());
    const Ref<UIFramework> display = make<DisplayFramework>(make<EngineStage>());
};

TEST_F(PicturesTest, AnAtlasGivesTheEngineItsPieces) {
    publishBuilding("mill");
    begin();
    const auto atlas = loaded(storage().getBuildingAtlas("mill"));
    // Four bytes for each pixel of the whole sheet, however little of it the pieces use.
    EXPECT_EQ(atlas->size(), 64 * 32 * 4);
    const auto main = texture("mill_main");
    ASSERT_TRUE(main && texture("mill_smoke"));
    // The pivot is the frame's middle seen from the piece's middle. The frame's middle is (25,
    // 15), and the piece starts at (2, 10) in it, so that point is (23, 5) in the piece. Less the
    // piece's own middle (20, 10), this leaves (3, -5).
    EXPECT_EQ(std::pair(main->pivotX(), main->pivotY()), std::pair(3.0, -5.0));
    // The position is a fraction of the piece, not a pixel: (0, 0) meets the clear corner and
    // (0.5, 0.5) the red middle.
    EXPECT_EQ(std::pair(main->alphaAt(0, 0), main->alphaAt(0.5, 0.5)), std::pair(0, 255));
    EXPECT_FALSE(texture("mill_smoke")->frame()) << "a frame needs all four numbers";
    EXPECT_FALSE(texture("mill_outside"));
    EXPECT_TRUE(warnings->text.starts_with("The piece mill_outside")) << warnings->text;

    evict(atlas);
    EXPECT_FALSE(texture("mill") || texture("mill_main"));
}

TEST_F(PicturesTest, ASharedTextureEndsWithItsLastHolder) {
    publish("texture/water.pngq", png(4, 4, BLUE));
    publish("texture/ship/water.pngq", png(8, 8, RED));
    publish("texture/anchor.pngq", png(4, 4, RED));
    begin();
    const auto first = loaded(storage().getTexture("water", {.repeatable = true}));
    const auto second = loaded(storage().getShipTexture("water"));
    // Both files have the key water, so the second handle gets the blue texture that is already
    // there, with its repeating, and not the red one.
    EXPECT_EQ(second->asset<Texture>(), first->asset<Texture>());
    EXPECT_TRUE(texture("water")->isRepeating());
    evict(first);
    EXPECT_TRUE(second->asset<Texture>()->isUploaded());
    evict(second);
    EXPECT_FALSE(texture("water"));

    // This texture was made outside the storage under the same id, so the storage's handle is only
    // one more holder and its end must not take the texture away.
    const auto ofTheUI = Engine::instance().textures().create("anchor", make<Bitmap>(2, 2, BLUE));
    evict(loaded(storage().getTexture("anchor", TextureLoaderData{})));
    EXPECT_TRUE(ofTheUI->isUploaded());
}

TEST_F(PicturesTest, ASceneComesWithItsPicturesOrNotAtAll) {
    const auto demo = [&](const std::string& name) { return machine.files().application().readNow("demo/" + name); };
    publish("model/waterModel.g3d", demo("model/waterModel.g3d"));
    const std::string picture = publish("model/clear_R.pngq", demo("model/clear_R.pngq"));
    // The true picture is kept aside while the server gives out bytes that can't be decoded.
    const Bytes whole = std::exchange(served[picture], toBytes("no picture"));
    begin({"versions_enabled"});
    const auto handle = storage().getScene3d("waterModel");
    machine.advance(4000);
    // The scene itself arrived well, but it is held back as long as one of its pictures is
    // missing.
    EXPECT_FALSE(handle->asset());

    served[picture] = whole;
    machine.advance(1000);
    const auto scene = handle->asset<Scene3D>();
    ASSERT_TRUE(scene);
    EXPECT_FALSE(scene->opaqueModels().empty() && scene->transparentModels().empty());
    EXPECT_EQ(scene->textures().at(0).path, "waterModel0");
    EXPECT_TRUE(texture("waterModel0")->isRepeating());
    // One request for the scene, one for the broken picture and one for the good picture. A retry
    // within the first 4000 milliseconds would have met the broken one again and made a fourth.
    ASSERT_EQ(requests.size(), 3u) << "the second try has the scene from the device";
    EXPECT_TRUE(requests[2].starts_with("http://one.test/" + picture + "?0."));
    evict(handle);
    EXPECT_FALSE(texture("waterModel0"));
}

TEST_F(PicturesTest, AThumbnailFillsItsImageAndTakesAwayOnlyItsOwnPicture) {
    publish("texture/captain/mobile/ada.pngq", png(10, 10, RED));
    served["friend.png"] = png(20, 20, BLUE);
    begin();
    const auto image = gpu->createImage();
    auto captain = make<Thumbnail>(Thumbnail::CAPTAIN, "ada", 0, 0, image);
    auto avatar = make<Thumbnail>(Thumbnail::AVATAR, "http://pic.test/friend.png", 0, 0, image);
    // The avatar goes before its picture has come, so a late arrival must not cover the captain's.
    avatar = nullptr;
    machine.advance(0);
    ASSERT_TRUE(image->skin());
    EXPECT_EQ(image->skin()->source(), texture("ada"));

    avatar = make<Thumbnail>(Thumbnail::AVATAR, "http://pic.test/friend.png", 0, 0, image);
    // The avatar has taken over the image by now, so the captain's end must leave it alone. The
    // avatar's own end, further down, does clear it.
    captain = nullptr;
    ASSERT_TRUE(image->skin()) << "what is there shows at once";
    EXPECT_EQ(image->skin()->source(), texture("avatar_http://pic.test/friend.png"));
    avatar = nullptr;
    EXPECT_FALSE(image->skin());
    EXPECT_EQ(warnings->text, "");
    EXPECT_EQ(device().listNow("hashed_files").size(), 1u);
}

TEST_F(PicturesTest, ABuildingStaysOnItsImageWhenItsAtlasGoes) {
    publishBuilding("mill");
    publish("atlas/building/bare.xml", "<atlas/>");
    publish("atlas/building/bare.pngq", png(2, 2, RED));
    begin();
    const auto image = gpu->createImage();
    auto thumbnail = make<BuildingThumbnail>("bare", image);
    machine.advance(0);
    EXPECT_FALSE(image->visible());
    // An atlas without a main piece still loads. The image is hidden instead of keeping an empty
    // skin.
    EXPECT_EQ(warnings->text, "Texture missing: bare_main\n");

    thumbnail = make<BuildingThumbnail>("mill", image);
    machine.advance(0);
    // The new thumbnail is built before the old one is destroyed, so the old one's end comes after
    // the skin is set and must not undo it. No turn of the machine is needed, since the atlas is
    // loaded.
    thumbnail = make<BuildingThumbnail>("mill", image);
    ASSERT_TRUE(image->visible());
    EXPECT_EQ(image->skin()->width(), 40);

    thumbnail = nullptr;
    evict(storage().getBuildingAtlas("mill"));
    // The image's skin now holds the texture alone, without a thumbnail or a handle. Once the skin
    // is gone as well, the texture ends.
    EXPECT_TRUE(std::dynamic_pointer_cast<Texture>(image->skin()->source())->isUploaded());
    image->setSkin(nullptr);
    machine.advance(20);
    EXPECT_FALSE(texture("mill"));
}

TEST_F(PicturesTest, TheDisplayListGetsBitmapsOfBuildingsAloneAndGreyOnesInABox) {
    appConfig().UI = AppConfig::DISPLAY_FRAMEWORK;
    publishBuilding("mill");
    publish("texture/ship/sloop.pngq", png(200, 100, RED));
    begin();
    const auto building = display->createImage(), ship = display->createImage(), onGpu = gpu->createImage();
    const auto mill = make<BuildingThumbnail>("mill", building);
    const auto grey = make<Thumbnail>(Thumbnail::SHIP, "sloop", 0, 0, ship, true);
    machine.advance(0);
    const auto bitmapOf = [](const Ref<Image>& image) {
        return std::dynamic_pointer_cast<Bitmap>(image->skin()->source());
    };
    const auto alone = bitmapOf(building), boxed = bitmapOf(ship);
    EXPECT_EQ(std::pair(alone->width(), alone->height()), std::pair(40, 20));
    // The bitmap is the piece cut from its sheet, so its first pixel is the clear corner, and no
    // blue from around it shows.
    EXPECT_EQ(alone->pixel(0, 0), 0u);
    EXPECT_EQ(alone->pixel(39, 19), RED);
    EXPECT_EQ(std::pair(boxed->width(), boxed->height()), std::pair(100, 100));
    // The ship of 200 by 100 is halved to 100 by 50 and centred in the box, which leaves 25 clear
    // rows above and below. Row 20 is clear and row 50 is ship. Grey is the mean of the channels:
    // 255 / 3 = 85, or 0x55.
    EXPECT_EQ(boxed->pixel(50, 20), 0u);
    EXPECT_EQ(boxed->pixel(99, 50), 0xFF555555);

    const std::size_t textures = Engine::instance().textures().count();
    // This thumbnail dies at the end of its own statement and must leave no texture behind.
    make<Thumbnail>(Thumbnail::SHIP, "sloop", 0, 0, onGpu);
    EXPECT_EQ(Engine::instance().textures().count(), textures);
}

}  // namespace brinvale::picturesTest
