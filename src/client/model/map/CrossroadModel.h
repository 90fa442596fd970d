#pragma once

#include "client/game/definition/map/CrossroadDefinition.h"
#include "client/model/map/MapLocationModel.h"

namespace brinvale {

/// A story on the map that lets the player choose, once, which of two destinations opens.
class CrossroadModel : public MapLocationModel {
public:
    explicit CrossroadModel(Ref<CrossroadDefinition> definition) : MapLocationModel(std::move(definition)) {}

    /// Takes its item of the login.
    void updateFromServer(const XmlNode& item);

    const CrossroadDefinition& definition() const { return definitionAs<CrossroadDefinition>(); }
    const std::string& storyTitleLoc() const { return definition().storyTitleLoc(); }
    const std::string& storyLoc() const { return definition().storyLoc(); }
    const std::vector<CrossroadOptionDefinition>& options() const { return definition().options(); }

    /// The id of the chosen destination; "-1" while the choice is open.
    const std::string& selectedOption() const { return _selectedOption; }
    void setSelectedOption(std::string destDefId);
    /// -1 when no option leads to what is selected.
    std::int32_t selectedOptionIdx() const { return definition().getOptionIdx(_selectedOption); }

protected:
    bool isDestination() const override { return false; }

private:
    std::string _selectedOption{CrossroadDefinition::NO_OPTION};
};

}  // namespace brinvale
