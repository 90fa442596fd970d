#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/service/connection/RepeatLoader.h"

namespace brinvale {

class Underway;

/// Tells the game server about the device and about how the game is used. Nobody waits for an answer, and nothing
/// depends on one.
class TrackingService : public Object {
public:
    // What the player does with the window that says that gems are missing.
    static constexpr std::string_view OPENED = "opened";
    static constexpr std::string_view CLOSED = "closed";
    static constexpr std::string_view SHOP = "shop";

    void init() override;

    void startLoading();
    void loginFinished();
    /// The steps of the start-up with their milliseconds.
    void finishedLoading(const std::vector<std::pair<std::string, int>>& times);
    void intermediaryScreenHandle(std::string_view action, int amount = 0, std::string_view origin = {},
                                  std::int64_t popUpId = 0);

    /// Any action of the session's server, with the session's own fields added.
    void send(std::string_view action, UrlVariables fields, int tries);

    static double diagonalDimensionInches();

protected:
    void onDispose() override;

private:
    Ref<Underway> _requests;
    std::int64_t _loadingStart = 0;
};

}  // namespace brinvale
