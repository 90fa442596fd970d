/*
 * Turns PNG and JPEG files into RGBA pixels of four bytes each, and pixels into PNG. The first
 * bytes of a file choose the decoder; both decoders read the header and check the size before they
 * take memory for the picture. Failures of the libraries, given as result codes by one and by a
 * jump in the other, end as an Error with the picture's name. The decode that answers with a
 * promise runs decodeNow in the background and makes the Bitmap only in the function that follows
 * the task.
 */
#include "platform/Images.h"

#include <csetjmp>
#include <cstdio>
#include <memory>
#include <string>

#include <jerror.h>
#include <jpeglib.h>
#include <spng.h>

#include "base/Error.h"
#include "platform/Background.h"
#include "platform/Limits.h"
#include "platform/Memory.h"
#include "platform/PlainPng.h"

namespace brinvale {

namespace {

using PngContext = std::unique_ptr<spng_ctx, decltype(&spng_ctx_free)>;

// Looks at the beginning only: a damaged file passes here and fails in the decoder.
bool isPng(const Bytes& file) { return asText(file).starts_with("\x89PNG"); }
bool isJpeg(const Bytes& file) { return asText(file).starts_with("\xFF\xD8"); }

// Zero is success for spng; other results become the text of the error.
void check(int result, std::string_view name) {
    if (result != 0) throw Error("The picture " + std::string(name) + " can't be read: " + spng_strerror(result));
}

Pixels decodePng(const Bytes& file, std::string_view name) {
    const PngContext png(spng_ctx_new(0), &spng_ctx_free);
    spng_set_image_limits(png.get(), limits::PICTURE_SIDE, limits::PICTURE_SIDE);
    // A chunk can't be larger than the file that holds it; what the library keeps of such chunks
    // has a limit of its own.
    spng_set_chunk_limits(png.get(), file.size(), limits::PICTURE_NOTES_BYTES);
    check(spng_set_png_buffer(png.get(), file.data(), file.size()), name);
    spng_ihdr header{};
    check(spng_get_ihdr(png.get(), &header), name);
    Bitmap::checkSize(header.width, header.height, name);
    const int width = static_cast<int>(header.width), height = static_cast<int>(header.height);
    // Files with 8 bits a channel, in true colour and not interlaced, are first offered to
    // decodePlainPng. When it gives nothing back, the library decodes them like the other kinds.
    const bool hasAlpha = header.color_type == SPNG_COLOR_TYPE_TRUECOLOR_ALPHA;
    if ((hasAlpha || header.color_type == SPNG_COLOR_TYPE_TRUECOLOR) && header.bit_depth == 8 &&
        !header.interlace_method)
        if (auto pixels = decodePlainPng(file, width, height, hasAlpha)) return std::move(*pixels);

    std::size_t size = 0;
    check(spng_decoded_image_size(png.get(), SPNG_FMT_RGBA8, &size), name);
    Pixels pixels{width, height, largeBytes(size)};
    // SPNG_DECODE_TRNS puts transparency that is stored in a separate chunk into the alpha bytes.
    check(spng_decode_image(png.get(), pixels.rgba.data(), size, SPNG_FMT_RGBA8, SPNG_DECODE_TRNS), name);
    return pixels;
}

/// The library reports errors by a call that may not return.
struct JpegReader {
    explicit JpegReader(const Bytes& file) {
        jpeg.err = jpeg_std_error(&errors);
        // Set before the decompressor is created, which keeps err and client_data while it clears
        // the rest. The handlers find the reader through it.
        jpeg.client_data = this;
        // The library expects this not to return. The message is written out first, as the jump
        // goes straight back to the last setjmp.
        errors.error_exit = [](j_common_ptr common) {
            auto& self = *static_cast<JpegReader*>(common->client_data);
            common->err->format_message(common, self.message);
            std::longjmp(self.escape, 1);
        };
        errors.emit_message = [](j_common_ptr common, int) {
            // Otherwise the missing part would simply be grey.
            if (common->err->msg_code == JWRN_JPEG_EOF || common->err->msg_code == JWRN_HIT_MARKER)
                common->err->error_exit(common);
        };
        // After a jump the constructor ends normally with isGood still false, so the destructor
        // runs and frees what the library had taken.
        if (setjmp(escape)) return;
        jpeg_create_decompress(&jpeg);
        // The library reads from the file's own memory, so the file must outlive the reader.
        jpeg_mem_src(&jpeg, file.data(), file.size());
        jpeg_read_header(&jpeg, TRUE);
        // Four bytes a pixel, as Pixels wants them; JPEG has no transparency, so alpha is 255.
        jpeg.out_color_space = JCS_EXT_RGBA;
        isGood = true;
    }
    ~JpegReader() { jpeg_destroy_decompress(&jpeg); }

