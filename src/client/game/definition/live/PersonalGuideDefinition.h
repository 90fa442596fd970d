#pragma once

#include "client/game/definition/Definition.h"

namespace brinvale {

/// What a task of the guide is about; each has a controller of its own.
struct PersonalTaskType {
    static constexpr std::string_view START_FISHING = "START_FISHING";
    static constexpr std::string_view FISHING_STARTED = "FISHING_STARTED";
    static constexpr std::string_view CLAIM_FISH = "CLAIM_FISH";
    static constexpr std::string_view CAPTAINS_TASKLIST = "CAPTAINS_TASKLIST";
    static constexpr std::string_view CHRISTMAS_2018 = "CHRISTMAS_2018";
    static constexpr std::string_view BUY_FIRST_SHIP = "BUY_FIRST_SHIP";
    static constexpr std::string_view SEND_FIRST_SHIP = "SEND_FIRST_SHIP";
    static constexpr std::string_view FIRST_SHIP_SENT = "FIRST_SHIP_SENT";
    static constexpr std::string_view FIRST_SHIP_DOCKED = "FIRST_SHIP_DOCKED";
    static constexpr std::string_view SHIP_CREW = "SHIP_CREW";
    static constexpr std::string_view CLAIMED_FIRST_SHIPTREASURE = "CLAIMED_FIRST_SHIPTREASURE";
    static constexpr std::string_view SEND_SECOND_SHIP = "SEND_SECOND_SHIP";
    static constexpr std::string_view OUTPOST_UNLOCKED = "OUTPOST_UNLOCKED";
    static constexpr std::string_view SHIP_TOKEN_UPGRADE = "SHIP_TOKEN_UPGRADE";
    static constexpr std::string_view BUILD_MAINDOCK = "BUILD_MAINDOCK";
    static constexpr std::string_view UPGRADE_SAWMILL = "UPGRADE_SAWMILL";
    static constexpr std::string_view RUN_SAWMILL_PRODUCTION = "RUN_SAWMILL_PRODUCTION";
    static constexpr std::string_view SAWMILL_PRODUCTION_STARTED = "SAWMILL_PRODUCTION_STARTED";
    static constexpr std::string_view UPGRADE_SMALL_WORKSHOP = "UPGRADE_SMALL_WORKSHOP";
    static constexpr std::string_view UPGRADE_BIG_WORKSHOP = "UPGRADE_BIG_WORKSHOP";
    static constexpr std::string_view UPGRADE_TOWN_HALL = "UPGRADE_TOWN_HALL";
    static constexpr std::string_view NEW_BUILDINGS_AVAILABLE = "NEW_BUILDINGS_AVAILABLE";
    static constexpr std::string_view WAREHOUSE_OPENED = "WAREHOUSE_OPENED";
};

/// One step of a task: a speech bubble, or something that the task's controller does.
struct PersonalTaskSpeechDefinition {
    explicit PersonalTaskSpeechDefinition(const Item& speech);

    std::string loca;             ///< the key of the text, or "trigger" for a step without a bubble
    std::string modelName;        ///< a view inside the bubble; may be empty
    std::string guideTexture;     ///< the guide's picture
    std::string guideOrienation;  ///< the state that lays out guide and bubble
};

/// One thing that the guide shows.
struct PersonalTaskDefinition {
    explicit PersonalTaskDefinition(const Item& task);

    std::string id;
    std::string type;  ///< one of PersonalTaskType
    std::vector<PersonalTaskSpeechDefinition> speeches;
};

/// What a new player is shown, in the order in which the guide asks whether its time has come.
class PersonalGuideDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    const std::vector<PersonalTaskDefinition>& tasks() const { return _tasks; }

private:
    std::vector<PersonalTaskDefinition> _tasks;
};

}  // namespace brinvale
