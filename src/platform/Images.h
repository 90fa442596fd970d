#pragma once

#include <string_view>

#include "base/Promise.h"
#include "platform/Bitmap.h"
#include "platform/Bytes.h"

namespace brinvale {

class Background;

/// Pictures from PNG and JPEG files, and back to PNG.
class Images {
public:
    explicit Images(Background& background) : _background(background) {}

    /// Decodes beside the loop. The name tells errors which picture it was.
    Promise<Ref<Bitmap>> decode(Bytes file, std::string_view name);

    /// Decodes inside the call; from any thread.
    static Pixels decodeNow(const Bytes& file, std::string_view name);
    /// How many there will be, by the file's header; 0 for what is no picture.
    static std::int64_t pixelCount(const Bytes& file);
    static Bytes toPng(const Pixels& pixels);

private:
    Background& _background;
};

}  // namespace brinvale
