/*
 * Turns the step elements of an animation into checked steps, and those into a tween. The
 * constructor reads everything once and throws a UIError for what it can't use, so run works from
 * values already tested. run builds a new list of tween steps for each call, which lets one
 * animation serve several targets.
 */
#include "ui/base/UIAnimation.h"

#include <cmath>

#include "base/ClassTable.h"
#include "base/Numbers.h"
#include "tween/Tweens.h"
#include "ui/base/UIAnimationData.h"
#include "ui/base/UIError.h"

namespace brinvale {

namespace {

// The names a step may use; easingOf throws for others and takes expoOut when the attribute is
// absent.
const OrderedMap<std::string, Easing> EASINGS = {
    {"linear", easing::linear},         {"sineIn", easing::sineIn},         {"sineOut", easing::sineOut},
    {"sineInOut", easing::sineInOut},   {"quadIn", easing::quadIn},         {"quadOut", easing::quadOut},
    {"quadInOut", easing::quadInOut},   {"cubicIn", easing::cubicIn},       {"cubicOut", easing::cubicOut},
    {"cubicInOut", easing::cubicInOut}, {"quartOut", easing::quartOut},     {"expoOut", easing::expoOut},
    {"backOut", easing::backOut},       {"elasticOut", easing::elasticOut},
};

double number(const XmlNode& step, std::string_view attribute) {
    const double value = parseReal(step.attribute(attribute));
    // Refuses infinity as well as NaN.
    if (!std::isfinite(value))
        throw UIError("An animation step's " + std::string(attribute) + " is no number: " + step.write());
    return value;
}

double seconds(const XmlNode& step, std::string_view attribute) {
    const double value = number(step, attribute);
    if (value < 0) throw UIError("An animation step can't take negative time: " + step.write());
    return value;
}

// "scaleX,scaleY" has 13 characters: the comma at 6 ends the first name, the second starts at 7,
// and start then becomes 14, which ends the loop. An empty list or a comma at the end gives an
// empty name, which is looked up like the others. Spaces aren't trimmed.
std::vector<std::string> properties(const XmlNode& step) {
    std::vector<std::string> names;
    const std::string_view list = step.attribute("property");
    for (std::size_t start = 0; start <= list.size();) {
        const std::size_t end = std::min(list.find(',', start), list.size());
        names.emplace_back(list.substr(start, end - start));
        start = end + 1;
        const auto* property = UIAnimationData::classTable().property(names.back());
        // Keeps out properties of other types, such as color, which is an Int.
        if (!property || property->type != "Float")
            throw UIError("An animation can't move '" + names.back() + "': " + step.write());
    }
    return names;
}

Easing easingOf(const XmlNode& step) {
    if (!step.has("easing")) return easing::expoOut;
    const Easing* easing = EASINGS.find(step.attribute("easing"));
    if (!easing) throw UIError("An animation step has an unknown easing: " + step.write());
    return *easing;
}

}  // namespace

UIAnimation::UIAnimation(const XmlNode& element) {
    for (const XmlNode step : element.children("step"))
        _steps.push_back({properties(step), number(step, "value"), seconds(step, "seconds"), easingOf(step),
                          seconds(step, "delay")});
    if (_steps.empty()) throw UIError("An animation has no steps: " + element.write());
}

Ref<Tween> UIAnimation::run(const Ref<Object>& target, const Callback<>& completed) const {
    std::vector<TweenStep> steps;
    for (const Step& step : _steps) {
        // A step with a delay of 0.5 and 0.1 seconds becomes a pause and a move, 0.6 seconds
        // together.
        if (step.delay > 0) steps.push_back(TweenStep::pause(step.delay));
        std::vector<TweenGoal> goals;
        for (const std::string& name : step.properties) goals.push_back({tweened(target.get(), name), step.value});
        steps.push_back({std::move(goals), step.seconds, step.easing});
    }
    return tweens().sequence(std::move(steps), {.onComplete = completed});
}

}  // namespace brinvale
