#pragma once

#include <functional>
#include <map>

#include "engine/display/Sprite.h"

namespace brinvale {

class TextField;

/// The root of the display list: the whole window, in pixels. The program makes one for its window; it is drawn over
/// the engine's scene and hears the pointer first. The stage's own pointer signals come last, wherever the pointer is.
class Stage : public Sprite {
public:
    explicit Stage(Ref<Window> window);

    /// The process's stage; none before the program has made it.
    static Ref<Stage> current();

    const Ref<Window>& window() const { return _window; }
    double width() const override { return _window->width(); }
    double height() const override { return _window->height(); }

    UISignal2<int, int>& onResize() { return _window->onResize; }
    /// The window comes to the front, and leaves it. Listeners of a higher priority hear first.
    UISignal0& onActivate(int priority = 0) { return _onActivate[priority]; }
    UISignal0& onDeactivate(int priority = 0) { return _onDeactivate[priority]; }

    UISignal1<const MouseInput&> onMove;
    /// Every key, before the text field that has the focus takes it. A prevented default keeps it from the field.
    UISignal1<KeyEvent&> onKeyDown;
    UISignal1<KeyEvent&> onKeyUp;

    /// The text field that the keys go to. One that leaves the stage loses them. Tab passes them on to the next field
    /// that can be written in, and with Shift to the one before.
    const Ref<TextField>& focus() const { return _focus; }
    void setFocus(const Ref<TextField>& field);
    /// Whether keys are letters now, and no shortcuts.
    bool isWriting() const;

    /// What the pointer would find there; none where it goes on to the engine's scene.
    Ref<DisplayObject> objectAt(const Point& point);

    /// Shows a hand wherever the pointer is. Over buttons and links it is shown without that.
    void setHandCursor(bool hand);

    void init() override;

protected:
    void onDispose() override;

private:
    class Layer;
    using Path = std::vector<Ref<DisplayObject>>;  ///< from the object under the pointer up to the stage's child

    void attach();
    bool takeMouse(const MouseInput& input);
    void tellMouse(const MouseInput& input);
    void hover(const Path& path, const MouseInput& input);
    static void tell(const Path& path, Signal Signals::*signal, const MouseInput& input);
    void updateCursor(const Path& path, const Point& point);
    void activate();
    void deactivate();
    void pressKey(KeyEvent& event);
    void releaseKey(KeyEvent& event);
    void typeText(const std::string& text);
    void composeText(const std::string& text);
    Path pathAt(const Point& point);
    Ref<TextField> presentFocus();
    void passFocus(bool backwards);

    Ref<Window> _window;
    Ref<Layer> _layer;
    Ref<TextField> _focus;
    std::vector<Weak<DisplayObject>> _hovered;
    Weak<DisplayObject> _pressed;
    std::map<int, UISignal0, std::greater<>> _onActivate, _onDeactivate;
    bool _hand = false, _overButton = false, _keepsText = false;
};

}  // namespace brinvale
