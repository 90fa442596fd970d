/*
 * Sums up frames and milliseconds from the engine's updates and shows the figures once at least a
 * second has gathered. count() runs at every update and calls tell(), which writes the text and
 * starts the sums again.
 */
#include "engine/display/Statistics.h"

#include <cmath>

#include "base/Numbers.h"
#include "engine/Engine.h"
#include "engine/display/Stage.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

constexpr double TOP_SHARE = 0.53;  // of the height
constexpr int SECOND = 1000;
constexpr std::int64_t MEBIBYTE = 1024 * 1024;

}  // namespace

void Statistics::init() {
    TextField::init();
    setDefaultFormat({.size = 14, .color = 0xFFFFFF});
    setBackground(0x202830);
    setAutoSize(TextAlign::LEFT);
    setSelectable(false);
    setMouseEnabled(false);
    setText("…");
    Engine::instance().onUpdate.add(on<&Statistics::count>(this));
}

void Statistics::count(int milliseconds) {
    ++_frames;
    _milliseconds += milliseconds;
    if (_milliseconds >= SECOND) tell();
    if (const auto screen = stage()) {
        // Placed at every update, after tell(), since a new text changes the width and the window
        // may have changed its size.
        setX(std::floor(screen->width() - width()));
        setY(std::floor(screen->height() * TOP_SHARE));
    }
}

void Statistics::tell() {
    Engine& engine = Engine::instance();
    // 59 frames in 1010 milliseconds give 58.4, shown as 58.
    setText(toText(roundHalfUp(_frames * double(SECOND) / _milliseconds)) + " frames a second\n" +
            toText(engine.batcher().drawCalls()) + " draw calls\n" + toText(std::int64_t(engine.textures().count())) +
            " textures\n" + toText(platform().device().processMemoryBytes() / MEBIBYTE) + " MB");
    _frames = _milliseconds = 0;
}

}  // namespace brinvale
