/*
 * Implements the stage, textures, framework and controls that the UI needs from a back-end, all in
 * memory. Controls made by Framework report each native setter to its list of writes, and
 * Framework keeps the root's children in a plain vector. Screen ties it together: its machine
 * steps the clock, which drives the shared tweens and the stage's frame signal, and its pointer
 * methods search the root's children for hit zones and call them directly. A test builds a Screen,
 * shows controls, plays frames so that pending work is done, and then reads the writes or the
 * controls.
 */
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "base/Turn.h"
#include "doubles/TestPlatform.h"
#include "tween/Tweens.h"
#include "ui/base/GroupUIControl.h"
#include "ui/base/Position.h"
#include "ui/base/UIHitZone.h"
#include "ui/base/UITextFormat.h"
#include "ui/base/layout/UILayout.h"
#include "ui/gpu/GpuFilters.h"

// A back-end without a screen, for every test of the UI: it writes down what it is told to show, and plays frames and
// the pointer.

namespace brinvale::headless {

/// What a control told its native part.
struct NativeWrite {
    // Tells which control wrote and does not keep it alive, so compare the address only while the
    // control is known to exist.
    const UIControl* control;
    std::string what;
    // All kinds of values are kept as a number: visible is 1 or 0, and colours and child indices
    // are converted.
    double value;
};

class Stage : public UIStage {
public:
    Stage(double width, double height) : _width(width), _height(height) {}
    double width() const override { return _width; }
    double height() const override { return _height; }
    bool hasTouchScreen() const override { return touch; }
    // Both sides are set before anybody is told, so a listener never sees the new width with the
    // old height.
    void resize(double width, double height) {
        _width = width;
        _height = height;
        resized.dispatch();
    }
    // Tests set this directly; nobody is told of the change.
    bool touch = false;

private:
    double _width, _height;
};

// One class serves as plain, three-part and nine-part texture, so what a texture was made as shows
// only in its name and edges.
class Texture : public Object, public virtual Scale3Texture, public virtual Scale9Texture {
public:
    Texture(std::string name, double width, double height) : name(std::move(name)), _width(width), _height(height) {}
    double width() const override { return _width; }
    double height() const override { return _height; }
    // The texture is its own source, which lets textureFrom recognise it when it is handed back.
    // It has to be held by a Ref for this.
    Ref<Object> source() const override { return std::const_pointer_cast<Object>(shared_from_this()); }
    void dispose() override { Object::dispose(); }
    Ref<UITexture> setDebugId(const std::string& id) override {
        name = id;
        return refOf<UITexture>(this);
    }
    double firstRegion() const override { return edges.x; }
    double secondRegion() const override { return edges.width; }
    bool horizontal() const override { return isHorizontal; }
    UIRectangle slice() const override { return edges; }

    std::string name;
    // For nine parts this is the slice itself. For three parts x holds the first region and width
    // the second, and the other two stay 0.
    UIRectangle edges;
    bool isHorizontal = true;

private:
    double _width, _height;
};

class Framework : public UIFramework {
public:
    using UIFramework::UIFramework;
    void init() override;

    Ref<UIGroup> createGroup() override;
    Ref<Image> createImage() override;
    Ref<Label> createLabel() override;
    Ref<TextInput> createTextInput() override;
    Ref<UIHitZone> createInteraction(UIControl& target) override { return make<UIHitZone>(target, *this); }
    // One of our own textures gives a new one with the same name and size, not the same object.
    // Anything else, null included, gives an empty texture named "data".
    Ref<UITexture> textureFrom(const Ref<Object>& data) override {
        const auto* texture = dynamic_cast<Texture*>(data.get());
        return texture ? make<Texture>(texture->name, texture->width(), texture->height())
                       : make<Texture>("data", 0, 0);
    }
    // The name carries the colour in decimal, so quadFrom(255) is called "quad 255" and a test can
    // recognise it. The second argument leaves no trace.
    Ref<UITexture> quadFrom(int color, double = 1) override {
        return make<Texture>("quad " + std::to_string(color), 1, 1);
    }
    // The new texture keeps the size of the whole; only the two regions are noted, packed into
    // edges.
    Ref<UITexture> scale3From(const Ref<UITexture>& texture, int first, int second, bool horizontal) override {
        const auto sliced = make<Texture>("scale3", texture->width(), texture->height());
        sliced->edges = {static_cast<double>(first), 0, static_cast<double>(second), 0};
        sliced->isHorizontal = horizontal;
        return sliced;
    }
    Ref<UITexture> scale9From(const Ref<UITexture>& texture, const UIRectangle& slice) override {
        const auto sliced = make<Texture>("scale9", texture->width(), texture->height());
        sliced->edges = slice;
        return sliced;
    }

