/*
 * Reads a piece of music and its ambient sounds from an item. Each ambient entry builds its own
 * AmbientData, whose play counters begin with the header's values.
 */
#include "client/game/definition/MusicDefinition.h"

namespace brinvale {

AmbientData::AmbientData(const Item& ambient)
    : ambientName(Definition::getValueString(ambient, "ambient_name")),
      delay(Definition::getValueInt(ambient, "delay")),
      repeatCount(Definition::getValueInt(ambient, "repeat_count")) {}

void MusicDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _musicName = getValueString(item, "music_name");
    _fadeInLength = getValueInt(item, "fade_in_time");
    _fadeOutLength = getValueInt(item, "fade_out_time");
    _silenceMinLength = getValueInt(item, "silence_min");
    _silenceMaxLength = getValueInt(item, "silence_max");
    _loopsMinCount = getValueInt(item, "repeat_min");
    _loopsMaxCount = getValueInt(item, "repeat_max");
    _persistentAmbient = getValueString(item, "persistent_ambient");
    // Reading again replaces the whole list, and with it the counters that the player of the
    // sounds has kept in the entries.
    _ambients = item.list<AmbientData>("ambients", "ambient");
}

}  // namespace brinvale
