/*
 * Converts colours between text, integers and channel shares, and mixes or tweens them. Blending
 * works on the integer channels, while interpolation splits both colours with parseRGB and packs
 * the result with fromRGB. tweenColor runs a share from 0 to 1 and sets the interpolated colour at
 * each step.
 */
#include "ui/utils/ColorUtils.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>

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
    // Reading stops at the first character that is no hex digit; without digits, or with a number
    // too big for 64 bits, value stays 0.
    std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    return static_cast<std::uint32_t>(value);
}

// Rounds down, so 0.5 gives 127. The share must lie within 0 to 1, or its bits reach into the next
// channel.
int channel(double share) { return toInt32(std::floor(share * 255)); }

}  // namespace

std::string formatNumber(std::string_view digits, std::size_t count) {
    // Pads first and cuts from the left afterwards: with a count of 2, "5" becomes "005" and then
    // "05", and "12345" ends as "45".
    const std::string padded = std::string(count, '0').append(digits);
    return padded.substr(padded.size() - count);
}

std::string getColorHex(int color) {
    char digits[9];
    std::snprintf(digits, sizeof digits, "%X", static_cast<unsigned>(color));
    // Six digits leave out the alpha: 0x80FF8800 gives "0xFF8800".
    return "0x" + formatNumber(digits, 6);
}

int parseColorHex(std::string_view text) {
    const std::string number = withPrefix(text);
    const std::size_t start = std::min(number.find_first_not_of(" \t\r\n"), number.size());
    const std::string_view rest = std::string_view(number).substr(start);
    // Eight digits from 80000000 on come out as a negative int with the same bits.
    if (rest.starts_with("0x") || rest.starts_with("0X")) return static_cast<int>(hexadecimal(rest.substr(2)));
    return parseLeadingInt(rest);
}

double parseAlpha(std::string_view text) {
    const std::string number = withPrefix(text);
    // Ten characters are the prefix and eight digits: "#80FF8800" becomes "0x80FF8800", and its
    // "80" gives 128 / 255.
    return number.size() == 10 ? hexadecimal(std::string_view(number).substr(2, 2)) / 255.0 : 1;
}

std::array<double, 3> parseRGB(int color) {
    return {((color >> 16) & 255) / 255.0, ((color >> 8) & 255) / 255.0, (color & 255) / 255.0};
}

int fromRGB(double red, double green, double blue) { return channel(red) << 16 | channel(green) << 8 | channel(blue); }

int blendColors(int first, int second) {
    int blended = 0;
    for (const int offset : {16, 8, 0}) blended |= blendChannel(first, second, offset) << offset;
    return blended;
}

int blendChannel(int first, int second, int offset) { return (first >> offset & 255) * (second >> offset & 255) / 255; }

int interpolateColors(int first, int second, double ratio) {
    const auto from = parseRGB(first), to = parseRGB(second);
    const auto at = [&](int channel) { return std::lerp(from[channel], to[channel], std::clamp(ratio, 0.0, 1.0)); };
    return fromRGB(at(0), at(1), at(2));
}

void tweenColor(const Ref<IBaseControl>& control, int color, double duration, double delay) {
    auto* object = dynamic_cast<Object*>(control.get());
    // The starting colour is read now, not when the delay is over.
    const auto set = [control = control.get(), from = control->color(), color](double share) {
        control->setColor(interpolateColors(from, color, share));
    };
    // The getter's 0 and the target 1 make the tweened number the share itself.
    const TweenProperty tint{callback::ownerOf(object), object, callback::nameTag("tint"), [] { return 0.0; }, set};
    // A flash is one tween there and a delayed one back.
    tweens().to(tint, 1, duration, easing::linear, {.passed = -delay, .beside = true});
}

}  // namespace brinvale