    // Needs a reader that is good, and room for width * height * 4 bytes. Rows follow each other
    // without gaps: at a width of 100, row 2 starts at byte 800.
    void read(std::uint8_t* rgba) {
        isGood = false;
        // Set anew, because the constructor has returned and a jump into it would be undefined.
        if (setjmp(escape)) return;
        jpeg_start_decompress(&jpeg);
        while (jpeg.output_scanline < jpeg.output_height) {
            JSAMPROW row = rgba + std::size_t{jpeg.output_scanline} * jpeg.output_width * 4;
            jpeg_read_scanlines(&jpeg, &row, 1);
        }
        jpeg_finish_decompress(&jpeg);
        isGood = true;
    }

    jpeg_decompress_struct jpeg{};
    jpeg_error_mgr errors{};
    std::jmp_buf escape;
    char message[JMSG_LENGTH_MAX] = "";
    bool isGood = false;
};

Pixels decodeJpeg(const Bytes& file, std::string_view name) {
    JpegReader reader(file);
    Pixels pixels;
    if (reader.isGood) {
        pixels.width = static_cast<int>(reader.jpeg.image_width);
        pixels.height = static_cast<int>(reader.jpeg.image_height);
        // Checked before the memory is taken: 200 by 100 pixels need 80000 bytes.
        Bitmap::checkSize(pixels.width, pixels.height, name);
        pixels.rgba = largeBytes(static_cast<std::size_t>(pixels.width) * pixels.height * 4);
        reader.read(pixels.rgba.data());
    }
    // Catches a failure in the header as well as one in the rows, since read clears isGood until
    // it has finished.
    if (!reader.isGood) throw Error("The picture " + std::string(name) + " can't be read: " + reader.message);
    return pixels;
}

}  // namespace

Pixels Images::decodeNow(const Bytes& file, std::string_view name) {
    if (isPng(file)) return decodePng(file, name);
    if (isJpeg(file)) return decodeJpeg(file, name);
    throw Error("The picture " + std::string(name) + " is neither PNG nor JPEG");
}

// Reads no further than the header, so a file with a broken body still has a count: 300 by 200
// gives 60000. An unreadable header gives 0, without an error.
std::int64_t Images::pixelCount(const Bytes& file) {
    if (isPng(file)) {
        const PngContext png(spng_ctx_new(0), &spng_ctx_free);
        spng_set_image_limits(png.get(), limits::PICTURE_SIDE, limits::PICTURE_SIDE);
        spng_ihdr header{};
        const bool isKnown =
            spng_set_png_buffer(png.get(), file.data(), file.size()) == 0 && spng_get_ihdr(png.get(), &header) == 0;
        return isKnown ? std::int64_t{header.width} * header.height : 0;
    }
    if (!isJpeg(file)) return 0;
    const JpegReader reader(file);
    return reader.isGood ? std::int64_t{reader.jpeg.image_width} * reader.jpeg.image_height : 0;
}

Bytes Images::toPng(const Pixels& pixels) {
    const PngContext png(spng_ctx_new(SPNG_CTX_ENCODER), &spng_ctx_free);
    spng_set_option(png.get(), SPNG_ENCODE_TO_BUFFER, 1);
    spng_ihdr header{};
    header.width = static_cast<std::uint32_t>(pixels.width);
    header.height = static_cast<std::uint32_t>(pixels.height);
    header.bit_depth = 8;
    header.color_type = SPNG_COLOR_TYPE_TRUECOLOR_ALPHA;
    int result = spng_set_ihdr(png.get(), &header);
    // A refused header skips the encoding, and its code stays in result for the error below.
    if (!result)
        result =
            spng_encode_image(png.get(), pixels.rgba.data(), pixels.rgba.size(), SPNG_FMT_PNG, SPNG_ENCODE_FINALIZE);
    std::size_t size = 0;
    // The library hands the finished buffer over to the caller, who must release it with free; the
    // content is copied out before that.
    const std::unique_ptr<void, decltype(&std::free)> file(
        result ? nullptr : spng_get_png_buffer(png.get(), &size, &result), &std::free);
    if (!file) throw Error(std::string("A picture can't be written: ") + spng_strerror(result));
    const auto* bytes = static_cast<const std::uint8_t*>(file.get());
    return Bytes(bytes, bytes + size);
}

Promise<Ref<Bitmap>> Images::decode(Bytes file, std::string_view name) {
    Deferred<Ref<Bitmap>> deferred;
    auto pixels = std::make_shared<Pixels>();  // a Bitmap is an object, and those belong to the main thread
    // The task owns the file and a copy of the name, as the caller's view may end before it runs.
    // It fills the shared pixels, and the second function takes them only when there was no error.
    _background.start([pixels, file = std::move(file), name = std::string(name)] { *pixels = decodeNow(file, name); },
                      [pixels, deferred](std::exception_ptr error) mutable {
                          if (error)
                              deferred.reject(Error::of(error));
                          else
                              deferred.resolve(make<Bitmap>(std::move(*pixels)));
                      },
                      Background::Kind::LONG);
    return deferred.promise();
}

}  // namespace brinvale
