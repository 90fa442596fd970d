/*
 * Makes the controls and textures of the UI out of display objects and bitmaps, and connects them
 * to a root sprite. The create methods each return the display version of a control, while the
 * texture methods wrap a bitmap or slice a texture that this framework made. setRoot() has to come
 * before children are added or removed, since both go straight to the root. The tooltip layer and
 * the root may arrive in either order: each step calls showTooltipLayer(), which acts once both
 * are there.
 */
#include "ui/display/DisplayFramework.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "engine/display/DisplayFilter.h"
#include "engine/display/FormattedText.h"
#include "engine/display/Stage.h"
#include "ui/base/UIError.h"
#include "ui/display/DisplayGroup.h"
#include "ui/display/DisplayHitZone.h"
#include "ui/display/DisplayImage.h"
#include "ui/display/DisplayPackageLoader.h"
#include "ui/display/DisplayTextInput.h"
#include "ui/display/DisplayTextures.h"

namespace brinvale {

namespace {

constexpr int QUAD_SIDE = 50;

// Gives null when the control's native part is no display object.
Ref<DisplayObject> objectOf(const IBaseControl& control) {
    return std::dynamic_pointer_cast<DisplayObject>(control.nativePart());
}

// Slicing needs the framework's own texture class, so a null or foreign texture throws here
// instead of reaching the constructors.
const DisplayUITexture& ownTexture(const Ref<UITexture>& texture) {
    if (const auto* own = dynamic_cast<const DisplayUITexture*>(texture.get())) return *own;
    throw UIError("Only a texture of the same framework can be sliced");
}

}  // namespace

void DisplayFramework::init() {
    UIFramework::init();
    setTweenDataEnabled(false);
    setSpineAnimationsEnabled(false);
    ClassMap& classes = classMap();
    classes.set("Group", &DisplayGroup::classTable());
    classes.set("Image", &DisplayImage::classTable());
    classes.set("Label", &DisplayLabel::classTable());
    classes.set("TextInput", &DisplayTextInput::classTable());
    classes.set("TextFormat", &TextFormat::classTable());
    // The filters are entered under the names in their own class tables, so a new kind in that
    // list needs no line here.
    for (const ClassTable* filter : DisplayFilter::kinds()) classes.set(filter->name(), filter);
}

void DisplayFramework::onDispose() {
    UIFramework::onDispose();
    // The framework keeps the bitmaps made by quadFrom() and disposes of them here, so quad
    // textures are usable only as long as it is.
    for (const auto& quad : _quads) quad->dispose();
    _quads.clear();
    _root = nullptr;
}

// Controls and textures

Ref<UIGroup> DisplayFramework::createGroup() { return make<DisplayGroup>(*this); }
Ref<Image> DisplayFramework::createImage() { return make<DisplayImage>(*this); }
Ref<Label> DisplayFramework::createLabel() { return make<DisplayLabel>(*this); }
Ref<TextInput> DisplayFramework::createTextInput() { return make<DisplayTextInput>(*this); }
Ref<UIHitZone> DisplayFramework::createInteraction(UIControl& target) { return make<DisplayHitZone>(target, *this); }
Ref<UIPackageLoader> DisplayFramework::newPackageLoader() { return make<DisplayPackageLoader>(*this); }

Ref<UITexture> DisplayFramework::textureFrom(const Ref<Object>& data) {
    if (const auto bitmap = std::dynamic_pointer_cast<Bitmap>(data)) return make<DisplayUITexture>(bitmap);
    throw UIError("A texture is made of a bitmap or of another texture's source");
}

Ref<UITexture> DisplayFramework::quadFrom(int color, double alpha) {
    // An alpha of 0.5 gives 127.5, cut to 127, and this goes into the top eight bits above the
    // colour. Clamping keeps an alpha below 0 or above 1 from spoiling the shift.
    const auto opacity = static_cast<std::uint32_t>(std::clamp(std::floor(alpha * 255), 0.0, 255.0));
    // The colour may bring an opacity of its own.
    _quads.push_back(make<Bitmap>(QUAD_SIDE, QUAD_SIDE, opacity << 24 | static_cast<std::uint32_t>(color)));
    return make<DisplayQuadTexture>(_quads.back());
}

Ref<UITexture> DisplayFramework::scale3From(const Ref<UITexture>& texture, int firstRegion, int secondRegion,
                                            bool horizontal) {
    return make<DisplayScale3Texture>(ownTexture(texture), firstRegion, secondRegion, horizontal);
}

Ref<UITexture> DisplayFramework::scale9From(const Ref<UITexture>& texture, const UIRectangle& slice) {
    return make<DisplayScale9Texture>(ownTexture(texture), slice);
}

void applyFilters(DisplayObject& object, const Value::List& filters) {
    std::vector<Ref<DisplayFilter>> known;
    for (const Value& item : filters)
        if (auto filter = item.asObject<DisplayFilter>()) known.push_back(std::move(filter));
    object.setFilters(std::move(known));
}

// The root

void DisplayFramework::setRoot(const Ref<Object>& root) {
    const auto sprite = std::dynamic_pointer_cast<Sprite>(root);
    // Throws before anything is stored, so a wrong root leaves the former one in place.
    if (!sprite) throw UIError("The UI is shown in a sprite, and the root is no display-object container");
    _root = sprite;
    // Only a plain sprite has its mouse input switched on; a stage keeps the settings it came
    // with.
    if (!std::dynamic_pointer_cast<Stage>(root)) {
        sprite->setMouseEnabled(true);
        sprite->setMouseChildren(true);
    }
    showTooltipLayer();
    fitRoot();
}

Ref<UIGroup> DisplayFramework::initTooltipLayer() {
    const auto layer = UIFramework::initTooltipLayer();
    showTooltipLayer();
    return layer;
}

void DisplayFramework::showTooltipLayer() {
    // Does nothing until both the root and the layer exist.
    if (_root && tooltipLayer()) _root->addChild(objectOf(*tooltipLayer()));
}

/// Layouts look for the root above them, and what lies right on it has no parent among the controls.
bool DisplayFramework::isRoot(const IBaseControl& control) const {
    const auto object = objectOf(control);
    // Without a root, or for a control without a display object, the answer is no.
    return _root && object && (object == _root || object->parent() == _root);
}

void DisplayFramework::addChildAt(const Ref<IBaseControl>& child, int index) {
    // A negative index counts as 0, as the cast would otherwise turn it into a huge position.
    _root->addChildAt(objectOf(*child), static_cast<std::size_t>(std::max(index, 0)));
}

void DisplayFramework::removeChild(const Ref<IBaseControl>& child) { _root->removeChild(*objectOf(*child)); }

void DisplayFramework::stopInteraction() {
    if (!_root) return;
    // Both switches are needed: the first stops the root itself as a mouse target, the second what
    // lies on it. Setting a plain sprite as root switches them on again.
    _root->setMouseEnabled(false);
    _root->setMouseChildren(false);
}

// The stage

void DisplayFramework::fitRoot() {
    // The device scale goes only to a plain sprite; a stage is left unscaled.
    if (!_root || dynamic_cast<Stage*>(_root.get())) return;
    _root->setScaleX(deviceScale());
    _root->setScaleY(deviceScale());
}

const ClassTable& DisplayFramework::classTable() {
    static const ClassTable table = ClassTable::of<DisplayFramework>("DisplayFramework", UIFramework::classTable());
    return table;
}

}  // namespace brinvale
