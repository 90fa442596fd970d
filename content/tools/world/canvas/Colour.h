#pragma once

#include <optional>
#include <string_view>

#include "Geometry.h"

namespace brinvale::tools {

/// Channels from 0 to 255.
struct Colour {
    constexpr Colour(int rgb = 0) : r(rgb >> 16), g(rgb >> 8 & 255), b(rgb & 255) {}
    constexpr Colour(double red, double green, double blue) : r(red), g(green), b(blue) {}

    double r, g, b;
};

using MaybeColour = std::optional<Colour>;

// Roofs
constexpr Colour TERRACOTTA = 0xD9603B, SLATE = 0x527DB3, OCHRE = 0xE2A93C, GREEN = 0x44966A, WINE = 0xB2423F,
                 COPPER = 0x5DB5A0;
// Walls and stone
constexpr Colour CREAM = 0xF9E9CB, WHITE = 0xFFFAF0, PEACH = 0xF6CFA0, STONE = 0xC9BFAC, SANDSTONE = 0xE6D3AC,
                 ROCK = 0xB3A898, CRAG = 0xD6BC98, BRICK = 0xBC6546, PAVING = 0xE6D2A9;
// Wood and metal
constexpr Colour TIMBER = 0xB4773F, PALE = 0xE3B877, BEAM = 0x6F4229, DECK = 0xC99A5E, IRON = 0x454B5E,
                 STEEL = 0xD5E0E6, BRASS = 0xEDB63F, BRONZE = 0xCF7F45;
// Paint and light
constexpr Colour RED = 0xD6473A, TEAL = 0x1F9AA3, BLUE = 0x3A7FC0, NAVY = 0x24456B, CORAL = 0xF2603C, GLASS = 0x35597D,
                 LAMP = 0xFFD66B, DARK = 0x38262B, INK = 0x1B2A62;
// Earth and plants
constexpr Colour SAND = 0xF3DDA9, DIRT = 0xD5B47C, SOIL = 0x8A5E3C, GRASS = 0x90B956, LAWN = 0xA2C65E, LEAF = 0x5FA043,
                 LIME = 0x8DB93F, PINE = 0x2F7D55, AUTUMN = 0xE5A035, BLOSSOM = 0xF4B0B4;
// Water
constexpr Colour DEEP = 0x14608C, WATER = 0x1B84B0, LAGOON = 0x2FB3C2, SHALLOW = 0x7FDACB, FOAM = 0xF0FBF8,
                 SNOW = 0xF6FAFF;

/// One of the names above in small letters, or six hexadecimal digits.
MaybeColour colourNamed(std::string_view word);

Colour mix(Colour a, Colour b, double t);
/// Lighter towards warm white, darker towards violet; never towards grey.
Colour tone(Colour colour, double k);
/// Leaves darken towards blue-green, red and yellow ones towards brown.
Colour cool(Colour colour, double k);
/// The one shading rule.
Colour shade(Colour colour, Vec normal);
/// Fresh greens lie under snow; the dark green of pines and all other colours stay.
Colour snowedOn(Colour colour);

}  // namespace brinvale::tools
