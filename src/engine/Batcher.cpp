/*
 * Turns draw calls into quads, clips them, and writes them into a recording as runs of equal
 * state, four vertices to a quad. A frame goes from start through draw, drawPart and add to
 * finish, which submits the recording unless it equals the last one shown. Calls to flush and
 * beginScene submit what has gathered so far and empty the recording, so such a frame can't be
 * compared any more. Between beginRun and endRun, runs are gathered from _runStart on and then
 * sorted by the priority of their storage.
 */
#include "engine/Batcher.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "engine/Backdrop.h"
#include "engine/TextureStorage.h"

namespace brinvale {

/// Four corners in turn, in stage pixels, with their places on the page.
struct Batcher::Quad {
    struct Corner {
        double x, y, u, v;
    };
    Corner corners[4];

    /// An upright quad between two corners, cut to a rectangle.
    static Quad upright(Corner first, Corner last, const Rect& clip) {
        // Cutting the corners here instead of using a scissor leaves the state as it is, so quads
        // under different masks can still share a run.
        cut(first.x, last.x, first.u, last.u, clip.x, clip.right());
        cut(first.y, last.y, first.v, last.v, clip.y, clip.bottom());
        return {{first, {last.x, first.y, last.u, first.v}, last, {first.x, last.y, first.u, last.v}}};
    }

    /// Whether it shows an icon or a face at less than half its size, where lines would fray.
    bool isShrunk(const TexturePage& page) const {
        // The names don't follow the indices: the corner at index 2 is "last", the one at index 3
        // "third". Both directions must be shrunk: 100 texels across 40 pixels count, as 100 > 80,
        // but across 50 pixels they don't.
        const auto& [first, second, last, third] = corners;
        return std::abs(second.u - first.u) * page.width() > 2 * std::hypot(second.x - first.x, second.y - first.y) &&
               std::abs(last.v - second.v) * page.height() > 2 * std::hypot(last.x - second.x, last.y - second.y);
    }

    /// Of one that stands upright.
    double area() const { return std::abs((corners[2].x - corners[0].x) * (corners[2].y - corners[0].y)); }

    // Cuts one axis and moves the texture coordinates in proportion. From 10 to 30 with texels 0
    // to 1 and a low edge of 15, the slope is 0.05 and the texels start at 0.25. A mirrored quad
    // has its ends the other way round, so they are swapped for the calculation; being references,
    // they come back in their own order.
    static void cut(double& from, double& to, double& texelFrom, double& texelTo, double low, double high) {
        if (from > to) return cut(to, from, texelTo, texelFrom, low, high);
        const double slope = (texelTo - texelFrom) / (to - from);
        if (from < low) texelFrom += (low - from) * slope, from = low;
        if (to > high) texelTo -= (to - high) * slope, to = high;
    }
};

namespace {

/// Colours are multiplied by the opacity, as those of the textures are.
std::uint32_t packed(const Tint& tint) {
    // Red lies in the lowest byte and alpha in the highest. White at alpha 0.5 gives 0.5 * 255 +
    // 0.5 = 128 for each byte, so 0x80808080.
    const double alpha = std::clamp(tint.alpha, 0.0, 1.0);
    const auto byte = [](double value) { return std::uint32_t(std::clamp(value, 0.0, 1.0) * 255 + 0.5); };
    return byte(tint.red * alpha) | byte(tint.green * alpha) << 8 | byte(tint.blue * alpha) << 16 | byte(alpha) << 24;
}

// Edges that touch still count as inside, so a quad that fills the clip exactly needs no scissor.
bool holds(const Rect& outer, const Rect& inner) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.right() <= outer.right() &&
           inner.bottom() <= outer.bottom();
}

}  // namespace

Batcher::Batcher(const Ref<Window>& window)
    : _graphics(std::make_unique<Graphics>(window)),
      _backdrop(std::make_unique<Backdrop>(window)),
      _recording(std::make_unique<Recording>()),
      _shown(std::make_unique<Recording>()) {}
Batcher::~Batcher() = default;

int Batcher::drawCalls() const { return _graphics->drawCalls(); }

void Batcher::draw(const Texture& texture, double x, double y, double scaleX, double scaleY, double rotation,
                   const Tint& tint, const Filter* filter) {
    Transform place = Transform::scale(scaleX, scaleY);
    if (rotation) place = place.then(Transform::rotate(rotation));
    // The position is set after scaling and rotating, so neither of them moves the point.
    place.tx = x;
    place.ty = y;
    draw(texture, place, tint, filter);
}

void Batcher::draw(const Texture& texture, const Transform& transform, const Tint& tint, const Filter* filter) {
    const double width = texture.width(), height = texture.height();
    // The pivot is measured from the centre. A picture 40 wide with a pivotX of 5 runs from -25 to
    // 15, and what lies 5 right of its centre lands on the origin.
    const Rect area{-width / 2 - texture.pivotX(), -height / 2 - texture.pivotY(), width, height};
    drawPart(texture, {0, 0, width, height}, area, transform, tint, filter);
}

