/*
 * Packs rectangles of pixels into one OpenGL texture and fills it late. Space is handed out from a
 * binary tree of rooms, while storages with new pixels wait in a list. bind() is where graphics
 * work happens: it binds or creates the texture, lets the waiting storages upload into it, then
 * sets the smoothing. It therefore needs a current OpenGL context.
 */
#include "engine/TexturePage.h"

#include <epoxy/gl.h>

#include "engine/Graphics.h"
#include "engine/TextureStorage.h"

namespace brinvale {

TexturePage::TexturePage(const Ref<Window>& window, int width, int height, bool repeats)
    : _window(window), _repeats(repeats), _room{{0, 0, width, height}} {}

TexturePage::~TexturePage() {
    // A page that was never bound has no name, so it needs no context here.
    if (_name && enterContext(_window)) glDeleteTextures(1, &_name);
}

int TexturePage::largestSide() {
    int side = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &side);
    return side;
}

void TexturePage::bind(TextureFilter filtering) {
    if (_name)
        glBindTexture(GL_TEXTURE_2D, _name);
    else
        _name = createTexture(width(), height(), _repeats);
    // send() calls back into upload(), which writes to the bound texture, so binding comes first.
    for (TextureStorage* storage : _expected) storage->send();
    _expected.clear();
    // Empty until the first bind, which therefore sets the parameters whatever is asked.
    if (_filtering == filtering) return;
    const int mode = filtering == TextureFilter::NEAREST ? GL_NEAREST : GL_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, mode);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, mode);
    _filtering = filtering;
}

std::optional<PixelRect> TexturePage::reserve(int width, int height) {
    const Room* room = _room.take(width, height);
    return room ? std::optional(room->area) : std::nullopt;
}

void TexturePage::free(const PixelRect& place) { _room.release(place); }

void TexturePage::expect(TextureStorage& storage) {
    // Listed once at most: send() takes the waiting pixels away, and a second call would find a
    // null pointer.
    forget(storage);
    _expected.push_back(&storage);
    ++_version;
}

void TexturePage::upload(const PixelRect& place, const std::uint8_t* rgba) {
    glTexSubImage2D(GL_TEXTURE_2D, 0, place.x, place.y, place.width, place.height, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
}

TexturePage::Room* TexturePage::Room::take(int width, int height) {
    if (isTaken || width > area.width || height > area.height) return nullptr;
    if (first) {
        Room* found = first->take(width, height);
        return found ? found : second->take(width, height);
    }
    // A 30 by 20 request in a free 100 by 100 room leaves 70 and 80. The first cut makes a strip
    // of 100 by 20, the second cuts 30 by 20 from it, and that fits exactly.
    const int restX = area.width - width, restY = area.height - height;
    if (restX == 0 && restY == 0) {
        isTaken = true;
        return this;
    }
    // The cut leaves the larger rest in one piece.
    PixelRect near = area, far = area;
    if (restX > restY) {
        near.width = width;
        far.x += width;
        far.width = restX;
    } else {
        near.height = height;
        far.y += height;
        far.height = restY;
    }
    first = std::make_unique<Room>(Room{near});
    second = std::make_unique<Room>(Room{far});
    return first->take(width, height);
}

bool TexturePage::Room::release(const PixelRect& place) {
    if (place.x < area.x || place.y < area.y || place.x >= area.x + area.width || place.y >= area.y + area.height)
        return false;
    if (!first) {
        isTaken = false;
        return true;
    }
    if (!first->release(place)) second->release(place);
    // Joining happens on the way back up, so freeing the last place restores the whole page as one
    // room.
    if (first->isFree() && second->isFree()) first.reset(), second.reset();
    return true;
}

}  // namespace brinvale
