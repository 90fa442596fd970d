#pragma once

#include <map>

#include "client/ui/BaseViewController.h"

namespace brinvale {

class ListControl;
class ListProvider;

/// Brings a list back to where it stood when it last showed the same items.
class ScrollerPositionMap : public BaseViewController {
public:
    explicit ScrollerPositionMap(Ref<ListControl> target = nullptr) : _target(std::move(target)) {}

    void setTarget(Ref<ListControl> list);
    void start() override;

private:
    void listen();
    void remember();
    void restore();

    Ref<ListControl> _target;
    Ref<ListProvider> _shown;
    std::map<Ref<ListProvider>, int> _positions;
};

}  // namespace brinvale
