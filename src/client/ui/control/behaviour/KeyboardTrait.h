#pragma once

#include <string>
#include <vector>

#include "client/service/sounds/FxKey.h"
#include "client/ui/BaseViewController.h"

namespace brinvale {

class Scroller;
class UIControl;
struct KeyEvent;

/// Lets the back key and the close buttons close a window, and the arrow keys and "btnPrev" and "btnNext" page through
/// it. Only the window that started last hears the keys, and none does while the player writes in a text field.
///
///     addTrait(KeyboardTrait::closing({"btnOk"})->prevNextButtons());
class KeyboardTrait : public BaseViewController {
public:
    /// "btnClose", "external_btnClose" and these further buttons close the window.
    static Ref<KeyboardTrait> closing(const std::vector<std::string>& buttonIds = {});
    static Ref<KeyboardTrait> prevNext();

    Ref<KeyboardTrait> closeButton(const std::vector<std::string>& buttonIds = {});
    Ref<KeyboardTrait> prevNextButtons();
    /// Runs in place of the sound and the closing.
    Ref<KeyboardTrait> setCloseMethod(Callback<> method);

    bool fxSound = true;
    std::string_view closeSound = FxKey::UI_CLOSE;

    void start() override;
    void stop() override;

private:
    /// Whether the key is one of those that it watches, and is meant for this window.
    bool takes(KeyEvent& key) const;
    /// The buttons that the key presses.
    std::vector<Ref<UIControl>> buttonsOf(int code) const;
    void onKeyDown(KeyEvent& key);
    void onKeyUp(KeyEvent& key);
    void onClose();
    void onPage(int step);
    Ref<Scroller> scroller() const;

    bool _manageClose = false;
    bool _manageHorizontal = false;
    Callback<> _closeMethod;
    std::vector<std::string> _closeButtonIDs{"btnClose", "external_btnClose"};
};

}  // namespace brinvale
