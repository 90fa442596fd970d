#include "platform/PlainPng.h"

#include <libdeflate.h>

#include <cstring>
#include <memory>
#include <span>

#include "platform/Codecs.h"
#include "platform/Memory.h"

namespace brinvale {

namespace {

/// A pixel's channels, with room to reckon; and as they are stored.
using Channels = std::int16_t __attribute__((vector_size(8)));
using StoredChannels = std::uint8_t __attribute__((vector_size(4)));

enum RowFilter { AS_IS, FROM_LEFT, FROM_ABOVE, FROM_MEAN, FROM_NEAREST };

std::uint32_t bigEndian(const std::uint8_t* at) {
    return std::uint32_t{at[0]} << 24 | at[1] << 16 | at[2] << 8 | at[3];
}

/// The packed picture, joined from its chunks; nothing when one is cut or changed, or makes a colour see-through.
Bytes packedRowsOf(std::span<const std::uint8_t> file) {
    constexpr std::size_t SIGNATURE = 8, FRAME = 12;  // around a chunk: its length and name, and its sum
    Bytes packed;
    packed.reserve(file.size());
    for (auto rest = file.subspan(SIGNATURE); rest.size() >= FRAME;) {
        const std::size_t length = bigEndian(rest.data());
        if (length > rest.size() - FRAME || crc32(rest.subspan(4, length + 4)) != bigEndian(&rest[length + 8])) break;
        if (std::memcmp(&rest[4], "tRNS", 4) == 0) break;
        if (std::memcmp(&rest[4], "IEND", 4) == 0) return packed;
        if (std::memcmp(&rest[4], "IDAT", 4) == 0) packed.insert(packed.end(), &rest[8], &rest[8] + length);
        rest = rest.subspan(length + FRAME);
    }
    return {};
}

Channels channelsAt(const std::uint8_t* pixel) {
    StoredChannels stored;
    std::memcpy(&stored, pixel, sizeof stored);
    return __builtin_convertvector(stored, Channels);
}

/// Of three neighbours, the one that is nearest to what they let one expect.
Channels nearestOf(Channels left, Channels above, Channels corner) {
    const auto amount = [](Channels x) { return x < 0 ? -x : x; };
    const Channels toLeft = amount(above - corner), toAbove = amount(left - corner);
    const Channels toCorner = amount(left + above - corner - corner);
    return (toLeft <= toAbove) & (toLeft <= toCorner) ? left : toAbove <= toCorner ? above : corner;
}

/// A row holds how far each pixel is from a guess.
template <class Guess>
void addGuesses(std::span<std::uint8_t> row, const std::uint8_t* rowAbove, Guess guess) {
    Channels left{}, corner{};
    for (std::size_t at = 0; at < row.size(); at += 4) {
        const Channels above = channelsAt(rowAbove + at);
        left = (channelsAt(&row[at]) + guess(left, above, corner)) & 255;
        corner = above;
        const auto stored = __builtin_convertvector(left, StoredChannels);
        std::memcpy(&row[at], &stored, sizeof stored);
    }
}

bool unfilter(int filter, std::span<std::uint8_t> row, const std::uint8_t* above) {
    switch (filter) {
        case AS_IS:
            return true;
        case FROM_LEFT:
            return addGuesses(row, above, [](Channels left, Channels, Channels) { return left; }), true;
        case FROM_ABOVE:
            return addGuesses(row, above, [](Channels, Channels up, Channels) { return up; }), true;
        case FROM_MEAN:
            return addGuesses(row, above, [](Channels left, Channels up, Channels) { return (left + up) >> 1; }), true;
        case FROM_NEAREST:
            return addGuesses(row, above, [](auto... neighbours) { return nearestOf(neighbours...); }), true;
    }
    return false;
}

/// Gives each pixel of three channels the room of four.
void widen(const std::uint8_t* stored, std::span<std::uint8_t> row) {
    for (std::size_t at = 0; at < row.size(); at += 4, stored += 3) {
        const std::uint8_t colour[] = {stored[0], stored[1], stored[2]};
        std::memcpy(&row[at], colour, sizeof colour);
    }
}

}  // namespace

std::optional<Pixels> decodePlainPng(const Bytes& file, int width, int height, bool hasAlpha) {
    const Bytes packed = packedRowsOf(file);
    const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> unpacker(
        libdeflate_alloc_decompressor(), &libdeflate_free_decompressor);
    if (packed.empty() || !unpacker) return std::nullopt;

    // The rows are unpacked into the picture's far end, each behind a byte that names its filter. They move up to their
    // places one by one, which never overtakes those still to come.
    const std::size_t length = std::size_t{4} * width, storedLength = 1 + std::size_t{hasAlpha ? 4u : 3u} * width;
    Bytes rows = largeBytes((length + 1) * height);
    std::uint8_t* stored = rows.data() + rows.size() - storedLength * height;
    if (libdeflate_zlib_decompress(unpacker.get(), packed.data(), packed.size(), stored, storedLength * height,
                                   nullptr) != LIBDEFLATE_SUCCESS)
        return std::nullopt;
    const Bytes nothingAbove(length);
    for (int y = 0; y < height; ++y, stored += storedLength) {
        const std::span row(rows.data() + y * length, length);
        const int filter = *stored;
        hasAlpha ? void(std::memmove(row.data(), stored + 1, length)) : widen(stored + 1, row);
        if (!unfilter(filter, row, y > 0 ? row.data() - length : nothingAbove.data())) return std::nullopt;
        for (std::size_t alpha = 3; !hasAlpha && alpha < length; alpha += 4) row[alpha] = 255;
    }
    rows.resize(length * height);
    return Pixels{width, height, std::move(rows)};
}

}  // namespace brinvale
