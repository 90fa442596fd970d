#pragma once

#include <string>
#include <vector>

#include "base/Callback.h"
#include "ui/base/ComponentsMapper.h"

namespace brinvale {

class IHaveInteraction;
class UIFactory;
class View;

/// A screen of the package that lies beside the program: it needs neither the server nor the window manager. It covers
/// the stage, above all that came before it, for as long as somebody holds it. Made while that package isn't loaded, it
/// has no view and does nothing.
class OuterUIScreen : public Object {
public:
    /// The start-up names the package's factory, and none when the run ends; that closes every screen.
    static void setFactory(const Ref<UIFactory>& factory);
    static Ref<UIFactory> factory();
    /// Those that are open, the topmost last.
    static std::vector<Ref<OuterUIScreen>> shown();

    void init() override;

    const std::string& modelName() const { return _modelName; }
    /// None once it is closed.
    const Ref<View>& view() const { return _view; }

protected:
    explicit OuterUIScreen(std::string modelName) : _modelName(std::move(modelName)) {}

    /// List the view's components in the constructor.
    template <class T>
    void bind(std::string id, Component<T>& field) {
        _components.bind(std::move(id), field);
    }
    template <class T>
    void bindOptional(std::string id, Component<T>& field) {
        _components.bindOptional(std::move(id), field);
    }
    /// Nothing for no button.
    static void mapButton(const Ref<IHaveInteraction>& button, const Callback<>& listener);

    /// The view is there, and its components are bound.
    virtual void start() {}
    /// Fits the view to the stage.
    virtual void resize();
    void onDispose() override;

private:
    std::string _modelName;
    ComponentsMapper _components;
    Ref<UIFactory> _factory;
    Ref<View> _view;
    int _refit = 0;
};

}  // namespace brinvale
