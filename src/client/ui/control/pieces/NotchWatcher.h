#pragma once

#include "base/Object.h"

namespace brinvale {

class IView;

/// On a phone with a notch it keeps a view in "IPHONE_X_LEFT" or "IPHONE_X_RIGHT", for as long as it is held.
class NotchWatcher : public Object {
public:
    explicit NotchWatcher(const Ref<IView>& view) : _view(view) {}
    void init() override;

private:
    void look();

    std::weak_ptr<IView> _view;
};

}  // namespace brinvale
