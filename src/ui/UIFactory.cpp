/*
 * Loads a UI package and builds views from its models. initialize() starts a loader that ends in
 * onLoaded() or onFailed(); only onLoaded() makes the resources that checkReady() asks for besides
 * the package. buildView() then gets a descriptor from createDescriptor(), which parses a model
 * file once and caches the result, and instantiates it with this factory. Resources of earlier
 * loads are kept aside until onDispose(), since open views may still use them.
 */
#include "ui/UIFactory.h"

#include <algorithm>

#include "base/ProcessState.h"
#include "platform/Platform.h"
#include "ui/UISerializer.h"
#include "ui/pkg/UIPackage.h"
#include "ui/pkg/UIPackageLoader.h"
#include "ui/serialize/UIResourceFactory.h"
#include "ui/serialize/describe/InstantiateContext.h"
#include "ui/serialize/parse/ParseUINode.h"

namespace brinvale {

namespace {

struct DragTolerance {
    // Grows with the density of the screen between two bounds: 160 dpi gives 2.2 and is raised to
    // 6, 576 dpi gives 8, and 1000 dpi gives 13.9 and is cut to 12.
    double pixels = std::clamp(platform().device().screen().dpi / 72, 6.0, 12.0);
};

/// Keeps a model's name while its view is being built.
class Building {
public:
    Building(std::vector<std::string>& models, const std::string& name) : _models(models) {
        // Checked before the name is added: when a constructor throws, its destructor doesn't run,
        // so nothing may have been pushed by then.
        if (std::find(models.begin(), models.end(), name) != models.end())
            throw UIError("The view " + name +
                          " contains itself: " + Value(Value::List(models.begin(), models.end())).asText());
        models.push_back(name);
    }
    ~Building() { _models.pop_back(); }
    Building(const Building&) = delete;
    Building& operator=(const Building&) = delete;

private:
    std::vector<std::string>& _models;
};

}  // namespace

double UIFactory::dpiTolerance() { return ProcessState::of<DragTolerance>().pixels; }
void UIFactory::setDpiTolerance(double pixels) { ProcessState::of<DragTolerance>().pixels = pixels; }

void UIFactory::initHandlers(Callback<UIFactory&> onSuccess, Callback<const UIError&> onFailure) {
    _onSuccess = std::move(onSuccess);
    _onFailure = std::move(onFailure);
}

void UIFactory::initialize(Bytes package, std::shared_ptr<const UIDataProvider> texts, Ref<UIFramework> framework) {
    _texts = std::move(texts);
    _framework = std::move(framework);
    // A load that is still under way is given up, so that its end can't be taken for that of the
    // new one.
    if (_loader) _loader->dispose();
    _loader = _framework->newPackageLoader();
    _loader->load(std::move(package), _package, on<&UIFactory::onLoaded>(this), on<&UIFactory::onFailed>(this));
}

void UIFactory::onLoaded() {
    // The package must be fetched before the loader is disposed and let go.
    _package = _loader->loadedPackage();
    _loader->dispose();
    _loader = nullptr;
    leaveResources();
    _resources = make<UIResourceFactory>(*_framework, _package);
    _package->setVariables(_variables);
    _framework->setPackageConfig(_package->config());
    _onFailure = nullptr;
    // The member is emptied before the call, so the callback may set new handlers and start
    // another load without having them wiped afterwards. The package, resources and variables are
    // in place by then.
    std::exchange(_onSuccess, nullptr)(*this);
}

void UIFactory::onFailed(const UIError& error) {
    _loader->dispose();
    _loader = nullptr;
    _onSuccess = nullptr;
    std::exchange(_onFailure, nullptr)(error);
}

void UIFactory::setPackage(const Ref<UIPackage>& package) {
    if (package == _package) return;
    _package = package;
    // With no resources left, checkReady() throws until a load has finished and onLoaded() has
    // made new ones.
    leaveResources();
}

/// Open views go on using what was made for them.
void UIFactory::leaveResources() {
    if (_resources) _formerResources.push_back(std::exchange(_resources, nullptr));
}

void UIFactory::setVariable(const std::string& name, const std::string& value) {
    _variables.setValue(name, value);
    // The variables are also kept here, so that onLoaded() can hand them to a package that comes
    // later.
    if (_package) _package->setVariables(_variables);
}

void UIFactory::checkReady() const {
    if (!_package || !_resources) throw UIError("The view factory has no package yet");
}

void UIFactory::replaceClass(const std::string& name, const ClassTable& table) {
    checkReady();
    // The class has to be known in two places: the framework's map gives the table from which
    // descriptors are made, and the package gets the list of its properties.
    _framework->classMap().set(name, &table);
    const std::string properties = ClassPropertyMap::of({{name, &table}}).serialize();
    _package->addPropertyMap("custom_property_map_" + name, toBytes(properties));
}

std::shared_ptr<const ViewDescriptor> UIFactory::createDescriptor(const std::string& modelName) {
    if (const auto* known = _descriptors.find(modelName)) return *known;
    checkReady();
    const std::string path = std::string(UIPackage::MODELS_PREFIX) + "/" + modelName;
    // A .txt file wins over an .xml file of the same name.
    const bool isText = hasItem(path + ".txt");
    const std::string file = path + (isText ? ".txt" : ".xml");
    if (!isText && !hasItem(file)) throw UIError("File not found: " + modelName);
    const auto model = ParseUINode::fromFile(_package->getTextFile(file), file);

    auto view = std::make_shared<ViewDescriptor>();
    // Texts are kept by the states that they belong to, so the states come first.
    if (const UINode* states = model->root()->child("states"))
        view->context.setParsedStates(ParsingContext::parseStateSets(*states));
    UISerializer serializer(*_package, _texts.get(), *_resources, *_framework, view->context);
    for (UINode& node : model->root()->children()) {
        if (node.name() == "states") continue;
        if (node.name() == "config") {
            for (const UINode& entry : node.children())
                view->config.set(std::string(entry.name()), std::string(entry.text().value_or("")));
            continue;
        }
        // Apart from "states" and "config", which are no controls, the root may hold one child.
        if (view->root) node.fail("Multiple children in root.");
        view->root = serializer.model2Descriptor(node);
    }
    if (!view->root) throw UIError(file + ": the view has no control");
    view->context.finish();
    // Cached only when everything has been read, so a model that failed is read again at the next
    // call.
    _descriptors.set(modelName, view);
    return view;
}

Ref<View> UIFactory::buildView(const std::string& modelName) {
    // Stays until the view is instantiated, so a model that is asked for again in the meantime,
    // directly or through others, is refused instead of recursing without end.
    const Building building(_building, modelName);
    auto view = make<View>(createDescriptor(modelName));
    view->instantiate(*this);
    return view;
}

Value UIFactory::generateCustom(const std::string& className, const std::string& styles) {
    checkReady();
    // A description of a single node, made in memory and read by the same serializer as a model
    // file, so styles work as they do there.
    UINodeTree tree({}, className);
    UINode& node = tree.makeRoot(tree.keep(className));
    node.addAttribute(tree.keep("style", styles));
    ParsingContext states;
    UISerializer serializer(*_package, _texts.get(), *_resources, *_framework, states);
    InstantiateContext context(*this);
    const Value object = serializer.model2Descriptor(node)->instantiate(&context);
    // References can be resolved only when the object and its parts exist.
    context.mapReferences();
    return object;
}

Ref<UIPackageConfig> UIFactory::config() const { return _package ? _package->config() : nullptr; }
Ref<UITexture> UIFactory::getTexture(std::string_view id) const {
    return _package ? _package->getTexture(id) : nullptr;
}
bool UIFactory::hasItem(std::string_view path) const { return _package && _package->hasBytes(path); }

void UIFactory::onDispose() {
    if (_loader) _loader->dispose();
    // Moves the current resources to the former ones, so that one loop disposes them all, before
    // the package and the framework that they were made with.
    leaveResources();
    for (const auto& resources : _formerResources) resources->dispose();
    if (_package) _package->dispose();
    if (_framework) _framework->dispose();
    _onSuccess = nullptr;
    _onFailure = nullptr;
    Object::onDispose();
}

}  // namespace brinvale
