#pragma once

#include <vector>

#include "base/Object.h"

namespace brinvale {

class IView;
class UIFactory;
class UIGroup;

/// One numbered layer of windows. A modal one dims what lies below it and takes the pointer, while it holds a window.
class UILayer : public Object {
public:
    UILayer(int layerId, Ref<UIGroup> group, UIFactory& factory);

    int layerId() const { return _layerId; }
    UIGroup& group() const { return *_group; }
    UIFactory& factory() const { return *_factory; }
    bool isModal() const;
    int count() const { return static_cast<int>(_views.size()); }

    void addChild(const Ref<IView>& view);
    /// False when the view isn't on this layer.
    bool removeChild(const Ref<IView>& view);

    void resize(double width, double height);
    bool visible() const;
    void setVisible(bool visible);

protected:
    void onDispose() override;

private:
    int _layerId;
    Ref<UIGroup> _group;
    Ref<UIFactory> _factory;
    std::vector<Ref<IView>> _views;
};

}  // namespace brinvale
