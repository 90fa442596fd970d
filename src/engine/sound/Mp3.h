#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "platform/Bytes.h"

namespace brinvale {

/// How an MP3 file sounds once it is decoded: always in stereo, so that all sounds are equally loud.
struct Mp3Format {
    int rate = 0;             ///< samples a second
    std::int64_t length = 0;  ///< samples of one side

    double seconds() const { return static_cast<double>(length) / rate; }
};

/// Looks through the file without decoding it. An Error names the file when it is no MP3, or larger or longer than the
/// limits.
Mp3Format readMp3Format(const Bytes& file, const std::string& name);

/// The samples, left and right in turn.
std::vector<std::int16_t> decodeMp3(const Bytes& file, const std::string& name);

class Mp3Reader;

/// The same, piece by piece.
class Mp3Stream {
public:
    /// Begins at that second and, after the end, comes again from the start as often as `loops` says.
    Mp3Stream(std::shared_ptr<const Bytes> file, const std::string& name, double seconds, int loops);
    ~Mp3Stream();

    /// So many samples of each side; fewer at the end of a round, and none after the last.
    std::vector<std::int16_t> next(std::int64_t most);

private:
    const std::shared_ptr<const Bytes> _file;
    const std::unique_ptr<Mp3Reader> _reader;
    std::int64_t _position;
    int _loops;
};

}  // namespace brinvale
