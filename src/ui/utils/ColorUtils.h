#pragma once

#include <array>
#include <string>
#include <string_view>

#include "ui/base/IBaseControl.h"

// Colours are 0xRRGGBB.

namespace brinvale {

/// The last digits, after as many zeros as it takes.
std::string formatNumber(std::string_view digits, std::size_t count = 2);
/// "0xFF8800".
std::string getColorHex(int color);
/// Reads "#FF8800", "0xFF8800" or a plain number; 0 for anything else. Eight digits keep their alpha in the top bits.
int parseColorHex(std::string_view text);
/// The alpha of a colour with eight digits, 0 to 1; 1 for every other text.
double parseAlpha(std::string_view text);

/// Red, green and blue, 0 to 1.
std::array<double, 3> parseRGB(int color);
int fromRGB(double red, double green, double blue);
/// The product, channel by channel: white leaves the other colour as it is.
int blendColors(int first, int second);
/// The product of the channels that begin at that bit.
int blendChannel(int first, int second, int offset);

/// Evenly from the first (0) to the second (1).
int interpolateColors(int first, int second, double ratio);

/// Changes the control's tint evenly, after a delay. Times are in seconds.
void tweenColor(const Ref<IBaseControl>& control, int color, double duration, double delay = 0);

}  // namespace brinvale
