#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/Callback.h"
#include "platform/Bytes.h"
#include "ui/UIFactoryVars.h"
#include "ui/View.h"
#include "ui/base/IUIFactory.h"

namespace brinvale {

class UIPackage;
class UIPackageConfig;
class UIPackageLoader;
class UIResourceFactory;

/// The way to the windows of one UI package on one back-end: loads the package, and turns the names of its models into
/// live views. A description is read once and built anew for every view.
class UIFactory : public Object, public IUIFactory {
public:
    /// How the next load ends; each of the two is forgotten once it has been called.
    void initHandlers(Callback<UIFactory&> onSuccess, Callback<const UIError&> onFailure);
    /// Loads a package. A later one adds its files to those that are there.
    void initialize(Bytes package, std::shared_ptr<const UIDataProvider> texts, Ref<UIFramework> framework);
    bool isReady() const { return _package != nullptr; }

    /// Selects among the package's style sheets; an empty value takes the variable away.
    void setVariable(const std::string& name, const std::string& value);
    /// Puts a class behind a name of descriptions, once a package is there. Views that were described before keep
    /// theirs.
    void replaceClass(const std::string& name, const ClassTable& table);

    Ref<IView> generateView(const std::string& modelName) override { return buildView(modelName); }
    /// The same with all that a view from a description has.
    Ref<View> buildView(const std::string& modelName);
    /// One object as a description of that class, with those styles, would make it.
    Value generateCustom(const std::string& className, const std::string& styles = {});

    std::shared_ptr<const ViewDescriptor> createDescriptor(const std::string& modelName);
    void clearDescriptorCache() { _descriptors.clear(); }

    UIFramework& framework() const override { return *_framework; }
    const Ref<UIPackage>& uiPackage() const { return _package; }
    /// The package that the next load adds to.
    void setPackage(const Ref<UIPackage>& package);
    const Ref<UIResourceFactory>& resourceFactory() const { return _resources; }
    const UIFactoryVars& factoryVariables() const { return _variables; }
    void setDataProvider(std::shared_ptr<const UIDataProvider> texts) { _texts = std::move(texts); }
    Ref<UIPackageConfig> config() const;
    Ref<UITexture> getTexture(std::string_view id) const;
    /// Whether the package has a file of that path.
    bool hasItem(std::string_view path) const;

    /// How far a finger may move, in device pixels, before it drags. Controls read it when they are made.
    static double dpiTolerance();
    static void setDpiTolerance(double pixels);

protected:
    void onDispose() override;

private:
    void onLoaded();
    void onFailed(const UIError& error);
    void checkReady() const;
    void leaveResources();

    Callback<UIFactory&> _onSuccess;
    Callback<const UIError&> _onFailure;
    UIFactoryVars _variables;
    std::shared_ptr<const UIDataProvider> _texts;
    Ref<UIFramework> _framework;
    Ref<UIPackageLoader> _loader;
    Ref<UIPackage> _package;
    Ref<UIResourceFactory> _resources;
    std::vector<Ref<UIResourceFactory>> _formerResources;  // of earlier loads
    OrderedMap<std::string, std::shared_ptr<const ViewDescriptor>> _descriptors;
    std::vector<std::string> _building;  // models, the outermost first
};

}  // namespace brinvale
