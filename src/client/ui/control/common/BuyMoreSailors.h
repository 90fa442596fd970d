#pragma once

#include "client/ui/BaseViewController.h"

namespace brinvale {

class Button;

/// Fills the houses with sailors, for gems. It follows their count, and closes when there is no room left.
class BuyMoreSailors : public BaseViewController {
public:
    void init() override;
    void start() override;

private:
    void refresh();
    void ask();
    void buy(int agreedSailors);

    Component<IHaveText> _lblAmount;
    Component<Button> _btnBuy;
};

}  // namespace brinvale
