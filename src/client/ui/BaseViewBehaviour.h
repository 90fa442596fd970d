#pragma once

#include "base/Value.h"

namespace brinvale {

class IView;
class UIView;

/// A piece of a window's logic that goes through the window's life with it: a trait.
class BaseViewBehaviour {
public:
    virtual ~BaseViewBehaviour() = default;

    virtual void start() = 0;
    virtual void stop() = 0;
    /// The id is the open window's own; none for a view that is shown without the window manager.
    virtual void setView(const Ref<IView>& view, const Ref<UIView>& id) = 0;
    /// The window's data, boxed.
    virtual void passData(const Value& data) = 0;
    /// A window never closes its traits: they let go of everything in stop().
    virtual void close() = 0;
};

}  // namespace brinvale
