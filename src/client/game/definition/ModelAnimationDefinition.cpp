/*
 * Turns a comma-separated text into one of three kinds of animation, or into none. The first field
 * picks the kind, and the reader of that kind takes the remaining fields strictly from left to
 * right. The cursor is passed by value and remembers whether the last field ended with a comma,
 * which is how the readers know when to stop.
 */
#include "client/game/definition/ModelAnimationDefinition.h"

#include "base/Numbers.h"
#include "client/game/utils/Texts.h"

namespace brinvale {

namespace {

/// The fields of an animation text, from left to right.
class Fields {
public:
    explicit Fields(std::string_view text) : _rest(text) {}

    /// Whether a comma promised another field.
    bool hasMore() const { return _hasMore; }

    /// A field that others must follow; empty when they don't.
    std::string_view inner() {
        // Without a comma nothing is consumed, so the same text is still there for the next call.
        const auto comma = _rest.find(',');
        _hasMore = comma != std::string_view::npos;
        return _hasMore ? take(comma) : std::string_view();
    }

    /// A field that may be the last.
    std::string_view last() {
        const auto comma = _rest.find(',');
        _hasMore = comma != std::string_view::npos;
        // With no comma the search gives the largest possible number, which the minimum brings
        // down to the rest of the text.
        return take(std::min(comma, _rest.size()));
    }

    /// "x,y,z"
    glm::vec3 vector() {
        const double x = parseReal(inner());
        const double y = parseReal(inner());
        return {x, y, parseReal(last())};
    }

private:
    std::string_view take(std::size_t length) {
        const std::string_view field = _rest.substr(0, length);
        // The extra one skips the comma. A last field has none: for "15" the length 2 would become
        // 3, past the end, so it is capped at 2.
        _rest.remove_prefix(std::min(length + 1, _rest.size()));
        return field;
    }

    std::string_view _rest;
    bool _hasMore = true;
};

/// paddle,rotationY,rotationZ{,name,x,y,z}
std::shared_ptr<const ModelAnimationDefinition> paddle(Fields fields) {
    const auto animation = std::make_shared<PaddleAnimationDefition>();
    animation->rotationY = parseReal(fields.inner());
    animation->rotationZ = parseReal(fields.inner());
    // Each round takes four fields, so a name and its pivot land at the same index. In
    // "paddle,10,20,p1,1,2,3" the 3 has no comma after it, which ends the loop after one round.
    while (fields.hasMore()) {
        animation->models.emplace_back(fields.inner());
        animation->offsets.push_back(fields.vector());
    }
    return animation;
}

/// wheel,name,x,y,z[,axis][,speed]
std::shared_ptr<const ModelAnimationDefinition> wheel(Fields fields) {
    const auto animation = std::make_shared<WheelAnimationDefition>();
    animation->models.emplace_back(fields.inner());
    animation->offsets.push_back(fields.vector());
    if (!fields.hasMore()) return animation;

    std::string_view field = fields.last();
    // The axis may be left out: "wheel,w1,0,5,2,15" keeps the axis "x" and reads 15 as the speed,
    // while "wheel,w1,0,5,2,z,15" takes z first and then 15.
    if (field == "x" || field == "y" || field == "z") {
        animation->axisOfRotation = field;
        field = fields.hasMore() ? fields.last() : "";
    }
    animation->rotationSpeed = parseReal(field);
    return animation;
}

/// paddle_new{,name}
std::shared_ptr<const ModelAnimationDefinition> newPaddle(Fields fields) {
    const auto animation = std::make_shared<PaddleNewAnimationDefinition>();
    while (fields.hasMore()) animation->models.emplace_back(fields.last());
    return animation;
}

}  // namespace

std::shared_ptr<const ModelAnimationDefinition> ModelAnimationDefinition::parse(const XmlNode& data, const char* name) {
    Fields fields(trimmed(data.textOf(name)));
    // The kind counts only when a comma follows it; a plain "none" leaves this empty and ends in a
    // null result.
    const std::string_view type = fields.inner();
    if (type == PADDLE) return paddle(fields);
    if (type == WHEEL) return wheel(fields);
    if (type == PADDLE_NEW) return newPaddle(fields);
    return nullptr;
}

}  // namespace brinvale
