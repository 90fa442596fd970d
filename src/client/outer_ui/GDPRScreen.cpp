/*
 * Turns the buttons of the question into a single yes or no for the callback, moving the view
 * between its states until one of them answers.
 */
#include "client/outer_ui/GDPRScreen.h"

#include "ui/View.h"
#include "ui/base/Behaviours.h"

namespace brinvale {

GDPRScreen::GDPRScreen(Callback<bool> onAnswer) : OuterUIScreen("gdpr"), _onAnswer(std::move(onAnswer)) {
    bindOptional("btnYes", _btnYes);
    bindOptional("btnNo", _btnNo);
    bindOptional("btnConfirm", _btnConfirm);
    bindOptional("btnCancel", _btnCancel);
}

void GDPRScreen::start() {
    mapButton(_btnYes, on(this, "yes", [this] { answer(true); }));
    mapButton(_btnNo, on<&GDPRScreen::refuse>(this));
    mapButton(_btnConfirm, on(this, "no", [this] { answer(false); }));
    mapButton(_btnCancel, on(this, "back", [this] { view()->setCurrentState("QUESTION"); }));
}

void GDPRScreen::setLaterEnabled(bool enabled) {
    if (view()) view()->setCurrentState(enabled ? "LATER_ENABLED" : "LATER_DISABLED");
}

// With confirmation on, this only changes the state: btnConfirm then gives the refusal, and
// btnCancel leads back to QUESTION.
void GDPRScreen::refuse() { _confirmation ? view()->setCurrentState("CONFIRMATION") : answer(false); }

void GDPRScreen::answer(bool agreed) {
    // Closes before calling back, so view() is already empty when the callback runs.
    dispose();
    _onAnswer(agreed);
}

}  // namespace brinvale
