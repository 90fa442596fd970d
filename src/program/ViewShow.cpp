/*
 * Shows a single view, filled from the sample in its package, on either the display list or the
 * GPU framework. init sets up the stage, framework, package and layer, then builds the view; a
 * change of language or of writing disposes that view and builds another in the same layer.
 * _states carries the current states over from one build to the next. Rehearsals read and steer
 * the view through the words taught at the end of init.
 */
#include "ViewShow.h"

#include "Proofreader.h"
#include "ViewSample.h"
#include "client/service/localization/Localization.h"
#include "client/ui/WindowTable.h"
#include "engine/Engine.h"
#include "engine/display/Stage.h"
#include "platform/Platform.h"
#include "platform/Zip.h"
#include "ui/base/EngineStage.h"
#include "ui/base/UIGroup.h"
#include "ui/base/layout/UILayoutData.h"
#include "ui/controls/Button.h"
#include "ui/display/DisplayFramework.h"
#include "ui/gpu/GpuFramework.h"
#include "ui/pkg/UIPackage.h"

namespace brinvale {

namespace {

Bytes readFile(const std::string& name) {
    const Folder& folder = platform().files().application();
    if (!folder.exists(name)) throw Error("there is no " + name + " in the game's folder; --data names another one");
    return folder.readNow(name);
}

/// The screens before a session have a package of their own, for the display list.
std::string packageOf(const std::string& view, bool onDisplayList) {
    const std::string outer = "outer-ui.zip";
    // The outer package is read only if it exists, and is chosen only if it holds the view's
    // model; on the GPU framework it is never considered.
    const bool isOuter = onDisplayList && platform().files().application().exists(outer) &&
                         ZipArchive(readFile(outer), outer).find("model/" + view + ".txt");
    return isOuter ? outer : "demo/ui-package.zip";
}

// The result points into the package's bytes, so it may be used only while the factory keeps the
// package. A view without a sample gets an empty text, which fills nothing.
std::string_view sampleOf(const UIFactory& factory, const std::string& view) {
    const Bytes* sample = factory.uiPackage()->getBytes("sample/" + view + ".sample");
    return sample ? asText(*sample) : "";
}

// Both tables go into one new object; a language that lacks either file throws in readFile.
Ref<Localization> textsOf(const std::string& language) {
    const auto texts = make<Localization>();
    for (const LocalizationId& id : {LocalizationId::MAIN, LocalizationId::MUSEUM})
        texts->loadLoca(asText(readFile("demo/CSV/" + language + "/" + std::string(id.fileName) + ".csv")), id);
    return texts;
}

std::string listOf(const std::vector<std::string>& names) {
    return Value(Value::List(names.begin(), names.end())).asText();
}

}  // namespace

// "shop:open" gives the name shop and the first state open. Without a colon no state is set beyond
// what the view and its sample choose.
ViewShow::ViewShow(std::string_view view, bool onDisplayList, const std::string& language)
    : _onDisplayList(onDisplayList), _firstLanguage(language) {
    const std::size_t colon = view.find(':');
    _name = view.substr(0, colon);
    if (colon != std::string_view::npos) _states.emplace_back(view.substr(colon + 1));
}

void ViewShow::makeFramework() {
    if (_onDisplayList) {
        const auto root = make<Sprite>();
        Stage::current()->addChild(root);
        _framework = make<DisplayFramework>(_stage);
        _framework->setRoot(root);
    } else {
        const auto node = make<Node>();
        Engine::instance().root()->addChild(node);
        _framework = make<GpuFramework>(_stage);
        _framework->setRoot(node->setComponent(make<GuiComponent>()));
    }
}

// The order matters: the framework takes the stage, loading takes the framework, and the layer
// must exist before fillWindow sizes it and build adds the view to it. setLanguage builds by
// itself, so only one of the two is called.
void ViewShow::init() {
    _stage = make<EngineStage>();
    makeFramework();
    load();
    const auto& models = _factory->uiPackage()->models();
    if (std::ranges::find(models, _name) == models.end())
        throw Error("there is no view " + _name + ", only: " + listOf(models));

    _layer = _framework->createLayer();
    _framework->addChildAt(_layer, 0);
    _framework->initTooltipLayer();
    _stage->resized.add(on<&ViewShow::fillWindow>(this));
    fillWindow();
    if (_firstLanguage.empty())
        build();
    else
        setLanguage(_firstLanguage);
    teachRehearsals();
}

void ViewShow::load() {
    // Unset while loading, empty on success, the message on failure. Turning the loop here until a
    // handler sets it makes the loading synchronous, and keeps this variable alive for the
    // handlers that refer to it.
    std::optional<std::string> result;
    _factory->initHandlers(on(this, "loaded", [&](UIFactory&) { result = ""; }),
                           on(this, "failed", [&](const UIError& error) { result = error.message(); }));
    const std::string package = packageOf(_name, _onDisplayList);
    _texts = textsOf("EN");
    _factory->initialize(readFile(package), _texts, _framework);
    while (!result) platform().loop().turn();
    if (!result->empty()) throw Error(package + ": " + *result);
    // Done before the first buildView, so that the views are made with the replaced classes.
    WindowTable::ofGame().replaceClasses(*_factory);
}

// The texts, the variable and the cached descriptors are all renewed before building, since any
// left over could bring the former language into the new view.
void ViewShow::setLanguage(const std::string& code) {
    _texts = textsOf(code);
    _factory->setDataProvider(_texts);
    _factory->setVariable("loca", code);
    _factory->clearDescriptorCache();
    build();
}

void ViewShow::setState(const std::string& state) {
    const auto states = _view->states();
    if (std::ranges::find(states, state) == states.end())
        throw Error("the view " + _name + " has no state " + state + ", only: " + listOf(states));
    _view->setCurrentState(state);
    // Reading back all current states, instead of noting the one asked for, lets the next build
    // restore what the view really shows.
    _states = _view->currentStates();
}

void ViewShow::build() {
    if (_view) _view->dispose();
    _view = _factory->buildView(_name);
    // The sample may set a state too; those in _states are applied at the end of build and so come
    // after it.
    make<ViewSample>(sampleOf(*_factory, _name), _factory, _texts)->fill(*_view);
    countTriggers();
    const auto root = _view->root();
    fitView();
    // A root with layout data of its own keeps its place; any other is centred in the layer with
    // offsets of 0.
    if (!root->layoutData()) {
        const auto centred = make<UILayoutData>();
        centred->setHorizontal(0);
        centred->setVertical(0);
        root->setLayoutData(centred);
    }
    _layer->addChild(root);
    // setState assigns to _states, so the loop must run over a copy.
    for (const std::string& state : std::vector(_states)) setState(state);
}

void ViewShow::countTriggers() {
    // Each build has new buttons, so their counts start again from nothing.
    _triggered.clear();
    for (const auto& [id, component] : *_view->componentsMap())
        if (const auto button = component.asObject<Button>())
            button->onTriggered().add(on(this, "triggered " + id, [this, id] { ++_triggered[id]; }));
}

void ViewShow::fillWindow() {
    // The stage is measured in device pixels and the layer in units of the view: 1600 pixels at a
    // scale of 2 make it 800 wide.
    _layer->setWidth(_framework->stageWidth() / _framework->deviceScale());
    _layer->setHeight(_framework->stageHeight() / _framework->deviceScale());
    // The first call comes from init before there is a view; build then fits it itself.
    if (_view) fitView();
}

// Only a view whose config has autoResize as "true" takes the layer's size; others keep their own.
void ViewShow::fitView() {
    const std::string* fills = _view->config().find("autoResize");
    if (!fills || *fills != "true") return;
    _view->root()->setWidth(_layer->width());
    _view->root()->setHeight(_layer->height());
}

template <class T>
Ref<T> ViewShow::component(const std::string& id) const {
    auto found = _view->componentsMap()->itemFor<T>(id);
    if (!found) throw Error("the view " + _name + " has no such component " + id);
    return found;
}

void ViewShow::teachRehearsals() {
    using Words = RehearsalWords::Words;
    // The words look up _view when they are used, so teaching them once is enough, however often
    // the view is rebuilt.
    auto& words = RehearsalWords::instance();
    words.add("state", [this](Words) { return Value(listOf(_view->currentStates())); });
    words.add("text", [this](Words id) { return Value(component<IHaveText>(id.empty() ? "" : id[0])->text()); });
    words.add("control", [this](Words what) {
        if (what.size() != 2) throw Error("control needs an ID and a property");
        const auto control = component<UIControl>(what[0]);
        const auto* property = control->type().property(what[1]);
        if (!property || !property->get) throw Error(control->type().name() + " has no property " + what[1]);
        return property->get(*control);
    });
    // An id that hasn't been triggered, even one the view doesn't have, counts as 0 instead of
    // throwing.
    words.add("triggered", [this](Words id) { return Value(id.empty() ? 0 : _triggered[id[0]]); });
    words.add("flaws", [this](Words) { return Value(listOf(proofread({{_name, _view}}))); });
    words.addSetter("state", [this](const std::string& state) { setState(state); });
    words.addSetter("language", [this](const std::string& code) { setLanguage(code); });
    words.addSetter("writing", [this](const std::string& how) {
        // The cast gives null on the display list, so the setter throws there whichever letters
        // are asked for.
        const auto engine = std::dynamic_pointer_cast<GpuFramework>(_framework);
        if (!engine || (how != "engine" && how != "native"))
            throw Error("texts are written in engine or native letters");
        engine->setUseDisplayTextInput(how == "native");
        build();
    });
    words.setCritic([this](const std::string&) { return proofread({{_name, _view}}); });
    words.addFinder([this](const std::string& id) -> std::optional<Point> {
        const auto control = _view->componentsMap()->itemFor<IBaseControl>(id);
        if (!control) return std::nullopt;
        // The centre is found in units of the view and then scaled to device pixels, the reverse
        // of fillWindow: (100, 40) at a scale of 2 becomes (200, 80).
        const Point centre = control->localToGlobal({control->width() / 2, control->height() / 2});
        return Point{centre.x * _framework->deviceScale(), centre.y * _framework->deviceScale()};
    });
}

// Goes backwards from the view to the factory that built it and the framework beneath. The view
// may be absent, as init can throw before building one.
void ViewShow::onDispose() {
    if (_view) _view->dispose();
    _factory->dispose();
    _framework->dispose();
}

}  // namespace brinvale
