/*
 * Compares the game's window table with the scripts of the rehearsals, so that a window without a
 * picture is noticed. The scripts are only read as text, not played. A window must either be in a
 * picture or stand in the list of exceptions, never both, and an exception has to name a window
 * that exists.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include "client/ui/WindowTable.h"

namespace brinvale::rehearsed_windows_test {

/// The windows that no rehearsal can reach, and why.
const std::map<std::string, std::string> OUT_OF_REACH = {
    {"buildingIdleInfo", "nothing opens it"},
    {"tooltipLevel", "only buildingIdleInfo opens it"},
    {"buildingUpgradeSpeedUp", "nothing opens it: the building's menu hurries"},
    {"buildingProductionSpeedUp", "nothing opens it: the building's menu hurries"},
    {"tooltipBoatCargo", "nothing opens it"},
    {"shipUpgradeMenu", "nothing opens it: ships are upgraded in the shop"},
    {"cmSocialContractorSendShip", "nothing opens it"},
    {"itemsOffer", "itemsOfferMobile is opened in its place"},
    {"itemsOfferSpoiler", "nothing opens it"},
};

/// A picture shows the window that it is named after, and those that the lines right before it expect.
std::set<std::string> picturedWindows() {
    constexpr std::string_view SHOT = "shot ", EXPECTED = "expect window ";
    std::set<std::string> pictured, expected;
    for (const auto& file : std::filesystem::recursive_directory_iterator(SOURCE_FOLDER "/tests/rehearsals")) {
        if (file.path().extension() != ".txt") continue;
        std::ifstream script(file.path());
        for (std::string line; std::getline(script, line);) {
            if (line.starts_with(EXPECTED)) expected.insert(line.substr(EXPECTED.size()));
            if (line.starts_with(SHOT)) {
                // The name runs up to the first dash or dot, so \"shot shop-2.png\" pictures
                // \"shop\"; with neither, it is the rest of the line.
                pictured.insert(line.substr(SHOT.size(), line.find_first_of("-.") - SHOT.size()));
                pictured.merge(expected);
            }
            // Any other line breaks the link between expectations and picture, while further
            // \"expect \" lines of whatever kind keep it.
            if (!line.starts_with("expect ")) expected.clear();
        }
    }
    return pictured;
}

TEST(RehearsedWindows, EveryWindowWithinReachIsInARehearsalsPicture) {
    const auto pictured = picturedWindows();
    const auto& windows = WindowTable::ofGame().mapping();
    for (const auto& [name, maker] : windows) {
        // Table names may carry a folder. Without a slash rfind() gives npos, and adding 1 wraps
        // to 0, which keeps the whole name.
        const bool isPictured = pictured.contains(name.substr(name.rfind('/') + 1));
        // Two truth values that must differ: both true means a stale exception, both false a
        // window without a picture.
        EXPECT_NE(isPictured, OUT_OF_REACH.contains(name))
            << name << (isPictured ? " is within reach after all" : " is in no rehearsal's shot");
    }
    for (const auto& [name, why] : OUT_OF_REACH) EXPECT_TRUE(windows.find(name)) << name << " is no window";
}

}  // namespace brinvale::rehearsed_windows_test
