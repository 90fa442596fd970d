/*
 * Writes the game settings as one block of XML elements and puts it into a single field of the
 * save_settings task; switches, volumes and scales all go out as integers.
 */
#include "client/service/connection/task/SaveSettingTask.h"

#include <utility>

#include "client/model/settings/GameSettingsModel.h"

namespace brinvale {

SaveSettingTask::SaveSettingTask(const GameSettingsModel& settings) : Task("save_settings") {
    // Scales travel as whole thousandths: a city scale of 1.25 is written as 1250.
    const auto perMille = [](double scale) { return toInt32(roundHalfUp(scale * 1000)); };
    const std::pair<const char*, int> values[] = {
        {"fx", settings.fxSwitch()},
        {"music", settings.musicSwitch()},
        {"scale", perMille(settings.cityScale())},
        {"mapScale", perMille(settings.mapScale())},
        {"clouds", settings.clouds()},
        {"antialias", settings.antialias()},
        {"musicVolume", settings.musicVolume()},
        {"fxVolume", settings.fxVolume()},
        {"gemConfirmation", settings.gemConfirmation()},
        {"fastShips", settings.fastShips()},
        {"snow", settings.snow()},
    };
    // Collected as Markup, since the plain text overload of set() would escape the angle brackets
    // of these elements.
    Markup all;
    for (const auto& [name, value] : values)
        all.text.append("<").append(name).append(">").append(toText(value)).append("</").append(name).append(">\n");
    set("settings", std::move(all));
}

}  // namespace brinvale
