/*
 * Finds colours by their names and bends them to light, shadow and snow. Everything works on
 * channels from 0 to 255 and keeps no state, so the functions can be called in any order. Mixing
 * is the base: toning, cooling and snowing all blend a colour with another, while shading scales
 * each channel by itself.
 */
#include "Colour.h"

#include <algorithm>
#include <charconv>

namespace brinvale::tools {

// Names are tried first, then six hexadecimal digits. Any other word gives no colour, and it is
// for the caller to deal with that.
MaybeColour colourNamed(std::string_view word) {
    static constexpr std::pair<std::string_view, Colour> NAMES[] = {{"terracotta", TERRACOTTA},
                                                                    {"slate", SLATE},
                                                                    {"ochre", OCHRE},
                                                                    {"green", GREEN},
                                                                    {"wine", WINE},
                                                                    {"copper", COPPER},
                                                                    {"cream", CREAM},
                                                                    {"white", WHITE},
                                                                    {"peach", PEACH},
                                                                    {"stone", STONE},
                                                                    {"sandstone", SANDSTONE},
                                                                    {"rock", ROCK},
                                                                    {"crag", CRAG},
                                                                    {"brick", BRICK},
                                                                    {"paving", PAVING},
                                                                    {"timber", TIMBER},
                                                                    {"pale", PALE},
                                                                    {"beam", BEAM},
                                                                    {"deck", DECK},
                                                                    {"iron", IRON},
                                                                    {"steel", STEEL},
                                                                    {"brass", BRASS},
                                                                    {"bronze", BRONZE},
                                                                    {"red", RED},
                                                                    {"teal", TEAL},
                                                                    {"blue", BLUE},
                                                                    {"navy", NAVY},
                                                                    {"coral", CORAL},
                                                                    {"glass", GLASS},
                                                                    {"lamp", LAMP},
                                                                    {"dark", DARK},
                                                                    {"ink", INK},
                                                                    {"sand", SAND},
                                                                    {"dirt", DIRT},
                                                                    {"soil", SOIL},
                                                                    {"grass", GRASS},
                                                                    {"lawn", LAWN},
                                                                    {"leaf", LEAF},
                                                                    {"lime", LIME},
                                                                    {"pine", PINE},
                                                                    {"autumn", AUTUMN},
                                                                    {"blossom", BLOSSOM},
                                                                    {"deep", DEEP},
                                                                    {"water", WATER},
                                                                    {"lagoon", LAGOON},
                                                                    {"shallow", SHALLOW},
                                                                    {"foam", FOAM},
                                                                    {"snow", SNOW}};
    for (const auto& [name, colour] : NAMES)
        if (name == word) return colour;
    int rgb = 0;
    // The digits must fill the whole word: "f2603c" is a colour, "#f2603c" is too long, and
    // "sunset" stops at its first letter. A word of six letters from a to f counts as digits too.
    if (word.size() != 6 || std::from_chars(word.begin(), word.end(), rgb, 16).ptr != word.end()) return {};
    return rgb;
}

// At t = 0 this is a, at t = 1 it is b.
Colour mix(Colour a, Colour b, double t) { return {lerp(a.r, b.r, t), lerp(a.g, b.g, t), lerp(a.b, b.b, t)}; }

// Above 0, k lightens towards a warm cream; below 0 it darkens towards a deep, bluish version of
// the same colour, and 0 changes nothing. At -1, (200, 100, 50) becomes (44, 24, 37): the 22 added
// to blue keeps shadows from going plain black.
Colour tone(Colour c, double k) {
    return k > 0 ? mix(c, 0xFFF8CD, k) : mix(c, {c.r * .22, c.g * .24, c.b * .3 + 22}, -k);
}

// Colours whose red exceeds their green by more than 45 go towards a dull red, the others towards
// a dark teal. A red mixed with teal would turn grey.
Colour cool(Colour colour, double k) { return mix(colour, colour.r > colour.g + 45 ? 0x8A4040 : 0x143F4A, k); }

Colour shade(Colour colour, Vec normal) {
    constexpr Vec SUN{-.35, .62, .7};
    // The sum below needs a normal of length 1, or the brightness would grow with its length.
    normal = unit(normal);
    // The second term is the sky: without it, roofs that slope to the right turn to mud.
    const double k = std::min(1.18, std::max(0., dot(normal, SUN)) / .68 + std::max(0., normal.u * normal.z) / 2);
    // At k = 0 blue keeps the most, .765, and green the least, .665, so shadows look cold; towards
    // 1 red overtakes blue and the light turns warm. A normal of (0, 0, 1) gives .7 / .68, about
    // 1.03. With k up to 1.18, bright channels can pass 255, and nothing here cuts them off.
    return {colour.r * lerp(.72, 1.02, k), colour.g * lerp(.665, 1, k), colour.b * lerp(.765, .955, k)};
}

Colour snowedOn(Colour c) {
    // Only fresh greens take snow: green must lead red by more than 4 and blue by more than 28,
    // and red may not fall 12 or more below blue, which leaves out teals. (100, 155, 80) passes;
    // greys and browns come back unchanged.
    const bool isFresh = c.g > c.r + 4 && c.g > c.b + 28 && c.r > c.b - 12;
    if (!isFresh) return c;
    // The green channel alone tells the light: 105 and less is 0, 205 and more is 1, and 155 is
    // .5.
    const double light = std::clamp((c.g - 105) / 100, 0., 1.);
    // Both halves meet in the same colour at .7, so there is no visible step between shaded and
    // bright snow. A light of .5 lies at .5 / .7, about .71 of the way through the first half.
    return light < .7 ? mix(0x8CA6CC, 0xE3EDF8, light / .7) : mix(0xE3EDF8, 0xFDFEFF, (light - .7) / .3);
}

}  // namespace brinvale::tools
