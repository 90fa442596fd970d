#pragma once

#include "billing/StoreExtension.h"
#include "client/outer_ui/OuterUIScreen.h"

namespace brinvale {

class IHaveText;
struct KeyEvent;

/// The question of the store that takes play money: pay, or not. It answers once, and closes.
class PlayMoneySheet : public OuterUIScreen {
public:
    PlayMoneySheet(StoreProduct product, Callback<bool> onAnswer);

protected:
    void start() override;

private:
    void onKeyUp(KeyEvent& key);
    void answer(bool pays);

    StoreProduct _product;
    Callback<bool> _onAnswer;
    Component<IHaveText> _lblProduct, _lblPrice;
    Component<IHaveInteraction> _btnPay, _btnCancel;
};

}  // namespace brinvale
