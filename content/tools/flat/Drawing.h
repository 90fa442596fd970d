#pragma once

#include <filesystem>
#include <string>

#include "Cache.h"
#include "Palette.h"

namespace brinvale::tools {

/// An SVG picture with all that it takes from elsewhere spelled out: other files that it uses,
/// colours that it names with `var(--coral)`, and those that it blends with `color-mix(in srgb, A, B 25%)`.
class Drawing {
public:
    Drawing(std::filesystem::path file, const Palette& palette);

    /// The whole picture in one text: it is the same for as long as the picture is.
    const std::string& svg() const { return _svg; }
    int width() const { return _width; }

    /// At its own size.
    std::string png(Cache& cache) const;

private:
    std::filesystem::path _file;
    std::string _svg;
    int _width = 0;
};

}  // namespace brinvale::tools
