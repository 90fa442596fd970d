#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/Texture.h"
#include "platform/Bitmap.h"

namespace brinvale {

class TextureStorage;
class Window;

/// A texture of OpenGL's, shared by as many bitmaps as have room in it: changing textures costs more than drawing does.
/// Nothing reaches the graphics processor until the page is drawn, so a start doesn't pay for what it doesn't show.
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

    /// That bitmap has new pixels, and is asked for them when the page is next bound; or it isn't any more.
    void expect(TextureStorage& storage);
    void forget(TextureStorage& storage) { std::erase(_expected, &storage); }
    /// Only while the page is being bound.
    void upload(const PixelRect& place, const std::uint8_t* rgba);

    /// Makes it the texture of OpenGL's active unit.
    void bind(TextureFilter filtering);
    int width() const { return _room.area.width; }
    int height() const { return _room.area.height; }
    bool repeats() const { return _repeats; }
    /// Counts the changes.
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
    const bool _repeats;
    Room _room;
    std::vector<TextureStorage*> _expected;
    std::optional<TextureFilter> _filtering;
    unsigned _name = 0;
    int _version = 0;
};

}  // namespace brinvale
