#pragma once

#include <deque>

#include "client/model/PushItemData.h"
#include "client/ui/BaseViewController.h"

namespace brinvale {

class NamedRewardRenderer;

/// What the server has sent, one item after another. Each is granted as it is shown.
class PushItem : public ViewController<PushItemsData> {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void setData(const PushItemsData& data) override;
    void showNextItem();
    void handleClose();

    Component<IHaveText> _lblTitle, _lblSubtitle, _lblText;
    Ref<NamedRewardRenderer> _reward;  // works on the window's own view
    std::deque<PushItemData> _queue;   // the first is shown
};

}  // namespace brinvale
