#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/base/IView.h"
#include "ui/serialize/parse/ParsingContext.h"

namespace brinvale {

class UIStateMachine;

/// A view's description, ready to be built any number of times.
struct ViewDescriptor {
    std::shared_ptr<const BaseDescriptor> root;
    OrderedMap<std::string, std::string> config;
    ParsingContext context;
};

/// A live tree of controls that was built from its description, with its components by id, its states and its texts.
class View : public Object, public IView {
public:
    explicit View(std::shared_ptr<const ViewDescriptor> description);
    /// Makes the controls, with the factory; once.
    void instantiate(Object& factory);

    Ref<IBaseControl> root() const override { return _root; }
    Ref<UIStringMap> componentsMap() const override { return _components; }
    /// What the description says for whoever shows the view, such as "autoResize".
    const OrderedMap<std::string, std::string>& config() const { return _description->config; }

    std::string currentState() const override { return _currentStates.front(); }
    void setCurrentState(const std::string& name) override;
    void changeStateToDefault() override;
    bool isCurrentState(const std::string& name) const override;
    std::vector<std::string> currentStates() const override { return _currentStates; }
    std::vector<std::string> states() const override { return _description->context.allStates(); }
    const StateSets& parsedStates() const { return _description->context.parsedStates(); }

    void updateLocalizedProperty(const Ref<Object>& component, const std::string& property,
                                 const std::vector<Value>& values) override;

    void dispose() override { Object::dispose(); }

protected:
    void onDispose() override;

private:
    std::shared_ptr<const ViewDescriptor> _description;
    Ref<UIStateMachine> _machine;
    Ref<IBaseControl> _root;
    Ref<UIStringMap> _components;
    std::vector<std::string> _currentStates;  // of each set
};

}  // namespace brinvale
