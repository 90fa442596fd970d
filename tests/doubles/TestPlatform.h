#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/Platform.h"

namespace brinvale {

/// A machine for tests: stepped clock, storage in a folder of its own that goes with it, and no network: requests are
/// answered by the test.
///
///     TestPlatform machine;
///     machine.serve([](const HttpRequest&, HttpAnswer answer) { answer.status(200), answer.complete(toBytes("ok"));
///     }); machine.advance(1000);
class TestPlatform : public Platform {
public:
    explicit TestPlatform(std::filesystem::path application = Files::defaultApplication());
    ~TestPlatform() override;

    /// Plays the next milliseconds, frames and all; 0 plays what can happen at this moment.
    void advance(std::int64_t millis) { loop().advance(millis); }

    /// Answers requests, in a turn after they were sent. A server may keep the answer and use it later, or never.
    /// Without one, requests fail.
    using Server = std::function<void(const HttpRequest&, HttpAnswer)>;
    void serve(Server server);

    /// The addresses that were opened outside the game.
    std::vector<std::string> openedAddresses;
};

}  // namespace brinvale
