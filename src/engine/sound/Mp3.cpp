/*
 * Decodes MP3 data in memory through libmpg123, either at once or in pieces. A reader feeds the
 * bytes to the decoder through callbacks, has the format fixed to 16-bit stereo and finds the
 * exact length before any sample is asked for. Reading the format, decoding the whole and
 * streaming all build on that reader; the stream adds its position and the rounds still to play.
 * Positions and lengths count samples of one side, so each stands for two numbers in the output.
 */
#include "engine/sound/Mp3.h"

#include <mpg123.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>

#include "base/Error.h"
#include "platform/Limits.h"

namespace brinvale {

/// An MP3 file in memory with a decoder that reads it.
class Mp3Reader {
public:
    Mp3Reader(const Bytes& file, const std::string& name) : _file(file), _name(name) {
        if (file.size() > limits::SOUND_BYTES) fail("it is too large");
        if (!_decoder) fail("there is no decoder");
        mpg123_param(_decoder.get(), MPG123_ADD_FLAGS, MPG123_QUIET, 0);
        // Clears the formats the decoder may choose from, so that only those added below remain:
        // the file's own rate, but always two sides and 16 bits.
        mpg123_format_none(_decoder.get());
        const long* rates = nullptr;
        std::size_t count = 0;
        mpg123_rates(&rates, &count);
        for (std::size_t i = 0; i < count; ++i)
            mpg123_format(_decoder.get(), rates[i], MPG123_STEREO, MPG123_ENC_SIGNED_16);
        check(mpg123_replace_reader_handle(_decoder.get(), read, seek, nullptr));
        // The decoder keeps this pointer for its callbacks, so the reader must stay at its address
        // while it is used.
        check(mpg123_open_handle(_decoder.get(), this));
        // Goes through all frames, so that mpg123_length() is exact and not an estimate.
        check(mpg123_scan(_decoder.get()));

        long rate = 0;
        int channels = 0, encoding = 0;
        check(mpg123_getformat(_decoder.get(), &rate, &channels, &encoding));
        _format = {static_cast<int>(rate), mpg123_length(_decoder.get())};
        // Must come before seconds(), which divides by the rate. A failed mpg123_length() is
        // negative and ends here too.
        if (_format.length <= 0 || rate <= 0) fail("it is empty");
        if (_format.seconds() > limits::SOUND_SECONDS) fail("it is too long");
    }

    const Mp3Format& format() const { return _format; }

    void goTo(std::int64_t sample) { mpg123_seek(_decoder.get(), sample, SEEK_SET); }

    /// What is missing of a damaged file stays silent; unless all of it is.
    std::vector<std::int16_t> decode(std::int64_t count) {
        // Filled with zeros, which is the silence that remains where decoding stops early. 1000
        // samples take 2000 numbers, or 4000 bytes.
        std::vector<std::int16_t> samples(static_cast<std::size_t>(count) * 2);
        auto* const bytes = reinterpret_cast<unsigned char*>(samples.data());
        const std::size_t size = samples.size() * sizeof(std::int16_t);
        std::size_t filled = 0;
        // A new format is only a notice, so reading goes on after it; the end of the file or an
        // error stops the loop.
        for (int result = MPG123_OK; filled < size && (result == MPG123_OK || result == MPG123_NEW_FORMAT);) {
            std::size_t done = 0;
            result = mpg123_read(_decoder.get(), bytes + filled, size - filled, &done);
            filled += done;
        }
        if (filled == 0 && count == _format.length) fail("nothing in it can be decoded");
        return samples;
    }

private:
    static ssize_t read(void* self, void* target, std::size_t size) {
        auto& reader = *static_cast<Mp3Reader*>(self);
        // Can't wrap, because seek() refuses positions beyond the end. At the end it gives 0
        // bytes, which tells the decoder that the file is over.
        size = std::min(size, reader._file.size() - reader._position);
        if (size) std::memcpy(target, reader._file.data() + reader._position, size);
        reader._position += size;
        return static_cast<ssize_t>(size);
    }
    // Works like lseek: in a file of 1000 bytes, -128 from the end leads to 872. A refused move
    // leaves the position as it was.
    static off_t seek(void* self, off_t offset, int from) {
        auto& reader = *static_cast<Mp3Reader*>(self);
        const auto size = static_cast<off_t>(reader._file.size());
        if (from == SEEK_CUR) offset += static_cast<off_t>(reader._position);
        if (from == SEEK_END) offset += size;
        if (offset < 0 || offset > size) return -1;
        reader._position = static_cast<std::size_t>(offset);
        return offset;
    }

    void check(int result) const {
        if (result != MPG123_OK) fail(mpg123_strerror(_decoder.get()));
    }
    [[noreturn]] void fail(const std::string& reason) const {
        throw Error("The sound " + _name + " can't be read: " + reason);
    }

    // Borrowed, so the caller keeps the bytes alive; Mp3Stream declares its file before its reader
    // for that reason.
    const Bytes& _file;
    const std::string _name;
    std::size_t _position = 0;
    std::unique_ptr<mpg123_handle, decltype(&mpg123_delete)> _decoder{mpg123_new(nullptr, nullptr), mpg123_delete};
    Mp3Format _format;
};

Mp3Format readMp3Format(const Bytes& file, const std::string& name) { return Mp3Reader(file, name).format(); }

std::vector<std::int16_t> decodeMp3(const Bytes& file, const std::string& name) {
    Mp3Reader reader(file, name);
    return reader.decode(reader.format().length);
}

// A start beyond the end is cut to the length, and next() then goes straight to the next round, if
// there is one.
Mp3Stream::Mp3Stream(std::shared_ptr<const Bytes> file, const std::string& name, double seconds, int loops)
    : _file(std::move(file)),
      _reader(std::make_unique<Mp3Reader>(*_file, name)),
      _position(std::min<std::int64_t>(std::llround(seconds * _reader->format().rate), _reader->format().length)),
      _loops(loops) {
    _reader->goTo(_position);
}

// Stands here because the header only declares Mp3Reader, and deleting it needs the full type.
Mp3Stream::~Mp3Stream() = default;

// A piece never reaches across two rounds. With a length of 1000, one loop and 400 asked for, the
// pieces are 400, 400, 200, 400, 400, 200 and then empty.
std::vector<std::int16_t> Mp3Stream::next(std::int64_t most) {
    const std::int64_t length = _reader->format().length;
    if (_position == length && _loops > 0) {
        --_loops;
        _reader->goTo(_position = 0);
    }
    const std::int64_t count = std::min(most, length - _position);
    _position += count;
    return _reader->decode(count);
}

}  // namespace brinvale
