#pragma once

#include "ui/base/UIError.h"
#include "ui/base/UIFramework.h"

namespace brinvale {

class IView;

/// The view factory, as far as controls need it: composite controls are made with it and may build views of their own.
class IUIFactory {
public:
    virtual ~IUIFactory() = default;
    virtual UIFramework& framework() const = 0;
    /// A new view of the model of that name in the UI package.
    virtual Ref<IView> generateView(const std::string& modelName) = 0;
};

/// For class tables: makes a T with the view factory, `.creatable(madeWithFactory<Button>)`.
template <class T>
Ref<Object> madeWithFactory(Object* context) {
    if (auto* factory = dynamic_cast<IUIFactory*>(context)) return make<T>(*factory);
    throw UIError("A " + T::classTable().name() + " is made with a view factory");
}

/// For class tables: makes a T with the framework, or with that of the factory. A back-end's own controls name its
/// framework: `.creatable(madeWithFramework<GpuLabel, GpuFramework>)`.
template <class T, class Framework = UIFramework>
Ref<Object> madeWithFramework(Object* context) {
    if (const auto* factory = dynamic_cast<IUIFactory*>(context)) context = &factory->framework();
    if (auto* framework = dynamic_cast<Framework*>(context)) return make<T>(*framework);
    throw UIError("A " + T::classTable().name() + " is made with its framework");
}

}  // namespace brinvale
