#pragma once

namespace brinvale {

/// The city on screen, as the game without a screen sees it.
class ICityView {
public:
    virtual ~ICityView() = default;

    // Only one of city and map runs at a time.
    virtual void start() = 0;
    virtual void stop() = 0;
};

}  // namespace brinvale
