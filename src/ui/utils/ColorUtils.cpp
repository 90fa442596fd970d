#include "ui/utils/ColorUtils.h"

#include <charconv>
#include <cmath>

#include "base/Numbers.h"
#include "tween/Tweens.h"

namespace brinvale {

namespace {

/// The text with "0x" in place of a leading "#".
std::string withPrefix(std::string_view text) {
    return text.starts_with('#') ? "0x" + std::string(text.substr(1)) : std::string(text);
}

std::uint32_t hexadecimal(std::string_view digits) {
    std::uint64_t value = 0;
    std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    return static_cast<std::uint32_t>(value);
}

int channel(double share) { return toInt32(std::floor(share * 255)); }

}  // namespace

int parseColorHex(std::string_view text) {
    const std::string number = withPrefix(text);
    const std::size_t start = std::min(number.find_first_not_of(" \t\r\n"), number.size());
    const std::string_view rest = std::string_view(number).substr(start);
    if (rest.starts_with("0x") || rest.starts_with("0X")) return static_cast<int>(hexadecimal(rest.substr(2)));
    return parseLeadingInt(rest);
}

double parseAlpha(std::string_view text) {
    const std::string number = withPrefix(text);
    return number.size() == 10 ? hexadecimal(std::string_view(number).substr(2, 2)) / 255.0 : 1;
}

std::array<double, 3> parseRGB(int color) {
    return {((color >> 16) & 255) / 255.0, ((color >> 8) & 255) / 255.0, (color & 255) / 255.0};
}

int fromRGB(double red, double green, double blue) { return channel(red) << 16 | channel(green) << 8 | channel(blue); }

int blendColors(int first, int second) {
    int blended = 0;
    for (const int shift : {16, 8, 0}) blended |= ((first >> shift & 255) * (second >> shift & 255) / 255) << shift;
    return blended;
}

void tweenColor(const Ref<IBaseControl>& control, int color, double duration, double delay) {
    auto* object = dynamic_cast<Object*>(control.get());
    const auto from = parseRGB(control->color()), to = parseRGB(color);
    const auto at = [from, to](int channel, double share) { return std::lerp(from[channel], to[channel], share); };
    const auto set = [control = control.get(), at](double share) {
        control->setColor(fromRGB(at(0, share), at(1, share), at(2, share)));
    };
    const TweenProperty tint{callback::ownerOf(object), object, callback::nameTag("tint"), [] { return 0.0; }, set};
    // A flash is one tween there and a delayed one back.
    tweens().to(tint, 1, duration, easing::linear, {.passed = -delay, .beside = true});
}

}  // namespace brinvale
