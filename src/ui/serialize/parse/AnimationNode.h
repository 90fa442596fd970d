#pragma once

#include <string>
#include <string_view>

#include "base/OrderedMap.h"
#include "ui/base/UIAnimation.h"

namespace brinvale {

/// A file of animations: "animation" elements with an id and a "tweenSequence" each.
class AnimationNode {
public:
    AnimationNode(std::string_view text, std::string_view file);

    /// None for an animation without steps, or with steps that can't be read; a warning tells about those.
    const OrderedMap<std::string, Ref<UIAnimation>>& animation() const { return _animations; }

private:
    OrderedMap<std::string, Ref<UIAnimation>> _animations;
};

}  // namespace brinvale
