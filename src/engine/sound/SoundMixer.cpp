/*
 * Holds the output that sound goes through, and keeps channels and running-out sources alive while
 * they are needed. Without a card the output is null, and setVolume() then only remembers its
 * value. Finished channels and sources are dropped when the next one is added, not when they end.
 */
#include "engine/sound/SoundMixer.h"

#include <algorithm>

#include "base/ProcessState.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundOutput.h"
#include "platform/Platform.h"
#include "platform/Window.h"

namespace brinvale {

SoundMixer& SoundMixer::instance() { return ProcessState::of<SoundMixer>(); }

SoundMixer::SoundMixer() {
    // With the stepped clock the game runs faster than anybody can listen.
    if (!platform().clock().isStepped()) _output = SoundOutput::card();
    Window* const window = platform().window();
    if (!_output || !window) return;
    // The handlers hold the output weakly, so they don't keep a card open once recordInMemory()
    // has replaced it.
    const auto follow = [window, output = std::weak_ptr(_output)] {
        if (const auto card = output.lock()) card->setResting(!window->isActive());
    };
    window->onActivate.add(unowned(follow));
    window->onDeactivate.add(unowned(follow));
    follow();
}

SoundMixer::~SoundMixer() = default;

void SoundMixer::setVolume(double volume) {
    _volume = std::clamp(volume, 0.0, 1.0);
    if (!_output) return;
    _output->enter();
    alListenerf(AL_GAIN, static_cast<float>(_volume));
}

void SoundMixer::recordInMemory() {
    _output = SoundOutput::memory(RATE);
    // The new output knows nothing of the volume set before, so it is applied again.
    setVolume(_volume);
}

// Needs the output from recordInMemory(); 10 milliseconds give 441 frames, which are 882 floats.
std::vector<float> SoundMixer::record(int milliseconds) { return _output->render(RATE * milliseconds / 1000); }

void SoundMixer::keep(const Ref<SoundChannel>& channel) {
    std::erase_if(_channels, [](const Ref<SoundChannel>& other) { return other->isDisposed(); });
    _channels.push_back(channel);
}

void SoundMixer::letRunOut(std::unique_ptr<SoundSource> source) {
    std::erase_if(_runningOut, [](const auto& other) { return !other->isPlaying(); });
    // A looping source would never stop, so the sweep above would never drop it.
    source->setLooping(false);
    _runningOut.push_back(std::move(source));
}

}  // namespace brinvale
