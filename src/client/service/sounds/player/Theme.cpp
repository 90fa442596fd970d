/*
 * Drives the three layers of a music definition on top of AssetSound. Music goes round in a circle
 * of start(), hold(), rest() and start() again, moved on by finished fades and a timer. Ambients
 * draws a sound, plays it as often as granted, then waits for a timer before the next draw.
 * PersistentAmbient just loops.
 */
#include "client/service/sounds/player/Theme.h"

#include "client/config/GameContext.h"
#include "client/game/definition/MusicDefinition.h"
#include "client/game/utils/Utils.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "engine/sound/Sound.h"
#include "platform/Platform.h"
#include "tween/Tweens.h"

namespace brinvale {

namespace {

/// A fade that its definition gives no length takes a second.
double fadeSeconds(int length) { return length == 0 ? 1 : length; }

/// How often an ambient sound may play in a row now, and counts that; 0 while it rests.
int grantPlays(AmbientData& ambient, double now) {
    const bool hasRested = ambient.lastTimePlayed + ambient.delay <= now;  // not before its first burst has ended
    // Times are in milliseconds. With a repeatCount of 3, a first grant of 2 leaves 1 for the
    // next; after that the sound rests until its delay has passed, and the count begins again at
    // 0. A repeatCount of 0 is never granted.
    if (ambient.timesPlayed >= ambient.repeatCount && hasRested) ambient.timesPlayed = 0;
    if (ambient.timesPlayed >= ambient.repeatCount) return 0;
    const int plays = Utils::randomNumber(1, ambient.repeatCount - ambient.timesPlayed);
    ambient.timesPlayed += plays;
    return plays;
}

}  // namespace

Music::Music(Ref<MusicDefinition> definition, double volume, bool isMuted)
    : AssetSound(volume, isMuted), _definition(std::move(definition)) {}

void Music::init() { load(context().assetStorage().getMusicSound(_definition->musicName())); }

void Music::setVolumeRatio(double ratio) {
    _volumeRatio = ratio;
    applyVolume();
}

void Music::fade(double ratio, double seconds, double delay, Callback<> onComplete) {
    // The negative passed time is what makes the tween wait before it moves.
    tweens().to(tweened<&Music::volumeRatio, &Music::setVolumeRatio>(this), ratio, seconds, easing::expoOut,
                {.passed = -delay, .onComplete = std::move(onComplete)});
}

void Music::start() {
    // The channel loops without end, so it is the fade in hold() that limits how long the track
    // plays.
    if (play(Sound::ENDLESS)) fade(1, fadeSeconds(_definition->fadeInLength()), 0, on<&Music::hold>(this));
}

void Music::hold() {
    const int rounds = Utils::randomNumber(_definition->loopsMinCount(), _definition->loopsMaxCount());
    // The wait counts from the end of the fade in: 3 rounds of a 60 second track start the fade
    // out 180 seconds later.
    fade(0, fadeSeconds(_definition->fadeOutLength()), rounds * seconds(), on<&Music::rest>(this));
}

void Music::rest() {
    // Has to come before the trigger is added, because stop() removes that same trigger.
    stop();
    const int silence = Utils::randomNumber(_definition->silenceMinLength(), _definition->silenceMaxLength());
    context().synchronizedTime().addTrigger(on<&Music::startIfHeard>(this), silence);
}

void Music::stop() {
    AssetSound::stop();
    // A fade or a trigger left behind would carry the circle on after muting.
    tweens().stop(this);
    context().synchronizedTime().removeTrigger(on<&Music::startIfHeard>(this));
}

void Music::crossfade() {
    // Still loading, muted or resting: there is nothing to fade, so it ends at once.
    if (!isPlaying()) return dispose();
    fade(0, _definition->fadeOutLength(), 0, on<&Music::dispose>(this));
}

Ambients::Ambients(Ref<MusicDefinition> definition, double volume, bool isMuted)
    : AssetSound(volume, isMuted), _definition(std::move(definition)) {}

void Ambients::beginBurst() {
    constexpr int MAX_DRAWS = 100;
    auto& ambients = _definition->ambients();
    // When all of them rest, the last one drawn plays once.
    _playsLeft = 0;
    // Resting sounds grant 0 and are drawn again; the limit keeps the loop from running forever
    // when all of them rest.
    for (int draw = 0; draw < MAX_DRAWS && _playsLeft == 0; ++draw) {
        _current = &ambients[Utils::randomNumber(0, static_cast<int>(ambients.size()) - 1)];
        _playsLeft = grantPlays(*_current, platform().clock().unixSeconds() * 1000);
    }
    load(context().assetStorage().getFxSound(_current->ambientName));
}

void Ambients::start() {
    if (play(0)) --_playsLeft;
}

void Ambients::onSoundComplete() {
    stop();
    // With 2 plays granted, the first start leaves 1 and the second 0, which ends the burst. The
    // single play of a resting sound leaves -1 and ends it too.
    if (_playsLeft > 0) return startIfHeard();
    // Kept in the definition's data, so the rest goes on counting when this object is replaced.
    _current->lastTimePlayed = platform().clock().unixSeconds() * 1000;
    context().synchronizedTime().addTrigger(on<&Ambients::beginBurst>(this), Utils::randomNumber(MIN_DELAY, MAX_DELAY));
}

PersistentAmbient::PersistentAmbient(std::string contentName, double volume, bool isMuted)
    : AssetSound(volume, isMuted), _contentName(std::move(contentName)) {}

void PersistentAmbient::init() { load(context().assetStorage().getPersistentAmbient(_contentName)); }

void PersistentAmbient::start() { play(Sound::ENDLESS); }

}  // namespace brinvale
