#pragma once

#include <string>
#include <vector>

#include "Surface.h"

namespace brinvale::tools {

/// Many pictures in one, so that a window and its letters are drawn in one go.
class Atlas {
public:
    /// A picture may go by several names.
    void add(std::vector<std::string> names, Surface picture);

    /// Finds a place for every picture.
    void arrange();
    std::string png() const;
    std::string description() const;

private:
    struct Part {
        std::vector<std::string> names;
        Surface picture;
        int x = 0;
        int y = 0;
    };
    std::vector<Part> _parts;
    int _height = 0;
};

}  // namespace brinvale::tools
