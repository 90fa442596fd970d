#pragma once

#include "../canvas/Picture.h"

/// The small pictures that the game moves about, each around the origin, and those that repeat.
namespace brinvale::tools {

/// The pictures that particle.xml can name.
std::vector<std::pair<std::string_view, Coat>> particles();
Coat snowflake();
/// A tile of the grid that is shown while a building is placed.
Coat gridTile(Colour colour, double alpha);
/// A handful of wavelets, to be strewn over open water; every number gives another.
Coat ripples(int number, double size);

constexpr double WAVE_PATTERN_SIZE = 256, SWELL_SIZE = 128, CLOUDS_SIZE = 512;
/// White wavelets, which the game lets drift and fade.
Coat wavePattern(std::string_view name);
/// Red shifts the water sideways and green up and down.
Coat swell();
/// The shadows of thin clouds, to be drawn large and faint.
Coat clouds();

}  // namespace brinvale::tools
