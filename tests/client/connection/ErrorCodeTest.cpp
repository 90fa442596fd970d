/*
 * Checks which texts players get for an error code: first without a text source, then with one
 * that answers by key, then with one that throws.
 */
#include "client/service/connection/ErrorTexts.h"

#include "base/Error.h"
#include "base/ProcessState.h"

using namespace brinvale;

TEST(ErrorCode, TellsPlayersWhatHappened) {
    EXPECT_EQ(ErrorCode::getTitle(), "!!KTCLMA004!!") << "there are no texts yet";
    // The key's first six characters are cut, so "KTCLMA004" would answer "004" and the expected
    // values are bare key endings.
    ErrorCode::setTexts([](std::string_view key) { return std::string(key.substr(6)); });
    EXPECT_EQ(ErrorCode::getTitle("1005"), "005");
    EXPECT_EQ(ErrorCode::getTitle("1011"), "002");
    EXPECT_EQ(ErrorCode::getServerErrorText("1009", "1009"), "003");
    EXPECT_EQ(ErrorCode::getServerErrorText("2000", "2000"),
              "011\n2000\nenvironment: \nplayer id: \nplatform: \nversion: unknown\n");
    EXPECT_EQ(ErrorCode::getErrorText("106", "x"), "014");
    EXPECT_EQ(ErrorCode::getErrorText("107", "x"), "011\nx");

    // A failing text source must not break the error report, so built-in English texts take over.
    ErrorCode::setTexts([](std::string_view) -> std::optional<std::string> { throw Error("The texts are broken"); });
    EXPECT_EQ(ErrorCode::getTitle("1005"), "Error");
    EXPECT_EQ(ErrorCode::getErrorText("107", "x"),
              "We're really sorry but an ERROR has occurred. Please reload yout game! Error info: x");
    ProcessState::reset();
}