    void setRoot(const Ref<Object>&) override {}
    // Compares addresses, and counts only what lies directly under the root, not what lies deeper
    // in a group.
    bool isRoot(const IBaseControl& control) const override {
        return std::ranges::find(shown, &control, &Ref<IBaseControl>::get) != shown.end();
    }
    // An index past the end puts the child on top: 9 with two shown becomes 2. A negative one does
    // the same, as it turns into a huge unsigned number.
    void addChildAt(const Ref<IBaseControl>& child, int index) override {
        shown.insert(shown.begin() + std::min<std::size_t>(index, shown.size()), child);
    }
    void removeChild(const Ref<IBaseControl>& child) override { std::erase(shown, child); }

    /// What lies under the root, from the bottom up.
    std::vector<Ref<IBaseControl>> shown;
    // In the order of the calls, from all controls together. Nothing here empties it, so a test
    // that cares only about later writes clears it first.
    std::vector<NativeWrite> writes;

protected:
    // The root's children are let go first: they hold the framework while it holds them, and the
    // ring would keep both alive.
    void onDispose() override {
        shown.clear();
        UIFramework::onDispose();
    }
};

/// The native half of every control.
template <class Base>
class Native : public Base {
public:
    // Takes the concrete Framework, not the interface, because the list of writes exists only
    // there.
    explicit Native(Framework& framework) : Base(framework), _screen(framework) {}

    // There is no separate display object; the control stands for its own native part.
    Ref<Object> nativePart() const override { return refOf(const_cast<Native*>(this)); }
    // Adds up positions from the control to the outermost parent, leaving rotation out. A point 1,
    // 2 in a control at 10, 20 inside a group at 100, 0 comes out as 111, 22.
    UIPoint localToGlobal(const UIPoint& local) const override {
        const UIPoint outer{this->x() + local.x, this->y() + local.y};
        const auto parent = this->parent();
        return parent ? parent->localToGlobal(outer) : outer;
    }

    void setNativeX(double x) override { write("x", x); }
    void setNativeY(double y) override { write("y", y); }
    void setNativeWidth(double width) override {
        write("width", width);
        // UIGroup does work of its own in this setter, so it must still run after the write is
        // noted. The choice is made at compile time, and other controls only take the note.
        if constexpr (std::derived_from<Base, UIGroup>) Base::setNativeWidth(width);
    }
    void setNativeHeight(double height) override {
        write("height", height);
        if constexpr (std::derived_from<Base, UIGroup>) Base::setNativeHeight(height);
    }
    void setNativeRotation(double rotation) override { write("rotation", rotation); }
    void setNativeAlpha(double alpha) override { write("alpha", alpha); }
    void setNativeColor(int color) override { write("color", color); }
    void setNativeVisible(bool visible) override { write("visible", visible); }

protected:
    // Notes every call, even one that repeats the value before it, so tests can also count
    // needless writes.
    void write(const char* what, double value) { _screen.writes.push_back({this, what, value}); }

private:
    Framework& _screen;  // the control holds it
};

class Group : public Native<UIGroup> {
public:
    using Native::Native;
    void setVeil(bool) override {}
    const ClassTable& type() const override { return classTable(); }
    // The table is built at the first call, and asks for its parent's table in the same way, so
    // the order in which static objects are set up does not matter.
    static const ClassTable& classTable() {
        static const ClassTable table =
            ClassTable::of<Group>("Group", UIGroup::classTable()).creatable(madeWithFramework<Group, Framework>);
        return table;
    }

protected:
    // The write belongs to the group and its value is the index; which child it was is not noted.
    void addChildNative(IBaseControl&, int index) override { write("add", index); }
    void removeChildNative(IBaseControl&, int index) override { write("remove", index); }
};

class Picture : public Native<UIControl>, public virtual Image {
public:
    using Native::Native;
    UIFramework& framework() const override { return UIControl::framework(); }
    const Ref<UITexture>& skin() const override { return _skin; }
    // The measured size follows the skin, and without a skin it goes back to 0 by 0.
    void setSkin(const Ref<UITexture>& skin) override {
        _skin = skin;
        setMeasuredWidth(skin ? skin->width() : 0);
        setMeasuredHeight(skin ? skin->height() : 0);
    }
    const Ref<Position>& cutOut() const override { return _cutOut; }
    void setCutOut(const Ref<Position>& cutOut) override { _cutOut = cutOut; }
    // The copy comes from the framework like any other image and takes over content and layout
    // data, but not the place of the original.
    Ref<Image> clone() override {
        const auto copy = framework().createImage();
        copy->setSkin(_skin);
        copy->setLayoutData(layoutData());
        copy->setTooltip(tooltip());
        return copy;
    }

