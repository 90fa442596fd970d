#pragma once

#include <string>
#include <vector>

#include "base/Object.h"

namespace brinvale {

class Tween;
class XmlNode;

/// The "tweenSequence" of an animation file: steps that move the numbers of a control's animation data one after the
/// other.
///
///     <tweenSequence>
///         <step property="scaleX" value="1.1" seconds="0.15" easing="backOut"/>
///         <step property="scaleX" value="1" seconds="0.1" delay="0.5"/>
///     </tweenSequence>
class UIAnimation : public Object {
public:
    struct Step {
        std::string property;
        double value;
        double seconds;
        std::string easing = "expoOut";
        double delay = 0;  ///< seconds before it begins
    };

    explicit UIAnimation(std::vector<Step> steps) : _steps(std::move(steps)) {}
    /// Reads the element. A UIError says what is wrong with it.
    static Ref<UIAnimation> parse(const XmlNode& element);

    const std::vector<Step>& steps() const { return _steps; }

    /// Starts to move the target.
    Ref<Tween> run(const Ref<Object>& target) const;

private:
    std::vector<Step> _steps;
};

}  // namespace brinvale
