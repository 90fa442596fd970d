/*
 * Ties the UI framework to the engine's GUI. It makes the controls and textures that the engine
 * draws, hangs them under the root element of a GuiComponent and fits a camera to the stage.
 * Tooltip layer, size and atlas order may be settled before there is a root, as setRoot() applies
 * them again. Adding or removing children and showing a blur need the root first. Frameworks that
 * are given no camera share one.
 */
#include "ui/gpu/GpuFramework.h"

#include <algorithm>

#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "engine/Camera.h"
#include "engine/Engine.h"
#include "engine/FontSkin.h"
#include "ui/base/UIError.h"
#include "ui/base/UITextFormat.h"
#include "ui/base/UITrace.h"
#include "ui/gpu/GpuFilters.h"
#include "ui/gpu/GpuGroup.h"
#include "ui/gpu/GpuHitZone.h"
#include "ui/gpu/GpuImage.h"
#include "ui/gpu/GpuLabel.h"
#include "ui/gpu/GpuPackageLoader.h"
#include "ui/gpu/GpuTextInput.h"
#include "ui/gpu/GpuTextures.h"
#include "ui/skeleton/GpuSpineUIControl.h"
#include "ui/utils/NumberUtils.h"

namespace brinvale {

/// Keeps a camera in the scene for as long as a framework uses it.
struct GpuFramework::CameraHolder {
    // A camera without a node gets one, and a node without a parent goes under the engine's root.
    // A node that already has a parent stays where it is.
    explicit CameraHolder(const Ref<Camera>& camera) : camera(camera), node(camera->node()) {
        if (!node) {
            node = make<Node>();
            node->setComponent(camera);
        }
        if (!node->parent()) Engine::instance().root()->addChild(node);
    }
    // The node is disposed even if it came with the caller's camera, so such a camera leaves the
    // scene along with its framework.
    ~CameraHolder() { node->dispose(); }

