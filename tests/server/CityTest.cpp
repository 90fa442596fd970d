/*
 * Plays through a demo city, with the client's models on one side and a harbour in the same
 * process on the other. enter logs in, puts the models into the context and fills them from the
 * login reply; the helpers after it change the models and then let the player act. One test
 * follows goods, levels and production over a day. The other tears the context down at awkward
 * moments and uses weak references to see that the watched objects are gone.
 */
#include <fstream>

#include "HeadlessPlayer.h"
#include "base/Log.h"
#include "base/ProcessState.h"
#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/enum/Material.h"
#include "client/game/settings/GridSettings.h"
#include "client/model/ConnectedModels.h"
#include "client/model/GameValue.h"
#include "client/model/barrel/BarrelsModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/museum/MuseumModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "platform/Zip.h"

using namespace brinvale;

namespace {

// A file that can't be opened gives an empty string, not an error. Binary mode keeps an archive's
// bytes unchanged.
std::string readDemo(const std::string& name) {
    std::ifstream file(DEMO_CONTENT "/" + name, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(file), {});
}

/// A new player of the demo, who acts as the windows let players act.
class DemoCity : public testing::Test {
protected:
    void SetUp() override {
        useTestKeys();
        Logging::setTargets({complaints});
        // The harbour reads the machine's clock, so advance moves its time too, and a day passes
        // in one call.
        const auto harbour = std::make_shared<HarbourServer>(
            HarbourServer::Settings{.address = "http://harbour.test/", .content = DEMO_CONTENT, .unixSeconds = [this] {
                                        return machine.clock().unixSeconds();
                                    }});
        machine.http().setTransport(std::make_unique<HarbourTransport>(harbour));
        enter();
    }
    void TearDown() override {
        player = nullptr;
        Turn::end();
        ProcessState::reset();
    }

    void enter() {
        player->login();
        machine.advance(100);
        ASSERT_TRUE(player->isPlaying());
        // GridSettings is built from the definitions, so they have to be read before it.
        const auto definitions = track<DefinitionsDatabase>();
        definitions->readArchive(ZipArchive(toBytes(readDemo("definitions.zip")), "definitions.zip"));
        GameContext::setValue(definitions);
        GameContext::setValue(track<GridSettings>(*definitions));
        GameContext::setValue(track<PlayerModel>());
        GameContext::setValue(track<BuildablesModel>());
        GameContext::setValue(track<GameValue>());
        GameContext::setValue(track<SailorsModel>());
        GameContext::setValue(track<MaterialModel>());
        GameContext::setValue(track<BarrelsModel>());
        GameContext::setValue(track<MuseumModel>());
        GameContext::setValue(track<VesselsModel>());

        const XmlNode reply = context().loginData().data();
        context().gameValue().read(reply);
        context().playerModel().read(reply);
        city().setNextBuildingObjectId(parseReal(reply.textOf("ai_building")));
        city().initConstructionSites();
        city().initBuildings(reply);
        city().initBuildareas(reply);
        context().sailorsModel().start(parseLeadingInt(reply.textOf("sailors")));
        context().museumModel().read(reply);
        stock().initMaterials(reply);
        context().barrels().start(parseLeadingInt(reply.textOf("last_barrel_amount")));
        player->stack().setModels(std::make_shared<ConnectedModels>());
        // Buildings come from the login reply and not through track, so they join the watched
        // objects here.
        for (const auto& building : city().getBuildings()) made.push_back(building);
    }

    static BuildablesModel& city() { return context().buildablesModel(); }
    static MaterialModel& stock() { return context().materialModel(); }
    static double now() { return static_cast<double>(context().synchronizedTime().timestamp()); }

    /// "coins gems fish wood"
    static std::string goods() {
        std::string text;
        for (const auto id : {Material::COIN, Material::GEM, Material::FISH, Material::WOOD})
            text += (text.empty() ? "" : " ") + toText(stock().getPlayerMaterial(id)->amount());
        return text;
    }

    // defId names a kind of building, while the helpers below take the object id of one that
    // stands. Definition 2 costs 60 coins and 20 wood: 420 and 90 become 360 and 70.
    void buy(const std::string& defId, int tileX, int tileY) {
        const auto building =
            city().addBuilding(defId, true, {.objectId = std::string(BuildingModel::NEW_ID), .dispatchAdded = true});
        made.push_back(building);
        // The building is looked up by NEW_ID here, so it has to be placed before assignObjectId
        // gives it an id of its own.
        city().setPosition(BuildingModel::NEW_ID, tileX, tileY, true);
        ASSERT_EQ(building->collisionType(), BuildingModel::NOT_COLLIDING);
        city().assignObjectId(*building);
        stock().substractMaterials(building->materialPrice());
        context().playerModel().updateXp(building->xp());
        player->act();
    }
    // Needs a next level to exist, since the price is read from its definition. For building 1
    // that is 5 gems, from 25 to 20.
    void startUpgradeForGems(const std::string& id) {
        const auto building = city().getBuilding(id);
        stock().substractGems(building->definition().getLevelDefinition(building->level() + 1)->gemPrice);
        city().startBuildingUpgrade(id, now(), true);
        player->act();
    }
    void claimUpgrade(const std::string& id) {
        city().upgradeBuilding(id);
        // The building is asked for its points after the upgrade, so they are those of its new
        // level.
        context().playerModel().updateXp(city().getBuilding(id)->xp());
        player->act();
    }
    void startProduction(const std::string& id) {
        city().startBuildingProduction(id, now(), 1);
        // Inputs are booked as negative amounts. Building 3 takes 10 fish, so 20 become 10.
        for (const auto& input : city().getBuilding(id)->productionInputs())
            stock().addMaterialPlayer(input.defId, -input.amount);
        player->act();
    }
    void claimProduction(const std::string& id) {
        const auto building = city().getBuilding(id);
        ASSERT_EQ(building->state(), BuildingModel::PRODUCTION_FINISHED);
        // The output is read before finishBuildingProduction ends the run that it belongs to.
        stock().addMaterialPlayer(building->productionOutputId(), building->productionOutputAmount());
        city().finishBuildingProduction(id);
        player->act();
    }