    const ClassTable& type() const override { return classTable(); }
    // Registered as "Image", not by its C++ name, because that is the name the framework's class
    // map is asked for.
    static const ClassTable& classTable() {
        static const ClassTable table = ClassTable::of<Picture>("Image", UIControl::classTable())
                                            .property("skin", "UITexture", &Picture::skin, &Picture::setSkin)
                                            .property("cutOut", "Position", &Picture::cutOut, &Picture::setCutOut)
                                            .creatable(madeWithFramework<Picture, Framework>);
        return table;
    }

private:
    Ref<UITexture> _skin;
    Ref<Position> _cutOut;
};

/// Every character is 10 wide and 20 high.
template <class Interface>
class Text : public Native<UIControl>, public virtual Interface {
public:
    using Native::Native;
    const std::string& text() const override { return _text; }
    // Setting the same text again leaves the measured size alone. "ship" measures 40 by 20, which
    // makes layouts easy to work out by hand.
    void setText(const std::string& text) override {
        if (text == _text) return;
        _text = text;
        setMeasuredWidth(textWidth());
        setMeasuredHeight(textHeight());
    }
    const Ref<UITextFormat>& textFormat() const override { return _format; }
    void setTextFormat(const Ref<UITextFormat>& format) override { _format = format; }
    bool wordWrap() const override { return _wrap; }
    // Only remembered, like the greatest width below: the text is measured as one line whatever
    // these say.
    void setWordWrap(bool wrap) override { _wrap = wrap; }
    int textColor() const override { return _color; }
    void setTextColor(int color) override { _color = color; }
    double maxMeasuredWidth() const override { return _maxWidth; }
    void setMaxMeasuredWidth(double width) override { _maxWidth = width; }
    // Counts bytes, so a letter outside ASCII measures wider than 10 in UTF-8.
    double textWidth() const override { return 10.0 * static_cast<double>(_text.size()); }
    double textHeight() const override { return _text.empty() ? 0 : 20; }
    // Always makes a label, for an input as well, so what belongs only to inputs is not carried
    // over.
    Ref<Label> clone() override {
        const auto copy = framework().createLabel();
        copy->setText(_text);
        copy->setTextFormat(_format);
        copy->setLayoutData(layoutData());
        copy->setTooltip(tooltip());
        return copy;
    }

private:
    std::string _text;
    Ref<UITextFormat> _format;
    bool _wrap = false;
    int _color = -1;
    double _maxWidth = 0;
};

class TextLabel : public Text<Label> {
public:
    using Text::Text;
    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable() {
        static const ClassTable table =
            ClassTable::of<TextLabel>("Label", UIControl::classTable())
                .property("text", "String", &TextLabel::text, &TextLabel::setText)
                .property("textFormat", "UITextFormat", &TextLabel::textFormat, &TextLabel::setTextFormat)
                .property("textColor", "Int", &TextLabel::textColor, &TextLabel::setTextColor)
                .property("wordWrap", "Bool", &TextLabel::wordWrap, &TextLabel::setWordWrap)
                .property("maxMeasuredWidth", "Float", &TextLabel::maxMeasuredWidth, &TextLabel::setMaxMeasuredWidth)
                .creatable(madeWithFramework<TextLabel, Framework>);
        return table;
    }
};

class Input : public Text<TextInput> {
public:
    using Text::Text;
    const std::string& promptText() const override { return _prompt; }
    void setPromptText(const std::string& text) override { _prompt = text; }
    const Ref<UITextFormat>& promptTextFormat() const override { return _promptFormat; }
    void setPromptTextFormat(const Ref<UITextFormat>& format) override { _promptFormat = format; }
    bool displayAsPassword() const override { return _hidden; }
    void setDisplayAsPassword(bool hide) override { _hidden = hide; }
    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable() {
        static const ClassTable table =
            ClassTable::of<Input>("TextInput", UIControl::classTable())
                .property("text", "String", &Input::text, &Input::setText)
                .property("textFormat", "UITextFormat", &Input::textFormat, &Input::setTextFormat)
                .property("textColor", "Int", &Input::textColor, &Input::setTextColor)
                .property("wordWrap", "Bool", &Input::wordWrap, &Input::setWordWrap)
                .property("maxMeasuredWidth", "Float", &Input::maxMeasuredWidth, &Input::setMaxMeasuredWidth)
                .property("promptText", "String", &Input::promptText, &Input::setPromptText)
                .property("promptTextFormat", "UITextFormat", &Input::promptTextFormat, &Input::setPromptTextFormat)
                .property("displayAsPassword", "Bool", &Input::displayAsPassword, &Input::setDisplayAsPassword)
                .creatable(madeWithFramework<Input, Framework>);
        return table;
    }
    // Sounded only by enter, not by setText, so a test can tell the player's typing from text set
    // by the program.
    UISignal<>& onChange() override { return _changed; }
    UISignal<>& onEnter() override { return _entered; }

