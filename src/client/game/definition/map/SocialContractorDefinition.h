#pragma once

#include "client/game/definition/map/MapLocationDefinition.h"

namespace brinvale {

/// Who asks at a place of social contracts; it changes only how windows present it.
namespace SocialContractorType {
inline constexpr std::string_view RANDOM_FRIEND = "random_friend";
inline constexpr std::string_view CM = "cm";
}  // namespace SocialContractorType

/// A place where friends ask for goods. The server makes the contracts.
class SocialContractorDefinition : public MapLocationDefinition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    const std::string& contractorType() const { return _contractorType; }
    /// It stays on the map while it has no open contract.
    bool enabled() const { return _enabled; }

private:
    std::string _contractorType;
    bool _enabled = false;
};

}  // namespace brinvale
