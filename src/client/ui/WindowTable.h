#pragma once

#include <string>
#include <string_view>

#include "base/OrderedMap.h"
#include "client/service/screens/UIView.h"
#include "client/ui/BaseViewController.h"

namespace brinvale {

class UIFactory;

/// Which controller drives which window. A feature enters its own in a file `<Feature>Windows.cpp` of its folder below
/// ui/control, and the build finds it by that name:
///
///     void addTavernWindows(WindowTable& table) { table.map<Tavern>(UIView::TAVERN); }
class WindowTable {
public:
    using Maker = Ref<BaseViewController> (*)();

    /// The windows of all features.
    static const WindowTable& ofGame();

    /// A later controller for the same window replaces the earlier.
    template <class Controller>
    void map(const UIView& id) {
        _mapping.set(std::string(id.modelName()), []() -> Ref<BaseViewController> { return make<Controller>(); });
    }
    /// Puts a control of the game behind a class name of views; the display list may have one of its own.
    void mapControl(const std::string& name, const ClassTable& onGpu, const ClassTable* onDisplayList = nullptr);

    const OrderedMap<std::string, Maker>& mapping() const { return _mapping; }
    /// A fresh one; none for a window without a controller.
    Ref<BaseViewController> makeController(const UIView& id) const;
    /// Teaches the game's controls to a factory that has its package.
    void replaceClasses(UIFactory& factory) const;

private:
    struct Control {
        const ClassTable *onGpu, *onDisplayList;
    };

    OrderedMap<std::string, Maker> _mapping;
    OrderedMap<std::string, Control> _controls;
};

/// Written by the build: calls the function of every feature.
void addAllWindows(WindowTable& table);

}  // namespace brinvale
