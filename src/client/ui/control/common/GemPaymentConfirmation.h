#pragma once

#include "client/ui/BaseViewController.h"

namespace brinvale {

struct GemPaymentData {
    int gems = 0;
    Callback<> action;
};

/// Asks before gems are spent. Windows reach it through payWithGems().
class GemPaymentConfirmation : public ViewController<GemPaymentData> {
public:
    void init() override;
    void start() override;

private:
    void setData(const GemPaymentData& data) override { fillText(_lblText, {data.gems}); }
    void confirm();

    Component<IHaveText> _lblText;
    Component<IHaveInteraction> _btnOk;
};

}  // namespace brinvale
