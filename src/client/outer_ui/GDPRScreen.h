#pragma once

#include "client/outer_ui/OuterUIScreen.h"

namespace brinvale {

/// Asks the player to accept the terms and the privacy notice. It answers once, and closes.
class GDPRScreen : public OuterUIScreen {
public:
    explicit GDPRScreen(Callback<bool> onAnswer);

    /// Whether the player may refuse at all.
    void setLaterEnabled(bool enabled);
    /// Whether a refusal must be confirmed.
    void setConfirmation(bool confirmation) { _confirmation = confirmation; }

protected:
    void start() override;

private:
    void refuse();
    void answer(bool agreed);

    Callback<bool> _onAnswer;
    bool _confirmation = false;
    Component<IHaveInteraction> _btnYes, _btnNo, _btnConfirm, _btnCancel;
};

}  // namespace brinvale