    Ref<Camera> camera;
    Ref<Node> node;
};

namespace {

constexpr int UI_CAMERA_GROUP = 8;
constexpr int LARGEST_BLUR = 2048;

struct TextureIds {
    int next = 0;
};

Ref<GuiElement> elementOf(const IBaseControl& control) {
    // Null if the native part is of another kind, which isRoot() tests for.
    return std::dynamic_pointer_cast<GuiElement>(control.nativePart());
}

const GpuUITexture& ownTexture(const Ref<UITexture>& texture) {
    // A null texture fails this cast as well and ends in the error.
    if (const auto* own = dynamic_cast<const GpuUITexture*>(texture.get())) return *own;
    throw UIError("Only a texture of the same framework can be sliced");
}

}  // namespace

GpuFramework::GpuFramework(Ref<UIStage> stage, const Ref<Camera>& camera) : UIFramework(std::move(stage)) {
    struct Shared {
        std::weak_ptr<CameraHolder> camera;
    };
    auto& shared = ProcessState::of<Shared>().camera;
    // A given camera gets a holder of its own and is never shared.
    if (camera) {
        _camera = std::make_shared<CameraHolder>(camera);
    } else if (_camera = shared.lock(); !_camera || _camera->node->isDisposed()) {
        const auto made = make<Camera>();
        made->setGroup(UI_CAMERA_GROUP);
        shared = _camera = std::make_shared<CameraHolder>(made);
    }
}

void GpuFramework::init() {
    UIFramework::init();
    ClassMap& classes = classMap();
    classes.set("Group", &GpuGroup::classTable());
    classes.set("Image", &GpuImage::classTable());
    classes.set("Label", &GpuLabel::classTable());
    classes.set("TextInput", &GpuTextInput::classTable());
    classes.set("Spine", &GpuSpineUIControl::classTable());
    classes.set("TextFormat", &UITextFormat::classTable());
    addFilterClasses(classes);
    fitRoot();
}

void GpuFramework::onDispose() {
    clearBlur();
    UIFramework::onDispose();
    _fonts.clear();
    // Lets go of the holder. A shared camera stays in the scene until its last framework does the
    // same.
    _camera = nullptr;
    // Registering an atlas hands over its texture and its bitmap, and both are disposed here.
    // _orderedTextures merely refers to textures and is just cleared.
    for (const Atlas& atlas : _atlases) {
        atlas.texture->dispose();
        atlas.bitmap->dispose();
    }
    _atlases.clear();
    _orderedTextures.clear();
    if (_whitePixel) _whitePixel->dispose();
    _gui = nullptr;
}

// Controls and textures

Ref<UIGroup> GpuFramework::createGroup() { return make<GpuGroup>(*this); }
Ref<Image> GpuFramework::createImage() { return make<GpuImage>(*this); }
Ref<Label> GpuFramework::createLabel() { return make<GpuLabel>(*this); }
Ref<TextInput> GpuFramework::createTextInput() { return make<GpuTextInput>(*this); }
Ref<UIHitZone> GpuFramework::createInteraction(UIControl& target) { return make<GpuHitZone>(target, *this); }
Ref<UIPackageLoader> GpuFramework::newPackageLoader() { return make<GpuPackageLoader>(*this); }

TextureManager& GpuFramework::textures() const { return Engine::instance().textures(); }

Ref<UITexture> GpuFramework::textureFrom(const Ref<Object>& data) {
    // An engine texture is wrapped as it is. Only a bitmap needs a new texture in the engine.
    if (const auto texture = std::dynamic_pointer_cast<Texture>(data)) return make<GpuUITexture>(texture);
    const auto bitmap = std::dynamic_pointer_cast<Bitmap>(data);
    if (!bitmap) throw UIError("A texture is made of a bitmap or of another texture's source");
    // The counter belongs to the process because the texture manager belongs to the engine. With a
    // counter in each framework, two of them would both ask for "UI_T_0".
    const std::string id = "UI_T_" + toText(ProcessState::of<TextureIds>().next++);
    return make<GpuUITexture>(textures().create(id, bitmap, {.filtering = _defaultFilteringType}));
}

Ref<UITexture> GpuFramework::quadFrom(int color, double alpha) {
    // One white pixel serves quads of every colour, since the tint is set on each quad's skin. The
    // id of the substitute carries the colour of the first quad, but the pixel itself is white.
    if (!_whitePixel) {
        uiTrace.warn("Missing single white pixel.");
        _whitePixel = textures().create("UI_QUAD_" + toText(color), make<Bitmap>(1, 1, 0xFFFFFFFF));
    }
    const auto quad = make<GpuQuadTexture>(_whitePixel);
    quad->skin()->setTint(Tint::of(color, alpha));
    return quad;
}

Ref<UITexture> GpuFramework::scale3From(const Ref<UITexture>& texture, int firstRegion, int secondRegion,
                                        bool horizontal) {
    return make<GpuScale3Texture>(ownTexture(texture), firstRegion, secondRegion, horizontal);
}

Ref<UITexture> GpuFramework::scale9From(const Ref<UITexture>& texture, const UIRectangle& slice) {
    return make<GpuScale9Texture>(ownTexture(texture), slice);
}

// The root

void GpuFramework::setRoot(const Ref<Object>& root) {
    _gui = std::dynamic_pointer_cast<GuiComponent>(root);
    // A root of another kind throws and leaves the framework without a root, even if it had one
    // before.
    if (!_gui) throw UIError("The UI is shown in a GUI component");
    if (const auto node = _gui->node()) {
        node->setMouseEnabled(true);
        node->setMouseChildren(true);
        // The node takes the camera's group, so that this framework's camera is the one that draws
        // it.
        node->setCameraGroup(camera()->group());
    }
    _gui->root()->setMouseEnabled(true);
    _gui->root()->setMouseChildren(true);
    // Covers a tooltip layer that was made before the root. In the other order initTooltipLayer()
    // attaches it.
    if (tooltipLayer()) _gui->root()->addChild(elementOf(*tooltipLayer()));
    _gui->setCulling(true);
    fitRoot();
    applyAtlasOrder();
}

bool GpuFramework::isRoot(const IBaseControl& control) const {
    const auto element = elementOf(control);
    // Only a direct child of the root element counts. Before setRoot() the answer is false for
    // every control.
    return _gui && element && element->parent() == _gui->root();
}

void GpuFramework::addChildAt(const Ref<IBaseControl>& child, int index) {
    // The blur lies at place 0, so while it shows, index 0 means place 1 and the children stay
    // above it. Negative indexes count as 0.
    const std::size_t place = static_cast<std::size_t>(std::max(index, 0)) + (hasBlur() ? 1 : 0);
    _gui->root()->addChildAt(elementOf(*child), place);
}

void GpuFramework::removeChild(const Ref<IBaseControl>& child) { _gui->root()->removeChild(*elementOf(*child)); }

void GpuFramework::stopInteraction() {
    if (!_gui) return;
    _gui->root()->setMouseEnabled(false);
    _gui->root()->setMouseChildren(false);
}

Ref<UIGroup> GpuFramework::initTooltipLayer() {
    const auto layer = UIFramework::initTooltipLayer();
    layer->setBatchBreak(true);
    if (_gui) _gui->root()->addChild(elementOf(*layer));
    return layer;
}

// The stage

const Ref<Camera>& GpuFramework::camera() const { return _camera->camera; }

void GpuFramework::fitRoot() {
    // From stage pixels to UI units: 1921 pixels at a scale of 2 give 960.5, rounded to 961.
    // Camera and root get the same size, and both keep their last one if the new one is below 1.
    const double width = roundHalfUp(stageWidth() / deviceScale()), height = roundHalfUp(stageHeight() / deviceScale());
    if (width < 1 || height < 1) return;  // a minimised window
    camera()->setViewport(width, height);
    if (_gui) _gui->setBounds({0, 0, width, height});
}

void GpuFramework::showBlur(const Bitmap& picture) {
    // The old blur has to go first, as the new texture takes the same id.
    clearBlur();
    // Each side is limited by itself: 4096 by 1024 becomes 2048 by 1024, drawn at scales of 0.5
    // and 1. The lost proportions don't matter, because updateBlur() stretches the element over
    // the whole stage.
    const int width = std::min(picture.width(), LARGEST_BLUR), height = std::min(picture.height(), LARGEST_BLUR);
    const auto copy = make<Bitmap>(width, height);
    copy->draw(
        picture,
        {.scaleX = double(width) / picture.width(), .scaleY = double(height) / picture.height(), .smooth = true});
    _blurTexture = textures().create("screenshot_texture", copy);
    _blur = make<GuiElement>();
    _blur->setMouseEnabled(false);
    _blur->setSkin(make<TextureSkin>(_blurTexture));
    _gui->root()->addChildAt(_blur, 0);
    updateBlur();
}

void GpuFramework::updateBlur() {
    if (!_blur) return;
    _blur->setPreferredWidth(stageWidth() / deviceScale());
    _blur->setPreferredHeight(stageHeight() / deviceScale());
}

void GpuFramework::clearBlur() {
    if (!_blur) return;
    // The element goes before its texture, so nothing on show still uses the texture when it is
    // disposed.
    _blur->dispose();
    _blurTexture->dispose();
    _blur = nullptr;
    _blurTexture = nullptr;
}

// Atlases

void GpuFramework::registerAtlas(const Ref<Texture>& atlas, const Ref<Bitmap>& bitmap) {
    _atlases.push_back({atlas, bitmap});
}

void GpuFramework::setOrderedTextures(const OrderedMap<int, Ref<Texture>>& atlases) {
    // The first atlas under a number stays, and later ones with that number are ignored.
    for (const auto& [number, atlas] : atlases)
        if (!_orderedTextures.contains(number)) _orderedTextures.set(number, atlas);
    applyAtlasOrder();
}

void GpuFramework::setForceAtlasOrder(bool force) {
    if (force == _forceAtlasOrder) return;
    _forceAtlasOrder = force;
    applyAtlasOrder();
}

void GpuFramework::applyAtlasOrder() {
    // Without a root there is nothing to order yet. The settings are kept, and setRoot() calls
    // this again.
    if (!_gui) return;
    std::vector<int> numbers;
    // Without force the list stays empty, and passing it on below replaces an order that was set
    // earlier.
    if (_forceAtlasOrder)
        for (const auto& [number, atlas] : _orderedTextures) numbers.push_back(number);
    // sortNumbers() tells the order by its sign, while the sort needs a plain "comes before".
    std::ranges::sort(numbers, [](int a, int b) { return NumberUtils::sortNumbers(a, b) < 0; });
    std::vector<Ref<Texture>> order;
    for (const int number : numbers) order.push_back(*_orderedTextures.find(number));
    _gui->root()->setBatchPriority(order);
    _gui->root()->setBatchBreak(_forceAtlasOrder);
}

// Fonts

void GpuFramework::addBitmapFont(const std::string& name, const Ref<Texture>& texture, std::string_view font,
                                 int offsetX, int offsetY) {
    try {
        // The name is used twice: for the letters, and for the outline's size that GpuBitmapFont
        // reads from it.
        _fonts.add(make<GpuBitmapFont>(make<BitmapFont>(name, texture, font, offsetX, offsetY), name));
    } catch (const Error& error) {
        // Callers get a UIError with the same message, whichever engine error stopped the font.
        throw UIError(error.message());
    }
}

Ref<FontSkin> GpuFramework::applyFontSkin(GuiElement& element, const Ref<UITextFormat>& format, bool outlined,
                                          int color) const {
    // Without a format there is no font, and the element's skin is set to null below. With a
    // format but no matching font, the element still takes the colour.
    const Ref<GpuBitmapFont> font = format ? _fonts.pick(*format, outlined) : nullptr;
    if (format) {
        const Tint tint = Tint::of(color);
        element.setTint(tint.red, tint.green, tint.blue);
    }
    const auto skin = element.setSkin(font ? make<FontSkin>(font->letters()) : nullptr);
    if (!skin) return nullptr;
    // A skin exists only where a format and a font do, so both can be read here. The font chosen
    // may differ in size from the text: 18 drawn with a font of 24 is scaled by 0.75.
    skin->text().setFontScale(double(format->size()) / font->size());
    skin->text().setWholePositions(true);
    return skin;
}

const ClassTable& GpuFramework::classTable() {
    static const ClassTable table =
        ClassTable::of<GpuFramework>("GpuFramework", UIFramework::classTable())
            .property("forceAtlasOrder", "Bool", &GpuFramework::forceAtlasOrder, &GpuFramework::setForceAtlasOrder)
            .writeOnly("singleWhitePixel", "Texture", &GpuFramework::setSingleWhitePixel);
    return table;
}

}  // namespace brinvale
