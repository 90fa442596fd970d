#include "client/service/localization/Localization.h"

#include "base/Log.h"
#include "base/ProcessState.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "platform/Xml.h"

namespace brinvale::localization_test {

TEST(Localization, ReadsTheLinesOfAFile) {
    struct {
        const char *file, *text;
    } cases[] = {
        {"KEY*#*Ahoy\n", "Ahoy"},
        {"A*#*a\r\nKEY*#* Ahoy \r\nB*#*b\r", " Ahoy "},
        {"KEY*#*Ahoy", "!!KEY!!"},
        {"KEY*#*\n", "!!KEY!!"},
        {"KEY\n*#*Ahoy\n", "!!KEY!!"},
        {"KEY*#*first\nKEY*#*second\n", "second"},
        {"OTHER*#*KEY*#*Ahoy\n", "Ahoy"},
        {"KEY*#*one@@@@@@two@@\n", "one\n\ntwo@@"},
        {"KEY*#*Țară, poți\n", "Tară, poti"},
    };
    Logging::setTargets({});
    for (const auto& c : cases) {
        const auto texts = make<Localization>();
        texts->loadLoca(c.file, LocalizationId::MAIN);
        EXPECT_EQ(texts->getValue("KEY"), c.text) << c.file;
    }
    ProcessState::reset();
}

TEST(Localization, PrefersLoadedTextsToEmbeddedOnesToItsOwnAndWarnsOnceOfAMissingOne) {
    struct Warnings : LogTarget {
        void log(const LogEntry& entry) override { texts += entry.text(); }
        std::string texts;
    };
    const auto warnings = std::make_shared<Warnings>();
    Logging::setTargets({warnings});
    const auto texts = make<Localization>();

    EXPECT_EQ(texts->getValue("KTCLMA013"), "RELOAD");
    texts->loadEmbeddedStr("KTCLMA013*#*Again\nSAIL*#*%s of %s\n");
    EXPECT_EQ(texts->getValue("KTCLMA013"), "Again");
    texts->loadLoca("KTCLMA013*#*Once more\nSAIL*#*\n", LocalizationId::MAIN);
    EXPECT_FALSE(texts->isLocaLoaded(LocalizationId::MUSEUM));
    texts->loadLoca("STORY*#*Long ago\n", LocalizationId::MUSEUM);
    EXPECT_TRUE(texts->isLocaLoaded(LocalizationId::MUSEUM));
    EXPECT_EQ(texts->getValue("KTCLMA013"), "Once more");

    EXPECT_EQ(texts->getValue("SAIL", {3, 10.0, "more"}), "3 of 10");
    EXPECT_EQ(texts->getValue("SAIL", {3}), "3 of %s");
    EXPECT_EQ(texts->getValue("SAIL", {"(%s)", 7}), "(7) of %s");

    texts->getValue("LOST"), texts->getValue("LOST");
    EXPECT_EQ(warnings->texts, "Missing loca code LOST ");
    ProcessState::reset();
}

TEST(Localization, ANameKeepsItsCapitalWithinAGermanSentence) {
    for (const auto& [language, name] : {std::pair("DE", "Holz"), std::pair("FR", "holz")}) {
        const auto session = make<SessionData>();
        session->parseFrom(XmlDocument::parse("<reply><lang>" + std::string(language) + "</lang></reply>", "a reply"));
        GameContext::setValue(session);
        EXPECT_EQ(withinSentence("Holz"), name);
    }
    GameContext::dispose();
    ProcessState::reset();
}

}  // namespace brinvale::localization_test
