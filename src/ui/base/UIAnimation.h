#pragma once

#include <string>
#include <vector>

#include "platform/Xml.h"
#include "tween/Tween.h"

namespace brinvale {

/// The "tweenSequence" of an animation file: steps that move the numbers of a control's animation data, one after the
/// other. A step that names several numbers takes them to the same value together.
///
///     <tweenSequence>
///         <step property="scaleX,scaleY" value="1.1" seconds="0.15" easing="backOut"/>
///         <step property="scaleX,scaleY" value="1" seconds="0.1" delay="0.5"/>
///     </tweenSequence>
class UIAnimation : public Object {
public:
    /// A UIError says what is wrong with the element.
    explicit UIAnimation(const XmlNode& element);
    static Ref<UIAnimation> parse(const XmlNode& element) { return make<UIAnimation>(element); }

    /// Starts to move the target. Nothing is called back for an animation that is stopped.
    Ref<Tween> run(const Ref<Object>& target, const Callback<>& completed) const;

private:
    struct Step {
        std::vector<std::string> properties;
        double value;
        double seconds;
        Easing easing;
        double delay;
    };
    std::vector<Step> _steps;
};

}  // namespace brinvale
