#include "engine/display/Statistics.h"

#include "base/Numbers.h"
#include "engine/Engine.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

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
    if (_milliseconds < SECOND) return;
    Engine& engine = Engine::instance();
    setText(toText(roundHalfUp(_frames * double(SECOND) / _milliseconds)) + " frames a second\n" +
            toText(engine.batcher().drawCalls()) + " draw calls\n" + toText(std::int64_t(engine.textures().count())) +
            " textures\n" + toText(platform().device().processMemoryBytes() / MEBIBYTE) + " MB");
    _frames = _milliseconds = 0;
}

}  // namespace brinvale
