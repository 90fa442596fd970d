#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "Palette.h"
#include "Surface.h"

namespace brinvale::tools {

/// Renders an SVG picture at its own size.
Surface renderSvg(const std::filesystem::path& file, const Palette& palette);

/// Many pictures in one, at most 2048 pixels wide and high.
class Atlas {
public:
    void add(std::string name, Surface picture);

    /// Finds a place for every picture.
    void arrange();
    std::string png() const;
    std::string description() const;

private:
    struct Part {
        std::string name;
        Surface picture;
        int x = 0;
        int y = 0;
    };
    std::vector<Part> _parts;
    int _height = 0;
};

}  // namespace brinvale::tools
