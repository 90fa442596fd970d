/*
 * Tries out loading the museum's texts on demand: once fetched they aren't asked for again, and a
 * file that can't be fetched costs a warning but doesn't stop the game. Each test publishes its
 * CSV before open(), which sets the language, runs the command and waits for the outcome.
 */
#include "../assets/AssetRun.h"
#include "client/command/player/PlayerCommands.h"
#include "client/service/localization/Localization.h"

namespace brinvale::museum_texts_test {

class MuseumTexts : public AssetRun<TestPlatform> {
protected:
    Localization& open() {
        begin({"versions_enabled", "lang"});  // the language is "1"
        GameContext::setValue(make<Localization>());
        LoadAdditionalLocalizationCommand{LocalizationId::MUSEUM};
        machine.advance(ALL_TRIES);
        return context().localization();
    }
};

TEST_F(MuseumTexts, AreLoadedOnce) {
    publish("CSV/1/museum.csv", "STORY*#*Built in a hurry\n");
    EXPECT_EQ(open().getValue("STORY"), "Built in a hurry");
    LoadAdditionalLocalizationCommand{LocalizationId::MUSEUM};
    machine.advance(100);
    EXPECT_EQ(requests.size(), 1u);
}

TEST_F(MuseumTexts, ThatFailToLoadDoNotStopTheGame) {
    struct Lines : LogTarget {
        void log(const LogEntry& entry) override {
            // The |= keeps an earlier hit, which the next entry would otherwise wipe out.
            isStopped |= entry.isSevere();
            isTold |= entry.level == LogLevel::WARN && entry.text() == "Unable to load museum.csv";
        }
        bool isStopped = false, isTold = false;
    };
    const auto lines = std::make_shared<Lines>();
    Logging::setTargets({lines});
    // Published and at once taken away again, so the request for it can't succeed.
    served.erase(publish("CSV/1/museum.csv", "STORY*#*Built in a hurry\n"));
    EXPECT_FALSE(open().isLocaLoaded(LocalizationId::MUSEUM));
    EXPECT_TRUE(lines->isTold);
    EXPECT_FALSE(lines->isStopped);
}

}  // namespace brinvale::museum_texts_test