void Batcher::drawPart(const Texture& texture, const Rect& part, const Rect& area, const Transform& transform,
                       const Tint& tint, const Filter* filter) {
    const TextureStorage& storage = *texture.storage();
    // Alpha 0 ends the call only without a filter; with one, the quad is still recorded and its
    // shader runs.
    if (!storage.page || (tint.alpha <= 0 && !filter)) return;
    const Transform place = transform.then(_view);
    const Rect bounds = place.bounds(area);
    if (!bounds.overlaps(_clip)) return;

    const Rect& region = texture.region();
    // Page pixels for one unit of the picture: at a scale factor of 0.5 a unit takes 2, so a part
    // that starts at 10 starts 20 pixels into the region.
    const double pixels = 1 / texture.scaleFactor();
    const double left = storage.x + region.x + part.x * pixels + texture.origin().x * region.width;
    const double top = storage.y + region.y + part.y * pixels + texture.origin().y * region.height;
    const double pageWidth = storage.page->width(), pageHeight = storage.page->height();
    const double u0 = left / pageWidth, u1 = (left + part.width * pixels) / pageWidth;
    const double v0 = top / pageHeight, v1 = (top + part.height * pixels) / pageHeight;

    const Point first = place.apply({area.x, area.y}), last = place.apply({area.right(), area.bottom()});
    // Without rotation or shear the sides stay parallel to the clip, so the quad can be cut
    // exactly by moving its corners.
    if (place.b == 0 && place.c == 0)
        return add(storage, Quad::upright({first.x, first.y, u0, v0}, {last.x, last.y, u1, v1}, _clip), tint, filter,
                   std::nullopt);

    const Point second = place.apply({area.right(), area.y}), third = place.apply({area.x, area.bottom()});
    // A turned quad can't be cut by moving its corners, so it takes a scissor, but only if it
    // sticks out of a mask. The scissor is part of the state and would otherwise split runs for
    // nothing.
    const bool needsScissor = _mask && !holds(_clip, bounds);
    add(storage,
        {{{first.x, first.y, u0, v0},
          {second.x, second.y, u1, v0},
          {last.x, last.y, u1, v1},
          {third.x, third.y, u0, v1}}},
        tint, filter, needsScissor ? std::optional(_clip) : std::nullopt);
}

void Batcher::add(const TextureStorage& storage, const Quad& quad, const Tint& tint, const Filter* filter,
                  const std::optional<Rect>& scissor) {
    auto& [vertices, filters, runs, background] = *_recording;
    // The page's version belongs to the state, so quads recorded before and after a change of the
    // page don't share a run.
    const Recording::State state{
        storage.page.get(), storage.page->version(), storage.filtering, use(filter, storage), scissor,
        orderOf(storage)};
    // The first quad after beginRun must open a run of its own even if the state matches, because
    // endRun sorts just the runs from _runStart on. The start of a run is counted in quads, not
    // vertices.
    if (runs.size() == _runStart || runs.back().state != state)
        runs.push_back({state, storage.page, std::uint32_t(vertices.size() / 4)});
    const bool isShrunk = storage.filtering == TextureFilter::LINEAR && quad.isShrunk(*storage.page);
    Recording::Run& run = runs.back();
    ++run.count;
    // One quad that isn't shrunk clears this for the whole run.
    run.isAllShrunk &= isShrunk;
    if (isShrunk) run.shrunkArea += quad.area();

    const std::uint32_t colour = packed(tint);
    const float samples = isShrunk ? 4 : 1;
    for (const auto& corner : quad.corners)
        vertices.push_back({float(corner.x), float(corner.y), float(corner.u), float(corner.v), colour, samples});
}

// Returns the filter's index in the recording, or -1 without one. The index is part of the run's
// state, so a repeated use must get the same number for the run to go on. Only the last entry is
// compared: uses A, A, B, A give 0, 0, 1, 2.
int Batcher::use(const Filter* filter, const TextureStorage& storage) {
    if (!filter) return -1;
    Recording::FilterUse use{filter->shader(), filter->parameters(), storage.area(), nullptr, {}};
    if (const Texture* map = filter->map(); map && map->isUploaded()) {
        use.map = map->storage()->page;
        use.mapArea = map->storage()->area();
    }
    auto& filters = _recording->filters;
    if (filters.empty() || filters.back() != use) filters.push_back(std::move(use));
    return int(filters.size()) - 1;
}

// A storage that isn't listed gets the size of the list and so sorts behind those that are. With
// an empty list the order is 0 throughout, the same value that endRun puts back.
std::size_t Batcher::orderOf(const TextureStorage& storage) const {
    std::size_t order = 0;
    while (order < _priority.size() && _priority[order].get() != &storage) ++order;
    return order;
}