    /// The player writes something else.
    void enter(const std::string& text) {
        // The text is in place before listeners are called, so they read the new one. They are
        // called even if the text is the same as before.
        setText(text);
        _changed.dispatch();
    }

private:
    std::string _prompt;
    Ref<UITextFormat> _promptFormat;
    bool _hidden = false;
    UISignal0 _changed, _entered;
};

// Defined down here because the tables and the make calls need the complete control classes. The
// base fills the class map first, so the classes set afterwards are the ones found under their
// names.
inline void Framework::init() {
    UIFramework::init();
    for (const ClassTable* table :
         {&Group::classTable(), &Picture::classTable(), &TextLabel::classTable(), &Input::classTable()})
        classMap().set(table->name(), table);
    addFilterClasses(classMap());
}
inline Ref<UIGroup> Framework::createGroup() { return make<Group>(*this); }
inline Ref<Image> Framework::createImage() { return make<Picture>(*this); }
inline Ref<Label> Framework::createLabel() { return make<TextLabel>(*this); }
inline Ref<TextInput> Framework::createTextInput() { return make<Input>(*this); }

/// A view factory without views, for tests of composite controls.
class Factory : public Object, public IUIFactory {
public:
    explicit Factory(UIFramework& framework) : _framework(refOf(&framework)) {}
    UIFramework& framework() const override { return *_framework; }
    // There are no views, so a control under test must be able to do without one.
    Ref<IView> generateView(const std::string&) override { return nullptr; }

private:
    Ref<UIFramework> _framework;
};

/// The whole thing: a machine with a stepped clock, a stage, a framework and a pointer. Positions are in UI units.
///
///     headless::Screen screen;
///     auto label = screen->createLabel();
///     screen.show(label);
///     screen.frames();
///     screen.click(10, 10);
class Screen {
public:
    // The members are made in the order of their declaration, which the chain from stage to
    // framework to factory needs. The scale is fixed at 1 so that UI units and device units agree
    // until a test changes it.
    explicit Screen(double width = 1440, double height = 1080)
        : stage(make<Stage>(width, height)), framework(make<Framework>(stage)), factory(make<Factory>(*framework)) {
        framework->setDeviceScale(1);
        // The shared tweens get exactly the milliseconds the machine was advanced by, so
        // animations in tests do not depend on real time.
        machine.loop().onTweens.add(unowned([](int ms) { tweens().advance(ms); }));
        // Holds its own reference to the stage instead of pointing at the Screen.
        machine.loop().onUpdate.add(unowned([stage = stage] { stage->frame.dispatch(); }));
    }
    ~Screen() {
        // The tweens are shared by the whole program and would run on into the next test. They go
        // before the framework, so that none of them moves a control that is already disposed.
        tweens().reset();
        framework->dispose();
    }

    Framework* operator->() const { return framework.get(); }
    Framework& operator*() const { return *framework; }

    /// A group with a place of its own, in another one if there is one.
    Ref<UIGroup> group(UIRectangle place = {}, const Ref<UIGroup>& parent = nullptr) const {
        const auto group = framework->createGroup();
        put(group, place, parent);
        return group;
    }
    /// Gives a control a fixed place.
    void put(const Ref<IBaseControl>& control, const UIRectangle& place, const Ref<UIGroup>& parent = nullptr) const {
        // A zero means "leave it alone" and cannot be used to set one: {0, 20, 100, 0} sets y and
        // width, and keeps x and the measured height. The parent comes last, so it receives a
        // child that already has its place.
        if (place.x != 0) control->setX(place.x);
        if (place.y != 0) control->setY(place.y);
        if (place.width != 0) control->setWidth(place.width);
        if (place.height != 0) control->setHeight(place.height);
        if (parent) parent->addChild(control);
    }
    void show(const Ref<IBaseControl>& control) const {
        // The index is the number of controls shown so far, which puts the new one on top.
        framework->addChildAt(control, static_cast<int>(framework->shown.size()));
    }

