#pragma once

#include "client/game/definition/map/MapLocationDefinition.h"

namespace brinvale {

/// One way on from a crossroad. Its reward is only shown: the destination pays it, at its end.
struct CrossroadOptionDefinition {
    explicit CrossroadOptionDefinition(const Item& option);

    std::string destType;  ///< the text of an ObjectType
    std::string destDefId;
    std::string rewardType;  ///< the text of an ObjectType
    std::string rewardDefId;
    std::int32_t rewardAmount = 0;
    std::string quoteLoc;
};

/// A story with a choice: one of two destinations opens, the other never does.
class CrossroadDefinition : public MapLocationDefinition {
public:
    static constexpr std::int32_t FIRST_OPTION = 0;
    static constexpr std::int32_t SECOND_OPTION = 1;
    /// In place of the chosen destination while the choice is open.
    static constexpr std::string_view NO_OPTION = "-1";

    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    const std::string& storyTitleLoc() const { return _storyTitleLoc; }
    const std::string& storyLoc() const { return _storyLoc; }
    const std::vector<CrossroadOptionDefinition>& options() const { return _options; }
    /// The index of the first option that leads there; -1 when none does.
    std::int32_t getOptionIdx(std::string_view destDefId) const;

private:
    std::string _storyTitleLoc, _storyLoc;
    std::vector<CrossroadOptionDefinition> _options;
};

}  // namespace brinvale
