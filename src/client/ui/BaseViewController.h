#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/service/screens/UIView.h"
#include "client/ui/BaseViewBehaviour.h"
#include "client/ui/control/BaseController.h"
#include "ui/base/ComponentsMapper.h"
#include "ui/base/Controls.h"
#include "ui/base/IView.h"

namespace brinvale {

class ListControl;

/// The base of every window, and of most traits; docs/windows.md walks through one. A window lists its components and
/// adds its traits in init(), listens from start() on, and gets its data after that. Whoever overrides start(), stop()
/// or close() calls the base's.
class BaseViewController : public BaseController, public BaseViewBehaviour {
public:
    /// Fills the fields that were listed with bind().
    void setView(const Ref<IView>& view, const Ref<UIView>& id = nullptr) override;
    void start() override;
    void stop() override;
    void passData(const Value& data) override;
    /// Stops, takes the window away, then tells onClosed.
    void close() override;

    /// The trait is brought up to where the window stands.
    template <class Trait>
    Ref<Trait> addTrait(Ref<Trait> trait) {
        attach(trait);
        return trait;
    }

    /// Told once, with the window's id.
    UISignal<const UIView&>& onClosed() { return _closed; }

    /// The window's own id, whose anchors it may change.
    UIView& id() const { return *_id; }
    const Ref<IView>& view() const { return _view; }
    /// Where the view's root is; nothing without a view.
    std::optional<UIRectangle> viewBounds() const;

protected:
    /// A view without it is worth a warning, and fails the tests.
    template <class T>
    void bind(std::string id, Component<T>& field) {
        _components.bind(std::move(id), field);
    }
    template <class T>
    void bindOptional(std::string id, Component<T>& field) {
        _components.bindOptional(std::move(id), field);
    }
    /// A component whose id is known only at run time; none when the view has none of that kind.
    template <class T>
    Ref<T> find(std::string_view id) const {
        return component(id).template asObject<T>();
    }

    /// Hears what the rows of the list tell their window, until stop().
    void mapRows(ListControl& list, const Callback<const Value&>& listener);

    /// Stops it. None when it isn't a trait of this window.
    Ref<BaseViewBehaviour> removeTrait(const Ref<BaseViewBehaviour>& trait);

    bool started() const { return _started; }
    const Value& boxedData() const { return _data; }

    void setState(const std::string& state) { _view->setCurrentState(state); }
    /// Puts the values in place of each "%s" of the text that the view gives the component.
    void fillText(const Ref<IHaveText>& component, const std::vector<Value>& values);

    void onDispose() override;

private:
    void attach(const Ref<BaseViewBehaviour>& trait);
    Value component(std::string_view id) const;

    Ref<IView> _view;
    Ref<UIView> _id = std::make_shared<UIView>(UIView::NULL_VIEW);
    Value _data;
    bool _started = false;
    std::vector<Ref<BaseViewBehaviour>> _traits;
    ComponentsMapper _components;
    UISignal1<const UIView&> _closed;
};

/// A window that is opened with data: one small struct.
template <class Data>
class ViewController : public BaseViewController {
public:
    void passData(const Value& value) final {
        const Data* data = unboxed<Data>(value);
        if (!data) throw Error("The window " + std::string(id().modelName()) + " was given another window's data");
        BaseViewController::passData(value);
        setData(*data);
    }

protected:
    /// Comes after start(), and again whenever the open window is given more.
    virtual void setData(const Data& data) = 0;

    bool hasData() const { return !boxedData().isNone(); }
    /// What it was given last; an error before that.
    const Data& data() const {
        if (!hasData()) throw Error("The window " + std::string(id().modelName()) + " has no data yet");
        return *unboxed<Data>(boxedData());
    }
};

}  // namespace brinvale
