#pragma once

#include <cstdint>
#include <cstring>
#include <memory>
#include <optional>
#include <vector>

#include "engine/Filter.h"
#include "engine/Texture.h"

namespace brinvale {

class OffscreenPicture;
class TexturePage;

/// A frame as it was asked for: quads in stage pixels, and the runs of them that go into one draw call each.
struct Recording {
    struct Vertex {
        float x, y, u, v;
        std::uint32_t tint;  // red, green, blue, alpha; colours multiplied by the opacity
        float samples;       // of the picture for each pixel
    };

    /// A filter with the numbers it had when it was used.
    struct FilterUse {
        const char* shader;
        Filter::Parameters parameters;
        std::array<float, 4> area;  // the bitmap's place on its page, from 0 to 1
        std::shared_ptr<TexturePage> map;
        std::array<float, 4> mapArea;
        bool operator==(const FilterUse&) const = default;
    };

    /// What the quads of one draw call have in common.
    struct State {
        TexturePage* page;
        int version;  // of the page
        TextureFilter filtering;
        int filter;  // place in filters; -1 for none
        std::optional<Rect> scissor;
        std::size_t order;  // among the quads of one batch run
        bool operator==(const State&) const = default;
    };

    struct Run {
        State state;
        std::shared_ptr<TexturePage> page;  // lives until it has been drawn
        std::uint32_t first, count = 0;
        // Of the quads that show their part of the page at less than half its size.
        bool isAllShrunk = true;
        double shrunkArea = 0;  // in stage pixels
        bool operator==(const Run&) const = default;

        void join(const Run& next) {
            count += next.count;
            isAllShrunk &= next.isAllShrunk;
            shrunkArea += next.shrunkArea;
        }
    };

    /// What the frame begins with: a colour, or a picture as it was when it had that version.
    struct Background {
        int colour = 0;
        const OffscreenPicture* picture = nullptr;
        int version = 0;
        bool operator==(const Background&) const = default;
    };

    void clear() {
        vertices.clear();
        filters.clear();
        runs.clear();
    }
    bool operator==(const Recording& other) const {
        return background == other.background && runs == other.runs && filters == other.filters &&
               vertices.size() == other.vertices.size() &&
               (vertices.empty() ||
                std::memcmp(vertices.data(), other.vertices.data(), vertices.size() * sizeof(Vertex)) == 0);
    }

    std::vector<Vertex> vertices;  // four a quad
    std::vector<FilterUse> filters;
    std::vector<Run> runs;
    Background background;
};

}  // namespace brinvale
