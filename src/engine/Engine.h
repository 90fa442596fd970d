#pragma once

#include <memory>
#include <string>

#include "engine/Batcher.h"
#include "engine/DoubleClick.h"
#include "engine/FramePace.h"
#include "engine/Input.h"
#include "engine/Node.h"
#include "engine/TextureManager.h"

namespace brinvale {

class FontSkin;

/// What the engine draws on and hears from.
class EngineContext {
public:
    /// The stage, in pixels.
    int width() const { return _window ? _window->width() : 0; }
    int height() const { return _window ? _window->height() : 0; }
    /// The part of the stage that no notch or rounded corner hides.
    Rect safeArea() const { return {0, 0, static_cast<double>(width()), static_cast<double>(height())}; }

    UISignal2<int, int> onResize;

    /// Everything that the pointer does, after the elements under it have heard. Positions are stage pixels.
    UISignal1<const MouseInput&> onMouse;
    UISignal1<KeyEvent&> onKeyDown;
    UISignal1<KeyEvent&> onKeyUp;

    /// The text of the scene that the player writes. It and a text field of the stage never have the keys together.
    const Ref<FontSkin>& focus() const { return _focus; }
    void setFocus(const Ref<FontSkin>& text);

    /// The window itself: activation, cursor, typed text.
    const Ref<Window>& window() const { return _window; }

private:
    friend class Engine;
    Ref<Window> _window;
    Ref<FontSkin> _focus;
};

/// A picture of its own over the scene. It is drawn last, in stage pixels, and hears the pointer first.
class Overlay : public Object {
public:
    virtual void render(Batcher& batcher) = 0;

    /// Tells whether it has taken the input; the scene below then finds nothing under the pointer.
    virtual bool onMouse(const MouseInput&) { return false; }
    /// What of it would take a press there.
    virtual Ref<Object> taker(const Point&) { return nullptr; }
};

/// Draws the game. There is one for the process, made when somebody first asks for it; it works once it has been
/// initialized with a window.
///
/// A frame tells onUpdate, then onPreRender, then draws the scene in the order of its nodes, and the overlay on top.
class Engine : public Object {
public:
    Engine();
    ~Engine() override;

    /// A fresh one once the last has been disposed of, as a restart of the game does.
    static Engine& instance();

    /// Takes the window's graphics. One of the two signals follows in a later turn; after a failure it may be tried
    /// again.
    void initialize(const Ref<Window>& window);
    bool isInitialized() const { return _batcher && !isDisposed(); }
    UISignal0 onInitialized;
    UISignal1<const std::string&> onFailed;

    /// Milliseconds since the last frame.
    UISignal1<int> onUpdate;
    int frameTime() const { return _frameTime; }
    /// The frame listeners' last chance to change what is about to be drawn.
    UISignal0 onPreRender;

    EngineContext& context() { return _context; }
    TextureManager& textures() { return _textures; }
    /// Draws; only once the engine is initialized.
    Batcher& batcher();

    /// The scene.
    const Ref<Node>& root() const { return _root; }
    const Ref<Overlay>& overlay() const { return _overlay; }
    void setOverlay(Ref<Overlay> overlay) { _overlay = std::move(overlay); }

    /// 0xRRGGBB.
    void setBackground(int color) { _background = color; }

    /// With 2 or 4, the edges of 3D scenes are smooth; 0 for none.
    int antiAliasing() const { return _antiAliasing; }
    void setAntiAliasing(int samples);

    /// Where nobody looks, frames are gone through but not painted. capture() paints all the same.
    void setPainting(bool paints) { _paints = paints; }

    FramePace& pace() { return _pace; }
    DoubleClick& doubleClick() { return _doubleClick; }

    /// Logs after every frame what OpenGL has against it. For testers: it makes the processor wait for the graphics.
    void setErrorChecking(bool checks) { _checksErrors = checks; }

    /// How deep 3D scenes reach.
    double farPlane() const { return _farPlane; }
    void setFarPlane(double distance) { _farPlane = distance; }

    /// The graphics driver's own description.
    const std::string& driver() const { return _driver; }

    /// A frame's two steps. The platform's loop calls them once the engine is initialized.
    void update(int milliseconds);
    void draw();

    /// The scene and the overlay as they are now.
    Ref<Bitmap> capture();

    void init() override;

protected:
    void onDispose() override;

private:
    using Cameras = std::vector<Ref<Camera>>;

    void start(const Ref<Window>& window);
    void render();
    void checkErrors() const;
    void render(Node& node, const Cameras& cameras);
    template <class Visit>
    static void visitUnderMouse(Node& node, const Cameras& cameras, const MouseInput& input, const Visit& visit);
    void hearMouse(MouseInput input);
    void tellMouse(MouseInput& input);
    /// What of the interface would take a press there.
    Ref<Object> takerOf(const MouseInput& press) const;
    Cameras cameras() const;

    EngineContext _context;
    TextureManager _textures;
    std::unique_ptr<Batcher> _batcher;
    FramePace _pace;
    Ref<Node> _root;
    Ref<Overlay> _overlay;
    std::string _driver;
    double _farPlane = 5000;
    int _frameTime = 0, _background = 0, _antiAliasing = 0;
    bool _checksErrors = false, _paints = true;

    DoubleClick _doubleClick;
};

}  // namespace brinvale
