#pragma once

#include "client/ui/BaseViewController.h"

namespace brinvale {

class Button;

/// The HUD's ways to the settings and the news. For testers, a "btnSave" is enabled while the server has confirmed all.
class SettingsHUDControl : public BaseViewController {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void openSettings();
    void openNews();
    void refreshNews();
    void refreshSave();

    Component<IHaveInteraction> _btnSettings, _btnNews, _btnSave;
    Component<Button> _newsCounter;
};

}  // namespace brinvale
