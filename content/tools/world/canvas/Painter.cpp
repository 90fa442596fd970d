/*
 * Turns a coat of marks into pixels with Cairo. Paint divides a wide picture into strips, and in
 * each paintCoat goes through the marks in order, skips those out of sight and hands the others to
 * paintMark. Groups, cutouts, stains and holes hold coats of their own and so come back to
 * paintCoat. The pen carries the state: each painter must leave its path empty and its operator at
 * OVER for the next mark.
 */
#include "Painter.h"

#include <algorithm>

#include "Together.h"

namespace brinvale::tools {

namespace {

void paintCoat(cairo_t* pen, const Coat& coat);

Area visibleArea(cairo_t* pen) {
    Area area;
    cairo_clip_extents(pen, &area.left, &area.top, &area.right, &area.bottom);
    return area;
}

// Without a current point Cairo's first line_to only moves there, so the path must be empty
// beforehand.
void trace(cairo_t* pen, const Outline& points) {
    for (const Point& point : points) cairo_line_to(pen, point.x, point.y);
}

/// Moves every corner outwards: for a hair's breadth as good as a stroke, and several times as fast.
void traceGrown(cairo_t* pen, const Outline& points, double by) {
    const std::size_t count = points.size();
    // The sign tells which way the corners run, and so which side of an edge is outside.
    double winding = 0;
    for (std::size_t i = 0; i < count; ++i) {
        const Point a = points[i], b = points[(i + 1) % count];
        winding += a.x * b.y - b.x * a.y;
    }
    // An edge's normal, as long as the growth. The lower bound keeps doubled corners from dividing
    // by zero.
    const auto outward = [&](Point a, Point b) {
        return Point{b.y - a.y, a.x - b.x} * (std::copysign(by, winding) / std::max(1e-9, distance(a, b)));
    };
    for (std::size_t i = 0; i < count; ++i) {
        const Point here = points[i];
        const Point first = outward(points[(i + count - 1) % count], here),
                    second = outward(here, points[(i + 1) % count]);
        // The cosine of the angle between the two normals; it divides by the growth, which must
        // not be zero.
        const double straightness = (first.x * second.x + first.y * second.y) / square(by);
        // At a right angle the cosine is 0 and the corner moves by both normals; on a straight
        // edge it is 1 and they are halved. The bound of .5 stops sharp corners from shooting out:
        // none moves further than twice the growth.
        const Point corner = here + (first + second) * (1 / std::max(.5, 1 + straightness));
        cairo_line_to(pen, corner.x, corner.y);
    }
}

void dip(cairo_t* pen, Colour colour, double alpha) {
    cairo_set_source_rgba(pen, colour.r / 255, colour.g / 255, colour.b / 255, alpha);
}

void paintFill(cairo_t* pen, const Mark& mark) {
    // Thin seams move the corners instead of stroking: a seam of .5 grows the polygon by .3. From
    // a width of 1 on, a round stroke along the edge adds half its width outside.
    if (mark.width < 1) {
        mark.width > 0 ? traceGrown(pen, mark.points, mark.width * .6) : trace(pen, mark.points);
        dip(pen, mark.colour, mark.alpha);
        return cairo_fill(pen);
    }
    trace(pen, mark.points);
    // The fill would close itself, but the stroke needs the last edge too.
    cairo_close_path(pen);
    dip(pen, mark.colour, mark.alpha);
    cairo_fill_preserve(pen);
    cairo_set_line_width(pen, mark.width);
    cairo_stroke(pen);
}

struct Stop {
    double at;
    Colour colour;
    double alpha;
};

// Takes over the gradient and destroys it at the end. Beyond the last stop Cairo repeats its
// colour, so a glow whose last stop is clear leaves the corners of its rectangle untouched.
void paintGradient(cairo_t* pen, const Area& area, cairo_pattern_t* gradient, std::initializer_list<Stop> stops) {
    for (const auto& [at, colour, alpha] : stops)
        cairo_pattern_add_color_stop_rgba(gradient, at, colour.r / 255, colour.g / 255, colour.b / 255, alpha);
    cairo_set_source(pen, gradient);
    cairo_rectangle(pen, area.left, area.top, area.width(), area.height());
    cairo_fill(pen);
    cairo_pattern_destroy(gradient);
}

Pen roundPenOn(const Surface& surface) {
    Pen pen = penOn(surface);
    cairo_set_line_cap(pen.get(), CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(pen.get(), CAIRO_LINE_JOIN_ROUND);
    return pen;
}

/// Every pixel becomes the mean of those above and below it, and the picture is turned on its side.
std::vector<std::uint8_t> smearAndTurn(std::vector<std::uint8_t> pixels, int width, int height, int reach, int times) {
    std::vector<std::uint8_t> smeared(pixels.size());
    // Multiplying by this and shifting replaces a division for each pixel. The 1 makes up for
    // rounding down: with a reach of 1, three full pixels give 765 * 21846 >> 16 = 255, where
    // 21845 would give 254.
    const int share = 65536 / (2 * reach + 1) + 1;
    while (times--) {
        std::vector<int> sums(width);
        // Starts above the picture to fill the sums for the first row. One sum per column then
        // gains a row below and loses one above, so the cost doesn't grow with the reach. Rows
        // outside count as clear.
        for (int y = -reach; y < height; ++y) {
            if (y + reach < height)
                for (int x = 0; x < width; ++x) sums[x] += pixels[(y + reach) * width + x];
            if (y < 0) continue;
            for (int x = 0; x < width; ++x) smeared[y * width + x] = std::uint8_t(sums[x] * share >> 16);
            if (y >= reach)
                for (int x = 0; x < width; ++x) sums[x] -= pixels[(y - reach) * width + x];
        }
        pixels.swap(smeared);
    }
    // Rows become columns, so a second call smears the other way and turns the picture upright
    // again.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) smeared[x * height + y] = pixels[y * width + x];
    return smeared;
}

void paintStain(cairo_t* pen, const Mark& mark) {
    cairo_matrix_t matrix;
    cairo_get_matrix(pen, &matrix);
    // Takes the scale from one entry of the matrix, so the pen may be moved and evenly scaled, but
    // not turned.
    const double scale = matrix.xx, blur = mark.width * scale;
    const int times = blur < 2 ? 1 : 2, reach = std::max(1, int(blur));
    // Looks beyond the visible edge by as much as the blur can carry in; otherwise stains would
    // show seams between strips.
    const Area area = mark.area.within(visibleArea(pen).grown(2 * mark.width + 2 / scale))
                          .placed({matrix.x0, matrix.y0}, scale)
                          .whole();
    // The width is rounded up to Cairo's row length, so pixels can be indexed without gaps between
    // rows.
    const int width = cairo_format_stride_for_width(CAIRO_FORMAT_A8, int(area.width())), height = int(area.height());
    std::vector<std::uint8_t> pixels(std::size_t(width) * height);
    // Borrows the pixels as they are now. It is called anew after the smearing, which puts another
    // buffer in their place.
    const auto asMask = [&] {
        return Surface(cairo_image_surface_create_for_data(pixels.data(), CAIRO_FORMAT_A8, width, height, width),
                       cairo_surface_destroy);
    };
    {
        // The mask keeps only opacity, so all colours of the coat become one silhouette. Its pen
        // must be gone before the pixels are moved away.
        const Pen silhouette = roundPenOn(asMask());
        cairo_translate(silhouette.get(), -area.left, -area.top);
        cairo_transform(silhouette.get(), &matrix);
        paintCoat(silhouette.get(), *mark.coat);
    }
    pixels = smearAndTurn(smearAndTurn(std::move(pixels), width, height, reach, times), height, width, reach, times);

    cairo_save(pen);
    // The mask is already in pixels and must not be scaled again.
    cairo_identity_matrix(pen);
    dip(pen, mark.colour, mark.alpha);
    cairo_mask_surface(pen, asMask().get(), area.left, area.top);
    cairo_restore(pen);
}

void paintGroup(cairo_t* pen, const Mark& mark) {
    cairo_save(pen);
    // An opaque group needs no surface of its own: its coat is painted straight through a moved
    // and scaled pen.
    if (mark.kind == Mark::GROUP && mark.alpha == 1) {
        cairo_translate(pen, mark.points[0].x, mark.points[0].y);
        cairo_scale(pen, mark.width, mark.width);
        paintCoat(pen, *mark.coat);
        return cairo_restore(pen);
    }
    // Painted aside and put down in one go: a clip would be worked out again for every mark.
    const Area area = mark.area.grown(2).whole();
    cairo_rectangle(pen, area.left, area.top, area.width(), area.height());
    cairo_clip(pen);
    cairo_push_group(pen);
    if (mark.kind == Mark::GROUP) {
        // Painted opaque first and faded as a whole, so overlapping marks don't show through each
        // other. With an alpha of 1 the inner call takes the short way above.
        Mark solid = mark;
        solid.alpha = 1;
        paintGroup(pen, solid);
        cairo_pop_group_to_source(pen);
        cairo_paint_with_alpha(pen, mark.alpha);
    } else {
        paintCoat(pen, *mark.coat);
        cairo_pop_group_to_source(pen);
        trace(pen, mark.points);
        cairo_fill(pen);
    }
    cairo_restore(pen);
}

void paintHole(cairo_t* pen, const Mark& mark) {
    cairo_push_group(pen);
    paintCoat(pen, *mark.coat);
    cairo_pop_group_to_source(pen);
    // Removes what is already there by the opacity of the coat, so a hole works only on marks
    // painted before it.
    cairo_set_operator(pen, CAIRO_OPERATOR_DEST_OUT);
    cairo_paint(pen);
    cairo_set_operator(pen, CAIRO_OPERATOR_OVER);
}

void paintMark(cairo_t* pen, const Mark& mark) {
    const Area& area = mark.area;
    const double x = (area.left + area.right) / 2, y = (area.top + area.bottom) / 2;
    switch (mark.kind) {
        case Mark::FILL:
            return paintFill(pen, mark);
        case Mark::STROKE:
            trace(pen, mark.points);
            dip(pen, mark.colour, mark.alpha);
            cairo_set_line_width(pen, mark.width);
            return cairo_stroke(pen);
        case Mark::GLOW:
            return paintGradient(pen, area, cairo_pattern_create_radial(x, y, 0, x, y, area.width() / 2),
                                 {{0, 0xFFF2B0, .9}, {.35, 0xFFC850, .4}, {1, 0xFFA030, 0}});
        case Mark::HAZE:
            // Colours only what is already painted, leaving clear pixels clear.
            cairo_set_operator(pen, CAIRO_OPERATOR_ATOP);
            paintGradient(pen, area, cairo_pattern_create_linear(0, area.top, 0, area.bottom),
                          {{0, mark.colour, mark.alpha}, {.6, mark.colour, mark.alpha * .3}, {1, mark.colour, 0}});
            return cairo_set_operator(pen, CAIRO_OPERATOR_OVER);
        case Mark::GROUP:
        case Mark::CUTOUT:
            return paintGroup(pen, mark);
        case Mark::STAIN:
            return paintStain(pen, mark);
        case Mark::HOLE:
            return paintHole(pen, mark);
    }
}

void paintCoat(cairo_t* pen, const Coat& coat) {
    // Measured in the pen's present units, so the marks of a scaled group are compared in their
    // own. A mark whose area is too small would vanish near the edges.
    const Area visible = visibleArea(pen);
    for (const Mark& mark : coat)
        if (mark.area.meets(visible)) paintMark(pen, mark);
}

}  // namespace

Surface paint(const Coat& coat, const Area& area) {
    const int width = int(area.width()), height = int(area.height()), strip = width > 1000 ? 256 : height;
    const Surface surface = makeSurface(width, height);
    const int stride = cairo_image_surface_get_stride(surface.get());
    unsigned char* const pixels = cairo_image_surface_get_data(surface.get());
    // Rounds up, so 600 rows make strips of 256, 256 and 88. Each has its own pen and rows, and
    // the coat is only read.
    together((height + strip - 1) / strip, [&](std::size_t index) {
        const int top = int(index) * strip;
        const Pen pen = roundPenOn({cairo_image_surface_create_for_data(pixels + top * stride, CAIRO_FORMAT_ARGB32,
                                                                        width, std::min(strip, height - top), stride),
                                    cairo_surface_destroy});
        cairo_translate(pen.get(), -area.left, -area.top - top);
        paintCoat(pen.get(), coat);
    });
    // The pixels were written through other surfaces, which Cairo has to be told.
    cairo_surface_mark_dirty(surface.get());
    return surface;
}

}  // namespace brinvale::tools