    template <class T, class... Args>
    Ref<T> track(Args&&... args) {
        auto object = make<T>(std::forward<Args>(args)...);
        made.push_back(object);
        return object;
    }

    struct Complaints : LogTarget {
        void log(const LogEntry& entry) override {
            // One warning is enough to fail a test that expects no text; the newline shows even an
            // entry without words.
            if (entry.level <= LogLevel::WARN) text += entry.text() + "\n";
        }
        std::string text;
    };

    // Declared first, so it is there before the player is made and is destroyed after the player.
    TestPlatform machine;
    std::shared_ptr<Complaints> complaints = std::make_shared<Complaints>();
    // Weak, so that watching an object doesn't keep it alive.
    std::vector<Weak<Object>> made;
    Ref<HeadlessPlayer> player = make<HeadlessPlayer>("a new player");
};

}  // namespace

TEST_F(DemoCity, ANewPlayerBuildsUpgradesProducesAndClaimsForADay) {
    EXPECT_EQ(goods(), "420 25 20 90");
    EXPECT_EQ(city().getBuildings().size(), 4u);

    buy("2", 20, 18);
    EXPECT_EQ(goods(), "360 25 20 70");
    EXPECT_EQ(context().sailorsModel().sailorsCapacity(), 10 + 6 + 6);

    startProduction("3");
    EXPECT_EQ(goods(), "360 25 10 70");
    EXPECT_EQ(city().commoditesCountInProduction(), 14);
    startUpgradeForGems("1");
    EXPECT_EQ(goods(), "360 20 10 70");
    machine.advance(10'000);
    EXPECT_EQ(city().getBuilding("3")->state(), BuildingModel::PRODUCING);
    EXPECT_EQ(city().getBuilding("1")->state(), BuildingModel::UPGRADE_FINISHED);
    claimUpgrade("1");
    EXPECT_EQ(context().gameValue().storageCapacity(), 450);
    // The run takes more than 10 and at most 22 seconds, and its 14 wood turn 70 into 84 once
    // claimed.
    machine.advance(12'000);
    claimProduction("3");
    EXPECT_EQ(goods(), "360 20 10 84");

    // The client's own sum doesn't raise the level; the server's answer does, and takes 60 points.
    // The 30 from before and these 45 make 75, which leaves 15.
    context().playerModel().updateXp(45);
    EXPECT_EQ(context().playerModel().level(), 1);
    player->act();
    machine.advance(10'000);
    EXPECT_EQ(context().playerModel().level(), 2) << "the server has said so";
    EXPECT_EQ(context().playerModel().xp(), 10 + 20 + 45 - 60);

    startProduction("3");
    // One run yields 14 wood however long it waits for the claim, so a whole day turns 84 into 98.
    machine.advance(SynchronizedTime::ONE_DAY_IN_SECONDS * 1000);
    EXPECT_EQ(goods(), "360 20 0 84") << "nothing comes unclaimed";
    claimProduction("3");
    EXPECT_EQ(goods(), "360 20 0 98");
    EXPECT_EQ(city().commoditesCountInProduction(), 0);
    EXPECT_EQ(context().sailorsModel().sailorsCount(), 14 + 6 + 6);
    EXPECT_EQ(complaints->text, "");
}

TEST_F(DemoCity, ARestartInTheMiddleOfAnythingLeavesNothingBehind) {
    const std::function<void()> moments[] = {
        [] {},
        [&] { startProduction("3"), startUpgradeForGems("1"); },
        [&] { startProduction("3"), startUpgradeForGems("1"), machine.advance(30'000); },
        [&] { city().addBuilding("2", true, {.objectId = "-1", .dispatchAdded = true}); },
        [&] { context().barrels().setupBarrel("0", 12), machine.advance(120'000); },
    };
    for (const auto& moment : moments) {
        moment();
        // Barrels are not made through track, so they are collected just before the context goes.
        for (const auto& barrel : context().barrels().getBarrels()) made.push_back(barrel);
        const auto old = std::exchange(made, {});
        GameContext::dispose();
        EXPECT_EQ(ContextEventDispatcher::count(), 0u);
        // Runs what is already due without moving the clock, before the survivors are counted.
        machine.advance(0);
        EXPECT_EQ(std::ranges::count_if(old, [](const auto& object) { return !object.expired(); }), 0);
        enter();
    }
    EXPECT_EQ(complaints->text, "");
}
