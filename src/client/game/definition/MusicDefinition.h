#pragma once

#include <limits>

#include "client/game/definition/Definition.h"

namespace brinvale {

/// A sound that is heard now and then while a music is chosen.
struct AmbientData {
    explicit AmbientData(const Item& ambient);

    std::string ambientName;
    std::int32_t delay = 0;        ///< milliseconds between two cycles of plays, at least
    std::int32_t repeatCount = 0;  ///< plays in one cycle, at most

    // Kept by the player of the sounds, from one choice of the music to the next.
    std::int32_t timesPlayed = 0;
    double lastTimePlayed = std::numeric_limits<double>::quiet_NaN();  ///< when the last cycle ended, in milliseconds
};

/// A piece of music with its ambient sounds. Times are seconds.
class MusicDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    const std::string& musicName() const { return _musicName; }
    std::int32_t fadeInLength() const { return _fadeInLength; }
    std::int32_t fadeOutLength() const { return _fadeOutLength; }
    // Bounds of what is drawn for every play: the silence before it, and how often the track loops.
    std::int32_t silenceMinLength() const { return _silenceMinLength; }
    std::int32_t silenceMaxLength() const { return _silenceMaxLength; }
    std::int32_t loopsMinCount() const { return _loopsMinCount; }
    std::int32_t loopsMaxCount() const { return _loopsMaxCount; }
    /// The sound that never stops; empty for none.
    const std::string& persistentAmbient() const { return _persistentAmbient; }
    std::vector<AmbientData>& ambients() { return _ambients; }

private:
    std::string _musicName;
    std::int32_t _fadeInLength = 0;
    std::int32_t _fadeOutLength = 0;
    std::int32_t _silenceMinLength = 0;
    std::int32_t _silenceMaxLength = 0;
    std::int32_t _loopsMinCount = 0;
    std::int32_t _loopsMaxCount = 0;
    std::string _persistentAmbient;
    std::vector<AmbientData> _ambients;
};

}  // namespace brinvale
