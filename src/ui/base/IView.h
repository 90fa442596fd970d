#pragma once

#include <string>
#include <vector>

#include "ui/base/IBaseControl.h"
#include "ui/collections/UIStringMap.h"

namespace brinvale {

/// A view that was built from its description, as its controller sees it.
class IView {
public:
    virtual ~IView() = default;

    virtual Ref<IBaseControl> root() const = 0;
    /// What the description gave an id. None while there is no view behind this one.
    virtual Ref<UIStringMap> componentsMap() const = 0;

    /// The state of the first state set; sets any state of any set.
    virtual std::string currentState() const = 0;
    virtual void setCurrentState(const std::string& name) = 0;
    virtual void changeStateToDefault() = 0;
    virtual bool isCurrentState(const std::string& name) const = 0;
    /// The current state of each set.
    virtual std::vector<std::string> currentStates() const = 0;
    virtual std::vector<std::string> states() const = 0;

    /// Sets a component's property to the localized text of the description, with the values in place of each "%s".
    virtual void updateLocalizedProperty(const Ref<Object>& component, const std::string& property,
                                         const std::vector<Value>& values) = 0;

    virtual void dispose() = 0;
};

/// Where view descriptions get their texts.
class UIDataProvider {
public:
    virtual ~UIDataProvider() = default;
    /// The text of the key, with the values in place of each "%s".
    virtual std::string getValue(const std::string& key, const std::vector<Value>& values = {}) const = 0;
};

}  // namespace brinvale
