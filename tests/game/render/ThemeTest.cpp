/*
 * Runs the whole game to check how ThemeLoader swaps the looks of city and map, and what is left
 * on screen when their files are broken or missing. Tests rewrite the event that names the themes,
 * start an update, let time pass and then compare three things: the callbacks gathered in a
 * string, the atlases still observed and a pixel of the captured picture. Files have to be edited
 * before the city is entered. Warnings that a test provokes must be taken, or the end of
 * PlayedCity fails it.
 */
#include <regex>

#include "client/model/buildables/BuildablesModel.h"
#include "client/model/events/EventsModel.h"
#include "client/render/ThemeLoader.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "client/ui/UIService.h"
#include "game/render/PlayedCity.h"

namespace brinvale::theme_test {

class Themes : public testing::Test, public PlayedCity {
protected:
    static ThemeLoader& themes() { return context().themeLoader(); }
    static bool isHeld(std::string_view atlas) {
        return context().assetStorage().getAtlas(atlas)->totalObservers() > 0;
    }

    /// Ends the demo's winter, or lets it last with these themes.
    static void setEvent(bool isActive, const std::string& city = "Lantern", const std::string& map = "Lantern") {
        // The definition is overwritten in place, so nothing of an earlier call lingers:
        // setEvent(false) also puts both themes back to Lantern.
        const Ref<EventModel> event = context().eventsModel().getEvent("34");
        const auto xml = XmlDocument::parse("<item><start_time>1</start_time><end_time>2100000000</end_time><city>" +
                                                city + "</city><map>" + map + "</map></item>",
                                            "event");
        const_cast<EventDefinition&>(event->definition()).initBy(Item(xml.root()), ObjectType::EVENT, "34");
        event->setActive(isActive);
    }

    void update(ThemeLoader& loader = themes()) {
        // Success adds "done " and failure adds its reason, so one string shows both the outcome
        // and its order among the theme signals.
        loader.update(unowned([this] { heard += "done "; }), unowned([this](const std::string& why) { heard += why; }));
    }

    /// Of a meadow in the hills.
    static bool isSnowy(const std::string& name) {
        look({1900, 1000}, 0.5);
        // The meadow lies under the HUD.
        for (const auto& window : context().ui().shownViews()) context().ui().hideAll(UIView::withId(window.modelName));
        // Must follow look(), as the place on the stage depends on the camera.
        const Point meadow = city().getStagePosition({1900, 280});
        // Only the lowest eight bits count: 201 is snow, 200 isn't.
        return (picture(name)->pixel(int(meadow.x), int(meadow.y)) & 0xFF) > 200;
    }

