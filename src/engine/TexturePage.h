#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "engine/Texture.h"
#include "platform/Bitmap.h"

namespace brinvale {

class Window;

/// A texture of OpenGL's, shared by as many bitmaps as have room in it: changing textures costs more than drawing does.
class TexturePage {
public:
    TexturePage(const Ref<Window>& window, int width, int height, bool repeats);
    ~TexturePage();
    TexturePage(const TexturePage&) = delete;
    TexturePage& operator=(const TexturePage&) = delete;

    /// What this machine's graphics can take, in pixels.
    static int largestSide();

    /// Finds room and keeps it until it is freed; none when there isn't enough.
    std::optional<PixelRect> reserve(int width, int height);
    void free(const PixelRect& place);

    void upload(const PixelRect& place, const std::uint8_t* rgba);

    /// Makes it the texture of OpenGL's active unit.
    void bind(TextureFilter filtering);
    int width() const { return _room.area.width; }
    int height() const { return _room.area.height; }
    /// Counts the uploads.
    int version() const { return _version; }

private:
    /// Room is cut in two until a piece fits; two free halves become one again.
    struct Room {
        PixelRect area;
        bool isTaken = false;
        std::unique_ptr<Room> first, second;

        bool isFree() const { return !isTaken && !first; }
        Room* take(int width, int height);
        bool release(const PixelRect& place);
    };

    const Weak<Window> _window;
    Room _room;
    std::optional<TextureFilter> _filtering;
    unsigned _name = 0;
    int _version = 0;
};

}  // namespace brinvale