    /// Plays frames.
    void frames(int count = 1) {
        // About a sixtieth of a second each, so frames(60) comes to 1020 ms.
        for (int i = 0; i < count; ++i) machine.advance(17);
    }

    // The pointer. Controls hear of it from the one on top outwards, then everybody does.

    void move(double x, double y) {
        // The new zones are stored before anybody is told. Zones no longer under the pointer hear
        // out, while all those now under it hear over, also the ones that had it before. Going
        // from a button to the panel around it, the button hears out and the panel hears over once
        // more.
        const auto now = zonesAt({x, y});
        const auto before = std::exchange(_over, now);
        for (const auto& zone : before)
            if (std::ranges::find(now, zone) == now.end()) zone->nativeOut();
        for (const auto& zone : now) zone->nativeOver();
        // The stage speaks in device units: at a scale of 2, a move to 10, 10 is told as 20, 20.
        stage->moved.dispatch(device(x), device(y), _isDown);
    }
    void press(double x, double y) {
        // The pointer has to arrive first, so that the zones pressed are the ones at this place
        // and not at the last one.
        move(x, y);
        _isDown = true;
        _pressed = _over;
        for (const auto& zone : _pressed) zone->nativeDown();
        stage->pressed.dispatch(device(x), device(y), true);
    }
    void release(double x, double y) {
        // Still counts as held down during this move, so releasing somewhere else is seen as a
        // drag that ends there.
        move(x, y);
        _isDown = false;
        // Emptied before the zones are called, so the press is over by the time they react.
        const auto pressed = std::exchange(_pressed, {});
        // Over empty ground the zones that were pressed still hear the up, so that a button does
        // not stay down. Otherwise it goes to whatever lies there now.
        const auto hears = _over.empty() ? pressed : _over;
        for (const auto& zone : hears) zone->nativeUp();
        // A click needs the same zones under the pointer at both ends. Pressing a button and
        // letting go beside it gives an up but no click.
        if (!hears.empty() && _over == pressed)
            for (const auto& zone : hears) zone->nativeClick();
        stage->released.dispatch(device(x), device(y), false);
    }
    void click(double x, double y) {
        press(x, y);
        release(x, y);
    }
    // Leaves the pointer where it was: no zone hears over or out, and the stage is told nothing.
    void wheel(double x, double y, double delta) {
        for (const auto& zone : zonesAt({x, y})) zone->nativeWheel(delta);
    }

    // Declared first, so that it is made before the UI and taken down after it.
    TestPlatform machine;
    const Ref<Stage> stage;
    const Ref<Framework> framework;
    const Ref<Factory> factory;

private:
    using Zones = std::vector<Ref<UIHitZone>>;

    double device(double length) const { return length * framework->deviceScale(); }

    Zones zonesAt(const UIPoint& point) const {
        Zones zones;
        // From the top down, and the first control that takes the pointer ends the search, so
        // whatever it covers hears nothing.
        for (auto control = framework->shown.rbegin(); control != framework->shown.rend(); ++control)
            if (find(**control, point, zones)) break;
        return zones;
    }
    /// Collects the zones under the point, the innermost first. Tells whether anything takes the pointer there.
    static bool find(IBaseControl& control, const UIPoint& point, Zones& zones) {
        // Whatever is shown or added must be a UIControl; the cast throws for anything else.
        auto& self = dynamic_cast<UIControl&>(control);
        // An invisible control hides everything in it from the pointer too.
        if (!self.visible()) return false;
        bool hit = false;
        // A composite control has no children of its own to look through; they lie in its
        // container.
        if (const auto* composite = dynamic_cast<GroupUIControl*>(&control))
            hit = find(*composite->container(), point, zones);
        if (const auto* group = dynamic_cast<UIGroup*>(&control))
            for (int i = group->numChildren() - 1; i >= 0 && !hit; --i) hit = find(*group->getChildAt(i), point, zones);
        // Asked only if nothing inside was hit. A control without a zone does not take the pointer
        // itself, so empty space in a plain group lets it through to what lies below.
        if (!hit && self.hasInteraction()) hit = self.interaction().hitTest(point);
        // Added after the search inside, which gives the order from the innermost outwards. A
        // panel with a zone also hears of a hit on its button, without being tested itself.
        if (hit && self.hasInteraction()) zones.push_back(refOf(&self.interaction()));
        return hit;
    }

    // Kept between calls, so a zone whose control was removed in the meantime is still there to
    // hear its out or up.
    Zones _over, _pressed;
    bool _isDown = false;
};

}  // namespace brinvale::headless
