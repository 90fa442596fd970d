/*
 * Starts a row's controller when it appears and stops it when it goes, not again if the state is
 * unchanged.
 */
#include "ui/lists/BaseListController.h"

namespace brinvale {

void BaseListController::setViewVisible(bool visible) {
    if (const auto root = view() ? view()->root() : nullptr) root->setVisible(visible);
    if (visible == isStarted()) return;
    if (visible) {
        // Set before start() and cleared after stop(), so both run while isStarted() is true.
        setStarted(true);
        start();
    } else {
        stop();
        setStarted(false);
    }
}

}  // namespace brinvale
