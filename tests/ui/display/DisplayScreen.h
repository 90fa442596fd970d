/*
 * Sets up the display-list back-end for a test and feeds it pointer and keyboard input. The
 * members create the window, the stage and the framework, and the constructor joins them through
 * the root sprite. A test puts controls in place, sends input, and then reads pixels or counts
 * signals.
 */
#pragma once

#include "doubles/TestEngine.h"
#include "engine/display/Stage.h"
#include "engine/display/TextField.h"
#include "ui/base/EngineStage.h"
#include "ui/base/UIGroup.h"
#include "ui/base/UITextFormat.h"
#include "ui/config/UIPackageConfig.h"
#include "ui/display/DisplayFramework.h"

namespace brinvale {

/// The display-list back-end in a small window off screen, a pixel a unit until a test says something else.
class DisplayScreen {
public:
    explicit DisplayScreen(int width = 200, int height = 100) : machine(width, height) {
        framework->setPackageConfig(make<UIPackageConfig>(width, height));
        stage->addChild(root);
        framework->setRoot(root);
    }
    // Runs before any member is destroyed, so the framework is disposed while its stage and window
    // still exist.
    ~DisplayScreen() { framework->dispose(); }

    DisplayFramework* operator->() const { return framework.get(); }

    /// Gives a control a fixed place, right on the screen or in a group.
    template <class T>
    Ref<T> put(const Ref<T>& control, const UIRectangle& place, const Ref<UIGroup>& parent = nullptr) {
        control->setX(place.x);
        control->setY(place.y);
        // Zero or less leaves the control's own size alone, so a place of just two numbers moves
        // it without resizing it.
        if (place.width > 0) control->setWidth(place.width);
        if (place.height > 0) control->setHeight(place.height);
        if (parent)
            parent->addChild(control);
        else
            framework->addChildAt(control, 1000);
        return control;
    }

    /// 0xRRGGBB
    int pixel(int x, int y) const { return int(Engine::instance().capture()->pixel(x, y) & 0xFFFFFF); }

    // No time passes between press and release. A test that holds the button down has to use
    // machine.window itself.
    void click(double x, double y) {
        machine.window->press(x, y);
        machine.window->release(x, y);
        machine.advance(20);
    }
    void key(int code, Modifiers modifiers = {}) {
        machine.window->keyDown(code, modifiers);
        machine.window->keyUp(code, modifiers);
        machine.advance(20);
    }
    void type(const std::string& text) {
        machine.window->type(text);
        machine.advance(20);
    }

    // Has to be declared before the stage, whose initialiser uses machine.window: members are
    // built in this order and destroyed in reverse.
    TestEngine machine;
    const Ref<Stage> stage = make<Stage>(machine.window);
    const Ref<Sprite> root = make<Sprite>();
    const Ref<DisplayFramework> framework = make<DisplayFramework>(make<EngineStage>());
};

// Returns how often the signal fires during act. The listener refers to the local count, so it
// must be gone before the return; removeAll also takes away listeners the caller had added.
inline int counted(UISignal<>& signal, const std::function<void()>& act) {
    int count = 0;
    signal.add(unowned([&] { ++count; }));
    act();
    signal.removeAll();
    return count;
}

}  // namespace brinvale
