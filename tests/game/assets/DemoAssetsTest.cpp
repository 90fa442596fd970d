/*
 * Walks the demo content on disk and loads what it finds there through the getter that belongs to
 * its folder and extension. This ties the packed files to the storage in both directions: a
 * texture no getter reaches fails, and so does a file that doesn't load. The set of ids grows over
 * the whole walk, so the order of the files has no effect on the outcome.
 */
#include <set>

#include "doubles/TestEngine.h"
#include "game/assets/DemoAssetRun.h"

namespace brinvale::demoAssetsTest {

using DemoAssetsTest = DemoAssetRun<TestEngine>;

TEST_F(DemoAssetsTest, AllThatIsPackedLoadsByItsNameAndNoPictureHidesAnother) {
    const std::map<std::string, std::function<Ref<AssetHandle>(AssetStorage&, std::string_view)>> getters = {
        {"atlas/*.xml", &AssetStorage::getAtlas},
        {"atlas/building/*.xml", &AssetStorage::getBuildingAtlas},
        {"atlas/construction_sites/*.xml", &AssetStorage::getBuildingSiteAtlas},
        {"model/*.g3d", &AssetStorage::getScene3d},
        {"model/boat/*.g3d", &AssetStorage::getBoatScene3d},
        {"model/cityShip/*.g3d", &AssetStorage::getCityShipScene3d},
        {"model/mapShip/*.g3d", &AssetStorage::getMapShipScene3d},
        {"sound/ambient/*.mp3", &AssetStorage::getPersistentAmbient},
        {"sound/fx/*.mp3", &AssetStorage::getFxSound},
        {"sound/music/*.mp3", &AssetStorage::getMusicSound},
        {"texture/*.pngq", [](AssetStorage& from, auto key) { return from.getTexture(key, TextureLoaderData{}); }},
        {"texture/boat/*.pngq", &AssetStorage::getBoatTexture},
        {"texture/captain/mobile/*.pngq", &AssetStorage::getCaptainTexture},
        {"texture/contractor/*.pngq", &AssetStorage::getContractorTexture},
        {"texture/insignia/*.pngq", &AssetStorage::getInsignia},
        {"texture/mapLocation/mobile/*.pngq", &AssetStorage::getMapLocation},
        {"texture/product/*.pngq", &AssetStorage::getProductTexture},
        {"texture/ship/*.pngq", &AssetStorage::getShipTexture},
        {"texture/ui/mobile/*.pngq", &AssetStorage::getUITexture},
        {"xml/*.xml", &AssetStorage::getXML},
    };
    beginWithDemo();
    std::set<std::string> textureIds;
    int count = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(DEMO_CONTENT)) {
        const auto file = entry.path().lexically_relative(DEMO_CONTENT);
        const std::string kind = *file.begin(), key = file.stem();
        const auto getter = getters.find(file.parent_path().string() + "/*" + file.extension().string());
        if (getter == getters.end()) {
            // Folders come by here too, hence the check for a regular file. Other kinds are passed
            // over, such as the .pngq beside an atlas.
            EXPECT_FALSE(kind == "texture" && entry.is_regular_file()) << "nobody can ask for " << file;
            continue;
        }
        ++count;
        loaded(getter->second(storage(), key));
        const bool isPicture = kind == "texture" || kind == "atlas";
        // The key alone is the id, without its folder. Sounds and XML skip the insert, so they may
        // share a name with a picture.
        EXPECT_TRUE(!isPicture || textureIds.insert(key).second) << file << " has the key of another picture";
    }
    // Without this, an empty folder would pass.
    EXPECT_GT(count, 80) << "the ships and the sounds at least";
    EXPECT_EQ(warnings->text, "");
}

}  // namespace brinvale::demoAssetsTest
