#pragma once

#include <cstdint>
#include <string>

#include "client/ui/BaseViewController.h"

namespace brinvale {

struct OutOfGemsData {
    int shortfall = 0;
    std::string origin;  ///< where the player was, for tracking
};

/// Tells how many gems are missing, and leads to the gem shop.
class OutOfGems : public ViewController<OutOfGemsData> {
public:
    void init() override;
    void start() override;

private:
    void setData(const OutOfGemsData& data) override;
    void visitShop();
    void leave();

    Component<IHaveText> _lblText, _lblAmount;
    Component<IHaveInteraction> _btnVisitShop;
    std::int64_t _popUpId = 0;  // ties a purchase to this opening
};

}  // namespace brinvale
