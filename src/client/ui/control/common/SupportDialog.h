#pragma once

#include "client/ui/BaseViewController.h"
#include "client/ui/control/common/CommonData.h"

namespace brinvale {

/// Sends the player to the help desk, when two accounts can't be connected without it.
class SupportDialog : public ViewController<SupportDialogData> {
public:
    void init() override;
    void start() override;

private:
    void setData(const SupportDialogData&) override {}
    void visit();

    Component<IHaveInteraction> _btnOk;
};

}  // namespace brinvale
