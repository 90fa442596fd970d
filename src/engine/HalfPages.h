#pragma once

#include <memory>
#include <vector>

#include "base/Object.h"

namespace brinvale {

class TexturePage;
class Window;

/// Copies of texture pages at half their size, for a world that is seen from afar. The pages themselves would fray
/// there, and a processor that paints would read all of them for a few pixels.
class HalfPages {
public:
    explicit HalfPages(const Ref<Window>& window) : _window(window) {}
    ~HalfPages() { release(); }
    HalfPages(const HalfPages&) = delete;
    HalfPages& operator=(const HalfPages&) = delete;

    /// Makes the copy the texture of OpenGL's active unit, which the page itself is so far.
    void bind(const std::shared_ptr<TexturePage>& page);
    /// A frame begins. Copies that haven't been bound in a while go.
    void tidy();
    /// All of them go, until they are bound again.
    void release();

private:
    struct Copy {
        std::weak_ptr<TexturePage> page;
        unsigned texture = 0;
        int version = -1;  // of the page when it was copied
        int idleFrames = 0;
    };
    static void draw(Copy& copy, const TexturePage& page);

    const Weak<Window> _window;
    std::vector<Copy> _copies;
};

}  // namespace brinvale
