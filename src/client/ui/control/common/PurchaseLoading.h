#pragma once

#include "client/ui/BaseViewController.h"
#include "client/ui/control/common/CommonData.h"

namespace brinvale {

/// Covers everything while a purchase in the store runs. It goes with any end of it, and takes its opener along.
class PurchaseLoading : public ViewController<PurchaseLoadingData> {
public:
    void init() override { bind("loadingIco", _loadingIco); }
    void start() override;
    void close() override;

private:
    void setData(const PurchaseLoadingData& data) override { _onClosed = data.onClosed; }

    Component<IBaseControl> _loadingIco;
    Callback<> _onClosed;
};

}  // namespace brinvale