    std::string heard;
};

TEST_F(Themes, TheEventsThemeGoesAndComesAndOnlyWhatIsReplacedIsLetGo) {
    enterCity();
    themes().onCityTheme.add(unowned([this] { heard += "city "; }));
    themes().onMapTheme.add(unowned([this] { heard += "map "; }));
    EXPECT_TRUE(isSnowy("winter"));
    update();
    // The winter theme is already in place, so the caller hears the end but neither theme signal
    // fires.
    EXPECT_EQ(std::exchange(heard, {}), "done ");

    setEvent(false), update(), advance(500);
    EXPECT_EQ(std::exchange(heard, {}), "city map done ");
    EXPECT_FALSE(isSnowy("summer"));
    EXPECT_EQ(themes().getPossibleGridName(), "possibleGridDefault");
    for (const char* atlas : {"ground1Lantern", "water1Lantern", "buildarea1Lantern", "mapGround1Lantern"})
        EXPECT_FALSE(isHeld(atlas)) << atlas;

    // The city already has the Default theme and keeps it; only the map goes from Default to
    // Lantern. Hence a single signal, and of the Default atlases just the map's is let go.
    setEvent(true, "Default", "Lantern"), update(), advance(500);
    EXPECT_EQ(std::exchange(heard, {}), "map done ");
    EXPECT_TRUE(isHeld("ground1Default"));
    EXPECT_TRUE(themes().getCityRenderCfg());
    EXPECT_FALSE(isHeld("mapGround1Default"));

    setEvent(true), city().updateThemes(), advance(500);
    EXPECT_TRUE(isSnowy("winter"));
}

TEST_F(Themes, ALoadThatFailsOrIsOvertakenChangesNothing) {
    enterCity();
    const XmlNode winter = themes().getCityRenderCfg();
    setEvent(false), update();
    // Overtakes the summer load before any time has passed. The second update brings no callbacks
    // of its own, so the "done " can only come from the first one's.
    setEvent(true), themes().update();
    EXPECT_EQ(std::exchange(heard, {}), "done ") << "whoever waited hears of the later update";
    advance(1000);
    EXPECT_EQ(themes().getCityRenderCfg(), winter);

    // A loader whose very first load fails has no theme, however often it is asked.
    const auto fresh = make<ThemeLoader>();
    setEvent(true, "Autumn", "Lantern");
    // The fresh loader comes twice, to show that a failed first load isn't taken for a success
    // when it is asked again.
    for (ThemeLoader* loader : {&themes(), fresh.get(), fresh.get()}) {
        update(*loader);
        ASSERT_TRUE(until([&] { return !heard.empty(); }));
        EXPECT_EQ(std::exchange(heard, {}), "Asset bulk storage failed.");
        EXPECT_FALSE(loader->success());
    }
    // Taking the complaints is also what keeps the destructor from failing the test.
    EXPECT_NE(takeComplaints().find("onAssetStorageFailed: xmlLoader:xml/cityRenderAutumn"), std::string::npos);
    EXPECT_EQ(themes().getCityRenderCfg(), winter);
    EXPECT_TRUE(isHeld("ground1Lantern"));
}

TEST(BrokenThemes, WhatALayoutLacksIsToldAndTheRestIsDrawn) {
    // Each pattern is a regular expression applied to the whole layout. "layer>" has no opening
    // bracket, so it renames start and end tags alike and the XML stays well-formed.
    const struct {
        const char *pattern, *instead, *warning;
        bool hasBuildings;
    } cases[] = {
        {"tile_124_0,", "nowhere,", "The picture ground1Lantern_nowhere is missing", true},
        {"<type>vessels", "<type>birds", "no layer of the type vessels", true},
        {"<atlas>buildarea1Lantern", "<atlas>mapFog1", "onGridSuccess: Missing grid textures!", true},
        {"layer>", "sheet>", "renderData have no layer child", false},
        {"<width>3800", "<width>-1", "renderData contains malformed metrics", true},
    };
    for (const auto& c : cases) {
        // A new game for each case, because the layout must be changed before enterCity() reads
        // it.
        PlayedCity played;
        played.edit("xml/cityRenderLantern.xml",
                    [&](std::string text) { return std::regex_replace(text, std::regex(c.pattern), c.instead); });
        CityScreen& city = played.enterCity();
        EXPECT_NE(played.takeComplaints().find(c.warning), std::string::npos) << c.warning;

        const BuildingModel& hall = *context().buildablesModel().getBuilding("1");
        // Puts the hall in the middle of the screen, where the next line looks for it.
        played.look(*city.drawnCenter(hall), 1);
        EXPECT_EQ(city.getInteractable(683, 384), c.hasBuildings ? &hall : nullptr) << c.warning;
        const double x = city.cameraX();
        // The drag must move the camera by exactly 30; the water calls and the capture below need
        // only get through without an exception.
        city.drag(30, 0), city.tryWaterClick(), city.showWaterSplash(5, 5);
        EXPECT_EQ(city.cameraX(), x + 30) << c.warning;
        Engine::instance().capture();
    }
}

TEST_F(Themes, AMissingModelOrParticleIsLeftOutAndTheGameGoesOn) {
    edit("model/boat/fishing_boat.g3d", [](std::string) { return "no boat"; });
    edit("texture/pattern_2.pngq", [](std::string) { return "no waves"; });
    edit("atlas/particles_new.xml",
         [](std::string text) { return std::regex_replace(text, std::regex("smoke"), "mist"); });
    enterCity();
    // A minute gives the boats and the smoke time to be wanted.
    advance(60'000);
    const std::string complaints = takeComplaints();
    for (const char* missing : {"Texture (particles_new_smoke) not loaded!", "The sea has no waves", "fishing_boat"})
        EXPECT_NE(complaints.find(missing), std::string::npos) << missing << " in " << complaints;
    EXPECT_EQ(shown().find("error"), std::string::npos);
    EXPECT_TRUE(isSnowy("lacking"));
}

}  // namespace brinvale::theme_test