void Batcher::setMask(const std::optional<Rect>& mask) {
    _mask = mask;
    // Starting from the stage keeps a mask from reaching beyond it. This needs _width and _height
    // to be set already.
    _clip = {0, 0, double(_width), double(_height)};
    if (!mask) return;
    // The edges are rounded, not the size, so masks that share an edge leave neither gap nor
    // overlap. From 0.6 with a width of 1.8, the edges become 1 and 2 and the width 1.
    const double left = roundHalfUp(mask->x), top = roundHalfUp(mask->y);
    _clip = _clip.intersection({left, top, roundHalfUp(mask->right()) - left, roundHalfUp(mask->bottom()) - top});
}

void Batcher::beginRun(const std::vector<std::shared_ptr<TextureStorage>>& priority) {
    // Runs don't nest: one that is still open is sorted and closed first.
    endRun();
    _priority = priority;
    if (!priority.empty()) _runStart = _recording->runs.size();
}

void Batcher::endRun() {
    // An empty priority list means that no run is open, so this may be called at any time.
    if (_priority.empty()) return;
    auto& [vertices, filters, runs, background] = *_recording;
    std::vector<Recording::Run> sorted(runs.begin() + std::ptrdiff_t(_runStart), runs.end());
    runs.resize(_runStart);
    _runStart = 0;
    _priority.clear();
    if (sorted.empty()) return;

    // Quads are appended in order, so the first run holds the lowest index, and the vertices from
    // there to the end belong to this section.
    const std::uint32_t start = sorted.front().first;
    const std::vector<Recording::Vertex> unsorted(vertices.begin() + std::ptrdiff_t(start) * 4, vertices.end());
    vertices.resize(std::size_t(start) * 4);
    // The sort must be stable: quads of one bitmap may overlap and have to keep the order of their
    // calls.
    std::ranges::stable_sort(sorted, {}, [](const Recording::Run& run) { return run.state.order; });
    for (Recording::Run& run : sorted) {
        const auto first = unsorted.begin() + std::ptrdiff_t(run.first - start) * 4;
        run.first = std::uint32_t(vertices.size() / 4);
        // With the order reset, neighbours that differed only in priority can join, even with the
        // run before the section. Quads from pages A, B, A, B with otherwise equal state start as
        // four runs and end as two.
        run.state.order = 0;
        vertices.insert(vertices.end(), first, first + std::ptrdiff_t(run.count) * 4);
        if (!runs.empty() && runs.back().state == run.state)
            runs.back().join(run);
        else
            runs.push_back(std::move(run));
    }
}

void Batcher::start(int width, int height, int background, Painting painting) {
    _isPainting = _backdrop->begin(painting);
    _width = width;
    _height = height;
    _recording->clear();
    _recording->background = {background};
    _priority.clear();
    _runStart = 0;
    _view = {};
    _isFlushed = false;
    // Comes last, since it makes the clip from the new width and height.
    setMask(std::nullopt);
}

void Batcher::veil() {
    if (!_backdrop->pass()) return;
    // What was recorded so far goes into the backdrop's picture, or is just dropped when the
    // backdrop isn't being painted. The frame then starts over with that picture as its
    // background.
    leaveBackdrop();
    _recording->background = {0, &_backdrop->picture(), _backdrop->version()};
    _isFlushed = false;
    _isPainting = true;
}

void Batcher::leaveBackdrop() {
    flush();
    if (_isPainting) OffscreenPicture::leave();
}

bool Batcher::finish() {
    endRun();
    // A window has just closed, and left the frame without its last part.
    if (!_backdrop->end()) return leaveBackdrop(), false;
    if (!_isPainting) return false;
    // Skips the frame only if nobody asked for a new one, nothing has been submitted yet and the
    // recording equals the one shown.
    if (!_isStale && !_isFlushed && *_recording == *_shown) return false;
    // After a flush the recording holds just the rest of the frame, which is no basis for
    // comparison, so the next frame must be drawn. This has to be read before submit, which sets
    // _isFlushed.
    _isStale = _isFlushed;
    submit();
    _graphics->endScenes();
    _recording.swap(_shown);
    return true;
}

void Batcher::releaseMemory() { _graphics->releaseMemory(); }

void Batcher::flush() {
    submitSoFar();
    if (_isPainting) _graphics->endScenes();
}

void Batcher::beginScene() {
    submitSoFar();
    if (_isPainting) _graphics->beginScenes(_clip, _width, _height, _isSmooth);
}

void Batcher::submitSoFar() {
    // Sorting must come before clearing, because _runStart is an index into the recording.
    endRun();
    submit();
    _recording->clear();
}

void Batcher::submit() {
    if (!_isPainting) return;
    // Only the first submission begins the frame; later ones add to it.
    if (!std::exchange(_isFlushed, true)) _graphics->begin(*_recording);
    _graphics->draw(*_recording, _width, _height, _inspectedCall);
}

}  // namespace brinvale
